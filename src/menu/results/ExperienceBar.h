#pragma once

#include "meta/levels/Levels.h"

#include <vector>

namespace menu {

/// The part of a level's bar that is filled by new EXP.
struct ExpBarAnimationModel {
    const meta::LevelModel* LevelModel = nullptr;
    // Fractions of the bar
    float From = 0;
    float To = 0;

    bool LevelUp() const { return To >= 1; }
};

/// Returns the bars that new EXP fills, one after another. The bar of the highest level never fills up.
std::vector<ExpBarAnimationModel> GetExpBarAnimations(const meta::ILevelModelDatabase& levels,
                                                      const meta::PlayerLevelData& before, int32_t experience);

} // namespace menu
