#pragma once

#include "core/container/List.h"
#include "core/signals/SignalBus.h"

namespace core {

/// Forwards a signal to all bound listeners, in binding order. Each module lists its handlers like this:
///     using PlayerDeadSignalHandler = core::SignalHandler<PlayerDeadSignal, &IPlayerDeadListener::OnPlayerDead>;
/// It subscribes to the bus that the signal names as its Subscriber, unless another one is given as TSubscriber.
template <class TSignal, auto Method, class TSubscriber = typename TSignal::Subscriber>
class SignalHandler final : public Implements<IDisposable> {
public:
    using Listener = typename MethodCallback<Method>::Class;

    SignalHandler(TSubscriber& subscriber, const List<Listener>& listeners) : _listeners(listeners) {
        subscriber.template Subscribe<TSignal>(_subscription, core::Method<&SignalHandler::Process>(this));
    }

    void Dispose() override {
        _subscription.End();
        _listeners = {};
    }

private:
    void Process(const TSignal& signal) {
        for (size_t i = 0; i < _listeners.Count(); ++i) { // a listener may dispose this handler, which empties the list
            (_listeners[i].*Method)(signal);
        }
    }

    List<Listener> _listeners;
    Lifetime _subscription;
};

} // namespace core
