/*
 * Records matches while debug panels are in use, and checks that the replays run like the recorded
 * matches and leave the player's own data alone. A recording is switched on in the settings or on
 * a panel, becomes a file once the match is over or left, and is then started from a panel or
 * handed to the game as a record. Files are written and read by other threads, so the tests wait
 * with PlayUntil instead of counting frames. One test downloads its replay from a local server
 * instead of recording it.
 */
#include "battle/tutorial/Steps.h"
#include "core/LogCapture.h"
#include "debugging/Tester.h"
#include "debugging/cheats/Cheats.h"
#include "game/online/ReplaysSettings.h"
#include "inventory/ItemTables.h"
#include "match/GameModeHelper.h"
#include "match/GameModesConfig.h"
#include "match/MatchStatus.h"
#include "match/modes/PlayersScores.h"
#include "meta/trade/Inventory.h"
#include "net/replays/GameReplayer.h"
#include "net/replays/SeenFrames.h"
#include "players/auras/BaseAura.h"
#include "players/auras/CharacterAuras.h"
#include "players/registry/PlayerServices.h"
#include "shell/scenes/SceneSwitch.h"
#include "shell/web/TestServer.h"
#include "weapons/Weapons.h"
#include "weapons/WeaponsSettings.h"

#include <gmock/gmock.h>

#include <set>
#include <thread>

namespace debugging {

namespace {

/// A temporary working directory, because recordings are stored in the working directory.
struct InFolder {
    // Both paths are initialised before this body runs, so "before" still holds the old directory.
    // Removing the folder first clears what an earlier process with the same id may have left.
    InFolder() {
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        std::filesystem::current_path(folder);
    }
    // Leaves the folder before deleting it, because some systems refuse to delete the current
    // directory.
    ~InFolder() {
        std::filesystem::current_path(before);
        std::filesystem::remove_all(folder);
    }
    // A directory_iterator has no fixed order, so taking the first name makes sense only while
    // there is a single recording.
    std::vector<std::string> Files() const {
        std::vector<std::string> files;
        for (const auto& entry : std::filesystem::directory_iterator(folder)) {
            files.push_back(entry.path().filename().string());
        }
        return files;
    }

