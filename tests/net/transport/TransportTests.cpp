/*
 * Tests the network layer over real sockets on the local machine, from single connections up to
 * match making. Frames plays the main thread: tests start something, then run frames until a
 * condition holds, because queued events and messages are handled while the scheduler advances.
 * Life logs what a service raises and lets a scenario react from inside an event, and the table of
 * connection endings is built on it. Pair joins a client and a server through a LossyLink for most
 * of the session tests. Subscriptions are tied to a Lifetime next to the variables that their
 * handlers capture.
 */
#include "RunUntil.h"
#include "net/LossyLink.h"
#include "net/RawCaller.h"
#include "net/transport/MatchMakingNetworkService.h"

#include <gmock/gmock.h>

#include <array>
#include <filesystem>
#include <numeric>

namespace net {

namespace {

using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::HasSubstr;
using testing::StartsWith;

/// Runs frames, as the game's main thread does.
class Frames {
public:
    // Must precede the transport, which is built with a reference to it and has to be destroyed
    // first.
    core::Scheduler scheduler;
    Transport transport{scheduler};

    // Advances the scheduler by the real time since the previous call, so a test that sleeps for
    // 50 ms gets one long frame of about 0.05 s afterwards.
    void Run() {
        const auto now = std::chrono::steady_clock::now();
        scheduler.Advance(std::chrono::duration<float>(now - std::exchange(_last, now)).count());
    }
    template <class F>
    bool Until(F condition) {
        return RunUntil([this] { Run(); }, condition);
    }
    // Keeps running frames while it waits, unlike a sleep, so events that come in during this time
    // are still handled and logged.
    void RunFor(std::chrono::milliseconds time) {
        const auto end = std::chrono::steady_clock::now() + time;
        Until([&] { return std::chrono::steady_clock::now() > end; });
    }

private:
    std::chrono::steady_clock::time_point _last = std::chrono::steady_clock::now();
};

// Port 0 lets the system pick a free port, which tests read back with Port(), so servers that run
// at the same time don't collide.
const EndpointSettings AnyPort{.application = "Test", .port = 0, .maxConnections = 32};

class TestService final : public NetworkService<INetworkService> {
public:
    // The name has to equal the application in the server's settings, or the server turns the
    // client away, as the row "another application" shows.
    explicit TestService(Transport& transport) : NetworkService(transport, "Test") {}
};

/// Accepts all connections and never sends anything.
struct MuteServer final : IConnectionListener {
    void OnConnectionEvent(const ConnectionEvent&) override {}
};

/// A network service, and a log of the events that it raises.
struct Life {
    // Takes the frames by reference, so they must outlive this object. The handlers capture this,
    // which is why the test keeps each Life behind a pointer.
    explicit Life(Frames& frames) : frames(frames), service(std::make_unique<TestService>(frames.transport)) {
        service->Connected().Subscribe(lifetime, [this] { Note("connected", onConnected); });
        service->Disconnected().Subscribe(lifetime, [this] { Note("disconnected", onDisconnected); });
        service->Error().Subscribe(lifetime, [this](MorvanthNetworkErrors code, const std::string& text) {
            Note(core::Format("{0}: {1}", code, text), onError);
        });
    }
    // Destroys the service while the log and the callbacks still exist, so an event raised during
    // its destruction would find them intact.
    ~Life() { service.reset(); }

    // Logs before it answers, because the answer may destroy the service or start another
    // connection, whose events must come later in the log. An answer may replace another callback
    // but not itself, since it is called through a reference to the member.
    void Note(const std::string& event, const std::function<void()>& answer) {
        events.push_back(event);
        if (answer) {
            answer();
        }
    }

    /// Creates a server to connect to.
    Server& Serve(const EndpointSettings& settings = AnyPort, uint32_t version = ProtocolVersion) {
        // Connect reads the port that is stored below, so a scenario has to call Serve first;
        // otherwise it dials the default port, where nothing answers.
        server = std::make_unique<Server>(frames.transport, settings, version);
        server->Connected.Subscribe(lifetime, [this](const std::shared_ptr<Session>& session) { guest = session; });
        port = server->Port();
        return *server;
    }
    void Connect() { service->Connect("127.0.0.1", port); }

