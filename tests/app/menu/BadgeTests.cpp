/*
 * Gives the player new items and checks that badges mark the way from the main window to them
 * until they are viewed. The tests look at two layers: IsNew asks the hierarchy about an id,
 * without needing a window, and IsLit looks for the badge on a control in the scene. Items become
 * new through the Give overloads or a higher level, and stop being new when See or a visit to
 * their window marks them as viewed. Some tests fill the stored record through menuTools, to start
 * the menu with an outdated one.
 */
#include "app/menu/MenuGame.h"
#include "inventory/ItemsConst.h"
#include "menu/arsenal/ArsenalWindow.h"
#include "menu/arsenal/AttachmentsWindow.h"
#include "menu/badges/NotificationSystem.h"
#include "menu/loadout/LoadoutWindow.h"
#include "menu/loadout/SkinShop.h"

#include <gmock/gmock.h>

namespace app {

using namespace menu;
using inventory::AbilityId;
using inventory::AttachmentId;
using inventory::EAttachmentType;
using inventory::ItemId;
using testing::IsEmpty;
using testing::UnorderedElementsAreArray;

namespace {

const ItemId Stinger = inventory::ItemsConst::Stinger;
const AttachmentId Drum("Stinger.Ammunition.Drum");

// A control without a badge object counts as not lit, the same as one whose badge is switched off.
bool IsLit(const platform::Component& control) {
    const platform::SceneObject* badge = control.Object().FindInChildren(platform::BadgeName);
    return badge && badge->IsSelfActive();
}

struct Badged : MenuGame {
    using MenuGame::MenuGame;

