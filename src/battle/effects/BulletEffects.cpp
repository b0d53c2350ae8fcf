/*
 * Turns bullet contacts into visible effects. BulletEffectContactHandler filters each contact by
 * graphics quality, victim and visibility, using BulletEffectHelper, and passes it on as a
 * BulletImpact. BulletEffectController then thins out the impacts, selects effects from the tables
 * and spawns them. Impacts on players are also stored by victim, and OnPlayerDead replays them as
 * death effects, so the contacts of a fatal shot have to be processed before the death signal
 * arrives. The controller separately remembers the armour of each enabled player, to choose the
 * effects for hits on it and for its destruction.
 */
#include "battle/effects/BulletEffects.h"

#include "core/math/QuaternionUtility.h"
#include "physics/PhysTransform.h"
#include "physics/queries/LayerMasks.h"

#include <algorithm>

namespace battle {

// Compares squared lengths, which saves a square root. With a visible distance of 100, other
// players' hits are shown up to 30 away. The dot product rejects places behind the camera.
bool BulletEffectHelper::CanShowAtThatDistance(const core::Vector3& position, bool isLocalShooter) const {
    constexpr float OthersShare = 0.3f;
    const platform::SceneObject& camera = _camera.Get().Object();
    const btVector3 offset = position - camera.Position();
    const float reach = _settings.ShotEffectVisibleDistance * (isLocalShooter ? 1 : OthersShare);
    return offset.length2() <= reach * reach && offset.dot(camera.Forward()) >= 0;
}

bool BulletEffectHelper::WorldPositionInScreen(const core::Vector3& point) const {
    const platform::Vector2 screen = _screen.Screen();
    const auto pixel = _camera.Get().WorldToScreen(point, screen);
    return pixel && pixel->x() >= 0 && pixel->x() <= screen.x && pixel->y() >= 0 && pixel->y() <= screen.y;
}

BulletEffectController::BulletEffectController(
    const BulletEffectsSelector& selector, const ArmorEffectsDatabaseAssets& armors, const IMainCameraProvider& camera,
    IFxController& fx, shell::IGameSettingsProvider& settings, const core::EntitiesContext& entities,
    const players::IPlayersInfoDatabase& infos, BulletEffectLimiter& limiter, platform::Host& host)
    : _selector(selector),
      _armors(armors),
      _camera(camera),
      _fx(fx),
      _settings(settings),
      _entities(entities),
      _infos(infos),
      _limiter(limiter),
      _colliders(host.Colliders()),
      _walls(physics::LayerMasks::Map()) {}

// Draws afresh at each call, so a pellet left out as a wound can still appear when the player
// dies, and the reverse. Other ammunition is never skipped.
bool BulletEffectController::IsSkipped(const BulletImpact& impact) {
    constexpr double OwnShare = 0.66;
    constexpr double OthersShare = 0.33;
    return impact.AmmoType == inventory::EWeaponAmmunition::Fraction &&
           _random.NextDouble() > (impact.IsOwn ? OwnShare : OthersShare);
}

const BulletEffectForPlayer& BulletEffectController::EffectsOn(const BulletImpact& impact) const {
    const auto* victim = _entities.TryGet<players::Profile>(impact.PlayerId);
    return _selector.SelectWith(impact.AmmoType, victim ? victim->Skin : players::SkinId());
}

void BulletEffectController::ShowImpactEffectForPlayer(const BulletImpact& impact, bool isDeathImpact) {
    const ETypeEffect type = isDeathImpact ? ETypeEffect::DeathBlood : ETypeEffect::Blood;
    // The random skip comes first, so the limiter isn't asked about pellets that are dropped
    // anyway.
    if (IsSkipped(impact) || !_limiter.TryAdd(impact.Point, impact.IsOwn, type)) {
        return;
    }
    const BulletEffectForPlayer& effects = EffectsOn(impact);
    const auto* character = _entities.TryGet<players::Character>(impact.PlayerId);
    // Armour that still holds takes precedence, even for a death impact. It is read now, not at
    // the time of the hit, which matters when impacts are replayed.
    const std::string& effect = character && character->Armor > 0 ? ArmorEffectsOf(impact.PlayerId).HitEffectTemplate
                                : isDeathImpact                   ? effects.PlayerDeathImpactEffect
                                                                  : effects.PlayerImpactEffect;
    // No surface normal is known for a body, so the effect faces back along the shot.
    ShowEffect(effect, impact, impact.Point, impact.RayOrigin - impact.Point);
}

bool BulletEffectController::CanShowDecal(const BulletImpact& impact) const {
    constexpr float MaxDecalDistance = 25; // metres
    return impact.IsOwn &&
           impact.Point.distance2(_camera.Get().Object().Position()) <= MaxDecalDistance * MaxDecalDistance;
}

void BulletEffectController::ShowImpactAndDecalEffectsForSurfaces(const BulletImpact& impact,
                                                                  const std::string& surface) {
    constexpr float RayStartOffset = 1; // metres, towards the shooter
    constexpr float Reach = 5;
    if (IsSkipped(impact) || !_limiter.TryAdd(impact.Point, impact.IsOwn, ETypeEffect::Other)) {
        return;
    }
    const BulletEffectsForTag& effects = _selector.SelectWith(impact.AmmoType, surface);
    core::Vector3 point = impact.Point;
    core::Vector3 normal = impact.RayOrigin - impact.Point;
    const bool hasDecal = !effects.DecalEffect.empty() && CanShowDecal(impact);
    if (hasDecal) {
        // Find the visible surface, because the decal must lie on it.
        const core::Vector3 back = normal.fuzzyZero() ? normal : core::Vector3(normal.normalized());
        // The ray starts 1 m before the contact and is 5 m long, so it finds a surface up to 4 m
        // beyond it. If there is none, the impact effects are left out along with the decal.
        const auto surface =
            _colliders.Raycast(point + back * RayStartOffset, -back, Reach, static_cast<uint32_t>(_walls));
        if (!surface) {
            return;
        }
        point = surface->point;
        normal = surface->normal;
    }
    // Without a decal, the effects stay at the contact point and face the shooter. A null variant
    // doesn't prevent the decal below.
    if (const ImpactVariant* variant = GetVariantByChance(effects.ImpactEffect, _random)) {
        for (const std::string& effect : variant->Variant) {
            ShowEffect(effect, impact, point, normal);
        }
    }
    if (hasDecal) {
        ShowEffect(effects.DecalEffect, impact, point, normal);
    }
}

void BulletEffectController::ShowProjectedOnSurfacePenetration(const BulletImpact& impact) {
    constexpr int MinQuality = 2; // lowest graphics quality that shows blood on walls
    const std::vector<std::string>& splashes = EffectsOn(impact).BloodSplash;
    const core::Vector3 offset = impact.Point - impact.RayOrigin;
    if (IsSkipped(impact) || splashes.empty() || _settings.Data().QualitySettings < MinQuality || offset.fuzzyZero()) {
        return;
    }
    // Continues the shot's path from the wound to the next piece of the map. Nothing appears if
    // that is further away than the limiter's distance.
    if (const auto wall = _colliders.Raycast(impact.Point, offset.normalized(), _limiter.MaxPenetrationDecalDistance(),
                                             static_cast<uint32_t>(_walls))) {
        const auto drawn = static_cast<size_t>(_random.Next(static_cast<int32_t>(splashes.size())));
        _fx.Spawn({splashes[drawn], wall->point, platform::LookAlong(wall->normal)});
    }
}

void BulletEffectController::ShowEffect(std::string_view effect, const BulletImpact& impact, const core::Vector3& point,
                                        const core::Vector3& normal) {
    // The value of ESwingKind is the index, so the order must match the enum and a new kind needs
    // an entry.
    constexpr float Rolls[] = {45, -45, 50, -100}; // degrees, by ESwingKind
    core::Quaternion turn = normal.fuzzyZero() ? core::Quaternion() : platform::LookAlong(normal.normalized());
    if (impact.Swing) {
        // Multiplying on the right rolls the effect about its own z axis before it is turned
        // towards the normal.
        turn = turn * core::QuaternionUtility::RotationAxisDeg({0, 0, 1}, Rolls[static_cast<size_t>(*impact.Swing)]);
    }
    _fx.Spawn({effect, point, turn});
}

void BulletEffectController::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    // Impacts and the armour signal carry just the entity id, so the armour is looked up here,
    // while the player's id is at hand.
    _wornArmors.Set(signal.Player.EntityId, _infos.Get(signal.Player.Id).LoadoutInfo.Armor);
}

