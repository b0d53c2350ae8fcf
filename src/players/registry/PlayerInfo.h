#pragma once

#include "core/math/Vectors.h"
#include "core/modes/GameModes.h"
#include "inventory/Loadout.h"
#include "players/registry/Players.h"

#include <optional>

namespace players {

struct PlayerSpawnInfo {
    core::Vector3 Position;
    core::Quaternion Rotation;
};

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

/// A participant joins a running online match.
struct EnterPlayerInfo {
    int32_t RandomSeed = 0;
    PlayerInfo NewPlayer;
    core::EGameMode GameMode = core::EGameMode::Unknown;
    core::EGameSubMode GameSubMode = core::EGameSubMode::DeathmatchCore;
    core::EScene Scene = core::EScene::Camp;
    float Duration = 0; // seconds
};

/// An online match as the game server describes it.
struct MatchInfo {
    int32_t RandomSeed = 0;
    std::vector<PlayerInfo> Players;
    core::EGameMode GameMode = core::EGameMode::Unknown;
    core::EGameSubMode GameSubMode = core::EGameSubMode::DeathmatchCore;
    core::EScene Scene = core::EScene::Camp;
    float Duration = 0;  // seconds
    int32_t OwnerId = 0; // the participant on whose device the record was received
};

} // namespace players
