#pragma once

#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "core/math/Vectors.h"
#include "core/mediation/Updatables.h"
#include "core/time/HostClock.h"

namespace sandbox {

/// Where players are to be seen. Bodies move in steps, and frames fall between them: each shows the way of the last
/// step as far as it has come in time.
class Places final : public core::Implements<core::IFixedUpdatable> {
public:
    Places(core::EntitiesContext& entities, const core::HostClock& clock) : _entities(entities), _clock(clock) {}

    void FixedUpdate(float deltaTime) override;

    /// Between the feet of a player of the match.
    core::Vector3 Of(core::EntityId player) const;

private:
    core::EntitiesContext& _entities;
    const core::HostClock& _clock;
    core::Dictionary<core::EntityId, core::Vector3> _beforeStep;
    double _stepTime = 0;
};

} // namespace sandbox
