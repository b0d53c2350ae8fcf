#include "bots/AiComponent.h"
#include "bots/AiController.h"
#include "core/text/Format.h"
#include "inventory/AbilityControllers.h"
#include "match/DebugCommandHandler.h"
#include "match/MatchRules.h"
#include "match/Timers.h"
#include "match/modes/PlayersScores.h"
#include "net/LossyLink.h"
#include "net/protocol/Frame.h"
#include "physics/PhysTransform.h"
#include "players/movement/CharacterContext.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerSignalBus.h"
#include "server/FakeClient.h"
#include "server/room/BodyHistory.h"
#include "server/room/MatchRoom.h"
#include "weapons/Bullets.h"
#include "weapons/Contacts.h"
#include "weapons/WeaponSignals.h"
#include "weapons/WeaponsSettings.h"

#include <gmock/gmock.h>

#include <random>
#include <set>
#include <thread>

// Tests matches on a server with simulated clients: joining, reconnecting, leaving and cheating.

namespace server {

namespace {

using net::ProtocolExtensions::ToClient;
using testing::HasSubstr;

constexpr int32_t RoomNumber = 12345;

core::Vector3 PlaceOf(const FakeClient& watcher, int32_t player) {
    return ToClient(*(*watcher.latest->PlayersState->Find(player))->Transform->Position);
}

/// Returns how many players each team has in a mode.
size_t TeamSize(game::EGameMode mode) {
    match::StandaloneProject project;
    const auto* settings = project.container.Get<match::GameModesConfig>().GetGameSubModeSettings(
        mode, match::GameModeHelper::GetFirstSubMode(mode));
    return static_cast<size_t>(settings->PlayersTeamSettings.TeamSize);
}

/// A room with simulated clients in this process. By default, time runs faster than real time.
class Hall {
public:
    explicit Hall(size_t people, float matchSeconds = 1000, game::EGameMode mode = game::EGameMode::Deathmatch,
                  const LinkFaults& faults = {})
        : room(transport, {.id = RoomNumber, .match = MatchOf(mode, matchSeconds), .people = people}),
          link(room.Port(), faults) {
        for (size_t i = 0; i < people; ++i) {
            Add("Guest" + std::to_string(i));
        }
    }

    FakeClient& Add(const std::string& name) {
        players.push_back(std::make_unique<FakeClient>(transport, name));
        players.back()->Join(link.Port(), RoomNumber);
        return *players.back();
    }
    void Step() {
        scheduler.Advance(match::StandaloneMatch::FrameSeconds);
        room.Update(match::StandaloneMatch::FrameSeconds);
        for (const auto& player : players) {
            player->Frame();
        }
        std::this_thread::sleep_for(pace);
    }
    void Pass(float seconds) {
        for (float passed = 0; passed < seconds; passed += match::StandaloneMatch::FrameSeconds) {
            Step();
        }
    }
    template <class F>
    bool Until(F condition) {
        constexpr int MostSteps = 10000;
        for (int step = 0; step < MostSteps && !condition(); ++step) {
            Step();
        }
        return condition();
    }
    bool Begin() {
        return Until([this] {
            return std::ranges::all_of(players,
                                       [](const auto& player) { return player->hasBegun && player->states > 0; });
        });
    }

    size_t CountPlayers() { return room.Match()->Players().size(); }

    /// Waits until every input has taken effect and all players stand still, judging by the states that the last client
    /// in `players` receives. Returns false if someone keeps moving.
    bool ComeToRest() {
        constexpr size_t StillStates = 15;
        constexpr size_t MaxStates = 90;
        const FakeClient& watcher = *players.back();
        const size_t end = watcher.states + MaxStates;
        size_t seen = watcher.states;
        size_t moved = seen;
        std::vector<core::Vector3> places(players.size());
        const auto isStill = [&] { return seen >= moved + StillStates; };
        Until([&] {
            if (std::exchange(seen, watcher.states) != watcher.states) {
                for (size_t i = 0; i < places.size(); ++i) {
                    const core::Vector3 place = PlaceOf(watcher, *players[i]->player);
                    moved = std::exchange(places[i], place).distance(place) > 0.01f ? seen : moved;
                }
            }
            return isStill() || seen >= end;
        });
        return isStill();
    }

