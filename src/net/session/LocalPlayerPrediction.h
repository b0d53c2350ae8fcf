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

/// Whether the own player moves here at once, or only when the server has answered. Each match begins without.
class LocalPlayerPredictionController final
    : public core::Implements<ILocalPlayerPredictionController, players::IPlayerEnableListener, core::IDisposable> {
public:
    LocalPlayerPredictionController(const game::INetworkHelper& network, game::NetworkSettings& settings,
                                    players::IPlayerRigidbodyController& bodies)
        : _network(network), _settings(settings), _bodies(bodies) {}

    bool PredictionEnabled() const override { return _settings.LocalPlayerPrediction; }
    void SetPredictionEnabled(bool isEnabled) override { _settings.LocalPlayerPrediction = isEnabled; }

    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override {
        if (signal.Player.Type == players::EPlayerType::Local) {
            const core::EntityId player = signal.Player.EntityId;
            _bodies.ForceActivationState(player, _network.IsSimulationEnabled(player));
        }
    }
    void Dispose() override { _settings.LocalPlayerPrediction = false; }

private:
    const game::INetworkHelper& _network;
    game::NetworkSettings& _settings;
    players::IPlayerRigidbodyController& _bodies;
};

} // namespace net
