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
/// Tells of a type when it is asked for, since types can reach themselves.
using TypeLink = const TypeInfo& (*)();

/// What is known of a type while the program runs.
struct TypeInfo {
    struct Field {
        const char* Name;
        TypeLink Type;
    };

    bool IsPrimitive = false;              // a number, flag or letter
    std::vector<Field> Fields;             // of a record
    std::vector<std::string_view> Members; // of an enum
    std::vector<TypeLink> Held;            // by a list, a table or a pointer
};

namespace detail {

template <class... T>
struct Holds {
    static std::vector<TypeLink> List();
};
template <class T>
struct HeldBy : Holds<> {};
template <class T>
struct HeldBy<std::vector<T>> : Holds<T> {};
template <class T, size_t N>
struct HeldBy<std::array<T, N>> : Holds<T> {};
template <class T>
struct HeldBy<std::optional<T>> : Holds<T> {};
template <class T>
struct HeldBy<std::shared_ptr<T>> : Holds<T> {};
template <class K, class V, class H>
struct HeldBy<Dictionary<K, V, H>> : Holds<K, V> {};

} // namespace detail

template <class T>
const TypeInfo& TypeInfoOf() {
    static const TypeInfo info = [] {
        using namespace boost::describe;
        TypeInfo made{.IsPrimitive = std::is_arithmetic_v<T>, .Held = detail::HeldBy<T>::List()};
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
std::vector<TypeLink> detail::Holds<T...>::List() {
    return {&TypeInfoOf<T>...};
}

/// Lists the types that the fields of a record reach.
class TypeMapBuilder {
public:
    /// Lists the types as they are met, so that one can stand there more than once; primitive ones are left out. The
    /// same list at every call.
    const std::vector<const TypeInfo*>& GetTypes(const TypeInfo& type);

private:
    std::map<const TypeInfo*, std::vector<const TypeInfo*>> _cache;
};

} // namespace core
