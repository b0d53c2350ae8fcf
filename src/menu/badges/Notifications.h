#pragma once

#include "core/text/Format.h"
#include "inventory/Items.h"
#include "meta/trade/Products.h"
#include "platform/ui/Rectangle.h"

// Badges: small lights on what leads to something new, from the main window down to the card. A window says in one line
// what a control stands for:
//
//     tools.NotificationSystem().Notify(view.skin, Badges::ChangeSkinButton);
//
// What lies below what is told in badges/NotificationHierarchy.cpp.

namespace menu {

/// What a badge stands for. The empty one stands for nothing, and is always dark.
class NotificationElemId {
public:
    NotificationElemId() = default;
    explicit NotificationElemId(std::string id) : _id(std::move(id)) {}

    /// The id for a weapon, a part, an ability or a skin.
    template <class Id>
    static NotificationElemId From(const Id& thing) {
        return CreateDynamic(thing.ToText());
    }
    /// The id for a weapon's parts of one kind.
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

/// The badges that are always there. The tabs of the arsenal have theirs from `ArsenalTab`.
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
    /// Gives the control a badge while something new lies there, from now on or until it is told another id.
    virtual void Notify(const platform::Component& control, const NotificationElemId& id) = 0;
    /// The player has looked at what the id stands for.
    virtual void MarkAsViewed(const NotificationElemId& id) = 0;
};

/// The tab that one looks at: its cards show what is new until one turns away from it.
class ViewedTab {
public:
    explicit ViewedTab(INotificationSystem& notifications) : _notifications(notifications) {}

    void TurnTo(const NotificationElemId& tab) {
        TurnAway();
        _tab = tab;
    }
    void TurnAway() { _notifications.MarkAsViewed(std::exchange(_tab, {})); }

private:
    INotificationSystem& _notifications;
    NotificationElemId _tab;
};

} // namespace menu
