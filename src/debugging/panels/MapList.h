#pragma once

#include "debugging/gui/Gui.h"
#include "game/modes/GameModeEvents.h"
#include "game/scenes/SceneInfo.h"

namespace debugging {

struct ChosenMap {
    game::EGameMode GameMode{};
    game::EScene Scene{};
};

/// Lists the maps of all modes except gunfight and battle royale. Returns the map that was pressed, or nullopt.
std::optional<ChosenMap> LayOutMaps(Gui& gui, const game::IGameModeInfoDatabase& maps);

} // namespace debugging
