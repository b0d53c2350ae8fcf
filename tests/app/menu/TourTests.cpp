/*
 * Plays through the menu's tour and checks where it points, when it stays silent and what it
 * remembers. NewPlayer reads the current target with Hint, and Follow checks the pointing hand,
 * taps the target and waits for the next step. Sequences lists starting states with the controls
 * expected in order; tests walk the whole table or pick entries by index. Begin has to run first,
 * as it marks the other parts of the tour as learned, and the main window is reopened afterwards
 * to show that state. The last test mixes hints, offers, badges and matches into a simulated first
 * hour.
 */
#include "app/Device.h"
#include "app/menu/MenuGame.h"
#include "battle/players/LocalPlayer.h"
#include "core/entities/EntitiesContext.h"
#include "core/random/RandomProvider.h"
#include "inventory/ItemsConst.h"
#include "match/states/GameplayStates.h"
#include "menu/arsenal/ArsenalWindow.h"
#include "menu/loadout/LoadoutWindow.h"
#include "menu/results/NewRankWindow.h"
#include "menu/results/RankWindow.h"
#include "menu/settings/SettingsWindow.h"
#include "menu/shop/LootBoxPreviewWindow.h"
#include "menu/shop/LootBoxShopWindow.h"
#include "menu/tour/HangarTooltipController.h"
#include "meta/quests/QuestTracker.h"
#include "meta/rewards/LootBoxes.h"
#include "players/registry/PlayerServices.h"

#include <gmock/gmock.h>

// Simulates a player who has never seen the game, and presses what the menu's tour points at.

namespace app {

using namespace menu;
using meta::EHangarTooltipGroup;
using platform::Key;
using testing::ElementsAreArray;

namespace {

// The inherited constructors let a test pass settings, e.g. to keep progress for a second player
// on the same Device.
struct NewPlayer : MenuGame {
    using MenuGame::MenuGame;

    // Returns an empty string if the tour points at nothing.
    std::string Hint() {
        const platform::Control* target = Get<HangarTooltipController>().Target();
        return target ? target->Object().Name() : "";
    }
    // Needs a current target, because it is dereferenced here and in CheckHand. The hand is
    // checked before the tap, which may close the window that contains the control.
    void Follow() {
        CheckHand();
        Tap(*Get<HangarTooltipController>().Target());
        Play(1.3);
    }
    /// Presses what the tour points at until it ends or leaves the menu. Returns the names of these controls.
    std::vector<std::string> FollowAll() {
        std::vector<std::string> way;
        // The scene is asked first, so that Hint isn't called after a tap on "battle" has left the
        // menu. The limit stops a tour that runs in circles; the longest way in Sequences has 9
        // steps.
        while (IsInMenuScene() && !Hint().empty() && way.size() < 20) {
            way.push_back(Hint());
            Follow();
        }
        return way;
    }
    bool IsInMenuScene() {
        // Without a scene container the player counts as outside the menu.
        core::Container* scene = game.Containers()->SceneContainer();
        return scene && scene->Find<MainWindowPresenter>();
    }

