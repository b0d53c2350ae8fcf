#pragma once

#include "core/engine/IPool.h"
#include "core/tables/Database.h"
#include "physics/IPhysCreator.h"
#include "physics/binding/PhysViewSync.h"
#include "platform/host/Host.h"

namespace physics {

/// Lists the objects of a view template that display the transforms of the physics template with the same name, in the
/// same order.
class PhysTemplateInfo final : public platform::Component {
public:
    ViewTransforms Transforms;
};

/// Displays objects created from a physics template, using the view template registered under the same name, if any.
class PhysViewPool final : public core::Implements<core::IDisposable> {
public:
    PhysViewPool(IPhysCreator& physCreator, PhysViewSync& physViewSync, core::IPool& pool, platform::Host& host);
    void Dispose() override { _subscriptions.End(); }

    /// Registers a view template. Its root must have a PhysTemplateInfo.
    void Register(const std::string& name, platform::Template build);

private:
    void OnPhysObjectSpawned(const std::string& name, const std::vector<std::shared_ptr<PhysTransform>>& transforms);
    void OnPhysObjectDisposed(const PhysTransform& transform);

    PhysViewSync& _physViewSync;
    core::IPool& _pool;
    platform::Templates& _templates;
    core::AHashDatabase<std::string> _names;
    // The views, by the id of the root transform.
    core::Dictionary<PhysTransformID, platform::Handle<platform::SceneObject>> _views;
    core::Lifetime _subscriptions;
};

} // namespace physics
