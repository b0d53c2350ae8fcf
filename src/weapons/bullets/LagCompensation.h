#pragma once

#include "core/ids/Ids.h"

namespace weapons {

/// In online matches, players see others as they were a moment ago. If lag compensation is available, bullets and melee
/// attacks hit the bodies that the attacker saw. Rockets always hit the current ones.
class ILagCompensation {
public:
    virtual ~ILagCompensation() = default;
    virtual void RewindFor(core::EntityId shooter) = 0;
    virtual void RestoreCurrent() = 0;
};

} // namespace weapons
