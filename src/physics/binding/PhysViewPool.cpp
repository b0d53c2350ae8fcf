/*
 * Gives spawned physics objects a pooled view if a view template is registered under their name,
 * and despawns it when the physics object is disposed. The creator's two events drive this, and
 * PhysViewSync moves the views in between.
 */
#include "physics/binding/PhysViewPool.h"

namespace physics {

PhysViewPool::PhysViewPool(IPhysCreator& physCreator, PhysViewSync& physViewSync, core::IPool& pool,
                           platform::Host& host)
    : _physViewSync(physViewSync), _pool(pool), _templates(host.Templates()) {
    physCreator.OnPhysObjectSpawned.Subscribe(
        _subscriptions, [this](const std::string& name, const std::vector<std::shared_ptr<PhysTransform>>& transforms) {
            OnPhysObjectSpawned(name, transforms);
        });
    physCreator.OnPhysObjectDisposed.Subscribe(
        _subscriptions, [this](const PhysTransform& transform) { OnPhysObjectDisposed(transform); });
}

void PhysViewPool::Register(const std::string& name, platform::Template build) {
    _templates.Register(name, std::move(build));
    _names.Add(name);
}

void PhysViewPool::OnPhysObjectSpawned(const std::string& name,
                                       const std::vector<std::shared_ptr<PhysTransform>>& transforms) {
    if (_names.Has(name)) {
        platform::SceneObject& view = _pool.Spawn(name);
        _physViewSync.Add(transforms, view.Get<PhysTemplateInfo>().Transforms, false);
        // Keyed by the first transform, so the view is found again only when that transform is the
        // one reported as disposed.
        _views.Set(transforms.front()->OutsideID, view);
    }
}

void PhysViewPool::OnPhysObjectDisposed(const PhysTransform& transform) {
    // Both checks are needed: the transform may have no view here, or its view may already be
    // destroyed.
    if (const auto view = _views.Take(transform.OutsideID); view && *view) {
        _physViewSync.RemoveConnection(transform);
        _pool.Despawn(**view);
    }
}

} // namespace physics
