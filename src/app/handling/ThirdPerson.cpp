/*
 * Plays a match on each of two maps with a KeyboardPlayer in third person, and prints how often
 * the camera and the crosshair jump and how long the camera is inside the body. One function runs
 * in each frame: it presses V if needed, lets the player act, and hands the camera's offset and
 * the crosshair's place to two JumpCounters. Counters and totals are shared by both matches.
 */
#include "app/handling/KeyboardPlayer.h"
#include "app/handling/Trials.h"
#include "battle/cameras/Cameras.h"
#include "battle/hud/panels/CrosshairPanel.h"
#include "battle/players/BodyView.h"
#include "core/random/RandomProvider.h"

#include <cstdio>

namespace app {

namespace {

using platform::Key;

/// Counts sudden changes of a value that is reported in each frame.
class JumpCounter {
public:
    /// Counts a jump if the value has changed by more than `limit` within the last frames.
    void Watch(const core::Vector3& value, float limit, size_t frames) {
        _last.push_back(value);
        // Keeps one value more than the number of frames, so with 2 frames the newest is compared
        // with the one from two frames ago.
        if (_last.size() > frames + 1) {
            _last.erase(_last.begin());
        }
        if (value.distance(_last.front()) > limit) {
            ++jumps;
            // Otherwise the old value would stay in the list, and the same jump would count again
            // in the next frames.
            _last.clear();
        }
    }
    void Forget() { _last.clear(); }

    int jumps = 0;

private:
    std::vector<core::Vector3> _last;
};

} // namespace

void PrintThirdPersonView(int32_t framesPerSecond) {
    constexpr double MatchSeconds = 120;
    constexpr float HiddenBody = 1.35f;   // metres from the eyes; closer to them, the camera hides the body
    constexpr float CameraJump = 0.6f;    // metres
    constexpr float CrosshairJump = 12;   // UI units
    constexpr double JumpSeconds = 0.034; // at most
    JumpCounter camera;
    JumpCounter crosshair;
    int frames = 0;
    int closeFrames = 0;
    for (const char* map : {"Arena", "Depot"}) {
        core::SeedProcess(1);
        Range range(framesPerSecond,
                    {.mode = game::EGameMode::Deathmatch, .map = map, .language = "English", .seed = 1});
        KeyboardPlayer player(range.Game(), 1, static_cast<float>(range.frameSeconds));
        const auto& cameras = range.Get<battle::ICameraSwitchController>();
        const auto& hud = *range.Game().Host().Tree().Find("Canvas")->FindInChildren<battle::CrosshairPanelView>();
        // At a low frame rate the time may be shorter than one frame, but a comparison needs at
        // least the previous one.
        const auto jumpFrames = static_cast<size_t>(std::max(range.FramesIn(JumpSeconds), 1));
        range.Play(MatchSeconds, [&] {
            const battle::CameraId& shown = cameras.Current()->Id();
            const bool isFirstPerson = player.IsAlive() && shown == battle::CameraIds::Fps;
            range.Hold(Key::V, isFirstPerson && !range.Input().IsDown(Key::V)); // after each respawn
            player.Play();
            if (!player.IsAlive() || shown != battle::CameraIds::Tps) {
                // The way from the old place to the one after a respawn or a change of camera is
                // no jump, so both counters start afresh.
                camera.Forget();
                return crosshair.Forget();
            }
            const platform::SceneObject& eyes =
                *range.Of<battle::BodyView>(range.self)
                     .AttachPointsView->GetTransform(battle::EAttachPointKeys::DefaultCamera);
            const core::Vector3& position = range.Get<battle::IMainCameraProvider>().Get().Object().Position();
            // Measured in the space of the eyes, so that walking and turning, which move eyes and
            // camera together, do not count as jumps.
            const core::Vector3 offset = quatRotate(eyes.Rotation().inverse(), position - eyes.Position());
            const platform::Vector2& place = hud.panel.placement.position;
            camera.Watch(offset, CameraJump, jumpFrames);
            crosshair.Watch({place.x, place.y, 0}, CrosshairJump, jumpFrames);
            closeFrames += offset.length() < HiddenBody;
            ++frames;
        });
    }
    // 7200 counted frames at 60 per second are 2 minutes. Frames without the third-person view are
    // left out.
    const double minutes = frames / 60.0 / framesPerSecond;
    std::printf("matches in third person    the camera is in the body for %.1f %% of the time and jumps %.0f times a "
                "minute, and the crosshair %.0f times\n",
                100.0 * closeFrames / frames, camera.jumps / minutes, crosshair.jumps / minutes);
}

} // namespace app
