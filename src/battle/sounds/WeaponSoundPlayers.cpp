#include "battle/sounds/WeaponSoundPlayers.h"

#include "core/collections/Collections.h"
#include "inventory/ItemsConst.h"

namespace battle {

using inventory::EWeaponAmmunition;

void WeaponShotSoundPlayer::OnWeaponAttack(const weapons::WeaponAttackSignal& signal) {
    Play(signal.PlayerId, signal.WeaponId.TargetItemId, signal.WeaponType == inventory::EWeaponType::Melee);
    if (!signal.IsMeleeAttack && _localPlayer.IsLocal(signal.PlayerId)) {
        _directSounds.Play(game::SoundId("OwnShot"));
    }
}

void WeaponShotSoundPlayer::OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) {
    const weapons::Bullet& bullet = contacts.front().Bullet;
    if (bullet.IsMeleeBullet && bullet.WeaponInstance->ItemId != inventory::ItemsConst::Fist) {
        Play(bullet.OwnerId, bullet.WeaponInstance->TargetInstanceId.TargetItemId, true);
    }
}

void WeaponShotSoundPlayer::Play(core::EntityId player, const game::ItemId& weapon, bool isMelee) {
    const WeaponSounds* sounds = _settings.Weapons.Find(weapon);
    if (!sounds || sounds->Shoots.empty()) {
        return;
    }
    const shell::ClipWithDistance& shot = core::RandomElem(sounds->Shoots);
    _sounds.Play({.Sound = shot.Clip,
                  .Position = _positions.GetCenterPosition(player),
                  .PlayerId = player,
                  .MaxDistance = shot.MaxDistance,
                  .Volume = isMelee ? players::GetCharacter(_entities, player).CurrentModel.MeleeAttackVolume : 1});
}

void WeaponReloadingSoundPlayer::OnWeaponReloading(const weapons::WeaponReloadingSignal& signal) {
    const WeaponSounds* sounds = _settings.Weapons.Find(signal.Weapon->TargetInstanceId.TargetItemId);
    if (!sounds) {
        return;
    }
    const platform::Voice voice = _sounds.Play({.Sound = sounds->Reloading.Clip,
                                                .Position = _positions.GetCenterPosition(signal.PlayerId),
                                                .PlayerId = signal.PlayerId,
                                                .MaxDistance = sounds->Reloading.MaxDistance});
    if (_localPlayer.IsLocal(signal.PlayerId)) {
        _ownReload = voice;
    }
}

void WeaponReloadingSoundPlayer::StopOwn(core::EntityId player) {
    if (_localPlayer.IsLocal(player)) {
        _mixer.Stop(std::exchange(_ownReload, {}));
    }
}

void BulletContactSoundPlayer::OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) {
    constexpr float Reach = 35; // metres from the listener
    _played.clear();
    for (const weapons::BulletContactData& contact : contacts) {
        if (contact.Tag() == "ServerPhysics" || contact.Point.distance2(_mixer.ListenerPosition()) > Reach * Reach) {
            continue;
        }
        const ECoreAudioClipKind kind = KindOf(contact);
        if (std::ranges::count(_played, kind) == 0) {
            _played.push_back(kind);
            _sounds.Play(kind, contact.Point);
        }
    }
}

ECoreAudioClipKind BulletContactSoundPlayer::KindOf(const weapons::BulletContactData& contact) const {
    using enum ECoreAudioClipKind;
    switch (contact.AmmoType()) {
    case EWeaponAmmunition::Energy:
        return ImpactFromEnergyBullet;
    case EWeaponAmmunition::Rocket:
        return ImpactFromRocketBullet;
    default:
        break;
    }
    const std::string_view surface = _surfaces.Of(contact);
    return surface == "Player"
               ? Nothing
               : core::EnumFromName<ECoreAudioClipKind>("Impact" + std::string(surface)).value_or(ImpactConcrete);
}

