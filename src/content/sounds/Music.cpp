#include "content/sounds/Synthesis.h"
#include "content/sounds/Timbres.h"

#include <array>
#include <cmath>

namespace content {

namespace {

/// Returns the frequency of the note that is `steps` semitones above A1.
float Pitch(int steps) {
    return 55 * std::pow(2.0f, static_cast<float>(steps) / 12);
}

/// A chord: its root, third and fifth, in semitones above A1.
using Chord = std::array<int, 3>;

constexpr int BeatsInBar = 4;

/// Makes the sound of strings that swell and fade.
Layers Pad(float start, float seconds, const Chord& chord, float bright, float gain) {
    Layers layers;
    for (const int step : chord) {
        for (const float detune : {0.997f, 1.003f}) {
            layers.push_back({.wave = Wave::Saw,
                              .start = start,
                              .attack = seconds * 0.14f,
                              .hold = seconds * 0.86f,
                              .decay = seconds * 1.1f,
                              .gain = gain / 6,
                              .pitch = {Pitch(step + 12) * detune},
                              .highPass = {160},
                              .lowPass = {bright * 0.5f, bright, seconds / 2},
                              .resonance = 0.9f});
        }
    }
    return layers;
}

Layers Bass(float start, float seconds, int step, float gain) {
    return {{.wave = Wave::Saw,
             .start = start,
             .attack = 0.008f,
             .decay = seconds,
             .gain = gain,
             .pitch = {Pitch(step)},
             .lowPass = {700, 160, 0.06f},
             .resonance = 1.3f}};
}

Layers Drum(float start, float gain) {
    return After(start, Thump(0.22f, 150, 46, gain)) + After(start, Burst(0.02f, 500, {2200}, gain * 0.25f));
}

Layers Snare(float start, float gain) {
    return After(start, Layers{{.decay = 0.16f, .gain = gain, .highPass = {900}, .lowPass = {7000, 3500, 0.05f}}}) +
           After(start, Thump(0.1f, 260, 170, gain * 0.8f));
}

Layers Hat(float start, float gain) {
    return {{.start = start, .attack = 0.001f, .decay = 0.07f, .gain = gain, .highPass = {5500}, .lowPass = {12000}}};
}

/// Makes a lead voice that sings above the rest.
Layers Lead(float start, float seconds, int step, float gain) {
    Layers layers;
    for (const float detune : {0.996f, 1.004f}) {
        layers.push_back({.wave = Wave::Saw,
                          .start = start,
                          .attack = 0.03f,
                          .hold = seconds * 0.5f,
                          .decay = seconds,
                          .gain = gain,
                          .pitch = {Pitch(step) * detune},
                          .lowPass = {Pitch(step) * 6, Pitch(step) * 2, seconds / 2},
                          .resonance = 0.9f});
    }
    return layers;
}

/// Makes restless, dark music. It builds up during the first half, and has a melody in the second.
Layers Battle(float beat) {
    constexpr int Half = 16;                                                           // bars
    constexpr Chord First[] = {{12, 15, 19}, {8, 12, 15}, {5, 8, 12}, {7, 11, 14}};    // A minor, F, D minor, E
    constexpr Chord Second[] = {{8, 12, 15}, {10, 14, 17}, {12, 15, 19}, {7, 10, 14}}; // F, G, A minor, E minor
    constexpr int Pulse[] = {0, 0, 12, 0, 0, 7, 0, 12}; // semitones above the root, one for each eighth note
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
                    Hat(at, eighth % 2 == 1 ? 0.9f : 0.5f);
        }
        music = music + Drum(start, 0.8f) + Drum(start + beat * 2.5f, 0.55f);
        if (bar >= 4) {
            music = music + Snare(start + beat, 0.3f) + Snare(start + beat * 3, 0.3f);
        }
        if (isSecond && bar % 2 == 0) {
            const size_t note = static_cast<size_t>(bar - Half);
            music = music + Lead(start, beat * 2.5f, Tune[note], 0.12f) +
                    Lead(start + beat * 3, beat * 4, Tune[note + 1], 0.12f);
        } else if (!isSecond && bar >= Half / 2) {
            // A short figure from the notes of the chord.
            for (int note = 0; note < 4; ++note) {
                const int step = chord[static_cast<size_t>(note * 2 % 3)] + 24;
                const float at = start + beat * (static_cast<float>(note) + 0.5f);
                music.push_back({.wave = Wave::Triangle,
                                 .start = at,
                                 .attack = 0.01f,
                                 .decay = 0.7f,
                                 .gain = 0.14f,
                                 .pitch = {Pitch(step)}});
            }
        }
    }
    return music;
}

