#pragma once

#include "debugging/DebugTools.h"
#include "physics/PhysTransform.h"
#include "physics/binding/PhysCollisionObjectDrawer.h"
#include "players/registry/Players.h"

namespace debugging {

/// All of a player that a shot can hit, as the match sees it.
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
        }
    }

private:
    core::EntitiesContext& _entities;
    const DebugPlayersController& _players;
    btIDebugDraw& _draw;
};

} // namespace debugging
