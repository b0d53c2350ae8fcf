#include "Program.h"
#include "RunUntil.h"
#include "core/LogCapture.h"
#include "core/text/Format.h"
#include "net/LossyLink.h"
#include "server/FakeClient.h"
#include "server/GameHost.h"
#include "server/HostKey.h"
#include "server/MatchMaking.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <array>
#include <fstream>
#include <numeric>

namespace server {

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

constexpr const char* Deathmatch = "4";
constexpr const char* Domination = "5";

/// Runs fracas-server in a separate process.
struct ServerProgram {
    explicit ServerProgram(std::vector<std::string> arguments = {}) {
        arguments.insert(arguments.begin(), {"--port", "0", "--hosts-port", "0", "--match-port", "7000"});
        program = std::make_unique<Program>("fracas-server", arguments);
        hostsPort = NumberAfter("Waiting for hosts on port ");
        port = NumberAfter("Waiting for players on port ");
    }
    std::string NumberAfter(const std::string& text) const {
        const std::string line = program->NextLineWith(text);
        return line.substr(line.rfind(' ') + 1);
    }

    std::unique_ptr<Program> program;
    std::string hostsPort;
    std::string port;
};

} // namespace

TEST(ServerProgram, GroupsPlayersWithTheSameRequest) {
    const ServerProgram server({"--players", "2", "--wait", "60"});
    Program first("test-player", {"play", server.port, Deathmatch});
    EXPECT_EQ(first.NextLine(), "connected");
    EXPECT_EQ(first.NextLine(), "place 1");
    Program other("test-player", {"play", server.port, Domination});
    EXPECT_EQ(other.NextLineWith("place"), "place 1");
    Program second("test-player", {"play", server.port, Deathmatch});
    EXPECT_EQ(second.NextLineWith("place"), "place 2");
    const std::string match = first.NextLineWith("match");
    EXPECT_THAT(match, HasSubstr("match at 127.0.0.1:70")); // the first free port, starting at 7000
    EXPECT_EQ(second.NextLineWith("match"), match);
}

TEST(ServerProgram, SendsPlayersToAdditionalHosts) {
    const ServerProgram server({"--players", "1", "--matches", "0"});
    const Program host("fracas-server", {"--host", "--hosts-port", server.hostsPort, "--match-port", "7100",
                                         "--match-host", "localhost"});
    Program player("test-player", {"play", server.port, Deathmatch});
    EXPECT_THAT(player.NextLineWith("match"), HasSubstr("match at localhost:7100, room "));
}

TEST(ServerProgram, SendsPlayersToTheAddressAtWhichTheyHaveReachedTheQueue) {
    constexpr const char* RouterAddress = "127.0.0.2";
    setenv("XDG_DATA_HOME", testing::TempDir().c_str(), 1); // for the hosts' key
    for (const char* hostsAt : {"127.0.0.1", "0.0.0.0"}) {
        const ServerProgram server({"--players", "1", "--hosts-at", hostsAt});
        const LossyLink router(std::stoi(server.port), {}, RouterAddress);
        Program player("test-player", {"play", std::to_string(router.Port()), Deathmatch, RouterAddress});
        EXPECT_THAT(player.NextLineWith("match"), HasSubstr("match at 127.0.0.2:70")) << hostsAt;
    }
}

TEST(ServerProgram, StartsNoMatchUntilAPortIsFree) {
    core::Scheduler scheduler;
    net::Transport transport(scheduler);
    net::Server one(transport, {.application = "Other", .port = 7200});
    auto other = std::make_unique<net::Server>(transport, net::EndpointSettings{.application = "Other", .port = 7201});
    const ServerProgram server({"--players", "1", "--matches", "1", "--match-port", "7200"});
    Program player("test-player", {"play", server.port, Deathmatch});
    EXPECT_EQ(player.NextLineWith("no port"), "no port");
    const std::string id = std::to_string(server.program->Id());
    std::ifstream processes("/proc/" + id + "/task/" + id + "/children");
    EXPECT_EQ(std::string(std::istreambuf_iterator(processes), {}), "");
    other.reset();
    EXPECT_THAT(player.NextLineWith("match"), HasSubstr("match at 127.0.0.1:7201"));
}

TEST(ServerProgram, PlayersCanJoinARunningMatchAfterTheServerWasSuspended) {
    const ServerProgram server({"--players", "9", "--wait", "2"});
    core::Scheduler scheduler;
    net::Transport transport(scheduler);
    FakeClient first(transport, "First");
    FakeClient late(transport, "Late");
    const auto play = [&](auto condition) {
        return RunUntil(
            [&] {
                scheduler.Advance(0.001f);
                first.Frame();
                late.Frame();
            },
            condition);
    };
    first.Queue(std::stoi(server.port), net::GameRoomMode::Deathmatch);
    ASSERT_TRUE(play([&] { return first.hasBegun; }));
    kill(server.program->Id(), SIGSTOP);
    const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(3500);
    play([&] { return std::chrono::steady_clock::now() > end; }); // the frozen server's matches keep running
    kill(server.program->Id(), SIGCONT);
    server.program->NextLineWith("Match running at");
    late.Queue(std::stoi(server.port), net::GameRoomMode::Deathmatch);
    ASSERT_TRUE(play([&] { return late.match.has_value(); }));
    EXPECT_NE(late.id, first.id);
    EXPECT_TRUE(play([&] { return !first.newcomers.empty(); }));
}

