#pragma once

#include "core/signals/SignalHandler.h"
#include "core/text/TypeName.h"
#include "platform/scene/Guard.h"

namespace battle {

/// Notifies `listeners`, which display the match. If one throws, the error is logged and the others are still notified.
template <class T, class F>
void NotifyEach(const core::List<T>& listeners, const F& call) {
    for (size_t i = 0; i < listeners.Count(); ++i) {
        platform::RunGuarded([] { return core::TypeName<T>(); }, [&] { call(listeners[i]); });
    }
}

/// Like core::SignalHandler, but for listeners that only display the match: if one throws, the others are still
/// notified.
template <class TSignal, auto Method>
class ViewSignalHandler final : public core::Implements<core::IDisposable> {
public:
    using Listener = typename core::MethodCallback<Method>::Class;

    ViewSignalHandler(typename TSignal::Subscriber& subscriber, const core::List<Listener>& listeners) {
        subscriber.template Subscribe<TSignal>(_subscription, [&listeners](const TSignal& signal) {
            NotifyEach(listeners, [&](Listener& listener) { (listener.*Method)(signal); });
        });
    }
    void Dispose() override { _subscription.End(); }

private:
    core::Lifetime _subscription;
};

} // namespace battle
