#pragma once

#include <string>
#include <string_view>

namespace core {

namespace detail {

template <class T>
constexpr std::string_view RawTypeName() {
    // "... [with T = players::Player; std::string_view = ...]" (g++) or "... [T = players::Player]" (clang)
    constexpr std::string_view signature = __PRETTY_FUNCTION__;
    constexpr size_t begin = signature.find("T = ") + 4;
    constexpr size_t end =
        signature.find(';', begin) != signature.npos ? signature.find(';', begin) : signature.rfind(']');
    return signature.substr(begin, end - begin);
}

std::string DottedTypeName(std::string_view raw);

} // namespace detail

/// The type's name as texts show it, with its rooms: "players.Player".
template <class T>
const std::string& TypeName() {
    static const std::string name = detail::DottedTypeName(detail::RawTypeName<T>());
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

/// Names a type at run time; equal for equal types, and usable with types that are only declared.
using TypeKey = const void*;

template <class T>
inline char typeKeyStorage = 0;

template <class T>
constexpr TypeKey KeyOf() {
    return &typeKeyStorage<T>;
}

} // namespace core
