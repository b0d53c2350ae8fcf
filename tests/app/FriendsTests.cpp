#include "Program.h"
#include "app/Device.h"
#include "match/GameModeHelper.h"
#include "net/sync/Conversions.h"
#include "net/sync/DebugCommandSerializer.h"
#include "server/FakeClient.h"

#include <gmock/gmock.h>

#include <future>
#include <thread>

// Two friends who play on a server, each running the whole game in a process of its own. A simulated third player
// watches them.

namespace app {

namespace {

/// A player who measures how long the others stand still while they are alive.
class Witness {
public:
    Witness(int32_t port, game::EGameMode mode) { _self.Queue(port, static_cast<net::GameRoomMode>(mode)); }

    void Frame() {
        _scheduler.Advance(1 / 60.0f);
        _self.Frame();
        if (!_self.latest || _self.latest->TimeStamp == _seen) {
            return;
        }
        const int32_t passed = _self.latest->TimeStamp - std::exchange(_seen, _self.latest->TimeStamp);
        for (const auto& [body, state] : *_self.latest->PlayersState) {
            Watch(body, net::ProtocolExtensions::ToClient(*state->Transform->Position),
                  static_cast<float>(passed) / 1000);
        }
    }
    bool HasBegun() const { return _self.hasBegun && _self.latest; }
    void Forget() { _bodies.clear(); }
    float LongestPauseOf(const std::string& name) {
        for (const auto& player : *_self.match->Players) {
            for (const auto& [body, seen] : _bodies) {
                if (player->Name == name && core::GetPlayerId(body) == core::PlayerId(player->Id)) {
                    return seen.longestPause;
                }
            }
        }
        throw core::Error(name + " isn't there");
    }
    /// Protects everyone or ends the protection, and sets the match timer to 200 seconds. Otherwise, a gunfight would
    /// end too soon.
    void SetInvulnerable(bool isInvulnerable) {
        for (const auto& [body, state] : *_self.latest->PlayersState) {
            Do(match::ProtectPlayerCommand{body, isInvulnerable, isInvulnerable});
        }
        Do(match::SetTimerTimeCommand{200});
    }
    void EndMatch() {
        Do(match::SetTimerTimeCommand{1});
        Do(match::KillEnemiesCommand{*_self.player});
    }
    bool HasResult() const { return _self.result.has_value(); }

private:
    struct Body {
        core::Vector3 position;
        float rest = 0; // seconds since the player last moved
        float longestPause = 0;
    };

    void Do(const match::DebugCommand& wish) {
        _self.session->SendReliableMessageOrdered(net::DebugCommandSerializer::Serialize(wish));
    }
    void Watch(int32_t id, const core::Vector3& position, float seconds) {
        constexpr float Step = 0.5f; // metres; a player who moves less is standing still
        Body& body = _bodies[id];
        if (_self.dead.contains(id) || body.position.distance(position) > Step) {
            body.position = position;
            body.rest = 0;
        }
        body.longestPause = std::max(body.longestPause, body.rest += seconds);
    }

    core::Scheduler _scheduler;
    net::Transport _transport{_scheduler};
    FakeClient _self{_transport, "Eve"};
    int32_t _seen = 0; // timestamp of the latest state, in milliseconds
    std::map<int32_t, Body> _bodies;
};

/// A server with a match of three players. One player's program is killed and restarted, and another player's machine
/// sleeps. With `endsWithoutThem`, both only come back after the end of the match.
class Absence {
public:
    Absence(game::EGameMode mode, const Device& device, bool endsWithoutThem = false)
        : endsWithoutThem(endsWithoutThem),
          _mode(mode),
          _name(core::ToText(mode) + (endsWithoutThem ? " is over" : "")),
          _server("fracas-server", {"--port", "0", "--hosts-port", "0", "--match-port", "0", "--players", "3", "--wait",
                                    "100", "--debug"}),
          _port(PortOf(_server.NextLineWith("Waiting for players on port "))),
          witness(std::stoi(_port), mode),
          _data(device.data / _name) {}

