/*
 * Runs particles, trails, marks and decals in a small simulated scene and checks what they put
 * into a draw list, so no picture is compared. Tests of these build an EffectScene, add a
 * component to its object, let time pass in frames of 0.05 seconds and read the list. The tests of
 * EffectLibrary need no scene, because they only read effects from JSON and check the errors.
 */
#include "core/math/QuaternionUtility.h"
#include "platform/DriverLeaks.h"
#include "platform/drawing/Projection.h"
#include "platform/drawing/Views.h"
#include "platform/effects/Decal.h"
#include "platform/effects/Effects.h"
#include "platform/effects/ParticleColor.h"
#include "platform/effects/Ribbons.h"
#include "platform/host/Desktop.h"

#include <gtest/gtest.h>

using namespace platform;

namespace {

/// An object for effects, and everything that its scene draws in a frame.
struct EffectScene {
    // Constructs the component on the shared object and then runs a frame of zero length, so the
    // test gets it after a frame but without any time having passed.
    template <class T, class... Args>
    T& Add(Args&&... args) {
        T& added = object.Add<T>(std::forward<Args>(args)...);
        host.Advance(0);
        return added;
    }
    // Advances in frames of 0.05 seconds, then draws the scene once. With 0 it runs no frame and
    // only draws the present state. The result refers to the scene's own list, so the next call
    // overwrites it.
    const ParticleBatch& After(float seconds) {
        // The small margin absorbs rounding in the float sum: 0.5 gives 10 frames, never an
        // eleventh.
        for (float time = 0; time < seconds - 1e-4f; time += 0.05f) {
            host.Advance(0.05);
        }
        list.Clear();
        host.Tree().Draw(list);
        return list.particles;
    }

    // The host must be declared before the object, whose initializer already uses the host's tree.
    Host host;
    SceneObject& object = host.Tree().Add("Effect");
    DrawList list;
};

} // namespace

TEST(Particles, MoveInTheDirectionOfTheEffectUntilTheyExpire) {
    EffectScene stage;
    const Effect effect{.Particles = {{.Amount = 5, .Seconds = {1, 1}, .Speed = {2, 2}}}};
    auto& system = stage.Add<ParticleSystem>(effect);
    EXPECT_FALSE(system.IsAlive());
    system.Burst({1, 2, 3}, core::QuaternionUtility::LookRotation({1, 0, 0}));
    ASSERT_EQ(stage.After(0.5f).billboards.size(), 5u);
    // A speed of 2 for 0.5 seconds along x moves the particles by 1, from x = 1 to x = 2.
    EXPECT_NEAR(stage.list.particles.billboards[0].position.distance(btVector3(2, 2, 3)), 0, 0.01f);
    // Now 1.05 seconds have passed, just more than the lifetime of 1.
    EXPECT_TRUE(stage.After(0.55f).billboards.empty());
    EXPECT_FALSE(system.IsAlive());

    auto& flash = stage.Add<ParticleSystem>(Effect{.Particles = {{.Amount = 1, .Seconds = {0.04f, 0.04f}}}});
    flash.Play();
    EXPECT_EQ(stage.After(0.05f).billboards.size(), 1u) << "visible for one frame, even if its lifetime is shorter";
    EXPECT_TRUE(stage.After(0.05f).billboards.empty());
}

TEST(Particles, AppearWhileTheEffectPlaysAndCanFollowItsObject) {
    EffectScene stage;
    const Effect effect{.Particles = {{.PerSecond = 100, .Seconds = {0.2f, 0.2f}, .IsCarried = true}}};
    auto& system = stage.Add<ParticleSystem>(effect);
    system.Play();
    // 100 particles per second that live for 0.2 seconds make about 20 at a time. The tolerance
    // leaves room for whole frames.
    EXPECT_NEAR(stage.After(1).billboards.size(), 20, 5);
    stage.object.SetPosition({0, 7, 0});
    // No frame runs between the move and this drawing, so carried particles must take the object's
    // position when they are drawn.
    for (const ParticleBatch::Billboard& billboard : stage.After(0).billboards) {
        EXPECT_FLOAT_EQ(billboard.position.y(), 7);
    }
    system.Stop();
    EXPECT_TRUE(system.IsAlive()) << "existing particles live on";
    EXPECT_TRUE(stage.After(0.3f).billboards.empty());
    EXPECT_FALSE(system.IsAlive());
}

TEST(Particles, ReplaceTheOldestWhenThereAreTooMany) {
    EffectScene stage;
    auto& system = stage.Add<ParticleSystem>(Effect{.Most = 3, .Particles = {{.Amount = 1, .Seconds = {9, 9}}}});
    // The bursts are at x = 0 to 4. With room for three particles, those at 2, 3 and 4 must
    // remain, in whatever order they are drawn.
    for (int i = 0; i < 5; ++i) {
        system.Burst({static_cast<float>(i), 0, 0});
    }
    const auto& billboards = stage.After(0.1f).billboards;
    ASSERT_EQ(billboards.size(), 3u);
    for (const ParticleBatch::Billboard& billboard : billboards) {
        EXPECT_GE(billboard.position.x(), 2);
    }
}

