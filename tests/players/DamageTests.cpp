/*
 * Checks how damage is worked out, filtered and applied, from a bullet hit or a plain amount
 * through to armour, health and death signals. Shoot publishes a weapon hit, so the result
 * includes range, limb, direction and buffs, while Duel::Hit queues ready-made amounts. In both
 * cases the damage is applied by the frame that follows. Most tests read the outcome from the
 * target's character, and some also listen on the player bus. The last tests cover a target that
 * vanishes while it is being damaged and a replicated match, where local damage must leave health
 * alone.
 */
#include "players/Duel.h"

#include "players/damage/DamageCalculator.h"

using namespace players;
using inventory::EDamageType;
using inventory::EWeaponType;
using physics::EBodyLimb;

namespace {

/// Makes the dealer hit the target with this weapon.
void Shoot(Duel& duel, const inventory::WeaponStats& weapon, float distance, EBodyLimb limb = EBodyLimb::Body) {
    // The hit is published directly, without a flying bullet. The z coordinate of the contact
    // point alone sets the distance, since no test moves the players.
    duel.Container().Get<weapons::IBulletHitPublisher>().OnBulletHit(
        {.DealerId = Duel::DealerId,
         .TargetId = Duel::TargetId,
         .Weapon = std::make_shared<inventory::WeaponInstance>(inventory::WeaponInstance{weapon}),
         .ContactPoint = {0, 0, distance},
         .Limb = limb});
    duel.Frame();
}

} // namespace

TEST(Damage, ReducesArmourBeforeHealth) {
    struct Case {
        const char* what;
        Fighters fighters;
        std::initializer_list<float> hits;
        float armour, health;
        // Number of entries expected in DamageApplied. Hits on a dead target aren't recorded.
        size_t recorded;
        // With their default of 0, the two protective buffs have no effect on a case.
        float minimum = 0, protection = 0;
    };
    // In the second case the first hit leaves 30 armour. The next one, of 40, uses that up and
    // takes the other 10 from health, which leaves 90. In the last two cases the same protection
    // turns a lethal 100 into a survival with 1 health, but lets a hit of 60 through in full.
    const Case cases[] = {
        {"armour absorbs a small hit", {100, 50}, {20}, 30, 100, 1},
        {"the second hit destroys the armour and reduces health", {100, 50}, {20, 40}, 0, 90, 2},
        {"a hit equal to the armour destroys it", {100, 25}, {25}, 0, 100, 1},
        {"hits after a lethal one are ignored", {100, 0}, {100, 100}, 0, 0, 1},
        {"health doesn't fall below the minimum", {30, 0}, {50}, 0, 1, 1, 1},
        {"protection prevents death at full health", {100, 0}, {100}, 0, 1, 1, 0, 0.5f},
        {"protection doesn't reduce non-lethal hits", {100, 0}, {60}, 0, 40, 1, 0, 0.5f},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        Duel duel(c.fighters);
        duel.Buff(std::make_shared<MinimumHealthBuff>(c.minimum));
        duel.Buff(std::make_shared<DeadlyAttackProtectionBuff>(c.protection));
        int broken = 0;
        // Declared after the duel and the counter, so the subscription ends before either of them
        // is destroyed.
        core::Lifetime listening;
        duel.Container().Get<IPlayerBusSubscriber>().Subscribe<PlayerArmorDestroyedSignal>(listening,
                                                                                           [&] { ++broken; });
        // All hits of a case are queued before a single frame, so a lethal hit and the one after
        // it are handled in the same update.
        duel.Hit(c.hits);
        // The comparison turns into 0 or 1, so a signal sent twice for the same armour fails as
        // well.
        EXPECT_EQ(broken, c.fighters.Armour > 0 && c.armour == 0) << "armour can only be destroyed if there was any";
        EXPECT_EQ(duel.Target().Armor, c.armour);
        EXPECT_EQ(duel.Target().Health, c.health);
        EXPECT_EQ(duel.Target().DamageApplied.size(), c.recorded);
        EXPECT_EQ(IsDead(duel.Target()), c.health == 0);
    }
}

