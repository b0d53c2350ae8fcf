#pragma once

#include "meta/Hints.h"

#include <boost/describe.hpp>

// The hints that lead a new player through the menu: data/Configs/Hints/Tour.json, written by hand in the order in
// which it is played. Read it aloud, and you know the tour.

namespace menu {

using meta::EHangarTooltipGroup;
using meta::EHangarTooltipType;

/// What a sequence of hints waits for.
enum class ETourCondition {
    Never, // the step only follows others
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
    // Back in the menu, for who was sent there by these
    RookieRewardIsSoughtAfter,
    DailyRewardIsSoughtAfter
};
BOOST_DESCRIBE_ENUM(ETourCondition, Never, Always, NeverWon, FirstWinIsToBeRewarded, NewKnifeIsLeftAtHome, BoxWaits,
                    AbilityPlaceIsEmpty, SkinIsLeftOff, UpgradeIsAffordable, RookieRewardHasWaitedLong,
                    DailyRewardHasWaitedLong, RookieRewardIsSoughtAfter, DailyRewardIsSoughtAfter)

/// One control that is pointed at. One that can't be pressed now, and a card that is chosen already, is passed over.
struct HangarTooltipModel {
    static constexpr bool IsDispensable = true;

    EHangarTooltipType Tooltip = EHangarTooltipType::None; // a hint may need several controls
    std::string Window;                                    // the name of its presenter's class, without that word
    std::string Control;                                   // its name; in angle brackets what depends on the player
    ETourCondition When = ETourCondition::Never;           // the sequence can begin here
    float Pause = 0;                                       // seconds until the next hint
    bool IsFinal = false;                                  // no hint comes before another window does
};
BOOST_DESCRIBE_STRUCT(HangarTooltipModel, (), (Tooltip, Window, Control, When, Pause, IsFinal))

/// What is done one after the other. Of several sequences that could begin, the first does.
struct HangarTooltipGroupModel {
    EHangarTooltipGroup Group = EHangarTooltipGroup::None;
    EHangarTooltipGroup Parent = EHangarTooltipGroup::None; // it follows that one at once, or not at all
    std::vector<HangarTooltipModel> Steps;
};
BOOST_DESCRIBE_STRUCT(HangarTooltipGroupModel, (), (Group, Parent, Steps))

/// The record "Tour".
struct HangarTooltipConfig {
    static constexpr const char* ConfigName = "Tour";
    static constexpr const char* ConfigKindFolder = "Hints";

    bool DebugMessagesEnabled = false; // in the log
    std::vector<HangarTooltipGroupModel> Groups;
};
BOOST_DESCRIBE_STRUCT(HangarTooltipConfig, (), (DebugMessagesEnabled, Groups))

} // namespace menu
