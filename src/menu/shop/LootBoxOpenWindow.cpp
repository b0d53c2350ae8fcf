/*
 * Takes the rewards out of a loot box and presents them with a chest, sounds and cards. The
 * rewards are taken before the window opens, so the animation only displays a stored result and
 * can be cut short at any time. Start prepares the view and runs Shine, PlaySounds and PlayCards
 * in parallel under the lifetime `opening`; their delays count from that common start. PlayCards
 * finishes by showing the buttons, and OpenMore repeats the cycle in the same window.
 */
#include "menu/shop/LootBoxOpenWindow.h"

namespace menu {

using namespace platform;
using core::Ease;
using core::Tween;
using shell::EUiAudioClipKind;

// Buys a box only if none can be opened, so keys are not spent while a box is available. The
// result is empty if the purchase fails or if opening yields no rewards.
static std::optional<OpenLootBoxResultModel> TakeRewards(meta::ILootBoxController& boxes, meta::ELootBoxType type) {
    if (!boxes.CanOpenLootBox(type) && !boxes.TryBuyLootBox(type)) {
        core::Logger::LogError("Logical error: can't buy lootBox {0}, but button is active", type);
        return {};
    }
    const auto rewards = boxes.OpenLootBox(type);
    return rewards ? std::optional(OpenLootBoxResultModel{type, *rewards}) : std::nullopt;
}

void OpenLootBox(shell::WindowsController& windows, meta::ILootBoxController& boxes, meta::ELootBoxType type) {
    if (const auto opened = TakeRewards(boxes, type)) {
        windows.Window<LootBoxOpenWindowPresenter, OpenLootBoxResultModel>().Open(*opened);
    }
}

constexpr float ChestZoom = 0.6f; // smaller values leave more space around the chest
constexpr float ChestBelow = 200; // UI units from the cards down to the chest

void LootBoxOpenWindowView::Begin(meta::ELootBoxType type, const Color& best, const std::array<Color, 3>& colors) {
    title.Object().SetActive(false);
    buttons.Object().SetActive(false);
    cards.Object().SetActive(false);
    halo.tint = Style::Faded(best, 0);
    flash.tint = Style::Faded(best, 0);
    stage.Object().Get<Rectangle>().isTouchable = false;
    stage.startYaw = 172;
    // ShowCards uses this pointer, so Begin has to run first in each opening.
    _chest = &LootBoxChestView::ShowOn(stage, type);
    stage.zoom = ChestZoom;
    _chest->SetConfettiState(type == meta::ELootBoxType::Gold); // makes the most valuable chest stand out
    _chest->Open(best, colors, times);
}

core::Routine LootBoxOpenWindowView::Shine(Color best) {
    co_await core::Seconds(times.HighLightDelay);
    co_await Tween(times.HighLightColorDuration, Ease::InSine,
                   [&](float part) { halo.tint = Style::Faded(best, 0.3f * part); });
    const float passed = times.HighLightDelay + times.HighLightColorDuration;
    // With the default times 0.4 + 0.7 = 1.1 seconds have passed, so this waits another 0.6 and
    // the flash meets the burst of the chest at 1.7. If the glow ends after the burst is due,
    // there is no further wait.
    co_await core::Seconds(std::max(times.OpenEffect3Delay - passed, 0.0f));
    co_await Tween(0.35f, Ease::OutQuad, [&](float part) {
        // The square makes the flash fade quickly: at half of the tween its opacity is 0.9 * 0.25
        // = 0.225. Meanwhile the halo jumps to 0.7 and returns to 0.3, where the first tween left
        // it.
        flash.tint = Style::Faded(Style::Lighter(best, 0.75f), 0.9f * (1 - part) * (1 - part));
        halo.tint = Style::Faded(best, 0.3f + 0.4f * (1 - part));
    });
}

void LootBoxOpenWindowView::ShowCards(std::span<const RewardContent> contents) {
    _chest->MakeRoom();
    cards.Object().SetActive(true);
    shown = ShowRewards(cards, contents);
    for (const LootBoxItemView* card : shown) {
        // The cards are transparent but active, so the layout still gives them the places that
        // ShowCard reads.
        card->Object().Get<Rectangle>().alpha = 0;
    }
    SetCardsSelectable(false); // otherwise Enter would press a card instead of the next button
}

// Has to run after the layout has placed the cards, because the start of the flight is derived
// from the final place of the card.
core::Routine LootBoxOpenWindowView::ShowCard(size_t index) {
    SceneObject& card = shown.at(index)->Object();
    Rectangle& area = card.Get<Rectangle>();
    // A card 200 units to the right of the middle starts with an offset of -200, so all cards come
    // from the same point above the chest's centre line.
    const float fromMiddle = area.Slot().Middle().x - cards.Object().Get<Rectangle>().LocalBox().Middle().x;
    co_await Tween(times.FlightDuration, Ease::Linear, [&](float part) {
        const float remaining = 1 - core::Eased(Ease::OutCubic, part);
        // OutBack passes 1, so the card grows slightly too large before it settles at its full
        // size.
        const float scale = std::lerp(0.15f, 1.0f, core::Eased(Ease::OutBack, part));
        // Converts the part of the flight into seconds, because fading has its own duration. By
        // default the card is opaque after 0.2 of the 0.42 seconds, and the upper bound keeps it
        // so for the rest.
        area.alpha = core::Eased(times.AlfaEase, std::min(part * times.FlightDuration / times.AlfaDuration, 1.0f));
        card.SetLocalPosition({-fromMiddle * remaining, -ChestBelow * remaining, 0});
        card.SetLocalScale({scale, scale, 1});
    });
    shown[index]->Celebrate();
}

void LootBoxOpenWindowView::SetCardsSelectable(bool canBeSelected) const {
    for (const LootBoxItemView* item : shown) {
        item->card.isSelectable = item->card.info.isSelectable = canBeSelected;
    }
}

void LootBoxOpenWindowView::End(const LootBoxOffer& another) {
    SetCardsSelectable(true);
    title.Object().SetActive(true);
    buttons.Object().SetActive(true);
    more.SelectLootBox(another);
    const bool hasMore = another.held > 0 || another.canBuy;
    // SelectLootBox shows this button if the player neither holds nor can afford another box. Here
    // it is hidden again, which leaves `next` alone in the middle.
    more.getKeys.Object().SetActive(false);
    more.openForKeys.button.isDefaultButton = false; // players who press Enter to continue don't want to pay
    next.isDefaultButton = another.held == 0;
    next.Area().placement.position.x = hasMore ? -186 : 0;
}

LootBoxOpenWindowPresenter::LootBoxOpenWindowPresenter(
    shell::CanvasProvider& canvas, shell::WindowsController& windows, Host& host, const meta::IInventory& inventory,
    meta::ILootBoxController& boxes, const meta::ILootBoxModelDatabase& models, const RewardItemViewBuilder& cards,
    shell::IUiSoundController& sounds, shell::IMusicController& music, reports::IAnalytics& analytics)
    : Extends(canvas),
      _windows(windows),
      _host(host),
      _inventory(inventory),
      _boxes(boxes),
      _models(models),
      _cards(cards),
      _sounds(sounds),
      _music(music),
      _analytics(analytics) {}

// Open has to store the rewards first, since Start reads them.
void LootBoxOpenWindowPresenter::Show() {
    _music.Fade(view.times.MusicVolume, view.times.MusicFadeDuration);
    Extends::Show();
    reports::SendUiScreenEvent(_analytics, "loot_box_open");
    Start();
}

void LootBoxOpenWindowPresenter::Hide() {
    // The routines end first, so that none of them adds a voice or moves a card during the cleanup
    // below.
    view.opening.End();
    for (const Voice voice : std::exchange(_voices, {})) {
        _host.AudioMixer().Stop(voice);
    }
    view.stage.HideCurrentObject();
    _music.FadeBack(view.times.MusicFadeDuration);
    Extends::Hide();
}

void LootBoxOpenWindowPresenter::Subscribe() {
    view.next.OnClick.Subscribe(subscribed, [this] { _windows.Back(); });
    // Both buttons share a handler because TakeRewards itself decides whether a box has to be
    // bought.
    view.more.open.OnClick.Subscribe(subscribed, [this] { OpenMore(); });
    view.more.openForKeys.button.OnClick.Subscribe(subscribed, [this] { OpenMore(); });
}

void LootBoxOpenWindowPresenter::Start() {
    view.opening.End();
    // Only forgets the voices of the previous opening, so those sounds may play to their end.
    _voices.clear();
    const std::vector<RewardContent> contents = _cards.BuildLootBoxItems(_opened.Rewards);
    // The first of equally rare rewards sets the colour. The list must hold at least three items,
    // since Begin gets one colour from each of the first three.
    const auto best = std::ranges::max_element(contents, {}, &RewardContent::rarity);
    view.Begin(_opened.LootBoxType, best->card.color,
               {contents[0].card.color, contents[1].card.color, contents[2].card.color});
    core::Scheduler& scheduler = _host.Scheduler();
    scheduler.Start(view.opening, view.Shine(best->card.color));
    scheduler.Start(view.opening, PlaySounds());
    scheduler.Start(view.opening, PlayCards());
}

core::Routine LootBoxOpenWindowPresenter::PlaySounds() {
    const LootBoxOpenAnimationSettings& times = view.times;
    co_await core::Seconds(times.Sound1Delay);
    Sound(EUiAudioClipKind::LootBoxOpen1);
    // Sound2Delay also counts from the start of the opening, so by default 0.9 seconds remain.
    co_await core::Seconds(times.Sound2Delay - times.Sound1Delay);
    Sound(EUiAudioClipKind::LootBoxOpen2);
}

core::Routine LootBoxOpenWindowPresenter::PlayCards() {
    co_await core::Seconds(view.times.LootBoxAnimationTime);
    // Builds the items again, because the list in Start was local and is gone by now.
    view.ShowCards(_cards.BuildLootBoxItems(_opened.Rewards));
    co_await core::NextFrame(); // gives the layout time to position the cards
    // The cards come one at a time. By default each takes 0.42 + 0.1 = 0.52 seconds, so they start
    // at about 2.3, 2.82 and 3.34 seconds.
    for (size_t i = 0; i < view.shown.size(); ++i) {
        Sound(EUiAudioClipKind::ShowCard);
        co_await view.ShowCard(i);
        co_await core::Seconds(view.times.CardIntervalDuration);
    }
    // Duplicates wait until all cards have landed, and their animations follow one another.
    for (LootBoxItemView* card : view.shown) {
        if (card->IsDuplicate()) {
            Sound(EUiAudioClipKind::DuplicateCard);
            co_await card->AnimateDuplicate(view.duplicate);
        }
    }
    // The offer is read only now, so it reflects the box and keys already spent on this opening.
    view.End(GetOffer(_inventory, _boxes, *_models.Get(_opened.LootBoxType)));
}

// Replaces the stored result before Start reads it. If no box could be taken, there is nothing to
// show and the window closes.
void LootBoxOpenWindowPresenter::OpenMore() {
    if (const auto opened = TakeRewards(_boxes, _opened.LootBoxType)) {
        _opened = *opened;
        Start();
    } else {
        _windows.Back();
    }
}

} // namespace menu
