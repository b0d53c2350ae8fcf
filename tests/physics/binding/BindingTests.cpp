#include "core/mediation/EngineEvents.h"
#include "core/time/TimestampProvider.h"
#include "physics/PhysCreator.h"
#include "physics/PhysDebugInfo.h"
#include "physics/TestWorld.h"
#include "physics/UpdateProvider.h"
#include "physics/binding/DebugDrawEngine.h"
#include "physics/binding/EngineUpdateProvider.h"
#include "physics/binding/PhysCollisionObjectDrawer.h"
#include "physics/binding/PhysViewPool.h"
#include "platform/host/Host.h"

#include <gmock/gmock.h>

namespace physics {

namespace {

/// A physics world, and the scene objects ("views") that display it.
class ViewsTest : public testing::Test {
protected:
    std::shared_ptr<PhysTransform> AddTransform(const core::Vector3& position = {}) {
        PhysSceneInfo scene;
        scene.Transforms = {{.Name = "crate", .InsideId = {1}, .Position = position}};
        scene.Colliders = {{.TransformId = {1}, .Shape = PhysColliderBoxInfo{{}, {1, 1, 1}}}};
        const auto transforms = engine.World().AddScene(scene);
        engine.World().AddPhysComponents(scene, transforms, {});
        return transforms[0];
    }
    platform::SceneObject& AddView(const core::Vector3& position = {}) {
        platform::SceneObject& view = tree.Add("view");
        view.SetPosition(position);
        return view;
    }

