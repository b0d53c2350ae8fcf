#include "weapons/explosions/ExplosionsController.h"

#include "core/math/LayerMaskApi.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "players/registry/Players.h"

namespace weapons {

IExplosionsController::Explosive
ExplosionsController::MakeExplosion(core::EntityId ownerId, const core::Vector3& position, const core::Vector3& normal,
                                    std::optional<float> radiusOverride, Explosive explosive) {
    if (_isGameOver) {
        return nullptr;
    }
    _bus.Fire(ExplosionSignal{ownerId, explosive, position, normal, radiusOverride});
    return explosive;
}

IExplosionsController::Explosive
ExplosionsController::MakeExplosion(core::EntityId ownerId, const core::Vector3& position, const core::Vector3& normal,
                                    std::optional<float> radiusOverride, const inventory::ItemId& explosiveItemId,
                                    std::shared_ptr<inventory::WeaponInstance> weapon) {
    Explosive explosive = _explosives.Get(explosiveItemId);
    explosive->WeaponInstance = std::move(weapon);
    return MakeExplosion(ownerId, position, normal, radiusOverride, std::move(explosive));
}

ExplosionContactsEmitter::ExplosionContactsEmitter(core::EntitiesContext& entities, physics::IPhysAPI& physics,
                                                   const core::List<IExplosionContactHandler>& handlers)
    : _entities(entities), _physics(physics), _handlers(handlers), _layers(~core::LayerMaskApi::GetMask({"Player"})) {}

void ExplosionContactsEmitter::OnExplosion(const ExplosionSignal& signal) {
    const float radius = signal.Radius();
    for (auto [id, player] : _entities.All<players::Player>()) {
        const auto* transform = _entities.TryGet<physics::PhysTransform>(id);
        if (!transform) {
            continue; // the player has left the match
        }
        const core::Vector3& feet = transform->Position();
        // Measured from one metre below the feet, so that explosions overhead have a shorter reach.
        if (signal.Position.distance2(feet - players::BodyConst::CenterOffset) >= radius * radius) {
            continue;
        }
        const core::Vector3 center = feet + players::BodyConst::CenterOffset;
        physics::RaycastHitResult hit;
        // Other players in between give no cover.
        if (!_physics.Linecast(signal.Position, center, hit, _layers) || hit.collider->Tag != "Player") {
            continue;
        }
        const ExplosionContactData contact{signal.OwnerId, id, signal.Explosive, signal.Position, center, hit, radius};
        for (IExplosionContactHandler& handler : _handlers) {
            handler.OnProcessContact(contact);
        }
    }
}

void ExplosionHitHandler::OnProcessContact(const ExplosionContactData& contact) {
    if (_damage.CanAddDamage(contact.DealerId, contact.TargetId, contact.Explosive->DamageFilter)) {
        const players::Character* dealer = _characters.TryGet(contact.DealerId);
        const players::Character& target = *_characters.Get(contact.TargetId);
        _damage.AddDamage(contact.TargetId, _evaluator.Evaluate(dealer, target, *contact.Explosive, contact));
    }
}

} // namespace weapons