TEST(Damage, DeadlyAttackProtectionDoesNotHelpAtLowHealth) {
    Duel duel;
    duel.Buff(std::make_shared<DeadlyAttackProtectionBuff>(0.5f));
    // Leaves 40 health, which is below the protected half. The same lethal hit at full health
    // would leave the target with 1.
    duel.Hit({60});
    duel.Hit({100});
    EXPECT_TRUE(IsDead(duel.Target()));
}

TEST(Damage, DependsOnHowAndWhereTheTargetIsHit) {
    struct Case {
        const char* what;
        float expected;
        float damage = 10, distance = 5;
        EBodyLimb limb = EBodyLimb::Body;
        EWeaponType weapon = EWeaponType::Rifle;
        float turn = 0; // angle between the view directions of dealer and target, in degrees
        // These defaults are neutral: factors of 1 and no distance bonus.
        float resistance = 1, sharpshooter = 0, damageBuff = 1, incoming = 1;
    };
    const auto body = EBodyLimb::Body;
    const auto head = EBodyLimb::Head;
    const auto rifle = EWeaponType::Rifle;
    const auto knife = EWeaponType::Melee;
    // Resistance 1.25 prevents 2.5 of 10, rounded down to 2, so 8 remain. With 0.75 the reduction
    // is -2.5, which rounds down to -3 and gives 13. Resistance 2.5 is limited to nine tenths:
    // 13.5 of 15 becomes 13 and leaves 2. A sharpshooter value of 2 adds 2% per metre, so 5 metres
    // turn 10 into 11. Half a metre counts as a whole one, so a value of 3 turns 100 into 103.
    const Case cases[] = {
        {"plain hit", 10},
        {"damage is rounded up", 11, 10.2f},
        {"at maximum range", 10, 10, 10},
        {"out of range", 0, 10, 10.5f},
        {"a head shot deals critical damage", 30, 10, 5, head},
        {"a knife deals no critical damage to the head", 10, 10, 5, head, knife},
        {"a stab from exactly behind is no backstab", 10, 10, 5, body, knife, 0},
        {"a stab from 14 degrees is no backstab", 10, 10, 5, body, knife, 14},
        {"a stab from 16 degrees is a backstab", 30, 10, 5, body, knife, 16},
        {"a stab from -74 degrees is a backstab", 30, 10, 5, body, knife, -74},
        {"a stab from 76 degrees is no backstab", 10, 10, 5, body, knife, 76},
        {"the reduction by resistance is rounded down", 8, 10, 5, body, rifle, 0, 1.25f},
        {"extra damage from negative resistance is rounded up", 13, 10, 5, body, rifle, 0, 0.75f},
        {"at least a tenth of the damage gets through", 2, 15, 5, body, rifle, 0, 2.5f},
        {"a sharpshooter's damage grows with distance", 11, 10, 5, body, rifle, 0, 1, 2},
        {"a sharpshooter's distance counts as at least a metre", 103, 100, 0.5f, body, rifle, 0, 1, 3},
        {"a damage buff increases damage", 15, 10, 5, body, rifle, 0, 1, 0, 1.5f},
        {"incoming damage is increased at close range", 15, 10, 5, body, rifle, 0, 1, 0, 1, 1.5f},
        {"incoming damage is normal at long range", 10, 10, 9, body, rifle, 0, 1, 0, 1, 1.5f},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        // Enough health to survive the strongest hit and no armour, so the health lost equals the
        // damage dealt.
        Duel duel({.Health = 1000});
        duel.Buff(std::make_shared<ResistanceBuff>(c.resistance));
        // The range of 7 metres lies between the 5 and 9 metres used by the last two cases.
        duel.Buff(std::make_shared<IncomingDamageBuff>(c.incoming, 7.0f));
        duel.Buff(std::make_shared<SharpshooterBuff>(c.sharpshooter), Duel::DealerId);
        duel.Buff(std::make_shared<DamageBuff>(c.damageBuff), Duel::DealerId);
        // Only the target is turned, so its yaw is the angle between the two view directions. A
        // backstab needs an angle between about 15 and 75 degrees to either side.
        duel.Face(Duel::TargetId, c.turn);

        // Critical damage is three times the normal amount, so a result of 30 from 10 shows that
        // it was chosen.
        Shoot(duel, {.Type = c.weapon, .Distance = 10, .Damage = c.damage, .CriticalDamage = c.damage * 3}, c.distance,
              c.limb);
        EXPECT_EQ(1000 - duel.Target().Health, c.expected);
    }
}

