#pragma once

#include <span>
#include <string_view>
#include <vector>

namespace content {

enum class Wave {
    Noise,
    Grains, // individual crackles; the pitch is their number per second
    Sine,
    Triangle,
    Saw,
};

/// A frequency in hertz that moves from one value to another, fast at first.
struct Glide {
    float from = 0;
    float to = from;
    float seconds = 0.05f; // until about two thirds of the change is complete
};

/// One layer of a sound: a wave with attack, hold and decay, limited to a frequency band.
struct Layer {
    Wave wave = Wave::Noise;
    float start = 0;
    float attack = 0.001f;
    float hold = 0;
    float decay = 0.1f; // seconds until it is a thousandth as loud
    float gain = 1;
    Glide pitch;
    Glide highPass; // lower edge of the band; 0 for none
    Glide lowPass;
    float resonance = 0.7f; // resonance at the edges of the band
};

inline constexpr int VariantCount = 3;

/// Describes how to synthesise a sound.
struct Recipe {
    std::string_view name;
    bool varies = false; // made in several variants, numbered from 1
    float loudness = 0;  // of the loudest moment, in decibels relative to full scale
    float drive = 1;     // distortion, which merges the layers and adds grit
    float reverb = 0;
    std::vector<Layer> layers;
    float loopSeconds = 0;           // length of a seamless loop; 0 if the sound doesn't loop
    bool hasOverlappingTail = false; // the end of the loop keeps ringing over its beginning, as in music
    bool isStereo = false;           // in stereo, and the same wherever the listener is
};

std::span<const Recipe> Recipes();

} // namespace content
