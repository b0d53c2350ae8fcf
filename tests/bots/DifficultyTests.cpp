/*
 * Checks how the strength of bots is adjusted, how they are sent to players, and how they deal
 * with grenades, consumables and abilities. The score difference becomes a number of steps, the
 * buffs applicator turns these into changed properties, and the tests read the resulting damage
 * from the character's model after a few frames. MatchOfAllKinds repeats this for each bot model
 * in the database, while the other match tests use a single BotMatch. Several tests write targets
 * or item states directly, so that only the behaviour in question decides the result.
 */
#include "bots/AiController.h"
#include "bots/BotMatch.h"
#include "bots/HeadlessMatch.h"
#include "bots/difficulty/DynamicDifficulty.h"
#include "bots/difficulty/KillPacing.h"
#include "bots/senses/SensoryMemory.h"
#include "inventory/AbilityControllers.h"
#include "inventory/ActiveAbilities.h"
#include "inventory/ItemsConst.h"
#include "players/auras/CharacterAuras.h"
#include "players/auras/IAuraApplicator.h"
#include "players/damage/DamageServices.h"
#include "weapons/Consumables.h"
#include "weapons/Grenades.h"

namespace bots {

TEST(BotDifficulty, FollowsTheScoreDifferenceInUpToSixSteps) {
    struct Case {
        int32_t person;
        int32_t bots;
        EAiBuffType type;
        int32_t steps;
        // The difference counts in kills. At 10 points per kill, a lead of 19 gives no step, 20
        // gives one, 37 still one and 38 two; at 1 point per kill, a lead of 2 is enough for one
        // step.
        int32_t scorePerKill = 10;
    };
    using enum EAiBuffType;
    // The sign of the difference alone sets the type, so a lead too small for a step is still a
    // Buff with 0 steps, and only a tie gives None. Bots are buffed when the person leads. A score
    // of 0 per kill must give 0 steps instead of dividing by zero.
    for (const Case& one : {Case{50, 50, None, 0},
                            {69, 50, Buff, 0},
                            {70, 50, Buff, 1},
                            {87, 50, Buff, 1},
                            {88, 50, Buff, 2},
                            {250, 50, Buff, 6},
                            {31, 50, Debuff, 0},
                            {30, 50, Debuff, 1},
                            {6, 5, Buff, 0, 1},
                            {7, 5, Buff, 1, 1},
                            {5, 9, Debuff, 2, 1},
                            {7, 5, Buff, 0, 0}}) {
        const AiDynamicDifficultyConfig config = CalculateDifficulty(one.person, one.bots, one.scorePerKill);
        EXPECT_EQ(config.BuffType, one.type) << one.person;
        EXPECT_EQ(config.ApplyCount, one.steps) << one.person;
    }
}

TEST(BotDifficulty, BuffsReplaceEarlierOnesAndAffectBothAimingAndDamage) {
    BotMatch match({.AimingErrorAngle = 10});
    auto& buffs = match.Get<IAiBuffsApplicator>();
    const AiBuffData step{
        .AimingErrorOffset = 0.1f, .RotationSpeed = 0.5f, .Damage = 0.2f, .Resistance = 0.1f, .DamageTaken = 0.05f};
    // Plays two frames before reading, so that a buff applied just before has time to reach the
    // character's model.
    const auto damage = [&] {
        match.Play(2 * BotMatch::Frame);
        return match.Of<players::Character>(match.bot).CurrentModel.DamageMultiplier->Get(
            inventory::EDamageType::Ballistic);
    };
    const float usual = damage();
    // Damage grows linearly: three steps of 0.2 give 1 + 3 * 0.2 = 1.6 times the usual amount.
    buffs.Apply(match.Ai(), step, EAiBuffType::Buff, 3);
    EXPECT_NEAR(damage(), 1.6f * usual, 0.001f);
    buffs.Apply(match.Ai(), step, EAiBuffType::Buff, 2);
    // The aiming error shrinks by a tenth per step, one step after the other: 10 * 0.9 * 0.9 =
    // 8.1. If the three earlier steps were still in force, it would be below 6.
    EXPECT_NEAR(match.Ai().CurrentProperties.AimingErrorAngle, 8.1f, 0.001f);
    EXPECT_NEAR(match.Variable<float>("RotationToTargetSpeed"), 360, 0.01f);
    buffs.Apply(match.Ai(), step, EAiBuffType::Debuff, 1);
    // One step of debuff adds both values: 1 + 0.1 + 0.05 = 1.15.
    EXPECT_NEAR(match.Ai().CurrentProperties.ResistanceMultiplier, 1.15f, 0.001f);
    EXPECT_NEAR(damage(), 0.8f * usual, 0.001f);
}

/// A match that has been joined by one unarmed bot of each model.
struct MatchOfAllKinds : HeadlessMatch {
    explicit MatchOfAllKinds(game::EGameMode mode)
        : HeadlessMatch(match::GameModeHelper::GetFirstMatch(mode, game::EScene::DeathmatchDay)) {
        core::PlayerId id = 100;
        for (const AiModel& kind : Get<IAiModelDatabase>().Models()) {
            const core::EntityId bot = Get<players::IPlayersSpawner>().Spawn(
                {.Id = id, .Type = players::EPlayerType::Bot, .AiModel = kind.RowId(), .Skin = "Player"}, {}, {});
            // Sharing ownership keeps the component alive for the test even if the match lets go
            // of it.
            bots.push_back(Get<core::EntitiesContext>().GetShared<AiComponent>(bot));
            id = id.Value + 1;
        }
    }

