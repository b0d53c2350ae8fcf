/*
 * Plays whole battle royale matches frame by frame, without a window, and checks how they start,
 * drop the players, and end. A Round owns the game, feeds it simulated input and looks up the
 * match's services to read or change its state. The tests wait for the Airport, Airplane, Airdrop
 * and Gameplay states in this order, since a state that has passed doesn't come back within a
 * match. Instead of fighting, they mostly force an outcome by setting health or the timer, then
 * let the game run so that its own rules decide the result.
 */
#include "app/game/Game.h"
#include "battle/announcements/AnnouncementService.h"
#include "battle/cameras/Cameras.h"
#include "battle/hud/panels/SettingsButton.h"
#include "battle/players/BodyView.h"
#include "battle/royale/Flow.h"
#include "bots/AiComponent.h"
#include "core/random/RandomProvider.h"
#include "match/MatchStatus.h"
#include "menu/results/BattleFinishWindow.h"
#include "menu/results/GameResultWindow.h"
#include "menu/results/StatisticsWindow.h"
#include "menu/settings/BattleSettingsWindow.h"
#include "meta/results/BattleFinish.h"
#include "meta/results/GameResult.h"
#include "physics/PhysTransform.h"
#include "players/damage/DamageServices.h"
#include "players/signals/PlayerSignalBus.h"

#include <gtest/gtest.h>

namespace app {

using battle::royale::EGameplayState;
using match::EGameOverType;
using match::ERoundResult;
using platform::Key;
using players::ECharacterState;

namespace {

/// A player in a battle royale match, in a game that runs without a window.
struct Round {
    // The fixed step makes simulated time independent of the machine's speed: 30 frames are one
    // second of play.
    static constexpr double FrameSeconds = 1.0 / 30;

    // Seeded runs while the game's constructor argument is evaluated, so the process is seeded
    // before the game exists. The subscription needs the services of a match and therefore follows
    // StartMatch.
    explicit Round(int32_t seed = 1) : game(Seeded(seed)) {
        game.StartMatch();
        input.CaptureMouse(true);
        Get<match::IGameplayBusSubscriber>().Subscribe<match::GameOverSignal>(
            lifetime, [this](const match::GameOverSignal& signal) { ends.push_back(signal.GameOverType); });
    }
    static GameSettings Seeded(int32_t seed) {
        core::SeedProcess(seed);
        return {.mode = game::EGameMode::BattleRoyale, .seed = seed};
    }

    // Asks the match that is current at the time of the call, which matters in tests that start a
    // second match.
    template <class T>
    T& Get() {
        return game.Match().Get<T>();
    }
    EGameplayState State() { return Get<battle::royale::GameplayFsm>().CurrentState(); }
    players::ICharacterContextDatabase& Players() { return Get<players::ICharacterContextDatabase>(); }
    size_t Size() { return static_cast<size_t>(Get<match::ICommonSettingsHelper>().TeamSize()); }
    // Counts the players who exist as entities. That is zero on the airplane and grows as they
    // jump out.
    size_t Count() { return Get<core::EntitiesContext>().Count<players::Player>(); }
    // Dereferences the lookup without a check, so the local player must already have a character
    // context, as after Jump.
    players::CharacterContext& Self() { return *Players().Get(Get<players::ILocalPlayerProvider>().EntityId()); }

