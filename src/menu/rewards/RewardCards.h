#pragma once

#include "menu/Widgets.h"
#include "menu/rewards/RewardInfo.h"
#include "platform/ui/Animators.h"

#include <span>

// Cards of what boxes, days, levels and quests give. A presenter has them filled, a view lays them out:
//     view.ShowRewards(_rewards.BuildLootBoxItems(rewards));

namespace menu {

/// All that a reward's card says.
struct RewardContent {
    platform::CardContent card;
    meta::ERarity rarity = meta::ERarity::Common;
    LocalisedText description; // is read on demand
    LocalisedText kind;        // "Skin"
    std::string compensation;  // for what was owned already: how much was paid
    ItemImage compensationPicture;

    bool IsDuplicate() const { return !compensation.empty(); }
};

/// Lets a button say more of something; without words it is dark.
void SetTooltip(Button& info, const LocalisedText& description);

/// How a card tells that its reward was owned already. Times are seconds.
struct DuplicateAnimation {
    platform::ImageFlashAnimator::AnimationSettings flash;
    float alfaDuration = 0.3f;
    core::Ease alfaEase = core::Ease::InSine;
};

/// A card with what only rewards have.
class LootBoxItemView final : public platform::Component {
public:
    static constexpr platform::Vector2 Size{230, 300};

    void OnCreated() override { card.LeaveAbove(36); } // its kind stands there
    /// Shows a reward. What was paid for a duplicate isn't seen yet.
    void Show(const RewardContent& content);
    /// Lights up, the rarer the more.
    void Celebrate();
    bool IsDuplicate() const { return _isDuplicate; }
    /// The reward turns into what was paid.
    core::Routine AnimateDuplicate(DuplicateAnimation animation);

private:
    platform::Image& _halo =
        AddImage(*this, Placement::Fill(), platform::Sprite::Soft(Style::Corner, 24), platform::Color{0, 0, 0, 0});

public:
    platform::Card& card = AddItemCard(*this, Placement::Fill());

private:
    Text& _kind = AddText(card, {{0, 1}, {1, 1}, {0, 1}, {10, -8}, {-60, 24}}, "", {.size = 15, .shrinks = true},
                          Style::FaintTextColor); // beside the button that tells more
    Rectangle& _duplicate =
        AddImage(card, Placement::Fill(1), platform::Sprite::Round(Style::Corner), Style::Faded(Style::Panel, 0.68f))
            .Area();
    Stack& _paid = AddStack(_duplicate, Placement::Part({0, 0.5f}, {1, 0.5f}), Direction::Down, 8);
    Text& _owned =
        AddLabel(_paid, "Reward.Duplicate", {.size = Style::Small, .align = platform::Align::Middle, .wraps = true},
                 Style::FaintTextColor);
    platform::Image& _paidPicture = AddImage(_paid, Placement::Middle({0, 56}), platform::Sprite::Plain());
    Text& _paidAmount = AddLabel(_paid, "", TextOf(Style::Heading, platform::Align::Middle));
    platform::ImageFlashAnimator& _flash =
        AddImage(card, Placement::Fill(), platform::Sprite::Round(Style::Corner), platform::Color{0, 0, 0, 0})
            .Object()
            .Add<platform::ImageFlashAnimator>();
    meta::ERarity _rarity = meta::ERarity::Common;
    platform::Color _color;
    bool _isDuplicate = false;
};

LootBoxItemView& AddRewardCard(platform::Parent parent, const Placement& place);

/// A card for each reward. Those that are there already are filled anew, and hidden when there are too many.
std::vector<LootBoxItemView*> ShowRewards(platform::Parent row, std::span<const RewardContent> contents,
                                          platform::Vector2 size = LootBoxItemView::Size);

/// Fills cards with what the game gives.
class RewardItemViewBuilder final {
public:
    RewardItemViewBuilder(const RewardInfoHelper& info, const meta::ILootBoxModelDatabase& boxes)
        : _info(info), _boxes(boxes) {}

    RewardContent Build(meta::ERewardType type, const std::string& id, int32_t amount,
                        meta::ERarity rarity = meta::ERarity::None,
                        const std::optional<meta::CompensationModel>& compensation = {}) const;
    /// What one may see of a box before it is opened, the rarest first. Nothing twice.
    std::vector<RewardContent> BuildPreviewItems(meta::ELootBoxType box) const;
    /// What a box gave, from left to right.
    std::vector<RewardContent> BuildLootBoxItems(const meta::LootBoxRewards& rewards) const;

private:
    const RewardInfoHelper& _info;
    const meta::ILootBoxModelDatabase& _boxes;
};

} // namespace menu