TEST(ServerProgram, ReportsAProtocolMismatchOnce) {
    const ServerProgram server({"--protocol", "7"});
    EXPECT_THAT(Program("test-player", {"play", server.port, Deathmatch}).Rest(),
                ElementsAre("InvalidProtocolError: Invalid protocol version"));
}

TEST(ServerProgram, SurvivesRandomPacketsAndBrokenConnections) {
    const ServerProgram server({"--players", "2", "--wait", "60"});
    LossyLink link(std::stoi(server.port), {});
    Program lost("test-player", {"play", std::to_string(link.Port()), Deathmatch});
    EXPECT_EQ(lost.NextLineWith("place"), "place 1");
    link.Unplug();

    const int shouter = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    const sockaddr_in address{.sin_family = AF_INET,
                              .sin_port = htons(static_cast<uint16_t>(std::stoi(server.port))),
                              .sin_addr = {htonl(INADDR_LOOPBACK)}};
    std::mt19937 random(1);
    for (int i = 0; i < 1000; ++i) {
        std::array<uint8_t, 100> rubbish;
        std::generate(rubbish.begin(), rubbish.end(), [&] { return static_cast<uint8_t>(random()); });
        sendto(shouter, rubbish.data(), random() % rubbish.size(), 0, reinterpret_cast<const sockaddr*>(&address),
               sizeof(address));
    }
    close(shouter);

    EXPECT_THAT(lost.NextLineWith("Error"), HasSubstr("Disconnected by remote peer msg Connection timed out"));
    EXPECT_THAT(server.program->NextLineWith("disconnected"), HasSubstr("Connection timed out"));
    Program next("test-player", {"play", server.port, Deathmatch});
    EXPECT_EQ(next.NextLineWith("place"), "place 1");
}

TEST(Connections, KeepTheirDeliveryGuaranteesOverLossyLinks) {
    constexpr int32_t Kinds = 3; // a message's number modulo Kinds says how it was sent
    constexpr int32_t Count = 200;
    core::Scheduler scheduler;
    net::Transport transport(scheduler);
    net::Server server(transport, {.application = "Test", .port = 0});
    LossyLink link(server.Port(), {.loss = 0.1, .delaySeconds = 0.1, .jitterSeconds = 0.05});
    std::shared_ptr<net::Session> session;
    core::Lifetime lifetime;
    server.Connected.Subscribe(lifetime, [&](const auto& connected) { session = connected; });
    Program listener("test-player", {"listen", std::to_string(link.Port())});
    ASSERT_TRUE(RunUntil([&] { scheduler.Advance(0.001f); }, [&] { return session != nullptr; }));

    ASSERT_EQ(listener.NextLine(), "connected");
    for (int32_t i = 0; i < Count; ++i) {
        session->SendMessage(net::TestMessageDtoA2A{i * Kinds});
        session->SendReliableMessage(net::TestMessageDtoA2A{i * Kinds + 1});
        session->SendReliableMessageOrdered(net::TestMessageDtoA2A{i * Kinds + 2});
        std::this_thread::sleep_for(std::chrono::milliseconds(16));
    }

    std::array<std::vector<int32_t>, Kinds> received;
    while (received[1].size() < Count || received[2].size() < Count) {
        const std::string line = listener.NextLine();
        ASSERT_FALSE(line.empty()) << "every reliable message must arrive";
        const int32_t number = std::stoi(line);
        received[static_cast<size_t>(number % Kinds)].push_back(number / Kinds);
    }
    session->GetConnection().Close("That was all");
    EXPECT_EQ(listener.NextLineWith("That"), "That was all");

    std::vector<int32_t> all(Count);
    std::iota(all.begin(), all.end(), 0);
    EXPECT_EQ(received[1], all);
    EXPECT_EQ(received[2], all);
    EXPECT_TRUE(std::is_sorted(received[0].begin(), received[0].end(), std::less_equal()));
    EXPECT_FALSE(received[0].empty()); // some arrive; the others are lost or replaced by newer ones
}

namespace {

MatchCatalogue Matches() {
    using enum game::EGameMode;
    return OnlineMatches({.GameModeInfo = {{.GameMode = Deathmatch, .Scenes = {game::EScene::DeathmatchDay}},
                                           {.GameMode = Domination, .Scenes = {game::EScene::Domination01}},
                                           {.GameMode = Gunfight, .Scenes = {game::EScene::GunfightDay}}}});
}

/// The queue, its hosts and its players in one process.
class Queue {
public:
    struct Guest {
        std::unique_ptr<net::Client> client;
        std::shared_ptr<net::Session> session;
        std::vector<std::string> received;
        int32_t secondsLeft = -1;
        std::string others; // names of players in the group ("here: ...") or in other modes ("Domination: ...")
    };

