/*
 * Builds the airplane in code from blocks, boxes and bars. One builder collects the cabin and the
 * outside, and Show turns them into meshes on the view's own object. The propellers, shadow and
 * passengers are separate child objects, because they rotate or are shown and hidden on their own.
 * In all coordinates, z points to the nose, x to the right and y up from the cabin floor.
 */
#include "battle/royale/AirplaneViews.h"

#include "battle/players/BodyTemplates.h"
#include "core/math/QuaternionUtility.h"
#include "inventory/ItemsConst.h"
#include "platform/animation/Animator.h"
#include "platform/animation/Soldier.h"
#include "shell/scenery/props/Props.h"
#include "shell/windows/Animations.h"

namespace battle::royale {

using core::Vector3;
using platform::Color;
using platform::Material;
using platform::MeshBuilder;
using platform::Pattern;
using platform::SceneObject;
using shell::PaintOf;

namespace {

// Adds one view for the plain surfaces and one for the patterned ones, and none for a kind that
// the builder has no mesh of. AddPropeller relies on the meshes being taken out of the builder, as
// it goes on to use the same one.
void Show(SceneObject& object, MeshBuilder& builder) {
    if (const auto mesh = builder.TakePlain()) {
        object.Add<platform::MeshView>(mesh, Material());
    }
    if (const auto mesh = builder.TakePatterned()) {
        object.Add<platform::MeshView>(mesh, Material());
    }
}

constexpr Color Body{0.93f, 0.90f, 0.80f};
constexpr Color Trim{0.86f, 0.36f, 0.20f};

void BuildCabin(MeshBuilder& builder) {
    constexpr float Side = 1.55f;
    builder.Paint(PaintOf("Slate"), Pattern::Steel);
    // Centred at -0.15 and 0.3 high, the floor has its top at exactly 0, where the passengers
    // stand.
    builder.AddBlock({0, -0.15f, 0}, {3.2f, 0.3f, 9}, 0.08f);
    builder.Paint(Body, Pattern::Steel);
    builder.AddBlock({0, 2.75f, 0}, {3.3f, 0.36f, 9.4f}, 0.12f);
    builder.AddBox({0, 1.3f, -4.5f}, {3.1f, 2.7f, 0.14f});
    for (const float side : {-Side, Side}) {
        // Each wall is 3.1 long, so they cover -4.55 to -1.45 and 1.35 to 4.45, which leaves a
        // door 2.8 wide.
        for (const float z : {-3.0f, 2.9f}) { // there is a door between these walls
            builder.Paint(Body, Pattern::Steel);
            builder.AddBox({side, 0.45f, z}, {0.12f, 0.9f, 3.1f});
            builder.Paint(Trim, Pattern::Steel);
            builder.AddBox({side, 0.82f, z}, {0.16f, 0.16f, 3.1f});
        }
        builder.Paint(Body, Pattern::Steel);
        // The two inner posts stand at the edges of the door. All reach from 0.8 to 2.6, and so
        // overlap the walls, which end at 0.9, and the roof, which begins at 2.57.
        for (const float z : {-4.4f, -1.45f, 1.35f, 4.4f}) {
            builder.AddBox({side, 1.7f, z}, {0.14f, 1.8f, 0.2f});
        }
        builder.Paint(Trim, Pattern::Steel);
        // Multiplying by the signed side mirrors the bench. The seat is centred at 1.55 * 0.74 =
        // 1.15 and the backrest at 1.44, right against the inner face of the wall at 1.49.
        builder.AddBlock({side * 0.74f, 0.45f, -3}, {0.55f, 0.12f, 2.6f}, 0.03f);
        builder.AddBlock({side * 0.93f, 0.8f, -3}, {0.1f, 0.6f, 2.6f}, 0.03f);
    }
    builder.Paint(PaintOf("Slate")); // a glass nose, of which only the frame is visible
    const Vector3 tip(0, 0.75f, 6.5f);
    for (const float side : {-1.0f, 1.0f}) {
        const Vector3 top(1.45f * side, 2.6f, 4.6f);
        const Vector3 bottom(1.45f * side, 0, 4.5f);
        const Vector3 middle(1.05f * side, 0.85f, 6);
        builder.AddBar(top, middle, 0.05f, 6);
        builder.AddBar(bottom, middle, 0.05f, 6);
        builder.AddBar(middle, tip, 0.05f, 6);
    }
}

void BuildOutside(MeshBuilder& builder) {
    builder.Paint(Body, Pattern::Steel);
    builder.AddBlock({0, 3.05f, 0.3f}, {19, 0.28f, 2.8f}, 0.1f);
    // The two hull sections overlap between -6.8 and -6.2, and this one reaches past the cabin's
    // back wall at -4.5, so that no gaps show.
    builder.AddBlock({0, 2.2f, -5.6f}, {2.2f, 1.3f, 2.4f}, 0.3f);
    builder.AddBlock({0, 2.45f, -8.4f}, {1.1f, 0.8f, 4.4f}, 0.2f);
    builder.Paint(Trim, Pattern::Steel);
    builder.AddBlock({0, 3.8f, -9.8f}, {0.2f, 2.4f, 1.7f}, 0.06f);
    builder.AddBlock({0, 5, -9.8f}, {5.6f, 0.18f, 1.5f}, 0.06f);
    builder.Paint(PaintOf("White"), Pattern::Steel);
    // The white bands are slightly larger than the parts they surround, such as 1.13 against 1.1,
    // because faces in the same plane would flicker.
    builder.AddBox({0, 4.1f, -9.8f}, {0.22f, 0.35f, 1.72f});
    builder.AddBox({0, 2.45f, -7.6f}, {1.13f, 0.83f, 0.4f});
    builder.AddBox({0, 2.45f, -8.6f}, {1.13f, 0.83f, 0.4f});
    for (const float side : {-1.0f, 1.0f}) {
        builder.Paint(Trim, Pattern::Steel);
        builder.AddBlock({9.1f * side, 3.05f, 0.3f}, {0.9f, 0.32f, 2.9f}, 0.1f);
        builder.AddBox({7.4f * side, 3.05f, 0.3f}, {0.5f, 0.3f, 2.82f});
        builder.Paint(PaintOf("Slate"));
        // The engines end at z 2.2, just behind the propellers, which the constructor places at
        // the same x and y and at z 2.4. Move them together.
        builder.AddBar({5.2f * side, 2.95f, -1.6f}, {5.2f * side, 2.95f, 2.2f}, 0.62f, 12);
        for (const float z : {-2.6f, 3.2f}) {
            builder.AddBar({1.3f * side, -0.2f, z}, {1.3f * side, -0.9f, z}, 0.08f, 6);
            // A short, thick bar across the end of the strut serves as a wheel.
            builder.AddBar({1.15f * side, -0.9f, z}, {1.45f * side, -0.9f, z}, 0.4f, 12);
        }
    }
    // Red on the left wing tip and green on the right, as is usual for aircraft.
    builder.Paint({0.9f, 0.15f, 0.1f}, 1);
    builder.AddBlock({-9.6f, 3.05f, 1.4f}, {0.16f, 0.16f, 0.3f}, 0.03f);
    builder.Paint({0.15f, 0.85f, 0.3f}, 1);
    builder.AddBlock({9.6f, 3.05f, 1.4f}, {0.16f, 0.16f, 0.3f}, 0.03f);
}

SceneObject& AddPropeller(SceneObject& parent, const Vector3& position) {
    SceneObject& propeller = parent.AddChild("Propeller");
    propeller.SetLocalPosition(position);
    MeshBuilder builder;
    builder.Paint(PaintOf("Dark"));
    builder.AddBox({0, 0, 0}, {0.2f, 3.5f, 0.05f});
    builder.AddBox({0, 0, 0}, {3.5f, 0.2f, 0.05f});
    builder.Paint(PaintOf("Rust"));
    builder.AddBar({0, 0, -0.2f}, {0, 0, 0.35f}, 0.22f, 10);
    // The blades are taken out first, so that the disc below becomes a mesh of its own with a
    // translucent material.
    Show(propeller, builder);
    builder.Paint({1, 1, 1});
    // A thin disc of radius 1.8, just past the blade tips at 1.75, looks like the blur of fast
    // rotation.
    builder.AddBar({0, 0, -0.02f}, {0, 0, 0.02f}, 1.8f, 24);
    Material haze;
    haze.color = {0.8f, 0.85f, 0.9f, 0.16f};
    propeller.Add<platform::MeshView>(builder.TakePlain(), haze);
    return propeller;
}

SceneObject& AddShadow(SceneObject& parent) {
    SceneObject& shadow = parent.AddChild("Shadow");
    MeshBuilder builder;
    // The parts of the shadow mustn't overlap, because overlaps would be darker.
    const auto add = [&](float x, float z, float width, float length) {
        const float right = width / 2;
        const float front = length / 2;
        const Vector3 corners[] = {
            {x - right, 0, z - front}, {x - right, 0, z + front}, {x + right, 0, z + front}, {x + right, 0, z - front}};
        builder.AddSide(corners, {0, 1, 0});
    };
    builder.Paint({1, 1, 1});
    // The edges meet exactly: the body ends at z 0.5 - 5 = -4.5, where the tail begins, the tail
    // ends at -8.7, where the tailplane begins, and the wings start at x 5.6 - 4 = 1.6, half the
    // body's width. If one size changes, its neighbours must move too.
    add(0, 0.5f, 3.2f, 10);
    add(0, -6.6f, 1.4f, 4.2f);
    add(0, -9.5f, 5.6f, 1.6f);
    add(-5.6f, 0.3f, 8, 2.8f);
    add(5.6f, 0.3f, 8, 2.8f);
    Material dark;
    dark.color = {0.03f, 0.05f, 0.09f, 0.42f};
    shadow.Add<platform::MeshView>(builder.TakePlain(), dark);
    shadow.SetActive(false);
    return shadow;
}

/// Adds two passengers at each door, ready to jump, and the others behind them.
SceneObject& AddPassengers(SceneObject& parent, std::span<const TeamUiStyle> colors) {
    struct Stand {
        Vector3 position;
        float yaw;
    };
    constexpr float Right = 90, Left = -90;
    // The places at the doors come first, so they are filled first if there are few colours.
    const Stand stands[] = {{{1.05f, 0, 0.5f}, Right},  {{-1.05f, 0, 0.4f}, Left}, {{0.95f, 0, -0.7f}, Right},
                            {{-0.95f, 0, -0.8f}, Left}, {{0.1f, 0, -1.3f}, 30},    {{-0.2f, 0, 1.5f}, -150},
                            {{0.3f, 0, -2.5f}, -20}};
    SceneObject& passengers = parent.AddChild("Passengers");
    // With four colours, three passengers are added. Adding 1 to i, rather than subtracting 1 from
    // the unsigned size, keeps an empty list from wrapping around to a huge limit.
    for (size_t i = 0; i < std::size(stands) && i + 1 < colors.size(); ++i) {
        SceneObject& soldier = passengers.AddChild("Soldier");
        // This must run before the steps below, which use the Grip and the Animator that it
        // creates.
        platform::BuildSoldier(soldier, colors[i + 1].Color); // the first colour is the local player's
        soldier.SetLocalPosition(stands[i].position);
        soldier.SetLocalRotation(core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, stands[i].yaw));
        platform::BuildWeapon(soldier.FindInChildren("Grip")->AddChild("Rifle"),
                              inventory::ItemsConst::Spearhead.ToText());
        platform::Animator& animator = soldier.Get<platform::Animator>();
        animator.Set("Weapon Type", 1);
        animator.Set("Idle", 1);
    }
    return passengers;
}

} // namespace

