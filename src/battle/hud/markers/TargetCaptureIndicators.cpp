/*
 * Shows the progress of the local player's lock-on as a frame that shrinks and turns around each
 * target. Status signals create, restyle and return the frames, which are kept by target. Between
 * signals, Update polls the progress of targets that are still being captured.
 */
#include "battle/hud/markers/TargetCaptureIndicators.h"

#include "core/math/QuaternionUtility.h"

#include <cmath>

namespace battle {

using weapons::ECaptureStatus;

// With Problems, the frame disappears and only the hint is left. Every other status clears the
// hint, which a reused view may still contain.
void TargetCaptureIndicatorView::SetCaptureState(ECaptureStatus status) {
    _frame.area.Object().SetActive(status == ECaptureStatus::Capturing || status == ECaptureStatus::Captured);
    _frame.SetColor(status == ECaptureStatus::Captured ? settings.CapturedColor : settings.NormalColor);
    _hint.Set(status == ECaptureStatus::Problems ? "Windows/Battle.NoRoundForTarget" : "");
}

void TargetCaptureIndicatorView::SetCaptureProgress(float progress) {
    const float part = std::clamp(progress, 0.0f, 1.0f);
    // Halfway, the size factor is 2.5, so the lines are spread by 23 * 2.5 = 57.5 units and the
    // frame is turned by 30 degrees.
    _frame.Spread(settings.FrameSize / 2 * std::lerp(settings.StartSize, settings.EndSize, part));
    _frame.Stretch({std::lerp(settings.LineStartSize.x, settings.LineEndSize.x, part),
                    std::lerp(settings.LineStartSize.y, settings.LineEndSize.y, part)});
    _frame.area.Object().SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg(
        {0, 0, std::lerp(settings.StartAngle, settings.EndAngle, part)}));
}

void TargetCaptureIndicatorsPanelPresenter::Update(float) {
    for (TargetCaptureIndicatorView* frame : _frames.Active()) {
        const core::EntityId self = _localPlayer.EntityId();
        // Captured frames are skipped, so they keep the final progress that the signal handler
        // gave them.
        if (_capture.GetStatus(self, frame->TargetId) == ECaptureStatus::Capturing) {
            frame->SetCaptureProgress(_capture.GetCapturingProgress(self, frame->TargetId));
        }
    }
}

void TargetCaptureIndicatorsPanelPresenter::OnTargetCaptureStatusChanged(
    const weapons::TargetCaptureStatusChangedSignal& signal) {
    if (!view || !_localPlayer.IsLocal(signal.PlayerId)) {
        return;
    }
    if (signal.Status == ECaptureStatus::Empty) {
        _frames.ReturnIf([&](const auto& frame) { return frame.TargetId == signal.TargetId; });
    } else {
        // Get keeps to one frame per target across status changes. The progress must be set here,
        // since a reused frame still has its previous shape and Update only corrects it while
        // capturing.
        TargetCaptureIndicatorView& frame = _frames.Get(signal.TargetId);
        frame.SetCaptureProgress(signal.Status == ECaptureStatus::Captured ? 1 : 0);
        frame.SetCaptureState(signal.Status);
    }
}

} // namespace battle
