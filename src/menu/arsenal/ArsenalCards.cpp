/*
 * Decides which weapons and attachments appear as cards in the arsenal, in which state and order,
 * and what each card displays. Both lists work alike: GetCards filters the catalogue, asks StateOf
 * for each item and sorts the result, and GetContent later turns one card into its picture, name
 * and terms. The state drives both the order and the look, and ContentOf holds what depends on the
 * state alone. Nothing is cached here, so cards must be requested again after a purchase or a
 * change of equipment.
 */
#include "menu/arsenal/ArsenalCards.h"

#include "inventory/ItemsConst.h"
#include "menu/arsenal/CardGrid.h"
#include "shell/language/TranslatorExtensions.h"
#include "shell/resources/IconsDatabaseExtensions.h"

namespace menu {

using namespace platform;
using inventory::AttachmentItem;
using inventory::EAttachmentType;
using inventory::EWeaponType;
using inventory::ItemId;
using inventory::WeaponItem;
namespace Texts = shell::TranslatorExtensions;

namespace {

/// Returns the content that all cards in this state share.
CardContent ContentOf(ECardState state) {
    switch (state) {
    case ECardState::Equipped:
        return {.isMarked = true};
    case ECardState::Owned:
        return {.terms = Owned()};
    case ECardState::Buyable:
        // The price of a buyable card and the level of a locked one differ from card to card, so
        // GetContent fills in those terms.
        return {};
    case ECardState::Locked:
        return {.isDim = true};
    case ECardState::Lootboxed:
        return {.terms = InBoxes(), .isDim = true};
    case ECardState::DailyRewarded:
        return {.terms = {"calendar", "Windows/Arsenal.Daily"}, .isDim = true};
    }
    // Reached only by a value outside the enumeration, since the cases above return.
    throw core::ArgumentOutOfRangeError("Unknown card state.", "state");
}

} // namespace

// Apart from All, the tabs do not overlap. Heavy gathers three weapon types, and a type that no
// case names appears only under All.
bool IsOn(ETabType tab, EWeaponType type) {
    switch (tab) {
    case ETabType::All:
        return true;
    case ETabType::Assault:
        return type == EWeaponType::Rifle;
    case ETabType::Smg:
        return type == EWeaponType::SubmachineGun;
    case ETabType::Shotgun:
        return type == EWeaponType::Shotgun;
    case ETabType::Heavy:
        return type == EWeaponType::SniperRifle || type == EWeaponType::MachineGun ||
               type == EWeaponType::RocketLauncher;
    case ETabType::Pistol:
        return type == EWeaponType::Pistol;
    case ETabType::Melee:
        return type == EWeaponType::Melee;
    }
    return false;
}

bool WeaponCardList::IsInBox(const ItemId& weapon) const {
    for (const meta::LootBoxModel& box : _boxes.Values()) {
        if (std::ranges::count(box.Items, weapon.ToText(), &meta::LootBoxItemModel::ItemId) > 0) {
            return true;
        }
    }
    return false;
}

// The first match wins, so the order of the checks matters: an equipped weapon that is also owned
// counts as equipped, and one that can be bought now is not shown as locked although it has an
// unlock level. A weapon that cannot be obtained in any of these ways has no state and gets no
// card.
std::optional<ECardState> WeaponCardList::StateOf(const ItemId& weapon, const std::vector<ItemId>& buyable) const {
    if (_loadout.WeaponIsEquipped(weapon)) {
        return ECardState::Equipped;
    }
    if (_owned.HasWeapon(weapon)) {
        return ECardState::Owned;
    }
    if (std::ranges::count(buyable, weapon) > 0) {
        return ECardState::Buyable;
    }
    if (meta::FindUnlockLevel(_levels, weapon)) {
        return ECardState::Locked;
    }
    return IsInBox(weapon) ? std::optional(ECardState::Lootboxed) : std::nullopt;
}

std::vector<WeaponCard> WeaponCardList::GetCards(ETabType tab) const {
    // Fetched once here and handed to StateOf, instead of being requested again for each weapon.
    const std::vector<ItemId> buyable = _unlocked.GetAvailableToBuyWeapons();
    std::vector<WeaponCard> cards;
    for (const WeaponItem& weapon : _weapons.GetItems()) {
        // Bare fists are a weapon in the catalogue but not something to choose, so they never get
        // a card.
        if (!weapon.IsEnabled || weapon.ParentId == inventory::ItemsConst::Fist || !IsOn(tab, weapon.Type)) {
            continue;
        }
        if (const auto state = StateOf(weapon.ParentId, buyable)) {
            const inventory::Item* item = _items.Get(weapon.ParentId);
            // A weapon without an unlock level gets NoLevel, and one without an item entry gets
            // the price 0.
            cards.push_back({weapon.ParentId, *state, meta::FindUnlockLevel(_levels, weapon.ParentId).value_or(NoLevel),
                             item ? item->Price : 0});
        }
    }
    std::ranges::sort(cards, {}, [&, first = _loadout.Get().PrimaryWeapon](const WeaponCard& card) {
        // Tuples compare from left to right, and false sorts before true, so within a state the
        // primary weapon comes first. The unlock level counts only from Locked on: of two locked
        // weapons, level 5 precedes level 12, while cards in earlier states all use 0 and go on to
        // rarity and then name.
        return std::tuple(card.state, card.weapon != first, card.state < ECardState::Locked ? 0 : card.unlockLevel,
                          _weapons.Get(card.weapon).Rarity, Texts::GetWeapon(card.weapon).ToText());
    });
    return cards;
}

CardContent WeaponCardList::GetContent(const WeaponCard& card) const {
    CardContent content = ContentOf(card.state);
    content.id = card.weapon.ToText();
    // The picture shows the weapon with the attachments currently fitted to it, so it changes with
    // them.
    content.picture = _pictures.GetWeapon(card.weapon, IdsOf(_fitted.GetAttachmentItems(card.weapon)));
    content.ink = Color{};
    content.name = Texts::GetWeapon(card.weapon);
    // The rarity must have an entry, because the result is used without a check.
    _rarities.Get(_weapons.Get(card.weapon).Rarity)->Paint(content);
    if (card.state == ECardState::Buyable) {
        content.terms = ForPrice(card.price);
    } else if (card.state == ECardState::Locked) {
        content.terms = FromLevel(card.unlockLevel);
    }
    return content;
}

// Tells whether a weapon offers a real choice of this type. A single card would leave nothing to
// choose, so a tab needs at least two.
bool AttachmentCardList::HasTab(const ItemId& weapon, EAttachmentType type) const {
    const EWeaponType weaponType = _weapons.Get(weapon).Type;
    const bool isForBlades = type == EAttachmentType::Blade || type == EAttachmentType::Talisman;
    // The comparison pairs blades and talismans with melee weapons and the other types with
    // firearms: a blade on a rifle gives true != false, and a laser on a katana gives false !=
    // true, so both are excluded. Skins are exempt and fit either kind.
    const bool isExcluded = type == EAttachmentType::Amplifier ||
                            (type != EAttachmentType::Skin && isForBlades != (weaponType == EWeaponType::Melee)) ||
                            (type == EAttachmentType::Stock && weaponType == EWeaponType::Pistol) ||
                            (type == EAttachmentType::Laser &&
                             (weaponType == EWeaponType::SniperRifle || weapon == inventory::ItemsConst::Strip));
    return !isExcluded && GetCards(weapon, type).size() > 1;
}

// A default attachment counts as owned even if the inventory does not list it. Whatever matches no
// earlier case is taken to come from boxes, without a search through them.
ECardState AttachmentCardList::StateOf(const AttachmentItem& item) const {
    return _fitted.IsEquipped(item.AttachmentId)                       ? ECardState::Equipped
           : item.IsDefault || _owned.HasAttachment(item.AttachmentId) ? ECardState::Owned
           : item.IsDailyReward                                        ? ECardState::DailyRewarded
                                                                       : ECardState::Lootboxed;
}

std::vector<AttachmentCard> AttachmentCardList::GetCards(const ItemId& weapon, EAttachmentType type) const {
    std::vector<AttachmentCard> cards;
    for (const AttachmentItem& item : _attachments.Values()) {
        if (item.AttachesTo == weapon && item.Type == type) {
            // The card points to the item in the catalogue instead of copying it, so it must not
            // outlive that item.
            cards.push_back({&item, StateOf(item)});
        }
    }
    // The order is the equipped item, then the default one, then the other owned ones, then those
    // still to be obtained, with each group sorted by rarity. The stable sort keeps items that are
    // equal in all of this in catalogue order, so cards do not swap places between calls.
    std::ranges::stable_sort(cards, {}, [](const AttachmentCard& card) {
        return std::tuple(card.state != ECardState::Equipped, !card.item->IsDefault, card.state > ECardState::Owned,
                          card.item->Rarity);
    });
    return cards;
}

CardContent AttachmentCardList::GetContent(const AttachmentCard& card) const {
    CardContent content = ContentOf(card.state);
    content.id = card.item->AttachmentId.ToText();
    const std::optional<Sprite> picture = _pictures.GetAttachment(*card.item);
    // An attachment without a picture of its own gets the empty slot's icon, drawn in a faint
    // colour to set it apart from real pictures.
    content.picture = picture.value_or(shell::IconsDatabaseExtensions::GetEmptySlotIcon(_icons));
    content.ink = picture ? Color{} : Style::FaintTextColor;
    content.name = Texts::GetAttachment(*card.item);
    _rarities.Get(card.item->Rarity)->Paint(content);
    return content;
}

} // namespace menu