    // The order matters: input that a test sets before the call is seen by this Advance, and only
    // then does BeginFrame start the next input frame.
    void Frame() {
        game.Host().Advance(FrameSeconds);
        input.BeginFrame();
    }
    // Rounds up to whole frames. Play(0.25) runs eight of them, because only 0.233 seconds have
    // passed after the seventh.
    void Play(double seconds) {
        for (double passed = 0; passed < seconds; passed += FrameSeconds) {
            Frame();
        }
    }
    /// Plays until the condition is met. Returns false if that takes too long.
    template <class F>
    bool PlayUntil(F isThere) {
        // At 30 frames per second this is a limit of 50 simulated seconds, so a condition that
        // never comes true fails the test instead of hanging it.
        constexpr int Patience = 1500; // frames
        for (int i = 0; i < Patience && !isThere(); ++i) {
            Frame();
        }
        // The condition is evaluated once more after the loop, even if it has just been true.
        // Conditions with side effects must therefore tolerate being repeated.
        return isThere();
    }
    // Compares for equality, so waiting for a state that has already passed uses up all the
    // patience and returns false.
    bool PlayUntil(EGameplayState state) {
        return PlayUntil([&] { return State() == state; });
    }
    /// Plays until everyone has landed, and one second longer. Nobody else dies before the last player has landed.
    bool PlayUntilAllAreDown() {
        // Only players in the database are looked at. If none of them is gliding, for instance
        // because nobody has jumped yet, this is true at once, so callers wait for Jump or the
        // Gameplay state first.
        const bool areDown = PlayUntil([&] {
            bool isAnyAbove = false;
            for (players::CharacterContext& player : Players().Values()) {
                // The dead are skipped: refilling their health would undo a death that a test has
                // caused on purpose, and they must not hold up the wait.
                if (!HasDied(*player.Character)) {
                    player.Character->Health = 100;
                    // The loop doesn't stop at the first glider, because the health of the
                    // remaining players has to be refilled in the same pass.
                    isAnyAbove |= player.CurrentState == ECharacterState::Gliding;
                }
            }
            return !isAnyAbove;
        });
        Play(1);
        return areDown;
    }
    // Must be called no later than the Airplane state. A failed ASSERT only leaves this method,
    // not the test that called it.
    void Jump() {
        ASSERT_TRUE(PlayUntil(EGameplayState::Airplane));
        Frame();
        // The key has to stay down during a Frame for the game to notice it, hence the press, one
        // frame, and the release.
        input.SetKey(Key::Space, true);
        Frame();
        input.SetKey(Key::Space, false);
        ASSERT_TRUE(PlayUntil([&] { return Count() >= 10; })); // others have jumped as well
    }
    // Casts a ray straight up from height 12 above the middle of the map. With a length of 10 it
    // finds a lid between heights 12 and 22, on any layer.
    bool HasCeiling() {
        physics::RaycastHitResult lid;
        return Get<physics::IPhysAPI>().Raycast({0, 12, 0}, {0, 1, 0}, lid, 10, ~0);
    }
    // Call this right after causing the end. Comparing with a list of one element checks the type
    // and also that the end was signalled just once during these four seconds.
    void ExpectEnd(EGameOverType type, ERoundResult result) {
        Play(4);
        EXPECT_EQ(State(), EGameplayState::GameOver);
        EXPECT_EQ(ends, std::vector{type});
        // An ASSERT, because the next line dereferences the result.
        ASSERT_TRUE(Get<meta::IGameResult>().Get());
        EXPECT_EQ(Get<meta::IGameResult>().Get()->Result, result);
    }

    // Meant to follow ExpectEnd, so the window is checked about eight seconds after the cause of
    // the end.
    template <class Window>
    void ExpectResult() {
        Play(4); // shorter than the countdown on the podium
        EXPECT_TRUE(Get<shell::WindowsController>().WindowIsOnTop<Window>());
    }

