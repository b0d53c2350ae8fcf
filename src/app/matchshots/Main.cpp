/*
 * Plays matches and menus in offscreen windows with simulated input, and saves pictures of them as
 * PNG files. Run goes through two tables: each Ending is played by See, which brings a match to
 * its end and keeps the last pictures, and each Moment has its own function that sets up a scene
 * with debug commands. GameWindow owns a game and its desktop, and Player adds a started match.
 * Each picture gets a new game with a fixed seed, so it can be made alone or with the others.
 */
#include "app/ShownGame.h"
#include "battle/hud/MainWindow.h"
#include "battle/input/Controls.h"
#include "battle/map/GoalBoard.h"
#include "battle/players/LocalPlayer.h"
#include "battle/tutorial/Steps.h"
#include "bots/AiController.h"
#include "bots/Autopilot.h"
#include "core/random/RandomProvider.h"
#include "core/text/CommandLine.h"
#include "inventory/AbilityControllers.h"
#include "match/DebugCommands.h"
#include "match/states/GameOver.h"
#include "menu/MainWindow.h"
#include "menu/results/NewRankWindow.h"
#include "meta/levels/Levels.h"
#include "meta/trade/Inventory.h"
#include "platform/host/Desktop.h"
#include "players/bodies/Body.h"
#include "players/registry/PlayerServices.h"
#include "shell/connection/ConnectionScreens.h"

#include <cstdio>
#include <deque>

// Takes screenshots of moments that are hard to capture while playing, such as the end of a match.

namespace {

using core::Vector3;
using game::EGameMode;
using platform::Bitmap;
using platform::Key;

struct Arguments {
    std::string folder;
    std::string part;
    std::string language = "English";
    int width = 640;
    int height = 360;
    bool isTouch = false;
};

/// A running game in an offscreen window, played with simulated input.
struct GameWindow {
    GameWindow(const Arguments& arguments, const app::GameSettings& settings)
        : game(settings),
          desktop(game.Host(), {.width = arguments.width, .height = arguments.height, .isOffscreen = true}) {
        if (arguments.isTouch) {
            game.Host().Input().EmulateTouch();
        }
    }

    /// Returns a service of the menu or of the match.
    template <class T>
    T& Get() {
        return game.Match().Get<T>();
    }
    Bitmap Play(float seconds) { return desktop.RunFor(seconds); }
    /// Plays without drawing until `isDone` returns true, but for 100 seconds at most.
    template <class F>
    void PlayUntil(F isDone) {
        constexpr int Patience = 100 * 60; // frames
        // Gives up without an error, so the caller goes on in either case.
        for (int frame = 0; frame < Patience && !isDone(); ++frame) {
            game.Host().Advance(1.0 / 60);
            // The desktop does not run here, so the input has to be moved on to the next frame by
            // hand. Otherwise a key press would look new for longer than one frame.
            game.Host().Input().BeginFrame();
        }
    }
    void Strike(Key key, float seconds = 0.1f) {
        game.Host().Input().SetKey(key, true);
        game.Host().Advance(1.0 / 60); // the game must see the press before the desktop begins a new frame
        Play(seconds);
        game.Host().Input().SetKey(key, false);
    }

    // The desktop is built from the game's host, so the game has to be declared first; it is then
    // also destroyed last.
    app::Game game;
    platform::Desktop desktop;
};

/// A match in the window. The local player is controlled with simulated input, by AI or with debug commands.
struct Player : GameWindow {
    Player(const Arguments& arguments, EGameMode mode, int32_t seed, const std::string& variant = {})
        : GameWindow(arguments, Seeded(arguments, mode, seed, variant)) {
        game.StartMatch();
        Play(0.2f);
        while (Self().IsNull()) { // battle royale starts in an airplane, which the player has to leave first
            Strike(Key::Space);
            Play(0.5f);
        }
    }
    // Static because it runs before the base class is built. This way the process is seeded before
    // the game is created, and nothing in the game's start can draw a random number from an
    // earlier state.
    static app::GameSettings Seeded(const Arguments& arguments, EGameMode mode, int32_t seed,
                                    const std::string& variant) {
        core::SeedProcess(seed);
        return {.mode = mode, .variant = variant, .language = arguments.language, .seed = seed, .isSample = true};
    }

