/*
 * Keeps the sounds and the arm animation of charging a battery in step. OnAction starts a sound
 * and a loop, and the loop runs until OnPostAction or OnCancel stops it. Sounds are limited to the
 * local player, but the end of the animation cycle is passed on for other players too.
 */
#include "battle/sounds/BatteryConsumableStrategyHelper.h"

#include "weapons/Arms.h"

namespace battle {

void BatteryConsumableStrategyHelper::OnAction(core::EntityId player) {
    if (!_localPlayer.IsLocal(player)) {
        return;
    }
    // The voices are overwritten below. If an earlier loop were still playing, its handle would be
    // lost and nothing here could stop it.
    StopCharging(player);
    _start = _sounds.Play(game::SoundId("BatteryStartChargeSound"));
    SetCycle(player, true);
    _loop = _sounds.Play(game::SoundId("BatteryLoopChargeSound"), {.Loop = true});
}

void BatteryConsumableStrategyHelper::OnPostAction(core::EntityId player) {
    SetCycle(player, false);
    if (_localPlayer.IsLocal(player)) {
        _sounds.Play(game::SoundId("BatteryEndChargeSound"));
        StopCharging(player);
    }
}

void BatteryConsumableStrategyHelper::OnCancel(core::EntityId player) {
    SetCycle(player, false);
    players::Animate(_animator, *_entities.Get<weapons::ArmsContext>(player),
                     &players::IAnimatorController::SetShieldReloadingState, false, 1.0f); // puts the battery away
    StopCharging(player);
}

void BatteryConsumableStrategyHelper::SetCycle(core::EntityId player, bool isInCycle) {
    players::Animate(_animator, *_entities.Get<weapons::ArmsContext>(player),
                     &players::IAnimatorController::SetBatteryCycle, isInCycle);
}

void BatteryConsumableStrategyHelper::StopCharging(core::EntityId player) {
    // OnCancel gets here for other players as well, and their cancelling mustn't silence the local
    // player's battery.
    if (_localPlayer.IsLocal(player)) {
        _mixer.Stop(_start);
        _mixer.Stop(_loop);
    }
}

} // namespace battle
