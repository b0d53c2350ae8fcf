#pragma once

#include "core/collections/Dictionary.h"

#include <boost/describe.hpp>
#include <boost/mp11.hpp>

#include <array>
#include <map>
#include <memory>
#include <optional>
#include <type_traits>
#include <vector>

namespace core {

struct TypeInfo;
/// Returns a type's description on demand, because types can contain themselves.
using TypeLink = const TypeInfo& (*)();

/// Type information at run time.
struct TypeInfo {
    struct Field {
        const char* Name;
        TypeLink Type;
    };

    bool IsPrimitive = false;              // a number, flag or character
    std::vector<Field> Fields;             // for records
    std::vector<std::string_view> Members; // the enumerators of an enum
    std::vector<TypeLink> ItemTypes;       // the item types of a list, dictionary or pointer
};

namespace detail {

template <class... T>
struct TypeList {
    static std::vector<TypeLink> List();
};
template <class T>
struct ItemTypesOf : TypeList<> {};
template <class T>
struct ItemTypesOf<std::vector<T>> : TypeList<T> {};
template <class T, size_t N>
struct ItemTypesOf<std::array<T, N>> : TypeList<T> {};
template <class T>
struct ItemTypesOf<std::optional<T>> : TypeList<T> {};
template <class T>
struct ItemTypesOf<std::shared_ptr<T>> : TypeList<T> {};
template <class K, class V, class H>
struct ItemTypesOf<Dictionary<K, V, H>> : TypeList<K, V> {};

} // namespace detail

template <class T>
const TypeInfo& TypeInfoOf() {
    static const TypeInfo info = [] {
        using namespace boost::describe;
        TypeInfo made{.IsPrimitive = std::is_arithmetic_v<T>, .ItemTypes = detail::ItemTypesOf<T>::List()};
        if constexpr (has_describe_members<T>::value) {
            boost::mp11::mp_for_each<describe_members<T, mod_any_access | mod_inherited>>([&](auto field) {
                using Value = std::remove_cvref_t<decltype(std::declval<T&>().*field.pointer)>;
                made.Fields.push_back({field.name, &TypeInfoOf<Value>});
            });
        }
        if constexpr (has_describe_enumerators<T>::value) {
            boost::mp11::mp_for_each<describe_enumerators<T>>(
                [&](auto member) { made.Members.push_back(member.name); });
        }
        return made;
    }();
    return info;
}

template <class... T>
std::vector<TypeLink> detail::TypeList<T...>::List() {
    return {&TypeInfoOf<T>...};
}

/// Lists all types reachable through the fields of a record.
class TypeMapBuilder {
public:
    /// Returns the types in the order they are found, possibly with duplicates; primitive types are left out. Caches
    /// the result.
    const std::vector<const TypeInfo*>& GetTypes(const TypeInfo& type);

private:
    std::map<const TypeInfo*, std::vector<const TypeInfo*>> _cache;
};

} // namespace core
