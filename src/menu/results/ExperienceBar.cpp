/*
 * Splits gained EXP into one bar animation per level, going up from the player's level until the
 * EXP is used up.
 */
#include "menu/results/ExperienceBar.h"

namespace menu {

std::vector<ExpBarAnimationModel> GetExpBarAnimations(const meta::ILevelModelDatabase& levels,
                                                      const meta::PlayerLevelData& before, int32_t experience) {
    std::vector<ExpBarAnimationModel> steps;
    int32_t total = before.Exp;
    for (int32_t level = before.Level;; ++level) {
        const meta::LevelModel* model = levels.Get(level);
        // Also keeps partOf from dividing by zero.
        if (!model || model->Exp <= 0) {
            return steps;
        }
        const auto partOf = [&](int32_t amount) { return static_cast<float>(amount) / static_cast<float>(model->Exp); };
        const int32_t missingExp = model->Exp - total;
        // With 80 of 100 EXP and 50 new, missingExp is 20: the first bar goes from 0.8 to 1, and
        // 30 EXP remain for the next level.
        if (experience < missingExp) {
            steps.push_back({model, partOf(total), partOf(total + experience)});
            return steps;
        }
        if (level >= meta::IPlayerLevelController::LevelLimit) {
            // Stops one EXP short, so that LevelUp stays false.
            steps.push_back({model, partOf(total), partOf(model->Exp - 1)});
            return steps;
        }
        steps.push_back({model, partOf(total), 1});
        experience -= missingExp;
        total = 0;
        // EXP that fills a bar exactly adds no empty step for the next level.
        if (experience < 1) {
            return steps;
        }
    }
}

} // namespace menu
