#pragma once

#include "core/math/Vectors.h"
#include "game/modes/GameModes.h"
#include "inventory/Loadout.h"
#include "players/registry/Players.h"

#include <optional>

namespace core {
class Container;
}

namespace players {

struct PlayerSpawnInfo {
    core::Vector3 Position;
    core::Quaternion Rotation;
};
BOOST_DESCRIBE_STRUCT(PlayerSpawnInfo, (), (Position, Rotation))

/// The joining record of one participant.
struct PlayerInfo {
    core::PlayerId Id;
    std::string Name;
    EPlayerType Type = EPlayerType::Local;
    EPlayerTeam Team = EPlayerTeam::None;
    std::string AiModel;
    std::string Skin;
    inventory::PlayerLoadoutInfo LoadoutInfo;
    std::optional<PlayerSpawnInfo> SpawnInfo;
    bool NotControlledRemotePlayer = false;
};
BOOST_DESCRIBE_STRUCT(PlayerInfo, (),
                      (Id, Name, Type, Team, AiModel, Skin, LoadoutInfo, SpawnInfo, NotControlledRemotePlayer))

/// A participant joins a running online match.
struct EnterPlayerInfo {
    int32_t RandomSeed = 0;
    PlayerInfo NewPlayer;
    game::EGameMode GameMode = game::EGameMode::Unknown;
    game::EGameSubMode GameSubMode = game::EGameSubMode::DeathmatchCore;
    game::EScene Scene = game::AnyMap;
    float Duration = 0; // seconds
};

/// What to play. Whoever asks for a match fills it in as far as it cares, and it goes whole to all that compose the
/// match, which binds it; a game server describes its match by it, too.
struct MatchInfo {
    static constexpr size_t Unlisted = 2; // the last ones, which hold for this device

    int32_t RandomSeed = 0;          // 0: a new one
    std::vector<PlayerInfo> Players; // none: whoever the host brings
    game::EGameMode GameMode = game::EGameMode::Unknown;
    game::EGameSubMode GameSubMode = game::EGameSubMode::DeathmatchCore;
    game::EScene Scene = game::AnyMap;
    float Duration = 0;  // seconds; 0: as the mode has it
    int32_t OwnerId = 0; // the participant on whose device the record was received
    game::EGameplayType GameplayType = game::EGameplayType::Local; // of no concern to other devices
    bool IsReplicated = false; // somebody else decides what happens: a server, or a recording of states
};
BOOST_DESCRIBE_STRUCT(MatchInfo, (), (RandomSeed, Players, GameMode, GameSubMode, Scene, Duration, OwnerId))

/// Whether this device decides what happens. Installers ask: what belongs to simulated matches alone isn't bound in one
/// that is told.
bool IsSimulated(core::Container& match);

} // namespace players
