#pragma once

#include "core/container/Container.h"
#include "game/modes/GameModes.h"
#include "players/registry/PlayerInfo.h"

#include <span>

namespace match {

/// The mode and map that the program starts with.
struct StartingSceneSettings {
    game::EGameMode GameMode = game::EGameMode::Deathmatch;
    game::EScene Scene = game::EScene::DeathmatchDay;
};
BOOST_DESCRIBE_STRUCT(StartingSceneSettings, (), (GameMode, Scene))

/// A game mode: a row of the table in modes/ModeInstallers.cpp.
struct PlayableMode {
    game::EGameMode Mode;
    std::span<const game::EGameSubMode> SubModes; // the default first
    const char* CommandLineName;                  // value of the `--mode` option
    void (*InstallRules)(core::Container& match);
    void (*InstallReplicatedRules)(core::Container& match); // used instead if the match is replicated
    bool IsAvailable = true;                                // false if the mode has only been announced
    bool IsOffered = true;                                  // in the menu
    game::EGameSubMode SubMode = SubModes.front();          // played unless another one is chosen
};

class GameModeHelper {
public:
    static std::span<const PlayableMode> GetAllModes();
    /// Finds the mode's row. Returns null for modes without matches, such as the menu.
    static const PlayableMode* Find(game::EGameMode gameMode);
    /// Returns the modes that the menu offers, in its order.
    static std::span<const PlayableMode> GetOfferedModes();
    static bool CanBePlayed(game::EGameMode gameMode);
    /// Returns the variants of a mode, the default first. Empty for modes without matches.
    static std::span<const game::EGameSubMode> GetSubModes(game::EGameMode gameMode);
    /// Whether the sub-mode is a variant of the mode other than the default.
    static bool IsVariant(game::EGameMode gameMode, game::EGameSubMode subMode);
    /// Returns the variant that is played unless another one is chosen.
    static game::EGameSubMode GetFirstSubMode(game::EGameMode gameMode);
    static players::MatchInfo GetFirstMatch(game::EGameMode gameMode, game::EScene scene) {
        return {.GameMode = gameMode, .GameSubMode = GetFirstSubMode(gameMode), .Scene = scene};
    }
};

} // namespace match
