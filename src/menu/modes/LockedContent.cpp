#include "menu/modes/LockedContent.h"

#include "inventory/Attachments.h"
#include "menu/arsenal/ArsenalWindow.h"
#include "menu/loadout/LoadoutWindow.h"
#include "menu/loadout/SkinShop.h"
#include "menu/modes/GameModeWindow.h"
#include "shell/language/TranslatorExtensions.h"
#include "shell/resources/IconsDatabaseExtensions.h"
#include "shell/scenes/PlacePictures.h"

namespace menu {

using namespace platform;
using meta::ELockedContentType;
using meta::ERewardType;
using meta::LockedContentModel;

namespace {

game::EGameMode ModeOf(ELockedContentType type) {
    for (const match::OfferedMode& mode : match::GameModeHelper::GetAllModes()) {
        if (meta::GetLockedContentType(mode.Mode) == type) {
            return mode.Mode;
        }
    }
    throw core::ArgumentOutOfRangeError(core::Format("{0} is no mode.", type), "contentType");
}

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
    default:
        throw core::ArgumentOutOfRangeError(core::Format("{0} is no item.", type), "contentType");
    }
}

} // namespace

Words LockedContentViewDataBuilder::GetName(const LockedContentModel& content) const {
    return meta::IsGameMode(content.ContentType) ? shell::TranslatorExtensions::GetGameMode(ModeOf(content.ContentType))
                                                 : _info.GetItemName(RewardOf(content.ContentType), content.ItemId);
}

Words LockedContentViewDataBuilder::GetDescription(const LockedContentModel& content) const {
    return meta::IsGameMode(content.ContentType)
               ? shell::TranslatorExtensions::GetGameModeGoal(ModeOf(content.ContentType))
               : _info.GetDescription(RewardOf(content.ContentType), content.ItemId);
}

ItemPicture LockedContentViewDataBuilder::GetPicture(const LockedContentModel& content) const {
    if (meta::IsGameMode(content.ContentType)) {
        const game::EGameMode mode = ModeOf(content.ContentType);
        if (auto picture = shell::PictureOfMode(mode)) {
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
    return rarity == meta::ERarity::None ? Color{0, 0, 0, 0} : _info.GetColor(rarity);
}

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
        return arsenal.OpenDeferred({.WeaponItemId = inventory::GetWeaponId(inventory::AttachmentId(content.ItemId))});
    case ELockedContentType::CharacterSkin:
        return _windows.Window<SkinShopWindowPresenter>().OpenDeferred();
    case ELockedContentType::Ability:
        return _windows.Window<LoadoutWindowPresenter, inventory::AbilityId>().OpenDeferred(
            inventory::AbilityId(content.ItemId));
    default:
        return {};
    }
}

ContentPicture::ContentPicture(Stack& card)
    : _place(AddRectangle(card, "Picture", Placement::Middle({0, 190}))),
      _edge(AddImage(_place, Placement::Middle({190, 190}), Sprite::Line(Style::Corner, 3))),
      _picture(AddImage(_place, Placement::Middle({140, 140}), Sprite::Plain())),
      _name(AddLabel(card, "", {.font = &Font::Bold(), .size = Style::Heading, .align = Align::Middle, .wraps = true})),
      _words(AddLabel(card, "", {.size = Style::Body, .align = Align::Middle, .wraps = true}, Style::FaintInk)) {}

void ContentPicture::Show(const LockedContentViewDataBuilder& data, const LockedContentModel& content) {
    const ItemPicture picture = data.GetPicture(content);
    _picture.sprite = picture.sprite;
    _picture.shades = picture.ink;
    _edge.shades = data.GetRarityColor(content);
    _name.Set(data.GetName(content));
    const Words words = data.GetDescription(content);
    _words.Set(words);
    _words.Object().SetActive(!words.IsEmpty());
}

void ContentLockedPanelPresenter::Open(const LockedContentModel& content) {
    subscribed.End();
    view->content.Show(_data, content);
    view->level.Set(LockedContentViewDataBuilder::GetLockedLevelText(content));
    view->close.OnClick.Subscribe(subscribed, [this] {
        Detach();
        subscribed.End();
    });
}

} // namespace menu
