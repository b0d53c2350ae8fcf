#pragma once

#include "menu/rewards/RewardCards.h"
#include "meta/weapons/Upgrades.h"

// Level rewards, for all windows that show them.

namespace menu {

/// Combines the rewards of several levels: Cores and keys first, then everything else in level order.
class LevelRewardsBuilder final {
public:
    LevelRewardsBuilder(const meta::ILevelModelDatabase& levels, const RewardItemViewBuilder& cards,
                        const meta::UnlockedAbilitiesProvider& abilities)
        : _levels(levels), _cards(cards), _abilities(abilities) {}

    /// Returns the rewards for the levels from `first` to `last`.
    std::vector<RewardContent> Build(int32_t first, int32_t last) const;

private:
    meta::ERarity RarityOf(const inventory::AbilityId& ability) const;

    const meta::ILevelModelDatabase& _levels;
    const RewardItemViewBuilder& _cards;
    const meta::UnlockedAbilitiesProvider& _abilities;
};

/// A row with a card for each reward. The cards get narrower if there are many.
class LevelRewardsView final {
public:
    LevelRewardsView(Rectangle& window, float below, platform::Vector2 cardSize, float width = 1200);

    void SetRewards(std::span<const RewardContent> rewards);
    /// Shows the rewards one after another. Calls `onNext` before each.
    core::Routine AnimateRewards(std::vector<RewardContent> rewards, std::function<void(const RewardContent&)> onNext);

private:
    std::vector<LootBoxItemView*> Fill(std::span<const RewardContent> rewards);

    const platform::Vector2 _cardSize;
    const float _width;
    Stack& _cards;
};

} // namespace menu