/// A note that fits all chords of the battle music.
constexpr int Pedal = 31; // E4, in semitones above A1

/// Makes the layer that is added while a match is close: marching drums, and strings that repeat a single note.
Layers Close(float beat, int bars) {
    constexpr float Toms[] = {1, 0, 0, 0.7f, 0, 0.5f, 0.8f, 0}; // one for each eighth note
    constexpr float Strings[] = {1, 0.4f, 0.4f, 0.8f, 0.4f, 0.4f, 0.8f, 0.4f};
    Layers music;
    for (int eighth = 0; eighth < 8 * bars; ++eighth) {
        const float start = beat / 2 * static_cast<float>(eighth);
        const auto place = static_cast<size_t>(eighth % 8);
        if (Toms[place] > 0) {
            music = music + After(start, Thump(0.3f, 230, 88, 0.6f * Toms[place]) +
                                             Burst(0.05f, 250, {1600, 600}, 0.5f * Toms[place]));
        }
        for (int half = 0; half < 2; ++half) {
            const float gain = half == 0 ? Strings[place] : 0.35f;
            for (const int step : {Pedal, Pedal + 12}) {
                music.push_back({.wave = Wave::Saw,
                                 .start = start + beat / 4 * static_cast<float>(half),
                                 .attack = 0.006f,
                                 .decay = 0.22f,
                                 .gain = 0.8f * gain,
                                 .pitch = {Pitch(step)},
                                 .highPass = {250},
                                 .lowPass = {3800, 1400, 0.05f}});
            }
        }
        if (eighth / 8 % 2 == 1 && place >= 6) {
            // A drum fill before the next two bars.
            music = music + Snare(start, 0.25f) + Snare(start + beat / 4, 0.18f);
        }
    }
    return music;
}

/// Makes the layer that is added in the last half minute: a ticking clock, hi-hats at double speed, and low beats.
Layers Last(float beat, int bars) {
    Layers music;
    for (int sixteenth = 0; sixteenth < 16 * bars; ++sixteenth) {
        const float start = beat / 4 * static_cast<float>(sixteenth);
        music = music + Hat(start, sixteenth % 4 == 0 ? 1.6f : sixteenth % 2 == 0 ? 1.1f : 0.7f);
        if (sixteenth % 4 == 0) {
            music = music + Clack(start, sixteenth % 8 == 0 ? 1650 : 1250, 1);
        }
        if (sixteenth % 16 == 0 || sixteenth % 16 == 6) {
            music = music + After(start, Thump(0.6f, 140, 44, 1.2f) + Burst(0.12f, 120, {900, 300}, 0.8f));
        }
        if (sixteenth % 32 == 0) {
            for (const int step : {Pedal + 12, Pedal + 13, Pedal + 24}) { // a dissonant semitone that swells
                music.push_back({.wave = Wave::Saw,
                                 .start = start,
                                 .attack = beat * 7,
                                 .decay = beat * 1.2f,
                                 .gain = 0.13f,
                                 .pitch = {Pitch(step)},
                                 .highPass = {500},
                                 .lowPass = {1200, 5200, beat * 6}});
            }
        }
    }
    return music;
}