    /// Expects that the hand doesn't cover any text.
    static void CheckWords(const platform::Rectangle& arm) {
        // Converts two opposite corners and sorts their coordinates, because a turned or mirrored
        // rectangle can swap them. Corners at (5, 1) and (2, 3) give the box from (2, 1) to (5,
        // 3).
        const auto onScreen = [](const platform::Rectangle& area, const platform::Box& part) {
            const platform::Vector2 a = area.ToScreen(part.min);
            const platform::Vector2 b = area.ToScreen(part.max);
            return platform::Box{{std::min(a.x, b.x), std::min(a.y, b.y)}, {std::max(a.x, b.x), std::max(a.y, b.y)}};
        };
        const platform::Box hand = onScreen(arm, arm.LocalBox());
        for (const platform::Rectangle* shown : arm.Object().FindInParents<platform::Canvas>()->Shown()) {
            if (auto* text = dynamic_cast<platform::Text*>(shown->graphic); text && !text->Get().empty()) {
                // Uses the bounds of the words and not the whole rectangle of the text, whose
                // empty parts the hand may cover.
                const platform::Box words = onScreen(*shown, text->BoundsOfText(shown->LocalBox()));
                EXPECT_TRUE(words.Intersection(hand).IsEmpty()) << "the hand covers " << text->Get();
            }
        }
    }
    /// Expects that on several screen sizes the hand is on the screen and doesn't cover the control it points at, and
    /// that keys can select this control.
    void CheckHand() {
        platform::Interface& interface = game.Host().Interface();
        // Comes last in the loop below, so the screen has its usual size again when the checks are
        // done.
        const platform::Vector2 usual = interface.Screen();
        for (const platform::Vector2 screen : {platform::Vector2{960, 720}, {1680, 720}, usual}) {
            interface.SetScreen(screen);
            // Two frames give both the layout and the hand, which depends on where its target
            // lies, a chance to adapt to the new size.
            Frame();
            Frame();
            // Asked again for each size instead of being kept, since frames have passed in
            // between.
            const platform::Control& target = *Get<HangarTooltipController>().Target();
            const auto& arm =
                Get<shell::CanvasProvider>().Canvas().Object().FindInChildren("Arm")->Get<platform::Rectangle>();
            // The middle of the arm's rectangle stands for the hand in the two checks that follow.
            const platform::Vector2 hand = arm.ToScreen(arm.LocalBox().Middle());
            EXPECT_TRUE((platform::Box{{}, screen}.Contains(hand))) << target.Object().Name();
            EXPECT_FALSE(target.Area().Contains(hand)) << target.Object().Name();
            EXPECT_TRUE(target.CanBeSelected()) << target.Object().Name();
            // At other controls a covered text doesn't fail the test.
            if (target.Object().Name() == "Windows/Arsenal.Equip") {
                CheckWords(arm);
            }
        }
    }

    /// Prepares a player of this level who has seen all news and has learned everything except one group of the tour.
    void Begin(int level, EHangarTooltipGroup toLearn) {
        storage::SetPlayerWins(Get<storage::IStatistics>(), 1);
        ReachLevel(level);
        auto& news = Get<meta::NewContent>();
        // Comes after ReachLevel, so that news which the new level brings is counted as well.
        news.SetShown(news.Get().size());
        for (const HangarTooltipGroupModel& group : Get<HangarTooltipConfig>().Groups) {
            // Groups whose parent is the one to learn stay open too, so that the tour can go on
            // into them.
            if (group.Group != toLearn && group.Parent != toLearn) {
                Get<TooltipStorage>().CompleteGroup(group.Group);
            }
        }
    }
    /// Reopens the main window, so that it shows the current state.
    void ReturnToMainWindow() {
        auto& windows = Get<shell::WindowsController>();
        // If the main window is already on top, the loop below would end at once and refresh
        // nothing. Opening another window first makes sure that there is something to come back
        // from.
        windows.Window<SettingsWindowPresenter>().Open();
        while (!IsOnTop<MainWindowPresenter>()) {
            windows.Back();
        }
        Play(0.7);
    }
    bool HasNewKnife() {
        // Asks the loadout, so owning the knife isn't enough; it has to be equipped.
        return Get<meta::ILoadoutSettingsProvider>().WeaponIsEquipped(inventory::ItemsConst::CombatKnife);
    }

    /// Claims the daily reward if it is offered, and closes the window with new content.
    void ReadNews() {
        const auto isSeen = [this](const char* name) {
            return std::ranges::any_of(game.Host().Interface().Reachable(), [&](const platform::PointerTarget* target) {
                return target->Object().Name() == name;
            });
        };
        // Once "battle" can be reached, no window covers the main one. Enter takes the daily
        // reward while its button is there, and Escape closes anything else. After 20 tries the
        // method returns without an error.
        for (int i = 0; i < 20 && !isSeen("battle"); ++i) {
            PressKey(isSeen("Windows/Daily.Take") ? Key::Enter : Key::Escape);
            Play(0.7);
        }
    }

