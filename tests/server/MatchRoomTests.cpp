#include "core/text/Format.h"
#include "net/RawCaller.h"
#include "net/protocol/Frame.h"
#include "server/LightPlayer.h"
#include "server/room/MatchRoom.h"

#include <gmock/gmock.h>

#include <thread>

// What people may expect of a match that a server plays, and what they may not do to each other.

namespace server {

namespace {

using net::ProtocolExtensions::ToClient;
using testing::HasSubstr;

constexpr int32_t RoomNumber = 12345;

/// A room and players without a game, in this process. Time passes faster than the wall's.
class Hall {
public:
    explicit Hall(size_t people, float matchSeconds = 1000, game::EGameMode mode = game::EGameMode::Deathmatch)
        : room(transport, {.id = RoomNumber, .match = MatchOf(mode, matchSeconds), .people = people}) {
        for (size_t i = 0; i < people; ++i) {
            Add("Guest" + std::to_string(i));
        }
    }

    LightPlayer& Add(const std::string& name) {
        players.push_back(std::make_unique<LightPlayer>(transport, name));
        players.back()->Join(room.Port(), RoomNumber);
        return *players.back();
    }
    void Step() {
        scheduler.Advance(match::PlainMatch::FrameSeconds);
        room.Update(match::PlainMatch::FrameSeconds);
        for (const auto& player : players) {
            player->Frame();
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    void Pass(float seconds) {
        for (float passed = 0; passed < seconds; passed += match::PlainMatch::FrameSeconds) {
            Step();
        }
    }
    template <class F>
    bool Until(F condition) {
        constexpr int mostSteps = 10000;
        for (int step = 0; step < mostSteps && !condition(); ++step) {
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

    core::Scheduler scheduler;
    net::Transport transport{scheduler};
    MatchRoom room;
    std::vector<std::unique_ptr<LightPlayer>> players;

private:
    static players::MatchInfo MatchOf(game::EGameMode mode, float seconds) {
        auto match = match::GameModeHelper::GetFirstMatch(
            mode, mode == game::EGameMode::Gunfight ? game::EScene::GF01 : game::EScene::DeathmatchDay);
        match.Duration = seconds;
        match.RandomSeed = 3;
        return match;
    }
};

core::Vector3 PlaceOf(const LightPlayer& watcher, int32_t player) {
    return ToClient(*(*watcher.latest->PlayersState->Find(player))->Transform->Position);
}

} // namespace

TEST(MatchRoom, LeadsPeopleThroughAMatch) {
    Hall hall(3, 30);
    ASSERT_TRUE(hall.Begin());
    const LightPlayer& first = *hall.players[0];
    EXPECT_EQ(first.match->Players->size(), 10u);
    std::map<int32_t, int> people; // by team
    for (const auto& player : *first.match->Players) {
        EXPECT_EQ(player->Type, player->Id == first.id.Value ? 0 : 1);
        people[player->Team] += player->AiModel->empty() ? 1 : 0;
    }
    EXPECT_THAT(people, testing::UnorderedElementsAre(std::pair(1, 2), std::pair(2, 1)));
    EXPECT_EQ(first.first->PlayersState->Count(), 10u);

    const core::Vector3 before = PlaceOf(first, *hall.players[1]->player);
    hall.Pass(2);
    EXPECT_GT(before.distance(PlaceOf(first, *hall.players[1]->player)), 2);

    ASSERT_TRUE(hall.Until([&] {
        return std::ranges::all_of(hall.players, [](const auto& player) { return player->result.has_value(); });
    }));
    for (const auto& player : hall.players) {
        EXPECT_EQ(*player->result, *first.result);
        EXPECT_EQ(player->standing, first.standing);
    }
    EXPECT_THAT(first.standing, HasSubstr("\"Kills\""));
    ASSERT_TRUE(hall.Until([&] { return hall.room.IsClosed(); }));
    ASSERT_TRUE(hall.Until([&] { return !first.end.empty(); }));
    EXPECT_EQ(first.end, "The match is over");
}

TEST(MatchRoom, GivesALostPlaceBack) {
    Hall hall(2);
    ASSERT_TRUE(hall.Begin());
    LightPlayer& player = *hall.players[0];
    const int32_t body = *player.player;

    player.CutLine();
    hall.Pass(1);
    const core::Vector3 left = PlaceOf(*hall.players[1], body);
    hall.Pass(1);
    EXPECT_LT(left.distance(PlaceOf(*hall.players[1], body)), 0.1f); // stands still

    player.Return();
    ASSERT_TRUE(hall.Until([&] { return player.hasState; }));
    EXPECT_EQ(player.returned, net::GameRoomState::InGame);
    EXPECT_EQ(player.player, body);

    // Comes back before anybody has noticed the loss: the late end of the old line undoes nothing.
    const auto old = player.session;
    LightPlayer stranger(hall.transport, "Stranger");
    player.Return();
    ASSERT_TRUE(hall.Until([&] { return player.hasState; }));
    hall.Pass(1);
    const size_t states = player.states;
    hall.Pass(1);
    EXPECT_GT(player.states, states + 30);

    stranger.id = 7; // a bot's
    stranger.Join(hall.room.Port(), RoomNumber + 1);
    ASSERT_TRUE(hall.Until([&] { return !stranger.end.empty(); }));
    EXPECT_EQ(stranger.end, "There is no such match");
    stranger.Join(hall.room.Port(), RoomNumber);
    ASSERT_TRUE(hall.Until([&] { return !stranger.end.empty(); }));
    EXPECT_EQ(stranger.end, "Nobody else is expected here");
    stranger.Return();
    ASSERT_TRUE(hall.Until([&] { return !stranger.end.empty(); }));
    EXPECT_EQ(stranger.returned, net::GameRoomState::Ended);

    // From another address nobody takes it.
    RawCaller thief(hall.room.Port(), 2);
    std::thread greeting([&] { thief.Greet(game::NetworkSettings().GameApplication); });
    hall.Pass(0.5f);
    greeting.join();
    net::ProtoSerializer serializer;
    const auto payload = serializer.Serialize(net::PlayerReconnectMessageC2S{RoomNumber, player.id.Value});
    std::vector<uint8_t> frame(payload.size() + net::FrameOverhead);
    net::WriteFrame(net::ProtocolVersion, payload, frame);
    thief.AddReliable(2, frame);
    thief.Send();
    hall.Pass(1);
    EXPECT_TRUE(player.end.empty()) << player.end;
}

TEST(MatchRoom, LetsLatecomersTakeTheBotsPlaces) {
    Hall hall(1);
    ASSERT_TRUE(hall.Begin());
    ASSERT_TRUE(hall.room.TryToAdd());
    LightPlayer& late = hall.Add("Late");
    ASSERT_TRUE(hall.Begin());
    ASSERT_EQ(hall.players[0]->newcomers.size(), 1u);
    EXPECT_EQ(hall.players[0]->newcomers[0].NewPlayer->Name, "Late");
    EXPECT_EQ(late.match->Players->size(), 10u);
    EXPECT_TRUE(late.latest->PlayersState->Has(*late.player));
    EXPECT_EQ(late.latest->PlayersState->Count(), 10u);
    EXPECT_EQ(hall.players[0]->newcomers[0].NewPlayer->Id, late.id.Value);
    const auto& players = *late.match->Players;                                         // by their numbers
    EXPECT_NE(players[0]->Team, players[static_cast<size_t>(late.id.Value - 1)]->Team); // where fewer people are
}

TEST(MatchRoom, WaitsForTheSlowButNotForEver) {
    Hall hall(2);
    LightPlayer& slow = *hall.players[1];
    slow.isLoading = true;
    ASSERT_TRUE(hall.Until([&] { return slow.match.has_value(); }));
    hall.Pass(10);
    EXPECT_FALSE(hall.players[0]->hasBegun);
    hall.Pass(11);
    EXPECT_TRUE(hall.players[0]->hasBegun);
}

} // namespace server
