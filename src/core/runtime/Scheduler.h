#pragma once

#include "core/runtime/Lifetime.h"
#include "core/runtime/Routine.h"

#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
#include <vector>

namespace core {

/// Names a started routine, to stop it.
struct RoutineId {
    uint64_t value = 0;
    bool operator==(const RoutineId&) const = default;
};

/// Everything that happens later on the main thread. Its time is the game's, as the host gives it: the same frame times
/// run the same work in the same frames, by due time and then in the order in which it was asked for. An error in a
/// callback or routine ends that one and reaches the host; the others follow with the next frame.
class Scheduler {
public:
    Scheduler() = default;
    Scheduler(const Scheduler&) = delete;
    Scheduler& operator=(const Scheduler&) = delete;
    ~Scheduler();

    /// The first thing in every frame. Runs what is due; what is asked for meanwhile waits for a later frame.
    void Advance(float deltaTime);

    template <class F>
    void NextFrame(Lifetime& lifetime, F callback) {
        After(lifetime, 0, std::move(callback));
    }

    /// Calls back once after so many game seconds, but never in this frame.
    template <class F>
    void After(Lifetime& lifetime, float seconds, F callback) {
        auto task = std::make_unique<DelayedCall<F>>(*this, std::move(callback));
        task->Join(lifetime);
        Enqueue(std::move(task), seconds);
    }

    /// The one door for other threads: calls back on the main thread in the next frame, in the order of posting. No
    /// lifetime protects it, so it holds what it needs, or asks a std::weak_ptr whether that is still there.
    template <class F>
    void Post(F callback) {
        auto task = std::make_unique<DelayedCall<F>>(*this, std::move(callback));
        const std::lock_guard lock(_postedMutex);
        _posted.push_back(std::move(task));
    }

    /// Runs the routine up to its first wait, and on from there in later frames.
    RoutineId Start(Lifetime& lifetime, Routine routine);

    /// Stops a routine, unless it has ended already. One that stops itself still runs up to its next wait.
    void Stop(RoutineId routine);

private:
    class Task : public Lifetime::Member {
    public:
        explicit Task(Scheduler& scheduler) : _scheduler(scheduler) {}

        virtual void Run() = 0;
        /// How long until it runs again; less than 0 when it is done.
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
    std::mutex _postedMutex; // guards the posted alone: all else is the main thread's
    std::vector<std::unique_ptr<Task>> _posted;
};

} // namespace core
