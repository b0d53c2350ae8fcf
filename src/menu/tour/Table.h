#pragma once

#include "meta/Hints.h"

#include <boost/describe.hpp>

// The hints that guide new players through the menu. They are in data/Configs/Hints/Tour.json, which is edited by hand
// and lists them in the order in which players see them.

namespace menu {

using meta::EHangarTooltipGroup;
using meta::EHangarTooltipType;

/// A condition for starting a sequence of hints.
enum class ETourCondition {
    Never, // the step can't start a sequence
    Always,
    NeverWon,
    FirstWinIsToBeRewarded,
    NewKnifeIsLeftAtHome,
    BoxWaits,
    AbilityPlaceIsEmpty,
    SkinIsLeftOff,
    UpgradeIsAffordable,
    // Conditions after a match
    RookieRewardHasWaitedLong,
    DailyRewardHasWaitedLong,
    // Conditions in the menu, for players who have followed a hint about a reward
    RookieRewardIsSoughtAfter,
    DailyRewardIsSoughtAfter
};
BOOST_DESCRIBE_ENUM(ETourCondition, Never, Always, NeverWon, FirstWinIsToBeRewarded, NewKnifeIsLeftAtHome, BoxWaits,
                    AbilityPlaceIsEmpty, SkinIsLeftOff, UpgradeIsAffordable, RookieRewardHasWaitedLong,
                    DailyRewardHasWaitedLong, RookieRewardIsSoughtAfter, DailyRewardIsSoughtAfter)

/// A step of a hint: the control to point at. The step is skipped if the control can't be pressed or is a card that is
/// already selected.
struct HangarTooltipModel {
    static constexpr bool IsSkippable = true;

    EHangarTooltipType Tooltip = EHangarTooltipType::None; // several steps can belong to one hint
    std::string Window;                                    // class name of its presenter without "Presenter"
    std::string Control; // its name, or a description in angle brackets if it depends on the player
    ETourCondition When = ETourCondition::Never; // condition for starting the sequence at this step
    float Pause = 0;                             // seconds until the next hint
    bool IsFinal = false;                        // shows no more hints until another window opens
};
BOOST_DESCRIBE_STRUCT(HangarTooltipModel, (), (Tooltip, Window, Control, When, Pause, IsFinal))

/// A sequence of steps. If several sequences can start, the first one in the table does.
struct HangarTooltipGroupModel {
    EHangarTooltipGroup Group = EHangarTooltipGroup::None;
    EHangarTooltipGroup Parent = EHangarTooltipGroup::None; // if set, this group can only start right after that one
    std::vector<HangarTooltipModel> Steps;
};
BOOST_DESCRIBE_STRUCT(HangarTooltipGroupModel, (), (Group, Parent, Steps))

/// The content of Tour.json.
struct HangarTooltipConfig {
    static constexpr const char* ConfigName = "Tour";
    static constexpr const char* ConfigKindFolder = "Hints";

    bool DebugMessagesEnabled = false; // logs every hint
    std::vector<HangarTooltipGroupModel> Groups;
};
BOOST_DESCRIBE_STRUCT(HangarTooltipConfig, (), (DebugMessagesEnabled, Groups))

} // namespace menu