    /// Returns a control that has a badge and isn't selected yet; null if there is none.
    platform::Control* Badge() {
        std::vector<platform::PointerTarget*> open = game.Host().Interface().Reachable();
        std::ranges::reverse(open);
        // The sort is stable, so controls of the same kind stay in reverse order. Button A, card
        // B, button C and tab D are tried as C, A, B, D.
        std::ranges::stable_sort(open, {},
                                 [](const platform::PointerTarget* target) { // buttons first, then cards, then tabs
                                     return dynamic_cast<const platform::Card*>(target)     ? 1
                                            : dynamic_cast<const platform::Toggle*>(target) ? 2
                                                                                            : 0;
                                 });
        for (platform::PointerTarget* target : open) {
            const auto* tab = dynamic_cast<const platform::Toggle*>(target);
            const auto* card = dynamic_cast<const platform::Card*>(target);
            // Without this, the player could press the same selected tab at every step and not get
            // to the other badges.
            if ((tab && tab->IsOn()) || (card && card->IsChosen())) {
                continue; // already selected
            }
            for (const auto& child : target->Object().Children()) {
                // A badge may exist but be inactive, so its presence alone says nothing. "battle"
                // is left out because pressing it starts a match, which should wait until nothing
                // else is left to do.
                if (child->Name() == platform::BadgeName && child->IsActive() && target->Object().Name() != "battle") {
                    return dynamic_cast<platform::Control*>(target);
                }
            }
        }
        return nullptr;
    }
    /// Returns the button that equips the selected item, buys it if there is enough money, or confirms the purchase;
    /// null if there is none.
    platform::Control* Offer() {
        // A button that is visible but disabled, or enabled but hidden, is no offer.
        const auto isOpen = [](const platform::Control& control) { return control.IsRunning() && control.CanBeUsed(); };
        if (IsOnTop<ArsenalWindowPresenter>()) {
            ContextButton& context = View<ArsenalWindowPresenter>().page.context;
            const auto weapons = Get<meta::UnlockedContentController>().GetAvailableToBuyWeapons();
            // The objects of the cards are named after the ids of the weapons, which leads from a
            // weapon on sale to its card. Only the chosen card matters, as the buy button belongs
            // to the selected item, and CanBuyItem then decides about the price.
            const bool canBuy = std::ranges::any_of(weapons, [this](const inventory::ItemId& weapon) {
                return View<ArsenalWindowPresenter>()
                           .window.Object()
                           .FindInChildren(weapon.ToText())
                           ->Get<platform::Card>()
                           .IsChosen() &&
                       Get<meta::IPlayerWeaponsController>().CanBuyItem(weapon);
            });
            // Equipping goes before buying, so the player puts on what is already there before
            // spending money.
            return isOpen(context.equip)                  ? &context.equip
                   : canBuy && isOpen(context.buy.button) ? &context.buy.button
                                                          : nullptr;
        }
        // This question follows a press on the buy button, so the next call of Offer completes the
        // purchase.
        if (IsOnTop<PurchasePopUpWindowPresenter>()) {
            return &View<PurchasePopUpWindowPresenter>().yes;
        }
        if (IsOnTop<AbilitySelectionWindowPresenter>()) {
            ContextButton& context = View<AbilitySelectionWindowPresenter>().page.context;
            return isOpen(context.equip) ? &context.equip : nullptr;
        }
        return nullptr;
    }

    /// Returns the goals that the player hasn't reached yet: level 5, a bought weapon, an opened loot box, and a
    /// loadout in which only the slot for the kinetic ability may be empty. Only works in the menu, not during a match.
    std::string Missing() {
        // Collects names such as "level 5. a bought weapon. ". An empty result means that all
        // goals are reached, which ends the loop of the last test.
        std::string missing;
        const auto ask = [&](bool isThere, std::string_view name) {
            missing += isThere ? "" : core::Format("{0}. ", name);
        };
        ask(Get<meta::IPlayerLevelController>().Level() >= 5, "level 5");
        // Weapons with a price of 0 don't count, since owning one doesn't prove a purchase.
        ask(std::ranges::any_of(Get<meta::IPlayerWeaponsController>().Data().Weapons,
                                [this](const std::string& weapon) {
                                    return Get<inventory::IItemsDatabase>().Get(inventory::ItemId(weapon))->Price > 0;
                                }),
            "a bought weapon");
        // Relies on the stored progress of the tour, because an opened box is no longer in the
        // inventory.
        ask(Get<TooltipStorage>().IsComplete(meta::EHangarTooltipType::LootBox2OpenButton), "an opened box");
        using enum meta::ELoadoutButtonType;
        for (const auto slot : {PrimaryWpn, SecondaryWpn, Active, Passive1, Passive2, Consumables, Armor}) {
            ask(Get<LoadoutSlots>().GetContent(slot).state == ELoadoutButtonState::Selected, core::ToText(slot));
        }
        return missing;
    }