    Frames& frames;
    core::Lifetime lifetime;
    std::vector<std::string> events;
    std::function<void()> onConnected;
    std::function<void()> onDisconnected;
    std::function<void()> onError;
    std::unique_ptr<Server> server;
    std::shared_ptr<Session> guest; // the server's end of the client's connection
    std::unique_ptr<LossyLink> link;
    MuteServer mute;
    std::shared_ptr<Endpoint> muteEnd;
    int32_t port = 9; // nothing listens on this port
    std::unique_ptr<TestService> service;
};

} // namespace

TEST(Connections, RaiseEachEventOnceAndInOrderHoweverTheyEnd) {
    struct Row {
        const char* name;
        std::function<void(Life&)> live;
        // Parts of the expected texts, in order. The code in front may be left out, as in "No
        // welcome message", but the number of events must be exact.
        std::vector<std::string> events;
    };
    // The 9 is the default of Life::port, so this text fits scenarios that connect without calling
    // Serve.
    const std::string unable = "ConnectionError: Unable to connect to 127.0.0.1:9 msg No response";
    // The rows append the reason to this, for example "Good night" from a server that shuts down.
    const std::string lost = "ConnectionError: Disconnected by remote peer msg ";
    const Row rows[] = {
        {"no server", [](Life& life) { life.Connect(); }, {unable, "disconnected"}},
        {"no server when reconnecting",
         [](Life& life) {
             // With Reconnect first, the same failure raises a second error after "disconnected",
             // which a plain Connect doesn't.
             life.service->Reconnect();
             life.Connect();
         },
         {unable, "disconnected", lost + "No response"}},
        {"no server, then connecting to another one",
         [](Life& life) {
             // Connects again from inside the error event. The log must go straight on to
             // "connected", without a "disconnected" left over from the failed attempt.
             life.onError = [&] {
                 life.Serve();
                 life.Connect();
             };
             life.Connect();
         },
         {unable, "connected"}},
        {"no such port",
         [](Life& life) { life.service->Connect("127.0.0.1", 70000); },
         {"ConnectionError: The port must be from 1 to 65535 (parameter 'port')"}},
        {"a silent server",
         [](Life& life) {
             // A bare endpoint accepts the connection, but no Session exists on its side to send a
             // welcome, so the client has to give up by itself.
             life.muteEnd = Endpoint::Open(life.frames.transport, AnyPort, life.mute);
             life.port = 9;
             life.service->Connect("127.0.0.1", life.muteEnd->Port());
         },
         {"No welcome message", "disconnected"}},
        {"another application",
         [](Life& life) {
             // The error names the application that the server expects, not the one that the
             // client asked for.
             life.Serve({.application = "Other", .port = 0});
             life.Connect();
         },
         {"Wrong application: expected 'Other'", "disconnected"}},
        {"another version",
         [](Life& life) {
             // Unlike a wrong application, a wrong version raises just the error, with no
             // "disconnected" after it.
             life.Serve(AnyPort, 7);
             life.Connect();
         },
         {"InvalidProtocolError: Invalid protocol version"}},
        {"the server shuts down",
         [](Life& life) {
             life.Serve();
             // The reason given here must reach the client, which raises "disconnected" first and
             // the error with the reason second.
             life.onConnected = [&] { life.server->Disconnect("Good night"); };
             life.Connect();
         },
         {"connected", "disconnected", lost + "Good night"}},
        {"the server disconnects the player with an error",
         [](Life& life) {
             life.Serve();
             // Relies on the server raising its Connected event before the client does, because
             // guest is null until then. The close follows the message at once, and the message
             // must still be handled before the connection ends.
             life.onConnected = [&] {
                 life.guest->SendReliableMessage(ErrorDtoS2C{MorvanthNetworkErrors::RoomNotFound, "No such room"});
                 life.guest->GetConnection().Close("Good bye");
             };
             life.Connect();
         },
         {"connected", "RoomNotFound: No such room", "disconnected", lost + "Good bye"}},
        {"the cable is unplugged",
         [](Life& life) {
             // Puts the link between client and server and points the port at it. Unplugging it
             // sends no farewell, so the client can learn of the loss only through its timeout.
             life.link = std::make_unique<LossyLink>(life.Serve().Port(), LinkFaults());
             life.port = life.link->Port();
             life.onConnected = [&] { life.link->Unplug(); };
             life.Connect();
         },
         {"connected", "disconnected", lost + "Connection timed out"}},
        {"the player leaves",
         [](Life& life) {
             life.Serve();
             // Leaving by one's own choice raises no error, in contrast to the losses above.
             life.onConnected = [&] { life.service->Disconnect(); };
             life.Connect();
         },
         {"connected", "disconnected"}},
        {"the player leaves before there is an answer",
         [](Life& life) {
             // No frame runs between these calls, yet leaving raises "disconnected" although
             // "connected" never came.
             life.Connect();
             life.service->Disconnect();
         },
         {"disconnected"}},
        {"the player leaves during the pause before connecting",
         [](Life& life) {
             life.Serve();
             // The attempt is put off by 0.1 s, and the player leaves within that pause, so there
             // is nothing to report. With no events to wait for, the 200 ms of extra frames at the
             // end of the test do the checking: they outlast the pause and would reveal a late
             // attempt.
             life.service->Reconnect(0.1f);
             life.Connect();
             life.service->Disconnect();
         },
         {}},
        {"reconnecting after the loss",
         [](Life& life) {
             life.Serve();
             life.onConnected = [&] { life.guest->GetConnection().Close("Good bye"); };
             life.onError = [&] {
                 // Without this, the second connection would be closed as well, and the scenario
                 // would go round in a circle instead of ending with "connected".
                 life.onConnected = nullptr;
                 life.Connect();
             };
             life.Connect();
         },
         {"connected", "disconnected", lost + "Good bye", "connected"}},
        {"destroyed when connected",
         [](Life& life) {
             life.Serve();
             // The service is destroyed inside its own event, and must neither touch itself
             // afterwards nor raise "disconnected".
             life.onConnected = [&] { life.service.reset(); };
             life.Connect();
         },
         {"connected"}},
        {"destroyed when disconnected",
         [](Life& life) {
             life.Serve();
             life.onConnected = [&] { life.server->Disconnect("Good night"); };
             // The error with the reason would normally come next, but it must not be raised once
             // the service is gone.
             life.onDisconnected = [&] { life.service.reset(); };
             life.Connect();
         },
         {"connected", "disconnected"}},
        {"destroyed after an error",
         [](Life& life) {
             // The "disconnected" that follows this error in the first row must not appear here.
             life.onError = [&] { life.service.reset(); };
             life.Connect();
         },
         {unable}},
    };

    // All cases run at the same time, because some take seconds.
    Frames frames;
    // Pointers keep each Life at a fixed address while the vector grows, since its handlers and
    // the scenarios refer to it.
    std::vector<std::unique_ptr<Life>> lives;
    for (const Row& row : rows) {
        lives.push_back(std::make_unique<Life>(frames));
        row.live(*lives.back());
    }
    // Pairs each life with the row of the same index. Comparing with >= lets a surplus event end
    // the wait, so that it fails in the comparison below with a readable log.
    frames.Until([&] {
        return std::equal(lives.begin(), lives.end(), std::begin(rows),
                          [](const auto& life, const Row& row) { return life->events.size() >= row.events.size(); });
    });
    frames.RunFor(std::chrono::milliseconds(200)); // no further events may follow
    for (size_t i = 0; i < lives.size(); ++i) {
        std::vector<testing::Matcher<std::string>> expected;
        for (const std::string& event : rows[i].events) {
            expected.push_back(HasSubstr(event));
        }
        EXPECT_THAT(lives[i]->events, ElementsAreArray(expected)) << rows[i].name;
    }
}

namespace {

/// A client that is connected to a server.
struct Pair {
    Pair() : Pair(LinkFaults()) {}
    // Members are initialised in the order of their declaration: the server must have its port
    // before the link is made, and the client comes after both.
    explicit Pair(const LinkFaults& faults) : server(frames.transport, AnyPort), link(server.Port(), faults) {
        client.Connected.Subscribe(lifetime, [this](const auto& session) { there = session; });
        server.Connected.Subscribe(lifetime, [this](const auto& session) { here = session; });
        client.OnSocketError.Subscribe(
            lifetime, [this](Session&, MorvanthNetworkErrors, const std::string& text) { errors.push_back(text); });
        // Dials the link instead of the server, so all traffic of the pair is subject to the
        // faults.
        client.Connect("127.0.0.1", link.Port());
        // Waits for both ends, because tests use both sessions right after construction and the
        // two events needn't come in the same frame.
        EXPECT_TRUE(frames.Until([this] { return there && here; }));
    }

