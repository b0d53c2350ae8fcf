/*
 * Checks that a bot doesn't block a teammate's shots. Both tests line up a person, a bot and an
 * enemy along x at z = -33, play a fraction of the match frame by frame and measure how far the
 * bot is from the line of fire. The first test covers when the bot should step aside and how far;
 * the second has the person strafe and limits how long the bot may hide the enemy.
 */
#include "bots/BotMatch.h"
#include "core/math/QuaternionUtility.h"
#include "players/input/PlayerInput.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/WeaponSignals.h"

namespace bots {

TEST(LineOfFire, BotsStepOutOfTheirTeammatesLineOfFire) {
    struct Row {
        const char* what;
        float enemyAside; // distance in metres from the line through the person and the bot, who are six metres apart
        players::EPlayerTeam personsTeam = players::EPlayerTeam::Bravo;
        bool isShooting = false;
        bool isLeft = false; // whether the bot steps out of the line of fire
    };
    for (const Row& row :
         {Row{"between teammate and enemy", 0, players::EPlayerTeam::Bravo, false, true}, Row{"enemy elsewhere", 12},
          Row{"enemy elsewhere, but the teammate shoots", 12, players::EPlayerTeam::Bravo, true, true},
          Row{"person of the other team", 0, players::EPlayerTeam::Alpha, true}}) {
        BotMatch match;
        const auto put = [&](core::EntityId player, const core::Vector3& feet) {
            match.Get<players::IPlayersSpawner>().PlacePlayerToPosition(
                player, feet, core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, 90));
        };
        const core::EntityId person = match.Join(3, players::EPlayerType::Remote, row.personsTeam, {-6, 0, -33});
        match.Play(0.1f);
        // Everyone is placed again after the first moments of play, so that movement during them
        // doesn't shift the line.
        put(person, {-6, 0, -33});
        put(match.bot, {0, 0, -33});
        put(match.enemy, {10, 0, -33 + row.enemyAside});
        float maxDistance = 0;
        for (float seconds = 0; seconds < 1.5f; seconds += match.Frame) {
            if (row.isShooting) {
                // Fired before every frame to stand for continuous shooting.
                match.Get<players::IPlayerBus>().Fire(weapons::WeaponAttackSignal{.PlayerId = person});
            }
            match.Play(match.Frame);
            // The players start at z = -33, so adding 33 gives the sideways distance: -32.2
            // becomes 0.8. The maximum is kept so that a bot that steps out and returns still
            // counts as having moved.
            maxDistance =
                std::max(maxDistance, std::abs(match.Of<physics::PhysTransform>(match.bot).Position().z() + 33));
        }
        if (row.isLeft) {
            EXPECT_GT(maxDistance, 0.7f) << row.what;
            EXPECT_LT(maxDistance, 1.5f) << row.what << ": but no further";
        } else {
            EXPECT_LT(maxDistance, 0.1f) << row.what;
        }
    }
}

TEST(LineOfFire, BotsDoNotStayInFrontOfTeammatesWhoStepAside) {
    constexpr float BodyRadius = 0.35f;
    // Both directions are tried in a fresh match, as the bot may dodge to the same side as the
    // person.
    for (const float side : {-1.0f, 1.0f}) {
        BotMatch match;
        const core::EntityId person =
            match.Join(3, players::EPlayerType::Remote, players::EPlayerTeam::Bravo, {-6, 0, -33});
        match.Play(0.1f);
        const auto put = [&](core::EntityId player, float x) {
            match.Get<players::IPlayersSpawner>().PlacePlayerToPosition(
                player, {x, 0, -33}, core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, 90));
        };
        put(person, -6);
        put(match.bot, -3.5f);
        put(match.enemy, 14);
        float hidden = 0; // seconds for which the bot hides the enemy
        for (float seconds = 0; seconds < 0.8f; seconds += match.Frame) {
            // The input is repeated each frame so that the person keeps strafing while the bot
            // reacts.
            match.Get<players::IPlayerInputHandler>().ProcessMoveLookInput(person, {side, 0}, {}, match.Frame,
                                                                           match.Frame);
            match.Play(match.Frame);
            const core::Vector3& eyes = match.Of<physics::PhysTransform>(person).Position();
            const core::Vector3 shot = match.Of<physics::PhysTransform>(match.enemy).Position() - eyes;
            const core::Vector3 toBot = match.Of<physics::PhysTransform>(match.bot).Position() - eyes;
            // The length of the cross product is the length of shot times the bot's distance from
            // the line. Multiplying the radius by that length avoids a division: for a shot of 20
            // metres the limit is 0.35 * 20 = 7.
            hidden += shot.cross(toBot).length() < BodyRadius * shot.length() ? match.Frame : 0;
        }
        // This limit is in seconds, out of the 0.8 played, and is unrelated to the equal number
        // for the body radius.
        EXPECT_LT(hidden, 0.35f) << "to the " << (side > 0 ? "right" : "left");
    }
}

} // namespace bots