    bool IsInMatch() {
        core::Container* scene = game.Containers()->SceneContainer();
        // The scene of the match isn't enough, because it also shows the results. The captured
        // mouse tells that the player is in control.
        return scene && scene->Find<shell::IMatchMenu>() && game.Host().Input().IsMouseCaptured();
    }
    void WaitForMatch() {
        // Waits for at most 600 * 0.05 = 30 seconds and then returns in any case, so the caller
        // has to check whether the match has begun.
        for (int i = 0; i < 600 && !IsInMatch(); ++i) {
            Frame(0.05);
        }
    }
    /// Makes the player kill an enemy. If `isWon` is false, makes an enemy kill one of the player's teammates instead.
    void Kill(bool isWon) {
        constexpr double Often = 1.5; // seconds between kills
        auto& entities = Get<core::EntitiesContext>();
        const core::EntityId self = Get<battle::ILocalPlayerProvider>().EntityId();
        const game::EPlayerTeam team = players::GetCharacter(entities, self).Team;
        core::EntityId dealer = self;
        players::Character* fallen = nullptr;
        // For a win, fallen becomes a living enemy and the player remains the dealer. Otherwise
        // fallen becomes a living teammate other than the player, and the dealer an enemy. If
        // several characters fit, the last one in the loop is taken.
        for (const auto [id, character] : entities.All<players::Character>()) {
            const bool isEnemy = character.Team != team;
            if (isEnemy == isWon && character.Health > 0 && id != self) {
                fallen = &character;
            } else if (isEnemy && !isWon) {
                dealer = id;
            }
        }
        // Possibly no suitable character is alive at the moment. Then nobody falls, but the time
        // below still passes.
        if (fallen) {
            // Adds a hit to the received damage instead of changing Health, so that the game
            // itself handles the death and knows who caused it.
            fallen->DamageReceived.push_back(
                {.Dealer = dealer, .Limb = physics::EBodyLimb::Head, .Timestamp = 1000, .Amount = 500});
        }
        for (double passed = 0; passed < Often; passed += 0.1) {
            Frame(0.1);
        }
    }
    void PlayMatch(int own, int others) {
        WaitForMatch();
        // ASSERT_TRUE needs a function that returns void and leaves just this function, so the
        // calling test continues after a failure.
        ASSERT_TRUE(IsInMatch());
        Play(1);
        // Both sides take turns while they have kills left: PlayMatch(5, 7) plays five pairs and
        // then two more kills for the others.
        for (int i = 0; i < std::max(own, others); ++i) {
            if (i < own) {
                Kill(true);
            }
            if (i < others) {
                Kill(false);
            }
        }
        // Ends the match through its state machine instead of waiting for the score or the clock
        // to do so.
        Get<match::IGameplayFsm>().Switch(match::EGameplayState::GameOver);
        Play(2);
    }
};

// One part of the tour: the group that Begin leaves open, the level to start with, and in way the
// names of the controls that the tour has to point at, in order.
struct Sequence {
    const char* name;
    EHangarTooltipGroup group;
    int level;
    // May be empty. It runs after NewPlayer::Begin and before the main window is reopened.
    std::function<void(NewPlayer&)> prepare;
    std::vector<std::string> way;
};

void Own(NewPlayer& player, meta::ECurrencyType currency, int32_t amount) {
    player.Get<meta::IInventory>().Set(meta::ToTradeItem(currency), amount);
}

const std::vector<Sequence>& Sequences() {
    using enum EHangarTooltipGroup;
    // Some tests take entries by position: the first is the knife, 1 is the box and 4 is the
    // upgrade. Keep this order, or change those tests too.
    static const std::vector<Sequence> All = {
        {"weapon",
         EquipWeapon,
         2, // the level that rewards players with the knife
         {},
         {"Windows/Main.Loadout", "Windows/Loadout.Secondary", "Weapon.MeleeCombatKnife", "Windows/Arsenal.Equip",
          "Windows/Back", "battle"}},
        {"box",
         LootBox,
         1,
         [](NewPlayer& player) { Own(player, meta::ECurrencyType::BronzeLootBox, 1); },
         {"Windows/Main.LootBoxes", "Windows/LootBoxes.Open"}},
        {"ability",
         EquipAbility,
         2,
         {},
         {"Windows/Main.Loadout", "Windows/Loadout.Active", "Windows/Arsenal.Equip", "Windows/Back", "battle"}},
        {"skin",
         EquipWeaponSkin,
         2,
         [](NewPlayer& player) {
             player.Get<meta::IPlayerWeaponsController>().AddAttachment(inventory::AttachmentId("FX200.Skin.Midnight"));
         },
         {"Windows/Main.Loadout", "Windows/Loadout.Primary", "Weapon.FX200", "Windows/Arsenal.Customize",
          "FX200.Skin.Midnight", "Windows/Arsenal.Equip", "Windows/Back", "Windows/Back", "battle"}},
        {"upgrade",
         UpgradeWeapon,
         3,
         [](NewPlayer& player) {
             player.Get<meta::IPlayerWeaponsController>().AddWeapon(inventory::ItemsConst::A45);
             Own(player, meta::ECurrencyType::Cores, 5000);
         },
         {"Windows/Main.Loadout", "Windows/Loadout.Primary", "Windows/Arsenal.Upgrade", "Windows/Upgrades.Upgrade"}},
        {"daily reward",
         TakeDailyQuestReward,
         1,
         [](NewPlayer& player) { // as if the hint after a match had sent the player back to the menu
             player.Get<TooltipStorage>().Add(meta::EHangarTooltipType::TakeDailyQuestReward1LobbyBtn);
             auto& quests = player.Get<meta::QuestEntityController>();
             // Once the rookie quests are removed, the first remaining quest isn't one of them.
             // Its whole goal is added in one go, so its reward is ready to be taken.
             quests.RemoveQuestEntities(meta::EQuestGiverKind::Rookie);
             quests.SetRookieQuestsCompleted(true);
             quests.All().at(0)->IncrementProgress(quests.All().at(0)->QuestModel.Goal);
             // The progress was changed on the quest itself, so it is saved explicitly.
             player.Get<meta::QuestTracker>().Save();
         },
         {"Quests", "Windows/Quests.Take"}}};
    return All;
}

// The order matters. NewPlayer::Begin marks all news as shown, so what prepare adds afterwards,
// such as a skin, still counts as new. The main window comes last, because it has to show the
// result of both.
void Begin(NewPlayer& player, const Sequence& sequence) {
    player.Begin(sequence.level, sequence.group);
    // Calling an empty std::function would throw.
    if (sequence.prepare) {
        sequence.prepare(player);
    }
    player.ReturnToMainWindow();
}

} // namespace

TEST(Tour, GuidesPlayersThroughEachSequenceOnce) {
    for (const Sequence& sequence : Sequences()) {
        SCOPED_TRACE(sequence.name);
        NewPlayer player;
        Begin(player, sequence);
        EXPECT_THAT(player.FollowAll(), ElementsAreArray(sequence.way));
        // Ways that end with "battle" leave the menu. After the others the menu is still there,
        // and the tour must not begin again.
        if (player.IsInMenuScene()) {
            player.ReturnToMainWindow();
            EXPECT_EQ(player.Hint(), "");
        }
    }
}

TEST(Tour, StartsAgainIfTheGameIsRestartedBetweenAnyTwoSteps) {
    for (const Sequence& sequence : Sequences()) {
        // Counts the steps before the restart. It stops short of the whole way, so a way of 6
        // controls is interrupted after 1 to 5 steps.
        for (size_t steps = 1; steps < sequence.way.size(); ++steps) {
            SCOPED_TRACE(core::Format("{0}, {1}", sequence.name, steps));
            // Outlives both players, so that the second one finds what the first has stored.
            const Device device;
            const GameSettings kept{.language = "English", .keepsSettings = true};
            {
                // Lives in its own block, because the first game has to end before the second one
                // starts.
                NewPlayer player(kept);
                Begin(player, sequence);
                for (size_t i = 0; i < steps; ++i) {
                    player.Follow();
                }
            }
            NewPlayer player(kept);
            // One of the steps taken may have completed the group, and then the tour must stay
            // silent. Otherwise it begins with its first control again and not where it was
            // interrupted.
            const bool isLearned = player.Get<TooltipStorage>().GroupIsComplete(sequence.group);
            player.Play(0.5);
            EXPECT_EQ(player.Hint(), isLearned ? "" : sequence.way.front());
        }
    }
}

TEST(Tour, ContinuesAfterThePlayerGoesElsewhere) {
    NewPlayer player;
    Begin(player, Sequences().front());
    player.Follow();
    player.PressKey(Key::Escape); // back to the main window
    player.Play(1);
    // Leaving the loadout takes the tour back to its first step, instead of ending it or pointing
    // at something that can't be seen.
    EXPECT_EQ(player.Hint(), "Windows/Main.Loadout");
    player.Follow();
    player.Tap(player.View<LoadoutWindowPresenter>().active.button);
    player.Play(1);
    EXPECT_EQ(player.Hint(), "") << "nothing in this window belongs to the tour";
    player.PressKey(Key::Escape);
    player.Play(1);
    player.Tap(player.View<LoadoutWindowPresenter>().primary.button);
    player.Play(1);
    EXPECT_EQ(player.Hint(), "") << "the knife would replace the rifle";
    player.PressKey(Key::Escape);
    player.Play(1);
    // Two steps lead from the loadout through the secondary slot to the card of the knife, after
    // which the button to equip it is next.
    player.Follow();
    player.Follow();
    EXPECT_EQ(player.Hint(), "Windows/Arsenal.Equip");
    player.Tap(player.View<ArsenalWindowPresenter>().page.cards[1]); // another weapon
    player.Play(0.5);
    // With another weapon chosen, the button would equip the wrong one, so the tour goes back to
    // the card.
    EXPECT_EQ(player.Hint(), "Weapon.MeleeCombatKnife");
    player.View<ArsenalWindowPresenter>().tabs.Select(static_cast<int>(ETabType::Smg));
    player.Play(0.5);
    EXPECT_EQ(player.Hint(), "") << "the knife is on another tab";
    player.View<ArsenalWindowPresenter>().tabs.Select(static_cast<int>(ETabType::Melee));
    player.Play(0.5);
    // Chooses the knife again and then equips it.
    player.Follow();
    player.Follow();
    EXPECT_TRUE(player.HasNewKnife());
}

TEST(Tour, HidesHintsThatThePlayerNoLongerNeeds) {
    { // the player equips the knife without help
        NewPlayer player;
        Begin(player, Sequences().front());
        meta::LoadoutSettingsData loadout = player.Get<meta::ILoadoutSettingsProvider>().Get();
        loadout.SecondaryWeapon = inventory::ItemsConst::CombatKnife;
        // Changes the loadout without any tap, so the tour has to notice the new state by itself.
        player.Get<meta::ILoadoutSettingsProvider>().Set(loadout);
        player.Play(0.5);
        EXPECT_EQ(player.Hint(), "") << "the step is already done";
    }
    { // the player equips a different weapon from the one that the tour suggests
        NewPlayer player;
        Begin(player, Sequences().front());
        // Added before the arsenal opens, so that a second weapon is there to choose.
        player.Get<meta::IPlayerWeaponsController>().AddWeapon(inventory::ItemsConst::A45);
        player.Follow();
        player.Follow();
        ArsenalWindowView& arsenal = player.View<ArsenalWindowPresenter>();
        for (size_t i = 0; i < arsenal.page.cards.Size(); ++i) {
            // The card is searched by name, so the test doesn't depend on the order of the
            // weapons.
            if (arsenal.page.cards[i].Object().Name() == "Weapon.A45") {
                arsenal.page.cards.OnPick(i);
            }
        }
        player.Play(0.5);
        EXPECT_EQ(player.Hint(), "Weapon.MeleeCombatKnife");
        player.Tap(arsenal.page.context.equip);
        player.Play(0.5);
        EXPECT_EQ(player.Hint(), "");
        // Equipping any weapon here teaches the step. The group that follows and leads into battle
        // is complete as well, so the tour doesn't go on.
        EXPECT_TRUE(player.Get<TooltipStorage>().GroupIsComplete(EHangarTooltipGroup::EquipWeaponGoBattle));
    }
    { // the player opens a box from another window
        NewPlayer player;
        Begin(player, Sequences()[1]);
        player.Follow();
        // Leads to the preview, which has its own button to open the box. The tour points at the
        // one in the shop, but opening the box here has to count too.
        player.Tap(player.View<LootBoxShopWindowPresenter>().preview);
        player.Play(1);
        player.Tap(player.View<LootBoxPreviewWindowPresenter>().lootBox.open);
        EXPECT_TRUE(player.Get<TooltipStorage>().GroupIsComplete(EHangarTooltipGroup::LootBox));
    }
    { // the player looks at the price of an upgrade, but doesn't buy it
        NewPlayer player;
        Begin(player, Sequences()[4]);
        // Three steps lead to the window with the upgrade; the fourth and last would press the
        // button that buys it.
        for (int i = 0; i < 3; ++i) {
            player.Follow();
        }
        player.PressKey(Key::Escape);
        player.Play(1);
        EXPECT_EQ(player.Hint(), "");
    }
    // A player from before the tour existed
    NewPlayer player({.language = "English", .menuTools = {[](core::Container& project) {
                                                 ReachLevel(project.Get<meta::IPlayerLevelController>(), 20);
                                             }}});
    auto& news = player.Get<meta::NewContent>();
    news.SetShown(news.Get().size());
    player.Begin(20, EHangarTooltipGroup::None);
    player.ReturnToMainWindow();
    EXPECT_EQ(player.Hint(), "");
}

TEST(Tour, PointsAtNewAttachmentsOnlyIfTheyAreSkinsForOwnedWeapons) {
    NewPlayer player;
    player.Begin(2, EHangarTooltipGroup::EquipWeaponSkin);
    auto& weapons = player.Get<meta::IPlayerWeaponsController>();
    for (const inventory::AttachmentItem& part : player.Get<inventory::IAttachmentItemDatabase>().Values()) {
        // Adds new attachments of all kinds but skins. Default parts are left out, as they aren't
        // news to the player.
        if (part.Type != inventory::EAttachmentType::Skin && !part.IsDefault) {
            weapons.AddAttachment(part.AttachmentId);
        }
    }
    // This one is a skin, but the player doesn't own the weapon that it belongs to.
    weapons.AddAttachment(inventory::AttachmentId("Stinger.Skin.Ember"));
    player.ReturnToMainWindow();
    EXPECT_EQ(player.Hint(), "");
}

TEST(Tour, SendsPlayersWithAnUnclaimedRewardToTheMenu) {
    NewPlayer player;
    player.Begin(1, EHangarTooltipGroup::TakeRookieQuestReward);
    meta::QuestEntity& quest = *player.Get<meta::QuestEntityController>().All().at(0);
    // Reaches the goal at once, so the reward stays unclaimed during the following matches.
    quest.IncrementProgress(quest.QuestModel.Goal);
    player.ReturnToMainWindow();
    EXPECT_EQ(player.Hint(), "") << "the tour doesn't point at the reward before the third match";
    player.Tap(player.View<MainWindowPresenter>().battle.play);
    constexpr int Last = 4; // ends with a new rank, which is shown in another window
    for (int match = 1; match <= Last; ++match) {
        if (match == Last) {
            constexpr int32_t LastOfItsRank = 5;
            player.ReachLevel(LastOfItsRank);
            auto& level = player.Get<meta::IPlayerLevelController>();
            // Leaves the player one point short of the next level, so that the match brings it:
            // with 500 points needed and 120 reached, 379 are added. As level 5 is the last of its
            // rank, the next level also means a new rank.
            level.AddExp(level.Model().Exp - level.Exp() - 1);
        }
        player.PlayMatch(1, 0);
        auto& windows = player.Get<shell::WindowsController>();
        const auto isShown = [&] {
            return match < Last ? windows.WindowIsOnTop<RankWindowPresenter>()
                                : windows.WindowIsOnTop<NewRankWindowPresenter>();
        };
        // Enter moves on through the windows that come before the rank. If it isn't shown after 30
        // tries, the check of the hint below decides.
        for (int i = 0; i < 30 && !isShown(); ++i) {
            player.PressKey(Key::Enter);
            player.Play(0.5);
        }
        player.Play(match < Last ? 3 : 8);
        ASSERT_EQ(player.Hint(), match < 3 ? "" : "Windows/Results.Home") << "after match " << match;
        // After match 3 the hint is already there, but the player ignores it and goes on to
        // another match. It is followed after match 4.
        match < Last ? player.PressKey(Key::Enter) : player.Follow();
        player.Play(1);
    }
    for (int i = 0; i < 100 && !player.IsInMenu(); ++i) {
        player.Frame();
    }
    // Opens the group of the loot boxes again, which Begin had completed. As the player owns boxes
    // by now, the tour has two things to point at and must choose the reward.
    player.Get<TooltipStorage>().RemoveGroup(EHangarTooltipGroup::LootBox);
    player.ReadNews();
    EXPECT_GT(player.Get<meta::ILootBoxController>().GetTotalLootBoxesAmount(), 0);
    EXPECT_EQ(player.Hint(), "Windows/Quests.Take") << "the reward comes before the crate";
}

/// Presses whatever a hint or a badge points at, and takes what is offered there. If there is nothing, goes back, or
/// starts a match from the main window. Wins every other match.
TEST(Tour, TakesNewPlayersToLevelFiveWithinAnHour) {
    constexpr double MatchSeconds = 240;
    constexpr double Look = 1.5; // seconds until a window is fully open
    // Comes before the game is created, so that its random choices are the same in each run.
    core::SeedProcess(1);
    NewPlayer player;
    int matches = 0;
    // The simulated matches are short, so each adds 240 seconds to the clock. After 300 seconds on
    // the clock and 2 matches, the result is 780.
    const auto seconds = [&] { return player.game.Host().Clock().GameSeconds() + MatchSeconds * matches; };
    std::string story;
    // Starts with any text that isn't empty, so that the loop is entered. It is updated on the
    // main window, because Missing needs the menu.
    std::string missing = "everything";
    // Keeps a log with times, which is printed if a goal isn't reached.
    const auto note = [&](const std::string& what) { story += core::Format("{0:F0}: {1}\n", seconds(), what); };
    for (int step = 0; step < 400 && seconds() < 3600 && !missing.empty(); ++step) {
        player.Play(Look);
        if (player.IsInMatch()) {
            ++matches;
            // The number has already been increased, so the first match is won 8 to 3, the second
            // lost 5 to 7, and so on.
            matches % 2 ? player.PlayMatch(8, 3) : player.PlayMatch(5, 7);
            note(core::Format("match {0}: level {1}, {2} cores", matches,
                              player.Get<meta::IPlayerLevelController>().Level(),
                              player.Get<meta::IInventory>().GetAmount(meta::ECurrencyType::Cores)));
            continue;
        }
        core::Container* scene = player.game.Containers()->SceneContainer();
        // Neither a running match nor a scene with the tour is there, e.g. during loading. Waiting
        // costs a step, so this can't go on forever.
        if (!scene || !scene->Find<HangarTooltipController>()) {
            continue;
        }
        if (player.IsOnTop<MainWindowPresenter>()) {
            player.ReadNews();
            missing = player.Missing();
        }
        // Read after ReadNews, which may have closed the window that was on top before.
        const shell::IWindowPresenter& top = *player.Get<shell::WindowsController>().Top();
        const std::string where = typeid(top).name();
        if (!player.Hint().empty()) {
            note("hint " + player.Hint() + " in " + where);
            player.Follow();
        } else if (platform::Control* offer = player.Offer()) {
            note("offer " + offer->Object().Name() + " in " + where);
            player.Tap(*offer);
        } else if (platform::Control* news = player.Badge()) {
            note("badge " + news->Object().Name() + " in " + where);
            player.Tap(*news);
        } else {
            // Outside the menu, as in the results of a match, Enter moves on. In the menu it does
            // so on the main window, while other windows are left with Escape.
            const bool isDefaultButton = !player.IsInMenuScene() || player.IsOnTop<MainWindowPresenter>();
            note((isDefaultButton ? "Enter in " : "Escape in ") + where);
            player.PressKey(isDefaultButton ? Key::Enter : Key::Escape);
        }
    }
    EXPECT_EQ(missing, "") << story;
}

} // namespace app
