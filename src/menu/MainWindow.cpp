/*
 * Builds the widgets of the main window and connects them to the services behind them. The view's
 * helpers create the buttons, the counter and the links while the view is constructed. The
 * presenter's `Subscribe` then fills in the current state, gives the buttons their actions and
 * starts the quest panel, and `Unsubscribe` stops that panel again. Handlers are tied to
 * `subscribed`, and most presses go through `OnPress`, which reports them to analytics before
 * acting.
 */
#include "menu/MainWindow.h"

#include "match/GameModeHelper.h"
#include "menu/MessagePopUp.h"
#include "menu/loadout/LoadoutWindow.h"
#include "menu/modes/GameModeWindow.h"
#include "menu/shop/BankWindow.h"
#include "menu/shop/LootBoxShopWindow.h"
#include "platform/host/WebPage.h"
#include "platform/ui/Animators.h"

namespace menu {

using namespace platform;

// The button starts inactive and only `SetAction` shows it, so a button without an action stays
// out of sight. The caption is inset by 68: 16 before the icon, 36 for the icon and 16 after it. A
// change to the icon's size has to change the inset too.
Button& MainWindowView::AddMenuButton(Stack& menuButtons, const LocalisedText& caption, std::string_view icon) {
    constexpr float Height = 64;
    Button& button = AddTouchArea(menuButtons, Placement::Middle({0, Height}));
    button.Object().SetName(caption.Key());
    button.Object().Add<Plate>(Style::Panel, Style::Edge, Style::ShadowReach);
    AddImage(button, Placement::At({0, 0.5f}, {36, 36}, {16, 0}), Sprite::Symbol(icon), Style::Accent);
    AddText(button, Placement::Inside(68, 0, 12, 0), caption,
            {.font = &Font::Bold(), .size = Style::Body, .shrinks = true});
    button.Object().SetActive(false);
    return button;
}

// The badge is centred 14 to the left of the button's top right corner and 6 below it. At 44 by 28
// it therefore sticks out by 8 on both sides of that corner: 22 - 14 to the right and 14 - 6
// upwards.
Image& MainWindowView::AddCounter(Button& button) {
    constexpr float Height = 28;
    Image& counter = AddImage(button, {{1, 1}, {1, 1}, {0.5f, 0.5f}, {-14, -6}, {44, Height}},
                              Sprite::Round(Height / 2), Style::Bad);
    AddText(counter, Placement::Fill(), "", {.font = &Font::Bold(), .size = Style::Small, .align = Align::Middle});
    BlinkingImageAnimator& blinking = counter.Object().Add<BlinkingImageAnimator>();
    blinking.startColor = Style::Bad;
    blinking.endColor = Style::Lighter(Style::Bad, -0.3f); // dark enough to keep the number readable
    return counter;
}

Button& MainWindowView::AddLink(Stack& links, std::string_view icon) {
    return AddButton(links, Placement::Middle({Style::ControlHeight, Style::ControlHeight}), "", icon);
}

// Zero hides the counter. Up to 99 the number is shown as it is, and from 100 on it becomes "99+",
// which keeps the text to three characters.
void MainWindowView::RefreshLootBoxBtn(int32_t lootBoxAmount) {
    constexpr int32_t MaxShown = 99;
    lootBoxCounter.Object().SetActive(lootBoxAmount > 0);
    // Finds the text that `AddCounter` put under the badge. The result is used without a check, so
    // the badge must keep that child.
    lootBoxCounter.Object().FindInChildren<Text>()->Set(
        Plain(lootBoxAmount > MaxShown ? std::to_string(MaxShown) + "+" : std::to_string(lootBoxAmount)));
}

MainWindowPresenter::MainWindowPresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                                         Host& host, MatchLauncher& matches, game::IGameModeSettingsStorage& choice,
                                         meta::IInventory& inventory, const meta::ILootBoxController& lootBoxes,
                                         const meta::IPremiumAccountController& premium,
                                         const shell::SocialSettings& pages, IPlayerSkinBoxProvider& soldier,
                                         QuestPanelPresenter& quests, NewContentPopUpDisplayController& newContent,
                                         DailyRewardViewAdapter& dailyReward, const TutorialOffer& tutorial,
                                         const storage::StoredSettings& store)
    : Extends(canvas, top, tools,
              {.name = "main",
               .top = ETopPanelState::SettingsButton | ETopPanelState::ShopButton | ETopPanelState::PlayerProgress}),
      _host(host),
      _matches(matches),
      _choice(choice),
      _inventory(inventory),
      _lootBoxes(lootBoxes),
      _premium(premium),
      _pages(pages),
      _soldier(soldier),
      _quests(quests),
      _newContent(newContent),
      _dailyReward(dailyReward),
      _tutorial(tutorial),
      _store(store) {
    // The drag area is linked to the soldier once, here, and not again on each `Subscribe`.
    view.dragArea.Init(soldier.DragTarget());
}