    // Real time between frames: the room handles at most one message per connection per millisecond.
    std::chrono::milliseconds pace{1};
    core::Scheduler scheduler;
    net::Transport transport{scheduler};
    MatchRoom room;
    LossyLink link; // shared by all players
    std::vector<std::unique_ptr<FakeClient>> players;

private:
    static players::MatchInfo MatchOf(game::EGameMode mode, float seconds) {
        auto match = match::GameModeHelper::GetFirstMatch(mode, mode == game::EGameMode::Gunfight ? game::EScene::GF01
                                                                : mode == game::EGameMode::Domination
                                                                    ? game::EScene::Domination01
                                                                    : game::EScene::DeathmatchDay);
        match.Duration = seconds;
        match.RandomSeed = 3;
        return match;
    }
};

} // namespace

TEST(MatchRoom, PlaysTheWholeMatchWithAllPlayers) {
    Hall hall(3, 30);
    ASSERT_TRUE(hall.Begin());
    const FakeClient& first = *hall.players[0];
    EXPECT_EQ(first.match->Players->size(), hall.CountPlayers());
    for (const auto& player : *first.match->Players) {
        EXPECT_EQ(player->Type, player->Id == first.id.Value ? 0 : 1);
    }
    EXPECT_EQ(first.first->PlayersState->Count(), hall.CountPlayers());

    const core::Vector3 before = PlaceOf(first, *hall.players[1]->player);
    hall.Pass(2);
    EXPECT_GT(before.distance(PlaceOf(first, *hall.players[1]->player)), 2);

    ASSERT_TRUE(hall.Until([&] {
        return std::ranges::all_of(hall.players, [](const auto& player) { return player->result.has_value(); });
    }));
    for (const auto& player : hall.players) {
        EXPECT_EQ(*player->result, *first.result);
        EXPECT_EQ(player->matchStatus, first.matchStatus);
    }
    EXPECT_THAT(first.matchStatus, HasSubstr("\"Kills\""));
    ASSERT_TRUE(hall.Until([&] { return hall.room.IsClosed(); }));
    ASSERT_TRUE(hall.Until([&] { return !first.end.empty(); }));
    EXPECT_EQ(first.end, "The match is over");
}

TEST(MatchRoom, ReturnsSlotsToReconnectingPlayers) {
    Hall hall(2);
    ASSERT_TRUE(hall.Begin());
    FakeClient& player = *hall.players[0];
    const int32_t body = *player.player;

    player.Disconnect();
    hall.Pass(1);
    const core::Vector3 left = PlaceOf(*hall.players[1], body);
    hall.Pass(1);
    EXPECT_LT(left.distance(PlaceOf(*hall.players[1], body)), 0.1f); // the character stands still

    player.Return();
    ASSERT_TRUE(hall.Until([&] { return player.hasState; }));
    EXPECT_EQ(player.returned, net::GameRoomState::InGame);
    EXPECT_EQ(player.player, body);

    // Reconnects before the server has noticed the loss. When the old connection ends later, nothing changes.
    const auto old = player.session;
    FakeClient stranger(hall.transport, "Stranger");
    player.Return();
    ASSERT_TRUE(hall.Until([&] { return player.hasState; }));
    hall.Pass(1);
    const size_t states = player.states;
    hall.Pass(1);
    EXPECT_GT(player.states, states + 30);

    stranger.id = 7; // the id of a bot
    stranger.Join(hall.link.Port(), RoomNumber + 1);
    ASSERT_TRUE(hall.Until([&] { return !stranger.end.empty(); }));
    EXPECT_EQ(stranger.end, "Match not found");
    stranger.Join(hall.link.Port(), RoomNumber);
    ASSERT_TRUE(hall.Until([&] { return !stranger.end.empty(); }));
    EXPECT_EQ(stranger.end, "No more players are expected");
    stranger.Return();
    ASSERT_TRUE(hall.Until([&] { return !stranger.end.empty(); }));
    EXPECT_EQ(stranger.returned, net::GameRoomState::Ended);

    // A player behind the same router can't take the slot, however long its owner is silent.
    FakeClient neighbour(hall.transport, "Neighbour");
    neighbour.Join(hall.link.Port(), RoomNumber);
    neighbour.Disconnect();
    neighbour.id = player.id;
    player.isLoading = true;
    hall.Pass(2);
    neighbour.Return();
    ASSERT_TRUE(hall.Until([&] { return !neighbour.end.empty(); }));
    EXPECT_TRUE(player.end.empty()) << player.end;
}

/// A client that reconnects continues to count its attacks.
TEST(MatchRoom, RepeatsEachAttackOnceAfterAReconnection) {
    constexpr int Attacks = 12;
    Hall hall(2);
    ASSERT_TRUE(hall.Begin());
    FakeClient& player = *hall.players[0];
    player.isLoading = true; // sends nothing by itself
    hall.Pass(1);
    const core::EntityId body(*player.player);
    int shots = 0;
    core::Lifetime lifetime;
    hall.room.Match()->Get<players::IPlayerBusSubscriber>().Subscribe<weapons::WeaponAttackSignal>(
        lifetime, [&](const weapons::WeaponAttackSignal& signal) { shots += signal.PlayerId == body; });
    const auto attack = [&](int number) {
        player.Command(static_cast<int32_t>(players::EInputCommand::Attack), number);
        hall.Pass(0.5f);
    };
    for (int number = 1; number <= Attacks; ++number) {
        attack(number);
    }
    EXPECT_EQ(shots, Attacks);
    player.Disconnect();
    hall.Pass(0.5f);
    player.Return();
    ASSERT_TRUE(hall.Until([&] { return player.returned.has_value(); }));
    attack(Attacks + 1);
    EXPECT_EQ(shots, Attacks + 1);
    EXPECT_EQ(hall.room.Match()->Get<core::EntitiesContext>().Get<weapons::Weapon>(body)->AttackCount, Attacks + 1);
}

TEST(MatchRoom, ExecutesCommandsAfterOthersWereLostWithTheConnection) {
    Hall hall(2);
    ASSERT_TRUE(hall.Begin());
    FakeClient& player = *hall.players[0];
    player.isLoading = true; // sends nothing by itself
    hall.Pass(1);
    const auto& hands = *hall.room.Match()->Get<core::EntitiesContext>().Get<weapons::Weapon>(*player.player);
    FakeClient returned(hall.transport, "Returned"); // while the server still has the player's former connection
    returned.Join(hall.link.Port(), RoomNumber);
    returned.id = player.id;
    returned.proof = player.proof;
    for (FakeClient* client : {&player, &returned}) {
        client->isLoading = true;
        client->Return();
        ASSERT_TRUE(hall.Until([&] { return client->returned.has_value(); }));
        client->player = player.player;
        client->lastCommand = player.lastCommand + 1;
        client->Command(static_cast<int32_t>(players::EInputCommand::Aim), client == &player);
        hall.Pass(0.5f);
        EXPECT_EQ(hands.WasAiming, client == &player);
    }
}

TEST(MatchRoom, BotsTakeOverForInactivePlayers) {
    Hall hall(2);
    ASSERT_TRUE(hall.Begin());
    FakeClient& absent = *hall.players[0];
    const auto isLed = [&] {
        return hall.room.Match()->Get<core::EntitiesContext>().Has<bots::AiComponent>(*absent.player);
    };
    for (const bool reconnects : {false, true}) {
        absent.isLoading = true; // as if the device were asleep: connected, but silent
        hall.Pass(4);
        EXPECT_FALSE(isLed());
        hall.Pass(1);
        EXPECT_TRUE(isLed());
        if (reconnects) {
            absent.Return();
            ASSERT_TRUE(hall.Until([&] { return absent.returned.has_value(); }));
            EXPECT_EQ(absent.returned, net::GameRoomState::InGame);
            hall.Pass(1);
            EXPECT_TRUE(isLed()) << "the player hasn't sent any input yet";
        }
        absent.isLoading = false;
        EXPECT_TRUE(hall.Until([&] { return !isLed(); })) << absent.end;
    }
}

TEST(MatchRoom, ClosesWhenEveryStepFails) {
    Hall hall(1);
    ASSERT_TRUE(hall.Begin());
    core::Lifetime fault;
    hall.room.Match()->Get<BodyHistory>().OnPlaced.Subscribe(fault, [] { throw core::Error("It is broken"); });
    int failures = 0;
    while (!hall.room.IsClosed() && failures < 1000) {
        try {
            hall.Step();
        } catch (const core::Error&) {
            ++failures;
        }
    }
    EXPECT_EQ(failures, 100);
    ASSERT_TRUE(hall.Until([&] { return !hall.players[0]->end.empty(); }));
    EXPECT_EQ(hall.players[0]->end, "Too many errors in the match");
}

TEST(MatchRoom, SendsTheRemainingTimeImmediatelyAfterItHasBeenSet) {
    Hall hall(1, 100);
    ASSERT_TRUE(hall.Begin());
    auto& timer = hall.room.Match()->Get<match::ITimer>();
    for (const float seconds : {200.0f, 300.0f, 400.0f, 14.0f}) { // as when a flag is captured
        hall.Pass(1.25f);
        timer.SetTime(seconds);
        hall.Pass(0.2f);
        EXPECT_NEAR(hall.players[0]->secondsLeft, seconds, 0.5f);
    }
}

TEST(MatchRoom, ReplacesBotsWithLateJoiners) {
    Hall hall(1);
    ASSERT_TRUE(hall.Begin());
    ASSERT_TRUE(hall.room.TryToAdd());
    FakeClient& late = hall.Add("Late");
    late.brings.Skin = "Robot";
    late.brings.LoadoutInfo = net::PlayerLoadoutInfoDto{.ActiveAbility = net::AbilityDto{"Berserk", 2}};
    ASSERT_TRUE(hall.Begin());
    ASSERT_EQ(hall.players[0]->newcomers.size(), 1u);
    const net::PlayerInfoDto& newcomer = *hall.players[0]->newcomers[0].NewPlayer;
    EXPECT_EQ(newcomer.Name, "Late");
    EXPECT_EQ(newcomer.Skin, "Robot");
    EXPECT_EQ(newcomer.LoadoutInfo->ActiveAbility->AbilityId, "Berserk");
    EXPECT_EQ(late.match->Players->size(), hall.CountPlayers());
    EXPECT_TRUE(late.latest->PlayersState->Has(*late.player));
    EXPECT_EQ(late.latest->PlayersState->Count(), hall.CountPlayers());
    EXPECT_EQ(hall.players[0]->newcomers[0].NewPlayer->Id, late.id.Value);
    EXPECT_FALSE(late.returned) << "the player has no score yet";
}

namespace {

/// Returns the number of people, not bots, on each team.
std::vector<size_t> CountPeople(OnlineMatch& match) {
    std::vector<size_t> counts;
    for (const auto team : {players::EPlayerTeam::Alpha, players::EPlayerTeam::Bravo}) {
        counts.push_back(
            std::ranges::count_if(match.Get<players::IPlayersInfoDatabase>().Values(), [&](const auto& player) {
                return player.Team == team && player.Type == players::EPlayerType::Remote;
            }));
    }
    return counts;
}

} // namespace

TEST(OnlineMatch, KeepsFriendsOnOneTeamIfTheyFit) {
    const size_t size = TeamSize(game::EGameMode::Deathmatch);
    using Teams = std::vector<size_t>;
    const auto evenly = [](size_t people) { return Teams{(people + 1) / 2, people / 2}; };
    const struct {
        size_t together;
        size_t late;
        Teams teams;
    } rows[] = {{1, 1, {2, 0}},
                {2, 0, {2, 0}},
                {size, 0, {size, 0}},
                {size + 1, 0, evenly(size + 1)},
                {size + 2, 1, evenly(size + 3)},
                {size - 1, 2, {size, 1}},
                {3, 2 * size - 3, {size, size}},
                {2 * size, 0, {size, size}}};
    for (const auto& row : rows) {
        SCOPED_TRACE(core::Format("{0} and {1}", row.together, row.late));
        OnlineMatch match(match::StandaloneMatch::DefaultMatch(), {std::vector<players::PlayerInfo>(row.together)});
        for (size_t i = 0; i < row.late; ++i) {
            match.Enter({});
        }
        EXPECT_EQ(CountPeople(match), row.teams);
    }
}

TEST(OnlineMatch, GivesBotsNamesThatNoGuestHas) {
    std::vector<players::PlayerInfo> guests;
    for (const char* name : {"Ada", "Anton", "Ben", "Boris", "Cleo"}) { // also names of bots
        guests.push_back({.Name = name});
    }
    for (int i = 0; i < 10; ++i) {
        OnlineMatch match(match::StandaloneMatch::DefaultMatch(), {guests});
        std::set<std::string> names;
        for (const players::PlayerInfo& player : match.Get<players::IPlayersInfoDatabase>().Values()) {
            EXPECT_TRUE(names.insert(player.Name).second) << player.Name;
        }
    }
}

TEST(OnlineMatch, GunfightGainsNoLivesWhenPlayersJoinOrLeave) {
    players::MatchInfo gunfight = match::GameModeHelper::GetFirstMatch(game::EGameMode::Gunfight, game::EScene::GF01);
    gunfight.RandomSeed = 3;
    OnlineMatch fight(gunfight, {{players::PlayerInfo{.Name = "First"}}});
    const auto& characters = fight.Get<players::ICharacterDatabase>();
    const auto countLives = [&] {
        size_t count = 0;
        for (const auto& [id, character] : characters.All()) {
            count += players::IsAlive(character);
        }
        return count;
    };
    const size_t all = countLives();
    EXPECT_EQ(fight.CountFreeSlots(), all - 1);
    const core::PlayerId late = fight.Enter({.Name = "Late"}).Id;
    fight.Frame(); // the new player spawns in this frame
    EXPECT_EQ(countLives(), all);
    constexpr int MostFrames = 60 * 60;
    for (int i = 0; i < MostFrames && countLives() == all; ++i) {
        fight.Frame();
    }
    const size_t lives = countLives();
    ASSERT_LT(lives, all);
    const std::array people{core::PlayerId(1), late};
    for (const core::PlayerId player : people) {
        const bool wasAlive = players::IsAlive(characters, fight.EntityOf(player));
        EXPECT_EQ(fight.Leave(player).has_value(), wasAlive);
        fight.Frame();
        EXPECT_EQ(countLives(), lives);
    }
    EXPECT_FALSE(fight.IsOver());
}

TEST(OnlineMatch, GunfightOffersOnlyTheLivingBotsOfTheFriendsTeam) {
    OnlineMatch fight(match::GameModeHelper::GetFirstMatch(game::EGameMode::Gunfight, game::EScene::GF01),
                      {{players::PlayerInfo{.Name = "First"}}});
    for (const core::PlayerId dead : {core::PlayerId(1), core::PlayerId(2)}) { // the first player and a teammate
        match::DebugCommandHandler(fight.Container()).Do(match::SendDamageCommand{fight.EntityOf(dead), 1000});
    }
    fight.Frame();
    const size_t living = TeamSize(game::EGameMode::Gunfight) - 2;
    EXPECT_EQ(fight.CountFreeSlots(), living);
    for (size_t left = living; left > 0; --left) { // all at the same moment
        ASSERT_EQ(fight.CountFreeSlots(), left);
        fight.Enter({.Name = "Late"});
    }
    EXPECT_EQ(fight.CountFreeSlots(), 0u);
    fight.Frame();
    EXPECT_FALSE(fight.IsOver());
}

TEST(MatchRoom, ReplacesLeavingPlayersWithBots) {
    Hall hall(2);
    ASSERT_TRUE(hall.Begin());
    FakeClient& leaver = *hall.players[0];
    const FakeClient& other = *hall.players[1];
    leaver.session->GetConnection().Close("I must go");
    ASSERT_TRUE(hall.Until([&] { return !other.newcomers.empty(); }));
    EXPECT_EQ(other.newcomers[0].NewPlayer->Id, leaver.id.Value);
    EXPECT_NE(other.newcomers[0].NewPlayer->AiModel, "");
    EXPECT_EQ(other.latest->PlayersState->Count(), hall.CountPlayers());
    leaver.Return();
    ASSERT_TRUE(hall.Until([&] { return !leaver.end.empty(); }));
    EXPECT_EQ(leaver.end, "You have no slot in this match");
}

TEST(MatchRoom, AcceptsNobodyOnceADeadPlayerHasLeftAGunfight) {
    for (const bool isDead : {false, true}) {
        SCOPED_TRACE(isDead);
        Hall hall(2, 1000, game::EGameMode::Gunfight);
        ASSERT_TRUE(hall.Begin());
        FakeClient& leaver = *hall.players[0];
        if (isDead) {
            match::DebugCommandHandler(hall.room.Match()->Container())
                .Do(match::SendDamageCommand{core::EntityId(*leaver.player), 1000});
            ASSERT_TRUE(hall.Until([&] { return leaver.dead.contains(*leaver.player); }));
        }
        EXPECT_TRUE(hall.room.TryToAdd());
        leaver.session->GetConnection().Close("I must go");
        hall.Pass(1);
        EXPECT_EQ(hall.room.TryToAdd(), !isDead);
    }
}

TEST(MatchRoom, KeepsTheSlotsOfPlayersWhoCloseTheGame) {
    constexpr float LongAfterLeaving = 8; // seconds; players who leave on purpose are replaced by a bot after 5
    Hall hall(2);
    ASSERT_TRUE(hall.Begin());
    FakeClient& closed = *hall.players[0];
    const core::PlayerId place = closed.id;
    closed.Disconnect(); // destroys the client, as the end of the program does
    hall.Pass(LongAfterLeaving);
    EXPECT_TRUE(hall.players[1]->newcomers.empty());
    FakeClient& again = *hall.players.emplace_back(std::make_unique<FakeClient>(hall.transport, *closed.brings.Name));
    again.JoinAgain(hall.link.Port(), RoomNumber, closed.proof);
    ASSERT_TRUE(hall.Until([&] { return again.hasState; })) << again.end;
    EXPECT_EQ(again.id, place);
}

TEST(MatchRoom, ReturnsSlotsToPlayersWhoRejoinRightAfterLeaving) {
    Hall hall(2);
    ASSERT_TRUE(hall.Begin());
    FakeClient& leaver = *hall.players[0];
    const core::PlayerId place = leaver.id;
    const auto statistics = [&] {
        return hall.room.Match()->Get<core::EntitiesContext>().Get<match::StatisticsEntry>(*leaver.player);
    };
    statistics()->Kills = 50;
    leaver.session->GetConnection().Close("I must go");
    // Runs in real time, because the room uses the real clock to notice lost connections.
    hall.pace = std::chrono::milliseconds(16);
    hall.Pass(1);
    ASSERT_TRUE(hall.room.TryToAdd());
    FakeClient& again = hall.Add(*leaver.brings.Name);
    ASSERT_TRUE(hall.Until([&] { return again.match && again.latest; }));
    EXPECT_EQ(again.id, place);
    EXPECT_EQ(again.returned, net::GameRoomState::InGame) << "the player still has their score";
    EXPECT_GE(statistics()->Kills, 50);
    EXPECT_TRUE(hall.players[1]->newcomers.empty()) << "the slot keeps its player";
    leaver.Return(); // the first player is back: the other one only had the same name
    ASSERT_TRUE(hall.Until([&] { return !again.end.empty() && leaver.hasState; }));
    EXPECT_EQ(again.end, "You have joined from another connection");
    EXPECT_EQ(again.received[net::ErrorDtoS2C::ClassType], 1)
        << "without an error message, the client would keep reconnecting";

    auto link = std::make_unique<LossyLink>(hall.room.Port(), LinkFaults());
    leaver.JoinAgain(link->Port(), RoomNumber, leaver.proof);
    ASSERT_TRUE(hall.Until([&] { return leaver.hasState; }));
    link.reset();
    ASSERT_TRUE(hall.room.TryToAdd());
    const FakeClient& rejoined = hall.Add(*leaver.brings.Name);
    ASSERT_TRUE(hall.Until([&] { return rejoined.match.has_value(); })) << rejoined.end;
    EXPECT_NE(rejoined.id, place)
        << "without the secret, this may be another player, or one who already has the rewards";
}

TEST(MatchRoom, ReadmitsPlayersAfterACrashEvenWhenNobodyElseCanJoin) {
    using enum game::EGameMode;
    constexpr float WhileItIsPlayed = 0;
    struct Row {
        const char* name;
        game::EGameMode mode;
        size_t people;
        std::function<void(OnlineMatch& match)> change;
        float secondsAfterTheEnd = WhileItIsPlayed;
    };
    const auto leaveSeconds = [](float seconds) {
        return [seconds](OnlineMatch& match) { match.Get<match::ITimer>().SetTime(seconds); };
    };
    const Row rows[] = {
        {"a team is close to the score limit", Domination, 2,
         [](OnlineMatch& match) {
             const int32_t enough = match.Get<match::MatchRules>().ScoreLimit * 87 / 100;
             match.Get<match::IDominationScoreController>().AddScore(players::EPlayerTeam::Alpha, enough);
         }},
        {"only a few seconds are left", Deathmatch, 2, leaveSeconds(19)},
        {"no bots are left to replace", Deathmatch, 2 * TeamSize(Deathmatch), [](OnlineMatch&) {}},
        {"a gunfight team has no living bots", Gunfight, 2,
         [](OnlineMatch& match) {
             const players::EPlayerTeam own = match.Get<players::IPlayersInfoDatabase>().Get(1).Team;
             for (const players::PlayerInfo& player : match.Get<players::IPlayersInfoDatabase>().Values()) {
                 if (player.Team == own && player.Type == players::EPlayerType::Bot) {
                     match::DebugCommandHandler(match.Container())
                         .Do(match::SendDamageCommand{match.EntityOf(player.Id), 1000});
                 }
             }
         }},
        {"the match is over", Deathmatch, 2, leaveSeconds(0.1f), 118}};
    for (const Row& row : rows) {
        SCOPED_TRACE(row.name);
        Hall hall(row.people, 1000, row.mode);
        ASSERT_TRUE(hall.Begin());
        FakeClient& killed = *hall.players[0];
        const FakeClient& witness = *hall.players[1];
        const core::PlayerId place = killed.id;
        auto link = std::make_unique<LossyLink>(hall.room.Port(), LinkFaults()); // the player's own link
        killed.JoinAgain(link->Port(), RoomNumber, killed.proof);
        ASSERT_TRUE(hall.Until([&] { return killed.hasState; }));
        link.reset(); // the connection breaks without a disconnect message
        row.change(*hall.room.Match());
        hall.Pass(0.5f);
        EXPECT_EQ(hall.room.IsOver(), row.secondsAfterTheEnd > 0);
        if (hall.room.IsOver()) {
            constexpr float SecondsUntilAbsent = 3.5f;
            // Runs in real time, because the room uses the real clock to notice lost connections.
            hall.pace = std::chrono::milliseconds(16);
            hall.Pass(SecondsUntilAbsent);
            hall.pace = {};
            hall.Pass(row.secondsAfterTheEnd - SecondsUntilAbsent);
            hall.pace = std::chrono::milliseconds(1);
        }
        EXPECT_FALSE(hall.room.TryToAdd());
        for (const char* proof : {"", "made up"}) {
            FakeClient namesake(hall.transport, *killed.brings.Name);
            namesake.JoinAgain(hall.link.Port(), RoomNumber, proof);
            ASSERT_TRUE(hall.Until([&] { return !namesake.end.empty(); }));
            EXPECT_FALSE(namesake.match) << namesake.end;
        }
        hall.players.push_back(std::make_unique<FakeClient>(hall.transport, *killed.brings.Name));
        FakeClient& again = *hall.players.back();
        again.JoinAgain(hall.link.Port(), RoomNumber, killed.proof);
        EXPECT_TRUE(hall.Until([&] { return hall.room.IsOver() ? again.result.has_value() : again.states > 0; }))
            << again.end;
        EXPECT_EQ(again.id, place);
        EXPECT_TRUE(witness.newcomers.empty()) << "the slot keeps its player";
        EXPECT_EQ(again.result, witness.result);
    }
}

TEST(MatchRoom, PlayersWithTheSameNameCantTakeALoadingPlayersSlot) {
    Hall hall(2);
    FakeClient& loading = *hall.players[0];
    loading.isLoading = true;
    ASSERT_TRUE(hall.Until([&] { return loading.match && hall.players[1]->match; }));
    FakeClient& namesake = hall.Add(*loading.brings.Name);
    ASSERT_TRUE(hall.Until([&] { return !namesake.end.empty(); }));
    EXPECT_EQ(namesake.end, "No free slot in this match");
    namesake.id = loading.id;
    namesake.Return();
    ASSERT_TRUE(hall.Until([&] { return !namesake.end.empty(); }));
    EXPECT_EQ(namesake.end, "You have no slot in this match");
    EXPECT_TRUE(loading.end.empty()) << loading.end;
}

TEST(MatchRoom, ReadmitsPlayersDespiteManyConnectionsFromTheirAddress) {
    constexpr size_t Many = 150; // more than the limit per address
    Hall hall(2);
    ASSERT_TRUE(hall.Begin());
    FakeClient& player = *hall.players[0];
    std::vector<std::unique_ptr<net::Client>> clients;
    for (int times = 0; times < 3; ++times) {
        clients.clear();
        while (clients.size() < Many) {
            clients.push_back(std::make_unique<net::Client>(hall.transport, game::NetworkSettings().GameApplication));
            clients.back()->Connect("127.0.0.1", hall.room.Port());
        }
        // Lets more real time pass than new connections are given to identify themselves.
        hall.pace = std::chrono::milliseconds(16);
        hall.Pass(1.5f);
        hall.pace = std::chrono::milliseconds(1);
        player.Return();
        ASSERT_TRUE(hall.Until([&] { return player.hasState; })) << times << ": " << player.end;
    }
}

TEST(MatchRoom, ContinuesAfterAPlayerJoinsLate) {
    using enum game::EGameMode;
    for (const game::EGameMode mode : {Deathmatch, Domination, Gunfight}) {
        SCOPED_TRACE(static_cast<int>(mode));
        Hall hall(1, 1000, mode);
        ASSERT_TRUE(hall.Begin());
        ASSERT_TRUE(hall.room.TryToAdd());
        const FakeClient& late = hall.Add("Late");
        ASSERT_TRUE(hall.Begin());
        const auto before = late.states;
        ASSERT_NO_THROW(hall.Pass(2));
        EXPECT_GT(late.states, before);
    }
}

TEST(MatchRoom, LateJoinersStartWithoutTheBotsScore) {
    for (const auto& [mode, map] : {std::pair{game::EGameMode::Deathmatch, game::EScene::DeathmatchDay},
                                    {game::EGameMode::SoloDeathmatch, game::EScene::DeathmatchDay},
                                    {game::EGameMode::Gunfight, game::EScene::GF01}}) {
        SCOPED_TRACE(static_cast<int>(mode));
        OnlineMatch fight(match::GameModeHelper::GetFirstMatch(mode, map), {{players::PlayerInfo{.Name = "First"}}});
        const auto& scores = fight.Get<match::IPlayersScoreController>();
        constexpr int MostFrames = 60 * 60;
        for (int i = 0; i < MostFrames && scores.GetOrderedScore()[2].Score == 0; ++i) {
            fight.Frame();
        }
        ASSERT_GT(scores.GetOrderedScore()[2].Score, 0);
        while (fight.CountFreeSlots() > 0) {
            const core::EntityId late = fight.EntityOf(fight.Enter({.Name = "Late"}).Id);
            EXPECT_EQ(scores.GetAllScores().At(late), 0);
            fight.Frame();
            const match::PlayerStatus status = fight.Get<match::MatchStatus>().Of(late);
            EXPECT_EQ(status.Score + status.Kills + status.Assists + status.Deaths, 0);
        }
    }
}

TEST(MatchRoom, CorrectsInvalidProfilesAndLoadouts) {
    Hall hall(2);
    net::PlayerLoadoutInfoDto loadout{.ActiveAbility = net::AbilityDto{"Hunt", 99},
                                      .PassiveAbility1 = net::AbilityDto{"Sprint", 1},
                                      .PrimaryWeapon = "Weapon.Katana",
                                      .SecondaryWeapon = "Weapon.A45",
                                      .DebugLoadoutOverride = true,
                                      .AmmoCountOverride = 9999};
    loadout.WeaponAttachments->Add("Weapon.A45", std::vector<net::Text>{"Spearhead.Optic.Holo", "Nothing"});
    loadout.WeaponUpgrades->Add("Weapon.A45", 1000);
    hall.players[0]->brings = {.Id = 5,
                               .Name = "<b>\xE2\x80\xAE" + std::string(1000, 'x'),
                               .Type = 2,
                               .Team = 7,
                               .AiModel = "Veteran",
                               .Skin = "../Grenade",
                               .LoadoutInfo = loadout};
    ASSERT_TRUE(hall.Begin());
    const net::PlayerInfoDto& player = *(*hall.players[0]->match->Players)[0];
    EXPECT_EQ(player.Name, "bxxxxxxxxxxx");
    EXPECT_EQ(player.Skin, "Player");
    EXPECT_EQ(player.AiModel, "");
    EXPECT_LT(player.Team, 3);
    const net::PlayerLoadoutInfoDto& taken = *player.LoadoutInfo;
    EXPECT_EQ(taken.ActiveAbility->AbilityId, "");
    EXPECT_EQ(taken.PassiveAbility1->AbilityId, "");
    EXPECT_FALSE(taken.DebugLoadoutOverride);
    EXPECT_EQ(taken.AmmoCountOverride, 0);
    for (const auto& [weapon, parts] : *taken.WeaponAttachments) {
        EXPECT_TRUE(parts->empty()) << weapon;
        EXPECT_EQ(*taken.WeaponUpgrades->Find(weapon), weapon == "Weapon.A45" ? 5 : 0) << weapon;
    }
}

TEST(MatchRoom, IgnoresOrDisconnectsCheaters) {
    constexpr float None = std::numeric_limits<float>::quiet_NaN();
    struct Row {
        const char* name;
        std::function<void(FakeClient& self, const FakeClient& victim)> act; // called every frame
        bool isDisconnected = true;
    };
    const auto input = [](FakeClient& self, const net::PlayerInputDto& wish, std::optional<int32_t> player = {}) {
        self.session->SendReliableMessageOrdered(
            net::PlayerInputMessageDtoC2S{.PlayerId = player.value_or(*self.player), .PlayerInput = wish});
    };
    const net::Vector2Dto ahead{0, 1};
    const Row rows[] = {
        {"controls another player",
         [&](FakeClient& self, const FakeClient& victim) {
             input(self, {.MoveInput = ahead, .DeltaTime = 0.1f}, victim.player);
             input(self, {.InputCommand = 8}, victim.player);
         },
         false},
        {"claims an endless frame",
         [&](FakeClient& self, const auto&) { input(self, {.MoveInput = ahead, .DeltaTime = 1e9f}); }, false},
        {"moves by NaN",
         [&](FakeClient& self, const auto&) {
             input(self, {.MoveInput = net::Vector2Dto{None, 1}, .DeltaTime = 1});
         }},
        {"turns by an absurd angle",
         [&](FakeClient& self, const auto&) {
             input(self, {.LookInput = net::Vector2Dto{1e30f, None}});
         }},
        {"ends abilities early", [&](FakeClient& self, const auto&) { self.Command(16); }},
        {"sends an unknown command", [&](FakeClient& self, const auto&) { self.Command(-5, 7); }},
        {"omits a required argument", [&](FakeClient& self, const auto&) { self.Command(13); }},
        {"picks up something that isn't loot",
         [&](FakeClient& self, const FakeClient& victim) {
             self.Command(13, *victim.player);
             self.Command(13, std::numeric_limits<int32_t>::min());
         },
         false},
        {"shoots a thousand times a second",
         [&](FakeClient& self, const auto&) {
             for (int i = 0; i < 15; ++i) {
                 self.Command(6);
             }
         },
         false},
        {"sends server messages",
         [&](FakeClient& self, const auto&) {
             self.session->SendReliableMessage(net::GameEndedMessageDtoS2C{1, 1});
             self.session->SendReliableMessage(net::PlayerMatchStartDtoS2C());
         }},
        {"keeps requesting the full state",
         [&](FakeClient& self, const auto&) {
             for (const bool isReceived : {true, false, true, false, true, false}) {
                 self.session->SendReliableMessageOrdered(
                     net::ApplyFirstStateDtoS2C{.PlayerId = self.id.Value, .IsReceived = isReceived});
             }
             EXPECT_LT(self.received[net::Messages::ApplyFirstStateDtoS2C], 12u);
         },
         false},
        {"joins again",
         [&](FakeClient& self, const auto&) {
             self.session->SendReliableMessage(net::JoinMatchDtoC2S{RoomNumber, net::PlayerInfoDto()});
         }},
    };
    for (const Row& row : rows) {
        SCOPED_TRACE(row.name);
        Hall hall(2);
        ASSERT_TRUE(hall.Begin());
        FakeClient& self = *hall.players[0];
        FakeClient& victim = *hall.players[1];
        victim.isLoading = self.isLoading = true; // neither sends anything by itself
        hall.pace = std::chrono::milliseconds(12);
        EXPECT_TRUE(hall.ComeToRest());
        const core::Vector3 place = PlaceOf(victim, *victim.player);
        const size_t states = victim.states;
        for (int frame = 0; frame < 40; ++frame) {
            if (self.session) {
                row.act(self, victim);
            }
            hall.Step();
        }
        EXPECT_TRUE(hall.ComeToRest()) << "a player keeps moving";
        EXPECT_TRUE(hall.Until([&] { return victim.states > states + 45; }));
        EXPECT_LT(place.distance(PlaceOf(victim, *victim.player)), 0.5f);
        EXPECT_EQ(self.end, row.isDisconnected ? "Too many invalid messages" : "");
        EXPECT_LT(PlaceOf(victim, *self.player).length(), 1000);
    }
}

TEST(MatchRoom, SendsTheSameResultToEveryoneOverLossyLinks) {
    // Set MATCH_SECONDS=120 to play matches of 120 seconds in four modes, instead of one short deathmatch.
    const char* seconds = std::getenv("MATCH_SECONDS");
    const std::vector<game::EGameMode> modes =
        seconds ? std::vector{game::EGameMode::Deathmatch, game::EGameMode::SoloDeathmatch, game::EGameMode::Domination,
                              game::EGameMode::Gunfight}
                : std::vector{game::EGameMode::Deathmatch};
    for (const game::EGameMode mode : modes) {
        SCOPED_TRACE(core::EnumName(mode));
        const bool needsBots = mode == game::EGameMode::Gunfight; // only bots go for the flag
        Hall hall(seconds && !needsBots ? 10 : 3, seconds ? std::stof(seconds) : 4, mode,
                  {.loss = 0.05, .delaySeconds = 0.1, .jitterSeconds = 0.03});
        hall.pace = std::chrono::milliseconds(16);
        ASSERT_TRUE(hall.Until([&] {
            return std::ranges::all_of(hall.players, [](const auto& player) { return player->result.has_value(); });
        }));
        const FakeClient& first = *hall.players[0];
        for (const auto& player : hall.players) {
            EXPECT_EQ(*player->result, *first.result);
            EXPECT_EQ(player->matchStatus, first.matchStatus);
        }
    }
}

TEST(MatchRoom, EndsGunfightsBetweenInactivePlayersAsADraw) {
    Guests guests;
    guests.players.resize(2 * TeamSize(game::EGameMode::Gunfight));
    OnlineMatch fight(match::GameModeHelper::GetFirstMatch(game::EGameMode::Gunfight, game::EScene::GF01), guests);
    constexpr float FrameSeconds = 0.1f;
    for (float seconds = 0; seconds < 200 && !fight.IsOver(); seconds += FrameSeconds) {
        fight.Frame(FrameSeconds);
    }
    EXPECT_TRUE(fight.IsOver());
    EXPECT_EQ(fight.Result(), match::GameOverInfo());
}

/// Sends valid messages with up to three flipped bits, and reconnects after each disconnect.
class Damager {
public:
    explicit Damager(FakeClient& self) : _self(self) {
        Add(net::PlayerInputMessageDtoC2S{
            *self.player, 100, net::PlayerInputDto{{}, {}, net::Vector2Dto{0, 1}, net::Vector2Dto{1, 1}, 0.016f},
            net::PlayerClientDataDto{net::Vector3Dto{1, 2, 3}, net::Vector3Dto{4, 5, 6}, net::Vector3Dto{7, 8, 9}}});
        Add(net::PlayerInputMessageDtoC2S{*self.player, 100, net::PlayerInputDto{13, 77, {}, {}, 0.016f, true}});
        Add(net::ApplyFirstStateDtoS2C{.PlayerId = self.id.Value, .FullWorldStateDto = self.latest});
        Add(net::PlayerReconnectMessageC2S{RoomNumber, self.id.Value});
        Add(net::JoinMatchDtoC2S{RoomNumber, *(*self.match->Players)[0]});
        Add(net::PlayerMatchLoadedDtoC2S());
    }