    Frames frames;
    core::Lifetime lifetime;
    Server server;
    LossyLink link;
    Client client{frames.transport, "Test"};
    std::shared_ptr<Session> there; // the client's session
    std::shared_ptr<Session> here;
    std::vector<std::string> errors;
};

// Handlers that differ in sign, so the numbers show which of them ran: a message with 5 gives 5
// from the one and -5 from the other.
struct Ear {
    void OnTest(const TestMessageDtoA2A& message) { numbers.push_back(message.TestInt); }
    void OnTestToo(const TestMessageDtoA2A& message) { numbers.push_back(-message.TestInt); }
    std::vector<int32_t> numbers;
};

} // namespace

TEST(Sessions, PassMessagesToHandlersOfTheirType) {
    Pair pair;
    Ear ear;
    Ear other;
    pair.there->AddMessageHandler<TestMessageDtoA2A>(core::Method<&Ear::OnTest>(&ear));
    // The same method of the same object again: it must not run twice, so ear ends up with 5 and
    // -5 instead of 5, 5 and -5. Another method or another object counts as a handler of its own.
    pair.there->AddMessageHandler<TestMessageDtoA2A>(core::Method<&Ear::OnTest>(&ear));
    pair.there->AddMessageHandler<TestMessageDtoA2A>(core::Method<&Ear::OnTestToo>(&ear));
    pair.there->AddMessageHandler<TestMessageDtoA2A>(core::Method<&Ear::OnTest>(&other));
    std::vector<std::string> all;
    pair.there->OnMessageReceived.Subscribe(pair.lifetime,
                                            [&](const BaseMessageDto& message) { all.push_back(message.Name()); });

    // This type has no handler, so it must show up in OnMessageReceived and nowhere else.
    pair.here->SendReliableMessageOrdered(PlayerMatchStartDtoS2C());
    pair.here->SendReliableMessageOrdered(TestMessageDtoA2A{.TestInt = 5});
    EXPECT_TRUE(pair.frames.Until([&] { return all.size() == 2; }));
    EXPECT_THAT(ear.numbers, ElementsAre(5, -5));
    EXPECT_THAT(other.numbers, ElementsAre(5));
    EXPECT_THAT(all, ElementsAre("PlayerMatchStartDtoS2C", "TestMessageDtoA2A"));
}

TEST(Sessions, ContinueAfterAHandlerFails) {
    Pair pair;
    int32_t last = 0;
    pair.there->AddMessageHandler<TestMessageDtoA2A>(pair.lifetime, [&](const TestMessageDtoA2A& message) {
        last = message.TestInt;
        if (last == 1) {
            // The exception must become an error event of the session, and the message with 2 must
            // still reach this handler.
            throw core::Error("It broke");
        }
    });
    pair.here->SendReliableMessage(TestMessageDtoA2A{.TestInt = 1});
    pair.here->SendReliableMessage(TestMessageDtoA2A{.TestInt = 2});
    EXPECT_TRUE(pair.frames.Until([&] { return last == 2; }));
    // Only the beginning is compared, because what follows "at:" depends on where the error was
    // thrown. The list has one entry, so the second message must not cause an error.
    EXPECT_THAT(pair.errors, ElementsAre(StartsWith("It broke at:\n")));
}

TEST(Sessions, HandleAtMostOneClientMessagePerMillisecond) {
    Pair pair;
    // Measures from the first sending to the last receipt. The handler refers to the local
    // counter, so its lifetime is local too and ends before the counter does.
    const auto secondsFor = [&](int count, Session& from, Session& to) {
        int received = 0;
        core::Lifetime lifetime;
        to.AddMessageHandler<TestMessageDtoA2A>(lifetime, [&] { ++received; });
        const auto begin = std::chrono::steady_clock::now();
        for (int i = 0; i < count; ++i) {
            from.SendReliableMessage(TestMessageDtoA2A());
        }
        EXPECT_TRUE(pair.frames.Until([&] { return received == count; }));
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
    };
    // Ten messages have nine gaps of at least 1 ms between them, which makes 0.009 s.
    EXPECT_GE(secondsFor(10, *pair.there, *pair.here), 0.009); // the tenth message waits for nine others
    // At one message per millisecond, 1000 messages would need about 0.999 s, so finishing in
    // under 0.9 s proves that the limit doesn't apply in this direction.
    EXPECT_LT(secondsFor(1000, *pair.here, *pair.there), 0.9); // a burst from a server isn't delayed
}

TEST(Sessions, DisconnectClientsAfterUnreadableMessages) {
    Pair pair;
    std::vector<std::string> errors;
    pair.there->AddMessageHandler<ErrorDtoS2C>(
        pair.lifetime, [&](const ErrorDtoS2C& message) { errors.push_back(message.Message.value_or("")); });
    std::string farewell;
    pair.client.Disconnected.Subscribe(pair.lifetime,
                                       [&](const auto&, const std::string& reason) { farewell = reason; });
    int shownOut = 0;
    pair.server.OnSocketError.Subscribe(pair.lifetime, [&] { ++shownOut; });
    // Each packet starts with the right version, so it isn't refused for that and fails on its
    // contents. Ten are sent, but one error and one report are expected, so the nine others must
    // have no effect after the first.
    for (int i = 0; i < 10; ++i) {
        Packet rubbish(30);
        std::fill(rubbish.Bytes().begin(), rubbish.Bytes().end(), 0);
        const uint32_t version = ProtocolVersion;
        std::copy_n(reinterpret_cast<const uint8_t*>(&version), 4, rubbish.Bytes().begin());
        // Sends through the connection directly, because the session offers no way to send bytes
        // that aren't a message.
        pair.there->GetConnection().Send(std::move(rubbish), EDelivery::ReliableOrdered);
    }
    EXPECT_TRUE(pair.frames.Until([&] { return !farewell.empty(); }));
    EXPECT_THAT(errors, ElementsAre("Invalid message"));
    EXPECT_EQ(shownOut, 1);

    // The next client can connect.
    Client next(pair.frames.transport, "Test");
    bool isConnected = false;
    next.Connected.Subscribe(pair.lifetime, [&] { isConnected = true; });
    next.Connect("127.0.0.1", pair.server.Port());
    EXPECT_TRUE(pair.frames.Until([&] { return isConnected; }));
}

TEST(Sessions, DisconnectClientsThatSendTooMuch) {
    Pair pair;
    std::string farewell;
    pair.client.Disconnected.Subscribe(pair.lifetime,
                                       [&](const auto&, const std::string& reason) { farewell = reason; });
    // No frame runs inside this loop, so the server handles nothing and the data piles up until it
    // ends the connection.
    for (int i = 0; i < 10000; ++i) { // short messages, whose overhead exceeds their size, during one long frame
        pair.there->SendReliableMessage(PlayerMatchLoadedDtoC2S());
        // Pauses every 1000 messages, so that the network thread has time to send them.
        std::this_thread::sleep_for(std::chrono::milliseconds(i % 1000 ? 0 : 50));
    }
    EXPECT_TRUE(pair.frames.Until([&] { return !farewell.empty(); }));
    EXPECT_EQ(farewell, "Too much unprocessed data");
}

TEST(Sessions, EndIfTheClientAcknowledgesNothing) {
    Frames frames;
    core::Lifetime lifetime;
    Server server(frames.transport, AnyPort);
    std::shared_ptr<Session> guest;
    std::string reason;
    server.Connected.Subscribe(lifetime, [&](const auto& session) { guest = session; });
    server.Disconnected.Subscribe(lifetime, [&](const auto&, const std::string& text) { reason = text; });
    RawCaller caller(server.Port());
    // After the greeting the caller is left alone, so nothing confirms what the server sends to
    // it. Stopping here on failure matters, since guest is dereferenced below.
    ASSERT_TRUE(caller.Greet("Test"));
    ASSERT_TRUE(frames.Until([&] { return guest != nullptr; }));
    // Reliable messages have to be kept until they are confirmed, so this backlog must end the
    // session instead of growing without limit.
    for (int i = 0; i < 10000; ++i) {
        guest->SendReliableMessage(TestMessageDtoA2A());
    }
    EXPECT_TRUE(frames.Until([&] { return !reason.empty(); }));
    EXPECT_EQ(reason, "Too much unacknowledged data");
}

TEST(Sessions, IgnoreForgedPingReplies) {
    Pair pair;
    constexpr uint8_t Answer = 4;
    constexpr auto Control = static_cast<EDelivery>(3);
    Packet forged(9);
    std::fill(forged.Bytes().begin(), forged.Bytes().end(), 0);
    forged.Bytes().front() = Answer;
    forged.Bytes().back() = 0x80; // claims that the ping was sent centuries ago
    pair.there->GetConnection().Send(std::move(forged), Control);
    // Ignoring a packet raises no event to wait for, so the test gives it a fixed time to arrive.
    pair.frames.RunFor(std::chrono::milliseconds(50));
    // Had the reply been believed, the enormous round trip would have pushed the average far above
    // one second, which a local connection doesn't come near.
    EXPECT_LT(pair.here->GetConnection().AverageRoundTripSeconds(), 1);
}

TEST(Sessions, EndSafelyIfTheClientIsDestroyedWhileHandlingAMessage) {
    Frames frames;
    core::Lifetime lifetime;
    Server server(frames.transport, AnyPort);
    server.Connected.Subscribe(lifetime, [](const std::shared_ptr<Session>& session) {
        session->SendReliableMessageOrdered(ErrorDtoS2C{MorvanthNetworkErrors::RoomNotFound, "No such room"});
    });
    auto service = std::make_unique<TestService>(frames.transport);
    int errors = 0;
    service->Error().Subscribe(lifetime, [&] { ++errors; });
    // The session exists only once the service is connected, so the inner subscription is made
    // here. Its handler destroys the service in the middle of handling the server's message.
    service->Connected().Subscribe(
        lifetime, [&] { service->CurrentSession()->OnMessageReceived.Subscribe(lifetime, [&] { service.reset(); }); });
    service->Connect("127.0.0.1", server.Port());
    EXPECT_TRUE(frames.Until([&] { return !service; }));
    // The message is an error that the service would normally raise, but the service is gone
    // before it gets that far.
    EXPECT_EQ(errors, 0);
}

TEST(Sessions, DontTimeOutDuringLongFrames) {
    struct LateServer final : IConnectionListener {
        // Keeps the connection, so that the test can send the welcome itself at a moment of its
        // choice.
        void OnConnectionEvent(const ConnectionEvent& event) override { guest = event.connection; }
        std::shared_ptr<Connection> guest;
    };
    core::Scheduler scheduler;
    Transport transport(scheduler);
    LateServer late;
    const auto end = Endpoint::Open(transport, AnyPort, late);
    core::Lifetime lifetime;
    Client client(transport, "Test");
    bool isConnected = false;
    client.Connected.Subscribe(lifetime, [&] { isConnected = true; });
    client.Connect("127.0.0.1", end->Port());
    // Advancing by 0 runs pending work without letting any scheduler time pass, so no timeout can
    // come closer.
    ASSERT_TRUE(RunUntil([&] { scheduler.Advance(0); }, [&] { return late.guest != nullptr; }));
    for (int frame = 0; frame < 50; ++frame) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        scheduler.Advance(0);
    }
    // Plays the server's part by hand through a temporary session. The connection itself is still
    // held by late.guest after this statement.
    Session(late.guest, ProtocolVersion).SendReliableMessage(WelcomeMessageS2C{ProtocolVersion});
    // The welcome arrives during this sleep, while no frame runs to handle it.
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    // One frame of 10 s makes the waiting welcome and the client's time limit compete; the message
    // that is already here must win.
    scheduler.Advance(10);
    EXPECT_TRUE(isConnected);
}

