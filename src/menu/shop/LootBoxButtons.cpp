/*
 * Works out what the player can do with a loot box and which kind to show first. It reads the
 * inventory, the controller and the model database at the moment of each call and stores nothing.
 */
#include "menu/shop/LootBoxButtons.h"

namespace menu {

LootBoxOffer GetOffer(const meta::IInventory& inventory, const meta::ILootBoxController& boxes,
                      const meta::LootBoxModel& box) {
    return {inventory.GetAmount(meta::LootBoxToCurrency(box.LootBoxType)), boxes.CanBuyLootBox(box.LootBoxType),
            box.Price, inventory.GetAmount(meta::LootBoxToKeyCurrency(box.LootBoxType))};
}

meta::ELootBoxType GetBestAvailable(const meta::IInventory& inventory, const meta::ILootBoxController& boxes,
                                    const meta::ILootBoxModelDatabase& models,
                                    std::optional<meta::ELootBoxType> otherwise) {
    using enum meta::ELootBoxType;
    for (const meta::ELootBoxType type : {Gold, Silver, Bronze}) {
        if (inventory.GetAmount(meta::LootBoxToCurrency(type)) > 0) {
            return type;
        }
    }
    for (const meta::ELootBoxType type : {Gold, Silver, Bronze}) {
        if (boxes.CanBuyLootBox(type)) {
            return type;
        }
    }
    if (otherwise) {
        return *otherwise;
    }
    // Having 30 keys for a price of 40 gives 0.75. The lower bound of 1 prevents a division by
    // zero.
    const auto shareOfPrice = [&](meta::ELootBoxType type) {
        const LootBoxOffer offer = GetOffer(inventory, boxes, *models.Get(type));
        return static_cast<float>(offer.keys) / static_cast<float>(std::max(offer.price, 1));
    };
    // The first of equal shares wins, so a player without any keys gets Gold.
    return std::ranges::max(std::array{Gold, Silver, Bronze}, {}, shareOfPrice);
}

} // namespace menu