    void Act(std::mt19937& random) {
        if (_self.session) {
            std::vector<uint8_t> bytes = _frames[random() % _frames.size()];
            constexpr size_t VersionBytes = 4;
            for (size_t flips = random() % 4; flips > 0; --flips) {
                bytes[VersionBytes + random() % (bytes.size() - VersionBytes)] ^=
                    static_cast<uint8_t>(1 << random() % 8);
            }
            net::Packet packet(bytes.size());
            std::ranges::copy(bytes, packet.Bytes().begin());
            _self.session->GetConnection().Send(std::move(packet), net::EDelivery::ReliableOrdered);
        } else if (!_self.end.empty()) {
            ++returns;
            _self.Return();
        }
    }

    int returns = 0;

private:
    template <class T>
    void Add(const T& message) {
        net::ProtoSerializer serializer;
        const auto payload = serializer.Serialize(message);
        _frames.emplace_back(payload.size() + net::FrameOverhead);
        net::WriteFrame(net::ProtocolVersion, payload, _frames.back());
    }

    FakeClient& _self;
    std::vector<std::vector<uint8_t>> _frames;
};

/// Set ATTACK_SECONDS=600 to run for ten minutes, one match after another.
TEST(MatchRoom, SurvivesDamagedMessages) {
    const char* seconds = std::getenv("ATTACK_SECONDS");
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(seconds ? std::atoi(seconds) : 2);
    std::mt19937 random(1);
    while (std::chrono::steady_clock::now() < end) {
        Hall hall(2);
        ASSERT_TRUE(hall.Begin());
        const FakeClient& victim = *hall.players[1];
        Damager damager(*hall.players[0]);
        const size_t states = victim.states;
        size_t steps = 0;
        for (; std::chrono::steady_clock::now() < end && !victim.result; ++steps) {
            damager.Act(random);
            hall.Step();
            ASSERT_FALSE(hall.room.IsClosed());
        }
        EXPECT_TRUE(steps < 1000 || damager.returns > 0);
        EXPECT_TRUE(victim.end.empty()) << victim.end;
        EXPECT_GT(victim.states, states + steps / 2);
    }
}

TEST(BodyHistory, RewindsToWhatTheShooterSaw) {
    OnlineMatch match(match::StandaloneMatch::DefaultMatch(), {{players::PlayerInfo{.Name = "Shooter"}}});
    auto& seen = match.Get<BodyHistory>();
    const core::EntityId shooter = match.EntityOf(1);
    const core::EntityId runner = match.EntityOf(2);
    const auto& box = *match.Get<core::EntitiesContext>().Get<players::Body>(runner)->BodyHitCollider;
    const core::Vector3 start = box.Position();
    std::vector<core::Vector3> places;
    for (int step = 0; step < 26; ++step) {
        match.Get<players::IPlayerRigidbodyController>().Teleport(
            runner, start + core::Vector3(static_cast<float>(step) * 0.16f, 0, 0), core::Quaternion::getIdentity());
        match.Frame();
        places.push_back(box.Position());
    }
    ASSERT_GT(places[10].distance(places[25]), 0.5f);
    const int32_t now = match.Get<core::ITimeStampProvider>().TimeStamp();
    seen.SetSeenTime(shooter, now - 100);
    seen.RewindFor(shooter);
    EXPECT_LT(box.Position().distance(places[19]), 0.001f);
    seen.RewindFor(runner); // bots see the current positions
    EXPECT_LT(box.Position().distance(places[25]), 0.001f);
    seen.SetSeenTime(shooter, now - 100'000);
    seen.RewindFor(shooter);
    EXPECT_LT(box.Position().distance(places[1]), 0.001f);
    seen.RestoreCurrent();
    EXPECT_LT(box.Position().distance(places[25]), 0.001f);
}

TEST(ClientInput, ShotsHitWhatThePlayerSaw) {
    constexpr int StepsAgo = 6; // when the runner was where the shooter sees them
    const struct {
        const char* name;
        core::Vector3 shift; // of the shot's start on the shooter's screen
    } cases[] = {{"a little further than on the server", {0, 0, 0.05f}}, {"elsewhere", {0, 0.5f, 0.8f}}};
    for (const auto& test : cases) {
        OnlineMatch match(match::StandaloneMatch::DefaultMatch(), {{players::PlayerInfo{.Name = "Shooter"}}});
        match.Get<bots::IAiController>().SetLocalIsEnabled(false);
        match.Get<weapons::WeaponsSettings>().AccuracyEnabled = false;
        const core::EntityId shooter = match.EntityOf(1);
        const core::EntityId runner = match.EntityOf(2);
        const core::Vector3 stand(-22, 0.1f, -31.7f); // behind a base, where nothing is in the way
        const auto place = [&](core::EntityId player, const core::Vector3& offset) {
            match.Get<players::IPlayerRigidbodyController>().Teleport(player, stand + offset,
                                                                      core::Quaternion::getIdentity());
        };
        place(shooter, {});
        core::Vector3 seen;
        for (int step = 0; step < 60; ++step) { // until the weapon is ready
            const core::Vector3 offset(10, 0, static_cast<float>(step - 30) * 0.1f);
            place(runner, offset);
            match.Frame();
            if (step == 59 - StepsAgo) {
                seen = match.Get<core::EntitiesContext>().Get<players::Body>(runner)->BodyHitCollider->Position();
            }
        }
        std::vector<core::EntityId> hits;
        core::Lifetime lifetime;
        match.Get<weapons::IBulletHitPublisher>().OnBulletHit.Subscribe(
            lifetime, [&](const weapons::BulletHitData& hit) { hits.push_back(hit.TargetId); });
        const core::Vector3 start =
            match.Get<core::EntitiesContext>().Get<players::Body>(shooter)->MuzzlePosition + test.shift;
        const core::Ray ray{start, (seen - start).normalized()};
        const int32_t now = match.Get<core::ITimeStampProvider>().TimeStamp();
        ClientInput input;
        EXPECT_TRUE(input.Receive(
            {.PlayerInput = net::PlayerInputDto{.InputCommand = static_cast<int32_t>(players::EInputCommand::Attack),
                                                .InputCommandArg = 1},
             .PlayerClientData = net::PlayerClientDataDto{.Aim = net::ProtocolExtensions::ToDto(ray),
                                                          .SeenTime = now - StepsAgo * 1000 / 60}}));
        for (int step = 0; step < 10; ++step) {
            input.Apply(match.Container(), shooter, match::StandaloneMatch::FrameSeconds);
            match.Frame();
        }
        EXPECT_THAT(hits, testing::ElementsAre(runner)) << test.name;
    }
}

TEST(ClientInput, MovesPlayersForAsLongAsTheyHavePressedTheKey) {
    constexpr float Step = match::StandaloneMatch::FrameSeconds;
    // `arrivals` is the number of steps between two arrivals, each with the input of all frames since the last one.
    const auto metres = [](int arrivals, int framesPerStep) {
        constexpr int PressedSteps = 18;
        players::MatchInfo info = match::StandaloneMatch::DefaultMatch();
        info.RandomSeed = 1;
        OnlineMatch match(info, {{players::PlayerInfo()}});
        match.Get<bots::IAiController>().SetLocalIsEnabled(false);
        const core::EntityId walker = match.EntityOf(1);
        const auto& place = match.Get<core::EntitiesContext>().Get<physics::PhysTransform>(walker)->Position();
        const core::Vector3 start = place;
        ClientInput input;
        for (int step = 0; step < 2 * PressedSteps; ++step) {
            for (int frame = 0; step % arrivals == 0 && frame < arrivals * framesPerStep; ++frame) {
                net::PlayerInputDto keys{.DeltaTime = Step / static_cast<float>(framesPerStep)};
                if (step + frame / framesPerStep < PressedSteps) {
                    keys.MoveInput = {0, 1};
                }
                input.Receive({.PlayerInput = keys});
            }
            input.Apply(match.Container(), walker, Step);
            match.Frame();
        }
        return place.distance(start);
    };
    const float usual = metres(1, 1);
    EXPECT_GT(usual, 1);
    EXPECT_NEAR(metres(1, 3), usual, 0.01f);
    EXPECT_NEAR(metres(5, 1), usual, 0.01f);
}

TEST(ClientInput, TheLatestViewCountsEvenIfThereAreTooManyCommands) {
    using enum players::EInputCommand;
    OnlineMatch match(match::StandaloneMatch::DefaultMatch(), {{players::PlayerInfo{.Name = "Looker"}}});
    const core::EntityId looker = match.EntityOf(1);
    ClientInput input;
    const auto send = [&](players::EInputCommand command, std::optional<int32_t> argument = {}) {
        EXPECT_TRUE(input.Receive({.PlayerInput = net::PlayerInputDto{.InputCommand = static_cast<int32_t>(command),
                                                                      .InputCommandArg = argument}}));
    };
    for (const float side : {0.2f, 0.5f, 0.8f}) {
        for (int shot = 0; shot < 30; ++shot) {
            send(FirePress);
        }
        send(SetViewOffset, players::PackViewOffset({side, 0.1f}));
    }
    input.Apply(match.Container(), looker, match::StandaloneMatch::FrameSeconds);
    match.Frame();
    EXPECT_NEAR(match.Get<core::EntitiesContext>().Get<players::Body>(looker)->ViewOffset.x, 0.8f, 0.001f);
}

TEST(ClientInput, AcceptsCommandsAfterARejectedOne) {
    using enum players::EInputCommand;
    OnlineMatch match(match::StandaloneMatch::DefaultMatch(), {{players::PlayerInfo()}});
    const core::EntityId player = match.EntityOf(1);
    ClientInput input;
    int32_t number = 0;
    for (const auto& [command, isAccepted] : {std::pair{Jump, true}, {ActiveAbilityDeactivate, false}, {Aim, true}}) {
        const net::PlayerInputDto dto{.InputCommand = static_cast<int32_t>(command)};
        EXPECT_EQ(input.Receive({.PlayerInput = dto, .CommandNumber = ++number}), isAccepted);
    }
    for (int step = 0; step < 30; ++step) {
        input.Apply(match.Container(), player, match::StandaloneMatch::FrameSeconds);
        match.Frame();
    }
    EXPECT_TRUE(match.Get<core::EntitiesContext>().Get<weapons::Weapon>(player)->WasAiming);
}

/// A player who runs straight ahead, controlled by a client with one frame per step.
class Runner {
public:
    Runner() {
        _match.Get<bots::IAiController>().SetLocalIsEnabled(false);
        _match.Get<players::IPlayerBusSubscriber>().Subscribe<weapons::WeaponAttackSignal>(
            _lifetime, [this](const weapons::WeaponAttackSignal& signal) { _shots += signal.PlayerId == _player; });
    }

    /// Sends a command of the next frame, or of a later one.
    void Send(players::EInputCommand command, std::optional<int32_t> argument = 0, float framesAhead = 0,
              std::optional<int32_t> number = {}) {
        EXPECT_TRUE(_input.Receive({.TimeStamp = TimeOf(_sent + framesAhead),
                                    .PlayerInput = net::PlayerInputDto{.InputCommand = static_cast<int32_t>(command),
                                                                       .InputCommandArg = argument},
                                    .CommandNumber = number}));
    }
    /// Reports an attack that the player's device has simulated.
    void SendAttack(int number) { Send(players::EInputCommand::Attack, number); }
    void SendFrame(bool runs, float steps = 1) {
        net::PlayerInputDto keys{.DeltaTime = steps * Step};
        if (runs) {
            keys.MoveInput = {0, 1};
        }
        _sent += steps;
        EXPECT_TRUE(_input.Receive({.TimeStamp = TimeOf(_sent - 1), .PlayerInput = keys}));
    }
    void LoseFrame() { ++_sent; }
    void DieWithNextShot() {
        _match.Get<players::IPlayerBusSubscriber>().Subscribe<weapons::WeaponAttackSignal>(_lifeEnd, [this] {
            _match.Get<players::ICharacterController>().SetHealth(_player, 0);
            _lifeEnd.End();
        });
    }
    bool IsAlive() { return players::IsAlive(*_match.Get<core::EntitiesContext>().Get<players::Character>(_player)); }
    void Advance() {
        _input.Apply(_match.Container(), _player, Step);
        _match.Frame();
    }
    void Stand(int frames) {
        for (int i = 0; i < frames; ++i) {
            SendFrame(false);
            Advance();
        }
    }
    float Metres() const { return _place.distance(_start); }
    int32_t AnsweredFrame() {
        return _match.Get<core::EntitiesContext>().Get<game::NetworkPlayer>(_player)->ClientTimeStamp;
    }
    bool CanSprint() { return Abilities().CanSprint(_player); }
    bool IsSprinting() { return Abilities().IsAbilityActive(_player); }
    bool IsJumping() { return IsIn(players::ECharacterState::Jumping); }
    bool IsFlying() { return IsIn(players::ECharacterState::JetpackFlying); }
    bool IsAiming() { return Hands().Weapon->WasAiming; }
    bool IsReloading() { return Hands().CurrentState == weapons::EArmsState::Reloading; }
    bool IsReady() { return Hands().CurrentState == weapons::EArmsState::Armed; }
    int Shots() const { return _shots; }
    /// Returns the number of frames that have been sent, but haven't been applied.
    int FramesBehind() { return static_cast<int>(std::lround(_sent - 1 - float(AnsweredFrame()) / (1000 * Step))); }
    /// Returns the number that determines the random numbers of the next shot.
    int NextNumber() { return *_match.Get<core::EntitiesContext>().Get<weapons::Weapon>(_player)->AttackCount + 1; }

private:
    static constexpr float Step = match::StandaloneMatch::FrameSeconds;

    static int32_t TimeOf(float frame) { return static_cast<int32_t>(std::lround(1000 * Step * frame)); }
    inventory::IKineticAbilitiesController& Abilities() { return _match.Get<inventory::IKineticAbilitiesController>(); }
    const weapons::ArmsContext& Hands() {
        return *_match.Get<core::EntitiesContext>().Get<weapons::ArmsContext>(_player);
    }
    bool IsIn(players::ECharacterState state) {
        return _match.Get<core::EntitiesContext>().Get<players::CharacterContext>(_player)->CurrentState == state;
    }

    OnlineMatch _match{[] {
                           players::MatchInfo info = match::StandaloneMatch::DefaultMatch();
                           info.RandomSeed = 1;
                           return info;
                       }(),
                       {{players::PlayerInfo()}}};
    core::EntityId _player = _match.EntityOf(1);
    const core::Vector3& _place = _match.Get<core::EntitiesContext>().Get<physics::PhysTransform>(_player)->Position();
    core::Vector3 _start = _place;
    ClientInput _input;
    float _sent = 100; // the number of the next frame, if it is as long as a step
    int _shots = 0;
    core::Lifetime _lifetime;
    core::Lifetime _lifeEnd;
};

TEST(ClientInput, KeepsPlayersRunningWhileFramesAreLateOrLost) {
    enum class EFault { None, Late, Lost };
    const auto metres = [](EFault fault, int faultyFrame) {
        constexpr int PressedFrames = 20;
        Runner runner;
        runner.SendFrame(false);
        for (int frame = 0; frame < 2 * PressedFrames; ++frame) {
            const bool runs = frame < PressedFrames;
            if (frame == faultyFrame + 1 && fault == EFault::Late) {
                runner.SendFrame(true);
            }
            if (frame != faultyFrame) {
                runner.SendFrame(runs);
            } else if (fault == EFault::Lost) {
                runner.LoseFrame();
            }
            runner.Advance();
        }
        return runner.Metres();
    };
    const float usual = metres(EFault::None, -2);
    EXPECT_GT(usual, 1);
    for (const int frame : {1, 2, 10}) {
        EXPECT_NEAR(metres(EFault::Late, frame), usual, 0.01f) << "late frame " << frame;
        EXPECT_NEAR(metres(EFault::Lost, frame), usual, 0.01f) << "lost frame " << frame;
    }
}

TEST(ClientInput, CatchesUpWithAPlayerWhoRunsOnAfterAHiccup) {
    constexpr int HiccupFrames = 12;
    constexpr int MaxFramesBehind = 6;
    Runner runner;
    const auto run = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            runner.SendFrame(true);
            runner.Advance();
        }
    };
    run(10);
    const int usual = runner.FramesBehind();
    for (int hiccup = 0; hiccup < 3; ++hiccup) {
        for (int i = 0; i < HiccupFrames; ++i) {
            runner.Advance();
        }
        for (int i = 0; i < HiccupFrames; ++i) {
            runner.SendFrame(true);
        }
        run(10);
        EXPECT_LE(runner.FramesBehind(), usual + MaxFramesBehind);
    }
}

