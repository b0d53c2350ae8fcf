#include "core/runtime/Scheduler.h"

#include <algorithm>
#include <utility>

namespace core {

class Scheduler::RunningRoutine final : public Task {
public:
    RunningRoutine(Scheduler& scheduler, Routine&& routine)
        : Task(scheduler), _scheduler(scheduler), _routine(std::move(routine)), _lastRun(scheduler._now) {
        _routine.Prepare(_progress);
    }

    void Run() override {
        _progress.passedSeconds = static_cast<float>(_scheduler._now - std::exchange(_lastRun, _scheduler._now));
        _progress.next.resume();
        if (_routine.IsDone()) {
            _routine.RethrowError();
        }
    }

    float NextWait() const override { return _routine.IsDone() ? -1 : std::max(0.0f, _progress.waitSeconds); }

private:
    const Scheduler& _scheduler;
    Routine::Progress _progress;
    Routine _routine;
    double _lastRun;
};

Scheduler::~Scheduler() {
    // Destroying a task may call this scheduler, so empty the members first.
    const auto waiting = std::exchange(_waiting, {});
    const auto posted = TakePosted();
}

void Scheduler::Advance(float deltaTime) {
    _now += deltaTime;
    for (auto& task : TakePosted()) {
        Enqueue(std::move(task), 0);
    }
    const uint64_t lastOrder = _lastOrder;
    while (!_waiting.empty()) {
        const auto [due, order] = _waiting.begin()->first;
        if (due > _now || order > lastOrder) {
            return;
        }
        Run(std::move(_waiting.extract(_waiting.begin()).mapped()));
    }
}

RoutineId Scheduler::Start(Lifetime& lifetime, Routine routine) {
    auto task = std::make_unique<RunningRoutine>(*this, std::move(routine));
    const RoutineId id{++_lastRoutine};
    task->_id = id;
    task->Join(lifetime);
    Run(std::move(task));
    return id;
}

void Scheduler::Stop(RoutineId routine) {
    const auto matches = [&](const Task* task) { return task->_id == routine; };
    if (routine == RoutineId()) {
        return;
    }
    if (const auto running = std::find_if(_running.begin(), _running.end(), matches); running != _running.end()) {
        return Drop(**running);
    }
    const auto waiting =
        std::find_if(_waiting.begin(), _waiting.end(), [&](const auto& entry) { return matches(entry.second.get()); });
    if (waiting != _waiting.end()) {
        Drop(*waiting->second);
    }
}

std::vector<std::unique_ptr<Scheduler::Task>> Scheduler::TakePosted() {
    const std::lock_guard lock(_postedMutex);
    return std::exchange(_posted, {});
}

void Scheduler::Enqueue(std::unique_ptr<Task> task, float seconds) {
    task->_due = _now + (seconds > 0 ? seconds : 0); // NaN counts as 0
    task->_order = ++_lastOrder;
    const Key key(task->_due, task->_order);
    _waiting.emplace(key, std::move(task));
}

void Scheduler::Run(std::unique_ptr<Task> task) {
    struct Running {
        Running(std::vector<Task*>& all, Task* task) : all(all) { all.push_back(task); }
        ~Running() { all.pop_back(); }
        std::vector<Task*>& all;
    };
    {
        const Running running(_running, task.get());
        task->Run();
    }
    const float wait = task->_isDropped ? -1 : task->NextWait();
    if (wait >= 0) {
        Enqueue(std::move(task), wait);
    }
}

/// Cancels a task. If it is running, Run deletes it afterwards.
void Scheduler::Drop(Task& task) {
    task._isDropped = true;
    const auto waiting = _waiting.find({task._due, task._order});
    if (waiting != _waiting.end() && waiting->second.get() == &task) {
        const auto dropped = _waiting.extract(waiting);
    }
}

} // namespace core
