#pragma once

#include "core/runtime/Callback.h"
#include "core/runtime/Lifetime.h"

#include <cstddef>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

namespace core {

/// The callbacks of one event or signal, in the order of subscription. Whoever leaves during a walk is not called any
/// more and nobody is skipped for it; even the list itself may be destroyed by a callback. A walk allocates nothing.
class Subscriptions {
public:
    Subscriptions() = default;
    Subscriptions(const Subscriptions&) = delete;
    Subscriptions& operator=(const Subscriptions&) = delete;
    ~Subscriptions();

    /// Args are the arguments that every Call on this list passes.
    template <class... Args, auto M>
    void Add(MethodCallback<M> callback) {
        _entries.push_back({TargetOf<Args...>(callback), nullptr});
    }

    /// Keeps any callback until the lifetime ends.
    template <class... Args, class F>
    void Add(Lifetime& lifetime, F callback) {
        auto owned = std::make_unique<OwnedCallback<F>>(*this, std::move(callback));
        owned->Join(lifetime);
        const Target target{&owned->callback, Erase(&Invoke<F, Args...>)};
        _entries.push_back({target, std::move(owned)});
    }

    template <class... Args, auto M>
    bool Has(MethodCallback<M> callback) const {
        return IndexOf(TargetOf<Args...>(callback)) != None;
    }

    /// Removes the latest subscription of this callback; false when there is none.
    template <class... Args, auto M>
    bool Remove(MethodCallback<M> callback) {
        return RemoveAt(IndexOf(TargetOf<Args...>(callback)));
    }

    /// Whether a call would reach nobody.
    bool IsEmpty() const;
    void Clear();

    /// Calls the subscribers who are there now.
    template <class... Args>
    void CallPresent(Args... arguments) {
        Walk<false, Args...>(arguments...);
    }

    /// Calls the subscribers who are there now, and then those who subscribed meanwhile.
    template <class... Args>
    void CallAll(Args... arguments) {
        Walk<true, Args...>(arguments...);
    }

private:
    static constexpr size_t None = static_cast<size_t>(-1);
    using Function = void (*)();

    struct Target {
        void* object = nullptr;
        Function function = nullptr; // null once unsubscribed, until the walk is over

        bool operator==(const Target&) const = default;
    };

    class Owned : public Lifetime::Member {
    public:
        explicit Owned(Subscriptions& list) : _list(list) {}

    private:
        void OnLifetimeEnd() override { _list.RemoveOwned(*this); }

        Subscriptions& _list;
    };

    template <class F>
    class OwnedCallback final : public Owned {
    public:
        OwnedCallback(Subscriptions& list, F&& function) : Owned(list), callback(std::move(function)) {}

        F callback;
    };

    struct Entry {
        Target target;
        std::unique_ptr<Owned> owned;
    };

    /// One walk over the list, on the stack of the caller; walks nest.
    class Pass {
    public:
        explicit Pass(Subscriptions& list) : _list(&list), _outer(list._pass) { list._pass = this; }
        Pass(const Pass&) = delete;
        Pass& operator=(const Pass&) = delete;
        ~Pass() {
            if (_list) {
                _list->_pass = _outer;
                if (!_outer && _list->_hasLeavers) {
                    _list->Compact();
                }
            }
        }
        bool IsListAlive() const { return _list != nullptr; }

    private:
        friend Subscriptions;

        Subscriptions* _list;
        Pass* _outer;
        std::vector<Entry> _orphans; // of a list that was destroyed under the walk; one of them may be running
    };

    template <class F, class... Args>
    static void Invoke(void* callback, Args... arguments) {
        CallWith<F, Args...>(*static_cast<F*>(callback), static_cast<Args>(arguments)...);
    }

    template <auto M, class... Args>
    static void InvokeMethod(void* object, Args... arguments) {
        MethodCallback<M> callback{static_cast<typename MethodCallback<M>::Class*>(object)};
        CallWith<MethodCallback<M>, Args...>(callback, static_cast<Args>(arguments)...);
    }

    template <class... Args>
    static Function Erase(void (*function)(void*, Args...)) {
        return reinterpret_cast<Function>(function);
    }

    template <class... Args, auto M>
    static Target TargetOf(MethodCallback<M> callback) {
        using Class = std::remove_const_t<typename MethodCallback<M>::Class>;
        return {const_cast<Class*>(callback.object), Erase(&InvokeMethod<M, Args...>)};
    }

    template <bool WithNewcomers, class... Args>
    void Walk(Args... arguments) {
        Pass pass(*this);
        const size_t present = _entries.size();
        for (size_t i = 0; pass.IsListAlive() && i < (WithNewcomers ? _entries.size() : present); ++i) {
            const Target target = _entries[i].target;
            if (target.function) {
                reinterpret_cast<void (*)(void*, Args...)>(target.function)(target.object, arguments...);
            }
        }
    }

    size_t IndexOf(const Target& target) const;
    bool RemoveAt(size_t index);
    void RemoveOwned(const Owned& owned);
    void Compact();

    std::vector<Entry> _entries;
    Pass* _pass = nullptr;
    bool _hasLeavers = false;
};

} // namespace core
