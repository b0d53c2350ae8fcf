#include "shell/language/TranslatorExtensions.h"

#include "core/Errors.h"
#include "core/text/Languages.h"
#include "match/GameModeHelper.h"

#include <algorithm>

namespace shell::TranslatorExtensions {

core::Words GetWeaponShortName(const inventory::ItemId& item) {
    core::Words name = Join("Weapons/", item, ".Short");
    return core::Languages::Shared().Has(name.Key()) ? name : GetWeapon(item);
}

core::Words GetAttachment(const inventory::AttachmentItem& item) {
    if (item.IsDefault) {
        return "Attachments/Default";
    }
    if (item.IsSkin()) { // "Strip.Skin.Ember"
        const std::string& id = item.AttachmentId.ToText();
        return Join("Attachments/", id.substr(id.find('.') + 1));
    }
    if (item.Template.empty()) {
        return core::Plain("Empty!");
    }
    std::string name = item.Template;
    std::ranges::replace(name, '_', '.');
    return Join("Attachments/", name);
}

core::Words GetMatchName(game::EGameMode mode, game::EGameSubMode subMode) {
    return match::GameModeHelper::IsVariant(mode, subMode)
               ? core::Words("Windows/Results.Mode",
                             {{"mode", GetGameMode(mode)}, {"subMode", GetGameSubModeName(subMode)}})
               : GetGameMode(mode);
}

core::Words GetMatchGoal(game::EGameMode mode, game::EGameSubMode subMode) {
    return match::GameModeHelper::IsVariant(mode, subMode) ? GetGameSubModeDescription(subMode) : GetGameModeGoal(mode);
}

core::Words GetMapName(game::EScene scene) {
    using enum game::EScene;
    switch (scene) {
    case GunfightDay:
    case GunfightNight:
    case DeathmatchDay:
    case DeathmatchNight:
    case SoloDeathmatchDay:
    case SoloDeathmatchNight:
    case BattleRoyale:
        return "MapName.TDM01";
    case Deathmatch02:
    case DominationTDM02:
    case SoloDeathmatch02:
        return "MapName.TDM02";
    case Deathmatch03:
    case SoloDeathmatch03:
        return "MapName.TDM03";
    case GF01:
    case DominationGF01:
    case DeathmatchGF01:
    case SoloDeathmatchGF01:
        return "MapName.GF01";
    case GF02:
    case DominationGF02:
    case DeathmatchGF02:
    case SoloDeathmatchGF02:
        return "MapName.GF02";
    case Domination01:
        return "MapName.Domination1";
    case Camp:
    case DeathmatchTestField:
    case Elevation:
    case Menu2D:
    case TutorialChallenge:
    case Tutorial01:
    case DominationTestField:
        return {};
    }
    throw core::ArgumentOutOfRangeError(core::Format("There is no map {0}", static_cast<int>(scene)), "scene");
}

} // namespace shell::TranslatorExtensions
