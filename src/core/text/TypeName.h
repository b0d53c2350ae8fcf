#pragma once

#include <string>
#include <string_view>

namespace core {

namespace detail {

/// Returns a string that contains the type's name. TypeName extracts the name only when needed.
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

/// Identifies a type at run time. Works even for incomplete types.
using TypeKey = const detail::TypeIdentity*;

template <class T>
constexpr TypeKey KeyOf() {
    return &detail::IdentityOf<T>;
}

/// Returns the type's name with its namespaces: "players.Player".
std::string TypeName(TypeKey type);

template <class T>
const std::string& TypeName() {
    static const std::string name = TypeName(KeyOf<T>());
    return name;
}

/// Returns the type's name without its namespaces: "Player".
template <class T>
std::string_view ShortTypeName() {
    std::string_view name = TypeName<T>();
    const size_t arguments = name.find('<');
    const size_t dot = name.rfind('.', arguments);
    return dot == name.npos ? name : name.substr(dot + 1);
}

} // namespace core
