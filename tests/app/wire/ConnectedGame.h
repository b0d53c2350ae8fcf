#pragma once

#include "app/game/Game.h"
#include "menu/MainWindow.h"
#include "net/LossyLink.h"
#include "net/session/NetworkGameCreator.h"
#include "players/registry/LocalPlayer.h"
#include "server/room/MatchRoom.h"

#include <thread>

namespace app {

/// The whole game in a deathmatch on a server, which runs in the same process but behind a simulated network. Plays in
/// real time.
class ConnectedGame {
public:
    ConnectedGame(const LinkFaults& faults, bool isPredicted, double frameLength)
        : frameSeconds(frameLength),
          _room(_transport, {.id = RoomId,
                             .match = {.GameMode = game::EGameMode::Deathmatch,
                                       .Scene = game::EScene::DeathmatchDay,
                                       .Duration = 10000},
                             .people = 1}),
          _link(_room.Port(), faults) {
        Until([&] {
            core::Container* scene = Scene();
            return scene && scene->Find<menu::MainWindowPresenter>() &&
                   scene->Get<menu::MainWindowPresenter>().IsOpened();
        });
        core::Container& project = game.Containers()->GlobalContainer();
        project.Get<game::NetworkSettings>().LocalPlayerPrediction = isPredicted;
        project.Get<net::NetworkGameCreator>().CreateNetworkGame("127.0.0.1", _link.Port(), RoomId);
        Until([&] {
            core::Container* match = Scene();
            return _room.Match() && match && match->Find<match::IGameplayFsm>() &&
                   match->Get<match::IGameplayFsm>().CurrentState() == match::EGameplayState::GameProcess;
        });
        self = Client().Get<players::ILocalPlayerProvider>().EntityId();
    }

    server::OnlineMatch& Server() { return *_room.Match(); }
    core::Container& Client() { return game.Match(); }
    template <class T>
    T& Here(core::EntityId player) {
        return *Client().Get<core::EntitiesContext>().Get<T>(player);
    }
    template <class T>
    T& There(core::EntityId player) {
        return *Server().Get<core::EntitiesContext>().Get<T>(player);
    }

    /// Waits until the next frame is due, plays it, and runs the server in the meantime.
    void Frame() {
        for (;; std::this_thread::sleep_for(std::chrono::microseconds(300))) {
            const double now = Now();
            _scheduler.Advance(static_cast<float>(now - std::exchange(_lastLoop, now)));
            if (now >= _nextStep) {
                _nextStep = std::max(_nextStep + StepSeconds, now - MaxLag);
                onStep();
                _room.Update(static_cast<float>(StepSeconds));
            }
            if (now >= _nextFrame) {
                _nextFrame = std::max(_nextFrame + frameSeconds, now - MaxLag);
                ++_frames;
                _lateFrames += now - _lastFrame > frameSeconds * 1.5;
                onFrame();
                game.Host().Advance(now - std::exchange(_lastFrame, now));
                game.Host().Input().BeginFrame();
                return;
            }
        }
    }
    /// Plays until the condition is met. Returns false if that takes too long.
    template <class F>
    bool Until(F condition, double seconds = 60) {
        const double end = Now() + seconds;
        while (!condition()) {
            if (Now() > end) {
                return false;
            }
            Frame();
        }
        return true;
    }
    void Play(double seconds) {
        _frames = _lateFrames = 0;
        Until([] { return false; }, seconds);
    }
    /// Whether the machine has been fast enough since the last call to Play began.
    bool KeptPace() const { return _lateFrames * 20 < _frames; }

    static constexpr double StepSeconds = match::StandaloneMatch::FrameSeconds;

    double frameSeconds;
    std::function<void()> onStep = [] {};  // called before each step of the server
    std::function<void()> onFrame = [] {}; // called before each frame
    core::EntityId self;

private:
    using Clock = std::chrono::steady_clock;

    static constexpr int32_t RoomId = 77;
    static constexpr double MaxLag = 0.1; // seconds that the game and the server catch up on after a delay

    core::Container* Scene() { return game.Containers() ? game.Containers()->SceneContainer() : nullptr; }
    double Now() const { return std::chrono::duration<double>(Clock::now() - _start).count(); }

    core::Scheduler _scheduler;
    net::Transport _transport{_scheduler, 8}; // milliseconds between checks for data, as on a server
    server::MatchRoom _room;
    LossyLink _link;
    const Clock::time_point _start = Clock::now();
    double _lastLoop = 0; // in seconds since `_start`, like the following times
    double _nextStep = 0;
    double _nextFrame = 0;
    double _lastFrame = 0;
    int _frames = 0;
    int _lateFrames = 0;

public:
    Game game{GameSettings()};
};

} // namespace app
