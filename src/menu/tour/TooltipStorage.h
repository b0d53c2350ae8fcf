#pragma once

#include "meta/Hints.h"
#include "meta/Stored.h"

namespace menu {

/// What the player has been shown, and has learned.
class TooltipStorage final {
public:
    explicit TooltipStorage(meta::Stored<meta::PlayerTooltipsData>& stored) : _stored(stored) {}

    /// Adds one more press on what that hint points at.
    void Add(meta::EHangarTooltipType type);
    /// Forgets a hint, as if it had never been followed.
    void Remove(meta::EHangarTooltipType type);
    bool IsComplete(meta::EHangarTooltipType type) const;
    /// Whether the hint was shown: false once. That is kept with the next change.
    bool WasShown(meta::EHangarTooltipType type);

    /// Whether a group is complete; None always is.
    bool GroupIsComplete(meta::EHangarTooltipGroup group) const;
    /// Completes a group; false when it was complete before.
    bool CompleteGroup(meta::EHangarTooltipGroup group);
    /// Forgets a group, which may be taught again.
    void RemoveGroup(meta::EHangarTooltipGroup group);

private:
    meta::Stored<meta::PlayerTooltipsData>& _stored;
};

} // namespace menu
