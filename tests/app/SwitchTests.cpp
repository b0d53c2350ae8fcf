/*
 * Runs the whole game without a window and checks what happens when one match or menu replaces
 * another: the loading screen, the first frames, pausing, failed loading, and requests that
 * compete with each other. Time passes only when a test advances the host, so a test can look at
 * the state between two chosen frames. Program holds a game with a started match and offers
 * shortcuts to its containers. A switch replaces the container of the match, while the global
 * container stays, so tests that continue after a switch take lasting services from the global one
 * and look up the others anew.
 */
#include "app/game/Game.h"
#include "bots/AiController.h"
#include "core/mediation/EngineEvents.h"
#include "game/modes/GameModeEvents.h"
#include "game/scenes/SceneInfo.h"
#include "inventory/ActiveAbilities.h"
#include "match/GameplaySignals.h"
#include "match/Timers.h"
#include "match/states/GameplayStates.h"
#include "platform/ui/Control.h"
#include "players/registry/LocalPlayer.h"
#include "players/signals/PlayerSignalBus.h"
#include "shell/audio/Sounds.h"
#include "shell/resources/Pools.h"
#include "storage/Statistics.h"

#include <gtest/gtest.h>

// Tests switching between matches in the complete game.

namespace app {

using game::EGameMode;
using game::EScene;

namespace {

// Owns one game for the length of a test. References taken from the match's container are only
// good until the next switch, which is why the methods below look things up on each call instead
// of keeping them.
struct Program {
    /// Starts a match and plays for this long. After the default time, the loading screen has gone.
    explicit Program(std::optional<EGameMode> mode = EGameMode::Deathmatch, double seconds = 1) : game({.mode = mode}) {
        game.StartMatch();
        Play(seconds);
    }

    void Play(double seconds) {
        // Steps of 0.02 s give 50 frames per second, so Play(1) runs about 50 frames. Play(0) runs
        // none, which leaves the match as StartMatch made it.
        for (double passed = 0; passed < seconds; passed += 0.02) {
            game.Host().Advance(0.02);
        }
    }
    core::Container& Project() { return game.Containers()->GlobalContainer(); }
    /// Returns the switcher that the match itself uses.
    game::IGameModeSwitcher& Switcher() { return game.Match().Get<game::IGameModeSwitcher>(); }
    std::vector<game::SceneLoadingInfo>& Scenes() {
        return Project().Get<game::SceneInfoDatabaseAssets>().SceneLoadingInfos;
    }
    bool ShowsLoadScreen() { return game.Host().Tree().Find("LoadScreen"); }
    bool LoadScreenSays(std::string_view words) {
        const platform::SceneObject* screen = game.Host().Tree().Find("LoadScreen");
        return screen &&
               std::ranges::any_of(screen->FindAllInChildren<platform::Text>(), [&](const platform::Text* text) {
                   // Inactive texts are skipped, since the loading screen can hold words that it
                   // doesn't show at the moment.
                   return text->Object().IsActive() && text->Get().find(words) != std::string::npos;
               });
    }
    bool IsPlaying() {
        // Both conditions are needed: the state GameProcess is reached while the loading screen
        // still covers the match, as the first test shows.
        return !ShowsLoadScreen() &&
               game.Match().Get<match::IGameplayFsm>().CurrentState() == match::EGameplayState::GameProcess;
    }

