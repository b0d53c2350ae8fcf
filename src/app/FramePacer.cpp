#include "app/FramePacer.h"

#include "core/mediation/EngineEvents.h"

#include <chrono>

namespace app {

net::IGameReplayer* FramePacer::Replayer() const {
    shell::ContainerController* containers = _game.Containers();
    if (!containers || !containers->SceneContainer() || _game.Host().Clock().isPaused ||
        containers->GlobalContainer().Get<core::IEngineEventBlocker>().IsEngineEventsBlocked()) {
        return nullptr;
    }
    return containers->SceneContainer()->Find<net::IGameReplayer>();
}

net::IGameReplayer* FramePacer::Recording() const {
    net::IGameReplayer* replayer = Replayer();
    return replayer && replayer->NextFrameSeconds() ? replayer : nullptr;
}

void FramePacer::Skip(net::IGameReplayer& replayer) {
    constexpr std::chrono::milliseconds Moment(50);
    constexpr float FrameSeconds = 1.0f / 60; // for recorded states, which can be played at any frame rate
    const auto end = std::chrono::steady_clock::now() + Moment;
    while (Replayer() == &replayer && replayer.IsSkipping() && std::chrono::steady_clock::now() < end) {
        const std::optional<float> recorded = replayer.NextFrameSeconds();
        if (recorded) {
            replayer.TakeFrame();
        }
        _game.Host().Advance(recorded.value_or(FrameSeconds));
        _game.Host().Input().BeginFrame(); // so that a key press isn't counted again in the next frame
    }
}

bool FramePacer::Advance(double seconds) {
    platform::Host& host = _game.Host();
    net::IGameReplayer* replayed = Replayer();
    const bool isSkipping = replayed && replayed->IsSkipping();
    if (std::exchange(_isSkipping, isSkipping) != isSkipping) {
        host.AudioMixer().SetPaused(isSkipping);
    }
    if (isSkipping) {
        Skip(*replayed);
        return true;
    }
    if (!Recording()) {
        _pendingSeconds = 0;
        host.Advance(seconds);
        return true;
    }
    _pendingSeconds = std::min<double>(_pendingSeconds + seconds, platform::Host::MaxFrameSeconds);
    bool hasAdvanced = false;
    while (net::IGameReplayer* replayer = Recording()) {
        const float next = *replayer->NextFrameSeconds();
        // Rounds to the nearest frame, because recorded frames rarely coincide with the display's.
        if (_pendingSeconds < next / 2) {
            break;
        }
        _pendingSeconds -= next;
        if (std::exchange(hasAdvanced, true)) {
            host.Input().BeginFrame(); // so that a key press isn't counted again in the next frame
        }
        replayer->TakeFrame();
        host.Advance(next);
    }
    return hasAdvanced;
}

} // namespace app
