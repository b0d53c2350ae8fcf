#pragma once

#include <boost/describe.hpp>
#include <boost/mp11.hpp>

#include <optional>
#include <type_traits>
#include <utility>

namespace core {

namespace detail {

struct AnyValue {
    template <class T>
    operator T() const;
};

/// Returns the largest number of values that T can be constructed from. std::optional needs its own case, because
/// AnyValue converts to it in two ways.
template <class T, class... Known>
consteval size_t CountFields() {
    if constexpr (requires { T{std::declval<Known>()..., AnyValue()}; }) {
        return CountFields<T, Known..., AnyValue>();
    } else if constexpr (requires { T{std::declval<Known>()..., std::nullopt}; }) {
        return CountFields<T, Known..., std::nullopt_t>();
    } else {
        return sizeof...(Known);
    }
}

} // namespace detail

/// Whether an aggregate's field list is complete. A missing field would silently be neither saved nor sent. Records
/// that leave out fields on purpose declare how many:
///     static constexpr size_t Unlisted = 1; // only Version
template <class T>
consteval bool ListsAllFields() {
    using namespace boost::describe;
    if constexpr (std::is_aggregate_v<T>) {
        using Parts = boost::mp11::mp_append<describe_bases<T, mod_any_access>, describe_members<T, mod_any_access>>;
        size_t listed = boost::mp11::mp_size<Parts>::value;
        if constexpr (requires { T::Unlisted; }) {
            listed += T::Unlisted;
        }
        return detail::CountFields<T>() == listed;
    } else {
        return true;
    }
}

} // namespace core