    Game game;
};

} // namespace

TEST(Switch, HidesTheSlowStartOfAMatchBehindTheLoadingScreen) {
    // The two checks are made at 0.7 s and at 1.4 s. At the first the match is already running
    // behind the screen, at the second the screen must have gone.
    Program program(EGameMode::Deathmatch, 0.7);
    EXPECT_EQ(program.game.Match().Get<match::IGameplayFsm>().CurrentState(), match::EGameplayState::GameProcess);
    EXPECT_TRUE(program.ShowsLoadScreen());
    program.Play(0.7);
    EXPECT_FALSE(program.ShowsLoadScreen());
}

TEST(Switch, BeginsEveryMatchWithAFrameOfLengthZero) {
    struct FirstFrames final : core::Implements<core::IUpdatable> {
        void Update(float deltaTime) override { lengths.push_back(deltaTime); }
        std::vector<float> lengths;
    };
    for (const bool isReplicated : {false, true}) {
        Game game({.mode = EGameMode::Deathmatch,
                   .map = "Arena",
                   .isReplicated = isReplicated,
                   .matchTools = {[](core::Container& match) { match.Bind<FirstFrames>().AndSelf(); }}});
        const auto play = [&] {
            // 100 frames are 2 s, which leaves time for loading before the recorded lengths are
            // read.
            for (int frame = 0; frame < 100; ++frame) {
                game.Host().Advance(0.02);
            }
            const std::vector<float>& lengths = game.Match().Get<FirstFrames>().lengths;
            // Guards the two indices below. A failed ASSERT only leaves this lambda, not the test.
            ASSERT_GT(lengths.size(), 2u);
            EXPECT_EQ(lengths[0], 0);
            EXPECT_EQ(lengths[1], 0.02f);
        };
        play();
        game.Match().Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(EGameMode::Domination);
        play();
    }
}

TEST(Switch, CreatesAllBodiesBeforeTheFirstFrame) {
    // With 0 seconds no frame has run yet, so the subscription below sees whatever is instantiated
    // from the first frame on, but not what StartMatch created.
    Program program(EGameMode::Deathmatch, 0);
    std::vector<std::string> made;
    core::Lifetime subscriptions;
    program.game.Match().Get<shell::ITemplatesPool>().OnTemplateInstantiate.Subscribe(
        subscriptions, [&](const std::string& name) { made.push_back(name); });
    program.Play(0.5);
    // Two full teams must exist. With a team size of 4, for example, that would be 8 players.
    EXPECT_EQ(program.game.Match().Get<core::EntitiesContext>().Count<players::Player>(),
              2 * program.game.Match().Get<match::ICommonSettingsHelper>().TeamSize());
    // Weapons are the one kind of template that may still be instantiated once frames are running.
    // Anything else, such as a body, should have been made before.
    for (const std::string& name : made) {
        EXPECT_TRUE(name.starts_with("Weapon.")) << name;
    }
}

TEST(Switch, KeepsTheCurrentMatchIfTheTargetDoesNotExist) {
    Program program;
    // The address identifies the match: a switch would put another container in its place, even if
    // the mode stayed the same.
    const core::Container* before = &program.game.Match();
    // Covers both ways to ask for something that isn't there: a scene that the mode doesn't have,
    // and a mode for which no scene can be chosen.
    program.Switcher().SwitchForLocal(EGameMode::Domination, EScene::Camp);
    program.Switcher().SwitchForLocalRandomScene(EGameMode::Camp);
    program.Play(1);
    EXPECT_EQ(&program.game.Match(), before);
    EXPECT_TRUE(program.IsPlaying());
    EXPECT_EQ(program.Switcher().CurrentGameMode(), EGameMode::Deathmatch);
    EXPECT_EQ(GetPlayerRounds(program.Project().Get<storage::IStatistics>()), 0) << "the match isn't counted as lost";
}

TEST(Switch, GoesFromTheMenuIntoAMatchAndBack) {
    Game game{GameSettings()};
    platform::Host& host = game.Host();
    const auto play = [&](double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.02) {
            host.Advance(0.02);
            // Without a window, the test itself has to begin each frame of input. It does so after
            // Advance, so that keys struck before play() are still new in the first frame.
            host.Input().BeginFrame();
        }
    };
    const auto strike = [&](std::initializer_list<platform::Key> keys) {
        for (const platform::Key key : keys) {
            // The key goes down and up with no frame in between, so the game must react to the
            // press itself and can't rely on seeing the key held. The 0.3 s afterwards let the
            // menus respond before the next key.
            host.Input().SetKey(key, true);
            host.Input().SetKey(key, false);
            play(0.3);
        }
    };
    using platform::Key;
    play(2);
    strike({Key::Enter});
    play(2);
    // The timer and the character below belong to this match, so these references must not be used
    // after leaving it.
    const auto& timer = game.Match().Get<match::ITimer>();
    const float before = timer.CurrentTime();
    play(0.5);
    EXPECT_LT(timer.CurrentTime(), before);
    EXPECT_TRUE(host.Input().IsMouseCaptured());

