#include "weapons/Bullets.h"
#include "weapons/Gunman.h"
#include "weapons/WeaponsSettings.h"
#include "weapons/strategies/ShootingStrategies.h"

namespace weapons {

using namespace inventory::ItemsConst;
using inventory::ItemId;
using inventory::WeaponInstance;
using players::EInputCommand;

static constexpr float FrameRates[] = {10, 30, 60, 144};

TEST(Shooting, KeepsEachWeaponsRateOfFireAtEveryFrameRate) {
    for (const ItemId& weapon :
         {Spearhead, Fx200, A45, Strip, Liberator, Stinger, HeavyRain, Cavalier, Fist, CombatKnife, Katana}) {
        for (const float framesPerSecond : FrameRates) {
            SCOPED_TRACE(core::Format("{0} at {1}", weapon, framesPerSecond));
            constexpr int Attacks = 20;
            constexpr float MeleeRecovery = 0.21f; // seconds
            const float step = 1 / framesPerSecond;
            Shooter shooter(weapon);
            shooter.Gun().BurstModeRoundsNumber = 0;
            const inventory::WeaponItem& row = shooter.Row(weapon);
            const float pause = 60 / row.FireRate + (row.Type == inventory::EWeaponType::Melee ? MeleeRecovery : 0);
            shooter.Hold(pause * Attacks + 2 * step, step);
            ASSERT_GT(shooter.times.size(), Attacks);
            EXPECT_NEAR(shooter.times[Attacks].seconds - shooter.times[0].seconds, pause * Attacks, step * 1.1f);
        }
    }
}

TEST(Shooting, DealsEachWeaponsDamageWithinItsRangeAndWidensItsSpread) {
    struct Shot {
        ItemId weapon;
        float distance; // fraction of the weapon's range
    };
    const Shot shots[] = {{Spearhead, 0.6f}, {Spearhead, 1.3f}, {Fx200, 0.6f},     {A45, 0.6f},    {Strip, 0.6f},
                          {Liberator, 0.6f}, {Stinger, 0.5f},   {HeavyRain, 0.6f}, {Katana, 0.8f}, {Katana, 1.6f}};
    for (const Shot& shot : shots) {
        SCOPED_TRACE(core::Format("{0} at {1} of its range", shot.weapon, shot.distance));
        Shooter shooter(shot.weapon, {.Health = 1000});
        const inventory::WeaponItem& row = shooter.Row(shot.weapon);
        EXPECT_EQ(shooter.Gun().MagazineMax, row.Magazine);
        shooter.Put(Gunman::TargetId, {0, 0.3f, row.Distance * shot.distance}); // higher up, so no shot hits the head
        auto& settings = shooter.Container().Get<WeaponsSettings>();
        settings.AccuracyEnabled = false;
        settings.RecoilLimit = 3;
        shooter.Frame(Gunman::Step); // updates the aim
        shooter.Hold(Gunman::Step);
        shooter.Wait(1.5f, Gunman::Step);
        const float damage = std::ceil(row.Damage) * static_cast<float>(row.BulletsInSpread);
        EXPECT_EQ(1000 - shooter.Target().Health, shot.distance < 1 ? damage : 0);

        settings.AccuracyEnabled = true;
        shooter.Wait(3);
        shooter.times.clear();
        while (shooter.times.size() < 5) {
            shooter.Hold(Gunman::Step);
        }
        shooter.Wait(Gunman::Step, Gunman::Step);
        const inventory::WeaponAccuracy& own = shooter.Gun().Accuracy;
        const float spread = shooter.Held().Accuracy.Accuracy;
        EXPECT_GE(spread, own.StandingAccuracy + std::min(own.RunAccuracy * own.Recoil, settings.RecoilLimit) * 0.99f);
        EXPECT_LE(spread, own.StandingAccuracy + settings.RecoilLimit);
    }
}

TEST(Shooting, DoesNotCatchUpAfterALongFrame) {
    Shooter shooter;
    shooter.Hold(0.5f);
    shooter.Hold(2, 2);
    const size_t before = shooter.times.size();
    shooter.Hold(0.5f);
    EXPECT_LE(shooter.times.size() - before, 6);
}

TEST(Shooting, PausesBetweenBursts) {
    Shooter shooter;
    shooter.Gun().BurstModeRoundsNumber = 3;
    shooter.Gun().BurstModeTimeout = 0.5f;
    shooter.Hold(1.45f);
    const float expected[] = {0, 0.1f, 0.2f, 0.7f, 0.8f, 0.9f, 1.4f};
    ASSERT_EQ(shooter.times.size(), std::size(expected));
    for (size_t i = 0; i < std::size(expected); ++i) {
        EXPECT_NEAR(shooter.times[i].seconds - shooter.times[0].seconds, expected[i], 1.01f * Gunman::Step);
    }

    const auto tap = [&](bool isUninterrupted) {
        shooter.Wait(1);
        shooter.times.clear();
        shooter.Arms().Attack(Gunman::Id, isUninterrupted);
        shooter.Wait(1, Gunman::Step);
        return shooter.times.size();
    };
    EXPECT_EQ(tap(false), 1);
    EXPECT_EQ(tap(true), 3);
    EXPECT_EQ(tap(false), 1);
}

TEST(Shooting, UsesOneRoundPerShotForAllPellets) {
    Shooter shooter(Strip);
    SetRounds(shooter.Gun(), 6, 0);
    int bullets = 0;
    core::Lifetime lifetime;
    shooter.Container().Get<players::IPlayerBusSubscriber>().Subscribe<BulletLaunchSignal>(lifetime,
                                                                                           [&] { ++bullets; });
    shooter.Hold(0.3f);
    EXPECT_EQ(bullets, 8);
    EXPECT_EQ(shooter.times.size(), 1);
    EXPECT_EQ(shooter.Gun().MagazineAmount, 5);

    shooter.Container().Get<WeaponsSettings>().UnlimitedMagazineAmmo = true;
    shooter.Hold(1.3f);
    EXPECT_EQ(shooter.Gun().MagazineAmount, 5);
}

TEST(Shooting, PausesForAQuickAttackWithTheButtOfTheGun) {
    Shooter shooter;
    shooter.Press(EInputCommand::QuickAttack);
    shooter.Go(Gunman::Step);
    ASSERT_EQ(shooter.times.size(), 1);
    EXPECT_TRUE(shooter.times[0].isMelee);
    EXPECT_EQ(shooter.Gun().MagazineAmount, 1000);
    const auto butt = shooter.Container().Get<inventory::IButtGunController>().GetButtGun(Gunman::Id);
    EXPECT_EQ(butt->Damage, shooter.Gun().QuickAttackDamage);
    EXPECT_NEAR(shooter.SecondsUntil(EArmsState::Armed), 0.22f, 1.01f * Gunman::Step);
    shooter.Hold(0.15f);
    EXPECT_FALSE(shooter.times.back().isMelee) << "the next attack is a shot again";
}

TEST(Shooting, AcceptsOtherCommandsWhileTheTriggerIsHeld) {
    Shooter shooter(Liberator);
    shooter.Hold(Gunman::Step);
    shooter.Press(EInputCommand::Aim);
    shooter.Hold(Gunman::Step);
    EXPECT_TRUE(shooter.Held().WasAiming);

    shooter.Press(EInputCommand::QuickAttack);
    shooter.Hold(Gunman::Step);
    ASSERT_EQ(shooter.times.size(), 2);
    EXPECT_TRUE(shooter.times[1].isMelee);
    shooter.Hold(1);
    EXPECT_EQ(shooter.times.size(), 2) << "a quick attack doesn't shorten the pause after a shot";
    shooter.Hold(0.2f);
    EXPECT_EQ(shooter.times.size(), 3);
}

TEST(Shooting, LaunchesRocketsAtAllLockedTargets) {
    struct Attacks final : IAttackController {
        explicit Attacks(WeaponInstance& launcher) : gun(launcher) {}
        void Attack(core::EntityId, core::EntityId targetId) override {
            targets.push_back(targetId.Value);
            --gun.MagazineAmount;
        }
        void AttackMelee(core::EntityId) override {}
        void AttackMeleeStop(core::EntityId) override {}

        WeaponInstance& gun;
        std::vector<int32_t> targets;
    };
    Shooter shooter(Cavalier);
    WeaponInstance& launcher = shooter.Gun();
    launcher.BurstModeRoundsNumber = 3;
    SetRounds(launcher, 4, 0);
    Attacks attacks(launcher);
    auto& locked = shooter.Entities().Get<TargetCaptureData>(Shooter::Id)->Targets;
    for (const int32_t id : {7, 8, 9}) {
        locked.Add(id, {.PlayerId = id, .Status = ECaptureStatus::Captured});
    }
    TargetCaptureShootingStrategy strategy(attacks, &shooter.Container().Get<ITargetCaptureController>());
    ArmsContext& arms = shooter.Context();
    strategy.FirstAttack(arms);
    EXPECT_EQ(attacks.targets, (std::vector<int32_t>{7, 8, 9}));
    EXPECT_TRUE(strategy.NextAttack(arms));
    EXPECT_EQ(attacks.targets, (std::vector<int32_t>{7, 8, 9, 7}));
    EXPECT_FALSE(strategy.NextAttack(arms));

    locked.Clear();
    SetRounds(launcher, 4, 0);
    strategy.FirstAttack(arms);
    EXPECT_EQ(attacks.targets.back(), 0) << "the rocket flies straight without a locked target";
}

TEST(Reloading, TakesTheSameTimeAtEveryFrameRate) {
    for (const float framesPerSecond : FrameRates) {
        const float step = 1 / framesPerSecond;
        Shooter shooter;
        SetRounds(shooter.Gun(), 10, 25);
        shooter.Press(EInputCommand::Reload);
        shooter.Go(step);
        EXPECT_NEAR(shooter.SecondsUntil(EArmsState::Armed, step), 2.2f, 1.01f * step) << framesPerSecond;
        EXPECT_EQ(shooter.Gun().MagazineAmount, 30);
        EXPECT_EQ(shooter.Gun().MagazineStorage, 5);
    }
}

TEST(Reloading, CanBeInterruptedByAShotOnlyNearItsStartAndEnd) {
    struct Row {
        float part; // fraction of the reload that has passed
        bool canShoot;
        int32_t rounds; // left in the magazine afterwards
    };
    for (const Row& row : {Row{0.1f, true, 9}, {0.2f, false, 10}, {0.5f, false, 10}, {0.93f, true, 29}}) {
        Shooter shooter;
        SetRounds(shooter.Gun(), 10, 60);
        shooter.Press(EInputCommand::Reload);
        shooter.Go(Gunman::Step);
        shooter.Wait(2.2f * row.part, Gunman::Step);
        shooter.Press(EInputCommand::Attack);
        shooter.Go(Gunman::Step);
        EXPECT_EQ(shooter.times.size(), row.canShoot) << row.part;
        EXPECT_EQ(shooter.Gun().MagazineAmount, row.rounds) << row.part;
    }
}

TEST(Reloading, IsInterruptedByAnotherPressOfTheTriggerButNotIfItIsHeld) {
    for (const ItemId& weapon : {Spearhead, Strip}) {
        for (const float framesPerSecond : FrameRates) {
            SCOPED_TRACE(core::Format("{0} at {1}", weapon, framesPerSecond));
            const float step = 1 / framesPerSecond;
            Shooter shooter(weapon);
            SetRounds(shooter.Gun(), shooter.Gun().MagazineMax, 60);
            shooter.Hold(0.3f, step);
            const size_t shots = shooter.times.size();
            const int32_t rounds = shooter.Gun().MagazineAmount;
            shooter.Press(EInputCommand::Reload);
            shooter.Hold(0.7f, step);
            EXPECT_EQ(shooter.times.size(), shots);
            shooter.Wait(5, step);
            EXPECT_EQ(shooter.Gun().MagazineAmount, shooter.Gun().MagazineMax);

            SetRounds(shooter.Gun(), rounds, 60);
            shooter.Press(EInputCommand::Reload);
            shooter.Hold(0.1f, step);
            shooter.Wait(0.13f, step);
            shooter.Hold(0.1f, step);
            EXPECT_GT(shooter.times.size(), shots);
        }
    }
}

TEST(Reloading, FillsAnEmptyShotgunIfThePlayerAsksForItWithTheTriggerHeld) {
    for (const float framesPerSecond : FrameRates) {
        const float step = 1 / framesPerSecond;
        Shooter shooter(Strip);
        SetRounds(shooter.Gun(), 1, 60);
        shooter.Hold(1, step); // the last shell; then the reload begins by itself
        shooter.Press(EInputCommand::Reload);
        shooter.Hold(2, step);
        EXPECT_EQ(shooter.times.size(), 1) << framesPerSecond;
        EXPECT_GT(shooter.Gun().MagazineAmount, 1) << framesPerSecond;
    }
}

TEST(Reloading, PreventsQuickAttacks) {
    for (const ItemId& weapon : {Spearhead, Strip}) {
        for (const float part : {0.05f, 0.5f, 0.95f}) { // fraction of the rifle's reload time that has passed
            Shooter shooter(weapon);
            SetRounds(shooter.Gun(), 0, 60);
            shooter.Press(EInputCommand::Reload);
            shooter.Go(Gunman::Step);
            shooter.Wait(2.2f * part, Gunman::Step);
            shooter.Press(EInputCommand::QuickAttack);
            shooter.Wait(8, Gunman::Step);
            EXPECT_EQ(shooter.times.size(), 0) << weapon.ToText() << " at " << part;
            EXPECT_EQ(shooter.Gun().MagazineAmount, shooter.Gun().MagazineMax);
        }
    }
}

TEST(Reloading, DoesNotShortenThePauseBetweenTwoShots) {
    Shooter shooter(Liberator);
    SetRounds(shooter.Gun(), 4, 60);
    shooter.Hold(0.01f);
    shooter.Press(EInputCommand::Reload);
    shooter.Go(Gunman::Step);
    // Early enough to interrupt the reload, but still in the pause after the shot.
    shooter.Hold(0.3f, Gunman::Step, EInputCommand::Attack);
    EXPECT_EQ(shooter.times.size(), 1);
}

/// Online, a server draws random numbers for everybody, and a player's device only for that player.
TEST(Shooting, HasTheSameSpreadForTheSameAttackAfterOtherRandomNumbers) {
    const auto shoot = [](int32_t attack, int otherNumbers) {
        Shooter shooter;
        auto& random = shooter.Container().Get<core::IRandomProvider>();
        random.SetSeed(1);
        for (int i = 0; i < otherNumbers; ++i) {
            random.Value();
        }
        shooter.Held().AttackCount = attack;
        core::Lifetime lifetime;
        std::vector<core::Vector3> directions;
        shooter.Container().Get<players::IPlayerBusSubscriber>().Subscribe<BulletLaunchSignal>(
            lifetime, [&](const BulletLaunchSignal& signal) { directions.push_back(signal.Direction); });
        shooter.Hold(1);
        return directions;
    };
    const std::vector<core::Vector3> shots = shoot(5, 0);
    EXPECT_GT(shots.size(), 3u);
    EXPECT_EQ(shoot(5, 7), shots);
    EXPECT_NE(shoot(6, 0).front(), shots.front());
}

TEST(Reloading, LoadsShotgunsShellByShell) {
    struct Row {
        int32_t shells, spare, after;
    };
    for (const float framesPerSecond : FrameRates) {
        for (const Row& row : {Row{1, 10, 6}, {1, 3, 4}}) {
            const float step = 1 / framesPerSecond;
            Shooter shooter(Strip);
            SetRounds(shooter.Gun(), row.shells, row.spare);
            shooter.Press(EInputCommand::Reload);
            shooter.Go(step);
            const float seconds = 0.5f + 0.45f * static_cast<float>(row.after - row.shells) + 0.4f;
            EXPECT_NEAR(shooter.SecondsUntil(EArmsState::Armed, step), seconds, 1.01f * step) << framesPerSecond;
            EXPECT_EQ(shooter.Gun().MagazineAmount, row.after);
        }
    }
    Shooter shooter(Strip);
    SetRounds(shooter.Gun(), 1, 10);
    shooter.Press(EInputCommand::Reload);
    shooter.Wait(1.5f, Gunman::Step);
    shooter.Press(EInputCommand::Attack);
    shooter.Go(Gunman::Step);
    EXPECT_EQ(shooter.times.size(), 1) << "a shot interrupts the reload with the shells loaded so far";
    EXPECT_EQ(shooter.Gun().MagazineAmount, 2);
}

} // namespace weapons
