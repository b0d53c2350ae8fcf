/*
 * Plays an online match from the search to the final result, in a single loop that runs in real
 * time. Run starts the search and then calls Frame repeatedly, which advances the scheduler behind
 * the network services and, once there is a match, the match itself. When a match is found, the
 * network side calls back into SwitchForNetwork, which builds the local match with its log and
 * tally. Connection failures set `_isLost` in a callback, and Run turns that into an exception
 * after the frame.
 */
#include "app/OnlineGame.h"

#include "app/MatchEventLog.h"
#include "app/MatchTally.h"
#include "bots/HeadlessMatch.h"
#include "core/mediation/EngineEvents.h"
#include "core/runtime/ShutdownSignals.h"
#include "match/GameSettings.h"
#include "net/replays/ReplayInstallers.h"
#include "net/session/SessionInstallers.h"
#include "players/registry/LocalPlayer.h"

#include <fmt/format.h>
#include <thread>
#include <unistd.h>

namespace app {

namespace {

// Implements both interfaces that `_creator` needs, so it passes itself to the creator twice.
class OnlinePlayer final : public match::INetworkStarter, public net::ILocalPlayerIdentity {
public:
    OnlinePlayer(const OnlineSettings& settings, const PrintLine& print);

    void Run();

private:
    players::PlayerInfo Info() const override;
    void SwitchForNetwork(const players::MatchInfo& match, std::function<void()> onLoaded) override;
    // Needs the match that SwitchForNetwork creates, so it must not be called earlier.
    void StartMatch() override { _match->StartMatch(); }

    void Print(const std::string& line);
    bool IsOver() { return _match && _match->IsOver(); }
    void Frame(float seconds);