    void Begin() {
        if (_mode == game::EGameMode::Gunfight) {
            witness.SetInvulnerable(true);
        }
        witness.Forget();
        _ada->CutOff();
        kill(_ben->Id(), SIGSTOP);
    }
    void End() {
        for (const char* player : {"Ada", "Ben"}) {
            const float rest = witness.LongestPauseOf(player);
            std::printf("%-15s %s has stood still for %.1f s\n", _name.c_str(), player, rest);
            EXPECT_LT(rest, 6) << _name;
        }
        kill(_ben->Id(), SIGCONT);
        _ada = Start("Ada");
        _isBack = std::async(std::launch::async, [this] { _ada->NextLineWith("plays"); });
    }
    bool IsBack() const { return _isBack.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }
    void EndMatch() {
        if (_mode == game::EGameMode::Gunfight) {
            witness.SetInvulnerable(false);
        }
        witness.EndMatch();
    }
    void ReadResults() {
        for (Program* player : {_ada.get(), _ben.get()}) {
            const std::string result = player->NextLineWith("has played");
            std::printf("%-15s %s\n", _name.c_str(), result.c_str());
            EXPECT_THAT(result, testing::HasSubstr("with Ada Ben Eve")) << _name;
            EXPECT_THAT(result, testing::Not(testing::HasSubstr(" 25 Cores")))
                << "25 is the initial amount, so the player hasn't been paid";
        }
    }
    /// Kills and restarts Ada's program after she has been paid. Returns whether she can queue for another match.
    bool IsDone() {
        _ada->CutOff();
        _ada = Start("Ada");
        return !_ada->NextLineWith("Queue position").empty();
    }

    const bool endsWithoutThem;

private:
    static std::string PortOf(const std::string& line) { return line.substr(line.rfind(' ') + 1); }
    /// Starts the program of a player who joins a match of any mode.
    std::unique_ptr<Program> Start(const std::string& player) const {
        setenv("XDG_DATA_HOME", (_data / player).c_str(), 1);
        return std::make_unique<Program>("test-friend", std::vector<std::string>{_port, player, "0", "again"});
    }

    game::EGameMode _mode;
    std::string _name;
    Program _server;
    std::string _port;

public:
    Witness witness;

private:
    std::filesystem::path _data;
    std::unique_ptr<Program> _ada = Start("Ada");
    std::unique_ptr<Program> _ben = Start("Ben");
    std::future<void> _isBack; // ready once Ada is back
};

} // namespace

/// With AWAY_SECONDS=40, players are away for 40 seconds, and all modes except battle royale are tested at once.
TEST(Friends, AreReplacedByBotsWhileTheirGameIsClosedOrTheirDeviceSleeps) {
    const char* wish = std::getenv("AWAY_SECONDS");
    const Device device;
    std::vector<std::unique_ptr<Absence>> matches;
    for (const match::PlayableMode& mode : match::GameModeHelper::GetOfferedModes()) {
        if (mode.Mode == game::EGameMode::Domination ||
            (wish && mode.IsAvailable && mode.Mode != game::EGameMode::BattleRoyale)) {
            matches.push_back(std::make_unique<Absence>(mode.Mode, device));
        }
    }
    matches.push_back(std::make_unique<Absence>(game::EGameMode::Domination, device, true));
    const auto play = [&](float seconds, const std::function<bool()>& isDone) {
        auto next = std::chrono::steady_clock::now();
        for (float passed = 0; passed < seconds && !isDone(); passed += 1 / 60.0f) {
            for (const auto& match : matches) {
                match->witness.Frame();
            }
            std::this_thread::sleep_until(next += std::chrono::microseconds(16667));
        }
        return isDone();
    };
    const auto playUntil = [&](auto isDone) {
        constexpr float Patience = 100;
        return play(Patience, [&] { return std::ranges::all_of(matches, isDone); });
    };
    const auto never = [] { return false; };
    ASSERT_TRUE(playUntil([](const auto& match) { return match->witness.HasBegun(); }));
    play(2, never);
    std::ranges::for_each(matches, [](const auto& match) { match->Begin(); });
    play(wish ? std::stof(wish) : 8, never);
    const auto endMatches = [&](bool areMissed) {
        for (const auto& match : matches) {
            if (match->endsWithoutThem == areMissed) {
                match->EndMatch();
            }
        }
        return playUntil(
            [=](const auto& match) { return match->endsWithoutThem != areMissed || match->witness.HasResult(); });
    };
    EXPECT_TRUE(endMatches(true));
    play(1, never);
    std::ranges::for_each(matches, [](const auto& match) { match->End(); });
    EXPECT_TRUE(playUntil([](const auto& match) { return match->IsBack(); }));
    EXPECT_TRUE(endMatches(false));
    std::ranges::for_each(matches, [](const auto& match) { match->ReadResults(); });
    EXPECT_TRUE(std::ranges::all_of(matches, [](const auto& match) { return match->IsDone(); }));
}

} // namespace app