const ArmorEffects& BulletEffectController::ArmorEffectsOf(core::EntityId player) const {
    const inventory::ItemId* armor = _wornArmors.Find(player);
    return armor ? _armors.GetArmorEffect(*armor) : _armors.Default;
}

void BulletEffectController::OnPlayersArmorDestroyed(const players::PlayerArmorDestroyedSignal& signal) {
    if (const auto* owner = _entities.TryGet<physics::PhysTransform>(signal.ArmorOwnerId)) {
        const core::Vector3 chest = owner->Position() + players::BodyConst::CenterOffset;
        _fx.Spawn({ArmorEffectsOf(signal.ArmorOwnerId).DestroyedEffectTemplate, chest});
    }
}

// Hides hits on invulnerable players and on the shooter's friends. If the shooter has no character
// any more, friendship can't be checked and the hit counts as harmful.
bool BulletEffectContactHandler::CanShow(const BulletImpact& impact, core::EntityId shooter) const {
    const players::Character* victim = impact.PlayerId.IsNull() ? nullptr : _characters.TryGet(impact.PlayerId);
    const players::Character* character = _characters.TryGet(shooter);
    const bool isHarmless = victim && (IsInvulnerable(*victim) || (character && IsFriend(*character, *victim)));
    return !isHarmless && _helper.CanShowAtThatDistance(impact.Point, impact.IsOwn) &&
           // The player's own shots leave marks even off screen.
           (impact.IsOwn || _helper.WorldPositionInScreen(impact.Point));
}

