#pragma once

#include "core/config/Json.h"

namespace storage {

/// A dictionary that is stored as two lists, "_keys" and "_values", so that any record can be a key.
template <class TKey, class TValue>
class SerializableDictionary : public core::Dictionary<TKey, TValue> {
public:
    using core::Dictionary<TKey, TValue>::Dictionary;
};

/// Returns the nodes of both lists; throws if one is missing or if their lengths differ.
std::pair<core::JsonNode, core::JsonNode> KeysAndValues(const core::JsonNode& dictionary);

} // namespace storage

namespace core {

template <class K, class V>
struct JsonTraits<storage::SerializableDictionary<K, V>> {
    using Stored = storage::SerializableDictionary<K, V>;

    static void Write(JsonWriter& writer, const Stored& dictionary) {
        writer.BeginObject();
        writer.Key("_keys");
        writer.BeginArray();
        for (const auto& [key, value] : dictionary) {
            JsonTraits<K>::Write(writer, key);
        }
        writer.EndArray();
        writer.Key("_values");
        writer.BeginArray();
        for (const auto& [key, value] : dictionary) {
            JsonTraits<V>::Write(writer, value);
        }
        writer.EndArray();
        writer.EndObject();
    }

    static void Read(const JsonNode& node, Stored& dictionary, EJsonRead mode) {
        if (mode == EJsonRead::Replace || node.IsNull()) {
            dictionary.Clear();
        }
        if (node.IsNull()) {
            return;
        }
        const auto [keys, values] = storage::KeysAndValues(node);
        for (size_t index = 0; index < keys.ItemCount(); ++index) {
            K key{};
            JsonTraits<K>::Read(keys.Item(index), key, EJsonRead::Replace);
            V value{};
            JsonTraits<V>::Read(values.Item(index), value, EJsonRead::Replace);
            dictionary.Set(key, std::move(value));
        }
    }
};

} // namespace core