    const core::EntityId self = game.Match().Get<players::ILocalPlayerProvider>().EntityId();
    const auto& character = players::GetCharacter(game.Match().Get<core::EntitiesContext>(), self);
    // Damages the player, because at full health the check for regeneration during the pause could
    // not fail.
    game.Match().Get<players::ICharacterController>().SetHealth(self, 50);
    strike({Key::Escape});
    const float paused = timer.CurrentTime();
    const float health = character.Health;
    play(5);
    EXPECT_EQ(timer.CurrentTime(), paused);
    EXPECT_EQ(character.Health, health) << "health only regenerates while the match runs";
    strike({Key::Escape});
    // The timer counts down, and strike() has already played 0.3 s since the pause ended, so the
    // time must be lower by now.
    EXPECT_LT(timer.CurrentTime(), paused);

    strike({Key::Escape});
    strike({Key::Left, Key::Left, Key::Enter}); // selects "Resume", then moves on to "Leave match"
    play(0.5);
    strike({Key::Right, Key::Enter}); // confirms; the selection starts on the button for staying
    play(2);
    // The menu has no gameplay state machine. Find returns null for it, which tells the menu from
    // a match.
    EXPECT_FALSE(game.Match().Find<match::IGameplayFsm>());
    EXPECT_FALSE(host.Input().IsMouseCaptured());
}

TEST(Pause, StopsTheGameInEveryModeButNotAfterTheMatch) {
    using enum EGameMode;
    for (const EGameMode mode : {Deathmatch, Gunfight, BattleRoyale, Tutorial}) {
        SCOPED_TRACE(core::ToText(mode));
        Program program(mode, 1.5);
        platform::Host& host = program.game.Host();
        core::Container& match = program.game.Match();
        if (mode == Gunfight) { // skips to the phase in which the flag can be captured
            match.Get<match::IGameplayFsm>().Switch(match::EGameplayState::Custom1);
            program.Play(0.1);
        }
        // Measures the game's clock rather than the frames, since the host goes on advancing
        // during a pause while the clock stands still.
        const auto passes = [&] {
            const double before = host.Clock().GameSeconds();
            program.Play(0.5);
            return host.Clock().GameSeconds() > before;
        };
        host.Input().CaptureMouse(true);
        EXPECT_TRUE(passes());
        host.Input().CaptureMouse(false); // as if the player had switched to another program
        // Gives the game a few frames to notice the released mouse, so that passes() measures only
        // the pause and not the moment before it.
        program.Play(0.1);
        EXPECT_FALSE(passes());
        EXPECT_TRUE(match.Get<bots::IAiController>().AiEnabled())
            << "the bots aren't switched off, because they would forget their targets";

        // The mouse is still released here. Time must pass again nevertheless, because a match
        // that is over no longer pauses.
        match.Get<match::IGameplayBus>().Fire(match::GameOverSignal());
        EXPECT_TRUE(passes()) << "the match continues, so that the dead fall to the ground";
    }
}

