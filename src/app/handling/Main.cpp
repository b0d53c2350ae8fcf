/*
 * Reads the command line and then runs either one special measurement or, for each frame rate, a
 * whole series on a single simulated range. The functions here share that range: each brings the
 * player into position, feeds in keys and mouse movement frame by frame, reads back view, speed or
 * hits, and prints a line or table. They release every key they hold, because the next measurement
 * continues with the same player.
 */
#include "app/handling/EnemyStats.h"
#include "app/handling/Range.h"
#include "app/handling/TeammateStats.h"
#include "app/handling/Trials.h"
#include "core/math/Angles.h"
#include "core/random/RandomProvider.h"
#include "core/text/CommandLine.h"
#include "inventory/items/ItemDatabases.h"

#include <cmath>
#include <cstdio>

// Measures how the game responds to keyboard and mouse during a fight.

namespace {

using app::Range;
using inventory::EWeaponType;
using platform::Key;

// Moves the mouse once, before the first frame, and then only watches, so the percentages show
// over how many frames the view follows.
void PrintTurns(Range& range) {
    for (const core::Vector2 turn : {core::Vector2{30, 0}, core::Vector2{0, 20}}) {
        const bool isAside = turn.x != 0;
        range.FaceEnemy(10);
        const core::Vector2 start = range.View();
        std::printf("turn completed %-8s", isAside ? "sideways" : "up");
        range.Turn(turn);
        for (int picture = 1; picture <= 8; ++picture) {
            range.Frame();
            const core::Vector2 now = range.View();
            // The yaw may wrap around, hence the angle difference: from 350 to 20 degrees is 30,
            // which is 100 % of the turn. The divisor is the component that isn't zero.
            const float share = isAside ? core::DeltaAngle(start.x, now.x) / turn.x : (now.y - start.y) / turn.y;
            std::printf("%5.0f %%", 100 * share);
        }
        std::printf("  in the following frames\n");
    }
}

// Turns away from the enemy, swings back within 0.1 s and clicks zero, one or two frames after the
// swing ends. This shows whether a shot goes where the view has just been turned.
void PrintClicks(Range& range) {
    constexpr float Turns[] = {-90, -60, -30, 30, 60, 90}; // degrees
    range.Draw(inventory::ItemId("Weapon.FX200"));
    for (const int later : {0, 1, 2}) {
        int hits = 0;
        for (const float turn : Turns) {
            range.FaceEnemy(10);
            range.Turn({turn, 0});
            range.Play(0.5);
            range.Load(5);
            const int before = range.hits;
            const int frames = range.FramesIn(0.1);
            // Computed once, so the swing is even: 90 degrees in six frames make 15 per frame.
            const core::Vector2 step = range.AngleToEnemy() * (1.0f / static_cast<float>(frames));
            for (int frame = 1; frame <= frames + later; ++frame) {
                range.Turn(frame <= frames ? step : core::Vector2());
                // The trigger goes down only in the last frame. With six frames of turning and two
                // later, that is the eighth, and the mouse rests in the seventh and eighth.
                range.Hold(Key::MouseLeft, frame == frames + later);
                range.Frame();
            }
            range.Hold(Key::MouseLeft, false);
            range.Play(0.3);
            // The range's counter keeps growing, so it is compared with its value before the
            // click. Each turn adds one at most, even if several bullets hit.
            hits += range.hits > before;
        }
        std::printf("clicks %d frames after a turn%14d of %zu hit\n", later, hits, std::size(Turns));
    }
}

void PrintSteps(Range& range) {
    constexpr float Full = 0.95f; // fraction of the final speed that counts as full speed
    constexpr float Dodging = 4;  // metres per second; fast enough to dodge shots
    // Returns with the key still held, so that a caller can measure what follows at full speed.
    // Each caller has to release it.
    const auto run = [&](Key key) {
        range.MoveToOpenSpace();
        range.Hold(key, true);
        range.Play(0.8);
        return range.Speed().Length();
    };
    for (const auto& [name, key] : {std::pair{"ahead", Key::W}, {"back", Key::S}}) {
        std::printf("speed %-16s%5.1f m/s\n", name, run(key));
        range.Hold(key, false);
    }
    const float speed = run(Key::A);
    // No frame passes between releasing A and pressing D, so the time starts while the player
    // still moves left at full speed.
    range.Hold(Key::A, false);
    range.Hold(Key::D, true);
    const auto dodges = range.Until([&] { return range.Speed().x > Dodging; });
    // Starts where the previous wait ended, so the time to full speed is the sum of both. A speed
    // that isn't reached is printed as infinite.
    const auto rest = range.Until([&] { return range.Speed().x > Full * speed; });
    range.Hold(Key::D, false);
    std::printf("speed %-16s%5.1f m/s; after reversing, %.2f s to reach %.0f m/s and %.2f s to reach full speed\n",
                "sideways", speed, dodges.value_or(INFINITY), Dodging, dodges.value_or(0) + rest.value_or(INFINITY));
}

/// Fires bursts from each gun at an enemy's chest, at several distances, while compensating for the recoil. Prints how
/// many bullets hit.
void PrintSpread(Range& range) {
    constexpr float Distances[] = {4, 7, 10, 20}; // metres
    constexpr int Bursts = 8;
    constexpr double BurstSeconds = 1.2;
    std::printf("%-20s", "bullets on target at");
    for (const char* stance : {"hip", "sights"}) {
        for (const float distance : Distances) {
            std::printf("%8.0f m", distance);
        }
        std::printf(" %-8s", stance);
    }
    std::printf("\n");
    for (const inventory::WeaponItem& weapon : range.Get<inventory::InventoryDatabase>().Weapons) {
        if (weapon.Type == EWeaponType::Melee || weapon.Type == EWeaponType::Fists) {
            continue;
        }
        range.Draw(weapon.ParentId);
        std::printf("%-20s", weapon.ParentId.ToText().c_str());
        // Must keep the order of the heading, hip before sights, or the columns would carry the
        // wrong titles.
        for (const bool isAimed : {false, true}) {
            for (const float distance : Distances) {
                range.Hold(Key::MouseRight, isAimed);
                range.FaceEnemy(distance);
                // Hits and bullets start at zero for each cell, which then adds up all its bursts.
                range.bullets = range.hits = 0;
                // Eight bursts of 1.2 s with pauses of 3 s make 33.6 s of play per cell, and about
                // 269 s for the eight cells of one weapon.
                for (int burst = 0; burst < Bursts; ++burst) {
                    range.Load(100);
                    range.Hold(Key::MouseLeft, true);
                    // Corrects the aim in each frame of the burst, as a player does who pulls
                    // against the recoil.
                    range.Play(BurstSeconds, [&] { range.Turn(range.AngleToEnemy()); });
                    range.Hold(Key::MouseLeft, false);
                    range.Play(3);
                    range.Aim();
                }
                std::printf("%4d/%-5d", range.hits, range.bullets);
            }
            std::printf("%9s", "");
        }
        range.Hold(Key::MouseRight, false);
        std::printf("\n");
    }
}

// The defaults mean a normal run: a count of zero leaves its special measurement out.
struct Arguments {
    std::vector<int32_t> rates{30, 60, 144};
    bool hasSpread = true;
    int32_t matches = 0;
    int32_t enemyMatches = 0;
    int32_t reactions = 0;
    int32_t royales = 0;
    int32_t duels = 0;
    int32_t covers = 0;
    // Empty means a local match, whereas zero means a server without delay.
    std::optional<double> pingSeconds;
};

// clang-format off
constexpr core::Option<Arguments> Options[] = {
    {"[RATE]",       "", "frames per second (default: 30, 60 and 144 in turn)",
        [](Arguments& arguments, std::string_view text) { arguments.rates = {core::ReadCount(text)}; }},
    {"--no-spread",  "", "skip the spread measurements, which take longest",
        [](Arguments& arguments, std::string_view) { arguments.hasSpread = false; }},
    {"--online",    "PING", "play on a server, with this many milliseconds of delay",
        [](Arguments& arguments, std::string_view text) {
            // Milliseconds become seconds, so 60 gives 0.06.
            arguments.pingSeconds = text == "0" ? 0 : core::ReadCount(text) / 1000.0;
        }},
    {"--company",   "N", "play N matches with bots instead, and report how they turn and whether they get in the player's way",
        [](Arguments& arguments, std::string_view text) { arguments.matches = core::ReadCount(text); }},
    {"--enemies",   "N", "play N matches of each mode with bots instead, and report how often they behave like machines",
        [](Arguments& arguments, std::string_view text) { arguments.enemyMatches = core::ReadCount(text); }},
    {"--reactions", "N", "surprise bots N times in each way and mode, and report how fast they react",
        [](Arguments& arguments, std::string_view text) { arguments.reactions = core::ReadCount(text); }},
    {"--royale",    "N", "play N battle royales instead, and report whether the player gets the loot",
        [](Arguments& arguments, std::string_view text) { arguments.royales = core::ReadCount(text); }},
    {"--duels",     "N", "let two equally good players with different connections fight N duels",
        [](Arguments& arguments, std::string_view text) { arguments.duels = core::ReadCount(text); }},
    {"--cover",     "N", "shoot from behind cover with a modified client, and round corners with an honest one, in N places per map",
        [](Arguments& arguments, std::string_view text) { arguments.covers = core::ReadCount(text); }},
};
// clang-format on

void Run(const Arguments& arguments) {
    // The first count above zero decides, in the order of these checks, and the remaining ones are
    // ignored together with the normal series.
    if (arguments.matches > 0) {
        return app::PrintTeammateStats(arguments.matches);
    }
    if (arguments.enemyMatches > 0) {
        return app::PrintBotHabits(arguments.enemyMatches);
    }
    if (arguments.reactions > 0) {
        return app::PrintReactions(arguments.reactions);
    }
    if (arguments.royales > 0) {
        return app::PrintRoyales(arguments.royales);
    }
    if (arguments.duels > 0) {
        return app::PrintDuels(arguments.duels);
    }
    if (arguments.covers > 0) {
        // Takes the middle rate: 60 of the three defaults, or the only one if a rate was given.
        return app::PrintCover(arguments.covers, arguments.rates[arguments.rates.size() / 2],
                               arguments.pingSeconds.value_or(0.06));
    }
    for (const int32_t rate : arguments.rates) {
        // Seeded again before each range is built, so that the results at one rate don't depend on
        // the rates measured before it.
        core::SeedProcess(1);
        Range range(rate, arguments.pingSeconds);
        std::printf("\nAt %d frames per second\n", rate);
        PrintTurns(range);
        PrintClicks(range);
        PrintSteps(range);
        app::PrintShooting(range);
        app::PrintMoving(range);
        // The calls below read the ping without a check, so they rely on a range being online only
        // if it was given one.
        if (range.IsOnline()) {
            app::PrintNetwork(range);
            app::PrintCommands(rate, *arguments.pingSeconds);
            app::PrintFights(rate, *arguments.pingSeconds);
        } else { // online, it would take minutes
            app::PrintDevices(range);
            app::PrintThirdPersonView(rate);
        }
        if (arguments.hasSpread) {
            PrintSpread(range);
        }
        // Shows the results of each rate as soon as they are complete, even when the output goes
        // to a file and is buffered.
        std::fflush(stdout);
    }
}

} // namespace

int main(int count, char** texts) {
    // Skips the program's own name, which comes first among the texts.
    return core::RunProgram(
        "fracas-handling",
        "Plays with simulated keys and mouse at a steady frame rate, and measures turning, clicks, steps and spread.",
        Options, {texts + 1, texts + count}, Run);
}
