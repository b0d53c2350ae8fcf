#pragma once

#include "core/container/Implements.h"
#include "core/container/List.h"
#include "core/text/TypeName.h"

#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

// Finds a class's interfaces through its base classes, and its dependencies through its constructor. Instantiated for
// every bound class, so keep it cheap to compile.

namespace core {

class Container;

namespace detail {

// ---- Interfaces

/// An object, cast to one of its interfaces.
struct InterfacePointer {
    TypeKey key;
    void* object;
    bool isBound = false;
};

/// Adds the pointer unless the key already exists (two interfaces may extend the same third one).
void AddInterfacePointer(std::vector<InterfacePointer>& pointers, TypeKey key, void* object);

template <class T>
constexpr bool IsInterfaceList = false;
template <class... I>
constexpr bool IsInterfaceList<Implements<I...>> = true;
template <class Base, class... I>
constexpr bool IsInterfaceList<Extends<Base, I...>> = true;

/// Whether all polymorphic bases of T are in a single core::Implements or core::Extends. Only g++ can list a class's
/// bases, so builds with other compilers skip this check.
template <class T>
constexpr bool ListsItsInterfaces() {
#if defined(__GNUC__) && !defined(__clang__)
    constexpr auto Check = []<class... B>(Interfaces<B...>) {
        return (... && (!std::is_polymorphic_v<B> || IsInterfaceList<B>)) && (0 + ... + int(IsInterfaceList<B>)) <= 1;
    };
    return Check(Interfaces<__direct_bases(T)...>());
#else
    return true;
#endif
}

template <class T>
void AddInterfaces(T* object, std::vector<InterfacePointer>& pointers);

template <class T, class... I>
void AddListed([[maybe_unused]] T* object, [[maybe_unused]] std::vector<InterfacePointer>& pointers, Interfaces<I...>) {
    static_assert((... && std::is_convertible_v<T*, I*>),
                  "An interface is listed twice: another interface or the base class already extends it.");
    (..., (AddInterfacePointer(pointers, KeyOf<I>(), static_cast<I*>(object)), AddInterfaces<I>(object, pointers)));
}

template <class T>
void AddInterfaces(T* object, std::vector<InterfacePointer>& pointers) {
    static_assert(ListsItsInterfaces<T>(),
                  "The container only sees bases that are in one list: derive only from core::Implements<...>, or from "
                  "core::Extends<Base, ...> if there is a base class. This applies to interfaces as well.");
    if constexpr (requires { typename T::InterfaceList; }) {
        if constexpr (!std::is_void_v<typename T::BaseClass>) {
            AddInterfaces<typename T::BaseClass>(object, pointers);
        }
        AddListed<T>(object, pointers, typename T::InterfaceList());
    }
}

/// Type-erased information about a class.
struct ClassInfo {
    TypeKey key;
    void (*addBases)(void* object,
                     std::vector<InterfacePointer>& pointers); // the class itself first; only keys if `object` is null
    void (*destroy)(void* object);
    bool isAbstract;
};

template <class T>
void AddBases(void* object, std::vector<InterfacePointer>& pointers) {
    AddInterfacePointer(pointers, KeyOf<T>(), object);
    AddInterfaces<T>(static_cast<T*>(object), pointers);
}

template <class T>
void Destroy(void* object) {
    delete static_cast<T*>(object);
}

template <class T>
inline constexpr ClassInfo ClassOf{KeyOf<T>(), &AddBases<T>, &Destroy<T>, std::is_abstract_v<T>};

// ---- Dependencies

void* Require(Container& container, TypeKey key);
void* FindOrNull(Container& container, TypeKey key);
void* CreateNew(Container& container, TypeKey key);

struct ListKind {
    void* (*make)(std::vector<void*>&& items);
    void (*destroy)(void* list);
    bool isOwn;
};
void* ListOf(Container& container, TypeKey key, const ListKind& kind);

struct ListAccess {
    template <class L>
    static void* Make(std::vector<void*>&& items) {
        L* list = new L;
        list->_items = std::move(items);
        return list;
    }
};

template <class T>
inline constexpr ListKind SharedListKind{&ListAccess::Make<List<T>>, &Destroy<List<T>>, false};
template <class T>
inline constexpr ListKind LocalListKind{&ListAccess::Make<LocalList<T>>, &Destroy<LocalList<T>>, true};

template <class T>
void* Provide(Container& container, T*) {
    return Require(container, KeyOf<std::remove_cv_t<T>>());
}
template <class T>
void* Provide(Container& container, const List<T>*) {
    return ListOf(container, KeyOf<T>(), SharedListKind<T>);
}
template <class T>
void* Provide(Container& container, const LocalList<T>*) {
    return ListOf(container, KeyOf<T>(), LocalListKind<T>);
}

template <class T>
std::unique_ptr<T> ProvideNew(Container& container) {
    static_assert(!std::is_polymorphic_v<T> || std::has_virtual_destructor_v<T> || std::is_final_v<T>,
                  "Consumers delete transient objects through this type: give it a virtual destructor.");
    return std::unique_ptr<T>(static_cast<T*>(CreateNew(container, KeyOf<T>())));
}

/// A placeholder argument that converts to whatever type a constructor's parameter has.
struct Argument {
    Container& container;

