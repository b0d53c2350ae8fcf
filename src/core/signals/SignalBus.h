#pragma once

#include "core/collections/Dictionary.h"
#include "core/container/Implements.h"
#include "core/mediation/Lifecycle.h"
#include "core/runtime/Subscriptions.h"
#include "core/text/TypeName.h"

// A domain names its two sides and its bus; its signals are plain structs:
//     class IExplosionBus : public core::Implements<core::ISignalBus> {};
//     class IExplosionBusSubscriber : public core::Implements<core::ISignalBusSubscriber> {};
//     struct ExplosionSignal {
//         using Subscriber = IExplosionBusSubscriber; // where it is heard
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

/// What a bus has found for the signal, which must be declared.
template <class TSignal>
Subscriptions& Declared(Subscriptions* found) {
    if (!found) {
        ThrowUndeclaredSignal(TypeName<TSignal>());
    }
    return *found;
}

} // namespace detail

/// The firing side of a bus. Subscribers are called at once, in the order of subscription, also those who subscribe
/// during the pass. An error thrown by one ends the pass and reaches the caller.
class ISignalBus {
public:
    virtual ~ISignalBus() = default;

    /// `Fire(signal)`, `Fire<GameLoadedSignal>()`, or `Fire<Declared>(derived)` for a signal of a derived class.
    template <class TSignal>
    void Fire(const TSignal& signal = TSignal()) {
        detail::Declared<TSignal>(FindSignal(KeyOf<TSignal>())).template CallAll<const TSignal&>(signal);
    }

protected:
    /// Null when the signal is not declared.
    virtual Subscriptions* FindSignal(TypeKey signal) = 0;
};

/// The listening side of a bus. Callbacks take the signal or nothing.
class ISignalBusSubscriber {
public:
    virtual ~ISignalBusSubscriber() = default;

    /// Calls back until the lifetime ends.
    template <class TSignal, class F>
    void Subscribe(Lifetime& lifetime, F callback) {
        detail::Declared<TSignal>(FindSignal(KeyOf<TSignal>()))
            .template Add<const TSignal&>(lifetime, std::move(callback));
    }

    /// Calls a method, `core::Method<&Lamp::OnExplosion>(this)`, until it is unsubscribed. Twice the same is an error.
    template <class TSignal, auto M>
    void Subscribe(MethodCallback<M> callback) {
        Subscriptions& subscriptions = detail::Declared<TSignal>(FindSignal(KeyOf<TSignal>()));
        if (subscriptions.Has<const TSignal&>(callback)) {
            detail::ThrowSubscribedTwice(TypeName<TSignal>());
        }
        subscriptions.Add<const TSignal&>(callback);
    }

    /// A callback that isn't subscribed is an error.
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

/// A domain's bus, over the two sides of the domain. Once disposed it knows no signal any more. Main thread only.
template <class TBus, class TSubscriber>
class BaseSignalBus : public Implements<TBus, TSubscriber, ILateDisposable> {
public:
    void LateDispose() override { _signals.Clear(); }

protected:
    /// Call it in the constructor, for one signal or for several. Twice the same is an error.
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
