#pragma once

#include "debugging/gui/Gui.h"
#include "game/modes/GameModeEvents.h"
#include "game/scenes/SceneInfo.h"

namespace debugging {

struct ChosenMap {
    game::EGameMode GameMode{};
    game::EScene Scene{};
};

/// All maps by their modes, but those of gunfights and battles royale; the one that was pressed.
std::optional<ChosenMap> LayOutMaps(Gui& gui, const game::IGameModeInfoDatabase& maps);

} // namespace debugging
