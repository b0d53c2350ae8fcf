#include "content/sounds/Timbres.h"

// Ambient sounds. All are low-pitched or soft, so that footsteps remain audible.

namespace content {

namespace {

constexpr float LoopSeconds = 60; // hold time for continuous layers, in seconds; longer than any loop

/// Makes the sound of wind around corners, with a gust every few seconds.
Layers Wind(float seconds) {
    Layers layers{{.hold = LoopSeconds, .gain = 0.8f, .highPass = {90}, .lowPass = {330}, .resonance = 0.9f}};
    int gust = 0;
    for (float start = 0; start + 9 < seconds; start += 6.5f) {
        const float hertz = gust++ % 2 == 0 ? 360.0f : 250.0f;
        layers.push_back({.start = start,
                          .attack = 3.5f,
                          .hold = 0.5f,
                          .decay = 9,
                          .gain = 0.5f,
                          .highPass = {hertz, hertz * 1.5f, 2},
                          .lowPass = {hertz * 1.4f, hertz * 2, 2},
                          .resonance = 2.5f});
    }
    return layers;
}

/// Makes the sound of small waves that run up a quay and back.
Layers Waves(float seconds) {
    Layers layers;
    float start = 0.5f;
    for (const float pause : {3.1f, 4.2f, 2.6f, 3.7f, 4.6f, 2.9f, 3.9f, 3.3f}) {
        if (start + 4 < seconds) {
            layers.push_back({.start = start,
                              .attack = 0.9f,
                              .decay = 3.2f,
                              .gain = 0.5f,
                              .highPass = {420, 260, 1},
                              .lowPass = {1100, 500, 1}});
            layers.push_back({.wave = Wave::Grains,
                              .start = start + 0.7f,
                              .attack = 0.4f,
                              .decay = 1.6f,
                              .gain = 0.1f,
                              .pitch = {300, 60, 0.6f},
                              .highPass = {700},
                              .lowPass = {2200}});
        }
        start += pause;
    }
    return layers;
}

/// Makes the cries of a distant gull. The pitch of each cry falls.
Layers Gull(float start, float hertz) {
    Layers layers;
    for (const auto& [after, seconds] : {std::pair{0.0f, 0.5f}, {0.55f, 0.3f}, {0.9f, 0.28f}, {1.25f, 0.4f}}) {
        layers.push_back({.wave = Wave::Saw,
                          .start = start + after,
                          .attack = 0.06f,
                          .hold = seconds * 0.3f,
                          .decay = seconds,
                          .gain = 0.03f,
                          .pitch = {hertz * 1.3f, hertz * 0.8f, seconds},
                          .highPass = {900},
                          .lowPass = {2400}});
    }
    return layers;
}

/// Makes the sound of a drop that falls into a puddle in a large hall.
Layers Drop(float start, float hertz) {
    return {{.wave = Wave::Sine,
             .start = start,
             .attack = 0.002f,
             .decay = 0.09f,
             .gain = 0.22f,
             .pitch = {hertz, hertz * 1.6f, 0.03f}},
            {.wave = Wave::Sine,
             .start = start + 0.11f,
             .attack = 0.002f,
             .decay = 0.05f,
             .gain = 0.1f,
             .pitch = {hertz * 1.3f, hertz * 1.9f, 0.02f}}};
}

/// Makes the hum of transformers behind a wall, over the faint noise of air in a hall.
Layers Mains() {
    Layers layers{{.hold = LoopSeconds, .gain = 0.5f, .highPass = {160}, .lowPass = {420}, .resonance = 0.9f}};
    for (const auto& [hertz, gain] : {std::pair{100.0f, 0.05f}, {200.0f, 0.05f}, {200.7f, 0.04f}, {300.3f, 0.03f}}) {
        layers.push_back({.wave = Wave::Triangle, .hold = LoopSeconds, .gain = gain, .pitch = {hertz}});
    }
    return layers;
}

Recipe Place(std::string_view name, float loudness, float reverb, float seconds, Layers layers) {
    return {.name = name,
            .loudness = loudness,
            .reverb = reverb,
            .layers = std::move(layers),
            .loopSeconds = seconds,
            .isStereo = true};
}

} // namespace

std::vector<Recipe> AmbienceRecipes() {
    constexpr float Seconds = 30;
    return {
        Place("Harbour", -17.6f, 0.1f, Seconds,
              Wind(Seconds) + Waves(Seconds) + Gull(7, 1150) + Gull(19.5f, 980) + Gull(21.3f, 1210)),
        Place("Hall", -22, 0.5f, Seconds,
              Mains() + Drop(2.2f, 950) + Drop(7.9f, 1240) + Drop(9.1f, 930) + Drop(14.6f, 1080) + Drop(20.3f, 960) +
                  Drop(26.2f, 1190)),
        Place("Wind", -17.6f, 0, Seconds, Wind(Seconds)),
    };
}

} // namespace content
