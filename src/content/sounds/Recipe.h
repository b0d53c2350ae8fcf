#pragma once

#include <span>
#include <string_view>
#include <vector>

namespace content {

enum class Wave {
    Noise,
    Grains, // single crackles, as many a second as its pitch says
    Sine,
    Triangle,
    Saw,
};

/// A frequency in hertz that moves from one value to another, fast at first.
struct Glide {
    float from = 0;
    float to = from;
    float seconds = 0.05f; // after which about two thirds of the way are done
};

/// A voice of a sound: a wave that rises, stays and dies away, with what lies outside its band taken out.
struct Layer {
    Wave wave = Wave::Noise;
    float start = 0;
    float rise = 0.001f;
    float stay = 0;
    float fade = 0.1f; // until it is a thousandth as loud
    float gain = 1;
    Glide pitch;
    Glide above; // keeps what is above; 0 keeps all
    Glide below;
    float focus = 0.7f; // how much the edges of the band ring
};

inline constexpr int VariantCount = 3;

/// How a sound is made.
struct Recipe {
    std::string_view name;
    bool varies = false; // is made in several variants, numbered from 1
    float loudness = 0;  // decibels below full at its loudest moment
    float drive = 1;     // presses the layers together, which adds grit
    float room = 0;      // how much of it comes back from walls
    std::vector<Layer> layers;
    float loopSeconds = 0; // goes on without a seam
    bool ringsOn = false;  // what still sounds at the loop's end goes on over its beginning, as music does
    bool isWide = false;   // comes from both sides, and the same from everywhere
};

std::span<const Recipe> Recipes();

} // namespace content
