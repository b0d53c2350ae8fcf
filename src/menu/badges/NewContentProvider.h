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

/// Whatever can be new: a part, an ability, a weapon, a character's skin or an offer.
using Content =
    std::variant<inventory::AttachmentId, inventory::AbilityId, inventory::ItemId, meta::TradeItemId, meta::ProductId>;

/// Remembers what the player has got, or can have since the last level, and hasn't looked at yet.
class NewContentProvider final : public core::Implements<core::IDisposable> {
public:
    NewContentProvider(meta::Stored<meta::PlayerNewContentData>& stored, const meta::IPlayerLevelController& level,
                       const meta::ILevelModelDatabase& levels, const meta::UnlockedAbilitiesProvider& abilities,
                       const meta::UnlockedContentController& unlocked, const meta::NewContent& news,
                       meta::IPlayerWeaponsController& weapons, meta::IInventory& inventory,
                       const meta::ITradeItemDatabase& tradeItems, const meta::IProductShelfDatabase& shelves);

    bool IsUnviewed(const Content& content);
    void MarkAsViewed(const Content& content);
    /// Forgets what nobody can look at any more.
    void Retain(const std::function<bool(const std::string& id)>& isKnown);
    void Dispose() override { _lifetime.End(); }

    core::Event<> OnChanged;

private:
    /// Begins to watch. For a player who had no badges before, only the offers are new, and what came with levels that
    /// the player hasn't been told of.
    void Begin(const meta::NewContent& news);
    /// Adds what came with levels since the last time.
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
    std::set<std::string> _traded; // what came or went in the inventory
    core::Lifetime _lifetime;
};

} // namespace menu
