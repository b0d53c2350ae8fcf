#pragma once

#include "core/collections/Dictionary.h"
#include "core/config/JsonRange.h"
#include "core/config/JsonText.h"
#include "core/config/ListedFields.h"
#include "core/math/CustomCurve.h"
#include "core/math/Vectors.h"
#include "core/text/Encoding.h"
#include "core/text/Format.h"
#include "core/text/SimilarNames.h"
#include "core/text/StringConverter.h"
#include "core/text/TypeName.h"

#include <array>
#include <cmath>
#include <limits>
#include <memory>
#include <set>
#include <span>

// Reads and writes records as JSON. A record lists its fields once, including private ones:
//     struct Wave { int Bots = 3; std::vector<float> Delays; };
//     BOOST_DESCRIBE_STRUCT(Wave, (), (Bots, Delays))
// The JSON keys are the names of the fields. Functions without parameters can be listed too; they are written, but
// never read. Enums are written as numbers, or as names in readable text, and both can be read. A flags enum (one with
// an operator |) accepts any combination of its flags. Avoid including this file in other headers.
//
// A record can reject invalid values:
//     static constexpr double MinValue = 0;                                 for all its own numbers
//     static constexpr core::JsonRange Ranges[] = {{"Bots", 1, 40}};          for some of them
//     static constexpr std::string_view Required[] = {"Bots"};                fields that every record must have
//     std::string Fault() const { return Bots < 9 ? "" : "Bots: too many"; }  an error text that starts with the field
//     const std::string& RowId() const { return Name; }                       must be unique within a list
// If a type has a `static constexpr bool IsSkippable`, lists skip its invalid items. Names in `static constexpr
// std::string_view Unused[]` are accepted in files and ignored.
//
// Records that are saved for a player have a `static constexpr const char* StoreKey`. If such a record contains an
// enumerator that no longer exists, only that field or list item is lost, not the whole record.

