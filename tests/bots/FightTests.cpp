/*
 * Checks how bots fight: choosing, firing and reloading weapons, moving around an enemy, and using
 * what they remember of it. Most tests start from a match with a fixed position and write the
 * enemy straight into the bot's memory, because BotMatch leaves the senses out. They then run
 * either a single task or a stored tree such as "Fight", "Eyes" or "Hunt", and compare positions,
 * view angles, ammunition or blackboard variables over time. ArmedMatch adds two weapons and
 * switches off the bot's own decisions, which some tests turn on again.
 */
#include "bots/BotMatch.h"
#include "bots/WeaponSelection.h"
#include "bots/navigation/PathFollowing.h"
#include "bots/steering/Steering.h"
#include "core/math/Angles.h"
#include "inventory/AbilityControllers.h"
#include "inventory/Inventory.h"
#include "inventory/ItemsConst.h"
#include "players/movement/CharacterContext.h"
#include "players/signals/PlayerSignalBus.h"

namespace bots {

namespace {

using enum trees::EStatus;
using namespace inventory::ItemsConst;

/// The bot has a rifle in hand, and a pistol as its other weapon.
struct ArmedMatch : BotMatch {
    ArmedMatch() {
        Ai().IsEnabled = false; // otherwise it would switch weapons by itself
        Arm();
    }

    // Gives the rifle first so that it lands in slot 0, then selects that slot, because the second
    // weapon may have changed what is in hand. The waits let taking and switching weapons finish;
    // without them, later calls could meet a bot that is still busy.
    void Arm() {
        Give(bot, Spearhead);
        Give(bot, Fx200);
        Play(2);
        Get<weapons::IPlayerArmsHelper>().TryToSelectWeapon(bot, 0);
        Play(2);
    }
    void Give(core::EntityId player, const inventory::ItemId& weapon) {
        Get<inventory::IInventoryGiveController>().TryGive(player, weapon, 1);
    }
    // Dereferences the result directly, so the bot has to own a weapon that fits the request.
    inventory::WeaponInstance& Weapon(weapons::EWeaponRequest request) {
        return *Get<weapons::IPlayerWeaponHelper>().GetWeapon(bot, request, false);
    }
    // This is whatever the bot holds at the moment. After a switch, Rifle() returns the pistol and
    // Pistol() the rifle, which is why InHand() can be used to detect a switch.
    inventory::WeaponInstance& Rifle() { return Weapon(weapons::EWeaponRequest::Current); }
    inventory::WeaponInstance& Pistol() { return Weapon(weapons::EWeaponRequest::Other); }
    std::string InHand() { return Rifle().ItemId.ToText(); }

