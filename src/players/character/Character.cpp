/*
 * Answers questions about a character's health, armour, ability and allegiance, measuring its
 * values against those of its current model.
 */
#include "players/character/Character.h"

#include "core/math/FloatExtension.h"
#include <cmath>

namespace players {

float GetHealthPercent(const Character& character) {
    return character.Health / character.CurrentModel.HealthMaximum;
}

// Returns a fraction: 50 of 200 is 0.25. A maximum of zero gives 0 instead of a division by zero.
float GetArmorPercent(const Character& character) {
    const float maximum = character.CurrentModel.ArmorMaximum;
    return core::FloatExtension::IsZero(maximum) ? 0 : character.Armor / maximum;
}

bool GetAbilityIsCharged(const Character& character) {
    return character.AbilityCharge > character.CurrentModel.ChargeToActivate;
}

int GetAbilityUsesCount(const Character& character) {
    // A charge of 250 at 100 for each use gives 2. Infinity and NaN must not reach the cast, which
    // is undefined for them.
    const float uses = character.AbilityCharge / character.CurrentModel.ChargeToActivate;
    return std::isfinite(uses) ? static_cast<int>(uses) : 0;
}

// The player must have a Character, since the result is dereferenced unchecked.
Character& GetCharacter(const core::EntitiesContext& entities, core::EntityId playerId) {
    return *entities.Get<Character>(playerId);
}

// An unknown player is nobody's friend.
bool IsFriend(const ICharacterDatabase& characters, core::EntityId current, core::EntityId other) {
    const auto a = characters.Get(current);
    const auto b = characters.Get(other);
    return a && b && IsFriend(*a, *b);
}

bool IsAlive(const ICharacterDatabase& characters, core::EntityId current) {
    const auto character = characters.Get(current);
    return character && IsAlive(*character);
}

} // namespace players
