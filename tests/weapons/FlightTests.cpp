/*
 * Fires bullets, rockets, melee strikes and explosions in a small shooting range and checks what
 * they hit, where they end and why. By default the shooter stands at the origin and the target ten
 * metres ahead along z. A shot returns its bullet, which stays readable after the match has
 * dropped it, while `HitPlayers` collects the hits that are published. Most tests let whole frames
 * run; a few update a single bullet system by hand to see its result before other systems act on
 * it.
 */
#include "Allocations.h"
#include "ShootingRange.h"

#include "inventory/ItemsConst.h"
#include "match/GameplaySignals.h"
#include "players/input/PlayerInput.h"
#include "weapons/Explosions.h"
#include "weapons/bullets/MeleeBulletSystem.h"
#include "weapons/bullets/SlowBulletSystem.h"

#include <gmock/gmock.h>

namespace weapons {

using inventory::EWeaponProjectile;
using inventory::WeaponInstance;
using testing::ElementsAre;

namespace {

// Starts at chest height, so it meets the body of a player standing on the z axis.
const core::Ray Ahead{{0, 1, 0}, {0, 0, 1}};

std::shared_ptr<WeaponInstance> Launcher() {
    auto launcher = SlowGun();
    launcher->Projectile = EWeaponProjectile::Rocket;
    launcher->Flags = inventory::EWeaponFlags::BulletDeathSignal;
    launcher->ExplosiveItemId = inventory::ItemsConst::CavalierExplosive;
    return launcher;
}

// The strike lands 0.25 seconds after it begins. Tests that run frames wait 0.2 seconds to look
// before that moment and at least 0.4 in total to look after it.
std::shared_ptr<WeaponInstance> Blade(EWeaponProjectile kind = EWeaponProjectile::Melee) {
    auto blade = SlowGun();
    blade->Type = inventory::EWeaponType::Melee;
    blade->Projectile = kind;
    blade->Distance = 3;
    blade->MeleeApplyDelay = 0.25f;
    return blade;
}

/// Records the players hit by bullets, in order.
struct HitPlayers {
    // The callback keeps `this`, so the recorder must stay where it is and be declared after the
    // range it listens to. Hits on walls add nothing to `ids`.
    explicit HitPlayers(ShootingRange& range) {
        range.Container().Get<IBulletHitPublisher>().OnBulletHit.Subscribe(
            lifetime, [this](const BulletHitData& hit) { ids.push_back(hit.TargetId.Value); });
    }

    std::vector<int32_t> ids;
    // Declared after `ids` so that it is destroyed first.
    core::Lifetime lifetime;
};

/// The target has just stepped aside, but the attacker still sees it straight ahead.
struct SteppedAside final : ILagCompensation {
    explicit SteppedAside(ShootingRange& shootingRange) : range(shootingRange) {}
    // Two metres ahead is within the blade's reach and in the line of fire. `RestoreCurrent` moves
    // the target three metres to the side, where neither a straight shot nor a strike ahead can
    // reach it.
    void RewindFor(core::EntityId) override { range.Put(range.TargetId, {0, 0, 2}); }
    void RestoreCurrent() override { range.Put(range.TargetId, {3, 0, 2}); }

