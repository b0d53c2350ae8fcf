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

/// The position, rotation and scale of a physics object in the match. Change them to move the object. Colliders follow
/// their transform, but a transform follows its simulated body. Remains usable after disposal for code that still holds
/// it.
class PhysTransform final : public core::IDisposable, public std::enable_shared_from_this<PhysTransform> {
    struct Key {}; // only FromTransformInfo can construct transforms

public:
    /// Creates a transform. Without a parent, it becomes a root.
    static std::shared_ptr<PhysTransform> FromTransformInfo(PhysWorldBullet& world, const PhysTransformInfo& info,
                                                            const std::shared_ptr<PhysTransform>& parent);
    PhysTransform(Key, PhysWorldBullet& world, const PhysTransformInfo& info, std::string tag);
    ~PhysTransform() override;

    const PhysTransformID InsideID;  // unique within its original scene
    const PhysTransformID OutsideID; // unique within the world
    const bool IsStatic;
    std::string Name;
    std::string Tag;
    int32_t Layer;
    bool ExternalSync = false; // the pose is controlled from outside, so the world's update leaves it alone
    bool Teleported = false;   // set after a teleport; the view then moves there without smoothing, and clears the flag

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
    /// Moves the object to a new place without showing the way there.
    void Teleport(const core::Vector3& position, const core::Quaternion& rotation);
    /// The position at which the object is displayed in this frame, and at which shots hit it. Simulated bodies only
    /// move in physics steps; frames in between show them between their last two positions.
    core::Vector3 DisplayedPosition() const { return _position - _lead; }
    /// Returns where a point of the object is displayed.
    core::Vector3 DisplayedPoint(const core::Vector3& local) const { return local * _trs - _lead; }
    /// `Trs` only changes with the next change of position or rotation. If the transform has a parent, the world's next
    /// update restores the old scale.
    void SetScale(const core::Vector3& scale);

    // The position relative to the parent. Once per frame, the world's update moves a transform that has a parent back
    // to this position.
    const core::Vector3& LocalPosition() const { return _localPosition; }
    void SetLocalPosition(const core::Vector3& position);

    std::shared_ptr<PhysTransform> Parent() const { return _parent.lock(); }
    const std::vector<std::shared_ptr<PhysTransform>>& Children() const { return _children; }
    /// Changes the parent without changing the pose in the world. Null makes this a root.
    void SetParent(const std::shared_ptr<PhysTransform>& parent);

    /// Updates the transform from its parent, then from its simulated body. Called by the world once per frame.
    void Update(float stepFraction);
    void SyncTrsToParent();

    /// Null if there is no collision object.
    const std::shared_ptr<APhysCollisionObject>& CollisionObject() const { return _collisionObject; }
    /// Returns the collision object if it is a simulated body, otherwise null.
    std::shared_ptr<PhysRigidbodyObject> Rigidbody() const;
    void SetCollisionObject(std::shared_ptr<APhysCollisionObject> collisionObject);

    /// Returns the entity of the collision object, or the null id if there is none.
    core::EntityId GetId() const;

    /// Adds the collision objects of this transform and its descendants to the world, or removes them.
    void SetActive(bool isActive);

    template <class T>
    void AddComponent(T component) {
        _components.push_back({core::KeyOf<T>(), std::make_shared<T>(std::move(component))});
    }
    /// Returns the first component of this class on this transform or its nearest ancestor that has one, or null.
    template <class T>
    T* GetComponent() const {
        return static_cast<T*>(FindComponent(core::KeyOf<T>()));
    }

    /// Returns the object that reports contacts with this transform's collision object. It is created on first use.
    PhysEventsProviderBullet& EventsProvider();
    /// Returns null if the provider hasn't been created yet.
    PhysEventsProviderBullet* FindEventsProvider() const { return _eventsProvider.get(); }

    PhysWorldBullet& World() const { return _world; }
    bool IsDisposed() const { return _isDisposed; }
    /// Disposes the collision object and all descendants, and detaches from the world and the parent.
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
    core::Vector3 _lead; // how far a simulated body is ahead of its displayed position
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
    bool _isSyncedToParent = false; // false if anything other than the parent has moved it since the last sync
    bool _isDisposed = false;
};

} // namespace physics
