#pragma once

#include "core/config/JsonRange.h"
#include "core/ids/Ids.h"

#include <cstdint>
#include <string>

namespace game {

struct NetworkSettings {
    static constexpr core::JsonRange Ranges[] = {{"CommandsHistoryLifetime", 0, 60}};

    float CommandsHistoryLifetime = 0.5f; // seconds for which the own player's inputs are remembered, beyond the answer
    std::string ServerAddress = "127.0.0.1";
    int32_t ServerPort = 3001;
    bool LocalPlayerPrediction = false; // simulate the local player in online games
    bool IKEnabled = true;              // send inverse kinematics in online games
    int32_t ReconnectAttempts = 5;
    std::string MatchMakingApplication = "MorvanthMM"; // as the servers call themselves
    std::string GameApplication = "MorvanthGame";
};
BOOST_DESCRIBE_STRUCT(NetworkSettings, (),
                      (CommandsHistoryLifetime, ServerAddress, ServerPort, LocalPlayerPrediction, IKEnabled,
                       ReconnectAttempts, MatchMakingApplication, GameApplication))

/// Component of a player in an online match.
struct NetworkPlayer {
    int32_t ClientTimeStamp = 0; // of the last input that the authority applied
};

/// Who has the say in a match.
class INetworkHelper {
public:
    virtual ~INetworkHelper() = default;
    virtual bool IsNetworkGame() const = 0;
    /// Whether what this player does follows from its input here, if only to predict the own one. Otherwise it is told.
    virtual bool IsSimulationEnabled(core::EntityId player) const = 0;
    /// Whether this player's look follows from its input here. That holds for the own one whoever has the say, since no
    /// hand waits for a line.
    virtual bool IsLookControlledHere(core::EntityId player) const = 0;
    virtual bool IsNetworkGameWithIKEnabled() const = 0;
};

} // namespace game
