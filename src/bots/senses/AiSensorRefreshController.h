#pragma once

#include "bots/senses/Sensors.h"
#include "core/container/List.h"
#include "core/mediation/Updatables.h"
#include "players/signals/PlayerListeners.h"
#include "weapons/WeaponSignals.h"

namespace bots {

/// Lets one bot a frame look around and hear, in turn, so that senses cost the same however many bots there are.
class AiSensorRefreshController final
    : public core::Implements<core::IUpdatable, players::IPlayerEnableListener, players::IPlayerDisableListener,
                              weapons::IWeaponAttackListener> {
public:
    AiSensorRefreshController(core::EntitiesContext& entities, const core::List<IAiSensor>& sensors,
                              const core::List<IAiSoundSensor>& soundSensors)
        : _entities(entities), _sensors(sensors), _soundSensors(soundSensors) {}

    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;
    void OnPlayerDisable(const players::PlayerDisableSignal& signal) override;
    /// The last noise of a round is heard, by those whose turn is still to come.
    void OnWeaponAttack(const weapons::WeaponAttackSignal& signal) override { _noiseMaker = signal.PlayerId; }
    void Update(float deltaTime) override;

private:
    void Refresh(AiComponent& bot);

    core::EntitiesContext& _entities;
    const core::List<IAiSensor>& _sensors;
    const core::List<IAiSoundSensor>& _soundSensors;
    std::vector<core::EntityId> _bots; // on the field
    size_t _frameIndex = 0;            // of the round
    core::EntityId _noiseMaker;        // null in silence
};

} // namespace bots
