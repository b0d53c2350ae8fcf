/*
 * Lays out the bar at the top of the menu, shows or hides its elements by flags, and connects its
 * buttons to windows. The presenter's Subscribe registers the handlers and does the first refresh,
 * so the panel has no player data before it runs. Afterwards, a change of currency, EXP or premium
 * days calls Refresh, which reads the models again instead of taking values from the event. A
 * press is reported to analytics first and then carried out.
 */
#include "menu/TopPanel.h"

#include "core/text/Format.h"
#include "menu/results/PlayerProfileWindow.h"
#include "menu/results/RankWindow.h"
#include "menu/settings/SettingsWindow.h"
#include "menu/shop/BankWindow.h"
#include "shell/resources/IconsDatabaseExtensions.h"

namespace menu {

using namespace platform;

std::string CoresText(int32_t cores) {
    constexpr int32_t Thousand = 1000;
    constexpr int32_t Million = Thousand * Thousand;
    // Small amounts stay exact, and larger ones keep one decimal: 12345 becomes "12.3k" and
    // 2500000 becomes "2.5kk".
    return cores < 10 * Thousand ? std::to_string(cores)
           : cores < Million     ? core::Localized(core::Format("{0:F1}k", static_cast<float>(cores) / Thousand))
                                 : core::Localized(core::Format("{0:F1}kk", static_cast<float>(cores) / Million));
}

// Runs while the view's fields are still being initialised, so it is static and gets the panel as
// an argument. The fields declared after `strip` are built inside the rectangle it returns, so
// their order matters.
Rectangle& TopPanelNeonView::AddStrip(Rectangle& panel) {
    Rectangle& strip = AddImage(panel, Placement::Top(Height), Sprite::Plain(), Style::Panel).Area();
    strip.isTouchable = true;
    AddImage(strip, Placement::Bottom(1), Sprite::Plain(), Style::Edge);
    return strip;
}

Stack& TopPanelNeonView::AddSide(Rectangle& strip, float alignment) {
    constexpr float Margin = 24;
    // The offset changes sign with the side: alignment 0 gives 24 and alignment 1 gives 24 - 48 =
    // -24, so both stacks keep the same distance from their edge.
    Stack& side = AddStack(
        strip, Placement::At({alignment, 0.5f}, {0, Style::ControlHeight}, {Margin - 2 * Margin * alignment, 0}),
        Direction::Right);
    side.fillsAcross = false;
    return side;
}

void TopPanelNeonView::SetState(ETopPanelState state) {
    back.Object().SetActive(Has(state, ETopPanelState::BackButton));
    settings.Object().SetActive(Has(state, ETopPanelState::SettingsButton));
    shop.Object().SetActive(Has(state, ETopPanelState::ShopButton));
    title.Object().SetActive(Has(state, ETopPanelState::TitleWindow));
    progress.Area().isTouchable = Has(state, ETopPanelState::PlayerProgress);
    // The profile button lies inside the progress area and must follow the same flag, or the name
    // would still react while the area around it does not.
    profile.Area().isTouchable = progress.Area().isTouchable;
}

void TopPanelNeonPresenter::Subscribe() {
    OnPress(view->back, "back", [this] {
        OnBackClick();
        _windows.Back();
    });
    OnPress(view->settings, "settings", _windows.Window<SettingsWindowPresenter>().OpenDeferred());
    OnPress(view->progress, "progress", _windows.Window<RankWindowPresenter>().OpenDeferred());
    OnPress(view->profile, "player_profile", _windows.Window<PlayerProfilePresenter>().OpenDeferred());
    const auto bank = _windows.Window<BankShopWindowPresenter, MessageShowTab>();
    OnPress(view->shop, "shop", bank.OpenDeferred({meta::EProductShelf::Currency}));
    OnPress(view->premium, "premium", bank.OpenDeferred({meta::EProductShelf::Premium}));
    const auto refresh = [this] { Refresh(); };
    _inventory.OnCurrencyChange.Subscribe(subscribed, refresh);
    _levels.OnExpAdded.Subscribe(subscribed, refresh);
    _premium.OnDaysAdded.Subscribe(subscribed, refresh);
    // The events only report later changes, so the first values are filled in here.
    Refresh();
}

// The handler keeps `name` as a pointer, so the text must live as long as the subscription. The
// callers pass string literals.
void TopPanelNeonPresenter::OnPress(Button& button, const char* name, std::function<void()> then) {
    button.isSelectedLast = true; // keyboard selection should start in the window, not in this panel
    button.OnClick.Subscribe(subscribed, [this, name, then = std::move(then)] {
        reports::SendUiButtonEvent(_analytics, "top_panel", name);
        then();
    });
}

void TopPanelNeonPresenter::Refresh() {
    view->playerName.Set(Plain(_profile.PlayerNickname()));
    view->rank.Set(Plain(_levels.Level()));
    view->rankIcon.sprite = shell::IconsDatabaseExtensions::GetRankIcon(_icons, _levels.Model().RankName);
    view->experience.fill.amount = _levels.PartOfLevel();
    view->cores.Set(Plain(CoresText(_inventory.GetAmount(meta::ECurrencyType::Cores))));
    ShowPremium();
}

// The remaining time decides the units. Casts drop fractions, so 50 h 40 min is shown as 2 days
// and 2 hours, and 5 h 20 min as 5 hours and 20 minutes.
void TopPanelNeonPresenter::ShowPremium() {
    using namespace std::chrono;
    const bool isActive = _premium.IsActive();
    const auto left = _premium.TimeRemains();
    const auto wholeDays = duration_cast<days>(left);
    const auto wholeHours = duration_cast<hours>(left);
    // Without active premium the text is still set below but stays hidden, and the crown turns
    // faint.
    view->premiumTime.Object().SetActive(isActive);
    if (wholeDays.count() >= 1) {
        view->premiumTime.Set(
            {"Windows/Premium.Days", {{"days", wholeDays.count()}, {"hours", (wholeHours - wholeDays).count()}}});
    } else {
        view->premiumTime.Set(
            {"Windows/Premium.Hours",
             {{"hours", wholeHours.count()}, {"minutes", duration_cast<minutes>(left - wholeHours).count()}}});
    }
    const Color color = isActive ? Style::Premium : Style::Accent;
    view->premiumIcon.tint = isActive ? Style::Premium : Style::FaintTextColor;
    view->experience.tint = color;
    view->rank.color = color;
}

} // namespace menu
