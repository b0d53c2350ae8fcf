#pragma once

#include "bots/Autopilot.h"
#include "bots/senses/Sensors.h"
#include "core/container/List.h"
#include "core/mediation/Updatables.h"
#include "players/signals/PlayerListeners.h"
#include "weapons/WeaponSignals.h"

namespace bots {

/// Updates the senses of one bot per frame, in turn, so that the cost doesn't depend on the number of bots.
class AiSensorRefreshController final
    : public core::Implements<core::IUpdatable, players::IPlayerEnableListener, players::IPlayerDisableListener,
                              IBotControlListener, weapons::IWeaponAttackListener> {
public:
    AiSensorRefreshController(core::EntitiesContext& entities, const core::List<IAiSensor>& sensors,
                              const core::List<IAiSoundSensor>& soundSensors)
        : _entities(entities), _sensors(sensors), _soundSensors(soundSensors) {}

    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;
    void OnPlayerDisable(const players::PlayerDisableSignal& signal) override {
        OnBotControlEnded(signal.Player.EntityId);
    }
    void OnBotControlStarted(core::EntityId bot) override;
    void OnBotControlEnded(core::EntityId bot) override;
    /// Each bot hears the noise in its next turn, even if other players make noises in the meantime.
    void OnWeaponAttack(const weapons::WeaponAttackSignal& signal) override;
    void Update(float deltaTime) override;

private:
    struct Noise {
        core::EntityId Maker;
        size_t FramesLeft; // until all bots have heard it
    };

    size_t RoundLength() const;
    void Refresh(AiComponent& bot);

    core::EntitiesContext& _entities;
    const core::List<IAiSensor>& _sensors;
    const core::List<IAiSoundSensor>& _soundSensors;
    std::vector<core::EntityId> _bots; // currently on the map
    size_t _frameIndex = 0;            // position in the current round of updates
    std::vector<Noise> _noises;        // at most one per player
};

} // namespace bots
