#pragma once

#include "core/collections/Dictionary.h"
#include "core/container/Implements.h"
#include "core/engine/IPool.h"
#include "core/mediation/Lifecycle.h"
#include "platform/host/Host.h"

namespace core {

/// Groups pooled objects under named parents, and returns the remaining ones to the pool when disposed.
class SceneObjectParentStorage final : public Implements<IDisposable> {
public:
    SceneObjectParentStorage(IPool& pool, platform::Host& host) : _pool(pool), _tree(host.Tree()) {}

    /// Returns the parent with this name. Creates it at the world's origin if necessary.
    platform::SceneObject& GetParent(const std::string& parentName);
    /// Moves the object under a parent without changing its position in the world.
    void AttachObject(const std::string& parentName, platform::SceneObject& sceneObject);
    /// Returns the parent's children to the pool and destroys the parent.
    void DestroyObject(const std::string& name);
    void DestroyAll();
    void Dispose() override { DestroyAll(); }

private:
    IPool& _pool;
    platform::SceneTree& _tree;
    Dictionary<std::string, platform::Handle<platform::SceneObject>> _storage;
};

} // namespace core
