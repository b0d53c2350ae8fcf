/*
 * Checks how bots pick their models and names, what their blackboard tells a tree, and how basic
 * tree tasks end. The model and name tests run on hand-built assets without a match. The
 * blackboard and task tests build a BotMatch, pass it trees as JSON text and read the outcome from
 * a node status or a blackboard variable. Answer plays a single frame, so tasks that need longer
 * are followed by Play. The last test loads the stored trees without running them.
 */
#include "bots/AiModelDatabase.h"
#include "bots/BotMatch.h"
#include "bots/navigation/PathFollowing.h"
#include "bots/tasks/BotNodes.h"
#include "core/config/DataFolder.h"
#include "players/bodies/Body.h"

#include <filesystem>
#include <set>

namespace bots {

TEST(BotModels, ThrowIfTheModelOrModeIsUnknown) {
    const AiModelDatabaseAssets assets{.ModeSettings = {{.Id = game::EGameMode::Deathmatch, .BehaviorId = "Fight"}},
                                       .Models = {{.Id = AiId("Easy")}, {.Id = AiId("Hard")}}};
    const AiModelDatabase models(assets);
    // Comparing addresses shows that the database hands out the asset itself and not a copy, so
    // the assets have to outlive it.
    EXPECT_EQ(&models.GetModel(AiId("Hard")), &assets.Models[1]);
    EXPECT_EQ(models.GetGameModeSettings(game::EGameMode::Deathmatch).BehaviorId, "Fight");
    // Turns the outcome into text, so that a call that doesn't throw shows up as a mismatch with
    // "no error". An exception of another type isn't caught here and fails the test.
    const auto errorOf = [](auto find) -> std::string {
        try {
            find();
        } catch (const core::KeyNotFoundError& error) {
            return error.what();
        }
        return "no error";
    };
    EXPECT_EQ(errorOf([&] { models.GetModel(AiId("x")); }), "Model with id \"Ai[x]\" was not found!");
    EXPECT_EQ(errorOf([&] { models.GetGameModeSettings(game::EGameMode::Camp); }),
              "Settings for id \"Camp\" was not found!");
}

TEST(BotModels, AreChosenAccordingToTheLocalPlayersWins) {
    // The lower limit is inclusive: with from(5), a model is missing at 4 wins and present at 5.
    // AvailableBefore is exclusive, so Easy, with a limit of 10, is gone at exactly 10 wins.
    const auto from = [](int32_t wins) { return BotRoundsAvailability{.AvailableAfter = wins, .ToTheEnd = true}; };
    const BotRoundsAvailability always{.FromStart = true, .ToTheEnd = true};
    const BotRoundsAvailability never{.FromStart = true};
    const AiModelDatabaseAssets assets{
        .ModeSettings = {{.Id = game::EGameMode::Deathmatch,
                          .Bots = {AiId("Hard"), AiId("Easy"), AiId("Friend"), AiId("Hard")}}},
        .Models = {{AiId("Easy"), {.Enemy = {.AvailableBefore = 10, .FromStart = true}, .Ally = always}},
                   {AiId("Other"), {always, always}},
                   {AiId("Hard"), {.Enemy = from(5), .Ally = from(9)}},
                   {AiId("Friend"), {.Enemy = never, .Ally = always}}}};
    const AiModelDatabase models(assets);
    const auto drawn = [&](bool isAlly, int32_t wins) {
        std::string names;
        // The mode's list decides which models take part: Other would be available to both sides,
        // but is in no result because Deathmatch doesn't list it. The result doesn't keep the
        // order of that list, which begins with Hard.
        for (const AiModel* model : GetModelsForWins(models, game::EGameMode::Deathmatch, isAlly, wins)) {
            names += model->Id.TextId::ToText() + " ";
        }
        return names;
    };
    EXPECT_EQ(drawn(false, 4), "Easy ");
    EXPECT_EQ(drawn(false, 5), "Easy Hard Hard ") << "the mode lists Hard twice";
    EXPECT_EQ(drawn(false, 10), "Hard Hard ");
    // The limits for allies are separate from those for enemies. With 5 wins, Hard already appears
    // as an enemy, but as an ally it needs 9.
    EXPECT_EQ(drawn(true, 5), "Easy Friend ");
}

TEST(BotNames, RepeatOnlyAfterAllHaveBeenUsed) {
    const AiNamesDatabaseAssets assets{{"Ada", "Ben", "Cleo", "Dan", "Eve"}};
    AiNamesProvider names(assets);
    std::vector<std::string> given;
    // Seven names from a list of five: the first five have to differ, and the sixth and seventh
    // have to repeat the first two in the same order.
    for (int i = 0; i < 7; ++i) {
        given.push_back(names.GetName());
    }
    EXPECT_EQ(std::set(given.begin(), given.begin() + 5).size(), 5u);
    EXPECT_EQ(given[5], given[0]);
    EXPECT_EQ(given[6], given[1]);
}

TEST(BotBlackboard, HoldsTheBotsPropertiesAndKnowledge) {
    BotMatch match({.MovementSpeedMultiplier = 1, .MovementSpeedMultiplierRnd = 0.2f, .AimingFov = 12});
    match.Follow("\"ReturnSuccess\"");
    EXPECT_EQ(match.Variable<float>("AimingFov"), 12);
    // The random part is only added on top, so a base of 1 with 0.2 gives a value from 1 to 1.2.
    EXPECT_GE(match.Variable<float>("MovementSpeedMultiplier"), 1);
    EXPECT_LE(match.Variable<float>("MovementSpeedMultiplier"), 1.2f);
    EXPECT_EQ(match.Variable<game::EGameMode>("gameMode"), game::EGameMode::Deathmatch);
    EXPECT_EQ(match.Variable<core::EntityId>("SelfId"), match.bot);
    EXPECT_EQ(match.Variable<core::EntityId>("LocalPlayerId"), match.enemy);

    EXPECT_FALSE(match.Variable<bool>("IsEnemyPresent"));
    EXPECT_EQ(match.Variable<core::Vector3>("EnemyPosition"), core::Vector3());
    // With no enemy the distance is infinite rather than 0, so a check for a near enemy can't
    // succeed by mistake.
    EXPECT_TRUE(std::isinf(match.Variable<float>("DistanceToEnemy")));
    SensoryMemory& memory = *match.Ai().SensoryMemory;
    // The distance is the root of 49, which is 7, although the players stand six metres apart. The
    // variable therefore comes from memory, and it changes without another frame being played.
    memory.SensedPlayers.Add(match.enemy, {.SqrDistance = 49});
    memory.CurrentEnemyTarget = match.enemy;
    EXPECT_TRUE(match.Variable<bool>("IsEnemyPresent"));
    EXPECT_EQ(match.Variable<float>("DistanceToEnemy"), 7);
    EXPECT_EQ(match.Variable<core::Vector3>("EnemyPositionCenter"),
              match.Of<physics::PhysTransform>(match.enemy).Position() + core::Vector3(0, 1, 0));
}

TEST(BotTasks, ReferToTheirBotUnlessTheTreeNamesAnotherPlayer) {
    using enum trees::EStatus;
    BotMatch match;
    match.Ai().SensoryMemory->CurrentEnemyTarget = match.enemy;
    auto& health = match.Of<players::Character>(match.enemy);
    // Just below the 50 percent that the tree asks about. Only the enemy is hurt, so the same
    // question fails for the bot and succeeds with the override.
    health.Health = health.CurrentModel.HealthMaximum * 0.49f;
    EXPECT_EQ(match.Answer(R"({"IsHealthLowerThan": {"TargetPercent": 50}})"), Failure);
    EXPECT_EQ(match.Answer(R"({"IsHealthLowerThan": {"TargetPercent": 50, "AgentOverride": "$EnemyId"}})"), Success);
    EXPECT_EQ(match.Answer(R"({"GetPlayerPosition": {"AgentOverride": "$EnemyId", "Output": "$goal"}})"), Success);
    EXPECT_EQ(match.Variable<core::Vector3>("goal"), match.Variable<core::Vector3>("EnemyPositionCenter"));

    EXPECT_EQ(match.Answer(R"({"CheckGameMode": {"GameMode": "$gameMode", "Value": "Deathmatch"}})"), Success);
    EXPECT_EQ(match.Answer(R"({"CheckGameMode": {"GameMode": "$gameMode", "Value": "Domination"}})"), Failure);

    health.Status = players::ECharacterStatus::Dead;
    EXPECT_EQ(match.Answer(R"("IsPlayerAlive")"), Success);
    EXPECT_EQ(match.Answer(R"({"IsPlayerAlive": {"AgentOverride": "$EnemyId"}})"), Failure);
    // With no target, $EnemyId is null. The task has to answer Failure for it, just as for a dead
    // player.
    match.Ai().SensoryMemory->CurrentEnemyTarget = {};
    EXPECT_EQ(match.Answer(R"({"IsPlayerAlive": {"AgentOverride": "$EnemyId"}})"), Failure);
}

TEST(BotTasks, MovingEndsAtTheDestinationOrWhenStuck) {
    using enum trees::EStatus;
    BotMatch match;
    EXPECT_EQ(match.Answer(R"({"MoveToPosition": {"TargetPosition": "$SelfPosition"}})"), Success);

    match.Ai().SensoryMemory->CurrentEnemyTarget = match.enemy;
    const char* chase = R"({"MoveToPosition": {"TargetPlayer": "$EnemyId", "KeepDistance": 1.5}})";
    EXPECT_EQ(match.Answer(chase), Running);
    match.Play(2);
    // The bot starts six metres away and should stop 1.5 metres from the enemy; the limit leaves
    // 0.3 metres of tolerance.
    EXPECT_LT(match.Variable<core::Vector3>("SelfPosition").distance(match.Variable<core::Vector3>("EnemyPosition")),
              1.8f);

    // In the first run of this task, a bot that gets stuck gives up within a second. The next run only begins to check
    // for this after about as much time as the first run took.
    match.Follow(R"({"Selector": [
        {"MoveToPosition": {"TargetPosition": {"x": -20, "z": -33}, "SpeedMultiplier": "$MovementSpeedMultiplier"}},
        {"SetFloatRandomComp": {"value": 1, "floatVariable": "$givenUp"}}]})");
    match.Play(2);
    EXPECT_EQ(match.Variable<float>("givenUp"), 0);
    // Both the variable that the tree passes to the task and the speed held by the path component
    // are set to zero, so the bot is stuck whichever of them is read next.
    match.Ai().Blackboard->Set("MovementSpeedMultiplier", 0.0f);
    match.Of<PathFollowingComponent>(match.bot).SpeedMultiplier = 0;
    match.Play(1);
    EXPECT_EQ(match.Variable<float>("givenUp"), 1);
    // Clears the mark of the first run, which took between two and three seconds. The second run
    // must therefore still be going after 1.5 seconds, and must have given up after 3.5.
    match.Ai().Blackboard->Set("givenUp", 0.0f);
    match.Play(1.5f);
    EXPECT_EQ(match.Variable<float>("givenUp"), 0);
    match.Play(2);
    EXPECT_EQ(match.Variable<float>("givenUp"), 1);
}

