/*
 * Plays through the arsenal part of the menu by clicking the controls of its views, then checks
 * the services behind them. The Arsenal fixture starts a menu with a fixed level and amount of
 * Cores, and its Pick turns a weapon into the index of its card, so that tests can name weapons
 * instead of positions. Clicks change the player's weapons, loadout or upgrades, and the tests
 * read these back from the container. One test carries the result into a match, and another
 * renders the weapon stand offscreen to compare pictures.
 */
#include "app/menu/MenuGame.h"
#include "battle/players/LocalPlayer.h"
#include "core/entities/EntitiesContext.h"
#include "inventory/ItemsConst.h"
#include "menu/arsenal/ArsenalWindow.h"
#include "menu/arsenal/AttachmentsWindow.h"
#include "menu/arsenal/UpgradesWindow.h"
#include "menu/loadout/LoadoutWindow.h"
#include "menu/shop/BankWindow.h"
#include "menu/shop/LootBoxShopWindow.h"
#include "platform/DriverLeaks.h"
#include "platform/host/Desktop.h"
#include "weapons/Weapons.h"

#include <gmock/gmock.h>

#include <random>

namespace app {

using namespace menu;
using namespace inventory::ItemsConst;
using inventory::AttachmentId;
using inventory::EAttachmentType;
using inventory::ItemId;
using testing::ElementsAre;

namespace {

/// A level 12 player with some money.
struct Arsenal : MenuGame {
    Arsenal() {
        ReachLevel(12);
        Own(1000);
    }
    // Sets the amount instead of adding to it, so a test can give the player exactly the price or
    // one Core less.
    void Own(int32_t cores) { Get<meta::IInventory>().Set(meta::ToTradeItem(meta::ECurrencyType::Cores), cores); }
    void Open(meta::ELoadoutButtonType slot = meta::ELoadoutButtonType::PrimaryWpn) {
        windows.Window<ArsenalWindowPresenter, ArsenalWindowOpenArgs>().Open({slot, {}});
    }
    /// Presses the weapon's card in the list.
    void Pick(const ItemId& weapon) {
        // The view's cards have the same order as the list for the selected tab, which makes the
        // index valid for both. The weapon must therefore be in that tab.
        const std::vector<WeaponCard> cards = shelf.GetCards(static_cast<ETabType>(view.tabs.Selected()));
        const auto found = std::ranges::find(cards, weapon, &WeaponCard::weapon);
        // A failure returns from Pick alone, before an index past the last card is used, and the
        // calling test goes on.
        ASSERT_NE(found, cards.end()) << weapon.ToText();
        view.page.cards[static_cast<size_t>(found - cards.begin())].OnClick();
    }
    const meta::LoadoutSettingsData& Loadout() { return Get<meta::ILoadoutSettingsProvider>().Get(); }
    void Answer(bool isYes) {
        auto& question = View<PurchasePopUpWindowPresenter>();
        (isYes ? question.yes : question.no).OnClick();
    }

