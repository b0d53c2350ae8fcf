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

/// Runs the frames of a game. Works without a window, with the same loop, clock and scheduler. The caller passes the
/// elapsed time, so that runs can be reproduced exactly.
class Host {
public:
    /// The longest time that a frame can advance the game. After a longer frame (a stall, a breakpoint), the game slows
    /// down instead of catching up. In matches with other people, core::TimingSettings::MaxOnlineFrameSeconds applies
    /// instead.
    static constexpr float MaxFrameSeconds = 0.1f;

    ~Host();

    /// Runs one frame: first the interface's input, then coroutines, fixed steps, updates and late updates, then
    /// destruction and loading, and finally the interface's layout and the sounds.
    void Advance(double seconds);

    /// While hidden, the game continues, but it is silent and releases the mouse, which opens the menu of a match.
    void SetHidden(bool isHidden);
    bool IsHidden() const { return _isHidden; }

    /// Notifies the game that it is about to end. The loop around this host should then stop.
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
