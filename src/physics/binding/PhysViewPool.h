#pragma once

#include "core/engine/IPool.h"
#include "core/tables/Database.h"
#include "physics/IPhysCreator.h"
#include "physics/binding/PhysViewSync.h"
#include "platform/host/Host.h"

namespace physics {

/// Names the objects of a view template that show the transforms of the physics template of the same name, in their
/// order.
class PhysTemplateInfo final : public platform::Component {
public:
    ViewTransforms Transforms;
};

/// Shows whatever is made from a physics template with the view template of the same name, if one is registered here.
class PhysViewPool final : public core::Implements<core::IDisposable> {
public:
    PhysViewPool(IPhysCreator& physCreator, PhysViewSync& physViewSync, core::IPool& pool, platform::Host& host);
    void Dispose() override { _subscriptions.End(); }

    /// The view must have a PhysTemplateInfo.
    void Register(const std::string& name, platform::Template build);

private:
    void OnPhysObjectSpawned(const std::string& name, const std::vector<std::shared_ptr<PhysTransform>>& transforms);
    void OnPhysObjectDisposed(const PhysTransform& transform);

    PhysViewSync& _physViewSync;
    core::IPool& _pool;
    platform::Templates& _templates;
    core::AHashDatabase<std::string> _names;
    core::Dictionary<PhysTransformID, platform::Handle<platform::SceneObject>> _views; // by their roots
    core::Lifetime _subscriptions;
};

} // namespace physics
