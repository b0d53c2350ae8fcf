#pragma once

#include <coroutine>
#include <exception>
#include <utility>

namespace core {

/// Waits: `co_await core::Seconds(0.5f)`. Always continues in a later frame, even after 0 seconds. Returns how many
/// seconds actually passed.
struct Seconds {
    explicit Seconds(float value) : value(value) {}
    float value;
};

/// Waits for the next frame and returns its length in seconds: `seconds += co_await core::NextFrame()`.
struct NextFrame {};

/// A coroutine that runs over many frames, driven by the Scheduler:
///     core::Routine Blink(Lamp& lamp) {
///         lamp.Switch();
///         co_await core::Seconds(0.5f);
///         lamp.Switch();
///     }
/// Routines can await other routines. Parameters passed by reference must outlive the routine, so start it with their
/// owner's lifetime. Never write a routine as a lambda with captures: they don't outlive the lambda.
class Routine {
public:
    /// Where and when the scheduler must resume a routine.
    struct Progress {
        std::coroutine_handle<> next;
        float waitSeconds = 0;
        float passedSeconds = 0; // since the routine last ran
    };

    struct promise_type {
        Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }

        /// Resumes the routine that awaits this one.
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

    /// Sets `progress.next` to this routine, so that the scheduler can start it.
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