TEST(Trails, ShowOnlyTheRecentPathOfTheObject) {
    EffectScene stage;
    auto& trail = stage.Add<Trail>(Ribbon{.Seconds = 0.5f});
    const auto move = [&](int steps) {
        for (int i = 0; i < steps; ++i) {
            stage.object.SetPosition(stage.object.Position() + btVector3(0.5f, 0, 0));
            stage.host.Advance(0.05);
        }
    };
    // 40 steps of 0.5 end at x = 20 after 2 seconds. That is 10 units per second, so a trail of
    // 0.5 seconds reaches back 5 units, to x = 15. The tolerance of 0.6 is slightly more than one
    // step.
    move(40);
    const auto& strips = stage.After(0).strips;
    ASSERT_FALSE(strips.empty());
    EXPECT_NEAR(strips.front().ends[0].position.x(), 15, 0.6f);
    EXPECT_FLOAT_EQ(strips.back().ends[1].position.x(), 20);
    EXPECT_EQ(strips.front().ends[0].color >> 24, 0u) << "the tail is transparent";

    trail.Clear();
    move(2);
    EXPECT_GE(stage.After(0).strips.front().ends[0].position.x(), 20) << "nothing is left of the old trail";
}

TEST(EffectLibrary, ThrowsAnErrorThatNamesTheMissingEffect) {
    try {
        EffectLibrary::Read("{}", "book").GetEffect("Jet");
        // Reached only if the lookup throws nothing.
        FAIL();
    } catch (const core::KeyNotFoundError& error) {
        EXPECT_STREQ(error.what(), "Effects.json: there is no 'Jet'");
    }
}

TEST(EffectLibrary, RejectsInvalidEffects) {
    EXPECT_FALSE(EffectLibrary::Shared().Effects.At("Explosion").Particles.empty());
    EXPECT_THROW(EffectLibrary::Read(R"({"Ribbons": {"A": {"Picture": "Banana"}}})", "book"), core::FormatError);
    // Each fragment becomes the body of an effect, such as {"Effects": {"A": {"Most": 0}}}, so the
    // JSON is well-formed and only the value can be rejected.
    for (const char* effect : {R"("Most": 0)", R"("Most": 2000000000)", R"("Particles": [{"Amount": 129}])",
                               R"("Particles": [{"PerSecond": 1e9}])"}) {
        EXPECT_THROW(EffectLibrary::Read(std::string(R"({"Effects": {"A": {)") + effect + "}}}", "book"),
                     core::FormatError)
            << effect;
    }
}

TEST(Marks, AppearOneByOneAndDisappearAfterTheirLifetime) {
    EffectScene stage;
    SceneObject& floor = stage.host.Tree().Add("Floor");
    floor.SetLocalScale({20, 1, 20});
    floor.Add<MeshView>(Meshes::Box(), Material{});
    auto& marks = stage.Add<Marks>(Mark{.Most = 2, .Seconds = {1, 1}});
    const auto seen = [&](float seconds) {
        stage.After(seconds);
        return stage.list.translucent.size();
    };
    const core::Quaternion up = LookAlong({0, 1, 0});
    // All three marks are added before any frame runs, but each frame shows just one more of them.
    for (const float x : {-3.0f, 0.0f, 3.0f}) {
        marks.Add({x, 0.5f, 0}, up);
    }
    EXPECT_EQ(seen(0.05f), 1u);
    EXPECT_EQ(seen(0.1f), 2u) << "the third mark has replaced the first";
    // Another 20 frames last a full second, which is the lifetime of even the newest mark.
    EXPECT_EQ(seen(1), 0u);
}

TEST(Decals, CoverOnlySurfacesInsideTheirBoxThatFaceThem) {
    EffectScene stage;
    const auto addBox = [&](const core::Vector3& position) {
        SceneObject& box = stage.host.Tree().Add("Box");
        box.SetPosition(position);
        box.Add<MeshView>(Meshes::Box(), Material{});
    };
    // The tops of the first two boxes are at y = 0.5 and 0.7, and they meet at z = 0.5, right
    // below the decal's center. The third box is out of reach.
    addBox({0, 0, 0});
    addBox({0, 0.2f, 1});
    addBox({9, 0, 0});
    stage.object.SetPositionAndRotation({0, 0.6f, 0.5f}, LookAlong({0, 1, 0}));
    auto& decal = stage.Add<Decal>(Material{{1, 1, 1, 0.9f}});
    stage.After(0);
    EXPECT_TRUE(stage.list.translucent.empty()) << "not baked yet";
    decal.Bake();
    stage.After(0);
    ASSERT_EQ(stage.list.translucent.size(), 1u);
    float area = 0;
    const Mesh& mesh = *stage.list.translucent[0].shape.mesh;
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        // Vertices are relative to the decal's object, so they are converted to world space before
        // their height is compared with the tops, 0.1 below and above the decal.
        const auto corner = [&](size_t at) {
            const float(&p)[3] = mesh.vertices[mesh.indices[i + at]].position;
            const core::Vector3 position = stage.object.ToWorld({p[0], p[1], p[2]});
            EXPECT_NEAR(std::abs(position.y() - 0.6f), 0.1f, 0.01f) << "on top of one of the boxes";
            return position;
        };
        // Half the length of the cross product of two edges is a triangle's area. Side walls of
        // the boxes would push the sum above 1.
        area += (corner(1) - corner(0)).cross(corner(2) - corner(0)).length() / 2;
    }
    EXPECT_NEAR(area, 1, 0.01f) << "half on each of the two boxes";
}