    /// Makes the bot see the enemy at this distance.
    void Notice(float distance) {
        // Only the memory changes and the enemy stays where it is, so the remembered distance can
        // differ from the real one. Calling this again replaces the whole record and sets its
        // times and last position back to their defaults.
        SensoryMemory& memory = *Ai().SensoryMemory;
        memory.SensedPlayers.Set(enemy, {.SqrDistance = distance * distance, .IsVisible = true});
        memory.CurrentEnemyTarget = enemy;
    }
};

} // namespace

TEST(BotMovement, BacksAwayFromEnemiesAtCloseRange) {
    ArmedMatch match;
    match.Notice(1.5f);
    match.Ai().IsQuickAttack = false; // it may still be set from before the bot had its rifle
    auto& entities = match.Get<core::EntitiesContext>();
    const core::Vector3 feet = match.Of<physics::PhysTransform>(match.bot).Position();
    // The real position has to match the remembered distance here, since the direction is worked
    // out from positions.
    match.Of<physics::PhysTransform>(match.enemy).SetPosition(feet + core::Vector3(1.5f, 0, 0));
    const core::Vector2 stickToEnemy = StickTowards(*match.Ai().Transform, feet + core::Vector3(1.5f, 0, 0), 1);
    // The dot product of the chosen stick and the direction to the enemy: near 1 when the bot
    // walks straight at the enemy, near -1 when it backs straight away, and 0 when it moves
    // sideways.
    const auto nearer = [&] {
        const core::Vector2 stick = KeepDistance(entities, match.bot, stickToEnemy);
        return stick.x * stickToEnemy.x + stick.y * stickToEnemy.y;
    };
    EXPECT_LT(nearer(), -0.5f);
    match.Ai().IsQuickAttack = true;
    EXPECT_GT(nearer(), 0.9f) << "it has to use melee attacks";
}

TEST(BotWeapons, TasksMakeBotsUseAndSwitchWeapons) {
    ArmedMatch match;
    const int32_t full = match.Rifle().MagazineAmount;
    // The wait after the attack keeps the sequence from starting again, so exactly one round is
    // fired.
    match.Follow(R"({"Sequence": ["Attack", {"WaitRandom": {"waitTimeMin": 9, "waitTimeMax": 9}}]})");
    match.Play(0.5f);
    EXPECT_EQ(match.Rifle().MagazineAmount, full - 1);

    // One round is missing and five are in reserve, which is enough to fill the magazine. The task
    // succeeds as soon as the reload has begun, so the rounds only arrive during the following
    // seconds.
    match.Rifle().MagazineStorage = 5;
    EXPECT_EQ(match.Answer(R"("Reload")"), Success);
    match.Play(5);
    EXPECT_EQ(match.Rifle().MagazineAmount, full);

    // A quick attack is a melee attack and uses no ammunition, so the magazine has to be full
    // afterwards as well.
    EXPECT_EQ(match.Answer(R"({"Attack": {"quickAttack": true}})"), Running);
    EXPECT_TRUE(match.Get<weapons::IPlayerArmsHelper>().IsAttackState(match.bot));
    match.Follow(R"("ReturnSuccess")");
    match.Play(2);
    EXPECT_EQ(match.Rifle().MagazineAmount, full);

    match.Follow(R"({"Sequence": ["SelectNextWeapon", {"SetFloatRandomComp": {"value": 1, "floatVariable": "$done"}},
                                  {"WaitRandom": {"waitTimeMin": 9, "waitTimeMax": 9}}]})");
    // The second task only runs once the switch is complete, so "done" has to stay 0 at first. If
    // SelectNextWeapon succeeded at once, the bot's next task would begin before the new weapon is
    // in hand.
    match.Play(0.1f);
    EXPECT_EQ(match.Variable<float>("done"), 0);
    match.Play(2);
    EXPECT_EQ(match.Variable<float>("done"), 1);
    EXPECT_EQ(match.InHand(), Fx200.ToText());
}

