#pragma once

#include "core/collections/Dictionary.h"
#include "core/container/Implements.h"
#include "core/engine/IPool.h"
#include "core/mediation/Lifecycle.h"
#include "platform/host/Host.h"

namespace core {

/// Groups objects of the pool under named parents, and gives back what is still there at the end.
class SceneObjectParentStorage final : public Implements<IDisposable> {
public:
    SceneObjectParentStorage(IPool& pool, platform::Host& host) : _pool(pool), _tree(host.Tree()) {}

    /// Gives the parent of that name, made at the world's origin when there is none.
    platform::SceneObject& GetParent(const std::string& parentName);
    /// The object keeps its place in the world.
    void AttachObject(const std::string& parentName, platform::SceneObject& sceneObject);
    /// Gives what is under the parent back to the pool, and destroys the parent.
    void DestroyObject(const std::string& name);
    void DestroyAll();
    void Dispose() override { DestroyAll(); }

private:
    IPool& _pool;
    platform::SceneTree& _tree;
    Dictionary<std::string, platform::Handle<platform::SceneObject>> _storage;
};

} // namespace core
