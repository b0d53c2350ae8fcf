/*
 * Drives the warnings of a round's timer by hand, one second per update, and records the sounds as
 * text. The same timer and warnings serve all runs, so the text keeps growing and each check
 * includes the beeps of the runs before.
 */
#include "battle/royale/RoundWarnings.h"
#include "match/Timer.h"

#include <gtest/gtest.h>

namespace battle::royale {

namespace {

struct SoundCapture final : shell::ISoundController {
    void SetSoundVolumeMultiplier(float) override {}
    platform::Voice Play(const game::SoundId& id, const shell::SoundInfo&) override {
        // A single peep is written as 1 and any other sound as 2; a dot marks the moment when all
        // sounds are stopped.
        beeps += id == game::SoundId("BattleRoyaleTimer_OnePeep") ? '1' : '2';
        return {};
    }
    platform::Voice Play(const shell::AudioClipEntry&, const shell::SoundInfo&) override { return {}; }
    void PlayAmbient(const game::SoundId&) override {}
    void StopAll() override { beeps += '.'; }

    std::string beeps;
};

} // namespace

TEST(RoundWarnings, GetMoreUrgentAndStopWithTheTimer) {
    match::Timer timer;
    SoundCapture sounds;
    TimerAnimationController warnings(timer, sounds);
    warnings.Initialize();
    warnings.SetTimeAnimationLevels({30, 10});
    warnings.SetTimeSoundsLevels({30, 20, 10});
    std::vector<std::pair<int, int>> levels; // seconds left, and the level that began then
    core::Lifetime subscriptions;
    const auto count = [&](float from, int seconds) {
        timer.Start(from);
        for (int i = 0; i < seconds; ++i) {
            timer.Update(1);
        }
    };
    count(25, 3);
    EXPECT_EQ(sounds.beeps, "") << "warnings are disabled";
    warnings.Enable = true;
    // The timer shows 31, 30 and 29. The first warning level is 30, so the last two seconds beep.
    count(32, 3);
    EXPECT_EQ(sounds.beeps, "11");
    warnings.OnChangeAnimationLevel.Subscribe(subscriptions,
                                              [&](int32_t level) { levels.emplace_back(timer.IntegerTime(), level); });
    count(28, 28);
    // Of these 28 seconds, 18 beep: eight with the single peep and the last ten with the urgent
    // sound. The dot follows when the timer runs out.
    EXPECT_EQ(sounds.beeps, "11" + std::string(8, '1') + std::string(10, '2') + ".");
    EXPECT_EQ(levels, (std::vector<std::pair<int, int>>{{28, 1}, {10, 2}}))
        << "the first level is reported late, because nobody was subscribed before";
}

} // namespace battle::royale
