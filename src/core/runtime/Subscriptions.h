#pragma once

#include "core/runtime/Callback.h"
#include "core/runtime/Lifetime.h"

#include <cstddef>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

namespace core {

/// The callbacks of an event or signal, in order of subscription. Callbacks may subscribe and unsubscribe others while
/// being called, and even destroy this list. Removed subscribers aren't called again, and no others are skipped.
/// Calling allocates no memory.
class Subscriptions {
public:
    Subscriptions() = default;
    Subscriptions(const Subscriptions&) = delete;
    Subscriptions& operator=(const Subscriptions&) = delete;
    ~Subscriptions();

    /// Adds a method. `Args` must be the same as in CallCurrent or CallAll.
    template <class... Args, auto M>
    void Add(MethodCallback<M> callback) {
        _entries.push_back({TargetOf<Args...>(callback), nullptr});
    }

    /// Adds a callback of any type until the lifetime ends.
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

    /// Removes the latest subscription of this callback; returns false if there is none.
    template <class... Args, auto M>
    bool Remove(MethodCallback<M> callback) {
        return RemoveAt(IndexOf(TargetOf<Args...>(callback)));
    }

    /// Whether there are no subscribers.
    bool IsEmpty() const;
    void Clear();

    /// Calls the current subscribers, but none that are added during the call.
    template <class... Args>
    void CallCurrent(Args... arguments) {
        Walk<false, Args...>(arguments...);
    }

    /// Calls the current subscribers, then any added during the call.
    template <class... Args>
    void CallAll(Args... arguments) {
        Walk<true, Args...>(arguments...);
    }

private:
    static constexpr size_t None = static_cast<size_t>(-1);
    using Function = void (*)();

    struct Target {
        void* object = nullptr;
        Function function = nullptr; // null after unsubscribing during a pass; the entry is removed when the pass ends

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

    /// A running pass over the list, on the caller's stack. Passes can be nested.
    class Pass {
    public:
        explicit Pass(Subscriptions& list) : _list(&list), _outer(list._pass) { list._pass = this; }
        Pass(const Pass&) = delete;
        Pass& operator=(const Pass&) = delete;
        ~Pass() {
            if (_list) {
                _list->_pass = _outer;
                if (!_outer && _list->_hasRemoved) {
                    _list->Compact();
                }
            }
        }
        bool IsListAlive() const { return _list != nullptr; }

    private:
        friend Subscriptions;

        Subscriptions* _list;
        Pass* _outer;
        // Callbacks of a list that was destroyed during the pass, kept because one of them may be running.
        std::vector<Entry> _orphans;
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

    template <bool IncludesNew, class... Args>
    void Walk(Args... arguments) {
        Pass pass(*this);
        const size_t present = _entries.size();
        for (size_t i = 0; pass.IsListAlive() && i < (IncludesNew ? _entries.size() : present); ++i) {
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
    bool _hasRemoved = false;
};

} // namespace core
