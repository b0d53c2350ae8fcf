#include "physics/PhysDebugInfo.h"

#include "core/text/Format.h"
#include "physics/BodyLimb.h"

namespace physics {

ShapeDebugInfo::ShapeDebugInfo(const APhysCollisionShape& shape) : Offset(shape.Offset) {
    if (const auto* box = dynamic_cast<const PhysCollisionBox*>(&shape)) {
        Type = core::ShortTypeName<PhysCollisionBox>();
        Size = box->Size;
    } else if (const auto* sphere = dynamic_cast<const PhysCollisionSphere*>(&shape)) {
        Type = core::ShortTypeName<PhysCollisionSphere>();
        Radius = sphere->Radius;
        LocalScaling = sphere->LocalScaling;
    } else if (const auto* capsule = dynamic_cast<const PhysCollisionCapsule*>(&shape)) {
        Type = core::ShortTypeName<PhysCollisionCapsule>();
        Radius = capsule->Radius;
        Height = capsule->Height;
        TotalHeight = capsule->TotalHeight;
    } else if (dynamic_cast<const PhysCollisionMesh*>(&shape)) {
        Type = core::ShortTypeName<PhysCollisionMesh>();
    } else {
        Type = core::ShortTypeName<PhysCollisionCompound>();
    }
}

std::string ShapeDebugInfo::ToText() const {
    if (!Size.isZero()) {
        return core::Format("{0} {1:F2} x {2:F2} x {3:F2}", Type, Size.x(), Size.y(), Size.z());
    }
    std::string text = Type;
    text += Radius > 0 ? core::Format(" radius {0:F2}", Radius) : "";
    text += TotalHeight > 0 ? core::Format(" height {0:F2}", TotalHeight) : "";
    return text;
}

CollisionObjectDebugInfo::CollisionObjectDebugInfo(APhysCollisionObject& object)
    : CollisionShapeInfos{ShapeDebugInfo(object.CollisionShape())}, _object(object) {
    Update();
}

void CollisionObjectDebugInfo::Update() {
    const btCollisionObject& native = _object.NativeCollisionObject();
    const auto transform = _object.Transform();
    const auto* limb = transform ? transform->GetComponent<BodyLimbBehaviourPlain>() : nullptr;
    IsEnabled = _object.Enabled();
    IsTrigger = _object.IsTrigger();
    EBodyLimb = limb ? static_cast<int32_t>(limb->Limb) : -1;
    PhysMatName = _object.PhysMatName();
    Friction = native.getFriction();
    RollingFriction = native.getRollingFriction();
    Restitution = native.getRestitution();
}

void CollisionObjectDebugInfo::Apply() {
    btCollisionObject& native = _object.NativeCollisionObject();
    _object.SetEnabled(IsEnabled);
    native.setFriction(Friction);
    native.setRollingFriction(RollingFriction);
    native.setRestitution(Restitution);
}

RigidbodyObjectDebugInfo::RigidbodyObjectDebugInfo(PhysRigidbodyObject& body)
    : CollisionShapeInfos{ShapeDebugInfo(body.CollisionShape())}, _body(body) {
    Update();
}

void RigidbodyObjectDebugInfo::Update() {
    Enabled = _body.Enabled();
    LinearVelocity = _body.LinearVelocity();
    Mass = _body.Mass();
    LinearDamping = _body.LinearDamping();
    IsKinematic = _body.IsKinematic();
    OverrideGravity = _body.OverrideGravity();
    Friction = _body.Friction();
    RollingFriction = _body.NativeRigidbody().getRollingFriction();
    Restitution = _body.Restitution();
}

void RigidbodyObjectDebugInfo::Apply() {
    _body.SetNewParams(Mass, LinearDamping, IsKinematic, OverrideGravity, Friction, RollingFriction, Restitution);
}

TransformDebugInfo::TransformDebugInfo(PhysTransform& transform) : _transform(transform) {
    Update();
}

void TransformDebugInfo::Update() {
    const auto parent = _transform.Parent();
    const auto* compound =
        _transform.CollisionObject()
            ? dynamic_cast<const PhysCollisionCompound*>(&_transform.CollisionObject()->CollisionShape())
            : nullptr;
    Position = _transform.Position();
    Rotation = _transform.RotationEuler();
    Scale = _transform.Scale();
    OutsideID = _transform.OutsideID.ToText();
    IsRigidbody = _transform.Rigidbody() != nullptr;
    CollidersNum = compound ? static_cast<int32_t>(compound->Shapes().size()) : _transform.CollisionObject() != nullptr;
    Parent = parent ? parent->Name : "";
    ChildrenNum = static_cast<int32_t>(_transform.Children().size());
    Tag = _transform.Tag;
    Layer = _transform.Layer;
}

void TransformDebugInfo::Apply() {
    _transform.SetPosition(Position);
    _transform.SetRotationEuler(Rotation);
    _transform.SetScale(Scale);
}

} // namespace physics
