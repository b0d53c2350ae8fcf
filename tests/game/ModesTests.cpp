#include "core/text/EnumName.h"
#include "game/modes/GameModeEventMediator.h"
#include "game/online/NetworkHelper.h"

#include <gmock/gmock.h>

namespace {

struct Switcher : game::IGameModeLoadedSource {
    std::function<void(game::EGameMode)> onLoaded;
    void Subscribe(std::function<void(game::EGameMode)> callback) override { onLoaded = std::move(callback); }
    void Unsubscribe() override { onLoaded = nullptr; }
};

struct ModeListener : game::IGameModeLoadedListener {
    std::vector<game::EGameMode> heard;
    void OnSceneLoaded(game::EGameMode mode) override { heard.push_back(mode); }
};

TEST(GameModeEvents, ReachListenersUntilDisposal) {
    Switcher switcher;
    ModeListener listener;
    game::GameModeEventMediator mediator(switcher, core::List<game::IGameModeLoadedListener>({&listener}));
    switcher.onLoaded(game::EGameMode::Deathmatch);
    EXPECT_THAT(listener.heard, testing::ElementsAre(game::EGameMode::Deathmatch));
    mediator.Dispose();
    EXPECT_FALSE(switcher.onLoaded);
}

TEST(NetworkHelper, SaysWhoDecidesAndWhoSimulates) {
    struct Gameplay : game::IGameplayTypeProvider {
        game::EGameplayType type = {};
        game::EGameplayType GameplayType() const override { return type; }
    } gameplay;
    game::NetworkSettings settings;
    const game::NetworkHelper helper(settings, gameplay);

    using enum game::EGameplayType;
    const struct {
        game::EGameplayType type;
        bool predicts, isMaster, isSimulated, hasIK;
    } rows[] = {
        {Local, true, true, true, false},
        {Replay, false, true, true, false},
        {Network, false, false, false, true},
        {Network, true, false, true, true},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(core::EnumName(row.type));
        gameplay.type = row.type;
        settings.LocalPlayerPrediction = row.predicts;
        EXPECT_EQ(helper.IsNetworkGame(), row.type == Network);
        EXPECT_EQ(helper.IsMasterLogic(), row.isMaster);
        EXPECT_EQ(helper.IsSimulationEnabled(), row.isSimulated);
        EXPECT_EQ(helper.IsNetworkGameWithIKEnabled(), row.hasIK);
    }
}

} // namespace
