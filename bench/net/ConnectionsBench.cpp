/*
 * Times single messages between two transports in one process, over the loopback address. The
 * benchmark advances their shared scheduler until both listeners have a connection, then sends one
 * packet at a time and waits for the server's data count to rise. The reported time ends at the
 * time stamp taken from the event, so the sleep between two polls does not add to it.
 */
#include "net/transport/Transport.h"

#include <benchmark/benchmark.h>

#include <thread>

namespace net {

namespace {

struct Listener final : IConnectionListener {
    void OnConnectionEvent(const ConnectionEvent& event) override {
        connection = event.connection;
        arrived = event.due;
        // The comparison adds 1 for data and 0 for other kinds of events, so connecting does not
        // raise the count.
        count += event.kind == ConnectionEvent::EKind::Data;
    }

    std::shared_ptr<Connection> connection;
    std::chrono::steady_clock::time_point arrived;
    int count = 0;
};

/// Measures the time between the call to Send and the arrival of the message on the other end's network thread. Both
/// ends are idle beforehand.
void SendToOtherEnd(benchmark::State& state) {
    core::Scheduler scheduler;
    Transport here(scheduler);
    Transport there(scheduler);
    Listener caller;
    Listener server;
    const auto end = Endpoint::Open(there, {.application = "Test", .port = 0}, server);
    const auto call = Endpoint::Open(here, {.application = "Test"}, caller);
    // The caller uses the port that the server's end reports, so that end must be opened first.
    call->Connect("127.0.0.1", end->Port());
    const auto runUntil = [&](auto condition) {
        while (!condition()) {
            scheduler.Advance(0.001f);
            std::this_thread::sleep_for(std::chrono::microseconds(100));
        }
    };
    runUntil([&] { return caller.connection && server.connection; });
    for (auto _ : state) {
        const int before = server.count;
        const auto sent = std::chrono::steady_clock::now();
        caller.connection->Send(Packet(100), EDelivery::UnreliableSequenced);
        runUntil([&] { return server.count > before; });
        state.SetIterationTime(std::chrono::duration<double>(server.arrived - sent).count());
    }
    call->StopReporting();
    end->StopReporting();
    call->Close("");
    end->Close("");
}
BENCHMARK(SendToOtherEnd)->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(1000);

} // namespace

} // namespace net
