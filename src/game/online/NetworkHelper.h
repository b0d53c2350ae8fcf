#pragma once

#include "core/container/Implements.h"
#include "game/modes/GameModeEvents.h"

#include <cstdint>
#include <string>

namespace game {

struct NetworkSettings {
    float CommandsHistoryLifetime = 0.5f; // seconds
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

/// Who has the say in the current match.
class INetworkHelper {
public:
    virtual ~INetworkHelper() = default;
    virtual bool IsNetworkGame() const = 0;
    /// This side decides: damage, death, loot, the match's state.
    virtual bool IsMasterLogic() const = 0;
    /// This side moves players, if only to predict its own.
    virtual bool IsSimulationEnabled() const = 0;
    virtual bool IsNetworkGameWithIKEnabled() const = 0;
};

class NetworkHelper final : public core::Implements<INetworkHelper> {
public:
    NetworkHelper(const NetworkSettings& settings, const IGameplayTypeProvider& gameplay)
        : _settings(settings), _gameplay(gameplay) {}

    bool IsNetworkGame() const override { return _gameplay.GameplayType() == EGameplayType::Network; }
    bool IsMasterLogic() const override {
        const EGameplayType type = _gameplay.GameplayType();
        return type == EGameplayType::Local || type == EGameplayType::Replay;
    }
    bool IsSimulationEnabled() const override {
        return IsMasterLogic() || (IsNetworkGame() && _settings.LocalPlayerPrediction);
    }
    bool IsNetworkGameWithIKEnabled() const override { return IsNetworkGame() && _settings.IKEnabled; }

private:
    const NetworkSettings& _settings;
    const IGameplayTypeProvider& _gameplay;
};

} // namespace game
