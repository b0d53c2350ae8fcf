/*
 * Creates loot in the world, finds a place for it and removes it again. Both ways to spawn end in
 * Put, which makes the physical object, asks for a drop position, adds the components and then
 * announces the loot. The placer looks for ground, keeps away from walls and, if the previous
 * owner has a body, searches for a spot that can be reached from there and isn't taken. If that
 * fails, the spawner falls back to where the owner last stood on the ground.
 */
#include "inventory/loot/LootOnGround.h"

#include "physics/PhysTransform.h"
#include "physics/queries/LayerMasks.h"
#include "players/bodies/Interactables.h"
#include "players/movement/PlayerRigidbody.h"

#include <cmath>
#include <numbers>

namespace inventory {

std::optional<core::Vector3> ItemLootGroundPlacer::FindGround(const core::Vector3& position) const {
    constexpr float Depth = 100; // metres; enough for items dropped in flight
    physics::RaycastHitResult ground;
    // Starts one metre higher, so that a position on the floor or slightly inside it still finds
    // that floor.
    const bool isFound = _physics.Raycast(position + core::Vector3(0, 1, 0), {0, -1, 0}, ground, Depth,
                                          physics::LayerMasks::Obstacles());
    return isFound ? std::optional(ground.point) : std::nullopt;
}

std::optional<core::Vector3> ItemLootGroundPlacer::FindPosition(const core::Vector3& position) const {
    const auto ground = FindGround(position);
    return ground ? std::optional(MoveAwayFromWalls(*ground) + _settings.ShiftVector) : std::nullopt;
}

std::optional<core::Vector3> ItemLootGroundPlacer::FindReachablePosition(const core::Vector3& from,
                                                                         const core::Vector3& position,
                                                                         std::span<const core::Vector3> others) const {
    constexpr float Spacing = 0.5f; // smallest distance between two items, in metres
    constexpr int Attempts = 100;
    constexpr float GoldenAngle = 2.4f; // spreads the attempts evenly
    const core::Vector3 below = FindGround(from).value_or(from);
    // Walking from a point to itself tells whether it belongs to the walkable area. If not,
    // nothing can be said about reachability, and the plain ground search takes over.
    const auto start = _walkable ? _walkable->Walk(below, below) : std::nullopt;
    if (!start) {
        return FindPosition(position);
    }
    const auto isFree = [&](const core::Vector3& place) {
        return std::ranges::none_of(others, [&](const core::Vector3& other) {
            // Ignores height, so items on different floors can also block each other.
            return std::hypot(other.x() - place.x(), other.z() - place.z()) < Spacing;
        });
    };
    // Used if no goal is free. If goals were tried but all places were taken, the last one tried
    // stays, so items may overlap then.
    core::Vector3 place = *start;
    core::Vector3 goal = position;
    for (int i = 1; i <= Attempts; ++i) {
        // A cheap test before the walk and the wall rays. The place is tested again afterwards,
        // because both can move it close to another item.
        if (isFree(goal)) {
            // Uses the result unchecked, which relies on Walk succeeding from a start it has
            // already accepted.
            const core::Vector3 ground = *_walkable->Walk(*start, goal);
            // Moving away from walls can lead off the walkable area, for example over an edge, so
            // the shift is walked as well.
            place = *_walkable->Walk(ground, MoveAwayFromWalls(ground));
            if (isFree(place)) {
                break;
            }
        }
        // The first attempt uses the requested position, and the later ones spiral outwards around
        // the start. Attempt 4 lies 0.7 metres away and attempt 100 lies 3.5.
        const float angle = GoldenAngle * static_cast<float>(i);
        const float radius = 0.35f * std::sqrt(static_cast<float>(i)); // up to 3.5 metres
        goal = *start + core::Vector3(std::sin(angle), 0, std::cos(angle)) * radius;
    }
    // The walk may end slightly above or below the visible floor, so the height is taken from the
    // ground again if there is any.
    return FindGround(place).value_or(place) + _settings.ShiftVector;
}

core::Vector3 ItemLootGroundPlacer::MoveAwayFromWalls(const core::Vector3& ground) const {
    constexpr float Clearance = 1; // distance to keep from walls, in metres
    const core::Vector3 directions[] = {{0, 0, -1}, {0, 0, 1}, {-1, 0, 0}, {1, 0, 0}};
    core::Vector3 position = ground;
    size_t walls = 0;
    for (const core::Vector3& direction : directions) {
        physics::RaycastHitResult wall;
        // Each ray starts above the original point, not the shifted one, so the order of the
        // directions doesn't matter. Half a metre of height keeps it from running along the floor.
        if (_physics.Raycast(ground + core::Vector3(0, 0.5f, 0), direction, wall, Clearance,
                             physics::LayerMasks::Obstacles())) {
            // A wall 0.4 metres away in the direction of positive x moves the item by 0.6 towards
            // negative x, which leaves one metre.
            position -= direction * (Clearance - wall.distance);
            ++walls;
        }
    }
    return walls == std::size(directions) ? ground : position; // between walls on all sides, there is no better place
}

core::Vector3 ItemLootGroundPlacer::PointOnCircle(const core::Vector3& origin, size_t index, size_t count) const {
    // The count must not be zero. With four items, index 0 lies towards positive z and index 1 a
    // quarter turn further, towards positive x.
    const float angle = 2 * std::numbers::pi_v<float> / static_cast<float>(count) * static_cast<float>(index);
    return origin + core::Vector3(std::sin(angle), 0, std::cos(angle)) * _settings.LootDropRadius;
}

void ItemLootSpawner::Spawn(core::EntityId lootId, const ItemId& itemId, const core::Vector3& position,
                            core::EntityId previousOwner, bool dropped) {
    if (itemId.IsNull()) {
        core::Logger::LogError("Can't spawn item! Id is null!");
        return;
    }
    const Item* item = _items.Get(itemId);
    if (!item) {
        return;
    }
    std::optional<WeaponLoot> weapon;
    if (item->Type == EItemType::Weapon || item->Type == EItemType::Tutorial) {
        const WeaponItem* row = _weapons.TryGet(itemId);
        // A tutorial item may have no row among the weapons, and then gets an empty magazine.
        weapon = DefaultWeaponLoot(row ? row->Magazine : 0);
    }
    Put(lootId, *item, position, std::move(weapon), previousOwner, dropped);
}

void ItemLootSpawner::SpawnWeaponLoot(core::EntityId lootId, const ItemId& itemId, const core::Vector3& position,
                                      const WeaponLoot& weapon, core::EntityId previousOwner, bool dropped) {
    if (const Item* item = _items.Get(itemId)) {
        Put(lootId, *item, position, item->Type == EItemType::Weapon ? std::optional(weapon) : std::nullopt,
            previousOwner, dropped);
    }
}

void ItemLootSpawner::SpawnInCircle(const std::vector<std::pair<core::EntityId, ItemId>>& loot,
                                    const core::Vector3& position, core::EntityId previousOwner, bool dropped) {
    for (size_t i = 0; i < loot.size(); ++i) {
        // Each item is complete before the next one is placed, so the search for a free spot also
        // sees the earlier items of the same circle.
        Spawn(loot[i].first, loot[i].second, _ground.PointOnCircle(position, i, loot.size()), previousOwner, dropped);
    }
}

core::Vector3 ItemLootSpawner::FindDropPosition(const core::Vector3& position, core::EntityId previousOwner) const {
    if (_match.IsReplicated) {
        return position; // the original match has already placed the loot
    }
    std::vector<core::Vector3> others;
    for (auto&& [id, loot] : _entities.All<ItemLoot>()) {
        others.push_back(_entities.Get<physics::PhysTransform>(id)->Position());
    }
    const auto* owner = _entities.TryGet<players::PlayerRigidbody>(previousOwner);
    const auto* body = _entities.TryGet<physics::PhysTransform>(previousOwner);
    // Helps if the owner died or threw something over a drop with no ground beneath. Without an
    // owner, it is the requested position itself.
    const core::Vector3 instead = owner ? owner->LastGroundedPosition.value_or(position) : position;
    const auto found =
        body ? _ground.FindReachablePosition(body->Position(), position, others) : _ground.FindPosition(position);
    // Tries the found place first, then the ground near the fallback, and finally the fallback as
    // it is, so the loot always gets a position.
    return found ? *found : _ground.FindPosition(instead).value_or(instead);
}

void ItemLootSpawner::Put(core::EntityId lootId, const Item& item, const core::Vector3& position,
                          std::optional<WeaponLoot> weapon, core::EntityId previousOwner, bool dropped) {
    const auto made = _creator.CreatePhysObject(_templates.Get(item.Id).TemplateName, lootId);
    if (made.empty()) { // a listener has already ended the match
        return;
    }
    physics::PhysTransform& body = *made.front();
    body.Layer = core::LayerMaskApi::NameToLayer("Interactable");
    // Must come before ItemLoot is added. Otherwise the search would count this item among the
    // others and avoid its own spot.
    body.SetPosition(FindDropPosition(position, previousOwner));
    _entities.Add(lootId, std::make_shared<ItemLoot>(ItemLoot{.ItemId = item.Id,
                                                              .Amount = item.PackSize,
                                                              .Dropped = dropped,
                                                              .PreviousOwner = previousOwner,
                                                              .SpawnTime = _clock.Time()}));
    _entities.Add(lootId, std::make_shared<players::Interactable>());
    if (weapon) {
        _entities.Add(lootId, std::make_shared<WeaponLoot>(*std::move(weapon)));
    }
    // Fired once all components are in place, because listeners read them: ItemLootOnSceneLimiter
    // gets the ItemLoot right away.
    _bus.Fire(ItemLootSpawnedSignal{lootId});
    if (_remote) {
        _remote->UpdateLootState(lootId, false);
    }
}

void ItemLootSpawner::Destroy(core::EntityId lootId) {
    // Makes a second call for the same loot do nothing, which matters because several pieces of
    // code may remove it.
    if (!_entities.Has<ItemLoot>(lootId)) {
        return;
    }
    // Fired before anything is removed, so that listeners can still read the loot's components.
    _bus.Fire(ItemLootDestroyingSignal{lootId});
    if (_remote) {
        _remote->UpdateLootState(lootId, true);
    }
    _creator.Destroy(lootId);
    _entities.RemoveAll(lootId);
}

} // namespace inventory
