/*
 * Drives buffs, auras and the character controller through a Duel, which runs a real match
 * container with two bots. A test usually changes the target through a controller, buff or aura
 * request, runs one or more frames so that the change takes effect, and then compares the
 * character's health, stamina or CurrentModel with worked-out numbers. BaseModel holds the
 * unbuffed stats, while CurrentModel is what the buffs produce. The last tests leave the duel
 * aside and check how character records are read from JSON and from the shipped configs.
 */
#include "core/config/DataFolder.h"
#include "players/Duel.h"

#include "core/config/ConsoleConfigReader.h"
#include "core/config/Json.h"
#include "inventory/SharedDataInstaller.h"
#include "players/auras/PerkAuras.h"

using namespace players;

TEST(Buffs, CombineAccordingToTheirType) {
    struct Case {
        const char* name;
        std::vector<std::shared_ptr<IBuff>> buffs;
        // A pointer to member lets one loop check a different stat in each case.
        float CharacterModel::*stat;
        float expected;
    };
    // The type is passed as a value because a lambda's template argument can't simply be written
    // in angle brackets at the call.
    const auto make = []<class T>(std::type_identity<T>, auto... values) { return std::make_shared<T>(values...); };
    const auto speed = [&](auto... values) { return make(std::type_identity<SpeedBuff>(), values...); };
    // The expected values show how buffs of one type stack. Speed factors multiply: 70 * 1.2 *
    // 1.2. Reload factors add their differences from 1: 1 + 0.5 + 0.5 = 2, and a single factor of
    // 0 gives 0. Health bonuses add up to 100 + 20 + 20 = 140, incoming damage ranges to 10 + 5 =
    // 15, and of two minimum healths the lower one, 10, wins.
    const Case cases[] = {
        {"Speed (1.2)", {speed(1.2f), speed(1.2f)}, &CharacterModel::MovementSpeed, 70 * (1.2f * 1.2f)},
        {"Speed (0.5; 1; 1)", {speed(0.5f, 1.0f, 1.0f)}, &CharacterModel::BackMovementSpeed, 50},
        {"ReloadSpeed (1.5)",
         {std::make_shared<ReloadSpeedBuff>(1.5f), std::make_shared<ReloadSpeedBuff>(1.5f)},
         &CharacterModel::ReloadSpeed,
         2},
        {"ReloadSpeed (0)", {std::make_shared<ReloadSpeedBuff>(0.0f)}, &CharacterModel::ReloadSpeed, 0},
        {"Health (20)",
         {std::make_shared<HealthBuff>(20.0f), std::make_shared<HealthBuff>(20.0f)},
         &CharacterModel::HealthMaximum,
         140},
        {"MinimumHealth (35)",
         {std::make_shared<MinimumHealthBuff>(35.0f), std::make_shared<MinimumHealthBuff>(10.0f)},
         &CharacterModel::HealthMinimum,
         10},
        {"IncomingDamage (2; 10)",
         {std::make_shared<IncomingDamageBuff>(2.0f, 10.0f), std::make_shared<IncomingDamageBuff>(2.0f, 5.0f)},
         &CharacterModel::IncomingDamageRange,
         15},
        {"Consistency (1)", {std::make_shared<ConsistencyBuff>()}, &CharacterModel::IgnoreRunAccuracyFlag, 1},
    };
    // One duel serves all cases, so a buff left behind by one case would distort the next.
    Duel duel;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        // The case name doubles as the expected display name of its first buff.
        EXPECT_EQ(c.buffs.front()->Name(), c.name);
        const float before = duel.Target().CurrentModel.*c.stat;
        for (const auto& buff : c.buffs) {
            duel.Buff(buff);
        }
        EXPECT_FLOAT_EQ(duel.Target().CurrentModel.*c.stat, c.expected);
        for (const auto& buff : c.buffs) {
            // Removal uses the same shared pointers that were added, so two buffs with equal
            // values are still taken off one by one.
            duel.Controller().RemoveBuff(Duel::TargetId, buff);
        }
        // RemoveBuff doesn't run a frame itself, unlike Duel::Buff, so one is needed before the
        // stat is compared with its old value.
        duel.Frame();
        EXPECT_EQ(duel.Target().CurrentModel.*c.stat, before);
    }
}