TEST(Switch, ShowsWhyLoadingFailedAndGoesBack) {
    Program program;
    program.game.Host().Tree().RegisterScene("Ruin", {[](platform::Scene&) { throw core::Error("It has no roof"); }});
    using Info = game::SceneLoadingInfo;
    // Breaks one part of the scene's entry at a time. "Ruin" as the scene with the context throws
    // while it is being built; as the scene with the map it is missing its physics data. Each
    // round expects its own reason on the screen.
    for (const auto& [part, reason] : {std::pair(&Info::SceneWithContext, "It has no roof"),
                                       std::pair(&Info::SceneWithMap, "Ruin has no stored physics scene")}) {
        game::SceneLoadingInfo& domination =
            *std::ranges::find(program.Scenes(), EScene::Domination01, &game::SceneLoadingInfo::Scene);
        const std::string name = std::exchange(domination.*part, "Ruin");
        program.Switcher().SwitchForLocal(EGameMode::Domination, EScene::Domination01);
        program.Play(1);
        EXPECT_EQ(program.game.Containers()->SceneContainer(), nullptr);
        platform::SceneObject* back = program.game.Host().Tree().Find("Windows/Back");
        ASSERT_TRUE(back);
        EXPECT_TRUE(program.LoadScreenSays(reason));
        EXPECT_FALSE(program.LoadScreenSays("Loading...")) << "nothing is being loaded";
        // Restores the entry before the next round. Otherwise both parts would be broken in the
        // second round, and it would no longer be clear which of them caused the message.
        domination.*part = name;

        back->Get<platform::Button>().OnClick();
        program.Play(2);
        EXPECT_TRUE(program.IsPlaying());
        // Going back leads to the mode that was played before the failed switch.
        EXPECT_EQ(program.Switcher().CurrentGameMode(), EGameMode::Deathmatch);
    }
}

TEST(Switch, ShowsErrorsInTheFirstUpdatesAndReturnsToTheMenu) {
    struct Broken final : core::Implements<core::IUpdatable> {
        // Fails in the update rather than during loading, so the error comes up only when the new
        // match has been created and begins to run.
        void Update(float) override { throw core::Error("Figures/Soldier.json ends too early"); }
    };
    // No mode is given, so the game opens the menu, and the match is requested from there.
    Game game({.matchTools = {[](core::Container& match) { match.Bind<Broken>(); }}});
    const auto play = [&](double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.02) {
            game.Host().Advance(0.02);
        }
    };
    play(2);
    game.Containers()->GlobalContainer().Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(
        EGameMode::Deathmatch);
    play(2);
    EXPECT_EQ(game.Containers()->SceneContainer(), nullptr);
    platform::SceneObject* screen = game.Host().Tree().Find("LoadScreen");
    // The code below uses the screen without another check, so the test can't go on without it.
    ASSERT_TRUE(screen);
    const std::vector<platform::Text*> texts = screen->FindAllInChildren<platform::Text>();
    EXPECT_TRUE(std::ranges::any_of(
        texts, [](const platform::Text* text) { return text->Get().find("Soldier.json") != std::string::npos; }));

    game.Host().Tree().Find("Windows/Back")->Get<platform::Button>().OnClick();
    play(2);
    EXPECT_FALSE(game.Host().Tree().Find("LoadScreen"));
    ASSERT_TRUE(game.Containers()->SceneContainer());
    // Back leads to the menu here, because that is where the request came from. The test before
    // this one returns to a match for the same reason.
    EXPECT_FALSE(game.Containers()->SceneContainer()->Find<match::IGameplayFsm>()) << "back in the menu";
}

TEST(Switch, MakesSoundsLoudAgainIfTheMatchEndsDuringAHunt) {
    Program program;
    // Plays a new sound on each call and reads the volume that the mixer gave its voice. This
    // works in a match as well as in the menu, because the container is looked up each time.
    const auto loudness = [&] {
        const platform::Voice voice =
            program.game.Match().Get<shell::ISoundController>().Play(shell::AudioClipEntry{"Tick"});
        return program.game.Host().AudioMixer().Find(voice)->volume;
    };
    program.game.Match().Get<players::IPlayerBus>().Fire(inventory::AbilityStateChangedSignal{
        .OwnerId = program.game.Match().Get<players::ILocalPlayerProvider>().EntityId(),
        .AbilityId = inventory::AbilityId("Hunt"),
        .State = inventory::EAbilityState::Active});
    // If the hunt didn't lower the volume in the first place, the check at the end would prove
    // nothing.
    ASSERT_LT(loudness(), 0.5f);
    // The switcher outside the match, which players use when they have lost the connection, doesn't notify the match.
    program.Project().Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(EGameMode::Menu2D);
    program.Play(2);
    ASSERT_FALSE(program.game.Match().Find<match::IGameplayFsm>());
    EXPECT_FLOAT_EQ(loudness(), 1);
}

