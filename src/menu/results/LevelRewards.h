#pragma once

#include "menu/rewards/RewardCards.h"
#include "meta/weapons/Upgrades.h"

// What levels are worth, for windows that tell of them.

namespace menu {

/// What so many levels give together: Cores, keys, and then all else in the order of the levels.
class LevelRewardsBuilder final {
public:
    LevelRewardsBuilder(const meta::ILevelModelDatabase& levels, const RewardItemViewBuilder& cards,
                        const meta::UnlockedAbilitiesProvider& abilities)
        : _levels(levels), _cards(cards), _abilities(abilities) {}

    /// The rewards from the first to the last of these levels.
    std::vector<RewardContent> Build(int32_t first, int32_t last) const;

private:
    meta::ERarity RarityOf(const inventory::AbilityId& ability) const;

    const meta::ILevelModelDatabase& _levels;
    const RewardItemViewBuilder& _cards;
    const meta::UnlockedAbilitiesProvider& _abilities;
};

/// A card for each, in a row; where there are many, they are narrower.
class LevelRewardsView final {
public:
    LevelRewardsView(Rectangle& window, float below, platform::Vector2 cardSize, float width = 1200);

    void SetRewards(std::span<const RewardContent> rewards);
    /// Shows the rewards one after the other; tells before each.
    core::Routine AnimateRewards(std::vector<RewardContent> rewards, std::function<void(const RewardContent&)> onNext);

private:
    std::vector<LootBoxItemView*> Fill(std::span<const RewardContent> rewards);

    const platform::Vector2 _cardSize;
    const float _width;
    Stack& _cards;
};

} // namespace menu
