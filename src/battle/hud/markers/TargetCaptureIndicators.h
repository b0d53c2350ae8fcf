#pragma once

#include "battle/hud/markers/WorldPositionToScreen.h"
#include "battle/hud/screen/RadialLines.h"
#include "battle/players/LocalPlayer.h"
#include "weapons/TargetCapture.h"

namespace battle {

/// The animation of the frame around a target, from the beginning of the lock-on to its end.
struct IndicatorAnimationSettings {
    float StartAngle = 60; // degrees
    float EndAngle = 0;
    float StartSize = 4; // multiple of FrameSize
    float EndSize = 1;
    float FrameSize = 46;
    platform::Vector2 LineStartSize{1.2f, 2}; // multiples of the lines' length and width
    platform::Vector2 LineEndSize{1, 1};
    Color NormalColor = HudStyle::White;
    Color CapturedColor = HudStyle::Red;
    float SizeDeltaFactor = 0.012f; // fraction of the frame's size lost per metre of distance
    float MinSize = 0.6f;
};

/// A frame that closes in on a target while a weapon locks on to it.
class TargetCaptureIndicatorView final : public WorldPositionToScreen {
public:
    explicit TargetCaptureIndicatorView(Rectangle& area) : WorldPositionToScreen(area, {.Height = 0.7f}) {}

    void SetCaptureState(weapons::ECaptureStatus status);
    void SetCaptureProgress(float progress);

    IndicatorAnimationSettings settings;

private:
    void OnPlaced() override { SetSize(ScaleForDistance(settings.SizeDeltaFactor, settings.MinSize)); }

    RadialLines _frame{area, Placement::Middle({}),
                       RadialLines::Form{.length = 26, .width = 3, .isPerpendicular = true}};
    Text& _hint = AddHudText(area, Placement::Middle({320, 24}), Style::Small);
};

/// Frames the targets that the local player's weapon locks on to.
class TargetCaptureIndicatorsPanelPresenter final
    : public core::Extends<AHudPanelPresenter<MarkersPanelView, EPanelType::TargetCaptureIndicatorsPanel>,
                           core::IUpdatable, weapons::ITargetCaptureStatusChangedListener> {
public:
    TargetCaptureIndicatorsPanelPresenter(shell::CanvasProvider& canvas, WorldPositionToScreenDatabase& markers,
                                          const weapons::ITargetCaptureController& capture,
                                          const ILocalPlayerProvider& localPlayer)
        : Extends(canvas), _frames(markers, view->panel), _capture(capture), _localPlayer(localPlayer) {}

    void Update(float deltaTime) override;
    void OnTargetCaptureStatusChanged(const weapons::TargetCaptureStatusChangedSignal& signal) override;

private:
    WorldPositionToScreenPool<TargetCaptureIndicatorView> _frames;
    const weapons::ITargetCaptureController& _capture;
    const ILocalPlayerProvider& _localPlayer;
};

} // namespace battle