TEST(ClientInput, JumpsAfterTheMovementBeforeTheJumpEvenIfItIsLate) {
    constexpr int JumpFrame = 4;
    const auto metresToJump = [](int lateFrames) { // the last frames before the jump arrive together with it
        Runner runner;
        for (int frame = 0; frame < 5 * JumpFrame && !runner.IsJumping(); ++frame) {
            if (frame < JumpFrame - lateFrames || frame > JumpFrame) {
                runner.SendFrame(true);
            } else if (frame == JumpFrame) {
                runner.Send(players::EInputCommand::Jump, 0, lateFrames); // can overtake the frames before it
                for (int i = 0; i <= lateFrames; ++i) {
                    runner.SendFrame(true);
                }
            }
            runner.Advance();
        }
        EXPECT_TRUE(runner.IsJumping());
        return runner.Metres();
    };
    const float usual = metresToJump(0);
    EXPECT_GT(usual, 0.1f);
    EXPECT_NEAR(metresToJump(JumpFrame), usual, 0.03f);
}

TEST(ClientInput, IgnoresMovementWhileTheMatchLoads) {
    OnlineMatch match(match::StandaloneMatch::DefaultMatch(), {{players::PlayerInfo()}});
    const core::EntityId walker = match.EntityOf(1);
    const auto& place = match.Get<core::EntitiesContext>().Get<physics::PhysTransform>(walker)->Position();
    const core::Vector3 start = place;
    ClientInput input;
    for (int i = 0; i < 100; ++i) {
        EXPECT_TRUE(
            input.Receive({.PlayerInput = net::PlayerInputDto{.MoveInput = {{0, 1}}, .DeltaTime = 0.1f}}, false));
    }
    for (int i = 0; i < 20; ++i) {
        input.Apply(match.Container(), walker, match::StandaloneMatch::FrameSeconds);
        match.Frame();
    }
    EXPECT_LT(place.distance(start), 0.01f);
}

