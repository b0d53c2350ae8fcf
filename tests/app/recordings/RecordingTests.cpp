#include "app/FramePacer.h"
#include "app/HeadlessGame.h"
#include "core/random/RandomProvider.h"
#include "match/GameModeHelper.h"
#include "match/states/GameplayStates.h"
#include "menu/MainWindow.h"
#include "net/replays/SeenFrames.h"
#include "platform/host/Desktop.h"
#include "shell/scenes/SceneSwitch.h"

#include <gtest/gtest.h>

#include <chrono>
#include <fmt/format.h>
#include <thread>

// Records matches that were started from the menu, and expects the replays to be identical in every frame of the whole
// game. `RECORDED_MATCHES=10` plays ten matches of each mode, and `RECORDED_IN=window` plays them in a real window, in
// real time.

namespace app {

namespace {

using platform::Key;

/// How long a display shows each image, in milliseconds.
struct Display {
    const char* name;
    double shortest;
    double longest;
};
constexpr Display Displays[] = {{"uneven", 4, 45},
                                {"60", 1000.0 / 60, 1000.0 / 60},
                                {"30", 1000.0 / 30, 1000.0 / 30},
                                {"144", 1000.0 / 144, 1000.0 / 144},
                                {"100", 10, 10},
                                {"nearly 60", 16.1, 17.3},
                                {"50", 20, 20},
                                {"busy", 16, 130}};

/// A person who plays one match after another, and watches the replay of each.
class Evening {
public:
    Evening() {
        if (const char* place = std::getenv("RECORDED_IN"); place && place == std::string_view("window")) {
            _desktop = std::make_unique<platform::Desktop>(_game.Host(), platform::WindowSettings{});
            _desktop->advance = [this](double seconds) { return _pace.Advance(seconds); };
        }
    }

    /// Plays and records a match, and expects it to be the same when it is replayed, both in the whole game and without
    /// graphics. The number determines the seed and the displays on which the match and its replay are shown. In battle
    /// royale, the player stays on the airplane if the number is even. The player leaves the match after `seconds`.
    void Play(game::EGameMode mode, int32_t number, float seconds = INFINITY) {
        const std::string file = testing::TempDir() + "Recording " + std::to_string(getpid()) + ".json";
        const auto displayOf = [](int32_t turn) { return Displays[static_cast<size_t>(turn) % std::size(Displays)]; };
        core::SeedProcess(number);
        _display = displayOf(number);
        Record(mode, number, seconds, file);
        core::SeedProcess(-number); // the replay must not depend on this seed
        _display = displayOf(number + number / 8 + 1);
        SeeAgain(file);
        const size_t count = _frames.Frames().size();
        std::string story;
        RunHeadless({.replay = file}, [&](std::string_view line) { story += line; });
        const net::SeenMatch& last = _frames.Frames().back();
        const bool hasSameEnd = story.ends_with(fmt::format("\nresult {}\nstate {:016x}\n", last.score, last.world));
        EXPECT_TRUE(hasSameEnd) << "without a window: " << story.substr(story.rfind("\nresult "));
        const bool isSame = _frames.Same() == count && hasSameEnd;
        EXPECT_TRUE(isSame);
        std::printf("%s %d, %s frames a second and then %s: %s, %zu of %zu frames%s\n", core::ToText(mode).c_str(),
                    number, displayOf(number).name, _display.name, _frames.Frames().back().score.c_str(),
                    _frames.Same(), count, isSame ? "" : (", see " + file).c_str());
        std::fflush(stdout);
        if (isSame) {
            std::filesystem::remove(file);
        }
    }
    void StartWithProfile(const std::string& player) {
        _game.StartWithProfile(player);
        Frame(); // restarts the game
    }

private:
    void Record(game::EGameMode mode, int32_t number, float seconds, const std::string& file) {
        _frames.BeginMatch();
        AwaitMenu();
        const std::span<const game::EGameSubMode> variants = match::GameModeHelper::GetSubModes(mode);
        Get<game::IGameModeSettingsStorage>().SetGameMode(mode, variants[number % variants.size()], -1);
        auto& settings = Get<game::ReplaysSettings>();
        settings.RecordingEnabled = true;
        settings.File = file;
        if (mode == game::EGameMode::BattleRoyale) { // not offered by the menu yet
            Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(mode);
        } else {
            Get<menu::MatchLauncher>().Enter();
        }
        Await([&] { return Find<match::IGameplayFsm>() != nullptr; });
        _random = core::Random(number); // so that the loading time doesn't affect the match
        _jumps = mode != game::EGameMode::BattleRoyale || number % 2 != 0;
        const core::HostClock& clock = _game.Host().Clock();
        for (const double start = clock.GameSeconds(); !IsOver() && clock.GameSeconds() - start < seconds;) {
            PressSomething();
            Frame();
        }
        _game.Host().Input().ReleaseAll();
        Leave();
        Await([&] { return std::filesystem::exists(file); });
    }

