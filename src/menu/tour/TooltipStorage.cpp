/*
 * Keeps three independent lists in one stored record: hints followed, hints shown and groups
 * completed. Changes go through Data and, except in WasShown, are saved at once. Removing a group
 * therefore doesn't forget which of its hints were shown or followed.
 */
#include "menu/tour/TooltipStorage.h"

#include <algorithm>

namespace menu {

using meta::EHangarTooltipGroup;
using meta::EHangarTooltipType;
using meta::TooltipShownData;

// Each hint has one entry; following it again raises the entry's count instead of adding another.
void TooltipStorage::Add(EHangarTooltipType type) {
    std::vector<TooltipShownData>& completed = _stored.Data().Completed;
    const auto known = std::ranges::find(completed, type, &TooltipShownData::TooltipType);
    if (known != completed.end()) {
        ++known->ShowAmount;
    } else {
        completed.push_back({type});
    }
    _stored.Save();
}

void TooltipStorage::Remove(EHangarTooltipType type) {
    std::erase_if(_stored.Data().Completed, [&](const TooltipShownData& data) { return data.TooltipType == type; });
    _stored.Save();
}

bool TooltipStorage::IsComplete(EHangarTooltipType type) const {
    return std::ranges::count(_stored.Get().Completed, type, &TooltipShownData::TooltipType) > 0;
}

bool TooltipStorage::WasShown(EHangarTooltipType type) {
    std::vector<EHangarTooltipType>& shown = _stored.Data().Shown;
    if (std::ranges::count(shown, type) > 0) {
        return true;
    }
    // Not followed by Save, unlike the other changes: a mark can be lost if nothing is saved
    // afterwards.
    shown.push_back(type);
    return false;
}

bool TooltipStorage::GroupIsComplete(EHangarTooltipGroup group) const {
    return group == EHangarTooltipGroup::None || std::ranges::count(_stored.Get().SkippedGroups, group) > 0;
}

bool TooltipStorage::CompleteGroup(EHangarTooltipGroup group) {
    if (GroupIsComplete(group)) {
        return false;
    }
    // The list also holds groups that were followed to the end, not just skipped ones. None never
    // gets here, as it counts as complete.
    _stored.Data().SkippedGroups.push_back(group);
    _stored.Save();
    return true;
}

void TooltipStorage::RemoveGroup(EHangarTooltipGroup group) {
    std::erase(_stored.Data().SkippedGroups, group);
    _stored.Save();
}

} // namespace menu
