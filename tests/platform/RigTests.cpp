/*
 * Checks how the view of a RigBrain blends between cameras and follows a target, and how blend
 * weights run from 0 to 1. The first two tests build a Studio, change its cameras, advance the
 * host and read where the brain's object is. Each reading moves time on, so the order and number
 * of calls are part of the expected values.
 */
#include "platform/host/Host.h"
#include "platform/rig/Rig.h"

#include <gtest/gtest.h>

namespace platform {

namespace {

using BlendStyle = CameraBlendDefinition::Style;

struct Studio {
    RigCamera& AddCamera(float x, int priority) {
        auto& camera = host.Tree().Add("RigCamera").Add<RigCamera>();
        camera.Object().SetPosition({x, 0, 0});
        camera.priority = priority;
        brain.Add(camera);
        return camera;
    }
    float ShownAfter(double seconds) {
        host.Advance(seconds);
        return brain.Object().Position().x();
    }

    Host host;
    // Built in the tree of the host, so the host has to be declared first.
    RigBrain& brain = host.Tree().Add("Camera").Add<RigBrain>();
};

} // namespace

TEST(Rig, BlendsToTheCameraWithTheHighestPriority) {
    Studio studio;
    studio.AddCamera(0, 20);
    RigCamera& next = studio.AddCamera(10, 1);
    EXPECT_EQ(studio.ShownAfter(0.01), 0);
    studio.brain.blend = {BlendStyle::Linear, 0.1f};
    next.priority = 30;
    // The blend starts in this frame with weight 0. After another 0.05 of 0.1 seconds the weight
    // is 0.5, which gives 5.
    EXPECT_EQ(studio.ShownAfter(0.01), 0);
    EXPECT_NEAR(studio.ShownAfter(0.05), 5, 0.01f);

    // A blend that is reversed halfway starts from the current view.
    next.priority = 1;
    studio.brain.blend = {BlendStyle::Linear, 0.02f};
    // The old blend goes on underneath. It is at 0.06 / 0.1 now, so the new one starts from 6. In
    // the next step the old one has reached 7, and the new one, halfway to 0, shows 3.5.
    EXPECT_NEAR(studio.ShownAfter(0.01), 6, 0.01f);
    EXPECT_NEAR(studio.ShownAfter(0.01), 3.5f, 0.01f);
    EXPECT_EQ(studio.ShownAfter(0.01), 0);

    studio.brain.blend = {};
    next.priority = 30;
    EXPECT_EQ(studio.ShownAfter(0.01), 10) << "without a blend, the view changes at once";
}

TEST(Rig, FollowsAnActiveTargetAndLetsListenersShiftTheView) {
    Studio studio;
    RigCamera& camera = studio.AddCamera(0, 1);
    SceneObject& target = studio.host.Tree().Add("Target");
    target.SetPositionAndRotation({1, 0, 0}, btQuaternion({0, 1, 0}, SIMD_HALF_PI)); // faces along x
    camera.follow = target;
    camera.offset = {0, 0, 2};
    core::Lifetime lifetime;
    camera.OnFollowed.Subscribe(lifetime, [](RigView& view, float) { view.Shift({0, 0, 0.5f}, {}); });
    // The offset of 2 and the shift of 0.5 both follow the turned forward direction, so x is 1 + 2
    // + 0.5.
    EXPECT_NEAR(studio.ShownAfter(0.01), 3.5f, 0.001f);
    target.SetActive(false);
    target.SetPosition({100, 0, 0});
    EXPECT_NEAR(studio.ShownAfter(0.01), 3.5f, 0.001f) << "an inactive target isn't followed";
    target.Destroy();
    // Destruction takes effect at the end of a frame, so the advance after this one is the first
    // without the target.
    studio.host.Advance(0.01);
    EXPECT_NEAR(studio.ShownAfter(0.01), 3.5f, 0.001f) << "the camera stays where it was";
}

TEST(Rig, BlendsFromZeroToOneInEveryStyle) {
    for (const BlendStyle style : {BlendStyle::EaseInOut, BlendStyle::EaseIn, BlendStyle::EaseOut, BlendStyle::HardIn,
                                   BlendStyle::HardOut, BlendStyle::Linear}) {
        const CameraBlendDefinition blend{style, 2};
        float last = 0;
        for (float seconds = 0; seconds <= 2; seconds += 0.1f) {
            EXPECT_GE(blend.WeightAfter(seconds), last);
            last = blend.WeightAfter(seconds);
        }
        // The ends are checked apart from the loop, whose steps of 0.1 add up with rounding and
        // may miss 2.
        EXPECT_EQ(blend.WeightAfter(0), 0);
        EXPECT_EQ(blend.WeightAfter(2), 1);
    }
}

} // namespace platform
