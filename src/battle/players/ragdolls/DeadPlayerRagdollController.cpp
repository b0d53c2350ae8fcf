/*
 * Switches a body from animation to ragdoll when its player dies and back when the player is
 * disabled, and builds the static collision world that ragdolls fall on. On death, the setting
 * picks one path: either the animators are set to dead, or the ragdoll is enabled and pushed with
 * the impulse that LastHitContactProvider has summed. Disabling undoes both paths, whichever was
 * taken, unless the match is over.
 */
#include "battle/players/ragdolls/DeadPlayerRagdollController.h"

#include "battle/players/animation/BodyIK.h"
#include "physics/PhysCollisionObject.h"
#include "physics/PhysTransform.h"
#include "physics/queries/LayerMasks.h"

namespace battle {

platform::RagdollWorld& RagdollGround::World() {
    if (_world) {
        return *_world;
    }
    auto& world = _tree.Add("Ragdolls").Add<platform::RagdollWorld>();
    _world = world;
    for (const auto& transform : _physics.World().Transforms()) {
        const auto& object = transform->CollisionObject();
        // The mask holds one bit per layer. For layer 3 it is shifted right by 3, and the lowest
        // bit then decides; the shift binds tighter than the &.
        const bool isGround = object && object->Kind == physics::PhysObjectKind::Collider && object->Enabled() &&
                              (physics::LayerMasks::Map() >> transform->Layer & 1) != 0;
        if (isGround) {
            const btTransform pose = object->NativeCollisionObject().getWorldTransform();
            // This pointer refers to the shape but shares ownership of the collision object, which
            // therefore lives as long as the ragdoll world keeps the pointer.
            world.AddFixed(std::shared_ptr<btCollisionShape>(object, &object->CollisionShape().NativeCollisionShape()),
                           pose.getOrigin(), pose.getRotation());
        }
    }
    return world;
}

void RagdollGround::Dispose() {
    if (_world) {
        _world->Object().Destroy();
    }
}

void DeadPlayerRagdollController::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    const core::EntityId id = signal.Player.EntityId;
    if (!_settings.RagdollEnabled) {
        if (auto* animators = _entities.TryGet<players::AnimatorViewsCollection>(id)) {
            _animator.SetDead(*animators, true);
        }
        return;
    }
    auto* view = _entities.TryGet<BodyView>(id);
    if (!view || !view->Ragdoll) {
        return;
    }
    // Tells OnPlayerDisable that there is a ragdoll to switch off.
    view->RagdollEnabled = true;
    view->Ragdoll->SetEnabled(true);
    view->TpsCharacterIK->WeightIK = 0;
    const auto [point, impulse] = _lastHits.GetContactImpulse(id);
    view->Ragdoll->Push(point, impulse);
}

void DeadPlayerRagdollController::OnPlayerDisable(const players::PlayerDisableSignal& signal) {
    if (_gameOver.GameIsOver()) {
        return;
    }
    const core::EntityId id = signal.Player.EntityId;
    if (auto* animators = _entities.TryGet<players::AnimatorViewsCollection>(id)) {
        _animator.SetDead(*animators, false); // otherwise a respawned player would lie down again
    }
    auto* view = _entities.TryGet<BodyView>(id);
    // The exchange clears the flag even if the ragdoll is gone, and a repeated signal finds it
    // false and does nothing.
    if (view && std::exchange(view->RagdollEnabled, false) && view->Ragdoll) {
        view->Ragdoll->SetEnabled(false);
    }
}

} // namespace battle
