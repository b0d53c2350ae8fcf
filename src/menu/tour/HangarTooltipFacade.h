#pragma once

#include "meta/Hints.h"

namespace menu {

/// What windows know of the tour that leads through them.
class IHangarTooltipFacade {
public:
    virtual ~IHangarTooltipFacade() = default;
    /// The player does what the group teaches. Who found it alone needs neither the group nor what follows it.
    virtual void SkipGroup(meta::EHangarTooltipGroup group) = 0;
    /// What the group teaches would be a mistake here: its hints wait for the next window.
    virtual void HoldBack(meta::EHangarTooltipGroup group) = 0;
};

} // namespace menu
