/*
 * These tests cover how quests are shown, claimed and replaced, in the panel of the main window
 * and in the quest window. QuestMenu changes the quest controller and the inventory directly,
 * which both views then present. A quest finished this way appears in the panel after OpenWindow
 * and GoBack, so most tests begin with these three steps. Payment is checked through the
 * inventory, often after a set time, because the panel pays only once its animation has got far
 * enough. The last test runs a match without the menu and checks the announcement of a completed
 * quest.
 */
#include "app/menu/MenuGame.h"
#include "battle/announcements/Announcements.h"
#include "inventory/ItemsConst.h"
#include "menu/quests/QuestPanel.h"
#include "menu/quests/QuestWindow.h"
#include "menu/rewards/RewardWindow.h"
#include "meta/quests/QuestTracker.h"

namespace app {

using namespace menu;

namespace {

// The references are bound after the base has brought up the menu. They stay usable while windows
// open and close, but not after the menu is left.
struct QuestMenu : MenuGame {
    meta::QuestEntityController& quests = Get<meta::QuestEntityController>();
    QuestPanelView& panel = *Get<QuestPanelPresenter>().view;
    meta::IInventory& inventory = Get<meta::IInventory>();

    // Adds the whole goal to whatever progress there is, so the quest is complete in any case. The
    // index is a position in All(), which shifts when quests are removed, and at() rejects a wrong
    // one.
    meta::QuestEntity& Finish(size_t index) {
        meta::QuestEntity& quest = *quests.All().at(index);
        quest.IncrementProgress(quest.QuestModel.Goal);
        return quest;
    }
    /// Opens the quest window. Call GoBack afterwards to return to the main window, which then shows the current state.
    QuestWindowView& OpenWindow() {
        // Calls the handlers of the button directly, so it works wherever the pointer or the
        // gamepad selection is. The returned view remains the same object when the window is
        // closed and opened again.
        panel.open.OnClick();
        Play(0.5);
        return View<QuestWindowPresenter>();
    }
    void GoBack() {
        // Closes only the window on top. From a reward shown above the quest window, two calls are
        // needed to reach the main window.
        Get<shell::WindowsController>().Back();
        Play(0.5);
    }
    // Ends the rookie quests, both the current ones and the chain as a whole. The tests that call
    // this then work with quests that can be replaced for a price.
    void BecomeExperienced() {
        quests.RemoveQuestEntities(meta::EQuestGiverKind::Rookie);
        quests.SetRookieQuestsCompleted(true);
    }
    // Bronze loot boxes are what the first rookie quest pays, so this count tells how often it was
    // paid.
    int32_t Boxes() { return inventory.GetAmount(meta::ECurrencyType::BronzeLootBox); }
};

} // namespace

TEST(QuestPanel, PaysOnceHoweverOftenTheButtonIsPressed) {
    QuestMenu menu;
    EXPECT_FALSE(menu.panel.rookie.claim.Object().IsActive());
    menu.Finish(0);
    menu.OpenWindow();
    menu.GoBack();
    // Both presses come in the same frame, before the card has begun to move.
    menu.panel.rookie.claim.OnClick();
    menu.panel.rookie.claim.OnClick();
    EXPECT_EQ(menu.Boxes(), 0) << "the reward is paid only after the card has slid away";
    menu.Play(0.7);
    menu.panel.rookie.claim.OnClick(); // while the next quest slides in
    menu.Play(1);
    EXPECT_EQ(menu.Boxes(), 1);
    // The finished quest has made way for the second of the chain, whose index is 1 because the
    // chain counts from 0.
    EXPECT_EQ(menu.quests.All().at(0)->Index, 1);
    // Unlike OnClick, a tap goes through the input of the host, so it would fail if presses were
    // still blocked after the animation.
    menu.Tap(menu.panel.open);
    EXPECT_TRUE(menu.IsOnTop<QuestWindowPresenter>()) << "the screen accepts presses again";
}

TEST(QuestPanel, ShowsOnlyTheNewPartsOfARewardWithAWeaponAndASkin) {
    // Each case says what the player already owns and how many cards the reward then needs. With
    // neither item there are two cards, with one of them only the other is shown, and with both a
    // single card shows Cores instead.
    const inventory::AttachmentId paint("Strip.Skin.Ember");
    const struct {
        bool hasWeapon;
        bool hasPaint;
        std::ptrdiff_t cards;
    } cases[] = {{false, false, 2}, {true, false, 1}, {false, true, 1}, {true, true, 1}};
    for (const auto& c : cases) {
        // A new game for each case, so that items from one case aren't owned in the next.
        QuestMenu menu;
        auto& weapons = menu.Get<meta::IPlayerWeaponsController>();
        if (c.hasWeapon) {
            weapons.AddWeapon(inventory::ItemsConst::Strip);
        }
        if (c.hasPaint) {
            weapons.AddAttachment(paint);
        }
        const bool isNothingNew = c.hasWeapon && c.hasPaint;
        // Puts the last quest of the rookie chain in place of the current one, since its reward is
        // a weapon with a skin. Its index has to match its place: in a chain of 10 quests it is 9.
        menu.quests.RemoveQuestEntities(meta::EQuestGiverKind::Rookie);
        const auto& chain = menu.Get<meta::QuestsDatabase>().RookieQuests();
        menu.quests.AddQuestEntity(
            std::make_shared<meta::QuestEntity>(*chain.back(), static_cast<int32_t>(chain.size()) - 1));
        menu.Finish(0);
        menu.OpenWindow();
        menu.GoBack();
        // Counted just before the claim, so that the difference below is what this reward paid.
        const int32_t cores = menu.inventory.GetAmount(meta::ECurrencyType::Cores);
        menu.Tap(menu.panel.rookie.claim);
        menu.Play(1.2);
        const auto& shown = menu.Get<NewContentUnlockedPanelPresenter>();
        ASSERT_TRUE(shown.IsOpened());
        std::string words;
        for (const platform::Text* text : shown.view->cards.front()->Object().FindAllInChildren<platform::Text>()) {
            // The space keeps neighbouring texts from running together into a false match.
            words += text->Get() + " ";
        }
        EXPECT_NE(words.find("Strip"), std::string::npos) << words;
        // The view keeps cards that it doesn't need and hides them, so only active ones count.
        EXPECT_EQ(std::ranges::count_if(shown.view->cards, [](const auto* card) { return card->Object().IsActive(); }),
                  c.cards);
        const int32_t paid = menu.inventory.GetAmount(meta::ECurrencyType::Cores) - cores;
        EXPECT_EQ(paid > 0, isNothingNew);
        // When something is new, nothing is paid and the search is for "+0", which must not
        // appear. When nothing is new, the card must name the exact amount.
        EXPECT_EQ(words.find(core::Format("+{0}", paid)) != std::string::npos, isNothingNew) << words;
        menu.Tap(shown.view->close);
        EXPECT_FALSE(shown.IsOpened());
        EXPECT_TRUE(weapons.HasWeapon(inventory::ItemsConst::Strip) && weapons.HasAttachment(paint));
    }
}

TEST(QuestWindow, ShowsASkinRewardEvenAfterADoubleClick) {
    QuestMenu menu;
    const auto& chain = menu.Get<meta::QuestsDatabase>().RookieQuests();
    // Takes the first rookie quest that rewards a weapon skin. The chain must contain one, because
    // the result is dereferenced below.
    const auto painting = std::ranges::find(chain, meta::ERewardType::WeaponSkin, &meta::QuestModel::RewardType);
    menu.quests.RemoveQuestEntities(meta::EQuestGiverKind::Rookie);
    menu.quests.AddQuestEntity(
        std::make_shared<meta::QuestEntity>(**painting, static_cast<int32_t>(painting - chain.begin())));
    menu.Finish(0);
    const platform::Control& claim = menu.OpenWindow().cells[0].claim;
    menu.Tap(claim);
    // A tap lasts two frames, so the second follows at once. It must not close the panel that the
    // first one opened.
    menu.Tap(claim);
    EXPECT_TRUE(menu.Get<NewContentUnlockedPanelPresenter>().IsOpened());
}

TEST(QuestPanel, KeepsTheGamepadSelectionNearAClaimedReward) {
    using platform::Key;
    QuestMenu menu;
    menu.Finish(0);
    menu.OpenWindow();
    menu.GoBack();
    // Remembers the last control that was pressed. Only its address is compared, to tell whether
    // the gamepad really reached the button.
    const platform::PointerTarget* pressed = nullptr;
    core::Lifetime subscriptions;
    menu.game.Host().Interface().OnPress.Subscribe(subscriptions,
                                                   [&](const platform::PointerTarget& target) { pressed = &target; });
    menu.PressKey(Key::PadDown); // shows the selection, which is on the play button
    // Moves up at most five times and accepts only when the claim button is selected, so no other
    // button is pressed on the way. The loop ends as soon as the press is reported.
    for (int steps = 0; steps < 5 && pressed != &menu.panel.rookie.claim; ++steps) {
        menu.PressKey(Key::PadUp);
        if (menu.game.Host().Interface().IsReachable(menu.panel.rookie.claim) && menu.panel.rookie.claim.IsHovered()) {
            menu.PressKey(Key::PadAccept);
        }
    }
    ASSERT_EQ(pressed, &menu.panel.rookie.claim);
    menu.Play(3);
    ASSERT_EQ(menu.Boxes(), 1);
    // The claim may have opened a window to show the reward, so the test goes back until the main
    // window is on top.
    while (!menu.IsOnTop<MainWindowPresenter>()) {
        menu.PressKey(Key::PadBack);
        menu.Play(0.5);
    }
    const auto& play = menu.View<MainWindowPresenter>().battle.play;
    EXPECT_FALSE(play.IsHovered());
    EXPECT_TRUE(menu.panel.open.IsHovered()) << "the header of the quests is next to the claimed reward";
}

TEST(QuestPanel, ReturnsToItsPlaceAfterAnInterruptedAnimation) {
    QuestMenu menu;
    menu.Finish(0);
    menu.OpenWindow();
    menu.GoBack();
    menu.panel.rookie.claim.OnClick();
    // Stops in the middle of the slide, before the reward is paid, so that opening the window
    // interrupts it.
    menu.Play(0.3);
    menu.OpenWindow();
    menu.GoBack();
    EXPECT_EQ(menu.panel.rookie.Object().LocalPosition().x(), 0);
    // An interrupted claim pays nothing and loses nothing: the button can be pressed again and
    // then pays once.
    EXPECT_EQ(menu.Boxes(), 0);
    menu.Tap(menu.panel.rookie.claim);
    menu.Play(1.2);
    EXPECT_EQ(menu.Boxes(), 1);
}

TEST(QuestWindow, PaysForCompletedDailyQuestsAndReplacesOthers) {
    QuestMenu menu;
    menu.BecomeExperienced();
    // A copy of the list as it is now, needed to check later that a quest has been replaced.
    const auto others = menu.quests.All();
    const int32_t price = others[1]->QuestModel.ResetPrice;
    // Makes the third quest cost one more than the player has. With a price of 10 the player gets
    // 10 Cores, enough for the second quest, while the third costs 11.
    const_cast<meta::QuestModel&>(others[2]->QuestModel).ResetPrice = price + 1;
    menu.inventory.Set(meta::ToTradeItem(meta::ECurrencyType::Cores), price);
    menu.Finish(0);
    menu.OpenWindow();
    menu.GoBack();
    EXPECT_TRUE(menu.panel.rewardBadge.Object().IsActive());
    menu.Tap(menu.panel.anywhere);
    EXPECT_TRUE(menu.IsOnTop<QuestWindowPresenter>()) << "pressing anywhere on the panel opens the window";
    QuestWindowView& view = menu.View<QuestWindowPresenter>();
    menu.Play(0.5);
    EXPECT_FALSE(view.cells[0].reset.Object().IsActive()) << "completed quests can't be replaced";
    EXPECT_TRUE(view.cells[1].reset.isInteractable);
    EXPECT_FALSE(view.cells[2].reset.isInteractable) << "the replacement is too expensive";
    view.cells[1].reset.OnClick();
    EXPECT_FALSE(menu.quests.Has(*others[1]));
    EXPECT_FALSE(view.cells[1].reset.isInteractable) << "no money left for another replacement";
    menu.Play(0.5);
    // The new quest is last in the list but appears in the cell of the one it replaced, so the
    // next press there costs its price.
    const int32_t nextPrice = menu.quests.All().back()->QuestModel.ResetPrice;
    menu.inventory.Set(meta::ToTradeItem(meta::ECurrencyType::Cores), 1000);
    view.cells[1].reset.OnClick();
    view.cells[1].reset.OnClick(); // the second half of a double click
    // Only one of the two presses may be charged: with a price of 10, 990 Cores remain and not
    // 980.
    EXPECT_EQ(menu.inventory.GetAmount(meta::ECurrencyType::Cores), 1000 - nextPrice);
    const int32_t before = menu.inventory.GetAmount(meta::ECurrencyType::Cores);
    menu.Tap(view.cells[0].claim);
    EXPECT_GT(menu.inventory.GetAmount(meta::ECurrencyType::Cores), before);
    EXPECT_TRUE(menu.IsOnTop<RewardWindowPresenter>()) << "the window shows the reward";
    menu.GoBack();
    // A claimed quest is removed without a successor, while a replaced one gets one. Three quests
    // have therefore become two, and the third cell is hidden.
    EXPECT_EQ(menu.quests.All().size(), 2u);
    EXPECT_FALSE(view.cells[2].Object().IsActive());
    EXPECT_FALSE(view.allDone.Object().IsActive());
    menu.GoBack();
    EXPECT_FALSE(menu.panel.rewardBadge.Object().IsActive());
}

TEST(QuestWindow, SelectsTheButtonForReplacingAQuestOnlyWhenAGamepadMovesThere) {
    using platform::Key;
    QuestMenu menu;
    menu.BecomeExperienced();
    menu.inventory.Set(meta::ToTradeItem(meta::ECurrencyType::Cores), 100);
    menu.Finish(0);
    const auto quests = menu.quests.All();
    // Makes the gamepad the active input before the window opens, so that the window selects a
    // button by itself.
    menu.PressKey(Key::PadDown);
    QuestWindowView& view = menu.OpenWindow();
    EXPECT_TRUE(view.cells[0].claim.IsHovered());
    // From the claim button of the first quest, down leads to the replace button of the second,
    // and accepting replaces that quest.
    menu.PressKey(Key::PadDown);
    menu.PressKey(Key::PadAccept);
    EXPECT_FALSE(menu.quests.Has(*quests[1]));
    menu.Play(0.5);
    menu.PressKey(Key::PadUp);
    menu.PressKey(Key::PadAccept);
    menu.Play(0.5);
    ASSERT_TRUE(menu.IsOnTop<RewardWindowPresenter>());
    // Closes the window with the reward.
    menu.PressKey(Key::PadAccept);
    menu.Play(0.5);
    ASSERT_TRUE(menu.IsOnTop<QuestWindowPresenter>());
    // If a replace button were selected by itself, one more press of the accept key would spend
    // Cores on a replacement nobody asked for.
    const auto isReplacementSelected = [&] {
        return std::ranges::any_of(view.cells, [](const QuestCellView& cell) { return cell.reset.IsHovered(); });
    };
    EXPECT_FALSE(isReplacementSelected()) << "after claiming a reward";
    menu.GoBack();
    menu.OpenWindow();
    EXPECT_FALSE(isReplacementSelected()) << "without a reward to claim";
    menu.PressKey(Key::PadDown);
    EXPECT_TRUE(view.cells[0].reset.IsHovered());
}

TEST(Quests, AreAnnouncedWhenCompletedDuringAMatch) {
    Game game({.mode = game::EGameMode::Deathmatch, .language = "English"});
    game.StartMatch();
    // Ten seconds of game time. The subscription follows only afterwards, so earlier announcements
    // aren't collected.
    for (int i = 0; i < 100; ++i) { // until the match has begun
        game.Host().Advance(0.1);
    }
    std::string said;
    core::Lifetime subscriptions;
    game.Match().Get<battle::IAnnouncementService>().OnActivationAnnouncement.Subscribe(
        subscriptions, [&](const battle::Announcement& announcement) { said += announcement.Text.ToText(); });
    // Reports the quest as completed without any kills, so only the path from the tracker to the
    // announcement is tested.
    game.Match().Get<meta::IQuestTracker>().OnQuestCompleted("Daily.Kills");
    game.Host().Advance(0.1);
    // The goal comes from the database, so the expected text follows the configuration. A goal of
    // 10 would give "Get 10 kills".
    const int32_t goal = game.Match().Get<meta::QuestsDatabase>().Get("Daily.Kills")->Goal;
    EXPECT_NE(said.find(core::Format("Get {0} kills", goal)), std::string::npos) << said;
}

} // namespace app
