#pragma once

#include "core/text/LocalisedText.h"
#include "game/modes/GameModes.h"
#include "inventory/Abilities.h"
#include "inventory/Items.h"
#include "meta/levels/Levels.h"
#include "meta/results/Experience.h"

/// What the player calls the things that the game knows by ids and kinds: `name.Set(GetWeapon(item))`.
namespace shell::TranslatorExtensions {

template <class... Parts>
core::LocalisedText Join(const Parts&... parts) {
    return core::LocalisedText((core::ToText(parts) + ...));
}

inline core::LocalisedText GetLanguage(const std::string& language) {
    return Join("Languages/", language);
}

/// The name of any item that a match knows, not of weapons alone.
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
/// What a parameter does for an ability: "Effects/ABILITY.PARAMETER" where it isn't what it does elsewhere.
core::LocalisedText GetAbilityParameter(const inventory::AbilityId& ability, players::ECharacterParameter parameter);

inline core::LocalisedText GetGameMode(game::EGameMode mode) {
    return Join("GameMode.", mode);
}
/// What a mode is about, in a few words.
inline core::LocalisedText GetGameModeGoal(game::EGameMode mode) {
    return Join("GameMode.", mode, ".Goal");
}
inline core::LocalisedText GetGameSubModeName(game::EGameSubMode mode) {
    return Join("GameSubMode.", mode);
}
inline core::LocalisedText GetGameSubModeDescription(game::EGameSubMode mode) {
    return Join("GameSubMode.", mode, ".Description");
}
/// The mode, and its variant where that is not the usual one.
core::LocalisedText GetMatchName(game::EGameMode mode, game::EGameSubMode subMode);
/// What a match is about, in a few words.
core::LocalisedText GetMatchGoal(game::EGameMode mode, game::EGameSubMode subMode);
/// The map's name by that of its scene, SceneLoadingInfo::SceneWithMap.
inline core::LocalisedText GetMapName(std::string_view map) {
    return Join("MapName.", map);
}

inline core::LocalisedText GetRankName(meta::ERankName rank) {
    return Join("Rank.", rank);
}
/// What has brought experience.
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