TEST(BotWeapons, TreeConditionsCheckWeaponsAndAmmunition) {
    struct Case {
        std::array<int32_t, 4> rounds; // magazine and reserve of the rifle, then of the pistol
        const char* question;
        trees::EStatus answer;
    };
    ArmedMatch match;
    // With room for 10 rounds, a limit of 30 percent means 3 rounds: 2 count as low and 3 don't.
    match.Rifle().MagazineMax = 10;
    // The third case has 9 rounds in the rifle and none in the pistol, so it only succeeds if
    // "otherWeapon" really looks at the pistol. The cases with {0, 5, 0, 0} separate the magazine
    // from the reserve: the rifle can't fire at once, but still counts as having ammunition.
    for (const Case& one :
         {Case{{2, 0, 0, 0}, R"({"IsLowAmmoInMagazine": {"lowLimit": 30}})", Success},
          Case{{3, 0, 0, 0}, R"({"IsLowAmmoInMagazine": {"lowLimit": 30}})", Failure},
          Case{{9, 0, 0, 0}, R"({"IsLowAmmoInMagazine": {"lowLimit": 30, "otherWeapon": true}})", Success},
          Case{{0, 5, 0, 0}, R"("HasAmmoInMagazine")", Failure}, Case{{0, 5, 0, 0}, R"("HasAmmoInInventory")", Success},
          Case{{0, 5, 0, 0}, R"("HasWeaponAndAmmo")", Success},
          Case{{0, 5, 0, 0}, R"({"HasWeaponAndAmmo": {"otherWeapon": true}})", Failure},
          Case{{0, 0, 1, 0}, R"("HasAnyWeaponAndAmmo")", Success},
          Case{{0, 0, 0, 0}, R"("HasAnyWeaponAndAmmo")", Failure},
          Case{{0, 0, 0, 0}, R"("HasAnyWeaponInInventory")", Success}, Case{{0, 0, 0, 0}, R"("HasWeapon")", Success},
          Case{{0, 0, 0, 0}, R"("IsMeleeWeapon")", Failure}}) {
        // All four numbers are written for each case, so nothing is left over from the case
        // before.
        match.Rifle().MagazineAmount = one.rounds[0];
        match.Rifle().MagazineStorage = one.rounds[1];
        match.Pistol().MagazineAmount = one.rounds[2];
        match.Pistol().MagazineStorage = one.rounds[3];
        EXPECT_EQ(match.Answer(one.question), one.answer) << one.question << one.rounds[0];
    }
    // A preferred weapon gets 100 on top of its power, so one with a power of 40 would have a
    // priority of 140.
    match.Ai().PreferredWeapons.insert(Spearhead);
    EXPECT_EQ(match.Answer(R"({"GetWeaponPriority": {"priority": "$wish"}})"), Success);
    EXPECT_EQ(match.Variable<int32_t>("wish"), 100 + match.Get<inventory::IItemsDatabase>().Get(Spearhead)->Power);
    EXPECT_EQ(match.Answer(R"({"GetAttackArea": {"AttackAreaMax": "$far"}})"), Success);
    EXPECT_EQ(match.Variable<float>("far"), match.Rifle().AttackAreaMax);
}

TEST(BotWeapons, BotsSwitchIfTheOtherWeaponIsBetter) {
    struct Case {
        const char* what;
        float distance;              // to the enemy; 0 if there is none
        int32_t rounds;              // in the rifle's magazine
        float health;                // share of the enemy's full health
        inventory::EWeaponType held; // type of the enemy's weapon
        bool isChanged;
    };
    using enum inventory::EWeaponType;
    ArmedMatch match;
    match.Give(match.enemy, Strip);
    match.Play(2);
    // The two ranges don't overlap: the rifle's ends at 10 metres and the pistol's begins at 15.
    // At 20 metres only the pistol fits, which makes this the distance for the cases that turn on
    // something else.
    match.Rifle().AttackAreaMin = 0;
    match.Rifle().AttackAreaMax = 10;
    // Without a reserve, the rounds in the magazine are all that the rifle has left.
    match.Rifle().MagazineStorage = 0;
    match.Pistol().AttackAreaMin = 15;
    match.Pistol().AttackAreaMax = 40;
    auto& character = match.Of<players::Character>(match.enemy);
    const auto& solver = match.Get<WeaponDesirabilitySolver>();
    // A switch needs a reason, and some facts outweigh it. At 20 metres the pistol is better, but
    // the bot keeps the rifle if 7 rounds are enough for an enemy with 15 percent health; with 6
    // it switches. It also keeps the rifle against an enemy with the same type of weapon, unless
    // the rifle is empty. With no enemy, only running out of ammunition counts.
    for (const Case& one :
         {Case{"only the held weapon reaches", 12, 30, 1, Shotgun, false}, //
          Case{"neither reaches", 14, 30, 1, Shotgun, false},
          Case{"only the other weapon reaches", 20, 30, 1, Shotgun, true},
          Case{"beyond both", 43.1f, 30, 1, Shotgun, false},
          Case{"the enemy is almost dead", 20, 7, 0.15f, Shotgun, false},
          Case{"too few rounds to kill the enemy", 20, 6, 0.15f, Shotgun, true},
          Case{"the enemy has the same type", 20, 30, 1, Rifle, false},
          Case{"the same type, but out of ammunition", 20, 0, 1, Rifle, true},
          Case{"no enemy", 0, 30, 1, Shotgun, false}, Case{"no enemy, out of ammunition", 0, 0, 1, Shotgun, true}}) {
        match.Notice(one.distance);
        // Notice has just made the enemy the target, so this has to come after it.
        if (one.distance == 0) {
            match.Ai().SensoryMemory->CurrentEnemyTarget = {};
        }
        match.Rifle().MagazineAmount = one.rounds;
        character.Health = character.CurrentModel.HealthMaximum * one.health;
        // Overwrites the type on the enemy's weapon itself, which saves giving it a different
        // weapon for each case.
        match.Of<weapons::Weapon>(match.enemy).WeaponInstance->Type = one.held;
        // Fetched anew for each case, after the rounds have been changed, so that the solver gets
        // the current state.
        const WeaponsState weapons = match.Get<IAiWeaponHelper>().GetWeaponsState(match.bot);
        EXPECT_EQ(solver.IsNextWeaponDesirable(match.Ai(), weapons), one.isChanged) << one.what;
    }
}