    const std::filesystem::path before = std::filesystem::current_path();
    // The process id keeps test processes that run at the same time out of each other's folders.
    const std::filesystem::path folder = testing::TempDir() + "fracas-replays-" + std::to_string(getpid());
};

// Also works during a scene switch, when there is no scene container. The match information is
// read only once the scene is known to be a match, as the menu has no IGameplayFsm.
bool IsPlaying(Tester& tester, game::EGameplayType type) {
    core::Container* scene = tester.game.Containers()->SceneContainer();
    return scene && scene->Find<match::IGameplayFsm>() && tester.Get<players::MatchInfo>().GameplayType == type;
}

// Plays single frames, so the caller goes on at the first frame in which the condition holds, or
// at once if it holds already. It gives up after 3000 frames, which are 50 seconds of game time. A
// failed assertion ends only this function, and the caller continues.
template <class F>
void PlayUntil(Tester& tester, F isDone) {
    constexpr int Patience = 3000; // frames
    for (int frame = 0; frame < Patience && !isDone(); ++frame) {
        tester.Play(1);
        // Give the threads that read and write files some time.
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    ASSERT_TRUE(isDone());
}

// Returns a set, so that two scenes can be compared regardless of the order in which their panels
// were installed.
std::set<std::string> PanelsOf(Tester& tester) {
    std::set<std::string> names;
    for (const IDebugPanel& panel : tester.game.Match().All<IDebugPanel>()) {
        names.insert(panel.Name());
    }
    return names;
}

std::string ScoreOf(Tester& tester) {
    return tester.Get<match::IPlayersScoreController>().ToText();
}

} // namespace

class ReplayPanels : public testing::TestWithParam<game::EReplayType> {};

/// Records a match that was started from one panel, and replays it from another.
TEST_P(ReplayPanels, RecordAMatchAndReplayIt) {
    // Declared before the Tester, so that the folder is removed only after the game has shut down.
    const InFolder folder;
    Tester tester;
    tester.Get<game::ReplaysSettings>().Type = GetParam();
    constexpr float Seconds = 12;
    // Shortens the match to 12 seconds, or 720 frames, so that it ends well within the patience of
    // PlayUntil.
    tester.Get<match::GameModesConfig>()
        .GetGameSubModeSettings(game::EGameMode::Deathmatch, game::EGameSubMode::DeathmatchBlitz)
        ->MatchDuration = Seconds;
    tester.Open("Maps");
    tester.Press("Day");
    tester.Press("DeathmatchBlitz");
    tester.Press("Spearhead");
    tester.Press("Start Recording");
    tester.Press("Start Match!");
    PlayUntil(tester, [&] { return IsPlaying(tester, game::EGameplayType::Local); });
    tester.Play(60);
    EXPECT_EQ(tester.Get<players::MatchInfo>().GameSubMode, game::EGameSubMode::DeathmatchBlitz);
    for (const weapons::Weapon& weapon : tester.Get<core::EntitiesContext>().Values<weapons::Weapon>()) {
        EXPECT_EQ(weapon.NextWeaponInstance->ItemId, inventory::ItemId("Weapon.Spearhead"));
    }
    // Remembered for the replay, which must offer the same panels.
    const std::set<std::string> panels = PanelsOf(tester);
    const auto isOver = [&] { return tester.Get<match::MatchStatus>().State == match::EGameplayState::GameOver; };
    PlayUntil(tester, isOver);
    tester.Play(1);
    const std::string score = ScoreOf(tester);
    tester.Open("Replays");
    PlayUntil(tester, [&] { return tester.Find(folder.Files().front()).has_value(); });
    // Demands exactly one file, named after a date and a time.
    EXPECT_THAT(folder.Files(), testing::ElementsAre(testing::MatchesRegex("Replay ....-..-.. ..-..-..[.]json")));

    tester.Play(600); // until all rewards for the match have been granted
    const int32_t purse = tester.Get<meta::IInventory>().GetAmount(meta::ECurrencyType::Cores);
    // Switches on a cheat that wasn't used in the recorded match. The replay has to follow the
    // recording and ignore what the tester has saved since.
    tester.Get<PlayerCheatsDataSettingsProvider>().GetData().IsInvulnerable = true;
    tester.Get<PlayerCheatsDataSettingsProvider>().Save();
    // Runs twice, to show that a replay which was left early doesn't disturb the next one.
    for (int i = 0; i < 2; ++i) {
        tester.Open("Replays");
        tester.Play(70);
        tester.Press(folder.Files().front());
        // Waits for the old scene to go. Otherwise the second round would find the first replay
        // still playing and take it for the new one.
        PlayUntil(tester, [&] { return !tester.game.Containers()->SceneContainer(); });
        PlayUntil(tester, [&] { return IsPlaying(tester, game::EGameplayType::Replay); });
        PlayUntil(tester, [&] { return tester.Get<net::IGameReplayer>().IsActive(); });
        if (i == 0) { // the first replay is left halfway
            std::set<std::string> there = PanelsOf(tester);
            // A replay of states lacks this panel, because the bots' AI doesn't run there.
            there.insert("Dynamic Difficulty");
            EXPECT_EQ(there, panels);
            // Shows each panel for two frames and expects no message about a panel in the log.
            LogCapture log;
            tester.Tools().ShowEach([&] { tester.Play(2); });
            EXPECT_THAT(log.Take(), testing::Not(testing::Contains(testing::HasSubstr("The panel"))));
            continue;
        }
        const core::EntityId self = tester.Get<players::ILocalPlayerProvider>().EntityId();
        EXPECT_FALSE(tester.Get<players::IAuraApplicator>().HasAura<players::GodModeAura>(self))
            << "the player had no such aura in the recorded match";
        PlayUntil(tester, isOver);
        EXPECT_EQ(ScoreOf(tester), score);
        // Waits as long as after the recorded match, so that a reward granted by mistake would
        // have arrived before the purse is compared.
        tester.Play(600);
    }
    EXPECT_EQ(tester.Get<meta::IInventory>().GetAmount(meta::ECurrencyType::Cores), purse) << "replays earn nothing";
    // Playing a replay must not create a recording of its own.
    EXPECT_EQ(folder.Files().size(), 1u);
}

/// Presses buttons on the debug panels. Each button must exist, except in a replay.
struct Presser {
    Tester& tester;
    // Read once when the Presser is created, so each match needs a new one. It uses the tester,
    // which therefore has to be declared first.
    const bool isReplay = tester.Get<players::MatchInfo>().GameplayType == game::EGameplayType::Replay;

