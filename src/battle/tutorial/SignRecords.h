#pragma once

#include "game/scenes/GameSceneConfigData.h"

// The signs that show the way through the training ground.

namespace battle {

enum class EArrowGroup {
    TakeFirstWeapon,
    KillWithMeleeWeapon,
    TakeSecondWeapon,
    Shooting,
    KillBoss,
    GoAway,
    ChangeWeapon
};
BOOST_DESCRIBE_ENUM(EArrowGroup, TakeFirstWeapon, KillWithMeleeWeapon, TakeSecondWeapon, Shooting, KillBoss, GoAway,
                    ChangeWeapon)

/// The signs for one task: arrows on the ground that lead to its location, and pillars of light above it.
struct ArrowGroup {
    EArrowGroup GroupType = EArrowGroup::TakeFirstWeapon;
    std::vector<game::SpawnPointInfo> LightPillars;
    std::vector<game::SpawnPointInfo> Arrows;
};
BOOST_DESCRIBE_STRUCT(ArrowGroup, (), (GroupType, LightPillars, Arrows))

struct TutorialSigns {
    static constexpr const char* ConfigName = "TutorialSigns";

    std::vector<ArrowGroup> ArrowGroups; // one for each EArrowGroup except Shooting, which no step uses
};
BOOST_DESCRIBE_STRUCT(TutorialSigns, (), (ArrowGroups))

} // namespace battle
