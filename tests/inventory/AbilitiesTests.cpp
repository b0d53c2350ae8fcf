/*
 * Tests active abilities, kinetic abilities and the charge that pays for active ones, by running a
 * simulated match frame by frame. A test usually defines an ability on the bench, triggers it with
 * an input command and lets frames pass before it compares the state and the character's current
 * model. Buffs reach the model only after some frames, which is why Settle often comes before a
 * check. Several tests change abilities from within a state signal, to make sure that no buff
 * outlives its ability.
 */
#include "inventory/AbilityTestBench.h"

#include "core/math/Angles.h"
#include "players/movement/CharacterContext.h"

namespace inventory {

using enum players::ECharacterParameter;
using enum EAbilityState;
using players::EInputCommand;

TEST(ActiveAbility, WindsUpBeforeItsEffectAndThenCoolsDown) {
    struct Case {
        const char* what;
        AbilityItem use;
        float efficiency;
        std::vector<std::pair<float, EAbilityState>> states; // expected states after this many seconds
    };
    // The times follow from the sums of the phases. With a wind-up, the ability is active from 1
    // to 1 + 4 = 5 seconds and ready at 5 + 2 = 7. An efficiency of 1.5 stretches the action to 4
    // * 1.5 = 6 seconds but leaves the cooldown at 2, so the ability is ready at 8. The Cooldown
    // of 100 in that case shows that the bench's player uses the value for bots.
    const Case cases[] = {
        {"without a wind-up",
         {.ActionTime = 4, .CooldownForBots = 2},
         1,
         {{0, Active}, {3.9f, Active}, {4.1f, Cooldown}, {6.2f, Ready}}},
        {"with a wind-up",
         {.PreActionTime = 1, .ActionTime = 4, .CooldownForBots = 2},
         1,
         {{0, PreActive}, {0.9f, PreActive}, {1.1f, Active}, {5.2f, Cooldown}, {7.3f, Ready}}},
        {"with higher efficiency",
         {.ActionTime = 4, .Cooldown = 100, .CooldownForBots = 2},
         1.5f,
         {{4.1f, Active}, {5.9f, Active}, {6.1f, Cooldown}, {8.2f, Ready}}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        AbilityTestBench bench;
        bench.Choose("Hunt", c.use, {{MovementSpeedMult, 1}});
        bench.Buff(std::make_shared<players::AbilityEfficiencyBuff>(c.efficiency), bench.Id);
        bench.Use();
        // The clock runs on from one expected state to the next, so the times in a case must
        // ascend.
        float now = 0;
        for (const auto& [seconds, state] : c.states) {
            for (; now < seconds; now += bench.Step) {
                bench.Frame(bench.Step);
            }
            EXPECT_EQ(bench.State(), state) << "after " << seconds;
        }
    }
}

// The cost for bots applies here, so 40 counts and 90 doesn't. A charge equal to the cost is
// refused; with 41, the ability starts and 41 - 40 = 1 is left.
TEST(ActiveAbility, NeedsMoreChargeThanItCosts) {
    AbilityTestBench bench;
    bench.Choose("Hunt", {.ActionTime = 4, .ChargeToActivate = 90, .ChargeToActivateForBots = 40});
    bench.Dealer().AbilityCharge = 40;
    bench.Use();
    EXPECT_EQ(bench.State(), Ready);
    bench.Dealer().AbilityCharge = 41;
    bench.Use();
    EXPECT_EQ(bench.State(), Active);
    EXPECT_EQ(bench.Dealer().AbilityCharge, 1);
}

TEST(ActiveAbility, IsRefusedWhileTheHandsAreBusyOrAfterDeath) {
    AbilityTestBench bench;
    bench.Choose("Hunt", {.ActionTime = 4});
    bench.Press(EInputCommand::ChangeWeapon);
    bench.SecondsUntil(weapons::EArmsState::Sheathing);
    bench.Use();
    EXPECT_EQ(bench.State(), Ready);
    // A refused use costs nothing: the charge is still the 100 that Choose has set.
    EXPECT_EQ(bench.Dealer().AbilityCharge, 100);

    // The hands must be free again, or the second refusal could be due to them instead of the
    // death.
    bench.SecondsUntil(weapons::EArmsState::Armed);
    bench.Controller().SetHealth(bench.Id, 0);
    bench.Frame();
    bench.Use();
    EXPECT_EQ(bench.State(), Ready) << "dead players can't use abilities";
}

TEST(ActiveAbility, CanBeEndedEarly) {
    AbilityTestBench bench;
    // The action lasts 2000 seconds so that it can't run out by itself during the test.
    bench.Choose("Hunt", {.ActionTime = 2000, .CooldownForBots = 20}, {{MovementSpeedMult, 1.5f}});
    const float speed = bench.Model().MovementSpeed;
    // This needs the Ready state, so each section below must leave the ability ready before the
    // next one calls it. The charge is refilled because every use spends some.
    const auto start = [&] {
        bench.Dealer().AbilityCharge = 100;
        bench.Use();
        EXPECT_EQ(bench.State(), Active);
        EXPECT_FLOAT_EQ(bench.Model().MovementSpeed, speed * 1.5f);
        EXPECT_EQ(bench.Model().HuntVision, 1);
    };
    const auto expectOver = [&](EAbilityState state) {
        bench.Settle();
        EXPECT_EQ(bench.State(), state);
        EXPECT_EQ(bench.Model().MovementSpeed, speed);
        EXPECT_EQ(bench.Model().HuntVision, 0);
    };
    start();
    bench.Use(); // ends the ability, which would otherwise stay on
    expectOver(Cooldown);
    // After 14 of 20 seconds, 6 remain. The reduction takes 20 * 0.25 = 5 of them and leaves 1, so
    // the ability is still cooling down after another 0.8 seconds and ready after 0.4 more.
    bench.Wait(14);
    bench.Active().ReduceCooldown(bench.Id, 0.25f); // a quarter of the full twenty seconds
    bench.Wait(0.8f);
    EXPECT_EQ(bench.State(), Cooldown);
    bench.Wait(0.4f);
    EXPECT_EQ(bench.State(), Ready);

    start();
    // Deactivation skips the cooldown, unlike a second use. Selecting the same ability again, as
    // below, does so too.
    bench.Active().DeactivateAbility(bench.Id);
    expectOver(Ready);

    start();
    bench.Active().SelectAbility(bench.Id, {AbilityId("Hunt"), 1});
    expectOver(Ready);

    start();
    // With 1 health left, a hit of 10 kills. Death puts the ability on cooldown, and the respawn
    // must neither reset that nor bring the buffs back.
    bench.Controller().SetHealth(bench.Id, 1);
    bench.Container().Get<players::IDamageController>().AddDamage(bench.Id, {.Amount = 10});
    bench.Frame();
    EXPECT_EQ(bench.State(), Cooldown);
    bench.Enable(bench.Id);
    expectOver(Cooldown);
}

TEST(ActiveAbility, FollowsTheServerUnlessItIsSlightlyAhead) {
    // The local state wins only if it is ahead of the server by a short time. After 4.5 seconds,
    // the player is 0.5 seconds into the cooldown while the server still has 0.25 seconds of
    // action left, a gap of 0.75, so the local 9.5 seconds stay. With 3 seconds of action left on
    // the server the gap is 3.5, and the server's state is taken. A server that says Ready or
    // Cooldown during the local action is obeyed as well.
    const struct {
        const char* what;
        float usedSeconds; // since the player has used the ability; below 0 if they haven't
        std::pair<EAbilityState, float> received, expected;
    } cases[] = {
        {"used a little later on the server", 0.5f, {Active, 3.9f}, {Active, 3.5f}},
        {"over a little later on the server", 4.5f, {Active, 0.25f}, {Cooldown, 9.5f}},
        {"ready a little later on the server", -1, {Cooldown, 0.25f}, {Ready, 0}},
        {"refused by the server", 0.5f, {Ready, 0}, {Ready, 0}},
        {"refused by the server, and over", 4.5f, {Ready, 0}, {Ready, 0}},
        {"ended early by the server", 0.5f, {Cooldown, 10}, {Cooldown, 10}},
        {"ended early only here", 4.5f, {Active, 3}, {Active, 3}},
        {"used before the player joined", -1, {Active, 2}, {Active, 2}},
        {"over before the player joined", -1, {Cooldown, 7}, {Cooldown, 7}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        AbilityTestBench bench;
        bench.Choose("Hunt", {.ActionTime = 4, .CooldownForBots = 10}, {{MovementSpeedMult, 1.5f}});
        const float speed = bench.Model().MovementSpeed;
        if (c.usedSeconds >= 0) {
            bench.Use();
            bench.Wait(c.usedSeconds);
        }
        bench.Active().SetAbilityState_Network(bench.Id, c.received.first, c.received.second);
        bench.Settle();
        EXPECT_EQ(bench.State(), c.expected.first);
        EXPECT_NEAR(bench.Entities().Get<ActiveAbility>(bench.Id)->StateTimer, c.expected.second, 0.1f);
        // The buff must match the final state, even if the ability became active only through the
        // server's message and was never used here.
        EXPECT_FLOAT_EQ(bench.Model().MovementSpeed, speed * (c.expected.first == Active ? 1.5f : 1));
    }
}

TEST(ActiveAbility, IsStrengthenedByPerksAddedLater) {
    AbilityTestBench bench;
    bench.Choose("Hunt", {.ActionTime = 4}, {{MovementSpeedMult, 1.2f}});
    const float speed = bench.Model().MovementSpeed;
    // The perk comes after the ability was selected, yet it must count. Its efficiency of 1.1
    // enters the result twice: 1.2 * 1.1 * 1.1 = 1.452 times the initial speed.
    bench.GivePerk("Passive.Specialization", {{DamageMult, 1}, {EfficiencyMult, 1.1f}, {ChargePerSecondMult, 1}});
    bench.Use();
    EXPECT_FLOAT_EQ(bench.Model().MovementSpeed, speed * 1.2f * 1.1f * 1.1f);
}

TEST(ActiveAbility, CanBeEndedOrReplacedByAListener) {
    using F = void (*)(AbilityTestBench&);
    // Each action ends or replaces the ability from within the signal that announces its start,
    // while the code that started it is still running.
    const F actions[] = {[](AbilityTestBench& bench) { bench.Active().CooldownAbility(bench.Id); },
                         [](AbilityTestBench& bench) { bench.Active().DeactivateAbility(bench.Id); },
                         [](AbilityTestBench& bench) {
                             bench.Active().SelectAbility(bench.Id, {AbilityId("Hunt"), 1});
                             bench.Kinetic().SelectAbility(bench.Id, AbilityId("Jetpack"));
                         }};
    // Without a wind-up, the ability becomes active as part of its use; with one, this happens in
    // a later frame. Both paths must cope with the listener.
    for (const float windUp : {0.0f, 0.1f}) {
        for (const F action : actions) {
            AbilityTestBench bench;
            bench.ChooseKinetic("Jetpack");
            bench.Choose("Hunt", {.PreActionTime = windUp, .ActionTime = 4}, {{MovementSpeedMult, 1.5f}});
            const float speed = bench.Model().MovementSpeed;
            core::Lifetime lifetime;
            // Kinetic abilities send this signal too, so the jetpack's start can also trigger the
            // action.
            bench.Container().Get<players::IPlayerBusSubscriber>().Subscribe<AbilityStateChangedSignal>(
                lifetime, [&](const AbilityStateChangedSignal& signal) {
                    if (signal.State == Active) {
                        action(bench);
                    }
                });
            bench.Use();
            bench.Press(EInputCommand::KineticAbilityActivate);
            bench.Wait(0.5f);
            EXPECT_NE(bench.State(), Active);
            EXPECT_EQ(bench.Model().MovementSpeed, speed);
        }
    }
}

TEST(ActiveAbility, EndsIfAListenerRestartsItWhileItIsBeingReplaced) {
    AbilityTestBench bench;
    bench.Choose("Hunt", {.ActionTime = 4}, {{MovementSpeedMult, 1.5f}});
    const float speed = bench.Model().MovementSpeed;
    bench.Use();
    // This makes sure that the buff was there, since the last check would otherwise pass without
    // it.
    EXPECT_GT(bench.Model().MovementSpeed, speed);
    core::Lifetime lifetime;
    int uses = 0;
    bench.Container().Get<players::IPlayerBusSubscriber>().Subscribe<AbilityStateChangedSignal>(
        lifetime, [&](const AbilityStateChangedSignal& signal) {
            if (signal.State == Ready) {
                bench.Dealer().AbilityCharge = 100;
                bench.Active().UseAbility(bench.Id);
                // Only a restart that has really made the ability active is counted, so the test
                // can't pass because the use was refused.
                uses += bench.State() == Active;
            }
        });
    // Selecting ends the running ability, which signals Ready, and the listener starts it again
    // before this call returns. The selection must then end that second run as well, or its speed
    // buff would stay.
    bench.Active().SelectAbility(bench.Id, {AbilityId("Hunt"), 1});
    bench.Settle();
    EXPECT_EQ(uses, 1);
    EXPECT_EQ(bench.Model().MovementSpeed, speed);
}

TEST(ActiveAbility, IsRefusedIfUnknownOrDisabled) {
    AbilityTestBench bench;
    auto& rows = bench.Container().Get<SharedData>().AbilityItemProvider.Items;
    // Hunt has a row but is disabled, Sprint and Grenade have rows without that flag, and Nap has
    // no row at all. None of them may be selected as an active ability; Sprint, for one, is
    // kinetic.
    rows.push_back({{.AbilityId = AbilityId("Hunt"), .IsEnabled = false, .Level = 1}});
    for (const char* id : {"Sprint", "Grenade"}) {
        rows.push_back({{.AbilityId = AbilityId(id), .Level = 1}});
    }
    for (const char* id : {"", "Hunt", "Grenade", "Sprint", "Nap"}) {
        bench.Active().SelectAbility(bench.Id, {AbilityId(id), 1});
        EXPECT_FALSE(bench.Active().IsAbilitySelect(bench.Id)) << id;
    }
    // With nothing selected, the command must have no effect.
    bench.Use();
    EXPECT_EQ(bench.State(), Ready);
}

TEST(AbilityCharge, GrowsOverTimeAndThroughDamageAndRespawns) {
    AbilityTestBench bench;
    players::Character& dealer = bench.Dealer();
    players::Character& target = bench.Target();
    dealer.CurrentModel.InflictedDamagePerCharge = 10;
    target.CurrentModel.HandledDamagePerCharge = 0; // no charge for damage received
    dealer.AbilityCharge = target.AbilityCharge = 0;
    std::vector<float> charges;
    // At 10 damage per point, the running totals of 7, 14, 21 and 28 are worth 0, 1, 2 and 2
    // points. The last 8 damage are carried over.
    for (int i = 0; i < 4; ++i) {
        bench.Hit({7});
        charges.push_back(dealer.AbilityCharge);
    }
    EXPECT_EQ(charges, (std::vector<float>{0, 1, 2, 2}))
        << "damage that doesn't earn a full point is carried over to the next hit";
    EXPECT_EQ(target.AbilityCharge, 0);

    // Together with the 28 before, this makes 100 damage and kills the target. The 8 carried over
    // and these 72 give 80 / 10 = 8 points, and the kill adds 5.
    bench.Hit({72});
    EXPECT_EQ(dealer.AbilityCharge, 2 + 8 + 5) << "charge for the damage and for the kill";

    bench.Enable(bench.TargetId);
    bench.Settle();
    EXPECT_EQ(target.AbilityCharge, 20) << "charge for the respawn";

    const float before = dealer.AbilityCharge;
    bench.Wait(10);
    EXPECT_EQ(dealer.AbilityCharge, before + 10) << "one point per second";
}

TEST(AbilityCharge, CountsSelfInflictedDamageOnlyOnce) {
    AbilityTestBench bench;
    players::Character& self = bench.Dealer();
    // The player is both dealer and target, so each of the two rates could grant charge for the
    // same damage. A hit of 60 must earn 6 points, not 12.
    self.CurrentModel.InflictedDamagePerCharge = self.CurrentModel.HandledDamagePerCharge = 10;
    const auto chargeFor = [&](float damage) {
        self.AbilityCharge = 0;
        self.DamageReceived.push_back({.Dealer = bench.Id, .Amount = damage});
        bench.Frame();
        return self.AbilityCharge;
    };
    EXPECT_EQ(chargeFor(60), 6);
    // The second hit brings the damage to 100 and is fatal, but it earns only 40 / 10 = 4 points.
    EXPECT_EQ(chargeFor(40), 4) << "killing oneself earns no charge for a kill";
    EXPECT_TRUE(IsDead(self));
}

TEST(Shield, ReducesDamageFromTheFront) {
    AbilityTestBench bench;
    bench.Choose("Shield", {.PreActionTime = 1, .ActionTime = 100, .CooldownForBots = 9},
                 {{MovementSpeedMult, 0.5f},
                  {ResistanceMult, 1.3f},
                  {ExplosionResistanceMult, 0.5f},
                  {RotationSpeedMult, 200},
                  {Angle, 120}});
    // This asks for the modified damage without hurting anyone. The origin lies 5 units away and 9
    // up, which is about 61 degrees above the horizon and more than half the shield's angle.
    // Frontal hits are therefore only reduced if the height is left out of the angle.
    const auto damage = [&](float yaw, EDamageType type) {
        const float angle = yaw * core::RadiansPerDegree;
        const core::Vector3 origin(5 * core::trig::Sin(angle), 9, 5 * core::trig::Cos(angle)); // from above
        return bench.Active().ModifyDamage(bench.TargetId, bench.Id, 100, origin, type);
    };
    bench.Use();
    EXPECT_EQ(damage(0, EDamageType::Ballistic), 100) << "no protection during the wind-up";
    bench.Wait(1);
    bench.Settle();
    // An angle of 120 covers 60 degrees to either side, hence the pairs at 59 and 61. Explosions
    // have their own resistance, and NonBlocking damage passes in full even from the front.
    const std::tuple<float, EDamageType, float> hits[] = {
        {0, EDamageType::Ballistic, 30},    {59, EDamageType::Contact, 30},     {-59, EDamageType::Energy, 30},
        {61, EDamageType::Ballistic, 100},  {180, EDamageType::Ballistic, 100}, {0, EDamageType::Explosive, 50},
        {0, EDamageType::NonBlocking, 100},
    };
    for (const auto& [yaw, type, expected] : hits) {
        EXPECT_NEAR(damage(yaw, type), expected, 0.01f) << "from " << yaw << " degrees";
    }
    EXPECT_FLOAT_EQ(bench.Model().MovementSpeed, 35);
    EXPECT_FLOAT_EQ(bench.Model().RotationSpeedLimit, 200);

    // The weapon must be drawn before the player can aim.
    bench.SecondsUntil(weapons::EArmsState::Armed);
    bench.Press(EInputCommand::Aim);
    bench.Settle();
    EXPECT_EQ(bench.State(), Cooldown) << "aiming lowers the shield";
    EXPECT_EQ(damage(0, EDamageType::Ballistic), 100);
    EXPECT_FLOAT_EQ(bench.Model().RotationSpeedLimit, 1000);
}

TEST(Discharge, TakesAShareOfNearbyPlayersHealth) {
    // The power of 25 takes a quarter of the 80 health, which is 20. Armour absorbs its part
    // first: with 15 armour, only 5 come off the health and 75 remain. At 9 units, the target is
    // out of reach.
    for (const auto& [distance, armour, expected] :
         {std::tuple{2.0f, 0.0f, 60.0f}, {2.0f, 15.0f, 75.0f}, {9.0f, 0.0f, 80.0f}}) {
        AbilityTestBench bench;
        bench.Choose("Discharge", {.ActionTime = 1}, {{Power, 25}});
        bench.Put(bench.TargetId, {0, 0, distance});
        bench.Controller().SetHealth(bench.TargetId, 80);
        bench.Controller().SetArmor(bench.TargetId, armour);
        const float own = bench.Dealer().Health;
        bench.Use();
        EXPECT_EQ(bench.Target().Health, expected) << "at " << distance << " m, with armour " << armour;
        EXPECT_EQ(bench.Dealer().Health, own);
        // The ability changes no damage that its user deals: 9 goes in and 9 comes out.
        EXPECT_EQ(bench.Active().ModifyDamage(bench.Id, bench.TargetId, 9, {}, EDamageType::Ballistic), 9);
    }
}

TEST(Berserk, DependsOnHealthAndEndsOnDeath) {
    AbilityTestBench bench;
    bench.Choose("Berserk", {.ActionTime = 100},
                 {{ResistanceMult, 1}, {MovementSpeedMult, 1}, {ReloadSpeedMult, 1.5f}, {LowHealthLevel, 0.3f}});
    bench.Use();
    EXPECT_FLOAT_EQ(bench.Model().ReloadSpeed, 1.15f);
    // The values fit a line from 1.15 at full health to 1.5 at the low level of 30 percent. Losing
    // 20 of those 70 points adds 0.35 * 20 / 70 = 0.1, which gives 1.25 at 80 health. Below the
    // low level, the bonus stays at 1.5.
    for (const auto& [health, expected] : {std::pair{80.0f, 1.25f}, {20.0f, 1.5f}, {100.0f, 1.15f}}) {
        bench.Controller().SetHealth(bench.Id, health);
        bench.Settle();
        EXPECT_FLOAT_EQ(bench.Model().ReloadSpeed, expected) << "with health " << health;
    }
    // The change in health makes the ability apply a new aura. The character dies in the next frame, so the aura must
    // have no effect after the respawn.
    bench.Controller().SetHealth(bench.Id, 50);
    bench.Frame();
    bench.Container().Get<players::IDamageController>().AddDamage(bench.Id, {.Amount = 1000});
    bench.Frame();
    ASSERT_TRUE(IsDead(bench.Dealer()));
    bench.Enable(bench.Id);
    bench.Settle();
    EXPECT_FLOAT_EQ(bench.Model().ReloadSpeed, 1);
}

TEST(Sprint, IsRefusedWhileThePlayerIsBusy) {
    AbilityTestBench bench;
    auto& context = *bench.Entities().Get<players::CharacterContext>(bench.Id);
    // The shield's speed factor is 1, so any change in speed below comes from the sprint alone.
    bench.Choose("Shield", {.ActionTime = 0.5f}, {{MovementSpeedMult, 1}, {RotationSpeedMult, 1000}});
    bench.ChooseKinetic("Sprint", {{MovementSpeedMult, 1.25f}});
    bench.Put(bench.TargetId, {50, 0, 0}); // out of the way
    // Runs forwards for some frames, requests a sprint shortly before the end, and returns whether it has started.
    const auto sprints = [&] {
        for (int i = 0; i < 32; ++i) {
            bench.Container().Get<players::IPlayerInputHandler>().SetMoveInput(bench.Id, {0, 1}, bench.Step);
            // The request comes after 29 frames of running, because a standing player is refused.
            // It leaves this frame and two more for the sprint to start.
            if (i == 29) {
                bench.Press(EInputCommand::KineticAbilityActivate);
            }
            bench.Frame(bench.Step);
        }
        return bench.Kinetic().IsAbilityActive(bench.Id);
    };
    const auto stop = [&] {
        bench.Press(EInputCommand::KineticAbilityDeactivate);
        // One second also outlasts the shield's action of 0.5 seconds, so the next section starts
        // without it.
        bench.Wait(1);
        EXPECT_FALSE(bench.Kinetic().IsAbilityActive(bench.Id));
        EXPECT_EQ(bench.Model().MovementSpeed, 70);
    };
    bench.Press(EInputCommand::KineticAbilityActivate);
    bench.Frame(bench.Step);
    EXPECT_FALSE(bench.Kinetic().IsAbilityActive(bench.Id)) << "players can't sprint while standing";

    EXPECT_TRUE(sprints());
    EXPECT_EQ(bench.Model().MovementSpeed, 70 * 1.25f);
    stop();

    EXPECT_TRUE(sprints());
    bench.Press(EInputCommand::Attack);
    bench.Wait(3 * bench.Step, bench.Step);
    EXPECT_FALSE(bench.Kinetic().IsAbilityActive(bench.Id)) << "a shot ends the sprint";
    stop();

    bench.Press(EInputCommand::Aim);
    EXPECT_FALSE(sprints());
    // Aim works as a switch: the first press blocks the sprint, and this one lowers the weapon
    // again.
    bench.Press(EInputCommand::Aim);
    bench.Frame();

    EXPECT_TRUE(sprints());
    bench.Use();
    bench.Frame(bench.Step);
    EXPECT_FALSE(bench.Kinetic().IsAbilityActive(bench.Id)) << "the shield ends the sprint";
    EXPECT_FALSE(sprints());
    stop();

    core::Lifetime lifetime;
    bench.Container().Get<players::IPlayerBusSubscriber>().Subscribe<AbilityStateChangedSignal>(
        lifetime, [&](const AbilityStateChangedSignal& signal) {
            if (signal.State == Active) {
                // There is no ability named Nap, so the selection leaves the player with none, in
                // the middle of the sprint's start.
                bench.Kinetic().SelectAbility(bench.Id, AbilityId("Nap"));
            }
        });
    sprints();
    bench.Settle();
    EXPECT_EQ(bench.Model().MovementSpeed, 70) << "the speed buff ends with the ability";
    EXPECT_FALSE(bench.Kinetic().IsAbilitySelected(bench.Id));
    EXPECT_EQ(context.CurrentState, players::ECharacterState::OnGround);

    // Without this, the first listener would drop the sprint again as soon as it started.
    lifetime.End();
    bench.Kinetic().SelectAbility(bench.Id, AbilityId("Sprint"));
    EXPECT_TRUE(sprints());
    core::Lifetime end;
    bench.Container().Get<players::IPlayerBusSubscriber>().Subscribe<AbilityStateChangedSignal>(
        end, [&](const AbilityStateChangedSignal& signal) {
            if (signal.State == Ready) {
                bench.Kinetic().SelectAbility(bench.Id, AbilityId("Sprint"));
            }
        });
    // Replacing the active sprint signals Ready, and the listener selects Sprint while this call
    // is still under way. The outer call must not overwrite that newer choice when it goes on.
    bench.Kinetic().SelectAbility(bench.Id, AbilityId("Nap"));
    EXPECT_TRUE(bench.Kinetic().IsAbilitySelected(bench.Id)) << "the last selected ability counts";
}

TEST(Jetpack, FliesUntilStaminaRunsOutAndThenNeedsAPause) {
    for (const int framesPerSecond : {240, 60, 10}) {
        const float frame = 1 / static_cast<float>(framesPerSecond);
        AbilityTestBench bench;
        bench.ChooseKinetic("Jetpack", {{StaminaCost, 20}});
        // Returns the seconds of flight. The frame that handles the command isn't counted, so a
        // refused start gives exactly 0. The limit of 20 seconds keeps the loop from running
        // forever if the flight doesn't end.
        const auto fly = [&] {
            float seconds = 0;
            bench.Press(EInputCommand::KineticAbilityActivate);
            bench.Frame(frame);
            for (; seconds < 20 && bench.Kinetic().IsAbilityActive(bench.Id); seconds += frame) {
                bench.Frame(frame);
            }
            return seconds;
        };
        // A cost of 20 per second uses up 100 stamina in 5 seconds. The flight can only end on a
        // frame boundary, so the tolerance includes the length of a frame.
        EXPECT_NEAR(fly(), 5, 0.1f + frame) << framesPerSecond;
        EXPECT_EQ(fly(), 0) << "the flight can't be restarted at once";
        bench.Wait(4 + 3, frame);
        EXPECT_NEAR(bench.Dealer().Stamina, 30, 3) << framesPerSecond;
        // The 30 stamina regained last for 30 / 20 = 1.5 seconds.
        EXPECT_NEAR(fly(), 1.5f, 0.2f + frame) << framesPerSecond;
    }
}

TEST(Jetpack, CannotBeStartedByDeadPlayers) {
    AbilityTestBench bench;
    bench.ChooseKinetic("Jetpack");
    bench.Controller().SetHealth(bench.Id, 0);
    // This frame lets the death take effect before the command arrives. The frame after the
    // command handles it while the player is still dead.
    bench.Frame();
    bench.Press(EInputCommand::KineticAbilityActivate);
    bench.Frame();
    bench.Enable(bench.Id);
    bench.Wait(1);
    EXPECT_FALSE(bench.Kinetic().IsAbilityActive(bench.Id))
        << "commands of dead players aren't kept until they respawn";
}

} // namespace inventory