TEST(Sessions, KeepTheirDeliveryGuaranteesOverBadConnections) {
    Pair pair({.loss = 0.1,
               .doubles = 0.05,
               .flips = 0.02,
               .delaySeconds = 0.02,
               .jitterSeconds = 0.01,
               .longest = 1200}); // as in some VPNs
    constexpr int32_t Count = 300;
    constexpr int32_t Kinds = 3; // ways of sending; a message's number modulo this count says which one was used
    std::array<std::vector<int32_t>, Kinds> received;
    pair.there->AddMessageHandler<TestMessageDtoA2A>(pair.lifetime, [&](const TestMessageDtoA2A& message) {
        // Undoes the numbering of the loop below: 5 is 1 * 3 + 2, so the entry 1 goes to the list
        // of kind 2.
        received[static_cast<size_t>(message.TestInt % Kinds)].push_back(message.TestInt / Kinds);
    });
    // With at most 1200 bytes to a datagram, 3000 characters need at least three, so losing any
    // one of them affects the whole message.
    const std::string longText(3000, 'x'); // takes several datagrams
    for (int32_t i = 0; i < Count; ++i) {
        // The remainder is 0 for every tenth message, so 30 of the 300 in each kind are long and
        // the others carry no text.
        const Text text = i % 10 ? Text() : longText;
        pair.here->SendMessage(TestMessageDtoA2A{i * Kinds, text});
        pair.here->SendReliableMessage(TestMessageDtoA2A{i * Kinds + 1, text});
        pair.here->SendReliableMessageOrdered(TestMessageDtoA2A{i * Kinds + 2, text});
        // The jitter of 10 ms is longer than this step of 4 ms, so later datagrams can overtake
        // earlier ones.
        pair.frames.RunFor(std::chrono::milliseconds(4));
    }
    // Waits for the two reliable kinds alone, since the unreliable one may never be complete. A
    // surplus message ends the wait too and then fails the comparison.
    EXPECT_TRUE(pair.frames.Until([&] { return received[1].size() >= Count && received[2].size() >= Count; }));

    std::vector<int32_t> all(Count);
    std::iota(all.begin(), all.end(), 0);
    // Equality with 0 to 299 rules out losses, repeats and changes of order at once, so
    // SendReliableMessage is held to the same order as the ordered variant.
    EXPECT_EQ(received[1], all);
    EXPECT_EQ(received[2], all);
    // No unreliable message arrives after a newer one, and more than half of them arrive.
    EXPECT_TRUE(std::is_sorted(received[0].begin(), received[0].end(), std::less_equal()));
    // The std::less_equal in the check above makes it strict: two equal neighbours fail, so a
    // doubled message isn't accepted either.
    EXPECT_GT(received[0].size(), static_cast<size_t>(Count) / 2);
    // Whatever the link does to the data must be dealt with below the session and not surface as
    // an error.
    EXPECT_TRUE(pair.errors.empty());
    // The delay of the link must show in the measured time, which may need a few more frames to be
    // updated.
    EXPECT_TRUE(pair.frames.Until([&] { return pair.there->GetConnection().LastRoundTripSeconds() > 0.015f; }));
}