TEST(Damage, IsAdjustedByBuffsBeforeItReachesTheArmour) {
    Duel duel({.Health = 100, .Armour = 30});
    duel.Buff(std::make_shared<DamageBuff>(1.5f), Duel::DealerId);
    // The bonuses of both damage buffs are added, not multiplied: 1 + 0.5 + 0.25 = 1.75.
    duel.Buff(std::make_shared<DamageBuff>(1.25f), Duel::DealerId);
    duel.Buff(std::make_shared<ResistanceBuff>(1.2f));
    // Counts only against energy damage, which is why the shots below use that type.
    duel.Buff(std::make_shared<ResistanceBuff>(1.1f, inventory::EDamageType::Energy));
    duel.Buff(std::make_shared<IncomingDamageBuff>(1.1f, 7.0f));
    // The damage is 13 * 1.75 = 22.75. The buffs prevent 20% + 10% of it, minus 10% because the shooter is within 7
    // metres. The resulting 20% is rounded down to 4 points. The remaining 18.75 is rounded up to 19.
    const std::pair<float, float> armourAndHealth[] = {{11, 100}, {0, 92}, {0, 73}};
    for (const auto& [armour, health] : armourAndHealth) {
        Shoot(duel, {.DamageType = EDamageType::Energy, .Distance = 10, .Damage = 13}, 5);
        EXPECT_EQ(duel.Target().Armor, armour);
        EXPECT_EQ(duel.Target().Health, health);
    }
}

TEST(Damage, DecreasesWithDistanceFromAnExplosion) {
    struct Case {
        const char* what;
        float radius, distance, expected;
    };
    // Damage falls linearly to 0 at the edge: 80 * (1 - 5 / 10) = 40. Near the edge 0.4 remains,
    // which becomes 0 and isn't rounded up as a bullet's damage is. A radius of 0 must give no
    // damage instead of a division by zero.
    const Case cases[] = {{"at the epicentre", 10, 0, 80},
                          {"halfway to the edge", 10, 5, 40},
                          {"near the edge", 10, 9.95f, 0},
                          {"without a radius", 0, 0, 0}};
    Duel duel;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        // The evaluator only returns an entry and no frame applies it, so one duel can serve all
        // cases. There is no dealer, and the weapon's energy type must give way to the explosive
        // type.
        const DamageEntry entry = duel.Container().Get<IDamageEvaluator>().Evaluate(
            nullptr, duel.Target(), {.Damage = 80, .DamageType = EDamageType::Energy},
            {.TargetId = Duel::TargetId, .Destination = {c.distance, 0, 0}, .Radius = c.radius});
        EXPECT_EQ(entry.Amount, c.expected);
        EXPECT_EQ(entry.DamageType, EDamageType::Explosive);
    }
}

TEST(DamageFilter, AllowsDamageOnlyFromTheSelectedGroup) {
    constexpr int32_t NobodyId = 0;
    constexpr int32_t SelfId = Duel::TargetId;
    constexpr int32_t OtherId = Duel::DealerId;
    struct Case {
        EDamageFilter filter;
        int32_t dealer;
        bool friends, expected;
    };
    using enum EDamageFilter;
    // Damage from nobody passes the Self filter. The player itself is neither a friend nor an
    // enemy, but All includes it.
    const Case cases[] = {
        {None, NobodyId, false, false},  {Self, NobodyId, false, true},   {Self, SelfId, false, true},
        {Self, OtherId, false, false},   {Enemies, SelfId, false, false}, {Enemies, OtherId, false, true},
        {Enemies, OtherId, true, false}, {Friends, OtherId, true, true},  {Friends, OtherId, false, false},
        {Friends, SelfId, true, false},  {All, OtherId, true, true},      {All, SelfId, true, true},
    };
    for (const Case& c : cases) {
        Duel duel;
        // Replaces the teams given by Duel. Two players who both have no team are enemies, even
        // though their team values are equal.
        duel.Dealer().Team = c.friends ? EPlayerTeam::Bravo : EPlayerTeam::None;
        duel.Target().Team = c.friends ? EPlayerTeam::Bravo : EPlayerTeam::None;
        EXPECT_EQ(duel.Container().Get<IDamageController>().CanAddDamage(c.dealer, Duel::TargetId, c.filter),
                  c.expected)
            << core::EnumName(c.filter) << " from " << c.dealer << (c.friends ? " among friends" : "");
    }
}