    bool IsNew(const NotificationElemId& id) {
        return Get<NotificationHierarchy>().ContentOf(id)->ExistIn(Get<NewContentProvider>());
    }
    void See(const NotificationElemId& id) { Get<INotificationSystem>().MarkAsViewed(id); }
    // These grant an item without a purchase, as a reward does, which is what makes it new. A
    // bought weapon gets no badge.
    void Give(const ItemId& weapon) { Get<meta::IPlayerWeaponsController>().AddWeapon(weapon); }
    void Give(const AttachmentId& part) { Get<meta::IPlayerWeaponsController>().AddAttachment(part); }
    void Give(const meta::TradeItemId& skin) { Get<meta::IInventory>().Add(skin, 1); }
    template <class Presenter>
    void Open() {
        Get<shell::WindowsController>().Window<Presenter>().Open();
    }
};

} // namespace

TEST(Badges, LeadFromTheMainWindowToNewItems) {
    using Ids = std::vector<NotificationElemId>;
    const auto id = [](const auto&... thing) { return NotificationElemId::From(thing...); };
    const Ids home = {Badges::MainMenuBattleButton, Badges::LoadoutButton};
    const NotificationElemId arsenal = Badges::ArsenalLoadoutButton;
    const NotificationElemId all = ArsenalTab(ETabType::All);
    const NotificationElemId smg = ArsenalTab(ETabType::Smg);
    const NotificationElemId card = id(Stinger);
    const NotificationElemId kind = id(Stinger, EAttachmentType::Ammunition);
    const meta::TradeItemId skin("character.skin.Miner");
    const struct {
        const char* what;
        std::function<void(Badged&)> happens;
        Ids lit;     // badges that appear, in addition to those in the main window
        Ids looksAt; // items viewed one after another, which clears no badges
        Ids finally; // after `looksAt`, viewing any one of these clears all badges
    } cases[] = {
        {"a weapon", [](Badged& menu) { menu.Give(Stinger); }, {arsenal, all, smg, card}, {kind}, {card, smg, all}},
        {"an attachment",
         [](Badged& menu) { menu.Give(Drum); },
         {arsenal, all, smg, card, kind, id(Drum)},
         {card, smg, all, arsenal},
         {id(Drum), kind}},
        {"a skin",
         [&](Badged& menu) { menu.Give(skin); },
         {Badges::ChangeSkinButton, id(skin)},
         {arsenal},
         {id(skin), Badges::ChangeSkinButton}},
        {"an ability",
         [](Badged& menu) { menu.ReachLevel(2); },
         {Badges::ActiveAbilityButton, id(AbilityId("Hunt")), arsenal, all, ArsenalTab(ETabType::Melee),
          id(inventory::ItemsConst::CombatKnife)},
         {card},
         {}},
    };
    // These four ids have to stay dark in all cases. The check looks at nothing outside this list,
    // so a new kind of badge goes unnoticed until it is added here.
    Ids every = {Badges::ShopButton, Badges::PassiveAbilityButton, id(AbilityId("Shield")),
                 ArsenalTab(ETabType::Heavy)};
    for (const auto& c : cases) {
        every.insert(every.end(), c.lit.begin(), c.lit.end());
    }
    every.insert(every.end(), home.begin(), home.end());
    // Sorting is needed because unique removes only neighbouring duplicates. The arsenal button,
    // which three cases list, would otherwise be reported several times by lit() and break the
    // comparison.
    std::ranges::sort(every);
    every.erase(std::unique(every.begin(), every.end()), every.end());

    for (const auto& c : cases) {
        // One run for each id in `finally`, and still one if it is empty. The weapon case runs
        // three times and the ability case once.
        for (size_t way = 0; way < std::max<size_t>(c.finally.size(), 1); ++way) {
            Badged menu;
            const auto lit = [&] {
                Ids ids;
                std::ranges::copy_if(every, std::back_inserter(ids),
                                     [&](const auto& each) { return menu.IsNew(each); });
                return ids;
            };
            EXPECT_THAT(lit(), IsEmpty()) << c.what;
            c.happens(menu);
            Ids expected = home;
            expected.insert(expected.end(), c.lit.begin(), c.lit.end());
            EXPECT_THAT(lit(), UnorderedElementsAreArray(expected)) << c.what;
            for (const NotificationElemId& seen : c.looksAt) {
                menu.See(seen);
            }
            EXPECT_THAT(lit(), UnorderedElementsAreArray(expected)) << c.what;
            if (!c.finally.empty()) {
                menu.See(c.finally[way]);
                EXPECT_THAT(lit(), IsEmpty()) << c.what << " " << c.finally[way].ToText();
            }
        }
    }
}

TEST(Badges, StayUntilTheItemIsViewed) {
    Badged menu;
    MainWindowView& home = menu.View<MainWindowPresenter>();
    EXPECT_FALSE(IsLit(home.loadout));
    EXPECT_TRUE(std::ranges::any_of(menu.Get<WeaponCardList>().GetCards(ETabType::Melee), [](const WeaponCard& card) {
        return card.weapon == inventory::ItemsConst::CombatKnife && card.state == ECardState::Locked;
    })) << "the knife is already listed, because loot boxes may contain attachments for it";
    menu.Give(Stinger);
    menu.Give(Drum);
    EXPECT_TRUE(IsLit(home.loadout) && IsLit(home.battle.play))
        << "the badges appear at once, because rewards may arrive while the menu is open";
    EXPECT_FALSE(IsLit(home.shop));

    menu.Open<LoadoutWindowPresenter>();
    LoadoutWindowView& loadout = menu.View<LoadoutWindowPresenter>();
    // Both slots lead to the arsenal, so both light up for the Stinger.
    EXPECT_TRUE(IsLit(loadout.primary.button) && IsLit(loadout.secondary.button));
    EXPECT_FALSE(IsLit(loadout.active.button) || IsLit(loadout.skin) || IsLit(loadout.armor.button));

    loadout.primary.button.OnClick();
    ArsenalWindowView& arsenal = menu.View<ArsenalWindowPresenter>();
    const auto cards = [&] {
        return menu.Get<WeaponCardList>().GetCards(static_cast<ETabType>(arsenal.tabs.Selected()));
    };
    size_t at = 0;
    // The index has to come from the selected tab, because the cards of the page follow its order.
    while (cards()[at].weapon != Stinger) {
        ++at;
    }
    EXPECT_TRUE(IsLit(arsenal.page.cards[at]));
    // The Stinger isn't selected yet, and customize concerns the selected weapon.
    EXPECT_FALSE(IsLit(arsenal.customize));
    // The click views the weapon itself, after which the drum alone keeps the card lit.
    arsenal.page.cards[at].OnClick();
    EXPECT_TRUE(IsLit(arsenal.page.cards[at]) && IsLit(arsenal.customize)) << "an attachment is still new";

    arsenal.customize.OnClick();
    WeaponAttachmentsWindowView& fitting = menu.View<WeaponAttachmentsWindowPresenter>();
    constexpr auto Kind = static_cast<size_t>(EAttachmentType::Ammunition);
    EXPECT_TRUE(IsLit(fitting.tabs[Kind]));
    fitting.tabs.Select(static_cast<int>(Kind));
    EXPECT_TRUE(IsLit(fitting.page.cards[1])) << "the badge stays while its tab is open";
    // Leaving the tab, not opening it, is what clears its badge.
    fitting.tabs.Select(static_cast<int>(EAttachmentType::Skin));
    EXPECT_FALSE(IsLit(fitting.tabs[Kind]));
    menu.Get<shell::WindowsController>().Back();
    // The drum was the last new thing of the Stinger, so the card that leads to it goes dark as
    // well.
    EXPECT_FALSE(IsLit(arsenal.page.cards[at]) || IsLit(arsenal.customize));
}

/// A player at the highest level, with all attachments and skins, presses every control that has a badge.
TEST(Badges, CanAllBeClearedByFollowingThem) {
    Badged menu;
    for (const auto& part : menu.Get<inventory::IAttachmentItemDatabase>().Values()) {
        menu.Give(part.AttachmentId);
    }
    for (const auto& item : menu.Get<meta::ITradeItemDatabase>().Values()) {
        if (item.Type == meta::ETradeItemType::CharacterSkin) {
            menu.Give(item.Id);
        }
    }
    menu.ReachLevel(meta::IPlayerLevelController::LevelLimit);
    const MainWindowView& home = menu.View<MainWindowPresenter>();
    std::map<platform::Control*, int> presses;
    // Finds the lit control with the fewest presses so far, or null if there is none. A badge can
    // stay after a press because of something deeper, and the count makes the search move on: a
    // control pressed once comes before one pressed three times. Among equals the first one found
    // wins.
    const auto next = [&]() -> platform::Control* {
        platform::Control* least = nullptr;
        for (platform::Control* control :
             menu.Get<shell::CanvasProvider>().Canvas().Object().FindAllInChildren<platform::Control>()) {
            const platform::SceneObject* badge = control->Object().FindInChildren(platform::BadgeName);
            // The play button is never pressed, and its badge has to vanish once the items are
            // viewed.
            if (badge && badge->IsActive() && control != &home.battle.play &&
                (!least || presses[control] < presses[least])) {
                least = control;
            }
        }
        return least;
    };
    menu.Open<LoadoutWindowPresenter>();
    ASSERT_TRUE(menu.IsNew(Badges::LoadoutButton));
    int steps = 0;
    // Ends when Back has led out to the main window. The limit stops the loop if a badge never
    // clears, and the check below then fails.
    for (constexpr int Most = 3000; steps < Most && !menu.IsOnTop<MainWindowPresenter>(); ++steps) {
        if (platform::Control* control = next()) {
            ++presses[control];
            control->OnKeyPress();
        } else {
            menu.Get<shell::WindowsController>().Back();
        }
    }
    EXPECT_FALSE(menu.IsNew(Badges::MainMenuBattleButton)) << "after " << steps << " presses";
    EXPECT_FALSE(IsLit(home.loadout) || IsLit(home.battle.play));
}

TEST(Badges, IgnoreItemsThatWereBoughtOrOwnedFromTheStart) {
    Badged menu;
    menu.Get<meta::IInventory>().Add(meta::ECurrencyType::Cores, 10'000);
    ASSERT_TRUE(menu.Get<meta::IPlayerWeaponsController>().TryBuyWeapon(Stinger));
    EXPECT_FALSE(menu.IsNew(Badges::MainMenuBattleButton));
}

/// The record of new content is missing, has default values, or is from a higher level than the player's. The last
/// case happens after an older saved game has been restored.
TEST(Badges, AreNotShownForOldItemsAfterAnUpdate) {
    for (const std::optional<int32_t> rank : {std::optional<int32_t>(), {0}, {40}}) {
        // The level and the record have to be in storage before the menu compares them.
        Badged menu({.language = "English", .menuTools = {[&](core::Container& project) {
                                                project.Get<meta::Stored<meta::PlayerLevelData>>().Set({.Level = 20});
                                                if (rank) {
                                                    project.Get<meta::Stored<meta::PlayerNewContentData>>().Set(
                                                        {.PlayerRank = *rank});
                                                }
                                            }}});
        EXPECT_FALSE(menu.IsNew(Badges::MainMenuBattleButton));
        // Reads the saved data itself instead of the object in memory. In all three cases the rank
        // becomes the player's level, so 40 drops to 20.
        EXPECT_EQ(storage::GetObject<meta::PlayerNewContentData>(menu.Get<storage::IDataService>(),
                                                                 meta::PlayerNewContentData::StoreKey)
                      ->PlayerRank,
                  20)
            << "the level is saved, in case the game is closed after the next match";
        menu.ReachLevel(30);
        EXPECT_TRUE(menu.IsNew(Badges::PassiveAbilityButton));
        // Hunt comes with level 2, which is below the saved 20, so a later level doesn't make it
        // new.
        EXPECT_FALSE(menu.IsNew(NotificationElemId::From(AbilityId("Hunt"))));
    }
}

TEST(Badges, ForgetItemsThatNoLongerExist) {
    // The drum exists and the other ids don't. It shows that unknown ids are removed one by one
    // and the rest of the list is kept.
    Badged menu({.language = "English", .menuTools = {[](core::Container& project) {
                                            project.Get<meta::Stored<meta::PlayerNewContentData>>().Set(
                                                {.PlayerRank = 1,
                                                 .Attachments = {"Lost.Muzzle", Drum.ToText()},
                                                 .Abilities = {"Lost"},
                                                 .Weapons = {"Weapon.Lost"},
                                                 .Skins = {"character.skin.Lost"},
                                                 .LimitedOffers = {"lost"}});
                                        }}});
    EXPECT_EQ(menu.Get<meta::Stored<meta::PlayerNewContentData>>().Get(),
              (meta::PlayerNewContentData{.PlayerRank = 1, .Attachments = {Drum.ToText()}}));
}

TEST(Badges, AreNotDuplicatedWhenAWindowReopens) {
    Badged menu;
    menu.Give(Drum);
    // Counts the badge objects in the canvas and adds the stored text, which would reveal entries
    // that pile up there without being visible.
    const auto count = [&] {
        int badges = 0;
        for (const auto* object :
             menu.Get<shell::CanvasProvider>().Canvas().Object().FindAllInChildren<platform::Rectangle>()) {
            badges += object->Object().Name() == platform::BadgeName;
        }
        return std::pair(badges, menu.Get<storage::IDataService>().GetString("NotificationsCachekey"));
    };
    const auto visit = [&] {
        menu.Open<ArsenalWindowPresenter>();
        menu.Get<shell::WindowsController>().Back();
        menu.Open<SkinShopWindowPresenter>();
        menu.Get<shell::WindowsController>().Back();
    };
    visit();
    const auto once = count();
    for (int i = 0; i < 9; ++i) {
        visit();
    }
    EXPECT_EQ(count(), once);
}

TEST(Badges, ShowDuringAMatchWhetherTheMenuHasNews) {
    enum class Reason { None, Menu, Quest, Level };
    for (const Reason reason : {Reason::None, Reason::Menu, Reason::Quest, Reason::Level}) {
        Badged menu;
        // Given in the menu, so the news has to be carried over into the match.
        if (reason == Reason::Menu) {
            menu.Give(Drum);
        }
        menu.Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(game::EGameMode::Deathmatch);
        menu.Frame();
        menu.game.StartMatch();
        core::Container& match = menu.game.Match();
        if (reason == Reason::Quest) {
            // Adding the whole goal completes the quest at once, whatever its progress was.
            meta::QuestEntity& quest = *match.Get<meta::QuestEntityController>().All().at(0);
            quest.IncrementProgress(quest.QuestModel.Goal);
        } else if (reason == Reason::Level) {
            // Uses the controller of the match rather than the menu's, and level 2 already brings
            // a new ability.
            ReachLevel(match.Get<meta::IPlayerLevelController>(), 2);
        }
        platform::Rectangle& area = match.Get<shell::CanvasProvider>().Canvas();
        platform::Button& exit = platform::AddButton(area, {}, "");
        // The button is connected after the event, so its badge has to show the news that already
        // exists.
        match.Get<INotificationSystem>().Notify(exit, Badges::LoadoutButton);
        EXPECT_EQ(IsLit(exit), reason != Reason::None) << static_cast<int>(reason);
    }
}

} // namespace app
