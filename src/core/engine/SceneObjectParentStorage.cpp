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
    const auto parent = _storage.Take(name);
    if (!parent || !*parent) { // unknown, or already destroyed with its scene
        return;
    }
    for (size_t left = (*parent)->Children().size(); left > 0 && !(*parent)->Children().empty(); --left) {
        _pool.Despawn(*(*parent)->Children().back()); // removes the child from the parent, and possibly others with it
    }
    (*parent)->Destroy();
}

void SceneObjectParentStorage::DestroyAll() {
    while (!_storage.IsEmpty()) {
        DestroyObject(std::string((*_storage.begin()).first));
    }
}

} // namespace core