TEST(ClientInput, LetsPlayersAimFromTheFirstMomentIfTheyHoldTheButtonWhileTheMatchLoads) {
    for (const int presses : {1, 2, 3}) { // which start and stop aiming
        OnlineMatch match(match::StandaloneMatch::DefaultMatch(), {{players::PlayerInfo()}});
        const core::EntityId aimer = match.EntityOf(1);
        ClientInput input;
        for (int press = 0; press < presses; ++press) {
            input.Receive(
                {.TimeStamp = 9000 + 100 * press,
                 .PlayerInput = net::PlayerInputDto{.InputCommand = static_cast<int32_t>(players::EInputCommand::Aim),
                                                    .InputCommandArg = press % 2 == 0}},
                false);
        }
        for (int step = 0; step < 5; ++step) {
            input.Apply(match.Container(), aimer, match::StandaloneMatch::FrameSeconds);
            match.Frame();
        }
        EXPECT_EQ(match.Get<core::EntitiesContext>().Get<weapons::Weapon>(aimer)->WasAiming, presses % 2 == 1);
    }
}

TEST(ClientInput, RepeatsEachAttackThatThePlayerHasSeen) {
    constexpr int FramesPerAttack = 7;
    constexpr int Attacks = 15;
    enum class EFault { None, Lost, HeldUp };
    for (const EFault fault : {EFault::None, EFault::Lost, EFault::HeldUp}) {
        SCOPED_TRACE(static_cast<int>(fault));
        Runner runner;
        for (int i = 0; i < 60; ++i) { // until the weapon is ready
            runner.SendFrame(false);
            runner.Advance();
        }
        for (int frame = 0; frame < (Attacks + 2) * FramesPerAttack; ++frame) {
            const int attack = std::min(frame / FramesPerAttack + 1, Attacks);
            const bool isCut = fault != EFault::None && attack == 5; // the connection fails for the time of an attack
            if (!isCut) {
                runner.SendAttack(attack); // repeated, in case that earlier messages were lost
                runner.SendFrame(false);
            } else if (fault == EFault::Lost) {
                runner.LoseFrame();
            }
            runner.Advance();
        }
        EXPECT_EQ(runner.Shots(), Attacks);
        EXPECT_EQ(runner.NextNumber(), Attacks + 1);
    }
}

