#pragma once

#include "core/text/LocalisedText.h"
#include "game/modes/GameModes.h"
#include "inventory/Abilities.h"
#include "inventory/Items.h"
#include "meta/levels/Levels.h"
#include "meta/results/Experience.h"

/// Localised names and descriptions for ids and enum values: `name.Set(GetWeapon(item))`.
namespace shell::TranslatorExtensions {

template <class... Parts>
core::LocalisedText Join(const Parts&... parts) {
    return core::LocalisedText((core::ToText(parts) + ...));
}

inline core::LocalisedText GetLanguage(const std::string& language) {
    return Join("Languages/", language);
}

/// Returns the name of any item in a match, not just of weapons.
inline core::LocalisedText GetWeapon(const inventory::ItemId& item) {
    return Join("Weapons/", item);
}
core::LocalisedText GetAttachment(const inventory::AttachmentItem& item);
inline core::LocalisedText GetAttachmentType(inventory::EAttachmentType type) {
    return Join("AttachmentType.", type);
}
inline core::LocalisedText GetDamageType(inventory::EDamageType type) {
    return Join("DamageType.", type);
}
inline core::LocalisedText GetRarity(inventory::ERarity rarity) {
    return Join("Rarity.", rarity);
}
inline core::LocalisedText GetCurrency(inventory::ECurrencyType currency) {
    return Join("Currency.", currency);
}

inline core::LocalisedText GetAbility(const inventory::AbilityId& ability) {
    return Join("Abilities/Ability.", ability);
}
inline core::LocalisedText GetPassiveAbilityDescription(const inventory::AbilityId& ability) {
    return Join("Abilities/Ability.", ability, ".Description");
}
inline core::LocalisedText GetCharacterParameter(players::ECharacterParameter parameter) {
    return Join("Effects/", parameter);
}
/// Returns the text "Effects/ABILITY.PARAMETER" if the ability has its own description for this parameter, otherwise
/// the general one.
core::LocalisedText GetAbilityParameter(const inventory::AbilityId& ability, players::ECharacterParameter parameter);

inline core::LocalisedText GetGameMode(game::EGameMode mode) {
    return Join("GameMode.", mode);
}
/// Returns a short description of the mode's goal.
inline core::LocalisedText GetGameModeGoal(game::EGameMode mode) {
    return Join("GameMode.", mode, ".Goal");
}
inline core::LocalisedText GetGameSubModeName(game::EGameSubMode mode) {
    return Join("GameSubMode.", mode);
}
inline core::LocalisedText GetGameSubModeDescription(game::EGameSubMode mode) {
    return Join("GameSubMode.", mode, ".Description");
}
/// Returns the mode's name, followed by the variant unless it is the standard one.
core::LocalisedText GetMatchName(game::EGameMode mode, game::EGameSubMode subMode);
/// Returns a short description of the match's goal.
core::LocalisedText GetMatchGoal(game::EGameMode mode, game::EGameSubMode subMode);
/// Returns a map's name, given the name of its scene (SceneLoadingInfo::SceneWithMap).
inline core::LocalisedText GetMapName(std::string_view map) {
    return Join("MapName.", map);
}

inline core::LocalisedText GetRankName(meta::ERankName rank) {
    return Join("Rank.", rank);
}
/// Returns the name of a source of experience.
inline core::LocalisedText GetSourceExp(meta::ESourceExperienceType source) {
    return Join("SourceExp.", source);
}
inline core::LocalisedText GetQuest(std::string_view quest, int32_t goal) {
    return core::LocalisedText("Quests/" + std::string(quest), {{"goal", goal}});
}
inline core::LocalisedText GetContextTooltip(std::string_view tooltip) {
    return Join("Tutorial/ContextTooltip.", tooltip);
}

} // namespace shell::TranslatorExtensions
