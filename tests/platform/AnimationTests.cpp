#include "core/config/Json.h"
#include "core/math/QuaternionUtility.h"
#include "platform/animation/Soldier.h"
#include "platform/animation/Solvers.h"
#include "platform/host/Host.h"

#include <BulletCollision/CollisionShapes/btBoxShape.h>
#include <gmock/gmock.h>

namespace platform {

using testing::ElementsAre;

namespace {

constexpr float Frame = 1.0f / 60;

/// An object with a lamp, and animations that raise the lamp or move it aside.
struct AnimatorTest : testing::Test {
    static constexpr const char* Book = R"({
        "Clips": {
            "Rest": {"Keys": [{"Move": {"Lamp": [0, 0, 0]}}]},
            "Rise": {"Seconds": 2, "Keys": [{"At": 0, "Move": {"Lamp": [0, 0, 0]}, "Values": {"Light": 0}},
                                            {"At": 1, "Move": {"Lamp": [0, 4, 0]}, "Values": {"Light": 1}}]},
            "Aside": {"Keys": [{"Move": {"Lamp": [1, 0, 0]}}]}
        },
        "Parameters": {"Haste": 1},
        "Layers": [
            {"Name": "Base",
             "States": [{"Name": "Rest", "Clip": "Rest", "Tags": ["calm"]},
                        {"Name": "Rise", "Clip": "Rise", "SpeedBy": "Haste", "OnEnter": "Creak"}],
             "Transitions": [{"From": ["Rest"], "To": "Rise", "If": {"Allowed": 1}, "On": "Go", "Seconds": 1},
                             {"From": ["Rise"], "To": "Rest", "After": 1, "Seconds": 0}]},
            {"Name": "Wind", "Weight": 0, "IsAdded": true, "States": [{"Name": "Aside", "Clip": "Aside"}]}
        ]})";

    AnimatorTest() {
        auto animations = std::make_shared<const AnimationSet>(core::FromJson<AnimationData>(Book, "lamp"));
        animator = &host.Tree().Add("Post").Add<Animator>(std::move(animations));
        lamp = &animator->Object().AddChild("Lamp");
        lamp->SetLocalPosition({0, 1, 0});
        animator->OnEntered.Subscribe(lifetime, [this](const MotionState& state) {
            if (!state.OnEnter.empty()) {
                events.push_back(state.OnEnter);
            }
        });
    }

    Host host;
    core::Lifetime lifetime;
    Animator* animator;
    SceneObject* lamp;
    std::vector<std::string> events;
};

} // namespace

TEST_F(AnimatorTest, KeepsATriggerUntilItCausesATransition) {
    animator->Trigger("Go");
    animator->Advance(0.1f);
    EXPECT_EQ(animator->Get("Go"), 1) << "the transition isn't allowed yet";
    EXPECT_EQ(animator->TagWeight(0, "calm"), 1);

    animator->Set("Allowed", 1);
    animator->Advance(0.25f);
    EXPECT_EQ(animator->Get("Go"), 0);
    EXPECT_THAT(events, ElementsAre("Creak"));
    EXPECT_FLOAT_EQ(animator->TagWeight(0, "calm"), 0.75f);
    animator->Advance(0.75f);
    EXPECT_EQ(animator->StateOf(0).Name, "Rise");
    EXPECT_NEAR(lamp->LocalPosition().y(), 1 + 2, 0.01f)
        << "halfway through the clip, the lamp is 2 metres above its rest position";
    EXPECT_NEAR(animator->Get("Light"), 0.5f, 0.01f);

    animator->Advance(1);
    animator->Advance(0.1f);
    EXPECT_EQ(animator->StateOf(0).Name, "Rest");
    EXPECT_NEAR(lamp->LocalPosition().y(), 1, 1e-4f);
    EXPECT_EQ(animator->Get("Light"), 0);
}

TEST_F(AnimatorTest, AddsAdditiveLayersByWeight) {
    animator->SetLayerWeight(1, 0.5f);
    animator->Play("Rise");
    animator->Advance(2);
    EXPECT_NEAR(lamp->LocalPosition().x(), 0.5f, 1e-4f);
    EXPECT_NEAR(lamp->LocalPosition().y(), 5, 1e-4f);
}

