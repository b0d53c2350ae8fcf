#include "net/replays/RecordingFile.h"
#include "net/replays/TickRecords.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

#include <csignal>
#include <fstream>
#include <sstream>
#include <sys/resource.h>

namespace {

using namespace net;

GameRecordData Read(const std::string& text) {
    return ReadGameRecord(std::make_shared<std::istringstream>(text), "a recording");
}

std::vector<ReplayTick> TicksOf(const GameRecordData& record) {
    std::vector<ReplayTick> ticks;
    while (const ReplayTick* tick = record.Ticks->Current()) {
        ticks.push_back(*tick);
        record.Ticks->Next();
    }
    return ticks;
}

std::string TextOf(const players::MatchInfo& match, const std::vector<ReplayTick>& ticks) {
    std::string text = GameRecordHead(match);
    for (const ReplayTick& tick : ticks) {
        text += (&tick == &ticks.front() ? "" : ",") + TickText(tick);
    }
    return text + GameRecordEnd;
}

TEST(GameRecord, IsReadAsWritten) {
    players::MatchInfo match{.RandomSeed = 7,
                             .GameMode = game::EGameMode::Gunfight,
                             .GameSubMode = game::EGameSubMode::GunfightHill,
                             .Scene = game::EScene::GF01,
                             .Duration = 40};
    match.Players.push_back({.Id = 1, .Name = "Ada \"the {quick}\"", .Type = players::EPlayerType::Remote});
    match.Players.back().LoadoutInfo.WeaponUpgrades.Set(inventory::ItemId("Weapon.FX200"), 3);
    std::vector<ReplayTick> ticks;
    for (int32_t time = 0; time < 500; ++time) { // enough for several batches
        PlayerInputState state{.Timestamp = time};
        state.PlayersInput.Set(16777217, {.InputCommand = 7, .InputCommandArg = 0, .MoveInput = Vector2Dto{0, 0.1f}});
        ticks.emplace_back(state);
    }
    ticks.emplace_back(TickOf(500, CharacterDtoS2C{.Health = 12.5f, .PlayerId = 5}, 9));
    ticks.emplace_back(TickOf(501, LootStateDtoS2C{.ItemId = 3, .IsDestroy = true, .EntityId = 77}, 9));

    const GameRecordData record = Read(TextOf(match, ticks));
    EXPECT_EQ(record.MatchInfo.GameSubMode, match.GameSubMode);
    EXPECT_EQ(record.MatchInfo.Players.at(0).Name, match.Players[0].Name);
    EXPECT_EQ(record.MatchInfo.Players.at(0).LoadoutInfo.GetWeaponUpgradeLevel(inventory::ItemId("Weapon.FX200")), 3);
    EXPECT_EQ(record.LastTimestamp, 501);
    const std::vector<ReplayTick> read = TicksOf(record);
    ASSERT_EQ(read.size(), ticks.size());
    for (size_t i = 0; i < ticks.size(); ++i) {
        ASSERT_EQ(TickText(read[i]), TickText(ticks[i]));
    }
    // An argument of 0 differs from a missing one: 0 stops aiming, and a missing one would toggle it.
    EXPECT_EQ(std::get<PlayerInputState>(read[0]).PlayersInput.At(16777217).InputCommandArg, 0);
}

TEST(GameRecord, OmitsZerosAndReadsThemBack) {
    const std::string text =
        R"({"Later": [{"a": "]}"}], "MatchInfo": {"GameMode": 4, "Players": [{"Id": {"Value": 3}}]},
        "TickData": [
            {"$type": "Core.Replays.PlayerInputState, GameMain",
             "PlayersInput": {"50331649": {"MoveInput": {"Y": 1.0}, "Unknown": 1}}},
            {"$type": "Core.Network.Synchronization.WorldState, Logics", "Timestamp": 16,
             "EntitiesState": {"50331649": {"$type": "Protocol.PlayerStateDto, Protocol"}}}]})";
    const GameRecordData record = Read(text);
    EXPECT_EQ(record.MatchInfo.GameSubMode, game::EGameSubMode{});
    EXPECT_EQ(record.MatchInfo.Players.at(0).Id, 3);
    const std::vector<ReplayTick> ticks = TicksOf(record);
    ASSERT_EQ(ticks.size(), 2u);
    const PlayerInputDto& input = std::get<PlayerInputState>(ticks[0]).PlayersInput.At(50331649);
    EXPECT_EQ(input.MoveInput, (Vector2Dto{0, 1}));
    EXPECT_FALSE(input.LookInput);
    EXPECT_EQ(GameRecordHead({.RandomSeed = 5, .GameMode = {}, .GameSubMode = {}}) + TickText(ticks[0]) + GameRecordEnd,
              R"({
  "ProgramCommit": "",
  "MatchInfo": {
    "RandomSeed": 5,
    "Players": []
  },
  "TickData": [
    {
      "$type": "Core.Replays.PlayerInputState, GameMain",
      "PlayersInput": {
        "50331649": {
          "MoveInput": {
            "Y": 1.0
          }
        }
      }
    }
  ]
})");
}

