/*
 * Connects one client to a server and prints what happens to it, either through the matchmaking
 * service or through a bare client. Play and Listen both set up a scheduler and a transport,
 * subscribe their handlers, connect, and then hand control to Run. Run advances the scheduler in
 * real time until a handler sets the shared flag isOver.
 */
#include "net/transport/MatchMakingNetworkService.h"

#include <cstdio>
#include <thread>

// Prints what a client receives while it looks for a match, or while it only listens:
//     test-player play PORT MODE [SERVER]
//     test-player listen PORT

namespace {

using namespace net;

void Write(const std::string& line) {
    std::printf("%s\n", line.c_str());
}

// Takes the flag by reference, so the loop notices when a handler of the caller sets it. There is
// no time limit: without such an event it runs on.
void Run(core::Scheduler& scheduler, const bool& isOver) {
    auto last = std::chrono::steady_clock::now();
    while (!isOver) {
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        const auto now = std::chrono::steady_clock::now();
        // std::exchange returns the previous time and stores the new one, so the scheduler
        // advances by the time that really passed, including any oversleeping beyond the 2 ms.
        scheduler.Advance(std::chrono::duration<float>(now - std::exchange(last, now)).count());
    }
}

// Joins the queue once connected, and ends at the first match or error. The handlers are
// subscribed before Connect, so that no early event is missed.
void Play(int32_t port, game::EGameMode mode, const std::string& server) {
    core::Scheduler scheduler;
    Transport transport(scheduler);
    core::Lifetime lifetime;
    MatchMakingNetworkService service(transport, {});
    bool isOver = false;
    service.Connected().Subscribe(lifetime, [&] {
        Write("connected");
        service.EnterQueue(mode, static_cast<game::EGameSubMode>(-1), static_cast<game::EScene>(-1), "me");
        // Registered inside the Connected handler, because the session is taken from the service
        // once there is a connection.
        service.CurrentSession()->AddMessageHandler<MatchMakingPlayerInfoDtoS2C>(lifetime, [](const auto& info) {
            Write(info.TimeToStart == info.HasNoPort ? "no port" : core::Format("place {0}", info.PlaceInQueue));
        });
    });
    service.MatchFound().Subscribe(lifetime, [&](const std::string& address, int32_t at, int32_t room, const auto&) {
        Write(core::Format("match at {0}:{1}, room {2}", address, at, room));
        isOver = true;
    });
    service.Error().Subscribe(lifetime, [&](MorvanthNetworkErrors code, const std::string& text) {
        Write(core::Format("{0}: {1}", code, text));
        isOver = true;
    });
    service.Connect(server, port);
    Run(scheduler, isOver);
    // 50 steps of 2 ms make about 100 ms. The handlers are still subscribed, so whatever arrives
    // now is printed as well.
    for (int frame = 0; frame < 50; ++frame) { // long enough for a second error to arrive
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        scheduler.Advance(0.002f);
    }
}

// Prints the number in each test message until the connection ends. The disconnection is what sets
// isOver, and its reason is the last line written.
void Listen(int32_t port) {
    core::Scheduler scheduler;
    Transport transport(scheduler);
    core::Lifetime lifetime;
    Client client(transport, "Test");
    bool isOver = false;
    client.Connected.Subscribe(lifetime, [&](const std::shared_ptr<Session>& session) {
        Write("connected");
        session->AddMessageHandler<TestMessageDtoA2A>(
            lifetime, [](const TestMessageDtoA2A& message) { Write(std::to_string(message.TestInt)); });
    });
    client.Disconnected.Subscribe(lifetime, [&](const auto&, const std::string& reason) {
        Write(reason);
        isOver = true;
    });
    client.Connect("127.0.0.1", port);
    Run(scheduler, isOver);
}

} // namespace

int main(int count, char** texts) {
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    const int32_t port = std::atoi(texts[2]);
    // The number of arguments chooses the mode: with a MODE after the port it plays, without one
    // it listens. The server is localhost unless a fifth entry names another.
    count > 3 ? Play(port, static_cast<game::EGameMode>(std::atoi(texts[3])), count > 4 ? texts[4] : "localhost")
              : Listen(port);
}
