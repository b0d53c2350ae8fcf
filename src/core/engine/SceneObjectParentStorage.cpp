#include "core/engine/SceneObjectParentStorage.h"

namespace core {

platform::SceneObject& SceneObjectParentStorage::GetParent(const std::string& parentName) {
    auto& parent = _storage.GetOrAdd(parentName);
    if (!parent) {
        parent = _tree.Add(parentName);
    }
    return *parent;
}

void SceneObjectParentStorage::AttachObject(const std::string& parentName, platform::SceneObject& sceneObject) {
    sceneObject.SetParent(&GetParent(parentName));
}

void SceneObjectParentStorage::DestroyObject(const std::string& name) {
    const auto* stored = _storage.Find(name);
    if (!stored) {
        return;
    }
    const auto parent = *stored;
    _storage.Remove(name);
    if (!parent) {
        return; // gone with its scene
    }
    std::vector<platform::Handle<platform::SceneObject>> children;
    for (const auto& child : parent->Children()) {
        children.emplace_back(*child);
    }
    for (const auto& child : children) {
        _pool.Despawn(*child);
    }
    parent->Destroy();
}

void SceneObjectParentStorage::DestroyAll() {
    std::vector<std::string> names;
    for (const auto& [name, parent] : _storage) {
        names.push_back(name);
    }
    for (const std::string& name : names) {
        DestroyObject(name);
    }
}

} // namespace core
