/*
 * Shows a weapon's upgrade level and price and carries out the upgrade. `Subscribe` places the
 * stand in the window and connects the button. `Refresh` then fills the window from the upgrade
 * controller, and runs again after each successful upgrade.
 */
#include "menu/arsenal/UpgradesWindow.h"

namespace menu {

using namespace platform;

Stack& WeaponUpgradesWindowView::AddSteps(Rectangle& below) {
    Stack& steps = AddWideRow(below, WeaponStandView::Half(false));
    steps.fillsAcross = false;
    return steps;
}

// Bars are created when first needed and then reused, with surplus ones hidden. Level 2 of 5 gives
// two bars in the accent colour and three in the track colour.
void WeaponUpgradesWindowView::ShowSteps(int32_t level, int32_t maxLevel) {
    constexpr float Height = 14;
    for (int32_t i = static_cast<int32_t>(_steps.size()); i < maxLevel; ++i) {
        _steps.push_back(&AddImage(steps, Placement::Middle({0, Height}), Sprite::Round(Height / 2)));
        _steps.back()->Area().growth = 1;
    }
    for (int32_t i = 0; i < std::ssize(_steps); ++i) {
        Image& step = *_steps[static_cast<size_t>(i)];
        step.Object().SetActive(i < maxLevel);
        step.tint = i < level ? Style::Accent : Style::Track;
    }
}

void WeaponUpgradesWindowPresenter::Subscribe() {
    Extends::Subscribe();
    // Must come before `Refresh`, which shows the weapon on the stand.
    _stand.Attach(view.shown);
    OnPress(view.upgrade.button, "upgrade", [this] { Upgrade(); });
    Refresh();
}

void WeaponUpgradesWindowPresenter::Unsubscribe() {
    Extends::Unsubscribe();
    // Players who have seen this window don't need the hints, even if they haven't upgraded anything.
    tools.Tour().SkipGroup(meta::EHangarTooltipGroup::UpgradeWeapon);
}

void WeaponUpgradesWindowPresenter::Refresh() {
    _stand.ShowUpgrade(_weapon);
    view.ShowSteps(_upgrades.GetUpgradeLevel(_weapon), _upgrades.GetMaxUpgradeLevel(_weapon));
    const std::optional<meta::UpgradePrice> price = _upgrades.GetUpgradePrice(_weapon);
    // Without a price there is no upgrade to offer, so the button disappears.
    view.upgrade.button.Object().SetActive(price.has_value());
    if (price) {
        view.upgrade.SetPrice(price->Amount, _inventory.GetAmount(price->Currency) >= price->Amount);
    }
}

void WeaponUpgradesWindowPresenter::Upgrade() {
    tools.Tour().SkipGroup(meta::EHangarTooltipGroup::UpgradeWeapon);
    // A refused upgrade leads to the shop and skips the sound and the refresh.
    if (!_upgrades.TryUpgrade(_weapon)) {
        return _purchases.OpenCoresShop();
    }
    _sounds.Play(shell::EUiAudioClipKind::EquipUpgrade);
    Refresh();
}

} // namespace menu
