/*
 * Looks around each thrown grenade once per update and blows it up when an enemy of its owner is
 * close enough. FindContact casts short rays from the grenade's centre, and IsEnemy decides
 * whether a hit counts. The explosion itself goes through IGrenadeController::Blow, which also
 * ends the CanBlow state that Update looks for. Held grenades and those that have already exploded
 * are therefore skipped.
 */
#include "weapons/grenades/GrenadeDetonationController.h"

#include "core/math/LayerMaskApi.h"
#include "physics/PhysCollisionObject.h"
#include "physics/PhysTransform.h"

namespace weapons {

GrenadeDetonationController::GrenadeDetonationController(core::EntitiesContext& entities, physics::IPhysAPI& physics,
                                                         IGrenadeController& grenades,
                                                         const players::ICharacterDatabase& characters)
    : _entities(entities),
      _physics(physics),
      _grenades(grenades),
      _characters(characters),
      _layers(~core::LayerMaskApi::GetMask({"Invisible Obstacle", "Ignore Raycast", "Body Hitboxes", "Interactable"})) {
}

void GrenadeDetonationController::Update(float) {
    // Blow can change or remove grenades, so it runs only after the loop over them has ended.
    std::vector<std::pair<core::EntityId, core::Vector3>> contacts;
    for (auto [id, grenade] : _entities.All<Grenade>()) {
        if (grenade.State != GrenadeState::CanBlow) {
            continue;
        }
        if (const auto normal = FindContact(id, grenade)) {
            contacts.emplace_back(id, *normal);
        }
    }
    for (const auto& [id, normal] : contacts) {
        _grenades.Blow(id, normal);
    }
}

std::optional<core::Vector3> GrenadeDetonationController::FindContact(core::EntityId grenadeId,
                                                                      const Grenade& grenade) {
    constexpr float DetonationRadius = 0.25f;
    const auto& transform = *_entities.Get<physics::PhysTransform>(grenadeId);
    // The rays start inside the grenade, so they would otherwise hit its own collider.
    std::vector<const btCollisionObject*> ignored{&transform.CollisionObject()->NativeCollisionObject()};
    if (const auto* owner = _entities.TryGet<physics::PhysTransform>(grenade.OwnerId);
        owner && !grenade.IsClearOfOwner) {
        // Until the grenade has left its owner's body, the rays could start inside that body too.
        ignored.push_back(&owner->CollisionObject()->NativeCollisionObject());
    }
    // The directions are fixed in world space and don't turn with the grenade. The first one that
    // finds an enemy supplies the normal; a hit on the ground or a friend just moves on to the
    // next.
    for (const core::Vector3& direction : {core::Vector3(0, -1, 0), core::Vector3(0, 0, -1), core::Vector3(-1, 0, 0),
                                           core::Vector3(0, 0, 1), core::Vector3(1, 0, 0), core::Vector3(0, 1, 0)}) {
        physics::RaycastHitResult hit;
        if (_physics.Raycast(transform.Position(), direction, hit, DetonationRadius, _layers, false, ignored) &&
            IsEnemy(grenade.OwnerId, hit.collider->GetId())) {
            return hit.normal;
        }
    }
    return std::nullopt;
}

bool GrenadeDetonationController::IsEnemy(core::EntityId ownerId, core::EntityId other) const {
    const players::Character* character = _characters.TryGet(other);
    const players::Character* owner = _characters.TryGet(ownerId);
    // Anything that isn't a character, such as a wall, is no enemy. If the owner is no longer in
    // the database, every character counts as one.
    return character && !(owner && players::IsFriend(*owner, *character));
}

} // namespace weapons
