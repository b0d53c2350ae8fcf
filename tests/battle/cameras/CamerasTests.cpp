/*
 * Exercises camera switching, blend lookup, the walking camera and quality levels with objects
 * built by hand, without a running match. For the switching tests, a fixture joins the controller
 * to three still cameras, a settings object in memory and a bus. Every switch signal is written
 * down as "previous>current" text, so a test can compare both the order and the number of
 * switches. The walking camera takes its time from a host that the test advances itself.
 */
#include "battle/cameras/CameraSwitchController.h"
#include "battle/cameras/DeathCameras.h"
#include "battle/cameras/PostProcessing.h"
#include "core/LogCapture.h"

#include <gtest/gtest.h>

namespace battle {

namespace {

using BlendStyle = platform::CameraBlendDefinition::Style;

// Remembers the last activation that it was given, which lets a test see which camera is on
// without rendering anything.
struct StillCamera final : ICameraController {
    explicit StillCamera(const CameraId& id) : id(id) {}

    const CameraId& Id() const override { return id; }
    void SetActive(bool isActive) override { isOn = isActive; }
    core::Ray GetAim() const override { return {}; }
    void Rotate(const core::Vector2&) override {}
    float FieldOfView() const override { return 60; }
    float Aspect() const override { return 1; }

    CameraId id;
    bool isOn = false;
};

struct CameraSettings final : shell::ICameraSettings {
    std::string DefaultCamera() const override { return id; }
    void SetDefaultCamera(const std::string& camera) override { id = camera; }
    std::string id = "FPS";
};

/// The first-person, third-person and aiming cameras.
struct Cameras {
    Cameras() {
        // The handler writes to this object through the captured pointer, so the fixture must stay
        // where it was built.
        bus.Subscribe<CameraSwitchedSignal>(subscriptions, [this](const CameraSwitchedSignal& signal) {
            switches.push_back(signal.PreviousId.ToText() + ">" + signal.CurrentId.ToText());
        });
    }

    platform::Host host;
    MainCamera main{host};
    // Members are built in order of declaration. The cameras come before the table that points to
    // them, and the table, bus, settings and blends come before the controller that refers to
    // them.
    StillCamera fps{CameraIds::Fps}, tps{CameraIds::Tps}, aim{CameraIds::Aim};
    CamerasDatabase table{core::List<ICameraController>({&fps, &tps, &aim})};
    CameraSignalBus bus;
    CameraSettings settings;
    CameraBlendConfig blendConfig;
    RigCameraBlendController blends{main, blendConfig};
    CameraSwitchController controller{table, bus, settings, blends};
    std::vector<std::string> switches;
    core::Lifetime subscriptions;
};

} // namespace

TEST(CameraSwitch, KeepsOneCameraActiveAndSignalsEachChangeOnce) {
    Cameras cameras;
    CameraSwitchController& controller = cameras.controller;
    EXPECT_FALSE(controller.Current());
    controller.SetDefaultCamera(false);
    controller.SetCamera(CameraIds::Fps, true);
    controller.SetCamera(CameraIds::Tps, false);
    // Three calls give two signals, because asking for FPS twice counts as one change. The very
    // first switch has no previous camera and reports the new id on both sides.
    EXPECT_EQ(cameras.switches, (std::vector<std::string>{"FPS>FPS", "FPS>TPS"}));
    EXPECT_FALSE(cameras.fps.isOn);
    EXPECT_TRUE(cameras.tps.isOn);

    LogCapture log;
    controller.SetCamera(CameraId("Nowhere"), false);
    EXPECT_EQ(controller.Current(), &cameras.tps);
    EXPECT_TRUE(cameras.tps.isOn) << "an unknown camera must not replace the active one";
    EXPECT_EQ(cameras.switches.size(), 2);
    EXPECT_EQ(log.Take().size(), 1);
}

TEST(CameraSwitch, TogglesTheDefaultCameraOnlyWhileItIsActive) {
    Cameras cameras;
    // The default is FPS while the aiming camera is on, so the first toggle must leave the setting
    // alone. Once FPS itself is active, the same call changes the setting to TPS.
    cameras.controller.SetCamera(CameraIds::Aim, true);
    cameras.controller.ToggleDefaultCamera();
    EXPECT_EQ(cameras.settings.id, "FPS");
    cameras.controller.SetDefaultCamera(true);
    cameras.controller.ToggleDefaultCamera();
    EXPECT_EQ(cameras.settings.id, "TPS");
    EXPECT_EQ(cameras.controller.Current(), &cameras.fps) << "only the default has changed, not the active camera";
}

TEST(CameraSwitch, RejectsDuplicateIds) {
    Cameras cameras;
    EXPECT_THROW(cameras.table.Add(CameraIds::Fps, cameras.fps), core::ArgumentError);
}

TEST(CameraBlends, PreferExactEntriesOverThoseForAnyCamera) {
    const auto entry = [](const char* from, const char* to, float time) {
        return CustomBlend{from, to, {BlendStyle::Linear, time}};
    };
    // FPS to TPS fits four of these entries. The result of 3 shows that a match on the target
    // beats a match on the source (1), and that the later of two equal entries wins (3 over 2).
    // The entry from Any to Any is not used as a fallback: Sniper to Kill gives 0, not 5.
    const CameraBlendConfig blends{{entry("FPS", "Any", 1), entry("Any", "TPS", 2), entry("Any", "TPS", 3),
                                    entry("Aim", "TPS", 4), entry("Any", "Any", 5)}};
    const auto timeOf = [&](const char* from, const char* to) {
        const auto* blend = blends.GetBlendDefinition(CameraId(from), CameraId(to));
        // A missing blend becomes 0, which can't be confused with an entry, as their times run
        // from 1 to 5.
        return blend ? blend->_time : 0;
    };
    EXPECT_EQ(timeOf("Aim", "TPS"), 4);
    EXPECT_EQ(timeOf("FPS", "TPS"), 3);
    EXPECT_EQ(timeOf("FPS", "Kill"), 1);
    EXPECT_EQ(timeOf("Sniper", "Kill"), 0);
}

TEST(WalkingCamera, MovesItsTargetSidewaysWhileActive) {
    platform::Host host;
    MainCamera main(host);
    WalkingCameraController camera(main);
    platform::SceneObject& target = host.Tree().Add("Target");
    target.SetPosition({1, 2, 3});
    camera.Attach(target);
    host.Advance(0.1);
    EXPECT_EQ(target.Position().x(), 1);
    camera.SetActive(true);
    // Ten frames of 0.1 s make one second, in which the target goes from x = 1 to x = 2. The frame
    // before activation must not count.
    for (int frame = 0; frame < 10; ++frame) {
        host.Advance(0.1);
    }
    EXPECT_NEAR(target.Position().x(), 2, 0.001f);
    EXPECT_NEAR(main.Get().Object().Position().x(), 2, 0.001f);
}

TEST(PostProcessing, ClampsTheQualityLevel) {
    // The first level alone has effects switched off and the last alone has depth of field, so
    // each end can be recognised: -1 must give level 0, and 5 must give level 2.
    const PostProcessingSettings settings{{{false, {}}, {true, {}}, {true, {.DepthOfField = 1}}}};
    EXPECT_FALSE(settings.GetQualitySettings(-1).PostProcessing);
    EXPECT_EQ(settings.GetQualitySettings(5).Profile.DepthOfField, 1);
}

} // namespace battle
