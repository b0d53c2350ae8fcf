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

/// A named object in the world with a pose and components. It belongs to a scene or to another object.
class SceneObject final : public HandleTarget {
public:
    ~SceneObject();

    const std::string& Name() const { return _name; }
    void SetName(std::string_view name) { _name = name; }
    const std::string& Tag() const { return _tag; }
    void SetTag(std::string_view tag) { _tag = tag; }
    int Layer() const { return _layer; }
    void SetLayer(int layer) { _layer = layer; }

    /// Sets the object's own flag. The object is only active if all of its parents are active as well.
    void SetActive(bool isActive);
    bool IsSelfActive() const { return _isSelfActive; }
    bool IsActive() const { return _isActive; }

    /// Ends when the object becomes inactive or is destroyed. Throws if the object is inactive.
    core::Lifetime& ActiveLifetime();

    // Hierarchy
    SceneTree& Tree() const { return _tree; }
    Scene& OwningScene() const { return *_scene; }
    SceneObject* Parent() const { return _parent; }
    std::span<const std::unique_ptr<SceneObject>> Children() const { return _children; }
    SceneObject& AddChild(std::string_view name);
    /// A null parent makes the object a root of its scene.
    void SetParent(SceneObject* parent, KeepPose keep = KeepPose::World);
    size_t SiblingIndex() const;
    void SetSiblingIndex(size_t index);
    bool IsDescendantOf(const SceneObject& ancestor) const;
    /// Deactivates the object immediately. At the end of the frame, it is destroyed with everything below it.
    void Destroy();

    // Components. They are found by class or interface; if several match, the one that was added first is returned.
    template <class T, class... Args>
    T& Add(Args&&... args) {
        static_assert(std::derived_from<T, Component>);
        auto component = [&] {
            const Component::OwnerScope scope(*this);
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

    /// Finds a component on this object or on the first object below it that has one, depth first.
    template <class T>
    T* FindInChildren() const {
        T* found = Find<T>();
        for (size_t i = 0; !found && i < _children.size(); ++i) {
            found = _children[i]->template FindInChildren<T>();
        }
        return found;
    }

    /// Returns the first object with this name below this one, depth first; null if there is none.
    SceneObject* FindInChildren(std::string_view name) const;

    /// Returns all matching components on this object and below it, depth first, including inactive ones.
    template <class T>
    std::vector<T*> FindAllInChildren() const {
        std::vector<T*> all;
        AppendAllBelow(all);
        return all;
    }
    /// Invokes `call` for each matching component on this object itself.
    template <class T, class F>
    void ForEachOwn(const F& call) const {
        for (const auto& component : _components) {
            if (T* found = dynamic_cast<T*>(component.get())) {
                call(*found);
            }
        }
    }

    // Pose
    const core::Vector3& LocalPosition() const { return _localPosition; }
    const core::Quaternion& LocalRotation() const { return _localRotation; }
    const core::Vector3& LocalScale() const { return _localScale; }
    void SetLocalPosition(const core::Vector3& position);
    void SetLocalRotation(const core::Quaternion& rotation);
    void SetLocalScale(const core::Vector3& scale);

    const core::Vector3& Position() const { return World().position; }
    const core::Quaternion& Rotation() const { return World().rotation; }
    /// Returns the accumulated scale. It is only exact if the scaled parents of rotated children are scaled uniformly.
    core::Vector3 Scale() const;
    void SetPosition(const core::Vector3& position);
    void SetRotation(const core::Quaternion& rotation);
    void SetPositionAndRotation(const core::Vector3& position, const core::Quaternion& rotation);

    core::Vector3 Right() const { return quatRotate(Rotation(), btVector3(1, 0, 0)); }
    core::Vector3 Up() const { return quatRotate(Rotation(), btVector3(0, 1, 0)); }
    core::Vector3 Forward() const { return quatRotate(Rotation(), btVector3(0, 0, 1)); }

    /// Returns rotation and scale as one matrix. A local point p is at Basis() * p + Position().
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

    /// Invokes `call` for each object, even if a call adds or removes some. It may then be invoked twice for the same
    /// object.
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
    void InvalidateWorldPose();

    SceneTree& _tree;
    Scene* _scene;
    SceneObject* _parent;
    std::string _name;
    std::string _tag;
    int _layer = 0;
    bool _isSelfActive = true;
    bool _isActive = false;
    bool _isDestroyed = false;
    mutable bool _isWorldPoseValid = false;

    core::Vector3 _localPosition;
    core::Quaternion _localRotation;
    core::Vector3 _localScale{1, 1, 1};
    mutable WorldPose _world;

    Objects _children;
    std::vector<std::unique_ptr<Component>> _components;
    core::Lifetime _activeLifetime;
};

} // namespace platform
