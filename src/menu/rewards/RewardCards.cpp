/*
 * Builds the content of reward cards from game data and puts it on screen. RewardItemViewBuilder
 * asks its RewardInfoHelper for pictures, names and colours, and packs them into RewardContent
 * values, which ShowRewards hands to one LootBoxItemView each. Show must run before the effects,
 * because it stores the rarity and colour that Celebrate uses and fills in the compensation that
 * AnimateDuplicate reveals. Cards are reused, so Show also undoes what the effects left behind.
 */
#include "menu/rewards/RewardCards.h"

#include "platform/ui/widgets/ContextTooltip.h"
#include "platform/ui/widgets/PriceAndStats.h"

#include <tuple>

namespace menu {

using namespace platform;

void SetTooltip(Button& info, const LocalisedText& description) {
    // A card can be shown many times, so an existing tooltip gets the new text instead of a second
    // tooltip being added.
    ContextTooltip* tooltip = info.Object().Find<ContextTooltip>();
    (tooltip ? *tooltip : info.Object().Add<ContextTooltip>(description)).text = description;
    info.Object().SetActive(!description.IsEmpty());
}

void LootBoxItemView::Show(const RewardContent& content) {
    card.Show(content.card);
    SetTooltip(card.info, content.description);
    // The text for the kind of reward is between the mark and the info button, and uses their space when they are
    // hidden.
    const float left = content.card.isMarked ? 42 : 10;
    const float right = content.description.IsEmpty() ? 10 : 50;
    // The text spans the card's width, so a negative size narrows it. With a mark and a
    // description, it starts at 42 and is 42 + 50 = 92 narrower than the card; with neither, it
    // starts at 10 and is 20 narrower.
    _kind.Area().placement.position.x = left;
    _kind.Area().placement.size.x = -left - right;
    _kind.Set(content.kind);
    _rarity = content.rarity;
    _color = content.card.color;
    // Clears the glow that Celebrate may have given to the previous reward on this card.
    _halo.tint = Style::Faded(_color, 0);
    _isDuplicate = content.IsDuplicate();
    _duplicate.alpha = 0;
    _paidPicture.sprite = content.compensationPicture.sprite;
    _paidPicture.tint = content.compensationPicture.ink;
    _paidAmount.Set(Plain(content.compensation));
    _flash.OnCreated();
}

void LootBoxItemView::Celebrate() {
    if (_rarity > meta::ERarity::Common) {
        _halo.tint = Style::Faded(_color, 0.25f * static_cast<float>(_rarity));
        _flash.settings = {.color = Style::Faded(Style::Lighter(_color, 0.5f), 0.3f * static_cast<float>(_rarity)),
                           .endColor = Style::Faded(_color, 0),
                           .colorTime = 0.04f,
                           .waitTime = 0,
                           .fadeTime = 0.3f};
        _flash.Run();
    }
}

// Takes the settings by value, because the coroutine still reads them after it has been suspended.
// The compensation starts to fade in once the main part of the flash is over.
core::Routine LootBoxItemView::AnimateDuplicate(DuplicateAnimation animation) {
    _flash.settings = animation.flash;
    _flash.Run();
    co_await core::Seconds(animation.flash.MainTime());
    co_await core::Tween(animation.alfaDuration, animation.alfaEase, [this](float part) { _duplicate.alpha = part; });
}

LootBoxItemView& AddRewardCard(Parent parent, const Placement& placement) {
    return AddRectangle(parent, "Reward", placement).Object().Add<LootBoxItemView>();
}

std::vector<LootBoxItemView*> ShowRewards(Parent row, std::span<const RewardContent> contents, Vector2 size) {
    std::vector<LootBoxItemView*> cards = row.object.FindAllInChildren<LootBoxItemView>();
    while (cards.size() < contents.size()) {
        cards.push_back(&AddRewardCard(row, Placement::Middle(size)));
    }
    // With five cards and three rewards, the first three cards are filled and the other two are
    // deactivated. The deactivated ones stay in the row for later calls, and just their pointers
    // are dropped from the result.
    for (size_t i = 0; i < cards.size(); ++i) {
        cards[i]->Object().SetActive(i < contents.size());
        if (i < contents.size()) {
            cards[i]->Show(contents[i]);
        }
    }
    cards.resize(contents.size());
    return cards;
}

RewardContent RewardItemViewBuilder::Build(meta::ERewardType type, const std::string& id, int32_t amount,
                                           meta::ERarity rarity,
                                           const std::optional<meta::CompensationModel>& compensation) const {
    RewardContent content{.card = _info.GetCardContent(type, id, amount, rarity),
                          .rarity = _info.GetItemRarity(rarity, type, id),
                          .description = _info.GetDescription(type, id),
                          .kind = _info.GetKind(type, id)};
    // The plus sign keeps the text from being empty whatever the amount is, and IsDuplicate relies
    // on that.
    if (compensation) {
        content.compensation = "+" + Grouped(compensation->Amount);
        content.compensationPicture = _info.GetCurrencyPicture(compensation->CurrencyType);
    }
    return content;
}

std::vector<RewardContent> RewardItemViewBuilder::BuildPreviewItems(meta::ELootBoxType box) const {
    const auto order = [](const meta::LootBoxItemModel* item) {
        return std::tuple(item->Rarity, item->RewardType, item->Amount);
    };
    std::vector<const meta::LootBoxItemModel*> items;
    for (const meta::LootBoxItemModel& item : _boxes.Get(box)->Items) {
        // Rarity isn't compared, so the first visible entry decides it. Entries that differ in
        // amount are both kept: 50 and 100 of the same item give two cards.
        const bool isThere = std::ranges::any_of(items, [&](const meta::LootBoxItemModel* other) {
            return std::tie(other->RewardType, other->ItemId, other->Amount) ==
                   std::tie(item.RewardType, item.ItemId, item.Amount);
        });
        if (item.IsVisibleReward && !isThere) {
            items.push_back(&item);
        }
    }
    std::ranges::stable_sort(items, std::ranges::greater(), order);
    std::vector<RewardContent> contents;
    for (const meta::LootBoxItemModel* item : items) {
        contents.push_back(Build(item->RewardType, item->ItemId, item->Amount, item->Rarity));
    }
    return contents;
}

std::vector<RewardContent> RewardItemViewBuilder::BuildLootBoxItems(const meta::LootBoxRewards& rewards) const {
    std::vector<RewardContent> contents;
    // Going through the columns in turn sorts the rewards by column and keeps their given order
    // within each one. Right, Left, Center becomes Left, Center, Right.
    for (const auto column : {meta::EColumnType::Left, meta::EColumnType::Center, meta::EColumnType::Right}) {
        for (const meta::LootBoxReward& reward : rewards) {
            if (reward.ColumnType == column) {
                contents.push_back(
                    Build(reward.RewardType, reward.ItemId, reward.Amount, reward.Rarity, reward.Compensation));
            }
        }
    }
    return contents;
}

} // namespace menu