TEST(Buffs, AffectOnlyTheirDamageTypes) {
    Duel duel;
    duel.Buff(std::make_shared<DamageBuff>(1.5f));
    duel.Buff(std::make_shared<DamageBuff>(2.0f, DamageTypes{inventory::EDamageType::Explosive}));
    // The general buff adds 0.5 to four of the five damage types and leaves the last at 1. The
    // second buff adds another 1.0 to explosive damage alone: 1 + 0.5 + 1 = 2.5.
    EXPECT_EQ(duel.Target().CurrentModel.DamageMultiplier->ToText(), "1.5,1.5,1.5,2.5,1");
    EXPECT_EQ(duel.Target().CurrentModel.CriticalDamageMultiplier->ToText(), "1.5,1.5,1.5,2.5,1");
    // Buffs must leave the base model untouched, or their effect couldn't be undone.
    EXPECT_EQ(duel.Target().BaseModel.DamageMultiplier->ToText(), "1,1,1,1,1");
    EXPECT_EQ(DamageBuff(1.5f).Name(), "Damage (1.5; AllWpn)");
}

TEST(Operations, CombineAmountsAndFactors) {
    Operation a(100);
    a.Add = 20;
    a.Multiply = 1.5f;
    Operation b(0);
    b.Add = 30;
    b.Multiply = 1.5f;
    // Adding operations sums the bonus parts of their factors: 100 * (1 + 0.5 + 0.5) + 20 + 30 =
    // 250.
    EXPECT_EQ((a + b).Value(), 250);
    // Multiplying operations multiplies their factors, while the added amounts are still summed:
    // 100 * 1.5 * 1.5 + 20 + 30 = 275.
    EXPECT_EQ((a * b).Value(), 275);
    EXPECT_EQ((a - b).Value(), 100);
    // An operation without additions or a factor of its own is neutral here, even though its
    // amount is 0.
    EXPECT_EQ((a * Operation(0)).Value(), a.Value());
    EXPECT_EQ(Operation().Value(), 0);
    EXPECT_EQ(Operation(7).ToText(), "7.00 = 1.00 * ((7.00 + 0.00) * 1.00 + (0.00 - 0.00))");
}

TEST(Buffs, AdjustTheRangeAndMagazineOfTheCurrentWeapon) {
    Duel duel;
    const auto weapon = duel.Entities().Get<weapons::Weapon>(Duel::TargetId);
    weapon->WeaponInstance = std::make_shared<inventory::WeaponInstance>();
    weapon->WeaponInstance->BaseDistance = 10;
    weapon->WeaponInstance->MagazineAmount = weapon->WeaponInstance->MagazineMax =
        weapon->WeaponInstance->BaseMagazineMax = 30;
    weapon->WeaponInstance->MagazineStorage = 190;
    duel.Buff(std::make_shared<WeaponDistanceBuff>(1.5f));
    // The bonus is an amount, not a factor, and its fraction is dropped: 30 + 2.7 becomes 32. The
    // full magazine grows along with its maximum.
    duel.Buff(std::make_shared<WeaponAmmunitionBuff>(2.7f));
    // An unrelated buff must not apply the weapon buffs a second time to values they have already
    // changed. That would give a distance of 22.5 and a magazine of 34.
    duel.Buff(std::make_shared<HealthBuff>(1.0f));
    EXPECT_EQ(weapon->WeaponInstance->Distance, 15);
    EXPECT_EQ(weapon->WeaponInstance->MagazineMax, 32);
    EXPECT_EQ(weapon->WeaponInstance->MagazineAmount, 32);
    EXPECT_EQ(weapon->WeaponInstance->MagazineStorage, 190) << "a reserve above the starting amount isn't changed";
}

TEST(Character, CannotBeHealedOrChargedBeyondItsLimits) {
    Duel duel({.Armour = 50});
    ICharacterController& controller = duel.Controller();
    Character& character = duel.Target();
    constexpr int32_t Id = Duel::TargetId;

    controller.SetHealth(Id, 50);
    duel.Buff(std::make_shared<HealthRestoreEfficiencyBuff>(1.5f));
    // The efficiency buff scales the healing: 50 + 10 * 1.5 = 65.
    controller.AddHealth(Id, 10);
    EXPECT_EQ(character.Health, 65);
    controller.AddHealth(Id, 1000);
    EXPECT_EQ(character.Health, 100);
    // Only AddHealth stops at the maximum of 100. SetHealth stores a higher value as it is,
    // whereas SetArmor raises a negative value to 0.
    controller.SetHealth(Id, 150);
    EXPECT_EQ(character.Health, 150);
    controller.SetArmor(Id, -5);
    EXPECT_EQ(character.Armor, 0);

    // Duel sets the starting charge to 0, so the charge seen here comes from these calls alone. An
    // amount as small as 0.01 leaves no trace.
    controller.AddAbilityCharge(Id, 0.01f, true);
    EXPECT_EQ(character.AbilityCharge, 0);
    controller.AddAbilityCharge(Id, 99, true);
    EXPECT_EQ(GetAbilityUsesCount(character), 1);
    duel.Buff(std::make_shared<ChargeEfficiencyBuff>(0.0f));
    // With an efficiency of 0 the added charge is worth nothing, so the charge stays at 99.
    controller.AddAbilityCharge(Id, 1, true);
    EXPECT_EQ(character.AbilityCharge, 99);
}

