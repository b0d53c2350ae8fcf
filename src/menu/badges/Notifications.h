#pragma once

#include "core/text/Format.h"
#include "inventory/Items.h"
#include "meta/trade/Products.h"
#include "platform/ui/Rectangle.h"

// Badges: small dots on controls that lead to something new, from the main window down to individual cards. One call
// gives a control its badge:
//
//     tools.NotificationSystem().Notify(view.skin, Badges::ChangeSkinButton);
//
// badges/NotificationHierarchy.cpp defines the hierarchy of the badges.

namespace menu {

/// The id of a badge. A badge with a null id is never visible.
class NotificationElemId {
public:
    NotificationElemId() = default;
    explicit NotificationElemId(std::string id) : _id(std::move(id)) {}

    /// Returns the id for a weapon, an attachment, an ability or an outfit.
    template <class Id>
    static NotificationElemId From(const Id& thing) {
        return CreateDynamic(thing.ToText());
    }
    /// Returns the id for a weapon's attachments of one type.
    static NotificationElemId From(const inventory::ItemId& weapon, inventory::EAttachmentType type) {
        return CreateDynamic(core::Format("{0}.{1}", type, weapon));
    }
    static NotificationElemId From(meta::EProductShelf shelf) { return CreateDynamic(core::ToText(shelf)); }
    static NotificationElemId CreateDynamic(const std::string& id) { return NotificationElemId("DNEId." + id); }

    bool IsNull() const { return _id.empty(); }
    const std::string& ToText() const { return _id; }
    auto operator<=>(const NotificationElemId&) const = default;

private:
    std::string _id;

    BOOST_DESCRIBE_CLASS(NotificationElemId, (), (), (), (_id))
};

/// The ids of the badges on buttons. For the arsenal's tabs, see ArsenalTab in NotificationHierarchy.h.
namespace Badges {
inline const NotificationElemId MainMenuBattleButton("MainMenuBattleButton");
inline const NotificationElemId LoadoutButton("LoadoutButton");
inline const NotificationElemId ArsenalLoadoutButton("ArsenalLoadoutButton");
inline const NotificationElemId ActiveAbilityButton("ActiveAbilityButton");
inline const NotificationElemId PassiveAbilityButton("PassiveAbilityButton");
inline const NotificationElemId ChangeSkinButton("ChangeSkinButton");
inline const NotificationElemId ShopButton("ShopButton");
} // namespace Badges

class INotificationSystem {
public:
    virtual ~INotificationSystem() = default;
    /// Shows a badge on a control whenever there is something new under `id`. A later call for the same control
    /// replaces the id.
    virtual void Notify(const platform::Component& control, const NotificationElemId& id) = 0;
    /// Records that the player has looked at the badge's content.
    virtual void MarkAsViewed(const NotificationElemId& id) = 0;
};

/// The open tab. When the player leaves it, all its cards count as viewed and lose their badges.
class ViewedTab {
public:
    explicit ViewedTab(INotificationSystem& notifications) : _notifications(notifications) {}

    void Open(const NotificationElemId& tab) {
        Close();
        _tab = tab;
    }
    void Close() { _notifications.MarkAsViewed(std::exchange(_tab, {})); }

private:
    INotificationSystem& _notifications;
    NotificationElemId _tab;
};

} // namespace menu
