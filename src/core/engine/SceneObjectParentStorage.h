#pragma once

#include "core/collections/Dictionary.h"
#include "core/container/Implements.h"
#include "core/engine/IPool.h"
#include "platform/scene/SceneTree.h"

#include <string>

namespace core {

/// Groups spawned objects under named parents.
class ISceneObjectParentStorage {
public:
    virtual ~ISceneObjectParentStorage() = default;
    /// Made at the world's origin when there is none.
    virtual platform::SceneObject& GetParent(const std::string& parentName) = 0;
    /// The object keeps its place in the world.
    virtual void AttachObject(const std::string& parentName, platform::SceneObject& sceneObject) = 0;
    /// Gives what is under the parent back to the pool and destroys the parent.
    virtual void DestroyObject(const std::string& name) = 0;
    virtual void DestroyAll() = 0;
};

class SceneObjectParentStorage final : public Implements<ISceneObjectParentStorage> {
public:
    SceneObjectParentStorage(IPool& pool, platform::SceneTree& tree) : _pool(pool), _tree(tree) {}

    platform::SceneObject& GetParent(const std::string& parentName) override;
    void AttachObject(const std::string& parentName, platform::SceneObject& sceneObject) override;
    void DestroyObject(const std::string& name) override;
    void DestroyAll() override;

private:
    IPool& _pool;
    platform::SceneTree& _tree;
    Dictionary<std::string, platform::Handle<platform::SceneObject>> _storage;
};

} // namespace core
