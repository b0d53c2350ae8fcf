#pragma once

#include "game/modes/GameModes.h"
#include "players/registry/PlayerInfo.h"

#include <span>

namespace match {

/// Where the program leads once it has started.
struct StartingSceneSettings {
    game::EGameMode GameMode = game::EGameMode::Deathmatch;
    game::EScene Scene = game::EScene::DeathmatchDay;
};
BOOST_DESCRIBE_STRUCT(StartingSceneSettings, (), (GameMode, Scene))

struct OfferedMode {
    game::EGameMode Mode;
    game::EGameSubMode SubMode;
    bool IsThere = true; // else it is only announced
};

/// What players are offered.
class GameModeHelper {
public:
    /// In the order of the menu.
    static std::span<const OfferedMode> GetActualModes();
    static bool CanBePlayed(game::EGameMode gameMode);
    /// What is played of a mode while nobody has chosen; also of modes that are not offered.
    static game::EGameSubMode GetFirstSubMode(game::EGameMode gameMode);
    static players::MatchInfo GetFirstMatch(game::EGameMode gameMode, game::EScene scene) {
        return {.GameMode = gameMode, .GameSubMode = GetFirstSubMode(gameMode), .Scene = scene};
    }
};

} // namespace match
