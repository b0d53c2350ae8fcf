/*
 * Plays two minutes of a match with bots in place of the scripted players, and tracks how long
 * each bot stays put and which squares of the arena they reach.
 */
#include "bots/BotsInstaller.h"
#include "match/MatchHost.h"
#include "match/standins/ScriptedPlayers.h"

#include <set>

namespace bots {

TEST(Patrol, TenBotsWalkAllOverTheArenaByTheirTree) {
    match::MatchHost host({}, 1, [](core::Container& container) {
        container.Unbind<match::ScriptedPlayers>();
        core::RawInstaller::Install<RawBotsDataInstaller>(container);
        core::RawInstaller::Install<RawBotsInstaller>(container);
    });
    struct Stay {
        core::Vector3 place;
        float seconds = 0;
    };
    std::vector<Stay> stays(10);
    float longestStay = 0;
    std::set<std::pair<long, long>> squares;
    host.Play(120, [&] {
        for (size_t i = 0; i < stays.size(); ++i) {
            const core::Vector3& position = host.Of<physics::PhysTransform>(i).Position();
            // Death restarts the count too, so a dead bot does not pass for one that is stuck.
            if (position.distance(stays[i].place) > 1 || IsDead(host.Of<players::Character>(i))) {
                stays[i] = {position};
            }
            stays[i].seconds += 1.0f / 60;
            longestStay = std::max(longestStay, stays[i].seconds);
            // Squares are ten metres wide and centred on multiples of ten: x = 14 gives 1, x = 16
            // gives 2.
            squares.insert({std::lround(position.x() / 10), std::lround(position.z() / 10)});
        }
    });
    EXPECT_LT(longestStay, 2);
    EXPECT_GT(squares.size(), 35u); // of 45, some of them solid
}

} // namespace bots
