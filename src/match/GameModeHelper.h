#pragma once

#include "core/modes/GameModes.h"
#include "players/registry/PlayerInfo.h"

#include <span>

namespace match {

/// Where the program leads once it has started.
struct StartingSceneSettings {
    core::EGameMode GameMode = core::EGameMode::Deathmatch;
    core::EScene Scene = core::EScene::DeathmatchDay;
};
BOOST_DESCRIBE_STRUCT(StartingSceneSettings, (), (GameMode, Scene))

struct OfferedMode {
    core::EGameMode Mode;
    core::EGameSubMode SubMode;
    bool IsThere = true; // else it is only announced
};

/// What players are offered.
class GameModeHelper {
public:
    /// In the order of the menu.
    static std::span<const OfferedMode> GetActualModes();
    static bool CanBePlayed(core::EGameMode gameMode);
    /// What is played of a mode while nobody has chosen; also of modes that are not offered.
    static core::EGameSubMode GetFirstSubMode(core::EGameMode gameMode);
    static players::MatchInfo GetFirstMatch(core::EGameMode gameMode, core::EScene scene) {
        return {.GameMode = gameMode, .GameSubMode = GetFirstSubMode(gameMode), .Scene = scene};
    }
};

} // namespace match
