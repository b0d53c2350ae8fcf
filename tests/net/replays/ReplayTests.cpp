/*
 * Records matches between bots in JSON files, replays the files in new matches and compares the
 * two frame by frame. A recorded match collects snapshots while it runs, and it must be saved
 * before its file is read. The replay is then advanced by frames in the same order and checked
 * against the snapshot with the same index. Other tests give damaged or hand-written text to the
 * reader, or drive the frame rate collector with a stub replayer and a clock that they advance
 * themselves.
 */
#include "bots/HeadlessMatch.h"
#include "inventory/ItemsConst.h"
#include "net/replays/GameRecorder.h"
#include "net/replays/GameReplayer.h"
#include "net/replays/ReplayInstallers.h"
#include "net/replays/ReplayPerfomanceCollector.h"
#include "net/replays/SeenMatch.h"

#include <gmock/gmock.h>

#include <fstream>

// A replay of recorded inputs must look exactly like the match, and a replay of recorded states almost exactly.

namespace {

using namespace net;
using game::EGameMode;
using game::EReplayType;

using inventory::AbilityId;

constexpr int FramesPerSecond = bots::HeadlessMatch::FramesPerSecond;

// Equal names give equal paths. The seeds of one mode share a file, so each recording must be read
// before the next one is saved.
std::string FileOf(const std::string& name) {
    return testing::TempDir() + "Replay " + name + ".json";
}

/// A match between bots that is being recorded.
class Recorded final : public bots::HeadlessMatch {
public:
    Recorded(const players::MatchInfo& match, EReplayType type, const std::string& file)
        : HeadlessMatch(match, {}, [=](core::Container& container) {
              container.Get<game::ReplaysSettings>() = {.RecordingEnabled = true, .Type = type, .File = file};
              container.Bind<match::DebugCommandHandler>().AndSelf();
              core::RawInstaller::Install<RawRecorderInstaller>(container);
          }) {}

