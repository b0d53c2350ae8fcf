#pragma once

#include <string>
#include <string_view>

namespace core {

namespace detail {

/// What the compiler calls this function holds the type's name; it is taken out only when a text needs it.
template <class T>
constexpr const char* Signature() {
    return __PRETTY_FUNCTION__;
}

struct TypeIdentity {
    const char* signature;
};

template <class T>
inline constexpr TypeIdentity IdentityOf{Signature<T>()};

} // namespace detail

/// Names a type at run time; equal for equal types, and usable with types that are only declared.
using TypeKey = const detail::TypeIdentity*;

template <class T>
constexpr TypeKey KeyOf() {
    return &detail::IdentityOf<T>;
}

/// The type's name as texts show it, with its rooms: "players.Player".
std::string TypeName(TypeKey type);

template <class T>
const std::string& TypeName() {
    static const std::string name = TypeName(KeyOf<T>());
    return name;
}

/// The type's name without its rooms: "Player".
template <class T>
std::string_view ShortTypeName() {
    std::string_view name = TypeName<T>();
    const size_t arguments = name.find('<');
    const size_t dot = name.rfind('.', arguments);
    return dot == name.npos ? name : name.substr(dot + 1);
}

} // namespace core