namespace core {

/// Whether reading a list or dictionary replaces its existing items or adds to them. In objects created while reading,
/// default items are always replaced.
enum class EJsonRead { Replace, Add };

/// Defines how a type is written and read. Specialise it for types that are neither plain values nor described records.
template <class T>
struct JsonTraits;

namespace detail {

struct JsonField {
    const char* name;
    void (*write)(JsonWriter&, const void* record);
    void (*read)(const JsonNode&, void* record, EJsonRead mode); // null for functions, which are only written
};

void WriteJsonFields(JsonWriter& writer, const void* record, std::span<const JsonField> fields);
/// Writes the fields into the currently open object.
void WriteJsonMembers(JsonWriter& writer, const void* record, std::span<const JsonField> fields);
void ReadJsonFields(const JsonNode& node, void* record, std::span<const JsonField> fields, EJsonRead mode);
/// Throws if the record lacks one of the fields.
void CheckJsonRequired(const JsonNode& record, std::span<const std::string_view> fields);
/// Throws at the first number in the field that is out of range.
void CheckJsonNumbers(const JsonNode& record, const JsonRange& range);

/// Describes a member of T, or of a base class of T, under the given name.
template <class T, auto Member>
constexpr JsonField JsonMemberField(const char* name) {
    using Value = std::remove_cvref_t<decltype(std::declval<T&>().*Member)>;
    return {name,
            [](JsonWriter& writer, const void* record) {
                JsonTraits<Value>::Write(writer, static_cast<const T*>(record)->*Member);
            },
            [](const JsonNode& node, void* record, EJsonRead mode) {
                JsonTraits<Value>::Read(node, static_cast<T*>(record)->*Member, mode);
            }};
}

template <class T, class D>
constexpr JsonField MakeJsonField() {
    if constexpr (std::is_member_function_pointer_v<std::remove_cv_t<decltype(D::pointer)>>) {
        return {D::name,
                [](JsonWriter& writer, const void* record) {
                    const auto value = (static_cast<const T*>(record)->*D::pointer)();
                    JsonTraits<std::remove_const_t<decltype(value)>>::Write(writer, value);
                },
                nullptr};
    } else {
        return JsonMemberField<T, D::pointer>(D::name);
    }
}

template <class T, template <class...> class L, class... D>
constexpr std::array<JsonField, sizeof...(D)> MakeJsonFields(L<D...>) {
    return {MakeJsonField<T, D>()...};
}

template <class T>
std::span<const JsonField> JsonFieldsOf() {
    static_assert(ListsAllFields<T>(), "a field is missing from the type's BOOST_DESCRIBE list");
    using namespace boost::describe;
    using Data = describe_members<T, mod_any_access | mod_inherited>;
    using Functions = describe_members<T, mod_any_access | mod_inherited | mod_function>;
    static constexpr auto Fields = MakeJsonFields<T>(boost::mp11::mp_append<Data, Functions>());
    return Fields;
}

template <class T>
consteval bool HasJsonField(std::string_view name) {
    bool isFound = false;
    using namespace boost::describe;
    boost::mp11::mp_for_each<describe_members<T, mod_any_access | mod_inherited>>(
        [&](auto field) { isFound |= field.name == name; });
    return isFound;
}

template <class E>
constexpr bool IsFlags = requires(E flag) {
    flag | flag;
}
&&!std::is_convertible_v<E, int>;

template <class E>
bool IsEnumValue(E value) {
    using Number = std::underlying_type_t<E>;
    Number mask = 0;
    bool isMember = false;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<E>>([&](auto member) {
        isMember |= member.value == value;
        mask |= static_cast<Number>(member.value);
    });
    return isMember || (IsFlags<E> && (static_cast<Number>(value) & ~mask) == 0);
}

template <class E>
std::string SuggestMember(std::string_view word) {
    std::vector<std::string_view> names;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<E>>(
        [&](auto member) { names.push_back(member.name); });
    return SuggestSimilarName(word, names);
}

/// Converts text to a dictionary key. If that fails, the error names the dictionary.
template <class K>
K JsonKey(const JsonNode& dictionary, const std::string& text) {
    if constexpr (std::is_constructible_v<K, std::string>) {
        return K(text);
    } else {
        static_assert(std::is_enum_v<K> || std::is_integral_v<K>, "this type can't be used as a JSON key");
        try {
            return StringConverter::ConvertFromString<K>(text);
        } catch (const FormatError&) {
            dictionary.FailUnknownName("the key '" + text + "' is unknown");
        }
    }
}

} // namespace detail

template <class T>
struct JsonTraits {
    static void Write(JsonWriter& writer, const T& value) {
        if constexpr (std::same_as<T, bool>) {
            writer.Bool(value);
        } else if constexpr (std::same_as<T, char>) {
            writer.Text({&value, 1});
        } else if constexpr (std::is_enum_v<T>) {
            WriteEnum(writer, value);
        } else if constexpr (std::is_floating_point_v<T>) {
            writer.Number(value);
        } else if constexpr (std::signed_integral<T>) {
            writer.Signed(value);
        } else if constexpr (std::unsigned_integral<T>) {
            writer.Unsigned(value);
        } else {
            static_assert(boost::describe::has_describe_members<T>::value,
                          "describe the type's fields with BOOST_DESCRIBE_STRUCT");
            detail::WriteJsonFields(writer, &value, detail::JsonFieldsOf<T>());
        }
    }

