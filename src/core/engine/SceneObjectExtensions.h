#pragma once

#include "platform/scene/SceneObject.h"

namespace core::SceneObjectExtensions {

/// The first object below the parent, depth first, for which the predicate holds; null when there is none.
template <class F>
platform::SceneObject* FirstChildOrDefault(const platform::SceneObject& parent, const F& predicate) {
    for (const auto& child : parent.Children()) {
        if (predicate(*child)) {
            return child.get();
        }
        if (platform::SceneObject* found = FirstChildOrDefault(*child, predicate)) {
            return found;
        }
    }
    return nullptr;
}

/// The first component of that class on each direct child that has one.
template <class T>
std::vector<T*> GetComponentsInDirectChildren(const platform::SceneObject& sceneObject) {
    std::vector<T*> found;
    for (const auto& child : sceneObject.Children()) {
        if (T* component = child->template Find<T>()) {
            found.push_back(component);
        }
    }
    return found;
}

} // namespace core::SceneObjectExtensions
