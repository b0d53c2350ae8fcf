#pragma once

#include "core/mediation/Lifecycle.h"
#include "game/online/NetworkHelper.h"
#include "players/movement/PlayerRigidbody.h"
#include "players/signals/PlayerListeners.h"

namespace net {

class ILocalPlayerPredictionController {
public:
    virtual ~ILocalPlayerPredictionController() = default;
    virtual bool PredictionEnabled() const = 0;
    virtual void SetPredictionEnabled(bool isEnabled) = 0;
};

/// Controls whether the local player moves immediately, or only after the server's answer. A change takes effect when
/// the player next spawns, because the player's body and weapons can't switch between the two during a life. Each match
/// starts with the value in the settings.
class LocalPlayerPredictionController final
    : public core::Implements<ILocalPlayerPredictionController, players::IPlayerEnableListener,
                              players::IPlayerDisableListener, core::IDisposable> {
public:
    LocalPlayerPredictionController(const game::INetworkHelper& network, game::NetworkSettings& settings,
                                    players::IPlayerRigidbodyController& bodies)
        : _network(network), _settings(settings), _default(settings.LocalPlayerPrediction), _bodies(bodies) {}

    bool PredictionEnabled() const override { return _next.value_or(_settings.LocalPlayerPrediction); }
    void SetPredictionEnabled(bool isEnabled) override {
        _next = isEnabled;
        if (!_isAlive) {
            _settings.LocalPlayerPrediction = isEnabled;
        }
    }

    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override {
        if (signal.Player.Type == players::EPlayerType::Local) {
            _isAlive = true;
            const core::EntityId player = signal.Player.EntityId;
            _bodies.ForceActivationState(player, _network.IsSimulationEnabled(player));
        }
    }
    void OnPlayerDisable(const players::PlayerDisableSignal& signal) override {
        if (signal.Player.Type == players::EPlayerType::Local) {
            _isAlive = false;
            _settings.LocalPlayerPrediction = PredictionEnabled();
        }
    }
    void Dispose() override { _settings.LocalPlayerPrediction = _default; }

private:
    const game::INetworkHelper& _network;
    game::NetworkSettings& _settings;
    const bool _default;
    players::IPlayerRigidbodyController& _bodies;
    // The new value, which takes effect when the player next spawns; nullopt until the setting is changed.
    std::optional<bool> _next;
    bool _isAlive = false;
};

} // namespace net
