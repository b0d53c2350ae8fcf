/*
 * Keeps saved lists of the ids of content that the player hasn't viewed, one list for each kind of
 * id. Apart from the offers that Begin stores for a new player, ids enter through Add, either on
 * an event or when the level has risen above the stored rank. That second path is checked when
 * IsUnviewed is called. MarkAsViewed and Retain take ids out again.
 */
#include "menu/badges/NewContentProvider.h"

namespace menu {

using inventory::AbilityId;
using inventory::AttachmentId;
using inventory::ItemId;

static std::string IdOf(const Content& content) {
    return std::visit([](const auto& id) { return id.ToText(); }, content);
}

NewContentProvider::NewContentProvider(meta::Stored<meta::PlayerNewContentData>& stored,
                                       const meta::IPlayerLevelController& level,
                                       const meta::ILevelModelDatabase& levels,
                                       const meta::UnlockedAbilitiesProvider& abilities,
                                       const meta::UnlockedContentController& unlocked,
                                       const meta::NewContent& newContent, meta::IPlayerWeaponsController& weapons,
                                       meta::IInventory& inventory, const meta::ITradeItemDatabase& tradeItems,
                                       const meta::IProductShelfDatabase& shelves)
    : _stored(stored), _level(level), _levels(levels), _abilities(abilities), _unlocked(unlocked), _shelves(shelves) {
    Begin(newContent);
    weapons.OnWeaponAdded.Subscribe(_lifetime,
                                    [this](const ItemId& weapon, bool isBought) { OnWeaponAdded(weapon, isBought); });
    weapons.OnUnlockAttachment.Subscribe(_lifetime, [this](const AttachmentId& attachment) { Add(attachment); });
    inventory.OnCurrencyChange.Subscribe(_lifetime,
                                         [this, &tradeItems](const meta::InventoryCurrencyEventArgs& change) {
                                             // Noted for outfits and other items alike, so that
                                             // OnWeaponAdded can recognise a traded weapon. This
                                             // works if the currency change arrives before the
                                             // weapon is added.
                                             _traded.insert(change.TradeItemId.ToText());
                                             const meta::TradeItemEntry* item = tradeItems.TryGet(change.TradeItemId);
                                             if (item && item->Type == meta::ETradeItemType::CharacterSkin) {
                                                 Add(item->Id);
                                             }
                                         });
}

void NewContentProvider::Begin(const meta::NewContent& newContent) {
    meta::PlayerNewContentData& data = _stored.Data();
    int32_t level = _level.Level();
    // With rank 5 at level 7, the data is kept, and levels 6 and 7 are left for AddNewContent.
    if (data.PlayerRank >= 1 && data.PlayerRank <= level) {
        return;
    }
    if (data.PlayerRank < 1) {
        data = {};
        for (const meta::Product* offer : _shelves.OnShelf(meta::EProductShelf::Offers)) {
            data.LimitedOffers.push_back(offer->Id.ToText());
        }
        // If level 3 was shown and the player is at 5, rank 3 is stored, and AddNewContent later
        // handles 4 and 5.
        level = newContent.ShownLevel();
    }
    data.PlayerRank = level; // the stored level is too high if an older saved game has been restored
    _stored.Save();          // now, because the player may gain levels in a match and quit from there
}

void NewContentProvider::AddNewContent() {
    meta::PlayerNewContentData& data = _stored.Data();
    const int32_t from = data.PlayerRank;
    const int32_t to = _level.Level();
    if (from >= to) {
        return;
    }
    // Raised before anything is added, because Add fires OnChanged, and a listener that calls
    // IsUnviewed gets back here. The nested call then returns at the check above instead of going
    // through the same levels again.
    data.PlayerRank = to;
    for (const AbilityId& ability : _abilities.GetAbilities(from, to)) {
        Add(ability);
    }
    for (const meta::LockedContentModel& unlocked : _unlocked.GetUnlockedContent(from + 1, to)) {
        if (unlocked.ContentType == meta::ELockedContentType::Weapon) {
            Add(ItemId(unlocked.ItemId));
        }
    }
    // Add doesn't save an id that is already listed, so this stores the new rank even if no item
    // was added.
    _stored.Save();
}

void NewContentProvider::OnWeaponAdded(const ItemId& weapon, bool isBought) {
    // Weapons that the player starts with as level 1 rewards get no badge. Level 1 must exist in
    // the database.
    const bool isFirst = std::ranges::count(_levels.Get(1)->RewardWeapons, weapon.ToText()) > 0;
    if (!isBought && !isFirst && !_traded.contains(weapon.ToText())) {
        Add(weapon);
    }
}

void NewContentProvider::Add(const Content& content) {
    std::vector<std::string>& list = ListFor(content);
    // A duplicate causes neither a save nor an event.
    if (const std::string id = IdOf(content); std::ranges::count(list, id) == 0) {
        list.push_back(id);
        _stored.Save();
        OnChanged();
    }
}

bool NewContentProvider::IsUnviewed(const Content& content) {
    AddNewContent();
    return std::ranges::count(ListFor(content), IdOf(content)) > 0;
}

void NewContentProvider::MarkAsViewed(const Content& content) {
    if (std::erase(ListFor(content), IdOf(content)) > 0) {
        _stored.Save();
        OnChanged();
    }
}

void NewContentProvider::Retain(const std::function<bool(const std::string& id)>& isKnown) {
    meta::PlayerNewContentData& data = _stored.Data();
    for (auto* list : {&data.Attachments, &data.Abilities, &data.Weapons, &data.Skins}) {
        std::erase_if(*list, std::not_fn(isKnown));
    }
    // Offers are checked against the shelf, not with `isKnown`, because the badge hierarchy has no
    // entries for single offers and would reject them.
    std::erase_if(data.LimitedOffers, [this](const std::string& id) {
        return std::ranges::none_of(_shelves.OnShelf(meta::EProductShelf::Offers),
                                    [&](const meta::Product* offer) { return offer->Id.ToText() == id; });
    });
}

std::vector<std::string>& NewContentProvider::ListFor(const Content& content) {
    meta::PlayerNewContentData& data = _stored.Data();
    // The order must match the alternatives of Content: an ItemId has index 2 and gets Weapons.
    // Reordering just one of them would still compile, but put ids in the wrong lists.
    std::vector<std::string>* const lists[] = {&data.Attachments, &data.Abilities, &data.Weapons, &data.Skins,
                                               &data.LimitedOffers};
    return *lists[content.index()];
}

} // namespace menu
