#pragma once

#include "app/game/Game.h"
#include "menu/MainWindow.h"
#include "net/LossyLink.h"
#include "net/VirtualTime.h"
#include "net/session/NetworkGameCreator.h"
#include "players/registry/LocalPlayer.h"
#include "server/room/MatchRoom.h"
#include "weapons/Weapons.h"

#include <thread>

namespace app {

/// The whole game of a player in an online match, behind a simulated network.
struct OnlinePlayer {
    LossyLink link;
    double frameSeconds;
    double nextFrame = 0; // in seconds since the start, like the following time
    double lastFrame = 0;
    std::function<void()> onFrame = [] {}; // called before each frame
    core::EntityId self;
    Game game{GameSettings()};

    core::Container* Scene() { return game.Containers() ? game.Containers()->SceneContainer() : nullptr; }
    core::Container& Match() { return game.Match(); }
};

/// A match on a server, and the whole games of its players. Everything runs in one process and in virtual time.
class OnlineMatchup {
public:
    /// Adds a player for each link. `prepare` is called with each project's container before the player joins.
    OnlineMatchup(
        game::EGameMode mode, const std::vector<LinkFaults>& links, bool isPredicted, double frameSeconds,
        game::EScene scene = game::EScene::DeathmatchDay,
        const std::function<void(core::Container& project)>& prepare = [](auto&) {})
        : _room(
              _transport,
              {.id = RoomId, .match = {.GameMode = mode, .Scene = scene, .Duration = 10000}, .people = links.size()}) {
        for (const LinkFaults& faults : links) {
            Join(faults, isPredicted, frameSeconds, prepare);
        }
        Until([&] {
            return _room.Match() && std::ranges::all_of(players, [](const auto& player) {
                       core::Container* match = player->Scene();
                       return match && match->Find<match::IGameplayFsm>() &&
                              match->Get<match::IGameplayFsm>().CurrentState() == match::EGameplayState::GameProcess;
                   });
        });
        for (const auto& player : players) {
            player->self = player->Match().Get<players::ILocalPlayerProvider>().EntityId();
        }
    }

    /// Starts another player's game and joins the match. In a running match, the player replaces a bot.
    OnlinePlayer& Join(
        const LinkFaults& faults, bool isPredicted, double frameSeconds,
        const std::function<void(core::Container& project)>& prepare = [](auto&) {}) {
        players.emplace_back(new OnlinePlayer{.link{_room.Port(), faults}, .frameSeconds = frameSeconds});
        OnlinePlayer& player = *players.back();
        player.nextFrame = player.lastFrame = Now();
        Until([&] {
            core::Container* scene = player.Scene();
            return scene && scene->Find<menu::MainWindowPresenter>() &&
                   scene->Get<menu::MainWindowPresenter>().IsOpened();
        });
        core::Container& project = player.game.Containers()->GlobalContainer();
        project.Get<game::NetworkSettings>().LocalPlayerPrediction = isPredicted;
        prepare(project);
        if (_room.Match()) {
            _room.TryToAdd();
        }
        project.Get<net::NetworkGameCreator>().CreateNetworkGame("127.0.0.1", player.link.Port(), RoomId);
        return player;
    }

    server::OnlineMatch& Server() { return *_room.Match(); }
    template <class T>
    T& There(core::EntityId player) {
        return *Server().Get<core::EntitiesContext>().Get<T>(player);
    }

    /// Gives the player enough ammunition to reload. Leaves a good reserve as it is: the server only sends a magazine
    /// and its reserve if they differ from the last ones, which they always do in a normal match.
    void Refill(OnlinePlayer& player) {
        for (core::Container* match : {&player.Match(), &Server().Container()}) {
            const auto hands = match->Get<core::EntitiesContext>().Get<weapons::Weapon>(player.self);
            const auto& gun = hands->WeaponInstance;
            if (gun && gun->MagazineMax > 0 && gun->MagazineStorage < 200) {
                gun->MagazineStorage = 500;
            }
        }
    }

    /// Returns the seconds since the start.
    double Now() const { return std::chrono::duration<double>(Clock::now() - _start).count(); }
    /// Plays until the first player's next frame is over.
    void Frame() {
        for (const int frame = _frames; frame == _frames; std::this_thread::sleep_for(std::chrono::milliseconds(1))) {
            const double now = Now();
            _scheduler.Advance(static_cast<float>(now - std::exchange(_lastLoop, now)));
            if (now >= _nextStep) {
                _nextStep += StepSeconds;
                onStep();
                _room.Update(static_cast<float>(StepSeconds));
            }
            for (const auto& player : players) {
                if (now >= player->nextFrame) {
                    player->nextFrame += player->frameSeconds;
                    player->onFrame();
                    player->game.Host().Advance(now - std::exchange(player->lastFrame, now));
                    player->game.Host().Input().BeginFrame();
                    _frames += player == players.front();
                }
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
        Until([] { return false; }, seconds);
    }

    /// Stops the server and its match for some time, as on a busy machine.
    void StallServer(double seconds) { _nextStep += seconds; }

    static constexpr double StepSeconds = match::StandaloneMatch::FrameSeconds;

    std::function<void()> onStep = [] {}; // called before each step of the server

private:
    using Clock = std::chrono::steady_clock;

    static constexpr int32_t RoomId = 77;

    VirtualTime _time;
    core::Scheduler _scheduler;
    net::Transport _transport{_scheduler, 8}; // milliseconds between checks for data, as on a server
    server::MatchRoom _room;
    const Clock::time_point _start = Clock::now();
    double _lastLoop = 0; // in seconds since `_start`, like the following time
    double _nextStep = 0;
    int _frames = 0;

public:
    std::vector<std::unique_ptr<OnlinePlayer>> players;
};

/// The whole game in a deathmatch on a server, with bots.
class ConnectedGame : public OnlineMatchup {
public:
    ConnectedGame(const LinkFaults& faults, bool isPredicted, double frameLength)
        : OnlineMatchup(game::EGameMode::Deathmatch, {faults}, isPredicted, frameLength) {}

    core::Container& Client() { return game.Match(); }
    template <class T>
    T& Here(core::EntityId player) {
        return *Client().Get<core::EntitiesContext>().Get<T>(player);
    }

    double& frameSeconds = players.front()->frameSeconds;
    std::function<void()>& onFrame = players.front()->onFrame;
    const core::EntityId self = players.front()->self;
    Game& game = players.front()->game;
};

} // namespace app
