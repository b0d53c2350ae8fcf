#include "menu/shop/LootBoxButtons.h"

namespace menu {

LootBoxOffer GetOffer(const meta::IInventory& inventory, const meta::ILootBoxController& boxes,
                      const meta::LootBoxModel& box) {
    return {inventory.GetAmount(meta::LootBoxToCurrency(box.LootBoxType)), boxes.CanBuyLootBox(box.LootBoxType),
            box.Price, inventory.GetAmount(meta::LootBoxToKeyCurrency(box.LootBoxType))};
}

meta::ELootBoxType GetBestAvailable(const meta::IInventory& inventory, const meta::ILootBoxController& boxes,
                                    meta::ELootBoxType otherwise) {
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
    return otherwise;
}

} // namespace menu
