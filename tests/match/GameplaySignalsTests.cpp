#include "match/GameplaySignals.h"

#include <gmock/gmock.h>

namespace match {

namespace {

using Order = std::vector<int>;

struct Plain : core::Implements<IGameStartListener> {
    Plain(Order& order, int name) : order(order), name(name) {}
    void OnGameStart(const GameStartSignal&) override { order.push_back(name); }
    Order& order;
    int name;
};

struct Urgent final : core::Extends<Plain, IGameStartPriorityListener> {
    using Extends::Extends;
    int32_t GameStartListenerPriority() const override { return name; }
};

} // namespace

TEST(GameStart, CallsListenersByPriorityThenInBindingOrder) {
    Order order;
    Plain first(order, 100), last(order, 50);
    Urgent late(order, 10), early(order, 0), again(order, 10);
    GameplaySignalBus bus;
    GameStartSignalHandler handler(bus, core::List<IGameStartListener>({&first, &late, &last, &early}));
    bus.Fire(GameStartSignal{.GameMode = game::EGameMode::Deathmatch});
    EXPECT_THAT(order, testing::ElementsAre(0, 10, 100, 50));
    EXPECT_THROW(GameStartSignalHandler(bus, core::List<IGameStartListener>({&late, &again})), core::DuplicateKeyError);
}

} // namespace match
