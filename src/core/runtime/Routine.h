#pragma once

#include <coroutine>
#include <exception>
#include <utility>

namespace core {

/// Waits in game seconds: `co_await core::Seconds(0.5f)`. Goes on in a later frame, also after 0 seconds. Answers how
/// many seconds have passed indeed.
struct Seconds {
    explicit Seconds(float value) : value(value) {}
    float value;
};

/// Waits for the next frame, and answers how many seconds that took: `seconds += co_await core::NextFrame()`.
struct NextFrame {};

/// Work over many frames, run by the Scheduler:
///     core::Routine Blink(Lamp& lamp) {
///         lamp.Switch();
///         co_await core::Seconds(0.5f);
///         lamp.Switch();
///     }
/// A routine can await another one. What it takes by reference must outlive it, so start it with the lifetime of that,
/// and never write one as a lambda that captures.
class Routine {
public:
    /// What the scheduler knows of a started routine: where to go on, and when.
    struct Progress {
        std::coroutine_handle<> next;
        float waitSeconds = 0;
        float passedSeconds = 0; // since the routine ran last
    };

    struct promise_type {
        Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }

        /// Whoever awaits this routine goes on.
        auto final_suspend() noexcept {
            struct Return {
                bool await_ready() noexcept { return false; }
                std::coroutine_handle<> await_suspend(Handle ended) noexcept { return ended.promise().caller; }
                void await_resume() noexcept {}
            };
            return Return();
        }
        void return_void() {}
        void unhandled_exception() { error = std::current_exception(); }

        auto await_transform(Seconds wait) {
            struct Wait {
                bool await_ready() { return false; }
                void await_suspend(std::coroutine_handle<> routine) {
                    progress.next = routine;
                    progress.waitSeconds = seconds;
                }
                float await_resume() { return progress.passedSeconds; }

                Progress& progress;
                float seconds;
            };
            return Wait{*progress, wait.value};
        }
        auto await_transform(NextFrame) { return await_transform(Seconds(0)); }
        auto await_transform(Routine&& routine) {
            struct Call {
                bool await_ready() { return false; }
                std::coroutine_handle<> await_suspend(std::coroutine_handle<> caller) {
                    routine._handle.promise().caller = caller;
                    return routine._handle;
                }
                void await_resume() { routine.RethrowError(); }

                Routine routine;
            };
            routine._handle.promise().progress = progress;
            return Call{std::move(routine)};
        }

        Progress* progress = nullptr;
        std::coroutine_handle<> caller = std::noop_coroutine();
        std::exception_ptr error;
    };
    using Handle = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : _handle(std::exchange(other._handle, nullptr)) {}
    Routine& operator=(Routine&&) = delete;
    ~Routine() {
        if (_handle) {
            _handle.destroy();
        }
    }

    /// Makes the routine ready to run from `progress.next`.
    void Prepare(Progress& progress) {
        _handle.promise().progress = &progress;
        progress.next = _handle;
    }
    bool IsDone() const { return _handle.done(); }
    void RethrowError() const {
        if (_handle.promise().error) {
            std::rethrow_exception(_handle.promise().error);
        }
    }

private:
    explicit Routine(Handle handle) : _handle(handle) {}

    Handle _handle;
};

} // namespace core
