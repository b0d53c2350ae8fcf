#include "app/menu/MenuGame.h"
#include "inventory/ItemsConst.h"
#include "menu/arsenal/ArsenalWindow.h"
#include "menu/loadout/AbilityUpgrades.h"
#include "menu/loadout/LoadoutWindow.h"
#include "menu/loadout/SkinShop.h"
#include "menu/shop/BankWindow.h"
#include "menu/shop/PurchasePopUps.h"
#include "meta/loadout/MatchLoadout.h"
#include "net/session/NetworkGameCreator.h"

#include <gmock/gmock.h>

namespace app {

using namespace menu;
using namespace inventory::ItemsConst;
using inventory::AbilityId;
using meta::ELoadoutButtonType;

namespace {

const inventory::ItemId RareArmor("Armor.Rare");

struct Soldier : MenuGame {
    explicit Soldier(int32_t level = 1) { ReachLevel(level); }
    void Own(const char* item, int32_t amount) { Get<meta::IInventory>().Set(meta::TradeItemId(item), amount); }
    LoadoutSlotContent Place(ELoadoutButtonType slot) { return Get<LoadoutSlots>().GetContent(slot); }
    const meta::LoadoutSettingsData& Loadout() { return Get<meta::ILoadoutSettingsProvider>().Get(); }
    int32_t UnlockLevel(const AbilityId& ability) {
        return meta::FindUnlockLevel(Get<meta::ILevelModelDatabase>(), ability).value();
    }
    int32_t UnlockLevel(const inventory::ItemId& armor) {
        return meta::FindConsumableUnlockLevel(Get<meta::ILevelModelDatabase>(), armor).value();
    }
    template <class Presenter>
    ContextButton& Open() {
        windows.Window<Presenter>().Open();
        return View<Presenter>().page.context;
    }
    template <class Presenter>
    void Pick(size_t card) {
        View<Presenter>().page.cards[card].OnClick();
    }

