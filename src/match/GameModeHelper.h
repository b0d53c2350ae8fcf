#pragma once

#include "core/container/Container.h"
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

/// What there is to play: a row of the table in modes/ModeInstallers.cpp.
struct PlayableMode {
    game::EGameMode Mode;
    std::span<const game::EGameSubMode> SubModes; // the usual one first
    const char* Word;                             // on the command line
    void (*InstallRules)(core::Container& match);
    void (*InstallReplicatedRules)(core::Container& match); // instead, where a match is told
    bool IsThere = true;                                    // else it is only announced
    bool IsOffered = true;                                  // by the menu
    game::EGameSubMode SubMode = SubModes.front();          // while nobody has chosen
};

class GameModeHelper {
public:
    static std::span<const PlayableMode> GetAllModes();
    /// Finds the mode's row; null for what is no mode of play.
    static const PlayableMode* Find(game::EGameMode gameMode);
    /// What players are offered, in the order of the menu.
    static std::span<const PlayableMode> GetOfferedModes();
    static bool CanBePlayed(game::EGameMode gameMode);
    /// The variants of a mode, the usual one first; none of what is no mode.
    static std::span<const game::EGameSubMode> GetSubModes(game::EGameMode gameMode);
    /// Whether the sub-mode is one of the mode's variants, and not the usual one.
    static bool IsVariant(game::EGameMode gameMode, game::EGameSubMode subMode);
    /// What is played of a mode while nobody has chosen.
    static game::EGameSubMode GetFirstSubMode(game::EGameMode gameMode);
    static players::MatchInfo GetFirstMatch(game::EGameMode gameMode, game::EScene scene) {
        return {.GameMode = gameMode, .GameSubMode = GetFirstSubMode(gameMode), .Scene = scene};
    }
};

} // namespace match
