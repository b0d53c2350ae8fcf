/*
 * Measures how far an online player's own game and the server disagree, and prints the result.
 * PrintCorrections moves the player with random keys and takes the largest prediction error of
 * each try; PrintBursts holds the trigger and counts the same attack signals in both matches. They
 * share one Range and run one after the other.
 */
#include "app/handling/Trials.h"
#include "core/random/Random.h"
#include "net/session/PredictedPlayer.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/WeaponSignals.h"

#include <algorithm>
#include <cstdio>
#include <tuple>
#include <vector>

namespace app {

namespace {

using platform::Key;

/// Presses random keys, and returns the greatest distance between the player and their position on the server, in
/// metres.
float PlayRandomly(Range& range, core::Random& random, bool jumps, bool flies) {
    constexpr double Seconds = 3;
    const auto& prediction = range.Get<net::PredictedPlayer>();
    float error = 0;
    const auto play = [&](double seconds) {
        range.Play(seconds, [&] { error = std::max(error, prediction.Error()); });
    };
    for (double passed = 0; passed < Seconds;) {
        // A part lasts 0.1 to 0.4 s. The last one may begin just before 3 s have passed, so a try
        // can take almost 3.4 s.
        const double part = 0.1 + 0.3 * random.NextDouble();
        for (const Key key : {Key::W, Key::A, Key::S, Key::D}) {
            // The keys are drawn independently, so opposite keys can be held together, and in
            // about 18 % of the parts (0.65 to the power of 4) none is.
            range.Hold(key, random.NextDouble() < 0.35);
        }
        range.Hold(Key::F, flies && random.NextDouble() < 0.6);
        if (jumps && random.NextDouble() < 0.4) {
            range.Press(Key::Space);
        }
        play(part);
        passed += part;
    }
    range.Input().ReleaseAll();
    // Errors still count after the release, because the server learns of it later than the
    // player's own game.
    play(1);
    return error;
}

void PrintCorrections(Range& range) {
    constexpr int Tries = 8;
    const core::Vector3 yard(0, 0.1f, -31.5f); // with free space on all sides
    // One generator with a fixed seed serves all tries: they differ from each other, but a new run
    // draws the same numbers.
    core::Random random(1);
    std::printf("metres from the server's position, median and most:");
    for (const auto& [name, jumps, flies] :
         {std::tuple{"on foot", false, false}, {"jumping", true, false}, {"flying", true, true}}) {
        std::vector<float> errors;
        for (int i = 0; i < Tries; ++i) {
            range.Place(range.self, yard, 0);
            // This second isn't measured, so the move to the yard doesn't count as an error.
            range.Play(1);
            errors.push_back(PlayRandomly(range, random, jumps, flies));
        }
        std::ranges::sort(errors);
        // With 8 sorted tries, the median is the fifth smallest, the upper of the two in the
        // middle.
        std::printf(" %s %.1f and %.1f", name, errors[Tries / 2], errors.back());
    }
    std::printf("\n");
}

void PrintBursts(Range& range) {
    constexpr int Bursts = 5;
    int here = 0;
    int there = 0;
    // Declared after the counters that the handlers refer to, so it is destroyed before them.
    core::Lifetime lifetime;
    const auto count = [&](core::Container& match, int& shots) {
        match.Get<players::IPlayerBusSubscriber>().Subscribe<weapons::WeaponAttackSignal>(
            lifetime, [&](const weapons::WeaponAttackSignal& signal) { shots += signal.PlayerId == range.self; });
    };
    count(range.Game().Match(), here);
    count(range.Judge(), there);
    range.Draw(inventory::ItemId("Weapon.Spearhead"));
    for (int burst = 0; burst < Bursts; ++burst) {
        range.Load(60);
        range.Hold(Key::MouseLeft, true);
        range.Play(2);
        range.Hold(Key::MouseLeft, false);
        // Gives the last shots time to reach the server before the next load or the printing.
        range.Play(1);
    }
    std::printf("shots in long bursts       %4d on the screen, %d on the server\n", here, there);
}

} // namespace

void PrintNetwork(Range& range) {
    PrintCorrections(range);
    PrintBursts(range);
}

} // namespace app
