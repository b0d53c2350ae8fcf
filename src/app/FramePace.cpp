/*
 * Turns the time between display frames into game frames. Without a recording, the game simply
 * advances by that time. With one, the time is saved up in _owed and spent in steps of exactly the
 * recorded lengths, so a call may play no frame, one or several.
 */
#include "app/FramePace.h"

#include "core/mediation/EngineEvents.h"

namespace app {

net::IGameReplayer* FramePace::Recording() const {
    shell::ContainerController* containers = _game.Containers();
    const platform::Host& host = _game.Host();
    if (!containers || !containers->SceneContainer() || host.IsPaused() || _game.Host().Clock().isResting ||
        containers->GlobalContainer().Get<core::IEngineEventBlocker>().IsEngineEventsBlocked()) {
        return nullptr;
    }
    auto* replayer = containers->SceneContainer()->Find<net::IGameReplayer>();
    return replayer && replayer->NextFrameSeconds() ? replayer : nullptr;
}

bool FramePace::Advance(double seconds) {
    platform::Host& host = _game.Host();
    if (!Recording()) {
        _owed = 0;
        host.Advance(seconds);
        return true;
    }
    // The cap keeps a long stall from being followed by a long burst of frames.
    _owed = std::min<double>(_owed + seconds, platform::Host::LongestFrameSeconds);
    bool hasAdvanced = false;
    // Asked anew after each frame, because a frame can end the recording or pause the game.
    while (net::IGameReplayer* replayer = Recording()) {
        const float next = *replayer->NextFrameSeconds();
        // With recorded frames of 16.7 ms and a display at 6.9 ms, the first call owes 6.9, less
        // than 8.3, and waits; the second owes 13.9, plays, and leaves -2.8.
        if (_owed < next / 2) { // frames fall between those of the display
            break;
        }
        _owed -= next;
        if (std::exchange(hasAdvanced, true)) {
            host.Input().BeginFrame(); // nothing is pressed twice
        }
        replayer->TakeFrame();
        host.Advance(next);
    }
    return hasAdvanced;
}

} // namespace app