    /// Connects a player who requests this match.
    Guest& Add(const net::FindMatchDtoC2S& wish, const net::CompanyDtoC2S& company = {}) {
        Guest& guest = *_guests.emplace_back(std::make_unique<Guest>());
        guest.client = std::make_unique<net::Client>(_transport, "Test");
        guest.client->Connected.Subscribe(
            _lifetime, [&guest, wish, company, this](const std::shared_ptr<net::Session>& session) {
                guest.session = session;
                const auto hear = [&]<class T>(auto text) {
                    session->AddMessageHandler<T>(
                        _lifetime, [&guest, text](const T& message) { guest.received.push_back(text(message)); });
                };
                hear.operator()<net::MatchMakingPlayerInfoDtoS2C>([&guest](const auto& info) {
                    guest.secondsLeft = info.TimeToStart;
                    return core::Format("{0} {1}", info.RoomMode, info.PlaceInQueue);
                });
                hear.operator()<net::MatchFoundDtoS2C>(
                    [](const auto& match) { return core::Format("match at {0}", match.ServerPort); });
                hear.operator()<net::ErrorDtoS2C>([](const auto& error) { return *error.Message; });
                hear.operator()<net::LeaveQueueDtoA2A>([](const auto&) { return std::string("left"); });
                session->AddMessageHandler<net::OthersDtoS2C>(_lifetime, [&guest](const net::OthersDtoS2C& message) {
                    guest.others = (message.Match ? core::EnumName(message.Match->RoomMode) : "here") + ":";
                    for (const net::Text& name : *message.Names) {
                        guest.others += " " + *name;
                    }
                });
                session->SendReliableMessageOrdered(company);
                session->SendReliableMessage(wish);
            });
        guest.client->Connect("127.0.0.1", _server.Port());
        EXPECT_TRUE(Until([&] { return !guest.received.empty(); }));
        return guest;
    }
    template <class F>
    bool Until(F condition) {
        return RunUntil([this] { _scheduler.Advance(0.001f); }, condition);
    }
    void Pass(float seconds) { _matchMaking.Update(seconds); }
    /// Like Pass, but for the whole program.
    void Wait(float seconds) {
        _scheduler.Advance(seconds);
        Pass(seconds);
    }

    /// Adds a host whose matches all use this port. If `isQuick` is false, the host never starts the matches requested
    /// from it. If `admits` is false, its matches refuse late joiners.
    GameHost& AddHost(int32_t port, size_t maxMatches, bool isQuick = true, bool admits = true) {
        _gameHosts[port] = std::make_unique<GameHost>(
            _transport, GameHostSettings{.queuePort = hostsLink.Port(), .port = port, .maxMatches = maxMatches});
        GameHost& host = *_gameHosts[port];
        host.MatchRequested.Subscribe(_lifetime, [&host, port, isQuick, this](int32_t room, const auto&) {
            lastRoom = room;
            if (isQuick) {
                host.Open(room, port);
            }
        });
        host.JoinRequested.Subscribe(
            _lifetime, [&host, admits](int32_t room, const auto& player) { host.AnswerJoin(room, player, admits); });
        // A connected host still has to be accepted before it can take matches. The queue then learns that it's ready.
        host.SetReady(false);
        EXPECT_TRUE(Until([&] { return _hosts.HasUnreadyHost(); }));
        host.SetReady(true);
        EXPECT_TRUE(Until([&] { return !_hosts.HasUnreadyHost(); }));
        return host;
    }
    void RemoveHost(int32_t port) { _gameHosts.erase(port); }
    /// Adds a player who has already waited long enough to start alone.
    Guest& AddImpatient() {
        Guest& guest = Add({.RoomMode = net::GameRoomMode::Deathmatch, .PlayerId = "me", .SubMode = -1, .Scene = -1});
        Pass(10.5f);
        return guest;
    }

    int32_t lastRoom = 0; // room id of the latest match request

private:
    core::Scheduler _scheduler;
    core::Lifetime _lifetime;
    net::Transport _transport{_scheduler};
    net::Server _server{_transport, {.application = "Test", .port = 0, .maxConnections = 9}};
    Hosts _hosts{_transport, {}};

public:
    LossyLink hostsLink{_hosts.Port(), {}}; // between the queue and all hosts

private:
    MatchMaking _matchMaking{_server, _hosts, Matches(), {.matchSize = 3, .waitSeconds = 10}};
    std::map<int32_t, std::unique_ptr<GameHost>> _gameHosts;
    std::vector<std::unique_ptr<Guest>> _guests;
};

net::FindMatchDtoC2S For(net::GameRoomMode mode) {
    return {.RoomMode = mode, .PlayerId = "me", .SubMode = -1, .Scene = -1};
}

} // namespace

