/*
 * Checks that the mediator subscribes when it is constructed, passes a loaded mode on to its
 * listeners and unsubscribes in Dispose. Switcher keeps the callback, so the test can raise the
 * event by hand.
 */
#include "game/modes/GameModeEventMediator.h"

#include <gmock/gmock.h>

namespace {

struct Switcher : game::IGameModeLoadedSource {
    std::function<void(game::EGameMode)> onLoaded;
    void Subscribe(std::function<void(game::EGameMode)> callback) override { onLoaded = std::move(callback); }
    void Unsubscribe() override { onLoaded = nullptr; }
};

struct ModeListener : game::IGameModeLoadedListener {
    std::vector<game::EGameMode> received;
    void OnSceneLoaded(game::EGameMode mode) override { received.push_back(mode); }
};

TEST(GameModeEvents, ReachListenersUntilDisposal) {
    Switcher switcher;
    ModeListener listener;
    game::GameModeEventMediator mediator(switcher, core::List<game::IGameModeLoadedListener>({&listener}));
    switcher.onLoaded(game::EGameMode::Deathmatch);
    EXPECT_THAT(listener.received, testing::ElementsAre(game::EGameMode::Deathmatch));
    mediator.Dispose();
    // Unsubscribe clears the callback, so an empty function proves that it was called.
    EXPECT_FALSE(switcher.onLoaded);
}

} // namespace
