#pragma once

#include "core/Errors.h"
#include "core/math/Vectors.h"
#include "core/text/TypeName.h"
#include "platform/scene/Component.h"

#include <LinearMath/btMatrix3x3.h>

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

class Scene;
class SceneTree;

enum class KeepPose { World, Local };

/// A named place in the world with components, below a scene or another object.
class SceneObject final : public HandleTarget {
public:
    ~SceneObject();

    const std::string& Name() const { return _name; }
    void SetName(std::string_view name) { _name = name; }
    const std::string& Tag() const { return _tag; }
    void SetTag(std::string_view tag) { _tag = tag; }
    int Layer() const { return _layer; }
    void SetLayer(int layer) { _layer = layer; }

    /// The object's own flag; it is active only if all its parents are, too.
    void SetActive(bool isActive);
    bool IsSelfActive() const { return _isSelfActive; }
    bool IsActive() const { return _isActive; }

    /// Ends when the object becomes inactive or is destroyed; an error while it is inactive.
    core::Lifetime& ActiveLifetime();

    // The tree
    SceneTree& Tree() const { return _tree; }
    Scene& OwningScene() const { return *_scene; }
    SceneObject* Parent() const { return _parent; }
    std::span<const std::unique_ptr<SceneObject>> Children() const { return _children; }
    SceneObject& AddChild(std::string_view name);
    /// Null makes it a root of its scene.
    void SetParent(SceneObject* parent, KeepPose keep = KeepPose::World);
    size_t SiblingIndex() const;
    void SetSiblingIndex(size_t index);
    bool IsDescendantOf(const SceneObject& ancestor) const;
    /// Inactive at once, and gone at the end of the frame, with all that is below.
    void Destroy();

    // Components, found by class or interface; the first in order of adding
    template <class T, class... Args>
    T& Add(Args&&... args) {
        static_assert(std::derived_from<T, Component>);
        auto component = [&] {
            const Component::Making making(*this);
            return std::make_unique<T>(std::forward<Args>(args)...);
        }();
        T& added = *component;
        Attach(std::move(component), detail::HooksOf<T>());
        return added;
    }

    template <class T>
    T* Find() const {
        for (const auto& component : _components) {
            if (T* found = dynamic_cast<T*>(component.get())) {
                return found;
            }
        }
        return nullptr;
    }

    template <class T>
    T& Get() const {
        if (T* found = Find<T>()) {
            return *found;
        }
        throw core::KeyNotFoundError("'" + _name + "' has no " + core::TypeName<T>());
    }

    /// Finds a component on this object or the nearest parent that has one.
    template <class T>
    T* FindInParents() const {
        T* found = Find<T>();
        return found || !_parent ? found : _parent->template FindInParents<T>();
    }

    /// Finds a component on this object or the first below it, depth first.
    template <class T>
    T* FindInChildren() const {
        T* found = Find<T>();
        for (size_t i = 0; !found && i < _children.size(); ++i) {
            found = _children[i]->template FindInChildren<T>();
        }
        return found;
    }

    /// The first object of that name below this one, depth first; null when there is none.
    SceneObject* FindInChildren(std::string_view name) const;

    /// All on this object and below it, depth first, inactive ones too.
    template <class T>
    std::vector<T*> FindAllInChildren() const {
        std::vector<T*> all;
        AppendAllBelow(all);
        return all;
    }
    /// Calls with each that this object itself has.
    template <class T, class F>
    void ForEachOwn(const F& call) const {
        for (const auto& component : _components) {
            if (T* found = dynamic_cast<T*>(component.get())) {
                call(*found);
            }
        }
    }

    // The pose
    const core::Vector3& LocalPosition() const { return _localPosition; }
    const core::Quaternion& LocalRotation() const { return _localRotation; }
    const core::Vector3& LocalScale() const { return _localScale; }
    void SetLocalPosition(const core::Vector3& position);
    void SetLocalRotation(const core::Quaternion& rotation);
    void SetLocalScale(const core::Vector3& scale);

    const core::Vector3& Position() const { return World().position; }
    const core::Quaternion& Rotation() const { return World().rotation; }
    /// The accumulated scale; exact as long as scaled parents of rotated children are scaled evenly.
    core::Vector3 Scale() const;
    void SetPosition(const core::Vector3& position);
    void SetRotation(const core::Quaternion& rotation);
    void SetPositionAndRotation(const core::Vector3& position, const core::Quaternion& rotation);

    core::Vector3 Right() const { return quatRotate(Rotation(), btVector3(1, 0, 0)); }
    core::Vector3 Up() const { return quatRotate(Rotation(), btVector3(0, 1, 0)); }
    core::Vector3 Forward() const { return quatRotate(Rotation(), btVector3(0, 0, 1)); }

    /// Rotation and scale as one matrix: a local point p lies at Basis() * p + Position().
    const btMatrix3x3& Basis() const { return World().basis; }
    core::Vector3 ToWorld(const core::Vector3& localPoint) const { return Basis() * localPoint + Position(); }
    core::Vector3 ToLocal(const core::Vector3& worldPoint) const;

private:
    using Objects = std::vector<std::unique_ptr<SceneObject>>;

    template <class T>
    void AppendAllBelow(std::vector<T*>& all) const {
        ForEachOwn<T>([&all](T& found) { all.push_back(&found); });
        for (const auto& child : _children) {
            child->AppendAllBelow(all);
        }
    }

    /// Calls for each object, also when a call takes some out of the list or adds some; then it may call for one twice.
    template <class F>
    static void ForEach(const Objects& objects, const F& call) {
        for (size_t i = 0; i < objects.size();) {
            SceneObject* object = objects[i].get();
            call(*object);
            i += i < objects.size() && objects[i].get() == object;
        }
    }

    friend class Component;
    friend class Scene;
    friend class SceneTree;

    struct WorldPose {
        btMatrix3x3 basis = btMatrix3x3::getIdentity();
        core::Quaternion rotation;
        core::Vector3 position;
    };

    SceneObject(SceneTree& tree, Scene& scene, SceneObject* parent, std::string_view name);

    void Attach(std::unique_ptr<Component> component, uint32_t hooks);
    void RefreshActive();
    Objects& Siblings() const;
    std::unique_ptr<SceneObject> Detach();
    void MoveToScene(Scene& scene);
    const WorldPose& World() const;
    void ForgetWorldPose();

    SceneTree& _tree;
    Scene* _scene;
    SceneObject* _parent;
    std::string _name;
    std::string _tag;
    int _layer = 0;
    bool _isSelfActive = true;
    bool _isActive = false;
    bool _isDestroyed = false;
    mutable bool _isWorldPoseKnown = false;

    core::Vector3 _localPosition;
    core::Quaternion _localRotation;
    core::Vector3 _localScale{1, 1, 1};
    mutable WorldPose _world;

    Objects _children;
    std::vector<std::unique_ptr<Component>> _components;
    core::Lifetime _activeLifetime;
};

} // namespace platform
