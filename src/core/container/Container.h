#pragma once

#include "core/container/Construct.h"

#include <functional>
#include <initializer_list>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

namespace core {

namespace detail {

using Maker = void* (*)(Container&);
using CustomMaker = std::function<void*(Container&)>;
struct Binding;

Binding* NewBinding(const ClassInfo& type, Maker maker, TypeKey onlyUnder = nullptr);
Binding* NewInstance(const ClassInfo& type, void* object, bool isOwned);
Binding* NewMade(const ClassInfo& type, CustomMaker maker, bool isOwned);

/// Calls a method. Its construction with braces fills the parameters in their order.
template <class... Args>
struct Call {
    template <class T, class Class>
    Call(T& object, void (Class::*method)(Args...), Args... args) {
        (object.*method)(std::forward<Args>(args)...);
    }
};

/// The untyped half of Binder.
class ABinder {
public:
    ABinder(Container& container, Binding* binding);
    ABinder(const ABinder&) = delete;
    ~ABinder() noexcept(false);

protected:
    void BindOnly(std::initializer_list<TypeKey> keys);
    void BindSelf();
    void SetEager();
    void SetTransient();
    void SetConsumer(TypeKey consumer);
    void SetInherited();
    void AddHook(std::function<void(void*)> hook);

private:
    Container& _container;
    Binding* _binding;
    int _exceptions;
};

} // namespace detail

/// Says how a class is bound. Without a word more: one object, made when first asked for, found under all its
/// interfaces (a class without interfaces: under itself). The binding stands when its statement ends.
template <class T>
class Binder : private detail::ABinder {
public:
    using ABinder::ABinder;

    /// Lets the class be found under itself, too.
    Binder& AndSelf() { return BindSelf(), *this; }
    /// Lets the class be found under itself and not under its interfaces, so nothing updates or disposes it either.
    Binder& OnlySelf() { return BindOnly({KeyOf<T>()}), *this; }
    /// Lets the class be found under the named interfaces only.
    template <class... I>
    Binder& As() {
        static_assert((... && std::is_convertible_v<T*, I*>), "The class does not implement this interface.");
        return BindOnly({KeyOf<I>()...}), *this;
    }

    /// Has the object made when the container is built, even if nobody asks for it.
    Binder& Eager() { return SetEager(), *this; }
    /// A new object for each consumer, which takes it as std::unique_ptr. Such objects are in no list.
    Binder& Transient() { return SetTransient(), *this; }

    /// Lets only this class see the binding, or every class with this interface. Goes before what all can see.
    template <class Consumer>
    Binder& For() {
        return SetConsumer(KeyOf<Consumer>()), *this;
    }
    /// Binds the same object also in every sub-container made from now on, where it goes before later bindings here.
    Binder& InSubContainers() { return SetInherited(), *this; }

    /// Called with each object right after it was made.
    Binder& OnConstructed(std::function<void(T&)> hook) {
        AddHook([hook = std::move(hook)](void* object) { hook(*static_cast<T*>(object)); });
        return *this;
    }
};

/// Makes and owns services, and hands each the collaborators that its constructor lists. The order of bindings is
/// the order of every list. What a parent binds is seen in its sub-containers; the nearest container answers first,
/// and in it the latest binding.
class Container {
public:
    explicit Container(Container* parent = nullptr);
    Container(const Container&) = delete;
    /// Ends its sub-containers and itself, then destroys in reverse order of creation.
    ~Container();

    template <class T>
    Binder<T> Bind() {
        return Binder<T>(*this, detail::NewBinding(detail::ClassOf<T>, &detail::Construct<T>));
    }

    /// Binds an object that stays its owner's and outlives the container.
    template <class T>
    Binder<T> BindInstance(T& instance) {
        static_assert(!std::is_const_v<T>,
                      "A constant object can't be bound: consumers choose between T& and const T&.");
        return Binder<T>(*this, detail::NewInstance(detail::ClassOf<T>, &instance, false));
    }
    /// Binds an object that the container owns from now on.
    template <class T>
    Binder<T> BindInstance(std::unique_ptr<T> instance) {
        return Binder<T>(*this, detail::NewInstance(detail::ClassOf<T>, instance.release(), true));
    }

    /// Binds what a function of the container returns: a std::unique_ptr to a new object, or a reference to one that
    /// belongs to somebody else.
    template <class T, class F>
    Binder<T> BindFactory(F make) {
        constexpr bool IsOwned = !std::is_lvalue_reference_v<std::invoke_result_t<F, Container&>>;
        auto maker = [make = std::move(make)](Container& container) mutable -> void* {
            if constexpr (IsOwned) {
                std::unique_ptr<T> made = make(container);
                return made.release();
            } else {
                return static_cast<T*>(&make(container));
            }
        };
        return Binder<T>(*this, detail::NewMade(detail::ClassOf<T>, std::move(maker), IsOwned));
    }

