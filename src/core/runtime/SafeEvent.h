#pragma once

#include "core/logging/TryOrLog.h"
#include "core/runtime/Event.h"

namespace core {

/// An event that none of those who hear it can spoil: an error in one is logged, the others hear of it all the same,
/// and whoever raised it goes on.
template <class... Args>
class SafeEvent {
public:
    /// Calls back until the lifetime ends.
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
