#pragma once

#include "core/ids/Ids.h"

namespace weapons {

/// Whoever plays over a network sees the others as they were a moment ago. Where somebody allows for that, bullets and
/// blows meet the bodies that the attacker has seen.
class ILagCompensation {
public:
    virtual ~ILagCompensation() = default;
    virtual void RewindFor(core::EntityId shooter) = 0;
    virtual void RestoreCurrent() = 0;
};

} // namespace weapons