    // A replay may lack a button that the recorded match had, and the press is then skipped. The
    // frames after a press let it take effect before the next one.
    void Press(const std::string& caption) {
        const auto position = tester.Find(caption);
        EXPECT_TRUE(position || isReplay) << caption;
        if (position) {
            tester.PressAt(*position);
            tester.Play(10);
        }
    }
    // The panel itself must exist even in a replay, because Open throws if there is none of that
    // name.
    void PressEach(const char* panel, std::initializer_list<std::string> captions) {
        tester.Open(panel);
        for (const std::string& caption : captions) {
            Press(caption);
        }
    }
    // Types into the field beside the button before pressing it. The button must exist in a replay
    // too, since Type asserts that it's there.
    void Press(const char* button, float buttonWidth, const std::string& text) {
        tester.Type(button, buttonWidth, text);
        Press(button);
    }
};

// Runs once while recording and again during the replay, where the presses must have no effect on
// the match. Captions that appear twice in a row are switches, which are turned over and back
// again.
void UseEachPanel(Tester& tester) {
    const core::EntityId self = tester.Get<players::ILocalPlayerProvider>().EntityId();
    Presser presser{tester};
    tester.Open("Physical thing");
    presser.Press("Select by name", 190, "Alpha Gallery Pillar");
    presser.Press("Enabled");
    presser.Press("Apply");
    presser.PressEach("Bots", {"Spawn (SP)", "Spawn (Near)", "Movement", "Movement", "Bot Ai", "Bot Ai", "Set priority",
                               "Set Fat", "Attack", "Quick Attack", "Jump", "Weapon Reload", "Weapon Change",
                               "Use Grenade", "AI enabled (for all)", "AI enabled (for all)", "Select Local Player"});
    presser.PressEach("Weapon", {"Give ammo for current", "Unlimited Ammo (in Inventory)",
                                 "Unlimited Ammo (in Magazine)", "Spearhead"});
    presser.PressEach("Bullets", {"Bullet Magnetism", "Weapon Accuracy"});
    presser.PressEach("Consumable", {"Consumable.SimpleGrenade", "Give for current", "Use always"});
    presser.PressEach("Skin", {"Miner"});
    presser.PressEach("Domination", {"Our", "Their", "Enemy", "Add score"});
    // The last perk caption is built from the first ability in the database, with its number in
    // the list in front.
    presser.PressEach(
        "Character", {"Add", "Pick one", "Pick one", "Pick two perks for wins:",
                      "1: " + tester.Get<inventory::IPassiveAbilityItemsDatabase>().Keys().front().ToText(), "Remove"});
    // Takes the first aura the character has at this moment and presses the entry that shows it.
    // The list must not be empty here.
    const auto& auras = players::GetCharacter(tester.Get<core::EntitiesContext>(), self).Auras.List;
    presser.Press(core::Format("1: {0}", dynamic_cast<const players::ABaseAura&>(*auras.front())));
    tester.Open("Attachments");
    // The database may hold parts that the panel doesn't list, and pressing those would fail the
    // test while recording, so each is looked for first.
    for (const inventory::AttachmentItem& part : tester.Get<inventory::IAttachmentItemDatabase>().Values()) {
        if (tester.Find(part.ToText())) {
            presser.Press(part.ToText());
        }
    }
    presser.PressEach("Cheats", {"God Mode", "Invisible for bots", "Infinite ability charge", "Infinite consumables",
                                 "Disable all", "Enable All", "Time enabled", "Time enabled", "Full AbilityCharge",
                                 // Dead players drop random loot, which must be the same in the replay.
                                 "Kill 'em All"});
    // Has to agree with the layout of the panel, because Type uses the width to find the field
    // next to the button.
    constexpr float ButtonWidth = PanelWidth * 3 / 4 - 25;
    presser.Press("Send damage", ButtonWidth, "20000");
    presser.Press("Full Health");
    presser.Press("Heal HP", ButtonWidth, "20000");
    presser.Press("Set time to", ButtonWidth, "20000");
}

// Completes five steps one by one and skips the rest. The caption names the current step, so it's
// put together again in each round.
void PlayTutorial(Tester& tester) {
    tester.Open("Tutorial");
    Presser presser{tester};
    for (int step = 0; step < 5; ++step) {
        presser.Press(core::Format("Complete {0}", tester.Get<battle::ITutorialSystem>().CurrentStep()));
    }
    presser.Press("Force complete tutor");
}

/// Records a match in which a tester uses the panels, and expects its replay to be identical, whatever is pressed
/// during the replay.
void ExpectTheSameAgain(const players::MatchInfo& match, void (*use)(Tester&)) {
    const InFolder folder;
    // Declared before the Tester, because the game reports its frames to this object until it is
    // destroyed.
    net::SeenFrames frames;
    Tester tester({}, 0, true, net::Watch(frames));
    const std::filesystem::path file = folder.folder / "match.json";
    // Serves for both the recording and the replay, so the panels are used after the same number
    // of frames in each.
    const auto play = [&](const players::MatchInfo& wanted) {
        tester.Get<shell::IMatchStarter>().SwitchTo(wanted);
        PlayUntil(tester, [&] { return IsPlaying(tester, wanted.GameplayType); });
        tester.Play(300);
        use(tester);
    };
    const auto leave = [&] {
        tester.Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(game::EGameMode::Menu2D);
        tester.Play(2);
        tester.AwaitMenu();
    };
    auto& switches = tester.Get<weapons::WeaponsSettings>();
    switches.AccuracyEnabled = false; // as if a tester had switched it off in an earlier match
    // Gives the recording a fixed file name, so that the test knows which file to wait for.
    tester.Get<game::ReplaysSettings>() = {.RecordingEnabled = true, .File = file.string()};
    play(match);
    // Records ten more seconds, so that later effects of the presses are compared as well.
    tester.Play(600);
    leave();
    PlayUntil(tester, [&] { return std::filesystem::exists(file); });

    using Switches = weapons::WeaponsSettings;
    // Turns each switch over after recording. The replay can match only if it takes the switches
    // from the record instead of the tester's present settings.
    for (bool Switches::*one : {&Switches::UnlimitedInventoryAmmo, &Switches::UnlimitedMagazineAmmo,
                                &Switches::BulletMagnetism, &Switches::AccuracyEnabled}) {
        switches.*one = !(switches.*one);
    }
    // Kept to show at the end that the replay has put the tester's own switches back.
    const std::string left = core::ToJson(switches);
    const net::GameRecordData record = net::ReadGameRecord(file);
    tester.Get<net::GameRecordData>() = record;
    // Must come before the match starts, so that its frames are compared with those already seen.
    frames.BeginReplay();
    play(net::MatchOf(record));
    PlayUntil(tester, [&] { return frames.IsDone(); });
    // Every recorded frame has to be the same; a single difference makes the count fall short.
    EXPECT_EQ(frames.Same(), frames.Frames().size());
    leave();
    EXPECT_EQ(core::ToJson(switches), left);
}

// Uses a Domination match, because UseEachPanel also opens the panel of that mode.
TEST(ReplayPanel, ReplaysAMatchInWhichDebugPanelsWereUsed) {
    ExpectTheSameAgain(match::GameModeHelper::GetFirstMatch(game::EGameMode::Domination, game::EScene::Domination01),
                       &UseEachPanel);
}

TEST(ReplayPanel, ReplaysATutorialThatWasCutShort) {
    ExpectTheSameAgain({.GameMode = game::EGameMode::Tutorial, .Scene = game::EScene::Tutorial01}, &PlayTutorial);
}

TEST(ReplayPanel, DownloadsAndPlaysASharedReplay) {
    const InFolder folder;
    // Outlives the Tester, which is declared after it and may send requests until its end.
    TestServer server;
    Tester tester;
    tester.Get<game::ReplaysSettings>().DownloadHost = server.Address();
    const players::MatchInfo match =
        match::GameModeHelper::GetFirstMatch(game::EGameMode::Deathmatch, game::EScene::DeathmatchDay);
    // The id typed below is "a&b". Its ampersand has to be sent as %26, or else it would begin
    // another parameter.
    const std::string path = "/uc?export=download&id=a%26b";
    tester.Open("Replays");
    // Clicks the field between the caption and the button.
    tester.PressAt((*tester.Find("enter replay id:") + *tester.Find("Play")) * 0.5f);
    for (const char letter : std::string_view("a&b")) {
        tester.game.Host().Input().Type(static_cast<char32_t>(letter));
        tester.Play(2);
    }
    tester.Press("Play");
    // The server has nothing to offer at this path yet, so the first request is counted but brings
    // no replay.
    PlayUntil(tester, [&] { return server.RequestCount(path) == 1; });
    tester.Play(10);
    EXPECT_TRUE(tester.Find("Play")) << "the menu stays open if the replay can't be found";

    // The smallest useful recording: a head, a single tick of default input and the end.
    server.Set(path,
               {.body = net::GameRecordHead(match) + net::TickText(net::PlayerInputState{}) + net::GameRecordEnd});
    tester.Press("Play");
    PlayUntil(tester, [&] { return IsPlaying(tester, game::EGameplayType::Replay); });
    // One request for each press: the failure was neither repeated by itself nor remembered
    // instead of asking again.
    EXPECT_EQ(server.RequestCount(path), 2);
}

// Runs the fixture's test for both kinds of replay and names each run after its enum value.
INSTANTIATE_TEST_SUITE_P(Types, ReplayPanels,
                         testing::Values(game::EReplayType::InputsReplay, game::EReplayType::StatesReplay),
                         [](const auto& type) { return core::EnumName(type.param); });

} // namespace debugging
