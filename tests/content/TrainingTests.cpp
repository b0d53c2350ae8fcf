#include "MapWalk.h"
#include "battle/tutorial/Steps.h"
#include "content/maps/Training.h"

#include <gtest/gtest.h>

namespace content {

namespace {

using core::Vector3;
using game::EPlayerTeam;

const Map& TrainingMap() {
    return *std::ranges::find(Maps(), Training::Name, &Map::Name);
}

/// The tutorial's map. A test decides how many of its gates are open, starting with the first.
class TrainingGround : public testing::Test {
protected:
    static MapWalk WalkWith(size_t openGates) {
        Map map = TrainingMap();
        const auto& gates = map.Points.TutorialPointData.BlockingBarrierPoints;
        for (size_t i = openGates; i < gates.size(); ++i) {
            const Vector3 size = core::Vector3(btMatrix3x3(gates[i].Rotation()) * gates[i].LocalScale()).absolute();
            map.Pieces.push_back({"Gate", Surface::Wall, gates[i].Position(), size});
        }
        return {map, map.Points.TeamSpawnPoints.At(EPlayerTeam::Bravo).front().Position()};
    }

    const game::GameSceneConfigData& record = TrainingMap().Points;
    const std::vector<game::SpawnPointInfo>& enemies = record.TeamSpawnPoints.At(EPlayerTeam::Alpha);
};

} // namespace

TEST_F(TrainingGround, OpensUpGateByGate) {
    const std::vector<std::pair<Vector3, size_t>> tasks{{record.ItemLootPointDatas.at(0).Position, 0},
                                                        {enemies.at(0).Position(), 1},
                                                        {record.ItemLootPointDatas.at(1).Position, 1},
                                                        {enemies.at(1).Position(), 2},
                                                        {{-27, Training::Quay, -9.8f}, 3},
                                                        {enemies.at(2).Position(), 3},
                                                        {{-27, Training::Quay, -34.6f}, 4}};
    ASSERT_EQ(record.TutorialPointData.BlockingBarrierPoints.size(), 4u);
    for (size_t openGates = 0; openGates <= 4; ++openGates) {
        const MapWalk walk = WalkWith(openGates);
        for (const auto& [place, gates] : tasks) {
            EXPECT_EQ(walk.Reaches(place), gates <= openGates)
                << openGates << " gates, " << place.x() << " " << place.y() << " " << place.z();
        }
    }
}

TEST_F(TrainingGround, HasNoEdgesToFallOff) {
    for (const Vector3& edge : WalkWith(4).OpenEdges()) {
        ADD_FAILURE() << edge.x() << " " << edge.y() << " " << edge.z();
    }
}

/// An enemy who is visible too early would shoot at players who stand still, or be shot before the task begins.
TEST_F(TrainingGround, HidesEnemiesUntilTheirGateIsOpen) {
    for (size_t gate = 0; gate < enemies.size(); ++gate) {
        const MapWalk walk = WalkWith(gate);
        for (size_t enemy = gate; enemy < enemies.size(); ++enemy) {
            for (const Vector3& place : walk.Places()) {
                const Vector3 eyes = place + Vector3(0, 1.7f, 0);
                const Vector3 head = enemies[enemy].Position() + Vector3(0, 1.9f, 0);
                ASSERT_TRUE(walk.world.Hit(eyes, head))
                    << "enemy " << enemy << " from " << place.x() << " " << place.y() << " " << place.z();
            }
        }
    }
}

/// Players who reach the quay must pass the place where a task ends, and players on the ship must be inside the area
/// where the last task ends.
TEST_F(TrainingGround, LeadsPlayersThroughTheTaskAreas) {
    using namespace battle::TutorialPlaces;
    for (const Vector3& place : WalkWith(3).Places()) {
        if (std::abs(place.z() - KeepGoing.z()) < 0.4f && place.y() > 4) {
            EXPECT_LT(place.distance(KeepGoing), KeepGoingRadius - 0.1f) << place.x();
        }
    }
    constexpr float QuayEdge = -31.4f; // beyond it is the gangway to the ship
    int aboard = 0;
    for (const Vector3& place : WalkWith(4).Places()) {
        if (place.z() < QuayEdge) {
            const Vector3 offset = (place - Finish).absolute() - FinishSize / 2;
            EXPECT_LE(std::max(offset.x(), offset.z()), 0) << place.x() << " " << place.z();
            ++aboard;
        }
    }
    EXPECT_GT(aboard, 20);
}

} // namespace content