    void SeeAgain(const std::string& file) {
        _frames.BeginReplay();
        const net::GameRecordData record = net::ReadGameRecord(std::filesystem::path(file));
        Get<net::GameRecordData>() = record;
        Get<shell::IMatchStarter>().SwitchTo(net::MatchOf(record));
        Await([&] { return Find<net::IGameReplayer>() && Find<net::IGameReplayer>()->IsActive(); });
        if (_desktop) {
            Get<net::IGameReplayer>().SkipTo(record.LastTimestamp);
        }
        Await([&] { return _frames.IsDone() || !Find<net::IGameReplayer>(); });
        Leave();
    }

    void Frame() {
        if (_desktop) {
            const auto now = Clock::now();
            _desktop->Frame(std::chrono::duration<double>(now - std::exchange(_last, now)).count());
            return;
        }
        const double share = _random.NextDouble();
        _pace.Advance((_display.shortest + share * (_display.longest - _display.shortest)) / 1000);
        _game.Host().Input().BeginFrame();
    }
    template <class F>
    void Await(F isThere) {
        const auto end = Clock::now() + std::chrono::minutes(10);
        while (!isThere()) {
            if (Clock::now() > end) {
                throw core::Error("What was awaited doesn't come");
            }
            Frame();
        }
    }
    void AwaitMenu() {
        Await([&] { return Find<menu::MainWindowPresenter>() && Get<menu::MainWindowPresenter>().IsOpened(); });
    }
    void Leave() {
        Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(game::EGameMode::Menu2D);
        AwaitMenu();
    }

    /// Presses random keys, and moves the mouse.
    void PressSomething() {
        constexpr Key Keys[] = {Key::W,      Key::W,      Key::W,         Key::A,         Key::S,      Key::D,
                                Key::Space,  Key::Shift,  Key::F,         Key::Q,         Key::R,      Key::G,
                                Key::C,      Key::E,      Key::B,         Key::V,         Key::Digit1, Key::Digit2,
                                Key::Digit3, Key::Digit4, Key::MouseLeft, Key::MouseRight};
        platform::Input& input = _game.Host().Input();
        if (_random.NextDouble() < 0.1) {
            const Key key = Keys[_random.Next(std::size(Keys))];
            input.SetKey(key, !input.IsDown(key) && (key != Key::Space || _jumps));
        }
        if (_random.NextDouble() < 0.3) {
            input.MoveMouse({}, {static_cast<float>(_random.Next(-60, 60)), static_cast<float>(_random.Next(-15, 15))});
        }
        if (_random.NextDouble() < 0.002) {
            // Open or close the match menu.
            input.SetKey(Key::Escape, true);
            Frame();
            input.SetKey(Key::Escape, false);
        }
    }

    bool IsOver() { return Get<match::MatchStatus>().State == match::EGameplayState::GameOver; }
    template <class T>
    T* Find() {
        core::Container* scene = _game.Containers() ? _game.Containers()->SceneContainer() : nullptr;
        return scene ? scene->Find<T>() : nullptr;
    }
    template <class T>
    T& Get() {
        return _game.Match().Get<T>();
    }

    using Clock = std::chrono::steady_clock;

    net::SeenFrames _frames;
    Game _game{{.language = "English", .matchTools = {net::Watch(_frames)}}};
    FramePacer _pace{_game};
    std::unique_ptr<platform::Desktop> _desktop;
    Clock::time_point _last = Clock::now();
    Display _display = Displays[0];
    core::Random _random{1};
    bool _jumps = true;
};

} // namespace

TEST(Recordings, ReplayEveryFrameIdentically) {
    using enum game::EGameMode;
    constexpr float Left = 20; // seconds until the player leaves
    Evening evening;
    const char* wanted = std::getenv("RECORDED_MATCHES");
    if (!wanted) {
        evening.Play(Gunfight, 10, Left); // the first match after the program has started
        evening.Play(Deathmatch, 1, Left);
        evening.Play(BattleRoyale, 1, Left);
        evening.Play(BattleRoyale, 2, Left);
        return evening.Play(Domination, 2);
    }
    for (int32_t round = 1; round <= std::atoi(wanted); ++round) {
        if (round == 4) {
            // From now on, the player has all abilities and weapons.
            evening.StartWithProfile("Everything");
        }
        for (const game::EGameMode mode : {Deathmatch, SoloDeathmatch, Domination, Gunfight, BattleRoyale}) {
            evening.Play(mode, 5 * round + static_cast<int32_t>(mode), round % 4 == 2 ? Left : INFINITY);
        }
    }
}

} // namespace app