    // Declared before the game and so destroyed after it, which keeps the list valid for the
    // subscriber while the game shuts down. The same holds for the lifetime.
    std::vector<EGameOverType> ends;
    core::Lifetime lifetime;
    Game game;
    // Refers to a part of the game, so it has to be declared after it.
    platform::Input& input = game.Host().Input();
};

/// Whether a place is within the map's walls.
bool IsOnMap(const core::Vector3& place) {
    // The limits are exclusive and the height is ignored: x = 23.9 is on the map, x = 24 is not.
    return std::abs(place.x()) < 24 && std::abs(place.z()) < 36;
}

} // namespace

TEST(Royale, StartsAtTheAirportAndDropsPlayersIntoTheFight) {
    Round round;
    ASSERT_TRUE(round.PlayUntil(EGameplayState::Airport));
    EXPECT_EQ(round.Get<battle::ICameraSwitchController>().Current()->Id(), battle::CameraIds::Walking);
    ASSERT_TRUE(round.PlayUntil(EGameplayState::Airplane));
    EXPECT_EQ(round.Count(), 0u);
    round.Play(1);
    const core::Vector3 ahead = round.Get<battle::IMainCameraProvider>().Get().Object().Forward();
    round.input.MoveMouse({}, {1000, 0});
    round.Frame();
    // The dot product of two directions is the cosine of the angle between them. Near 0 means that
    // 1000 pixels turned the view by about 90 degrees; the tolerance allows roughly 73 to 107.
    EXPECT_NEAR(round.Get<battle::IMainCameraProvider>().Get().Object().Forward().dot(ahead), 0, 0.3f);

    round.Jump();
    EXPECT_EQ(round.State(), EGameplayState::Airdrop);
    EXPECT_EQ(round.Self().CurrentState, ECharacterState::Gliding);
    const float yaw = round.Self().Body->Look.x;
    round.input.MoveMouse({}, {500, 0});
    ASSERT_TRUE(round.PlayUntil(EGameplayState::Gameplay));
    // The remainder brings the difference into the range from -180 to 180. Turning from 350 to 35
    // degrees gives -315, which becomes 45.
    EXPECT_NEAR(std::remainder(round.Self().Body->Look.x - yaw, 360), 45, 8)
        << "the mouse turns gliding players as far as players on foot";
    ASSERT_TRUE(round.PlayUntilAllAreDown());
    EXPECT_EQ(round.Get<battle::ICameraSwitchController>().Current()->Id(), battle::CameraIds::Fps);
    for (const bots::AiComponent& bot : round.Get<core::EntitiesContext>().Values<bots::AiComponent>()) {
        EXPECT_TRUE(bot.IsEnabled || IsDead(*round.Players().Get(bot.EntityId)->Character));
    }
    // Kills one living bot in the local player's name, so that the player has a kill when the
    // ranking is checked below.
    for (const bots::AiComponent& bot : round.Get<core::EntitiesContext>().Values<bots::AiComponent>()) {
        if (!IsDead(*round.Players().Get(bot.EntityId)->Character)) {
            round.Get<players::IDamageController>().AddDamage(
                bot.EntityId, {.Dealer = round.Get<players::ILocalPlayerProvider>().EntityId(), .Amount = 1000});
            break;
        }
    }
    // The death has to be processed before the survivors are counted.
    round.Frame();
    const int32_t alive = round.Get<match::IGameplayStatistics>().Alive();
    round.Self().Character->Health = 0;
    round.ExpectEnd(EGameOverType::Died, ERoundResult::Lose);
    // The count includes the local player, who dies next. With 12 alive, the player comes 12th,
    // which is index 11.
    const match::PlayerStatus last = round.Get<match::MatchStatus>().Players.at(alive - 1);
    EXPECT_TRUE(round.Get<players::ILocalPlayerProvider>().IsLocal(last.Id))
        << "players are ranked by survival time, not by kills";
    EXPECT_EQ(last.Score, 1) << "one kill, which doesn't improve the rank";
}

TEST(Royale, JumpingOutNeitherTurnsTheCameraUpwardsNorMovesItThroughTheFloor) {
    Round round;
    ASSERT_TRUE(round.PlayUntil(EGameplayState::Airplane));
    round.Play(1);
    round.input.MoveMouse({}, {0, 600}); // looks down at the island
    round.Play(0.1);
    // The camera object and the flight are held by reference, so the loop below reads their
    // current positions in each frame.
    const platform::SceneObject& view = round.Get<battle::IMainCameraProvider>().Get().Object();
    const auto& flight = round.Get<match::Flight>();
    // Makes sure that the view really points down by more than about 44 degrees before the jump.
    // Otherwise the checks below would prove little.
    ASSERT_LT(view.Forward().y(), -0.7f);
    // Jump isn't used here, because it plays on until others have jumped, and the frames right
    // after the key press are the ones to check.
    round.input.SetKey(Key::Space, true);
    for (int frame = 0; frame < 30; ++frame) {
        round.Frame();
        const float aboveFloor = view.Position().y() - flight.Position().y();
        EXPECT_LT(view.Forward().y(), -0.5f) << frame;
        // The floor lies in the band from 1.5 below to 1 above the flight's position. The camera
        // may be on either side but in no frame within it, so it has to change sides in a single
        // step.
        EXPECT_TRUE(aboveFloor > 1 || aboveFloor < -1.5f) << frame << " " << aboveFloor;
    }
    EXPECT_EQ(round.State(), EGameplayState::Airdrop);
}

TEST(Royale, FadesOtherJumpersWhoWouldHideTheView) {
    Round round;
    round.Jump();
    ASSERT_EQ(round.Self().CurrentState, ECharacterState::Gliding);
    const platform::SceneObject& camera = round.Get<battle::IMainCameraProvider>().Get().Object();
    for (auto&& [id, view] : round.Get<battle::IBodyViewDatabase>().All()) {
        if (id != round.Get<players::ILocalPlayerProvider>().EntityId()) {
            const core::Vector3 chest(0, 1.2f, 0);
            // Puts the other player's chest, 1.2 above the feet, exactly where the camera is. One
            // frame must be enough to fade the body.
            round.Players().Get(id)->Transform->SetPosition(camera.Position() - chest);
            round.Frame();
            EXPECT_LT(view.BodyObject->FindAllInChildren<platform::MeshView>().front()->opacity, 0.5f);
            // One other player is enough; the loop only serves to find one.
            break;
        }
    }
}

TEST(Royale, OpensTheMenuByTouchBeforePlayersHaveLanded) {
    Round round;
    const auto& canvas = *round.game.Host().Tree().Find("Canvas");
    const auto& button = canvas.FindInChildren<battle::SettingsButtonPanelView>()->settingsButton;
    auto& windows = round.Get<shell::WindowsController>();
    const auto tap = [&](core::Vector2 position) { // in pixels from the lower left corner
        for (const auto kind : {platform::PointerChange::Kind::Down, platform::PointerChange::Kind::Up}) {
            // Pointer positions count from the top, so the height is flipped: on a screen 720
            // pixels high, 500 from the bottom becomes 220.
            round.input.SetPointer(kind, {0, {position.x, round.game.Host().Interface().Screen().y - position.y}});
            // Time passes after the press as well as after the release, so the two never fall into
            // the same frame.
            round.Play(0.2);
        }
    };
    // Leaves the menu again, so that the same steps can be repeated while gliding.
    const auto expectMenu = [&] {
        tap({640, 500}); // shows the touch controls
        // The button's place is worked out only now, after the first tap has brought up the
        // controls.
        tap(button.Area().ToScreen(button.Area().LocalBox().Middle()));
        EXPECT_TRUE(windows.WindowIsOnTop<menu::BattleSettingsWindowPresenter>());
        windows.Back();
        round.Play(0.2);
    };
    ASSERT_TRUE(round.PlayUntil(EGameplayState::Airplane));
    round.Play(1); // until the loading screen has gone
    expectMenu();
    round.Jump();
    ASSERT_EQ(round.Self().CurrentState, ECharacterState::Gliding);
    expectMenu();
}

TEST(Royale, DropsPlayersWhoStayOnTheAirplane) {
    Round round;
    // No key is pressed, so the player reaches the Gameplay state without having chosen to jump.
    ASSERT_TRUE(round.PlayUntil(EGameplayState::Gameplay));
    const core::Vector3& place = round.Self().Transform->Position();
    EXPECT_TRUE(IsOnMap(place));
    // One second is well within the four that ExpectEnd plays, so the time runs out there.
    round.Get<match::ITimer>().SetTime(1);
    round.ExpectEnd(EGameOverType::Timer, ERoundResult::Draw);
    EXPECT_EQ(round.Get<meta::IGameResult>().Get()->Cores, 40) << "the reward for a whole round";
    const auto& experience = round.Get<meta::SourceExperienceDatabaseAsset>();
    EXPECT_EQ(round.Get<meta::IGameResult>().Get()->Exp,
              experience.Find(meta::ESourceExperienceType::BattleRoyaleLose)->Amount)
        << "a draw earns as much experience as a defeat";
}

// Each case has its own block, so that one game is destroyed before the next is created.
TEST(Royale, EndsExactlyOnceEvenBeforePlayersHaveLanded) {
    {
        Round round;
        round.Jump();
        round.Self().Character->Health = 0;
        round.ExpectEnd(EGameOverType::Died, ERoundResult::Lose);
        EXPECT_LT(round.Self().Transform->Position().y(), 10) << "dead players fall to the ground";
        round.ExpectResult<menu::GameResultWindowPresenter>(); // no podium, because the best three aren't known yet
    }
    {
        Round round;
        round.Jump();
        round.Get<match::ITimer>().SetTime(0.5f);
        round.ExpectEnd(EGameOverType::Timer, ERoundResult::Draw);
    }
    {
        Round round;
        ASSERT_TRUE(round.PlayUntil(EGameplayState::Airplane));
        round.Get<match::ITimer>().SetTime(0.5f);
        round.Play(4);
        // Checks only that the end is signalled once, not the state or the result as ExpectEnd
        // would.
        EXPECT_EQ(round.ends, std::vector{EGameOverType::Timer});
    }
}

TEST(Royale, KeepsPlayersOverTheMapWhileTheyGlide) {
    Round round;
    ASSERT_TRUE(round.PlayUntil(EGameplayState::Airplane));
    round.Play(10);
    // The key is never released, so the player steers forwards all the way down, after a late
    // jump.
    round.input.SetKey(Key::W, true);
    round.Jump();
    ASSERT_TRUE(round.PlayUntil(EGameplayState::Gameplay));
    EXPECT_TRUE(IsOnMap(round.Self().Transform->Position()));
    ASSERT_TRUE(round.PlayUntilAllAreDown());
    EXPECT_TRUE(round.HasCeiling()) << "the map is closed once everyone has landed";
}

TEST(Royale, KeepsPlayersWithJetpacksOnTheMapWhileOthersGlide) {
    Round round;
    round.Jump();
    ASSERT_TRUE(round.PlayUntil(EGameplayState::Gameplay));
    // Starts two units inside the limit of 24 that IsOnMap sets for x. Flying forwards for 1.5
    // seconds then tests whether the player is held back.
    round.Get<players::IPlayersSpawner>().PlacePlayerToPosition(round.Self().Player->EntityId, {22, 9, 0},
                                                                core::Quaternion::getIdentity());
    round.Self().Body->Look = {90, 0};
    round.input.SetKey(Key::F, true);
    round.input.SetKey(Key::W, true);
    round.Play(1.5);
    // The map is still open at the top, so the player must be kept in without the help of the
    // ceiling.
    EXPECT_FALSE(round.HasCeiling());
    EXPECT_EQ(round.Self().CurrentState, ECharacterState::JetpackFlying);
    EXPECT_TRUE(IsOnMap(round.Self().Transform->Position()));
}

TEST(Royale, ClosesTheMapEvenIfAPlayerDiedWhileGliding) {
    Round round;
    round.Jump();
    for (players::CharacterContext& player : round.Players().Values()) {
        // Kills the first other player found in the air, so that one of the gliders never lands
        // alive.
        if (&player != &round.Self() && player.CurrentState == ECharacterState::Gliding) {
            player.Character->Health = 0;
            break;
        }
    }
    round.Frame();
    EXPECT_EQ(round.Get<match::IGameplayStatistics>().Dead(), 1);
    ASSERT_TRUE(round.PlayUntilAllAreDown());
    EXPECT_TRUE(round.HasCeiling());
}

TEST(Royale, LetsPlayersAimAsSoonAsTheyHaveLanded) {
    Round round;
    round.Jump();
    // Pressed in the air and held from then on. Aiming has to start from a button that is already
    // down, without a new press.
    round.input.SetKey(Key::MouseRight, true);
    ASSERT_TRUE(round.PlayUntil(EGameplayState::Gameplay));
    round.Play(0.2);
    // Looks at each frame for two seconds, so that even a brief switch back to another camera is
    // noticed.
    for (int frame = 0; frame < 60; ++frame) {
        round.Frame();
        EXPECT_EQ(round.Get<battle::ICameraSwitchController>().Current()->Id(), battle::CameraIds::Aim) << frame;
    }
}

TEST(Royale, IsWonByTheLastSurvivor) {
    {
        Round round;
        ASSERT_TRUE(round.PlayUntil([&] { return round.Count() == 2; }));
        // Everyone who has jumped so far dies, except the local player. The match must not take
        // this for a victory.
        for (players::CharacterContext& player : round.Players().Values()) {
            player.Character->Health = &player == &round.Self() ? player.Character->Health : 0;
        }
        round.Frame();
        EXPECT_GT(round.Get<match::ITimer>().CurrentTime(), 100) << "others are still on the airplane";
    }
    // With 0 the local player wins. With 1 or 2 the local player dies too and loses, and only with
    // 1 is the winner already known.
    for (const int left : {0, 1, 2}) { // number of other survivors
        SCOPED_TRACE(left);
        const bool diesToo = left > 0;
        Round round;
        round.Jump();
        ASSERT_TRUE(round.PlayUntil(EGameplayState::Gameplay));
        int spared = left;
        for (players::CharacterContext& player : round.Players().Values()) {
            // The local player is tested first and so doesn't use up the count. With one to spare,
            // the first other player sees 1 and lives, the next sees 0 and dies.
            if (&player != &round.Self() && spared-- <= 0) {
                player.Character->Health = 0;
            }
        }
        round.Frame();
        // The victory or defeat doesn't end the match in the same frame.
        EXPECT_EQ(round.State(), EGameplayState::Gameplay);
        if (diesToo) {
            round.Self().Character->Health = 0;
        }
        // Listens only from here on, so announcements made during the jump and the landing aren't
        // in the list.
        std::vector<std::string> said;
        round.Get<battle::IAnnouncementService>().OnActivationAnnouncement.Subscribe(
            round.lifetime,
            [&](const battle::Announcement& words) { said.push_back(words.Definition->TranslationKey); });
        // The winner's match ends by the timer although this test never sets it: the victory
        // itself makes the time run out within the four seconds.
        round.ExpectEnd(diesToo ? EGameOverType::Died : EGameOverType::Timer,
                        diesToo ? ERoundResult::Lose : ERoundResult::Win);
        std::vector<std::string> expected{diesToo ? "Announcement.End.Alive.Lost" : "Announcement.End.Alive.Won"};
        if (!diesToo) {
            expected.emplace_back("Announcement.Quest"); // the win also completes the first quest
        }
        EXPECT_EQ(said, expected);
        if (left < 2) {
            round.ExpectResult<menu::BattleFinishWindowPresenter>();
        } else {
            // No podium, because two players are still fighting for the victory.
            round.ExpectResult<menu::GameResultWindowPresenter>();
        }
    }
}

TEST(Royale, IsWonByTheLastSurvivorEvenIfTheyDieAfterwards) {
    Round round;
    round.Jump();
    ASSERT_TRUE(round.PlayUntil(EGameplayState::Gameplay));
    for (players::CharacterContext& player : round.Players().Values()) {
        player.Character->Health = &player == &round.Self() ? player.Character->Health : 0;
    }
    // This frame lets the game see a single survivor. Without it, everyone would be dead at once
    // and nobody would have won first.
    round.Frame();
    round.Self().Character->Health = 0;
    // The type tells how the match ended and the result who won it, so Died and Win can occur
    // together.
    round.ExpectEnd(EGameOverType::Died, ERoundResult::Win);
}

TEST(Royale, RanksAllSurvivorsFirstWhenTimeRunsOut) {
    constexpr int Left = 3; // number of survivors, including the local player
    Round round;
    round.Jump();
    ASSERT_TRUE(round.PlayUntilAllAreDown());
    int spared = Left - 1;
    for (players::CharacterContext& player : round.Players().Values()) {
        if (&player != &round.Self() && spared-- <= 0) {
            // Damage with a dealer, rather than health set to 0, names the local player as the
            // killer. The survivors must still be tied.
            round.Get<players::IDamageController>().AddDamage(
                player.Player->EntityId, {.Dealer = round.Self().Player->EntityId, .Amount = 1000});
        }
    }
    // Lets the deaths be processed before the time runs out in the next few frames.
    round.Frame();
    round.Get<match::ITimer>().SetTime(0.1f);
    round.ExpectEnd(EGameOverType::Timer, ERoundResult::Draw);
    for (const meta::BattleFinishPlayerData& player :
         round.Get<meta::IBattleFinishDataBuilder>().CurrentModel()->BestPlayers) {
        EXPECT_TRUE(player.IsTiedForFirst);
        EXPECT_FALSE(player.IsMVP);
    }
    const std::vector<menu::PlayerTableRowRecord> rows = round.Get<menu::PlayerTable>().Rows();
    for (int i = 0; i < 6; ++i) {
        // Tied players share place 1 and the places after them aren't moved up. With three
        // survivors the first six rows read 1, 1, 1, 4, 5, 6.
        EXPECT_EQ(rows[i].Place, i < Left ? 1 : i + 1);
    }
}

TEST(Royale, CanBeLeftAtAnyPointOfTheFlight) {
    Round round;
    std::vector<size_t> objects;
    for (const EGameplayState state : {EGameplayState::Airport, EGameplayState::Airplane, EGameplayState::Airdrop}) {
        ASSERT_TRUE(round.PlayUntil(EGameplayState::Airport));
        // Counted at the same point of each match, because the number of objects changes as a
        // match goes on.
        objects.push_back(round.game.Host().Tree().ObjectCount());
        ASSERT_TRUE(round.PlayUntil(state));
        round.Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(game::EGameMode::BattleRoyale);
        round.game.StartMatch();
    }
    // The second count follows a match that was left at the airport, the third one that was left
    // on the airplane. The first count is left out, as no match came before it.
    EXPECT_EQ(objects[1], objects[2]) << "no objects are left behind";
}

/// The higher the seed, the later the player jumps out, from the first moment of the flight to the last.
class RoyaleLandings : public testing::TestWithParam<int32_t> {};

TEST_P(RoyaleLandings, AreOnTheMapAndApartFromEachOther) {
    // The parameters run from 1 to 5, as the end of the range is excluded. Parameter 1 plays seeds
    // 1, 6, 11 and so on up to 46, parameter 5 plays 5 to 50, so together they cover each seed
    // once.
    for (int32_t seed = GetParam(); seed <= 50; seed += 5) {
        SCOPED_TRACE(seed);
        Round round(seed);
        ASSERT_TRUE(round.PlayUntil(EGameplayState::Airplane));
        // Spreads the jumps evenly: seed 1 waits 0 seconds, seed 25 about 6.6 and seed 50 the full
        // 13.5.
        round.Play(13.5 * (seed - 1) / 49);
        // After a long wait the flight may be over. Jump would then wait in vain for the Airplane
        // state and fail.
        if (round.State() == EGameplayState::Airplane) {
            round.Jump();
        }
        core::Dictionary<core::EntityId, core::Vector3> landings;
        ASSERT_TRUE(round.PlayUntil([&] {
            for (auto&& [id, player] : round.Players().All()) {
                // Keeps the first place where a player stands and ignores later ones, since
                // players walk on while others are still in the air. It also makes repeated
                // evaluation harmless.
                if (player.CurrentState == ECharacterState::OnGround && !landings.Has(id)) {
                    landings.Add(id, player.Transform->Position());
                }
                // A player in the water isn't recorded as landed yet; that happens once the player
                // is on the ground.
                if (player.CurrentState == ECharacterState::Water) { // has landed in a pool
                    EXPECT_TRUE(IsOnMap(player.Transform->Position()));
                }
                // Nobody may die, because the wait only ends when the whole number of players has
                // landed.
                player.Character->Health = 100;
            }
            return landings.Count() == round.Size();
        }));
        for (const auto& [id, place] : landings) {
            EXPECT_TRUE(IsOnMap(place)) << place.x() << ", " << place.z();
            EXPECT_GT(place.y(), -1.5f);
            for (const auto& [other, otherPlace] : landings) {
                // Compares every landing place with all the others, and the first half of the
                // condition leaves out the comparison with itself.
                EXPECT_TRUE(id == other || place.distance(otherPlace) > 0.8f);
            }
        }
    }
}

// The simulated landings take a long time. They are split into five tests, which can run in parallel.
INSTANTIATE_TEST_SUITE_P(Royale, RoyaleLandings, testing::Range(1, 6));

} // namespace app
