#include "RunUntil.h"
#include "net/BadLine.h"
#include "net/session/ReconnectionController.h"
#include "net/session/SessionInstallers.h"
#include "net/session/SmallServer.h"
#include "players/registry/LocalPlayer.h"

#include <gmock/gmock.h>

// A match that somebody else plays, as the player of this device lives it.

namespace {

using namespace net;
using players::EInputCommand;

/// A server and a player, and a line between them whose plug can be pulled.
class Online : private INetworkStarter {
public:
    explicit Online(game::EGameMode mode = game::EGameMode::Deathmatch, const LineFaults& faults = {})
        : server(transport, match::GameModeHelper::GetFirstMatch(mode, game::EScene::DeathmatchDay)),
          line(server.Port(), faults) {
        connection.ConnectionStatusChanged().Subscribe(_lifetime, [this](bool isLost) { losses += isLost; });
        connection.ShowDisconnectedMessage().Subscribe(_lifetime, [this] { isGivenUp = true; });
    }

    void Join() { creator.CreateNetworkGame("127.0.0.1", line.Port(), SmallServer::Room); }

    /// Both at sixty frames a second, by the wall's clock.
    template <class F>
    bool Until(F condition) {
        return RunUntil(
            [this] {
                const auto now = std::chrono::steady_clock::now();
                _scheduler.Advance(std::chrono::duration<float>(now - std::exchange(_last, now)).count());
                if (now >= _nextFrame) {
                    _nextFrame = now + std::chrono::microseconds(16'667);
                    server.Frame();
                    if (own) {
                        own->Frame();
                    }
                }
            },
            condition);
    }
    void RunFor(float seconds) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::duration<float>(seconds);
        Until([&] { return std::chrono::steady_clock::now() > end; });
    }
    bool UntilItPlays() {
        return Until([this] {
            return own && own->Get<match::IGameplayFsm>().CurrentState() == match::EGameplayState::GameProcess;
        });
    }

    core::EntityId Self() { return own->Get<players::ILocalPlayerProvider>().EntityId(); }
    /// Of somebody, in that match.
    static core::Vector3 PlaceOf(bots::HeadlessMatch& match, core::EntityId player) {
        return match.Get<core::EntitiesContext>().Get<physics::PhysTransform>(player)->Position();
    }
    float Apart(core::EntityId player) { return PlaceOf(server.match, player).distance(PlaceOf(*own, player)); }

private:
    core::Scheduler _scheduler;

public:
    Transport transport{_scheduler};
    SmallServer server;
    BadLine line;
    game::NetworkSettings settings;
    GameNetworkService service{transport, settings};
    NetworkGameCreator creator{service, *this, nullptr};
    ReconnectionController connection{creator, settings, nullptr};
    std::unique_ptr<bots::HeadlessMatch> own;
    int losses = 0;
    bool isGivenUp = false;

private:
    players::PlayerInfo LocalPlayer() const override { return {.Name = "Ada"}; }
    void SwitchForNetwork(const players::MatchInfo& match, std::function<void()> onLoaded) override {
        own = std::make_unique<bots::HeadlessMatch>(match, match::PlainMatchSettings(), [this](core::Container& parts) {
            parts.Bind<players::LocalPlayerProvider>();
            parts.BindInstance(service).As<IGameNetworkService>();
            core::RawInstaller::Install<RawOnlineInstaller>(parts);
        });
        onLoaded();
    }
    void StartMatch() override { own->StartMatch(); }

    std::chrono::steady_clock::time_point _last = std::chrono::steady_clock::now();
    std::chrono::steady_clock::time_point _nextFrame = _last;
    core::Lifetime _lifetime;
};

TEST(OnlineMatch, IsTheServersAndThePlayerActsThere) {
    Online online;
    online.Join();
    ASSERT_TRUE(online.UntilItPlays());
    const core::EntityId self = online.Self();
    ASSERT_EQ(self, online.server.Person());
    const core::Vector3 start = Online::PlaceOf(online.server.match, self);

    auto& inputs = online.own->Get<players::IPlayerInputHandler>();
    inputs.SetInputCommand(self, EInputCommand::ChangeWeapon);
    inputs.SetInputCommand(online.server.match.Players()[1], EInputCommand::Jump); // somebody else's wish isn't ours
    ASSERT_TRUE(online.Until([&] {
        inputs.SetMoveInput(self, {0, 1}, bots::HeadlessMatch::FrameSeconds);
        return Online::PlaceOf(online.server.match, self).distance(start) > 1;
    }));
    EXPECT_THAT(online.server.commands, testing::ElementsAre(EInputCommand::ChangeWeapon));
    online.RunFor(0.2f);
    for (const core::EntityId player : online.server.match.Players()) {
        EXPECT_LT(online.Apart(player), 0.5f) << player.ToText(); // a few frames of running
    }
}

} // namespace