TEST(BotWeapons, BotsStartEachLifeWithTheirPreferredWeapon) {
    ArmedMatch match;
    match.Ai().PreferredWeapons = {Fx200};
    match.Ai().IsEnabled = true;
    match.Play(2);
    EXPECT_EQ(match.InHand(), Spearhead.ToText()); // the preference only counts at the start of a life
    // Stands for the start of a new life. The weapons are given again afterwards, and this time
    // the bot has to end up with the one it prefers.
    match.Get<players::IPlayerBus>().Fire(players::PlayerEnableSignal{match.Of<players::Player>(match.bot)});
    match.Give(match.bot, Spearhead);
    match.Give(match.bot, Fx200);
    match.Play(3);
    EXPECT_EQ(match.InHand(), Fx200.ToText());

    // The bot now holds the pistol, so the two names are swapped, but this doesn't matter because
    // both weapons are emptied. With nothing left to fire, the bot has to turn to melee attacks.
    match.Rifle().MagazineAmount = match.Rifle().MagazineStorage = 0;
    match.Pistol().MagazineAmount = match.Pistol().MagazineStorage = 0;
    match.Play(0.3f);
    EXPECT_TRUE(match.Ai().IsQuickAttack);
}

TEST(BotMovement, DodgesToAlternatingSides) {
    BotMatch match;
    // Without pauses and jumps, the only thing left to chance is the side of the first step.
    const char* strafe = R"({"Sequence": [{"Strafe": {"StrafePauseProbability": 0, "JumpProbability": 0}},
                                          {"WaitRandom": {"waitTimeMin": 9, "waitTimeMax": 9}}]})";
    match.Follow(std::string(R"({"Sequence": [)") + strafe + "]}");
    // Returns the signed way along the x axis, which is sideways for a bot that looks along z.
    const auto stepOf = [&] {
        const core::Vector3 from = match.Variable<core::Vector3>("SelfPosition");
        match.Play(1.5f);
        return match.Variable<core::Vector3>("SelfPosition").x() - from.x();
    };
    const float first = stepOf();
    EXPECT_GT(std::abs(first), 0.3f);
    match.Ai().BehaviourTree->Stop();
    match.Ai().BehaviourTree->Start(); // restarts the same tree, which remembers the last side
    // A negative product means that the two steps went to opposite sides, whichever came first:
    // 0.8 and -0.8 give -0.64.
    EXPECT_LT(first * stepOf(), 0);

    // Now a pause of one second is certain, so the bot must still be in place after 0.9 seconds,
    // and a jump is certain after that.
    match.Follow(R"({"Sequence": [{"Strafe": {"StrafePauseProbability": 1, "StrafePause": 1, "JumpProbability": 1}},
                                  {"WaitRandom": {"waitTimeMin": 9, "waitTimeMax": 9}}]})");
    const core::Vector3 from = match.Variable<core::Vector3>("SelfPosition");
    match.Play(0.9f);
    EXPECT_LT(match.Variable<core::Vector3>("SelfPosition").distance(from), 0.05f);
    bool hasJumped = false;
    // Looks at each frame for five seconds and remembers a hit, because the bot is only in the
    // jumping state for a short time and a single look at the end could miss it.
    for (int i = 0; i < 300; ++i) {
        match.Play(match.Frame);
        hasJumped |= match.Of<players::CharacterContext>(match.bot).CurrentState == players::ECharacterState::Jumping;
    }
    EXPECT_TRUE(hasJumped);
}

