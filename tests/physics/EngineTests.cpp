#include "core/random/Random.h"
#include "physics/PhysEngine.h"
#include "physics/TestWorld.h"
#include "physics/UpdateProvider.h"

#include <cmath>

namespace physics {

namespace {

struct Blocker : core::IEngineEventBlocker {
    bool isBlocked = false;
    bool IsEngineEventsBlocked() const override { return isBlocked; }
};

/// A physics world whose frames are run by the test, with a falling crate.
struct Drive {
    explicit Drive(float fixedStep = TestWorld::Step) {
        clock.fixedTimeStep = fixedStep;
        PhysSceneInfo scene;
        scene.Transforms = {{.Name = "crate", .InsideId = {1}}};
        scene.Colliders = {{.TransformId = {1}}};
        scene.Rigidbodies = {{.TransformId = {1}}};
        const auto transforms = engine.World().AddScene(scene);
        engine.World().AddPhysComponents(scene, transforms, {});
        crate = transforms[0];
    }

    core::HostClock clock;
    core::TimestampProvider timeStamps{clock};
    UpdateProvider driver{clock};
    RawPhysSettings settings = TestWorld::Settings();
    Blocker blocker;
    PhysEngine engine{settings, driver, timeStamps, nullptr, &blocker};
    std::shared_ptr<PhysTransform> crate;
};

} // namespace

TEST(PhysEngine, RunsOneBulletStepPerFixedStepAtAnyFrameRate) {
    for (const float fixedStep : {TestWorld::Step, 0.02f}) {
        for (const float framesPerSecond : {30.0f, 59.94f, 60.0f, 144.0f, 1000.0f}) {
            Drive drive(fixedStep);
            int fixedSteps = 0;
            int internalSteps = 0;
            core::Lifetime lifetime;
            drive.engine.OnFixedUpdate().Subscribe(lifetime, [&] { ++fixedSteps; });
            drive.engine.World().NativeWorld().setInternalTickCallback(
                [](btDynamicsWorld* world, btScalar) { ++*static_cast<int*>(world->getWorldUserInfo()); },
                &internalSteps);
            int differences = 0;
            for (int frame = 0; frame < 20 * 60 * framesPerSecond; ++frame) {
                drive.clock.Advance(1 / framesPerSecond);
                drive.driver.Advance();
                differences += std::abs(fixedSteps - internalSteps);
            }
            EXPECT_EQ(differences, 0) << framesPerSecond << " frames, steps of " << fixedStep;
            EXPECT_NEAR(static_cast<float>(fixedSteps), 20 * 60 / fixedStep, 2);
        }
    }
}

TEST(PhysEngine, AppliesForcesInTheCurrentStepEvenAtAnUnevenFrameRate) {
    Drive drive;
    const auto body = drive.crate->Rigidbody();
    core::Lifetime lifetime;
    drive.engine.OnFixedUpdate().Subscribe(lifetime,
                                           [&] { body->ApplyCentralForce(-drive.settings._gravity * body->Mass()); });
    core::Random random(1);
    for (int frame = 0; frame < 5000; ++frame) {
        drive.clock.Advance(0.0165 * (0.95 + 0.1 * random.NextDouble()));
        drive.driver.Advance();
    }
    EXPECT_NEAR(drive.crate->Position().y(), 0, 0.01f) << "the force should cancel gravity";
}

TEST(PhysEngine, DoesNotStepUntilTheMatchIsLoaded) {
    Drive drive;
    drive.blocker.isBlocked = true;
    int steps = 0;
    drive.engine.World().NativeWorld().setInternalTickCallback(
        [](btDynamicsWorld* world, btScalar) { ++*static_cast<int*>(world->getWorldUserInfo()); }, &steps);
    drive.driver.OnFixedUpdate(1);
    EXPECT_EQ(steps, 0) << "otherwise the loading time would affect the order of contacts";
    drive.blocker.isBlocked = false;
    drive.driver.OnFixedUpdate(2);
    EXPECT_EQ(steps, 1);
}

TEST(PhysEngine, MovesTransformsOncePerFrame) {
    Drive drive;
    drive.driver.OnFixedUpdate(1);
    EXPECT_EQ(drive.crate->Position().y(), 0);
    drive.driver.OnUpdate(1);
    EXPECT_LT(drive.crate->Position().y(), 0);
}

TEST(PhysEngine, ExceptionsOnlyAbortTheCurrentStep) {
    Drive drive;
    core::Lifetime lifetime;
    drive.engine.OnFixedUpdate().Subscribe(lifetime, [] { throw core::Error("broken"); });
    EXPECT_THROW(drive.driver.OnFixedUpdate(1), core::Error);
    drive.driver.OnUpdate(1);
    EXPECT_EQ(drive.crate->Position().y(), 0);
    lifetime.End();
    drive.driver.OnFixedUpdate(2);
    drive.driver.OnUpdate(2);
    EXPECT_LT(drive.crate->Position().y(), 0);
}

TEST(PhysEngine, CanBeDisposedDuringItsOwnStep) {
    Drive drive;
    int farewells = 0;
    core::Lifetime lifetime;
    drive.engine.OnPreDispose.Subscribe(lifetime, [&] { ++farewells; });
    drive.engine.OnFixedUpdate().Subscribe(lifetime, [&] { drive.engine.Dispose(); });
    drive.clock.Advance(1);
    drive.driver.Advance();
    drive.engine.Dispose();
    EXPECT_EQ(farewells, 1);
    EXPECT_TRUE(drive.crate->IsDisposed());
    EXPECT_TRUE(drive.engine.World().AddScene({.Transforms = {{}}}).empty());
}

} // namespace physics