TEST(Character, KeepsBuffsAfterRespawning) {
    Duel duel({.SpawnProtection = 10});
    duel.Buff(std::make_shared<ReloadSpeedBuff>(1.5f));
    duel.Buff(std::make_shared<HealthBuff>(20.0f));
    duel.Buff(std::make_shared<RegenerationBuff>(1.0f));
    // Only 5 of the 10 seconds of spawn protection pass here, so the first protection overlaps
    // with the one granted by the respawn.
    duel.Frame(5);                                  // regenerated health accumulates, and is only added in whole points
    duel.Controller().SetHealth(Duel::TargetId, 0); // while the last spawn's protection is still active
    duel.Frame();
    duel.Enable(Duel::TargetId);
    duel.Controller().SetHealth(Duel::TargetId, 120);
    duel.Frame();
    EXPECT_EQ(duel.Target().Health, 120);
    // A value of 2 would mean that the respawn had applied the reload buff twice.
    EXPECT_EQ(duel.Target().CurrentModel.ReloadSpeed, 1.5f);
    // Exactly 1 is expected, so the interrupted protection must not be counted on top of the new
    // one.
    EXPECT_EQ(duel.Target().CurrentModel.Invulnerability, 1);
}

TEST(Character, RegeneratesHealthSomeTimeAfterDamage) {
    Duel duel;
    // Leaves 40 health, below the half at which the recuperation configured in Duel starts. It
    // waits 2 seconds after damage and then restores 5 points per second up to 60.
    duel.Hit({60});
    duel.Wait(1.75f);
    EXPECT_EQ(duel.Target().Health, 40) << "no healing right after damage";
    // 2.75 seconds have now passed since the hit, so about 0.75 seconds of healing have taken
    // place.
    duel.Wait(1);
    EXPECT_GT(duel.Target().Health, 40);
    duel.Hit({5});
    const float hurt = duel.Target().Health;
    duel.Wait(1.75f);
    EXPECT_EQ(duel.Target().Health, hurt) << "damage interrupts the regeneration";
    // Allows for the rest of the pause and the four to five seconds needed to climb back to 60.
    duel.Wait(10);
    EXPECT_NEAR(duel.Target().Health, 60, 1) << "the regeneration stops at its target";
    EXPECT_FALSE(duel.Controller().HasBuff<RegenerationBuff>(Duel::TargetId));

    // SetHealth isn't damage and the last hit is long past, so the regeneration starts in the very
    // next frame.
    duel.Controller().SetHealth(Duel::TargetId, 40);
    duel.Frame();
    EXPECT_TRUE(duel.Controller().HasBuff<RegenerationBuff>(Duel::TargetId));
    duel.Auras().Remove<RecuperationAura>(Duel::TargetId);
    duel.Frame();
    EXPECT_FALSE(duel.Controller().HasBuff<RegenerationBuff>(Duel::TargetId))
        << "removing the aura stops the regeneration";
}

TEST(Character, RegeneratesEquallyFastAtAnyFrameRate) {
    for (const float frame : {0.01f, 0.25f}) {
        Duel duel;
        // At 20 health this aura would add its own regeneration and spoil the measured rate. The
        // removal is carried out by the frame that Buff runs.
        duel.Auras().Remove<RecuperationAura>(Duel::TargetId);
        duel.Buff(std::make_shared<RegenerationBuff>(20.0f));
        duel.Controller().SetHealth(Duel::TargetId, 20);
        duel.Wait(2, frame);
        // 20 + 2 seconds * 20 points = 60. The tolerance covers whole-point healing and the extra
        // frame that summing 0.01 in floating point may cause.
        EXPECT_NEAR(duel.Target().Health, 60, 1.1f) << frame;
    }
}

