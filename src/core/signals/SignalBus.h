#pragma once

#include "core/collections/Dictionary.h"
#include "core/container/Implements.h"
#include "core/mediation/Lifecycle.h"
#include "core/runtime/Subscriptions.h"
#include "core/text/TypeName.h"

// A signal bus for one area of the game. Signals are plain structs. There is one interface for firing them, and another
// for subscribing to them:
//     class IExplosionBus : public core::Implements<core::ISignalBus> {};
//     class IExplosionBusSubscriber : public core::Implements<core::ISignalBusSubscriber> {};
//     struct ExplosionSignal {
//         using Subscriber = IExplosionBusSubscriber; // the bus that SignalHandler subscribes to
//         ...
//     };
//     using ExplosionBusBase = core::BaseSignalBus<IExplosionBus, IExplosionBusSubscriber>;
//     class ExplosionSignalBus final : public core::Extends<ExplosionBusBase> {
//     public:
//         ExplosionSignalBus() { DeclareSignal<ExplosionSignal>(); }
//     };

namespace core {

namespace detail {

[[noreturn]] void ThrowUndeclaredSignal(const std::string& signal);
[[noreturn]] void ThrowSubscribedTwice(const std::string& signal);
[[noreturn]] void ThrowNotSubscribed(const std::string& signal);

/// Returns the subscriptions of a signal. Throws if `found` is null, which means that the signal wasn't declared.
template <class TSignal>
Subscriptions& Declared(Subscriptions* found) {
    if (!found) {
        ThrowUndeclaredSignal(TypeName<TSignal>());
    }
    return *found;
}

} // namespace detail

/// The interface for firing signals. Calls subscribers immediately, in order of subscription, including any added
/// during the call. An exception stops the pass and reaches the caller.
class ISignalBus {
public:
    virtual ~ISignalBus() = default;

    /// Fires a signal: `Fire(signal)`, `Fire<GameLoadedSignal>()`, or `Fire<Base>(derived)` if only the base class is
    /// declared.
    template <class TSignal>
    void Fire(const TSignal& signal = TSignal()) {
        detail::Declared<TSignal>(FindSignal(KeyOf<TSignal>())).template CallAll<const TSignal&>(signal);
    }

protected:
    /// Returns null if the signal isn't declared.
    virtual Subscriptions* FindSignal(TypeKey signal) = 0;
};

/// The interface for subscribing to signals. Callbacks take the signal or no arguments.
class ISignalBusSubscriber {
public:
    virtual ~ISignalBusSubscriber() = default;

    /// Calls the callback whenever the signal is fired, until the lifetime ends.
    template <class TSignal, class F>
    void Subscribe(Lifetime& lifetime, F callback) {
        detail::Declared<TSignal>(FindSignal(KeyOf<TSignal>()))
            .template Add<const TSignal&>(lifetime, std::move(callback));
    }

    /// Calls a method whenever the signal is fired, until the method is unsubscribed:
    /// `bus.Subscribe<ExplosionSignal>(core::Method<&Lamp::OnExplosion>(this))`. Throws if it is already subscribed.
    template <class TSignal, auto M>
    void Subscribe(MethodCallback<M> callback) {
        Subscriptions& subscriptions = detail::Declared<TSignal>(FindSignal(KeyOf<TSignal>()));
        if (subscriptions.Has<const TSignal&>(callback)) {
            detail::ThrowSubscribedTwice(TypeName<TSignal>());
        }
        subscriptions.Add<const TSignal&>(callback);
    }

    /// Throws if the callback isn't subscribed.
    template <class TSignal, auto M>
    void Unsubscribe(MethodCallback<M> callback) {
        Subscriptions* subscriptions = FindSignal(KeyOf<TSignal>());
        if (!subscriptions || !subscriptions->Remove<const TSignal&>(callback)) {
            detail::ThrowNotSubscribed(TypeName<TSignal>());
        }
    }

protected:
    virtual Subscriptions* FindSignal(TypeKey signal) = 0;
};

/// The base class of signal buses; implements both interfaces. Once disposed, it no longer knows any signal, so Fire
/// and Subscribe throw. Main thread only.
template <class TBus, class TSubscriber>
class BaseSignalBus : public Implements<TBus, TSubscriber, ILateDisposable> {
public:
    void LateDispose() override { _signals.Clear(); }

protected:
    /// Declares one or more signals. Call this in the constructor. Throws if a signal is already declared.
    template <class... TSignals>
    void DeclareSignal() {
        (_signals.Add(KeyOf<TSignals>(), std::make_unique<Subscriptions>()), ...);
    }

private:
    Subscriptions* FindSignal(TypeKey signal) override {
        const std::unique_ptr<Subscriptions>* found = _signals.Find(signal);
        return found ? found->get() : nullptr;
    }

    Dictionary<TypeKey, std::unique_ptr<Subscriptions>> _signals;
};

} // namespace core
