#include "weapons/Aiming.h"
#include "weapons/Gunman.h"
#include "weapons/Recoil.h"
#include "weapons/WeaponsSettings.h"

namespace weapons {

using namespace inventory::ItemsConst;
using inventory::ItemId;
using players::EInputCommand;

namespace {

/// A shooter whose gun has a spread of 2 degrees while standing and 6 while running.
struct Marksman : Shooter {
    explicit Marksman(const ItemId& weapon = Spearhead) : Shooter(weapon) {
        Gun().Accuracy = {.StandingAccuracy = 2,
                          .RunAccuracy = 6,
                          .TransitionToStandingTime = 0.5f,
                          .TransitionToRunTime = 1,
                          .Recoil = 0.25f,
                          .RecoilTime = 0.5f,
                          .Stabilization = 0.5f};
        auto& settings = Container().Get<WeaponsSettings>();
        settings.RecoilLimit = 8;
        settings.AccuracyAimingModifier = 0.25f;
    }

    void Run(float duration) {
        for (float passed = 0; passed < duration; passed += Step) {
            Container().Get<players::IPlayerInputHandler>().SetMoveInput(Id, {1, 0}, Step);
            Frame(Step);
        }
    }
    void Stand(float duration) { Wait(duration, Step); }
    float Spread() { return Held().Accuracy.Accuracy; }
    core::Vector2& Look() { return Entities().Get<players::Body>(Id)->Look; }
};

} // namespace

TEST(Spread, GrowsWhileRunningAndShrinksWhileStanding) {
    Marksman player;
    player.Stand(1);
    EXPECT_FLOAT_EQ(player.Spread(), 2);
    player.Run(0.5f);
    EXPECT_NEAR(player.Spread(), 4, 0.1f);
    player.Run(1);
    EXPECT_FLOAT_EQ(player.Spread(), 6);
    player.Stand(0.3f);
    EXPECT_GT(player.Spread(), 3);
    EXPECT_LT(player.Spread(), 5);
    player.Stand(0.5f);
    EXPECT_FLOAT_EQ(player.Spread(), 2);
}

TEST(Spread, GrowsWithEachShotAndShrinksAfterAPauseOrAReload) {
    Marksman player;
    player.Stand(1);
    player.Hold(0.25f); // three shots
    EXPECT_EQ(player.times.size(), 3);
    EXPECT_NEAR(player.Spread(), 2 + 3 * 6 * 0.25f, 0.01f);
    player.Stand(0.4f);
    EXPECT_NEAR(player.Spread(), 6.5f, 0.01f) << "the spread stays constant at first";
    player.Stand(0.6f);
    EXPECT_NEAR(player.Spread(), 6.5f - 3 * 0.5f, 0.2f);

    player.Gun().MagazineStorage = 10;
    player.Gun().MagazineMax = 2000;
    player.Press(EInputCommand::Reload);
    player.Stand(Gunman::Step);
    player.Stand(Gunman::Step);
    EXPECT_FLOAT_EQ(player.Spread(), 2);
}

TEST(Spread, StopsGrowingAtItsLimit) {
    Marksman player;
    player.Stand(1);
    player.Hold(2);
    EXPECT_FLOAT_EQ(player.Spread(), 2 + 8);
}

TEST(Spread, DependsOnlyOnRecoilWhileAimingExceptWithShotguns) {
    struct Row {
        ItemId weapon;
        float still, afterAShot;
    };
    for (const Row& row : {Row{Spearhead, 0, 1.5f / 4}, Row{Strip, 2, 3.5f}}) {
        Marksman player(row.weapon);
        player.Press(EInputCommand::Aim);
        player.Stand(1);
        EXPECT_FLOAT_EQ(player.Spread(), row.still) << row.weapon.ToText();
        player.Hold(0.05f);
        EXPECT_NEAR(player.Spread(), row.afterAShot, 0.01f) << row.weapon.ToText();
    }
}

TEST(Recoil, GrowsWithEachAimedShotOfASeries) {
    Marksman player;
    player.Gun().RecoilPower = 2;
    player.Gun().RecoilCoefficient = 0.5f;
    player.Gun().RecoilAngle = 90;
    player.Gun().RandomRecoilAngle = 0;
    const auto kick = [&] {
        const float before = player.Entities().Get<Recoil>(Gunman::Id)->CurrentImpulse.Length();
        const size_t shots = player.times.size();
        while (player.times.size() == shots) {
            player.Press(EInputCommand::Attack);
            player.Frame(0.001f);
        }
        return player.Entities().Get<Recoil>(Gunman::Id)->CurrentImpulse.Length() - before;
    };
    kick();
    EXPECT_EQ(player.Look().y, 0) << "shots from the hip don't turn the view";

    player.Wait(0.5f);
    player.Press(EInputCommand::Aim);
    player.Frame(Gunman::Step);
    RecoilSettings& settings = player.Container().Get<RecoilSettings>();
    settings.RecoilReturnPower = 0;
    for (const float expected : {2.0f, 2.5f, 3.0f}) {
        EXPECT_NEAR(kick(), expected, 0.01f);
    }
    EXPECT_NEAR(player.Look().y, 7.5f, 0.01f);
    EXPECT_NEAR(player.Look().x, 0, 0.01f);
    player.Wait(0.5f);
    EXPECT_NEAR(kick(), 2, 0.01f) << "a new series starts with the normal recoil";

    settings.RecoilReturnPower = 25;
    player.Wait(1, Gunman::Step);
    EXPECT_NEAR(player.Look().y, 0, 0.02f) << "the view returns to where it was";

    player.Gun().RecoilAngle = 0;
    player.Press(EInputCommand::Attack);
    player.Frame(0.2f);
    EXPECT_NEAR(player.Look().x, 0, 0.02f) << "the view doesn't overshoot, even at low frame rates";
}

TEST(AutoFire, StartsOnceAnEnemyHasBeenUnderTheCrosshairForLongEnough) {
    Shooter player(inventory::ItemsConst::Spearhead, {.Health = 1000}); // so that the enemy survives every shot
    auto& fireModes = player.Container().Get<IFireModeController>();
    auto& ray = player.Container().All<IDamageableRaycastListener>()[0];
    const auto set = [&](int32_t mode) {
        player.Press(EInputCommand::SetFireWeaponMode, mode);
        player.Frame();
    };
    set(7);
    EXPECT_EQ(fireModes.GetFireMode(Gunman::Id), EWeaponFireMode::Manual) << "an invalid mode is ignored";
    player.Gun().Flags = inventory::EWeaponFlags::AutoFireModeDisabled;
    set(0);
    EXPECT_EQ(fireModes.GetFireMode(Gunman::Id), EWeaponFireMode::Auto);
    ray.OnDamageableUnderRay(Gunman::Id, Gunman::TargetId, 10);
    player.Wait(1, Gunman::Step);
    EXPECT_TRUE(player.times.empty()) << "this gun doesn't support automatic fire";
    player.Hold(0.1f);
    EXPECT_FALSE(player.times.empty()) << "this gun can still be fired manually";
    player.Wait(1, Gunman::Step);
    player.times.clear();
    player.Gun().Flags = {};

    player.Gun().DelayBeforeAutoShooting = 0.5f;
    ray.OnDamageableUnderRay(Gunman::Id, Gunman::TargetId, 10);
    player.Wait(0.25f, Gunman::Step);
    EXPECT_NEAR(player.Held().AutoFireProgress, 0.5f, 0.05f);
    EXPECT_TRUE(player.times.empty());
    player.Wait(0.5f, Gunman::Step);
    EXPECT_EQ(player.Held().AutoFireProgress, 0);
    EXPECT_GE(player.times.size(), 2);

    const auto stops = [&] {
        player.Wait(0.2f, Gunman::Step);
        player.times.clear();
        player.Wait(1, Gunman::Step);
        return player.times.empty() && player.Held().AutoFireProgress == -1;
    };
    ray.OnDamageableExitRay(Gunman::Id, Gunman::TargetId);
    EXPECT_TRUE(stops());
    ray.OnDamageableUnderRay(Gunman::Id, Gunman::TargetId, player.Gun().Distance);
    EXPECT_TRUE(stops()) << "the enemy is out of range";

    player.Gun().DelayBeforeAutoShooting = 0;
    ray.OnDamageableUnderRay(Gunman::Id, Gunman::TargetId, 10);
    player.Frame(Gunman::Step);
    EXPECT_EQ(player.Held().AutoFireProgress, 0);
    player.Controller().SetHealth(Gunman::TargetId, 0);
    player.Wait(0.2f);
    ray.OnDamageableUnderRay(Gunman::Id, Gunman::TargetId, 10);
    EXPECT_TRUE(stops()) << "the enemy is dead";
}

} // namespace weapons
