/*
 * Checks how a stored loadout is repaired when it's read and how it turns into the equipment for a
 * match. Recruit extends Player with a way to start from a given stored loadout and with access to
 * both stages, the repaired settings and the match loadout built from them. Items, amounts and
 * upgrades come from the player's other services, so tests set these before they build the match
 * loadout.
 */
#include "inventory/ItemsConst.h"
#include "meta/FirstStart.h"
#include "meta/Player.h"
#include "meta/loadout/MatchLoadout.h"

#include <gmock/gmock.h>

namespace meta {

using namespace inventory::ItemsConst;
using testing::ElementsAre;

namespace {

/// A player whose match loadout can be inspected.
struct Recruit : Player {
    using Player::Player;
    static Recruit WithLoadout(const LoadoutSettingsData& chosen) {
        // Created once and shared by all calls. Starting from the data of a finished first start
        // means that only the loadout differs between the cases.
        static const StoredValues before = Player().Disk(); // the data that the first start stores
        return Recruit(With(before, LoadoutSettingsData::StoreKey, storage::ToStoredText(chosen)));
    }

    const LoadoutSettingsData& Loadout() { return Get<ILoadoutSettingsProvider>().Get(); }
    inventory::PlayerLoadoutInfo MatchLoadout() {
        // Builds anew on each call, so that changes made to the inventory or the upgrades just
        // before are included.
        return PlayerLoadoutInfoBuilder(Get<ILoadoutSettingsProvider>(), Get<UnlockedAbilitiesProvider>(),
                                        Get<IInventory>())
            .GetPlayerLoadoutInfo();
    }
};

} // namespace

TEST(Loadout, GivesNewPlayersWeaponsAndGrenades) {
    Recruit recruit;
    const inventory::PlayerLoadoutInfo loadout = recruit.MatchLoadout();
    EXPECT_EQ(loadout.PrimaryWeapon, Spearhead);
    EXPECT_EQ(loadout.SecondaryWeapon, Fx200);
    EXPECT_EQ(loadout.KineticAbility, SprintAbility);
    EXPECT_EQ(loadout.ConsumableId, Grenade);
    EXPECT_GE(loadout.ConsumableCount, 5);
    EXPECT_FALSE(recruit.Get<storage::IDataService>().Has(LoadoutSettingsData::StoreKey))
        << "the default loadout isn't saved";
}

TEST(Loadout, ReplacesOrRemovesUnavailableItems) {
    const AbilityId hunt("Hunt");
    const AbilityId agility("Passive.Agility");
    const AbilityId hidden("Passive.Recuperation");
    const ItemId lost("Weapon.Lost");
    // Every item here must be usable as it is, because the first case expects it to come back
    // unchanged and the others alter a single field of it.
    const LoadoutSettingsData sound{.ActiveAbility = hunt,
                                    .PassiveAbility1 = agility,
                                    .PrimaryWeapon = Strip,
                                    .SecondaryWeapon = A45,
                                    .Consumable = Battery,
                                    .Armor = Armor};
    // Returns a copy of `sound` with one field replaced. `part` is a pointer to a member, so the
    // same lambda serves weapons, abilities and armour alike.
    const auto with = [&](auto part, const auto& value) {
        LoadoutSettingsData changed = sound;
        changed.*part = value;
        return changed;
    };
    using Data = LoadoutSettingsData;
    // The result when either weapon is unusable: both are replaced, so a lost primary weapon also
    // costs the player A45. An empty primary slot is milder, as only that slot is filled and A45
    // stays.
    LoadoutSettingsData unarmed = sound;
    unarmed.PrimaryWeapon = Spearhead;
    unarmed.SecondaryWeapon = Fx200;
    // The replacement depends on the slot: an unknown consumable becomes a grenade, while unknown
    // armour and unusable abilities leave their slot empty.
    const struct {
        const char* what;
        LoadoutSettingsData stored;
        LoadoutSettingsData left;
    } cases[] = {
        {"a valid loadout", sound, sound},
        {"an unknown primary weapon", with(&Data::PrimaryWeapon, lost), unarmed},
        {"a disabled secondary weapon", with(&Data::SecondaryWeapon, Fist), unarmed},
        {"no primary weapon", with(&Data::PrimaryWeapon, ItemId()), with(&Data::PrimaryWeapon, Spearhead)},
        {"an unknown consumable", with(&Data::Consumable, lost), with(&Data::Consumable, Grenade)},
        {"unknown armour", with(&Data::Armor, lost), with(&Data::Armor, ItemId())},
        {"an unknown ability", with(&Data::ActiveAbility, AbilityId("Lost")), with(&Data::ActiveAbility, AbilityId())},
        {"a hidden perk", with(&Data::PassiveAbility1, hidden), with(&Data::PassiveAbility1, AbilityId())},
    };
    for (const auto& c : cases) {
        // Compares the whole loadout as text, so that a repair which also touches another field
        // fails.
        EXPECT_EQ(core::ToJson(Recruit::WithLoadout(c.stored).Loadout()), core::ToJson(c.left)) << c.what;
    }
}

TEST(Loadout, EquipsTheBestOwnedArmourByDefault) {
    Player before;
    const ItemId rare("Armor.Rare");
    for (const ItemId& armour : {Armor, rare}) {
        // Only the inventory is changed and no loadout is chosen, so the next start has to pick
        // the armour itself.
        before.Get<IInventory>().Set(TradeItemId(armour.ToText()), 1);
    }
    before.EndFrame();
    const auto& table = before.Get<inventory::IArmorDatabase>();
    // Taken from the armour table, so the test holds whichever of the two protects more. If both
    // are equal, Armor is expected.
    const ItemId best = table.Get(rare)->Amount > table.Get(Armor)->Amount ? rare : Armor;
    EXPECT_EQ(Recruit(before.Disk()).Loadout().Armor, best);
}

TEST(Loadout, BringsTheChosenItemsToMatchesAtTheirUpgradeLevels) {
    const AbilityId hunt("Hunt");
    const AttachmentId holo("Spearhead.Optic.Holo");
    Recruit recruit = Recruit::WithLoadout({.ActiveAbility = hunt,
                                            .KineticAbility = JetpackAbility,
                                            .PrimaryWeapon = Katana,
                                            .SecondaryWeapon = Spearhead,
                                            .Consumable = Battery,
                                            .Armor = Armor,
                                            .Attachments = {{Spearhead, {holo}}}});
    // Raises Hunt from level 1 to 2, which appears in the ability's text as "Hunt [2]".
    recruit.Get<IAbilityUpgradesController>().TryUpgradeForFreeCheat(hunt);
    // Sets the exact amount, as the count brought to a match is expected to equal the amount
    // owned.
    recruit.Get<IInventory>().Set(TradeItemId(Battery.ToText()), 3);
    const inventory::PlayerLoadoutInfo loadout = recruit.MatchLoadout();
    EXPECT_EQ(loadout.ActiveAbility->ToText(), "Hunt [2]");
    EXPECT_EQ(loadout.KineticAbility, SprintAbility) << "the stored kinetic ability is ignored";
    EXPECT_EQ(loadout.PrimaryWeapon, Katana);
    EXPECT_EQ(loadout.Armor, Armor);
    EXPECT_EQ(loadout.ConsumableCount, 3);
    // Spearhead is the secondary weapon here, and its attachments must come along all the same.
    EXPECT_THAT(*loadout.WeaponAttachments.Find(Spearhead), ElementsAre(holo));

    const PlayerLoadoutInfoBuilder builder(recruit.Get<ILoadoutSettingsProvider>(),
                                           recruit.Get<UnlockedAbilitiesProvider>(), recruit.Get<IInventory>());
    // Bots take over the chosen ability, but at level 1 despite the player's upgrade, and they get
    // none of the player's 3 batteries.
    const inventory::PlayerLoadoutInfo bots = builder.GetBotLoadoutInfo();
    EXPECT_EQ(bots.ActiveAbility->ToText(), "Hunt [1]");
    EXPECT_EQ(bots.ConsumableCount, 0);
}

} // namespace meta
