#pragma once

#include "content/sounds/Recipe.h"

// The building blocks of sound recipes: functions that return layers.

namespace content {

using Layers = std::vector<Layer>;

Layers operator+(Layers layers, const Layers& more);
/// Returns the layers, delayed by `seconds`.
Layers After(float seconds, Layers layers);

/// Makes noise between two frequencies. The upper one may fall.
Layers Burst(float decay, float highPass, const Glide& lowPass, float gain = 1);
/// Makes a dull thud.
Layers Thump(float decay, float from, float to, float gain);
/// Makes the sound of falling crumbs, fewer and fewer per second.
Layers Crumbs(float start, float decay, const Glide& perSecond, float gain);
/// Makes the sound of ringing metal or glass.
Layers Ring(float hertz, float decay, float gain);
/// Makes the click of two small metal parts.
Layers Clack(float start, float hertz, float gain = 1);
/// Makes noise that glides from one frequency to another.
Layers Slide(float start, float seconds, float from, float to, float gain);
/// Makes the swish of an object that moves through the air.
Layers Swing(float hertz, float seconds);
/// Makes a note like that of a small, soft bell.
Layers Note(float hertz, float start = 0, float decay = 0.6f);
/// Makes a note for announcements, as if struck with a mallet: bright at first, and with some bass.
Layers Call(float hertz, float start = 0, float decay = 0.6f);
/// Makes a chord for announcements: several notes at once, over a drum.
Layers Grand(float start, std::initializer_list<float> chord, float decay);
/// Makes a tone with many overtones that glides from one pitch to another. It swells, fades and becomes duller.
Layers Hum(float from, float to, float seconds, float bright, float gain = 1);

inline constexpr float C4 = 261.63f, D4 = 293.66f, E4 = 329.63f, F4 = 349.23f, G4 = 392, A4 = 440, C5 = 523.25f,
                       D5 = 587.33f, E5 = 659.26f, G5 = 783.99f, A5 = 880, C6 = 1046.5f, E6 = 1318.5f;

// The recipes by subject. Recipes() returns all of them.
std::vector<Recipe> WeaponRecipes();
std::vector<Recipe> ImpactRecipes();
std::vector<Recipe> PlayerRecipes();
std::vector<Recipe> SignalRecipes();
std::vector<Recipe> MusicRecipes();
std::vector<Recipe> AmbienceRecipes();

} // namespace content
