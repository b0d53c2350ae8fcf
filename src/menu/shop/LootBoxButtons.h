#pragma once

#include "menu/Widgets.h"
#include "meta/rewards/LootBoxes.h"
#include "platform/ui/widgets/PriceAndStats.h"

namespace menu {

/// What one can do with a kind of box.
struct LootBoxOffer {
    int32_t held = 0;
    bool canBuy = false; // with the keys that one has
    int32_t price = 0;   // in keys
    int32_t keys = 0;    // that one has
};

LootBoxOffer GetOffer(const meta::IInventory& inventory, const meta::ILootBoxController& boxes,
                      const meta::LootBoxModel& box);
/// The kind that a player wants to see first: the best one held, else the best that the keys would buy. Where nothing
/// can be opened, it is the one that was seen before, or that for which the fewest keys are missing.
meta::ELootBoxType GetBestAvailable(const meta::IInventory& inventory, const meta::ILootBoxController& boxes,
                                    const meta::ILootBoxModelDatabase& models,
                                    std::optional<meta::ELootBoxType> otherwise);

/// Opens a box, for keys if need be, or leads to where there are some. Only one of the three is seen.
class LootBoxButtonsView {
public:
    LootBoxButtonsView(platform::Parent parent, const Placement& place)
        : open(AddButton(parent, place, "Windows/LootBoxes.Open", "unlock", ButtonKind::Main)),
          openForKeys(parent, place, "Windows/LootBoxes.Open", "key"),
          getKeys(AddButton(parent, place, "Windows/LootBoxes.GetKeys", "key")) {}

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
