#include "core/LogCapture.h"
#include "physics/TestWorld.h"

#include <gmock/gmock.h>

namespace physics {

/// A trigger and a wall, whose front faces are 3 and 5 metres from the origin.
class Queries : public testing::Test {
protected:
    IPhysAPI& Api() { return test.world->PhysAPI(); }
    bool Ray(float distance, int mask = -1, bool queryTriggers = false) {
        return Api().Raycast({0, 0, 0}, {0, 0, 1}, hit, distance, mask, queryTriggers);
    }

    TestWorld test;
    std::shared_ptr<PhysTransform> gate = test.Add({.position = {0, 0, 3.5f}, .layer = 1, .isTrigger = true});
    std::shared_ptr<PhysTransform> wall = test.Add({.position = {0, 0, 5.5f}, .layer = 3});
    RaycastHitResult hit;
};

TEST_F(Queries, RaysPassThroughTriggersByDefault) {
    EXPECT_TRUE(Ray(10, -1, true));
    EXPECT_EQ(hit.collider, gate);
    EXPECT_NEAR(hit.distance, 3, 1e-3);
    EXPECT_TRUE(IsNear(hit.normal, {0, 0, -1}, 1e-3f));

    EXPECT_TRUE(Ray(10));
    EXPECT_EQ(hit.collider, wall);
    EXPECT_TRUE(IsNear(hit.point, {0, 0, 5}, 1e-3f));
    EXPECT_LT(hit.distance, 2) << "the distance is measured from just behind the trigger's front face";

    EXPECT_FALSE(Ray(3.05f)) << "the ray ends inside the trigger";
    EXPECT_EQ(hit.collider, nullptr);
    EXPECT_TRUE(Api().Linecast({0, 0, 9}, {0, 0, 0}, hit, -1));
    EXPECT_EQ(hit.collider, wall);
}

TEST_F(Queries, RaysPassThroughLayerTwoAndIgnoredObjects) {
    test.Add({.position = {0, 0, 1.5f}, .layer = 2});
    EXPECT_TRUE(Ray(10));
    EXPECT_EQ(hit.collider, wall);
    EXPECT_FALSE(Ray(10, 1 << 2));
    EXPECT_TRUE(Ray(10, 1 << 3));
    EXPECT_FALSE(Ray(10, 1 << 4));
    const btCollisionObject* const ignored[] = {&wall->CollisionObject()->NativeCollisionObject()};
    EXPECT_FALSE(Api().Raycast({0, 0, 0}, {0, 0, 1}, hit, 10, -1, false, ignored));
}

TEST_F(Queries, MasksWiderThan16BitsLogAnError) {
    LogCapture log;
    EXPECT_FALSE(Ray(10, 0x10000));
    EXPECT_EQ(log.Take(),
              std::vector<std::string>{"[Error] Layer mask 65536 cannot be converted to bullet short mask !"});
}

TEST_F(Queries, RaysOfZeroOrInfiniteLengthHitNothing) {
    EXPECT_FALSE(Ray(0));
    EXPECT_FALSE(Api().Raycast({0, 0, 5.5f}, {0, 0, 0}, hit, 10));
    EXPECT_FALSE(Ray(std::numeric_limits<float>::infinity()));
    // When a ray skips a trigger, it continues a small step beyond the hit point. This far from the origin, rounding
    // swallows that step, but the search must still end.
    test.Add({.position = {4e6f, 0, 0}, .scale = {50, 50, 50}, .isTrigger = true});
    EXPECT_FALSE(Api().Raycast({4e6f, 0, 0}, {0, 0.001f, 1}, hit, 20));
    EXPECT_FALSE(Api().Raycast({4e6f, 0, 0}, {1, 0, 0}, hit, 20));
}

TEST_F(Queries, ShapeCastsHitTriggers) {
    EXPECT_TRUE(Api().SphereCast({0, 0, 0}, 0.5f, {0, 0, 1}, hit, 10, -1));
    EXPECT_EQ(hit.collider, gate);
    EXPECT_NEAR(hit.distance, 3, 0.05);
    EXPECT_TRUE(Api().SphereCast({0.9f, 0, 0}, 0.5f, {0, 0, 1}, hit, 10, 1 << 3));
    EXPECT_EQ(hit.collider, wall);
    EXPECT_FALSE(Api().SphereCast({1.2f, 0, 0}, 0.5f, {0, 0, 1}, hit, 10, -1));
    EXPECT_EQ(hit.collider, nullptr);
    // Both capsules have their centre at height 2. Only the longer one reaches down to the gate's upper edge at 0.5.
    EXPECT_TRUE(Api().CapsuleCast({0, 0.8f, 0}, {0, 3.2f, 0}, 0.5f, {0, 0, 1}, hit, 10, -1));
    EXPECT_FALSE(Api().CapsuleCast({0, 1.2f, 0}, {0, 2.8f, 0}, 0.5f, {0, 0, 1}, hit, 10, -1));
    // The box keeps its width, and turns to face the direction of movement.
    EXPECT_TRUE(Api().BoxCast({0.9f, 0, 0}, {1, 0.2f, 0.2f}, {0, 0, 1}, hit, 10, -1));
    EXPECT_EQ(hit.collider, gate);
    EXPECT_FALSE(Api().BoxCast({1.2f, 0, 0}, {1, 0.2f, 0.2f}, {0, 0, 1}, hit, 10, -1));
    EXPECT_TRUE(Api().BoxCast({-5, 0, 2}, {2.4f, 0.2f, 0.2f}, {1, 0, 0}, hit, 10, -1));
}

TEST_F(Queries, BoxOverlapsCountRigidBodiesWithoutReturningThem) {
    test.Add({.position = {0, 0, 4.5f}, .layer = 4, .mass = 1});
    test.Add({.position = {0, 9, 0}});
    std::vector<std::shared_ptr<PhysTransform>> found;
    EXPECT_EQ(Api().OverlapBoxNonAlloc({0, 0, 4.5f}, {1, 1, 1}, {}, -1, found), 3);
    EXPECT_THAT(found, testing::UnorderedElementsAre(gate, wall));
    EXPECT_EQ(Api().OverlapBoxNonAlloc({0, 0, 4.5f}, {1, 1, 1}, {}, 0b11, found), 1);
}

TEST_F(Queries, NothingIsHitInADisposedWorld) {
    Ray(10);
    test.world->Dispose();
    EXPECT_FALSE(Ray(10));
    EXPECT_EQ(hit.collider, nullptr);
    EXPECT_EQ(hit.distance, 0);
    EXPECT_FALSE(Api().SphereCast({0, 0, 0}, 1, {0, 0, 1}, hit, 10, -1));
}

} // namespace physics