TEST(BotMovement, StepsOnlyWhereThereIsRoom) {
    BotMatch match;
    // The bot has a wall to its left.
    match.Get<players::IPlayersSpawner>().PlacePlayerToPosition(match.bot, {-21, 0, -33}, {});
    match.Play(0.1f);
    const char* step = R"({"CustomStrafe": {"RelativeDirection": "%s", "StepDistance": 2.3}})";
    const auto answerOf = [&](const char* direction) {
        std::string tree = step;
        return match.Answer(tree.replace(tree.find("%s"), 2, direction));
    };
    // A copy from before the attempt. A step that fails must leave the destination alone, or the
    // bot would still walk towards the wall.
    const core::Vector3 before = match.Ai().Steering->Destination;
    EXPECT_EQ(answerOf("Left"), Failure);
    EXPECT_EQ(match.Ai().Steering->Destination, before);
    EXPECT_EQ(answerOf("Right"), Running);
    // One free side is enough: the step to the left has just been refused, and the answer is still
    // Success.
    EXPECT_EQ(match.Answer(R"({"CanStrafe": {"StepDistance": 2.3}})"), Success);

    match.Follow(R"({"SimpleMove": {"Destination": {"x": -17, "z": -33}}})");
    match.Play(2);
    EXPECT_NEAR(match.Variable<core::Vector3>("SelfPosition").x(), -17, 0.6f);
}

TEST(BotMovement, LooksRoundTheNextCornerOfThePath) {
    BotMatch match;
    match.Answer(R"("ReturnSuccess")");
    const core::Vector3 feet = match.Ai().Transform->Position();
    auto& path = match.Of<PathFollowingComponent>(match.bot);
    // The path goes one metre forwards and then nine to the right, and the bot is on its way to
    // the corner. Four metres along it are one metre to the corner and three beyond, which gives
    // (3, 0, 1) from the bot's feet.
    path.CurrentPath = {{feet}, {feet + core::Vector3(0, 0, 1)}, {feet + core::Vector3(9, 0, 1)}};
    path.CurrentWaypoint = 1;
    // An assertion that ends the test, since "ahead" has no meaningful value if the task fails.
    ASSERT_EQ(match.Answer(R"({"GetPathPointAhead": {"Distance": 4, "Destination": "$ahead"}})"), Success);
    EXPECT_LT(match.Variable<core::Vector3>("ahead").distance(feet + core::Vector3(3, 0, 1)), 0.1f);
}

TEST(BotMovement, SprintsOnlyWhileMovingToTheRight) {
    struct Case {
        const char* goal;
        bool isSprinting;
    };
    // The first goal is straight ahead. The second is 9 metres to the right and 9 forwards, so a
    // diagonal to the right is enough for sprinting.
    for (const Case& one : {Case{R"({"z": -20})", false}, Case{R"({"x": 9, "z": -24})", true}}) {
        BotMatch match;
        match.Get<inventory::IKineticAbilitiesController>().SelectAbility(match.bot, inventory::AbilityId("Sprint"));
        // The bot walks from the start and only tries to sprint after half a second, when it is
        // already moving in the direction that decides the outcome. The remaining 0.3 seconds give
        // the sprint time to begin.
        match.Follow(std::string(R"({"Parallel": {"Until": "First"}, "Do": [{"SimpleMove": {"Destination": )") +
                     one.goal + R"(}}, {"Sequence": [{"WaitRandom": {"waitTimeMin": 0.5, "waitTimeMax": 0.5}},
                                                      "Sprint"]}]})");
        match.Play(0.8f);
        const bool isSprinting =
            match.Of<players::CharacterContext>(match.bot).CurrentState == players::ECharacterState::Sprint;
        EXPECT_EQ(isSprinting, one.isSprinting) << one.goal;
    }
}

