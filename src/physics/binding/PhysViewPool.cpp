#include "physics/binding/PhysViewPool.h"

namespace physics {

PhysViewPool::PhysViewPool(IPhysCreator& physCreator, PhysViewSync& physViewSync, core::IPool& pool)
    : _physViewSync(physViewSync), _pool(pool) {
    physCreator.OnPhysObjectSpawned.Subscribe(
        _subscriptions, [this](const std::string& name, const std::vector<std::shared_ptr<PhysTransform>>& transforms) {
            OnPhysObjectSpawned(name, transforms);
        });
    physCreator.OnPhysObjectDisposed.Subscribe(_subscriptions,
                                               [this](PhysTransform& transform) { OnPhysObjectDisposed(transform); });
}

void PhysViewPool::OnPhysObjectSpawned(const std::string& name,
                                       const std::vector<std::shared_ptr<PhysTransform>>& transforms) {
    _physViewSync.Add(transforms, _pool.Spawn(name).Get<PhysTemplateInfo>().Transforms, false);
}

void PhysViewPool::OnPhysObjectDisposed(PhysTransform& transform) {
    if (_physViewSync.HasConnection(transform.OutsideID)) {
        platform::SceneObject& view = _physViewSync.FindConnectionPair(transform).Object();
        _physViewSync.RemoveConnection(transform);
        _pool.Despawn(view);
    }
}

} // namespace physics
