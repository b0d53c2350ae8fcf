/*
 * Checks which announcements a match makes and how they are laid out on three lines. The first two
 * tests feed a dispatcher through a bare service and read its lines after each new text. The
 * others use AnnouncedMatch, which switches to the wanted mode and subscribes before the match
 * begins. They stage kills, scores and timer values, play some frames and compare the texts that
 * the service has activated. Those texts are not yet filtered: the dispatcher decides what becomes
 * visible, which one test observes separately.
 */
#include "battle/ShownMatch.h"
#include "battle/announcements/AnnouncementDispatcher.h"
#include "core/time/TimestampProvider.h"
#include "match/MatchRules.h"
#include "match/Timers.h"
#include "players/damage/DamageServices.h"

#include <gmock/gmock.h>

namespace battle {

using game::EGameMode;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

TEST(Announcements, FillThreeLinesInOrderOfImportance) {
    struct Speaker final : IAnnouncementService {};
    Speaker speaker;
    AnnouncementDispatcher dispatcher(speaker);
    std::string received;
    core::Lifetime subscriptions;
    dispatcher.OnAnnouncementInfoUpdate.Subscribe(
        subscriptions, [&](const AnnouncementInfo& line) { received += std::to_string(line.IndexPosition); });
    // A deque, because announcements keep pointers to its elements, and push_back on a deque
    // leaves those valid.
    std::deque<AnnouncementDefinition> rows;
    // The first letter of the text decides: E is the end of the match, q a quest and o an
    // achievement of the player. Others, such as M, are critical events of the kind PlayerKills.
    const auto say = [&](const char* text) {
        rows.push_back({.ControllerKind = text[0] == 'E'   ? EAnnouncementControllerKind::GameOver
                                          : text[0] == 'q' ? EAnnouncementControllerKind::QuestCompleted
                                                           : EAnnouncementControllerKind::PlayerKills,
                        .TranslationKey = text,
                        .Importance = text[0] == 'o' || text[0] == 'q' ? EAnnouncementImportance::LocalPlayer
                                                                       : EAnnouncementImportance::Critical});
        speaker.OnActivationAnnouncement({&rows.back(), core::LocalisedText(text), {}});
    };

    struct Step {
        // The new announcement: an achievement of the player ("own"), a quest, a match event or the end of the match.
        // If empty, time passes until all visible lines have expired.
        const char* announced;
        const char* lines;
        const char* received; // indices of the changed lines
    };
    for (const Step& step : {Step{"own1", "own1 - -", "0"},
                             {"own2", "own1 own2 -", "1"},
                             {"own3", "own1 own2 own3", "2"},
                             {"own4", "own4 own1 own2", "012"},
                             {"Match1", "Match1 own4 own1", "012"},
                             {"own5", "Match1 own5 own4", "12"},
                             {"Match2", "Match1 own5 own4", ""},
                             {"Match3", "Match1 own5 own4", ""},
                             {"", "Match2 - -", "012"},
                             {"own6", "Match2 own6 -", "1"},
                             {"", "Match3 - -", "01"},
                             {"Match4", "Match3 - -", ""},
                             {"own7", "Match3 own7 -", "1"},
                             {"End", "End - -", "01"},
                             {"", "- - -", "0"},
                             {"quest1", "quest1 - -", "0"},
                             {"own8", "quest1 own8 -", "1"},
                             {"End", "End quest1 -", "01"},
                             {"quest2", "End quest1 quest2", "2"},
                             {"", "- - -", "012"}}) {
        SCOPED_TRACE(step.announced);
        received.clear();
        if (step.announced[0] != '\0') {
            say(step.announced);
        } else {
            dispatcher.Update(1); // announcements expire five seconds after the first update
            dispatcher.Update(5);
            EXPECT_EQ(received, "") << "announcements are visible for five seconds";
            dispatcher.Update(0.1f);
        }
        std::string lines;
        for (const AnnouncementInfo& line : dispatcher.CurrentAnnouncementInfos()) {
            lines +=
                (lines.empty() ? "" : " ") + (line.Announcement ? line.Announcement->Definition->TranslationKey : "-");
        }
        EXPECT_EQ(lines, step.lines);
        EXPECT_EQ(received, step.received);
    }
}

TEST(Announcements, PutTheBestAchievementFirst) {
    struct Speaker final : IAnnouncementService {};
    Speaker speaker;
    AnnouncementDispatcher dispatcher(speaker);
    std::deque<AnnouncementDefinition> rows;
    // Returns the three lines right after the announcement. No update runs, so nothing expires in
    // this test. A value of kills above 0 marks a multi-kill.
    const auto praise = [&](const char* text, int32_t priority, int32_t kills = 0) {
        rows.push_back({.ControllerKind = EAnnouncementControllerKind::PlayerKills,
                        .TranslationKey = text,
                        .Importance = EAnnouncementImportance::LocalPlayer,
                        .DisplayPriority = priority,
                        .MultiKillCountFrom = kills});
        speaker.OnActivationAnnouncement({&rows.back(), core::LocalisedText(text), {}});
        std::vector<std::string> lines;
        for (const AnnouncementInfo& line : dispatcher.CurrentAnnouncementInfos()) {
            lines.push_back(line.Announcement ? line.Announcement->Definition->TranslationKey : "");
        }
        return lines;
    };
    EXPECT_THAT(praise("one shot", 5), ElementsAre("one shot", "", ""));
    EXPECT_THAT(praise("double", 42, 2), ElementsAre("double", "one shot", ""));
    // Priority 8 is below 42, so the text does not go first but takes the free third line.
    EXPECT_THAT(praise("precise", 8), ElementsAre("double", "one shot", "precise"));
    EXPECT_THAT(praise("triple", 43, 3), ElementsAre("triple", "one shot", "precise"))
        << "the double kill has become a triple kill";
    // All lines are taken now, so a text below the top priority enters on the second line and the
    // last one drops out.
    EXPECT_THAT(praise("streak", 20), ElementsAre("triple", "streak", "one shot"));
    // Equal priorities, 43 and 43: the newer text goes first.
    EXPECT_THAT(praise("revenge", 43), ElementsAre("revenge", "triple", "streak"));
    EXPECT_THAT(praise("quadruple", 44, 4), ElementsAre("quadruple", "revenge", "streak"))
        << "the line of the triple kill has become free";
}

namespace {

/// A match that records its announcements. The first five players are a team, starting with the local player.
struct AnnouncedMatch : ShownMatch {
    // The base class has already started a match, and this constructor switches to the one under
    // test. Listen is tried between single frames, so that the start messages of the new match are
    // not lost.
    explicit AnnouncedMatch(EGameMode mode, std::optional<game::EGameSubMode> variant = {}) {
        players::MatchInfo next = match::GameModeHelper::GetFirstMatch(mode, match.CurrentScene());
        next.GameSubMode = variant.value_or(next.GameSubMode);
        match.SwitchTo(next);
        while (!Listen()) {
            host.Advance(frameSeconds);
        }
    }

