#include "content/sounds/Timbres.h"

namespace content {

Layers operator+(Layers layers, const Layers& more) {
    layers.insert(layers.end(), more.begin(), more.end());
    return layers;
}

Layers After(float seconds, Layers layers) {
    for (Layer& layer : layers) {
        layer.start += seconds;
    }
    return layers;
}

Layers Burst(float decay, float highPass, const Glide& lowPass, float gain) {
    return {{.decay = decay, .gain = gain, .highPass = {highPass}, .lowPass = lowPass}};
}

Layers Thump(float decay, float from, float to, float gain) {
    return {{.wave = Wave::Sine, .decay = decay, .gain = gain, .pitch = {from, to, decay / 5}}};
}

Layers Crumbs(float start, float decay, const Glide& perSecond, float gain) {
    return {{.wave = Wave::Grains,
             .start = start,
             .attack = start / 2,
             .decay = decay,
             .gain = gain,
             .pitch = perSecond,
             .highPass = {900},
             .lowPass = {4500}}};
}

Layers Ring(float hertz, float decay, float gain) {
    return {{.wave = Wave::Sine, .decay = decay, .gain = gain, .pitch = {hertz}},
            {.wave = Wave::Sine, .decay = decay * 0.75f, .gain = gain * 0.7f, .pitch = {hertz * 1.69f}},
            {.wave = Wave::Sine, .decay = decay * 0.5f, .gain = gain * 0.4f, .pitch = {hertz * 2.74f}}};
}

Layers Clack(float start, float hertz, float gain) {
    return {
        {.start = start,
         .decay = 0.03f,
         .gain = gain,
         .highPass = {hertz * 0.7f},
         .lowPass = {hertz * 1.8f},
         .resonance = 1.5f},
        {.wave = Wave::Sine, .start = start, .decay = 0.07f, .gain = gain * 0.16f, .pitch = {hertz}},
        {.wave = Wave::Sine, .start = start, .decay = 0.05f, .gain = gain * 0.10f, .pitch = {hertz * 1.53f}},
        {.wave = Wave::Sine, .start = start, .decay = 0.04f, .gain = gain * 0.3f, .pitch = {hertz * 0.16f}},
    };
}

Layers Slide(float start, float seconds, float from, float to, float gain) {
    return {{.start = start,
             .attack = seconds * 0.6f,
             .decay = seconds,
             .gain = gain,
             .highPass = {from * 0.7f, to * 0.7f, seconds},
             .lowPass = {from * 1.5f, to * 1.5f, seconds}}};
}

Layers Swing(float hertz, float seconds) {
    return {{.attack = seconds * 0.4f,
             .decay = seconds,
             .highPass = {hertz, hertz * 0.45f, seconds * 0.6f},
             .lowPass = {hertz * 1.3f, hertz * 0.6f, seconds * 0.6f},
             .resonance = 1.6f}};
}

Layers Note(float hertz, float start, float decay) {
    return {
        {.wave = Wave::Triangle, .start = start, .attack = 0.006f, .decay = decay, .gain = 0.5f, .pitch = {hertz}},
        {.wave = Wave::Sine, .start = start, .attack = 0.004f, .decay = decay / 2, .gain = 0.2f, .pitch = {hertz * 2}},
        {.wave = Wave::Sine, .start = start, .attack = 0.003f, .decay = decay / 5, .gain = 0.1f, .pitch = {hertz * 4}},
    };
}

Layers Call(float hertz, float start, float decay) {
    Layers layers;
    for (const float detune : {0.996f, 1.004f}) {
        layers.push_back({.wave = Wave::Triangle,
                          .start = start,
                          .attack = 0.004f,
                          .decay = decay,
                          .gain = 0.35f,
                          .pitch = {hertz * detune}});
    }
    layers.push_back({.wave = Wave::Saw,
                      .start = start,
                      .attack = 0.006f,
                      .decay = decay * 0.8f,
                      .gain = 0.3f,
                      .pitch = {hertz},
                      .lowPass = {hertz * 8, hertz * 2, decay / 5}});
    layers.push_back({.wave = Wave::Triangle,
                      .start = start,
                      .attack = 0.004f,
                      .decay = decay,
                      .gain = 0.35f,
                      .pitch = {hertz / 2}});
    layers.push_back(
        {.start = start, .decay = 0.05f, .gain = 0.5f, .highPass = {hertz * 1.5f}, .lowPass = {hertz * 9}});
    return layers;
}

Layers Grand(float start, std::initializer_list<float> chord, float decay) {
    Layers voices;
    for (const float hertz : chord) {
        voices = voices + Call(hertz, start, decay);
    }
    for (Layer& voice : voices) {
        voice.gain *= 1.4f / static_cast<float>(chord.size()); // keeps the sum from distorting
    }
    return voices + After(start, Thump(0.45f, 150, 52, 0.9f) + Burst(0.09f, 200, {2600, 700}, 0.5f));
}

Layers Hum(float from, float to, float seconds, float bright, float gain) {
    const auto voice = [&](float detune) {
        return Layer{.wave = Wave::Saw,
                     .attack = seconds * 0.3f,
                     .hold = seconds * 0.2f,
                     .decay = seconds,
                     .gain = gain * 0.4f,
                     .pitch = {from * detune, to * detune, seconds / 2},
                     .lowPass = {bright, bright / 2, seconds},
                     .resonance = 1.2f};
    };
    return {voice(0.996f), voice(1.004f)};
}

} // namespace content
