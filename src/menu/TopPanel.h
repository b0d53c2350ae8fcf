#pragma once

#include "menu/Widgets.h"
#include "meta/levels/Levels.h"
#include "meta/rewards/Premium.h"
#include "meta/trade/Inventory.h"
#include "reports/Analytics.h"
#include "shell/resources/Icons.h"
#include "shell/settings/Settings.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsController.h"

namespace menu {

/// The visible elements of the top panel, as flags. The player's progress is always visible; its flag makes it
/// clickable.
enum class ETopPanelState {
    None = 0,
    BackButton = 1,
    SettingsButton = 2,
    ShopButton = 4,
    TitleWindow = 8,
    PlayerProgress = 16
};
constexpr ETopPanelState operator|(ETopPanelState a, ETopPanelState b) {
    return static_cast<ETopPanelState>(static_cast<int>(a) | static_cast<int>(b));
}
constexpr bool Has(ETopPanelState sum, ETopPanelState part) {
    return (static_cast<int>(sum) & static_cast<int>(part)) != 0;
}

/// Formats an amount of Cores: "9999", "10.0k", "1.0kk".
std::string CoresText(int32_t cores);

/// The top panel: the player's rank and name on the left, the window's title in the middle, premium time and Cores on
/// the right.
class TopPanelNeonView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    static constexpr float Height = 76;
    static constexpr float Below = Height + 24; // distance from the top of the screen to a window's content

    Rectangle& strip = AddStrip(panel);
    Stack& left = AddSide(strip, 0);
    Button& back =
        AsBackButton(AddButton(left, Placement::Middle({140, Style::ControlHeight}), "Windows/Back", "left"));
    /// The player's rank, name and EXP. Opens the rank window.
    Button& progress = AddTouchArea(left, Placement::Middle({292, Style::ControlHeight}));
    platform::Image& rankIcon = AddImage(progress, Placement::Left(40, 6, 4), platform::Sprite::Symbol("boot"));
    Text& rank = AddText(progress, Placement::Left(40, 0, 48), "", TextOf(Style::Heading));
    /// Opens the player's profile.
    Button& profile = AddTouchArea(progress, Placement::Inside(94, 0, 4, 18));
    Text& playerName = AddText(profile, Placement::Inside(0, 4, 0, 2), "", {.size = Style::Body, .shrinks = true});
    platform::Image& experience = AddBar(progress, {{0, 0}, {1, 0}, {0, 0}, {94, 8}, {-98, 7}}, Style::Accent);

    Text& title = AddText(strip, Placement::Middle({360, Height}), "", TextOf(Style::Heading, platform::Align::Middle));

    Stack& right = AddSide(strip, 1);
    Button& premium = AddTouchArea(right, Placement::Middle({150, Style::ControlHeight}));
    platform::Image& premiumIcon =
        AddImage(premium, Placement::At({1, 0.5f}, {30, 30}, {-4, 0}), platform::Sprite::Symbol("crown"));
    Text& premiumTime =
        AddText(premium, Placement::Inside(0, 0, 42, 0), "", TextOf(Style::Small, platform::Align::End));
    Text& cores = AddText(right, Placement::Middle({112, Style::ControlHeight}), "",
                          TextOf(Style::Heading, platform::Align::End));
    platform::Image& coresIcon =
        AddImage(right, Placement::Middle({30, 30}), platform::Sprite::Symbol("coins"), Style::Accent);
    Button& shop = AddButton(right, Placement::Middle({Style::ControlHeight, Style::ControlHeight}), "", "plus");
    Button& settings =
        AddButton(right, Placement::Middle({Style::ControlHeight, Style::ControlHeight}), "", "settings");

    void SetState(ETopPanelState state);

private:
    static Rectangle& AddStrip(Rectangle& panel);
    static Stack& AddSide(Rectangle& strip, float alignment);
};

/// The top panel shared by all full-screen windows of the menu. It is attached to the topmost window.
class TopPanelNeonPresenter final : public core::Extends<shell::APanelPresenter<TopPanelNeonView>> {
public:
    TopPanelNeonPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows,
                          const shell::ILocalPlayerProfileStorage& profile, meta::IPlayerLevelController& levels,
                          meta::IInventory& inventory, reports::IAnalytics& analytics,
                          const shell::IIconsDatabase& icons, meta::IPremiumAccountController& premium)
        : Extends(canvas),
          _windows(windows),
          _profile(profile),
          _levels(levels),
          _inventory(inventory),
          _analytics(analytics),
          _icons(icons),
          _premium(premium) {}

    core::Event<> OnBackClick; // raised before the window closes

    void Subscribe() override;

private:
    void Refresh();
    void ShowPremium();
    void OnPress(platform::Button& button, const char* name, std::function<void()> then);

    shell::WindowsController& _windows;
    const shell::ILocalPlayerProfileStorage& _profile;
    meta::IPlayerLevelController& _levels;
    meta::IInventory& _inventory;
    reports::IAnalytics& _analytics;
    const shell::IIconsDatabase& _icons;
    meta::IPremiumAccountController& _premium;
};

} // namespace menu