// Members are initialised in the order of their declaration, so cabin must stay declared before
// eyes, which becomes its child.
AirplaneView::AirplaneView(std::span<const TeamUiStyle> colors)
    : cabin(Object().AddChild("Cabin")),
      eyes(cabin.AddChild("Eyes")),
      _passengers(AddPassengers(Object(), colors)),
      _shadow(AddShadow(Object())) {
    MeshBuilder builder;
    BuildCabin(builder);
    BuildOutside(builder);
    Show(Object(), builder);
    // Near the front of the cabin floor, which ends at z 4.5. Airplane::LookYaw reads the rotation
    // of this object.
    eyes.SetLocalPosition({0, 1.6f, 3.9f});
    cabin.Add<PlayerAttachPointsView>(PlayerAttachPointsView::Points{nullptr, nullptr, &eyes});
    for (const float side : {-5.2f, 5.2f}) {
        constexpr float DegreesPerSecond = 1300;
        AddPropeller(Object(), {side, 2.95f, 2.4f}).Add<shell::ObjectRotator>(DegreesPerSecond, core::Vector3(0, 0, 1));
    }
}

void AirplaneView::CastShadow(float ground) {
    constexpr float Above = 0.07f;
    _shadow.SetActive(true);
    // The shadow is a child of the airplane, so its offset cancels the airplane's height: at
    // height 120 over ground 0, it is 0.07 - 120 = -119.93. The small gap keeps the shadow from
    // flickering against the ground. The offset is computed only here, so it is right only while
    // the airplane keeps this height.
    _shadow.SetLocalPosition({0, ground + Above - Object().Position().y(), 0});
}

} // namespace battle::royale
