/*
 * Builds small tables by hand, asks the lookup classes questions about them and compares the
 * answers with exact values. Each test fills a plain data object with rows and constructs the
 * table from it, so the order of the rows decides the indexes and numbers that are expected. The
 * variant name of the inventory data is the exception: it is static, so it outlives the test that
 * changes it.
 */
#include "inventory/Attachments.h"
#include "inventory/Loadout.h"
#include "inventory/items/ItemDatabases.h"
#include "weapons/WeaponUpgrades.h"

#include <gmock/gmock.h>

namespace inventory {

using testing::ElementsAre;

namespace {

// Keeps the order of the items, so the matchers check the order as well as the contents. The
// pointers are dereferenced without a check and must not be null.
std::vector<std::string> Texts(const std::vector<const AttachmentItem*>& items) {
    std::vector<std::string> texts;
    for (const AttachmentItem* item : items) {
        texts.push_back(item->ToText());
    }
    return texts;
}

} // namespace

TEST(Attachments, IncludeADefaultPartForEveryTypeExceptSkins) {
    const auto row = [](const char* id, EAttachmentType type, const char* weapon, bool isDefault = false) {
        return AttachmentItem{
            .AttachmentId = AttachmentId(id), .Type = type, .AttachesTo = ItemId(weapon), .IsDefault = isDefault};
    };
    using enum EAttachmentType;
    InventoryDatabase data;
    data.Attachments = {row("A.Skin.Red", Skin, "Weapon.A"),           row("A.Muzzle.Long", Muzzle, "Weapon.A"),
                        row("A.Skin.Blue", Skin, "Weapon.A"),          row("A.Muzzle.Short", Muzzle, "Weapon.A"),
                        row("A.Stock.Plain", Stock, "Weapon.A", true), row("B.Optic.Tactical", Optic, "Weapon.B")};
    const AttachmentItemDatabase table(data);
    // The six rows take indexes 0 to 5. Muzzle is the first type other than Skin without a default
    // row, so its added part gets 6.
    EXPECT_EQ(table.GetIndex(AttachmentId("A.Muzzle.Default")), 6) << "added parts come after all rows of the table";

    const ItemId weapon("Weapon.A");
    // The stock already has a default in the data, so none is added for it.
    EXPECT_THAT(Texts(GetDefaultAttachmentsForItem(table, weapon)), ElementsAre("A.Stock.Plain", "A.Muzzle.Default"));
    // A chosen part takes the place of the default of its own type; the stock still falls back to
    // its default.
    EXPECT_THAT(Texts(GetAllAttachmentItems(table, weapon, {AttachmentId("A.Muzzle.Long")})),
                ElementsAre("A.Muzzle.Long", "A.Stock.Plain"));
    EXPECT_EQ(GetWeaponId(AttachmentId("A.Muzzle.Long")), weapon);

    WeaponInstance sniper;
    sniper.ItemId = ItemId("Weapon.B");
    EXPECT_EQ(GetScope(table, sniper)->ToText(), "B.Optic.Default");
    // No table is passed here, so the answer must come from the weapon's own attachments.
    EXPECT_FALSE(HasTacticalScope(sniper));
    sniper.Attachments = {AttachmentId("B.Optic.Tactical")};
    EXPECT_EQ(GetScope(table, sniper)->ToText(), "B.Optic.Tactical");
    EXPECT_TRUE(HasTacticalScope(sniper));
}

TEST(Items, ConvertToNumbersAndBackIncludingEmptySlots) {
    InventoryDatabase data;
    data.Items = {{.Id = ItemId("Weapon.A")}, {.Id = ItemId("Weapon.B")}};
    ItemsDatabase items(data);
    const ItemIdConverter converter(items);
    const ItemId none = ItemInstanceId::None().TargetItemId;
    // The two items have numbers 0 and 1, and the empty id takes the next one, 2. That makes 3 the
    // first invalid number.
    EXPECT_THAT(converter.ToNumbersArray({none, ItemId("Weapon.B")}), ElementsAre(2, 1));
    EXPECT_EQ(converter.ToId(2), none);
    EXPECT_THROW(converter.ToId(3), core::ArgumentOutOfRangeError);
}

TEST(ItemTables, RejectUnsafeVariantNames) {
    EXPECT_EQ(InventoryDatabase::Name(), "InventoryDatabase_Default");
    InventoryDatabase::SetModelId("Fast-2_b");
    EXPECT_EQ(InventoryDatabase::Name(), "InventoryDatabase_Fast-2_b");
    for (const char* id : {"../Fast", "a b", "a.json", "\xC3\xA4"}) {
        EXPECT_THROW(InventoryDatabase::SetModelId(id), core::ArgumentError) << id;
    }
    // The id is shared by the whole process. Without this reset, "Fast-2_b" would carry over into
    // tests that run later.
    InventoryDatabase::SetModelId("");
}

TEST(Loadout, ListsItsContentsAsText) {
    PlayerLoadoutInfo loadout{.ActiveAbility = AbilityData{AbilityId("Shield"), 2},
                              .PrimaryWeapon = ItemId("Weapon.A")};
    loadout.WeaponAttachments.Add(ItemId("Weapon.A"), {AttachmentId("A.Muzzle.Long"), AttachmentId("A.Optic.Dot")});
    // Empty fields keep their label and line, while an empty upgrade list is replaced by a
    // sentence. Attachment ids are joined by commas.
    EXPECT_EQ(loadout.ToText(), "PlayerLoadoutInfo\nPrimaryWeapon:Weapon.A\nSecondaryWeapon:\n"
                                "ActiveAbility:Shield [2]\nKineticAbility:\nPassiveAbility1:\nPassiveAbility2:\n"
                                "AmmoCountOverride:0\nWeaponUpgrades is empty\n"
                                "----------------------------------------->>>\n"
                                "WeaponAttachments itemId:Weapon.A, upgradeLevel:A.Muzzle.Long,A.Optic.Dot\n");
}

TEST(Upgrades, AddUpLevelByLevel) {
    weapons::WeaponUpgradesDatabaseAsset asset;
    // These rates and their sum, 0.25 + 0.5 = 0.75, are exact in binary, so the floats can be
    // compared with EXPECT_EQ.
    asset.Models = {{.WeaponId = "A", .Price1 = 10, .Rate1 = 0.25f, .Price2 = 20, .Rate2 = 0.5f},
                    {.WeaponId = "Skips", .Price2 = 100, .Rate2 = 0.5f}};
    const weapons::WeaponUpgradesDatabase table(asset);
    struct Case {
        const char* weapon;
        int32_t level;
        float rate;
        int32_t nextPrice;
    };
    // The price is that of the next level, so it is 0 at the last one. Levels outside the range
    // give 0 for both values. "Skips" has no first step, so its second one moves down and is
    // reached at level 1. A weapon without a row still gets an object, not null.
    for (const Case& c :
         {Case{"A", 0, 0, 10}, Case{"A", 1, 0.25f, 20}, Case{"A", 2, 0.75f, 0}, Case{"A", 3, 0, 0}, Case{"A", -1, 0, 0},
          Case{"Skips", 0, 0, 100}, Case{"Skips", 1, 0.5f, 0}, Case{"Weapon.Fist", 0, 0, 0}}) {
        SCOPED_TRACE(core::Format("{0} at {1}", c.weapon, c.level));
        const weapons::WeaponUpgradesModel& upgrades = *table.Get(ItemId(c.weapon));
        EXPECT_EQ(upgrades.GetRateOnLevel(c.level), c.rate);
        EXPECT_EQ(upgrades.GetPrice(c.level), c.nextPrice);
    }
}

} // namespace inventory
