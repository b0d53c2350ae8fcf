/*
 * Chooses text keys where the key depends on the data, with a fallback to a more general text.
 */
#include "shell/language/TranslatorExtensions.h"

#include "core/text/Languages.h"
#include "match/GameModeHelper.h"

#include <algorithm>

namespace shell::TranslatorExtensions {

core::LocalisedText GetAbilityParameter(const inventory::AbilityId& ability, players::ECharacterParameter parameter) {
    // The specific key has the form "Effects/ABILITY.PARAMETER"; if no text exists for it, the
    // result is the text for "Effects/PARAMETER".
    core::LocalisedText own = Join("Effects/", ability, ".", parameter);
    return core::Languages::Shared().Has(own.Key()) ? own : GetCharacterParameter(parameter);
}

core::LocalisedText GetAttachment(const inventory::AttachmentItem& item) {
    if (item.IsDefault) {
        return "Attachments/Default";
    }
    if (item.IsSkin()) {
        // The key leaves out the weapon's name: "Strip.Skin.Ember" becomes "Attachments/Skin.Ember".
        const std::string& id = item.AttachmentId.ToText();
        // An id without a dot is kept whole: find() returns npos, and npos + 1 wraps around to 0.
        return Join("Attachments/", id.substr(id.find('.') + 1));
    }
    if (item.Template.empty()) {
        return core::Plain("Empty!");
    }
    std::string name = item.Template;
    // Templates use underscores where the keys have dots: "Scope_Red" would become
    // "Attachments/Scope.Red".
    std::ranges::replace(name, '_', '.');
    return Join("Attachments/", name);
}

core::LocalisedText GetMatchName(game::EGameMode mode, game::EGameSubMode subMode) {
    // Only a variant needs the combined text, which receives both names as parameters.
    return match::GameModeHelper::IsVariant(mode, subMode)
               ? core::LocalisedText("Windows/Results.Mode",
                                     {{"mode", GetGameMode(mode)}, {"subMode", GetGameSubModeName(subMode)}})
               : GetGameMode(mode);
}

core::LocalisedText GetMatchGoal(game::EGameMode mode, game::EGameSubMode subMode) {
    return match::GameModeHelper::IsVariant(mode, subMode) ? GetGameSubModeDescription(subMode) : GetGameModeGoal(mode);
}

} // namespace shell::TranslatorExtensions
