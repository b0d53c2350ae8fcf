#pragma once

#include "core/ids/TextId.h"

#include <boost/describe.hpp>

#include <cstdint>
#include <functional>
#include <string>

namespace core {

/// The number of a player in a match, from 1 to 126. Entities that belong to no player have 0 as their owner.
struct PlayerId {
    int32_t Value = 0;

    PlayerId() = default;
    PlayerId(int32_t value) : Value(value) {}
    explicit operator int32_t() const { return Value; }

    bool IsNull() const { return Value == 0; }
    std::string ToText() const { return IsNull() ? "GlobalObject" : "@" + std::to_string(Value); }
    bool operator==(const PlayerId&) const = default;

    static const PlayerId NonPlayerObjectsId;
    static const PlayerId Empty;
};
BOOST_DESCRIBE_STRUCT(PlayerId, (), (Value))

inline const PlayerId PlayerId::NonPlayerObjectsId = 0;
inline const PlayerId PlayerId::Empty = 0;

/// The id of an entity: bits 0 to 23 are its number in the match, and bits 24 to 30 are the player who owns it.
struct EntityId {
    int32_t Value = 0;

    EntityId() = default;
    EntityId(int32_t value) : Value(value) {}
    explicit operator int32_t() const { return Value; }

    bool IsNull() const { return Value == 0; }
    std::string ToText() const { return "@" + std::to_string(Value); }
    bool operator==(const EntityId&) const = default;

    static const EntityId Null;
};
BOOST_DESCRIBE_STRUCT(EntityId, (), (Value))

inline const EntityId EntityId::Null = 0;

/// Returns the player who owns the entity; 0 if there is none.
inline PlayerId GetPlayerId(EntityId id) {
    return id.Value >> 24 & 0x7F;
}

} // namespace core

template <>
struct std::hash<core::PlayerId> {
    size_t operator()(core::PlayerId id) const noexcept { return static_cast<uint32_t>(id.Value); }
};
template <>
struct std::hash<core::EntityId> {
    size_t operator()(core::EntityId id) const noexcept { return static_cast<uint32_t>(id.Value); }
};
