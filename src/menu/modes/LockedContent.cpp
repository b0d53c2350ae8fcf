/*
 * Turns a piece of level-locked content, given as a type and an item id, into what the menu shows
 * for it, and fills the panel that explains a lock. Name, kind, description and picture first ask
 * whether the type is a game mode: modes are looked up through ModeOf, other types through
 * RewardOf and the reward info. GetIntentAction makes the same split but then picks a window by
 * type. The panel presenter reads its texts and picture from the builder at the moment it is
 * shown.
 */
#include "menu/modes/LockedContent.h"

#include "inventory/Attachments.h"
#include "menu/arsenal/ArsenalWindow.h"
#include "menu/loadout/LoadoutWindow.h"
#include "menu/loadout/SkinShop.h"
#include "menu/modes/GameModeWindow.h"
#include "shell/language/TranslatorExtensions.h"
#include "shell/resources/IconsDatabaseExtensions.h"

namespace menu {

using namespace platform;
using meta::ELockedContentType;
using meta::ERewardType;
using meta::LockedContentModel;

namespace {

// Inverts GetLockedContentType by trying it on the modes in turn, so the pairs of mode and content
// type needn't be listed a second time. Throws if no mode has this type, so callers check
// IsGameMode first.
game::EGameMode ModeOf(ELockedContentType type) {
    for (const match::PlayableMode& mode : match::GameModeHelper::GetAllModes()) {
        if (meta::GetLockedContentType(mode.Mode) == type) {
            return mode.Mode;
        }
    }
    throw core::ArgumentOutOfRangeError(core::Format("{0} is not a game mode.", type), "contentType");
}

// Throws for game modes too, so callers must rule them out first. A new item type needs a case
// here and in GetIntentAction, which would otherwise return an empty function for it without an
// error.
ERewardType RewardOf(ELockedContentType type) {
    switch (type) {
    case ELockedContentType::Weapon:
        return ERewardType::Weapon;
    case ELockedContentType::WeaponSkin:
        return ERewardType::WeaponSkin;
    case ELockedContentType::CharacterSkin:
        return ERewardType::CharacterSkin;
    case ELockedContentType::Ability:
        return ERewardType::Ability;
    case ELockedContentType::Consumable:
        return ERewardType::Consumables;
    default:
        throw core::ArgumentOutOfRangeError(core::Format("{0} is not an item type.", type), "contentType");
    }
}

} // namespace

LocalisedText LockedContentViewDataBuilder::GetName(const LockedContentModel& content) const {
    return meta::IsGameMode(content.ContentType) ? shell::TranslatorExtensions::GetGameMode(ModeOf(content.ContentType))
                                                 : _info.GetItemName(RewardOf(content.ContentType), content.ItemId);
}

LocalisedText LockedContentViewDataBuilder::GetKind(const LockedContentModel& content) const {
    return meta::IsGameMode(content.ContentType) ? "Windows/NewContent.Mode"
                                                 : _info.GetKind(RewardOf(content.ContentType), content.ItemId);
}

LocalisedText LockedContentViewDataBuilder::GetDescription(const LockedContentModel& content) const {
    return meta::IsGameMode(content.ContentType)
               ? shell::TranslatorExtensions::GetGameModeGoal(ModeOf(content.ContentType))
               : _info.GetDescription(RewardOf(content.ContentType), content.ItemId);
}

ItemImage LockedContentViewDataBuilder::GetPicture(const LockedContentModel& content) const {
    if (meta::IsGameMode(content.ContentType)) {
        const game::EGameMode mode = ModeOf(content.ContentType);
        // A mode may have no picture. Its card then falls back to the icon of the mode's first
        // sub-mode, tinted with the accent colour.
        if (auto picture = _pictures.OfMode(mode)) {
            return {Sprite::Photo(std::move(picture)), Color{}};
        }
        return {
            shell::IconsDatabaseExtensions::GetGameSubModeIcon(_icons, match::GameModeHelper::GetFirstSubMode(mode)),
            Style::Accent};
    }
    return _info.GetItemPicture(RewardOf(content.ContentType), content.ItemId);
}

Color LockedContentViewDataBuilder::GetRarityColor(const LockedContentModel& content) const {
    const meta::ERarity rarity = _rarities.GetRarity(content.ContentType, content.ItemId);
    // Zero alpha is the sign for "no rarity": NewContentUnlockedPanelPresenter::ContentOf tests `a
    // > 0` and chooses another colour if that fails.
    return rarity == meta::ERarity::None ? Color{0, 0, 0, 0} : _info.GetColor(rarity);
}

// Nothing is opened here. The window and its arguments are settled now, and the caller runs the
// returned function later, for example after closing its own panel.
std::function<void()> LockedContentViewDataBuilder::GetIntentAction(const LockedContentModel& content) const {
    if (meta::IsGameMode(content.ContentType)) {
        return _windows.Window<GameModeNeonWindowPresenter, game::EGameMode>().OpenDeferred(
            ModeOf(content.ContentType));
    }
    const auto arsenal = _windows.Window<ArsenalWindowPresenter, ArsenalWindowOpenArgs>();
    switch (content.ContentType) {
    case ELockedContentType::Weapon:
        return arsenal.OpenDeferred({.Selected = inventory::ItemId(content.ItemId)});
    case ELockedContentType::WeaponSkin:
        // The item id is that of the skin, so the weapon it belongs to has to be derived from it
        // before the arsenal can be opened for that weapon.
        return arsenal.OpenDeferred({.WeaponItemId = inventory::GetWeaponId(inventory::AttachmentId(content.ItemId))});
    case ELockedContentType::CharacterSkin:
        return _windows.Window<SkinShopWindowPresenter>().OpenDeferred();
    case ELockedContentType::Ability:
        return _windows.Window<LoadoutWindowPresenter, inventory::AbilityId>().OpenDeferred(
            inventory::AbilityId(content.ItemId));
    case ELockedContentType::Consumable:
        // Armour and other consumables share one content type, so the armour database decides: an
        // id it knows leads to the armour window, any other to the consumables window.
        return _armor.TryGet(inventory::ItemId(content.ItemId))
                   ? _windows.Window<ArmorSelectionWindowPresenter>().OpenDeferred()
                   : _windows.Window<ConsumablesSelectionWindowPresenter>().OpenDeferred();
    default:
        // Callers must test the function before calling it, as
        // NewContentUnlockedPanelPresenter::SetAction does.
        return {};
    }
}

void ContentLockedPanelPresenter::Show(Parent window, const LockedContentModel& content, const LocalisedText& lock) {
    // The panel is reused, so the handler from an earlier Show has to go first. Otherwise one
    // press would run both.
    subscribed.End();
    view->AttachInFront(window);
    const ItemImage picture = _data.GetPicture(content);
    view->picture.sprite = picture.sprite;
    view->picture.tint = picture.ink;
    view->name.Set(_data.GetName(content));
    view->text.Set(_data.GetDescription(content));
    view->lock.Set(lock);
    view->close.OnClick.Subscribe(subscribed, [this] {
        Detach();
        // This must stay the last step, because ending the subscriptions destroys this lambda
        // together with its captured `this`.
        subscribed.End();
    });
}

} // namespace menu
