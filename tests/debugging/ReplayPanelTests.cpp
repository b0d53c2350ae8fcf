#include "debugging/Tester.h"
#include "debugging/cheats/Cheats.h"
#include "game/online/ReplaysSettings.h"
#include "match/GameModeHelper.h"
#include "match/GameModesConfig.h"
#include "match/MatchStanding.h"
#include "match/modes/PlayersScores.h"
#include "meta/trade/Inventory.h"
#include "net/replays/GameReplayer.h"
#include "players/auras/CharacterAuras.h"
#include "players/registry/PlayerServices.h"
#include "shell/web/TestServer.h"
#include "weapons/Weapons.h"

#include <gmock/gmock.h>

#include <thread>

namespace debugging {

namespace {

/// Recordings lie in the working directory.
struct InFolder {
    InFolder() {
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        std::filesystem::current_path(folder);
    }
    ~InFolder() {
        std::filesystem::current_path(before);
        std::filesystem::remove_all(folder);
    }
    std::vector<std::string> Files() const {
        std::vector<std::string> files;
        for (const auto& entry : std::filesystem::directory_iterator(folder)) {
            files.push_back(entry.path().filename().string());
        }
        return files;
    }

    const std::filesystem::path before = std::filesystem::current_path();
    const std::filesystem::path folder = testing::TempDir() + "fracas-replays-" + std::to_string(getpid());
};

bool IsPlaying(Tester& tester, game::EGameplayType type) {
    core::Container* scene = tester.game.Containers()->SceneContainer();
    return scene && scene->Find<match::IGameplayFsm>() && tester.Get<players::MatchInfo>().GameplayType == type;
}

template <class F>
void PlayUntil(Tester& tester, F isDone) {
    constexpr int Patience = 3000; // frames
    for (int frame = 0; frame < Patience && !isDone(); ++frame) {
        tester.Play(1);
        std::this_thread::sleep_for(std::chrono::milliseconds(1)); // files are read and written beside it
    }
    ASSERT_TRUE(isDone());
}

std::string ScoreOf(Tester& tester) {
    return tester.Get<match::IPlayersScoreController>().ToText();
}

} // namespace

class ReplayPanels : public testing::TestWithParam<game::EReplayType> {};

/// As a tester does it: a match by the one panel, and then again by the other.
TEST_P(ReplayPanels, ShowAMatchAgainThatWasPlayed) {
    const InFolder folder;
    Tester tester;
    tester.Get<game::ReplaysSettings>().Type = GetParam();
    constexpr float Seconds = 12;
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
    const auto isOver = [&] { return tester.Get<match::MatchStanding>().State == match::EGameplayState::GameOver; };
    PlayUntil(tester, isOver);
    tester.Play(1);
    const std::string score = ScoreOf(tester);
    tester.Open("Replays");
    PlayUntil(tester, [&] { return tester.Find(folder.Files().front()).has_value(); });
    EXPECT_THAT(folder.Files(), testing::ElementsAre(testing::MatchesRegex("Replay ....-..-.. ..-..-..[.]json")));

    tester.Play(600); // until all is given that the match has earned
    const int32_t purse = tester.Get<meta::IInventory>().GetAmount(meta::ECurrencyType::Cores);
    tester.Get<PlayerCheatsDataSettingsProvider>().GetData().IsInvulnerable = true;
    tester.Get<PlayerCheatsDataSettingsProvider>().Save();
    for (int i = 0; i < 2; ++i) {
        tester.Open("Replays");
        tester.Play(70);
        tester.Press(folder.Files().front());
        PlayUntil(tester, [&] { return !tester.game.Containers()->SceneContainer(); });
        PlayUntil(tester, [&] { return IsPlaying(tester, game::EGameplayType::Replay); });
        PlayUntil(tester, [&] { return tester.Get<net::IGameReplayer>().IsActive(); });
        if (i == 0) { // left in the middle
            tester.Play(120);
            continue;
        }
        const core::EntityId self = tester.Get<players::ILocalPlayerProvider>().EntityId();
        EXPECT_FALSE(tester.Get<players::IAuraApplicator>().HasAura<players::GodModeAura>(self)) << "it had none then";
        PlayUntil(tester, isOver);
        EXPECT_EQ(ScoreOf(tester), score);
        tester.Play(600);
    }
    EXPECT_EQ(tester.Get<meta::IInventory>().GetAmount(meta::ECurrencyType::Cores), purse) << "it was earned once";
    EXPECT_EQ(folder.Files().size(), 1u);
}

TEST(ReplayPanel, ShowsAMatchThatSomebodyShared) {
    const InFolder folder;
    TestServer server;
    Tester tester;
    tester.Get<game::ReplaysSettings>().DownloadHost = server.Address();
    const players::MatchInfo match =
        match::GameModeHelper::GetFirstMatch(game::EGameMode::Deathmatch, game::EScene::DeathmatchDay);
    const std::string path = "/uc?export=download&id=a%26b";
    tester.Open("Replays");
    tester.PressAt((*tester.Find("enter replay id:") + *tester.Find("Play")) * 0.5f); // the field between them
    for (const char letter : std::string_view("a&b")) {
        tester.game.Host().Input().Type(static_cast<char32_t>(letter));
        tester.Play(2);
    }
    tester.Press("Play");
    PlayUntil(tester, [&] { return server.Asked(path) == 1; });
    tester.Play(10);
    EXPECT_TRUE(tester.Find("Play")) << "and the menu is still there";

    server.Set(path,
               {.body = net::GameRecordHead(match) + net::TickText(net::PlayerInputState{}) + net::GameRecordEnd});
    tester.Press("Play");
    PlayUntil(tester, [&] { return IsPlaying(tester, game::EGameplayType::Replay); });
    EXPECT_EQ(server.Asked(path), 2);
}

INSTANTIATE_TEST_SUITE_P(Types, ReplayPanels,
                         testing::Values(game::EReplayType::InputsReplay, game::EReplayType::StatesReplay),
                         [](const auto& type) { return core::EnumName(type.param); });

} // namespace debugging
