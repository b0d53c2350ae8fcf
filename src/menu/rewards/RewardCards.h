#pragma once

#include "menu/Widgets.h"
#include "menu/rewards/RewardInfo.h"
#include "platform/ui/Animators.h"

#include <span>

// Cards for daily rewards, and for the rewards from loot boxes, levels and quests. A presenter creates their content,
// and a view shows it:
//     view.ShowCards(_cards.BuildLootBoxItems(rewards));

namespace menu {

/// The content of a reward's card.
struct RewardContent {
    platform::CardContent card;
    meta::ERarity rarity = meta::ERarity::Common;
    LocalisedText description; // shown on request
    LocalisedText kind;        // e.g. "Skin"
    std::string compensation;  // what the player gets instead of a reward that they already owned; otherwise empty
    ItemImage compensationPicture;

    bool IsDuplicate() const { return !compensation.empty(); }
};

/// Makes a button show a description. Hides the button if the description is empty.
void SetTooltip(Button& info, const LocalisedText& description);

/// The animation for a reward that the player already owned. Durations are in seconds.
struct DuplicateAnimation {
    platform::ImageFlashAnimator::AnimationSettings flash;
    float alfaDuration = 0.3f;
    core::Ease alfaEase = core::Ease::InSine;
};

/// A card with additional elements for rewards: the kind, a glow, and the compensation for duplicates.
class LootBoxItemView final : public platform::Component {
public:
    static constexpr platform::Vector2 Size{230, 300};

    void OnCreated() override { card.ReserveTop(36); } // leaves room for the reward's kind
    /// Shows a reward. For a duplicate, the compensation stays hidden until `AnimateDuplicate`.
    void Show(const RewardContent& content);
    /// Makes the card light up. The effect is stronger for rarer rewards, and absent for common ones.
    void Celebrate();
    bool IsDuplicate() const { return _isDuplicate; }
    /// Covers a duplicate reward with its compensation.
    core::Routine AnimateDuplicate(DuplicateAnimation animation);

private:
    platform::Image& _halo =
        AddImage(*this, Placement::Fill(), platform::Sprite::Soft(Style::Corner, 24), platform::Color{0, 0, 0, 0});

public:
    platform::Card& card = AddItemCard(*this, Placement::Fill());

private:
    Text& _kind = AddText(card, {{0, 1}, {1, 1}, {0, 1}, {0, -8}, {0, 24}}, "", {.size = 15, .shrinks = true},
                          Style::FaintTextColor);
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

LootBoxItemView& AddRewardCard(platform::Parent parent, const Placement& placement);

/// Shows one card for each reward, and returns these cards. Existing cards are reused, and surplus ones are hidden.
std::vector<LootBoxItemView*> ShowRewards(platform::Parent row, std::span<const RewardContent> contents,
                                          platform::Vector2 size = LootBoxItemView::Size);

/// Creates the content of reward cards.
class RewardItemViewBuilder final {
public:
    RewardItemViewBuilder(const RewardInfoHelper& info, const meta::ILootBoxModelDatabase& boxes)
        : _info(info), _boxes(boxes) {}

    RewardContent Build(meta::ERewardType type, const std::string& id, int32_t amount,
                        meta::ERarity rarity = meta::ERarity::None,
                        const std::optional<meta::CompensationModel>& compensation = {}) const;
    /// Returns the rewards in the preview of a loot box, the rarest first and without duplicates.
    std::vector<RewardContent> BuildPreviewItems(meta::ELootBoxType box) const;
    /// Returns the rewards from an opened loot box, from left to right.
    std::vector<RewardContent> BuildLootBoxItems(const meta::LootBoxRewards& rewards) const;

private:
    const RewardInfoHelper& _info;
    const meta::ILootBoxModelDatabase& _boxes;
};

} // namespace menu
