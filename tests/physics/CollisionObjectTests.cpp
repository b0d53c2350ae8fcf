/*
 * Checks how collision objects and rigid bodies are built from scene descriptions and how they
 * then behave in a real Bullet world. Each test owns a fresh TestWorld and fills it through Add,
 * or through a PhysSceneInfo whose colliders and bodies point to a transform by id. It then
 * advances time with Run, casts rays with Hit or reads Bullet's native objects. Several tests
 * change the same scene or body step by step, so later expectations depend on the state left by
 * earlier lines.
 */
#include "physics/TestWorld.h"

namespace physics {

TEST(PhysCollisionObject, CollidersIgnoreTheirOwnLayerButBodiesDoNot) {
    TestWorld test;
    // The mask holds one bit per layer: 0x1F covers layers 0 to 4, and 0x17 is the same value
    // without bit 3 (0x1F - 8).
    EXPECT_EQ(test.Add({.layer = 3})->CollisionObject()->FilterMask(), 0x17);
    EXPECT_EQ(test.Add({.layer = 3, .mass = 1})->CollisionObject()->FilterMask(), 0x1F);
    // Layer 5 is the first one outside the five bits.
    EXPECT_THROW(test.Add({.layer = 5}), core::ArgumentOutOfRangeError);
}

TEST(PhysCollisionObject, ShapeOffsetKeepsItsInitialRotation) {
    TestWorld test;
    // Scale comes before rotation: the offset of 1 along z doubles to 2, and 90 degrees around y
    // turn it onto the x axis, giving (2, 0, 0).
    const auto thing =
        test.Add({.rotation = {0, 90, 0}, .scale = {1, 1, 2}, .shape = PhysColliderBoxInfo{{0, 0, 1}, {1, 1, 1}}});
    const auto center = [&] {
        return thing->CollisionObject()->NativeCollisionObject().getWorldTransform().getOrigin();
    };
    EXPECT_TRUE(IsNear(center(), {2, 0, 0}));
    // The new rotation replaces the 90 degrees, yet the offset stays on the x axis and only the
    // position is added to it.
    thing->SetPositionAndRotation({0, 5, 0}, core::Quaternion());
    EXPECT_TRUE(IsNear(center(), {2, 5, 0}));
    EXPECT_EQ(test.Hit({2, 9, 0}, {2, 0, 0}), thing) << "queries must find a moved collider before the next step";
}

TEST(PhysCollisionObject, StretchingACapsuleOnlyLengthensItsStraightPart) {
    TestWorld test;
    const PhysColliderCapsuleInfo capsule{{0, 1, 0}, 0.5f, 2, 1};
    // The straight part is 2 - 2 * 0.5 = 1 long. A y scale of 2 makes it 2, and Bullet's own y
    // scaling stays 1 so that the caps aren't stretched; the offset follows that scaling, not the
    // transform's. In the last case y differs so little from x and z that the scale goes to Bullet
    // unchanged.
    struct {
        core::Vector3 scale;
        float height;
        core::Vector3 localScaling;
        float offset;
    } const cases[] = {
        {{1, 2, 1}, 2, {1, 1, 1}, 1},
        {{3, 2, 3}, 2, {3, 1, 3}, 1},
        {{1, 1.0009f, 1}, 1, {1, 1.0009f, 1}, 1.0009f},
    };
    for (const auto& [scale, height, localScaling, offset] : cases) {
        const auto thing = test.Add({.scale = scale, .shape = capsule});
        const auto& shape = dynamic_cast<PhysCollisionCapsule&>(thing->CollisionObject()->CollisionShape());
        EXPECT_FLOAT_EQ(shape.Height, height);
        // The tolerance must stay far below 0.0009, or the last case could not tell 1.0009 from 1.
        EXPECT_LT(shape.NativeCollisionShape().getLocalScaling().distance(localScaling), 0.00001f);
        EXPECT_EQ(shape.TotalHeight, 2);
        EXPECT_EQ(shape.Radius, 0.5f);
        EXPECT_FLOAT_EQ(shape.Offset.y(), offset);
    }
}

TEST(PhysCollisionObject, CollidersOfOneTransformFormASingleObject) {
    TestWorld test;
    PhysSceneInfo scene;
    scene.Transforms = {{.Name = "dumbbell", .InsideId = {4}}};
    scene.Colliders = {{.TransformId = {4}, .Shape = PhysColliderSphereInfo{{-2, 0, 0}, 0.5f}},
                       {.TransformId = {4}, .Shape = PhysColliderSphereInfo{{2, 0, 0}, 0.5f}}};
    const auto dumbbell = test.AddScene(scene, 9)[0];
    EXPECT_EQ(test.world->NativeWorld().getNumCollisionObjects(), 1);
    EXPECT_EQ(test.Hit({2, 5, 0}, {2, -5, 0}), dumbbell);
    EXPECT_EQ(test.Hit({-2, 5, 0}, {-2, -5, 0}), dumbbell);
    // The spheres end at x = -1.5 and x = 1.5, so a ray through the middle only misses if the gap
    // between them is not filled.
    EXPECT_EQ(test.Hit({0, 5, 0}, {0, -5, 0}), nullptr);
    EXPECT_EQ(dumbbell->GetId(), core::EntityId(9));

    // The scene still holds both colliders, so this adds a second dumbbell, now with a body. The
    // count goes from 1 to 2; separate objects for the body and its colliders would raise it
    // further.
    scene.Rigidbodies = {{.TransformId = {4}, .Mass = 2}};
    EXPECT_EQ(test.AddScene(scene)[0]->Rigidbody()->Mass(), 2);
    EXPECT_EQ(test.world->NativeWorld().getNumCollisionObjects(), 2) << "a body uses all colliders of its transform";
}

TEST(PhysCollisionObject, MeshesCanBeHitAndInvalidOnesThrow) {
    TestWorld test;
    PhysSceneInfo scene;
    scene.Transforms = {{.Name = "floor", .InsideId = {1}, .Scale = {10, 1, 10}}};
    scene.Colliders = {{.TransformId = {1}, .Shape = PhysColliderMeshInfo{}}};
    // The collider refers to a mesh that the scene doesn't contain yet.
    EXPECT_THROW(test.AddScene(scene), core::KeyNotFoundError);
    PhysMeshInfo mesh{.Name = "triangle", .Vertices = {{0, 0, 0}, {0, 0, 1}, {1, 0, 0}}, .Indices = {0, 1, 2}};
    scene.PhysMeshInfos.Add({}, mesh);
    const auto floor = test.AddScene(scene)[0];
    // Scaled by 10, the triangle covers the points with x + z up to 10. So (4, 4) is inside, while
    // (6, 6) is outside but still within the bounding box, which proves that the real triangle is
    // tested.
    EXPECT_EQ(test.Hit({4, 5, 4}, {4, -5, 4}), floor);
    EXPECT_EQ(test.Hit({6, 5, 6}, {6, -5, 6}), nullptr);
    // Two indices don't make a whole triangle, 3 is one past the last of three vertices, and -1
    // lies before the first.
    for (const std::vector<int32_t>& damaged : {std::vector<int32_t>{0, 1}, {0, 1, 3}, {0, 1, -1}}) {
        scene.PhysMeshInfos.At({}).Indices = damaged;
        EXPECT_THROW(test.AddScene(scene), core::ArgumentOutOfRangeError);
    }
    scene.PhysMeshInfos.At({}).Indices = {};
    EXPECT_THROW(test.AddScene(scene), core::ArgumentError);
}

TEST(PhysCollisionObject, FirstOfSeveralMaterialsWithTheSameNameWins) {
    TestWorld test;
    PhysSceneInfo scene;
    scene.Transforms = {{.Name = "ice", .InsideId = {1}}};
    scene.Colliders = {{.TransformId = {1}, .PhysMatName = "Ice"}};
    // The second entry sets nothing but the name, so its defaults would show up below if it
    // replaced the first.
    scene.PhysMatInfos = {{.Name = "Ice", .DynamicFriction = 0.1f, .Bounciness = 0.7f}, {.Name = "Ice"}};
    const auto& ice = test.AddScene(scene)[0]->CollisionObject()->NativeCollisionObject();
    EXPECT_EQ(ice.getFriction(), 0.1f);
    EXPECT_EQ(ice.getRestitution(), 0.7f);
}

TEST(PhysCollisionObject, AddingASecondObjectReplacesTheFirst) {
    TestWorld test;
    PhysSceneInfo scene;
    scene.Transforms = {{.Name = "crate", .InsideId = {1}}};
    scene.Colliders = {{.TransformId = {1}}};
    const auto transforms = test.AddScene(scene);
    const auto first = transforms[0]->CollisionObject();
    // This bypasses AddScene to run on transforms that already have their components. The old
    // object must leave the world as well as be disposed, and the transform takes over the new id.
    test.world->AddPhysComponents(scene, transforms, 3);
    EXPECT_TRUE(first->IsDisposed());
    EXPECT_EQ(transforms[0]->GetId(), core::EntityId(3));
    EXPECT_EQ(test.world->NativeWorld().getNumCollisionObjects(), 1);
}

TEST(PhysRigidbody, FallsAndComesToRest) {
    TestWorld test;
    test.Add({.scale = {20, 1, 20}, .isStatic = true});
    const auto crate = test.Add({.position = {0, 4, 0}, .layer = 1, .mass = 5});
    // The lid has no mass, so nothing but its parent can move it, and it must keep its distance of
    // one unit.
    const auto lid = test.Add({.position = {0, 5, 0}, .parent = crate, .layer = 2, .shape = {}});
    test.Run(180);
    // The floor's top is at 0.5 and half the crate is 0.5, so it rests at 1. The tolerance allows
    // for the small error Bullet leaves in resting contacts.
    EXPECT_TRUE(IsNear(crate->Position(), {0, 1, 0}, 0.05f));
    EXPECT_TRUE(IsNear(lid->Position(), crate->Position() + btVector3(0, 1, 0)));
}

TEST(PhysRigidbody, UseGravityFlagDisablesTheWorldsGravity) {
    TestWorld test;
    PhysSceneInfo scene;
    scene.Transforms = {{.Name = "grenade", .InsideId = {1}}};
    scene.Colliders = {{.TransformId = {1}}};
    // With UseGravity set, the body ignores the world's gravity and floats until SetGravity gives
    // it its own. The kinematic flag of the scene is not taken over.
    scene.Rigidbodies = {{.TransformId = {1}, .UseGravity = true, .IsKinematic = true}};
    const auto grenade = test.AddScene(scene)[0];
    EXPECT_FALSE(grenade->Rigidbody()->IsKinematic());
    test.Run(30);
    EXPECT_TRUE(IsNear(grenade->Position(), {0, 0, 0}));
    grenade->Rigidbody()->SetGravity({0, -10, 0});
    test.Run(30);
    EXPECT_LT(grenade->Position().y(), -1);
}

TEST(PhysRigidbody, NeverRotatesWhenHit) {
    TestWorld test;
    const auto target = test.Add({.layer = 1, .mass = 1});
    // The ram hits 0.4 above the target's centre, which would make a freely rotating body spin.
    // Both fall alike, so this height difference lasts until the impact.
    const auto ram = test.Add({.position = {-2, 0.4f, 0}, .layer = 1, .mass = 5});
    ram->Rigidbody()->SetLinearVelocity({20, 0, 0});
    test.Run(20);
    EXPECT_GT(target->Position().x(), 1);
    EXPECT_TRUE(target->CollisionObject()->NativeCollisionObject().getWorldTransform().getBasis() ==
                btMatrix3x3::getIdentity());
}

TEST(PhysRigidbody, StaysWhereItIsPutIfKinematic) {
    TestWorld test;
    const auto lift = test.Add({.layer = 1, .mass = 1});
    lift->Rigidbody()->SetLinearVelocity({3, 0, 0});
    test.Run(5);
    // A copy is needed, as the position is compared after further steps.
    const core::Vector3 caught = lift->Position();
    lift->Rigidbody()->SetKinematic(true);
    test.Run(5);
    EXPECT_TRUE(IsNear(lift->Position(), caught));
    lift->SetPosition({0, 7, 0});
    test.Run(1); // in this step, the teleport counts as fast movement
    EXPECT_TRUE(IsNear(lift->Position(), {0, 7, 0}));

    // The jump of 7 units in one step gives Bullet a huge velocity for the kinematic body. It must
    // be gone on release, or the lift would shoot upwards instead of falling.
    lift->Rigidbody()->SetKinematic(false);
    EXPECT_TRUE(IsNear(lift->Rigidbody()->LinearVelocity(), {0, 0, 0}));
    test.Run(30);
    EXPECT_LT(lift->Position().y(), 6);
}

TEST(PhysRigidbody, CarriesOtherBodiesIfKinematic) {
    TestWorld test;
    const auto lift = test.Add({.scale = {20, 1, 20}, .layer = 1, .mass = 1});
    lift->Rigidbody()->SetKinematic(true);
    const auto crate = test.Add({.position = {0, 1, 0}, .layer = 1, .mass = 1});
    for (int step = 0; step < 60; ++step) {
        // Moving before each step lets Bullet derive the lift's speed, which friction passes on to
        // the crate. The lift travels 60 * 0.02 = 1.2 in total, and the crate may lag behind a
        // little.
        lift->SetPosition(lift->Position() + btVector3(0.02f, 0, 0));
        test.Run(1);
    }
    EXPECT_GT(crate->Position().x(), 0.8f);
}

TEST(PhysRigidbody, CanBeMadeImmovableOrFrozenAndReleased) {
    TestWorld test;
    const auto thing = test.Add({.layer = 1, .mass = 2});
    const auto body = thing->Rigidbody();
    const auto fallsIn = [&](int steps) {
        const float before = thing->Position().y();
        test.Run(steps);
        return thing->Position().y() < before;
    };
    // Bullet treats a mass of zero as immovable, so restoring the mass must also bring back
    // gravity.
    body->SetMass(0);
    EXPECT_FALSE(fallsIn(10));
    body->SetMass(3);
    EXPECT_TRUE(fallsIn(10));
    body->ForceActivationState(false);
    EXPECT_FALSE(fallsIn(10));
    // A frozen body must still be found by queries.
    EXPECT_EQ(test.Hit(thing->Position() + btVector3(0, 5, 0), thing->Position()), thing);
    body->ForceActivationState(true);
    EXPECT_TRUE(fallsIn(10));
    body->SetGravity({0, 0, 0});
    body->SetLinearVelocity({0, 0, 0});
    test.Run(200); // long enough to fall asleep, if it could
    // Bullet's own velocity setter doesn't wake a sleeping body, and without gravity nothing else
    // would move this one.
    body->SetLinearVelocity({0, -1, 0});
    EXPECT_TRUE(fallsIn(10));

    // Set to a nonzero value first, so that the reset to 0 by SetNewParams becomes visible.
    body->SetAngularDamping(0.5f);
    body->SetNewParams(4, 0.3f, false, true, 0.1f, 0.2f, 0.4f);
    EXPECT_EQ(body->Mass(), 4);
    EXPECT_FLOAT_EQ(body->LinearDamping(), 0.3f);
    EXPECT_EQ(body->AngularDamping(), 0);
    EXPECT_TRUE(body->OverrideGravity());
    EXPECT_EQ(body->Restitution(), 0.4f);
}

} // namespace physics