TEST(GameRecord, RejectsInvalidTextAndNamesTheRecording) {
    const auto faultOf = [](const std::string& text) -> std::string {
        try {
            Read(text);
            return "";
        } catch (const std::exception& error) {
            return error.what();
        }
    };
    PlayerInputState state{.Timestamp = 16};
    state.PlayersInput.Set(16777217, {.LookInput = Vector2Dto{1, 2}});
    const std::string whole = TextOf({.GameMode = game::EGameMode::Deathmatch}, {state, state});
    EXPECT_EQ(faultOf(whole), "");
    const size_t endOfFirst = whole.find("},    {");
    for (size_t length = 0; length < endOfFirst; length += 1 + whole.size() / 100) {
        EXPECT_THAT(faultOf(whole.substr(0, length)), testing::HasSubstr("a recording")) << length;
    }
    EXPECT_THAT(faultOf(TextOf({}, {})), testing::HasSubstr("a recording"));
    EXPECT_THAT(faultOf(TextOf({.GameMode = {}}, {state})),
                testing::HasSubstr("'a recording' has an unknown game mode"));
    EXPECT_THAT(faultOf(TextOf({.Players = {{.Id = 3}, {.Id = 3}}, .GameMode = game::EGameMode::Deathmatch}, {state})),
                testing::HasSubstr("'a recording' contains player 3 twice"));
    EXPECT_THAT(faultOf(R"({"TickData": [{"$type": "System.Process"}]})"), testing::HasSubstr("a recording"));
}

/// Impossible numbers would freeze the match.
TEST(GameRecord, RejectsImpossibleNumbers) {
    PlayerInputState state{.Timestamp = 16, .FrameSeconds = 0.0125f};
    state.PlayersInput.Set(16777217, {.MoveInput = Vector2Dto{0, 0.375f}, .LookInput = Vector2Dto{0.625f, 0}});
    const std::string whole = TextOf({.GameMode = game::EGameMode::Deathmatch}, {state});
    EXPECT_EQ(TicksOf(Read(whole)).size(), 1u);
    for (const std::string number : {"0.0125", "0.375", "0.625"}) {
        for (const char* damaged : {"\"NaN\"", "\"Infinity\"", "1e300", "1e30", "-1e30"}) {
            std::string text = whole;
            EXPECT_ANY_THROW(Read(text.replace(text.find(number), number.size(), damaged))) << number << damaged;
        }
    }
}

/// A crash cuts the recording of the match short, but that recording is the one that helps most to find the cause.
TEST(GameRecord, IsReadUpToWhereItWasTruncated) {
    const std::string whole = TextOf(
        {.GameMode = game::EGameMode::Deathmatch},
        {PlayerInputState{.Timestamp = 16}, PlayerInputState{.Timestamp = 33}, PlayerInputState{.Timestamp = 50}});
    // Each recording is cut off before the last occurrence of the text. The number says how many complete ticks are
    // left.
    const std::pair<const char*, size_t> cuts[] = {{"33", 1}, {"50", 2}, {"]", 3}, {"}", 3}};
    for (const auto& [place, count] : cuts) {
        const GameRecordData record = Read(whole.substr(0, whole.rfind(place)));
        const std::vector<ReplayTick> ticks = TicksOf(record);
        ASSERT_EQ(ticks.size(), count) << place;
        EXPECT_EQ(record.LastTimestamp, TimestampOf(ticks.back())) << place;
    }
}

/// Limits the size of files, to simulate a full disk.
struct SmallDisk {
    explicit SmallDisk(rlim_t bytes) {
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &before);
        const rlimit limit{bytes, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    ~SmallDisk() { setrlimit(RLIMIT_FSIZE, &before); }

    rlimit before{};
};

TEST(RecordingFile, KeepsWhatFitsOnTheDisk) {
    const std::filesystem::path path = testing::TempDir() + "Small disk.json";
    std::string fault;
    {
        const SmallDisk disk(20'000);
        RecordingFile file(path, {.GameMode = game::EGameMode::Deathmatch});
        for (int32_t time = 1; time <= 1000; ++time) {
            file.Add(PlayerInputState{.Timestamp = time});
        }
        fault = file.Save();
    }
    EXPECT_THAT(fault, testing::HasSubstr("Small disk.json"));
    const GameRecordData record = ReadGameRecord(path);
    EXPECT_GT(record.LastTimestamp, 100);
    EXPECT_EQ(TicksOf(record).size(), static_cast<size_t>(record.LastTimestamp));
    std::ifstream text(path);
    EXPECT_TRUE(nlohmann::json::accept(text)) << "other programs must be able to read it";
    std::filesystem::remove(path);
}

TEST(RecordingFile, DetectsPathsThatCantBeWrittenTo) {
    const std::filesystem::path folder = testing::TempDir() + "Recordings";
    std::filesystem::create_directories(folder);
    EXPECT_EQ(RecordingFile::FaultOf(folder / "match.json"), "");
    EXPECT_NE(RecordingFile::FaultOf(folder), "");
    EXPECT_NE(RecordingFile::FaultOf(folder / "nowhere" / "match.json"), "");
    EXPECT_TRUE(std::filesystem::is_empty(folder));
    std::filesystem::remove(folder);
}

} // namespace
