/*
 * Builds the model of a planted bomb and drives its clock and lamp. OnCreated adds one shared body
 * mesh, a view for each digit at both places of the clock, and the lamp with its colour animation.
 * Show then picks the visible digits and sets the blinking speed, so it may be called only after
 * OnCreated has filled `_digits` and `_lamp`.
 */
#include "battle/map/BombView.h"

#include "shell/scenery/props/Props.h"

#include <cmath>

namespace battle {

using core::Vector2;
using core::Vector3;
using platform::Color;
using platform::MeshBuilder;
using shell::PaintOf;

namespace {

constexpr float ClockSide = 0.36f;
constexpr float ClockHeight = 0.34f; // of the clock's centre, in metres above the bomb's base
const Color Red{1, 0.16f, 0.08f};

std::shared_ptr<const platform::Mesh> Body() {
    MeshBuilder builder;
    builder.Paint(PaintOf("Dark"));
    builder.AddBlock({0, 0.06f, 0}, {0.62f, 0.12f, 0.62f}, 0.03f);
    builder.AddBlock({0, ClockHeight, 0}, {ClockSide, 0.26f, ClockSide}, 0.02f);
    for (const float x : {-0.22f, 0.22f}) {
        for (const float z : {-0.22f, 0.22f}) {
            builder.Paint(PaintOf("Rust"));
            builder.AddBar({x, 0.1f, z}, {x, 0.56f, z}, 0.075f, 10);
            builder.Paint(PaintOf("Lemon"));
            // Slightly thicker than the stick's 0.075, so the band lies around it instead of
            // vanishing inside.
            builder.AddBar({x, 0.28f, z}, {x, 0.36f, z}, 0.082f, 10);
            builder.Paint(PaintOf("White")); // the next two bars are a fuse from the stick of dynamite to the lamp
            builder.AddBar({x, 0.56f, z}, {x * 0.8f, 0.66f, z * 0.8f}, 0.014f, 5);
            builder.AddBar({x * 0.8f, 0.66f, z * 0.8f}, {0, 0.6f, 0}, 0.014f, 5);
        }
    }
    builder.Paint(PaintOf("Steel"));
    builder.AddBar({0, 0.46f, 0}, {0, 0.62f, 0}, 0.06f, 10);
    return builder.TakePlain();
}

/// Builds a seven-segment digit on all four sides of the clock.
std::shared_ptr<const platform::Mesh> Digit(int digit, float aside) {
    constexpr Vector2 Size{0.1f, 0.17f};
    constexpr float Width = 0.024f;
    constexpr const char* Segments[] = {"ABCDEF", "BC",     "ABGED", "ABGCD",   "FGBC",
                                        "AFGCD",  "AFGEDC", "ABC",   "ABCDEFG", "AFGBCD"};
    // Returns the segment's centre, and whether it is horizontal.
    const auto at = [&](char stroke) -> std::pair<Vector3, bool> {
        const float x = Size.x / 2, y = Size.y / 4;
        switch (stroke) {
        case 'A':
            return {{0, 2 * y, 0}, true};
        case 'G':
            return {{0, 0, 0}, true};
        case 'D':
            return {{0, -2 * y, 0}, true};
        case 'B':
            return {{-x, y, 0}, false}; // on the reader's right, because the reader looks towards -z
        case 'C':
            return {{-x, -y, 0}, false};
        case 'E':
            return {{x, -y, 0}, false};
        default:
            return {{x, y, 0}, false};
        }
    };
    MeshBuilder builder;
    builder.Paint(Red, 1);
    for (int side = 0; side < 4; ++side) {
        builder.SetFrame(btTransform(btQuaternion(btVector3(0, 1, 0), SIMD_HALF_PI * static_cast<float>(side)),
                                     btVector3(0, ClockHeight, 0)));
        for (const char* stroke = Segments[digit]; *stroke; ++stroke) {
            const auto [middle, isLying] = at(*stroke);
            // Half of ClockSide puts the middle of a segment into the clock's face, so half of its
            // 0.01 depth stands out. A lying segment is 0.1 - 0.024 = 0.076 long and fits exactly
            // between the upright ones.
            builder.AddBox(middle + Vector3(aside, 0, ClockSide / 2),
                           isLying ? Vector3(Size.x - Width, Width, 0.01f) : Vector3(Width, Size.y / 2, 0.01f));
        }
    }
    return builder.TakePlain();
}

using Digits = std::array<std::array<std::shared_ptr<const platform::Mesh>, 10>, 2>;

/// Builds the digits 0 to 9 for the tens and the ones of the bomb's countdown.
Digits AllDigits() {
    constexpr float Aside = 0.07f;
    Digits digits;
    for (int digit = 0; digit < 10; ++digit) {
        // The tens go to positive x, because that is the left for a reader who looks towards -z.
        digits[0][digit] = Digit(digit, Aside);
        digits[1][digit] = Digit(digit, -Aside);
    }
    return digits;
}

} // namespace

void BombView::OnCreated() {
    static const auto body = Body(); // shared by all bombs, like the digits
    static const Digits digits = AllDigits();
    Object().Add<platform::MeshView>(body, platform::Material());
    platform::SceneObject& clock = Object().AddChild("Clock");
    for (size_t place = 0; place < _digits.size(); ++place) {
        for (int digit = 0; digit < 10; ++digit) {
            platform::MeshView*& view = _digits[place][digit];
            // All twenty digits exist from the start and are hidden, so a change of time only
            // switches views on and off.
            view = &clock.Add<platform::MeshView>(digits[place][digit], platform::Material());
            view->SetEnabled(false);
        }
    }
    platform::SceneObject& lamp = Object().AddChild("Lamp");
    lamp.SetLocalPosition({0, 0.66f, 0});
    lamp.SetLocalScale({0.09f, 0.09f, 0.09f});
    lamp.Add<platform::MeshView>(platform::Meshes::Sphere(), platform::Material{.glow = 1});
    _lamp = &lamp.Add<shell::ColorSwitcherAnimation>(std::vector{Red, Color{0.14f, 0.02f, 0.02f}});
    // Starts in the state for an unknown time: no digits and the slowest blinking. It has to come
    // last, as Show uses the views and the lamp made above.
    Show(-1);
}

void BombView::Show(float secondsLeft) {
    constexpr float MaxInterval = 1.2f; // seconds between two flashes
    constexpr float MinInterval = 0.14f;
    constexpr float SpeedUpSeconds = 20; // seconds left when the blinking begins to speed up
    // With 10 seconds left the share is 0.5, which gives an interval of 0.67 seconds. It is halved
    // below, because one flash takes two steps, one for each of the lamp's colours.
    const float share = secondsLeft < 0 ? 1 : std::clamp(secondsLeft / SpeedUpSeconds, 0.0f, 1.0f);
    _lamp->step = std::lerp(MinInterval, MaxInterval, share) / 2;
    // Two places can show no more than 99. 7.9 seconds become 7, shown as 07. An unknown time ends
    // up as 0 here, but the check below keeps its digits hidden.
    const int whole = std::clamp(static_cast<int>(std::floor(secondsLeft)), 0, 99);
    const int shown[] = {whole / 10, whole % 10};
    for (size_t place = 0; place < _digits.size(); ++place) {
        for (int digit = 0; digit < 10; ++digit) {
            _digits[place][digit]->SetEnabled(secondsLeft >= 0 && digit == shown[place]);
        }
    }
}

} // namespace battle