    core::HostClock clock;
    core::TimestampProvider timeStamps{clock};
    UpdateProvider driver{clock};
    RawPhysSettings settings = TestWorld::Settings();
    platform::DebugLines lines;
    DebugDrawEngine draw{lines};
    PhysEngine engine{settings, driver, timeStamps, &draw, nullptr};
    platform::SceneTree tree;
    PhysViewSync::Settings smoothing;
    PhysViewSync sync{engine, smoothing, clock, &draw};
};

} // namespace

TEST_F(ViewsTest, FollowTheirTransformSmoothlyUnlessItIsFarAwayOrTeleported) {
    const struct {
        float offset;
        bool isTeleported;
        float left;
    } cases[] = {{0.8f, false, 0.4f}, {1, false, 0.5f}, {1.2f, false, 0}, {0.8f, true, 0}};
    for (const auto& test : cases) {
        const auto transform = AddTransform({5, 0, 0});
        platform::SceneObject& view = AddView({5 + test.offset, 0, 0});
        sync.Add(transform, view, false);
        transform->Teleported = test.isTeleported;
        sync.Update(1.0f / 60);
        EXPECT_NEAR(view.Position().x(), 5 + test.left, 1e-5) << test.offset;
        EXPECT_FALSE(transform->Teleported);
    }
}

TEST_F(ViewsTest, FollowReceivedPosesHoweverFarBehindTheirTransformIs) {
    const auto transform = AddTransform({0, 10, 0});
    platform::SceneObject& view = AddView({0, 10, 0});
    sync.Add(transform, view, false);
    sync.AddSample(*transform, {1, {0, 8, 0}}); // falls fast, and has already landed where it is simulated
    sync.Update(1.0f / 60);
    EXPECT_EQ(view.Position().y(), 8);
    transform->Teleport({5, 0, 0}, core::Quaternion::getIdentity());
    sync.Update(1.0f / 60);
    EXPECT_EQ(view.Position().x(), 5);
}

TEST_F(ViewsTest, AreSpawnedAndDespawnedWithTheirPhysicsObject) {
    struct Pool final : core::IPool {
        explicit Pool(platform::Host& host) : host(host) {}
        platform::SceneObject& Spawn(std::string_view name) override {
            return host.Templates().Create(name, host.Tree());
        }
        void Despawn(platform::SceneObject& object) override { returned.push_back(object.Name()); }
        platform::Host& host;
        std::vector<std::string> returned;
    };
    struct Creator final : IPhysCreator {
        void AttachToExistingTransform(core::EntityId, const std::string&) override {}
        PhysTransforms CreatePhysObject(const std::string&, core::EntityId) override { return {}; }
        PhysTransforms CreateScene(const PhysSceneInfo&, core::EntityId) override { return {}; }
        void Destroy(core::EntityId) override {}
        void SetActive(core::EntityId, bool) override {}
    } creator;
    platform::Host host;
    Pool pool(host);
    PhysViewPool views(creator, sync, pool, host);
    views.Register("Grenade", [](platform::SceneObject& view) { view.Add<PhysTemplateInfo>().Transforms = {view}; });
    const auto grenade = AddTransform(), trigger = AddTransform(), body = AddTransform();
    platform::SceneObject& bodyView = AddView(); // not created by the pool, so it must not be returned to it
    sync.Add(body, bodyView, false);
    creator.OnPhysObjectSpawned("Grenade", {grenade});
    creator.OnPhysObjectSpawned("Flag", {trigger});
    EXPECT_EQ(sync.FindConnectionPair(*grenade).Object().Name(), "Grenade");
    EXPECT_EQ(sync.CountViews(), 2u);
    for (const auto& transform : {grenade, trigger, body}) {
        creator.OnPhysObjectDisposed(*transform);
    }
    EXPECT_THAT(pool.returned, testing::ElementsAre("Grenade"));
    EXPECT_EQ(sync.CountViews(), 1u);
}

TEST_F(ViewsTest, MoveTransformsThatUseExternalSync) {
    const auto transform = AddTransform({5, 0, 0});
    platform::SceneObject& view = AddView({9, 0, 0});
    sync.Add(transform, view, false);
    transform->ExternalSync = true;
    sync.Update(0);
    EXPECT_EQ(view.Position().x(), 9);
    EXPECT_EQ(transform->Position().x(), 9);
}

TEST_F(ViewsTest, StayConnectedToTheirTransformUntilEitherIsDestroyed) {
    const auto moving = AddTransform({1, 0, 0});
    const auto fixed = AddTransform({2, 0, 0});
    platform::SceneObject& movingView = AddView({0.5f, 0, 0});
    platform::SceneObject& fixedView = AddView();
    sync.Add(moving, movingView, false);
    sync.Add(moving, AddView(), false);
    sync.Add(fixed, fixedView, true);
    platform::SceneObject& hidden = AddView();
    hidden.SetActive(false);
    sync.Add(AddTransform(), hidden, false);
    EXPECT_EQ(sync.CountViews(), 2u) << "a second view and a hidden view are rejected";
    EXPECT_EQ(sync.CountViewsToSync(), 1u);
    EXPECT_EQ(&sync.FindConnectionPair(*moving).Object(), &movingView);
    EXPECT_EQ(sync.FindConnectionPair(fixedView.Get<PhysView>()), fixed);
    sync.ForceSync();
    EXPECT_EQ(fixedView.Position().x(), 0);

    moving->SetActive(false);
    EXPECT_FALSE(movingView.IsActive());
    moving->SetActive(true);
    EXPECT_TRUE(movingView.IsActive());

    moving->Dispose();
    sync.ForceSync();
    EXPECT_EQ(sync.CountViewsToSync(), 0u);
    EXPECT_THROW(sync.FindConnectionPair(*moving), core::KeyNotFoundError);

    const auto other = AddTransform({7, 0, 0});
    sync.Add(other, movingView, false);
    movingView.Destroy();
    tree.EndFrame();
    sync.ForceSync();
    EXPECT_FALSE(sync.HasConnection(other->OutsideID));

    engine.Dispose();
    EXPECT_EQ(sync.CountViews(), 0u);
}

TEST_F(ViewsTest, AddThrowsIfThereAreFewerViewsThanTransforms) {
    const std::vector transforms{AddTransform(), AddTransform()};
    EXPECT_THROW(sync.Add(transforms, {AddView()}, true), core::ArgumentOutOfRangeError);
    EXPECT_EQ(sync.CountViews(), 1u);
}

TEST_F(ViewsTest, DrawTheirPhysicsShapeOnRequest) {
    const auto transform = AddTransform({3, 0, 0});
    platform::SceneObject& view = AddView();
    sync.Add(transform, view, true);
    auto& physView = view.Get<PhysView>();
    physView.OnDrawGizmosRequest(physView);
    ASSERT_EQ(lines.Lines().size(), 12u);
    for (const auto& line : lines.Lines()) {
        EXPECT_NEAR(std::abs(line.from.x() - 3), 0.5f, 1e-4);
        EXPECT_EQ(line.color, (platform::Color{1, 0.92f, 0.016f}));
    }
}

TEST(PhysDebugInfo, ReadsObjectsAndWritesChangesBack) {
    TestWorld test;
    const auto parent = test.Add({.name = "player"});
    const auto crate = test.Add({.position = {1, 2, 3}, .parent = parent, .mass = 5.0f});

    TransformDebugInfo transform(*crate);
    EXPECT_EQ(transform.Parent, "player");
    EXPECT_TRUE(transform.IsRigidbody);
    EXPECT_EQ(transform.CollidersNum, 1);
    transform.Position = {4, 2, 3};
    transform.Apply();
    EXPECT_EQ(crate->Position().x(), 4);

    RigidbodyObjectDebugInfo body(*crate->Rigidbody());
    EXPECT_EQ(body.Mass, 5);
    EXPECT_EQ(body.CollisionShapeInfos[0].Type, "PhysCollisionBox");
    body.Mass = 7;
    body.Apply();
    EXPECT_EQ(crate->Rigidbody()->Mass(), 7);

    CollisionObjectDebugInfo object(*parent->CollisionObject());
    EXPECT_TRUE(object.IsEnabled);
    object.IsEnabled = false;
    object.Friction = 0.25f;
    object.Apply();
    EXPECT_FALSE(parent->CollisionObject()->IsInWorld());
    EXPECT_EQ(parent->CollisionObject()->NativeCollisionObject().getFriction(), 0.25f);
}

TEST(EngineUpdateProvider, ReportsTheGameTimeOfStepsAndFrames) {
    platform::Host host;
    host.Clock().fixedTimeStep = 0.02f;
    auto& driver = host.Tree().Add(EngineUpdateProvider::ObjectName).Add<EngineUpdateProvider>(host.Clock());
    IUpdateProvider& events = driver;
    std::vector<float> times;
    core::Lifetime lifetime;
    events.OnFixedUpdate.Subscribe(lifetime, [&](float time) { times.push_back(time); });
    events.OnUpdate.Subscribe(lifetime, [&](float time) { times.push_back(-time); });
    host.Advance(0.05f);
    EXPECT_THAT(times, testing::Pointwise(testing::FloatNear(1e-6f), {0.02f, 0.04f, -0.05f}));
}

TEST(DebugFigures, RespectSegmentCountsAndScale) {
    platform::DebugLines lines;
    BUtility pen(lines, {});
    const auto count = [&](auto&& figure) {
        lines.Advance(1);
        figure();
        return lines.Lines().size();
    };
    const core::Vector3 x(1, 0, 0), y(0, 1, 0), z(0, 0, 1), zero;
    EXPECT_EQ(count([&] { pen.DebugDrawBox({}, {1, 1, 1}); }), 12u);
    EXPECT_EQ(count([&] { pen.DebugDrawPatch({}, zero, x, z, x + z, 1, 5); }), 0u);
    EXPECT_EQ(count([&] { pen.DebugDrawPatch({}, zero, x, z, x + z, 2, 2); }), 5u);
    EXPECT_EQ(count([&] { pen.DebugDrawRope({}, zero, x, 1); }), 3 * 2 + 2u);
    EXPECT_EQ(count([&] { pen.DebugDrawRope({}, zero, x, -2); }), 0u);
    EXPECT_EQ(count([&] { pen.DebugDrawArc(zero, y, x, 1, 1, 0, 0.1f, false, 10); }), 1u);
    EXPECT_EQ(count([&] { pen.DebugDrawArc(zero, y, x, 1, 1, 0, 0.1f, true, 10); }), 3u);
    count([&] { pen.DebugDrawSphere({x, {}, {1, 2, 1}}, 0.5f); });
    float highest = 0;
    for (const auto& line : lines.Lines()) {
        highest = std::max(highest, line.from.y());
        EXPECT_NEAR(((line.from - x) / core::Vector3(1, 2, 1)).length(), 0.5f, 1e-4);
    }
    EXPECT_NEAR(highest, 1, 1e-4);
}

} // namespace physics
