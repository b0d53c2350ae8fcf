#pragma once

#include "meta/Hints.h"

namespace menu {

/// The tour, as seen by the windows that it guides players through.
class IHangarTooltipFacade {
public:
    virtual ~IHangarTooltipFacade() = default;
    /// Call this when the player does what a group teaches. If the player did it without the group's hints, skips the
    /// group and those that can only start right after it.
    virtual void SkipGroup(meta::EHangarTooltipGroup group) = 0;
    /// Hides a group's hints until the next window opens. Call this in windows where following them would be a mistake.
    virtual void HideUntilNextWindow(meta::EHangarTooltipGroup group) = 0;
};

} // namespace menu
