#pragma once

#include "bots/aiming/AiAiming.h"
#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "core/random/RandomProvider.h"
#include "core/time/TimestampProvider.h"
#include "players/bodies/Body.h"
#include "weapons/Vision.h"

namespace bots {

class AiAimingSystem final : public core::Implements<IAiAimingSystem> {
public:
    AiAimingSystem(core::EntitiesContext& entities, const weapons::IVisionLineRayCast& line,
                   const players::BodySettings& settings, core::IBotRandomProvider& random,
                   const core::ITimeProvider& clock)
        : _entities(entities), _line(line), _settings(settings), _random(random), _clock(clock) {}

    bool IsTargetInAimingCone(core::EntityId bot, float fov, const core::Vector3& aimTarget) const override;
    bool IsTargetInAimingCone(core::EntityId bot) const override;
    void SetAimToTarget(core::EntityId bot, const core::Vector3& aimTarget, float aimErrorAngle) override;
    void Update(core::EntityId bot) override;

private:
    /// Returns the intended view direction, including errors; nullopt if the target is directly above or below.
    std::optional<core::Quaternion> GetWantedLook(const AiAiming& aiming, const players::Body& body) const;
    /// Returns an error of exactly this angle in a random direction.
    core::Quaternion RandomError(float angle);

    core::EntitiesContext& _entities;
    const weapons::IVisionLineRayCast& _line;
    const players::BodySettings& _settings;
    core::IRandomProvider& _random;
    const core::ITimeProvider& _clock;
};

} // namespace bots