TEST(MatchMaking, GroupsPlayersByRequest) {
    using enum net::GameRoomMode;
    Queue queue;
    Queue::Guest& anything = queue.Add(For(Unknown));
    EXPECT_THAT(anything.received, ElementsAre("Deathmatch 1"));
    Queue::Guest& holder = queue.Add(For(Domination)); // joins the first player, who accepts any mode
    EXPECT_THAT(holder.received, ElementsAre("Domination 2"));
    Queue::Guest& shooter = queue.Add(For(Deathmatch));
    EXPECT_THAT(shooter.received, ElementsAre("Deathmatch 1"));
    EXPECT_THAT(queue.Add(For(Camp)).received, ElementsAre("This server doesn't offer such matches"));
    queue.Add(For(Gunfight));
    queue.Add(For(Gunfight));
    EXPECT_THAT(queue.Add(For(Gunfight)).received, ElementsAre("Gunfight 3"));
    EXPECT_THAT(queue.Add(For(Gunfight)).received, ElementsAre("Gunfight 1")); // the first group is full

    anything.session->SendMessage(net::LeaveQueueDtoA2A());
    EXPECT_TRUE(queue.Until([&] { return anything.received.back() == "left"; }));
    EXPECT_EQ(holder.received.size(), 1u);
    queue.Pass(1);
    EXPECT_TRUE(queue.Until([&] { return holder.received.size() == 2; }));
    EXPECT_EQ(holder.received.back(), "Domination 1");

    queue.AddHost(7000, 3);
    queue.Pass(10.5f); // long enough to start without a full group
    EXPECT_TRUE(queue.Until([&] {
        queue.Pass(0);
        return holder.received.back() == "match at 7000" && shooter.received.back() == "match at 7000";
    }));
    EXPECT_EQ(anything.received.back(), "left");
}

/// Describes a player who comes from a match with three people.
net::CompanyDtoC2S From(int32_t room, const char* name) {
    return {.Name = name, .RoomId = room, .People = 3};
}

TEST(MatchMaking, ReunitesPlayersFromTheSameMatch) {
    using enum net::GameRoomMode;
    Queue queue;
    queue.Add(For(Unknown), From(7, "Ada"));
    EXPECT_THAT(queue.Add(For(Unknown), From(8, "Zoe")).received, ElementsAre("Deathmatch 1"))
        << "slots are reserved for two friends";
    EXPECT_THAT(queue.Add(For(Unknown)).received, ElementsAre("Deathmatch 1"));
    EXPECT_THAT(queue.Add(For(Domination), From(8, "Yan")).received, ElementsAre("Domination 2"));
    EXPECT_THAT(queue.Add(For(Unknown), From(7, "Ben")).received, ElementsAre("Deathmatch 2"));
    Queue::Guest& last = queue.Add(For(Unknown), From(7, "Cem"));
    EXPECT_EQ(last.received.back(), "Deathmatch 3");
    queue.AddHost(7000, 9);
    EXPECT_TRUE(queue.Until([&] {
        queue.Pass(0);
        return last.received.back() == "match at 7000";
    }));
}

TEST(MatchMaking, TellsPlayersWhoIsWaitingAndWhatOthersPlay) {
    using enum net::GameRoomMode;
    Queue queue;
    Queue::Guest& first = queue.Add(For(Domination), From(7, "Ada<b>"));
    EXPECT_EQ(first.others, "") << "nobody else is waiting";
    EXPECT_EQ(queue.Add(For(Unknown), From(7, "Ben")).others, "here: Adab");
    queue.Pass(1);
    EXPECT_TRUE(queue.Until([&] { return first.others == "here: Ben"; }));
    Queue::Guest& alone = queue.Add(For(Gunfight), From(7, "Cem"));
    EXPECT_EQ(alone.others, "Domination: Adab Ben");
    alone.session->SendReliableMessage(For(Unknown));
    EXPECT_TRUE(queue.Until([&] { return alone.received.back() == "Domination 3"; }));

    queue.AddHost(7000, 9);
    EXPECT_TRUE(queue.Until([&] {
        queue.Pass(0);
        return alone.received.back() == "match at 7000";
    }));
    Queue::Guest& late = queue.Add(For(Gunfight), From(7, "Dan"));
    EXPECT_EQ(late.others, "Domination: Adab Ben Cem") << "players in a running match are listed, too";
    EXPECT_EQ(queue.Add(For(Deathmatch), From(queue.lastRoom, "Ben")).others, "Domination: Adab Cem")
        << "without those who have left it";
}

TEST(MatchMaking, PlaysTheRequestedVariant) {
    Queue queue;
    const auto wish = [](game::EGameSubMode variant) {
        net::FindMatchDtoC2S named = For(net::GameRoomMode::Gunfight);
        named.SubMode = static_cast<int32_t>(variant);
        return named;
    };
    std::vector<game::EGameSubMode> played;
    core::Lifetime lifetime;
    queue.AddHost(7000, 9).MatchRequested.Subscribe(
        lifetime, [&](int32_t, const net::CreateMatchRequestDtoS2S& wanted) {
            played.push_back(static_cast<game::EGameSubMode>(wanted.SubMode));
        });
    const auto begin = [&](size_t matches) {
        queue.Pass(10.5f);
        return queue.Until([&] { return played.size() == matches; });
    };
    queue.Add(For(net::GameRoomMode::Gunfight));
    EXPECT_THAT(queue.Add(wish(game::EGameSubMode::GunfightHill)).received, ElementsAre("Gunfight 2"));
    EXPECT_THAT(queue.Add(wish(game::EGameSubMode::GunfightKillZone)).received, ElementsAre("Gunfight 1"));
    ASSERT_TRUE(begin(2));
    EXPECT_THAT(played, ElementsAre(game::EGameSubMode::GunfightHill, game::EGameSubMode::GunfightKillZone));
}