TEST(ClientInput, FinishesAShotBeforeTheNextCommandForTheHands) {
    using enum players::EInputCommand;
    for (const players::EInputCommand command : {Reload, ChangeWeapon, QuickAttack}) {
        Runner runner;
        runner.Stand(60); // until the weapon is ready
        runner.SendAttack(1);
        runner.Stand(5);
        runner.SendAttack(2); // a step before the match's weapon is ready again
        runner.Stand(1);
        runner.Send(command, 0, 1);
        runner.Stand(30);
        EXPECT_EQ(runner.Shots(), command == QuickAttack ? 3 : 2) << static_cast<int>(command);
    }
}

/// On the player's own screen, the previous action ends a little earlier.
TEST(ClientInput, CommandsForTheHandsWaitUntilThePreviousActionHasEnded) {
    using enum players::EInputCommand;
    const struct {
        players::EInputCommand previous;
        players::EInputCommand next;
        bool (Runner::*hasBegun)();
    } cases[] = {{ChangeWeapon, Aim, &Runner::IsAiming},
                 {QuickAttack, Aim, &Runner::IsAiming},
                 {ChangeWeapon, Reload, &Runner::IsReloading}};
    for (const auto& test : cases) {
        const auto begin = [&](Runner& runner) {
            runner.Stand(60);                            // until the weapon is ready
            for (int weapon = 0; weapon < 2; ++weapon) { // uses up a round of each, so that both can be reloaded
                runner.SendAttack(weapon + 1);
                runner.Stand(20);
                runner.Send(ChangeWeapon);
                runner.Stand(60);
            }
            runner.Send(test.previous);
            runner.Stand(3);
        };
        int frames = 0;
        for (Runner runner; frames == 0 || !runner.IsReady(); ++frames) {
            frames == 0 ? begin(runner) : runner.Stand(1);
        }
        for (const int framesEarly : {1, 3, 10}) {
            Runner runner;
            begin(runner);
            runner.Stand(frames - framesEarly);
            runner.Send(test.next, 1);
            runner.Stand(framesEarly + 3);
            EXPECT_TRUE((runner.*test.hasBegun)())
                << core::Format("{0} {1} frames before the end of {2}", test.next, framesEarly, test.previous);
        }
    }
}

