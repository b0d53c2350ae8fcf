#include "inventory/AbilityTestBench.h"

namespace players {

using inventory::AbilityTestBench;
using inventory::EDamageType;

namespace {
using enum ECharacterParameter;
}

TEST(Perks, TakeEffectImmediatelyOrWhenTriggered) {
    struct Perk {
        const char* id;
        inventory::Parameters parameters;
        float (*value)(AbilityTestBench& bench);
        float without;
        float with;
        float then = 0; // expected value after `happens`
        std::function<void(AbilityTestBench&)> happens = {};
    };
    const auto wounded = [](AbilityTestBench& bench) { bench.Controller().SetHealth(bench.Id, 40); };
    const auto speed = [](AbilityTestBench& bench) { return bench.Model().MovementSpeed; };
    const auto damage = [](AbilityTestBench& bench) {
        return bench.Model().DamageMultiplier->Get(EDamageType::Energy);
    };
    const Perk perks[] = {
        {"Passive.Aerodynamics",
         {{EnergyResistanceMult, 1.5f}},
         [](AbilityTestBench& bench) { return bench.Model().ResistanceMultiplier->Get(EDamageType::Energy); },
         1,
         1,
         1.5f,
         [](AbilityTestBench& bench) {
             bench.ChooseKinetic("Jetpack");
             bench.Press(EInputCommand::KineticAbilityActivate);
         }},
        {"Passive.Agility",
         {{MovementSpeedMult, 2},
          {RangedPauseAfterFireMult, 1},
          {LowHealthMovementSpeedMult, 1.5f},
          {LowHealthLevel, 0.5f}},
         speed,
         70,
         140,
         210,
         wounded},
        {"Passive.Assault",
         {{DropMult, 1}, {ChargePerKillMult, 1}, {ChargePerRespawnMult, 1}},
         [](AbilityTestBench& bench) { return static_cast<float>(bench.Held().WeaponInstance->MagazineAmount); },
         5,
         5,
         30,
         [](AbilityTestBench& bench) { bench.Hit({1000}); }},
        {"Passive.Blaster",
         {{DamageMult, 1.5f}, {HealthRegain, 1}, {AbilityCooldownMult, 1}},
         [](AbilityTestBench& bench) { return bench.Model().DamageMultiplier->Get(EDamageType::Explosive); },
         1,
         1.5f},
        {"Passive.Consistency",
         {{MovementSpeedMult, 1}, {WeaponDistanceMult, 1}},
         [](AbilityTestBench& bench) { return bench.Model().IgnoreRunAccuracyFlag; },
         0,
         1},
        {"Passive.Durability",
         {{Health, 20}},
         [](AbilityTestBench& bench) { return bench.Dealer().Health; },
         100,
         120,
         120,
         [](AbilityTestBench& bench) { bench.Enable(bench.Id); }},
        {"Passive.Elite",
         {{DamageMult, 1.5f}, {ResistanceMult, 1}, {LowHealthLevel, 0.5f}, {HealEfficiencyMult, 1}},
         damage,
         1,
         1.5f,
         1,
         wounded},
        {"Passive.IronGrip",
         {{RecoilMult, 0.5f}, {MeleePauseAfterFireMult, 1}},
         [](AbilityTestBench& bench) { return bench.Model().Recoil; },
         1,
         0.5f},
        {"Passive.Rage",
         {{DamageMult, 0.5f},
          {LowHealthLevel, 0.5f},
          {IncomingDamageMult, 1},
          {HandledDamagePerChargeMult, 1},
          {InflictedDamagePerChargeMult, 1}},
         damage,
         1,
         1,
         1.3f,
         wounded},
        {"Passive.Scrapper",
         {{ContextDamageMult, 1}, {MeleeMovementSpeedMult, 1.5f}, {ContactResistanceMult, 1}},
         speed,
         70,
         70,
         105,
         [](AbilityTestBench& bench) {
             bench.DropWeapon(0);
             bench.DropWeapon(1);
             bench.Wait(2);
         }},
        {"Passive.Shadow",
         {{StepsVolumeMult, 0.5f}, {StepsDistanceMult, 1}, {MeleeAttackSoundVolumeMult, 1}, {MovementSpeedMult, 1}},
         [](AbilityTestBench& bench) { return bench.Model().StepsVolume; },
         1,
         0.5f},
        {"Passive.Sharpshooter",
         {{WeaponDistanceMult, 1}, {IncomingDamageMult, 1}, {DamageMult, 5}},
         [](AbilityTestBench& bench) { return bench.Model().SharpshooterDamageMultiplierPercent; },
         0,
         5},
        {"Passive.Specialization",
         {{DamageMult, 1}, {EfficiencyMult, 1.5f}, {ChargePerSecondMult, 1}},
         [](AbilityTestBench& bench) { return bench.Model().AbilityEfficiency; },
         1,
         1.5f},
        {"Passive.Technician",
         {{ReloadSpeedMult, 1.5f}},
         [](AbilityTestBench& bench) { return bench.Model().ReloadSpeed; },
         1,
         1.5f},
    };
    for (const Perk& perk : perks) {
        SCOPED_TRACE(perk.id);
        AbilityTestBench bench;
        bench.Held().WeaponInstance->MagazineAmount = 5;
        EXPECT_FLOAT_EQ(perk.value(bench), perk.without);
        bench.GivePerk(perk.id, perk.parameters);
        EXPECT_FLOAT_EQ(perk.value(bench), perk.with);
        if (perk.happens) {
            perk.happens(bench);
            bench.Settle();
            EXPECT_FLOAT_EQ(perk.value(bench), perk.then);
        }
    }
}

TEST(Perks, DurabilityProtectionStartsAgainAfterARespawnAndStillEnds) {
    AbilityTestBench bench;
    bench.GivePerk("Passive.Durability", {{Health, 20}, {InvulnerabilityTime, 3}});
    bench.Wait(1);
    bench.Enable(bench.Id); // respawns while still protected
    bench.Wait(2.5f);
    EXPECT_GT(bench.Model().Invulnerability, 0);
    bench.Wait(1);
    EXPECT_EQ(bench.Model().Invulnerability, 0);
    EXPECT_EQ(bench.Model().HealthMaximum, 120);
}

TEST(Perks, SharpshooterSlowsPlayersFurtherWhileTheyAim) {
    AbilityTestBench bench;
    const auto speedOfAim = [&] {
        bench.Press(EInputCommand::Aim);
        bench.Settle();
        const float speed = bench.Model().MovementSpeed;
        bench.Press(EInputCommand::Aim);
        bench.Settle();
        EXPECT_EQ(bench.Model().MovementSpeed, 70);
        return speed;
    };
    EXPECT_FLOAT_EQ(speedOfAim(), 70 * 0.75f);
    bench.GivePerk("Passive.Sharpshooter", {{WeaponDistanceMult, 1}, {IncomingDamageMult, 1}});
    EXPECT_FLOAT_EQ(speedOfAim(), 70 * 0.5f);
}

TEST(Perks, BlasterRewardsExplosionsThatHitSeveralEnemies) {
    AbilityTestBench bench;
    bench.Choose("Hunt", {.ActionTime = 0.1f, .CooldownForBots = 100});
    bench.GivePerk("Passive.Blaster", {{DamageMult, 1}, {HealthRegain, 1.25f}, {AbilityCooldownMult, 0.75f}});
    bench.Use();
    bench.Wait(0.25f);
    const auto cooldown = [&] { return bench.Entities().Get<inventory::ActiveAbility>(bench.Id)->StateTimer; };
    const auto hit = [&](const DamageEntry& damage, int32_t target) {
        const float before = cooldown();
        bench.Bus().Fire(PlayerDamageSignal{.TargetId = target, .Damage = damage});
        return before - cooldown();
    };
    DamageEntry damage = bench.Explode(5000);
    EXPECT_EQ(hit(damage, 7), 0);
    EXPECT_EQ(hit(damage, 7), 0) << "hitting the same target again isn't rewarded";
    EXPECT_EQ(hit(damage, 8), 25);
    EXPECT_EQ(hit(damage, 9), 0) << "the next reward needs two more hits";
    ++damage.DamageItemId.Id;
    EXPECT_EQ(hit(damage, 7), 25) << "a server gives the same explosive another id";
    bench.Wait(1.25f);
    EXPECT_EQ(hit(damage, 8), 0) << "the hits are more than a second apart";

    const auto kill = [&](const DamageEntry& by) {
        bench.Controller().SetHealth(bench.Id, 50);
        bench.FireKill(by);
        return bench.Dealer().Health - 50;
    };
    EXPECT_EQ(kill(damage), 0);
    damage = bench.Explode(5001);
    EXPECT_EQ(kill(damage), 0) << "the first kill by another explosion isn't rewarded";
    EXPECT_EQ(kill(damage), 25);
    EXPECT_EQ(kill(damage), 25);
}

} // namespace players
