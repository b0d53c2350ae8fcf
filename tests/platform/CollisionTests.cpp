#include "core/math/QuaternionUtility.h"
#include "platform/host/Host.h"

#include <gtest/gtest.h>

namespace platform {

TEST(Collision, RaycastHitsTheNearestSurfaceThatFacesTheRay) {
    Host host;
    const auto add = [&](const char* name, const core::Vector3& position, const core::Vector3& size,
                         int layer) -> auto& {
        SceneObject& object = host.Tree().Add(name);
        object.SetPosition(position);
        object.SetLocalScale(size);
        object.SetLayer(layer);
        object.Add<Collider>(host.Colliders(), Meshes::Box());
        return object;
    };
    add("Floor", {0, -1, 0}, {100, 2, 100}, 0);
    SceneObject& wall = add("Wall", {0, 2, 10}, {8, 4, 1}, 0);
    SceneObject& player = add("Player", {0, 1, 5}, {1, 2, 1}, 3);
    SceneObject& ramp = add("Ramp", {20, 0, 0}, {4, 2, 4}, 0);
    ramp.SetRotation(core::QuaternionUtility::RotationYawPitchRollDeg({45, 0, 0}));

    struct Case {
        const char* ray;
        core::Vector3 origin;
        core::Vector3 direction;
        float metres;
        uint32_t layers;
        const char* hit;
        float distance;
        core::Vector3 normal;
    };
    const float slope = std::sqrt(0.5f);
    for (const Case& it : {
             Case{"at the nearest object", {0, 1, 0}, {0, 0, 1}, 100, ~0u, "Player", 4.5f, {0, 0, -1}},
             {"past another layer, with a longer direction", {0, 1, 0}, {0, 0, 7}, 100, 1, "Wall", 9.5f, {0, 0, -1}},
             {"at a wall just out of range", {0, 1, 0}, {0, 0, 1}, 9.4f, 1, nullptr, 0, {}},
             {"from inside a box", {0, 2, 10}, {0, 0, 1}, 100, 1, nullptr, 0, {}},
             {"just past an edge", {4.1f, 2, 0}, {0, 0, 1}, 100, 1, nullptr, 0, {}},
             {"onto a rotated box", {20, 9, 0.5f}, {0, -1, 0}, 100, 1, "Ramp", 9 - 2 * slope + 0.5f, {0, slope, slope}},
             {"without a direction", {0, 1, 0}, {0, 0, 0}, 100, ~0u, nullptr, 0, {}},
         }) {
        SCOPED_TRACE(it.ray);
        const auto hit = host.Colliders().Raycast(it.origin, it.direction, it.metres, it.layers);
        ASSERT_EQ(hit.has_value(), it.hit != nullptr);
        if (hit) {
            EXPECT_EQ(hit->object.Name(), it.hit);
            EXPECT_NEAR(hit->distance, it.distance, 1e-4f);
            EXPECT_LT(hit->normal.distance(it.normal), 1e-4f);
            EXPECT_LT(hit->point.distance(it.origin + it.direction.normalized() * it.distance), 1e-3f);
        }
    }

    const auto seen = [&] { return host.Colliders().Raycast({0, 1, 0}, {0, 0, 1}, 100)->object.Name(); };
    player.SetPosition({5, 1, 5});
    EXPECT_EQ(seen(), "Wall") << "the player has just moved out of the way";
    player.SetPosition({0, 1, 5});
    player.SetActive(false);
    EXPECT_EQ(seen(), "Wall");
    player.SetActive(true);
    EXPECT_EQ(seen(), "Player");
    player.Destroy();
    host.Advance(0.01);
    EXPECT_EQ(seen(), "Wall");
    wall.Destroy();
}

} // namespace platform