TEST(ClientInput, ExecutesRepeatedCommandsOnceAndInOrder) {
    using enum players::EInputCommand;
    const auto isAimingAfter = [](std::initializer_list<int> numbers) { // of requests that start and stop aiming
        Runner runner;
        runner.Stand(60); // until the weapon is ready
        for (const int number : numbers) {
            runner.Send(Aim, {}, 0, number);
            runner.Stand(3);
        }
        return runner.IsAiming();
    };
    EXPECT_TRUE(isAimingAfter({7}));
    EXPECT_TRUE(isAimingAfter({7, 7, 7, 7}));
    EXPECT_FALSE(isAimingAfter({7, 8, 7, 8, 8}));
    EXPECT_TRUE(isAimingAfter({7, 9})) << "the second command is still missing";
    EXPECT_TRUE(isAimingAfter({7, 9, 8, 9}));
}

TEST(ClientInput, StartsAFlightRightAfterASprintEvenIfBothBelongToOneStep) {
    using enum players::EInputCommand;
    constexpr float Short = 1 / 3.0f; // steps per frame
    constexpr float OfShortFrame = Short - 1;
    Runner runner;
    runner.Send(SelectKineticAbility);
    for (int frame = 0; frame < 100 && !runner.IsSprinting(); ++frame) {
        if (runner.CanSprint()) {
            runner.Send(KineticAbilityActivate);
        }
        runner.SendFrame(true);
        runner.Advance();
    }
    ASSERT_TRUE(runner.IsSprinting());
    runner.Send(KineticAbilityDeactivate, 0, OfShortFrame);
    runner.SendFrame(true, Short);
    runner.Send(SelectKineticAbility, 1, OfShortFrame);
    runner.Send(KineticAbilityActivate, 0, OfShortFrame);
    for (int step = 0; step < 5; ++step) {
        runner.SendFrame(true, Short);
        runner.SendFrame(true, Short);
        runner.Advance();
        runner.SendFrame(true, Short);
    }
    EXPECT_TRUE(runner.IsFlying());
}

TEST(ClientInput, JumpsWhileTheThirdPersonCameraMovesInEveryFrame) {
    constexpr int FramesPerStep = 5;
    Runner runner;
    const auto step = [&](bool jumps) {
        for (int i = 0; i < FramesPerStep; ++i) {
            runner.Send(players::EInputCommand::SetViewOffset, players::PackViewOffset({0.01f * float(i), 0.2f}));
        }
        if (jumps) {
            runner.Send(players::EInputCommand::Jump);
        }
        runner.Stand(1);
    };
    for (int i = 0; i < 60; ++i) {
        step(false);
    }
    step(true);
    step(false);
    EXPECT_TRUE(runner.IsJumping());
}