    core::EntityId Self() { return Get<battle::ILocalPlayerProvider>().EntityId(); }
    const players::Character& Character(core::EntityId id) {
        return *Get<core::EntitiesContext>().Get<players::Character>(id);
    }
    bool IsAlive() { return players::IsAlive(Character(Self())); }
    // Returns the first living teammate or enemy among the entities, but not the local player. It
    // throws if there is none, so that no picture is taken of a scene that lacks its second
    // person.
    core::EntityId Other(bool isFriend) {
        for (auto&& [id, other] : Get<core::EntitiesContext>().All<players::Character>()) {
            if (id != Self() && IsFriend(Character(Self()), other) == isFriend && players::IsAlive(other)) {
                return id;
            }
        }
        throw core::Error("No player of that team is alive");
    }
    void Do(const match::DebugCommand& command) { Get<match::IDebugCommandHandler>().Do(command); }

    /// Starts or stops the AI that controls the local player.
    void SetAutopilot(bool isAutopilotOn) {
        Get<battle::PlayerControls>().IsAway = isAutopilotOn;
        auto& autopilot = Get<bots::IAutopilot>();
        isAutopilotOn ? autopilot.SwitchOn(Self()) : autopilot.SwitchOff(Self());
    }
    void Protect() { Do(match::ProtectPlayerCommand{Self(), true, true}); }
    void Stand(core::EntityId player, const Vector3& place) {
        Get<players::IPlayersSpawner>().PlacePlayerToPosition(player, place, core::Quaternion::getIdentity());
    }
    /// Moves the player to a point this many metres south of a place, looking north. With negative `metres`, the place
    /// is behind the player.
    void LookFrom(const Vector3& place, float metres, float pitch) {
        // South is towards smaller z: for a place at z = 0, 7 metres put the player at z = -7, and
        // -2 metres put them at z = 2, with the place behind them. The look is set after the move
        // and replaces any earlier one.
        Stand(Self(), place - Vector3(0, 0, metres));
        Get<core::EntitiesContext>().Get<players::Body>(Self())->Look = {0, pitch};
    }
};

/// The state of the local player when a match ends.
enum class EState { Alive, Dead, Aiming, Scope };

struct Ending {
    const char* name;
    EGameMode mode;
    EState state;
    const char* variant = "";
    bool isWon = true; // whether the local player wins; only matters in gunfights and battle royale