TEST(Character, PausesBeforeRegeneratingStaminaThatHasRunOut) {
    Duel duel;
    duel.Controller().SetStamina(Duel::TargetId, 50);
    duel.Frame(0.125f); // the aura that regenerates stamina notices the change
    duel.Wait(1);
    EXPECT_NEAR(duel.Target().Stamina, 60, 1) << "stamina regenerates without a pause while some is left";
    // This isn't zero, yet it counts as run out and triggers the pause.
    duel.Controller().SetStamina(Duel::TargetId, 0.04f);
    duel.Frame(0.125f); // the aura that regenerates stamina notices the change
    // Brings the time since the change to 3.875 seconds, just short of the end of the pause. The
    // next quarter of a second takes it past that end.
    duel.Wait(3.75f);
    EXPECT_EQ(duel.Target().Stamina, 0.04f);
    duel.Wait(0.25f);
    EXPECT_GE(duel.Target().Stamina, 1);
    duel.Wait(2);
    // Stamina returns at about 10 points per second, so two more seconds add about 20.
    EXPECT_NEAR(duel.Target().Stamina, 21, 2);
}

namespace {

/// Removes its player from the match when the aura itself is removed.
class Farewell final : public core::Extends<ABaseAura> {
public:
    Farewell(IPlayerBus& bus, ICharacterController& characterController, IPlayersManager& players)
        : Extends("Farewell", bus, characterController), _players(players) {}

    // Runs in the middle of the aura update, so the character and its aura lists vanish while that
    // update is still working on them.
    void OnRemove() override { _players.Remove(Target()); }

private:
    IPlayersManager& _players;
};

} // namespace

TEST(Auras, CanRemoveTheirPlayerFromTheMatch) {
    Duel duel;
    const auto farewell =
        std::make_shared<Farewell>(duel.Bus(), duel.Controller(), duel.Container().Get<IPlayersManager>());
    // The aura is initialised and queued by hand, which bypasses IAuraApplicator.
    farewell->OnInitialize({Duel::TargetId, Duel::TargetId}, duel.Target());
    // This reference points into the character and must not be used after the second frame, which
    // removes the player.
    AurasList& auras = duel.Target().Auras;
    auras.Added = {farewell};
    duel.Frame();
    // The farewell comes first so that another removal is still pending when the player
    // disappears.
    auras.Removed = {farewell, auras.List.front()};
    duel.Frame();
    EXPECT_FALSE(duel.Entities().Has<Character>(Duel::TargetId));
    EXPECT_TRUE(duel.Entities().Has<Character>(Duel::DealerId));
}

TEST(Auras, AreAddedAndRemovedInTheNextUpdate) {
    Duel duel;
    IAuraApplicator& auras = duel.Auras();
    constexpr int32_t Id = Duel::TargetId;

    auras.Apply<GodModeAura>(Id);
    auras.Remove<GodModeAura>(Id); // has no effect, because the aura isn't active yet
    auras.Apply<GodModeAura>(Id);  // ignored, because a player can only have one aura of this type
    duel.Frame();
    EXPECT_TRUE(auras.HasUniqueAura<GodModeAura>(Id));
    EXPECT_EQ(duel.Target().CurrentModel.Invulnerability, 1);
    // A hundred frames of one second show that the aura doesn't run out by itself.
    duel.Wait(100, 1);
    duel.Hit({100});
    EXPECT_EQ(duel.Target().Health, 100);

    auras.Remove<GodModeAura>(Id);
    // Both requests wait for the same frame. If additions came first, the new aura would be
    // refused as a duplicate or removed along with the old one.
    auras.Apply<GodModeAura>(Id);
    duel.Frame();
    EXPECT_TRUE(auras.HasAura<GodModeAura>(Id)) << "removals are applied before additions";
    auras.Remove<GodModeAura>(Id);
    // A duplicate request must not undo the invulnerability twice, hence the exact 0 below.
    auras.Remove<GodModeAura>(Id);
    duel.Frame();
    duel.Frame();
    EXPECT_EQ(duel.Target().CurrentModel.Invulnerability, 0);
}

