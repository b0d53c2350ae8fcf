#include "app/MatchPlan.h"
#include "app/game/Game.h"
#include "core/logging/EngineLogger.h"
#include "core/text/StringExtensions.h"
#include "match/DebugCommands.h"
#include "match/states/GameOver.h"
#include "menu/connection/ReconnectWindow.h"
#include "menu/online/SearchWindow.h"
#include "meta/trade/Inventory.h"
#include "net/session/GameNetworkService.h"
#include "platform/ui/Control.h"
#include "players/registry/LocalPlayer.h"
#include "shell/settings/Settings.h"

#include <iostream>
#include <thread>

// Spends an evening with friends as a player would, in real time and without a window, and prints what happens. Each
// word says how to begin a match: "again" presses the button for another match with the same players, "late" does so
// after 14 seconds, and the name of a mode returns to the menu and selects it, optionally with a variant. A "+" accepts
// another mode if the others play something else. On a test server, each match ends after SECONDS:
//     FRAMES=30 test-friend PORT NAME SECONDS again late Domination Deathmatch/chaos Gunfight+

namespace {

using namespace app;
using Clock = std::chrono::steady_clock;

class Friend {
public:
    Friend(int32_t port, const std::string& name, float matchSeconds)
        : _matchSeconds(matchSeconds),
          _game({.language = "English",
                 .online = {.Request = net::MatchRequest{.Address = "127.0.0.1", .Port = port}},
                 .keepsSettings = true}) {
        Until([this] { return _game.Containers() != nullptr; });
        Project().Get<shell::ILocalPlayerProfileStorage>().SetPlayerNickname(name);
    }

    /// Plays from the current screen to the end of the next match.
    void Play(const std::string& plan) {
        const bool isFirst = !Scene() || !State();
        Begin(plan);
        const bool joinsOthers = plan.ends_with('+');
        std::string others;
        Until([&] {
            const auto* search = Scene() ? Scene()->Find<net::MatchSearch>() : nullptr;
            if (search && search->Others() && search->Others()->Match && others.empty()) {
                others = NamesOf(*search->Others());
                Print("alone, while there are " + others);
            }
            if (joinsOthers) {
                Press("Windows/Search.GoAlong");
            }
            Press("Windows/Disconnected.Retry");
            const bool isOver = State() == match::EGameplayState::GameOver;
            if (isOver && !isFirst) {
                PressBack(); // closes a request for a rating
            }
            // The first match may already be over when this program starts. The player then only receives its result.
            return State() == match::EGameplayState::GameProcess || (isOver && isFirst);
        });
        constexpr float SecondsBetweenEnds = 3; // ending a match may take several attempts
        Clock::time_point begin = Clock::now();
        std::string company;
        Until([&] {
            const float seconds = std::chrono::duration<float>(Clock::now() - begin).count();
            if (std::string now = Company(); now != company) {
                company = std::move(now);
                Print(core::Format("plays {0} with {1}", Match().GameMode, company));
            }
            if (_matchSeconds > 0 && seconds > _matchSeconds) {
                End();
                begin += std::chrono::duration_cast<Clock::duration>(std::chrono::duration<float>(SecondsBetweenEnds));
            }
            return State() == match::EGameplayState::GameOver;
        });
        Wait(0.1);
        Print(core::Format("has played with {0}, and has {1} Cores", company,
                           Project().Get<meta::IInventory>().GetAmount(meta::ECurrencyType::Cores)));
    }

private:
    template <class F>
    void Until(F condition) {
        constexpr double LongestFrame = 0.25;
        while (!condition()) {
            std::this_thread::sleep_until(_next);
            _next = std::max(_next + _frame, Clock::now() - std::chrono::milliseconds(100));
            const Clock::time_point now = Clock::now();
            const double passed = std::chrono::duration<double>(now - std::exchange(_last, now)).count();
            _game.Host().Advance(std::min(passed, LongestFrame));
            _game.Host().Input().BeginFrame();
            Watch();
        }
    }
    /// Prints the text that the player can read while waiting.
    void Watch() {
        std::string reads;
        const auto read = [&]<class T>(std::type_identity<T>) {
            if (const T* window = Scene() ? Scene()->Find<T>() : nullptr; window && window->IsOpened()) {
                reads = window->view.message.Get();
            }
        };
        read(std::type_identity<menu::SearchWindowPresenter>());
        read(std::type_identity<menu::ConnectionLostPresenter>());
        read(std::type_identity<menu::ReconnectWindowPresenter>());
        std::erase_if(reads, [](char letter) { return '0' <= letter && letter <= '9'; }); // ignores the countdown
        if (reads != _reads) {
            _reads = reads;
            Print("reads: " + reads);
        }
    }
    void Wait(double seconds) {
        const auto end = Clock::now() + std::chrono::duration<double>(seconds);
        Until([&] { return Clock::now() > end; });
    }

