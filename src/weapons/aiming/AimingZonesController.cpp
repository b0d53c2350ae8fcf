#include "weapons/aiming/AimingZonesController.h"

#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "players/character/Character.h"
#include "weapons/Weapons.h"

namespace weapons {

using core::EntityId;

namespace {

constexpr int32_t UpdatesToChangeTarget = 3;
constexpr int32_t UpdatesToResetTarget = 10;
constexpr float HorizontalAimAngle = 50; // width of the red zone in degrees for weapons whose RedZone is 1

const inventory::WeaponInstance* InHand(const core::EntitiesContext& entities, EntityId playerId) {
    const Weapon* weapon = entities.TryGet<Weapon>(playerId);
    return weapon ? weapon->WeaponInstance.get() : nullptr;
}

void Clear(AimingZones& zones) {
    zones.Red = zones.Yellow = false;
    zones.YellowZone.clear();
    zones.GreenZone.clear();
    zones.Enemies.clear();
}

void CountDownToReset(AimingZones& zones) {
    if (--zones.ResetCounter <= 0) {
        zones.ResetCounter = UpdatesToResetTarget;
        zones.MainTarget = EntityId::Null;
    }
}

/// Returns a point's horizontal distance from the line of aim, multiplied by the cosine of the aim's pitch.
float DistanceToAim(const core::Ray& aim, const core::Vector3& point) {
    const core::Vector3 offset = point - aim.Origin;
    return std::abs(aim.Direction.x() * offset.z() - aim.Direction.z() * offset.x());
}

} // namespace

void AimingZonesController::EarlyUpdate(float) {
    _alive.clear();
    for (auto [id, character] : _entities.All<players::Character>()) {
        if (IsAlive(character)) {
            _alive.push_back(id);
        }
    }
    for (auto [id, zones] : _entities.All<AimingZones>()) {
        const auto* weapon = InHand(_entities, id);
        const auto* character = _entities.TryGet<players::Character>(id);
        // Dead players lose their target, so that they don't respawn with it.
        if (weapon && character && IsAlive(*character)) {
            Refresh(id, zones, *weapon);
        } else {
            ClearAll(id);
        }
    }
}

void AimingZonesController::ClearAll(EntityId playerId) {
    if (auto* zones = _entities.TryGet<AimingZones>(playerId)) {
        Clear(*zones);
        zones->SensitivityMultiplier = 1;
        zones->MainTarget = EntityId::Null;
    }
}

float AimingZonesController::GetHorizontalAimAngle(EntityId playerId) const {
    const auto* weapon = InHand(_entities, playerId);
    return weapon ? weapon->AimingAssist.RedZone * HorizontalAimAngle : 0;
}

void AimingZonesController::Refresh(EntityId playerId, AimingZones& zones, const inventory::WeaponInstance& weapon) {
    if (!_entities.Has<players::Character>(zones.MainTarget)) {
        zones.MainTarget = EntityId::Null; // the target has left the match
    }
    Clear(zones);
    _teams.FilterEnemies(playerId, _alive, zones.Enemies);
    FillZones(playerId, zones, weapon);
    if (!zones.GreenZone.empty()) {
        ChooseMainTarget(playerId, zones);
    } else {
        CountDownToReset(zones);
    }
    const inventory::WeaponAimingAssist& assist = weapon.AimingAssist;
    zones.SensitivityMultiplier = zones.Yellow ? assist.YellowZoneSlowdown : zones.Red ? assist.RedZoneSlowdown : 1;
}

void AimingZonesController::FillZones(EntityId playerId, AimingZones& zones,
                                      const inventory::WeaponInstance& weapon) const {
    constexpr float InnerDistance = 0.8f; // range of the two inner zones, as a fraction of the outer zone's
    if (zones.Enemies.empty()) {
        return;
    }
    const float angle = GetHorizontalAimAngle(playerId);
    const float distance = weapon.Distance * (weapon.Type == inventory::EWeaponType::Melee ? 2.0f : 1.0f);
    const auto look = [&](const std::vector<EntityId>& from, std::vector<EntityId>& to, float reach, float fov) {
        _vision.CheckVision(playerId, from, to, reach, fov, false);
        return !to.empty();
    };
    zones.Red = look(zones.Enemies, zones.RedZone, distance, angle);
    zones.Yellow = zones.Red && look(zones.RedZone, zones.YellowZone, distance * InnerDistance,
                                     angle * weapon.AimingAssist.YellowZone);
    if (zones.Yellow) {
        look(zones.YellowZone, zones.GreenZone, distance * InnerDistance, angle * weapon.AimingAssist.GreenZone);
    }
}

void AimingZonesController::ChooseMainTarget(EntityId playerId, AimingZones& zones) const {
    zones.ResetCounter = UpdatesToResetTarget;
    const EntityId best = FindBestTarget(playerId, zones);
    if (best != zones.Candidate) {
        zones.Candidate = best;
        zones.UpdatesCounter = UpdatesToChangeTarget - 1;
    } else if (--zones.UpdatesCounter <= 0) {
        zones.MainTarget = best;
        zones.Candidate = EntityId::Null;
        zones.UpdatesCounter = UpdatesToChangeTarget;
    }
}

EntityId AimingZonesController::FindBestTarget(EntityId playerId, const AimingZones& zones) const {
    // An enemy who is closer to the line of aim by at least this many metres is the better target, even if farther from
    // the player.
    constexpr float ClearlyNearer = 0.75f;
    const core::Ray& aim = _entities.Get<players::Body>(playerId)->Aim;
    const auto positionOf = [&](EntityId id) { return _entities.Get<physics::PhysTransform>(id)->Position(); };
    const core::Vector3 own = positionOf(playerId);
    EntityId best = zones.GreenZone.front();
    float bestDistance = std::numeric_limits<float>::infinity();
    for (const EntityId id : zones.GreenZone) {
        const float distance = DistanceToAim(aim, positionOf(id));
        if (distance < bestDistance && (bestDistance - distance >= ClearlyNearer ||
                                        positionOf(id).distance2(own) < positionOf(best).distance2(own))) {
            best = id;
            bestDistance = distance;
        }
    }
    return best;
}

} // namespace weapons