    /// Whether the match ends because the local player dies.
    bool IsDeath() const { return state == EState::Dead && !isWon; }
};

// clang-format off
constexpr Ending Endings[] = {
    {"deathmatch-alive",     EGameMode::Deathmatch,     EState::Alive},
    {"deathmatch-dead",      EGameMode::Deathmatch,     EState::Dead},
    {"deathmatch-aiming",    EGameMode::Deathmatch,     EState::Aiming},
    {"deathmatch-scope",     EGameMode::Deathmatch,     EState::Scope},
    {"blitz-dead",           EGameMode::Deathmatch,     EState::Dead,   "blitz"},
    {"solo-alive",           EGameMode::SoloDeathmatch, EState::Alive},
    {"solo-dead",            EGameMode::SoloDeathmatch, EState::Dead},
    {"solo-aiming",          EGameMode::SoloDeathmatch, EState::Aiming},
    {"domination-alive",     EGameMode::Domination,     EState::Alive},
    {"domination-dead",      EGameMode::Domination,     EState::Dead},
    {"domination-scope",     EGameMode::Domination,     EState::Scope},
    {"gunfight-alive",       EGameMode::Gunfight,       EState::Alive},
    {"gunfight-dead",        EGameMode::Gunfight,       EState::Dead},
    {"gunfight-aiming",      EGameMode::Gunfight,       EState::Aiming},
    {"killzone-dead",        EGameMode::Gunfight,       EState::Dead,   "killzone"},
    {"hill-alive",           EGameMode::Gunfight,       EState::Alive,  "hill", false},
    {"royale-alive",         EGameMode::BattleRoyale,   EState::Alive},
    {"royale-dead",          EGameMode::BattleRoyale,   EState::Dead,   "", false},
    {"royale-aiming",        EGameMode::BattleRoyale,   EState::Aiming},
    {"tutorial",             EGameMode::Tutorial,       EState::Alive},
};
// clang-format on

void Aim(const Ending& ending, Player& player) {
    // Both aiming states hold the right mouse button, and a scope needs another weapon first. The
    // change gets 1.5 s to finish before the button goes down.
    if (ending.state == EState::Scope) {
        player.Do(match::ChangeWeaponCommand{player.Self(), inventory::ItemId("Weapon.Liberator")});
        player.Play(1.5f);
    }
    // Not released again, so that the player is still aiming when the match ends.
    player.game.Host().Input().SetKey(Key::MouseRight, true);
}

void PlayEnding(const Ending& ending, Player& player) {
    constexpr float LastSeconds = 1.5f;
    player.SetAutopilot(false); // otherwise the AI would keep looking around after the end of the match
    // A player whose death is to end the match must stay vulnerable.
    if (!ending.IsDeath()) {
        player.Protect();
    }
    if (ending.state == EState::Aiming || ending.state == EState::Scope) {
        Aim(ending, player);
    }
    if (ending.mode == EGameMode::Tutorial) {
        while (!player.Get<battle::ITutorialSystem>().AllStepsCompleted()) {
            // Completes one step at a time with a little play in between, so that the game can
            // react to each before the next.
            player.Get<battle::ITutorialSystem>().CompleteStep();
            player.Play(0.05f);
        }
    } else if (ending.mode == EGameMode::Gunfight || ending.mode == EGameMode::BattleRoyale) {
        player.Play(1);
        // The command names a survivor, whose enemies die. For a defeat an enemy is named, so that
        // the local player's side is the one that falls.
        player.Do(match::KillEnemiesCommand{ending.isWon ? player.Self() : player.Other(false)});
    } else {
        // Leaves a moment of normal play, so that the pictures show the change from the match to
        // its end.
        player.Do(match::SetTimerTimeCommand{LastSeconds});
    }
}

/// Plays a match, and returns a sheet with pictures of its last seconds and the moments after them.
Bitmap See(const Ending& ending, int32_t seed, const Arguments& arguments) {
    constexpr size_t Moments = 6;
    constexpr int Columns = 3;
    constexpr int Calm = 12; // seconds of normal play before the end
    constexpr int Patience = 300;
    Player player(arguments, ending.mode, seed, ending.variant);
    // The tutorial is moved on by PlayEnding, step by step, and not by the AI.
    if (ending.mode != EGameMode::Tutorial) {
        player.SetAutopilot(true);
    }
    // Keeps the player alive while the AI fights. In the dead states it must be possible to die,
    // as the loop below waits for it.
    if (ending.state != EState::Dead) {
        player.Do(match::ProtectPlayerCommand{player.Self(), true});
    }
    const auto& window = player.Get<battle::MainWindowPresenter>();
    bool isStarted = false;
    std::deque<Bitmap> last;
    // Takes one picture per second until the main window closes after the match, or for 300 rounds
    // at most.
    for (int second = 0; window.IsOpened() && second < Patience; ++second) {
        const bool isOver = player.Get<match::IGameOverController>().GameIsOver();
        // For deathmatch-dead the right side is false, so the end waits until the player is dead.
        // For royale-dead it is true, since the player has to be alive to die at the end.
        const bool isInPlace = player.IsAlive() == (ending.state != EState::Dead || ending.IsDeath());
        if (!isStarted && !isOver && second >= Calm && isInPlace) {
            isStarted = true;
            PlayEnding(ending, player);
        }
        last.push_back(player.Play(1));
        // Drops the oldest picture, so that the sheet holds the last six when the loop stops,
        // whenever that is.
        if (last.size() > Moments) {
            last.pop_front();
        }
        // If the end began in second 12, the pictures of seconds 12 to 17 are exactly the six that
        // fit on the sheet.
        if (ending.mode == EGameMode::Tutorial && second == Calm + 5) {
            // The tutorial never closes its main window, which stays open behind the final one, so the loop has to end
            // here.
            break;
        }
    }
    return platform::Sheet(std::vector(last.begin(), last.end()), Columns);
}

// Starts the menu with a named profile, and presses the named controls one after the other. Each
// press gets a second, because the next control may be in a window that the press before it opens.
Bitmap InMenu(const Arguments& arguments, const char* profile, std::initializer_list<const char*> presses,
              int32_t bronzeKeys = 0) {
    GameWindow game(arguments, {.language = arguments.language, .seed = 1});
    game.game.StartWithProfile(profile);
    game.PlayUntil([&] {
        // Containers and window appear one by one while the game loads, so each pointer is tested
        // before it is used.
        core::Container* scene = game.game.Containers() ? game.game.Containers()->SceneContainer() : nullptr;
        const auto* window = scene ? scene->Find<menu::MainWindowPresenter>() : nullptr;
        return window && window->IsOpened();
    });
    // Has to come before the presses, so that the windows they open already find the keys.
    game.Get<meta::IInventory>().Add(meta::ToTradeItem(meta::ECurrencyType::BronzeKey), bronzeKeys);
    game.Play(1);
    for (const char* name : presses) {
        app::Press(name, game.game.Host());
        game.Play(1);
    }
    return game.Play(1);
}

// A plain function pointer keeps the table constexpr. The rows with arguments of their own use
// lambdas without captures, which convert to such a pointer.
struct Moment {
    const char* name;
    Bitmap (*see)(const Arguments&);
};

Bitmap SeeFlag(const Arguments& arguments) {
    Player player(arguments, EGameMode::Gunfight, 3);
    player.Protect();
    player.Play(8); // until the first announcement has gone
    player.Do(match::SetTimerTimeCommand{0.5f});
    const auto& goals = player.Get<battle::GoalBoard>().Goals();
    const auto isFlag = [](const battle::Goal& goal) { return goal.kind == battle::Goal::Kind::Flag; };
    // The flag does not exist until the time has run out, so the goals are searched again in each
    // frame.
    player.PlayUntil([&] { return std::ranges::any_of(goals, isFlag); });
    player.LookFrom(std::ranges::find_if(goals, isFlag)->position, 7, -13);
    return player.Play(1);
}

Bitmap SeeNames(const Arguments& arguments) {
    Player player(arguments, EGameMode::Deathmatch, 3);
    // Without AI, the teammate stays at the place given below, six metres in front of the player.
    player.Get<bots::IAiController>().SetLocalIsEnabled(false);
    player.LookFrom({22, 0, -30}, 6, -19);
    player.Stand(player.Other(true), {22, 0, -30});
    return player.Play(2);
}

Bitmap SeeCountdown(const Arguments& arguments) {
    constexpr float Seconds = 44;
    Player player(arguments, EGameMode::Deathmatch, 3);
    player.Get<inventory::IActiveAbilitiesController>().SelectAbility(player.Self(), {inventory::AbilityId("Hunt"), 1});
    // The charge is computed from the model of the current ability, so the selection gets a second
    // to take effect first.
    player.Play(1);
    auto& character = *player.Get<core::EntitiesContext>().Get<players::Character>(player.Self());
    // Leaves the ability 44 seconds short of full. If it needed 100 and gained 1 per second, the
    // charge would be set to 56.
    character.AbilityCharge =
        character.CurrentModel.ChargeToActivate - Seconds * character.CurrentModel.ChargePerSecond;
    return player.Play(0.4f);
}

/// Shows the killer after the player's death, in an indoor corner.
Bitmap SeeKiller(const Arguments& arguments) {
    const Vector3 Corner(-23.3f, 0, -11.3f);
    Player player(arguments, EGameMode::Deathmatch, 3);
    player.Get<bots::IAiController>().SetLocalIsEnabled(false);
    player.Play(3); // until spawn protection has ended
    const core::EntityId killer = player.Other(false);
    // With -2 metres, the player stands two metres north of the corner and looks away from it, so
    // the killer is behind them.
    player.LookFrom(Corner, -2, 0);
    player.Stand(killer, Corner);
    player.Play(0.5f);
    player.Do(match::KillEnemiesCommand{killer});
    player.Play(1);
    // The pictures show 1.5 s and 3 s after the command that kills the player.
    std::vector<Bitmap> pictures{player.Play(0.5f)};
    pictures.push_back(player.Play(1.5f));
    return platform::Sheet(pictures, 2);
}

Bitmap SeeOwnGrenade(const Arguments& arguments) {
    Player player(arguments, EGameMode::Deathmatch, 3);
    player.Get<bots::IAiController>().SetLocalIsEnabled(false);
    player.Play(3); // until spawn protection has ended
    // With 0 metres the player stands exactly at the place. The steep look keeps the grenade close
    // to their feet.
    player.LookFrom({22, 0, -30}, 0, -85);
    // Weakens the player first, so that their own grenade has less left to do.
    player.Do(match::SendDamageCommand{player.Self(), 100});
    player.Strike(Key::G, 0.5f);
    player.Play(3);
    return player.Play(0.5f);
}

/// Shows the countdowns of the bomb and the match, and what happens to a player who stays near the bomb.
Bitmap SeeBomb(const Arguments& arguments) {
    Player player(arguments, EGameMode::Gunfight, 3);
    player.Get<bots::IAiController>().SetLocalIsEnabled(false);
    player.Play(3);
    // The first picture is taken after 0.1 + 1 s, with 3.5 s left on the timer. The second comes
    // after 5.6 s, one second after the time has run out.
    player.Do(match::SetTimerTimeCommand{4.6f});
    player.Play(0.1f);
    player.LookFrom(player.Get<battle::GoalBoard>().Goals().front().position, 1.6f, -35);
    const Bitmap before = player.Play(1);
    player.Play(4);
    return platform::Sheet(std::vector{before, player.Play(0.5f)}, 2);
}

// The mode is a template parameter because a function in the table gets nothing but the arguments,
// so each mode needs a function of its own.
template <EGameMode Mode>
Bitmap SeePause(const Arguments& arguments) {
    Player player(arguments, Mode, 3);
    player.SetAutopilot(true);
    player.Play(14);
    player.SetAutopilot(false);
    app::Press("Escape", player.game.Host());
    return player.Play(1);
}

Bitmap SeeGate(const Arguments& arguments) {
    Player player(arguments, EGameMode::Tutorial, 3);
    player.Play(2);
    player.LookFrom({0, 0, 25.5f}, 0, 0);
    // Replaces the look to the north that LookFrom has just set, so the order of these two lines
    // matters.
    player.Get<core::EntitiesContext>().Get<players::Body>(player.Self())->Look = {180, 0};
    std::vector<Bitmap> pictures{player.Play(0.5f)};
    // Goes through the steps quickly, so that little happens between the first picture and the
    // three that follow at intervals of 0.3 s.
    while (player.Get<battle::ITutorialSystem>().CurrentStep() != battle::ETutorialStep::KillEnemyWithKatana) {
        player.Get<battle::ITutorialSystem>().CompleteStep();
        player.Play(0.02f);
    }
    for (int i = 0; i < 3; ++i) {
        pictures.push_back(player.Play(0.3f));
    }
    return platform::Sheet(pictures, 2);
}

Bitmap SeeGivenUp(const Arguments& arguments) {
    Player player(arguments, EGameMode::Deathmatch, 3);
    player.Play(2);
    // Shows the screen directly; no connection has to break for it.
    player.Get<shell::IDisconnectedScreenPresenter>().Show();
    return player.Play(1);
}

/// Returns a picture of the podium after a lost match in which the player fought for a while.
Bitmap SeePodium(const Arguments& arguments) {
    Player player(arguments, EGameMode::Gunfight, 3);
    player.Do(match::ProtectPlayerCommand{player.Self(), true});
    player.SetAutopilot(true);
    player.Play(25);
    // The command spares the enemies, so the local player's side loses in spite of the protection
    // above.
    player.Do(match::KillEnemiesCommand{player.Other(false)});
    // The main window closes when the match gives way to what follows it, so its closing is the
    // sign to go on.
    player.PlayUntil([&] { return !player.Get<battle::MainWindowPresenter>().IsOpened(); });
    return player.Play(2);
}

/// Shows the list of earned experience while its lines appear.
Bitmap SeeExperience(const Arguments& arguments) {
    Player player(arguments, EGameMode::Deathmatch, 3);
    player.SetAutopilot(true);
    // Gives the AI time to earn experience, so that there are lines to list.
    player.Play(30);
    player.Do(match::SetTimerTimeCommand{0.5f});
    player.PlayUntil([&] { return !player.Get<battle::MainWindowPresenter>().IsOpened(); });
    player.Play(1);
    player.Strike(Key::Enter);
    std::vector<Bitmap> pictures;
    // Six pictures at intervals of 0.4 s cover 2.4 s, in which the lines appear one after the
    // other.
    for (int i = 0; i < 6; ++i) {
        pictures.push_back(player.Play(0.4f));
    }
    return platform::Sheet(pictures, 3);
}

/// Returns a picture of the window that celebrates a new rank, once all rewards are visible.
Bitmap SeeNewRank(const Arguments& arguments) {
    Player player(arguments, EGameMode::Deathmatch, 3);
    player.Play(2);
    auto& level = player.Get<meta::IPlayerLevelController>();
    constexpr int32_t LastOfItsRank = 5;
    while (level.Level() < LastOfItsRank) {
        // Each round adds the experience of a whole level, until the last level of the rank is
        // reached.
        level.AddExp(level.Model().Exp);
    }
    // Stops one point short: with 120 of 500 points, 379 are added, which makes 499. The match
    // then has to earn just the last point for the new rank to be celebrated after it.
    level.AddExp(level.Model().Exp - level.Exp() - 1);
    player.Do(match::SetTimerTimeCommand{0.5f});
    player.PlayUntil([&] { return !player.Get<battle::MainWindowPresenter>().IsOpened(); });
    // Keeps pressing Enter once a second to get past the screens before this window. There is no
    // limit, so it relies on the match earning the missing point.
    while (!player.Get<menu::NewRankWindowPresenter>().IsOpened()) {
        player.Play(1);
        player.Strike(Key::Enter);
    }
    return player.Play(8);
}

Bitmap SeeYard(const Arguments& arguments) {
    Player player(arguments, EGameMode::Tutorial, 3);
    player.LookFrom({-4.5f, 0, 15}, 0, -24);
    return player.Play(2);
}

// clang-format off
constexpr Moment Moments[] = {
    {"flag-and-words",   SeeFlag},
    {"name-and-clock",   SeeNames},
    {"countdown",        SeeCountdown},
    {"killer-indoors",   SeeKiller},
    {"own-grenade",      SeeOwnGrenade},
    {"bomb",             SeeBomb},
    {"pause-gunfight",   SeePause<EGameMode::Gunfight>},
    {"pause-royale",     SeePause<EGameMode::BattleRoyale>},
    {"gate",             SeeGate},
    {"given-up",         SeeGivenUp},
    {"podium",           SeePodium},
    {"experience",       SeeExperience},
    {"new-rank",         SeeNewRank},
    {"yard",             SeeYard},
    {"crates",    [](const Arguments& a) { return InMenu(a, "New", {"Windows/Main.LootBoxes"}, 5); }},
    {"shop",      [](const Arguments& a) { return InMenu(a, "New", {"Windows/Main.Shop"}); }},
    {"arsenal",   [](const Arguments& a) { return InMenu(a, "Level 20", {"Windows/Main.Loadout", "Windows/Loadout.Secondary"}); }},
    {"rifles",    [](const Arguments& a) { return InMenu(a, "Level 20", {"Windows/Main.Loadout", "Windows/Loadout.Primary"}); }},
    {"upgrade",   [](const Arguments& a) { return InMenu(a, "Level 20", {"Windows/Main.Loadout", "Windows/Loadout.Primary", "Windows/Arsenal.Upgrade"}); }},
    {"magazine",  [](const Arguments& a) { return InMenu(a, "Everything", {"Windows/Main.Loadout", "Windows/Loadout.Primary", "Weapon.FX200", "Windows/Arsenal.Customize", "AttachmentType.Ammunition", "FX200.Ammunition.Long"}); }},
    {"drum",      [](const Arguments& a) { return InMenu(a, "Everything", {"Windows/Main.Loadout", "Windows/Loadout.Primary", "Weapon.Spearhead", "Windows/Arsenal.Customize", "AttachmentType.Ammunition", "Spearhead.Ammunition.Drum"}); }},
};

// Each entry writes its value straight into the arguments. What is not given on the command line
// keeps the default from the struct.
constexpr core::Option<Arguments> Options[] = {
    {"FOLDER",     "",     "output folder",
        [](Arguments& arguments, std::string_view text) { arguments.folder = text; }},
    {"[PART]",     "",     "only pictures whose name contains PART, e.g. end-gunfight or bomb",
        [](Arguments& arguments, std::string_view text) { arguments.part = text; }},
    {"--size",     "WxH",  "size of each picture in pixels (default: 640x360)",
        [](Arguments& arguments, std::string_view text) { std::tie(arguments.width, arguments.height) = core::ReadSize(text); }},
    {"--language", "NAME", "interface language (default: English)",
        [](Arguments& arguments, std::string_view text) { arguments.language = text; }},
    {"--touch",    "",     "show the touch controls",
        [](Arguments& arguments, std::string_view) { arguments.isTouch = true; }},
};
// clang-format on

void Run(const Arguments& arguments) {
    core::LoggerInit::Init([](core::EEngineLogEntry entry, std::string_view line) {
        // Other entries are dropped, so that the names of the saved pictures are not lost among
        // them.
        if (entry == core::EEngineLogEntry::Error || entry == core::EEngineLogEntry::Exception) {
            core::WriteToTerminal(entry, line);
        }
    });
    bool isAnySaved = false;
    const auto save = [&](const std::string& name, const std::function<Bitmap()>& see) {
        // An empty part is found in every name, so without PART all pictures are made. The test
        // comes before the call, so matches that are not wanted are not played at all.
        if (name.find(arguments.part) != name.npos) {
            isAnySaved = true;
            std::filesystem::create_directories(arguments.folder);
            see().SavePng(std::filesystem::path(arguments.folder) / (name + ".png"));
            std::puts(name.c_str());
            std::fflush(stdout);
        }
    };
    int32_t seed = 0;
    for (const Ending& ending : Endings) {
        // The seed is raised before the name is tested, so a match has the same seed whether it is
        // played alone or with the others. A new row in the middle of the table changes the seeds
        // of all rows after it.
        save(std::string("end-") + ending.name, [&, own = ++seed] { return See(ending, own, arguments); });
    }
    for (const Moment& moment : Moments) {
        save(moment.name, [&] { return moment.see(arguments); });
    }
    // Can only happen with a PART that fits no name, and tells a typing error from a successful
    // run.
    if (!isAnySaved) {
        throw core::ArgumentError("no picture's name contains '" + arguments.part + "'");
    }
}

} // namespace

int main(int count, char** texts) {
    // The twenty in this text is the number of rows in Endings, and has to change with the table.
    // The first of the texts is the program's own name and is skipped.
    return core::RunProgram("fracas-match-shots",
                            "Saves pictures of the last seconds of twenty matches, and of moments with a busy screen.",
                            Options, {texts + 1, texts + count}, Run);
}