    void Begin(const std::string& plan) {
        constexpr double LateSeconds = 14; // longer than a server normally waits for more players
        const std::string word = plan.substr(0, plan.find('+'));
        const bool isFirst = !Scene() || !State();
        if (!isFirst) {
            // Skip the results.
            Until([this] {
                Press("Windows/Results.Next");
                return Find("Windows/Results.PlayAgain") != nullptr;
            });
        }
        Wait(word == "late" ? LateSeconds : 0);
        if (word == "again" || word == "late") {
            Press("Windows/Results.PlayAgain");
            return;
        }
        Press("Windows/Results.Home");
        Until([this] {
            const bool isThere = Scene() && Scene()->Find<menu::MatchLauncher>() && Find("battle");
            if (!isThere) {
                PressBack(); // a window with news may cover the main window
            }
            return isThere;
        });
        const size_t slash = word.find('/');
        for (const match::PlayableMode& mode : match::GameModeHelper::GetOfferedModes()) {
            if (core::EnumName(mode.Mode) != word.substr(0, slash)) {
                continue;
            }
            Scene()->Get<menu::MatchLauncher>().Choose({mode.Mode, mode.SubMode});
            if (slash != std::string::npos) {
                // Request the variant as if it had been given on the command line.
                Scene()->Get<menu::OnlineMatchRequest>().Request->GameSubMode =
                    PlanMatch({mode.Mode, word.substr(slash + 1)}).GameSubMode;
            }
        }
        Press("battle");
    }

    /// Returns the control with this name; null if it can't be pressed now.
    platform::Control* Find(std::string_view name) {
        for (platform::PointerTarget* target : _game.Host().Interface().Reachable()) {
            auto* control = dynamic_cast<platform::Control*>(target);
            if (control && control->CanBeUsed() && control->Object().Name() == name) {
                return control;
            }
        }
        return nullptr;
    }
    void Press(std::string_view name) {
        if (platform::Control* control = Find(name)) {
            control->OnKeyPress();
        }
    }

    void PressBack() {
        for (platform::PointerTarget* target : _game.Host().Interface().Reachable()) {
            auto* control = dynamic_cast<platform::Control*>(target);
            if (control && control->CanBeUsed() && control->isBackButton) {
                return control->OnKeyPress();
            }
        }
    }

    core::Container& Project() { return _game.Containers()->GlobalContainer(); }
    core::Container* Scene() { return _game.Containers() ? _game.Containers()->SceneContainer() : nullptr; }
    const players::MatchInfo& Match() { return Scene()->Get<players::MatchInfo>(); }
    std::optional<match::EGameplayState> State() {
        const auto* match = Scene() ? Scene()->Find<match::IGameplayFsm>() : nullptr;
        return match ? std::optional(match->CurrentState()) : std::nullopt;
    }
    /// Returns the names of all people in the match, including this player.
    std::string Company() {
        std::vector<std::string> names;
        for (const players::PlayerInfo& player : Scene()->Get<players::IPlayersInfoDatabase>().Values()) {
            if (player.AiModel.empty()) {
                names.push_back(player.Name);
            }
        }
        std::ranges::sort(names);
        return core::Join(names, " ");
    }
    static std::string NamesOf(const net::OthersDtoS2C& others) {
        std::vector<std::string> names;
        for (const net::Text& name : *others.Names) {
            names.push_back(*name);
        }
        std::ranges::sort(names);
        return core::Join(names, " ");
    }
    void End() {
        auto& server = Project().Get<net::IGameNetworkService>();
        const core::EntityId self = Scene()->Get<players::ILocalPlayerProvider>().EntityId();
        Match().GameMode == game::EGameMode::Gunfight ? server.SendDebugCommand(match::KillEnemiesCommand{self})
                                                      : server.SendDebugCommand(match::SetTimerTimeCommand{1});
    }
    static int FramesPerSecond() {
        const char* wish = std::getenv("FRAMES");
        return wish ? std::atoi(wish) : 30;
    }
    static void Print(const std::string& line) { std::cout << line << std::endl; }

    float _matchSeconds;
    std::string _reads;
    Game _game;
    std::chrono::microseconds _frame{1'000'000 / FramesPerSecond()};
    Clock::time_point _last = Clock::now();
    Clock::time_point _next = _last;
};

} // namespace

int main(int count, char** texts) {
    core::Logger::SetLevel(core::LogLevel::Error);
    core::Logger::SetLogger(std::make_shared<core::EngineLogger>(
        [](core::EEngineLogEntry, std::string_view line) { std::cout << "Error: " << line << std::endl; }));
    Friend evening(std::atoi(texts[1]), texts[2], static_cast<float>(std::atof(texts[3])));
    for (int i = 4; i < count; ++i) {
        evening.Play(texts[i]);
    }
}
