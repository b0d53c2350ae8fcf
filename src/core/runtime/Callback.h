#pragma once

#include <type_traits>
#include <utility>

namespace core {

namespace detail {

template <class M>
struct MethodClass;
template <class R, class C, class... Args>
struct MethodClass<R (C::*)(Args...)> {
    using Type = C;
};
template <class R, class C, class... Args>
struct MethodClass<R (C::*)(Args...) const> {
    using Type = const C;
};

} // namespace detail

/// A method bound to an object. Two callbacks with the same object and method are equal, so that methods can be
/// unsubscribed.
template <auto M>
struct MethodCallback {
    using Class = typename detail::MethodClass<decltype(M)>::Type;

    template <class... Args>
        requires std::is_invocable_v<decltype(M), Class*, Args...>
    void operator()(Args&&... arguments) const { (object->*M)(std::forward<Args>(arguments)...); }

    Class* object;
};

/// Creates a callback: `event.Subscribe(core::Method<&Lamp::Switch>(this))`
template <auto M>
MethodCallback<M> Method(typename MethodCallback<M>::Class* object) {
    return {object};
}

/// Calls the callback with the arguments, or without any if it takes none.
template <class F, class... Args>
void CallWith(F& callback, Args... arguments) {
    if constexpr (std::is_invocable_v<F&, Args...>) {
        callback(static_cast<Args>(arguments)...);
    } else {
        static_assert(std::is_invocable_v<F&>, "a callback takes the event's arguments or none");
        callback();
    }
}

} // namespace core
