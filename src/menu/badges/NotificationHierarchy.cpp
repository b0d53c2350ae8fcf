/*
 * Builds the tree of badges and finds out whether there is anything new below one of them. Create
 * fills the map of holders and links them by pointer, from the battle button down to single cards.
 * Queries then walk down these links and ask NewContentProvider about each item, so no result is
 * stored here. Until Create has run, ContentOf finds nothing.
 */
#include "menu/badges/NotificationHierarchy.h"

#include "inventory/ItemsConst.h"

namespace menu {

using inventory::EAttachmentType;
using meta::ELoadoutButtonType;

// Calls `call` with each enumerator of E, which must be described with Boost.Describe.
template <class E, class F>
static void ForEach(F call) {
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<E>>([&](auto member) { call(member.value); });
}

NotificationElemId ArsenalTab(ETabType tab) {
    return NotificationElemId(core::Format("ArsenalTab.{0}", tab));
}

bool ContentHolder::ExistIn(NewContentProvider& provider) const {
    return (content && provider.IsUnviewed(*content)) ||
           std::ranges::any_of(children, [&](const ContentHolder* each) { return each->ExistIn(provider); });
}

// A tab has no item, so the call reaches its weapon cards. Each card marks its weapon and stops
// there, which leaves new attachments unviewed.
void ContentHolder::MarkAsViewed(NewContentProvider& provider) const {
    if (content) {
        return provider.MarkAsViewed(*content);
    }
    for (const ContentHolder* each : children) {
        each->MarkAsViewed(provider);
    }
}

// Call this once, because a second run would link the children again.
void NotificationHierarchy::Create() {
    ContentHolder& battle = _holders[Badges::MainMenuBattleButton];

    ContentHolder& loadout = Add(battle, Badges::LoadoutButton);
    AddAbilities(Add(loadout, Badges::ActiveAbilityButton), ELoadoutButtonType::Active);
    AddAbilities(Add(loadout, Badges::PassiveAbilityButton), ELoadoutButtonType::Passive1);
    ContentHolder& arsenal = Add(loadout, Badges::ArsenalLoadoutButton);
    ForEach<ETabType>([&](ETabType tab) { Add(arsenal, ArsenalTab(tab)); });
    for (const inventory::WeaponItem& weapon : _weapons.GetItems()) {
        // Weapons skipped here stay unknown to ContentOf, so NotificationSystem drops their ids
        // from the saved lists at startup.
        if (weapon.IsEnabled && weapon.ParentId != inventory::ItemsConst::Fist) {
            AddWeapon(weapon);
        }
    }
    ContentHolder& skins = Add(loadout, Badges::ChangeSkinButton);
    for (const meta::TradeItemEntry& item : _tradeItems.Values()) {
        if (item.Type == meta::ETradeItemType::CharacterSkin) {
            Add(skins, NotificationElemId::From(item.Id), item.Id);
        }
    }

    ContentHolder& shop = Add(battle, Badges::ShopButton);
    // This badge is never visible, because the shop has no cards for offers.
    Add(shop, NotificationElemId::From(meta::EProductShelf::Offers));
}

void NotificationHierarchy::AddAbilities(ContentHolder& button, ELoadoutButtonType slot) {
    for (const UnlockableAbility& ability : _abilities.Get(slot)) {
        Add(button, NotificationElemId::From(ability.id), ability.id);
    }
}

void NotificationHierarchy::AddWeapon(const inventory::WeaponItem& weapon) {
    const inventory::ItemId& id = weapon.ParentId;
    // Created without Add, because a card can have several parents. The tabs share this one
    // holder, so viewing the weapon in one tab clears it in the others too.
    ContentHolder& card = _holders[NotificationElemId::From(id)];
    card.content = id;
    ForEach<ETabType>([&](ETabType tab) {
        if (IsOn(tab, weapon.Type)) {
            _holders[ArsenalTab(tab)].children.push_back(&card);
        }
    });
    ForEach<EAttachmentType>([&](EAttachmentType type) {
        // The attachments window always opens with skins, however few there are.
        if (type != EAttachmentType::Skin && !_parts.HasTab(id, type)) {
            // Leaves only the lambda, so the loop goes on with the next type.
            return;
        }
        ContentHolder& kind = Add(card, NotificationElemId::From(id, type));
        for (const AttachmentCard& part : _parts.GetCards(id, type)) {
            Add(kind, NotificationElemId::From(part.item->AttachmentId), part.item->AttachmentId);
        }
    });
}

ContentHolder& NotificationHierarchy::Add(ContentHolder& parent, const NotificationElemId& id,
                                          std::optional<Content> content) {
    // Pointers to holders stay valid while the map grows, because std::map doesn't move its
    // elements. An id added under two parents gives one shared holder.
    ContentHolder& holder = _holders[id];
    holder.content = std::move(content);
    parent.children.push_back(&holder);
    return holder;
}

const ContentHolder* NotificationHierarchy::ContentOf(const NotificationElemId& id) const {
    // Uses find because operator[] would insert an empty holder for an unknown id.
    const auto found = _holders.find(id);
    return found == _holders.end() ? nullptr : &found->second;
}

} // namespace menu
