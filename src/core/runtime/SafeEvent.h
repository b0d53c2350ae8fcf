#pragma once

#include "core/logging/TryOrLog.h"
#include "core/runtime/Event.h"

namespace core {

/// An event whose subscribers can't disturb each other: if one throws, the error is logged, and the others are still
/// called.
template <class... Args>
class SafeEvent {
public:
    /// Calls the callback whenever the event is raised, until the lifetime ends.
    template <class F>
    void Subscribe(Lifetime& lifetime, F callback) {
        _event.Subscribe(lifetime, [callback = std::move(callback)](Args... arguments) mutable {
            TryOrLog([&] { CallWith<F, Args...>(callback, arguments...); });
        });
    }

    void operator()(Args... arguments) { _event(arguments...); }

private:
    Event<Args...> _event;
};

} // namespace core