    /// Subscribes to the new match before it begins. Returns false as long as the old match is still running.
    bool Listen() {
        auto& service = Get<IAnnouncementService>();
        // The container returns the old service until the switch is done, so a different address
        // tells that the new match is there.
        if (&service == _old) {
            return false;
        }
        service.OnActivationAnnouncement.Subscribe(_subscriptions, [this](const Announcement& announcement) {
            _announced.push_back(announcement.Text.ToText());
        });
        return true;
    }
    // Returns everything announced since the last call, including news from Play calls in between,
    // and empties the list.
    std::vector<std::string> TakeAnnounced(double seconds = 0.1) {
        Play(seconds);
        return std::exchange(_announced, {});
    }
    // Deals hits - 1 blows of 1 and then one of 1000. The default of two hits keeps "One-hit kill"
    // out of the results, while hits = 1 asks for it. The victim must be alive and no longer
    // protected after a spawn.
    void Kill(size_t victim, size_t killer, int hits = 2) {
        for (int hit = 1; hit <= hits; ++hit) {
            Get<players::IDamageController>().AddDamage(
                Id(victim), {.Dealer = Id(killer), .Timestamp = Now(), .Amount = hit == hits ? 1000.0f : 1.0f});
        }
    }
    void Hurt(size_t victim, size_t dealer, float amount) {
        Get<players::IDamageController>().AddDamage(Id(victim),
                                                    {.Dealer = Id(dealer), .Timestamp = Now(), .Amount = amount});
    }
    core::EntityId Id(size_t player) { return match.Players().at(player); }
    double Now() { return Get<core::ITimeProvider>().Realtime(); }

private:
    // Initialized after the base class and before the constructor body, so it holds the service of
    // the first match. Only its address is compared.
    const IAnnouncementService* _old = &Get<IAnnouncementService>();
    core::Lifetime _subscriptions;
    std::vector<std::string> _announced;
};

} // namespace

TEST(Announcements, ReportTheEventsOfATeamDeathmatch) {
    AnnouncedMatch game(EGameMode::Deathmatch);
    // The limit is changed before the first frame is played, because the opening text names it.
    game.Get<match::MatchRules>().ScoreLimit = 5;
    EXPECT_THAT(game.TakeAnnounced(3), ElementsAre("First team to 5 kills wins"));
    game.Kill(5, 0, 1);
    EXPECT_THAT(game.TakeAnnounced(), UnorderedElementsAre("First blood", "One-hit kill", "Your team scores first"));
    game.Kill(1, 9);
    EXPECT_THAT(game.TakeAnnounced(), ElementsAre());
    game.Kill(6, 0);
    EXPECT_THAT(game.TakeAnnounced(), ElementsAre("Double kill"));
    // Lets the time for a multi-kill run out, so the third kill counts as a streak and not as a
    // triple kill.
    game.Play(4);
    game.Kill(7, 0);
    EXPECT_THAT(game.TakeAnnounced(), ElementsAre("3-kill streak"));
    // Player 0 does most of the damage but player 2 gets the kill, hence the assist. The score is
    // then 4 to 1 with a limit of 5.
    game.Hurt(8, 0, 60);
    game.Hurt(8, 2, 20);
    game.Play(0.1);
    game.Kill(8, 2, 1);
    EXPECT_THAT(game.TakeAnnounced(), ElementsAre("Assist", "One more kill to win"));
    game.Kill(3, 9);
    EXPECT_THAT(game.TakeAnnounced(), ElementsAre("One more kill to win")) << "the player's team still needs one kill";
    game.Get<match::ITimer>().SetTime(30.5f);
    EXPECT_THAT(game.TakeAnnounced(3), ElementsAre("30 seconds left"));
    game.Kill(9, 0);
    EXPECT_THAT(game.TakeAnnounced(), ElementsAre("You hit the score limit", "Quest complete: Win a match"));
    game.Get<match::ITimer>().SetTime(10.5f);
    game.Play(4);
    game.Kill(5, 0, 1);
    EXPECT_THAT(game.TakeAnnounced(1), ElementsAre()) << "the match is over";
}

TEST(Announcements, ReportABigLeadWheneverItIsReachedEvenByTwoKillsAtOnce) {
    AnnouncedMatch game(EGameMode::Deathmatch);
    game.Get<match::MatchRules>().ScorePerKill = 3;
    game.Get<match::MatchRules>().ScoreLimit = 50;
    game.TakeAnnounced(3);
    // Player 1 does the killing, because kills by the local player would add personal messages
    // such as "Double kill".
    game.Kill(5, 1);
    game.Kill(6, 1);
    EXPECT_THAT(game.TakeAnnounced(), ElementsAre("Your team scores first"));
    // The lead is never exactly 10 in this test, so crossing the mark has to count, not being
    // equal to it.
    game.Kill(7, 1);
    game.Kill(8, 1);
    EXPECT_THAT(game.TakeAnnounced(), ElementsAre("Your team is 10 ahead")) << "the lead has grown from 6 to 12";
    game.Kill(2, 9);
    EXPECT_THAT(game.TakeAnnounced(), ElementsAre()) << "the lead has shrunk to 9";
    game.Kill(9, 1);
    EXPECT_THAT(game.TakeAnnounced(), ElementsAre("Your team is 10 ahead")) << "the lead is 12 again";
}

TEST(Announcements, DoNotRepeatAScoreMessageThatIsWaitingOrVisible) {
    AnnouncedMatch game(EGameMode::Deathmatch);
    game.Get<match::MatchRules>().ScoreLimit = 5;
    int timesShown = 0;
    core::Lifetime subscription;
    game.Get<IAnnouncementDispatcher>().OnAnnouncementInfoUpdate.Subscribe(
        subscription, [&](const AnnouncementInfo& line) {
            // Counts updates of visible lines and not activations by the service, which may repeat
            // the text.
            timesShown += line.Announcement && line.Announcement->Text.ToText() == "One more kill to win";
        });
    game.Play(3);
    for (const size_t victim : {5, 6, 7, 8}) {
        game.Kill(victim, 1);
    }
    game.Play(0.5);
    // The score is now 4 to 1, which asks for the same message again while the first one is still
    // waiting.
    game.Kill(2, 9);
    game.Play(0.5);
    EXPECT_EQ(timesShown, 0) << "earlier messages are still visible";
    // The time limit lets the test fail instead of running forever if the message never comes.
    while (timesShown == 0 && game.Now() < 60) {
        game.Play(0.1);
    }
    game.Kill(3, 9);
    // Longer than the five seconds for which a message is visible, so a wrongly queued copy would
    // show up.
    game.Play(8);
    EXPECT_EQ(timesShown, 1);
    game.Kill(4, 9);
    game.Play(0.5);
    EXPECT_EQ(timesShown, 2) << "a reminder, after the first message has expired";
}

TEST(Announcements, NameTheNewLeaderInFreeForAll) {
    AnnouncedMatch game(EGameMode::SoloDeathmatch);
    EXPECT_THAT(game.TakeAnnounced(3), ElementsAre("Free-for-all: first to 15 kills wins"));
    for (const size_t victim : {2, 3, 4, 5, 6, 7}) {
        game.Kill(victim, 1);
        game.Play(0.02);
    }
    EXPECT_THAT(game.TakeAnnounced(), ElementsAre()) << "too few kills to announce a leader";
    game.TakeAnnounced(6); // until the victims have respawned and can be hurt
    for (const size_t victim : {2, 3, 4, 5, 6, 7}) {
        game.Kill(victim, 0);
    }
    const std::string news = game.Get<players::IProfileDatabase>().Get(game.self)->Nickname + " takes the lead";
    // The 6 seconds also let the victims respawn, so that player 2 can be killed once more for a
    // lead of 7 to 6.
    EXPECT_THAT(game.TakeAnnounced(6), testing::Not(testing::Contains(news))) << "both players have six kills";
    game.Kill(2, 0);
    EXPECT_THAT(game.TakeAnnounced(), testing::Contains(news));
}

TEST(Announcements, DescribeTheVariantAtTheStart) {
    // The 5 seconds in the last text come from CaptureTheFlagDuration in SetNumbers.
    AnnouncedMatch game(EGameMode::Gunfight, game::EGameSubMode::GunfightHill);
    EXPECT_THAT(game.TakeAnnounced(0.5), ElementsAre("The hill: One flag, with respawns", "Take the flag and hold it",
                                                     "The flag is up: hold it for 5 seconds"));
}

TEST(Announcements, WarnAtTheStartIfThePlayersDeathEndsTheMatch) {
    for (const bool isOnline : {false, true}) {
        AnnouncedMatch game(EGameMode::Gunfight);
        // Set before the next frame is played, since the opening text depends on it.
        game.Get<players::MatchInfo>().IsReplicated = isOnline;
        EXPECT_THAT(game.TakeAnnounced(0.5),
                    ElementsAre(isOnline ? "You only have one life: survive with your team to win"
                                         : "You only have one life: if you die, you lose"));

        AnnouncedMatch killZone(EGameMode::Gunfight, game::EGameSubMode::GunfightKillZone);
        killZone.Get<players::MatchInfo>().IsReplicated = isOnline;
        EXPECT_THAT(killZone.TakeAnnounced(0.5),
                    ElementsAre("Kill zone: One life and no flag",
                                isOnline ? "Last team alive wins" : "Last team alive wins. If you die, you lose"));
    }
}

TEST(Announcements, NameTheDeathsThatLostTheMatch) {
    for (const bool isOnline : {false, true}) {
        AnnouncedMatch game(EGameMode::Gunfight);
        game.TakeAnnounced(3);
        for (const size_t victim : {1, 2, 3, 4}) {
            game.Kill(victim, 9);
        }
        game.TakeAnnounced();
        // Changed only now, so the text must depend on the value at the moment of defeat.
        game.Get<players::MatchInfo>().IsReplicated = isOnline;
        game.Kill(0, 9);
        EXPECT_THAT(game.TakeAnnounced(1),
                    ElementsAre(isOnline ? "Nobody on your team survived" : "You died, so you lose the match"));
    }
}

TEST(Announcements, ReportADrawWhenBothTeamsReachTheScoreLimit) {
    AnnouncedMatch game(EGameMode::Domination);
    game.TakeAnnounced(3);
    for (const game::EPlayerTeam team : {game::EPlayerTeam::Alpha, game::EPlayerTeam::Bravo}) {
        // Both scores are added before the next frame, so neither team is seen winning first.
        game.Get<match::IDominationScoreController>().AddScore(team, 1000);
    }
    EXPECT_THAT(game.TakeAnnounced(), ElementsAre("Both teams hit the score limit"));
}

TEST(Announcements, ReportADrawWhenTimeRunsOutInTheHillVariant) {
    AnnouncedMatch game(EGameMode::Gunfight, game::EGameSubMode::GunfightHill);
    game.TakeAnnounced(2);
    game.Get<match::ITimer>().SetTime(30.5f);
    EXPECT_THAT(game.TakeAnnounced(1), ElementsAre("30 seconds left"));
    // Nobody has taken the flag, so running out of time leaves no winner.
    game.Get<match::ITimer>().SetTime(0.5f);
    EXPECT_THAT(game.TakeAnnounced(1), ElementsAre("Time's up: it's a draw"));
}

TEST(Announcements, OmitTheNumberOfSurvivorsInMatchesWithRespawns) {
    AnnouncedMatch game(EGameMode::Gunfight, game::EGameSubMode::GunfightHill);
    game.TakeAnnounced(10);
    // Leaves players 0 and 9 alive, the situation that is announced for both teams in a match with
    // one life.
    for (const size_t victim : {1, 2, 3, 4, 5, 6, 7, 8}) {
        game.Kill(victim, victim < 5 ? 9 : 0);
    }
    EXPECT_THAT(game.TakeAnnounced(),
                testing::Not(testing::Contains(testing::AnyOf("One enemy left", "Last one alive on your team"))));
}

TEST(Announcements, ReportTheEventsOfAGunfightUntilItsEnd) {
    AnnouncedMatch game(EGameMode::Gunfight);
    EXPECT_THAT(game.TakeAnnounced(3), ElementsAre("You only have one life: if you die, you lose"));
    // Four of five enemies fall to a teammate, which keeps the local player's own kill messages
    // out of the list.
    for (const size_t victim : {5, 6, 7, 8}) {
        game.Kill(victim, 1);
    }
    EXPECT_THAT(game.TakeAnnounced(), ElementsAre("One enemy left"));
    for (const size_t victim : {1, 2, 3, 4}) {
        game.Kill(victim, 9);
    }
    EXPECT_THAT(game.TakeAnnounced(), ElementsAre("Last one alive on your team"));
    // Just above the mark of 10, so one second is enough to cross it. The 0.1 set later runs out
    // within the half second played.
    game.Get<match::ITimer>().SetTime(10.5f);
    EXPECT_THAT(game.TakeAnnounced(1), ElementsAre("Bombs go off in 10 seconds. Then take the flag!"));
    game.Get<match::ITimer>().SetTime(0.1f);
    EXPECT_THAT(game.TakeAnnounced(0.5), ElementsAre("The flag is up: hold it for 5 seconds"));
    game.Kill(0, 9);
    EXPECT_THAT(game.TakeAnnounced(1), ElementsAre("You died, so you lose the match"));
}

} // namespace battle
