/*
 * Defines the text id of an aura, which gets a leading @ when shown as text, and makes it hashable
 * so that it can be a key in unordered containers.
 */
#pragma once

#include "core/ids/TextId.h"

namespace players {

struct AuraId : core::TextId<AuraId> {
    using TextId::TextId;

    std::string ToText() const { return "@" + TextId::ToText(); }
};
BOOST_DESCRIBE_STRUCT(AuraId, (core::TextId<AuraId>), ())

} // namespace players

template <>
struct std::hash<players::AuraId> : std::hash<core::TextId<players::AuraId>> {};
