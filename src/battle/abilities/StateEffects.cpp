/*
 * Turns changes in a player's state into visible effects and sounds. The jetpack and
 * invulnerability classes subscribe to the player bus in their constructors and listen until
 * Dispose ends the subscription, while the berserk class is called through its listener interface.
 * Flames are looked up on the body at each signal, whereas the two glows are kept in switches that
 * are set per player.
 */
#include "battle/abilities/StateEffects.h"

#include "battle/abilities/VfxTemplates.h"

namespace battle {

JetpackStateVfx::JetpackStateVfx(const core::EntitiesContext& entities, players::IAnimatorController& animator,
                                 players::IPlayerBusSubscriber& bus)
    : _entities(entities), _animator(animator) {
    // The handler captures this, so the subscription must end before the object goes away.
    bus.Subscribe<players::PlayerJetpackStateChangeSignal>(
        _subscription, [this](const players::PlayerJetpackStateChangeSignal& signal) { OnStateChange(signal); });
}

void JetpackStateVfx::OnStateChange(const players::PlayerJetpackStateChangeSignal& signal) {
    const auto* view = _entities.TryGet<BodyView>(signal.PlayerId);
    // A player without a body gets no flames, but the animation below is still handled.
    if (view && view->BodyObject) {
        for (IJetpackEffect* effect : view->BodyObject->FindAllInChildren<IJetpackEffect>()) {
            if (signal.State) {
                effect->Activate();
            } else {
                effect->Stop();
            }
        }
    }
    auto* animators = _entities.TryGet<players::AnimatorViewsCollection>(signal.PlayerId);
    // Only the start of a flight sets an animation state. The end sets none here.
    if (signal.State && animators) {
        _animator.SetPlayerState(*animators, players::EAnimationState::IsAirdrop);
    }
}

BerserkVfx::BerserkVfx(ICharacterVfxService& service, const IPlayerPositionHelper& positions,
                       IGamePlaySoundController& sounds)
    : _embers(service, VfxLooks::Berserk()), _positions(positions), _sounds(sounds) {}

void BerserkVfx::OnAbilityStateChanged(const inventory::AbilityStateChangedSignal& signal) {
    static const inventory::AbilityId Berserk("Berserk");
    const bool isActive = signal.State == inventory::EAbilityState::Active;
    // The ability is compared first, so that other abilities never touch the switch. The sound
    // depends on the result of Set as well as on the signal.
    if (signal.AbilityId == Berserk && _embers.Set(signal.OwnerId, isActive)) {
        _sounds.Play({.Sound = game::SoundId(isActive ? "BerserkAbility" : "BerserkAbilityOff"),
                      .Position = _positions.GetHeadPosition(signal.OwnerId),
                      .PlayerId = signal.OwnerId});
    }
}

// Both switches use the same look, so the glow alone doesn't tell which aura is active.
InvulnerabilityVfx::InvulnerabilityVfx(players::IPlayerBusSubscriber& bus, ICharacterVfxService& service)
    : _durability(service, VfxLooks::Invulnerability()), _onSpawn(service, VfxLooks::Invulnerability()) {
    bus.Subscribe<players::AuraStateChangeSignal>(_subscription, [this](const players::AuraStateChangeSignal& signal) {
        static const players::AuraId Durability("Durability");
        static const players::AuraId OnSpawn("InvulnerabilityOnSpawn");
        if (signal.AuraId == Durability) {
            _durability.Set(signal.Target, signal.IsActive);
        } else if (signal.AuraId == OnSpawn) {
            _onSpawn.Set(signal.Target, signal.IsActive);
        }
    });
}

} // namespace battle
