#include "battle/ReadMatch.h"
#include "battle/hud/BattleFinishing.h"
#include "match/states/GameplayStates.h"

#include <gtest/gtest.h>

namespace battle {

TEST(BattleFinishing, SaysOnceWhoHasWon) {
    core::SeedProcess(1);
    ReadMatch shown;
    shown.Play(1);
    const auto& view = shown.View<BattleFinishingPanelView>();
    EXPECT_FALSE(view.banner.Object().IsActive());
    int results = 0;
    core::Lifetime listening;
    shown.Get<shell::ISoundController>().OnDebugSoundPlay.Subscribe(
        listening, [&](const shell::DebugSoundData& sound) { results += sound.ClipName == "Draw"; });
    shown.Get<players::ICharacterController>().SetHealth(shown.self, 0); // the dead must know it, too
    shown.Play(0.1);
    shown.Get<match::IGameplayFsm>().Switch(match::EGameplayState::GameOver);
    shown.Play(2);
    EXPECT_TRUE(view.banner.Object().IsActive());
    EXPECT_EQ(view.result.Get(), "A draw");
    EXPECT_EQ(results, 1);
}

} // namespace battle
