#include "menu/results/LevelRewards.h"

#include "shell/language/TranslatorExtensions.h"
#include "shell/resources/IconsDatabaseExtensions.h"

namespace menu {

using namespace platform;
using inventory::AbilityId;
using meta::ERarity;
using meta::ERewardType;

void LevelInfoView::Init(const meta::IPlayerLevelController& level, const shell::IIconsDatabase& icons) {
    const meta::ERankName rank = level.Model().RankName;
    _rankIcon.sprite = shell::IconsDatabaseExtensions::GetRankIcon(icons, rank);
    _rankName.Set(shell::TranslatorExtensions::GetRankName(rank));
    _level.Set({"Common.Level", {{"level", level.Level()}}});
    _progress.fill.amount = level.PartOfLevel();
}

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

std::vector<RewardFace> LevelRewardsBuilder::Build(int32_t first, int32_t last) const {
    meta::LevelModel sum;
    std::vector<RewardFace> items;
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
    std::vector<RewardFace> rewards{_cards.Build(ERewardType::Cores, "", sum.Cores)};
    for (const auto& [id, amount] :
         {std::pair("BKey", sum.BronzeKeys), {"SKey", sum.SilverKeys}, {"GKey", sum.GoldKeys}}) {
        if (amount != 0) {
            rewards.push_back(_cards.Build(ERewardType::LootBoxKey, id, amount));
        }
    }
    std::ranges::move(items, std::back_inserter(rewards));
    return rewards;
}

LevelRewardsView::LevelRewardsView(Rectangle& window, float below, Vector2 cardSize)
    : _cardSize(cardSize), _cards(AddWideRow(window, Placement::Top(0, 40, below), 16)) {
    _cards.Object().Get<Rectangle>().hugsHeight = true;
    _cards.wraps = true;
    _cards.alignment = 0.5f;
    _cards.fillsAcross = false;
}

void LevelRewardsView::SetRewards(std::span<const RewardFace> rewards) {
    for (const LootBoxItemView* card : ShowRewards(_cards, rewards, _cardSize)) {
        card->Object().SetLocalScale({1, 1, 1});
    }
}

core::Routine LevelRewardsView::AnimateRewards(std::vector<RewardFace> rewards,
                                               std::function<void(const RewardFace&)> onNext) {
    constexpr float Seconds = 0.45f;
    const std::vector<LootBoxItemView*> cards = ShowRewards(_cards, rewards, _cardSize);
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