/// Makes calm, wide music in four parts of eight bars: a slow melody, a quiet figure, another melody over other chords,
/// and the first melody again, together with the figure.
Layers Lobby(float beat) {
    constexpr Chord Home[] = {{8, 12, 15}, {3, 7, 10}, {12, 15, 19}, {10, 14, 17}}; // F, C, A minor, G
    constexpr Chord Away[] = {{5, 8, 12}, {12, 15, 19}, {8, 12, 15}, {10, 14, 17}}; // D minor, A minor, F, G
    constexpr int Melody[] = {24, 27, 22, 19, 24, 31, 29, 26, 27, 32, 31, 34, 31, 27, 26, 29};
    constexpr int Other[] = {29, 32, 31, 27, 24, 27, 26, 22, 29, 36, 34, 31, 32, 31, 26, 29};
    Layers music;
    for (int bar = 0; bar < 32; ++bar) {
        const int part = bar / 8;
        const float start = beat * BeatsInBar * static_cast<float>(bar);
        const Chord& chord = (part == 2 ? Away : Home)[bar % 4];
        music = music +
                Pad(start, beat * BeatsInBar, chord,
                    part == 1   ? 1700.0f
                    : part == 2 ? 3000.0f
                                : 2400.0f,
                    0.8f) +
                Bass(start, beat * 3, chord[0] % 12, 0.4f) + Bass(start + beat * 2.5f, beat, chord[0] % 12 + 12, 0.2f);
        if (part == 1 || part == 3) {
            for (int eighth = 0; eighth < 8; ++eighth) { // a figure that goes up and down the chord
                constexpr size_t NoteOrder[] = {0, 1, 2, 1, 0, 2, 1, 2};
                const int step = chord[NoteOrder[eighth]] + (eighth > 3 ? 24 : 12);
                music.push_back({.wave = Wave::Triangle,
                                 .start = start + beat / 2 * static_cast<float>(eighth),
                                 .attack = 0.008f,
                                 .decay = 0.9f,
                                 .gain = 0.16f,
                                 .pitch = {Pitch(step)}});
            }
        }
        if (part >= 2) {
            music = music + Hat(start + beat, 0.12f) + Hat(start + beat * 3, 0.12f) + Drum(start, 0.25f);
        }
        for (int half = 0; part != 1 && half < 2; ++half) {
            const auto note = static_cast<size_t>(bar % 8 * 2 + half);
            const int step = (part == 2 ? Other : Melody)[note] + 12;
            music = music + After(start + beat * 2 * static_cast<float>(half), Note(Pitch(step), 0, 2.2f));
        }
    }
    return music;
}

} // namespace

std::vector<Recipe> MusicRecipes() {
    // A whole number of samples, so that loops of any length stay in time.
    constexpr float BattleBeat = 25440.0f / SampleRate;
    constexpr int PartBars = 8;
    constexpr float LobbyBeat = 60.0f / 76;
    return {
        {.name = "GameMusic",
         .loudness = -21,
         .drive = 1.1f,
         .reverb = 0.12f,
         .layers = Battle(BattleBeat),
         .loopSeconds = BattleBeat * BeatsInBar * 32,
         .hasOverlappingTail = true,
         .isStereo = true},
        {.name = "GameMusicClose",
         .loudness = -17, // louder than the rest, because the beats are short
         .reverb = 0.12f,
         .layers = Close(BattleBeat, PartBars),
         .loopSeconds = BattleBeat * BeatsInBar * PartBars,
         .hasOverlappingTail = true,
         .isStereo = true},
        {.name = "GameMusicLast",
         .loudness = -22,
         .reverb = 0.12f,
         .layers = Last(BattleBeat, PartBars),
         .loopSeconds = BattleBeat * BeatsInBar * PartBars,
         .hasOverlappingTail = true,
         .isStereo = true},
        {.name = "LobbyMusic",
         .loudness = -20,
         .reverb = 0.3f,
         .layers = Lobby(LobbyBeat),
         .loopSeconds = LobbyBeat * BeatsInBar * 32,
         .hasOverlappingTail = true,
         .isStereo = true},
    };
}

} // namespace content
