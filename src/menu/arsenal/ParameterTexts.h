#pragma once

#include "core/text/LocalisedText.h"
#include "players/character/CharacterParameter.h"

namespace menu {

/// What something changes about a player, in words: "Recoil", "-30 %".
struct ParameterText {
    core::LocalisedText name;
    std::string change;
    bool isBetter = false; // for the player
};

/// Whether a parameter's value is a factor.
bool IsFactor(players::ECharacterParameter parameter);
/// Whether a player wants less of it.
bool IsBurden(players::ECharacterParameter parameter);
/// Whether an ability's value is the share that is left of something, not a factor: of 0.3, seven tenths are taken
/// away.
bool IsShare(players::ECharacterParameter parameter, float value);
/// "+ 10.0 %", "2.00".
std::string AbilityValueText(players::ECharacterParameter parameter, float value);
/// The words for a parameter: of a factor, what it adds or takes.
ParameterText TextOf(players::ECharacterParameter parameter, float value);

} // namespace menu
