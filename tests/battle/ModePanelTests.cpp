/*
 * Checks the texts and signs that the game mode panels show, and how the announcement panel
 * replaces its lines. For the modes, ModeScreen starts a match, the tests kill or move players or
 * set the clock, and Read collects the visible words in the order of the panel's children, so most
 * expected lists depend on that order. The announcement test needs no match: it writes lines into
 * a lone view and moves time on through OnUpdate.
 */
#include "battle/ReadMatch.h"
#include "battle/hud/panels/AnnouncementPanel.h"
#include "battle/modes/DominationPanel.h"
#include "battle/modes/GunfightPanel.h"
#include "match/Timers.h"
#include "match/modes/CapturePoints.h"
#include "physics/PhysTransform.h"
#include "players/damage/DamageServices.h"
#include "reports/FpsQuality.h"

#include <gmock/gmock.h>

namespace battle {

using testing::ElementsAre;
using testing::IsSupersetOf;

namespace {

struct ModeScreen : ReadMatch {
    explicit ModeScreen(game::EGameMode mode) {
        project.Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(mode);
        Play(3.5);
        // Makes self the player with index 0, so that Kill(3, 0) is a kill by the player whose
        // panels are read.
        self = match.Players().front();
    }

    /// Returns all text that is visible in a panel.
    template <class T>
    std::vector<std::string> Read() {
        std::vector<std::string> words;
        for (const platform::Text* text : View<T>().Object().template FindAllInChildren<platform::Text>()) {
            // Hidden and blank texts are skipped, so a word that is absent from an expected list
            // must not be visible.
            if (text->Object().IsActive() && !text->Get().empty()) {
                words.push_back(text->Get());
            }
        }
        return words;
    }
    // Takes indexes into match.Players(). The death comes from damage with a dealer, not from
    // setting the health, so that the kill can be credited to someone.
    void Kill(size_t victim, size_t killer) {
        Get<players::IDamageController>().AddDamage(match.Players().at(victim),
                                                    {.Dealer = match.Players().at(killer), .Amount = 1000});
        Play(0.1);
    }
    void SetTime(float seconds) {
        auto& timer = Get<match::ITimer>();
        // The clock must stand still during the 0.1 s below. Otherwise 125 s would become 124.9 s,
        // and the panel, which rounds down, would show :04 instead of :05.
        timer.SetEnable(false);
        timer.SetTime(seconds);
        Play(0.1);
    }
};

} // namespace

TEST(ModePanels, ShowTeamScoresAndTheTimeLeft) {
    ModeScreen screen(game::EGameMode::Deathmatch);
    using View = DeathmatchGameInfoWithLimitsPanelView;
    // Players 0 and 1 score for one team and player 7 for the other, hence 2 and 1 in each row.
    screen.Kill(9, 0);
    screen.Kill(8, 1);
    screen.Kill(2, 7);
    struct Row {
        float time;
        std::vector<std::string> words;
    };
    // 125 s is 2 minutes and 5 s. 3725 s is 62 minutes and 5 s, and without the full hour the same
    // 02 and :05 remain.
    for (const Row& row : {Row{125, {"02", ":05", "2", "1"}}, Row{3725, {"02", ":05", "2", "1"}}, // hours aren't shown
                           Row{3.5f, {"00", ":03", "2", "1", "3"}}, Row{0, {"2", "1", "3"}}}) {   // no clock at the end
        screen.SetTime(row.time);
        EXPECT_EQ(screen.Read<View>(), row.words) << row.time;
    }
}

TEST(ModePanels, CompareThePlayerWithTheBestOpponentInFreeForAll) {
    ModeScreen screen(game::EGameMode::SoloDeathmatch);
    // Needs a visible clock, because minutes and seconds fill the first two entries. With fewer
    // than two words, begin() + 2 would pass the end.
    const auto read = [&] {
        const auto words = screen.Read<DeathmatchGameInfoWithLimitsPanelView>();
        return std::vector(words.begin() + 2, words.end()); // skips the time
    };
    const auto nameOf = [&](size_t player) {
        return screen.Get<players::IProfileDatabase>().Get(screen.match.Players()[player])->Nickname;
    };
    EXPECT_THAT(read(), ElementsAre("0", "0"));
    screen.Kill(1, 5);
    screen.Kill(2, 5);
    screen.Kill(3, 0);
    screen.Kill(4, 6);
    // Player 5 has two kills, while self and player 6 have one each, so player 5 is the opponent
    // to show.
    EXPECT_THAT(read(), ElementsAre("1", "2", nameOf(5)));
    screen.Kill(7, 0);
    screen.Kill(8, 0);
    EXPECT_THAT(read(), ElementsAre("3", "2", nameOf(5))) << "the player leads and is compared with the runner-up";
    // Player 6 draws level with player 5 at two kills, so the name has to change although the
    // number stays at 2. The death of self doesn't lower its own score of 3.
    screen.Kill(0, 6);
    EXPECT_THAT(read(), ElementsAre("3", "2", nameOf(6))) << "the latest player to reach second place";
}

TEST(ModePanels, NameThePointThatThePlayerIsCapturing) {
    ModeScreen screen(game::EGameMode::Domination);
    using View = DominationGameInfoPanelView;
    // The seconds match anything, as they depend on how long the start of the match took.
    EXPECT_THAT(screen.Read<View>(), ElementsAre("04", testing::_, "0", "0", "A", "B", "C"));
    const auto [id, point] = screen.Get<core::EntitiesContext>().TryGetSingle<match::CapturePoint>();
    const core::Vector3 place = screen.Of<physics::PhysTransform>(id).Position();
    screen.Place(screen.self, place);
    screen.Play(3);
    EXPECT_THAT(screen.Read<View>(), IsSupersetOf({core::Format("Point {0}", point->Name), std::string("29%")}));
    // The last player is an opponent. With both sides at the point, the panel shows its name with
    // an exclamation mark and hides the progress.
    screen.Place(screen.match.Players().back(), place + core::Vector3(1, 0, 0));
    screen.Play(0.2);
    // Braces make a string of two characters, such as A!. Parentheses would take the first
    // character as a repeat count.
    EXPECT_THAT(screen.Read<View>(), testing::Contains(std::string{point->Name, '!'}));
    EXPECT_FALSE(screen.View<View>().progress.Object().IsActive());

    screen.Kill(screen.match.Players().size() - 1, 0);
    // At the earlier rate of 29% in 3 s, the other 71% takes about 7.3 s, so 8 s completes the
    // capture while the news is still visible.
    screen.Play(8);
    EXPECT_THAT(screen.Read<View>(), testing::Contains(core::Format("Point {0} is ours", point->Name)));
    EXPECT_EQ(screen.View<View>().news.Area().alpha, 1);
    screen.Play(3);
    EXPECT_EQ(screen.View<View>().news.Area().alpha, 0);
}

TEST(ModePanels, ShowTheSurvivorsAndWhenToCaptureTheFlag) {
    ModeScreen screen(game::EGameMode::Gunfight);
    using View = GunfightGameInfoPanelView;
    // Writes one character for each sign in a team's row: a minus for a skull and a plus for
    // anything else.
    const auto lives = [&](const Rectangle& background) {
        std::string signs;
        for (const Image* sign : background.Object().FindAllInChildren<Image>()) {
            signs += sign->sprite == Sprite::Symbol("skull") ? '-' : '+';
        }
        return signs;
    };
    screen.Kill(1, 9);
    screen.Kill(9, 0);
    screen.Kill(8, 0);
    // The skull comes last although player 1 is second in the list: the row counts survivors and
    // doesn't show who died.
    EXPECT_EQ(lives(screen.View<View>().allyBackground), "++++-");
    EXPECT_EQ(lives(screen.View<View>().enemyBackground), "+++--");
    EXPECT_FALSE(screen.View<View>().pulse.Object().IsActive());

    // The clock runs out early in the next half second. This starts the flag phase, which has a
    // new clock.
    screen.Get<match::ITimer>().SetTime(0.1f);
    screen.Play(0.5);
    EXPECT_TRUE(screen.View<View>().pulse.Object().IsActive());
    EXPECT_THAT(screen.Read<View>(), ElementsAre("01", ":59", "Take the flag!"))
        << "without a capture, the match would end in a tie";
    const auto& frames = screen.Get<reports::IFpsQualityProvider>();
    const float smooth = frames.AverageFps();
    // Frames of 0.05 s are 20 per second. If the flag phase were left out of the measurement, the
    // average would stay at its old value and the check below would fail.
    screen.frameSeconds = 0.05;
    screen.Play(0.5);
    EXPECT_LT(frames.AverageFps(), smooth) << "frames of the flag phase must count";
    screen.Kill(0, 7);
    EXPECT_THAT(screen.Read<View>(), ElementsAre("01", ":59")) << "dead players can't capture the flag";
    // About 1 s of the flag phase has passed, so a clock that kept running could soon fall to :58.
    screen.Get<match::IGameplayFsm>().Switch(match::EGameplayState::GameOver);
    screen.Play(0.1);
    EXPECT_THAT(screen.Read<View>(), ElementsAre("01", ":59")) << "the clock has stopped";
}

TEST(AnnouncementPanel, ShowsNewMessagesOneAtATime) {
    platform::Host host;
    shell::CanvasProvider canvas(host);
    auto& view = canvas.Add<AnnouncementPanelView>();
    // Ends each text with a bar, so that empty lines still count and a word's position tells its
    // line.
    const auto read = [&] {
        std::string words;
        for (const platform::Text* text : view.Object().FindAllInChildren<platform::Text>()) {
            words += text->Get() + "|";
        }
        return words;
    };
    // An empty string is passed on as a default LocalisedText, which clears the line.
    const auto write = [&](size_t line, const char* words) {
        view.UpdateText(line, {*words ? LocalisedText(Plain(words)) : LocalisedText(), "", HudStyle::Red});
    };
    write(0, "First");
    write(1, "Second");
    EXPECT_EQ(read(), "First|||") << "the second message waits until the first is fully visible";
    view.OnUpdate(0.3f);
    EXPECT_EQ(read(), "First|Second||");
    const auto texts = view.Object().FindAllInChildren<platform::Text>();
    EXPECT_EQ(texts[0]->color, HudStyle::Red);
    EXPECT_EQ(texts[1]->color, HudStyle::White) << "only the first line uses the announcement's colour";
    view.OnUpdate(0.3f);
    write(0, "");
    view.OnUpdate(0.1f);
    EXPECT_EQ(read(), "First|Second||") << "the first line is still fading";
    write(0, "Third");
    view.OnUpdate(0.3f);
    view.OnUpdate(0.3f);
    EXPECT_EQ(read(), "Third|Second||") << "new text interrupts the fade";
    write(0, "");
    write(1, "");
    // Both lines are gone after 0.2 s, whereas the first was still readable after 0.1 s: the
    // fade-out lasts between these times.
    view.OnUpdate(0.2f);
    EXPECT_EQ(read(), "|||");

    write(0, "Fourth");
    write(1, "Old");
    // Stops while the first line is still growing, so that its scale is an intermediate one and a
    // jump to full size would be noticed.
    view.OnUpdate(0.05f);
    const core::Vector3 scale = view.Object().FindInChildren<platform::Plate>()->Object().LocalScale();
    write(0, "");
    EXPECT_EQ(view.Object().FindInChildren<platform::Plate>()->Object().LocalScale(), scale)
        << "the line fades from its current size";
    // Replaces "Old" while it is still waiting for the first line, so "Old" must never appear.
    write(1, "New");
    for (int frame = 0; frame < 4; ++frame) {
        view.OnUpdate(0.3f);
    }
    EXPECT_EQ(read(), "|New||") << "only the latest text is shown";
    write(0, "Match");
    // "Match" has only just begun to appear, so an ordinary second message would wait as "Second"
    // did. The last argument, true, marks text that moves between lines and lets it appear at
    // once.
    view.UpdateText(1, {Plain("Deed"), "", {}, true});
    EXPECT_EQ(read(), "Match|Deed||") << "text from another line doesn't wait";
    view.OnUpdate(0.3f);
    write(2, "Grows");
    write(0, "Next");
    view.UpdateText(1, {Plain("Match"), "", {}, true});
    EXPECT_EQ(read(), "|Match|Grows|") << "text must leave its old line even if the next text has to wait";
}

} // namespace battle
