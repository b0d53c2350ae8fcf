/*
 * Checks which roles bots get, and which capture points or sniper positions follow from them. All
 * tests but one build a PointsMatch. Some of them switch the AI off, set owners or roles by hand
 * and question the helpers directly; others let the bots play and judge where they end up. The
 * helpers keep state between calls, such as the sniper positions already given out, so the order
 * of the questions matters.
 */
#include "bots/AiController.h"
#include "bots/BotMatch.h"
#include "bots/BotsHost.h"
#include "bots/roles/DominationHelper.h"
#include "bots/roles/RoleHelper.h"
#include "bots/roles/SniperHelper.h"
#include "core/math/QuaternionUtility.h"
#include "core/math/VectorUtility.h"
#include "inventory/Inventory.h"
#include "inventory/ItemsConst.h"
#include "inventory/loadouts/LoadoutProviders.h"
#include "match/modes/Dominance.h"
#include "match/modes/Scores.h"
#include "players/auras/CharacterAuras.h"
#include "players/registry/PlayerServices.h"

namespace bots {

namespace {

using enum game::EPlayerTeam;
using enum EBotRole;

/// Ten bots and the capture points of the Arena map. The first five bots are on team Alpha, whose base contains point
/// A. Point B is in the middle.
struct PointsMatch : BotsHost {
    // The mode is switched after BotsHost has been set up, and the short Play lets the new match
    // start before a test asks for players or points.
    explicit PointsMatch(int32_t seed = 1, game::EGameMode mode = game::EGameMode::Domination) : BotsHost(seed) {
        container.Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(mode);
        Play(0.1f);
    }

