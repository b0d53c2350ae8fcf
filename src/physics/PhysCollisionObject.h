#pragma once

#include "core/ids/Ids.h"
#include "core/mediation/Lifecycle.h"
#include "core/runtime/Event.h"
#include "physics/PhysCollisionShapes.h"
#include "physics/PhysTransformID.h"

#include <btBulletDynamicsCommon.h>
#include <memory>
#include <span>
#include <string>

namespace physics {

class PhysMatBullet;
class PhysTransform;
class PhysWorldBullet;

enum class PhysObjectKind : uint8_t {
    Collider,  // follows its transform; a PhysCollisionObject
    Trigger,   // reports contacts without blocking anything; a PhysCollisionObject
    Rigidbody, // moves by physics; a PhysRigidbodyObject
};

/// A transform's counterpart in Bullet: the object that is simulated, hit by rays and involved in contacts.
class APhysCollisionObject : public core::IDisposable {
public:
    ~APhysCollisionObject() override;

    /// Returns the game's object for a Bullet object, or null if the Bullet object was added by other code.
    static APhysCollisionObject* Of(const btCollisionObject* native) {
        return native ? static_cast<APhysCollisionObject*>(native->getUserPointer()) : nullptr;
    }

    const PhysObjectKind Kind;
    core::EntityId Id;
    bool IsProcessing = false; // whether it takes part in contact events

    /// Returns null once the transform has been destroyed.
    std::shared_ptr<PhysTransform> Transform() const { return _transform.lock(); }
    PhysTransformID OutsideID() const { return _outsideID; }
    APhysCollisionShape& CollisionShape() const { return *_shape; }
    btCollisionObject& NativeCollisionObject() const { return *_native; }
    const std::string& PhysMatName() const { return _physMatName; }
    bool IsTrigger() const { return Kind == PhysObjectKind::Trigger; }
    int FilterMask() const { return _filterMask; }

    /// Whether the object belongs in the world. SetInternalActive can still remove it temporarily.
    bool Enabled() const { return _isEnabled; }
    void SetEnabled(bool isEnabled);
    /// Temporarily removes the object from the Bullet world, or puts it back if it is enabled.
    void SetInternalActive(bool isActive);
    bool IsInWorld() const { return _isInWorld; }

    void SetMaterial(const PhysMatBullet& material);
    /// Moves the object. Queries find it at the new pose at once.
    void SetTrs(const core::Vector3& position, const core::Quaternion& rotation);

    /// The current centre of the object. Unlike its transform, this is up to date even between two steps of a frame.
    core::Vector3 Center() const { return _native->getWorldTransform().getOrigin(); }
    /// Moves the object relative to its current position.
    void Move(const core::Vector3& step);
    /// Stops collisions with other objects in the same layer.
    void IgnoreOwnLayer();

    bool IsDisposed() const { return _isDisposed; }
    void Dispose() override;
    core::Event<APhysCollisionObject&> OnDisposed;

protected:
    APhysCollisionObject(PhysObjectKind kind, PhysWorldBullet& world, PhysTransform& transform,
                         std::span<const PhysColliderInfo> colliders, const PhysSceneInfo& scene, core::EntityId id,
                         bool ignoreSelfLayer);

    /// Called after the pose has changed. Override this if Bullet also reads the pose from another place.
    virtual void OnPlaced() {}

    /// Permanently rotates the shape's offset by the transform's initial rotation. Returns the initial pose.
    btTransform StartPose();
    void SetNative(std::unique_ptr<btCollisionObject> native);

private:
    PhysWorldBullet& _world;
    std::weak_ptr<PhysTransform> _transform;
    PhysTransformID _outsideID;
    std::string _physMatName;
    std::unique_ptr<APhysCollisionShape> _shape;
    std::unique_ptr<btCollisionObject> _native; // declared after the shape that it refers to
    int _filterGroup;
    int _filterMask;
    bool _isEnabled = false;
    bool _isInWorld = false;
    bool _isDisposed = false;
};

/// A collider (a part of the map, or a hit box) or a trigger.
class PhysCollisionObject final : public APhysCollisionObject {
public:
    PhysCollisionObject(PhysWorldBullet& world, PhysTransform& transform, std::span<const PhysColliderInfo> colliders,
                        const PhysSceneInfo& scene, core::EntityId id);
};

} // namespace physics
