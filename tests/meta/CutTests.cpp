/*
 * Checks that losing power while a purchase or reward is being saved leaves either all of its
 * changes or none. Each action runs on a player restored from the same stored data, whose saving
 * stops after a chosen number of frames, and the data is read after one more start. Two runs
 * without a cut, one idle and one with the action, give the two permitted results.
 */
#include "inventory/ItemsConst.h"
#include "meta/Player.h"
#include "meta/rewards/DailyReward.h"
#include "meta/rewards/LootBoxes.h"
#include "meta/trade/Store.h"
#include "meta/weapons/Upgrades.h"

namespace meta {

namespace {

/// Returns the stored data of a player who can afford everything.
StoredValues RichPlayer() {
    Player player;
    auto& inventory = player.Get<IInventory>();
    // Enough of each currency that no action below is refused for lack of it.
    for (const ECurrencyType currency :
         {ECurrencyType::Cores, ECurrencyType::BronzeKey, ECurrencyType::BronzeLootBox, ECurrencyType::GoldLootBox}) {
        inventory.Add(currency, 10'000);
    }
    SetPlayerRounds(player.Get<storage::IStatistics>(), 1);
    player.EndFrame();
    return player.Disk();
}

/// Runs `act`, restarts the program and returns its stored data. Before the restart, saving stops after `frames` frames
/// in which data was changed.
std::string AfterPowerCut(const StoredValues& before, void (*act)(Player&), int frames) {
    Player player(before, frames);
    act(player);
    for (int frame = 0; frame < 10; ++frame) { // more than one, in case changes are saved late
        player.EndFrame();
    }
    // The extra start includes whatever the program changes or repairs on loading, for the
    // expected texts as well as for the cut ones.
    Player next(player.Disk());
    return core::ToJson(next.Disk());
}

} // namespace

TEST(PowerCut, LeavesStoredDataInItsOldOrNewState) {
    const struct {
        const char* name;
        void (*act)(Player&);
    } acts[] = {
        {"buy a product",
         [](Player& player) {
             player.Get<IStore>().Buy(ProductId("character.skin.Pilot"), [](const ProductId&, EPurchaseResult) {});
         }},
        {"buy premium",
         [](Player& player) {
             player.Get<IStore>().Buy(ProductId("premium.7"), [](const ProductId&, EPurchaseResult) {});
         }},
        {"buy a weapon",
         [](Player& player) { player.Get<IPlayerWeaponsController>().TryBuyWeapon(ItemId("Weapon.A45")); }},
        {"upgrade a weapon",
         [](Player& player) { player.Get<IWeaponUpgradesController>().TryUpgrade(inventory::ItemsConst::Spearhead); }},
        {"upgrade an ability",
         [](Player& player) { player.Get<IAbilityUpgradesController>().TryUpgrade(AbilityId("Hunt")); }},
        {"buy a box", [](Player& player) { player.Get<ILootBoxController>().TryBuyLootBox(ELootBoxType::Bronze); }},
        {"open a box", [](Player& player) { player.Get<ILootBoxController>().OpenLootBox(ELootBoxType::Gold); }},
        {"claim the daily reward", [](Player& player) { player.Get<IDailyRewardController>().TakeReward(); }},
        {"gain many levels", [](Player& player) { player.Get<IPlayerLevelController>().AddExp(50'000); }},
    };
    const StoredValues stored = RichPlayer();
    // Only ten frames are played, so a limit of 100 never stops the saving.
    const std::string before = AfterPowerCut(
        stored, [](Player&) {}, 100);
    for (const auto& [name, act] : acts) {
        const std::string after = AfterPowerCut(stored, act, 100);
        // An action that changed nothing would pass the check below without testing anything.
        EXPECT_NE(before, after) << name;
        // With 0 nothing of the action is saved. With 1 or 2, an action that spread its changes
        // over several frames would leave a mixture equal to neither text.
        for (int frames = 0; frames < 3; ++frames) {
            const std::string cut = AfterPowerCut(stored, act, frames);
            EXPECT_TRUE(cut == before || cut == after) << name << " cut after " << frames;
        }
    }
}

} // namespace meta