    ShootingRange& range;
};

} // namespace

TEST(Bullets, EndWhenTheyHitAWallOrReachTheirMaximumRangeOrAge) {
    constexpr float Never = std::numeric_limits<float>::infinity();
    struct Row {
        float range, lifeTime, wall; // `wall` is the distance to the wall
        EBulletDeathReason reason;
        float end; // minimum distance flown; the maximum is 10% and two steps more
    };
    using enum EBulletDeathReason;
    // The bullet flies at 10 to 11 metres per second, so a life of 0.25 seconds ends after at
    // least 2.5 metres.
    const Row rows[] = {
        {50, Never, 6, Contact, 6},
        {4, Never, 6, Distance, 4},
        {50, 0.25f, 6, Timer, 2.5f},
        {50, 0, 6, Timer, 0},
        // This bullet also hits the wall, but the maximum range counts as the reason for its end.
        {0, Never, 0.1f, Distance, 0},
    };
    for (const Row& row : rows) {
        SCOPED_TRACE(testing::PrintToString(row.end));
        ShootingRange range;
        // The wall is one metre thick, so moving its centre back by 0.5 puts the near face exactly
        // at `row.wall`.
        range.AddWall({0, 1, row.wall + 0.5f}, {4, 4, 1});
        auto gun = SlowGun();
        gun->Distance = row.range;
        gun->BulletLifeTime = row.lifeTime;
        const auto bullet = range.Shoot(gun, Ahead);
        range.Wait(2, range.Step);
        EXPECT_EQ(bullet->LifeState, EBulletLifeState::Dead);
        EXPECT_EQ(bullet->DeathReason, row.reason);
        EXPECT_GE(bullet->MovingStrategy->Position().z(), row.end);
        // The range may be up to 10% longer than configured and the speed up to 11 metres per
        // second. Two steps at that speed allow for the frame in which the end is noticed.
        EXPECT_LE(bullet->MovingStrategy->Position().z(), row.end * 1.1f + 2 * 11 * range.Step);
        // The dead bullet has left the match; the test's own pointer keeps it readable.
        EXPECT_EQ(range.Entities().Count<Bullet>(), 0u);
    }
}

TEST(Bullets, HitPlayersInTheWayExceptTheShooter) {
    ShootingRange range;
    HitPlayers hit(range);
    range.Shoot(SlowGun(), {{0, 1, -1}, {0, 0, 1}}); // starts behind the shooter and passes through the shooter's body
    range.Wait(1.5f, range.Step);
    EXPECT_THAT(hit.ids, ElementsAre(range.TargetId));
    EXPECT_EQ(range.Target().Health, 90);
    // At 1.7 metres the shot passes at head height. It takes 30 health instead of the 10 that the
    // body shot took.
    range.Shoot(SlowGun(), {{0, 1.7f, 0}, {0, 0, 1}});
    range.Wait(1.5f, range.Step);
    EXPECT_EQ(range.Target().Health, 60) << "a head shot deals critical damage";

    range.AddWall({0, 1, 5}, {4, 4, 0.01f});
    range.Shoot(SlowGun(), Ahead);
    // Each frame moves the bullet about 2.5 metres, far more than the wall's thickness of one
    // centimetre. The whole path of a frame must be checked, not just its end point.
    range.Wait(1.5f, 0.25f);
    EXPECT_EQ(range.Target().Health, 60) << "bullets don't pass through thin walls, even at low frame rates";
}

TEST(Bullets, HitPlayersOnlyWithinTheWeaponsRange) {
    for (const bool isInRange : {true, false}) {
        ShootingRange range;
        HitPlayers hit(range);
        auto gun = SlowGun();
        // The distance of ten metres is measured to the target's middle. Its front is a little
        // closer, so 9.9 is enough.
        gun->Distance = isInRange ? 9.9f : 9;
        gun->ProjectileSpeed = 1000; // reaches the target, ten metres away, in its first frame
        const auto bullet = range.Shoot(gun, Ahead);
        range.Wait(3 * range.Step, range.Step);
        EXPECT_EQ(hit.ids.size(), isInRange ? 1u : 0u);
        EXPECT_EQ(range.Target().Health < 100, isInRange);
        EXPECT_LT(bullet->MovingStrategy->Position().z(), 20) << "the target stops the bullet";
    }
}

TEST(Bullets, ExceptRocketsHitTargetsWhereTheShooterSawThem) {
    ShootingRange range;
    SteppedAside past(range);
    const HomingBulletMovingSettings homing;
    core::Container& match = range.Container();
    // Built by hand to pass in the lag compensation, and updated directly below so that no frame
    // of the range moves these bullets as well.
    SlowBulletSystem flight(match.Get<IBulletDatabase>(), range.Entities(), match.Get<physics::IPhysAPI>(),
                            match.Get<core::IRandomProvider>(), range.Bus(), homing, &past);
    // The order matters. The first bullet's flight leaves the target standing aside, so the rocket
    // has a free path; with the target still at its starting place, the rocket would hit it within
    // its range of 15 metres.
    for (const auto kind : {EWeaponProjectile::Instantaneous, EWeaponProjectile::Rocket}) {
        auto gun = SlowGun();
        gun->Projectile = kind;
        gun->Distance = 15;
        const auto bullet = range.Shoot(gun, Ahead);
        // Two seconds are at least 20 metres of flight, enough to pass the longest possible range
        // of 16.5 metres.
        for (float seconds = 0; seconds < 2; seconds += range.Step) {
            flight.Update(range.Step);
        }
        EXPECT_EQ(bullet->DeathReason,
                  kind == EWeaponProjectile::Rocket ? EBulletDeathReason::Distance : EBulletDeathReason::Contact);
    }

    MeleeBulletSystem strikes(match.Get<IBulletDatabase>(), range.Entities(), match.Get<players::ICharacterDatabase>(),
                              match.Get<IDamageableHelper>(), match.Get<physics::IPhysAPI>(), &past);
    const auto bullet = range.Strike(Blade(), Ahead);
    // One second is more than the blade's delay, so a single update lands the strike.
    strikes.Update(1);
    EXPECT_THAT(bullet->Contacts, ElementsAre(testing::Field(&BulletContactData::DamageablePlayerId, range.TargetId)));
}

// The first random number lengthens the range by up to 10% and the second raises the speed by up
// to one metre per second. A value of 0.5 for both would give 52.5 metres and 10.5 metres per
// second. Drawing them in another order, or drawing another number first, changes the bullets that
// a given seed produces.
TEST(Bullets, DeriveTheirRangeAndSpeedFromTheRandomSeed) {
    ShootingRange range;
    auto& random = range.Container().Get<core::IRandomProvider>();
    random.SetSeed(5);
    const float forRange = random.Value();
    const float forSpeed = random.Value();
    random.SetSeed(5);
    const auto bullet = range.Shoot(SlowGun(), Ahead);
    EXPECT_FLOAT_EQ(bullet->MaxDistance, 50 + forRange * 5);
    EXPECT_FLOAT_EQ(bullet->MovingStrategy->Velocity(), 10 + forSpeed);
}

TEST(Bullets, AllocateNoMemoryInFlight) {
    ShootingRange range;
    // Updating this one system keeps allocations by the rest of the frame out of the count.
    auto& flight = dynamic_cast<core::IUpdatable&>(range.Container().Get<ISlowBulletSystem>());
    range.Shoot(SlowGun(), Ahead);
    const auto rocket = SlowGun();
    rocket->Projectile = EWeaponProjectile::Rocket;
    // The rocket gets a target so that the steering code runs too.
    range.Shoot(rocket, Ahead, range.TargetId);
    // Read after both shots, because creating a bullet may allocate.
    const size_t before = allocationCount;
    for (int frame = 0; frame < 10; ++frame) {
        flight.Update(range.Step);
    }
    EXPECT_EQ(allocationCount, before);
}

TEST(Bullets, RejectUnsupportedProjectileTypes) {
    ShootingRange range;
    for (const auto kind : {EWeaponProjectile::Bullet, EWeaponProjectile::Grenade, EWeaponProjectile::EnergyBall}) {
        auto gun = SlowGun();
        gun->Projectile = kind;
        EXPECT_THROW(range.Shoot(gun, Ahead), core::ArgumentError);
    }
    // A rejected shot must not leave a half-made bullet behind.
    EXPECT_EQ(range.Entities().Count<Bullet>(), 0u);
}

TEST(Rockets, FollowTheirTargetWhileItIsInSight) {
    struct Row {
        core::Vector3 target;
        bool reaches;
    };
    // The second target is about 76 degrees off the launch direction and is still followed.
    const Row rows[] = {
        {{8, 0, 12}, true},
        {{12, 0, 3}, true},
        {{3, 0, -6}, false},   // behind the rocket
        {{90, 0, 100}, false}, // too far to see
    };
    for (const Row& row : rows) {
        SCOPED_TRACE(testing::PrintToString(row.target.x()));
        ShootingRange range;
        range.Put(range.TargetId, row.target);
        HitPlayers hit(range);
        const auto rocket = range.Shoot(Launcher(), Ahead, range.TargetId);
        range.Wait(5, range.Step);
        EXPECT_EQ(hit.ids.size(), row.reaches ? 1u : 0u);
        // The direction stays exactly equal only if the rocket hasn't steered at all. The hit
        // count alone couldn't show this for the far target, which is beyond the rocket's range
        // anyway.
        EXPECT_EQ(rocket->MovingStrategy->Direction() == Ahead.Direction, !row.reaches);
    }
}

TEST(Rockets, ExplodeInFrontOfWalls) {
    // At 35 metres per second the rocket moves about 1.2 metres per frame at 30 frames per second,
    // but only 0.24 at 144. At the low rate it could end a frame beyond the wall, so the explosion
    // has to be placed where the rocket touched it.
    for (const float frame : {1.0f / 30, 1.0f / 60, 1.0f / 144}) {
        SCOPED_TRACE(frame);
        ShootingRange range({.Health = 1000});
        // An enemy of the shooter, so it is the wall and not the team that protects this player.
        range.Join(3, players::EPlayerTeam::Bravo, {1, 0, 12.5f});
        range.AddWall({0, 1, 11}, {10, 6, 0.1f});
        auto launcher = Launcher();
        launcher->ProjectileSpeed = 35;
        // Flies one metre to the side of the target, which is hurt by the explosion at the wall
        // behind it and not by a direct hit.
        range.Shoot(launcher, {{-1, 1, 0}, {0, 0, 1}});
        range.Wait(1, frame);
        EXPECT_LT(range.Target().Health, 1000);
        EXPECT_EQ(range.Of(3).Health, 1000) << "players behind the wall are safe";
    }
}

TEST(MeleeAttacks, ReachEnemiesCloseInFrontOfTheAttacker) {
    // Gives a position at an angle from straight ahead, with positive angles towards +x: 45
    // degrees at 1.5 metres is about (1.06, 0, 1.06).
    const auto sideways = [](float degrees, float distance) {
        const float angle = degrees * 0.017453292f;
        return core::Vector3(std::sin(angle) * distance, 0, std::cos(angle) * distance);
    };
    struct Row {
        core::Vector3 feet;
        bool isHit;
    };
    const Row rows[] = {
        {{0, 0, 1}, true},           {{0, 0, 3.2f}, true}, // the front of the body is within three metres
        {{0, 0, 3.6f}, false},       {sideways(45, 1.5f), true}, {sideways(-45, 1.5f), true},
        {sideways(60, 1.5f), false}, {{0, 0, -1}, false},        {{0, 1.5f, 1}, true}, // higher up, but within reach
    };
    for (const Row& row : rows) {
        SCOPED_TRACE(testing::PrintToString(std::vector{row.feet.x(), row.feet.y(), row.feet.z()}));
        ShootingRange range;
        range.Put(range.TargetId, row.feet);
        HitPlayers hit(range);
        range.Strike(Blade(EWeaponProjectile::ButtGun), Ahead);
        range.Wait(0.5f, range.Step);
        EXPECT_EQ(hit.ids.size(), row.isHit ? 1u : 0u);
    }
}

TEST(MeleeAttacks, HitEnemiesBetweenTheMiddleOfTheThirdPersonViewAndThePlayer) {
    constexpr float ViewAside = 0.8f;                 // metres from the eyes to the third-person view
    for (const float distance : {0.9f, 1.5f, 2.2f}) { // online, players can get as close as 0.9 metres
        for (const float aside : {0.0f, ViewAside / 2, ViewAside}) {
            SCOPED_TRACE(testing::PrintToString(std::pair(distance, aside)));
            ShootingRange range;
            range.Container().Get<players::IPlayerInputHandler>().ProcessInputCommand(
                range.DealerId, players::EInputCommand::SetViewOffset, players::PackViewOffset({ViewAside, 0.65f}));
            // Keeps the target exactly `distance` away while moving it aside: 0.9 metres with 0.8
            // aside leaves 0.41 ahead. `aside` must not exceed `distance`, or the root has no real
            // value.
            range.Put(range.TargetId, {aside, 0, std::sqrt(distance * distance - aside * aside)});
            // The view offset has to reach the body before the aim is read from it.
            range.Frame();
            HitPlayers hit(range);
            range.Strike(Blade(EWeaponProjectile::ButtGun),
                         GetMeleeAim(*range.Entities().Get<players::Body>(range.DealerId)));
            range.Wait(0.5f, range.Step);
            EXPECT_EQ(hit.ids.size(), 1u);
        }
    }
}

TEST(MeleeAttacks, HitEveryEnemyInReachOnceAndNoFriends) {
    ShootingRange range;
    HitPlayers hit(range);
    range.Put(range.TargetId, {-1, 0, 1.5f});
    range.Join(3, players::EPlayerTeam::Bravo, {1, 0, 1.5f});
    range.Join(4, players::EPlayerTeam::Alpha, {0, 0, 2});
    range.Strike(Blade(), Ahead);
    range.Wait(0.2f, range.Step);
    EXPECT_THAT(hit.ids, ElementsAre()) << "the blade hasn't landed yet";
    range.Wait(0.2f, range.Step);
    // The order of hits within one strike isn't fixed. The friend stands in the middle of the
    // reach and must be missing from the list.
    EXPECT_THAT(hit.ids, testing::UnorderedElementsAre(range.TargetId, 3));

    range.Strike(Blade(), Ahead);
    // Cancelled before the delay is over, while the strike can still be stopped. The count stays
    // at two from the first strike.
    range.Container().Get<IMeleeBulletSystem>().KillPlayerBullet(range.DealerId);
    range.Wait(0.5f, range.Step);
    EXPECT_EQ(hit.ids.size(), 2u) << "the attack was cancelled";

    range.Controller().SetHealth(range.DealerId, 0);
    range.Strike(Blade(), Ahead);
    range.Wait(0.5f, range.Step);
    EXPECT_EQ(hit.ids.size(), 2u) << "dead players can't hit anyone";
}

TEST(MeleeAttacks, StopAtWalls) {
    ShootingRange range;
    range.Put(range.TargetId, {0, 0, 2});
    range.AddWall({0, 1, 1}, {4, 4, 0.1f});
    HitPlayers hit(range);
    const auto bullet = range.Strike(Blade(), Ahead);
    auto& system = dynamic_cast<core::IUpdatable&>(range.Container().Get<IMeleeBulletSystem>());
    // Updates just this system, so the contact can be inspected before the frame below handles it.
    system.Update(0.5f);
    ASSERT_EQ(bullet->Contacts.size(), 1u);
    EXPECT_TRUE(bullet->Contacts[0].DamageablePlayerId.IsNull());
    // The near face of the wall: its centre at 1 less half its thickness of 0.1.
    EXPECT_NEAR(bullet->Contacts[0].Point.z(), 0.95f, 0.01f);
    range.Frame();
    EXPECT_THAT(hit.ids, ElementsAre());
}

TEST(MeleeAttacks, FollowTheAimWithABladeButNotWithTheButtOfAGun) {
    for (const auto kind : {EWeaponProjectile::Melee, EWeaponProjectile::ButtGun}) {
        ShootingRange range;
        range.Put(range.TargetId, {2, 0, 0});
        HitPlayers hit(range);
        range.Strike(Blade(kind), Ahead);
        // Changed after the strike has begun but before it lands. The blade takes its direction at
        // landing, while the butt keeps the one it started with.
        range.Entities().Get<players::Body>(range.DealerId)->Look.x = 90; // turns to the target
        range.Wait(0.5f, range.Step);
        EXPECT_EQ(hit.ids.size(), kind == EWeaponProjectile::Melee ? 1u : 0u);
    }
}

TEST(Explosions, ReachNearbyPlayersButNotThroughWalls) {
    struct Row {
        core::Vector3 epicentre; // relative to the target's feet
        float radius;
        bool hasWall;
        bool isReached;
    };
    // Measured to the point below the feet, an epicentre 2.2 metres up is 3.2 metres away, between
    // the radii 2.5 and 3.5. Beside the target, (2, 1) gives 2.83, inside the radius of 3, and (3,
    // 1) gives 3.61, outside it.
    const Row rows[] = {
        {{0, 0.01f, 0}, 1.5f, false, true}, // at the target's feet
        {{0, 2.2f, 0}, 2.5f, false, false}, // the distance is measured to a point one metre below the target's feet
        {{0, 2.2f, 0}, 3.5f, false, true},  // the same with a larger radius
        {{2, 1, 0}, 3, false, true},        // beside the target
        {{2, 1, 0}, 3, true, false},        // beside the target, behind a wall
        {{3, 1, 0}, 3, false, false},
    };
    for (const Row& row : rows) {
        SCOPED_TRACE(testing::PrintToString(std::vector{row.epicentre.x(), row.epicentre.y(), row.radius}));
        ShootingRange range;
        if (row.hasWall) {
            // Stands halfway between the target at x = 0 and the epicentre at x = 2.
            range.AddWall({1, 1, 10}, {0.1f, 4, 4});
        }
        auto explosive = std::make_shared<inventory::ExplosiveInstance>();
        explosive->Damage = 50;
        explosive->DamageFilter = players::EDamageFilter::Enemies;
        range.Container().Get<IExplosionsController>().MakeExplosion(
            range.DealerId, core::Vector3(0, 0, 10) + row.epicentre, {}, row.radius, explosive);
        range.Frame();
        EXPECT_EQ(range.Target().Health < 100, row.isReached);
    }
}

TEST(Explosions, DontHappenAfterTheGameHasEnded) {
    ShootingRange range;
    auto& explosions = range.Container().Get<IExplosionsController>();
    const auto explode = [&] {
        return explosions.MakeExplosion(range.DealerId, {0, 1, 9}, {}, {}, inventory::ItemsConst::GrenadeExplosive,
                                        nullptr);
    };
    // The first explosion shows that this place and explosive do hurt the target, so unchanged
    // health later on is due to the end of the game.
    EXPECT_TRUE(explode());
    range.Frame();
    const float health = range.Target().Health;
    EXPECT_LT(health, 100);
    range.Container().Get<match::IGameplayBus>().Fire(match::GameOverSignal());
    EXPECT_FALSE(explode());
    range.Frame();
    EXPECT_EQ(range.Target().Health, health);
}

} // namespace weapons
