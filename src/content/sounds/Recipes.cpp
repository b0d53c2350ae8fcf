#include "content/sounds/Recipe.h"

namespace content {

namespace {

using Layers = std::vector<Layer>;

Layers operator+(Layers layers, const Layers& more) {
    layers.insert(layers.end(), more.begin(), more.end());
    return layers;
}

/// Noise between two frequencies, of which the upper may fall.
Layers Burst(float fade, float above, const Glide& below, float gain = 1) {
    return {{.fade = fade, .gain = gain, .above = {above}, .below = below}};
}

/// A dull blow.
Layers Thump(float fade, float from, float to, float gain) {
    return {{.wave = Wave::Sine, .fade = fade, .gain = gain, .pitch = {from, to, fade / 5}}};
}

/// Crumbs that fall ever more rarely.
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

/// Metal that rings on.
Layers Ring(float hertz, float fade, float gain) {
    return {{.wave = Wave::Sine, .fade = fade, .gain = gain, .pitch = {hertz}},
            {.wave = Wave::Sine, .fade = fade * 0.75f, .gain = gain * 0.7f, .pitch = {hertz * 1.69f}},
            {.wave = Wave::Sine, .fade = fade * 0.5f, .gain = gain * 0.4f, .pitch = {hertz * 2.74f}}};
}

struct Gun {
    float bass;     // hertz in which its thump ends
    float bright;   // hertz up to which it barks
    float seconds;  // of the bark
    float rumble;   // how much rolls on after it
    float rumbling; // seconds
};

/// A crack, a bark, a thump in the chest, and what rolls away.
Layers Shot(const Gun& gun) {
    return {
        {.fade = 0.05f, .gain = 1.2f, .above = {1400}, .below = {8000}},
        {.stay = 0.008f, .fade = gun.seconds, .gain = 1.6f, .above = {180}, .below = {gun.bright, 1000, 0.05f}},
        {.wave = Wave::Sine, .fade = gun.seconds * 1.1f, .gain = 0.5f, .pitch = {gun.bass * 4, gun.bass, 0.03f}},
        {.rise = 0.02f, .fade = gun.rumbling, .gain = gun.rumble, .above = {90}, .below = {1300, 350, 0.2f}},
    };
}

/// A small part of metal that meets another.
Layers Clack(float start, float hertz, float gain = 1) {
    return {
        {.start = start, .fade = 0.03f, .gain = gain, .above = {hertz * 0.7f}, .below = {hertz * 1.8f}, .focus = 1.5f},
        {.wave = Wave::Sine, .start = start, .fade = 0.07f, .gain = gain * 0.16f, .pitch = {hertz}},
        {.wave = Wave::Sine, .start = start, .fade = 0.05f, .gain = gain * 0.10f, .pitch = {hertz * 1.53f}},
        {.wave = Wave::Sine, .start = start, .fade = 0.04f, .gain = gain * 0.3f, .pitch = {hertz * 0.16f}},
    };
}

/// Something that slides.
Layers Slide(float start, float seconds, float from, float to, float gain) {
    return {{.start = start,
             .rise = seconds * 0.6f,
             .fade = seconds,
             .gain = gain,
             .above = {from * 0.7f, to * 0.7f, seconds},
             .below = {from * 1.5f, to * 1.5f, seconds}}};
}

/// A thing that is swung through the air.
Layers Swing(float hertz, float seconds) {
    return {{.rise = seconds * 0.4f,
             .fade = seconds,
             .above = {hertz, hertz * 0.45f, seconds * 0.6f},
             .below = {hertz * 1.3f, hertz * 0.6f, seconds * 0.6f},
             .focus = 1.6f}};
}

/// A heel, and then the ball of the foot.
Layers Step(const Layer& ground, float thump) {
    Layer toes = ground;
    toes.start = 0.055f;
    toes.gain *= 0.55f;
    return {ground, toes, {.wave = Wave::Sine, .fade = 0.07f, .gain = thump, .pitch = {150, 70, 0.02f}}};
}

/// Like a small soft bell.
Layers Note(float hertz, float start = 0, float fade = 0.6f) {
    return {
        {.wave = Wave::Triangle, .start = start, .rise = 0.006f, .fade = fade, .gain = 0.5f, .pitch = {hertz}},
        {.wave = Wave::Sine, .start = start, .rise = 0.004f, .fade = fade / 2, .gain = 0.2f, .pitch = {hertz * 2}},
        {.wave = Wave::Sine, .start = start, .rise = 0.003f, .fade = fade / 5, .gain = 0.1f, .pitch = {hertz * 4}},
    };
}

/// A short cry: a throat, and the two tones of an open mouth.
Layers Cry(float hertz, float seconds) {
    const Glide throat{hertz * 1.25f, hertz * 0.7f, seconds};
    const auto mouth = [&](float tone, float gain) {
        return Layer{.wave = Wave::Saw,
                     .rise = 0.015f,
                     .stay = seconds * 0.4f,
                     .fade = seconds,
                     .gain = gain,
                     .pitch = throat,
                     .above = {tone, tone * 0.75f, seconds},
                     .below = {tone, tone * 0.75f, seconds},
                     .focus = 3};
    };
    return {mouth(680, 0.5f),
            mouth(1150, 0.3f),
            {.rise = 0.01f, .fade = seconds, .gain = 0.25f, .above = {600}, .below = {2200}}};
}

constexpr float C5 = 523.25f, E5 = 659.26f, G5 = 783.99f, A4 = 440, F4 = 349.23f, D4 = 293.66f, C6 = 1046.5f;

/// A jet that blows on.
Layers Jet() {
    constexpr float Endless = 9; // seconds; longer than any loop
    return {{.stay = Endless, .gain = 1.2f, .above = {110}, .below = {900}, .focus = 0.9f},
            {.stay = Endless, .gain = 0.25f, .above = {1500}, .below = {3800}}};
}

} // namespace

std::span<const Recipe> Recipes() {
    static const Layer grass{.wave = Wave::Grains,
                             .rise = 0.02f,
                             .fade = 0.11f,
                             .gain = 1.5f,
                             .pitch = {5000, 1500},
                             .above = {900},
                             .below = {4200}};
    static const Layer stone{.fade = 0.045f, .above = {350}, .below = {2600, 1200, 0.02f}};
    static const Layer metal{.fade = 0.05f, .above = {500}, .below = {2500}, .focus = 2};

    static const Recipe recipes[] = {
        // Name, whether it varies, loudness, drive, room, layers

        // What hands hold
        {"Rifle", true, -11, 2.2f, 0.16f, Shot({52, 5200, 0.30f, 0.4f, 0.9f}) + Clack(0.06f, 2300, 0.25f)},
        {"SubmachineGun", true, -12, 2, 0.10f, Shot({75, 6000, 0.18f, 0.25f, 0.5f}) + Clack(0.04f, 2800, 0.25f)},
        {"MachineGun", true, -11, 2.6f, 0.14f, Shot({46, 4200, 0.26f, 0.4f, 0.7f}) + Clack(0.05f, 1700, 0.35f)},
        {"Pistol", true, -12, 1.8f, 0.13f, Shot({85, 5600, 0.20f, 0.25f, 0.6f}) + Clack(0.05f, 3000, 0.25f)},
        {"Shotgun", true, -10, 2.8f, 0.20f, Shot({42, 3600, 0.45f, 0.6f, 1.1f})},
        {"SniperRifle", true, -10, 2.6f, 0.30f, Shot({40, 6500, 0.40f, 0.7f, 1.8f})},
        {"RocketLauncher", true, -11, 1.8f, 0.15f,
         Shot({48, 2400, 0.35f, 0.5f, 0.9f}) + Slide(0.02f, 0.45f, 900, 2200, 1.6f)},
        {"Blade", true, -17, 1, 0, Swing(2600, 0.16f) + Ring(3100, 0.25f, 0.02f)},
        {"Fists", true, -19, 1, 0, Swing(900, 0.14f)},
        {"Reload", true, -18, 1.2f, 0.05f,
         Clack(0, 1500) + Slide(0.03f, 0.12f, 1800, 1100, 0.35f) + Clack(0.55f, 1100, 1.2f) +
             Slide(0.85f, 0.08f, 1400, 2400, 0.5f) + Clack(0.96f, 1900, 1.1f)},

        // What they meet
        {"HitStone", true, -17, 1.5f, 0.06f,
         Burst(0.05f, 700, {5000, 1800}) + Thump(0.06f, 300, 110, 0.5f) + Crumbs(0.02f, 0.25f, {500, 60}, 0.8f)},
        {"HitMetal", true, -17, 1.3f, 0.08f, Clack(0, 1300, 0.9f) + Ring(870, 0.35f, 0.2f)},
        {"HitBody", true, -15, 2, 0, Burst(0.07f, 250, {1800, 500}) + Thump(0.1f, 260, 90, 0.8f)},
        {"HitArmour", true, -15, 1.6f, 0.04f, Clack(0, 950) + Burst(0.06f, 400, {2400, 900}, 0.7f)},
        {"Hurt", true, -16, 1.6f, 0, Cry(150, 0.2f)},
        {"Death", true, -15, 1.6f, 0.05f, Cry(135, 0.5f)},
        {"Explosion", true, -10, 3, 0.35f,
         Burst(0.06f, 900, {6000}, 0.9f) + Burst(0.9f, 60, {3600, 420, 0.2f}, 2) + Thump(0.7f, 130, 38, 0.7f) +
             Crumbs(0.15f, 1.1f, {400, 40, 0.4f}, 0.7f)},

        // How one moves
        {"StepStone", true, -23, 1.4f, 0.04f, Step(stone, 0.3f)},
        {"StepMetal", true, -22, 1.4f, 0.08f, Step(metal, 0.4f) + Ring(412, 0.22f, 0.16f)},
        {"StepGrass", true, -25, 1, 0, Step(grass, 0.15f)},
        {"Jump", true, -21, 1.2f, 0, Swing(500, 0.14f) + Thump(0.06f, 90, 160, 0.4f)},
        {"Land", true, -18, 1.8f, 0.04f, Burst(0.09f, 150, {1800, 500}) + Thump(0.14f, 170, 55, 0.8f)},
        {"Jetpack", false, -20, 1.3f, 0, Jet(), 1.6f},

        // What the game says
        {"PickUp", false, -18, 1, 0, Note(C5, 0, 0.2f) + Note(G5, 0.07f, 0.35f)},
        {"Tick", false, -20, 1, 0, Note(G5, 0, 0.12f)},
        {"Kill", false, -16, 1.2f, 0.05f, Note(E5, 0, 0.25f) + Note(C6, 0.06f, 0.45f)},
        {"MatchStart", false, -15, 1.2f, 0.12f, Note(C5, 0, 0.3f) + Note(C5, 0.16f, 0.3f) + Note(G5, 0.32f, 1)},
        {"Win", false, -15, 1.2f, 0.15f,
         Note(C5, 0, 0.5f) + Note(E5, 0.14f, 0.5f) + Note(G5, 0.28f, 0.5f) + Note(C6, 0.42f, 1.4f) +
             Note(E5, 0.42f, 1.4f)},
        {"Lose", false, -16, 1.2f, 0.15f, Note(A4, 0, 0.6f) + Note(F4, 0.22f, 0.7f) + Note(D4, 0.44f, 1.5f)},
    };
    return recipes;
}

} // namespace content
