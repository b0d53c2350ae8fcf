#pragma once

#include "meta/Hints.h"
#include "meta/Stored.h"

namespace menu {

/// What the player has been shown, and has learned.
class TooltipStorage final {
public:
    explicit TooltipStorage(meta::Stored<meta::PlayerTooltipsData>& stored) : _stored(stored) {}

    /// One more press on what that hint points at.
    void Add(meta::EHangarTooltipType type);
    /// As if it had never been followed.
    void Remove(meta::EHangarTooltipType type);
    bool IsComplete(meta::EHangarTooltipType type) const;
    /// Once false; kept with the next change.
    bool WasShown(meta::EHangarTooltipType type);

    /// None always is.
    bool GroupIsComplete(meta::EHangarTooltipGroup group) const;
    /// False when it was before.
    bool CompleteGroup(meta::EHangarTooltipGroup group);
    /// It may be taught again.
    void RemoveGroup(meta::EHangarTooltipGroup group);

private:
    meta::Stored<meta::PlayerTooltipsData>& _stored;
};

} // namespace menu
