#include "core/ids/IdGenerator.h"
#include "match/Game.h"
#include "match/modes/Dominance.h"
#include "physics/IPhysCreator.h"

namespace match {

namespace {

struct Area {
    const char* name; // of the physics template
    game::SpawnPointInfo place;
};

std::vector<Area> AreasOf(const game::GameSceneConfigData& map) {
    std::vector<Area> areas;
    for (const game::CapturePointData& point : map.CapturePoints) {
        areas.push_back({"CapturePoint", point.SpawnPointInfo});
    }
    for (const game::BombSpawnPointData& point : map.BombSpawnPoints) {
        areas.push_back({"Flag", point.SpawnPointInfo});
    }
    return areas;
}

} // namespace

TEST(CaptureAreas, DetectExactlyThePlayersOnTheirPaint) {
    constexpr float Foot = 0.3f;
    constexpr float Jump = 0.8f;
    constexpr float NextFloor = 3;
    for (const game::EScene map : {game::EScene::DeathmatchDay, game::EScene::DeathmatchGF01}) {
        Game game;
        game.SwitchForLocal(EGameMode::Deathmatch, map);
        game.Begin();
        const auto areas = AreasOf(*game.Get<game::IGameSceneConfigDataContext>().GetContextConfigData());
        ASSERT_EQ(areas.size(), 6u);
        for (const Area& area : areas) {
            const core::Vector3 centre = area.place.Position();
            SCOPED_TRACE(core::Format("{0} on {1} at {2}, {3}", area.name, map, centre.x(), centre.z()));
            auto& body = *game.Get<physics::IPhysCreator>()
                              .CreatePhysObject(area.name, game.Get<core::IIdGenerator>().GetEntityId())
                              .front();
            body.SetPositionAndRotation(centre, area.place.Rotation());
            bool isInside = false;
            core::Lifetime contacts;
            WatchArea(body, contacts, physics::CallbackType::Enter, [&](core::EntityId) { isInside = true; });
            WatchArea(body, contacts, physics::CallbackType::Exit, [&](core::EntityId) { isInside = false; });
            const auto detects = [&](const core::Vector3& offset) {
                game.Put(0, centre + offset);
                game.Frame(game.clock.fixedTimeStep); // a single step, because walls push the player away
                return isInside;
            };
            for (const float x : {-1.0f, 0.0f, 1.0f}) {
                for (const float z : {-1.0f, 0.0f, 1.0f}) {
                    const core::Vector3 edge = core::Vector3(x, 0, z) * AreaReach;
                    EXPECT_TRUE(detects(edge)) << x << " " << z;
                    EXPECT_TRUE(detects(edge + core::Vector3(0, Jump, 0))) << x << " " << z;
                    EXPECT_FALSE(detects(edge + core::Vector3(0, NextFloor, 0))) << x << " " << z;
                    if (x != 0 || z != 0) {
                        EXPECT_FALSE(detects(edge + core::Vector3(x, 0, z) * Foot)) << x << " " << z;
                    }
                }
            }
        }
    }
}

} // namespace match