TEST_F(AnimatorTest, ReachesTheEndOfAClipAtInfiniteSpeed) {
    animator->Set("Haste", std::numeric_limits<float>::infinity());
    animator->Play("Rise");
    animator->Advance(0); // without any time, infinite speed must not give NaN
    animator->Advance(0.01f);
    EXPECT_NEAR(lamp->LocalPosition().y(), 5, 1e-4f);
}

TEST_F(AnimatorTest, RestartsAfterItsObjectHasBeenInactive) {
    host.Advance(Frame);
    animator->Play("Rise");
    animator->Set("Allowed", 1);
    animator->SetEnabled(false);
    animator->SetEnabled(true);
    EXPECT_EQ(animator->StateOf(0).Name, "Rise");
    animator->Object().SetActive(false);
    animator->Object().SetActive(true);
    EXPECT_EQ(animator->StateOf(0).Name, "Rest");
    EXPECT_EQ(animator->Get("Allowed"), 0);
}

TEST(AnimationSet, NamesTheMissingClipInItsError) {
    AnimationData book;
    book.Layers = {{.Name = "Base", .States = {{.Name = "Run", .Clip = "Runn"}}}};
    try {
        AnimationSet animations(book);
        FAIL();
    } catch (const core::KeyNotFoundError& error) {
        EXPECT_THAT(error.what(), testing::HasSubstr("'Runn'"));
    }
}

TEST(Solvers, BendTheArmToMeetTheHandAndPullBackAHandOutOfReach) {
    Host host;
    SceneObject& body = host.Tree().Add("Body");
    body.SetPositionAndRotation({3, 1, -2}, core::QuaternionUtility::RotationYawPitchRollDeg({20, 130, 5}));
    SceneObject& upper = body.AddChild("Upper");
    SceneObject& lower = upper.AddChild("Lower");
    upper.SetLocalPosition({0.3f, 0.4f, 0});
    lower.SetLocalPosition({0, -0.3f, 0});
    SceneObject& hand = body.AddChild("Hand");
    const auto gap = [&] { return lower.ToWorld({0, -0.25f, 0}).distance(hand.Position()); };
    for (const core::Vector3 position : {core::Vector3(0.5f, 0.3f, 0.3f), {0.1f, 0.1f, 0.2f}, {0.3f, 0.8f, 0.1f}}) {
        hand.SetLocalPosition(position);
        Reach({upper, lower, hand, {0, 0, -1}, 0.25f});
        EXPECT_LT(gap(), 1e-3f);
        EXPECT_EQ(hand.LocalPosition(), position);
        EXPECT_LT(body.ToLocal(lower.Position()).z(), position.z() * 0.6f) << "the elbow points backwards";
    }
    hand.SetLocalPosition({0.3f, 0.4f, 5});
    Reach({upper, lower, hand, {0, 0, -1}, 0.25f});
    EXPECT_LT(gap(), 1e-3f);
    EXPECT_NEAR(hand.LocalPosition().z(), 0.55f, 1e-3f);
}

TEST(Solvers, TurnTheChestUntilTheMuzzleFacesTheTarget) {
    Host host;
    SceneObject& chest = host.Tree().Add("Chest");
    SceneObject& muzzle = chest.AddChild("Muzzle");
    muzzle.SetLocalPosition({0.2f, 0.3f, 0.7f});
    const core::Vector3 target(3, 2, 6);
    const auto miss = [&] { return muzzle.Forward().angle(target - muzzle.Position()); };
    AimAt(chest, muzzle, target, 0.5f);
    EXPECT_GT(miss(), 0.1f);
    AimAt(chest, muzzle, target, 1);
    EXPECT_LT(miss(), 0.01f);
}

