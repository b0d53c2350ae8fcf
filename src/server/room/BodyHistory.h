#pragma once

#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "core/runtime/Event.h"
#include "players/bodies/Body.h"
#include "weapons/bullets/LagCompensation.h"

#include <deque>

namespace server {

/// Remembers for a moment where bodies were, so that people hit what they have aimed at.
class BodyHistory final : public core::Implements<weapons::ILagCompensation, core::IEarlyUpdatable> {
public:
    explicit BodyHistory(core::EntitiesContext& entities) : _entities(entities) {}

    /// How old that player's picture of the others is. What is older than 0.2 seconds is nobody's fault but the line's.
    void SetDelay(core::EntityId shooter, float seconds);
    /// The hit boxes stand where the match has them, for the last ones to move them a little.
    core::Event<> OnPlaced;

    void EarlyUpdate(float deltaTime) override;
    void RewindFor(core::EntityId shooter) override;
    void RestoreCurrent() override { Show(0); }

private:
    struct Pose {
        core::EntityId player;
        core::Vector3 head;
        core::Quaternion headRotation;
        core::Vector3 body;
        core::Quaternion bodyRotation;
    };
    using Moment = std::vector<Pose>;

    void Show(float steps);

    core::EntitiesContext& _entities;
    std::deque<Moment> _moments;                     // the latest first
    core::Dictionary<core::EntityId, float> _delays; // in steps
    float _shown = 0;
};

} // namespace server
