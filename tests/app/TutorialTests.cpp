/*
 * Plays the tutorial from its first step to its last, with simulated input in a game without a
 * visible window. Lesson holds the game, performs the steps and advances time, and the tests check
 * the current step, the signals and the stored record of completion. Some tests vary the random
 * seed, the input device or the frame rate; others try to disturb the lesson by leaving early,
 * dropping weapons or skipping ahead. The tests near the end that use Device or MenuGame check
 * when new players are sent to the tutorial or offered it.
 */
#include "Device.h"
#include "Lesson.h"
#include "app/menu/MenuGame.h"
#include "battle/tutorial/TutorialFinish.h"
#include "inventory/Inventory.h"
#include "inventory/ItemTables.h"
#include "inventory/ItemsConst.h"
#include "menu/MainWindow.h"
#include "menu/MessagePopUp.h"
#include "menu/tour/HangarTooltipController.h"
#include "meta/Hints.h"
#include "meta/Stored.h"
#include "meta/quests/Quests.h"
#include "platform/DriverLeaks.h"
#include "platform/host/Desktop.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Weapons.h"

#include <gtest/gtest.h>

namespace app {

using game::EGameMode;
using enum battle::ETutorialStep;
using Step = battle::ETutorialStep;

// Lists the steps in playing order by counting from 0 up to and including FinishStep. This needs
// enumerators without gaps and FinishStep as the last one.
static std::vector<Step> AllSteps() {
    std::vector<Step> steps;
    for (int step = 0; step <= static_cast<int>(FinishStep); ++step) {
        steps.push_back(static_cast<Step>(step));
    }
    return steps;
}

TEST(Tutorial, EndsInTheMenuWithDeathmatchSelected) {
    for (const int32_t seed : {1, 2, 3}) {
        Lesson lesson(seed);
        // Empty optionals stand for the end of the lesson, when there is no next step.
        std::vector<std::optional<Step>> received;
        core::Lifetime subscriptions;
        lesson.Get<players::IPlayerBusSubscriber>().Subscribe<battle::TutorialStepChangeSignal>(
            subscriptions, [&](const battle::TutorialStepChangeSignal& signal) { received.push_back(signal.NewStep); });
        // A quest that counts kills is active during the whole lesson, so that the enemies killed
        // in it would show up as progress.
        const meta::QuestModel kills{.Goal = 10, .ControllerKind = meta::EQuestControllerKind::Kills};
        const auto quest = std::make_shared<meta::QuestEntity>(kills, 0);
        lesson.Get<meta::QuestEntityController>().AddQuestEntity(quest);
        std::vector<std::optional<Step>> expected;
        for (const Step step : AllSteps()) {
            const double start = lesson.seconds;
            lesson.Finish(step);
            ASSERT_TRUE(lesson.Tutorial().IsComplete(step)) << core::ToText(step);
            std::printf("%d %-22s %.1f s\n", seed, core::ToText(step).c_str(), lesson.seconds - start);
            // Finishing a step must announce the one after it: MoveStep, for instance, is followed
            // by TakeFirstWeaponStep. After FinishStep the signal carries no step. Comparing the
            // full lists also reveals steps that were announced twice or left out.
            expected.push_back(step == FinishStep ? std::nullopt : std::optional(static_cast<Step>(int(step) + 1)));
        }
        EXPECT_EQ(received, expected);
        EXPECT_EQ(quest->Progress(), 0) << "kills in the tutorial don't count";
        lesson.Get<meta::QuestEntityController>().RemoveQuestEntity(*quest);
        EXPECT_TRUE(lesson.Get<meta::Stored<meta::PlayerTutorialData>>().Get().IsCompleted);

        auto& windows = lesson.Get<shell::WindowsController>();
        // The window must open between 2.8 and 3.6 s after the last step: the first check finds it
        // absent, the second finds it on top.
        lesson.Play(2.8);
        EXPECT_FALSE(windows.WindowIsOnTop<battle::TutorialFinishPresenter>()) << "the celebration comes first";
        lesson.Play(0.8);
        ASSERT_TRUE(windows.WindowIsOnTop<battle::TutorialFinishPresenter>());
        // Ends the subscription while the match that sends the signals still exists, because the
        // button below leaves that match.
        subscriptions.End();
        lesson.Get<battle::TutorialFinishPresenter>().view.go.OnKeyPress();
        // Looks up the scene on each call, since it is replaced during the switch and there can be
        // none while the menu is loading.
        const auto menu = [&] {
            core::Container* scene = lesson.game.Containers()->SceneContainer();
            return scene ? scene->Find<menu::MainWindowPresenter>() : nullptr;
        };
        // Stops as soon as the menu is open, and gives up after 300 frames so that a failed switch
        // can't hang the test.
        for (int frame = 0; frame < 300 && !(menu() && menu()->IsOpened()); ++frame) {
            lesson.Frame();
        }
        ASSERT_TRUE(menu() && menu()->IsOpened());
        EXPECT_EQ(lesson.Get<game::IGameModeSettingsStorage>().SelectedGameMode(), EGameMode::Deathmatch);
        lesson.Play(1);
        const platform::Control* pointedAt = lesson.Get<menu::HangarTooltipController>().Target();
        EXPECT_EQ(pointedAt, &menu()->view.battle.play);
        // Both weapons occur in the tutorial. In the menu, their entries in the database must
        // describe ordinary weapons that aren't picked up by mere contact.
        for (const inventory::ItemId& id : {inventory::ItemsConst::Katana, inventory::ItemsConst::Fx200}) {
            const inventory::Item& item = *lesson.Get<inventory::IItemsDatabase>().Get(id);
            EXPECT_EQ(item.Type, inventory::EItemType::Weapon);
            EXPECT_FALSE(item.TakeOnContact);
        }
    }
}

TEST(Tutorial, CanBeCompletedWithEveryInputDeviceAndAtAnyFrameRate) {
    using enum platform::InputDevice;
    // The first two pairs test the devices at 60 frames per second. The other two use the keyboard
    // at extreme rates, with frames of 0.1 s and of about 0.004 s, where steps that depend on the
    // length of a frame would fail.
    for (const auto& [device, framesPerSecond] : {std::pair(Pad, 60), {Touch, 60}, {Keys, 10}, {Keys, 240}}) {
        Lesson lesson(8);
        lesson.frameSeconds = 1.0 / framesPerSecond;
        lesson.Play(1); // until the loading screen has gone
        lesson.Take(device);
        for (const Step step : AllSteps()) {
            lesson.Finish(step);
            ASSERT_TRUE(lesson.Tutorial().IsComplete(step)) << core::ToText(step) << " at " << framesPerSecond;
        }
    }
}

TEST(Tutorial, RespondsToTheFirstTouchOfTheScreen) {
    Lesson lesson(1);
    lesson.Play(1); // until the loading screen has gone
    lesson.device = platform::InputDevice::Touch;
    const float yaw = lesson.Of<players::Body>(lesson.self).Look.x;
    // The swipes add up to 2 * 30 = 60, but a turn of more than 10 is enough. What matters is that
    // the very first touches have an effect, not how strong it is.
    for (int frame = 0; frame < 30; ++frame) {
        lesson.Turn({2, 0});
        lesson.Frame();
    }
    EXPECT_GT(lesson.Of<players::Body>(lesson.self).Look.x, yaw + 10);
}

TEST(Tutorial, GivesTheStickToAThumbThatIsAlreadyThere) {
    using enum platform::PointerChange::Kind;
    // Both changes carry this number, which makes them one finger that stays on the screen in
    // between.
    constexpr int Thumb = 4;
    Lesson lesson(1);
    lesson.Play(1); // until the loading screen has gone
    lesson.device = platform::InputDevice::Touch;
    // The thumb comes down during the first step, before the player is asked to move, and isn't
    // lifted when that step ends.
    lesson.SendTouch(Down, Thumb, {200, 200});
    lesson.Finish(SwipeRightLeftStep);
    lesson.Play(0.1);
    // Only y changes, by 70, so a stick that has accepted the thumb must report a clear movement
    // along y.
    lesson.SendTouch(Move, Thumb, {200, 270});
    lesson.Play(0.1);
    EXPECT_GT(lesson.Get<battle::PlayerControls>().Move.AsVector2().y, 0.4f);
}

TEST(Tutorial, CanBeRestartedAfterLeavingAtAnyStep) {
    Lesson lesson(9);
    // Taken from the global container, because it has to work in the menu as well as in each new
    // tutorial.
    auto& switcher = lesson.game.Containers()->GlobalContainer().Get<game::IGameModeSwitcher>();
    // Runs frames until the scene fulfils the condition, for 1000 frames at most. The scene starts
    // as null, so at least one frame runs, and it is read again after each frame because the
    // switch replaces it. A timeout returns false.
    const auto playUntil = [&](auto isThere) {
        core::Container* scene = nullptr;
        for (int frame = 0; frame < 1000 && !(scene && isThere(*scene)); ++frame) {
            lesson.Frame();
            scene = lesson.game.Containers()->SceneContainer();
        }
        return scene && isThere(*scene);
    };
    for (const Step last : {KillEnemyWithKatana, TakeSecondWeapon, FinishStep}) {
        core::Lifetime subscriptions;
        lesson.Get<players::IPlayerBusSubscriber>().Subscribe<battle::TutorialStepChangeSignal>(
            subscriptions, [&](const battle::TutorialStepChangeSignal& signal) {
                // Leaves from within the signal for the completed step, while the tutorial is
                // still moving on to the next one. With FinishStep, this competes with the normal
                // end of the lesson.
                if (signal.OldStep == last) {
                    switcher.SwitchForLocal(EGameMode::Menu2D, game::EScene::Menu2D);
                }
            });
        for (Step step = SwipeRightLeftStep; step <= last; step = static_cast<Step>(int(step) + 1)) {
            lesson.Finish(step);
        }
        // The handler must not outlast this round, because the next round subscribes again with
        // another step.
        subscriptions.End();
        ASSERT_TRUE(playUntil([](core::Container& scene) {
            const auto* menu = scene.Find<menu::MainWindowPresenter>();
            return menu && menu->IsOpened();
        }));
        lesson.Play(4); // long enough for anything left over from the match to appear
        switcher.SwitchForLocal(EGameMode::Tutorial, game::EScene::Tutorial01);
        // A scene without a tutorial, such as the menu, gives null here, so the wait continues
        // until the new lesson has really started.
        ASSERT_TRUE(playUntil([](core::Container& scene) {
            const auto* tutorial = scene.Find<battle::ITutorialSystem>();
            return tutorial && tutorial->Started();
        }));
        EXPECT_EQ(lesson.Tutorial().CurrentStep(), SwipeRightLeftStep);
        // The new match has created another entity for the player. With the old one, the lesson
        // would control a player that no longer exists.
        lesson.self = lesson.Get<battle::ILocalPlayerProvider>().EntityId();
    }
}

TEST(Tutorial, CannotBeBlockedBySkippingAheadOrDroppingWeapons) {
    Lesson lesson(4);
    // Moves the player directly, without walking, and then lets the game run for 0.3 s so that it
    // can react to the new place.
    const auto place = [&](const core::Vector3& position) {
        lesson.Get<players::IPlayersSpawner>().PlacePlayerToPosition(lesson.self, position, {});
        lesson.Play(0.3);
    };
    const core::Vector3 start = lesson.PositionOf(lesson.self);
    // These places belong to later steps. Reaching them early must not count, so the first step
    // has to remain the current one.
    for (const core::Vector3& early : {battle::TutorialPlaces::Finish, battle::TutorialPlaces::KeepGoing}) {
        place(early);
        EXPECT_EQ(lesson.Tutorial().CurrentStep(), SwipeRightLeftStep);
    }
    // The lesson is played from the regular starting point, as if the player had walked back.
    place(start);
    for (const Step step : AllSteps()) {
        // Before this step is complete, the player has no weapon whose loss could be tested. The
        // comparison relies on the order of the enumerators.
        if (step > TakeFirstWeaponStep) {
            lesson.Play(1);
            lesson.Press(platform::Key::Digit3, 0.6); // has no effect, because the tutorial disables dropping weapons
            EXPECT_TRUE(lesson.Of<inventory::PlayerInventory>(lesson.self).HasAnyWeapon());
        }
        if (step == KillEnemyWithKatana || step == ShootingTargetStep) {
            // Even if the weapon is dropped in another way, the player can pick it up again.
            lesson.Get<inventory::IWeaponHandling>().DropWeapon(lesson.self);
            lesson.Press(platform::Key::S, 1.5); // players must step away before they can pick up what they dropped
            // Repeats the attempt until no loot is left, up to 300 times. If it fails, the lesson
            // goes on without the weapon, and the check of the step below reports it.
            for (int frame = 0; frame < 300 && !lesson.Loot().IsNull(); ++frame) {
                lesson.TakeLoot();
            }
            lesson.Press(platform::Key::Digit1, 1);
        }
        lesson.Finish(step);
        ASSERT_TRUE(lesson.Tutorial().IsComplete(step)) << core::ToText(step);
    }
}

TEST(Tutorial, FightingNeitherKillsThePlayerNorUsesUpTheAmmunition) {
    Lesson lesson(5);
    // Stops just before ShootingTargetStep, so the enemies are there and the player already
    // carries the pistol.
    for (Step step = SwipeRightLeftStep; step < ShootingTargetStep; step = static_cast<Step>(int(step) + 1)) {
        lesson.Finish(step);
    }
    EXPECT_EQ(lesson.Of<weapons::Weapon>(lesson.self).WeaponInstance->MagazineAmount, 13)
        << "the pistol has as many rounds as when it was picked up";
    const auto& entities = lesson.Get<core::EntitiesContext>();
    auto& enemy = lesson.Of<players::Character>(lesson.NearestEnemy());
    // Puts the player 3 units beside the enemy, close enough for both to hit each other during the
    // long fight.
    const core::Vector3 before = lesson.PositionOf(lesson.NearestEnemy()) + core::Vector3(3, 0, 0);
    lesson.Get<players::IPlayersSpawner>().PlacePlayerToPosition(lesson.self, before, {});
    float least = 100;
    int32_t shots = 0;
    constexpr double Seconds = 300;
    // The loop counts the lesson's own time, which Fight advances, so the 300 s are simulated and
    // not spent waiting.
    for (double end = lesson.seconds + Seconds; lesson.seconds < end;) {
        enemy.Health = enemy.CurrentModel.HealthMaximum; // keeps the enemy alive
        // This is a reference to the player's weapon slot, not a copy. After Fight it shows the
        // weapon held then, which may be none, so it is tested again below.
        const auto& weapon = lesson.Of<weapons::Weapon>(lesson.self).WeaponInstance;
        const int32_t rounds = weapon ? weapon->MagazineAmount : 0;
        lesson.Fight(9);
        // Counts the rounds of fighting in which the magazine got emptier: from 13 to 12 adds 1,
        // and so does 13 to 10. A magazine that was refilled in the meantime adds nothing, so the
        // count is rather too low than too high.
        shots += weapon && weapon->MagazineAmount < rounds;
        least = std::min(least, lesson.Of<players::Character>(lesson.self).Health);
        // Magazine and storage are added up, because an empty magazine is fine as long as the
        // player can reload.
        ASSERT_TRUE(!weapon || weapon->MagazineAmount + weapon->MagazineStorage > 0);
    }
    EXPECT_TRUE(entities.Has<players::Character>(lesson.self));
    // These limits belong together: the lowest health must stay well above zero, but it must also
    // have dropped, or the enemies would be no opponents at all.
    EXPECT_GE(least, 35);
    EXPECT_LT(least, 100) << "enemies do hit the player";
    EXPECT_GT(shots, 200);
}

TEST(Tutorial, StartsOnceForNewPlayersIfEnabled) {
    const Device device;
    // Starts a new game and returns the first mode after initialization. If the tutorial comes up,
    // it is marked as completed, which the next call depends on.
    const auto firstMode = [&](bool teaches) {
        Game game({.teachesNewPlayers = teaches, .keepsSettings = true});
        for (int frame = 0; frame < 1000; ++frame) {
            game.Host().Advance(0.02);
            const auto mode =
                game.Containers()
                    ? game.Containers()->GlobalContainer().Get<game::IGameModeSwitcher>().CurrentGameMode()
                    : EGameMode::Initialization;
            if (mode != EGameMode::Initialization) {
                auto& record = game.Containers()->GlobalContainer().Get<meta::Stored<meta::PlayerTutorialData>>();
                if (mode == EGameMode::Tutorial) {
                    EXPECT_FALSE(record.Get().IsCompleted);
                    record.Set({.IsCompleted = true});
                    game.Host().Advance(0.02);
                }
                return mode;
            }
        }
        // Reached if the game is still initializing after 1000 frames, or 20 s. No call expects
        // this value, so it fails the test.
        return EGameMode::Unknown;
    };
    // The order matters. The first game doesn't teach and must leave the record untouched, the
    // second starts the tutorial and completes it, and the third finds it completed and opens the
    // menu.
    EXPECT_EQ(firstMode(false), EGameMode::Menu2D);
    EXPECT_EQ(firstMode(true), EGameMode::Tutorial);
    EXPECT_EQ(firstMode(true), EGameMode::Menu2D);
}

TEST(Tutorial, IsOfferedLaterToPlayersWhoStartedOnline) {
    const Device device;
    GameSettings settings{.language = "English", .teachesNewPlayers = true, .keepsSettings = true};
    settings.online = {.Request = net::MatchRequest{.Address = "127.0.0.1", .Port = 1}, .IsDue = false};
    {
        MenuGame menu(settings);
        EXPECT_TRUE(menu.IsOnTop<menu::MainWindowPresenter>()) << "the match comes first";
        // One played round and level 2 turn the newcomer into a player who gets the offer at the
        // next start.
        storage::SetPlayerRounds(menu.Get<storage::IStatistics>(), 1);
        menu.ReachLevel(2);
    }
    // The first game has ended with the block above, so this one knows about the round and the
    // level only from what was stored.
    MenuGame home(settings);
    ASSERT_TRUE(home.IsOnTop<menu::MessagePopUpWindowPresenter>());
    EXPECT_FALSE(home.Get<menu::NewContentUnlockedPanelPresenter>().IsOpened()) << "one window at a time";
    // The button belongs to the concrete window, not to the interface. If another class were
    // bound, the cast to a reference would throw and fail the test.
    dynamic_cast<menu::MessagePopUpWindowPresenter&>(home.Get<menu::IMessagePopUpWindowPresenter>())
        .view.action.OnClick();
    EXPECT_EQ(home.Get<game::IGameModeSwitcher>().CurrentGameMode(), EGameMode::Tutorial);
    EXPECT_FALSE(home.Get<menu::TutorialOffer>().IsDue()) << "offered only once";
}

TEST(Tutorial, CountsOnlyActionsThatTheCurrentStepAsksFor) {
    Lesson lesson(7);
    auto& bus = lesson.Get<players::IPlayerBus>();
    // Sends the signal for a picked up item without any item in the world, waits briefly and
    // returns the step that is current then. This allows actions that the lesson itself wouldn't
    // perform.
    const auto pickUp = [&](const char* item) {
        bus.Fire(inventory::ItemLootPickUpSignal{
            lesson.self, {}, inventory::ItemId(item), inventory::EItemType::Tutorial, 1});
        lesson.Play(0.05);
        return lesson.Tutorial().CurrentStep();
    };
    EXPECT_EQ(pickUp("Weapon.FX200"), SwipeRightLeftStep);
    lesson.Finish(SwipeRightLeftStep);
    lesson.Finish(MoveStep);
    // A change of weapon is what a later step asks for. During TakeFirstWeaponStep it must have no
    // effect.
    bus.Fire(weapons::WeaponChangedSignal{.PlayerId = lesson.self});
    lesson.Play(0.05);
    EXPECT_EQ(lesson.Tutorial().CurrentStep(), TakeFirstWeaponStep);
    lesson.Finish(TakeFirstWeaponStep);
    lesson.Finish(KillEnemyWithKatana);
    // The step asks for a weapon, so a health item doesn't complete it, but the FX200 in the next
    // line does. The same weapon was ignored during the first step.
    EXPECT_EQ(pickUp("Consumable.HealthDrop"), TakeSecondWeapon);
    EXPECT_EQ(pickUp("Weapon.FX200"), ChangeWeaponStep);
    // Marks the tutorial as completed in the player's record, but leaves the running lesson at its
    // step.
    lesson.Get<battle::ITutorialSystem>().ForceCompleteTutor();
    EXPECT_EQ(lesson.Tutorial().CurrentStep(), ChangeWeaponStep) << "testers can continue to play";
    EXPECT_TRUE(lesson.Get<meta::Stored<meta::PlayerTutorialData>>().Get().IsCompleted);
}

/// Also saves a sheet with images of the start of each step on each device, for manual inspection.
TEST(Tutorial, CanBeCompletedWhileSwitchingInputDevices) {
    const DriverLeaks ignored;
    Lesson lesson(6);
    // The desktop advances the same host as the lesson, so pictures and steps alternate within one
    // game.
    platform::Desktop desktop(lesson.game.Host(), {.width = 640, .height = 360, .isOffscreen = true});
    lesson.game.Host().Graphics().quality = 0; // only the text and its position matter
    std::vector<platform::Bitmap> pictures;
    // Takes three pictures of the current step, after input from the mouse, the stick and the
    // touch screen, so that each shows the hints for that device. The mouse gets twice the time,
    // because its picture is also the first one of a new step.
    const auto lookOn = [&] {
        constexpr float Seconds = 0.45f;
        lesson.input.MoveMouse({}, {1, 0});
        pictures.push_back(desktop.RunFor(2 * Seconds));
        // The stick is pushed and released before the next frame. This is meant to announce the
        // device and not to turn the player noticeably.
        lesson.input.SetStick(platform::PadStick::Right, {0.2f, 0});
        lesson.input.SetStick(platform::PadStick::Right, {});
        pictures.push_back(desktop.RunFor(Seconds));
        lesson.input.SetPointer(platform::PointerChange::Kind::Down, {0, {600, 20}});
        lesson.input.SetPointer(platform::PointerChange::Kind::Up, {0, {600, 20}});
        pictures.push_back(desktop.RunFor(Seconds));
        // Makes the mouse the last device used, so that each step begins from the same state.
        lesson.input.MoveMouse({}, {1, 0});
    };
    desktop.RunFor(2);
    for (const Step step : AllSteps()) {
        lookOn();
        lesson.Finish(step);
        ASSERT_TRUE(lesson.Tutorial().IsComplete(step)) << core::ToText(step);
    }
    lookOn();
    // The finishing window opens about 3 s after the last step. lookOn() has used 0.9 + 0.45 +
    // 0.45 = 1.8 s, so this picture, taken 3 s later, shows the window.
    pictures.push_back(desktop.RunFor(3));
    platform::Sheet(pictures, 3).SavePng(testing::TempDir() + "fracas-tutorial.png");
}

} // namespace app
