#pragma once

#include "menu/Widgets.h"
#include "meta/rewards/LootBoxes.h"
#include "platform/ui/widgets/PriceAndStats.h"

namespace menu {

/// The player's options for one kind of loot box.
struct LootBoxOffer {
    int32_t held = 0;
    bool canBuy = false; // whether the player has enough keys to buy a box
    int32_t price = 0;   // in keys
    int32_t keys = 0;    // owned by the player
};

LootBoxOffer GetOffer(const meta::IInventory& inventory, const meta::ILootBoxController& boxes,
                      const meta::LootBoxModel& box);
/// Returns the kind of loot box to show first: the best one that the player owns, or the best one that the player has
/// enough keys for. If there is neither, returns `otherwise` if it is set, or else the kind that the player is closest
/// to affording.
meta::ELootBoxType GetBestAvailable(const meta::IInventory& inventory, const meta::ILootBoxController& boxes,
                                    const meta::ILootBoxModelDatabase& models,
                                    std::optional<meta::ELootBoxType> otherwise);

/// The buttons for opening a loot box, buying one with keys, and getting more keys. At most one of them is visible.
class LootBoxButtonsView {
public:
    LootBoxButtonsView(platform::Parent parent, const Placement& placement)
        : open(AddButton(parent, placement, "Windows/LootBoxes.Open", "unlock", ButtonKind::Main)),
          openForKeys(parent, placement, "Windows/LootBoxes.Open", "key"),
          getKeys(AddButton(parent, placement, "Windows/LootBoxes.GetKeys", "key")) {}

    void SelectLootBox(const LootBoxOffer& offer) {
        open.Object().SetActive(offer.held > 0);
        openForKeys.button.Object().SetActive(offer.held == 0 && offer.canBuy);
        getKeys.Object().SetActive(offer.held == 0 && !offer.canBuy);
        openForKeys.SetPrice(offer.price, offer.canBuy);
        SetCaption(getKeys, {"Windows/LootBoxes.GetKeys", {{"keys", offer.keys}, {"price", offer.price}}});
    }

    Button& open;
    platform::PriceButton openForKeys;
    Button& getKeys;
};

} // namespace menu
