/*
 * Keeps an object's world pose as position, rotation and scale together with the matrix built from
 * them, and carries changes between parent, child and collision object. Setting a position or
 * rotation rebuilds the matrix and pushes the pose to the collision object; for simulated bodies,
 * the update goes the other way and reads the position back. A child's pose is its local matrix
 * times its parent's, applied again only when a flag or a comparison shows a change.
 */
#include "physics/PhysTransform.h"

#include "core/Errors.h"
#include "core/logging/Logger.h"
#include "core/math/QuaternionUtility.h"
#include "physics/PhysRigidbodyObject.h"
#include "physics/PhysWorld.h"
#include "physics/contacts/PhysEventsProvider.h"

#include <algorithm>

namespace physics {

using core::MatrixUtility::Transformation;

std::shared_ptr<PhysTransform> PhysTransform::FromTransformInfo(PhysWorldBullet& world, const PhysTransformInfo& info,
                                                                const std::shared_ptr<PhysTransform>& parent) {
    // The parent's own tag was settled the same way when it was created, so a tag passes down
    // through several untagged levels.
    std::string tag = info.Tag.empty() && parent ? parent->Tag : info.Tag;
    if (tag == "Blood") {
        core::Logger::LogWarning("Warning: Something has tag Blood. But it should have tag Player. Name = {0}",
                                 info.Name);
        tag = "Player";
    }
    auto transform = std::make_shared<PhysTransform>(Key(), world, info, std::move(tag));
    // SetParent needs shared_from_this, which only works once a shared_ptr owns the transform, so
    // the constructor can't do this.
    if (parent) {
        transform->SetParent(parent);
    }
    return transform;
}

// The matrix is computed from the position, rotation and scale members, so these must stay
// declared before it.
PhysTransform::PhysTransform(Key, PhysWorldBullet& world, const PhysTransformInfo& info, std::string tag)
    : InsideID(info.InsideId),
      OutsideID(world.IdProvider.Generate()),
      IsStatic(info.IsStatic),
      Name(info.Name),
      Tag(std::move(tag)),
      Layer(info.Layer),
      _world(world),
      _position(info.Position),
      _rotation(core::QuaternionUtility::RotationYawPitchRollDeg(info.Rotation)),
      _scale(info.Scale),
      _trs(Transformation(_scale, _rotation, _position)) {}

// Defined here because the header only forward-declares the events provider, and unique_ptr needs
// the complete type to delete it.
PhysTransform::~PhysTransform() = default;

core::Vector3 PhysTransform::RotationEuler() const {
    return core::QuaternionUtility::GetYawPitchRollDeg(_rotation);
}

void PhysTransform::SetRotationEuler(const core::Vector3& degrees) {
    SetRotation(core::QuaternionUtility::RotationYawPitchRollDeg(degrees));
}

void PhysTransform::SetPositionAndRotation(const core::Vector3& position, const core::Quaternion& rotation) {
    _position = position;
    _rotation = rotation;
    RebuildTrs();
    PlaceCollisionObject();
}

void PhysTransform::Teleport(const core::Vector3& position, const core::Quaternion& rotation) {
    SetPositionAndRotation(position, rotation);
    Teleported = true;
    _lead = {};
    if (const auto body = Rigidbody()) {
        // Otherwise the next Update would derive a new lead from the step made before the
        // teleport, and show the object away from its new place.
        body->LastStep = {};
    }
}

void PhysTransform::SetWorldTrs(const core::Matrix4& worldTrs) {
    _position = worldTrs.Origin();
    _scale = core::MatrixUtility::ExtractScaleFromMatrix(worldTrs);
    core::Matrix4 axes = worldTrs;
    for (int axis = 0; axis < 3; ++axis) {
        if (_scale[axis] > 0) {
            // Each row is an axis times its scale, so dividing leaves a pure rotation: (0, 2, 0)
            // with scale 2 becomes (0, 1, 0). A row with scale 0 stays as it is, to avoid dividing
            // by zero.
            axes.SetRow(axis, axes.Row(axis) / _scale[axis]);
        }
    }
    _rotation = core::MatrixUtility::RotationOf(axes);
    // Stores the given matrix rather than one rebuilt from the parts, whose rounding could make
    // the exact comparison in SyncTrsToParent fail every frame.
    _trs = worldTrs;
    _isSyncedToParent = false;
    PlaceCollisionObject();
}

void PhysTransform::SetScale(const core::Vector3& scale) {
    _scale = scale;
    // The matrix still has the old scale, so comparing matrices alone would miss this change; the
    // cleared flag forces the next sync to apply the parent's result.
    _isSyncedToParent = false;
}

void PhysTransform::SetLocalPosition(const core::Vector3& position) {
    _localPosition = position;
    _localTrs.SetOrigin(position);
    // With a parent, the object moves at once. A root only stores the values, and the next
    // SetParent to a real parent overwrites them.
    SyncTrsToParent();
}

void PhysTransform::SetParent(const std::shared_ptr<PhysTransform>& parent) {
    // Starts at the new parent itself, so this also rejects self-parenting. It runs before
    // anything is changed, so a throw leaves the tree as it was.
    for (auto above = parent; above; above = above->Parent()) {
        if (above.get() == this) {
            throw core::ArgumentError("A transform can't be its own descendant.", "parent");
        }
    }
    // Keeps this transform alive while the old parent drops what may be the last reference.
    const auto self = shared_from_this();
    if (const auto old = Parent()) {
        std::erase(old->_children, self);
    }
    _parent = parent;
    if (!parent) {
        return;
    }
    parent->_children.push_back(self);
    core::Vector3 parentScale = parent->_scale;
    for (int axis = 0; axis < 3; ++axis) {
        // A scale of 0 can't be inverted, so the child would end up at an invalid position.
        parentScale[axis] = parentScale[axis] == 0 ? 1 : parentScale[axis];
    }
    // The inverse undoes the product in SyncTrsToParent. For an unrotated parent at x = 10 with
    // scale 2 and a child at x = 12, the local x is (12 - 10) / 2 = 1, and syncing gives 1 * 2 +
    // 10 = 12 again.
    _localTrs = Transformation(_scale, _rotation, _position) *
                Transformation(parentScale, parent->_rotation, parent->_position).Inverse();
    _localPosition = _localTrs.Origin();
    _isSyncedToParent = false;
}

void PhysTransform::Update(float stepFraction) {
    if (ExternalSync) {
        return;
    }
    SyncTrsToParent();
    if (_collisionObject && _collisionObject->Kind == PhysObjectKind::Rigidbody) {
        const auto& body = static_cast<const PhysRigidbodyObject&>(*_collisionObject);
        _position = body.Center() - body.CollisionShape().Offset;
        // With a last step of 1 and a fraction of 0.25, the lead is 0.75, so the body is shown a
        // quarter of the way from its previous position to its current one.
        _lead = body.LastStep * (1 - stepFraction);
        // The pose isn't pushed to the collision object here, because it has just been read from
        // it.
        RebuildTrs();
    }
}

void PhysTransform::SyncTrsToParent() {
    const auto parent = Parent();
    if (!parent) {
        return;
    }
    const core::Matrix4 trs = _localTrs * parent->_trs;
    if (_isSyncedToParent && trs == _trs) {
        return; // nothing has moved, as is usual for most of the map
    }
    SetWorldTrs(trs);
    // Must follow SetWorldTrs, which clears the flag.
    _isSyncedToParent = true;
}

std::shared_ptr<PhysRigidbodyObject> PhysTransform::Rigidbody() const {
    return _collisionObject && _collisionObject->Kind == PhysObjectKind::Rigidbody
               ? std::static_pointer_cast<PhysRigidbodyObject>(_collisionObject)
               : nullptr;
}

void PhysTransform::SetCollisionObject(std::shared_ptr<APhysCollisionObject> collisionObject) {
    if (_collisionObject) {
        core::Logger::LogError("Collision object already set. Name = {0}", Name);
        _collisionObject->Dispose();
    }
    _collisionObject = std::move(collisionObject);
    // Makes the next sync place the new object even if the matrix hasn't changed.
    _isSyncedToParent = false;
}

void PhysTransform::Forget(const APhysCollisionObject& collisionObject) {
    // Compares identity, so an object that has already been replaced can't detach its successor.
    if (_collisionObject.get() == &collisionObject) {
        _collisionObject = nullptr;
    }
}

core::EntityId PhysTransform::GetId() const {
    return _collisionObject ? _collisionObject->Id : core::EntityId::Null;
}

void PhysTransform::SetActive(bool isActive) {
    if (_collisionObject) {
        _collisionObject->SetEnabled(isActive);
    }
    const auto children = _children; // a copy, because listeners may move or dispose them
    for (const auto& child : children) {
        child->SetActive(isActive);
    }
    // Raised last, so listeners find the whole subtree switched already, and children notify
    // before their parents.
    OnActivationChanged(*this, isActive);
}

PhysEventsProviderBullet& PhysTransform::EventsProvider() {
    if (!_eventsProvider) {
        _eventsProvider = std::make_unique<PhysEventsProviderBullet>(*this);
    }
    return *_eventsProvider;
}

void PhysTransform::Dispose() {
    if (_isDisposed) {
        return;
    }
    // Set before anything else, so that a handler calling Dispose again returns at once, and
    // children see that their parent is going away.
    _isDisposed = true;
    const auto self = shared_from_this(); // the world and the parent may hold the last references
    // The local copy keeps the object alive if its disposal makes this transform forget it.
    if (const auto object = _collisionObject) {
        object->Dispose();
    }
    const auto children = _children;
    for (const auto& child : children) {
        child->Dispose();
    }
    if (_eventsProvider) {
        _eventsProvider->Dispose();
    }
    // Keep children attached to a parent that is being disposed too, so that OnDisposed handlers still see the whole
    // tree.
    if (const auto parent = Parent(); parent && !parent->_isDisposed) {
        std::erase(parent->_children, self);
    }
    // Handlers of OnDisposed therefore no longer find this transform in the world's list.
    _world.Remove(*this);
    OnDisposed(*this);
    OnActivationChanged.Clear();
}

void* PhysTransform::FindComponent(core::TypeKey type) const {
    // Matches the exact class under which the component was added, not its bases. This is what
    // makes the cast from void* in GetComponent valid.
    const auto found = std::ranges::find(_components, type, &Component::type);
    if (found != _components.end()) {
        return found->object.get();
    }
    const auto parent = Parent();
    return parent ? parent->FindComponent(type) : nullptr;
}

void PhysTransform::RebuildTrs() {
    _trs = Transformation(_scale, _rotation, _position);
    _isSyncedToParent = false;
}

void PhysTransform::PlaceCollisionObject() {
    if (_collisionObject) {
        _collisionObject->SetTrs(_position, _rotation);
    }
}

} // namespace physics