void BodyContactSoundPlayer::OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) {
    const auto hit = std::ranges::find_if(contacts, [this](const auto& contact) { return IsOwnHit(contact); });
    if (hit == contacts.end()) {
        return;
    }
    const weapons::Bullet& bullet = hit->Bullet;
    const WeaponSounds* sounds = _settings.Weapons.Find(bullet.WeaponInstance->TargetInstanceId.TargetItemId);
    if (!sounds) {
        return;
    }
    const auto* limb = hit->Transform->GetComponent<physics::BodyLimbBehaviourPlain>();
    const auto& impacts = limb && limb->Limb == physics::EBodyLimb::Head                        ? sounds->HeadImpact
                          : players::GetCharacter(_entities, hit->DamageablePlayerId).Armor > 0 ? sounds->ArmorImpact
                                                                                                : sounds->BodyImpact;
    if (!impacts.empty()) {
        // At full volume wherever the target is, because it confirms the hit to the shooter.
        _directSounds.Play(core::RandomElem(impacts));
    }
}

bool BodyContactSoundPlayer::IsOwnHit(const weapons::BulletContactData& contact) const {
    if (contact.Tag() != "Player" || contact.DamageablePlayerId.IsNull() ||
        !_localPlayer.IsLocal(contact.Bullet.OwnerId)) {
        return false;
    }
    const players::Character& victim = players::GetCharacter(_entities, contact.DamageablePlayerId);
    return !IsInvulnerable(victim) && !IsFriend(players::GetCharacter(_entities, contact.Bullet.OwnerId), victim);
}

void BodyContactSoundPlayer::OnPlayersArmorDestroyed(const players::PlayerArmorDestroyedSignal& signal) {
    // Distance in metres at which players can still hear armour break if they destroyed it themselves.
    constexpr float LocalDealerReach = 100;
    const auto player = _entities.Get<players::Player>(signal.ArmorOwnerId);
    const std::vector<shell::ClipWithDistance>* sounds =
        player ? _settings.BreakingArmor.Find(_infos.Get(player->Id).LoadoutInfo.Armor) : nullptr;
    if (sounds && !sounds->empty()) {
        const shell::ClipWithDistance& sound = core::RandomElem(*sounds);
        const bool isLocalDealer = !signal.Dealer.IsNull() && _localPlayer.IsLocal(signal.Dealer);
        _sounds.Play({.Sound = sound.Clip,
                      .Position = _positions.GetPivotPosition(signal.ArmorOwnerId),
                      .PlayerId = signal.ArmorOwnerId,
                      .MaxDistance = isLocalDealer ? LocalDealerReach : sound.MaxDistance,
                      .Volume = sound.Clip.Volume});
    }
}

void FlyingBulletSoundPlayer::Update(float) {
    _bulletPositions.Clear();
    for (auto [id, bullet] : _bullets.All()) {
        if (IsAudible(bullet)) {
            const core::Vector3 position = bullet.MovingStrategy->Position();
            Pass(id, bullet, position);
            _bulletPositions.Set(id, position);
        }
    }
    std::swap(_bulletPositions, _previousPositions);
    _playedShooter = {};
}

void FlyingBulletSoundPlayer::OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) {
    for (auto [id, bullet] : _bullets.All()) {
        const auto bulletOf = [](const weapons::BulletContactData& contact) { return &contact.Bullet; };
        const auto contact = std::ranges::find(contacts, &std::as_const(bullet), bulletOf);
        if (contact != contacts.end() && IsAudible(bullet) && !_localPlayer.IsLocal(contact->DamageablePlayerId)) {
            Pass(id, bullet, contact->Point);
        }
    }
}

bool FlyingBulletSoundPlayer::IsAudible(const weapons::Bullet& bullet) const {
    const core::EntityId self = _localPlayer.EntityId();
    return !self.IsNull() && !bullet.IsMeleeBullet && bullet.OwnerId != self && bullet.MovingStrategy;
}

