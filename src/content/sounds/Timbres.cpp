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

Layers Burst(float fade, float above, const Glide& below, float gain) {
    return {{.fade = fade, .gain = gain, .above = {above}, .below = below}};
}

Layers Thump(float fade, float from, float to, float gain) {
    return {{.wave = Wave::Sine, .fade = fade, .gain = gain, .pitch = {from, to, fade / 5}}};
}

Layers Crumbs(float start, float fade, const Glide& perSecond, float gain) {
    return {{.wave = Wave::Grains,
             .start = start,
             .rise = start / 2,
             .fade = fade,
             .gain = gain,
             .pitch = perSecond,
             .above = {900},
             .below = {4500}}};
}

Layers Ring(float hertz, float fade, float gain) {
    return {{.wave = Wave::Sine, .fade = fade, .gain = gain, .pitch = {hertz}},
            {.wave = Wave::Sine, .fade = fade * 0.75f, .gain = gain * 0.7f, .pitch = {hertz * 1.69f}},
            {.wave = Wave::Sine, .fade = fade * 0.5f, .gain = gain * 0.4f, .pitch = {hertz * 2.74f}}};
}

Layers Clack(float start, float hertz, float gain) {
    return {
        {.start = start, .fade = 0.03f, .gain = gain, .above = {hertz * 0.7f}, .below = {hertz * 1.8f}, .focus = 1.5f},
        {.wave = Wave::Sine, .start = start, .fade = 0.07f, .gain = gain * 0.16f, .pitch = {hertz}},
        {.wave = Wave::Sine, .start = start, .fade = 0.05f, .gain = gain * 0.10f, .pitch = {hertz * 1.53f}},
        {.wave = Wave::Sine, .start = start, .fade = 0.04f, .gain = gain * 0.3f, .pitch = {hertz * 0.16f}},
    };
}

Layers Slide(float start, float seconds, float from, float to, float gain) {
    return {{.start = start,
             .rise = seconds * 0.6f,
             .fade = seconds,
             .gain = gain,
             .above = {from * 0.7f, to * 0.7f, seconds},
             .below = {from * 1.5f, to * 1.5f, seconds}}};
}

Layers Swing(float hertz, float seconds) {
    return {{.rise = seconds * 0.4f,
             .fade = seconds,
             .above = {hertz, hertz * 0.45f, seconds * 0.6f},
             .below = {hertz * 1.3f, hertz * 0.6f, seconds * 0.6f},
             .focus = 1.6f}};
}

Layers Note(float hertz, float start, float fade) {
    return {
        {.wave = Wave::Triangle, .start = start, .rise = 0.006f, .fade = fade, .gain = 0.5f, .pitch = {hertz}},
        {.wave = Wave::Sine, .start = start, .rise = 0.004f, .fade = fade / 2, .gain = 0.2f, .pitch = {hertz * 2}},
        {.wave = Wave::Sine, .start = start, .rise = 0.003f, .fade = fade / 5, .gain = 0.1f, .pitch = {hertz * 4}},
    };
}

Layers Call(float hertz, float start, float fade) {
    Layers layers;
    for (const float detune : {0.996f, 1.004f}) {
        layers.push_back({.wave = Wave::Triangle,
                          .start = start,
                          .rise = 0.004f,
                          .fade = fade,
                          .gain = 0.35f,
                          .pitch = {hertz * detune}});
    }
    layers.push_back({.wave = Wave::Saw,
                      .start = start,
                      .rise = 0.006f,
                      .fade = fade * 0.8f,
                      .gain = 0.3f,
                      .pitch = {hertz},
                      .below = {hertz * 8, hertz * 2, fade / 5}});
    layers.push_back(
        {.wave = Wave::Triangle, .start = start, .rise = 0.004f, .fade = fade, .gain = 0.35f, .pitch = {hertz / 2}});
    layers.push_back({.start = start, .fade = 0.05f, .gain = 0.5f, .above = {hertz * 1.5f}, .below = {hertz * 9}});
    return layers;
}

Layers Grand(float start, std::initializer_list<float> chord, float fade) {
    Layers voices;
    for (const float hertz : chord) {
        voices = voices + Call(hertz, start, fade);
    }
    for (Layer& voice : voices) {
        voice.gain *= 1.4f / static_cast<float>(chord.size()); // keeps the sum from distorting
    }
    return voices + After(start, Thump(0.45f, 150, 52, 0.9f) + Burst(0.09f, 200, {2600, 700}, 0.5f));
}

Layers Hum(float from, float to, float seconds, float bright, float gain) {
    const auto voice = [&](float detune) {
        return Layer{.wave = Wave::Saw,
                     .rise = seconds * 0.3f,
                     .stay = seconds * 0.2f,
                     .fade = seconds,
                     .gain = gain * 0.4f,
                     .pitch = {from * detune, to * detune, seconds / 2},
                     .below = {bright, bright / 2, seconds},
                     .focus = 1.2f};
    };
    return {voice(0.996f), voice(1.004f)};
}

} // namespace content
