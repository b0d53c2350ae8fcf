#pragma once

#include "meta/levels/Levels.h"

#include <vector>

namespace menu {

/// How far experience fills the bar of one level.
struct ExpBarAnimationModel {
    const meta::LevelModel* LevelModel = nullptr;
    // Parts of the bar
    float From = 0;
    float To = 0;

    bool LevelUp() const { return To >= 1; }
};

/// The bars that so much experience fills, one after the other. That of the highest level never becomes full.
std::vector<ExpBarAnimationModel> GetExpBarAnimations(const meta::ILevelModelDatabase& levels,
                                                      const meta::PlayerLevelData& before, int32_t experience);

} // namespace menu
