#pragma once

#include "core/runtime/Lifetime.h"
#include "core/runtime/Routine.h"

#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
#include <vector>

namespace core {

/// Identifies a started routine, so that it can be stopped.
struct RoutineId {
    uint64_t value = 0;
    bool operator==(const RoutineId&) const = default;
};

/// Runs delayed work on the main thread. Its time is the sum of all frame lengths, and continues while a match is
/// paused. Tasks run in order of due time, then in the order they were added, so the same frame times always give the
/// same result. An exception ends the task that threw it and reaches the host; the remaining tasks run in the next
/// frame.
class Scheduler {
public:
    Scheduler() = default;
    Scheduler(const Scheduler&) = delete;
    Scheduler& operator=(const Scheduler&) = delete;
    ~Scheduler();

    /// Runs all tasks that are due. Call this first in every frame. Tasks added while it runs wait for a later frame.
    void Advance(float deltaTime);

    template <class F>
    void NextFrame(Lifetime& lifetime, F callback) {
        After(lifetime, 0, std::move(callback));
    }

    /// Calls back once after `seconds`, but never in the current frame.
    template <class F>
    void After(Lifetime& lifetime, float seconds, F callback) {
        auto task = std::make_unique<DelayedCall<F>>(*this, std::move(callback));
        task->Join(lifetime);
        Enqueue(std::move(task), seconds);
    }

    /// Runs a callback on the main thread in the next frame, in the order of posting. This is the only method that
    /// other threads may call. No lifetime protects the callback, so it must own what it uses, or check a
    /// std::weak_ptr.
    template <class F>
    void Post(F callback) {
        auto task = std::make_unique<DelayedCall<F>>(*this, std::move(callback));
        const std::lock_guard lock(_postedMutex);
        _posted.push_back(std::move(task));
    }

    /// Runs the routine until its first wait, and continues it in later frames.
    RoutineId Start(Lifetime& lifetime, Routine routine);

    /// Stops a routine if it is still running. A routine that stops itself continues until its next wait.
    void Stop(RoutineId routine);

private:
    class Task : public Lifetime::Member {
    public:
        explicit Task(Scheduler& scheduler) : _scheduler(scheduler) {}

        virtual void Run() = 0;
        /// Returns the seconds until the next run, or a negative number if the task is done.
        virtual float NextWait() const { return -1; }

    private:
        friend Scheduler;

        void OnLifetimeEnd() override { _scheduler.Drop(*this); }

        Scheduler& _scheduler;
        RoutineId _id;
        double _due = 0;
        uint64_t _order = 0;
        bool _isDropped = false;
    };

    template <class F>
    class DelayedCall final : public Task {
    public:
        DelayedCall(Scheduler& scheduler, F&& callback) : Task(scheduler), _callback(std::move(callback)) {}
        void Run() override { _callback(); }

    private:
        F _callback;
    };

    class RunningRoutine;

    using Key = std::pair<double, uint64_t>;

    void Enqueue(std::unique_ptr<Task> task, float seconds);
    void Run(std::unique_ptr<Task> task);
    void Drop(Task& task);
    std::vector<std::unique_ptr<Task>> TakePosted();

    double _now = 0;
    uint64_t _lastOrder = 0;
    uint64_t _lastRoutine = 0;
    std::map<Key, std::unique_ptr<Task>> _waiting;
    std::vector<Task*> _running;
    std::mutex _postedMutex; // protects only _posted; everything else belongs to the main thread
    std::vector<std::unique_ptr<Task>> _posted;
};

} // namespace core
