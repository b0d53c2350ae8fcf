#include "server/room/DebugInfoWriter.h"

#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"

namespace server {

net::SharedDebugInfoDto DebugInfoWriter::Write(core::EntityId player) const {
    net::SharedDebugInfo info;
    if (const auto* body = _entities.TryGet<players::Body>(player); body && body->HeadHitCollider) {
        info.HeadHitColliderPosition = body->HeadHitCollider->Position();
        info.BodyHitColliderPosition = body->BodyHitCollider->Position();
        info.BodyHitColliderRotation = body->BodyHitCollider->RotationEuler();
    }
    if (const core::Ray* shot = _shots.Find(player)) {
        info.LastBulletRay = *shot;
    }
    return net::ProtocolExtensions::ToDto(info);
}

} // namespace server
