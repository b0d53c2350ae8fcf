#include "app/game/Game.h"
#include "core/random/RandomProvider.h"
#include "debugging/loopback/LoopbackServer.h"
#include "shell/audio/Sounds.h"

#include <gtest/gtest.h>

#include <map>

namespace {

/// Returns how often each sound was played in a match. Variants of a sound are counted together.
std::map<std::string, int> CountSounds(bool isReplicated) {
    constexpr int FramesPerSecond = 60;
    constexpr int Seconds = 60;
    core::SeedProcess(1);
    app::GameSettings settings{.mode = game::EGameMode::Domination,
                               .language = "English",
                               .seed = 12,
                               .isSample = true,
                               .isReplicated = isReplicated};
    if (isReplicated) {
        settings.matchTools = {debugging::InstallLoopbackServer()};
    }
    app::Game game(settings);
    game.StartMatch();
    std::map<std::string, int> counts;
    core::Lifetime subscriptions;
    game.Match().Get<shell::ISoundController>().OnDebugSoundPlay.Subscribe(
        subscriptions, [&](const shell::DebugSoundData& sound) {
            ++counts[sound.ClipName.substr(0, sound.ClipName.find_last_not_of("0123456789") + 1)];
        });
    for (int frame = 0; frame < Seconds * FramesPerSecond; ++frame) {
        game.Host().Advance(1.0 / FramesPerSecond);
    }
    return counts;
}

} // namespace

TEST(MatchSounds, AreAboutAsFrequentInAReplicatedMatchAsInALocalOne) {
    std::map<std::string, int> itself = CountSounds(false);
    std::map<std::string, int> replicated = CountSounds(true);
    for (const char* sound : {"TakingOurs", "TakingTheirs", "PointOurs", "PointTheirs", "DrawWeapon", "EmptyMagazine",
                              "Return", "BootStone"}) {
        EXPECT_GT(itself[sound], 0) << sound;
        EXPECT_NEAR(replicated[sound], itself[sound], 2 + 0.2 * itself[sound]) << sound;
    }
    EXPECT_GT(itself["Dash"], 0);
    EXPECT_GT(replicated["Dash"], 0) << "sprints are inferred from the speed, so very short ones are missed";
}