    static void Read(const JsonNode& node, T& value, EJsonRead mode) {
        if constexpr (std::same_as<T, bool>) {
            value = node.Bool();
        } else if constexpr (std::same_as<T, char>) {
            if (node.Text().size() != 1) {
                node.Fail("expected one character");
            }
            value = node.Text().front();
        } else if constexpr (std::is_enum_v<T>) {
            ReadEnum(node, value);
        } else if constexpr (std::is_floating_point_v<T>) {
            const double number = node.Number();
            value = static_cast<T>(number);
            if (std::isinf(value) && !std::isinf(number)) {
                node.Fail("the number is too large");
            }
        } else if constexpr (std::signed_integral<T>) {
            value = static_cast<T>(node.Signed(std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
        } else if constexpr (std::unsigned_integral<T>) {
            value = static_cast<T>(node.Unsigned(std::numeric_limits<T>::max()));
        } else if (node.IsNull()) {
            value = T();
        } else {
            constexpr bool IsSaved = requires {
                T::StoreKey;
            };
            detail::ReadJsonFields(IsSaved ? node.AsSaved() : node, &value, detail::JsonFieldsOf<T>(), mode);
            Check(node, value);
        }
    }

private:
    static void Check(const JsonNode& node, const T& value) {
        if constexpr (requires { T::Unused; }) {
            for (const std::string_view name : T::Unused) {
                node.Find(name); // marks the field as read, to avoid a warning about an unknown field
            }
        }
        if constexpr (requires { T::Required; }) {
            static_assert(std::ranges::all_of(T::Required, detail::HasJsonField<T>), "a required field does not exist");
            detail::CheckJsonRequired(node, T::Required);
        }
        if constexpr (requires { T::MinValue; }) {
            for (const detail::JsonField& field : detail::JsonFieldsOf<T>()) {
                detail::CheckJsonNumbers(node, {field.name, T::MinValue});
            }
        }
        if constexpr (requires { T::Ranges; }) {
            static_assert(std::ranges::all_of(T::Ranges, detail::HasJsonField<T>, &JsonRange::field),
                          "a range refers to an unknown field");
            for (const JsonRange& range : T::Ranges) {
                detail::CheckJsonNumbers(node, range);
            }
        }
        if constexpr (requires { value.Fault(); }) {
            if (const std::string fault = value.Fault(); !fault.empty()) {
                node.Fail(fault);
            }
        }
    }
    static void WriteEnum(JsonWriter& writer, T value) {
        // Combinations of flags have no name.
        const bool hasName = writer.IsReadable() && EnumFromName<T>(EnumName(value));
        hasName ? writer.Text(EnumName(value)) : writer.Signed(static_cast<int64_t>(value));
    }
    static void ReadEnum(const JsonNode& node, T& value) {
        if (node.IsText()) {
            const auto member = EnumFromName<T>(node.Text());
            if (!member) {
                node.FailUnknownName("'" + node.Text() + "' is unknown" + detail::SuggestMember<T>(node.Text()));
            }
            value = *member;
            return;
        }
        using Limits = std::numeric_limits<std::underlying_type_t<T>>;
        const T read = static_cast<T>(node.Signed(static_cast<int64_t>(Limits::min()),
                                                  static_cast<int64_t>(std::min<uint64_t>(Limits::max(), INT64_MAX))));
        if (!detail::IsEnumValue(read)) {
            node.FailUnknownName(Format("the number {0} is not a valid value", static_cast<int64_t>(read)));
        }
        value = read;
    }
};

template <>
struct JsonTraits<std::string> {
    static void Write(JsonWriter& writer, const std::string& value) { writer.Text(value); }
    static void Read(const JsonNode& node, std::string& value, EJsonRead) {
        value = node.IsNull() ? std::string() : node.Text();
    }
};

/// Bytes are written as Base64 text.
template <>
struct JsonTraits<std::vector<uint8_t>> {
    static void Write(JsonWriter& writer, const std::vector<uint8_t>& value) { writer.Text(ToBase64(value)); }
    static void Read(const JsonNode& node, std::vector<uint8_t>& value, EJsonRead);
};

template <>
struct JsonTraits<Vector2> {
    static void Write(JsonWriter& writer, const Vector2& value);
    static void Read(const JsonNode& node, Vector2& value, EJsonRead);
};

template <>
struct JsonTraits<Vector3> {
    static void Write(JsonWriter& writer, const Vector3& value);
    static void Read(const JsonNode& node, Vector3& value, EJsonRead);
};

template <>
struct JsonTraits<Quaternion> {
    static void Write(JsonWriter& writer, const Quaternion& value);
    static void Read(const JsonNode& node, Quaternion& value, EJsonRead);
};

/// Reading a curve replaces it completely; keys are never added to the old ones.
template <>
struct JsonTraits<CustomCurve> {
    static void Write(JsonWriter& writer, const CustomCurve& value);
    static void Read(const JsonNode& node, CustomCurve& value, EJsonRead);
};

template <class T>
struct JsonTraits<std::vector<T>> {
    static void Write(JsonWriter& writer, const std::vector<T>& list) {
        writer.BeginArray();
        for (const T& item : list) {
            JsonTraits<T>::Write(writer, item);
        }
        writer.EndArray();
    }
    /// Also accepts a single object instead of a list.
    static void Read(const JsonNode& node, std::vector<T>& list, EJsonRead mode) {
        if (mode == EJsonRead::Replace || node.IsNull()) {
            list.clear();
        }
        if (node.IsNull()) {
            return;
        }
        std::set<std::string> ids;
        if (node.IsObject()) {
            return Add(node, list, ids);
        }
        for (size_t index = 0, count = node.ItemCount(); index < count; ++index) {
            Add(node.Item(index), list, ids);
        }
    }

private:
    static void Add(const JsonNode& node, std::vector<T>& list, std::set<std::string>& ids) {
        constexpr bool IsSkippable = requires {
            T::IsSkippable;
        };
        T item{};
        try {
            JsonTraits<T>::Read(node, item, EJsonRead::Replace);
        } catch (const FormatError& error) {
            if (!IsSkippable && !node.IsOutdated(error)) {
                throw;
            }
            return node.WarnAbout(error);
        }
        if constexpr (requires { item.RowId(); }) {
            if (const std::string id = ToText(item.RowId()); !ids.insert(id).second) {
                node.Fail("'" + id + "' is listed twice");
            }
        }
        list.push_back(std::move(item));
    }
};

template <class T, size_t N>
struct JsonTraits<std::array<T, N>> {
    static void Write(JsonWriter& writer, const std::array<T, N>& list) {
        writer.BeginArray();
        for (const T& item : list) {
            JsonTraits<T>::Write(writer, item);
        }
        writer.EndArray();
    }
    static void Read(const JsonNode& node, std::array<T, N>& list, EJsonRead mode) {
        if (node.ItemCount() != N) {
            node.Fail(Format("expected {0} items, found {1}", N, node.ItemCount()));
        }
        for (size_t index = 0; index < N; ++index) {
            JsonTraits<T>::Read(node.Item(index), list[index], mode);
        }
    }
};

template <class K, class V, class H>
struct JsonTraits<Dictionary<K, V, H>> {
    static void Write(JsonWriter& writer, const Dictionary<K, V, H>& dictionary) {
        writer.BeginObject();
        for (const auto& [key, value] : dictionary) {
            writer.Key(ToText(key));
            JsonTraits<V>::Write(writer, value);
        }
        writer.EndObject();
        writer.KeepDefault();
    }
    static void Read(const JsonNode& node, Dictionary<K, V, H>& dictionary, EJsonRead mode) {
        if (mode == EJsonRead::Replace || node.IsNull()) {
            dictionary.Clear();
        }
        for (size_t index = 0, count = node.IsNull() ? 0 : node.MemberCount(); index < count; ++index) {
            V value{};
            try {
                JsonTraits<V>::Read(node.Member(index), value, EJsonRead::Replace);
                dictionary.Set(detail::JsonKey<K>(node, node.MemberKey(index)), std::move(value));
            } catch (const FormatError& error) {
                if (!node.IsOutdated(error)) {
                    throw;
                }
                node.WarnAbout(error);
            }
        }
    }
};

/// An empty optional is written as null.
template <class T>
struct JsonTraits<std::optional<T>> {
    static void Write(JsonWriter& writer, const std::optional<T>& value) {
        if (!value) {
            writer.Null();
            return;
        }
        JsonTraits<T>::Write(writer, *value);
        writer.KeepDefault(); // a value of 0 isn't the same as no value
    }
    static void Read(const JsonNode& node, std::optional<T>& value, EJsonRead mode) {
        if (node.IsNull()) {
            value.reset();
            return;
        }
        if (!value) {
            value.emplace();
            mode = EJsonRead::Replace;
        }
        JsonTraits<T>::Read(node, *value, mode);
    }
};

template <class T>
struct JsonTraits<std::shared_ptr<T>> {
    static void Write(JsonWriter& writer, const std::shared_ptr<T>& value) {
        value ? JsonTraits<T>::Write(writer, *value) : writer.Null();
    }
    /// Always creates a new object, because other code may still use the old one.
    static void Read(const JsonNode& node, std::shared_ptr<T>& value, EJsonRead) {
        value = node.IsNull() ? nullptr : std::make_shared<T>();
        if (value) {
            JsonTraits<T>::Read(node, *value, EJsonRead::Replace);
        }
    }
};

template <class T>
std::string ToJson(const T& record) {
    JsonWriter writer;
    JsonTraits<T>::Write(writer, record);
    return writer.Take();
}

/// Reads a new record; fields missing from the text keep their defaults. Errors contain the source, field, reason and
/// line. The listener receives warnings, e.g. about unknown fields, which may be misspelt.
template <class T>
T FromJson(std::string_view text, std::string_view sourceName, const JsonListener& listener = {}) {
    T record{};
    const JsonValue root = ParseJson(text, sourceName);
    const JsonNode node(root, sourceName, &listener);
    JsonTraits<T>::Read(node, record, EJsonRead::Replace);
    if (listener) {
        node.WarnUnusedMembers();
    }
    return record;
}

/// Updates an existing record with the fields in the text. Items of lists and dictionaries are added to the existing
/// ones. After an error, the record may be partly updated.
template <class T>
void Populate(T& record, std::string_view text, std::string_view sourceName) {
    const JsonValue root = ParseJson(text, sourceName);
    JsonTraits<T>::Read(JsonNode(root, sourceName), record, EJsonRead::Add);
}

/// Returns a deep copy: it shares nothing with the record, not even objects behind pointers.
template <class T>
T Clone(const T& record) {
    return FromJson<T>(ToJson(record), TypeName<T>());
}

/// A list that is stored as a record of its own.
template <class T>
struct ListContainer {
    std::vector<T> List;

    BOOST_DESCRIBE_CLASS(ListContainer, (), (List), (), ())
};

} // namespace core