    OnlineSettings _settings;
    PrintLine _print;
    game::NetworkSettings _network =
        core::ConsoleConfigReader(core::DataPath("Configs")).GetData<match::GameSettings>()._networkSettings;
    // The order of the members from here on matters: each service is built from references to
    // earlier ones, and the match, which uses `_server`, is destroyed before them. The log and the
    // tally refer to the match and go before it.
    core::Scheduler _scheduler;
    net::Transport _transport{_scheduler};
    net::MatchMakingNetworkService _queue{_transport, _network};
    net::GameNetworkService _server{_transport, _network};
    net::NetworkGameCreator _creator{_server, *this, *this, nullptr, nullptr};
    net::MatchStatusQuery _statusQuery{_transport, _network};
    net::ReconnectionController _connection{_creator, _network, nullptr, _statusQuery};
    net::MatchSearch _search{_queue, _creator, _connection};
    std::unique_ptr<bots::HeadlessMatch> _match;
    std::unique_ptr<MatchEventLog> _eventLog;
    std::unique_ptr<MatchTally> _tally;
    int64_t _frames = 0;
    std::string _fault; // last connection error
    bool _isLost = false;
    core::Lifetime _lifetime;
};

OnlinePlayer::OnlinePlayer(const OnlineSettings& settings, const PrintLine& print)
    : _settings(settings), _print(print) {
    _search.Failed.Subscribe(_lifetime, [this](const net::SearchFailure& failure) {
        _fault = failure.Reason;
        _isLost = true;
    });
    // Only notes the text and prints it. Whether the error ends the game is decided by the other
    // two handlers that set `_isLost`.
    _creator.OnError.Subscribe(_lifetime, [this](net::MorvanthNetworkErrors, const std::string& text) {
        _fault = text;
        Print("Connection error: " + text);
    });
    _creator.Connected.Subscribe(_lifetime, [this] { Print("Connected"); });
    _connection.ShowDisconnectedMessage().Subscribe(_lifetime, [this] {
        // Before a match is found, a lost connection doesn't end anything, because the search continues.
        _isLost |= _creator.HasMatch();
    });
}

void OnlinePlayer::Print(const std::string& line) {
    // Shows time 0 until there is a match, because the clock belongs to it.
    _print(fmt::format("{:7.2f}  {}\n", _match ? _match->clock.GameSeconds() : 0, line));
}

players::PlayerInfo OnlinePlayer::Info() const {
    constexpr int People = 1000;
    // The process id tells several guests on one machine apart: process 41234 becomes "Guest 234".
    return {.Name = fmt::format("Guest {}", getpid() % People),
            .Skin = "Player",
            .LoadoutInfo = match::SampleLoadout().GetPlayerLoadoutInfo()};
}

void OnlinePlayer::SwitchForNetwork(const players::MatchInfo& match, std::function<void()> onLoaded) {
    _queue.Disconnect();
    // The tally and the log refer to the clock and container of the old match, so they go first.
    // The old match is then destroyed before its successor is built, not after.
    _tally.reset();
    _eventLog.reset();
    _match.reset();
    _match = std::make_unique<bots::HeadlessMatch>(
        match, match::StandaloneMatchSettings(), [this](core::Container& container) {
            container.Bind<players::LocalPlayerProvider>();
            // Shares the connection that `_creator` already uses instead of letting the container
            // create another.
            container.BindInstance(_server).As<net::IGameNetworkService>();
            core::RawInstaller::Install<net::RawOnlineInstaller>(container);
            core::RawInstaller::Install<bots::RawLocalAutopilotInstaller>(container);
            // Set before the recorder is installed, so that its installation already finds these
            // settings.
            container.Get<game::ReplaysSettings>() = _settings.replays;
            core::RawInstaller::Install<net::RawRecorderInstaller>(container);
        });
    _eventLog = std::make_unique<MatchEventLog>(_match->clock, _match->Container(), _print);
    _tally = std::make_unique<MatchTally>(_match->clock, _match->Container());
    // Called last, when the match, the log and the tally are all in place.
    onLoaded();
}

void OnlinePlayer::Frame(float seconds) {
    // Runs even without a match, because the search depends on the network, which works through
    // this scheduler.
    _scheduler.Advance(seconds);
    if (_match && !IsOver()) {
        _match->Frame(seconds);
        _tally->Watch();
        // Counts frames rather than time, so the interval is a second only while the loop keeps
        // its pace.
        if (++_frames % bots::HeadlessMatch::FramesPerSecond == 0) {
            _eventLog->Summarize();
        }
    }
}

void OnlinePlayer::Run() {
    using Clock = std::chrono::steady_clock;
    constexpr auto Step =
        std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(bots::HeadlessMatch::FrameSeconds));
    _search.Start(_settings.request);
    const auto isLate = [&] {
        // A limit of 0 or less means none, and time spent searching doesn't count towards it.
        return _settings.seconds > 0 && _match && _match->clock.GameSeconds() > _settings.seconds;
    };
    Clock::time_point last = Clock::now();
    // Sleeps until fixed points in time rather than for a fixed duration, so the time a frame
    // takes doesn't add up to a delay.
    for (Clock::time_point next = last; !IsOver() && !isLate() && !core::IsShutdownRequested();
         std::this_thread::sleep_until(next += Step)) {
        const Clock::time_point now = Clock::now();
        // With a step of 20 ms, a frame due at 100 ms that starts at 500 ms moves the schedule to
        // 480 ms. The next frame is then due at 500 ms, and the 19 between them are dropped.
        next = std::max(next, now - Step); // doesn't try to catch up after long pauses
        // Passes on the time that really went by since the last frame, up to a limit. Anything
        // beyond it is lost to the game.
        Frame(std::min(std::chrono::duration<float>(now - std::exchange(last, now)).count(),
                       core::TimingSettings::MaxOnlineFrameSeconds));
        if (_isLost) {
            throw core::Error(_fault);
        }
    }
    if (!_match) {
        return; // the player left before a match was found
    }
    if (IsOver()) {
        // Called on the match directly, because Frame of this class no longer advances a match
        // that is over.
        _match->Frame(); // processes the deciding hit, which may have arrived together with the end of the match
    }
    // Completes the recording, even if the player left early.
    _match->Get<core::IEngineEventMediator>().OnApplicationQuit();
    if (_settings.printsTally) {
        _tally->Print(_print);
    }
    _print(fmt::format("result {}\n", _match->Get<match::IPlayersScoreController>().ToText()));
    // A recording error is raised only now, so that the result has been printed in any case.
    if (const std::string& fault = _match->Get<game::ReplaysSettings>().Fault; !fault.empty()) {
        throw core::Error(fault);
    }
}

} // namespace

void RunOnline(const OnlineSettings& settings, const PrintLine& print) {
    OnlinePlayer(settings, print).Run();
}

} // namespace app
