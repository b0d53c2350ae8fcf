#include "battle/ReadMatch.h"
#include "battle/hud/FightPanel.h"

#include <gtest/gtest.h>

namespace battle {

TEST(FightPanel, ForgetsWhomOneAimedAtWhenOneDies) {
    core::SeedProcess(1);
    ReadMatch shown;
    shown.Play(1);
    shown.Place(shown.self, {22, 0, -35});
    shown.Place(shown.enemy, {22, 0, -31});
    shown.Play(0.3);
    const platform::SceneObject& label = shown.View<FightPanelView>().aimedName.Object();
    ASSERT_TRUE(label.IsActive());

    shown.Get<players::ICharacterController>().SetHealth(shown.self, 0);
    shown.Play(0.1);
    ASSERT_TRUE(IsDead(shown.Of<players::Character>(shown.self)));
    shown.Place(shown.enemy, {-22, 0, -31});
    shown.Play(10, [&] { EXPECT_FALSE(label.IsActive()); });
    EXPECT_TRUE(IsAlive(shown.Of<players::Character>(shown.self)));
}

} // namespace battle
