/*
 * Tests how a player's two weapon cells and item stacks change through spawning, giving, replacing
 * and removal. Carrier stores a loadout, spawns the player and waits until the weapon is drawn,
 * because gifts of weapons are refused while the hands are busy. The tests then go through the
 * give controller or the lower-level helpers, and check the cells, the weapon in hand and the
 * signals that were sent.
 */
#include "core/LogCapture.h"
#include "inventory/InventorySignals.h"
#include "inventory/ItemsConst.h"
#include "inventory/items/ItemGiving.h"
#include "inventory/items/WeaponCells.h"
#include "match/CommonSettings.h"
#include "players/Duel.h"

#include <gmock/gmock.h>

namespace inventory {

using namespace ItemsConst;
using testing::ElementsAre;
using weapons::EArmsState;

namespace {

/// A player who spawns with a rifle and a pistol, unless the test chooses another loadout.
struct Carrier : players::Duel {
    // The loadout must be stored before Enable, which spawns the player with it.
    explicit Carrier(const PlayerLoadoutInfo& loadout = {.PrimaryWeapon = Spearhead, .SecondaryWeapon = Fx200}) {
        auto& infos = Container().Get<players::IPlayersInfoDatabase>();
        infos.Add(DealerId, {.Id = DealerId});
        infos.Set(DealerId, {.Id = DealerId, .LoadoutInfo = loadout});
        Enable(DealerId);
        Wait(3); // until the weapon is drawn
    }