TEST(MatchMaking, RotatesMaps) {
    using enum game::EScene;
    MatchCatalogue catalogue = OnlineMatches(
        {.GameModeInfo = {{.GameMode = game::EGameMode::Deathmatch, .Scenes = {DeathmatchDay, Deathmatch02}},
                          {.GameMode = game::EGameMode::Domination, .Scenes = {Domination01}}}});
    const auto next = [&](net::GameRoomMode mode) {
        const net::MatchDataDto match = Choose(catalogue, For(mode)).front();
        PutLast(catalogue, match);
        return game::EScene(match.Scene);
    };
    using Mode = net::GameRoomMode;
    std::vector<game::EScene> maps;
    for (const Mode mode : {Mode::Unknown, Mode::Deathmatch, Mode::Domination, Mode::Domination, Mode::Unknown}) {
        maps.push_back(next(mode));
    }
    EXPECT_THAT(maps, ElementsAre(DeathmatchDay, Deathmatch02, Domination01, Domination01, DeathmatchDay));
}

TEST(MatchMaking, PlayersCantDisruptEachOthersQueue) {
    using enum net::GameRoomMode;
    Queue queue;
    Queue::Guest& first = queue.Add(For(Unknown));
    net::FindMatchDtoC2S wish = For(Unknown);
    for (const auto part : {&net::FindMatchDtoC2S::SubMode, &net::FindMatchDtoC2S::Scene}) {
        wish = For(Unknown);
        wish.*part = 12345;
        EXPECT_THAT(queue.Add(wish).received, ElementsAre("This server doesn't offer such matches"));
    }
    wish = For(Unknown);
    wish.Scene = static_cast<int32_t>(game::EScene::Domination01);
    Queue::Guest& second = queue.Add(wish);
    EXPECT_THAT(second.received, ElementsAre("Domination 2"));
    // This player starts a new group, because the second player has chosen a map on which Deathmatch isn't played.
    EXPECT_THAT(queue.Add(For(Deathmatch)).received, ElementsAre("Deathmatch 1"));

    for (int i = 0; i < 5; ++i) { // repeating a request changes nothing
        second.session->SendReliableMessage(wish);
    }
    EXPECT_TRUE(queue.Until([&] { return second.received.size() == 6; }));
    EXPECT_EQ(second.received.back(), "Domination 2");
    EXPECT_THAT(first.received, ElementsAre("Deathmatch 1"));

    second.session->SendReliableMessage(net::LeaveQueueDtoA2A()); // leaving withdraws the repeated requests too
    EXPECT_TRUE(queue.Until([&] { return second.received.back() == "left"; }));
    queue.Pass(1);
    EXPECT_TRUE(queue.Until([&] { return first.received.size() == 2; }));
    EXPECT_EQ(first.received.back(), "Deathmatch 1");
}

TEST(Hosts, ReceiveMatchesAccordingToTheirFreeRooms) {
    Queue queue;
    queue.AddHost(7001, 1);
    GameHost& large = queue.AddHost(7003, 3);
    std::vector<int32_t> rooms;
    core::Lifetime lifetime;
    large.MatchRequested.Subscribe(lifetime, [&](int32_t room, const auto&) { rooms.push_back(room); });

    const auto isSent = [&](const Queue::Guest& guest) {
        return queue.Until([&] {
            queue.Pass(0);
            return guest.received.back().starts_with("match at");
        });
    };
    std::map<std::string, int> matches;
    for (int i = 0; i < 4; ++i) {
        Queue::Guest& guest = queue.AddImpatient();
        ASSERT_TRUE(isSent(guest));
        ++matches[guest.received.back()];
        if (i == 0) {
            EXPECT_EQ(guest.received.back(), "match at 7003"); // the host with the most free rooms
        }
        guest.session->GetConnection().Close("Thank you");
    }
    EXPECT_THAT(matches, ElementsAre(std::pair("match at 7001", 1), std::pair("match at 7003", 3)));

    // All hosts are full until a match ends.
    Queue::Guest& last = queue.AddImpatient();
    EXPECT_FALSE(last.received.back().starts_with("match at"));
    large.End(rooms.front());
    EXPECT_TRUE(queue.Until([&] {
        queue.Pass(0);
        return last.received.back() == "match at 7003";
    }));
}

TEST(Hosts, AcceptLateJoiners) {
    Queue queue;
    queue.AddHost(7000, 1);
    Queue::Guest& first = queue.AddImpatient();
    ASSERT_TRUE(queue.Until([&] { return first.received.back() == "match at 7000"; }));
    Queue::Guest& other = queue.Add(For(net::GameRoomMode::Domination));
    queue.Pass(1);
    Queue::Guest& late = queue.Add(For(net::GameRoomMode::Deathmatch));
    queue.Pass(1);
    EXPECT_TRUE(queue.Until([&] { return late.received.back() == "match at 7000"; }));
    EXPECT_EQ(other.received.front(), "Domination 1");
    EXPECT_NE(other.received.back(), "match at 7000");
    Queue::Guest& company = queue.Add(For(net::GameRoomMode::Unknown));
    queue.Pass(1);
    EXPECT_TRUE(queue.Until([&] { return company.received.size() == 2; }));
    EXPECT_EQ(company.received.back(), "Domination 2") << "players who wait together stay together";
}