    shell::WindowsController& windows = Get<shell::WindowsController>();
};

} // namespace

// Otherwise, upgrades would cost money and do nothing online.
TEST(Loadout, IncludesWeaponUpgradesOnline) {
    Soldier soldier;
    soldier.Get<meta::IWeaponUpgradesController>().TryUpgradeForFreeCheat(Spearhead);
    EXPECT_EQ(soldier.Get<net::ILocalPlayerIdentity>().Info().LoadoutInfo.GetWeaponUpgradeLevel(Spearhead), 1);
}

TEST(LoadoutSlots, UnlockLevelByLevel) {
    using enum ELoadoutButtonState;
    using enum ELoadoutButtonType;
    Soldier soldier;
    const std::pair<meta::ELoadoutButtonType, int32_t> slots[] = {
        {Armor, soldier.UnlockLevel(inventory::ItemsConst::Armor)},
        {Active, soldier.UnlockLevel(AbilityId("Hunt"))},
        {Passive1, soldier.UnlockLevel(AbilityId("Passive.Technician"))},
        {Passive2, soldier.UnlockLevel(AbilityId("Passive.Agility"))}};
    for (int32_t level = 1; level <= 10; ++level) {
        soldier.ReachLevel(level);
        for (const auto& [slot, unlockLevel] : slots) {
            EXPECT_EQ(soldier.Place(slot).state, level < unlockLevel ? Lock : Empty)
                << core::ToText(slot) << " at level " << level;
        }
        EXPECT_EQ(soldier.Place(PrimaryWpn).state, Selected);
        for (const meta::ELoadoutButtonType slot : {Armor, Active}) {
            EXPECT_FALSE(soldier.Place(slot).note.IsEmpty())
                << "the note explains the slot, or names the level that unlocks it";
        }
    }
    soldier.Get<meta::IWeaponUpgradesController>().TryUpgradeForFreeCheat(Spearhead);
    EXPECT_THAT(soldier.Place(PrimaryWpn).note.ToText(), testing::StartsWith("Level 1 of "));
    EXPECT_FALSE(soldier.Place(Consumables).isWarning);
    soldier.Own("Consumable.SimpleGrenade", 0);
    EXPECT_TRUE(soldier.Place(Consumables).isWarning);
}

TEST(EquipmentSelection, OffersToEquipOwnedArmourAndToBuyUnlockedArmour) {
    Soldier soldier;
    soldier.ReachLevel(soldier.UnlockLevel(RareArmor)); // light armour was the reward for an earlier level
    soldier.Own("currency.Cores", 100'000);
    ContextButton& context = soldier.Open<ArmorSelectionWindowPresenter>();
    EXPECT_TRUE(IsSeen(context.equip));
    context.equip.OnClick();
    EXPECT_EQ(soldier.Loadout().Armor, Armor);
    EXPECT_FALSE(IsSeen(context.equip));

    soldier.Pick<ArmorSelectionWindowPresenter>(2);
    EXPECT_FALSE(IsSeen(context.equip) || IsSeen(context.buy.button)) << "this armour is still locked";
    soldier.Pick<ArmorSelectionWindowPresenter>(1);
    context.buy.button.OnClick();
    soldier.View<PurchasePopUpWindowPresenter>().yes.OnClick();
    EXPECT_EQ(soldier.Get<meta::IInventory>().GetAmount(meta::TradeItemId(RareArmor.ToText())), 1);
    soldier.Play(3); // until the window for the purchase has closed
    EXPECT_TRUE(IsSeen(context.equip)) << "the purchased item stays selected";
}

TEST(EquipmentSelection, IsSavedForTheNextStart) {
    std::optional<std::string> kept;
    {
        Soldier soldier(10);
        soldier.Open<ArmorSelectionWindowPresenter>().equip.OnClick();
        soldier.windows.Back();
        ContextButton& pocket = soldier.Open<ConsumablesSelectionWindowPresenter>();
        soldier.Pick<ConsumablesSelectionWindowPresenter>(1);
        pocket.equip.OnClick();
        kept = soldier.Get<storage::IDataService>().GetString(meta::LoadoutSettingsData::StoreKey);
    }
    ASSERT_TRUE(kept);
    const auto stored = core::FromJson<meta::LoadoutSettingsData>(*kept, "the store");
    EXPECT_EQ(stored.Armor, Armor);
    EXPECT_EQ(stored.Consumable, Battery);
}

TEST(EquipmentSelection, OffersThePurchaseAgainAfterAVisitToTheShop) {
    Soldier soldier;
    soldier.ReachLevel(soldier.UnlockLevel(RareArmor));
    soldier.Own("currency.Cores", 0);
    ContextButton& context = soldier.Open<ArmorSelectionWindowPresenter>();
    soldier.Pick<ArmorSelectionWindowPresenter>(1);
    context.buy.button.OnClick();
    soldier.View<PurchasePopUpWindowPresenter>().yes.OnClick();
    EXPECT_TRUE(soldier.IsOnTop<BankShopWindowPresenter>());
    soldier.windows.Back();
    soldier.Play(0.1);
    EXPECT_TRUE(soldier.IsOnTop<PurchasePopUpWindowPresenter>());
    soldier.View<PurchasePopUpWindowPresenter>().no.OnClick();
    soldier.Play(0.1);
    EXPECT_TRUE(soldier.IsOnTop<ArmorSelectionWindowPresenter>()) << "the game asks only once";
    EXPECT_TRUE(IsSeen(context.buy.button)) << "the same item stays selected";
}

TEST(EquipmentSelection, ShowsANewAbilityAndOffersItForOnlyOneSlot) {
    Soldier soldier;
    const AbilityId grip("Passive.IronGrip");
    soldier.ReachLevel(soldier.UnlockLevel(grip));
    soldier.windows.Window<LoadoutWindowPresenter, AbilityId>().Open(AbilityId("Passive.Agility"));
    ASSERT_TRUE(soldier.IsOnTop<AbilitySelectionWindowPresenter>());
    auto& view = soldier.View<AbilitySelectionWindowPresenter>();
    view.page.context.equip.OnClick();
    EXPECT_EQ(soldier.Loadout().PassiveAbility1, AbilityId("Passive.Agility"));
    const size_t all = view.page.cards.Size();
    soldier.windows.Back();
    soldier.View<LoadoutWindowPresenter>().passive2.button.OnClick();
    EXPECT_EQ(view.page.cards.Size(), all - 1);

    soldier.Own("currency.Cores", soldier.Get<meta::IAbilityUpgradesController>().GetUpgradePrice(grip)->Amount);
    view.page.cards[1].OnClick();
    view.page.more.OnClick();
    soldier.View<AbilityUpgradesPopUpPresenter>().upgrade.button.OnClick();
    EXPECT_EQ(soldier.Get<meta::IAbilityUpgradesController>().GetUpgradeLevel(grip), 2);
    soldier.View<AbilityUpgradesPopUpPresenter>().upgrade.button.OnClick();
    EXPECT_TRUE(soldier.IsOnTop<BankShopWindowPresenter>());
    soldier.windows.Back();
    view.page.context.equip.OnClick();
    EXPECT_EQ(soldier.Loadout().PassiveAbility2, grip) << "the ability stays selected";
}

TEST(EquipmentSelection, SellsGrenadesWhenThePlayerHasNone) {
    Soldier soldier;
    const meta::Product& pack = *soldier.Get<meta::IProductDatabase>().Get(meta::ProductId("Consumable.SimpleGrenade"));
    soldier.Own("Consumable.SimpleGrenade", 0);
    soldier.Own("currency.Cores", pack.GetPriceWithDiscount());
    soldier.Open<ConsumablesSelectionWindowPresenter>();
    soldier.View<ConsumablesSelectionWindowPresenter>().page.more.OnClick();
    soldier.View<ConsumablesPurchasePopUpPresenter>()
        .packs.Object()
        .FindInChildren<BankProductButton>()
        ->buy.button.OnClick();
    EXPECT_TRUE(soldier.IsOnTop<ConsumablesSelectionWindowPresenter>());
    EXPECT_EQ(soldier.Get<meta::IInventory>().GetAmount(meta::TradeItemId("Consumable.SimpleGrenade")),
              pack.Outcome.at(0).Quantity);
}

TEST(EquipmentSelection, KeepsThePacksOpenAfterAFailedPurchase) {
    Soldier soldier;
    soldier.Open<ConsumablesSelectionWindowPresenter>();
    soldier.View<ConsumablesSelectionWindowPresenter>().page.more.OnClick();
    const meta::Product* pack = soldier.Get<meta::IProductDatabase>().Get(meta::ProductId("Consumable.SimpleGrenade"));
    const_cast<meta::Product*>(pack)->Price = {meta::EPurchaseMethod::Advertise, meta::TradeItemId("films"),
                                               meta::ECurrencyType::Ads, 100}; // more adverts than are available
    soldier.View<ConsumablesPurchasePopUpPresenter>()
        .packs.Object()
        .FindInChildren<BankProductButton>()
        ->buy.button.OnClick();
    ASSERT_TRUE(soldier.IsOnTop<PurchaseErrorWindowPresenter>());
    soldier.View<PurchaseErrorWindowPresenter>().ok.OnClick();
    EXPECT_TRUE(soldier.IsOnTop<ConsumablesPurchasePopUpPresenter>());
}

TEST(Skins, CanBeEquippedWhetherWonOrBought) {
    Soldier soldier;
    soldier.Own("currency.Cores", 100'000);
    soldier.Own("character.skin.Pilot", 1);
    const auto& profile = soldier.Get<shell::ILocalPlayerProfileStorage>();
    ContextButton& context = soldier.Open<SkinShopWindowPresenter>();
    EXPECT_EQ(soldier.View<SkinShopWindowPresenter>().page.cards.Size(), 7u);
    soldier.Pick<SkinShopWindowPresenter>(1); // the rarest skin that the player owns but doesn't wear
    context.equip.OnClick();
    EXPECT_EQ(profile.SkinName(), "Pilot");

    soldier.Pick<SkinShopWindowPresenter>(6); // the most common skin comes last
    context.buy.button.OnClick();
    soldier.View<PurchasePopUpWindowPresenter>().yes.OnClick();
    EXPECT_EQ(profile.SkinName(), "Player");
}

TEST(Skins, CanBePaidForWithAdvertsOnlyWhileEnoughAreAvailable) {
    Soldier soldier;
    auto& plainest = const_cast<meta::Product&>(
        *soldier.Get<meta::IProductDatabase>().Get(meta::ProductId("character.skin.Recruit")));
    plainest.Discount = meta::Discount(0);
    meta::Price& price = plainest.Price;
    price = {meta::EPurchaseMethod::Advertise, meta::TradeItemId("films"), meta::ECurrencyType::Ads, 2};
    soldier.Open<SkinShopWindowPresenter>();
    const auto& cards = soldier.View<SkinShopWindowPresenter>().page.cards;
    EXPECT_EQ(cards.Size(), 6u);
    soldier.windows.Back();

    price.Amount = 1;
    ContextButton& context = soldier.Open<SkinShopWindowPresenter>();
    ASSERT_EQ(cards.Size(), 7u);
    soldier.Pick<SkinShopWindowPresenter>(6);
    context.buy.button.OnClick(); // starts the advert without asking for confirmation
    soldier.Play(8);
    soldier.PressKey(platform::Key::Escape);
    EXPECT_EQ(soldier.Get<shell::ILocalPlayerProfileStorage>().SkinName(), "Player");
}

TEST(AbilityChanges, ShowTheEffectsOfTheNextLevel) {
    using enum players::ECharacterParameter;
    const inventory::ABaseAbilityItem now{.Parameters = {DamageMult, RecoilMult, Range, Health, ResistanceMult},
                                          .ParameterValues = {1.1f, 0.9f, 8, 5, 0.3f}};
    inventory::ABaseAbilityItem next = now;
    next.ParameterValues = {1.2f, 0.8f, 5, 5, 0.2f};
    std::vector<std::string> texts;
    for (const AbilityChange& change : GetChanges(now, &next)) {
        texts.push_back(change.now + " > " + change.next + (change.isBetter ? "" : "?"));
    }
    EXPECT_THAT(texts, testing::ElementsAre("+ 10.0% > + 20.0%", "- 10.0% > - 20.0%", "+ 70.0% > + 80.0%"));

    const inventory::ABaseAbilityItem farther{
        .AbilityId = AbilityId("Passive.Sharpshooter"), .Parameters = {DamageMult}, .ParameterValues = {0.2f}};
    EXPECT_EQ(GetChanges(farther, nullptr).at(0).now, "+ 0.20%/m");
}

} // namespace app
