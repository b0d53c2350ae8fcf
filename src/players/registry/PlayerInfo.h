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

/// A participant's data for joining a match.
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

/// Describes a participant who joins a running online match.
struct EnterPlayerInfo {
    int32_t RandomSeed = 0;
    PlayerInfo NewPlayer;
    game::EGameMode GameMode = game::EGameMode::Unknown;
    game::EGameSubMode GameSubMode = game::EGameSubMode::DeathmatchCore;
    game::EScene Scene = game::AnyMap;
    float Duration = 0; // length of the match, in seconds
};

/// Describes a match to play. Callers that request a match only fill in the fields they care about. The match's
/// container provides it to all services, and game servers send it to clients.
struct MatchInfo {
    // Number of fields that BOOST_DESCRIBE_STRUCT leaves out below: GameplayType, IsReplicated and KeepsScore, which
    // only apply to this device.
    static constexpr size_t Unlisted = 3;

    int32_t RandomSeed = 0;          // 0 for a new seed
    std::vector<PlayerInfo> Players; // empty to let the host choose them
    game::EGameMode GameMode = game::EGameMode::Unknown;
    game::EGameSubMode GameSubMode = game::EGameSubMode::DeathmatchCore;
    game::EScene Scene = game::AnyMap;
    float Duration = 0;                                            // seconds; 0 for the mode's default
    int32_t OwnerId = 0;                                           // the participant whose device received this record
    game::EGameplayType GameplayType = game::EGameplayType::Local; // only relevant on this device
    bool IsReplicated = false; // not simulated here, but received from a server or read from a recording
    bool KeepsScore = false;   // whether the player returns to an online match and still has their score there
};
BOOST_DESCRIBE_STRUCT(MatchInfo, (), (RandomSeed, Players, GameMode, GameSubMode, Scene, Duration, OwnerId))

/// Whether this device simulates the match. Installers use it to leave out services that replicated matches don't need.
bool IsSimulated(core::Container& match);

} // namespace players