// The base call comes first because it attaches and sets up the top panel. The quest panel has a
// subscription of its own, so it is attached to its area before it is subscribed.
void MainWindowPresenter::Subscribe() {
    Extends::Subscribe();
    _soldier.SetCurrentSkinAndWeapon();
    _soldier.SetFarMode();
    view.premiumGlow.Object().SetActive(_premium.IsActive());
    const auto countLootBoxes = [this] { view.RefreshLootBoxBtn(_lootBoxes.GetTotalLootBoxesAmount()); };
    _inventory.OnCurrencyChange.Subscribe(subscribed, countLootBoxes);
    // The event only covers later changes, so the first count is fetched directly.
    countLootBoxes();
    ShowMode();
    _quests.Attach(view.quests);
    _quests.Subscribe();

    // Buttons and the windows they open
    SetAction(view.loadout, "loadout", tools.Windows().Window<LoadoutWindowPresenter>().OpenDeferred());
    SetAction(view.lootBoxes, "loot_box", [this] {
        tools.Statistics().ClearGlobalEntry("LootBox.OpenInARowCounter");
        tools.Windows().Window<LootBoxShopWindowPresenter>().Open();
    });
    // `OpenDeferred` returns the action to run on a press, with the message already bound, so the
    // shop opens on its offers.
    SetAction(
        view.shop, "shop",
        tools.Windows().Window<BankShopWindowPresenter, MessageShowTab>().OpenDeferred({meta::EProductShelf::Offers}));
    SetAction(view.dailyReward, "daily_reward", [this] { _dailyReward.Open(); });
    // Must follow `SetAction`, which makes the button visible. A player with no rounds doesn't see
    // it, and one round is enough to show it.
    view.dailyReward.Object().SetActive(storage::GetPlayerRounds(tools.Statistics()) > 0);
    OnPress(view.battle.mode, "game_mode", tools.Windows().Window<GameModeNeonWindowPresenter>().OpenDeferred());
    // When `Enter` returns true, the window stops taking pointer input, so a second press can't
    // call it again. When it returns false, the window stays usable.
    OnPress(view.battle.play, "battle", [this] { view.window.receivesPointers = !_matches.Enter(); });
    SetPage(view.socialPage, "facebook", _pages.FacebookLink);
    SetPage(view.chat, "discord", _pages.DiscordLink);
    // Subscribed directly and not through `OnPress`, so this press sends no button event.
    view.quit.OnClick.Subscribe(subscribed, [this] { AskToQuit(); });
    INotificationSystem& notifications = tools.NotificationSystem();
    notifications.Notify(view.battle.play, Badges::MainMenuBattleButton);
    notifications.Notify(view.loadout, Badges::LoadoutButton);
    notifications.Notify(view.shop, Badges::ShopButton);
    // News and rewards wait if a search for a match is about to start, or the tutorial is about to be offered.
    if (!_matches.IsDue() && !_tutorial.IsDue()) {
        _newContent.StartDisplay(view.window);
        _dailyReward.Init();
    }
}

void MainWindowPresenter::Unsubscribe() {
    Extends::Unsubscribe();
    _quests.Unsubscribe();
}

void MainWindowPresenter::SetAction(Button& button, const char* name, std::function<void()> action) {
    button.Object().SetActive(true);
    OnPress(button, name, std::move(action));
}

// The handler keeps a reference to `address` and reads it when the link is pressed. The string
// must therefore outlive the subscription, as the fields of `_pages` do; a temporary would dangle.
// Whether the link is visible is decided only here, so an empty address hides it until the next
// `Subscribe`.
void MainWindowPresenter::SetPage(Button& link, const char* name, const std::string& address) {
    link.Object().SetActive(!address.empty());
    OnPress(link, name, [&address] { OpenWebPage(address); });
}

// A mode that can't be played is replaced in the storage before the battle corner is drawn. The
// fallback is the first offered mode, so the list of offered modes must not be empty.
void MainWindowPresenter::ShowMode() {
    // The stored mode may come from another version of the game.
    if (!match::GameModeHelper::CanBePlayed(_choice.SelectedGameMode())) {
        const match::PlayableMode& usual = match::GameModeHelper::GetOfferedModes().front();
        _choice.SetGameMode(usual.Mode, usual.SubMode, 0);
    }
    view.battle.ShowMode(_matches.Choice(), tools.Pictures());
}

// The message depends on the state of the store. Losing data is checked first, so that warning
// wins even when a save file exists. `IsDestructive` makes the pop-up show its danger button and
// turns the cancel button into the default one.
void MainWindowPresenter::AskToQuit() {
    tools.Windows().Window<IMessagePopUpWindowPresenter, MessageRequest>().Open(
        {.Caption = "Windows/Quit",
         .Message = _store.IsLosingData() ? "Windows/Unsaved.Message"
                    : _store.HasFile()    ? "Windows/Quit.Message"
                                       // Without a save file, the usual message about saved progress would be wrong.
                                       : "",
         .CancelLabel = "Windows/Quit.Stay",
         .ActionLabel = "Windows/Quit.Leave",
         .IsDestructive = true,
         .Callback = [this](EMessageBoxRequestState answer) {
             // A refusal needs no code, because the pop-up closes itself before it calls back.
             if (answer == EMessageBoxRequestState::Accepted) {
                 _host.Quit();
             }
         }});
}

} // namespace menu
