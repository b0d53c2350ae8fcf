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
Binding* NewFromFactory(const ClassInfo& type, CustomMaker maker, bool isOwned);

/// Calls a method. Construct it with braces, which evaluate the arguments in order.
template <class... Args>
struct Call {
    template <class T, class Class>
    Call(T& object, void (Class::*method)(Args...), Args... args) {
        (object.*method)(std::forward<Args>(args)...);
    }
};

/// The type-independent part of Binder.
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

/// Configures the binding of a class. By default, there is one shared object, created on first use and bound under all
/// interfaces of the class (or under the class itself if it has none). The binding takes effect at the end of the
/// statement.
template <class T>
class Binder : private detail::ABinder {
public:
    using ABinder::ABinder;

    /// Also binds the object under its class.
    Binder& AndSelf() { return BindSelf(), *this; }
    /// Binds the object under its class but not under its interfaces, so it is never updated or disposed automatically.
    Binder& OnlySelf() { return BindOnly({KeyOf<T>()}), *this; }
    /// Binds the object only under these interfaces.
    template <class... I>
    Binder& As() {
        static_assert((... && std::is_convertible_v<T*, I*>), "The class does not implement this interface.");
        return BindOnly({KeyOf<I>()...}), *this;
    }

    /// Creates the object when the container is built, even if nothing needs it.
    Binder& Eager() { return SetEager(), *this; }
    /// Creates a new object for each consumer, which takes it as std::unique_ptr. Lists don't contain such objects.
    Binder& Transient() { return SetTransient(), *this; }

    /// Restricts the binding to one consumer class, or to all consumers that implement an interface. It overrides
    /// unrestricted bindings.
    template <class Consumer>
    Binder& For() {
        return SetConsumer(KeyOf<Consumer>()), *this;
    }
    /// Also binds the same object in every sub-container created from now on. There, it takes precedence over all
    /// bindings of this container, even later ones.
    Binder& InSubContainers() { return SetInherited(), *this; }

    /// Calls the hook with each object right after its construction.
    Binder& OnConstructed(std::function<void(T&)> hook) {
        AddHook([hook = std::move(hook)](void* object) { hook(*static_cast<T*>(object)); });
        return *this;
    }
};

/// A dependency injection container: creates and owns objects, and passes them the dependencies listed in their
/// constructors. Lists contain objects in binding order. Sub-containers see the bindings of their parent; the nearest
/// container wins, and within it the latest binding.
class Container {
public:
    explicit Container(Container* parent = nullptr);
    Container(const Container&) = delete;
    /// Ends the sub-containers and destroys their objects, then does the same for this container. Newer objects are
    /// destroyed first.
    ~Container();

    template <class T>
    Binder<T> Bind() {
        return Binder<T>(*this, detail::NewBinding(detail::ClassOf<T>, &detail::Construct<T>));
    }

    /// Binds an object that the container doesn't own. The object must outlive the container.
    template <class T>
    Binder<T> BindInstance(T& instance) {
        static_assert(!std::is_const_v<T>,
                      "A constant object can't be bound: consumers choose between T& and const T&.");
        return Binder<T>(*this, detail::NewInstance(detail::ClassOf<T>, &instance, false));
    }
    /// Binds an object and takes ownership of it.
    template <class T>
    Binder<T> BindInstance(std::unique_ptr<T> instance) {
        return Binder<T>(*this, detail::NewInstance(detail::ClassOf<T>, instance.release(), true));
    }

    /// Binds the result of a function that takes the container. It returns either a std::unique_ptr to a new object, or
    /// a reference to an object owned elsewhere.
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
        return Binder<T>(*this, detail::NewFromFactory(detail::ClassOf<T>, std::move(maker), IsOwned));
    }

    /// Wraps the object currently bound under I in a D, whose constructor takes the inner object as I&. A parent's
    /// binding is only replaced for this container. Can be applied repeatedly. Throws if the inner object has already
    /// been used in this container.
    template <class I, class D>
    Binder<D> Decorate() {
        static_assert(std::is_convertible_v<D*, I*>, "A decorator must implement the interface that it decorates.");
        return Binder<D>(*this, NewDecorator(detail::ClassOf<D>, &detail::Construct<D>, detail::ClassOf<I>));
    }

    /// Replaces all bindings under I in this container with T.
    template <class I, class T>
    Binder<T> Rebind() {
        static_assert(std::is_convertible_v<T*, I*>, "The class does not implement this interface.");
        Unbind(KeyOf<I>());
        return Binder<T>(*this, detail::NewBinding(detail::ClassOf<T>, &detail::Construct<T>, KeyOf<I>()));
    }

    /// Removes a class from this container, or everything bound under an interface. Throws if an object to be removed
    /// is already in use.
    template <class T>
    void Unbind() {
        Unbind(KeyOf<T>());
    }

    template <class T>
    T& Get() {
        return *static_cast<T*>(detail::Require(*this, KeyOf<T>()));
    }
    /// Returns null if nothing is bound under T.
    template <class T>
    T* Find() {
        return static_cast<T*>(detail::FindOrNull(*this, KeyOf<T>()));
    }
    /// Returns all objects bound under T. From then on, further bindings under T throw, because the list would miss
    /// them.
    template <class T>
    const List<T>& All() {
        return *static_cast<const List<T>*>(detail::ListOf(*this, KeyOf<T>(), detail::SharedListKind<T>));
    }

    /// Returns the classes bound under T, in list order. Unlike All, creates no objects and doesn't prevent further
    /// bindings.
    template <class T>
    std::vector<TypeKey> ClassesUnder() const {
        return ClassesUnder(KeyOf<T>());
    }

    /// Creates an object that the caller owns: from the transient binding of T if there is one, otherwise of class T
    /// itself.
    template <class T>
    std::unique_ptr<T> Create() {
        if constexpr (std::is_abstract_v<T>) {
            return detail::ProvideNew<T>(*this);
        } else {
            return std::unique_ptr<T>(static_cast<T*>(CreateAs(KeyOf<T>(), detail::ClassOf<T>, &detail::Construct<T>)));
        }
    }
    /// Creates an object of a class known only at run time. The class needs a transient binding under itself.
    template <class I>
    std::unique_ptr<I> Create(TypeKey type) {
        static_assert(std::has_virtual_destructor_v<I>,
                      "The object is deleted through this interface: give it a virtual destructor.");
        return std::unique_ptr<I>(static_cast<I*>(Create(type, KeyOf<I>())));
    }

    /// Injects dependencies into an object created elsewhere, by passing them to its Inject method or to the given one.
    template <class T>
    void Inject(T& object) {
        Inject(object, &T::Inject);
    }
    template <class T, class Class, class... Args>
    void Inject(T& object, void (Class::*method)(Args...)) {
        const detail::Argument argument{*this};
        detail::Call<Args...>{object, method, (void(sizeof(std::type_identity<Args>)), argument)...};
    }

    /// Creates the eager objects, then those that are IDisposable, ILateDisposable or IContainerInitializable, each in
    /// binding order with its dependencies first. Finally calls InitializeContainer. Can be called again after adding
    /// bindings.
    void Build();

    // The steps of the teardown, in this order. Each step reaches every object only once, even if called repeatedly.
    // The newest object is disposed first, while its dependencies are still usable.
    void Dispose();
    void LateDispose();
    /// Removes all bindings. Existing objects live on until the container is destroyed.
    void UnbindAll();
    /// Runs all remaining steps of the teardown and logs their errors.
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
