#include "core/LogCapture.h"
#include "inventory/ItemsConst.h"
#include "meta/Player.h"
#include "meta/trade/Adverts.h"
#include "meta/weapons/PlayerWeaponsController.h"
#include "meta/weapons/Upgrades.h"

#include <gmock/gmock.h>

namespace meta {

using inventory::ItemsConst::Spearhead;
using testing::ElementsAre;

namespace {

EPurchaseResult Buy(Player& player, const std::string& product) {
    std::vector<EPurchaseResult> results;
    player.Get<IStore>().Buy(ProductId(product),
                             [&](const ProductId&, EPurchaseResult result) { results.push_back(result); });
    EXPECT_EQ(results.size(), 1u) << product;
    return results.at(0);
}

int32_t Cores(Player& player) {
    return player.Get<IInventory>().GetAmount(ECurrencyType::Cores);
}

void Own(Player& player, int32_t cores) {
    player.Get<IInventory>().Set(ToTradeItem(ECurrencyType::Cores), cores);
}

} // namespace

TEST(Discount, IsRoundedForDisplayButAppliedExactly) {
    const struct {
        double fraction;
        int32_t amount;
        int32_t percent;
        int32_t charged;
        int32_t shown;
    } cases[] = {{0, 100, 0, 100, 100}, {0.25, 100, 25, 75, 75}, {0.25, 99, 25, 74, 74}, {0.004, 100, 0, 99, 100}};
    for (const auto& c : cases) {
        const Product product{.Price = {.Amount = c.amount}, .Discount = Discount(c.fraction)};
        EXPECT_EQ(product.Discount.Percent(), c.percent);
        EXPECT_EQ(product.Discount.Evaluate(c.amount), c.charged);
        EXPECT_EQ(product.GetPriceWithDiscount(), c.shown);
    }
}

TEST(Products, AreRejectedIfTheyCannotBeSold) {
    const TradeItemEntry item{.Id = TradeItemId("thing")};
    const struct {
        ProductEntry product;
        bool isFine;
    } cases[] = {{{.Price = {.Price = 49.9}, .Items = {{item.Id, 1}}}, true},
                 {{.Price = {.Currency = ECurrencyType::Ads, .Price = 3}, .Items = {{item.Id, 1}}}, true},
                 {{.Price = {.Currency = ECurrencyType::GoldKey, .Price = 3}, .Items = {{item.Id, 1}}}, false},
                 {{.Items = {}}, false},
                 {{.Items = {{item.Id, 0}}}, false},
                 {{.Items = {{TradeItemId("nothing"), 1}}}, false}};
    for (const auto& c : cases) {
        const ProductsDatabaseAsset asset{.ProductEntries = {c.product}, .TradeItemEntries = {item}};
        const TradeItemDatabase items(asset);
        if (c.isFine) {
            EXPECT_EQ(ProductDatabase(asset, items).OnShelf(EProductShelf::None).size(), 1u);
        } else {
            EXPECT_THROW(ProductDatabase(asset, items), core::ArgumentError);
        }
    }
}

TEST(Store, ChargesCoresAndDeliversAtOnce) {
    Player player;
    auto& inventory = player.Get<IInventory>();
    const Product& keys = *player.Get<IProductDatabase>().Get(ProductId("pack.keys.Gold"));
    const int32_t price = keys.GetPriceWithDiscount();
    Own(player, price - 1);
    EXPECT_FALSE(player.Get<IStore>().CanAfford(keys.Id));
    EXPECT_EQ(Buy(player, "pack.keys.Gold"), EPurchaseResult::NotEnoughCurrency);
    EXPECT_EQ(Cores(player), price - 1);

    const int32_t before = inventory.GetAmount(ECurrencyType::GoldKey);
    Own(player, price);
    EXPECT_EQ(Buy(player, "pack.keys.Gold"), EPurchaseResult::Success);
    EXPECT_EQ(Cores(player), 0);
    EXPECT_EQ(inventory.GetAmount(ECurrencyType::GoldKey), before + keys.Outcome[0].Quantity);
    LogCapture log;
    EXPECT_EQ(Buy(player, "no such thing"), EPurchaseResult::Failure);
}

TEST(Store, RefusesToSellItemsThatThePlayerAlreadyOwns) {
    Player player;
    Own(player, 100'000);
    EXPECT_EQ(Buy(player, "character.skin.Pilot"), EPurchaseResult::Success);
    const int32_t left = Cores(player);
    EXPECT_EQ(Buy(player, "character.skin.Pilot"), EPurchaseResult::Failure);
    EXPECT_EQ(Cores(player), left);
    EXPECT_EQ(Buy(player, "premium.7"), EPurchaseResult::Success);
    EXPECT_EQ(Buy(player, "premium.7"), EPurchaseResult::Success) << "premium time can be bought repeatedly";
}

TEST(Store, AcceptsAdvertsAsPaymentOnlyIfEnoughAreAvailable) {
    struct Cinema final : core::Implements<IRewardedAdvertiseProvider> {
        bool IsReady(int32_t films) override { return films <= left; }
        void Show(std::function<void(EShowResult)> onComplete) override { onComplete(next); }
        EShowResult next = EShowResult::Finished;
        int32_t left = 2;
    } cinema;
    Player player;
    const ProductId id("free");
    const ProductsDatabaseAsset asset{
        .ProductEntries = {
            {.Id = id, .Price = {ECurrencyType::Ads, 3}, .Items = {{ToTradeItem(ECurrencyType::Cores), 50}}}}};
    const ProductDatabase products(asset, player.Get<ITradeItemDatabase>());
    StoreController nobodys(products, player.Get<IInventory>(), player.container.All<IPurchaser>());
    const int32_t before = Cores(player);
    const auto buy = [&](StoreController& store) {
        std::optional<EPurchaseResult> answer;
        store.Buy(id, [&](const ProductId&, EPurchaseResult result) { answer = result; });
        return answer;
    };
    EXPECT_FALSE(nobodys.IsOffered(*products.Get(id)));
    EXPECT_EQ(buy(nobodys), EPurchaseResult::Failure);

    core::Container container(&player.container);
    container.BindInstance(cinema);
    container.Bind<AdvertisePurchaser>();
    StoreController store(products, player.Get<IInventory>(), container.All<IPurchaser>());
    EXPECT_FALSE(store.IsOffered(*products.Get(id))) << "only two of the three adverts are available";
    cinema.left = 3;
    EXPECT_TRUE(store.IsOffered(*products.Get(id)) && store.CanAfford(id));
    using enum EPurchaseResult;
    using enum EShowResult;
    for (const auto& [shown, result, won] : {std::tuple(Finished, NotEnoughCurrency, 0),
                                             {Failed, EPurchaseResult::Failure, 0},
                                             {Finished, NotEnoughCurrency, 0},
                                             {Skipped, EPurchaseResult::Failure, 0},
                                             {Finished, Success, 50},
                                             {Finished, Success, 100}}) {
        cinema.next = shown;
        EXPECT_EQ(buy(store), result);
        EXPECT_EQ(Cores(player), before + won);
    }
}

TEST(Store, CompletesPurchasesEvenIfTheReportFails) {
    Player player;
    Own(player, 100'000);
    player.Get<reports::IAnalytics>().Create("an event that somebody forgot to send");
    LogCapture log;
    EXPECT_EQ(Buy(player, "character.skin.Pilot"), EPurchaseResult::Success);
    EXPECT_TRUE(player.Get<IPlayerWeaponsController>().TryBuyWeapon(ItemId("Weapon.A45")));
    EXPECT_EQ(log.Take().size(), 2u);
}

TEST(PlayerWeapons, CanBeBoughtOnceForTheirPrice) {
    Player player;
    auto& weapons = player.Get<IPlayerWeaponsController>();
    const ItemId a45("Weapon.A45");
    const int32_t price = player.Get<inventory::IItemsDatabase>().Get(a45)->Price;
    std::vector<bool> bought;
    core::Lifetime subscriptions;
    weapons.OnWeaponAdded.Subscribe(subscriptions, [&](const ItemId&, bool isBought) { bought.push_back(isBought); });
    Own(player, price - 1);
    EXPECT_FALSE(weapons.TryBuyWeapon(a45));
    Own(player, price + 1);
    EXPECT_TRUE(weapons.CanBuyItem(a45));
    EXPECT_TRUE(weapons.TryBuyWeapon(a45));
    EXPECT_EQ(Cores(player), 1);
    Own(player, 10'000);
    LogCapture log;
    for (const char* other : {"Weapon.A45", "Weapon.MeleeCombatKnife", "Weapon.Fist", "Consumable.Battery", "?"}) {
        EXPECT_FALSE(weapons.TryBuyWeapon(ItemId(other))) << other;
    }
    EXPECT_EQ(Cores(player), 10'000);
    weapons.AddWeapon(a45);
    weapons.AddWeaponAttachmentAndWeapon(AttachmentId("Strip.Skin.Ember"));
    EXPECT_TRUE(weapons.HasWeapon(ItemId("Weapon.Strip")));
    EXPECT_THAT(weapons.GetNonDefaultAttachments(), ElementsAre(AttachmentId("Strip.Skin.Ember")));
    EXPECT_THAT(bought, ElementsAre(true, false));
}

TEST(Attachments, DefaultsAreNotStored) {
    Player player;
    auto& fitted = player.Get<ILoadoutWeaponAttachmentStorage>();
    const AttachmentId brake("Spearhead.Muzzle.Brake"), plain("Spearhead.Muzzle.Default"),
        ember("Spearhead.Skin.Ember");
    const auto muzzle = [&] {
        return fitted.GetSelectedAttachment(Spearhead, inventory::EAttachmentType::Muzzle)->AttachmentId;
    };
    const auto stored = [&] {
        player.EndFrame();
        Player next(player.Disk());
        const auto& all = next.Get<ILoadoutSettingsProvider>().Get().Attachments;
        return all.empty() ? std::vector<AttachmentId>() : all.at(0).Attachments;
    };
    EXPECT_EQ(muzzle(), plain);
    EXPECT_TRUE(fitted.IsEquipped(plain));
    fitted.SetAttachment(Spearhead, brake);
    fitted.SetAttachment(Spearhead, ember);
    EXPECT_EQ(muzzle(), brake);
    EXPECT_FALSE(fitted.IsEquipped(plain));
    EXPECT_THAT(stored(), ElementsAre(brake, ember));
    fitted.SetAttachment(Spearhead, plain);
    EXPECT_EQ(muzzle(), plain);
    EXPECT_THAT(stored(), ElementsAre(ember));
    LogCapture log;
    fitted.SetAttachment(inventory::ItemsConst::Fist, brake);
    EXPECT_EQ(player.Get<ILoadoutSettingsProvider>().Get().Attachments.size(), 1u);
}

template <class Upgrades, class Id>
void ExpectPaidUpToTheLast(Player& player, const Id& id, int32_t first) {
    auto& upgrades = player.Get<Upgrades>();
    ASSERT_GT(upgrades.GetMaxUpgradeLevel(id), first);
    LogCapture log;
    for (int32_t level = first; level < upgrades.GetMaxUpgradeLevel(id); ++level) {
        const UpgradePrice price = upgrades.GetUpgradePrice(id).value();
        Own(player, price.Amount - 1);
        EXPECT_FALSE(upgrades.TryUpgrade(id));
        EXPECT_EQ(upgrades.GetUpgradeLevel(id), level);
        Own(player, price.Amount);
        EXPECT_TRUE(upgrades.TryUpgrade(id));
        EXPECT_EQ(upgrades.GetUpgradeLevel(id), level + 1);
        EXPECT_EQ(Cores(player), 0);
    }
    Own(player, 1'000'000);
    EXPECT_FALSE(upgrades.CanUpgrade(id));
    EXPECT_FALSE(upgrades.TryUpgrade(id));
    EXPECT_EQ(Cores(player), 1'000'000);
}

TEST(Upgrades, CanBeBoughtUpToTheHighestLevel) {
    Player player;
    ExpectPaidUpToTheLast<IWeaponUpgradesController>(player, Spearhead, 0);
    ExpectPaidUpToTheLast<IAbilityUpgradesController>(player, AbilityId("Hunt"), 1);
    ExpectPaidUpToTheLast<IAbilityUpgradesController>(player, AbilityId("Passive.Rage"), 1);
    LogCapture log;
    EXPECT_FALSE(player.Get<IAbilityUpgradesController>().TryUpgrade(AbilityId("Sprint"))) << "has only one level";
    EXPECT_FALSE(player.Get<IWeaponUpgradesController>().TryUpgrade(inventory::ItemsConst::Fist));
    player.EndFrame();

    Player next(player.Disk());
    EXPECT_EQ(*next.Get<inventory::IWeaponUpgradesController>().GetAllUpgrades().Find(Spearhead), 5);
    EXPECT_EQ(next.Get<UnlockedAbilitiesProvider>().GetAbilityData(AbilityId("Hunt")).Level, 10);
}

TEST(Upgrades, ClampStoredLevelsToValidOnes) {
    StoredValues kept =
        With({}, "PlayerWeaponUpgrades",
             R"({"Upgrades":[{"WeaponId":"Weapon.Spearhead","Level":-3},{"WeaponId":"Weapon.FX200","Level":99}]})");
    kept = With(kept, "PlayerAbilityUpgrades", R"({"Upgrades":[{"AbilityId":"Hunt","Level":99}]})");
    Player player(kept);
    auto& upgrades = player.Get<IWeaponUpgradesController>();
    Own(player, 100'000);
    EXPECT_TRUE(upgrades.TryUpgrade(Spearhead));
    EXPECT_EQ(*upgrades.GetAllUpgrades().Find(Spearhead), 1);
    EXPECT_EQ(*upgrades.GetAllUpgrades().Find(ItemId("Weapon.FX200")), 5);
    EXPECT_EQ(player.Get<UnlockedAbilitiesProvider>().GetAbilityData(AbilityId("Hunt")).Level, 10);
}

TEST(Upgrades, ChargeOnceForTheLastLevelEvenIfAListenerBuysItToo) {
    Player player;
    auto& upgrades = player.Get<IWeaponUpgradesController>();
    Own(player, 1'000'000);
    while (upgrades.GetUpgradeLevel(Spearhead) + 1 < upgrades.GetMaxUpgradeLevel(Spearhead)) {
        ASSERT_TRUE(upgrades.TryUpgrade(Spearhead));
    }
    const int32_t left = Cores(player) - upgrades.GetUpgradePrice(Spearhead).value().Amount;
    core::Lifetime subscriptions;
    player.Get<IInventory>().OnCurrencyChange.Subscribe(subscriptions, [&] { upgrades.TryUpgrade(Spearhead); });
    LogCapture log;
    EXPECT_TRUE(upgrades.TryUpgrade(Spearhead));
    EXPECT_EQ(Cores(player), left);
}

} // namespace meta
