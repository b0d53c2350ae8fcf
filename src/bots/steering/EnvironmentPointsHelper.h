#pragma once

#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "core/math/Vectors.h"
#include "core/random/RandomProvider.h"

#include <optional>

namespace bots {

/// Proposes places to move to, without checking whether they can be reached.
class IEnvironmentPointsHelper {
public:
    virtual ~IEnvironmentPointsHelper() = default;

    /// Returns the point `radius` metres behind the target. If the bot is within `backAngle` degrees of the target's
    /// view direction, returns a point just as far to the target's left or right instead.
    virtual core::Vector3 GetBestAttackPoint(core::EntityId bot, core::EntityId target, float radius,
                                             float backAngle) const = 0;
    /// Returns a point at a random distance between the radii from `center`, or from the bot if there is no centre.
    virtual core::Vector3 GetRandomPointInAnnulus(core::EntityId bot, float innerRadius, float outerRadius,
                                                  const std::optional<core::Vector3>& center = {}) const = 0;
};

class EnvironmentPointsHelper final : public core::Implements<IEnvironmentPointsHelper> {
public:
    EnvironmentPointsHelper(core::EntitiesContext& entities, core::IBotRandomProvider& random)
        : _entities(entities), _random(random) {}

    core::Vector3 GetBestAttackPoint(core::EntityId bot, core::EntityId target, float radius,
                                     float backAngle) const override;
    core::Vector3 GetRandomPointInAnnulus(core::EntityId bot, float innerRadius, float outerRadius,
                                          const std::optional<core::Vector3>& center) const override;

private:
    core::EntitiesContext& _entities;
    core::IRandomProvider& _random;
};

} // namespace bots