    /// Saves the recording, even if the match isn't over.
    void Save() {
        // Recording stops first, so nothing is added to the recording while or after it is
        // written.
        Get<IGameRecorder>().Stop();
        Get<IGameRecorder>().Save();
    }
};

class Replay final : public bots::HeadlessMatch {
public:
    explicit Replay(const GameRecordData& record)
        : HeadlessMatch(MatchOf(record), {}, [=](core::Container& container) {
              // The replay gets its own copy of the record, so callers can pass a temporary that
              // is gone after construction.
              container.BindInstance(std::make_unique<GameRecordData>(record));
              core::RawInstaller::Install<RawReplayerInstaller>(container);
          }) {}
};

struct Place {
    EGameMode mode;
    game::EScene scene;
};
class ReplayOfMode : public testing::TestWithParam<Place> {
protected:
    players::MatchInfo MatchOfSeed(int32_t seed) const {
        // Only the seed changes between the matches of one parameter, so a failed match can be
        // repeated from its mode and seed.
        players::MatchInfo match = match::GameModeHelper::GetFirstMatch(GetParam().mode, GetParam().scene);
        match.RandomSeed = seed;
        return match;
    }
};

/// Prints the score of a replay, and the scores of the same recording replayed at other frame rates.
void PrintOtherRates(const std::string& file, match::StandaloneMatch& match) {
    const auto scoreOf = [](match::StandaloneMatch& played) {
        return played.Get<match::IPlayersScoreController>().ToText();
    };
    // The scores are printed and not checked, because recorded inputs needn't lead to the same
    // result when the frames have another length.
    std::string line = scoreOf(match);
    for (const int rate : {30, 144}) {
        Replay replay(ReadGameRecord(std::filesystem::path(file)));
        // A replay that doesn't end is cut off after 300 seconds of game time: 9000 frames at a
        // rate of 30, or 43200 at 144.
        for (int frame = 0; frame < 300 * rate && !replay.IsOver(); ++frame) {
            replay.Frame(1.0f / static_cast<float>(rate));
        }
        line += core::Format(" | at {0}: {1}", rate, scoreOf(replay));
    }
    std::puts(line.c_str());
}

/// Set REPLAYED_MATCHES=20 to test 20 matches of each mode, each to its end.
TEST_P(ReplayOfMode, ReproducesEveryFrameFromRecordedInputs) {
    const char* wanted = std::getenv("REPLAYED_MATCHES");
    // Without the variable, two matches of each mode run for at most 60 seconds each. With it, the
    // frame limit is INT_MAX, so in practice the end of the match stops the loop.
    const int matches = wanted ? std::atoi(wanted) : 2;
    const int frames = wanted ? INT_MAX : 60 * FramesPerSecond;
    for (int32_t seed = 1; seed <= matches; ++seed) {
        const std::string file = FileOf(core::ToText(GetParam().mode));
        std::vector<SeenMatch> seen;
        {
            Recorded match(MatchOfSeed(seed), EReplayType::InputsReplay, file);
            for (int frame = 0; frame < frames && !match.IsOver(); ++frame) {
                match.Frame();
                // The snapshot follows the frame, so seen[0] is the state after one frame. The
                // replay below therefore also advances before it compares.
                seen.emplace_back(match.Container());
            }
            match.Save();
        }
        Replay replay(ReadGameRecord(std::filesystem::path(file)));
        for (size_t frame = 0; frame < seen.size(); ++frame) {
            replay.Frame();
            // Stops at the first difference, since the frames after it would mostly differ as a
            // consequence and hide where it began.
            ASSERT_EQ(SeenMatch(replay.Container()), seen[frame]) << "seed " << seed << ", frame " << frame;
        }
        if (wanted) {
            PrintOtherRates(file, replay);
        }
    }
}

/// Without the debug commands, a fault that a tester has found could not be reproduced.
TEST(Replays, IncludeDebugCommands) {
    const std::string file = FileOf("of a tester");
    std::vector<SeenMatch> seen;
    {
        Recorded match(match::GameModeHelper::GetFirstMatch(EGameMode::Deathmatch, game::EScene::DeathmatchDay),
                       EReplayType::InputsReplay, file);
        // This frame isn't captured. The replay makes up for it with one extra frame before its
        // loop; without that, all comparisons would be off by one.
        match.Frame();
        // The first player found is the target of the commands, and its information is used again
        // for the bot that one of them adds.
        const auto [self, player] = *match.Get<core::EntitiesContext>().All<players::Player>().begin();
        const players::PlayerInfo bot = match.Get<players::IPlayersInfoDatabase>().Get(player.Id);
        const weapons::Consumable grenades{.OwnerId = self,
                                           .ConsumableId = inventory::ItemsConst::Grenade,
                                           .Quantity = 9,
                                           .CurrentUsesCount = 9,
                                           .MaxUsesCount = 9};
        const match::DebugCommand commands[] = {
            match::AddBotCommand{.Bot = bot, .IsAtSpawnPoint = true, .RandomSeed = 7},
            match::HelpPlayerCommand{self},
            match::SwitchCommand{match::EMatchSwitch::UnlimitedMagazineAmmo, true},
            match::SetConsumableCommand{self, grenades},
            match::AddPassiveAbilityCommand{self, AbilityId("Passive.Agility"), 1},
            match::RemoveAuraCommand{self, 0},
            match::ProtectPlayerCommand{self, true, true},
            match::KillEnemiesCommand{self},
            match::ChangeWeaponCommand{self, inventory::ItemId("Weapon.HeavyRain")},
            match::SetTimerTimeCommand{100},
            match::SendDamageCommand{self, 9999},
            match::FullHealthCommand{self},
            match::ProtectPlayerCommand{self},
            match::SetPlayerFatCommand{self},
            match::FullHealthCommand{self}}; // in the last frame
        // Two seconds of frames come before each command, so the effects of one are compared
        // before the next is given. The last command shows only in the final snapshot.
        for (const match::DebugCommand& command : commands) {
            for (int frame = 0; frame < 2 * FramesPerSecond; ++frame) {
                match.Frame();
                seen.emplace_back(match.Container());
            }
            match.Get<match::IDebugCommandHandler>().Do(command);
            // The command changes the match after its frame was captured, whereas the replay has
            // already applied it when that frame is compared. The snapshot is therefore taken
            // again, and the number of snapshots stays equal to the number of frames.
            seen.back() = SeenMatch(match.Container());
        }
        // This damage only takes effect after the last frame that is compared.
        match.Get<match::IDebugCommandHandler>().Do(match::SendDamageCommand{self, 9});
        match.Save();
    }
    Replay replay(ReadGameRecord(std::filesystem::path(file)));
    replay.Frame();
    for (size_t frame = 0; frame < seen.size(); ++frame) {
        replay.Frame();
        ASSERT_EQ(SeenMatch(replay.Container()), seen[frame]) << frame;
    }
}

TEST_P(ReplayOfMode, LooksLikeTheMatchWhenReplayingStates) {
    const std::string file = FileOf(core::ToText(GetParam().mode));
    constexpr int Frames = 60 * FramesPerSecond;
    // Holds less than SeenMatch, which compares exactly and would fail here: a replay of states
    // only comes close to the match, so the values are compared with tolerances.
    struct Seen {
        core::EntityId id;
        core::Vector3 position;
        bool isDead;
        float health;
        int weapon;
    };
    const auto look = [](match::StandaloneMatch& match) {
        std::vector<Seen> players;
        auto& entities = match.Get<core::EntitiesContext>();
        for (auto&& [id, character] : entities.All<players::Character>()) {
            players.push_back({id, entities.Get<physics::PhysTransform>(id)->Position(), IsDead(character),
                               character.Health, entities.Get<weapons::Weapon>(id)->NextWeaponId.Id});
        }
        return players;
    };
    std::vector<std::vector<Seen>> seen;
    {
        Recorded match(MatchOfSeed(3), EReplayType::StatesReplay, file);
        for (int frame = 0; frame < Frames && !match.IsOver(); ++frame) {
            match.Frame();
            seen.push_back(look(match));
        }
        match.Save();
    }
    Replay replay(ReadGameRecord(std::filesystem::path(file)));
    size_t late = 0; // how often a replayed player differed from the match, over all players and frames
    for (size_t frame = 0; frame < seen.size(); ++frame) {
        replay.Frame();
        const std::vector<Seen> now = look(replay);
        if (frame < 10) { // the match and its replay are still starting
            continue;
        }
        ASSERT_EQ(now.size(), seen[frame].size()) << frame;
        for (size_t i = 0; i < now.size(); ++i) {
            // Players are matched by id and not by index, so the two matches may list them in a
            // different order.
            const auto found = std::ranges::find(now, seen[frame][i].id, &Seen::id);
            ASSERT_NE(found, now.end());
            // A player adds at most one per frame, however many of its values differ. Being 0.2
            // away with the rest equal adds nothing, while being 0.4 away adds one. Death and
            // weapon have no tolerance, so a change that is replayed one frame late counts for
            // that frame.
            late += (found->position - seen[frame][i].position).length() > 0.3f ||
                    found->isDead != seen[frame][i].isDead || found->weapon != seen[frame][i].weapon ||
                    std::abs(found->health - seen[frame][i].health) > 0.1f;
        }
    }
    // Fewer than 2 percent of the comparisons may differ. With 10 players and 3600 frames, for
    // example, the count must stay below 720. The skipped first frames are part of this total, and
    // the last frame supplies the number of players.
    EXPECT_LT(late, seen.size() * seen.back().size() / 50);
}

/// The frames differ in length, as on a busy device.
TEST(Replays, UseTheFrameTimesOfTheRecordedMatch) {
    const std::string file = FileOf("frames");
    players::MatchInfo info = match::StandaloneMatch::DefaultMatch();
    info.RandomSeed = 4;
    std::vector<SeenMatch> seen;
    // The fixed seed gives the same frame lengths in each run. They are drawn in milliseconds and
    // divided by 1000, so 4 becomes 0.004 seconds.
    core::Random device(1);
    {
        Recorded match(info, EReplayType::InputsReplay, file);
        for (int frame = 0; frame < 40 * FramesPerSecond; ++frame) {
            match.Frame(static_cast<float>(device.Next(4, 40)) / 1000);
            seen.emplace_back(match.Container());
        }
        match.Save();
        EXPECT_FALSE(match.Get<game::ReplaysSettings>().RecordingEnabled)
            << "otherwise the next match would overwrite the file";
    }
    Replay replay(ReadGameRecord(std::filesystem::path(file)));
    auto& replayer = replay.Get<IGameReplayer>();
    for (size_t frame = 0; frame < seen.size(); ++frame) {
        // The length is asked for before TakeFrame moves on to the next recorded frame, and the
        // match then advances by exactly this length. Another length would make the physics drift
        // away from the recorded match.
        const std::optional<float> seconds = replayer.NextFrameSeconds();
        ASSERT_TRUE(seconds);
        replayer.TakeFrame();
        replay.Frame(*seconds);
        ASSERT_EQ(SeenMatch(replay.Container()), seen[frame]) << frame;
    }
    EXPECT_FALSE(replayer.NextFrameSeconds())
        << "after the end of the recording, the device's own frame times are used";
}

/// A damaged recording is replayed up to the damage.
TEST(Replays, EndWhereTheFileIsDamaged) {
    for (const EReplayType type : {EReplayType::InputsReplay, EReplayType::StatesReplay}) {
        const std::string file = FileOf("damaged");
        {
            // Six seconds of play put the end near 6000 ms, so one percent of the ticks stands for
            // about 60 ms.
            Recorded match(match::StandaloneMatch::DefaultMatch(), type, file);
            match.Play(6);
            match.Save();
        }
        std::stringstream text;
        text << std::ifstream(file).rdbuf();
        const std::string whole = text.str();
        // Turns the dollar sign of the next $type key into a percent sign, because 0x24 ^ 1 is
        // 0x25. The text remains well-formed JSON, but this entry no longer names its type.
        const auto damageName = [](std::string& text, size_t index) { text[text.find("$type", index)] ^= 1; };
        static constexpr std::string_view Time = "\"Timestamp\": ";
        const auto damageTimes = [](std::string& text, size_t index) {
            while ((index = text.find(Time, index)) != text.npos) {
                // The digits go in front of the number, so 3000 becomes 99993000. The index first
                // moves past the label, so the next search finds the following timestamp and not
                // this one again.
                text.insert(index += Time.size(), "9999"); // a time that is never reached
            }
        };
        // Makes only the last timestamp negative, such as -6000. It searches from the end of the
        // text and ignores the index.
        const auto damageLastTime = [](std::string& text, size_t) { text.insert(text.rfind(Time) + Time.size(), "-"); };
        for (const auto& [share, damage] : {std::pair<size_t, void (*)(std::string&, size_t)>{1, damageName},
                                            {50, damageName},
                                            {50, damageTimes},
                                            // The numbers say where in the file the damage begins, in percent.
                                            {100, damageLastTime}}) {
            std::string damaged = whole;
            // The offset counts from the start of the ticks but is a share of the whole text, so
            // the place is approximate. A share of 100 points past the end, which works because
            // damageLastTime doesn't use it.
            damage(damaged, damaged.find("TickData") + damaged.size() * share / 100);
            Replay replay(ReadGameRecord(std::make_shared<std::istringstream>(damaged), "a damaged file"));
            const auto& replayer = replay.Get<IGameReplayer>();
            // Ten seconds are more than the six that were recorded. If the loop runs out, the
            // replayer has not noticed the end.
            for (int frame = 0; frame < 10 * FramesPerSecond && !replayer.HasEnded(); ++frame) {
                replay.Frame();
            }
            EXPECT_TRUE(replayer.HasEnded()) << share;
            // The time reached must fit the undamaged share: 60 ms for 1, 3000 ms for 50 and 6000
            // ms for 100, each give or take 600 ms.
            EXPECT_NEAR(replay.Get<core::ITimeStampProvider>().TimeStamp(), 60 * share, 600);
        }
    }
}

TEST(Replays, MeasureTheirFrameRate) {
    // A stub that only reports whether a replay is active. The test switches isActive directly,
    // and the other methods do nothing or return fixed values.
    struct Player final : core::Implements<IGameReplayer> {
        bool IsActive() const override { return isActive; }
        bool HasEnded() const override { return !isActive; }
        int32_t LastTimestamp() const override { return 0; }
        void SetReplayData(const GameRecordData&) override {}
        void Start() override {}
        void Stop() override {}
        std::optional<float> NextFrameSeconds() override { return {}; }
        void TakeFrame() override {}
        void SkipTo(int32_t) override {}
        bool IsSkipping() const override { return false; }
        bool isActive = true;
    } player;
    core::HostClock clock;
    ReplayFrameRates rates{{30, 60, 45}};
    ReplayPerfomanceCollector collector(player, clock, rates);
    const auto draw = [&](int frames, float seconds) {
        for (int i = 0; i < frames; ++i) {
            clock.Advance(seconds);
            collector.Update(seconds);
        }
    };
    // 51 frames of 0.0201 seconds last 1.0251 seconds, which yields one new value. The rate is 1 /
    // 0.0201 = 49.75 and is cut to 49, not rounded to 50.
    draw(51, 0.0201f);
    EXPECT_THAT(rates.FPS, testing::ElementsAre(30, 60, 45, 49)) << "including earlier replays";
    // The sorted values are 30, 45, 49 and 60. With an even count, the upper of the two middle
    // values is expected, not their mean of 47.
    EXPECT_EQ(collector.GetPercentile(0.5f), 49);
    // The sum is 184, and 184 / 4 = 46.
    EXPECT_EQ(collector.GetAverage(), 46);
    // One frame in 3 seconds is a third of a frame per second, which is cut to 0 but still stored.
    draw(1, 3);
    EXPECT_EQ(rates.FPS.back(), 0) << "less than one frame per second";
    player.isActive = false;
    // Four seconds pass while the replay is inactive, and the number of values must stay at five.
    draw(200, 0.02f);
    EXPECT_EQ(rates.FPS.size(), 5u);
    // The mean is 5, and the squared distances from it add up to 32. Divided by all 8 values this
    // gives 4, and its root is the expected 2.
    rates.FPS = {2, 4, 4, 4, 5, 5, 7, 9};
    EXPECT_EQ(collector.StdError(), 2);
}

/// Most fields are missing, and some inputs name an unknown player.
TEST(Replays, AcceptHandWrittenRecordings) {
    const auto replay = [](const std::string& ticks) {
        const std::string text =
            R"({"MatchInfo": {"RandomSeed": 3, "Players": [{"Id": {"Value": 1}}, {"Id": {"Value": 2},
            "Team": 1, "Type": 1}], "GameMode": 4, "Scene": 5, "Duration": 60.0}, "TickData": [)" +
            ticks + "]}";
        return std::make_unique<Replay>(ReadGameRecord(std::make_shared<std::istringstream>(text), "a hand"));
    };
    const auto placeOf = [](Replay& match, core::EntityId player) {
        return match.Get<core::EntitiesContext>().Get<physics::PhysTransform>(player)->Position();
    };
    const std::string input = R"({"$type": "Core.Replays.PlayerInputState, GameMain", "Timestamp": )";
    // A first replay with a single empty input only finds out which id the first player gets,
    // because the longer recording has to name that id.
    const core::EntityId first = [&] {
        const auto match = replay(input + "1}");
        match->Play(1);
        return match->Players().front();
    }();
    std::string walk = input + "1}";
    // Adds 100 inputs from 500 to 1490 ms, each of which moves the player forward for 0.02
    // seconds. Nothing moves the player before 500 ms, so its place after 0.4 seconds can serve as
    // the start.
    for (int time = 500; time < 1500; time += 10) {
        walk += "," + input + std::to_string(time) + R"(, "PlayersInput": {")" + std::to_string(first.Value) +
                R"(": {"MoveInput": {"Y": 1.0}, "DeltaTime": 0.02}, "99": {"InputCommand": 77}}})";
    }
    const auto walked = replay(walk);
    walked->Play(0.4f);
    const core::Vector3 start = placeOf(*walked, first);
    // This reaches 2.4 seconds, well past the last input at 1490 ms, so the replayer must have
    // become inactive by itself.
    walked->Play(2);
    EXPECT_GT((placeOf(*walked, first) - start).length(), 2);
    EXPECT_FALSE(walked->Get<IGameReplayer>().IsActive());

    const std::string state = R"({"$type": "Core.Network.Synchronization.WorldState, Logics", "Timestamp": )";
    const std::string player = R"(": {"$type": "Protocol.PlayerStateDto, Protocol", "Transform": {"Position": {"Y": )";
    // Heights are written as the bits of half-precision floats: 15360 is 0x3C00, which means 1,
    // and 17408 is 0x4400, which means 4. The second state leaves out one player and gives the
    // other an empty body, so both kinds of gap are covered.
    const auto played = replay(state + R"(1, "EntitiesState": {"16777217)" + player + R"(15360}}}, "33554434)" +
                               player + R"(15360}}}}}, )" + state + R"(900, "EntitiesState": {"16777217)" + player +
                               R"(17408}}, "Body": {}}}})");
    // Only the state at 1 ms applies after half a second. The state at 900 ms is passed during the
    // second that is played next.
    played->Play(0.5f);
    EXPECT_NEAR(placeOf(*played, 16777217).y(), 1, 0.01);
    played->Play(1);
    EXPECT_NEAR(placeOf(*played, 16777217).y(), 4, 0.01);
    EXPECT_NEAR(placeOf(*played, 33554434).y(), 1, 0.01) << "a player missing in later states stays in place";
}

// The mode alone names each test, and GoogleTest requires unique names, so a mode can be listed
// only once. The recordings are named after the mode as well.
INSTANTIATE_TEST_SUITE_P(Modes, ReplayOfMode,
                         testing::Values(Place{EGameMode::Deathmatch, game::EScene::DeathmatchDay},
                                         Place{EGameMode::SoloDeathmatch, game::EScene::SoloDeathmatchDay},
                                         Place{EGameMode::Domination, game::EScene::Domination01},
                                         Place{EGameMode::Gunfight, game::EScene::GunfightDay},
                                         Place{EGameMode::BattleRoyale, game::EScene::BattleRoyale}),
                         [](const auto& test) { return core::EnumName(test.param.mode); });

} // namespace