    void StandStill() { Get<IAiController>().SetLocalIsEnabled(false); }
    // The pointers lead to the components themselves, so tests set the owner of a point through
    // them.
    std::vector<match::CapturePoint*> Points() {
        std::vector<match::CapturePoint*> points;
        for (match::CapturePoint& point : Get<core::EntitiesContext>().Values<match::CapturePoint>()) {
            points.push_back(&point);
        }
        return points;
    }
    // Takes an index into Players(), not an entity id: 0 to 4 are the bots of Alpha, 5 to 9 those
    // of Bravo.
    core::EntityId Id(size_t player) { return Players()[player]; }
};

} // namespace

TEST(BotRoles, DivideEachTeamBetweenAttackAndDefence) {
    struct Case {
        const char* what;
        std::vector<game::EPlayerTeam> owners;
        int32_t defenders; // minimum, of five bots
        int32_t invaders;  // minimum
    };
    PointsMatch match;
    // Bots that walked about could capture points and so overwrite the owners that the test sets.
    match.StandStill();
    const auto points = match.Points();
    ASSERT_EQ(points.size(), 3u);
    for (const Case& one : {Case{"nothing to defend", {None, None, None}, 0, 5},
                            {"some nearby bots defend", {Alpha, None, None}, 1, 3},
                            {"nothing to capture", {Alpha, Alpha, Alpha}, 5, 0},
                            {"all points lost", {Bravo, Bravo, Bravo}, 0, 5}}) {
        SCOPED_TRACE(one.what);
        for (size_t i = 0; i < points.size(); ++i) {
            points[i]->CurrentTeam = one.owners[i];
        }
        for (int pass = 0; pass < 2; ++pass) { // the second pass must change nothing
            // Gives the bots time to get roles that fit the new owners.
            match.Play(3);
            const auto& roles = match.Get<IRoleHelper>();
            EXPECT_GE(roles.Count(Alpha, Defender), one.defenders);
            EXPECT_GE(roles.Count(Alpha, Invader), one.invaders);
            // The two numbers above are only minimums, so this sum is what rules out a bot with
            // neither role. For 1 and 3, the splits 1 + 4 and 2 + 3 both pass.
            EXPECT_EQ(roles.Count(Alpha, Defender) + roles.Count(Alpha, Invader), 5);
        }
    }
    // The last case left every point with Bravo, so this is now the only one that Alpha holds.
    points[0]->CurrentTeam = Alpha;
    points[0]->DominantTeam = Bravo;
    match.Play(3);
    EXPECT_EQ(match.Get<IRoleHelper>().Count(Alpha, Defender), 5)
        << "nearby bots defend a point that is being captured";
}

TEST(BotRoles, SpreadTeamsOverThePointsFromTheStart) {
    PointsMatch match;
    match.Play(7);
    auto& entities = match.Get<core::EntitiesContext>();
    for (const auto& [point, state] : entities.All<match::CapturePoint>()) {
        const core::Vector3& position = entities.Get<physics::PhysTransform>(point)->Position();
        for (const size_t first : {0, 5}) {
            // At most three bots of a team may be within five metres of one point, so at least two
            // have to be elsewhere.
            int count = 0;
            for (size_t i = first; i < first + 5; ++i) {
                count += match.Of<physics::PhysTransform>(static_cast<int32_t>(i)).Position().distance(position) < 5;
            }
            EXPECT_LE(count, 3) << "of one team at point " << state.Name;
        }
    }
}

TEST(BotRoles, DetermineTheCapturePointOfEachBot) {
    PointsMatch match;
    match.StandStill();
    const auto points = match.Points();
    auto& helper = match.Get<AiDominationHelper>();
    auto& roles = match.Get<IRoleHelper>();
    // Counts the bots sent to each point. With room for three at a point, five bots need two
    // points, as in 3 + 2.
    core::Dictionary<core::EntityId, int> sent;
    for (size_t i = 0; i < 5; ++i) {
        roles.SetRole(match.Id(i), Default);
        // The answers depend on the role: a bot that is no invader has nothing to invade, and an
        // invader has nothing to defend.
        EXPECT_FALSE(helper.GetInvaderPriorityPoint(match.Id(i)));
        roles.SetRole(match.Id(i), Invader);
        EXPECT_FALSE(helper.GetDefenderPriorityPoint(match.Id(i)));
        const auto target = helper.GetInvaderPriorityPoint(match.Id(i));
        ASSERT_TRUE(target);
        ++sent.GetOrAdd(target->Id);
    }
    ASSERT_EQ(sent.Count(), 2u) << "at most three bots per point";
    // Ownership by the enemy leaves the bot's target as it is, while ownership by its own team
    // sends it to another point.
    const auto first = helper.GetInvaderPriorityPoint(match.Id(0));
    auto& entities = match.Get<core::EntitiesContext>();
    entities.Get<match::CapturePoint>(first->Id)->CurrentTeam = Bravo;
    EXPECT_EQ(helper.GetInvaderPriorityPoint(match.Id(0))->Id, first->Id);
    entities.Get<match::CapturePoint>(first->Id)->CurrentTeam = Alpha;
    EXPECT_NE(helper.GetInvaderPriorityPoint(match.Id(0))->Id, first->Id);

    roles.SetRole(match.Id(0), Defender);
    // The point that bot 0 turned away from as an invader is now the one to defend, because its
    // team owns it.
    EXPECT_EQ(helper.GetDefenderPriorityPoint(match.Id(0))->Id, first->Id);
}

TEST(BotRoles, BotsWhoHoldAPointKeepMovingOnItsPaint) {
    BotMatch match;
    const core::Vector3 point = match.Ai().Transform->Position();
    // The position is stored once, before the Repeat, while the bot still stands on the point.
    // Stored inside the Repeat, it would wander along with the bot.
    match.Follow(R"({"Sequence": [{"GetPlayerPosition": {"Output": "$post"}}, {"Repeat": [{"SubTree": "Hold"}]}]})");
    core::Vector3 low;
    core::Vector3 high;
    for (int i = 0; i < 300; ++i) {
        match.Play(0.1f);
        const core::Vector3 offset = match.Ai().Transform->Position() - point;
        // Together low and high form the box around all offsets of the 30 seconds, each axis on
        // its own.
        low.setMin(offset);
        high.setMax(offset);
    }
    // These are the distances covered towards -x, +x, -z and +z, the low ones negated to be
    // positive. Each needs its own lower bound, or a bot that only went to one side would pass.
    for (const float reach : {-low.x(), high.x(), -low.z(), high.z()}) {
        EXPECT_LT(reach, match::AreaReach + 0.1f);
        EXPECT_GT(reach, 0.5f);
    }
}

TEST(BotRoles, EachSniperHasItsOwnPosition) {
    PointsMatch match;
    auto& perches = match.Get<ISniperAiHelper>();
    const auto map = match.Get<game::IGameSceneConfigDataContext>().GetContextConfigData();
    const core::Vector3 position = map->SniperPoints.At(Alpha).front().Position();
    // Bot 0 holds this position from here on, which is why bot 1 is given another one although it
    // asks at the same place.
    const auto* first = perches.GetPrioritySniperPoint(match.Id(0), position);
    ASSERT_TRUE(first);
    EXPECT_EQ(first->Position(), position);
    const auto* other = perches.GetPrioritySniperPoint(match.Id(1), position);
    EXPECT_NE(other, first);
    EXPECT_NE(perches.GetPrioritySniperPoint(match.Id(0), position), first) << "asking again gives up the old position";

    auto& second = match.Of<players::Player>(1);
    // Only the signal is sent; the test does not touch the health of bot 1. Bot 2 then asks right
    // at the position that bot 1 held.
    match.Get<players::IPlayerBus>().Fire(players::PlayerDeadSignal{second, second});
    EXPECT_EQ(perches.GetPrioritySniperPoint(match.Id(2), other->Position()), other)
        << "dead bots give up their positions";
}

TEST(BotRoles, SnipersTakeAPositionAndLeaveItWhenAnEnemyIsNear) {
    PointsMatch match(1, game::EGameMode::Deathmatch);
    match.Play(0.1f);
    auto& entities = match.Get<core::EntitiesContext>();
    // The other nine neither act nor can be noticed, so no enemy draws bot 0 away from its
    // position.
    for (size_t i = 1; i < 10; ++i) {
        match.Get<IAiController>().StopAi(match.Id(i));
        match.Get<players::IAuraApplicator>().Apply<players::InvisibleForBotsAura>(match.Id(i));
    }
    auto& bot = *entities.Get<AiComponent>(match.Id(0));
    match.Get<inventory::IInventoryGiveController>().TryGive(bot.EntityId, inventory::ItemsConst::Liberator, 1);
    const auto& perches = match.Get<ISniperAiHelper>();
    const auto hasArrived = [&] {
        const auto* perch = perches.PerchOf(bot.EntityId);
        return perch && bot.Transform->Position().distance(perch->Position()) < 0.8f;
    };
    // Waits for 15 seconds at most, 30 tries of 0.5, and goes on as soon as the bot is there. The
    // limit of 1.2 metres further down is wider than the 0.8 used here, which leaves the bot some
    // room to settle.
    for (int tries = 0; tries < 30 && !hasArrived(); ++tries) {
        match.Play(0.5f); // time to get the role and walk to the position
    }
    match.Play(2);
    EXPECT_EQ(bot.Role, Sniper);
    const auto* perch = perches.PerchOf(bot.EntityId);
    ASSERT_TRUE(perch);
    EXPECT_LT(bot.Transform->Position().distance(perch->Position()), 1.2f);
    EXPECT_LT(core::Vector3Utility::Angle(core::QuaternionUtility::Rotate(bot.Transform->Rotation(), {0, 0, 1}),
                                          perch->Forward()),
              5)
        << "the bot faces the direction that the sniper position specifies";

    const core::Vector3 post = bot.Transform->Position();
    match.Play(3);
    EXPECT_LT(bot.Transform->Position().distance(post), 0.1f);
    // Player 9 appears 1.5 metres away with its own AI still stopped, so its mere presence has to
    // drive the sniper off.
    match.Get<players::IAuraApplicator>().Remove<players::InvisibleForBotsAura>(match.Id(9));
    match.Get<players::IPlayersSpawner>().PlacePlayerToPosition(match.Id(9), post - core::Vector3(1.5f, 0, 0), {});
    match.Play(3);
    EXPECT_GT(bot.Transform->Position().distance(post), 0.5f);
}

TEST(BotRoles, SnipersStopHidingWhenFewPlayersAreLeft) {
    PointsMatch match;
    match.SwitchTo(match::GameModeHelper::GetFirstMatch(game::EGameMode::BattleRoyale, game::EScene::BattleRoyale));
    match.Play(0.1f);
    match.StandStill();
    match.Play(30); // until all have landed
    match.Get<IAiController>().SetLocalIsEnabled(true);
    // The bots' tree "Snipe" says how many players count as few.
    const auto snipe = match.records.GetRawData("Snipe", "Trees");
    const std::string tree(snipe.begin(), snipe.end());
    // The key Most with its quotes and colon is 7 characters long, so reading starts right after
    // the colon. stoul skips blanks and stops at the first character that is not a digit. The tree
    // has to spell the key exactly so, with no blank before the colon.
    const size_t few = std::stoul(tree.substr(tree.find("\"Most\":") + 7));
    const std::vector<core::EntityId> players = match.Players();
    for (size_t i = 0; i < players.size(); ++i) {
        // Snipers who cannot notice one another have no enemy near that would make them leave
        // their positions.
        match.Get<players::IAuraApplicator>().Apply<players::InvisibleForBotsAura>(players[i]);
        match.Get<inventory::IInventoryGiveController>().TryGive(players[i], inventory::ItemsConst::Liberator, 1);
        match.Get<IRoleHelper>().SetRole(players[i], Sniper);
        // Leaves few + 1 players alive, one above the limit: if few is 3, players 0 to 3 keep 100
        // and the others get 0. Taking the health of player few later brings the number down to
        // the limit.
        match.Of<players::Character>(i).Health = i <= few ? 100 : 0;
    }
    // Tells whether any player stays within a metre of its own position for more than two seconds
    // on end. A count falls back to 0 as soon as its player is away, but isHiding stays true once
    // set. Each call starts with fresh counts.
    const auto isAnybodyHiding = [&](float seconds) {
        constexpr float PassingBy = 2;                // seconds; snipers hide for longer
        core::Dictionary<core::EntityId, float> stay; // seconds that each player has been at their position
        bool isHiding = false;
        match.Play(seconds, [&] {
            for (const core::EntityId id : players) {
                const auto* perch = match.Get<ISniperAiHelper>().PerchOf(id);
                const auto* body = match.Get<core::EntitiesContext>().TryGet<physics::PhysTransform>(id);
                float& rest = stay.GetOrAdd(id);
                // A player without a position or without a body counts as away.
                const bool isThere = perch && body && perch->Position().distance(body->Position()) < 1;
                rest = isThere ? rest + match.FrameSeconds : 0;
                isHiding |= rest > PassingBy;
            }
        });
        return isHiding;
    };
    EXPECT_TRUE(isAnybodyHiding(30)) << "with one more player left, snipers may still hide";
    match.Of<players::Character>(few).Health = 0;
    match.Play(4); // time to leave their positions
    EXPECT_FALSE(isAnybodyHiding(30));
}

TEST(BotsMatch, BothTeamsCapturePointsAndScore) {
    PointsMatch match(3);
    match.Play(100);
    const auto& scores = match.Get<match::IDominationScoreController>();
    // Both scores have to rise, so a match in which one team takes everything fails as well.
    EXPECT_GT(scores.GetTeamScore(Alpha), 0);
    EXPECT_GT(scores.GetTeamScore(Bravo), 0);
}

} // namespace bots
