#include "meta/Player.h"
#include "meta/weapons/WeaponStats.h"
#include "weapons/auras/WeaponAuras.h"

namespace meta {

namespace {

/// Stands in for the services that WeaponStatsProvider needs. There is a single weapon, at upgrade level 1.
struct Bench : inventory::IWeaponItemsDatabase, IWeaponUpgradesController, ILoadoutWeaponAttachmentStorage {
    const std::vector<inventory::WeaponItem>& GetItems() const override { return weapons; }
    const inventory::WeaponItem* TryGet(const ItemId& id) const override {
        return id == weapons.front().ParentId ? &weapons.front() : nullptr;
    }

    int32_t GetUpgradeLevel(const ItemId&) const override { return 1; }
    int32_t GetMaxUpgradeLevel(const ItemId&) const override { return 1; }
    std::optional<UpgradePrice> GetUpgradePrice(const ItemId&) const override { return {}; }
    bool TryUpgrade(const ItemId&) override { return false; }
    bool TryUpgradeForFreeCheat(const ItemId&) override { return false; }
    void ResetAllCheat() override {}
    core::Dictionary<ItemId, int32_t> GetAllUpgrades() const override { return {}; }
    bool HasAnyUpgrades() const override { return false; }

    const inventory::AttachmentItem* GetSelectedAttachment(const ItemId&, inventory::EAttachmentType) const override {
        return nullptr;
    }
    std::vector<const inventory::AttachmentItem*> GetAttachmentItems(const ItemId&) const override { return {}; }
    bool IsEquipped(const AttachmentId&) const override { return false; }
    void SetAttachment(const ItemId&, const AttachmentId&) override {}

    WeaponStatsData Compare(const std::vector<const inventory::AttachmentItem*>& parts = {}) {
        const weapons::WeaponUpgradesDatabase upgrades({{{.WeaponId = "Weapon.Any", .Price1 = 1, .Rate1 = rate}}});
        const weapons::WeaponAttachmentsBuffsBuilder buffs;
        const weapons::WeaponPowerCalculator power(*this, player.Get<inventory::IExplosiveItemsDatabase>(),
                                                   player.Get<inventory::IAttachmentItemDatabase>(), buffs, upgrades);
        return WeaponStatsProvider(*this, power, buffs, *this, *this).GetComparisonStats(ItemId("Weapon.Any"), parts);
    }

    Player player;
    std::vector<inventory::WeaponItem> weapons{1};
    float rate = 1;
};

} // namespace

TEST(WeaponStats, ShowPowerAndAccuracyAndTheEffectOfAttachments) {
    Bench bench;
    inventory::WeaponItem& weapon = bench.weapons.front();
    weapon.ParentId = ItemId("Weapon.Any");
    weapon.FireRate = 60;
    weapon.Damage = 100;
    weapon.Type = inventory::EWeaponType::Melee;
    EXPECT_EQ(bench.Compare().Power.now, 280);
    EXPECT_EQ(bench.Compare().Damage.now, 200) << "doubled by the upgrade level";

    weapon.Type = inventory::EWeaponType::Rifle;
    weapon.FireRate = 600;
    weapon.Damage = 10;
    weapon.Magazine = 30;
    bench.rate = 1.2f;
    weapon.BulletsInSpread = 8;
    EXPECT_EQ(bench.Compare().Damage.now, 8 * 22);
    weapon.BulletsInSpread = 1;
    EXPECT_EQ(bench.Compare().Power.now, 392);
    for (const auto& [spread, accuracy] : {std::pair(2.5f, 75), {10.0f, 0}, {-1.0f, 100}}) {
        weapon.Accuracy.front() = spread;
        EXPECT_EQ(bench.Compare().Accuracy.now, accuracy);
    }

    const inventory::AttachmentItem shorter{.Parameters = {players::ECharacterParameter::WeaponAmmunition},
                                            .ParameterValues = {-5}};
    const WeaponStatsData stats = bench.Compare({&shorter});
    EXPECT_EQ(stats.Magazine, (Stat{30, 25}));
    EXPECT_EQ(stats.Power.now, stats.Power.next);
    EXPECT_TRUE(stats.LevelIsMax());
}

} // namespace meta