TEST(Connections, LeakNoSocketsOrThreads) {
    // Counts the entries of a Linux process folder. Listing the descriptors opens one itself, but
    // this is so in both counts and cancels out.
    const auto count = [](const char* folder) {
        return std::distance(std::filesystem::directory_iterator(folder), std::filesystem::directory_iterator());
    };
    Frames frames;
    Server server(frames.transport, AnyPort);
    // Counted after the server is open and before the service exists, so whatever the service adds
    // has to be gone again at the end.
    const auto sockets = count("/proc/self/fd");
    const auto threads = count("/proc/self/task");
    TestService service(frames.transport);
    int connected = 0;
    core::Lifetime lifetime;
    service.Connected().Subscribe(lifetime, [&] { ++connected; });
    for (int i = 1; i <= 1000; ++i) {
        service.Connect("127.0.0.1", server.Port());
        ASSERT_TRUE(frames.Until([&] { return connected == i; })) << i;
        // Odd rounds disconnect, while even rounds leave the connection open, so that the next
        // Connect has to replace it without leaking the old one.
        if (i % 2) {
            service.Disconnect();
        }
    }
    service.Dispose();
    // Sockets may close a little later than Dispose returns, so frames go on until their number is
    // back.
    EXPECT_TRUE(frames.Until([&] { return count("/proc/self/fd") <= sockets; }));
    EXPECT_EQ(count("/proc/self/task"), threads);
}

