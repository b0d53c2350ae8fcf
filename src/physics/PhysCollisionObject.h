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
    Collider,  // stands where its transform is; a PhysCollisionObject
    Trigger,   // lets everything through and tells of it; a PhysCollisionObject
    Rigidbody, // moves by itself; a PhysRigidbodyObject
};

/// What a transform is to Bullet: the object that is simulated, hit by rays and told of contacts.
class APhysCollisionObject : public core::IDisposable {
public:
    ~APhysCollisionObject() override;

    /// The game's object behind a Bullet object; null for objects that code added to the Bullet world itself.
    static APhysCollisionObject* Of(const btCollisionObject* native) {
        return native ? static_cast<APhysCollisionObject*>(native->getUserPointer()) : nullptr;
    }

    const PhysObjectKind Kind;
    core::EntityId Id;
    bool IsProcessing = false; // takes part in contact events

    /// Null once the transform is gone for good.
    std::shared_ptr<PhysTransform> Transform() const { return _transform.lock(); }
    PhysTransformID OutsideID() const { return _outsideID; }
    APhysCollisionShape& CollisionShape() const { return *_shape; }
    btCollisionObject& NativeCollisionObject() const { return *_native; }
    const std::string& PhysMatName() const { return _physMatName; }
    bool IsTrigger() const { return Kind == PhysObjectKind::Trigger; }
    int FilterMask() const { return _filterMask; }

    /// Whether the object is meant to be in the world.
    bool Enabled() const { return _isEnabled; }
    void SetEnabled(bool isEnabled);
    /// Takes the object out of the Bullet world for a moment, or puts it back if it is enabled.
    void SetInternalActive(bool isActive);
    bool IsInWorld() const { return _isInWorld; }

    void SetMaterial(const PhysMatBullet& material);
    /// Puts the object at a pose; queries find it there at once.
    void SetTrs(const core::Vector3& position, const core::Quaternion& rotation);

    /// The place where the object's middle is now, also between two steps of a frame.
    core::Vector3 Center() const { return _native->getWorldTransform().getOrigin(); }
    /// Moves the object on from where it is.
    void Move(const core::Vector3& step);
    /// Lets others of its layer through.
    void IgnoreOwnLayer();

    bool IsDisposed() const { return _isDisposed; }
    void Dispose() override;
    core::Event<APhysCollisionObject&> OnDisposed;

protected:
    APhysCollisionObject(PhysObjectKind kind, PhysWorldBullet& world, PhysTransform& transform,
                         std::span<const PhysColliderInfo> colliders, const PhysSceneInfo& scene, core::EntityId id,
                         bool ignoreSelfLayer);

    /// Bullet reads the pose of some objects back from elsewhere: write it there too.
    virtual void OnPlaced() {}

    /// Turns the shape's offset into the transform's rotation, where it stays, and gives the pose with it.
    btTransform StartPose();
    void SetNative(std::unique_ptr<btCollisionObject> native);

private:
    PhysWorldBullet& _world;
    std::weak_ptr<PhysTransform> _transform;
    PhysTransformID _outsideID;
    std::string _physMatName;
    std::unique_ptr<APhysCollisionShape> _shape;
    std::unique_ptr<btCollisionObject> _native; // after the shape it refers to
    int _filterGroup;
    int _filterMask;
    bool _isEnabled = false;
    bool _isInWorld = false;
    bool _isDisposed = false;
};

/// A collider of the level or of a hit box, or a trigger.
class PhysCollisionObject final : public APhysCollisionObject {
public:
    PhysCollisionObject(PhysWorldBullet& world, PhysTransform& transform, std::span<const PhysColliderInfo> colliders,
                        const PhysSceneInfo& scene, core::EntityId id);
};

} // namespace physics