void FlyingBulletSoundPlayer::Pass(core::EntityId id, const weapons::Bullet& bullet, const core::Vector3& position) {
    constexpr float Reach = 3; // metres
    const core::Vector3 head = _positions.GetHeadPosition(_localPlayer.EntityId());
    const core::Vector3 direction = bullet.MovingStrategy->Direction().normalized();
    const core::Vector3 earlier = core::GetValueOrDefault(_previousPositions, id, bullet.LaunchRay.Origin);
    const bool hasPassed = (position - earlier).dot(head - earlier) > 0 && (head - position).dot(direction) < 0;
    const core::Vector3 nearest = position + direction * (head - position).dot(direction);
    if (!hasPassed || nearest.distance2(head) > Reach * Reach || bullet.OwnerId == _playedShooter) {
        return;
    }
    _playedShooter = bullet.OwnerId;
    const EWeaponAmmunition ammo = bullet.WeaponInstance->AmmoItem.Type;
    _sounds.Play(ammo == EWeaponAmmunition::Rocket   ? ECoreAudioClipKind::RocketFlyingBullet
                 : ammo == EWeaponAmmunition::Energy ? ECoreAudioClipKind::EnergeticFlyingBullet
                                                     : ECoreAudioClipKind::FlyingBullet,
                 nearest);
}

void WeaponDrawSoundPlayer::OnWeaponChanged(const weapons::WeaponChangedSignal& signal) {
    const bool hasChanged = signal.PreviousWeapon && signal.Weapon != signal.PreviousWeapon;
    if (signal.Weapon && hasChanged) { // players who appear with a weapon already in hand make no sound
        const bool isBlade = signal.Weapon->Type == inventory::EWeaponType::Melee;
        _sounds.Play({.Sound = game::SoundId(isBlade ? "DrawBlade" : "DrawWeapon"),
                      .Position = _positions.GetCenterPosition(signal.PlayerId),
                      .PlayerId = signal.PlayerId});
    }
}

void EmptyMagazineSoundPlayer::Update(float) {
    for (auto [player, arms] : _entities.All<weapons::ArmsContext>()) {
        const inventory::WeaponInstance* weapon = arms.Weapon->WeaponInstance.get();
        const Hands now{weapon, weapon && (!HasAmmoInMagazine(weapon) || arms.Weapon->HasFiredLastRound()),
                        arms.CurrentState == weapons::EArmsState::OutOfAmmo,
                        arms.Weapon->FireModeModel.FireCommandPrev};
        const Hands before = std::exchange(_hands.GetOrAdd(player), now);
        // The first pull of the trigger changes the state of the arms, all later ones don't.
        const bool isTriggerPulled =
            now.isOutOfAmmo && (!before.isOutOfAmmo || (now.isTriggerHeld && !before.isTriggerHeld));
        const bool isHeard = (now.isEmpty && !before.isEmpty) || isTriggerPulled;
        if (isHeard && now.weapon == before.weapon) {
            _sounds.Play({.Sound = game::SoundId("EmptyMagazine"),
                          .Position = _positions.GetCenterPosition(player),
                          .PlayerId = player});
        }
    }
}

void ExplosionSoundPlayer::OnExplosion(const weapons::ExplosionSignal& signal) {
    const bool isDischarge =
        signal.Explosive->TargetInstanceId.TargetItemId == inventory::ItemsConst::DischargeExplosive;
    _sounds.Play({.Sound = game::SoundId(isDischarge ? "DischargeAbility" : "GunfightBombExplosion"),
                  .Position = signal.Position});
}

void ExplosionSoundPlayer::OnAbilityStateChanged(const inventory::AbilityStateChangedSignal& signal) {
    static const inventory::AbilityId Discharge("Discharge");
    if (signal.AbilityId == Discharge && signal.State == inventory::EAbilityState::PreActive) {
        _sounds.Play({.Sound = game::SoundId("DischargeAbilityCharge"),
                      .Position = _positions.GetCenterPosition(signal.OwnerId),
                      .PlayerId = signal.OwnerId});
    }
}

} // namespace battle