TEST(Soldier, KeepsFeetStillWhileTheyAreOnTheGround) {
    for (const core::Vector3 velocity :
         {core::Vector3(0, 0, 1.5f), {0, 0, 3}, {0, 0, 5}, {0, 0, 8}, {3, 0, 0}, {-2, 0, -2}}) {
        SCOPED_TRACE(core::Format("{0} {1}", velocity.x(), velocity.z()));
        Host host;
        SceneObject& soldier = host.Tree().Add("Soldier");
        BuildSoldier(soldier, {});
        const SceneObject& foot = *soldier.FindInChildren("LeftFoot");

        int steps = 0;
        float worst = 0;
        core::Vector3 stood;
        bool wasFlat = false;
        for (int i = 0; i < 240; ++i) {
            soldier.SetPosition(soldier.Position() + velocity * Frame);
            host.Advance(Frame);
            const core::Vector3 sole = foot.ToWorld({0, -0.1f, 0});
            const bool isFlat = foot.Up().y() > 0.998f && sole.y() < 0.01f;
            if (isFlat && !wasFlat) {
                stood = sole;
                ++steps;
            } else if (isFlat && i > 60) { // the animation has reached its full speed by then
                worst = std::max(worst, stood.distance(sole));
            }
            wasFlat = isFlat;
        }
        EXPECT_GT(steps, 2);
        EXPECT_LT(worst, 0.03f) << "the foot must not slide";
    }
}

TEST(Soldier, KeepsFeetPlantedInSmallTurnsAndStepsInLargeOnes) {
    Host host;
    SceneObject& soldier = host.Tree().Add("Soldier");
    BuildSoldier(soldier, {});
    const SceneObject& foot = *soldier.FindInChildren("LeftFoot");
    const auto turnBy = [&](float degrees) {
        const core::Quaternion start = soldier.Rotation();
        const core::Vector3 stood = foot.Position();
        float highest = 0;
        for (int i = 1; i <= 60; ++i) {
            const float part = std::min(i / 15.0f, 1.0f);
            soldier.SetRotation(core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, degrees * part) * start);
            host.Advance(Frame);
            highest = std::max(highest, foot.Position().y() - stood.y());
        }
        return std::pair(foot.Position().distance(stood), highest);
    };
    for (int i = 0; i < 60; ++i) {
        host.Advance(Frame);
    }
    const auto [slid, raised] = turnBy(20);
    EXPECT_LT(slid, 0.01f);
    EXPECT_LT(raised, 0.01f);
    const auto [gone, lifted] = turnBy(70);
    EXPECT_GT(gone, 0.1f);
    EXPECT_GT(lifted, 0.04f) << "the foot is lifted for a step";
}

TEST(Soldier, StandsWithOneFootOnAStep) {
    Host host;
    SceneObject& soldier = host.Tree().Add("Soldier");
    soldier.SetPosition({5, 2, 5});
    BuildSoldier(soldier, {});
    soldier.Add<FootPlacement>([](const core::Vector3& point) { return point.x() > 5 ? 2.0f : 1.75f; });
    for (int i = 0; i < 60; ++i) {
        host.Advance(Frame);
    }
    const auto sole = [&](const char* foot) { return soldier.FindInChildren(foot)->ToWorld({0, -0.1f, 0}).y(); };
    EXPECT_NEAR(sole("RightFoot"), 2, 0.01f);
    EXPECT_NEAR(sole("LeftFoot"), 1.75f, 0.01f);
}

TEST(Soldier, FallsAsARagdollAndStandsUpAgain) {
    Host host;
    auto& world = host.Tree().Add("World").Add<RagdollWorld>();
    world.AddFixed(std::make_shared<btBoxShape>(btVector3(20, 1, 20)), {0, -1, 0}, {});
    host.Templates().Register("Soldier", [](SceneObject& soldier) { BuildSoldier(soldier, {}); });
    SceneObject& soldier = host.Templates().Create("Soldier", host.Tree());
    Ragdoll& ragdoll = AddRagdoll(soldier, world);
    const SceneObject& head = *soldier.FindInChildren("Head");
    const auto run = [&](float seconds) {
        for (float time = 0; time < seconds; time += Frame) {
            host.Advance(Frame);
        }
    };
    run(0.2f);
    EXPECT_GT(head.Position().y(), 1.2f);
    ragdoll.SetEnabled(true);
    ragdoll.Push(head.Position(), {0, 0, -60});
    run(3);
    EXPECT_LT(head.Position().y(), 0.6f);
    EXPECT_GT(head.Position().y(), 0);
    EXPECT_LT(head.Position().z(), -0.3f) << "it falls in the direction of the push";
    ragdoll.SetEnabled(false);
    run(0.1f);
    EXPECT_GT(head.Position().y(), 1.2f);
    EXPECT_NEAR(head.Position().z(), 0, 0.2f);
}

} // namespace platform
