#pragma once

#include "core/engine/IPool.h"
#include "physics/IPhysCreator.h"
#include "physics/binding/PhysViewSync.h"

namespace physics {

/// On a view template: its objects that show the transforms of the physics template of the same name, in their order.
class PhysTemplateInfo final : public platform::Component {
public:
    ViewTransforms Transforms;
};

/// Shows every object that is made from a physics template with the view template of the same name.
class PhysViewPool final : public core::Implements<core::IDisposable> {
public:
    PhysViewPool(IPhysCreator& physCreator, PhysViewSync& physViewSync, core::IPool& pool);
    void Dispose() override { _subscriptions.End(); }

private:
    void OnPhysObjectSpawned(const std::string& name, const std::vector<std::shared_ptr<PhysTransform>>& transforms);
    void OnPhysObjectDisposed(PhysTransform& transform);

    PhysViewSync& _physViewSync;
    core::IPool& _pool;
    core::Lifetime _subscriptions;
};

} // namespace physics
