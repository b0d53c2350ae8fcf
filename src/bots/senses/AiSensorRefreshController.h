#pragma once

#include "bots/Autopilot.h"
#include "bots/senses/Sensors.h"
#include "core/container/List.h"
#include "core/mediation/Updatables.h"
#include "players/signals/PlayerListeners.h"
#include "weapons/WeaponSignals.h"

namespace bots {

/// Lets one bot a frame look around and hear, in turn, so that senses cost the same however many bots there are.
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
    /// A noise is heard by each bot in its next turn, whoever else makes one meanwhile.
    void OnWeaponAttack(const weapons::WeaponAttackSignal& signal) override;
    void Update(float deltaTime) override;

private:
    struct Noise {
        core::EntityId Maker;
        size_t FramesLeft; // until all have heard it
    };

    size_t RoundLength() const;
    void Refresh(AiComponent& bot);

    core::EntitiesContext& _entities;
    const core::List<IAiSensor>& _sensors;
    const core::List<IAiSoundSensor>& _soundSensors;
    std::vector<core::EntityId> _bots; // on the field
    size_t _frameIndex = 0;            // of the round
    std::vector<Noise> _noises;        // one of each player
};

} // namespace bots