TEST(BotKnowledge, ComesFromSensoryMemory) {
    ArmedMatch match;
    // Nothing has been noticed yet, so each of these has to fail instead of giving a default value
    // as an answer.
    for (const char* question :
         {R"({"GetEnemy": {"Output": "$who"}})", R"({"GetEnemyLastRecordedPosition": {"Output": "$where"}})",
          R"({"GetTimeEnemyHasBeenVisible": {"Output": "$seconds"}})", R"("IsEnemySensed")", R"("IsEnemyVisible")",
          R"("IsEnemyTurnedFace")", R"("IsAimingTimeExpired")"}) {
        EXPECT_EQ(match.Answer(question), Failure) << question;
    }
    for (const core::EntityId target : {core::EntityId(), match.enemy}) {
        match.Ai().InterestingTarget = target;
        EXPECT_EQ(match.Answer(R"("IsInterestingTargetPresent")"), target.IsNull() ? Failure : Success);
    }
    match.Notice(6);
    MemoryRecord& record = match.Ai().SensoryMemory->SensedPlayers.At(match.enemy);
    // The enemy is nowhere near this point, so the task can only have taken it from the record.
    record.LastSensedPosition = {1, 2, 3};
    record.TimeLastSensed = record.TimeBecameVisible = static_cast<float>(match.Get<core::HostClock>().GameSeconds());
    EXPECT_EQ(match.Answer(R"({"GetEnemyLastRecordedPosition": {"Output": "$where"}})"), Success);
    EXPECT_EQ(match.Variable<core::Vector3>("where"), core::Vector3(1, 2, 3));
    EXPECT_EQ(match.Answer(R"({"GetEnemy": {"Output": "$who"}})"), Success);
    EXPECT_EQ(match.Variable<core::EntityId>("who"), match.enemy);
    // The enemy would have to turn by 90 degrees to face the bot.
    EXPECT_EQ(match.Answer(R"({"IsEnemyTurnedFace": {"FaceAngle": 95}})"), Success);
    EXPECT_EQ(match.Answer(R"({"IsEnemyTurnedFace": {"FaceAngle": 85}})"), Failure);

    const char* count = R"({"GetPlayersCount": {"Enemies": "$enemies", "Friends": "$friends", "Radius": %s}})";
    // The enemy is six metres away, so a radius of 5 misses it and 7 includes it. The count of
    // friends stays 0, which shows that the bot doesn't count itself.
    for (const auto& [radius, enemies] : {std::pair("5", 0), std::pair("7", 1)}) {
        std::string tree = count;
        EXPECT_EQ(match.Answer(tree.replace(tree.find("%s"), 2, radius)), Success);
        EXPECT_EQ(match.Variable<int32_t>("enemies"), enemies);
        EXPECT_EQ(match.Variable<int32_t>("friends"), 0);
    }
}

TEST(BotsFight, BotsStandStillWhileShootingUnlessAllowedToMove) {
    for (const bool moves : {true, false}) {
        ArmedMatch match;
        match.Ai().IsEnabled = true;
        match.Play(1); // until the bot has chosen a weapon
        // Set once the bot is running by itself and has its weapon, just before the fight begins.
        match.Ai().CurrentProperties.MoveWhenShooting = moves;
        match.Notice(8);
        match.Follow(R"({"Repeat": [{"SubTree": "Fight"}]})");
        const core::Vector3 start = match.Ai().Transform->Position();
        float maxDistance = 0;
        // Follows the bot for four seconds and keeps the largest distance from the start, because
        // a bot that dodges to and fro may be back where it began at the end.
        for (int i = 0; i < 40; ++i) {
            match.Play(0.1f);
            maxDistance = std::max(maxDistance, match.Ai().Transform->Position().distance(start));
        }
        // Both directions are checked: a bot that may move has to get further than half a metre,
        // and one that may not has to stay within it.
        EXPECT_EQ(maxDistance > 0.5f, moves) << maxDistance;
    }
}

