/*
 * Spreads numbered matches over forked processes and collects their outcomes as raw bytes. Each
 * child writes its outcomes to its own pipe and exits; the parent starts all children first, then
 * empties the pipes one after another. Outcomes therefore arrive grouped by worker, not sorted by
 * match.
 */
#include "app/Workers.h"

#include "core/Errors.h"

#include <algorithm>
#include <cstdio>
#include <exception>
#include <sys/wait.h>
#include <unistd.h>

namespace app {

namespace {

using PlayMatch = std::function<void(int32_t match, void* outcome)>;

/// A process that plays its share of the matches.
struct Worker {
    pid_t process;
    int results;
};

Worker StartWorker(const std::function<void(int output)>& playShare) {
    int ends[2];
    if (pipe(ends) != 0) {
        throw core::Error("cannot start a process for the series");
    }
    const pid_t process = fork();
    if (process < 0) {
        throw core::Error("cannot start a process for the series");
    }
    if (process > 0) {
        // With the parent's copy of the write end closed, read reports the end of the data once
        // the child exits. Otherwise PlayInProcesses would wait forever.
        close(ends[1]);
        return {process, ends[0]};
    }
    int status = 0;
    try {
        playShare(ends[1]);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "fracas: %s\n", error.what());
        status = 1;
    }
    _exit(status); // doesn't flush output buffers inherited from the parent
}

} // namespace

std::vector<std::byte> PlayInProcesses(int32_t matches, int32_t processes, size_t size, const PlayMatch& play) {
    // With fewer matches than processes, no worker is started without a match.
    const int32_t count = std::min(processes, matches);
    std::vector<Worker> workers;
    for (int32_t first = 0; first < count; ++first) {
        workers.push_back(StartWorker([&](int output) {
            std::vector<std::byte> outcome(size);
            // Deals the matches out in turn: with 10 matches and 3 workers, the first plays 0, 3,
            // 6 and 9, the second 1, 4 and 7.
            for (int32_t match = first; match < matches; match += count) {
                play(match, outcome.data());
                if (write(output, outcome.data(), size) != static_cast<ssize_t>(size)) {
                    throw core::Error("cannot send a match result to the main process");
                }
            }
        }));
    }
    std::vector<std::byte> outcomes;
    for (const Worker& worker : workers) {
        std::vector<std::byte> outcome(size);
        while (read(worker.results, outcome.data(), size) == static_cast<ssize_t>(size)) {
            outcomes.insert(outcomes.end(), outcome.begin(), outcome.end());
        }
        close(worker.results);
        waitpid(worker.process, nullptr, 0);
    }
    // The exit statuses are ignored; a failed worker shows up here because outcomes are missing.
    if (outcomes.size() != static_cast<size_t>(matches) * size) {
        throw core::Error("a match of the series has failed");
    }
    return outcomes;
}

} // namespace app
