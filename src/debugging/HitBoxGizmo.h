/*
 * Draws collision shapes with a physics debug drawer. OnGizmo goes through the selected player or
 * all players, draws each child part where the local physics has it, and, if asked, draws head and
 * body again at the positions in SharedDebugInfo. Comparing the two shows how far this device and
 * the server disagree.
 */
#pragma once

#include "core/math/QuaternionUtility.h"
#include "debugging/DebugTools.h"
#include "net/sync/SharedDebugInfo.h"
#include "physics/PhysTransform.h"
#include "physics/binding/PhysCollisionObjectDrawer.h"
#include "players/bodies/Body.h"
#include "players/registry/Players.h"

namespace debugging {

/// Draws a player's hit boxes as they are on this device, and optionally also as they are on the server.
class HitBoxGizmo final : public core::Implements<IDebugGizmo> {
public:
    HitBoxGizmo(core::EntitiesContext& entities, const DebugPlayersController& players, btIDebugDraw& draw)
        : _entities(entities), _players(players), _draw(draw) {}

    std::string Name() const override { return "Hit Colliders"; }
    void OnGizmo() override {
        for (const players::Player* player : GetDebugEntities<players::Player>(_players, _entities, DrawAllPlayers)) {
            for (const auto& part : _entities.Get<physics::PhysTransform>(player->EntityId)->Children()) {
                if (part->CollisionObject()) {
                    physics::PhysCollisionObjectDrawer::DrawGizmos(*part->CollisionObject(), _draw);
                }
            }
            if (DrawServerColliders) {
                DrawAtServer(player->EntityId);
            }
        }
    }

    // Not part of IDebugGizmo, so GizmoSerializer doesn't store it and it starts as off.
    bool DrawServerColliders = false;

private:
    void DrawAtServer(core::EntityId player) {
        const auto* info = _entities.TryGet<net::SharedDebugInfo>(player);
        const auto* body = _entities.TryGet<players::Body>(player);
        // Players without debug info or without a body, or whose body has no head collider, are
        // skipped.
        if (info && body && body->HeadHitCollider) {
            const core::Quaternion turn =
                core::QuaternionUtility::RotationYawPitchRollDeg(info->BodyHitColliderRotation);
            // The shape comes from this device's collider and the transform replaces its local
            // one, so what differs is place and turn, not size.
            Draw(*body->HeadHitCollider, btTransform(core::Quaternion(), info->HeadHitColliderPosition));
            Draw(*body->BodyHitCollider, btTransform(turn, info->BodyHitColliderPosition));
        }
    }
    void Draw(const physics::PhysTransform& part, const btTransform& transform) {
        if (part.CollisionObject()) {
            physics::PhysCollisionObjectDrawer::DrawShape(
                *part.CollisionObject()->NativeCollisionObject().getCollisionShape(), transform, {1, 0, 1}, _draw);
        }
    }

    core::EntitiesContext& _entities;
    const DebugPlayersController& _players;
    btIDebugDraw& _draw;
};

} // namespace debugging
