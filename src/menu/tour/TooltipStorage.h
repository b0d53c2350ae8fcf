#pragma once

#include "meta/Hints.h"
#include "meta/Stored.h"

namespace menu {

/// Stores which hints the player has seen and followed, and which groups of hints are complete.
class TooltipStorage final {
public:
    explicit TooltipStorage(meta::Stored<meta::PlayerTooltipsData>& stored) : _stored(stored) {}

    /// Records that the player has followed a hint.
    void Add(meta::EHangarTooltipType type);
    /// Forgets that the player has followed a hint.
    void Remove(meta::EHangarTooltipType type);
    bool IsComplete(meta::EHangarTooltipType type) const;
    /// Whether the hint was shown before. The first call returns false and marks it as shown. The mark isn't saved
    /// immediately, but together with the next change to the player's hints.
    bool WasShown(meta::EHangarTooltipType type);

    /// Whether a group is complete. Always true for None.
    bool GroupIsComplete(meta::EHangarTooltipGroup group) const;
    /// Completes a group. Returns false if it was already complete.
    bool CompleteGroup(meta::EHangarTooltipGroup group);
    /// Marks a group as incomplete, so that its hints can appear again.
    void RemoveGroup(meta::EHangarTooltipGroup group);

private:
    meta::Stored<meta::PlayerTooltipsData>& _stored;
};

} // namespace menu
