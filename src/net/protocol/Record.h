#pragma once

#include "core/collections/Dictionary.h"
#include "core/config/ListedFields.h"
#include "net/protocol/Reader.h"

#include <boost/describe.hpp>

#include <algorithm>
#include <bit>
#include <memory>
#include <optional>
#include <string>
#include <tuple>
#include <vector>

// A record lists its fields once, in the order in which they are sent:
//     struct StatisticDto { int32_t Kills = 0; int32_t Assists = 0; };
//     BOOST_DESCRIBE_STRUCT(StatisticDto, (), (Kills, Assists))
// Its binary form (RecordCodec.h), JSON (RecordJson.h), equality, hash and text are derived from that list.
//
// An optional field is a std::optional, and a missing value differs from an empty one. Records in lists and maps are
// shared pointers, so that messages can be passed on without copying them. There, null means missing.

namespace net {

using Text = std::optional<std::string>;
template <class T>
using List = std::optional<std::vector<T>>;

/// A hash that differs in each run of the program, so that attackers can't choose keys that collide.
struct SeededHash {
    size_t operator()(int32_t key) const { return static_cast<uint32_t>(key) * Seed(); }
    size_t operator()(const std::string& key) const;

private:
    static uint64_t Seed();
};
template <class K, class V>
using Table = core::Dictionary<K, V, SeededHash>;
/// An optional map that keeps the order of its entries.
template <class K, class V>
using Map = std::optional<Table<K, V>>;

template <class T>
concept Record = std::is_class_v<T> && boost::describe::has_describe_members<T>::value;

namespace detail {

template <class T, template <class...> class L, class... D>
constexpr auto TieFields(T& record, L<D...>) {
    return std::tie(record.*D::pointer...);
}

} // namespace detail

/// Returns references to all fields.
template <class T>
constexpr auto Fields(T& record) {
    static_assert(core::ListsAllFields<std::remove_const_t<T>>(),
                  "a field is missing from the type's BOOST_DESCRIBE list");
    using Listed = boost::describe::describe_members<std::remove_const_t<T>, boost::describe::mod_public>;
    return detail::TieFields(record, Listed());
}

/// Returns the fields that equality compares: all of them, unless the record defines its own.
template <Record T>
constexpr auto ComparedFields(const T& record) {
    if constexpr (requires { record.ComparedFields(); }) {
        return record.ComparedFields();
    } else {
        return Fields(record);
    }
}

template <Record T>
bool operator==(const T& a, const T& b);

/// Like ==, but NaN equals NaN, and shared pointers are compared by their contents.
template <class T>
bool IsSame(const T& a, const T& b) {
    if constexpr (std::is_floating_point_v<T>) {
        return a == b || (a != a && b != b);
    } else if constexpr (requires { a.has_value(); }) {
        return a && b ? IsSame(*a, *b) : !a && !b;
    } else if constexpr (requires { a.use_count(); }) {
        return a && b ? IsSame(*a, *b) : a == b;
    } else if constexpr (requires { a.Count(); }) {
        auto other = b.begin();
        for (auto pair = a.begin(); a.Count() == b.Count() && pair != a.end(); ++pair, ++other) {
            if (!IsSame(pair->first, other->first) || !IsSame(pair->second, other->second)) {
                return false;
            }
        }
        return a.Count() == b.Count();
    } else if constexpr (requires { a.size(); } && !std::is_same_v<T, std::string>) {
        return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                          [](const auto& left, const auto& right) { return IsSame(left, right); });
    } else {
        return a == b;
    }
}

template <Record T>
bool operator==(const T& a, const T& b) {
    const auto same = [&]<size_t... I>(const auto& left, const auto& right, std::index_sequence<I...>) {
        return (IsSame(std::get<I>(left), std::get<I>(right)) && ...);
    };
    const auto fields = ComparedFields(a);
    return same(fields, ComparedFields(b), std::make_index_sequence<std::tuple_size_v<decltype(fields)>>());
}

/// Returns the hash of a number, or of a record that contains only numbers. Equal values have equal hashes.
template <class T>
uint32_t HashOf(const T& value) {
    if constexpr (std::is_same_v<T, float>) {
        return value != value ? 1 : std::bit_cast<uint32_t>(value + 0.0f); // -0 equals 0
    } else if constexpr (Record<T>) {
        uint32_t hash = 0;
        std::apply([&](const auto&... fields) { ((hash = hash * 397 ^ HashOf(fields)), ...); }, ComparedFields(value));
        return hash;
    } else if constexpr (requires { value.has_value(); }) {
        return value ? HashOf(*value) : 0;
    } else {
        static_assert(std::is_integral_v<T> || std::is_enum_v<T>, "this type has no hash");
        return static_cast<uint32_t>(value);
    }
}

/// Returns the record's name, for records without a ToText of their own.
template <Record T>
    requires(!requires(const T& record) { record.ToText(); })
std::string ToText(const T&) {
    return ProtocolName(core::KeyOf<T>());
}

} // namespace net