void BulletEffectContactHandler::OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) {
    // At quality 0 hits aren't recorded either, so they can't return as death effects.
    if (_settings.Data().QualitySettings < 1) {
        return;
    }
    // Counting starts at 1, so a new LastImpacts, whose batch is 0, never seems to belong to the
    // current batch.
    ++_batch;
    for (const weapons::BulletContactData& contact : contacts) {
        const core::EntityId victim = contact.DamageablePlayerId;
        if (!victim.IsNull() && _localPlayer.IsLocal(victim)) { // players don't see their own wounds
            continue;
        }
        const BulletImpact impact{contact.AmmoType(),
                                  contact.Bullet.WeaponInstance->AnimationAttackType,
                                  _localPlayer.IsLocal(contact.Bullet.OwnerId),
                                  contact.RayOrigin,
                                  contact.Point,
                                  victim,
                                  contact.Transform->OutsideID};
        if (!CanShow(impact, contact.Bullet.OwnerId)) {
            continue;
        }
        if (contact.Tag() != "Player") {
            _effects.ShowImpactAndDecalEffectsForSurfaces(impact, std::string(_surfaces.Of(contact)));
            continue;
        }
        LastImpacts& last = _lastImpacts.GetOrAdd(victim);
        // Stores the current batch and compares the previous one. If batch 7 hits a player three
        // times after a hit in batch 5, the first contact clears the old impact and the other two
        // are added, leaving three.
        if (std::exchange(last.Batch, _batch) != _batch) {
            last.Impacts.clear();
        }
        // Stored before the effect is shown, so impacts that the controller drops now are still
        // available for the death effects.
        last.Impacts.push_back(impact);
        last.Seconds = _clock.GameSeconds();
        _effects.ShowImpactEffectForPlayer(impact, false);
    }
}

/// Whether an impact is the closest one to the centre of all impacts on the same limb.
static bool IsInTheMiddle(const BulletImpact& impact, const std::vector<BulletImpact>& all) {
    core::Vector3 sum;
    float count = 0;
    for (const BulletImpact& other : all) {
        if (other.Limb == impact.Limb) {
            sum += other.Point;
            ++count;
        }
    }
    // The count is at least 1, because `impact` must be an element of `all` itself; the comparison
    // of addresses below would fail for a copy. For points at 0, 1 and 5 on a line, the centre is
    // 2 and the point at 1 is chosen.
    const core::Vector3 middle = sum / count;
    // Infinity rules out other limbs. Of equally close impacts the first wins, so each limb gets
    // one splash at most.
    const auto nearest = std::ranges::min_element(all, {}, [&](const BulletImpact& other) {
        return other.Limb == impact.Limb ? other.Point.distance2(middle) : std::numeric_limits<float>::infinity();
    });
    return &*nearest == &impact;
}

void BulletEffectContactHandler::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    constexpr double MaxAge = 0.5; // seconds; older hits didn't cause the death
    LastImpacts* last = _lastImpacts.Find(signal.Player.EntityId);
    if (!last) {
        return;
    }
    if (_clock.GameSeconds() - last->Seconds <= MaxAge) {
        for (const BulletImpact& impact : last->Impacts) {
            _effects.ShowImpactEffectForPlayer(impact, true);
            if (IsInTheMiddle(impact, last->Impacts)) {
                _effects.ShowProjectedOnSurfacePenetration(impact);
            }
        }
    }
    // Cleared even if the hits were too old, so that a later death can't replay them.
    last->Impacts.clear();
}

} // namespace battle
