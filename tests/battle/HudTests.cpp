/*
 * Plays simulated matches and checks three things on the screen: when the round result appears,
 * whether its banner covers announcement lines, and what an interrupted fade does. Each test
 * advances time with Play and then reads the views, so an expectation depends on the seconds
 * played before it.
 */
#include "battle/ReadMatch.h"
#include "battle/hud/BattleFinishing.h"
#include "battle/hud/panels/AnnouncementPanel.h"
#include "battle/hud/panels/RespawnPanel.h"
#include "battle/hud/screen/FullscreenFade.h"
#include "match/Timers.h"
#include "match/states/GameplayStates.h"

#include <gtest/gtest.h>

namespace battle {

TEST(BattleFinishing, ShowsTheResultOnceAfterTheDeathCamera) {
    ReadMatch shown;
    shown.Play(1);
    const auto& view = shown.View<BattleFinishingPanelView>();
    EXPECT_FALSE(view.banner.Object().IsActive());
    int results = 0;
    core::Lifetime subscriptions;
    // Counts the sound instead of setting a flag, so that the last check also fails if the result
    // is presented twice.
    shown.Get<shell::ISoundController>().OnDebugSoundPlay.Subscribe(
        subscriptions, [&](const shell::DebugSoundData& sound) { results += sound.ClipName == "Draw"; });
    shown.Get<players::ICharacterController>().SetHealth(shown.self, 0); // dead players must also see the result
    shown.Play(0.1);
    const platform::Text& back = shown.View<RespawnPanelView>().timer;
    EXPECT_TRUE(back.Get().starts_with("Respawning in")) << back.Get();
    shown.Get<match::ITimer>().SetTime(1);
    shown.Play(0.1);
    EXPECT_EQ(back.Get(), "") << "the match will end before the respawn";
    shown.Get<match::IGameplayFsm>().Switch(match::EGameplayState::GameOver);
    // Split into 2 s and 1 s to bound the delay: the banner must still be hidden after 2 s and be
    // visible after 3 s.
    shown.Play(2);
    EXPECT_FALSE(view.banner.Object().IsActive()) << "the killer is shown first";
    shown.Play(1);
    EXPECT_TRUE(view.banner.Object().IsActive());
    EXPECT_EQ(view.result.Get(), "Draw");
    EXPECT_EQ(results, 1);
    EXPECT_EQ(back.Get(), "Time's up: it's a draw") << "the player won't respawn";
}

TEST(BattleFinishing, LeavesAllAnnouncementsReadable) {
    ReadMatch shown;
    shown.Play(8); // until the announcement at the start has gone
    // Returns the lower and the upper edge of an area on the screen. Y grows upwards, so a line is
    // clear of the banner if its lower edge is at or above the banner's top.
    const auto rows = [](const platform::Rectangle& area) {
        return std::pair(area.ToScreen(area.LocalBox().min).y, area.ToScreen(area.LocalBox().max).y);
    };
    // The height stays at 720, so only the aspect ratio varies: about 1.78, 1.33 and 2.33.
    for (const platform::Vector2 screen : {platform::Vector2{1280, 720}, {960, 720}, {1680, 720}}) {
        shown.host.Interface().SetScreen(screen);
        for (size_t line = 0; line < IAnnouncementDispatcher::MaxAnnouncements; ++line) {
            shown.All<AnnouncementPanelView>().front()->UpdateText(line, {.text = "Windows/Battle.Draw"});
        }
        shown.Get<BattleFinishingPanelPresenter>().Show(match::ERoundResult::Win);
        shown.Play(1.5);
        const auto [bottom, top] = rows(shown.View<BattleFinishingPanelView>().banner);
        const auto lines = shown.View<AnnouncementPanelView>().Object().FindAllInChildren<platform::Stack>();
        ASSERT_EQ(lines.size(), IAnnouncementDispatcher::MaxAnnouncements);
        for (const platform::Stack* line : lines) {
            ASSERT_TRUE(line->Object().IsActive());
            EXPECT_GE(rows(line->Object().Get<platform::Rectangle>()).first, top) << screen.x;
        }
    }
}

TEST(FullscreenFade, ContinuesFromTheCurrentDarknessWhenInterrupted) {
    ReadMatch shown;
    shown.Play(3); // until the fade at the start of the match is over
    const FullscreenFadePanelView& view = *shown.Get<FullscreenFadePanelPresenter>().view;
    auto& fade = shown.Get<IFullscreenFade>();
    EXPECT_FALSE(view.Object().IsActive());

    std::string done;
    fade.FadeToDark(1, [&] { done += "dark "; });
    shown.Play(0.5);
    EXPECT_NEAR(view.panel.alpha, 0.5f, 0.05f);
    // The new fade spreads the remaining darkness over its full second: from 0.5 it reaches 0.25
    // halfway. At the speed of the first fade, it would already be at 0.
    fade.FadeToLight(1, [&] { done += "light "; });
    shown.Play(0.5);
    EXPECT_NEAR(view.panel.alpha, 0.25f, 0.05f);
    shown.Play(0.6);
    EXPECT_FALSE(view.Object().IsActive());
    fade.FadeToDark(0, [&] { done += "at once"; });
    shown.Play(0.1);
    EXPECT_EQ(view.panel.alpha, 1);
    EXPECT_EQ(done, "light at once") << "an interrupted fade must not call back";
}

} // namespace battle
