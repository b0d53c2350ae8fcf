#pragma once

#include "content/sounds/Recipe.h"

// What recipes are put together from.

namespace content {

using Layers = std::vector<Layer>;

Layers operator+(Layers layers, const Layers& more);
/// Moves the layers to a later time.
Layers After(float seconds, Layers layers);

/// Noise between two frequencies, of which the upper may fall.
Layers Burst(float fade, float above, const Glide& below, float gain = 1);
/// A dull blow.
Layers Thump(float fade, float from, float to, float gain);
/// Crumbs that fall ever more rarely.
Layers Crumbs(float start, float fade, const Glide& perSecond, float gain);
/// Metal or glass that rings on.
Layers Ring(float hertz, float fade, float gain);
/// A small part of metal that meets another.
Layers Clack(float start, float hertz, float gain = 1);
/// A slide from one frequency to another.
Layers Slide(float start, float seconds, float from, float to, float gain);
/// A thing that goes through the air.
Layers Swing(float hertz, float seconds);
/// A note like that of a small soft bell.
Layers Note(float hertz, float start = 0, float fade = 0.6f);
/// What is announced: struck by a mallet, bright at first, and with weight below.
Layers Call(float hertz, float start = 0, float fade = 0.6f);
/// Several calls at once, over a drum.
Layers Grand(float start, std::initializer_list<float> chord, float fade);
/// A tone with many others in it, which opens and closes.
Layers Hum(float from, float to, float seconds, float bright, float gain = 1);

inline constexpr float C4 = 261.63f, D4 = 293.66f, E4 = 329.63f, F4 = 349.23f, G4 = 392, A4 = 440, C5 = 523.25f,
                       D5 = 587.33f, E5 = 659.26f, G5 = 783.99f, A5 = 880, C6 = 1046.5f, E6 = 1318.5f;

// The recipes by subject; Recipes() has them all.
std::vector<Recipe> WeaponRecipes();
std::vector<Recipe> ImpactRecipes();
std::vector<Recipe> PlayerRecipes();
std::vector<Recipe> SignalRecipes();
std::vector<Recipe> MusicRecipes();
std::vector<Recipe> AmbienceRecipes();

} // namespace content
