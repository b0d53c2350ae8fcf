#pragma once

#include "menu/rewards/RewardCards.h"
#include "menu/shop/LootBoxButtons.h"
#include "menu/shop/LootBoxChest.h"
#include "platform/host/Host.h"
#include "reports/Analytics.h"
#include "shell/audio/Sounds.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsController.h"

namespace menu {

/// An opened loot box. The player already owns its rewards.
struct OpenLootBoxResultModel {
    meta::ELootBoxType LootBoxType = meta::ELootBoxType::Bronze;
    meta::LootBoxRewards Rewards;
};

/// Opens one of the player's loot boxes and shows its rewards. If the player has none of this type, buys one with keys
/// first. Logs an error if the player can't afford it.
void OpenLootBox(shell::WindowsController& windows, meta::ILootBoxController& boxes, meta::ELootBoxType type);

class LootBoxOpenWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    LootBoxOpenAnimationSettings times;
    DuplicateAnimation duplicate;

    platform::Image& background = platform::AddBackdrop(
        window, {platform::Color{0.03f, 0.04f, 0.07f, 1}, platform::Color{0.01f, 0.01f, 0.02f, 1}});
    platform::Image& halo = AddImage(window, Placement::Middle({640, 420}), platform::Sprite::Soft(210, 200));
    platform::Stage& stage = platform::AddStage(window, {{0.5f, 0}, {0.5f, 1}, {0.5f, 0.5f}, {}, {960, 0}});
    platform::Image& flash = AddImage(window, Placement::Fill(), platform::Sprite::Plain());
    Text& title = AddText(window, Placement::Top(60, 0, 46), "Windows/LootBoxes.Opened",
                          TextOf(Style::Title, platform::Align::Middle));
    Stack& cards = AddStack(window, Placement::Middle({0, LootBoxItemView::Size.y}, {0, 26}), Direction::Right, 34);
    Rectangle& buttons = AddRectangle(window, "Buttons", Placement::Bottom(64, 0, 40));
    Button& next =
        AsBackButton(AddButton(buttons, Placement::Middle({260, 64}, {-178, 0}), "Windows/LootBoxes.Continue"));
    LootBoxButtonsView more{buttons, Placement::Middle({340, 64}, {138, 0})};

    /// Hides everything except the chest, and starts its animation.
    void Begin(meta::ELootBoxType type, const platform::Color& best, const std::array<platform::Color, 3>& colors);
    core::Routine Shine(platform::Color best);
    void ShowCards(std::span<const RewardContent> contents);
    /// Moves a card out of the chest to its place.
    core::Routine ShowCard(size_t card);
    /// Shows the title and the buttons. Called when the animation has ended.
    void End(const LootBoxOffer& another);

    std::vector<LootBoxItemView*> shown;
    core::Lifetime opening; // lifetime of the animation, which continues while a pop-up covers the window

private:
    void SetCardsSelectable(bool canBeSelected) const;

    LootBoxChestView* _chest = nullptr; // shown on `stage`
};

class LootBoxOpenWindowPresenter final
    : public core::Extends<shell::AWindowPresenter<LootBoxOpenWindowView>, shell::IOpen<OpenLootBoxResultModel>> {
public:
    LootBoxOpenWindowPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows, platform::Host& host,
                               const meta::IInventory& inventory, meta::ILootBoxController& boxes,
                               const meta::ILootBoxModelDatabase& models, const RewardItemViewBuilder& cards,
                               shell::IUiSoundController& sounds, shell::IMusicController& music,
                               reports::IAnalytics& analytics);

    void Open(const OpenLootBoxResultModel& opened) override { _opened = opened; }
    void Show() override;
    void Hide() override;
    void Subscribe() override;

private:
    void Start();
    core::Routine PlaySounds();
    core::Routine PlayCards();
    void Sound(shell::EUiAudioClipKind kind) { _voices.push_back(_sounds.Play(kind)); }
    void OpenMore();

    shell::WindowsController& _windows;
    platform::Host& _host;
    const meta::IInventory& _inventory;
    meta::ILootBoxController& _boxes;
    const meta::ILootBoxModelDatabase& _models;
    const RewardItemViewBuilder& _cards;
    shell::IUiSoundController& _sounds;
    shell::IMusicController& _music;
    reports::IAnalytics& _analytics;
    OpenLootBoxResultModel _opened;
    std::vector<platform::Voice> _voices;
};

} // namespace menu
