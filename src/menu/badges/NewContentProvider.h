#pragma once

#include "meta/Hints.h"
#include "meta/Stored.h"
#include "meta/levels/UnlockedContent.h"
#include "meta/trade/Inventory.h"
#include "meta/trade/Products.h"
#include "meta/weapons/PlayerWeapons.h"
#include "meta/weapons/Upgrades.h"

#include <set>
#include <variant>

namespace menu {

/// The id of anything that can be new: an attachment, an ability, a weapon, an outfit or an offer.
using Content =
    std::variant<inventory::AttachmentId, inventory::AbilityId, inventory::ItemId, meta::TradeItemId, meta::ProductId>;

/// Tracks content that the player has received or unlocked but not looked at yet.
class NewContentProvider final : public core::Implements<core::IDisposable> {
public:
    NewContentProvider(meta::Stored<meta::PlayerNewContentData>& stored, const meta::IPlayerLevelController& level,
                       const meta::ILevelModelDatabase& levels, const meta::UnlockedAbilitiesProvider& abilities,
                       const meta::UnlockedContentController& unlocked, const meta::NewContent& newContent,
                       meta::IPlayerWeaponsController& weapons, meta::IInventory& inventory,
                       const meta::ITradeItemDatabase& tradeItems, const meta::IProductShelfDatabase& shelves);

    bool IsUnviewed(const Content& content);
    void MarkAsViewed(const Content& content);
    /// Forgets items whose ids `isKnown` rejects, and offers that are no longer in the shop.
    void Retain(const std::function<bool(const std::string& id)>& isKnown);
    void Dispose() override { _lifetime.End(); }

    core::Event<> OnChanged;

private:
    /// Prepares the stored data. For a player who has never had badges, the only new items are the current offers, and
    /// unlocked content that the player hasn't been shown yet.
    void Begin(const meta::NewContent& newContent);
    /// Adds the content unlocked by levels gained since the last call.
    void AddNewContent();
    void OnWeaponAdded(const inventory::ItemId& weapon, bool isBought);
    void Add(const Content& content);
    std::vector<std::string>& ListFor(const Content& content);

    meta::Stored<meta::PlayerNewContentData>& _stored;
    const meta::IPlayerLevelController& _level;
    const meta::ILevelModelDatabase& _levels;
    const meta::UnlockedAbilitiesProvider& _abilities;
    const meta::UnlockedContentController& _unlocked;
    const meta::IProductShelfDatabase& _shelves;
    // Ids of items whose amount in the inventory has changed since this object was created.
    std::set<std::string> _traded;
    core::Lifetime _lifetime;
};

} // namespace menu
