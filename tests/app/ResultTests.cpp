#include "app/Device.h"
#include "battle/hud/BattleFinishing.h"
#include "bots/AiController.h"
#include "debugging/loopback/LoopbackServer.h"
#include "game/modes/GameModeEvents.h"
#include "match/MatchRules.h"
#include "match/ReplicatedMatch.h"
#include "match/states/GameplayStates.h"
#include "menu/badges/NotificationSystem.h"
#include "menu/modes/NewContent.h"
#include "menu/results/BattleFinishWindow.h"
#include "menu/results/GameResultWindow.h"
#include "menu/results/LocalPlayerStats.h"
#include "menu/results/NewRankWindow.h"
#include "menu/results/RankWindow.h"
#include "menu/results/StatisticsWindow.h"
#include "menu/settings/BattleSettingsWindow.h"
#include "meta/levels/Levels.h"
#include "meta/trade/Inventory.h"
#include "reports/Metrics.h"
#include "shell/resources/LootBoxColors.h"
#include "storage/IDataService.h"
#include "storage/Statistics.h"

#include <nlohmann/json.hpp>

#include <malloc.h>

#include <fstream>

// Checks the results and rewards of matches, in the whole game with stored data.

namespace app {

using game::EGameMode;

namespace {

/// A player's possessions and statistics.
struct Records {
    explicit Records(Game& game) {
        core::Container& project = game.Containers()->GlobalContainer();
        const auto& statistics = project.Get<storage::IStatistics>();
        rounds = GetPlayerRounds(statistics);
        results = static_cast<int32_t>(statistics.GetGlobalEntry("player.Wins").Total +
                                       statistics.GetGlobalEntry("player.Loses").Total);
        level = project.Get<meta::IPlayerLevelController>().Data();
        cores = project.Get<meta::IInventory>().GetAmount(meta::ECurrencyType::Cores);
    }
    bool operator==(const Records&) const = default;

