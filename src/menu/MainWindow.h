/*
 * Declares the main window's view, which creates its widgets in member initialisers, and the
 * presenter that gives them behaviour. The initialisers run in the order of declaration, so each
 * parent, such as a stack, has to be declared before the members that are added to it. The
 * presenter reaches the widgets through the view's public references and keeps its services as
 * references too.
 */
#pragma once

#include "menu/BattleCorner.h"
#include "menu/FullWindow.h"
#include "menu/Showroom.h"
#include "menu/modes/NewContent.h"
#include "menu/online/MatchLauncher.h"
#include "menu/quests/QuestPanel.h"
#include "menu/rewards/DailyRewardWindow.h"
#include "menu/tour/TutorialOffer.h"
#include "meta/rewards/LootBoxes.h"
#include "platform/host/Host.h"
#include "shell/connection/ConnectionSettings.h"
#include "storage/StoredSettings.h"

namespace menu {

/// The main window: the player's soldier in the middle, surrounded by buttons for the other windows.
class MainWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    platform::Image& premiumGlow = AddPremiumGlow(window);
    platform::DragHandlerComponent& dragArea = AddDragArea(window);

    /// The buttons on the left. Each is hidden until `SetAction` sets its action.
    Stack& menuButtons =
        AddStack(window, Placement::At({0, 1}, {MenuButtonWidth, 0}, {Margin, -Below}), Direction::Down);
    // These share one stack and are added to it in this order, so reordering the members reorders
    // the buttons.
    Button& loadout = AddMenuButton(menuButtons, "Windows/Main.Loadout", "backpack");
    Button& lootBoxes = AddMenuButton(menuButtons, "Windows/Main.LootBoxes", "chest");
    Button& shop = AddMenuButton(menuButtons, "Windows/Main.Shop", "shop");
    Button& dailyReward = AddMenuButton(menuButtons, "Windows/Main.DailyReward", "calendar");
    // Has to come after `lootBoxes`, the button it is attached to.
    platform::Image& lootBoxCounter = AddCounter(lootBoxes);

    /// The area for the quest panel on the right.
    Rectangle& quests =
        AddRectangle(window, "Quests",
                     {{1, 0},
                      {1, 1},
                      {1, 1},
                      {-Margin, -Below},
                      {BattleCornerView::Width, -Below - BattleCornerView::Height - Margin - Style::Gap}});
    // The quest area above ends short of the window's bottom by this view's `Height` plus `Margin`
    // and `Style::Gap`. A change to that height resizes the quest area as well.
    BattleCornerView battle{window};

    // A row that starts 24 from the left and bottom edges and grows to the right.
    Stack& links =
        AddStack(window, Placement::At({0, 0}, {0, Style::ControlHeight}, {Margin, Margin}), Direction::Right);
    Button& quit = AsBackButton(AddLink(links, "exit"));
    // This link and `chat` are hidden by `SetPage` when their address is empty.
    Button& socialPage = AddLink(links, "people");
    Button& chat = AddLink(links, "chat");

    void RefreshLootBoxBtn(int32_t lootBoxAmount);

private:
    // The initialisers above can use these constants although they are declared later, because
    // default member initialisers see the whole class.
    static constexpr float Margin = 24;
    static constexpr float Below = TopPanelNeonView::Below;
    static constexpr float MenuButtonWidth = 250;

    // These helpers run while the view is still being constructed. Being static, they can't touch
    // members that aren't initialised yet.
    static Button& AddMenuButton(Stack& menuButtons, const LocalisedText& caption, std::string_view icon);
    static platform::Image& AddCounter(Button& button);
    static Button& AddLink(Stack& links, std::string_view icon);
};

class MainWindowPresenter final : public core::Extends<ANeonWindowPresenter<MainWindowView>> {
public:
    MainWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools, platform::Host& host,
                        MatchLauncher& matches, game::IGameModeSettingsStorage& choice, meta::IInventory& inventory,
                        const meta::ILootBoxController& lootBoxes, const meta::IPremiumAccountController& premium,
                        const shell::SocialSettings& pages, IPlayerSkinBoxProvider& soldier,
                        QuestPanelPresenter& quests, NewContentPopUpDisplayController& newContent,
                        DailyRewardViewAdapter& dailyReward, const TutorialOffer& tutorial,
                        const storage::StoredSettings& store);

    void Subscribe() override;
    // The quest panel is subscribed separately in `Subscribe`, so it has to be stopped here as
    // well.
    void Unsubscribe() override;

private:
    /// Shows one of the window's buttons and sets its action.
    void SetAction(Button& button, const char* name, std::function<void()> action);
    // `address` is kept by reference, so it must live as long as the subscription.
    void SetPage(Button& link, const char* name, const std::string& address);
    // Also writes to the stored choice when the selected mode can't be played.
    void ShowMode();
    void AskToQuit();

    // All of these are references, so the services must outlive the presenter.
    platform::Host& _host;
    MatchLauncher& _matches;
    game::IGameModeSettingsStorage& _choice;
    meta::IInventory& _inventory;
    const meta::ILootBoxController& _lootBoxes;
    const meta::IPremiumAccountController& _premium;
    const shell::SocialSettings& _pages;
    IPlayerSkinBoxProvider& _soldier;
    QuestPanelPresenter& _quests;
    NewContentPopUpDisplayController& _newContent;
    DailyRewardViewAdapter& _dailyReward;
    const TutorialOffer& _tutorial;
    const storage::StoredSettings& _store;
};

} // namespace menu
