#include "core/math/QuaternionUtility.h"
#include "physics/BodyLimb.h"
#include "physics/TestWorld.h"

namespace physics {

TEST(PhysTransform, IdsCountUpFromTheLowestNumber) {
    TestWorld test;
    EXPECT_EQ(test.Add({})->OutsideID, PhysTransformID{-2147483647});
    const auto second = test.Add({.name = "crate"});
    EXPECT_EQ(second->ToText(), "PhysTransformID (-2147483646) (crate)");
    EXPECT_FALSE(second->OutsideID.IsEmpty());
}

TEST(PhysTransform, ChildrenKeepTheirPoseWhenAttachedAndFollowTheirParent) {
    TestWorld test;
    const auto parent = test.Add({.position = {1, 0, 0}, .rotation = {0, 90, 0}});
    const auto child = test.Add({.position = {2, 0, 0}, .parent = parent});
    EXPECT_TRUE(IsNear(child->LocalPosition(), {0, 0, 1}));
    test.world->Update();
    EXPECT_TRUE(IsNear(child->Position(), {2, 0, 0}));

    parent->SetRotationEuler({0, 180, 0});
    test.world->Update();
    EXPECT_TRUE(IsNear(child->Position(), {1, 0, -1}));
    EXPECT_TRUE(IsNear(child->RotationEuler(), {0, 90, 0}, 0.01f));
    EXPECT_EQ(test.Hit({1, 5, -1}, {1, -5, -1}), child);

    child->SetPosition({9, 9, 9});
    child->SetScale({3, 3, 3});
    test.world->Update();
    EXPECT_TRUE(IsNear(child->Position(), {1, 0, -1})) << "the update restores the pose relative to the parent";
    EXPECT_TRUE(IsNear(child->Scale(), {1, 1, 1}));

    child->ExternalSync = true;
    child->SetPosition({9, 9, 9});
    test.world->Update();
    EXPECT_TRUE(IsNear(child->Position(), {9, 9, 9})) << "the update must ignore transforms with ExternalSync";
    EXPECT_THROW(parent->SetParent(child), core::ArgumentError);
}

TEST(PhysTransform, ChildrenOfAFlatParentKeepTheirPosition) {
    TestWorld test;
    const auto sheet = test.Add({.position = {1, 2, 0}, .scale = {3, 0, 3}, .shape = {}});
    const auto child = test.Add({.position = {4, 2, 1}, .parent = sheet});
    test.world->Update();
    EXPECT_TRUE(IsNear(child->Position(), {4, 2, 1}));
}

TEST(PhysTransform, ScaleTakesEffectWithTheNextMove) {
    TestWorld test;
    const auto thing = test.Add({.scale = {2, 2, 2}});
    EXPECT_TRUE(IsNear(thing->Trs().Row(0), {2, 0, 0}));
    thing->SetScale({3, 3, 3});
    EXPECT_TRUE(IsNear(thing->Trs().Row(0), {2, 0, 0}));
    thing->SetPosition({0, 1, 0});
    EXPECT_TRUE(IsNear(thing->Trs().Row(0), {3, 0, 0}));
    thing->SetWorldTrs(core::MatrixUtility::Transformation(
        {1, 4, 1}, core::QuaternionUtility::RotationYawPitchRollDeg({0, 30, 0}), {5, 0, 0}));
    EXPECT_TRUE(IsNear(thing->RotationEuler(), {0, 30, 0}, 0.01f));
    EXPECT_TRUE(IsNear(thing->Scale(), {1, 4, 1}));
}

TEST(PhysTransform, MissingTagsAreInheritedAndTheTagBloodBecomesPlayer) {
    TestWorld test;
    PhysSceneInfo scene;
    scene.Transforms = {{.Name = "body", .InsideId = {1}, .Tag = "Blood"},
                        {.Name = "head", .InsideId = {2}, .ParentInsideId = {1}},
                        {.Name = "stray", .InsideId = {3}, .ParentInsideId = {7}}};
    const auto transforms = test.AddScene(scene);
    EXPECT_EQ(transforms[0]->Tag, "Player");
    EXPECT_EQ(transforms[1]->Tag, "Player");
    EXPECT_EQ(transforms[1]->Parent(), transforms[0]);
    EXPECT_EQ(transforms[2]->Tag, "");
    EXPECT_EQ(transforms[2]->Parent(), nullptr);
}

TEST(PhysTransform, ComponentsAreInheritedFromTheNearestAncestor) {
    TestWorld test;
    const auto body = test.Add({.limb = 1});
    const auto hand = test.Add({.parent = body});
    ASSERT_TRUE(hand->GetComponent<BodyLimbBehaviourPlain>());
    EXPECT_EQ(hand->GetComponent<BodyLimbBehaviourPlain>()->Limb, EBodyLimb::Body);
    hand->AddComponent(BodyLimbBehaviourPlain{EBodyLimb::Head});
    EXPECT_EQ(hand->GetComponent<BodyLimbBehaviourPlain>()->Limb, EBodyLimb::Head);
    EXPECT_EQ(hand->GetComponent<int>(), nullptr);
}

TEST(PhysTransform, SetActiveAffectsAllDescendants) {
    TestWorld test;
    const auto root = test.Add({.name = "root"});
    const auto empty = test.Add({.parent = root, .name = "empty", .shape = {}});
    const auto leaf = test.Add({.position = {5, 0, 0}, .parent = empty, .name = "leaf"});
    std::string events;
    core::Lifetime lifetime;
    for (const auto& transform : {root, empty, leaf}) {
        transform->OnActivationChanged.Subscribe(lifetime, [&](PhysTransform& changed, bool isActive) {
            events += changed.Name + (isActive ? "+ " : "- ");
        });
    }
    root->SetActive(false);
    EXPECT_EQ(test.Hit({5, 5, 0}, {5, -5, 0}), nullptr);
    root->SetActive(true);
    EXPECT_EQ(test.Hit({5, 5, 0}, {5, -5, 0}), leaf);
    EXPECT_EQ(events, "leaf- empty- root- leaf+ empty+ root+ ");
}

TEST(PhysTransform, DisposeAffectsDescendantsButNotTheParent) {
    TestWorld test;
    const auto root = test.Add({.name = "root"});
    const auto branch = test.Add({.parent = root, .name = "branch", .mass = 1, .id = 7});
    const auto leaf = test.Add({.parent = branch, .name = "leaf"});
    int farewells = 0;
    core::Lifetime lifetime;
    leaf->OnDisposed.Subscribe(lifetime, [&] { ++farewells; });
    const auto body = branch->Rigidbody();

    branch->Dispose();
    branch->Dispose();
    EXPECT_EQ(farewells, 1);
    EXPECT_TRUE(leaf->IsDisposed());
    EXPECT_TRUE(root->Children().empty());
    EXPECT_EQ(test.world->Transforms().size(), 1u);
    EXPECT_EQ(test.world->NativeWorld().getNumCollisionObjects(), 1);
    EXPECT_EQ(branch->GetId(), core::EntityId::Null);

    // Code that still holds the body can't do any harm with it.
    body->SetMass(2);
    body->SetEnabled(true);
    body->SetLinearVelocity({1, 0, 0});
    EXPECT_FALSE(body->IsInWorld());
    test.Run(2);
}

TEST(PhysTransform, IsDisposedWithItsWorldButStaysSafeToUse) {
    TestWorld test;
    const auto crate = test.Add({.mass = 1});
    const auto body = crate->Rigidbody();
    test.world.reset();
    EXPECT_TRUE(crate->IsDisposed());
    EXPECT_TRUE(body->IsDisposed());
    crate->SetPosition({1, 1, 1});
    EXPECT_EQ(body->Mass(), 1);
}

} // namespace physics
