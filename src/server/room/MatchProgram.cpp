#include "server/room/MatchProgram.h"

#include "core/logging/TryOrLog.h"
#include "core/runtime/ShutdownSignals.h"
#include "server/ProcessPipe.h"
#include "server/room/MatchRoom.h"

#include <sstream>
#include <sys/prctl.h>
#include <thread>

namespace server {

using Clock = std::chrono::steady_clock;

std::string MatchOrder::ToText() const {
    return core::Format("{0} {1} {2} {3} {4} {5} {6}", room, port, people, mode, subMode, scene, isForTesters ? 1 : 0);
}

MatchOrder MatchOrder::Read(const std::string& text) {
    MatchOrder order;
    std::istringstream words(text);
    words >> order.room >> order.port >> order.people >> order.mode >> order.subMode >> order.scene >>
        order.isForTesters;
    if (!words || !match::GameModeHelper::CanBePlayed(static_cast<game::EGameMode>(order.mode))) {
        throw core::ArgumentError("Invalid match order: " + text);
    }
    return order;
}

static MatchOrder WaitForOrder(ProcessPipe& host) {
    while (host.IsOpen()) {
        if (const auto line = host.Read()) {
            return MatchOrder::Read(*line);
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    throw core::Error("This option only works when a host starts the match");
}

/// Handles commands from the host. Returns false once the host no longer needs the match.
static bool HandleCommands(ProcessPipe& host, MatchRoom& room) {
    while (const auto line = host.Read()) {
        if (*line == "end") {
            return false;
        }
        if (line->starts_with("add ")) {
            const std::string players = line->substr(4); // e.g. "7,8,9"
            const auto count = static_cast<size_t>(std::ranges::count(players, ',')) + 1;
            host.Write((room.TryToAdd(count) ? "welcome " : "full ") + players);
        }
    }
    return host.IsOpen();
}

void RunMatch() {
    prctl(PR_SET_NAME, "fracas-match"); // shown by ps and top
    ProcessPipe host(ProcessPipe::MatchDescriptor);
    const MatchOrder order = WaitForOrder(host);
    core::Scheduler scheduler;
    constexpr int RestMilliseconds = 8; // pause between two checks for data; half a step
    net::Transport transport(scheduler, RestMilliseconds);
    MatchRoom room(transport, {.id = order.room,
                               .match = {.GameMode = static_cast<game::EGameMode>(order.mode),
                                         .GameSubMode = static_cast<game::EGameSubMode>(order.subMode),
                                         .Scene = static_cast<game::EScene>(order.scene)},
                               .people = static_cast<size_t>(std::max(order.people, 1)),
                               .port = order.port,
                               .isForTesters = order.isForTesters});
    host.Write(core::Format("open {0}", room.Port()));

    constexpr float StepSeconds = match::StandaloneMatch::FrameSeconds;
    constexpr auto Step = std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(StepSeconds));
    // A match that falls further behind than this skips the excess instead of catching up.
    constexpr std::chrono::milliseconds MaxCatchUp(250);
    bool isOver = false;
    for (auto next = Clock::now(); !core::IsShutdownRequested() && !room.IsClosed() && HandleCommands(host, room);) {
        {
            const net::Transport::SendBatch bundle(transport);
            core::TryOrLog([&] { scheduler.Advance(StepSeconds); });
            core::TryOrLog([&] { room.Update(StepSeconds); });
        }
        if (!isOver && room.IsOver()) {
            isOver = true;
            host.Write("over");
        }
        next = std::max(next + Step, Clock::now() - MaxCatchUp);
        std::this_thread::sleep_until(next);
    }
    room.Close("The server is shutting down");
}

} // namespace server