    int32_t rounds;
    int32_t results; // number of matches won or lost
    meta::PlayerLevelData level;
    int32_t cores;
};

GameSettings Replicated(EGameMode mode) {
    return {.mode = mode,
            .map = "Arena",
            .language = "English",
            .isReplicated = true,
            .matchTools = {debugging::InstallLoopbackServer()}};
}

void Play(Game& game, double seconds) {
    for (double passed = 0; passed < seconds; passed += 0.02) {
        game.Host().Advance(0.02);
        game.Host().Input().BeginFrame();
    }
}
void End(Game& game) {
    game.Match().Get<match::MatchRules>().Common.DelayBeforeShowBattleResult = 2.4f;
    game.Match().Get<match::IGameplayFsm>().Switch(match::EGameplayState::GameOver);
}
/// Returns a game that shows the result of a deathmatch.
auto PlayToTheEnd(const Device& device) {
    auto game = device.Start(EGameMode::Deathmatch);
    game->StartMatch();
    Play(*game, 2);
    End(*game);
    Play(*game, 3);
    return game;
}
template <class Window>
bool IsOnTop(Game& game) {
    return game.Match().Get<shell::WindowsController>().WindowIsOnTop<Window>();
}
void PressKey(Game& game, platform::Key key) {
    for (const bool isDown : {true, false}) {
        game.Host().Input().SetKey(key, isDown);
        Play(game, 0.02);
    }
}
/// Presses the default button until the next match begins. Returns how many seconds that took.
double PressOn(Game& game) {
    constexpr double Patience = 30;
    const auto isOver = [&] {
        const auto* matchStatus = game.Match().Find<match::MatchStatus>();
        return matchStatus && matchStatus->State == match::EGameplayState::GameOver;
    };
    const double start = game.Host().Clock().GameSeconds();
    const auto seconds = [&] { return game.Host().Clock().GameSeconds() - start; };
    while (isOver() && seconds() < Patience) {
        PressKey(game, platform::Key::Enter);
        Play(game, 0.3);
    }
    return seconds();
}
void Leave(Game& game) {
    game.Match().Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(EGameMode::Menu2D);
    Play(game, 1);
}

} // namespace

TEST(Result, IsSavedOnceInEachModeAndLeadsToTheNextMatch) {
    const Device device;
    Records last = Records(*device.Start());
    for (const EGameMode mode :
         {EGameMode::Deathmatch, EGameMode::SoloDeathmatch, EGameMode::Domination, EGameMode::Gunfight}) {
        const auto game = device.Start(mode);
        game->StartMatch();
        Play(*game, 2);
        EXPECT_EQ(Records(*game), last) << "nothing is saved before the end";
        End(*game);
        const Records earned(*game);
        EXPECT_EQ(earned.rounds, last.rounds + 1);
        EXPECT_EQ(earned.results, last.results + 1);
        EXPECT_GT(earned.cores, last.cores);
        Play(*game, 3);
        EXPECT_TRUE(IsOnTop<menu::BattleFinishWindowPresenter>(*game));
        if (mode == EGameMode::Gunfight) {
            PressKey(*game, platform::Key::Right); // makes the selection visible from now on
        }
        if (mode != EGameMode::Domination) { // after domination, this test closes the program instead
            EXPECT_LT(PressOn(*game), 15) << "seconds until the next match";
            EXPECT_EQ(game->Match().Get<game::IGameModeSwitcher>().CurrentGameMode(), mode)
                << "the next match has the same mode";
        }
        EXPECT_EQ(Records(*game), earned);
        last = earned;
    }
    EXPECT_EQ(Records(*device.Start()), last);
}

TEST(Result, DoesNotRevealTheWorldBetweenItsWindows) {
    const Device device;
    const auto game = PlayToTheEnd(device);
    ASSERT_TRUE(IsOnTop<menu::BattleFinishWindowPresenter>(*game));
    int worldFrames = 0;
    for (int frame = 0; frame < 1000 && !IsOnTop<menu::RankWindowPresenter>(*game); ++frame) {
        game->Host().Input().SetKey(platform::Key::Enter, frame % 20 == 0);
        Play(*game, 0.02);
        worldFrames += !game->Host().Interface().HidesWorld();
    }
    EXPECT_TRUE(IsOnTop<menu::RankWindowPresenter>(*game));
    EXPECT_EQ(worldFrames, 0);
}

TEST(MatchMenu, ShowsTheStatusOfTheMatch) {
    const Device device;
    const auto textOf = [](Game& game) {
        return game.Match().Get<menu::BattleSettingsWindowPresenter>().view.matchStatus.Get();
    };
    for (const auto& [mode, words] : {std::pair(EGameMode::Gunfight, "Alive: your team {0}, enemies {0}"),
                                      {EGameMode::BattleRoyale, "Still alive: {0}"},
                                      {EGameMode::Deathmatch, ""}}) { // no team has a point yet
        const auto game = device.Start(mode);
        game->StartMatch();
        Play(*game, 1);
        PressKey(*game, platform::Key::Escape);
        Play(*game, 0.2);
        EXPECT_EQ(textOf(*game), core::Format(words, game->Match().Get<match::ICommonSettingsHelper>().TeamSize()));
        if (mode == EGameMode::Deathmatch) {
            auto& matchStatus = game->Match().Get<match::MatchStatus>();
            matchStatus.SecondsLeft = 100;
            matchStatus.Players.front().Score = 1;
            Play(*game, 0.1);
            EXPECT_EQ(textOf(*game), "Your team 0 – 0, 1:40 left")
                << "the status is updated, because online matches continue while the menu is open";
        }
    }
}

TEST(MatchMenu, HidesEverythingButTheSettingsOnceTheMatchIsOver) {
    const Device device;
    const auto game = device.Start(EGameMode::Deathmatch);
    game->StartMatch();
    Play(*game, 2);
    game->Match().Get<match::MatchStatus>().Players.front().Score = 1; // so that there is a status to show
    const auto& menu = game->Match().Get<menu::BattleSettingsWindowPresenter>();
    const auto toggle = [&] {
        PressKey(*game, platform::Key::Escape);
        Play(*game, 0.5);
        return menu.IsOpened();
    };
    const auto isVisible = [](const platform::Component& part) { return part.Object().IsActive(); };
    for (const bool isOver : {false, true}) {
        ASSERT_TRUE(toggle());
        EXPECT_EQ(isVisible(menu.view.leave), !isOver);
        EXPECT_EQ(isVisible(menu.view.resume), !isOver);
        EXPECT_EQ(isVisible(menu.view.matchStatus), !isOver);
        EXPECT_EQ(isVisible(menu.view.close), isOver);
        const core::Container* match = &game->Match();
        Play(*game, 10);
        ASSERT_EQ(&game->Match(), match) << "no new match begins while the menu is open";
        ASSERT_FALSE(toggle());
        if (!isOver) {
            End(*game);
            Play(*game, 3);
        }
    }
    EXPECT_TRUE(IsOnTop<menu::BattleFinishWindowPresenter>(*game));
}

TEST(MatchMenu, LeavesTheMatchWithoutAWarningIfItHasAlreadyEnded) {
    const Device device;
    const auto game = device.Start(EGameMode::Deathmatch);
    game->StartMatch();
    Play(*game, 2);
    PressKey(*game, platform::Key::Escape);
    End(*game);
    game->Match().Get<menu::BattleSettingsWindowPresenter>().view.leave.OnClick();
    Play(*game, 1);
    EXPECT_EQ(game->Containers()->GlobalContainer().Get<game::IGameModeSwitcher>().CurrentGameMode(),
              EGameMode::Menu2D);
}

TEST(MatchMenu, OpensOnlyAfterThePlayersDeathHasBeenShown) {
    const Device device;
    const auto game = device.Start(EGameMode::Deathmatch);
    game->StartMatch();
    Play(*game, 4); // until spawn protection has ended
    auto& entities = game->Match().Get<core::EntitiesContext>();
    const core::EntityId self = game->Match().Get<players::ILocalPlayerProvider>().EntityId();
    auto& character = players::GetCharacter(entities, self);
    for (const auto& [id, other] : entities.All<players::Character>()) {
        if (other.Team != character.Team) {
            character.DamageReceived.push_back({.Dealer = id, .Timestamp = 1000, .Amount = 500});
            break;
        }
    }
    Play(*game, 0.2);
    ASSERT_FALSE(IsAlive(character));
    PressKey(*game, platform::Key::Escape);
    EXPECT_FALSE(IsOnTop<menu::BattleSettingsWindowPresenter>(*game));
    Play(*game, 2);
    EXPECT_TRUE(IsOnTop<menu::BattleSettingsWindowPresenter>(*game));
}

TEST(Result, IsALossIfThePlayerLeavesBeforeTheEnd) {
    const Device device;
    const auto game = device.Start(EGameMode::Deathmatch);
    const Records before(*game);
    game->StartMatch();
    Play(*game, 2);
    Leave(*game);
    Records left(*game);
    EXPECT_EQ(left.rounds, before.rounds + 1);
    EXPECT_EQ(left.results, before.results + 1);
    EXPECT_EQ(left.cores, before.cores);

    game->Containers()->GlobalContainer().Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(
        EGameMode::Deathmatch);
    Play(*game, 2);
    End(*game);
    const Records earned(*game);
    EXPECT_EQ(earned.rounds, left.rounds + 1);
    Leave(*game);
    EXPECT_EQ(Records(*game), earned);
}

TEST(Result, PodiumContinuesByItselfButTheResultWindowWaits) {
    const Device device;
    for (const bool isPressedAtTheEnd : {false, true}) {
        const auto game = device.Start(EGameMode::Deathmatch);
        game->StartMatch();
        Play(*game, 2);
        End(*game);
        Play(*game, 3);
        game->Match().Get<menu::BattleFinishWindowPresenter>().view.results.OnClick();
        Play(*game, 5);
        EXPECT_TRUE(IsOnTop<menu::GameStatisticResultWindowPresenter>(*game));
        PressKey(*game, platform::Key::Escape);
        EXPECT_TRUE(IsOnTop<menu::BattleFinishWindowPresenter>(*game));
        Play(*game, 8);
        EXPECT_TRUE(IsOnTop<menu::BattleFinishWindowPresenter>(*game));
        while (isPressedAtTheEnd && IsOnTop<menu::BattleFinishWindowPresenter>(*game)) {
            const float left = game->Match().Get<menu::ResultCountdown>().Left();
            left > 0.05f ? Play(*game, 0.02) : PressKey(*game, platform::Key::Enter);
        }
        Play(*game, 2);
        EXPECT_TRUE(IsOnTop<menu::GameResultWindowPresenter>(*game))
            << "the game stops at the result, neither earlier nor later";
        if (!isPressedAtTheEnd) {
            game->Match().Get<shell::WindowsController>().Back();
            Play(*game, 0.5);
            EXPECT_TRUE(IsOnTop<menu::GameResultWindowPresenter>(*game)) << "the countdown has already ended";
        }
        Play(*game, 20);
        EXPECT_TRUE(IsOnTop<menu::GameResultWindowPresenter>(*game)) << "the result waits for the player";
    }
}

TEST(Result, WindowsShowTheEarningsThatWereSaved) {
    const Device device;
    const auto game = device.Start(EGameMode::Deathmatch);
    game->StartMatch();
    Play(*game, 2);
    const Records before(*game);
    End(*game);
    const Records after(*game);
    Play(*game, 3);
    game->Match().Get<menu::BattleFinishWindowPresenter>().view.next.OnClick();
    Play(*game, 12);
    auto& view = game->Match().Get<menu::GameResultWindowPresenter>().view;
    ASSERT_EQ(after.level.Level, before.level.Level);
    view.ShowNextRewards("", std::vector<menu::RewardContent>(6));
    EXPECT_EQ(view.moreRewards.Get(), "2 more") << "only four fit";
    EXPECT_FALSE(view.sequence.Object().FindInChildren("Deed")->IsActive()) << "no achievements";
    EXPECT_EQ(view.cores.Get(), std::to_string(after.cores - before.cores));
    EXPECT_EQ(view.experience.Get(), core::Format("+{0} EXP", core::Grouped(after.level.Exp - before.level.Exp)));
    const auto& level = game->Match().Get<meta::IPlayerLevelController>();
    EXPECT_FLOAT_EQ(view.bar.fill.amount, level.PartOfLevel());
    EXPECT_EQ(view.missingExp.Get(), core::Format("{0} EXP to go", level.Model().Exp - level.Exp()));

    PressKey(*game, platform::Key::Escape);
    Play(*game, 0.5);
    auto& settings = game->Match().Get<menu::BattleSettingsWindowPresenter>();
    ASSERT_TRUE(settings.IsOpened());
    PressKey(*game, platform::Key::Escape);
    Play(*game, 0.5);
    EXPECT_TRUE(view.next.CanBeUsed() && view.next.IsRunning()) << "the animation isn't repeated";
    Leave(*game);
    EXPECT_EQ(Records(*game), after);
}

TEST(Result, ShowsNoWinnerButPaysTheLeadingTeamIfTheServerFails) {
    Game game(Replicated(EGameMode::Domination));
    game.StartMatch();
    Play(game, 2);
    core::Container& match = game.Match();
    match.Get<match::MatchStatus>().Winner = match.Get<match::ILocalPlayerTeamProvider>().GetTeam();
    match.Get<match::ReplicatedMatchAborter>().End();
    EXPECT_EQ(match.Get<meta::IGameResult>().Get()->Cores,
              match.Get<match::ICommonSettingsHelper>().CommonSettings().RewardSettings.Win);
    constexpr const char* Ending = "Interrupted";
    EXPECT_EQ(match.Get<battle::BattleFinishingPanelPresenter>().view->result.Get(), Ending);
    Play(game, 3);
    const auto says = [](const platform::Rectangle& area, const std::string& words) {
        return std::ranges::any_of(area.Object().FindAllInChildren<platform::Text>(),
                                   [&](const platform::Text* text) { return text->Get() == words; });
    };
    auto& podium = match.Get<menu::BattleFinishWindowPresenter>().view;
    EXPECT_TRUE(says(podium.window, Ending));
    podium.next.OnClick();
    Play(game, 8);
    const auto& result = match.Get<menu::GameResultWindowPresenter>().view;
    EXPECT_TRUE(says(result.window, Ending));
    EXPECT_TRUE(says(result.window, "Domination played") && !says(result.window, "Domination won"));

    meta::GameResultModel rich = *match.Get<meta::IGameResult>().Get();
    rich.Cores = 170;
    using enum meta::ECurrencyType;
    rich.PickedUp = {{BronzeKey, 2}, {SilverKey, 1}, {GoldKey, 1}};
    match.Get<menu::GameResultWindowPresenter>().Open(rich);
    Play(game, 8);
    EXPECT_TRUE(says(result.earnings, "Gold key"));
    EXPECT_LE(result.earningsRow.Measure(0).x, result.earnings.placement.size.x) << "all kinds of keys fit";
}

TEST(Result, PaysForTheLastScoreOfAFreeForAllIfTheServerFails) {
    for (const bool isTied : {false, true}) {
        Game game(Replicated(EGameMode::SoloDeathmatch));
        game.StartMatch();
        Play(game, 2);
        core::Container& match = game.Match();
        auto& matchStatus = match.Get<match::MatchStatus>();
        const core::EntityId self = match.Get<players::ILocalPlayerProvider>().EntityId();
        std::vector<core::EntityId>& best = matchStatus.WinningPlayers = {self};
        if (isTied) {
            best.insert(best.begin(), std::ranges::find_if(matchStatus.Players, [&](const match::PlayerStatus& player) {
                                          return player.Id != self;
                                      })->Id);
        }
        for (const core::EntityId leader : best) {
            std::ranges::find(matchStatus.Players, leader, &match::PlayerStatus::Id)->Score = 5;
        }
        match.Get<match::ReplicatedMatchAborter>().End();
        for (const match::PlayerStatus& player : matchStatus.Players) {
            EXPECT_EQ(player.Result(), std::ranges::count(best, player.Id) == 0 ? match::ERoundResult::Lose
                                       : isTied                                 ? match::ERoundResult::Draw
                                                                                : match::ERoundResult::Win);
        }
        const auto& rewards = match.Get<match::ICommonSettingsHelper>().CommonSettings().RewardSettings;
        EXPECT_EQ(match.Get<meta::IGameResult>().Get()->Cores, isTied ? rewards.Draw : rewards.Win);
    }
}

TEST(Result, CelebratesANewRank) {
    const Device device;
    const auto game = device.Start(EGameMode::Deathmatch);
    game->StartMatch();
    Play(*game, 2);
    auto& level = game->Match().Get<meta::IPlayerLevelController>();
    constexpr int32_t LastOfItsRank = 5;
    while (level.Level() < LastOfItsRank) {
        level.AddExp(level.Model().Exp);
    }
    level.AddExp(level.Model().Exp - level.Exp() - 1);
    End(*game);
    Play(*game, 3);
    game->Match().Get<menu::BattleFinishWindowPresenter>().view.next.OnClick();
    Play(*game, 15);
    game->Match().Get<menu::GameResultWindowPresenter>().view.next.OnClick();
    Play(*game, 10);
    ASSERT_TRUE(IsOnTop<menu::NewRankWindowPresenter>(*game)) << "the new rank is shown instead of the list of ranks";
    const auto& view = game->Match().Get<menu::NewRankWindowPresenter>().view;
    EXPECT_EQ(view.level.Get(), "Level 6");
    EXPECT_GT(level.PartOfLevel(), 0);
    EXPECT_FLOAT_EQ(view.progress.fill.amount, level.PartOfLevel());
    EXPECT_LT(PressOn(*game), 5) << "seconds until the next match";
}

TEST(Result, NewContentIsAnnouncedInTheMenuEvenOnTheFirstVisit) {
    const Device device;
    const auto game = device.Start(EGameMode::Deathmatch);
    game->StartMatch();
    Play(*game, 2);
    auto& level = game->Match().Get<meta::IPlayerLevelController>();
    while (level.Level() < 3) {
        level.AddExp(level.Model().Exp - level.Exp());
    }
    Leave(*game);
    Play(*game, 2);
    core::Container& menu = *game->Containers()->SceneContainer();
    EXPECT_TRUE(menu.Get<menu::NewContentUnlockedPanelPresenter>().IsOpened());
    EXPECT_TRUE(menu.Get<menu::NotificationHierarchy>()
                    .ContentOf(menu::Badges::ActiveAbilityButton)
                    ->ExistIn(menu.Get<menu::NewContentProvider>()));
}

TEST(Result, PressingEnterGivesNoRating) {
    const Device device;
    const auto game = PlayToTheEnd(device);
    auto& rating = game->Match().Get<menu::RateUsPopUpPresenter>();
    bool hasGoneOn = false;
    rating.Open(game->Match().Get<menu::BattleFinishWindowPresenter>().view.window, menu::EPositiveEventType::Place1,
                [&] { hasGoneOn = true; });
    Play(*game, 0.1);
    const auto fullStars = [&] {
        return std::ranges::count_if(rating.view->stars, [](const menu::RateUsStarView* star) {
            return star->Object().FindAllInChildren<platform::Image>().front()->tint.upper == platform::Style::Premium;
        });
    };
    EXPECT_EQ(fullStars(), 0);
    rating.view->stars[3]->OnClick();
    EXPECT_EQ(fullStars(), 4);
    EXPECT_FALSE(hasGoneOn) << "choosing stars doesn't close the window";
    PressKey(*game, platform::Key::Enter);
    EXPECT_FALSE(hasGoneOn) << "the first press only shows the selection";
    PressKey(*game, platform::Key::Enter);
    EXPECT_TRUE(hasGoneOn);
    EXPECT_EQ(game->Match().Get<storage::IDataService>().GetInt("RateUs.Count", 0), 0);
}

TEST(Result, TableHasRoomForAllPlayers) {
    const Device device;
    for (const EGameMode mode : {EGameMode::Deathmatch, EGameMode::SoloDeathmatch}) {
        const auto game = device.Start(mode);
        game->Host().Interface().SetScreen({960, 720});
        game->StartMatch();
        Play(*game, 2);
        End(*game);
        const auto rows = game->Match().Get<menu::PlayerTable>().Rows();
        const core::EntityId self = game->Match().Get<players::ILocalPlayerProvider>().EntityId();
        for (const auto& [id, character] : game->Match().Get<core::EntitiesContext>().All<players::Character>()) {
            character.DamageReceived.push_back({.Dealer = self, .Timestamp = 1000, .Amount = 500});
        }
        Play(*game, 3);
        EXPECT_EQ(game->Match().Get<menu::PlayerTable>().Rows(), rows) << "deaths after the end don't count";
        game->Match().Get<menu::BattleFinishWindowPresenter>().view.results.OnClick();
        Play(*game, 0.5);
        ASSERT_EQ(rows.size(), game->Match().Get<core::EntitiesContext>().Count<players::Player>());
        EXPECT_EQ(std::ranges::count_if(rows, &menu::PlayerTableRowRecord::IsPlayer), 1);
        EXPECT_EQ(rows.back().Place, rows.size());
        const auto& view = game->Match().Get<menu::GameStatisticResultWindowPresenter>().view;
        size_t seen = 0;
        for (const menu::PlayerTableRowView* row : view.window.Object().FindAllInChildren<menu::PlayerTableRowView>()) {
            const auto& area = row->Object().Get<platform::Rectangle>();
            const auto& next = view.next.Area();
            seen += row->IsRunning();
            EXPECT_GT(area.ToScreen(area.LocalBox().min).y, next.ToScreen(next.LocalBox().max).y);
        }
        EXPECT_EQ(seen, rows.size());
    }
}

TEST(RewardTile, KeepsTheAmountClearOfTheCoins) {
    platform::Host host;
    platform::Rectangle& canvas = platform::AddCanvas(host.Tree(), host.Interface());
    for (const float width : {menu::RewardTile::Size.x, menu::RewardTile::MaxWidth}) {
        const auto placement = platform::Placement::Middle({width, menu::RewardTile::Size.y});
        auto& tile = platform::AddRectangle(canvas, "Tile", placement).Object().Add<menu::RewardTile>();
        tile.Show({platform::Sprite::Symbol("coins"), {}}, "Currency.Cores", platform::Plain("x44"));
        host.Advance(0.1);
        const auto& picture = tile.Object().FindAllInChildren<platform::Image>().front()->Area();
        const auto& amount = tile.Object().FindAllInChildren<platform::Text>().back()->Area();
        // The coins fill the middle half of their picture.
        const float top = std::lerp(picture.LocalBox().min.y, picture.LocalBox().max.y, 0.75f);
        EXPECT_GT(amount.ToScreen(amount.LocalBox().min).y, picture.ToScreen({0, top}).y) << width;
    }
}

TEST(Result, SummarisesWhatThePlayerHasDone) {
    const Device device;
    const auto game = device.Start(EGameMode::Deathmatch);
    game->StartMatch();
    Play(*game, 4);
    const core::EntityId self = game->Match().Get<players::ILocalPlayerProvider>().EntityId();
    const game::EPlayerTeam team = game->Match().Get<match::ILocalPlayerTeamProvider>().GetTeam();
    const inventory::ItemInstanceId shotgun =
        game->Match().Get<inventory::IItemsFactory>().Create(game::ItemId("Weapon.Strip"));
    int32_t kills = 0;
    for (const auto& [id, character] : game->Match().Get<core::EntitiesContext>().All<players::Character>()) {
        if (character.Team != team && ++kills <= 2) {
            character.DamageReceived.push_back({.Dealer = self, .Timestamp = 1000, .Amount = 500});
        } else if (kills == 3) {
            character.DamageReceived.assign(5,
                                            {.Dealer = self, .DamageItemId = shotgun, .Timestamp = 1000, .Amount = 2});
        }
    }
    Play(*game, 0.1);
    End(*game);
    const menu::LocalPlayerStats::Summary deeds = game->Match().Get<menu::LocalPlayerStats>().Get();
    EXPECT_EQ(deeds.Kills, 2);
    EXPECT_EQ(deeds.BestSeries, 2);
    EXPECT_EQ(deeds.Headshots, 3) << "pellets of one shot count once";
    EXPECT_GE(deeds.Damage, 200);
    EXPECT_GT(deeds.FarthestKill, 10);
}

TEST(Result, PodiumLeavesMissingPlacesEmpty) {
    const Device device;
    const auto game = device.Start(EGameMode::Deathmatch);
    game->StartMatch();
    Play(*game, 1);
    auto& podium = game->Match().Get<menu::BattleFinishWindowPresenter>();
    for (size_t players = 0; players <= 3; ++players) {
        podium.Open({.BestPlayers{players, {.Profile{.Nickname = "Ada"}, .Score = 7}}});
        for (size_t index = 0; index < 3; ++index) {
            const auto texts = podium.view.users[index]->Object().FindAllInChildren<platform::Text>();
            EXPECT_EQ(texts.front()->Get(), index < players ? "Ada" : "");
            EXPECT_EQ(texts.back()->Get(), index < players ? "7" : "-");
        }
        const bool hasMedal = std::ranges::any_of(
            podium.view.window.Object().FindAllInChildren<platform::Image>(), [](const platform::Image* image) {
                return image->tint.upper == shell::LootBoxColorOf(meta::ELootBoxType::Gold);
            });
        EXPECT_EQ(hasMedal, players > 0) << "the local player comes first, and gets a medal";
    }
}

TEST(Result, LeaksNoMemoryInTenMatches) {
    const Device device;
    const auto game = device.Start(EGameMode::Gunfight);
    game->StartMatch();
    constexpr int Matches = 10;
    constexpr int Settled = 3;
    size_t settled = 0;
    for (int i = 1; i <= Matches; ++i) {
        Play(*game, 2);
        End(*game);
        Play(*game, 3);
        ASSERT_LT(PressOn(*game), 15);
        if (i == Settled) {
            settled = mallinfo2().uordblks;
        }
    }
    EXPECT_LE(mallinfo2().uordblks, settled + settled / 10);
}

TEST(Result, IsReportedWithTheSameIdAsTheStartOfTheMatch) {
    const Device device;
    {
        const auto game = device.Start(EGameMode::Gunfight);
        core::Container& project = game->Containers()->GlobalContainer();
        for (reports::MetricsSettings& build : project.Get<reports::MetricsConfig>().Builds) {
            build.Key = "key";
        }
        dynamic_cast<reports::MetricsController&>(project.Get<reports::IAnalyticsProvider>()).Initialize();
        game->StartMatch();
        // Otherwise a bot could kill the player and end the match.
        game->Match().Get<bots::IAiController>().SetLocalIsEnabled(false);
        game->Host().Input().CaptureMouse(true);
        Play(*game, 2);
        using enum weapons::EWeaponFireMode;
        for (const weapons::EWeaponFireMode mode : {Manual, Auto, Manual}) {
            project.Get<shell::IGameSettingsProvider>().Data().ControlsSettings.SetShootingKind(mode);
        }
        for (const auto& [key, seconds] :
             {std::pair(platform::Key::MouseLeft, 0.5), {platform::Key::R, 0.1}, {platform::Key::Digit2, 0.1}}) {
            game->Host().Input().SetKey(key, true);
            Play(*game, seconds);
            game->Host().Input().SetKey(key, false);
        }
        Play(*game, 18.5);
        End(*game);
        Play(*game, 2);
        Leave(*game);
    }
    std::map<std::string, std::vector<nlohmann::json>> events;
    std::ifstream file(device.data / "fracas" / "reports.jsonl");
    for (std::string line; std::getline(file, line);) {
        const auto report = nlohmann::json::parse(line);
        events[report["name"]].push_back(report["parameters"]);
    }
    ASSERT_EQ(events["battle_start"].size(), 1u);
    ASSERT_EQ(events["battle_finish"].size(), 1u);
    const nlohmann::json& start = events["battle_start"].front();
    const nlohmann::json& finish = events["battle_finish"].front();
    EXPECT_EQ(start["battle_id"].get<std::string>().size(), 36u);
    EXPECT_EQ(start["battle_id"], finish["battle_id"]);
    for (const char* common : {"current_mode", "map", "skin_spawns"}) {
        EXPECT_EQ(start[common], finish[common]) << common;
    }
    EXPECT_EQ(start["current_mode"], "Gunfight");
    EXPECT_EQ(start["victory_condition"], "Dominate");
    EXPECT_EQ(start["count_battle"], 0);
    EXPECT_EQ(start["battles"], 0) << "every event contains the number of battles";
    EXPECT_EQ(finish["count_battle"], 0);
    EXPECT_EQ(finish["finish_reason"], "Normal");
    EXPECT_EQ(finish["player_balance"]["bot_count"], start["player_count"].get<int>() * 2 - 1);
    EXPECT_EQ(finish["fps_quality"], (nlohmann::json{{"low", 0}, {"medium", 0}, {"high", 100}}));
    EXPECT_TRUE(finish["use_weapons"].is_object());

    ASSERT_FALSE(events["first_battles"].empty());
    const nlohmann::json& first = events["first_battles"].front();
    EXPECT_EQ(first["battle_id"], start["battle_id"]);
    EXPECT_EQ(first["count_battle"], 1);
    EXPECT_EQ(first["use_button"],
              (nlohmann::json{{"shoot", 1}, {"reload_weapon", 1}, {"weapon_change", 1}, {"fire_mode_change", 3}}))
        << "each press counts once, and as the right command";
}

} // namespace app