    PlayerInventory& Inventory() { return *Entities().Get<PlayerInventory>(DealerId); }
    std::vector<std::string> Cells() {
        return {Inventory().Weapons[0].TargetItemId.ToText(), Inventory().Weapons[1].TargetItemId.ToText()};
    }
    std::shared_ptr<WeaponInstance> InCell(size_t index) {
        return Container().Get<IWeaponInstancesDatabase>().TryGet(Inventory().Weapons[index]);
    }
    std::string InHand() {
        const auto& weapon = Entities().Get<weapons::Weapon>(DealerId)->WeaponInstance;
        return weapon ? weapon->ItemId.ToText() : "nothing";
    }
    IInventoryGiveController& Giver() { return Container().Get<IInventoryGiveController>(); }
    bool Give(const ItemId& item, int32_t amount = 1) { return Giver().TryGive(DealerId, item, amount); }
};

} // namespace

TEST(Inventory, ContainsTheLoadoutAfterEverySpawn) {
    Carrier player(
        {.PrimaryWeapon = Spearhead, .SecondaryWeapon = Fx200, .Armor = ItemsConst::Armor, .WeaponAttachments = [] {
             core::Dictionary<ItemId, std::vector<AttachmentId>> attachments;
             attachments.Add(Spearhead, {AttachmentId("Spearhead.Muzzle.Brake")});
             return attachments;
         }()});
    // The secondary weapon lies in cell 0 and the primary one in cell 1, which is the one drawn
    // first.
    EXPECT_THAT(player.Cells(), ElementsAre(Fx200.ToText(), Spearhead.ToText()));
    EXPECT_EQ(player.InHand(), Spearhead.ToText());
    EXPECT_EQ(player.Dealer().Armor, player.Container().Get<IArmorDatabase>().Get(ItemsConst::Armor)->Amount);
    EXPECT_EQ(player.InCell(1)->MagazineAmount, 30);
    EXPECT_EQ(player.InCell(1)->MagazineStorage, 150) << "five magazines";
    EXPECT_EQ(player.InCell(1)->Attachments.size(), 1u);

    player.Give(BronzeKeyItemId, 3);
    player.Give(Katana);
    // Weak pointers don't keep the weapons alive, so they expire once the game has let go of them.
    // Cell 1 holds the katana by now, since it has replaced the rifle in hand.
    const std::weak_ptr<WeaponInstance> old[] = {
        player.InCell(0), player.InCell(1),
        player.Container().Get<IButtGunController>().GetButtGun(players::Duel::DealerId)};
    player.Container().Get<players::IDamageController>().AddDamage(players::Duel::DealerId, {.Amount = 1000});
    player.Frame();
    ASSERT_TRUE(IsDead(player.Dealer()));
    player.Enable(players::Duel::DealerId);
    player.Wait(3);
    EXPECT_THAT(player.Cells(), ElementsAre(Fx200.ToText(), Spearhead.ToText()));
    EXPECT_EQ(player.InHand(), Spearhead.ToText());
    EXPECT_EQ(player.Container().Get<IInventoryItemsHelper>().ItemsCount(players::Duel::DealerId, BronzeKeyItemId), 3)
        << "keys are kept for the match result";
    for (const auto& weapon : old) {
        EXPECT_TRUE(weapon.expired()) << "the old weapons are destroyed";
    }
}

TEST(Inventory, KeepsWeaponsOnRespawnIfTheyMustBeFoundOnTheMap) {
    Carrier player;
    player.Container().Get<match::ICommonSettingsHelper>().SetWeaponPickMode(EWeaponPickMode::ProcureOnSite);
    // The katana takes the rifle's cell. If the respawn applied the loadout in this mode, the
    // rifle would be back.
    player.Give(Katana);
    player.Enable(players::Duel::DealerId);
    EXPECT_THAT(player.Cells(), ElementsAre(Fx200.ToText(), Katana.ToText()));
}

TEST(Inventory, ReplacesFistsOrTheWeaponInHandWithANewWeapon) {
    // Without a secondary weapon, the rifle lies in cell 0. Strip and then Katana both end up in
    // cell 1, the first in place of the fists and the second in place of the weapon in hand.
    Carrier player({.PrimaryWeapon = Spearhead});
    EXPECT_TRUE(player.Give(Fist));
    // Each pause lets the new weapon be drawn; until then, another one would be refused.
    player.Wait(3);
    EXPECT_TRUE(player.Give(Strip));
    EXPECT_THAT(player.Cells(), ElementsAre(Spearhead.ToText(), Strip.ToText()));
    player.Wait(3);
    EXPECT_EQ(player.InHand(), Strip.ToText());
    EXPECT_TRUE(player.Give(Katana));
    EXPECT_THAT(player.Cells(), ElementsAre(Spearhead.ToText(), Katana.ToText()));
    EXPECT_THROW(player.Give(Katana, 2), core::ArgumentError);

    Carrier boxer({.PrimaryWeapon = Spearhead, .SecondaryWeapon = Fist});
    ASSERT_EQ(boxer.InHand(), Spearhead.ToText());
    EXPECT_TRUE(boxer.Give(Katana));
    EXPECT_THAT(boxer.Cells(), ElementsAre(Katana.ToText(), Spearhead.ToText())) << "fists are replaced first";

    LogCapture log;
    auto& hands = *player.Entities().Get<weapons::Weapon>(players::Duel::DealerId);
    // With no weapon in hand and no slot, there is no cell whose weapon could be replaced. The
    // gift must fail with a logged error and leave both cells as they are.
    hands.WeaponInstance = nullptr;
    hands.WeaponSlotIndex = -1;
    EXPECT_FALSE(player.Give(Strip)) << "there is no slot for the weapon";
    EXPECT_THAT(log.Take(), ElementsAre("[Error] The player @1 has no weapon cell -1."));
    EXPECT_THAT(player.Cells(), ElementsAre(Spearhead.ToText(), Katana.ToText()));
}

TEST(Inventory, ToleratesRemovalOfThePlayerDuringAChange) {
    const core::EntityId id = players::Duel::DealerId;
    // Runs a change during which the player leaves, as soon as either signal arrives. Afterwards,
    // neither the inventory nor an instance of the katana may be left behind.
    const auto leaveDuring = [&](auto change) {
        Carrier player;
        auto& cells = player.Container().Get<IInventoryWeaponHelper>();
        // Cell 0 is emptied before the subscription, so this removal doesn't make the player leave
        // yet.
        cells.RemoveWeaponFromCell(id, 0);
        core::Lifetime lifetime;
        const auto leave = [&] {
            // The subscription ends first, so that signals sent while the player is removed can't
            // call this again.
            lifetime.End();
            player.Container().Get<players::IPlayersManager>().Remove(id);
        };
        player.Container().Get<players::IPlayerBusSubscriber>().Subscribe<InventoryWeaponRemovedSignal>(lifetime,
                                                                                                        leave);
        player.Container().Get<IInventoryBusSubscriber>().Subscribe<InventoryChangedSignal>(lifetime, leave);
        change(cells);
        EXPECT_FALSE(player.Entities().Has<PlayerInventory>(id));
        EXPECT_FALSE(player.Container().Get<IWeaponInstancesDatabase>().Has({1, Katana}));
    };
    // Removing and putting still report success although the player has left, while replacing
    // reports failure.
    leaveDuring([&](IInventoryWeaponHelper& cells) { EXPECT_TRUE(cells.RemoveWeaponFromCell(id, 1)); });
    leaveDuring([&](IInventoryWeaponHelper& cells) { EXPECT_FALSE(cells.ReplaceWeaponInCell(id, {1, Katana}, 1)); });
    leaveDuring([&](IInventoryWeaponHelper& cells) { EXPECT_TRUE(cells.PutWeaponToCell(id, {1, Katana}, 0)); });
}

TEST(Inventory, AcceptsNoWeaponWhileTheHandsAreBusy) {
    Carrier player;
    auto& arms = *player.Entities().Get<weapons::ArmsContext>(players::Duel::DealerId);
    using enum EArmsState;
    for (const EArmsState state : {None, EmptyHands, Sheathing, Unsheathing, Fists, Armed, Attack, OutOfAmmo, Reloading,
                                   Throwing, Ability, UseConsumable}) {
        arms.CurrentState = state;
        // None and Fists count as free, but EmptyHands doesn't. Attacking or being out of
        // ammunition is no obstacle either.
        const bool isFree = state == None || state == Fists || state == Armed || state == Attack || state == OutOfAmmo;
        EXPECT_EQ(player.Giver().CanGive(players::Duel::DealerId, Katana, 1), isFree) << core::EnumName(state);
    }
}

TEST(Inventory, FillsStacksUpToTheirLimit) {
    Carrier player;
    std::string changes;
    core::Lifetime lifetime;
    player.Container().Get<IInventoryBusSubscriber>().Subscribe<InventoryChangedSignal>(
        lifetime, [&](const InventoryChangedSignal& signal) {
            changes += core::Format("{0}>{1} ", signal.PrevCount, signal.Count);
        });
    auto& counts = player.Container().Get<IInventoryItemsHelper>();
    const auto& items = player.Container().Get<IItemsDatabase>();
    items.Get(BronzeKeyItemId)->StackSize = 100;
    items.Get(Grenade)->StackSize = 3;
    const core::EntityId id = players::Duel::DealerId;
    EXPECT_TRUE(counts.AddItems(id, BronzeKeyItemId, 98));
    // Only 2 of the 5 fit below the limit of 100, which still counts as success. Adding to a full
    // stack fails and sends no signal.
    EXPECT_TRUE(counts.AddItems(id, BronzeKeyItemId, 5));
    EXPECT_FALSE(counts.AddItems(id, BronzeKeyItemId, 1));
    // The stack is full, so the gift is accepted without a change, and no signal for it appears in
    // the list below.
    EXPECT_TRUE(player.Give(BronzeKeyItemId)) << "keys are always accepted";
    // Setting the amount that is already there counts as no change.
    EXPECT_FALSE(counts.SetItems(id, BronzeKeyItemId, 100));
    EXPECT_TRUE(counts.SetItems(id, BronzeKeyItemId, 0));
    EXPECT_EQ(changes, "0>98 98>100 100>0 ");

    EXPECT_TRUE(player.Give(Grenade, 2));
    // Unlike AddItems, a gift isn't split: 2 + 2 exceeds the limit of 3, so none is added and the
    // count stays at 2.
    EXPECT_FALSE(player.Give(Grenade, 2)) << "there is only room for one";
    EXPECT_EQ(counts.ItemsCount(id, Grenade), 2);
    EXPECT_FALSE(player.Give(ItemId("Weapon.Unknown")));
}

TEST(Inventory, AddsRoundsToTheOtherWeaponIfTheOneInHandUsesNone) {
    // The katana is the primary weapon and therefore in hand; the rifle lies in cell 0.
    Carrier player({.PrimaryWeapon = Katana, .SecondaryWeapon = Spearhead});
    std::vector<int32_t> added;
    core::Lifetime lifetime;
    player.Container().Get<players::IPlayerBusSubscriber>().Subscribe<ItemLootPickUpSignal>(
        lifetime, [&](const ItemLootPickUpSignal& signal) { added.push_back(signal.Amount); });
    player.InCell(0)->MagazineStorage = 190; // the limit is 200
    EXPECT_TRUE(player.Give(UniversalAmmunition, 60));
    EXPECT_FALSE(player.Give(UniversalAmmunition, 60));
    // Of the 60 rounds, only 200 - 190 = 10 fit, and the signal reports that number. The refused
    // second gift sends none.
    EXPECT_THAT(added, ElementsAre(10));
}

TEST(Inventory, AppliesHealthDropsOnlyToWoundedPlayers) {
    Carrier player;
    // At full health, the drop is refused.
    EXPECT_FALSE(player.Give(HealthDrop));
    player.Controller().SetHealth(players::Duel::DealerId, 10);
    player.Dealer().CurrentModel.HealthRestoreMultiplier = 1.25f;
    EXPECT_TRUE(player.Give(HealthDrop));
    const auto& drop = *player.Container().Get<IConsumableItemsDatabase>().TryGet(HealthDrop);
    const auto health = drop.GetParamValue<float>(EConsumableParameter::Health);
    // The multiplied amount is rounded down before it is added.
    EXPECT_EQ(player.Dealer().Health, 10 + std::floor(health * 1.25f));
}

} // namespace inventory