TEST(Auras, DeathInsuranceProtectsMoreAsHealthDrops) {
    Duel duel;
    duel.Auras().Apply<DeathInsuranceAura>(Duel::TargetId).Init({});
    duel.Frame();
    const auto resistance = [&](float health) {
        duel.Controller().SetHealth(Duel::TargetId, health);
        duel.Frame();
        return duel.Target().CurrentModel.ResistanceMultiplier->Get(inventory::EDamageType::Energy);
    };
    // Between full and half health the resistance grows by 0.01 per lost point, from 1.2 to 1.7.
    // The growth then slows down: the same rate would give 2.1 at 10 health, not 1.9.
    EXPECT_FLOAT_EQ(resistance(100), 1.2f);
    EXPECT_FLOAT_EQ(resistance(50), 1.7f);
    EXPECT_FLOAT_EQ(resistance(10), 1.9f);

    const auto isInvulnerable = [&] { return duel.Target().CurrentModel.Invulnerability > 0; };
    EXPECT_FALSE(isInvulnerable());
    duel.Controller().SetHealth(Duel::TargetId, 4);
    duel.Frame();
    EXPECT_TRUE(isInvulnerable());
    // Four seconds are enough for the invulnerability to run out. Health is held at 4 because a
    // rise could prepare the aura to trigger again.
    for (int i = 0; i < 40; ++i) {
        duel.Controller().SetHealth(Duel::TargetId, 4); // undoes the regeneration
        duel.Frame(0.1f);
    }
    EXPECT_FALSE(isInvulnerable()) << "invulnerability is granted once each time health drops";
    // Recovering to 50 rearms the aura, so the next drop to 4 grants invulnerability again.
    duel.Controller().SetHealth(Duel::TargetId, 50);
    duel.Frame();
    duel.Controller().SetHealth(Duel::TargetId, 4);
    duel.Frame();
    EXPECT_TRUE(isInvulnerable());
}

TEST(Auras, BerserkGrowsStrongerAsHealthDrops) {
    // The bonus grows linearly by 0.05 per ten lost points and reaches its full value at the low
    // health level: 1.15 at 100, 1.25 at 80 and 1.5 at 30. Below that it stays at 1.5.
    const std::pair<float, float> cases[] = {{100, 1.15f}, {80, 1.25f}, {30, 1.5f}, {10, 1.5f}};
    for (const auto& [health, expected] : cases) {
        Duel duel;
        duel.Controller().SetHealth(Duel::TargetId, health);
        duel.Auras().Apply<BerserkAura>(Duel::TargetId).Init({.ReloadSpeedMult = 1.5f, .LowHealthLevel = 0.3f});
        duel.Frame();
        EXPECT_FLOAT_EQ(duel.Target().CurrentModel.ReloadSpeed, expected) << "with health " << health;
    }
}

TEST(CharacterModel, ReadsStatsByNameAndRejectsInvalidRecords) {
    const auto read = [](const char* text) { return core::FromJson<CharacterModelDatabaseAssets>(text, "test"); };
    const auto assets = core::Clone(read(R"({"Characters":[{"HealthMaximum":100,"DamageMultiplier":{"Energy":2}}]})"));
    const CharacterModelDatabase database(assets);
    EXPECT_EQ(database.First().HealthMaximum, 100);
    // The record doesn't mention this stat, so it keeps its default of 70. In the same way, damage
    // types missing from the multiplier stay at 1.
    EXPECT_EQ(database.First().MovementSpeed, 70);
    EXPECT_EQ(database.First().DamageMultiplier->ToText(), "1,2,1,1,1");

    EXPECT_THROW(read(R"({"Characters":[{"HealthMaximum":0}]})"), core::FormatError);
    EXPECT_THROW(read(R"({"Characters":[{"HealthMaximum":100,"DamageMultiplier":null}]})"), core::FormatError);
    // The assets are built directly rather than parsed, so it is the database's constructor that
    // must refuse an empty list.
    EXPECT_THROW(CharacterModelDatabase{CharacterModelDatabaseAssets{}}, core::FormatError);
}

TEST(CharacterModel, LoadsFromTheShippedConfigs) {
    // Declared before the container that it is bound to, so it is destroyed after it.
    core::ConsoleConfigReader reader(core::DataPath("Configs"));
    core::Container container;
    container.BindInstance(reader);
    core::RawInstaller::Install<inventory::RawSharedDataInstaller>(container);
    container.Build();
    // Only broad facts about the real data are checked, so ordinary balance changes don't break
    // the test. The count of two below does depend on the shipped passive abilities.
    EXPECT_GT(container.Get<ICharacterModelDatabase>().First().HealthMaximum, 0);
    const RegenerationModelBuilder regeneration(container.Get<inventory::IPassiveAbilityItemsDatabase>());
    EXPECT_EQ(regeneration.BuildFromPassiveAbility(3).size(), 2u);
}
