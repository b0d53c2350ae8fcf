#pragma once

#include "menu/arsenal/ArsenalCards.h"
#include "menu/badges/NewContentProvider.h"
#include "menu/badges/Notifications.h"
#include "menu/loadout/AbilityWindow.h"

#include <map>
#include <optional>

namespace menu {

/// The badge of a tab of the arsenal.
NotificationElemId ArsenalTab(ETabType tab);

/// What lies under one badge: a thing that can be new, others below it, or both.
struct ContentHolder {
    std::optional<Content> content;
    std::vector<const ContentHolder*> below;

    bool ExistIn(NewContentProvider& content) const;
    /// Who looks at a thing hasn't seen yet what lies below it. Who looks at a group has seen each in it.
    void MarkAsViewed(NewContentProvider& content) const;
};

/// What lies under which badge, from the main window down to the card. Only what has a card is there.
class NotificationHierarchy final {
public:
    NotificationHierarchy(const inventory::IWeaponItemsDatabase& weapons, const AttachmentCardList& parts,
                          const AbilityList& abilities, const meta::ITradeItemDatabase& tradeItems)
        : _weapons(weapons), _parts(parts), _abilities(abilities), _tradeItems(tradeItems) {}

    void Create();
    /// What lies under a badge; null for one that isn't there.
    const ContentHolder* ContentOf(const NotificationElemId& id) const;

private:
    ContentHolder& Add(ContentHolder& above, const NotificationElemId& id, std::optional<Content> content = {});
    /// Adds a weapon with its parts, on each tab that shows it.
    void AddWeapon(const inventory::WeaponItem& weapon);
    void AddAbilities(ContentHolder& button, meta::ELoadoutButtonType place);

    const inventory::IWeaponItemsDatabase& _weapons;
    const AttachmentCardList& _parts;
    const AbilityList& _abilities;
    const meta::ITradeItemDatabase& _tradeItems;
    std::map<NotificationElemId, ContentHolder> _holders;
};

} // namespace menu
