#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>

namespace storage {

/// A thread for what would hold up the main one, as files do: one task after the other. Its end waits for them all.
class Worker final {
public:
    Worker() {
        _thread = std::thread([this] { Run(); });
    }
    Worker(const Worker&) = delete;
    ~Worker() {
        {
            const std::lock_guard lock(_mutex);
            _isEnding = true;
        }
        _changed.notify_one();
        _thread.join();
    }

    /// What goes wrong in a task is the task's own affair.
    void Add(std::function<void()> work) {
        {
            const std::lock_guard lock(_mutex);
            _waiting.push_back(std::move(work));
        }
        _changed.notify_one();
    }

private:
    void Run() {
        std::unique_lock lock(_mutex);
        while (true) {
            _changed.wait(lock, [this] { return !_waiting.empty() || _isEnding; });
            if (_waiting.empty()) {
                return;
            }
            const std::function<void()> work = std::move(_waiting.front());
            _waiting.pop_front();
            lock.unlock();
            work();
            lock.lock();
        }
    }

    std::mutex _mutex; // guards what follows
    std::deque<std::function<void()>> _waiting;
    bool _isEnding = false;
    std::condition_variable _changed;
    std::thread _thread;
};

} // namespace storage
