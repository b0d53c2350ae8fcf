#pragma once

#include <chrono>
#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>

namespace storage {

/// A thread for slow tasks such as file access. Runs them one after another. The destructor waits for all of them.
class Worker final {
public:
    Worker() {
        _thread = std::thread([queue = _queue] { queue->Run(); });
    }
    Worker(const Worker&) = delete;
    ~Worker() {
        if (_thread.joinable()) {
            _queue->End();
            _thread.join();
        }
    }

    /// Adds a task. It must handle its own exceptions.
    void Add(std::function<void()> work) {
        {
            const std::lock_guard lock(_queue->mutex);
            _queue->waiting.push_back(std::move(work));
        }
        _queue->changed.notify_all();
    }

    /// Ends the worker, but waits no longer than `maxWait`. A thread that hangs is left running, so tasks must own
    /// everything they use.
    void EndWithin(std::chrono::milliseconds maxWait) {
        _queue->End();
        std::unique_lock lock(_queue->mutex);
        const bool isDone = _queue->changed.wait_for(lock, maxWait, [this] { return _queue->isDone; });
        lock.unlock();
        isDone ? _thread.join() : _thread.detach();
    }

private:
    /// Shared with the thread, so that the queue outlives the worker if the thread hangs.
    struct Queue {
        std::mutex mutex; // protects the members below
        std::deque<std::function<void()>> waiting;
        bool isEnding = false;
        bool isDone = false;
        std::condition_variable changed;

        void End() {
            {
                const std::lock_guard lock(mutex);
                isEnding = true;
            }
            changed.notify_all();
        }
        void Run() {
            std::unique_lock lock(mutex);
            while (true) {
                changed.wait(lock, [this] { return !waiting.empty() || isEnding; });
                if (waiting.empty()) {
                    isDone = true;
                    return changed.notify_all();
                }
                const std::function<void()> work = std::move(waiting.front());
                waiting.pop_front();
                lock.unlock();
                work();
                lock.lock();
            }
        }
    };

    const std::shared_ptr<Queue> _queue = std::make_shared<Queue>();
    std::thread _thread;
};

} // namespace storage