TEST(BotTasks, TurningEndsWhenTheBotFacesTheTarget) {
    BotMatch match;
    // The target is exactly to the right, so the bot turns by 90 degrees at 90 degrees per second,
    // which takes one second. After 0.9 seconds it is near 81 degrees and the sequence hasn't
    // reached the second task, so "rest" is still 0. The long wait at the end keeps the sequence
    // from starting over and measuring again.
    match.Follow(R"({"Sequence": [
        {"RotateToPoint": {"Target": {"x": 10, "z": -33}, "AngleSpeed": 90, "WaitActionFinish": true}},
        {"GetAngleToPoint": {"Target": {"x": 10, "z": -33}, "Output": "$rest"}},
        {"WaitRandom": {"waitTimeMin": 9, "waitTimeMax": 9}}]})");
    match.Play(0.9f);
    EXPECT_EQ(match.Variable<float>("rest"), 0);
    EXPECT_NEAR(match.Of<players::Body>(match.bot).Look.x, 80, 4);
    match.Play(0.3f);
    EXPECT_NEAR(match.Of<players::Body>(match.bot).Look.x, 90, 1);
    EXPECT_GT(match.Variable<float>("rest"), 0);
    // A few degrees are left, because the body is one frame behind the view direction.
    EXPECT_LT(match.Variable<float>("rest"), 3);
}

TEST(BotTasks, StoredBehaviourTreesAreValid) {
    const core::ConsoleConfigReader records(core::DataPath("Configs"));
    trees::NodeTable nodes;
    AddBotNodes(nodes);
    for (const auto& file : std::filesystem::directory_iterator(core::DataPath("Configs/Trees"))) {
        // The reader and the check both run inside the macro, and a failure doesn't end the loop,
        // so one run reports each broken tree.
        EXPECT_NO_THROW(trees::TreeFiles(records, nodes).Check(file.path().stem()));
    }
}

} // namespace bots
