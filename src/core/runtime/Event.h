#pragma once

#include "core/runtime/Subscriptions.h"

namespace core {

/// An event that its owner raises by calling it: `changed(player, 3)`. Calls, in order, those who were subscribed when
/// it was raised and still are at their turn. Callbacks take the arguments or none. To listen changes nothing: whoever
/// has the event as a constant can do that, and no more.
template <class... Args>
class Event {
public:
    /// Calls back until the lifetime ends.
    template <class F>
    void Subscribe(Lifetime& lifetime, F callback) const {
        _subscriptions.Add<Args...>(lifetime, std::move(callback));
    }

    /// Calls a method, `core::Method<&Lamp::Switch>(this)`, until it is unsubscribed.
    template <auto M>
    void Subscribe(MethodCallback<M> callback) const {
        _subscriptions.Add<Args...>(callback);
    }

    /// Unsubscribes a method; nothing happens when it isn't subscribed.
    template <auto M>
    void Unsubscribe(MethodCallback<M> callback) const {
        _subscriptions.Remove<Args...>(callback);
    }

    bool IsEmpty() const { return _subscriptions.IsEmpty(); }
    void Clear() { _subscriptions.Clear(); }

    void operator()(Args... arguments) { _subscriptions.CallPresent<Args...>(arguments...); }

private:
    mutable Subscriptions _subscriptions;
};

} // namespace core
