/*
 * Fills a game server with simulated players and reports what became of them. Run drives one loop
 * at about 60 frames a second: it lets a new player in if the queue has room, advances the
 * scheduler that the shared transport is built on, then gives the players their frame. The loop
 * ends when the wanted number of players have come and all are done, or when the time is up.
 * Afterwards it prints one line per player, the worst delay of a frame and the message rates of
 * the first player.
 */
#include "core/text/CommandLine.h"
#include "core/text/Format.h"
#include "server/FakeClient.h"

#include <cstdio>
#include <thread>

namespace {

struct Arguments {
    int32_t port = 0;
    int people = 0;
    net::GameRoomMode mode = net::GameRoomMode::Unknown;
    // The help text in Options names this default too, so change both together.
    double seconds = 1000;
};

// clang-format off
constexpr core::Option<Arguments> Options[] = {
    {"QUEUE_PORT", "", "port of the server on this machine",
        [](Arguments& arguments, std::string_view text) { arguments.port = core::ReadPort(text); }},
    {"COUNT",      "", "number of players",
        [](Arguments& arguments, std::string_view text) { arguments.people = core::ReadCount(text); }},
    {"MODE",       "", "3: gunfight, 4: deathmatch, 5: domination",
        [](Arguments& arguments, std::string_view text) { arguments.mode = static_cast<net::GameRoomMode>(core::ReadCount(text)); }},
    {"[SECONDS]",  "", "seconds until they leave (default: 1000)",
        [](Arguments& arguments, std::string_view text) { arguments.seconds = core::ReadPositive(text); }},
};
// clang-format on

void Run(const Arguments& arguments) {
    // Line buffering makes each line appear as soon as it is complete, even if the output goes to
    // a file or a pipe.
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    core::Scheduler scheduler;
    net::Transport transport(scheduler, 8);
    std::vector<std::unique_ptr<FakeClient>> players;
    // Lets in at most one player per call, so 100 players need at least 100 frames. The size
    // before the insertion numbers the name: the first player is Light0.
    const auto come = [&] {
        constexpr int MaxQueued = 40; // below the queue's limit per address
        const auto waiting = std::ranges::count_if(players, [](const auto& player) { return player->IsQueuing(); });
        if (std::ssize(players) < arguments.people && waiting < MaxQueued) {
            players.push_back(std::make_unique<FakeClient>(transport, "Light" + std::to_string(players.size())));
            players.back()->Queue(arguments.port, arguments.mode);
        }
    };
    using Clock = std::chrono::steady_clock;
    const auto begin = Clock::now();
    double longest = 0; // greatest delay of a frame, in seconds
    // A player is done with either a match result or a text that says how it ended.
    const auto isDone = [](const auto& player) { return player->result || !player->end.empty(); };
    for (auto next = begin; std::chrono::duration<double>(next - begin).count() < arguments.seconds;) {
        come();
        scheduler.Advance(1 / 60.0f);
        for (const auto& player : players) {
            player->Frame();
        }
        // The size is checked too, because the early players can all be done while others have yet
        // to come.
        if (std::ssize(players) == arguments.people && std::ranges::all_of(players, isDone)) {
            break;
        }
        // Measured from the planned start of the frame to the end of its work, so it includes both
        // the work itself and any delay carried over from earlier frames.
        longest = std::max(longest, std::chrono::duration<double>(Clock::now() - next).count());
        // The plan moves on by a fixed step, whatever the frame took. After a slow frame
        // sleep_until returns at once, until the loop has caught up.
        next += std::chrono::microseconds(16667);
        std::this_thread::sleep_until(next);
    }
    for (const auto& player : players) {
        std::printf("player %d: %zu states, begun %d, %s, end '%s'\n", player->id.Value, player->states,
                    player->hasBegun,
                    player->result ? core::Format("winner {0}", player->result->WinnerTeam).c_str() : "no result",
                    player->end.c_str());
    }
    std::printf("frames were at most %.3f s late\n", longest);
    const FakeClient& first = *players.front();
    std::printf("%s\n", first.matchStatus.c_str());
    for (const auto& [kind, times] : first.received) {
        // Counts 60 states as one second: 300 messages during 600 states give 30 a second. The
        // lower bound of 1 avoids dividing by zero if no state came.
        const double rate = static_cast<double>(times) * 60 / static_cast<double>(std::max<size_t>(first.states, 1));
        std::printf("message %d: %.1f a second\n", static_cast<int>(kind), rate);
    }
}

} // namespace

int main(int count, char** texts) {
    return core::RunProgram("test-crowd",
                            "Simulates players who play whole matches, and logs what the server sends them.", Options,
                            {texts + 1, texts + count}, Run);
}
