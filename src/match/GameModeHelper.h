#pragma once

#include "core/collections/Dictionary.h"
#include "core/modes/GameModes.h"
#include "players/registry/PlayerInfo.h"

#include <vector>

namespace match {

/// Where the program leads once it has started.
struct StartingSceneSettings {
    core::EGameMode GameMode = core::EGameMode::Deathmatch;
    core::EScene Scene = core::EScene::DeathmatchDay;
};
BOOST_DESCRIBE_STRUCT(StartingSceneSettings, (), (GameMode, Scene))

/// What players are offered, in the order of the menu.
class GameModeHelper {
public:
    using SubModes = std::vector<core::EGameSubMode>;

    static const std::vector<core::EGameMode>& GetActualGameModesToList();
    static const core::Dictionary<core::EGameMode, SubModes>& GetActualSubModes();
    /// None for a mode that is not offered.
    static SubModes GetSubModes(core::EGameMode gameMode);
    /// What is played of a mode while nobody has chosen; also of modes that are not offered.
    static core::EGameSubMode GetFirstSubMode(core::EGameMode gameMode);
    static players::MatchInfo GetFirstMatch(core::EGameMode gameMode, core::EScene scene) {
        return {.GameMode = gameMode, .GameSubMode = GetFirstSubMode(gameMode), .Scene = scene};
    }
};

} // namespace match
