#include "bots/AiController.h"
#include "bots/BotsInstaller.h"
#include "bots/roles/DominationHelper.h"
#include "bots/roles/RoleHelper.h"
#include "bots/roles/SniperHelper.h"
#include "inventory/ItemsConst.h"
#include "inventory/loadouts/LoadoutProviders.h"
#include "match/MatchHost.h"
#include "match/modes/Scores.h"
#include "players/registry/PlayerServices.h"

namespace bots {

namespace {

using enum core::EPlayerTeam;
using enum EBotRole;

/// Ten bots and the points of the arena. The first five are of team Alpha, in whose base A lies; B is in the middle.
struct PointsMatch : match::MatchHost {
    explicit PointsMatch(int32_t seed = 1, core::EGameMode mode = core::EGameMode::Domination)
        : MatchHost({}, seed, [](core::Container& container) {
              core::RawInstaller::Install<RawBotsDataInstaller>(container);
              core::RawInstaller::Install<RawBotsInstaller>(container);
          }) {
        container.Get<core::IGameModeSwitcher>().SwitchForLocalRandomScene(mode);
        Play(0.1f);
    }

    template <class T>
    T& Get() {
        return match.Container().Get<T>();
    }
    void StandStill() { Get<IAiController>().SetLocalIsEnabled(false); }
    std::vector<match::CapturePoint*> Points() {
        std::vector<match::CapturePoint*> points;
        for (match::CapturePoint& point : Get<core::EntitiesContext>().Values<match::CapturePoint>()) {
            points.push_back(&point);
        }
        return points;
    }
    core::EntityId Id(size_t player) { return match.Players()[player]; }
};

} // namespace

TEST(BotRoles, SplitATeamBetweenItsPointsAndThoseOfOthers) {
    struct Case {
        const char* what;
        std::vector<core::EPlayerTeam> owners;
        int32_t defenders; // at least, of five
        int32_t invaders;  // at least
    };
    PointsMatch match;
    match.StandStill();
    const auto points = match.Points();
    ASSERT_EQ(points.size(), 3u);
    for (const Case& one : {Case{"nothing to defend", {None, None, None}, 0, 5},
                            {"some of those near it stay", {Alpha, None, None}, 1, 3},
                            {"nothing to take", {Alpha, Alpha, Alpha}, 5, 0},
                            {"all is lost", {Bravo, Bravo, Bravo}, 0, 5}}) {
        SCOPED_TRACE(one.what);
        for (size_t i = 0; i < points.size(); ++i) {
            points[i]->CurrentTeam = one.owners[i];
        }
        for (int pass = 0; pass < 2; ++pass) { // the second changes nothing
            match.Play(3);
            const auto& roles = match.Get<IRoleHelper>();
            EXPECT_GE(roles.Count(Alpha, Defender), one.defenders);
            EXPECT_GE(roles.Count(Alpha, Invader), one.invaders);
            EXPECT_EQ(roles.Count(Alpha, Defender) + roles.Count(Alpha, Invader), 5);
        }
    }
    points[0]->CurrentTeam = Alpha;
    points[0]->DominantTeam = Bravo;
    match.Play(3);
    EXPECT_EQ(match.Get<IRoleHelper>().Count(Alpha, Defender), 5)
        << "whoever is near helps a point that is being taken";
}

TEST(BotRoles, DecideToWhichPointABotGoes) {
    PointsMatch match;
    match.StandStill();
    const auto points = match.Points();
    auto& helper = match.Get<AiDominationHelper>();
    auto& roles = match.Get<IRoleHelper>();
    core::Dictionary<core::EntityId, int> sent;
    for (size_t i = 0; i < 5; ++i) {
        roles.SetRole(match.Id(i), Default);
        EXPECT_FALSE(helper.GetInvaderPriorityPoint(match.Id(i)));
        roles.SetRole(match.Id(i), Invader);
        EXPECT_FALSE(helper.GetDefenderPriorityPoint(match.Id(i)));
        const auto target = helper.GetInvaderPriorityPoint(match.Id(i));
        ASSERT_TRUE(target);
        ++sent.GetOrAdd(target->Id);
    }
    ASSERT_EQ(sent.Count(), 2u) << "three are enough for a point";
    const auto first = helper.GetInvaderPriorityPoint(match.Id(0));
    auto& entities = match.Get<core::EntitiesContext>();
    entities.Get<match::CapturePoint>(first->Id)->CurrentTeam = Bravo;
    EXPECT_EQ(helper.GetInvaderPriorityPoint(match.Id(0))->Id, first->Id);
    entities.Get<match::CapturePoint>(first->Id)->CurrentTeam = Alpha;
    EXPECT_NE(helper.GetInvaderPriorityPoint(match.Id(0))->Id, first->Id);

    roles.SetRole(match.Id(0), Defender);
    EXPECT_EQ(helper.GetDefenderPriorityPoint(match.Id(0))->Id, first->Id);
}

TEST(BotRoles, GiveEachSniperAPerchOfItsOwn) {
    PointsMatch match;
    auto& perches = match.Get<ISniperAiHelper>();
    const core::Vector3 place(-19, 5, -13);
    const auto* first = perches.GetPrioritySniperPoint(match.Id(0), place);
    ASSERT_TRUE(first);
    EXPECT_LT(first->Position().distance(place), 1);
    const auto* second = perches.GetPrioritySniperPoint(match.Id(1), place);
    EXPECT_NE(second, first);
    EXPECT_NE(perches.GetPrioritySniperPoint(match.Id(0), place), first) << "who asks again leaves";
}

TEST(BotsMatch, BothTeamsTakePointsAndScore) {
    PointsMatch match(3);
    match.Play(100);
    const auto& scores = match.Get<match::IDominationScoreController>();
    EXPECT_GT(scores.GetTeamScore(Alpha), 0);
    EXPECT_GT(scores.GetTeamScore(Bravo), 0);
}

} // namespace bots
