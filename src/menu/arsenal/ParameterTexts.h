#pragma once

#include "core/text/LocalisedText.h"
#include "players/character/CharacterParameter.h"

namespace menu {

/// A parameter that an item changes, as text: "Recoil", "-30%".
struct ParameterText {
    core::LocalisedText name;
    std::string change;
    bool isBetter = false; // whether the change helps the player
};

/// Whether a parameter's value is a multiplier.
bool IsFactor(players::ECharacterParameter parameter);
/// Whether a lower value is better for the player.
bool IsBurden(players::ECharacterParameter parameter);
/// Whether an ability's value is the fraction of the damage that still gets through: a resistance of 0.3 blocks 70%.
bool IsShare(players::ECharacterParameter parameter, float value);
/// Formats an ability's value: "+ 10.0%", "2.00".
std::string AbilityValueText(players::ECharacterParameter parameter, float value);
/// Returns the text for a parameter. For a multiplier, `change` is the difference from 1 in percent.
ParameterText TextOf(players::ECharacterParameter parameter, float value);

} // namespace menu
