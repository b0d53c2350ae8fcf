#include "inventory/ItemsConst.h"
#include "meta/results/UsedConsumables.h"
#include "weapons/Consumables.h"

#include <gtest/gtest.h>

namespace meta {

TEST(UsedConsumables, AreRemovedFromTheInventoryOnlyOnce) {
    struct Stock final : IInventory {
        int32_t GetAmount(const TradeItemId&) const override { return amount; }
        void Add(const TradeItemId&, int32_t) override {}
        void Set(const TradeItemId&, int32_t) override {}
        void Remove(const TradeItemId&, int32_t count) override { amount -= count; }

        int32_t amount = 10;
    };
    const core::EntityId self(5);
    Stock stock;
    core::EntitiesContext entities;
    players::LocalPlayerProvider localPlayer;
    ConsumableGameEndHandler handler(localPlayer, stock, entities);
    handler.OnGameLeave({});

    auto consumable = std::make_shared<weapons::Consumable>();
    consumable->ConsumableId = inventory::ItemsConst::Battery;
    entities.Add(self, consumable);
    localPlayer.SetLocal(1, self);
    consumable->UsedCount = 2;
    handler.OnApplicationPause(true, 0);
    EXPECT_EQ(stock.amount, 8);
    consumable->UsedCount = 3;
    handler.OnApplicationPause(false, 9);
    EXPECT_EQ(stock.amount, 8);
    handler.OnApplicationPause(true, 0);
    handler.OnGameLeave({});
    EXPECT_EQ(stock.amount, 7);
    consumable->UsedCount = 4;
    handler.OnApplicationQuit();
    EXPECT_EQ(stock.amount, 6);
    consumable->UsedCount = 5;
    handler.Dispose();
    EXPECT_EQ(stock.amount, 5);
}

} // namespace meta
