#pragma once

#include "core/config/JsonRange.h"
#include "core/ids/Ids.h"

#include <cstdint>
#include <string>

namespace game {

struct NetworkSettings {
    static constexpr core::JsonRange Ranges[] = {{"CommandsHistoryLifetime", 0, 60}};

    // How many seconds to keep the local player's inputs, in addition to the round-trip time.
    float CommandsHistoryLifetime = 0.5f;
    std::string ServerAddress = "127.0.0.1";
    int32_t ServerPort = 3001;
    bool LocalPlayerPrediction = false; // simulate the local player in online matches
    bool IKEnabled = true;              // use inverse kinematics in online matches, and send the results to the server
    int32_t ReconnectAttempts = 5;
    // Application names that clients must send to connect to the servers.
    std::string MatchMakingApplication = "MorvanthMM";
    std::string GameApplication = "MorvanthGame";
};
BOOST_DESCRIBE_STRUCT(NetworkSettings, (),
                      (CommandsHistoryLifetime, ServerAddress, ServerPort, LocalPlayerPrediction, IKEnabled,
                       ReconnectAttempts, MatchMakingApplication, GameApplication))

/// Component: the progress of a player's input in an online match.
struct NetworkPlayer {
    int32_t ClientTimeStamp = 0; // time stamp of the client's first frame that began in the latest step
};

/// Which parts of a match are controlled by this device and which by the server.
class INetworkHelper {
public:
    virtual ~INetworkHelper() = default;
    virtual bool IsNetworkGame() const = 0;
    /// Whether this device simulates the player from their inputs, even if only to predict the local player. Otherwise
    /// the player's state is received from the server or a recording.
    virtual bool IsSimulationEnabled(core::EntityId player) const = 0;
    /// Whether this device controls where the player looks. In online matches, it does so for the local player, because
    /// aiming must not wait for the network.
    virtual bool IsLookControlledHere(core::EntityId player) const = 0;
    virtual bool IsNetworkGameWithIKEnabled() const = 0;
};

} // namespace game
