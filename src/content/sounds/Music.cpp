#include "content/sounds/Timbres.h"

#include <array>
#include <cmath>

namespace content {

namespace {

/// Half steps above A1.
float Pitch(int steps) {
    return 55 * std::pow(2.0f, static_cast<float>(steps) / 12);
}

/// A chord of four bars' tune: its root and the third and fifth above, in half steps above A1.
using Chord = std::array<int, 3>;

constexpr int BeatsInBar = 4;

/// Strings that swell and leave again.
Layers Pad(float start, float seconds, const Chord& chord, float bright, float gain) {
    Layers layers;
    for (const int step : chord) {
        for (const float detune : {0.997f, 1.003f}) {
            layers.push_back({.wave = Wave::Saw,
                              .start = start,
                              .rise = seconds * 0.35f,
                              .stay = seconds * 0.45f,
                              .fade = seconds * 0.9f,
                              .gain = gain / 6,
                              .pitch = {Pitch(step + 12) * detune},
                              .above = {160},
                              .below = {bright * 0.5f, bright, seconds / 2},
                              .focus = 0.9f});
        }
    }
    return layers;
}

Layers Bass(float start, float seconds, int step, float gain) {
    return {{.wave = Wave::Saw,
             .start = start,
             .rise = 0.008f,
             .fade = seconds,
             .gain = gain,
             .pitch = {Pitch(step)},
             .below = {700, 160, 0.06f},
             .focus = 1.3f}};
}

Layers Drum(float start, float gain) {
    return After(start, Thump(0.22f, 150, 46, gain)) + After(start, Burst(0.02f, 500, {2200}, gain * 0.25f));
}

Layers Snare(float start, float gain) {
    return After(start, Layers{{.fade = 0.16f, .gain = gain, .above = {900}, .below = {7000, 3500, 0.05f}}}) +
           After(start, Thump(0.1f, 260, 170, gain * 0.8f));
}

Layers Hat(float start, float gain) {
    return {{.start = start, .rise = 0.001f, .fade = 0.05f, .gain = gain, .above = {5500}, .below = {12000}}};
}

/// A voice that sings above the rest.
Layers Lead(float start, float seconds, int step, float gain) {
    Layers layers;
    for (const float detune : {0.996f, 1.004f}) {
        layers.push_back({.wave = Wave::Saw,
                          .start = start,
                          .rise = 0.03f,
                          .stay = seconds * 0.5f,
                          .fade = seconds,
                          .gain = gain,
                          .pitch = {Pitch(step) * detune},
                          .below = {Pitch(step) * 6, Pitch(step) * 2, seconds / 2},
                          .focus = 0.9f});
    }
    return layers;
}

/// Restless and dark. It grows for half of its time, and then finds a tune.
Layers Battle(float beat) {
    constexpr int Half = 16;                                                           // bars
    constexpr Chord First[] = {{12, 15, 19}, {8, 12, 15}, {5, 8, 12}, {7, 11, 14}};    // a minor, F, d minor, E
    constexpr Chord Second[] = {{8, 12, 15}, {10, 14, 17}, {12, 15, 19}, {7, 10, 14}}; // F, G, a minor, e minor
    constexpr int Pulse[] = {0, 0, 12, 0, 0, 7, 0, 12};                                // in eighths above the root
    constexpr int Tune[] = {36, 39, 38, 34, 31, 34, 36, 31, 36, 39, 43, 41, 39, 38, 34, 36}; // two notes for each chord
    Layers music;
    for (int bar = 0; bar < 2 * Half; ++bar) {
        const float start = beat * BeatsInBar * static_cast<float>(bar);
        const bool isSecond = bar >= Half;
        const Chord& chord = (isSecond ? Second : First)[bar / 2 % 4];
        if (bar % 2 == 0) {
            const float bright = isSecond ? 3600.0f : bar < Half / 2 ? 2200.0f : 2900.0f;
            music = music + Pad(start, beat * BeatsInBar * 2, chord, bright, 1);
        }
        for (int eighth = 0; eighth < 8; ++eighth) {
            const float at = start + beat / 2 * static_cast<float>(eighth);
            music = music + Bass(at, beat * 0.8f, chord[0] % 12 + Pulse[eighth], eighth == 0 ? 0.5f : 0.32f) +
                    Hat(at, eighth % 2 == 1 ? 0.13f : 0.07f);
        }
        music = music + Drum(start, 0.8f) + Drum(start + beat * 2.5f, 0.55f);
        if (bar >= 4) {
            music = music + Snare(start + beat, 0.3f) + Snare(start + beat * 3, 0.3f);
        }
        if (isSecond && bar % 2 == 0) {
            const size_t note = static_cast<size_t>(bar - Half);
            music = music + Lead(start, beat * 2.5f, Tune[note], 0.12f) +
                    Lead(start + beat * 3, beat * 4, Tune[note + 1], 0.12f);
        } else if (!isSecond && bar >= Half / 2) { // a figure that turns about the chord
            for (int note = 0; note < 4; ++note) {
                const int step = chord[static_cast<size_t>(note * 2 % 3)] + 24;
                const float at = start + beat * (static_cast<float>(note) + 0.5f);
                music.push_back({.wave = Wave::Triangle,
                                 .start = at,
                                 .rise = 0.01f,
                                 .fade = 0.7f,
                                 .gain = 0.14f,
                                 .pitch = {Pitch(step)}});
            }
        }
    }
    return music;
}

/// Calm and wide, with a slow melody.
Layers Lobby(float beat) {
    constexpr Chord Chords[] = {{8, 12, 15}, {3, 7, 10}, {12, 15, 19}, {10, 14, 17}}; // F, C, a minor, G
    constexpr int Melody[] = {24, 27, 22, 19, 24, 31, 29, 26, 27, 32, 31, 34, 31, 27, 26, 29};
    Layers music;
    for (int bar = 0; bar < 8; ++bar) {
        const float start = beat * BeatsInBar * static_cast<float>(bar);
        const Chord& chord = Chords[bar % 4];
        music = music + Pad(start, beat * BeatsInBar * 1.1f, chord, 2600, 0.9f) +
                Bass(start, beat * 3, chord[0] % 12, 0.4f) + Bass(start + beat * 2.5f, beat, chord[0] % 12 + 12, 0.2f);
        for (int half = 0; half < 2; ++half) {
            const auto note = static_cast<size_t>(bar * 2 + half);
            music = music + After(start + beat * 2 * static_cast<float>(half), Note(Pitch(Melody[note] + 12), 0, 2.2f));
        }
    }
    return music;
}

} // namespace

std::vector<Recipe> MusicRecipes() {
    constexpr float BattleBeat = 60.0f / 104;
    constexpr float LobbyBeat = 60.0f / 76;
    return {
        {.name = "GameMusic",
         .loudness = -20,
         .drive = 1.1f,
         .room = 0.12f,
         .layers = Battle(BattleBeat),
         .loopSeconds = BattleBeat * BeatsInBar * 32,
         .ringsOn = true,
         .isWide = true},
        {.name = "LobbyMusic",
         .loudness = -20,
         .room = 0.3f,
         .layers = Lobby(LobbyBeat),
         .loopSeconds = LobbyBeat * BeatsInBar * 8,
         .ringsOn = true,
         .isWide = true},
    };
}

} // namespace content
