#pragma once

#include "menu/arsenal/ArsenalCards.h"
#include "menu/badges/NewContentProvider.h"
#include "menu/badges/Notifications.h"
#include "menu/loadout/AbilityWindow.h"

#include <map>
#include <optional>

namespace menu {

/// Returns the badge id of a tab in the arsenal.
NotificationElemId ArsenalTab(ETabType tab);

/// The content of a badge: an item that can be new, other badges below it, or both.
struct ContentHolder {
    std::optional<Content> content;
    std::vector<const ContentHolder*> children;

    bool ExistIn(NewContentProvider& content) const;
    /// Marks the badge's own item as viewed, but nothing below it. If the badge has no item, does the same for each
    /// badge directly below it.
    void MarkAsViewed(NewContentProvider& content) const;
};

/// The content of all badges, from the main window down to individual cards. Items without a card are left out.
class NotificationHierarchy final {
public:
    NotificationHierarchy(const inventory::IWeaponItemsDatabase& weapons, const AttachmentCardList& parts,
                          const AbilityList& abilities, const meta::ITradeItemDatabase& tradeItems)
        : _weapons(weapons), _parts(parts), _abilities(abilities), _tradeItems(tradeItems) {}

    void Create();
    /// Returns the content of a badge, or null if the id is unknown.
    const ContentHolder* ContentOf(const NotificationElemId& id) const;

private:
    ContentHolder& Add(ContentHolder& parent, const NotificationElemId& id, std::optional<Content> content = {});
    /// Adds a weapon and its attachments to every tab that shows the weapon.
    void AddWeapon(const inventory::WeaponItem& weapon);
    void AddAbilities(ContentHolder& button, meta::ELoadoutButtonType slot);

    const inventory::IWeaponItemsDatabase& _weapons;
    const AttachmentCardList& _parts;
    const AbilityList& _abilities;
    const meta::ITradeItemDatabase& _tradeItems;
    std::map<NotificationElemId, ContentHolder> _holders;
};

} // namespace menu
