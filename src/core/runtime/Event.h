#pragma once

#include "core/runtime/Subscriptions.h"

namespace core {

/// An event. Its owner raises it by calling it: `changed(player, 3)`. Calls subscribers in order; those added during
/// the call are left out, as are those removed before their turn. Callbacks take the event's arguments or none.
/// Subscribing works through a const reference too, so an event can be exposed without letting others raise it.
template <class... Args>
class Event {
public:
    /// Calls the callback whenever the event is raised, until the lifetime ends.
    template <class F>
    void Subscribe(Lifetime& lifetime, F callback) const {
        _subscriptions.Add<Args...>(lifetime, std::move(callback));
    }

    /// Calls a method whenever the event is raised, until the method is unsubscribed:
    /// `event.Subscribe(core::Method<&Lamp::Switch>(this))`
    template <auto M>
    void Subscribe(MethodCallback<M> callback) const {
        _subscriptions.Add<Args...>(callback);
    }

    /// Unsubscribes a method; does nothing if it isn't subscribed.
    template <auto M>
    void Unsubscribe(MethodCallback<M> callback) const {
        _subscriptions.Remove<Args...>(callback);
    }

    bool IsEmpty() const { return _subscriptions.IsEmpty(); }
    void Clear() { _subscriptions.Clear(); }

    void operator()(Args... arguments) { _subscriptions.CallCurrent<Args...>(arguments...); }

private:
    mutable Subscriptions _subscriptions;
};

} // namespace core
