#pragma once

#include <boost/describe.hpp>

namespace players {

/// The targets that a hit can damage, relative to the attacker.
enum class EDamageFilter { None = 0, Self = 1, Friends = 2, Enemies = 4, All = 7 };
BOOST_DESCRIBE_ENUM(EDamageFilter, None, Self, Friends, Enemies, All)

constexpr EDamageFilter operator|(EDamageFilter a, EDamageFilter b) {
    return static_cast<EDamageFilter>(static_cast<int>(a) | static_cast<int>(b));
}
constexpr bool Has(EDamageFilter filter, EDamageFilter flag) {
    return (static_cast<int>(filter) & static_cast<int>(flag)) != 0;
}

} // namespace players
