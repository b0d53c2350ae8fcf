#pragma once

#include "core/config/Json.h"
#include "net/protocol/Record.h"
#include "net/protocol/SharedRecords.h"

// The JSON form of records, for core::ToJson and core::FromJson. Include this in .cpp files only.

namespace net {

template <class T>
concept ProtocolEnum = std::same_as<T, MorvanthNetworkErrors> || std::same_as<T, GameRoomState> ||
    std::same_as<T, GameRoomMode> || std::same_as<T, GameRoomSubMode>;

} // namespace net

/// Writes enumerators as numbers, like the binary form. Numbers without a name are allowed.
template <net::ProtocolEnum T>
struct core::JsonTraits<T> {
    static void Write(JsonWriter& writer, const T& value) { writer.Signed(static_cast<int32_t>(value)); }
    static void Read(const JsonNode& node, T& value, EJsonRead) {
        value = static_cast<T>(node.Signed(std::numeric_limits<int32_t>::min(), std::numeric_limits<int32_t>::max()));
    }
};
