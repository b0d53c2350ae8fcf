/*
 * Checks the reports sent for levels and purchases, and the stored form of hints, using a meta
 * Player with its services. ReportCapture hears both analytics services, so a level or a purchase
 * gives a line for each, and Take clears them before the next step.
 */
#include "inventory/ItemsConst.h"
#include "meta/Hints.h"
#include "meta/Player.h"
#include "meta/levels/Levels.h"
#include "meta/trade/Store.h"

#include <gmock/gmock.h>

namespace reports {

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;

TEST(Reports, SendLevelsAndPurchasesToBothAnalyticsServices) {
    meta::Player player;
    auto& reports = player.Get<ReportCapture>();
    player.Get<meta::IInventory>().Set(meta::ToTradeItem(meta::ECurrencyType::Cores), 100);
    // Drops whatever setting the balance may have reported.
    reports.Take();
    auto& level = player.Get<meta::IPlayerLevelController>();
    level.AddExp(level.Model().Exp);
    const int32_t cores = player.Get<meta::IInventory>().GetAmount(meta::ECurrencyType::Cores);
    // The space after the number keeps a longer one from matching, such as 1000 when 100 is
    // expected.
    EXPECT_THAT(reports.Take(), ElementsAre(HasSubstr(core::Format("progress.level_up level=2 cores={0} ", cores)),
                                            "level_up level=2"));

    // This only reports and takes no cores, so the balance in the text is unchanged. The object
    // type is the middle part of the id in lower case.
    player.Get<meta::ISpendsAnalytics>().SendPurchase("Character.SKIN.Pilot", meta::ECurrencyType::Cores, 30);
    EXPECT_THAT(
        reports.Take(),
        ElementsAre("progress.purchase purchase_id=skin purchase_type=Consumable count=1 price=30 currency=cores",
                    core::Format("spends platform=Linux currency=cores object=Character.SKIN.Pilot object_type=skin "
                                 "amount=30 rank=2 matches=0 wins=0 cores={0}",
                                 cores)));

    const meta::Product& keys = *player.Get<meta::IProductDatabase>().Get(meta::ProductId("pack.keys.Bronze"));
    const int32_t keysPrice = keys.GetPriceWithDiscount();
    const int32_t weaponPrice = player.Get<inventory::IItemsDatabase>().Get(inventory::ItemsConst::A45)->Price;
    const auto payment = [](int32_t amount, int32_t balance) {
        return Contains(
            AllOf(HasSubstr(core::Format("amount={0} ", amount)), EndsWith(core::Format(" cores={0}", balance))));
    };
    // Exactly enough for both. If the keys cost 20 and the weapon 50, the reports show balances of
    // 70 and then 50.
    player.Get<meta::IInventory>().Set(meta::ToTradeItem(meta::ECurrencyType::Cores), keysPrice + weaponPrice);
    player.Get<meta::IStore>().Buy(keys.Id, [](const auto&...) {});
    EXPECT_THAT(reports.Take(), payment(keysPrice, keysPrice + weaponPrice));
    player.Get<meta::IPlayerWeaponsController>().TryBuyWeapon(inventory::ItemsConst::A45);
    EXPECT_THAT(reports.Take(), payment(weaponPrice, weaponPrice)) << "reports contain the balance before the payment";
}

TEST(Hints, AreStoredByNumber) {
    meta::Player player;
    meta::PlayerTooltipsData& hints = player.Get<meta::Stored<meta::PlayerTooltipsData>>().Data();
    hints.Completed = {{meta::EHangarTooltipType::LootBox2OpenButton, 2}};
    hints.SkippedGroups = {meta::EHangarTooltipGroup::EquipAbility};
    player.Get<meta::Stored<meta::PlayerTooltipsData>>().Save();
    // Enum values are stored as numbers, here 60 and 25, so renumbering them would change the
    // meaning of data already saved.
    EXPECT_EQ(player.Get<storage::IDataService>().GetString(meta::PlayerTooltipsData::StoreKey),
              R"({"Completed":[{"TooltipType":60,"ShowAmount":2}],"Shown":[],"SkippedGroups":[25]})");
    player.EndFrame();
    // Built on the same disk, this player must load what the first one saved.
    meta::Player next(player.Disk());
    EXPECT_EQ(next.Get<meta::Stored<meta::PlayerTooltipsData>>().Get(), hints);
}

} // namespace reports