TEST(MatchMaking, TriesTheNextMatchIfOneRefusesALateJoiner) {
    Queue queue;
    queue.AddHost(7000, 1, true, false);
    const Queue::Guest& first = queue.AddImpatient();
    ASSERT_TRUE(queue.Until([&] { return first.received.back() == "match at 7000"; }));
    queue.AddHost(7001, 1);
    const Queue::Guest& second = queue.AddImpatient();
    ASSERT_TRUE(queue.Until([&] { return second.received.back() == "match at 7001"; }));
    const Queue::Guest& late = queue.Add(For(net::GameRoomMode::Deathmatch));
    queue.Pass(1);
    queue.Pass(1);
    EXPECT_TRUE(queue.Until([&] { return late.received.back() == "match at 7001"; }));
}

TEST(MatchMaking, SendsLatePlayersToTheirFriends) {
    using enum net::GameRoomMode;
    Queue queue;
    queue.AddHost(7000, 1);
    Queue::Guest& stranger = queue.AddImpatient();
    ASSERT_TRUE(queue.Until([&] { return stranger.received.back() == "match at 7000"; }));
    queue.AddHost(7001, 1);
    Queue::Guest& first = queue.Add(For(Domination), From(7, "Ada"));
    queue.Pass(10.5f);
    ASSERT_TRUE(queue.Until([&] { return first.received.back() == "match at 7001"; }));
    Queue::Guest& late = queue.Add(For(Unknown), From(7, "Ben"));
    queue.Pass(1);
    EXPECT_TRUE(queue.Until([&] { return late.received.back() == "match at 7001"; }));

    // A player whose friends may still arrive is sent to a match of strangers only in the last two seconds of waiting.
    // The newcomer's second message shows that the queue has been updated.
    Queue::Guest& patient = queue.Add(For(Deathmatch), From(9, "Eva"));
    queue.Pass(1);
    Queue::Guest& newcomer = queue.Add(For(Gunfight));
    queue.Pass(1);
    EXPECT_TRUE(queue.Until([&] { return newcomer.received.size() == 2; }));
    EXPECT_EQ(patient.received.back(), "Deathmatch 1");
    queue.Pass(7);
    EXPECT_TRUE(queue.Until([&] { return patient.received.back() == "match at 7000"; }));
}

TEST(MatchMaking, TriesTheMatchesOfAllFriendsIfOneRefuses) {
    Queue queue;
    for (const auto& [port, name] : {std::pair(7000, "Ada"), {7001, "Ben"}}) {
        queue.AddHost(port, 1, true, port != 7000);
        const Queue::Guest& player = queue.Add(For(net::GameRoomMode::Unknown), From(7, name));
        queue.Pass(10.5f);
        ASSERT_TRUE(
            queue.Until([&, port = port] { return player.received.back() == core::Format("match at {0}", port); }));
    }
    const Queue::Guest& late = queue.Add(For(net::GameRoomMode::Unknown), From(7, "Cem"));
    queue.Pass(1);
    queue.Pass(1);
    EXPECT_TRUE(queue.Until([&] { return late.received.back() == "match at 7001"; }));
}

TEST(Hosts, RunOnlyOneMatchPerPlayerDespiteRepeatedRequests) {
    Queue queue;
    queue.AddHost(7000, 2);
    Queue::Guest& greedy = queue.AddImpatient();
    const auto isSent = [&](const Queue::Guest& guest, size_t times) {
        return queue.Until([&] {
            queue.Pass(0);
            return std::ranges::count(guest.received, "match at 7000") == static_cast<std::ptrdiff_t>(times);
        });
    };
    ASSERT_TRUE(isSent(greedy, 1));
    for (size_t i = 2; i < 5; ++i) {
        greedy.session->SendReliableMessage(For(i % 2 == 0 ? net::GameRoomMode::Gunfight : net::GameRoomMode::Unknown));
        EXPECT_TRUE(isSent(greedy, i));
        queue.Pass(10.5f);
    }
    Queue::Guest& other = queue.Add(For(net::GameRoomMode::Domination));
    queue.Pass(10.5f);
    EXPECT_TRUE(isSent(other, 1)) << "the first player's repeated requests must not occupy both rooms";

    greedy.session->GetConnection().Close("Thank you"); // frees the player's slot in the match
    for (int i = 0; i < 3; ++i) {
        Queue::Guest& late = queue.Add(For(net::GameRoomMode::Deathmatch));
        queue.Pass(1);
        EXPECT_TRUE(isSent(late, 1)) << i;
    }
}

TEST(Hosts, EndTheirMatchesButNotTheQueueWhenTheyDisconnect) {
    Queue queue;
    GameHost& host = queue.AddHost(7000, 9);
    const Queue::Guest& early = queue.AddImpatient();
    ASSERT_TRUE(queue.Until([&] { return early.received.back() == "match at 7000"; }));
    host.End(queue.lastRoom);
    EXPECT_TRUE(queue.Until([&] { return early.received.back() == "The match no longer exists"; }))
        << "as if the match process had crashed";

    Queue::Guest& player = queue.AddImpatient();
    ASSERT_TRUE(queue.Until([&] { return player.received.back() == "match at 7000"; }));
    Queue::Guest& next = queue.Add(For(net::GameRoomMode::Domination));
    queue.RemoveHost(7000);
    queue.Pass(10.5f); // requests a match from the disconnected host
    EXPECT_TRUE(queue.Until([&] { return player.received.back() == "The match no longer exists"; }));
    queue.AddHost(7001, 1);
    EXPECT_TRUE(queue.Until([&] {
        queue.Pass(0);
        return next.received.back() == "match at 7001";
    }));
}