    /// Puts a D, whose constructor takes an I& for the inner object, in the place of what is bound under I so far; a
    /// parent's binding is replaced as seen from this container. Can be stacked. An error when somebody here has the
    /// inner object already.
    template <class I, class D>
    Binder<D> Decorate() {
        static_assert(std::is_convertible_v<D*, I*>, "A decorator implements the interface that it decorates.");
        return Binder<D>(*this, NewDecorator(detail::ClassOf<D>, &detail::Construct<D>, detail::ClassOf<I>));
    }

    /// Takes away all that this container binds under I, and binds T there.
    template <class I, class T>
    Binder<T> Rebind() {
        static_assert(std::is_convertible_v<T*, I*>, "The class does not implement this interface.");
        Unbind(KeyOf<I>());
        return Binder<T>(*this, detail::NewBinding(detail::ClassOf<T>, &detail::Construct<T>, KeyOf<I>()));
    }

    /// Takes a class out of every list of this container; of an interface, all that is bound under it.
    /// What somebody has already can't be taken away.
    template <class T>
    void Unbind() {
        Unbind(KeyOf<T>());
    }

    template <class T>
    T& Get() {
        return *static_cast<T*>(detail::Require(*this, KeyOf<T>()));
    }
    /// Null when nothing is bound under T.
    template <class T>
    T* Find() {
        return static_cast<T*>(detail::FindOrNull(*this, KeyOf<T>()));
    }
    /// A list that was handed out is closed: what it would miss can't be bound any more.
    template <class T>
    const List<T>& All() {
        return *static_cast<const List<T>*>(detail::ListOf(*this, KeyOf<T>(), detail::SharedListKind<T>));
    }

    /// The classes bound under T, in the order of the list. Makes nothing and closes nothing.
    template <class T>
    std::vector<TypeKey> ClassesUnder() const {
        return ClassesUnder(KeyOf<T>());
    }

    /// A new object for the caller: as T is bound each time, or else of the class T itself.
    template <class T>
    std::unique_ptr<T> Create() {
        if constexpr (std::is_abstract_v<T>) {
            return detail::ProvideNew<T>(*this);
        } else {
            return std::unique_ptr<T>(static_cast<T*>(CreateAs(KeyOf<T>(), detail::ClassOf<T>, &detail::Construct<T>)));
        }
    }
    /// A new object of a class known only at run time, which is bound each time under itself.
    template <class I>
    std::unique_ptr<I> Create(TypeKey type) {
        static_assert(std::has_virtual_destructor_v<I>, "The object is deleted through this interface.");
        return std::unique_ptr<I>(static_cast<I*>(Create(type, KeyOf<I>())));
    }

    /// Hands an object that was made elsewhere its collaborators: the parameters of its one method Inject, or of
    /// another.
    template <class T>
    void Inject(T& object) {
        Inject(object, &T::Inject);
    }
    template <class T, class Class, class... Args>
    void Inject(T& object, void (Class::*method)(Args...)) {
        const detail::Argument argument{*this};
        detail::Call<Args...>{object, method, (void(sizeof(std::type_identity<Args>)), argument)...};
    }

    /// Makes, each in binding order with its collaborators first: what is bound at once, what is disposable, and the
    /// container's initializables, which are then called. Again: the same for what was bound since.
    void Build();

    // The teardown, in this order. Each step reaches each object once, however often it is repeated. The last made is
    // disposed first, so its collaborators are still there.
    void Dispose();
    void LateDispose();
    /// Objects that were made live on until the container is destroyed.
    void UnbindAll();
    /// All steps that were not taken. What goes wrong in them is logged.
    void End();

private:
    struct State;
    friend class detail::ABinder;
    friend void* detail::Require(Container&, TypeKey);
    friend void* detail::FindOrNull(Container&, TypeKey);
    friend void* detail::CreateNew(Container&, TypeKey);
    friend void* detail::ListOf(Container&, TypeKey, const detail::ListKind&);

    detail::Binding* NewDecorator(const detail::ClassInfo& type, detail::Maker maker, const detail::ClassInfo& inner);
    void Unbind(TypeKey key);
    void Destroy();
    std::vector<TypeKey> ClassesUnder(TypeKey key) const;
    void* Create(TypeKey type, TypeKey interface);
    void* CreateAs(TypeKey key, const detail::ClassInfo& type, detail::Maker maker);

    std::unique_ptr<State> _state;
};

} // namespace core
