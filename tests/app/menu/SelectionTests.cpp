#include "app/WindowSamples.h"
#include "app/menu/MenuGame.h"
#include "match/states/GameplayStates.h"
#include "platform/ui/widgets/Tabs.h"
#include "shell/windows/Windows.h"

#include <gmock/gmock.h>

#include <array>
#include <deque>
#include <map>
#include <optional>
#include <set>

namespace app {

using platform::Control;
using platform::Key;

namespace {

/// A player who looks for all controls of a window with the directional buttons of a gamepad.
class Search {
public:
    explicit Search(Game& game) : _game(game), _interface(game.Host().Interface()) {}

    /// Tries all directions from all controls, on all tabs. Returns the names of the controls that only a pointer can
    /// press.
    std::vector<std::string> FindUnreachable() {
        for (size_t known = 0; Note(), known < _pressable.size();) {
            known = _pressable.size();
            Explore();
            Press(Key::PadRightShoulder);
            Play(0.5);
        }
        std::vector<std::string> names;
        for (const auto& [control, name] : _pressable) {
            if (!_found.contains(control)) {
                names.push_back(name);
            }
        }
        return names;
    }

    void Play(double seconds) {
        for (double passed = 0; passed < seconds; passed += FrameSeconds) {
            _game.Host().Advance(FrameSeconds);
            _game.Host().Input().BeginFrame();
        }
    }
    void Press(Key key) {
        for (const bool isDown : {true, false}) {
            _game.Host().Input().SetKey(key, isDown);
            Play(FrameSeconds);
        }
    }

private:
    static constexpr double FrameSeconds = 1.0 / 60;
    static constexpr std::array Directions{Key::PadDown, Key::PadRight, Key::PadUp, Key::PadLeft};

    /// The control that each direction selects, or nullopt if the player hasn't tried it yet.
    using Ways = std::array<std::optional<const Control*>, Directions.size()>;

    void Explore() {
        constexpr int MaxPresses = 3000;
        _ways.clear();
        Press(Key::PadDown); // shows the selection
        for (int presses = 0; presses < MaxPresses; ++presses) {
            Note();
            const Control* from = Selected();
            _found.insert(from);
            const std::optional<size_t> direction = Choose(from);
            if (!direction) {
                return;
            }
            Press(Directions[*direction]);
            _ways[from][*direction] = Selected();
        }
    }

    /// Returns the selected control, or null if something else is selected, e.g. a text field.
    const Control* Selected() const {
        for (const platform::PointerTarget* target : _interface.Reachable()) {
            const auto* control = dynamic_cast<const Control*>(target);
            if (control && control->IsHovered()) {
                return control;
            }
        }
        return nullptr;
    }

    /// Notes all controls that a pointer can press now, except those that have their own button on a gamepad.
    void Note() {
        for (const platform::PointerTarget* target : _interface.Reachable()) {
            const auto* control = dynamic_cast<const Control*>(target);
            const platform::SceneObject* row = target->Object().Parent();
            const bool hasOwnButton =
                target->IsBackButton() || target->IsDefaultButton() || (row && row->Find<platform::Tabs>());
            if (control && control->CanBeSelected() && !hasOwnButton) {
                _pressable.emplace(control, (row ? row->Name() + "/" : "") + control->Object().Name());
            }
        }
    }

    /// Returns the first step to the nearest control with a direction that hasn't been tried.
    std::optional<size_t> Choose(const Control* from) {
        std::deque<std::pair<const Control*, std::optional<size_t>>> next{{from, std::nullopt}};
        std::set<const Control*> seen{from};
        for (; !next.empty(); next.pop_front()) {
            const auto [control, first] = next.front();
            const Ways ways = _ways[control];
            for (size_t i = 0; i < ways.size(); ++i) {
                if (!ways[i]) {
                    return first.value_or(i);
                }
                if (seen.insert(*ways[i]).second) {
                    next.emplace_back(*ways[i], first.value_or(i));
                }
            }
        }
        return std::nullopt;
    }

    Game& _game;
    platform::Interface& _interface;
    std::map<const Control*, Ways> _ways;
    std::set<const Control*> _found;
    std::map<const Control*, std::string> _pressable;
};

/// Expects that a gamepad can reach all controls of the window on top.
void ExpectAllWithinReach(Game& game, const std::string& window) {
    Search search(game);
    search.Play(1.5); // until the window has opened
    EXPECT_THAT(search.FindUnreachable(), testing::IsEmpty()) << window;
}

} // namespace

TEST(GamepadSelection, ReachesEveryControlOfTheMenu) {
    for (const char* player : {"", "Level 20", "Everything"}) {
        SCOPED_TRACE(player);
        MenuGame menu({.language = "English"}, player);
        ExpectAllWithinReach(menu.game, "main");
        OpenWindows(menu.game, [&](const shell::IWindowPresenter& window) {
            ExpectAllWithinReach(menu.game, typeid(window).name());
        });
    }
}

TEST(GamepadSelection, ReachesEveryControlDuringAndAfterAMatch) {
    Game game({.mode = game::EGameMode::Deathmatch, .language = "English", .seed = 1});
    game.StartMatch();
    Search player(game);
    player.Play(2);
    auto& windows = game.Match().Get<shell::WindowsController>();
    windows.Window<shell::IMatchMenu>().Open();
    ExpectAllWithinReach(game, "match menu");
    windows.Back();
    player.Play(1);
    game.Match().Get<match::IGameplayFsm>().Switch(match::EGameplayState::GameOver);
    player.Play(8);
    for (int window = 0; window < 4; ++window) {
        ExpectAllWithinReach(game, "result " + std::to_string(window));
        player.Press(Key::PadMenu);
        player.Play(2);
    }
}

} // namespace app
