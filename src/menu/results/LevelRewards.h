#pragma once

#include "menu/rewards/RewardCards.h"
#include "meta/weapons/Upgrades.h"

// What levels are worth, for windows that tell of them.

namespace menu {

/// The player's rank, its level, and how far it has come in that.
class LevelInfoView final {
public:
    LevelInfoView(Rectangle& window, float below)
        : _area(AddPanel(window, Placement::At({0.5f, 1}, {620, 128}, {0, -below}))) {}

    void Init(const meta::IPlayerLevelController& level, const shell::IIconsDatabase& icons);

private:
    Rectangle& _area;
    platform::Image& _rankIcon =
        AddImage(_area, Placement::Left(84, 20, 24), platform::Sprite::Symbol("rank"), Style::Accent);
    Text& _rankName = AddText(_area, Placement::Inside(132, 16, 190, 66), "",
                              {.font = &platform::Font::Bold(), .size = Style::Heading, .shrinks = true});
    Text& _level = AddText(_area, {{1, 1}, {1, 1}, {1, 1}, {-24, -16}, {160, 46}}, "",
                           {.size = Style::Body, .align = platform::Align::End, .shrinks = true}, Style::FaintInk);
    platform::Image& _progress = AddBar(_area, Placement::Inside(132, 78, 24, 30), Style::Accent, 0);
};

/// What so many levels give together: Cores, keys, and then all else in the order of the levels.
class LevelRewardsBuilder final {
public:
    LevelRewardsBuilder(const meta::ILevelModelDatabase& levels, const RewardItemViewBuilder& cards,
                        const meta::UnlockedAbilitiesProvider& abilities)
        : _levels(levels), _cards(cards), _abilities(abilities) {}

    /// From the first to the last of these levels.
    std::vector<RewardFace> Build(int32_t first, int32_t last) const;

private:
    meta::ERarity RarityOf(const inventory::AbilityId& ability) const;

    const meta::ILevelModelDatabase& _levels;
    const RewardItemViewBuilder& _cards;
    const meta::UnlockedAbilitiesProvider& _abilities;
};

/// A card for each, in as many rows as they need.
class LevelRewardsView final {
public:
    LevelRewardsView(Rectangle& window, float below, platform::Vector2 cardSize = {176, 220});

    void SetRewards(std::span<const RewardFace> rewards);
    /// One after the other; tells before each.
    core::Routine AnimateRewards(std::vector<RewardFace> rewards, std::function<void(const RewardFace&)> onNext);

private:
    const platform::Vector2 _cardSize;
    Stack& _cards;
};

} // namespace menu