    shell::WindowsController& windows = Get<shell::WindowsController>();
    WeaponCardList& shelf = Get<WeaponCardList>();
    ArsenalWindowView& view = View<ArsenalWindowPresenter>();
};

} // namespace

TEST(Arsenal, ShowsHowToGetEachWeapon) {
    std::map<int32_t, std::vector<std::string>> unlocked{
        {12, {"Weapon.Strip", "Weapon.Stinger", "Weapon.A45", "Weapon.HeavyRain", "Weapon.MeleeKatana"}},
        {13, {"Weapon.MeleeSledgehammer"}},
        {14, {"Weapon.Liberator"}},
        {15, {"Weapon.Cavalier"}}};
    Arsenal arsenal;
    for (const meta::LevelModel& level : arsenal.Get<meta::ILevelModelDatabase>().Values()) {
        // A level missing from the map gets an empty list, so no other level unlocks a weapon.
        // This has to precede GetCards, which derives the states from the levels.
        const_cast<meta::LevelModel&>(level).UnlockWeapons = unlocked[level.Level];
    }
    // The Strip is also in the list of level 12, so this shows that owning a weapon takes
    // precedence over Buyable.
    arsenal.Get<meta::IPlayerWeaponsController>().AddWeapon(Strip);
    using enum ECardState;
    // The order counts too: equipped weapons come first, then owned, buyable and locked ones. With
    // the player at level 12, the lists above make the weapons of level 12 buyable and those of
    // levels 13 to 15 locked.
    const std::vector<std::pair<ItemId, ECardState>> expected = {
        {Spearhead, Equipped}, {Fx200, Equipped},  {CombatKnife, Owned},
        {Strip, Owned},        {Stinger, Buyable}, {A45, Buyable},
        {HeavyRain, Buyable},  {Katana, Buyable},  {ItemId("Weapon.MeleeSledgehammer"), Locked},
        {Liberator, Locked},   {Cavalier, Locked}, // the locked weapons require higher levels
    };
    std::vector<std::pair<ItemId, ECardState>> cards;
    for (const WeaponCard& card : arsenal.shelf.GetCards(ETabType::All)) {
        if (std::ranges::count(expected, card.weapon, &std::pair<ItemId, ECardState>::first) > 0) {
            cards.emplace_back(card.weapon, card.state);
        }
    }
    EXPECT_EQ(cards, expected);

    arsenal.Open();
    // Tells whether the buttons to equip, buy and upgrade are visible, in this order. An equipped
    // weapon leaves just the upgrade, an owned one adds equip, a buyable one shows buy alone and a
    // locked one none.
    const auto buttons = [&] {
        const ContextButton& context = arsenal.view.page.context;
        return std::tuple(IsSeen(context.equip), IsSeen(context.buy.button), IsSeen(arsenal.view.upgrade));
    };
    arsenal.Pick(Fx200);
    EXPECT_EQ(buttons(), std::tuple(false, false, true));
    arsenal.Pick(Strip);
    EXPECT_EQ(buttons(), std::tuple(true, false, true));
    arsenal.Pick(Stinger);
    EXPECT_EQ(buttons(), std::tuple(false, true, false));
    arsenal.Pick(Cavalier);
    EXPECT_EQ(buttons(), std::tuple(false, false, false)) << "a label names the level that unlocks the weapon";
}

TEST(Arsenal, OpensWithTheWeaponOfTheSelectedSlot) {
    Arsenal arsenal;
    arsenal.windows.Window<LoadoutWindowPresenter>().Open();
    const auto& loadout = arsenal.View<LoadoutWindowPresenter>();
    const auto& shown = arsenal.Get<WeaponStandPresenter>().view->name;
    loadout.secondary.button.OnClick();
    EXPECT_EQ(shown.Get(), "FX200");
    arsenal.view.tabs.Select(static_cast<int>(ETabType::Smg));
    arsenal.Pick(Stinger);
    arsenal.view.customize.OnClick();
    // The first Back returns from the attachments to the arsenal and the second one to the
    // loadout. Opening the arsenal again from the other slot must replace the Stinger as the
    // selection.
    arsenal.windows.Back();
    EXPECT_EQ(shown.Get(), "Stinger") << "the weapon stays selected";
    arsenal.windows.Back();
    loadout.primary.button.OnClick();
    EXPECT_EQ(shown.Get(), "Spearhead");
    EXPECT_TRUE(arsenal.view.page.cards[0].IsChosen()) << "the card is selected";
}

TEST(Arsenal, KeepsAnEquippedWeaponVisibleAndSelected) {
    using platform::Key;
    Arsenal arsenal;
    arsenal.Get<meta::IPlayerWeaponsController>().AddWeapon(Cavalier);
    arsenal.Open(meta::ELoadoutButtonType::SecondaryWpn);
    arsenal.Play(0.5);
    std::string pressed;
    core::Lifetime subscriptions;
    arsenal.game.Host().Interface().OnPress.Subscribe(
        subscriptions, [&](const platform::PointerTarget& target) { pressed = target.Object().Name(); });
    // Moves the selection along the keys, confirms with Enter and returns the name of the last
    // pressed object. If Enter hits nothing, the name from the call before is returned, so
    // consecutive calls expect different names.
    const auto press = [&](std::initializer_list<Key> way) {
        for (const Key key : way) {
            arsenal.PressKey(key);
        }
        arsenal.PressKey(Key::Enter);
        return pressed;
    };
    EXPECT_EQ(press({Key::Down}), "Weapon.FX200") << "the selection starts at the weapon in this slot";
    EXPECT_EQ(press({Key::Right, Key::Right}), "Weapon.Cavalier");
    EXPECT_EQ(press({Key::Right, Key::Down, Key::Down}), "Windows/Arsenal.Equip");
    // Equipping moves the card to index 1, behind the Spearhead, because equipped weapons are
    // sorted first.
    EXPECT_EQ(arsenal.view.page.cards[1].Object().Name(), "Weapon.Cavalier")
        << "the card is next to the other equipped weapon";
    arsenal.Play(0.4); // long enough that the next press doesn't count as a double click
    EXPECT_EQ(press({}), "Weapon.Cavalier");
}

TEST(Arsenal, SortsCardsRegardlessOfTheOrderInTheData) {
    struct Shuffled : inventory::IWeaponItemsDatabase {
        const std::vector<inventory::WeaponItem>& GetItems() const override { return items; }
        // The pointer leads into items, so after a shuffle it may refer to another weapon.
        const inventory::WeaponItem* TryGet(const ItemId& id) const override {
            const auto found = std::ranges::find(items, id, &inventory::WeaponItem::ParentId);
            return found == items.end() ? nullptr : &*found;
        }
        std::vector<inventory::WeaponItem> items;
    };
    Arsenal arsenal;
    Shuffled table;
    table.items = arsenal.Get<inventory::IWeaponItemsDatabase>().GetItems();
    // Takes everything except the weapon table from the same menu, so a difference between the two
    // lists can come only from the order of that table.
    const WeaponCardList shelf(
        arsenal.Get<inventory::IItemsDatabase>(), table, arsenal.Get<meta::ILoadoutSettingsProvider>(),
        arsenal.Get<meta::IPlayerWeaponsController>(), arsenal.Get<meta::UnlockedContentController>(),
        arsenal.Get<meta::ILevelModelDatabase>(), arsenal.Get<meta::ILootBoxModelDatabase>(),
        arsenal.Get<meta::ILoadoutWeaponAttachmentStorage>(), arsenal.Get<shell::IRarityDatabase>(),
        arsenal.Get<ItemThumbnails>());
    const auto order = [](const WeaponCardList& of) {
        std::vector<ItemId> weapons;
        for (const WeaponCard& card : of.GetCards(ETabType::All)) {
            weapons.push_back(card.weapon);
        }
        return weapons;
    };
    std::mt19937 random(1);
    for (int i = 0; i < 20; ++i) {
        std::ranges::shuffle(table.items, random);
        EXPECT_EQ(order(shelf), order(arsenal.shelf));
    }
}

TEST(Arsenal, SellsWeaponsOnlyIfThePlayerConfirmsAndHasEnoughMoney) {
    // With exactly the price, the answer alone decides. With one Core less, a yes isn't enough.
    const struct {
        int32_t missing; // Cores
        bool isYes;
        bool isBought;
    } cases[] = {{0, true, true}, {0, false, false}, {1, true, false}};
    for (const auto& c : cases) {
        Arsenal arsenal;
        arsenal.Own(arsenal.Get<inventory::IItemsDatabase>().Get(Stinger)->Price - c.missing);
        arsenal.Open();
        arsenal.Pick(Stinger);
        arsenal.view.page.context.buy.button.OnClick();
        arsenal.Answer(c.isYes);
        EXPECT_EQ(arsenal.Get<meta::IPlayerWeaponsController>().HasWeapon(Stinger), c.isBought) << c.missing;
        EXPECT_EQ(IsSeen(arsenal.view.page.context.equip), c.isBought);
        arsenal.Play(0.5);
        EXPECT_EQ(arsenal.Get<WeaponStandPresenter>().view->light.tint.upper.a > 0, c.isBought);
        EXPECT_EQ(arsenal.IsOnTop<BankShopWindowPresenter>(), c.isYes && !c.isBought)
            << "the shop for Cores opens if the player has too few";
    }
}

TEST(Arsenal, SellsOnlyOneUpgradeOnADoubleClick) {
    Arsenal arsenal;
    // Pays for both upgrades, so a lack of money can't be what stops the second tap.
    arsenal.Own(10000);
    arsenal.Open();
    // No card was picked, so this concerns the Spearhead, the weapon in the primary slot that Open
    // uses by default.
    arsenal.view.upgrade.OnClick();
    arsenal.Play(0.5);
    const platform::Button& upgrade = arsenal.View<WeaponUpgradesWindowPresenter>().upgrade.button;
    const auto level = [&] { return arsenal.Get<meta::IWeaponUpgradesController>().GetUpgradeLevel(Spearhead); };
    const int32_t before = level();
    arsenal.Tap(upgrade);
    arsenal.Play(0.1);
    arsenal.Tap(upgrade);
    EXPECT_EQ(level(), before + 1);
    // Together with the 0.1 seconds above, about half a second lies between the first tap and the
    // third, which counts again.
    arsenal.Play(0.4);
    arsenal.Tap(upgrade);
    EXPECT_EQ(level(), before + 2) << "by now the player has seen the new price";
}

TEST(Arsenal, PassesTheChosenEquipmentOnToTheMatch) {
    Arsenal arsenal;
    const AttachmentId drum("Stinger.Ammunition.Drum");
    arsenal.Get<meta::IPlayerWeaponsController>().AddWeapon(Stinger);
    arsenal.Get<meta::IPlayerWeaponsController>().AddAttachment(drum);

    arsenal.Open(meta::ELoadoutButtonType::SecondaryWpn);
    arsenal.Pick(Stinger);
    EXPECT_EQ(arsenal.view.page.context.equip.Object().FindInChildren<platform::Text>()->Get(), "Replace FX200");
    arsenal.view.page.context.equip.OnClick();
    EXPECT_EQ(arsenal.Loadout().SecondaryWeapon, Stinger);
    EXPECT_EQ(arsenal.Loadout().PrimaryWeapon, Spearhead);

    arsenal.view.customize.OnClick();
    WeaponAttachmentsWindowView& fitting = arsenal.View<WeaponAttachmentsWindowPresenter>();
    fitting.tabs.Select(static_cast<int>(EAttachmentType::Ammunition));
    const auto& stats = arsenal.Get<meta::IWeaponStatsProvider>();
    // Read before the card is clicked, because the checks below compare the preview and the final
    // magazine with it.
    const int32_t plain = stats.GetStats(Stinger).Magazine.now;
    // Card 0 stands for the default part, so the drum is at index 1.
    fitting.page.cards[1].OnClick();
    EXPECT_EQ(stats.GetStats(Stinger).Magazine.now, plain) << "the attachment is only previewed";
    fitting.page.context.equip.OnClick();
    arsenal.windows.Back();

    arsenal.view.upgrade.OnClick();
    arsenal.View<WeaponUpgradesWindowPresenter>().upgrade.button.OnClick();
    const meta::WeaponStatsData shown = stats.GetStats(Stinger);
    EXPECT_EQ(shown.Level, 1);
    EXPECT_EQ(shown.Magazine.now, plain + 15);

    arsenal.Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(game::EGameMode::Deathmatch);
    arsenal.Frame();
    arsenal.game.StartMatch();
    arsenal.Play(0.2);
    core::Container& match = arsenal.game.Match();
    const core::EntityId self = match.Get<battle::ILocalPlayerProvider>().EntityId();
    // Index 0 is expected to hold the secondary weapon, although the Spearhead is in the loadout
    // too.
    const auto held = match.Get<weapons::IPlayerWeaponHelper>().TryGetWeaponFromInventory(self, 0);
    ASSERT_TRUE(held);
    EXPECT_EQ(held->ItemId, Stinger);
    EXPECT_EQ(held->UpgradeLevel, 1);
    EXPECT_THAT(held->Attachments, ElementsAre(drum));
}

/// Also saves a sheet with images of all attachments, for manual inspection.
TEST(Arsenal, ShowsADifferentModelForEachAttachment) {
    // Declared before the menu and the desktop so that it is destroyed after them.
    const DriverLeaks ignored;
    Arsenal arsenal;
    platform::Desktop desktop(arsenal.game.Host(), {.width = 640, .height = 360, .isOffscreen = true});
    auto& stand = arsenal.Get<WeaponStandPresenter>();
    const auto see = [&] {
        const platform::Bitmap whole = desktop.RunFor(0.5f);
        const platform::Rectangle& area = stand.view->stage.Object().Get<platform::Rectangle>();
        const platform::Vector2 from = area.ToScreen(area.LocalBox().min);
        const platform::Vector2 to = area.ToScreen(area.LocalBox().max);
        platform::Bitmap stage{static_cast<int>(to.x - from.x), static_cast<int>(to.y - from.y), {}};
        for (int y = 0; y < stage.height; ++y) {
            // Screen coordinates grow upwards and bitmap rows downwards. With a height of 360 and
            // an upper edge at 300, the copy starts at row 60.
            const int row = whole.height - static_cast<int>(to.y) + y;
            // Three bytes per pixel: row 60 and column 100 of a picture 640 wide start at byte
            // 115500.
            const auto start = whole.pixels.begin() + 3 * (row * whole.width + static_cast<int>(from.x));
            stage.pixels.insert(stage.pixels.end(), start, start + 3 * stage.width);
        }
        return stage;
    };
    std::vector<platform::Bitmap> pictures;
    // Shared by all weapons, so a picture must differ from those of other weapons too. Inserting
    // pixels that are already in the set returns false and fails the check.
    std::set<std::vector<uint8_t>> different;
    const auto& table = arsenal.Get<inventory::IAttachmentItemDatabase>();
    WeaponAttachmentsWindowView& fitting = arsenal.View<WeaponAttachmentsWindowPresenter>();
    for (const WeaponCard& card : arsenal.shelf.GetCards(ETabType::All)) {
        arsenal.windows.Window<WeaponAttachmentsWindowPresenter, ItemId>().Open(card.weapon);
        const size_t first = pictures.size();
        // Blade has to be the last kind, because kinds with higher values aren't visited.
        for (int kind = 0; kind <= static_cast<int>(EAttachmentType::Blade); ++kind) {
            if (!arsenal.Get<AttachmentCardList>().HasTab(card.weapon, static_cast<EAttachmentType>(kind))) {
                continue;
            }
            fitting.tabs.Select(kind);
            for (size_t i = 1; i < fitting.page.cards.Size(); ++i) {
                fitting.page.cards[i].OnClick();
                pictures.push_back(see());
                EXPECT_TRUE(different.insert(pictures.back().pixels).second) << card.weapon.ToText() << " " << kind;
            }
        }
        EXPECT_EQ(pictures.size() - first, inventory::GetNonDefaultAttachmentsForItem(table, card.weapon).size())
            << card.weapon.ToText() << " has attachments that aren't offered: AttachmentCardList::HasTab";
        arsenal.windows.Back();
    }
    platform::Sheet(pictures, 8).SavePng(testing::TempDir() + "fracas-arsenal.png");
}

} // namespace app