TEST(ClientInput, ShotsInterruptReloadsAsEarlyAsOnThePlayersScreen) {
    for (const int framesToShot : {5, 30}) { // after 30, the shot is late: the magazine has already been removed
        Runner runner;
        runner.Stand(60); // until the weapon is ready
        runner.SendAttack(1);
        runner.Stand(20);
        runner.Send(players::EInputCommand::Reload);
        runner.Stand(framesToShot);
        runner.SendAttack(2);
        runner.Stand(5);
        EXPECT_EQ(runner.Shots(), 2) << framesToShot;
    }
}

TEST(ClientInput, FiresOneShotForTheFirstShotAfterARespawn) {
    for (const int lostShots : {0, 1}) { // which the player has fired just before dying
        Runner runner;
        runner.Stand(60); // until the weapon is ready
        runner.DieWithNextShot();
        runner.SendAttack(1);
        runner.Stand(60);
        EXPECT_FALSE(runner.IsAlive());
        for (int i = 0; i < 1000 && !runner.IsAlive(); ++i) {
            runner.Stand(1);
        }
        runner.Stand(60);
        runner.SendAttack(2 + lostShots);
        runner.Stand(30);
        EXPECT_EQ(runner.Shots(), 2) << lostShots;
    }
}

TEST(ClientInput, ShotsAreOnTimeAgainAfterAHiccupWhileTheTriggerIsHeld) {
    constexpr int FramesPerAttack = 6; // as fast as the weapon can fire
    constexpr int Attacks = 15;
    Runner runner;
    runner.Stand(60); // until the weapon is ready
    int sent = 0;
    for (int attack = 1; attack <= Attacks; ++attack) {
        const bool isHeldUp = attack >= 5 && attack < 8;
        while (!isHeldUp && sent < attack) {
            runner.SendAttack(++sent);
        }
        runner.Stand(FramesPerAttack);
    }
    EXPECT_EQ(runner.NextNumber(), Attacks + 1);
}

TEST(ClientInput, ClientsCannotChooseTheirRandomNumbers) {
    constexpr int Attacks = 40;
    Runner runner;
    for (int frame = 0; frame < Attacks * 30; ++frame) {
        runner.SendAttack(1 + frame / 30 * 1000); // skips numbers that it doesn't like
        runner.SendFrame(false);
        runner.Advance();
    }
    EXPECT_GE(runner.Shots(), Attacks - 2);
    EXPECT_LT(runner.NextNumber(), runner.Shots() + 2 * Attacks);
}

TEST(ClientInput, KeepsAnsweringAfterALongFrame) {
    Runner runner;
    runner.SendFrame(true, 1.3f);
    for (int i = 0; i < 5; ++i) {
        runner.SendFrame(true);
        runner.Advance();
        const int32_t last = runner.AnsweredFrame();
        runner.SendFrame(true);
        runner.Advance();
        EXPECT_GT(runner.AnsweredFrame(), last);
    }
}

TEST(ClientInput, StartsSprintsThatWereOnlyPossibleOnThePlayersScreen) {
    constexpr int MaxFrames = 100;
    const auto sprints = [](int requestFrame) {
        Runner runner;
        runner.Send(players::EInputCommand::SelectKineticAbility);
        for (int frame = 0; frame < MaxFrames; ++frame) {
            if (frame == requestFrame) {
                runner.Send(players::EInputCommand::KineticAbilityActivate);
            }
            runner.SendFrame(true);
            runner.Advance();
            if (requestFrame < 0 && runner.CanSprint()) {
                return frame;
            }
        }
        return runner.IsSprinting() ? 1 : 0;
    };
    const int fastEnough = sprints(-1);
    ASSERT_LT(fastEnough, MaxFrames);
    EXPECT_EQ(sprints(fastEnough - 3), 1);
}

TEST(ClientInput, JumpsAgainIfThePlayerHasLandedEarlierOnTheirOwnScreen) {
    constexpr int MaxFrames = 100;
    const auto play = [](int secondJump) { // returns in which frames the player is in the air
        Runner runner;
        std::vector<int> frames;
        for (int frame = 0; frame < MaxFrames; ++frame) {
            if (frame == 0 || frame == secondJump) {
                runner.Send(players::EInputCommand::Jump);
            }
            runner.SendFrame(false);
            runner.Advance();
            if (runner.IsJumping()) {
                frames.push_back(frame);
            }
        }
        return frames;
    };
    const std::vector<int> once = play(-1);
    ASSERT_FALSE(once.empty());
    for (const int framesEarly : {0, 1, 3}) {
        EXPECT_GT(play(once.back() - framesEarly).size(), once.size() * 3 / 2) << framesEarly;
    }
}

TEST(ClientInput, ShootsAsFastAtLowFrameRates) {
    const auto shoot = [](int stepsPerFrame) {
        constexpr int Steps = 120;
        Runner runner;
        const auto play = [&](int steps, bool fires) {
            for (int step = 0; step < steps; ++step) {
                if (step % stepsPerFrame != 0) {
                    runner.LoseFrame();
                } else {
                    if (fires) {
                        runner.Send(players::EInputCommand::FirePress);
                    }
                    runner.SendFrame(false);
                }
                runner.Advance();
            }
        };
        play(Steps, false); // until the weapon is ready
        play(Steps, true);
        const int shots = runner.Shots();
        play(Steps, false);
        EXPECT_EQ(runner.Shots(), shots) << "the trigger has been released";
        return shots;
    };
    const int usual = shoot(1);
    EXPECT_GT(usual, 10);
    for (const int stepsPerFrame : {2, 3, 4}) {
        EXPECT_NEAR(shoot(stepsPerFrame), usual, 1) << stepsPerFrame;
    }
}

TEST(ClientInput, JumpsWhileTheTriggerIsHeldAtAHighFrameRate) {
    constexpr int FramesPerStep = 3;
    OnlineMatch match(match::StandaloneMatch::DefaultMatch(), {{players::PlayerInfo()}});
    match.Get<bots::IAiController>().SetLocalIsEnabled(false);
    const core::EntityId shooter = match.EntityOf(1);
    const auto& context = *match.Get<core::EntitiesContext>().Get<players::CharacterContext>(shooter);
    ClientInput input;
    const auto send = [&](players::EInputCommand command) {
        EXPECT_TRUE(input.Receive({.PlayerInput = net::PlayerInputDto{.InputCommand = static_cast<int32_t>(command)}}));
    };
    const auto step = [&](bool jumps) {
        for (int frame = 0; frame < FramesPerStep; ++frame) {
            send(players::EInputCommand::FirePress);
        }
        if (jumps) {
            send(players::EInputCommand::Jump);
        }
        input.Apply(match.Container(), shooter, match::StandaloneMatch::FrameSeconds);
        match.Frame();
    };
    for (int i = 0; i < 60; ++i) {
        step(false);
    }
    step(true);
    EXPECT_EQ(context.CurrentState, players::ECharacterState::Jumping);
}

TEST(ClientInput, MovementInputExpiresAfterTheLongestAllowedFrame) {
    players::MatchInfo info = match::StandaloneMatch::DefaultMatch();
    info.RandomSeed = 3;
    OnlineMatch match(info, {{players::PlayerInfo{.Name = "Walker"}}});
    const core::EntityId walker = match.EntityOf(1);
    const auto& place = match.Get<core::EntitiesContext>().Get<physics::PhysTransform>(walker)->Position();
    ClientInput input;
    EXPECT_TRUE(input.Receive({.PlayerInput = net::PlayerInputDto{.MoveInput = {{0, 1}}, .DeltaTime = 1e9f}}));
    float walked = 0; // seconds
    for (float passed = 0; passed < 1; passed += match::StandaloneMatch::FrameSeconds) {
        const core::Vector3 before = place;
        input.Apply(match.Container(), walker, match::StandaloneMatch::FrameSeconds);
        match.Frame();
        walked += before.distance(place) > 0.01f ? match::StandaloneMatch::FrameSeconds : 0;
    }
    constexpr float Braking = 0.15f;
    EXPECT_NEAR(walked, core::TimingSettings::MaxOnlineFrameSeconds + Braking, 0.1f);
}

TEST(MatchRoom, StartsWithoutPlayersWhoTakeTooLongToLoad) {
    Hall hall(2);
    FakeClient& slow = *hall.players[1];
    slow.isLoading = true;
    ASSERT_TRUE(hall.Until([&] { return slow.match.has_value(); }));
    hall.Pass(10);
    EXPECT_FALSE(hall.players[0]->hasBegun);
    hall.Pass(11);
    EXPECT_TRUE(hall.players[0]->hasBegun);
}

TEST(MatchRoom, StaysOpenForPlayersStillLoadingAtTheEnd) {
    constexpr float MaxLoadingSeconds = 20;
    Hall hall(2, 1);
    FakeClient& slow = *hall.players[1];
    slow.isLoading = true;
    ASSERT_TRUE(hall.Until([&] { return slow.match.has_value(); }));
    hall.Pass(MaxLoadingSeconds);
    ASSERT_TRUE(hall.Until([&] { return hall.players[0]->result.has_value(); }));
    hall.Pass(10);
    slow.result.reset(); // forgets the result that arrived during loading, because the client couldn't show it yet
    slow.session->SendReliableMessageOrdered(net::PlayerMatchLoadedDtoC2S());
    ASSERT_TRUE(hall.Until([&] { return slow.result.has_value(); }));
    hall.Pass(1);
    EXPECT_FALSE(hall.room.IsClosed()) << "the result takes a moment to arrive over a lossy link";
}

} // namespace server
