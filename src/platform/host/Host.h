#pragma once

#include "core/runtime/Scheduler.h"
#include "core/time/HostClock.h"
#include "platform/audio/AudioMixer.h"
#include "platform/collision/Collider.h"
#include "platform/drawing/DebugLines.h"
#include "platform/host/Graphics.h"
#include "platform/input/Input.h"
#include "platform/scene/Templates.h"
#include "platform/ui/Interface.h"

namespace platform {

/// Runs the frames of a game without a window: the same loop, clock and scheduler as with one. The caller says how much
/// time has passed, so equal calls give equal games.
class Host {
public:
    /// A longer frame (a stall, a breakpoint) slows the game down rather than making it catch up. Where others play,
    /// too, it may be core::TimingSettings::LongestSharedFrame.
    static constexpr float LongestFrameSeconds = 0.1f;

    ~Host();

    /// One frame: the interface takes its input, routines, fixed steps, updates, late updates, then what was to be
    /// destroyed or loaded, and the interface's layout.
    void Advance(double seconds);

    /// While nobody sees the game it goes on, but unheard and without the mouse, so that a match opens its menu.
    void SetHidden(bool isHidden);
    bool IsHidden() const { return _isHidden; }

    /// Tells the game that it ends; the loop around this host should stop then.
    void Quit();
    bool IsQuitting() const { return _isQuitting; }

    core::HostClock& Clock() { return _clock; }
    core::Scheduler& Scheduler() { return _scheduler; }
    platform::Templates& Templates() { return _templates; }
    SceneTree& Tree() { return _tree; }
    platform::Input& Input() { return _input; }
    platform::Interface& Interface() { return _interface; }
    DebugLines& Lines() { return _lines; }
    platform::AudioMixer& AudioMixer() { return _mixer; }
    platform::Colliders& Colliders() { return _colliders; }
    platform::Graphics& Graphics() { return _graphics; }

    /// Whether components draw their debug shapes.
    bool ShowsDebug() const { return _showsDebug; }
    void ShowDebug(bool isShown) { _showsDebug = isShown; }

private:
    core::HostClock _clock;
    core::Scheduler _scheduler;
    platform::Templates _templates;
    platform::Input _input;
    platform::Interface _interface;
    DebugLines _lines;
    platform::AudioMixer _mixer;
    platform::Colliders _colliders;
    platform::Graphics _graphics;
    SceneTree _tree;
    bool _isHidden = false;
    bool _isQuitting = false;
    bool _showsDebug = false;
};

} // namespace platform
