#pragma once

#include <boost/describe.hpp>
#include <boost/mp11.hpp>

#include <optional>
#include <string>
#include <string_view>

// Converts enum members to their names and back. Each enum needs a list of its members, directly after its definition
// and in the same namespace:
//     enum class EBodyLimb { Head, Body };
//     BOOST_DESCRIBE_ENUM(EBodyLimb, Head, Body)

namespace core {

/// Returns the member's name, or the number if no member has this value.
template <class E>
std::string EnumName(E value) {
    std::string name;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<E>>([&](auto member) {
        if (name.empty() && member.value == value) {
            name = member.name;
        }
    });
    return name.empty() ? std::to_string(static_cast<long long>(value)) : name;
}

template <class E>
std::optional<E> EnumFromName(std::string_view name) {
    std::optional<E> value;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<E>>([&](auto member) {
        if (!value && name == member.name) {
            value = member.value;
        }
    });
    return value;
}

} // namespace core
