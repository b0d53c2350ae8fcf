/*
 * Chooses the encoding of each value by overloading, so that a whole record is converted by
 * recursion through its fields, lists and maps. `Write` and `Read` must handle the parts of a type
 * in the same order, so a change to one needs the matching change to the other. Templates can call
 * overloads that are declared further down, because Writer and Reader belong to this namespace,
 * which is searched again when a template is instantiated.
 */
#pragma once

#include "net/protocol/Record.h"
#include "net/protocol/Writer.h"

// The binary form of records: `Write(writer, record)`, `Read(reader, record)`. A record is an array of its fields, and
// missing values are null. Include this in .cpp files only.

namespace net {

template <class T>
    requires std::is_arithmetic_v<T>
void Write(Writer& writer, T value) {
    writer.Write(value);
}
template <class T>
    requires std::is_enum_v<T>
void Write(Writer& writer, T value) {
    writer.Write(static_cast<int32_t>(value));
}
inline void Write(Writer& writer, const std::string& text) {
    writer.Write(std::string_view(text));
}
template <Record T>
void Write(Writer& writer, const T& record) {
    std::apply(
        [&](const auto&... fields) {
            // The header comes first, then the fields from left to right, as a fold over a comma
            // guarantees. A StatisticDto with 3 kills and 1 assist becomes a header for 2
            // elements, then 3, then 1.
            writer.WriteArrayHeader(sizeof...(fields));
            (Write(writer, fields), ...);
        },
        Fields(record));
}
// A missing list becomes null, but an empty one becomes an array header with count 0, so `Read`
// can tell them apart.
template <class T>
void Write(Writer& writer, const std::optional<T>& value) {
    value ? Write(writer, *value) : writer.WriteNull();
}
template <class T>
void Write(Writer& writer, const std::shared_ptr<T>& value) {
    value ? Write(writer, *value) : writer.WriteNull();
}
template <class T>
void Write(Writer& writer, const std::vector<T>& list) {
    writer.WriteArrayHeader(list.size());
    for (const T& element : list) {
        Write(writer, element);
    }
}
template <class K, class V>
void Write(Writer& writer, const Table<K, V>& map) {
    writer.WriteMapHeader(map.Count());
    for (const auto& [key, value] : map) {
        Write(writer, key);
        Write(writer, value);
    }
}

// Non-const references don't convert between number types, so a field of a type without its own
// overload fails to compile.
inline void Read(Reader& reader, bool& value) {
    value = reader.ReadBoolean();
}
inline void Read(Reader& reader, int32_t& value) {
    value = reader.Read4ByteSignedInteger();
}
// Throws for negative numbers and signed encodings, unlike the int32_t overload, which accepts
// unsigned ones.
inline void Read(Reader& reader, uint32_t& value) {
    value = reader.Read4ByteUnsignedInteger();
}
inline void Read(Reader& reader, uint16_t& value) {
    value = reader.Read2ByteUnsignedInteger();
}
inline void Read(Reader& reader, float& value) {
    value = reader.ReadFloat32();
}
inline void Read(Reader& reader, double& value) {
    value = reader.ReadFloat64();
}
inline void Read(Reader& reader, std::string& value) {
    value = reader.ReadString();
}
/// Reads an enumerator. Accepts numbers that have no name here.
template <class T>
    requires std::is_enum_v<T>
void Read(Reader& reader, T& value) {
    value = static_cast<T>(reader.Read4ByteSignedInteger());
}
template <Record T>
void Read(Reader& reader, T& record) {
    std::apply(
        [&](auto&... fields) {
            reader.ReadRecordHeader(sizeof...(fields), core::KeyOf<T>());
            (Read(reader, fields), ...);
        },
        Fields(record));
}
template <class T>
void Read(Reader& reader, std::optional<T>& value) {
    if (reader.TestIsNull()) {
        value.reset();
    } else {
        Read(reader, value.emplace());
    }
}
template <class T>
void Read(Reader& reader, std::shared_ptr<T>& value) {
    if (reader.TestIsNull()) {
        value.reset();
    } else {
        // Creates a new record instead of filling the old one, which others may still share.
        value = std::make_shared<T>();
        Read(reader, *value);
    }
}
template <class T>
void Read(Reader& reader, std::vector<T>& list) {
    list.resize(reader.ReadArrayHeader(core::KeyOf<T>()));
    for (T& element : list) {
        Read(reader, element);
    }
}
/// Reads a map. Throws if a key occurs twice.
template <class K, class V>
void Read(Reader& reader, Table<K, V>& map) {
    map.Clear();
    for (size_t left = reader.ReadMapHeader(core::KeyOf<V>()); left > 0; --left) {
        K key{};
        Read(reader, key);
        // Each entry needs a fresh value, because the previous one was moved into the map.
        V value{};
        Read(reader, value);
        map.Add(key, std::move(value));
    }
}

} // namespace net