TEST(MatchMaking, KnowsThatMatchesOfASilentHostMayStillBeRunning) {
    using enum net::GameRoomState;
    for (const float seconds : {1, 3, 301}) {
        SCOPED_TRACE(seconds);
        Queue queue;
        const GameHost& host = queue.AddHost(7000, 1);
        const Queue::Guest& player = queue.AddImpatient();
        ASSERT_TRUE(queue.Until([&] { return player.received.back() == "match at 7000"; }));
        core::Lifetime lifetime;
        const int32_t room = queue.lastRoom;
        std::optional<net::GameRoomState> answer;
        player.session->AddMessageHandler<net::PlayerReconnectMessageS2C>(
            lifetime, [&](const net::PlayerReconnectMessageS2C& message) { answer = message.GameState; });
        const auto ask = [&] {
            answer.reset();
            player.session->SendReliableMessage(net::PlayerReconnectMessageC2S{.RoomId = room});
            EXPECT_TRUE(queue.Until([&] { return answer.has_value(); }));
            return *answer;
        };
        EXPECT_EQ(ask(), InGame);
        queue.hostsLink.Unplug();
        ASSERT_TRUE(queue.Until([&] { return player.received.back() == "The match no longer exists"; }));
        EXPECT_EQ(ask(), Silent);
        EXPECT_TRUE(queue.Until([&] { return !host.IsConnected(); }));
        queue.Wait(seconds);
        queue.hostsLink.PlugIn();
        EXPECT_TRUE(queue.Until([&] { return host.IsConnected(); }));
        EXPECT_TRUE(queue.Until([&] { return ask() == (seconds < 300 ? InGame : Ended); }));

        const Queue::Guest& ada = queue.Add(For(net::GameRoomMode::Deathmatch), From(room, "Ada"));
        queue.AddHost(7001, 1);
        const auto isSent = [&] {
            queue.Pass(0.1f);
            return ada.received.back().starts_with("match at");
        };
        EXPECT_TRUE(queue.Until(isSent));
        EXPECT_EQ(ada.received.back(), seconds < 2 ? "match at 7000" : "match at 7001")
            << "players who could leave the silent match have been paid for it";
        queue.RemoveHost(7000);
        EXPECT_TRUE(queue.Until([&] { return ask() == Ended; }));
    }
}

TEST(MatchMaking, KeepsTheLatestRequestsWhenAHostDisconnects) {
    using enum net::GameRoomMode;
    Queue queue;
    Queue::Guest& patient = queue.Add(For(Deathmatch));
    Queue::Guest& other = queue.Add(For(Deathmatch));
    bool isAsked = false;
    core::Lifetime lifetime;
    queue.AddHost(7000, 1, false).MatchRequested.Subscribe(lifetime, [&] { isAsked = true; });
    queue.Pass(10.5f);
    ASSERT_TRUE(queue.Until([&] {
        queue.Pass(0);
        return isAsked;
    }));
    queue.Pass(1);
    EXPECT_TRUE(queue.Until([&] { return patient.secondsLeft == 1; }))
        << "a match has been requested, so it can start at any moment";
    other.session->SendReliableMessage(net::LeaveQueueDtoA2A());
    EXPECT_TRUE(queue.Until([&] { return other.received.back() == "left"; }));
    other.session->SendReliableMessage(For(Gunfight));
    // The player is still assigned to the match that is about to start.
    EXPECT_TRUE(queue.Until([&] { return other.received.back() == "Deathmatch 2"; }));
    queue.RemoveHost(7000);
    EXPECT_TRUE(queue.Until([&] { return other.received.back() == "Gunfight 1"; }));
    queue.AddHost(7001, 2);
    EXPECT_TRUE(queue.Until([&] {
        queue.Pass(0.1f);
        return patient.received.back() == "match at 7001" && other.received.back() == "match at 7001";
    }));
}

TEST(Hosts, LogAConnectionErrorOnceAndKeepTrying) {
    LogCapture log;
    core::Scheduler scheduler;
    net::Transport transport(scheduler);
    GameHost host(transport, {.queueAddress = "127.0.0.1", .queuePort = 70000});
    const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(100);
    RunUntil([&] { scheduler.Advance(0.1f); }, [&] { return std::chrono::steady_clock::now() > end; });
    EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("retrying: The port must be from 1 to 65535")));
}

namespace {

const std::string Key = "a key with at least 32 characters";

HostsSettings ForOtherMachines(int32_t port = 0) {
    return {.port = port, .key = Key};
}

/// A file for the key, which is deleted at the end.
struct KeyFile {
    ~KeyFile() { std::filesystem::remove(path); }
    void Write(const std::string& text) const { std::ofstream(path) << text; }

    std::filesystem::path path = testing::TempDir() + "hosts-" + std::to_string(getpid()) + ".key";
};

} // namespace

