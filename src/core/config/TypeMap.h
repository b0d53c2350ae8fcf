#pragma once

#include "core/text/TypeName.h"

#include <boost/describe.hpp>
#include <boost/mp11.hpp>

#include <algorithm>
#include <array>
#include <string>
#include <type_traits>
#include <vector>

namespace core {

namespace detail {

/// What a list, a table or a pointer holds; of a table, its keys.
template <class T>
struct Held {
    using Type = void;
};
template <template <class...> class G, class A, class... More>
struct Held<G<A, More...>> {
    using Type = A;
};
template <class A, size_t N>
struct Held<std::array<A, N>> {
    using Type = A;
};
template <>
struct Held<std::string> {
    using Type = void;
};

struct FoundTypes {
    /// A type that reaches itself is named once.
    void Add(TypeKey type) {
        if (std::ranges::count(open, type) == 0 || std::ranges::count(types, type) == 0) {
            types.push_back(type);
        }
    }

    std::vector<TypeKey> types;
    std::vector<TypeKey> open; // whose fields are being looked through
};

template <class T>
void AddTypesOf(FoundTypes& found) {
    if constexpr (boost::describe::has_describe_members<T>::value) {
        if (std::ranges::count(found.open, KeyOf<T>()) > 0) {
            return;
        }
        found.open.push_back(KeyOf<T>());
        using namespace boost::describe;
        boost::mp11::mp_for_each<describe_members<T, mod_public | mod_inherited>>([&](auto member) {
            using Field = std::remove_cvref_t<decltype(std::declval<T&>().*member.pointer)>;
            using Item = typename Held<Field>::Type;
            if constexpr (!std::is_void_v<Item>) {
                if constexpr (!std::is_arithmetic_v<Item>) {
                    found.Add(KeyOf<Item>());
                    AddTypesOf<Item>(found);
                }
            } else if constexpr (!std::is_arithmetic_v<Field>) {
                AddTypesOf<Field>(found);
                found.Add(KeyOf<Field>());
            }
        });
        found.open.pop_back();
    }
}

} // namespace detail

/// The types that the public fields of a record reach, as they are met; numbers, flags and letters are none. The same
/// list at every call.
template <class T>
const std::vector<TypeKey>& TypesOf() {
    static const std::vector<TypeKey> types = [] {
        detail::FoundTypes found;
        detail::AddTypesOf<T>(found);
        return found.types;
    }();
    return types;
}

} // namespace core