TEST(Death, ReportsTheKillerAndEndsWithARespawn) {
    Duel duel({.SpawnProtection = 1});
    core::Lifetime lifetime;
    std::vector<std::pair<EPlayerType, float>> deaths;
    duel.Container().Get<IPlayerBusSubscriber>().Subscribe<PlayerDeadSignal>(
        lifetime, [&](const PlayerDeadSignal& death) { deaths.emplace_back(death.Killer.Type, death.Damage.Amount); });

    duel.Hit({100});
    // Hit lets no time pass, so the protection of one second is still running.
    EXPECT_EQ(duel.Target().Health, 100) << "players are protected after spawning";
    duel.Wait(1.25f);
    duel.Hit({100});
    // Hitting a player who is already dead must not report a second death.
    duel.Hit({100});
    EXPECT_TRUE(IsDead(duel.Target()));

    duel.Enable(Duel::TargetId);
    EXPECT_EQ(duel.Target().Health, 100);
    for (const char* when : {"in the frame of the respawn", "right after the respawn"}) {
        duel.Hit({40});
        EXPECT_EQ(duel.Target().Health, 100) << "protected " << when;
    }
    duel.Wait(1.25f);
    // No player has this id, so the killer is reported as the environment, although the damage
    // amount is kept.
    duel.Hit({100}, 77);

    duel.Enable(Duel::TargetId);
    // Setting health directly isn't stopped by the protection of the new spawn. The death is
    // reported in the next frame, with the environment as the killer and a damage of 0.
    duel.Controller().SetHealth(Duel::TargetId, 0);
    duel.Frame();

    const std::vector<std::pair<EPlayerType, float>> expected = {
        {EPlayerType::Bot, 100}, {EPlayerType::Environment, 100}, {EPlayerType::Environment, 0}};
    EXPECT_EQ(deaths, expected);
}

TEST(Damage, StopsIfAListenerRemovesTheTarget) {
    Duel duel({.Armour = 10});
    core::Lifetime lifetime;
    duel.Container().Get<IPlayerBusSubscriber>().Subscribe<PlayerArmorDestroyedSignal>(
        lifetime, [&] { duel.Container().Get<IPlayersManager>().Remove(Duel::TargetId); });
    // The first hit breaks the armour, so the listener removes the target while 10 points of that
    // hit and all of the next one are still outstanding. Neither may touch the character after
    // that.
    duel.Hit({20, 30});
    EXPECT_FALSE(duel.Entities().Has<Character>(Duel::TargetId));
}

TEST(Damage, DoesNotChangeHealthInReplicatedMatches) {
    Duel duel({}, true);
    duel.Hit({40});
    EXPECT_EQ(duel.Target().Health, 100);

    // The call announces a hit decided by the server. It is recorded in DamageApplied, but health
    // must not change.
    duel.Container().Get<IDamageSystem>().Damage_Network(Duel::TargetId, Duel::DealerId, EDamageType::Energy,
                                                         EBodyLimb::Head, 40, false, {});
    EXPECT_EQ(duel.Target().Health, 100) << "health arrives with the server's state";
    // A single entry also shows that the local hit above left no record. The assertion ends the
    // test before the index below could go out of range.
    ASSERT_EQ(duel.Target().DamageApplied.size(), 1u);
    // The entry is stamped with local time. No frame has run since the call, so both times must be
    // equal.
    EXPECT_EQ(duel.Target().DamageApplied[0].Timestamp, duel.Container().Get<core::ITimeProvider>().Realtime());
}