    /// Returns how much damage the bot deals, compared to a person.
    float DamageOf(const AiComponent& bot) {
        Play(2 * FrameSeconds);
        const auto damageOf = [](const players::CharacterModel& model) {
            return model.DamageMultiplier->Get(inventory::EDamageType::Ballistic);
        };
        // Dividing by the first character model's damage leaves only the bot's own factor, which
        // can be compared with its DamageMultiplier. A bot that deals half of that model's damage
        // gives 0.5.
        return damageOf(players::GetCharacter(Get<core::EntitiesContext>(), bot.EntityId).CurrentModel) /
               damageOf(Get<players::ICharacterModelDatabase>().First());
    }

    std::vector<std::shared_ptr<AiComponent>> bots;
};

TEST(BotDifficulty, KillPacingReducesTheDamageOfEveryKindOfBot) {
    for (const game::EGameMode mode : {game::EGameMode::Gunfight, game::EGameMode::BattleRoyale}) {
        MatchOfAllKinds match(mode);
        for (const auto& bot : match.bots) {
            const float damage = match.DamageOf(*bot);
            const float pace = match.Get<IKillPacing>().GetDamageMultiplier(bot->EntityId);
            // Without this check, the next one would also pass if pacing did nothing and returned
            // 1. With a base multiplier of 0.5 and a pace of 0.8, for example, the bot has to deal
            // 0.4.
            EXPECT_LT(pace, 1);
            EXPECT_NEAR(damage, bot->BaseProperties.DamageMultiplier * pace, 0.001f) << bot->ModelId.ToText();
        }
    }
}

TEST(BotDifficulty, DamageStaysBetweenASixthAndTwiceTheUsualAmount) {
    for (const game::EGameMode mode : {game::EGameMode::Deathmatch, game::EGameMode::SoloDeathmatch}) {
        MatchOfAllKinds match(mode);
        const AiBuffData& step = *match.Get<IAiDynamicDifficultyDatabase>().Get(core::ToText(mode));
        // A lead of 100 kills is far beyond the limit, so this yields the highest number of steps,
        // which is six.
        const int32_t maxSteps = CalculateDifficulty(100, 0, 1).ApplyCount;
        for (const auto& bot : match.bots) {
            const std::string advice = core::Format("Damage of {0} in AiDynamicDifficulty.json is too large for {1}",
                                                    mode, bot->ModelId.TextId::ToText());
            const float usual = bot->BaseProperties.DamageMultiplier;
            // The second Apply replaces the first, so the buff is measured from the usual damage
            // and not from the debuffed one. A damage step of 0.2 in the data would fail the upper
            // limit, since 1 + 6 * 0.2 = 2.2.
            match.Get<IAiBuffsApplicator>().Apply(*bot, step, EAiBuffType::Debuff, maxSteps);
            EXPECT_GT(match.DamageOf(*bot), usual / 6) << advice;
            match.Get<IAiBuffsApplicator>().Apply(*bot, step, EAiBuffType::Buff, maxSteps);
            EXPECT_LT(match.DamageOf(*bot), usual * 2) << advice;
        }
    }
}

TEST(BotDifficulty, SendsABotToAPlayerWhomNobodyAttacks) {
    BotMatch match;
    // The bot has no senses here, so it can only learn of the enemy by being sent to it.
    match.Play(4);
    EXPECT_EQ(match.Ai().InterestingTarget, match.enemy);
    // A target of its own makes the bot drop the one it was sent to, within about a second.
    match.Ai().SensoryMemory->CurrentEnemyTarget = match.enemy;
    match.Play(1.1f);
    EXPECT_TRUE(match.Ai().InterestingTarget.IsNull()) << "the bot has found a target by itself";

    // Once the bot has lost its own target, some time has to pass before it is sent again: more
    // than 2 seconds, but no more than 3.2.
    match.Ai().SensoryMemory->CurrentEnemyTarget = {};
    match.Play(2);
    EXPECT_TRUE(match.Ai().InterestingTarget.IsNull()) << "the bot isn't sent immediately";
    match.Play(1.2f);
    EXPECT_EQ(match.Ai().InterestingTarget, match.enemy);
    match.Get<players::IAuraApplicator>().Apply<players::InvisibleForBotsAura>(match.enemy);
    match.Play(0.1f);
    EXPECT_TRUE(match.Ai().InterestingTarget.IsNull()) << "invisible players are left alone";
}

TEST(BotDifficulty, ReplacesAnAttackerWhoLeavesAndForgetsATargetWhoLeaves) {
    BotMatch match;
    // It stands 11 metres from the enemy and the first bot only 6, so the first bot is the one
    // that is sent.
    const core::EntityId other =
        // Further from the enemy than the first bot.
        match.Join(3, players::EPlayerType::Bot, players::EPlayerTeam::Bravo, {-5, 0, -33});
    match.Play(4);
    EXPECT_EQ(match.Ai().InterestingTarget, match.enemy);
    // From here on the match's own bot is gone, so Ai() can't be used any more and the checks go
    // through the other bot's id. The replacement has to come at once, without the wait that
    // follows a lost target.
    match.Get<players::IPlayersManager>().Remove(match.bot);
    match.Play(0.1f);
    EXPECT_EQ(match.Of<AiComponent>(other).InterestingTarget, match.enemy);
    match.Get<players::IPlayersManager>().Remove(match.enemy);
    match.Play(0.1f);
    EXPECT_TRUE(match.Of<AiComponent>(other).InterestingTarget.IsNull());
}

TEST(BotDifficulty, SendsBotsAroundTheWallThatHidesAPlayer) {
    BotMatch match;
    const auto place = [&](core::EntityId player, const core::Vector3& position) {
        match.Get<players::IPlayersSpawner>().PlacePlayerToPosition(player, position, {});
    };
    // The two stand only 2.4 metres apart, on opposite sides of the wall, so the bot has to take a
    // way round instead of the straight line.
    place(match.enemy, {2, 0, 13.2f});
    place(match.bot, {2, 0, 10.8f});
    // Set by hand, so that the test needn't wait until the bot is sent. The bot has no enemy in
    // memory, which leaves this as its only reason to move.
    match.Ai().InterestingTarget = match.enemy;
    match.Follow(R"({"SubTree": "Legs", "Do": ["ReturnSuccess"]})");
    match.Play(4);
    // The bot started at 10.8, so it can only be beyond 12 if it has come towards the enemy's
    // side.
    EXPECT_GT(match.Of<physics::PhysTransform>(match.bot).Position().z(), 12);
}

TEST(BotEquipment, ConsumableIsUsableOnlyIfItWouldHaveAnEffect) {
    BotMatch match;
    auto& consumable = match.Of<weapons::Consumable>(match.bot);
    for (const auto& [item, index] : {std::pair(inventory::ItemsConst::Grenade, 1), //
                                      {inventory::ItemsConst::Battery, 2},
                                      {game::ItemId(), 0}}) {
        consumable.ConsumableId = item;
        // Writes 1 for a grenade, 2 for a battery and 0 for an empty slot into the variable.
        match.Answer(R"({"GetConsumableIndex": {"Index": "$index"}})");
        EXPECT_EQ(match.Variable<int32_t>("index"), index);
    }
    consumable = {.ConsumableId = inventory::ItemsConst::Grenade,
                  .UseState = weapons::EConsumableState::Ready,
                  .CurrentUsesCount = 1};
    EXPECT_EQ(match.Answer(R"("CanUseConsumable")"), trees::EStatus::Success);
    // The state and the number of uses stay as they were for the grenade, so the missing effect
    // alone causes the failure.
    consumable.ConsumableId = inventory::ItemsConst::Battery;
    EXPECT_EQ(match.Answer(R"("CanUseConsumable")"), trees::EStatus::Failure) << "the bot has no armour to charge";
    consumable.ConsumableId = inventory::ItemsConst::Grenade;
    consumable.CurrentUsesCount = 0;
    EXPECT_EQ(match.Answer(R"("CanUseConsumable")"), trees::EStatus::Failure);
}

TEST(BotEquipment, BotsStepBackOnlyFromTheirOwnGrenades) {
    for (const bool isOwn : {true, false}) {
        BotMatch match;
        const core::EntityId thrower = isOwn ? match.bot : match.enemy; // the enemy is six metres away
        match.Get<weapons::IGrenadeController>().PickUpInHand(
            match.Get<weapons::IGrenadeSpawner>().Spawn(thrower, "Grenade", 3));
        match.Follow(R"({"SubTree": "Legs", "Do": [{"WaitRandom": {"waitTimeMin": 9, "waitTimeMax": 9}}]})");
        match.Play(0.5f);
        // The bot starts at z = -33 and looks along the z axis, so this is its way forwards, and a
        // negative value means that it stepped back.
        const float moved = match.Of<physics::PhysTransform>(match.bot).Position().z() + 33;
        if (isOwn) {
            EXPECT_LT(moved, -0.5f);
            // During the next step, the bot falls into the water, which puts players ashore elsewhere.
            const auto place = [&](const core::Vector3& position) {
                match.Get<players::IPlayersSpawner>().PlacePlayerToPosition(match.bot, position, {});
            };
            place({20, 0, -20});
            match.Play(0.7f);
            place({0, 0, -33});
            // Long enough for a bot that still wanted to return to x = 20 to get past the limit of
            // 8.
            match.Play(3);
            EXPECT_LT(match.Of<physics::PhysTransform>(match.bot).Position().x(), 8) << "it doesn't run back";
        } else {
            EXPECT_NEAR(moved, 0, 0.1f);
        }
    }
}

TEST(BotEquipment, BotsRunFromEnemyGrenadesAsSoonAsTheyCanReact) {
    for (const bool isEnemys : {true, false}) {
        BotMatch match;
        const core::EntityId friendly =
            match.Join(3, players::EPlayerType::Bot, players::EPlayerTeam::Bravo, {12, 0, -33});
        // Keeps the other bot out of the way; it is only there to own the grenade in the second
        // run.
        match.Get<IAiController>().StopAi(friendly);
        auto& grenades = match.Get<weapons::IGrenadeController>();
        const core::EntityId grenade =
            match.Get<weapons::IGrenadeSpawner>().Spawn(isEnemys ? match.enemy : friendly, "Grenade", 9);
        grenades.PickUpInHand(grenade);
        grenades.Throw(grenade, {});
        match.Ai().Blackboard->Set("AimingSenseReaction", 0.5f);
        match.Follow(R"({"SubTree": "Legs", "Do": [{"WaitRandom": {"waitTimeMin": 9, "waitTimeMax": 9}}]})");
        const core::Vector3 place(1, 0.2f, -33);
        // Puts the grenade back before each frame, since it would otherwise move on after the
        // throw and the distance would say nothing about the bot. At the start the bot is about
        // 1.02 metres away: one metre to the side and 0.2 in height.
        const auto distanceAfter = [&](float seconds) {
            for (float passed = 0; passed < seconds; passed += match.Frame) {
                match.Of<physics::PhysTransform>(grenade).SetPosition(place);
                match.Play(match.Frame);
            }
            return match.Of<physics::PhysTransform>(match.bot).Position().distance(place);
        };
        // After 0.4 seconds the bot must not have moved yet, because its reaction time is 0.5. The
        // second call continues the same match up to two seconds.
        EXPECT_LT(distanceAfter(0.4f), 1.3f);
        // Comparing with the flag checks both directions: the bot has to run from an enemy's
        // grenade, and has to stay near one thrown by its own team.
        EXPECT_EQ(distanceAfter(1.6f) > 6, isEnemys);
    }
}

TEST(BotEquipment, AbilitiesAreNeverReadyIfDisabledForBots) {
    BotMatch match;
    match.Get<inventory::IActiveAbilitiesController>().SelectAbility(match.bot, {inventory::AbilityId("Hunt"), 1});
    // Forces the ability to be ready, so that the setting is all that differs between the two
    // runs. The run with true shows that the condition can succeed at all.
    match.Of<inventory::ActiveAbility>(match.bot).State = inventory::EAbilityState::Ready;
    for (const bool isAllowed : {true, false}) {
        match.Get<AiSettings>().AbilitiesForBotsEnabled = isAllowed;
        EXPECT_EQ(match.Answer(R"("IsAbilityReadyToActivate")") == trees::EStatus::Success, isAllowed);
    }
}

} // namespace bots
