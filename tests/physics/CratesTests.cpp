#include "core/math/LayerMaskApi.h"
#include "core/random/RandomProvider.h"
#include "physics/IPhysCreator.h"
#include "physics/PhysEngine.h"
#include "physics/PhysRigidbodyObject.h"
#include "physics/PhysTransform.h"
#include "physics/PhysicsMatch.h"
#include "physics/StateHash.h"
#include "physics/scene/PhysSceneHelper.h"

#include <gtest/gtest.h>

namespace physics {

/// Drops a hundred crates onto the Arena map, and returns a hash of the final state of the world.
static uint64_t DropCrates(int32_t seed) {
    PhysicsMatch match;
    match.container.Get<PhysSceneHelper>().SpawnScene("Arena");

    core::RandomProvider random;
    random.SetSeed(seed);
    PhysSceneInfo scene;
    scene.PhysMatInfos = {{.Name = "Wood", .DynamicFriction = 0.5f, .Bounciness = 0.1f}};
    for (int i = 1; i <= 100; ++i) {
        const PhysTransformID id{i};
        const float x = random.Next(-23.0f, 23.0f);
        const float y = random.Next(9.0f, 15.0f);
        const float z = random.Next(-35.0f, 35.0f);
        scene.Transforms.push_back({.Name = "Crate",
                                    .InsideId = id,
                                    .Position = {x, y, z},
                                    .Layer = core::LayerMaskApi::NameToLayer("Obstacle")});
        scene.Colliders.push_back(
            {.TransformId = id, .PhysMatName = "Wood", .Shape = PhysColliderBoxInfo{{}, {0.8f, 0.8f, 0.8f}}});
        scene.Rigidbodies.push_back({.TransformId = id, .Mass = 10});
    }
    const auto crates = match.container.Get<IPhysCreator>().CreateScene(scene, 1);
    match.Play(6);
    for (const auto& crate : crates) {
        EXPECT_LT(crate->Rigidbody()->LinearVelocity().length(), 0.05f);
        EXPECT_GT(crate->Position().y(), -4);
    }
    return StateHash(match.container.Get<PhysEngine>().World());
}

TEST(Crates, ComeToRestIdenticallyForTheSameSeed) {
    const uint64_t lie = DropCrates(7);
    EXPECT_EQ(lie, DropCrates(7));
    EXPECT_NE(lie, DropCrates(8));
}

} // namespace physics
