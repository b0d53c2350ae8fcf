/*
 * Turns a range of levels into a list of reward cards and shows such a list as one row. `Build`
 * adds up the amounts of Cores and keys over the range and collects the other rewards level by
 * level. Both ways of showing a list start with `Fill`, which creates the cards and sets their
 * widths; after that they differ only in how the cards reach full scale.
 */
#include "menu/results/LevelRewards.h"

namespace menu {

using namespace platform;
using inventory::AbilityId;
using meta::ERarity;
using meta::ERewardType;

// Abilities whose id doesn't start with "Passive" are `Rare`. A passive one is `Common` until it
// is unlocked, and then its rarity is its level plus one, so level 0 gives the enum value 1. The
// cap at `Legendary` keeps the cast inside the enum at high levels. The level is looked up only
// after the ability was found among the unlocked ones.
ERarity LevelRewardsBuilder::RarityOf(const AbilityId& ability) const {
    if (!ability.ToText().starts_with("Passive")) {
        return ERarity::Rare;
    }
    const std::vector<AbilityId> unlocked = _abilities.GetAbilities();
    if (std::ranges::find(unlocked, ability) == unlocked.end()) {
        return ERarity::Common;
    }
    const int32_t upgrades = _abilities.GetAbilityData(ability).Level;
    return static_cast<ERarity>(std::min(upgrades + 1, static_cast<int32_t>(ERarity::Legendary)));
}

std::vector<RewardContent> LevelRewardsBuilder::Build(int32_t first, int32_t last) const {
    meta::LevelModel sum;
    std::vector<RewardContent> items;
    // Both ends are included, and numbers without a level model are skipped. If `first` is greater
    // than `last`, the result is a single card for 0 Cores.
    for (int32_t number = first; number <= last; ++number) {
        const meta::LevelModel* level = _levels.Get(number);
        if (!level) {
            continue;
        }
        sum.Cores += level->Cores;
        sum.BronzeKeys += level->BronzeKeys;
        sum.SilverKeys += level->SilverKeys;
        sum.GoldKeys += level->GoldKeys;
        for (const std::string& ability : level->Abilities) {
            items.push_back(_cards.Build(ERewardType::Ability, ability, 0, RarityOf(AbilityId(ability))));
        }
        for (const std::string& weapon : level->RewardWeapons) {
            items.push_back(_cards.Build(ERewardType::Weapon, weapon, 0));
        }
        if (level->RewardItemNumber > 0) {
            items.push_back(_cards.Build(ERewardType::Consumables, level->RewardItem, level->RewardItemNumber));
        }
    }
    // The Cores card is added even for a sum of 0, so the result is never empty. Keys get a card
    // only if there are some.
    std::vector<RewardContent> rewards{_cards.Build(ERewardType::Cores, "", sum.Cores)};
    for (const auto& [id, amount] :
         {std::pair("BKey", sum.BronzeKeys), {"SKey", sum.SilverKeys}, {"GKey", sum.GoldKeys}}) {
        if (amount != 0) {
            rewards.push_back(_cards.Build(ERewardType::LootBoxKey, id, amount));
        }
    }
    std::ranges::move(items, std::back_inserter(rewards));
    return rewards;
}

constexpr float CardGap = 14;

LevelRewardsView::LevelRewardsView(Rectangle& window, float below, Vector2 cardSize, float width)
    : _cardSize(cardSize),
      _width(width),
      _cards(AddStack(window, Placement::At({0.5f, 1}, {0, cardSize.y}, {0, -below}), Direction::Right, CardGap)) {}

std::vector<LootBoxItemView*> LevelRewardsView::Fill(std::span<const RewardContent> rewards) {
    const std::vector<LootBoxItemView*> cards = ShowRewards(_cards, rewards, _cardSize);
    // Counting at least one card avoids a division by zero for an empty row.
    const auto count = static_cast<float>(std::max<size_t>(cards.size(), 1));
    // The gaps are taken off before the width is shared out: ten cards in 1200 units get at most
    // (1200 - 14 * 9) / 10 = 107.4 each. Cards never get wider than `_cardSize.x`, and their
    // height stays the same.
    const float width = std::min(_cardSize.x, (_width - CardGap * (count - 1)) / count);
    for (const LootBoxItemView* card : cards) {
        card->Object().Get<Rectangle>().placement.size.x = width;
    }
    return cards;
}

void LevelRewardsView::SetRewards(std::span<const RewardContent> rewards) {
    for (const LootBoxItemView* card : Fill(rewards)) {
        card->Object().SetLocalScale({1, 1, 1});
    }
}

// `rewards` is taken by value because the coroutine still reads it after it was suspended, when a
// span of the caller's data could be gone. Cards and rewards share an index, so they have to be in
// the same order.
core::Routine LevelRewardsView::AnimateRewards(std::vector<RewardContent> rewards,
                                               std::function<void(const RewardContent&)> onNext) {
    constexpr float Seconds = 0.45f;
    const std::vector<LootBoxItemView*> cards = Fill(rewards);
    // All cards are hidden before the first one grows, or the later ones would be visible ahead of
    // their turn.
    for (const LootBoxItemView* card : cards) {
        card->Object().SetLocalScale({0, 0, 1});
    }
    for (size_t i = 0; i < cards.size(); ++i) {
        onNext(rewards[i]);
        SceneObject& card = cards[i]->Object();
        co_await core::Tween(Seconds, core::Ease::OutBack, [&](float part) { card.SetLocalScale({part, part, 1}); });
        cards[i]->Celebrate();
    }
}

} // namespace menu
