#pragma once

#include "core/text/Words.h"
#include "game/modes/GameModes.h"
#include "inventory/Abilities.h"
#include "inventory/Items.h"
#include "meta/levels/Levels.h"
#include "meta/results/Experience.h"

/// What the player calls the things that the game knows by ids and kinds: `name.Set(GetWeapon(item))`.
namespace shell::TranslatorExtensions {

template <class... Parts>
core::Words Join(const Parts&... parts) {
    return core::Words((core::ToText(parts) + ...));
}

inline core::Words GetLanguage(const std::string& language) {
    return Join("Languages/", language);
}

/// The name of any item that a match knows, not of weapons alone.
inline core::Words GetWeapon(const inventory::ItemId& item) {
    return Join("Weapons/", item);
}
core::Words GetAttachment(const inventory::AttachmentItem& item);
inline core::Words GetAttachmentType(inventory::EAttachmentType type) {
    return Join("AttachmentType.", type);
}
inline core::Words GetDamageType(inventory::EDamageType type) {
    return Join("DamageType.", type);
}
inline core::Words GetRarity(inventory::ERarity rarity) {
    return Join("Rarity.", rarity);
}
inline core::Words GetCurrency(inventory::ECurrencyType currency) {
    return Join("Currency.", currency);
}

inline core::Words GetAbility(const inventory::AbilityId& ability) {
    return Join("Abilities/Ability.", ability);
}
inline core::Words GetPassiveAbilityDescription(const inventory::AbilityId& ability) {
    return Join("Abilities/Ability.", ability, ".Description");
}
inline core::Words GetCharacterParameter(players::ECharacterParameter parameter) {
    return Join("Effects/", parameter);
}
/// What a parameter does for an ability: "Effects/ABILITY.PARAMETER" where it isn't what it does elsewhere.
core::Words GetAbilityParameter(const inventory::AbilityId& ability, players::ECharacterParameter parameter);

inline core::Words GetGameMode(game::EGameMode mode) {
    return Join("GameMode.", mode);
}
/// What a mode is about, in a few words.
inline core::Words GetGameModeGoal(game::EGameMode mode) {
    return Join("GameMode.", mode, ".Goal");
}
inline core::Words GetGameSubModeName(game::EGameSubMode mode) {
    return Join("GameSubMode.", mode);
}
inline core::Words GetGameSubModeDescription(game::EGameSubMode mode) {
    return Join("GameSubMode.", mode, ".Description");
}
/// The mode, and its variant where that is not the usual one.
core::Words GetMatchName(game::EGameMode mode, game::EGameSubMode subMode);
/// What a match is about, in a few words.
core::Words GetMatchGoal(game::EGameMode mode, game::EGameSubMode subMode);
/// The map's name by that of its scene, SceneLoadingInfo::SceneWithMap.
inline core::Words GetMapName(std::string_view map) {
    return Join("MapName.", map);
}

inline core::Words GetRankName(meta::ERankName rank) {
    return Join("Rank.", rank);
}
/// What has brought experience.
inline core::Words GetSourceExp(meta::ESourceExperienceType source) {
    return Join("SourceExp.", source);
}
inline core::Words GetQuest(std::string_view quest, int32_t goal) {
    return core::Words("Quests/" + std::string(quest), {{"goal", goal}});
}
inline core::Words GetContextTooltip(std::string_view tooltip) {
    return Join("Tutorial/ContextTooltip.", tooltip);
}

} // namespace shell::TranslatorExtensions
