#pragma once

#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "core/runtime/Event.h"
#include "core/time/TimestampProvider.h"
#include "players/bodies/Body.h"
#include "weapons/bullets/LagCompensation.h"

#include <deque>

namespace server {

/// Lag compensation: remembers recent positions of all bodies, so that players hit what they saw when they fired.
class BodyHistory final : public core::Implements<weapons::ILagCompensation, core::IEarlyUpdatable> {
public:
    BodyHistory(core::EntitiesContext& entities, const core::ITimeStampProvider& clock)
        : _entities(entities), _clock(clock) {}

    /// Sets which moment of the match a player sees when they attack. Players who see one that is more than 0.4 seconds
    /// ago have to aim ahead.
    void SetSeenTime(core::EntityId shooter, int32_t timeStamp);
    /// Makes a player hit the current positions, like a bot.
    void Forget(core::EntityId shooter) { _delays.Remove(shooter); }
    /// Raised after the hit boxes have been moved to their current positions; subscribers may adjust them slightly.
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
    const core::ITimeStampProvider& _clock;
    std::deque<Moment> _moments;                     // newest first
    core::Dictionary<core::EntityId, float> _delays; // delay of each shooter's view, in steps
    float _shown = 0;
};

} // namespace server