    template <class T>
    operator T&() const {
        return *static_cast<T*>(Provide(container, static_cast<T*>(nullptr)));
    }
    template <class T>
    operator T*() const {
        return static_cast<T*>(FindOrNull(container, KeyOf<std::remove_cv_t<T>>()));
    }
    template <class T>
    operator std::unique_ptr<T>() const {
        return ProvideNew<T>(container);
    }
    /// Declared but never defined. Makes by-value parameters ambiguous, so that they don't compile: a copied settings
    /// record would miss later changes.
    template <class T>
    operator T() const;
};

template <class T, class Class>
concept OtherThan = !std::is_same_v<std::remove_cv_t<T>, Class>;

/// The argument for constructors with a single parameter. It can't be mistaken for the copy constructor's argument.
template <class Class>
struct SingleArgument {
    Container& container;

    template <OtherThan<Class> T>
    operator T&() const {
        return Argument{container};
    }
    template <OtherThan<Class> T>
    operator T*() const {
        return Argument{container};
    }
    template <OtherThan<Class> T>
    operator std::unique_ptr<T>() const {
        return Argument{container};
    }
    template <OtherThan<Class> T>
    operator T() const;
};

template <class T, size_t... I>
constexpr bool TakesArguments(std::index_sequence<I...>) {
    if constexpr (sizeof...(I) == 0) {
        return std::is_default_constructible_v<T>;
    } else if constexpr (sizeof...(I) == 1) {
        return requires(SingleArgument<T> argument) {
            new T{argument};
        };
    } else {
        return requires(Argument argument) {
            new T{(void(I), argument)...};
        };
    }
}

inline constexpr size_t MaxCollaborators = 32;
inline constexpr size_t NoConstructor = MaxCollaborators + 1;
inline constexpr size_t ManyConstructors = MaxCollaborators + 2;

/// Returns the number of parameters of the only constructor. Returns NoConstructor or ManyConstructors if there isn't
/// exactly one that the container can call.
template <class T>
constexpr size_t CountCollaborators() {
    if constexpr (std::is_aggregate_v<T>) {
        return 0;
    } else {
        return []<size_t... N>(std::index_sequence<N...>) {
            size_t count = NoConstructor;
            (..., (TakesArguments<T>(std::make_index_sequence<N>())
                       ? void(count = count == NoConstructor ? N : ManyConstructors)
                       : void()));
            return count;
        }
        (std::make_index_sequence<MaxCollaborators + 1>());
    }
}

// Keep the braces: unlike parentheses, they evaluate the arguments in order. The dependencies are created, and
// subscribe to events, in that order.
template <class T, size_t... I>
T* ConstructWith(Container& container, std::index_sequence<I...>) {
    if constexpr (sizeof...(I) == 1) {
        return new T{SingleArgument<T>{container}};
    } else {
        const Argument argument{container};
        return new T{(void(I), argument)...};
    }
}

template <class T>
void* Construct(Container& container) {
    static_assert(!std::is_abstract_v<T>, "This class is abstract: bind the class that implements it.");
    if constexpr (!std::is_abstract_v<T>) {
        constexpr size_t Count = CountCollaborators<T>();
        static_assert(
            Count != NoConstructor,
            "The container can't call this constructor. It must be public and take collaborators and settings "
            "only as T&, T*, const core::List<T>&, const core::LocalList<T>& or std::unique_ptr<T>.");
        static_assert(Count != ManyConstructors,
                      "A class created by the container must have exactly one constructor, without default arguments.");
        if constexpr (Count <= MaxCollaborators) {
            return ConstructWith<T>(container, std::make_index_sequence<Count>());
        }
    }
    return nullptr;
}

} // namespace detail
} // namespace core
