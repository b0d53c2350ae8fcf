/*
 * Shows and sounds the shield ability. ShieldAbilityVfx switches the shield's look for its owner,
 * and plays the on and off sounds if that is the local player. Separately,
 * ShieldAbilityContactHandler checks bullet and explosion contacts against active shields and
 * answers a blocked hit with a spawned effect and a positioned impact sound.
 */
#include "battle/abilities/ShieldAbility.h"

#include "battle/abilities/VfxTemplates.h"
#include "platform/drawing/Projection.h"

namespace battle {

// A sound without a clip in the database is skipped silently.
void ShieldAbilitySoundPlayer::Play(const char* sound) {
    if (const shell::ClipWithDistance* clip = _sounds.TryGet(game::SoundId(sound))) {
        _soundPlayer.PlayWithFade(clip->Clip, false, false, 1);
    }
}

void ShieldAbilitySoundPlayer::PlayOnImpact(const core::Vector3& position, core::EntityId targetId) {
    _soundController.Play({.Sound = game::SoundId("ShieldAbilityImpact"), .Position = position, .PlayerId = targetId});
}

ShieldAbilityVfx::ShieldAbilityVfx(ICharacterVfxService& service, const ILocalPlayerProvider& localPlayer,
                                   IShieldAbilitySoundPlayer& sounds)
    : _shield(service, VfxLooks::Shield()), _localPlayer(localPlayer), _sounds(sounds) {}

void ShieldAbilityVfx::OnAbilityStateChanged(const inventory::AbilityStateChangedSignal& signal) {
    static const inventory::AbilityId Shield("Shield");
    const bool isActive = signal.State == inventory::EAbilityState::Active;
    // Set must run for every owner of a shield, so it comes before the test for the local player;
    // its result filters out repeated states.
    if (signal.AbilityId != Shield || !_shield.Set(signal.OwnerId, isActive) || !_localPlayer.IsLocal(signal.OwnerId)) {
        return;
    }
    if (isActive) {
        _sounds.PlayOnActivate();
    } else {
        _sounds.PlayOnDeactivate();
    }
}

// Stops at the first contact that qualifies, so a batch gives at most one effect and sound: if
// contacts 2 and 5 of 8 hit a shield, just contact 2 is shown.
void ShieldAbilityContactHandler::OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) {
    for (const weapons::BulletContactData& contact : contacts) {
        if (CanShow(contact.Bullet.OwnerId, contact.DamageablePlayerId, contact.Point, contact.RayOrigin)) {
            ShowEffect(contact.Point, contact.Normal());
            return _sounds.PlayOnImpact(contact.Point, contact.DamageablePlayerId);
        }
    }
}

void ShieldAbilityContactHandler::OnProcessContact(const weapons::ExplosionContactData& contact) {
    if (CanShow(contact.DealerId, contact.TargetId, contact.HitInfo.point, contact.Origin)) {
        // The effect appears half a unit above the hit point, while the sound plays at the
        // contact's destination.
        ShowEffect(contact.HitInfo.point + btVector3(0, 0.5f, 0), contact.HitInfo.normal);
        _sounds.PlayOnImpact(contact.Destination, contact.TargetId);
    }
}

// The tests run in order: a null target skips the shield lookup, and `shield` must be found before
// its angle is read. The shield must also cover the direction of `origin`, the dealer must be able
// to damage the target as an enemy, and the point must be within display distance.
bool ShieldAbilityContactHandler::CanShow(core::EntityId dealer, core::EntityId target, const core::Vector3& point,
                                          const core::Vector3& origin) const {
    const inventory::ShieldAbility* shield = target.IsNull() ? nullptr : _shields.FindActiveShield(target);
    return shield && _shields.IsShieldResist(target, origin, shield->ResistanceAngle) &&
           _damage.CanAddDamage(dealer, target, players::EDamageFilter::Enemies) &&
           _helper.CanShowAtThatDistance(point, true);
}

void ShieldAbilityContactHandler::ShowEffect(const core::Vector3& point, const btVector3& normal) {
    // A normal of almost zero length can't be normalised without dividing by about zero, so the
    // effect then faces straight up.
    const btVector3 direction = normal.fuzzyZero() ? btVector3(0, 1, 0) : normal.normalized();
    _fx.Spawn({.PoolItemId = "Shield hit", .Position = point, .Rotation = platform::LookAlong(direction)});
}

} // namespace battle
