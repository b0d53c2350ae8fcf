#include "core/text/Format.h"
#include "server/LightPlayer.h"

#include <cstdio>
#include <thread>

// Players without a game who play whole matches, and write down what they were told:
//     test-crowd QUEUE_PORT COUNT MODE [SECONDS]

int main(int count, char** texts) {
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    const int32_t port = std::atoi(texts[1]);
    const int people = std::atoi(texts[2]);
    const auto mode = static_cast<net::GameRoomMode>(std::atoi(texts[3]));
    const double seconds = count > 4 ? std::atof(texts[4]) : 1000;

    core::Scheduler scheduler;
    net::Transport transport(scheduler, 8);
    std::vector<std::unique_ptr<LightPlayer>> players;
    const auto come = [&] {
        constexpr int mostInQueue = 40; // which takes only so many of one address
        const auto waiting = std::ranges::count_if(players, [](const auto& player) { return player->IsQueuing(); });
        if (std::ssize(players) < people && waiting < mostInQueue) {
            players.push_back(std::make_unique<LightPlayer>(transport, "Light" + std::to_string(players.size())));
            players.back()->Queue(port, mode);
        }
    };
    using Clock = std::chrono::steady_clock;
    const auto begin = Clock::now();
    double longest = 0; // seconds by which a frame was late
    const auto isDone = [](const auto& player) { return player->result || !player->end.empty(); };
    for (auto next = begin; std::chrono::duration<double>(next - begin).count() < seconds;) {
        come();
        scheduler.Advance(1 / 60.0f);
        for (const auto& player : players) {
            player->Frame();
        }
        if (std::ssize(players) == people && std::ranges::all_of(players, isDone)) {
            break;
        }
        longest = std::max(longest, std::chrono::duration<double>(Clock::now() - next).count());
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
    const LightPlayer& first = *players.front();
    std::printf("%s\n", first.standing.c_str());
    for (const auto& [kind, times] : first.told) {
        const double rate = static_cast<double>(times) * 60 / static_cast<double>(std::max<size_t>(first.states, 1));
        std::printf("message %d: %.1f a second\n", static_cast<int>(kind), rate);
    }
}