TEST(Connections, LeaveSlotsForNewClients) {
    using namespace std::chrono_literals;
    Frames frames;
    core::Lifetime lifetime;
    // The 41 clients share one address and stay below the total of 60, so it is the limits per
    // address that are put to the test.
    Server server(frames.transport, {.application = "Test",
                                     .port = 0,
                                     .maxConnections = 60,
                                     .maxConnectionsPerAddress = 30,
                                     .maxUnprotectedPerAddress = 5});
    server.Connected.Subscribe(lifetime, [](const auto& session) { session->GetConnection().Protect(); });
    std::vector<std::unique_ptr<Client>> neighbours;
    // Keeps every client alive in the list, so none gives up its place by being destroyed. The
    // returned reference stays valid as the list grows, because the list holds pointers.
    const auto call = [&]() -> Client& {
        neighbours.push_back(std::make_unique<Client>(frames.transport, "Test"));
        neighbours.back()->Connect("127.0.0.1", server.Port());
        return *neighbours.back();
    };
    while (neighbours.size() < 40) { // more than the limit per address
        call();
    }
    frames.RunFor(1s);
    bool isIn = false;
    // Subscribing after Connect is early enough here, because no frame runs in between.
    call().Connected.Subscribe(lifetime, [&] { isIn = true; });
    EXPECT_TRUE(frames.Until([&] { return isIn; }));
}