TEST(Hosts, OnOtherMachinesRegisterOnceTheyHaveTheKey) {
    LogCapture log;
    core::Scheduler scheduler;
    net::Transport transport(scheduler);
    Hosts queue(transport, ForOtherMachines());
    const KeyFile file;
    GameHost host(transport, {.queuePort = queue.Port(), .port = 7000, .keyFile = file.path});
    const auto until = [&](auto condition) { return RunUntil([&] { scheduler.Advance(0.01f); }, condition); };
    for (const char* key : {"", "another key of 32 characters or more"}) { // the file is missing at first
        for (int i = 0; i < 2; ++i) {
            ASSERT_TRUE(until([&] { return host.IsConnected(); }));
            ASSERT_TRUE(until([&] { return !host.IsConnected(); }));
        }
        EXPECT_FALSE(queue.RequestMatch({}, 1));
        file.Write(key);
    }
    EXPECT_THAT(log.Take(), testing::UnorderedElementsAre(HasSubstr("Refused the host at 127.0.0.1"),
                                                          HasSubstr("Cannot register with the queue")))
        << "each side reports the problem once";
    file.Write(Key + "\r\n");
    EXPECT_TRUE(until([&] { return queue.RequestMatch({}, 1).has_value(); }));
}

TEST(Hosts, CantRegisterWithoutANewProof) {
    core::Scheduler scheduler;
    net::Transport transport(scheduler);
    Hosts queue(transport, ForOtherMachines());
    std::string proof;
    for (const bool isReplayed : {false, true}) {
        core::Lifetime lifetime;
        net::Client client(transport, ServersApplication);
        std::shared_ptr<net::Session> session;
        bool isAccepted = false;
        bool isRefused = false;
        const auto claimRooms = [&] {
            session->SendReliableMessageOrdered(net::RegisterGameServerDtoS2S{"127.0.0.1", 7000});
            session->SendReliableMessageOrdered(net::GameServerServerInfoDtoS2C{.Status = 1'000'000});
        };
        client.Connected.Subscribe(lifetime, [&](const std::shared_ptr<net::Session>& connected) {
            session = connected;
            session->AddMessageHandler<net::ErrorDtoS2C>(lifetime, [&] { isRefused = true; });
            session->AddMessageHandler<net::ChallengeDtoS2S>(lifetime, [&](const net::ChallengeDtoS2S& message) {
                claimRooms();
                proof = isReplayed ? proof : SignChallenge(Key, *message.Challenge);
                session->SendReliableMessageOrdered(net::SignatureDtoS2S{proof});
            });
            session->AddMessageHandler<net::AcceptedDtoS2S>(lifetime, [&] {
                isAccepted = true;
                EXPECT_FALSE(queue.RequestMatch({}, 1)) << "claims before the proof don't count";
                claimRooms();
            });
        });
        client.Connect("127.0.0.1", queue.Port());
        const auto until = [&](auto condition) { return RunUntil([&] { scheduler.Advance(0.001f); }, condition); };
        EXPECT_TRUE(until([&] { return isAccepted || isRefused; }));
        EXPECT_EQ(isRefused, isReplayed);
        if (isReplayed) {
            EXPECT_FALSE(queue.RequestMatch({}, 1));
        } else {
            EXPECT_TRUE(until([&] { return queue.RequestMatch({}, 1).has_value(); }));
            session->SendReliableMessageOrdered(net::SignatureDtoS2S{proof});
            EXPECT_TRUE(until([&] { return isRefused && !queue.RequestMatch({}, 1); }))
                << "a proof is valid only once, even on the same connection";
        }
    }
}

TEST(HostKey, IsCreatedOnceAndHardToGuess) {
    const KeyFile file;
    const std::string key = ReadOrCreateHostKey(file.path);
    EXPECT_EQ(std::filesystem::status(file.path).permissions(), std::filesystem::perms(0600));
    EXPECT_EQ(ReadOrCreateHostKey(file.path), key);
    for (const char* weak : {"", "\n", "fracas"}) {
        file.Write(weak);
        EXPECT_THROW(ReadOrCreateHostKey(file.path), core::Error) << weak;
    }
    EXPECT_EQ(ReadHostKey(testing::TempDir()), "") << "a folder";
    EXPECT_FALSE(IsSignature(SignChallenge("", "text"), "", "text")) << "without a key, nobody can prove anything";
}

TEST(Hosts, ReconnectToARestartedQueue) {
    core::Scheduler scheduler;
    net::Transport transport(scheduler);
    auto queue = std::make_unique<Hosts>(transport, ForOtherMachines());
    const int32_t port = queue->Port();
    const KeyFile file;
    file.Write(Key);
    GameHost host(transport, {.queuePort = port, .port = 7000, .keyFile = file.path});
    const auto until = [&](auto condition) { return RunUntil([&] { scheduler.Advance(0.001f); }, condition); };
    const auto hasRoom = [&] { return queue->RequestMatch({}, 1).has_value(); };
    EXPECT_TRUE(until(hasRoom));
    queue.reset();
    EXPECT_TRUE(until([&] { return !host.IsConnected(); }));
    EXPECT_TRUE(until([&] {
        try {
            queue = std::make_unique<Hosts>(transport, ForOtherMachines(port));
        } catch (const core::Error&) { // the old queue is still closing its connections
        }
        return queue != nullptr;
    }));
    EXPECT_TRUE(until(hasRoom));
}

} // namespace server
