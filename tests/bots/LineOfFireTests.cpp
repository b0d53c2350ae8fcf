#include "bots/BotMatch.h"
#include "core/math/QuaternionUtility.h"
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
        put(person, {-6, 0, -33});
        put(match.bot, {0, 0, -33});
        put(match.enemy, {10, 0, -33 + row.enemyAside});
        float maxDistance = 0;
        for (float seconds = 0; seconds < 1.5f; seconds += match.Frame) {
            if (row.isShooting) {
                match.Get<players::IPlayerBus>().Fire(weapons::WeaponAttackSignal{.PlayerId = person});
            }
            match.Play(match.Frame);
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

} // namespace bots