TEST(Switch, AcceptsOnlyTheFirstRequestFromWithinAMatch) {
    Program program;
    core::Lifetime lifetime;
    int asked = 0;
    // Requests the switches from inside a signal handler, while the match that would be replaced
    // is still sending the signal. Reaching the state GameOver triggers it, and the count shows
    // that it is sent once.
    program.game.Match().Get<match::IGameplayBusSubscriber>().Subscribe<match::GameOverSignal>(lifetime, [&] {
        ++asked;
        game::IGameModeSwitcher& switcher = program.Switcher();
        switcher.SwitchForLocalRandomScene(EGameMode::SoloDeathmatch);
        // Ignored, because a switch has already been requested.
        switcher.SwitchForLocalRandomScene(EGameMode::Domination);
    });
    program.game.Match().Get<match::IGameplayFsm>().Switch(match::EGameplayState::GameOver);
    program.Play(2);
    EXPECT_EQ(asked, 1);
    EXPECT_TRUE(program.IsPlaying());
    // SoloDeathmatch was requested first. Domination here would mean that the second request had
    // replaced it.
    EXPECT_EQ(program.Switcher().CurrentGameMode(), EGameMode::SoloDeathmatch);
    EXPECT_EQ(program.Project().Get<game::IGameModeSettingsStorage>().SelectedGameMode(), EGameMode::Deathmatch)
        << "the player's choice in the menu stays";
}

TEST(Switch, CanBeReplacedByAForcedSwitchAtAnyMoment) {
    Program program;
    // Lets the first switch get 0 to 15 frames far before the forced one interrupts it, that is
    // from 0 to 0.3 s. With 0 frames, both requests are made without any frame in between. From
    // the second round on, the first switch starts from a Domination match.
    for (int frames = 0; frames < 16; ++frames) {
        // Comes from the global container, because the match's own container is replaced twice in
        // each round.
        game::IGameModeSwitcher& switcher = program.Project().Get<game::IGameModeSwitcher>();
        switcher.SwitchForLocalRandomScene(EGameMode::Gunfight);
        program.Play(0.02 * frames);
        switcher.SwitchForLocalForced(EGameMode::Domination, EScene::Domination01);
        program.Play(2);
        ASSERT_TRUE(program.IsPlaying()) << frames;
        EXPECT_EQ(switcher.CurrentGameMode(), EGameMode::Domination);
    }
}

TEST(Switch, CanBeReplacedByAForcedSwitchDuringLoading) {
    Program program;
    game::IGameModeSwitcher& switcher = program.Project().Get<game::IGameModeSwitcher>();
    core::Lifetime lifetime;
    program.game.Containers()->OnSceneLoaded.Subscribe(lifetime, [&] {
        // The event is also sent for the Domination scene that the handler requests. Without this
        // condition, the handler would request that scene again and throw during its loading too.
        if (switcher.CurrentGameMode() == EGameMode::Gunfight) {
            // Ignored, because there is no such scene.
            switcher.SwitchForLocalForced(EGameMode::Domination, EScene::Camp);
            switcher.SwitchForLocalForced(EGameMode::Domination, EScene::Domination01);
            // The error comes from a loading that has already been replaced, so it must neither
            // stop the new switch nor leave an error on the loading screen.
            throw core::Error("Nothing follows from this");
        }
    });
    switcher.SwitchForLocalRandomScene(EGameMode::Gunfight);
    program.Play(2);
    EXPECT_TRUE(program.IsPlaying());
    EXPECT_EQ(switcher.CurrentGameMode(), EGameMode::Domination);
}

TEST(Switch, BlocksUpdatesUntilItIsComplete) {
    Program program;
    program.Switcher().SwitchForLocalRandomScene(EGameMode::Deathmatch);
    auto& blocker = program.Project().Get<core::IEngineEventBlocker>();
    // No frame has run since the request, so both the blocking and the loading screen must start
    // within the call itself.
    EXPECT_TRUE(blocker.IsEngineEventsBlocked());
    EXPECT_TRUE(program.ShowsLoadScreen());
    program.Play(2);
    EXPECT_FALSE(blocker.IsEngineEventsBlocked());
    EXPECT_TRUE(program.IsPlaying());
}

} // namespace app
