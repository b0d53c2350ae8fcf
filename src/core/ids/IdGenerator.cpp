/*
 * Numbers players and entities with atomic counters, so that simultaneous calls get different ids,
 * and throws once a range is used up.
 */
#include "core/ids/IdGenerator.h"

#include "core/Errors.h"
#include "core/text/Format.h"

namespace core {

PlayerId IdGenerator::GetNextPlayerId() {
    const int32_t number = ++_playerCounter;
    if (number >= MaxPlayer) {
        throw ArgumentOutOfRangeError(Format("Registering player: ${0} when max is {1}", number, MaxPlayer));
    }
    return number;
}

EntityId IdGenerator::GetEntityId(PlayerId playerId) {
    const int32_t number = ++_entitiesIdCounter;
    if (number >= MaxObjects) {
        throw ArgumentOutOfRangeError(Format("Registering object :{0} when max is {1}", number, MaxObjects));
    }
    // The check above keeps the number within 24 bits, clear of the owner's: entity 5 of player 2
    // gets 5 + 2 * 16777216 = 33554437.
    return number | playerId.Value << 24;
}

void IdGenerator::RegisterId(EntityId) {
    throw NotSupportedError("Entity ids cannot be registered from outside.");
}

void IdGenerator::ReleaseId(EntityId) {
    throw NotSupportedError("Entity ids are never reused.");
}

} // namespace core
