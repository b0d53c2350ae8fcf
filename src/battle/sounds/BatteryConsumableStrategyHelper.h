/*
 * Declares the helper that accompanies the use of a battery with sounds and an animation cycle.
 * The callbacks share two voices, which OnAction fills and the end or the cancelling of the charge
 * stops. The animation goes through the animator and the player's ArmsContext, which must exist
 * whenever the cycle is changed.
 */
#pragma once

#include "battle/players/LocalPlayer.h"
#include "core/entities/EntitiesContext.h"
#include "players/Animators.h"
#include "shell/audio/Sounds.h"
#include "weapons/Consumables.h"

namespace battle {

/// Plays the charging sounds and animation while the local player uses a battery. weapons::ConsumableState controls how
/// the hands hold it.
class BatteryConsumableStrategyHelper final : public core::Implements<weapons::IBatteryConsumableStrategyHelper> {
public:
    BatteryConsumableStrategyHelper(const ILocalPlayerProvider& localPlayer, shell::ISoundController& sounds,
                                    platform::AudioMixer& mixer, players::IAnimatorController* animator,
                                    const core::EntitiesContext& entities)
        : _localPlayer(localPlayer), _sounds(sounds), _mixer(mixer), _animator(animator), _entities(entities) {}

    // Nothing is heard or animated before the charge itself begins in OnAction.
    void OnPreAction(core::EntityId) override {}
    void OnAction(core::EntityId player) override;
    void OnPostAction(core::EntityId player) override;
    void OnCancel(core::EntityId player) override;

private:
    void SetCycle(core::EntityId player, bool isInCycle);
    void StopCharging(core::EntityId player);

    const ILocalPlayerProvider& _localPlayer;
    shell::ISoundController& _sounds;
    platform::AudioMixer& _mixer;
    players::IAnimatorController* _animator;
    const core::EntitiesContext& _entities;
    // One pair is enough, because only the local player's charging is heard. Both are still
    // default-constructed when the first OnAction stops them.
    platform::Voice _start;
    platform::Voice _loop;
};

} // namespace battle
