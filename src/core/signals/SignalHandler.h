#pragma once

#include "core/container/List.h"
#include "core/signals/SignalBus.h"

namespace core {

/// Hands a signal on to every bound listener, in binding order. A domain lists its handlers, one line each:
///     using PlayerDeadSignalHandler = core::SignalHandler<PlayerDeadSignal, &IPlayerDeadListener::OnPlayerDead>;
/// The bus is the one that the signal names as its Subscriber, or the one given here.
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
        for (size_t i = 0; i < _listeners.Count(); ++i) { // a listener may end them all
            (_listeners[i].*Method)(signal);
        }
    }

    List<Listener> _listeners;
    Lifetime _subscription;
};

} // namespace core
