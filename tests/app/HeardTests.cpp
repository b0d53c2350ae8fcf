/*
 * Plays a one-minute sample match from fixed seeds and checks which sounds begin and where, both
 * locally and replicated through a loopback server. Listen runs the match and passes each frame's
 * new sounds to a callback. One test reduces these to totals per sound name and compares the two
 * kinds of match, and the other compares positions within the frame in which a sound began.
 */
#include "app/game/Game.h"
#include "battle/players/PlayerPositions.h"
#include "core/random/RandomProvider.h"
#include "debugging/loopback/LoopbackServer.h"
#include "shell/audio/Sounds.h"

#include <gtest/gtest.h>

#include <map>

namespace {

using Sounds = std::vector<shell::DebugSoundData>;

/// Plays a minute of a match, and calls `onFrame` after each frame with the sounds that began in it.
template <class F>
void Listen(bool isReplicated, F onFrame) {
    constexpr int FramesPerSecond = 60;
    constexpr int Seconds = 60;
    core::SeedProcess(1);
    app::GameSettings settings{.mode = game::EGameMode::Domination,
                               .language = "English",
                               .seed = 5,
                               .isSample = true,
                               .isReplicated = isReplicated};
    if (isReplicated) {
        settings.matchTools = {debugging::InstallLoopbackServer()};
    }
    app::Game game(settings);
    game.StartMatch();
    Sounds sounds;
    // Declared after the list of sounds, so it ends first: the callback refers to that list.
    core::Lifetime subscriptions;
    game.Match().Get<shell::ISoundController>().OnDebugSoundPlay.Subscribe(
        subscriptions, [&](const shell::DebugSoundData& sound) { sounds.push_back(sound); });
    for (int frame = 0; frame < Seconds * FramesPerSecond; ++frame) {
        game.Host().Advance(1.0 / FramesPerSecond);
        // The exchange leaves the list empty, so a sound is reported in one frame only.
        onFrame(game.Match(), std::exchange(sounds, {}));
    }
}

/// Returns how often each sound was played in a match. Variants of a sound are counted together.
std::map<std::string, int> CountSounds(bool isReplicated) {
    std::map<std::string, int> counts;
    Listen(isReplicated, [&](core::Container&, const Sounds& sounds) {
        for (const shell::DebugSoundData& sound : sounds) {
            // Cuts off trailing digits: in "Jump12" the last other character is at index 3, so
            // four characters remain, "Jump".
            ++counts[sound.ClipName.substr(0, sound.ClipName.find_last_not_of("0123456789") + 1)];
        }
    });
    return counts;
}

} // namespace

TEST(MatchSounds, AreAboutAsFrequentInAReplicatedMatchAsInALocalOne) {
    std::map<std::string, int> itself = CountSounds(false);
    std::map<std::string, int> replicated = CountSounds(true);
    for (const char* sound : {"TakingOurs", "TakingTheirs", "PointOurs", "PointTheirs", "DrawWeapon", "EmptyMagazine",
                              "Return", "BootStone", "Jump", "Land"}) {
        EXPECT_GT(itself[sound], 0) << sound;
        // With 50 local sounds the tolerance is 2 + 10, so 38 to 62 pass. The constant 2 keeps
        // rare sounds from failing over a difference of one or two.
        EXPECT_NEAR(replicated[sound], itself[sound], 2 + 0.2 * itself[sound]) << sound;
    }
    EXPECT_GT(itself["Dash"], 0);
    EXPECT_GT(replicated["Dash"], 0) << "sprints are inferred from the speed, so very short ones are missed";
}

TEST(MatchSounds, OfRespawnsComeFromTheNewPositionInAReplicatedMatch) {
    int respawns = 0;
    Listen(true, [&](core::Container& match, const Sounds& sounds) {
        const auto& positions = match.Get<battle::IPlayerPositionHelper>();
        for (const shell::DebugSoundData& sound : sounds) {
            if (!sound.ClipName.starts_with("Return")) {
                continue;
            }
            // Stays infinite if there are no players, which fails the check below.
            float nearest = INFINITY; // distance to a player, in metres
            for (auto&& [player, _] : match.Get<core::EntitiesContext>().All<players::Player>()) {
                nearest = std::min(nearest, positions.GetCenterPosition(player).distance(*sound.Position));
            }
            EXPECT_LT(nearest, 1);
            ++respawns;
        }
    });
    // Without this, a match with no respawns would pass unchecked.
    EXPECT_GT(respawns, 5);
}
