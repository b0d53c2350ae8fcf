#include "physics/PhysCreator.h"
#include "physics/TestWorld.h"
#include "physics/scene/BinaryWriterEngineExt.h"
#include "physics/scene/SceneText.h"

namespace physics {

namespace {

struct Workshop : TestWorld {
    Workshop() {
        PhysSceneInfo player;
        player.Transforms = {{.Name = "body", .InsideId = {1}},
                             {.Name = "head", .InsideId = {2}, .Position = {0, 2, 0}, .ParentInsideId = {1}}};
        player.Colliders = {{.TransformId = {1}, .Shape = PhysColliderBoxInfo{{}, {1, 1, 1}}},
                            {.TransformId = {2}, .Shape = PhysColliderBoxInfo{{}, {1, 1, 1}}}};
        settings._serializedTemplates = {{"Arm_Character_Fox", BinaryWriterEngineExt::ToBytes(player)}};
        settings.Initialize();
    }

    core::EntitiesContext context;
    TransformDatabase transforms{context};
    PhysSpawner spawner{*world, settings};
    PhysCreator creator{spawner, *world, transforms};
};

} // namespace

TEST(PhysCreator, CreatesAndDestroysObjectsFromTemplates) {
    Workshop shop;
    std::string events;
    core::Lifetime lifetime;
    shop.creator.OnPhysObjectSpawned.Subscribe(
        lifetime, [&](const std::string& name, const PhysTransforms& made) { events += name + made[0]->Name; });
    shop.creator.OnPhysObjectDisposed.Subscribe(lifetime, [&](PhysTransform& root) { events += " -" + root.Name; });

    const auto made = shop.creator.CreatePhysObject("Arms.FoxSkin(Clone)", 5);
    EXPECT_EQ(shop.transforms.TryGet(5), made[0].get());
    EXPECT_EQ(made[1]->GetId(), core::EntityId(5));
    EXPECT_THROW(shop.creator.CreatePhysObject("Arm_Character_Fox", 5), core::DuplicateKeyError);
    shop.creator.SetActive(5, false);
    EXPECT_EQ(shop.Hit({0, 9, 0}, {0, -9, 0}), nullptr);

    shop.creator.Destroy(5);
    shop.creator.Destroy(5);
    shop.creator.SetActive(5, true);
    EXPECT_EQ(events, "Arms.FoxSkin(Clone)body -body");
    EXPECT_TRUE(made[1]->IsDisposed());
    EXPECT_TRUE(shop.world->Transforms().empty());
}

TEST(PhysCreator, UsesTheDefaultTemplateForUnknownNames) {
    Workshop shop;
    EXPECT_THROW(shop.creator.CreatePhysObject("Ghost", 5), core::KeyNotFoundError);
    shop.settings._defaultPhysObject = shop.settings._serializedTemplates[0];
    EXPECT_EQ(shop.creator.CreatePhysObject("Ghost", 5).size(), 2u);
}

TEST(PhysCreator, AttachesEntitiesToExistingMapObjects) {
    Workshop shop;
    const auto door = shop.Add({.name = "door"});
    shop.creator.AttachToExistingTransform(8, "door");
    shop.creator.AttachToExistingTransform(9, "no such door");
    EXPECT_EQ(shop.transforms.TryGet(8), door.get());
    EXPECT_EQ(door->GetId(), core::EntityId(8));
    EXPECT_FALSE(shop.transforms.Has(9));
}

TEST(PhysCreator, LeavesNothingBehindIfASceneIsInvalid) {
    Workshop shop;
    PhysSceneInfo scene;
    scene.Transforms = {{.Name = "crate", .InsideId = {1}}, {.Name = "broken", .InsideId = {2}}};
    scene.Colliders = {{.TransformId = {1}}, {.TransformId = {2}, .Shape = PhysColliderMeshInfo{}}};
    EXPECT_THROW(shop.creator.CreateScene(scene, {}), core::KeyNotFoundError);
    EXPECT_TRUE(shop.world->Transforms().empty());
    EXPECT_EQ(shop.world->NativeWorld().getNumCollisionObjects(), 0);
}

TEST(PhysSpawner, AddsScenesWithoutTheirColliders) {
    Workshop shop;
    PhysSceneInfo scene;
    scene.Transforms = {{.Name = "crate", .InsideId = {1}, .Position = {1, 2, 3}}};
    scene.Colliders = {{.TransformId = {1}}};
    const auto made = shop.spawner.SpawnScene(SceneText::Write(scene));
    ASSERT_EQ(made.size(), 1u);
    EXPECT_EQ(shop.world->FindTransformByName("crate"), made[0]);
    EXPECT_EQ(made[0]->CollisionObject(), nullptr);
}

} // namespace physics