TEST(MatchMaking, DisconnectsAfterAnError) {
    Frames frames;
    core::Lifetime lifetime;
    const game::NetworkSettings settings;
    // Uses the application from the same settings as the service, so that the server accepts its
    // greeting.
    Server server(frames.transport, {.application = settings.MatchMakingApplication, .port = 0, .maxConnections = 9});
    std::shared_ptr<Session> guest;
    std::vector<FindMatchDtoC2S> wishes;
    server.Connected.Subscribe(lifetime, [&](const std::shared_ptr<Session>& session) {
        guest = session;
        session->AddMessageHandler<FindMatchDtoC2S>(lifetime,
                                                    [&](const FindMatchDtoC2S& wish) { wishes.push_back(wish); });
    });

    MatchMakingNetworkService service(frames.transport, settings);
    // Not connected yet, so this must send nothing: the first wish to arrive is the one from "me".
    service.EnterQueue({}, {}, {}, "too early");
    // Enters the queue on each connection, which is why a second wish is expected after connecting
    // again below.
    service.Connected().Subscribe(lifetime, [&] {
        // The values -1 name no known mode or scene and must reach the server unchanged, as the
        // comparison with -1, -1 checks.
        service.EnterQueue(game::EGameMode::Unknown, static_cast<game::EGameSubMode>(-1), static_cast<game::EScene>(-1),
                           "me");
    });
    std::vector<std::string> found;
    service.MatchFound().Subscribe(
        lifetime, [&](const std::string& address, int32_t port, int32_t room, const MatchDataDto& match) {
            found.push_back(core::Format("{0}:{1} {2} {3}", address, port, room, match.Scene));
        });
    // Starts as true, so the check below can pass only if the error handler has run and found the
    // service disconnected.
    bool wasConnectedAtError = true;
    int errors = 0;
    service.Error().Subscribe(lifetime, [&] {
        wasConnectedAtError = service.IsConnected();
        ++errors;
    });
    service.Connect("127.0.0.1", server.Port());
    ASSERT_TRUE(frames.Until([&] { return wishes.size() == 1; }));
    EXPECT_TRUE((wishes.front() == FindMatchDtoC2S{GameRoomMode::Unknown, "me", -1, -1}));

    guest->SendReliableMessageOrdered(MatchMakingPlayerInfoDtoS2C{.PlaceInQueue = 2});
    // The later message replaces the earlier one, so the place in the queue ends as 1.
    guest->SendReliableMessageOrdered(MatchMakingPlayerInfoDtoS2C{.PlaceInQueue = 1});
    guest->SendReliableMessageOrdered(MatchFoundDtoS2C{"host", 7, 3, MatchDataDto{.Scene = 5}, "me"});
    ASSERT_TRUE(frames.Until([&] { return !found.empty(); }));
    EXPECT_THAT(found, ElementsAre("host:7 3 5"));
    EXPECT_EQ(service.MakingPlayerInfo()->PlaceInQueue, 1);

    guest->SendReliableMessageOrdered(ErrorDtoS2C{MorvanthNetworkErrors::IllegalServerState, "Full"});
    // Sent right behind the error, so it may already be on its way when the service disconnects;
    // it must not be raised as a match.
    guest->SendReliableMessageOrdered(MatchFoundDtoS2C{"late", 7, 3, {}, {}});
    ASSERT_TRUE(frames.Until([&] { return errors == 1; }));
    // Gives the late match and any second error time to show up before they are ruled out.
    frames.RunFor(std::chrono::milliseconds(50));
    EXPECT_FALSE(wasConnectedAtError);
    EXPECT_EQ(found.size(), 1u);
    EXPECT_EQ(errors, 1);

    // The same service must be usable again after an error.
    service.Connect("127.0.0.1", server.Port());
    ASSERT_TRUE(frames.Until([&] { return wishes.size() == 2; }));
    EXPECT_FALSE(service.MakingPlayerInfo()) << "connecting again clears the place in the previous queue";
}

} // namespace net
