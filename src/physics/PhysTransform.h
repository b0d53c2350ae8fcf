#pragma once

#include "core/ids/Ids.h"
#include "core/math/Matrix4.h"
#include "core/math/Vectors.h"
#include "core/mediation/Lifecycle.h"
#include "core/runtime/Event.h"
#include "core/text/TypeName.h"
#include "physics/PhysTransformID.h"

#include <memory>
#include <string>
#include <vector>

namespace physics {

class APhysCollisionObject;
class PhysEventsProviderBullet;
class PhysRigidbodyObject;
class PhysWorldBullet;
struct PhysTransformInfo;

/// The place where a physical thing of the match is. Everything reads positions here and moves things by writing them;
/// a collision object follows, and a simulated body leads. Lives on after its disposal for those who still hold it.
class PhysTransform final : public core::IDisposable, public std::enable_shared_from_this<PhysTransform> {
    struct Key {}; // keeps construction to FromTransformInfo

public:
    /// A null parent makes a root.
    static std::shared_ptr<PhysTransform> FromTransformInfo(PhysWorldBullet& world, const PhysTransformInfo& info,
                                                            const std::shared_ptr<PhysTransform>& parent);
    PhysTransform(Key, PhysWorldBullet& world, const PhysTransformInfo& info, std::string tag);
    ~PhysTransform() override;

    const PhysTransformID InsideID;  // unique within the scene it came from
    const PhysTransformID OutsideID; // unique within the world
    const bool IsStatic;
    std::string Name;
    std::string Tag;
    int32_t Layer;
    bool ExternalSync = false; // the pose is driven from outside; the world's update leaves it alone
    bool Teleported = false;   // moved in a jump; the view snaps to it and clears the flag

    // The pose in the world.
    const core::Vector3& Position() const { return _position; }
    const core::Quaternion& Rotation() const { return _rotation; }
    core::Vector3 RotationEuler() const; // degrees
    const core::Vector3& Scale() const { return _scale; }
    const core::Matrix4& Trs() const { return _trs; }
    void SetPosition(const core::Vector3& position) { SetPositionAndRotation(position, _rotation); }
    void SetRotation(const core::Quaternion& rotation) { SetPositionAndRotation(_position, rotation); }
    void SetRotationEuler(const core::Vector3& degrees);
    void SetPositionAndRotation(const core::Vector3& position, const core::Quaternion& rotation);
    void SetWorldTrs(const core::Matrix4& worldTrs);
    /// Shows in `Trs` from the next change of position or rotation on.
    void SetScale(const core::Vector3& scale);

    // The pose under the parent, which the world's update restores each frame.
    const core::Vector3& LocalPosition() const { return _localPosition; }
    void SetLocalPosition(const core::Vector3& position);

    std::shared_ptr<PhysTransform> Parent() const { return _parent.lock(); }
    const std::vector<std::shared_ptr<PhysTransform>>& Children() const { return _children; }
    /// Keeps the pose in the world. Null makes a root.
    void SetParent(const std::shared_ptr<PhysTransform>& parent);

    /// Follows the parent, then the simulated body. Called by the world once per frame.
    void Update();
    void SyncTrsToParent();

    /// Null when there is none.
    const std::shared_ptr<APhysCollisionObject>& CollisionObject() const { return _collisionObject; }
    /// The collision object as a simulated body, or null.
    std::shared_ptr<PhysRigidbodyObject> Rigidbody() const;
    void SetCollisionObject(std::shared_ptr<APhysCollisionObject> collisionObject);

    /// The entity of the collision object; the null id without one.
    core::EntityId GetId() const;

    /// Puts the collision objects of this transform and all below into the world or takes them out.
    void SetActive(bool isActive);

    template <class T>
    void AddComponent(T component) {
        _components.push_back({core::KeyOf<T>(), std::make_shared<T>(std::move(component))});
    }
    /// The first component of that class here or on the nearest ancestor that has one, or null.
    template <class T>
    T* GetComponent() const {
        return static_cast<T*>(FindComponent(core::KeyOf<T>()));
    }

    /// Tells of contacts with this transform's collision object. Made when first asked for.
    PhysEventsProviderBullet& EventsProvider();
    /// Null while nobody has asked for it.
    PhysEventsProviderBullet* FindEventsProvider() const { return _eventsProvider.get(); }

    PhysWorldBullet& World() const { return _world; }
    bool IsDisposed() const { return _isDisposed; }
    /// Ends the collision object and everything below, and leaves the world and the parent.
    void Dispose() override;

    core::Event<PhysTransform&> OnDisposed;
    core::Event<PhysTransform&, bool> OnActivationChanged;

    std::string ToText() const { return OutsideID.ToText() + " (" + Name + ")"; }

private:
    struct Component {
        core::TypeKey type;
        std::shared_ptr<void> object;
    };

    friend APhysCollisionObject;
    void Forget(const APhysCollisionObject& collisionObject);

    void* FindComponent(core::TypeKey type) const;
    void RebuildTrs();
    void PlaceCollisionObject();

    PhysWorldBullet& _world;
    core::Vector3 _position;
    core::Quaternion _rotation;
    core::Vector3 _scale;
    core::Matrix4 _trs;
    core::Matrix4 _localTrs;
    core::Vector3 _localPosition;
    std::weak_ptr<PhysTransform> _parent;
    std::vector<std::shared_ptr<PhysTransform>> _children;
    std::shared_ptr<APhysCollisionObject> _collisionObject;
    std::unique_ptr<PhysEventsProviderBullet> _eventsProvider;
    std::vector<Component> _components;
    bool _isAtParent = false; // nothing but the parent has moved it since the last sync
    bool _isDisposed = false;
};

} // namespace physics
