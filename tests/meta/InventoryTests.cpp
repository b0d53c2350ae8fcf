/*
 * Checks the inventory's amounts, its change event and its stored form. The first test leads one
 * item through a chain of changes, each starting from the amount that the step before left. The
 * others cover a listener that throws and stored lists that don't fit together.
 */
#include "core/LogCapture.h"
#include "meta/Player.h"
#include "meta/trade/Inventory.h"

#include <gmock/gmock.h>

namespace meta {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(Inventory, NeverHoldsNegativeOrOverflowingAmounts) {
    Player player;
    auto& inventory = player.Get<IInventory>();
    const TradeItemId item("Consumable.Battery");
    std::vector<std::pair<int32_t, bool>> received;
    core::Lifetime subscriptions;
    inventory.OnCurrencyChange.Subscribe(subscriptions, [&](const InventoryCurrencyEventArgs& change) {
        EXPECT_EQ(change.TradeItemId, item);
        received.emplace_back(change.Quantity, change.IsIncrement);
    });
    const int32_t most = std::numeric_limits<int32_t>::max();
    using Change = void (IInventory::*)(const TradeItemId&, int32_t);
    // The typed pointer selects the overload for items, as Add also accepts currencies. It serves
    // below to tell which steps must be reported as increments.
    const Change add = &IInventory::Add;
    // The order matters: 3 are added, removing -1 is refused, and removing 5 stops at 0. Set then
    // gives 7 without an event and refuses -7, and adding the maximum to 7 ends at the maximum
    // instead of wrapping round.
    const struct {
        const char* name;
        Change change;
        int32_t quantity;
        int32_t left;
        bool isReported;
        bool isLogged;
    } steps[] = {
        {"remove an item never owned", &IInventory::Remove, 1, 0, false, true},
        {"add 0", &IInventory::Add, 0, 0, false, false},
        {"add a negative amount", &IInventory::Add, -1, 0, false, true},
        {"add", &IInventory::Add, 3, 3, true, false},
        {"remove a negative amount", &IInventory::Remove, -1, 3, false, true},
        {"remove more than owned", &IInventory::Remove, 5, 0, true, true},
        {"set", &IInventory::Set, 7, 7, false, false},
        {"set a negative amount", &IInventory::Set, -7, 7, false, true},
        {"add beyond the maximum", &IInventory::Add, most, most, true, false},
    };
    LogCapture log;
    for (const auto& step : steps) {
        received.clear();
        (inventory.*step.change)(item, step.quantity);
        EXPECT_EQ(inventory.GetAmount(item), step.left) << step.name;
        EXPECT_EQ(received.size(), step.isReported ? 1u : 0u) << step.name;
        if (step.isReported) {
            // The event carries the requested quantity and not the actual change: removing 5 while
            // 3 are owned reports 5.
            EXPECT_EQ(received[0], std::pair(step.quantity, step.change == add)) << step.name;
        }
        EXPECT_EQ(log.Take().size(), step.isLogged ? 1u : 0u) << step.name;
    }
    // A currency that the inventory can't hold throws, unlike a bad quantity, which is only
    // logged.
    EXPECT_THROW(inventory.Add(ECurrencyType::Ads, 1), core::KeyNotFoundError);
}

TEST(Inventory, AppliesChangesEvenIfAListenerThrows) {
    Player player;
    auto& inventory = player.Get<IInventory>();
    core::Lifetime subscriptions;
    int eventCount = 0;
    // Subscribed before the counting listener, so the count shows that one failure doesn't keep
    // the event from the other.
    inventory.OnCurrencyChange.Subscribe(subscriptions, [] { throw core::Error("clumsy"); });
    inventory.OnCurrencyChange.Subscribe(subscriptions, [&] { ++eventCount; });
    LogCapture log;
    inventory.Add(ECurrencyType::GoldKey, 2);
    EXPECT_EQ(eventCount, 1);
    EXPECT_EQ(inventory.GetAmount(ECurrencyType::GoldKey), 2);
    EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("clumsy")));
}

TEST(Inventory, IsStoredAsTwoListsAndToleratesDamagedOnes) {
    Player player;
    player.Get<IInventory>().Add(ECurrencyType::Cores, 5);
    player.EndFrame();
    const std::string stored = player.Get<storage::IDataService>().GetString("Inventory", "");
    EXPECT_THAT(stored, HasSubstr("\"_keys\""));
    EXPECT_THAT(stored, HasSubstr("\"_values\""));
    EXPECT_THAT(stored, Not(HasSubstr("IsNull")));

    // Two keys but one value: the negative amount of Cores and the missing amount of GoldKey must
    // both be read as 0.
    Player next(With(player.Disk(), "Inventory",
                     R"({"_keys":[{"_value":"currency.Cores"},{"_value":"currency.GoldKey"}],"_values":[-5]})"));
    EXPECT_EQ(next.Get<IInventory>().GetAmount(ECurrencyType::Cores), 0);
    EXPECT_EQ(next.Get<IInventory>().GetAmount(ECurrencyType::GoldKey), 0);
}

} // namespace meta
