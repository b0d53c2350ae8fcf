/*
 * Drives components of the user interface with simulated touches and time, and checks how they
 * turn a model, report presses and animate an image. A touch is set on the host's input and
 * followed by one frame, so its effect can be checked right after the call. Time passes only in
 * Wait(), in fixed steps, which makes the moments of the checks repeatable.
 */
#include "core/math/QuaternionUtility.h"
#include "platform/host/Host.h"
#include "platform/ui/Build.h"
#include "platform/ui/Dragging.h"
#include "shell/windows/Animations.h"
#include "shell/windows/PressButtons.h"

#include <gmock/gmock.h>

using namespace platform;
using namespace shell;
using testing::ElementsAre;

namespace {

class ComponentsTest : public testing::Test {
protected:
    void Wait(float seconds) {
        // The subtracted millisecond keeps rounding from adding a frame: Wait(0.1f) runs at 0 and
        // 0.05 and stops at 0.1, which makes two frames.
        for (float time = 0; time < seconds - 0.001f; time += 0.05f) {
            host.Advance(0.05);
            host.Input().BeginFrame();
        }
    }
    /// Starts, moves or ends a touch. `x` is in pixels from the left edge of the screen.
    void Touch(PointerChange::Kind kind, float x, int finger = 0) {
        host.Input().SetPointer(kind, {finger, {x, 360}});
        Wait(0.05f);
    }

    Host host;
    Rectangle& canvas = AddCanvas(host.Tree(), host.Interface());
};

} // namespace

TEST_F(ComponentsTest, DraggingTurnsTheModelAndSetsItsDirectionOfRotation) {
    SceneObject& model = host.Tree().Add("Model");
    auto& turner = model.Add<DragTargetBehaviour>();
    Rectangle& area = AddRectangle(canvas, "Drag area", Placement::Fill());
    area.isTouchable = true;
    area.Object().Add<DragHandlerComponent>().Init(turner);
    const auto yaw = [&] {
        // Brings the angle into the range from -180 to 180, so 310 is read as -50.
        return std::remainder(core::QuaternionUtility::GetYawPitchRollDeg(model.Rotation()).y(), 360.0f);
    };
    turner.autoRotationSpeed = 0;
    Wait(0.1f);

    Touch(PointerChange::Kind::Down, 600);
    Touch(PointerChange::Kind::Move, 700);
    // A drag of 100 pixels to the right turns the model by -50 degrees, i.e. half a degree per
    // pixel.
    EXPECT_NEAR(yaw(), -50, 0.01f);
    Touch(PointerChange::Kind::Down, 100, 1);
    Touch(PointerChange::Kind::Move, 800);
    EXPECT_NEAR(yaw(), -50, 0.01f) << "two fingers don't turn the model";
    Touch(PointerChange::Kind::Up, 800);
    // The speed is positive, but the last drag turned the model the negative way, so one second
    // takes it from -50 to -55.
    turner.autoRotationSpeed = 5;
    Wait(1);
    EXPECT_NEAR(yaw(), -55, 0.1f);

    turner.autoRotationSpeed = 0;
    Touch(PointerChange::Kind::Up, 100, 1);
    Touch(PointerChange::Kind::Down, 600);
    Touch(PointerChange::Kind::Move, 700);
    area.Object().SetActive(false); // e.g. because a key closes the window
    // The touch ends while the area is inactive. If the old drag were still going on afterwards,
    // the next touch would turn the model by the distance from 700 to 200.
    Touch(PointerChange::Kind::Up, 700);
    area.Object().SetActive(true);
    Wait(0.05f);
    const float before = yaw();
    Touch(PointerChange::Kind::Down, 200);
    Touch(PointerChange::Kind::Move, 210);
    EXPECT_NEAR(yaw(), before - 5, 0.1f) << "another drag begins where the model is";
}

TEST_F(ComponentsTest, PressButtonsReportPressAndRelease) {
    Rectangle& area = AddRectangle(canvas, "Fire", Placement::Fill());
    area.isTouchable = true;
    auto& fire = area.Object().Add<PressButton>();
    std::vector<bool> received;
    fire.Subscribe([&](bool isPressed) { received.push_back(isPressed); });
    Wait(0.1f);
    Touch(PointerChange::Kind::Down, 600);
    Touch(PointerChange::Kind::Up, 600);
    EXPECT_THAT(received, ElementsAre(true, false));

    received.clear();
    // Both subscriptions fill the same list, so the three reports below are their sum over one
    // frame of Touch() and two of Wait().
    fire.Subscribe([&](bool isPressed) { received.push_back(isPressed); }, true);
    Touch(PointerChange::Kind::Down, 600);
    Wait(0.1f);
    EXPECT_THAT(received, ElementsAre(true, true, true));
    fire.Object().SetActive(false);
    fire.Object().SetActive(true);
    // Cleared once the button is back, so the expected release arrives in the next frame, although
    // the finger was never lifted.
    received.clear();
    Wait(0.05f);
    EXPECT_THAT(received, ElementsAre(false)) << "hiding the button releases it";
}

TEST_F(ComponentsTest, AnimationsRestoreTheOriginalStateWhenTheyStop) {
    Image& image = AddImage(canvas, Placement::Fill(), Sprite::Plain(), Color{});
    auto& flash = image.Object().Add<FlashingColorAnimation>();
    auto& swing = image.Object().Add<OscillationAnimation>();
    // Compares exactly, so the animations must put back the original values and not just come
    // close to them.
    const auto isAtRest = [&] {
        return image.tint.upper == Color{} && image.Object().LocalScale() == btVector3(1, 1, 1);
    };
    // The checks fall at 0.45, 0.75, 2.75 and 4.25 seconds: before the first effect, during it,
    // after it and during a repetition.
    Wait(0.45f);
    EXPECT_TRUE(isAtRest());
    Wait(0.3f);
    EXPECT_LT(image.tint.upper.g, 0.5f);
    EXPECT_FALSE(isAtRest());
    Wait(2);
    EXPECT_TRUE(isAtRest());
    Wait(1.5f);
    EXPECT_FALSE(isAtRest()) << "the animations repeat";
    // Switched off in the middle of an effect and checked before another frame passes, so
    // disabling must itself restore the image.
    flash.SetEnabled(false);
    swing.SetEnabled(false);
    EXPECT_TRUE(isAtRest());
    Wait(1);
    EXPECT_TRUE(isAtRest());

    // The expected values show the curve running forth and back: 1 after 0.5 seconds, 0.2 after 1
    // and 1 again after 1.5.
    image.Object().Add<ImageFlicker>(core::CustomCurve::EaseInOut(0, 0.2f, 0.5f, 1));
    for (const float seen : {1.0f, 0.2f, 1.0f}) {
        Wait(0.5f);
        EXPECT_NEAR(image.Area().alpha, seen, 0.05f);
    }
}
