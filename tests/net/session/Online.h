#pragma once

#include "RunUntil.h"
#include "net/LossyLink.h"
#include "net/session/NetworkGameSystem.h"
#include "net/session/ReconnectionController.h"
#include "net/session/SessionInstallers.h"
#include "players/registry/LocalPlayer.h"
#include "server/room/MatchRoom.h"

// A match on a server and its players, as if each player had a separate device.

namespace net {

using match::EGameplayState;

constexpr int32_t RoomId = 77;

/// A player who joins the match over a separate connection, which can be unplugged.
class Guest final : private match::INetworkStarter, private ILocalPlayerIdentity, private IMatchVisibility {
public:
    Guest(Transport& transport, int32_t port, const LinkFaults& faults = {})
        : link(port, faults), service(transport, settings), statusQuery(transport, settings) {
        connection.ConnectionStatusChanged().Subscribe(_lifetime, [this](bool isLost) { losses += isLost; });
        connection.ShowDisconnectedMessage().Subscribe(_lifetime, [this] { isGivenUp = true; });
        creator.OnError.Subscribe(_lifetime, [this](MorvanthNetworkErrors, const std::string& text) { fault = text; });
        creator.CreateNetworkGame("127.0.0.1", link.Port(), RoomId);
    }

    void Frame() {
        if (match && !isLoading) {
            match->Frame();
        }
    }
    bool Is(EGameplayState state) { return match && match->Get<match::IGameplayFsm>().CurrentState() == state; }
    core::EntityId Self() { return match->Get<players::ILocalPlayerProvider>().EntityId(); }
    core::Vector3 Place() {
        return match->Get<core::EntitiesContext>().Get<physics::PhysTransform>(Self())->Position();
    }
    std::string Score() { return MatchStatusWriter().Changes(match->Get<match::MatchStatus>()); }

    LossyLink link;
    game::NetworkSettings settings;
    GameNetworkService service;
    NetworkGameCreator creator{service, *this, *this, nullptr, nullptr};
    MatchStatusQuery statusQuery; // asks the queue about the match, if there is a queue
    ReconnectionController connection{creator, settings, nullptr, statusQuery};
    std::unique_ptr<bots::HeadlessMatch> match;
    bool isPredicted = false;
    bool isLoading = false; // this player's match is still loading, while all others wait
    bool hasMinimised = false;
    int losses = 0;
    bool isGivenUp = false;
    std::string fault;

private:
    players::PlayerInfo Info() const override { return {.Name = "Ada"}; }
    bool IsMatchVisible() const override { return !hasMinimised; }
    void SwitchForNetwork(const players::MatchInfo& info, std::function<void()> onLoaded) override {
        match.reset();
        match = std::make_unique<bots::HeadlessMatch>(info, match::StandaloneMatchSettings(),
                                                      [this](core::Container& parts) {
                                                          parts.Bind<players::LocalPlayerProvider>();
                                                          parts.BindInstance(service).As<IGameNetworkService>();
                                                          parts.BindInstance(static_cast<IMatchVisibility&>(*this));
                                                          core::RawInstaller::Install<RawOnlineInstaller>(parts);
                                                      });
        match->Get<game::NetworkSettings>().LocalPlayerPrediction = isPredicted;
        onLoaded();
    }
    void StartMatch() override { match->StartMatch(); }

    core::Lifetime _lifetime;
};

/// A room on a server, and the players who join it.
class Online {
public:
    explicit Online(size_t people, float matchSeconds = 0, const LinkFaults& faults = {}, bool isForTesters = false,
                    game::EScene scene = game::EScene::DeathmatchDay)
        : _room(_transport,
                {.id = RoomId,
                 .match = {.GameMode = game::EGameMode::Deathmatch, .Scene = scene, .Duration = matchSeconds},
                 .people = people,
                 .isForTesters = isForTesters}) {
        for (size_t i = 0; i < people; ++i) {
            guests.push_back(std::make_unique<Guest>(_transport, _room.Port(), faults));
        }
    }

    /// Advances the network, and runs a frame if one is due, at 60 frames per second of real time. Must be called in a
    /// loop.
    void Run() {
        const auto now = std::chrono::steady_clock::now();
        _scheduler.Advance(std::chrono::duration<float>(now - std::exchange(_last, now)).count());
        if (now >= _nextFrame) {
            _nextFrame += std::chrono::microseconds(16'667);
            onStep();
            _room.Update(match::StandaloneMatch::FrameSeconds);
            for (const auto& guest : guests) {
                guest->Frame();
            }
        }
    }
    /// Returns the server's match; null until all players have arrived or the waiting time is up.
    server::OnlineMatch* Server() { return _room.Match(); }
    /// Called before each step of the server.
    std::function<void()> onStep = [] {};
    template <class F>
    bool Until(F condition) {
        return RunUntil([this] { Run(); }, condition);
    }

private:
    core::Scheduler _scheduler;
    Transport _transport{_scheduler};
    server::MatchRoom _room;

public:
    std::vector<std::unique_ptr<Guest>> guests;

private:
    std::chrono::steady_clock::time_point _last = std::chrono::steady_clock::now();
    std::chrono::steady_clock::time_point _nextFrame = _last;
};

} // namespace net
