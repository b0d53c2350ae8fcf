/*
 * Offers other code a way to steer bodies by entity id, while PlayerRigidbodySystem does the
 * actual stepping. The two meet in the PlayerRigidbody component, and the system also asks for the
 * slope multiplier when it pushes a body.
 */
#pragma once

#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "players/movement/PlayerRigidbody.h"

namespace players {

/// Moves and configures players' bodies. Ignores entities without a body.
class PlayerRigidbodyController final : public core::Implements<IPlayerRigidbodyController> {
public:
    explicit PlayerRigidbodyController(core::EntitiesContext& entities) : _entities(entities) {}

    float GetSlopeAngle(core::EntityId entityId) const override;
    float GetSlopeAngle(const PlayerRigidbody& body) const override;
    float GetSlopeMultiplier(core::EntityId entityId) const override;
    float GetSlopeMultiplier(const PlayerRigidbody& body) const override;
    bool IsMoving(core::EntityId entityId) const override;
    void Jump(core::EntityId entityId, float impulse) override;
    // Unlike a jump request, the impulse isn't used up by a step: it keeps lifting until it is set
    // to 0.
    void SetVerticalImpulse(core::EntityId entityId, float impulse) override;
    void Teleport(core::EntityId entityId, const core::Vector3& position, const core::Quaternion& rotation) override;
    void SetEnable(core::EntityId entityId, bool enable) override;
    void SetKinematic(core::EntityId entityId, bool isKinematic) override;
    void ForceActivationState(core::EntityId entityId, bool active) override;

private:
    // Bodies are looked up again in each call, so no pointer outlives its player here.
    core::EntitiesContext& _entities;
};

} // namespace players
