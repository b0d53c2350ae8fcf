/*
 * Checks how a bot on its way to a position treats a person of its own team who stands in its
 * path, boxes it in or comes towards it. Each test places the two, starts a MoveToPosition tree
 * with Follow, lets time pass with Play and then judges distances or speed. Offsets are relative
 * to Middle, while the trees name world coordinates.
 */
#include "bots/BotMatch.h"
#include "core/math/QuaternionUtility.h"
#include "players/input/PlayerInput.h"

#include <cmath>

namespace bots {

namespace {

const core::Vector3 Middle(0, 0, -33); // of free space

/// A bot and a person of its team, who look along the x axis.
struct SpaceMatch : BotMatch {
    SpaceMatch() {
        person = Join(3, players::EPlayerType::Remote, players::EPlayerTeam::Bravo, Middle);
        Play(0.1f);
        Put(enemy, -20); // behind the person, because bots leave the line of fire
    }
    void Put(core::EntityId player, float x) {
        Get<players::IPlayersSpawner>().PlacePlayerToPosition(player, Middle + core::Vector3(x, 0, 0),
                                                              core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, 90));
    }
    core::Vector3 Offset(core::EntityId player) { return Of<physics::PhysTransform>(player).Position() - Middle; }

    core::EntityId person;
};

} // namespace

TEST(PersonalSpace, BotsWalkRoundPeopleWithoutPushingThem) {
    SpaceMatch match;
    match.Put(match.person, 0);
    match.Put(match.bot, -5);
    // Middle has x = 0, so world x = 5 is also offset 5, and the person at offset 0 is right on
    // the straight path from -5.
    match.Follow(R"({"MoveToPosition": {"TargetPosition": {"x": 5, "z": -33}}})");
    match.Play(4);
    EXPECT_GT(match.Offset(match.bot).x(), 3);
    EXPECT_LT(match.Offset(match.person).length(), 0.15f);
}

TEST(PersonalSpace, BotsPushTheirWayOutOfACornerAfterAWhile) {
    SpaceMatch match;
    const core::Vector3 corner(-23.45f, 0, -35.45f);
    auto& spawner = match.Get<players::IPlayersSpawner>();
    spawner.PlacePlayerToPosition(match.bot, corner, core::Quaternion::getIdentity());
    // The destination is 5.45 metres from the corner along both x and z, so a person at 0.8 along
    // both blocks the direct way out.
    spawner.PlacePlayerToPosition(match.person, corner + core::Vector3(0.8f, 0, 0.8f), core::Quaternion::getIdentity());
    match.Follow(R"({"MoveToPosition": {"TargetPosition": {"x": -18, "z": -30}}})");
    const auto distance = [&] { return match.Of<physics::PhysTransform>(match.bot).Position().distance(corner); };
    match.Play(1.4f);
    EXPECT_LT(distance(), 0.1f);
    match.Play(2);
    EXPECT_GT(distance(), 0.8f);
}

TEST(PersonalSpace, BotsMakeWayForPeopleWhoComeTowardsThem) {
    SpaceMatch match;
    match.Put(match.person, -5);
    match.Put(match.bot, 5);
    match.Follow(R"({"MoveToPosition": {"TargetPosition": {"x": -8, "z": -33}}})");
    auto& input = match.Get<players::IPlayerInputHandler>();
    float slowest = 10; // metres per second
    for (float seconds = 0; seconds < 1.5f; seconds += match.Frame) {
        // Input is given anew for each frame. The person faces +x after Put, so forward input
        // shows as positive x velocity.
        input.ProcessMoveLookInput(match.person, {0, 1}, {}, match.Frame, match.Frame);
        match.Play(match.Frame);
        // The first 0.4 seconds are left out, so that getting up to speed does not count as being
        // slowed down.
        if (seconds > 0.4f) {
            slowest = std::min(slowest, match.Of<players::PlayerRigidbody>(match.person).Velocity.x());
        }
    }
    EXPECT_GT(slowest, 5);
}

} // namespace bots