/// An enemy who runs behind a fence is in view at one moment, and hidden at the next.
TEST(BotsFight, BotsKeepTurningToAnEnemyWhoIsHiddenNowAndThen) {
    ArmedMatch match;
    match.Notice(6);
    MemoryRecord& record = match.Ai().SensoryMemory->SensedPlayers.At(match.enemy);
    // A reference, so it shows the current angle after each frame.
    const auto& yaw = match.Of<players::Body>(match.bot).Look.x;
    // The legs run to the left while the enemy is to the right. Eyes that followed the path
    // whenever the enemy is hidden would turn back, and the check in the loop would notice it.
    match.Follow(R"({"Parallel": {"Until": "First"}, "Do": [
        {"Repeat": [{"MoveToPosition": {"TargetPosition": {"x": -18, "z": -33}}}]}, {"Repeat": [{"SubTree": "Eyes"}]}]})");
    const auto now = [&] { return static_cast<float>(match.Get<core::HostClock>().GameSeconds()); };
    // Noticed a second ago, so that the bot's reaction time doesn't delay the turn.
    record.TimeNoticed = now() - 1;
    float last = yaw;
    for (int frame = 0; frame < 60 && last < 80; ++frame) {
        // Changes visibility every ten frames, a sixth of a second. Notice made the enemy visible,
        // so the first change, in frame 0, hides it.
        if (frame % 10 == 0) {
            record.IsVisible = !record.IsVisible;
            record.TimeBecameVisible = record.TimeLastSensed = now();
            record.LastSensedPosition = match.Of<physics::PhysTransform>(match.enemy).Position();
        }
        match.Play(match.Frame);
        // The exchange returns the angle of the previous frame and stores the new one for the
        // next. Each frame may turn back by at most 0.3 degrees, which leaves room for small
        // corrections.
        EXPECT_GT(core::DeltaAngle(std::exchange(last, yaw), yaw), -0.3f) << frame;
    }
    EXPECT_GT(last, 80);
}

TEST(BotsFight, BotsKeepHuntingAnEnemyWhoReappears) {
    ArmedMatch match;
    match.Notice(6);
    MemoryRecord& record = match.Ai().SensoryMemory->SensedPlayers.At(match.enemy);
    const auto now = [&] { return static_cast<float>(match.Get<core::HostClock>().GameSeconds()); };
    // Far from where the enemy really stands, so the destination shows that the bot goes by its
    // memory.
    record.LastSensedPosition = {-18, 0, -33};
    record.TimeNoticed = now() - 1;
    match.Follow(R"({"SubTree": "Hunt"})");
    match.Play(0.3f);
    // A new time of noticing may start the bot's reaction time again. The hunt has to go on
    // regardless, with the same destination on its path.
    record.TimeNoticed = now(); // after more than a moment out of sight
    match.Play(0.1f);
    EXPECT_EQ(match.Of<PathFollowingComponent>(match.bot).Destination, record.LastSensedPosition);
}

TEST(BotsFight, BotsCanBeHitInEveryOutfit) {
    BotMatch match;
    // The match has already given the ids 1 and 2 to the enemy and the bot.
    core::PlayerId next = 3;
    for (const char* skin : {"Player", "OldMaleSurvivorSkin", "Ranger", "Pilot", "Miner", "Scout", "Robot"}) {
        const core::EntityId target = match.Get<players::IPlayersSpawner>().Spawn({.Id = next,
                                                                                   .Type = players::EPlayerType::Bot,
                                                                                   .Team = players::EPlayerTeam::Alpha,
                                                                                   .AiModel = "Bot",
                                                                                   .Skin = skin},
                                                                                  {-6, 0, -33}, {});
        // Looks at the collider that is to be hit, which has to carry the player's tag whichever
        // skin the body was built from.
        EXPECT_EQ(match.Of<players::Body>(target).BodyHitCollider->Tag, "Player") << skin;
        next = core::PlayerId(next.Value + 1);
    }
}

} // namespace bots
