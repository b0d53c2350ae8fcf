#pragma once

#include "core/config/Json.h"
#include "core/ids/TextId.h"
#include "players/damage/DamageMultiplier.h"

namespace content {

/// How designers read records best: words in place of numbers, wherever there is one, and ids without braces.
template <class T>
struct WordedJson {
    static void Write(core::JsonWriter& writer, const T& value) {
        if constexpr (std::is_enum_v<T>) {
            WriteEnum(writer, value);
        } else if constexpr (requires { TextOf(value); }) {
            writer.Text(TextOf(value));
        } else if constexpr (boost::describe::has_describe_members<T>::value &&
                             !std::same_as<T, players::DamageMultiplier>) {
            using namespace boost::describe;
            writer.BeginObject();
            boost::mp11::mp_for_each<describe_members<T, mod_any_access | mod_inherited>>([&](auto member) {
                using Value = std::remove_cvref_t<decltype(value.*member.pointer)>;
                writer.Key(member.name);
                WordedJson<Value>::Write(writer, value.*member.pointer);
            });
            writer.EndObject();
        } else {
            core::JsonForm<T>::Write(writer, value);
        }
    }

private:
    template <class Tag>
    static const std::string& TextOf(const core::TextId<Tag>& id) {
        return id.ToText();
    }
    static void WriteEnum(core::JsonWriter& writer, T value) {
        const char* name = nullptr;
        boost::mp11::mp_for_each<boost::describe::describe_enumerators<T>>([&](auto member) {
            if (member.value == value && !name) {
                name = member.name;
            }
        });
        name ? writer.Text(name) : writer.Signed(static_cast<int64_t>(value)); // several flags have none
    }
};

template <class List>
void WriteWordedList(core::JsonWriter& writer, const List& list) {
    writer.BeginArray();
    for (const auto& item : list) {
        WordedJson<std::remove_cvref_t<decltype(item)>>::Write(writer, item);
    }
    writer.EndArray();
}

template <class T>
struct WordedJson<std::vector<T>> {
    static void Write(core::JsonWriter& writer, const std::vector<T>& list) {
        if constexpr (std::same_as<T, uint8_t>) {
            core::JsonForm<std::vector<T>>::Write(writer, list);
        } else {
            WriteWordedList(writer, list);
        }
    }
};

template <class T, size_t N>
struct WordedJson<std::array<T, N>> {
    static void Write(core::JsonWriter& writer, const std::array<T, N>& list) { WriteWordedList(writer, list); }
};

template <class K, class V, class H>
struct WordedJson<core::Dictionary<K, V, H>> {
    static void Write(core::JsonWriter& writer, const core::Dictionary<K, V, H>& dictionary) {
        writer.BeginObject();
        for (const auto& [key, value] : dictionary) {
            writer.Key(core::ToText(key));
            WordedJson<V>::Write(writer, value);
        }
        writer.EndObject();
    }
};

template <class T>
struct WordedJson<std::optional<T>> {
    static void Write(core::JsonWriter& writer, const std::optional<T>& value) {
        value ? WordedJson<T>::Write(writer, *value) : writer.Null();
    }
};

template <class T>
struct WordedJson<std::shared_ptr<T>> {
    static void Write(core::JsonWriter& writer, const std::shared_ptr<T>& value) {
        value ? WordedJson<T>::Write(writer, *value) : writer.Null();
    }
};

} // namespace content
