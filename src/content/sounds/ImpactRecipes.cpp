#include "content/sounds/Timbres.h"

namespace content {

namespace {

/// Makes the tick and ring that tell players that they have hit somebody. They have three tones, so that no shot drowns
/// them out. They start after the first crack of the shot, because both together would overload the audio output.
Layers Hit(float hertz, float decay) {
    return After(0.015f,
                 Burst(0.012f, 2500, {9000}, 2) +
                     Layers{{.wave = Wave::Sine, .decay = decay, .gain = 0.7f, .pitch = {hertz}},
                            {.wave = Wave::Sine, .decay = decay, .gain = 0.5f, .pitch = {hertz * 1.59f}},
                            {.wave = Wave::Sine, .decay = decay * 0.8f, .gain = 0.4f, .pitch = {hertz * 2.76f}}});
}

} // namespace

std::vector<Recipe> ImpactRecipes() {
    return {
        // Fields: name, varies, loudness, drive, reverb, layers

        // Impacts on the map
        {"HitStone", true, -17, 1.5f, 0.06f,
         Burst(0.05f, 700, {5000, 1800}) + Thump(0.06f, 300, 110, 0.5f) + Crumbs(0.02f, 0.25f, {500, 60}, 0.8f)},
        {"HitMetal", true, -17, 1.3f, 0.08f, Clack(0, 1300, 0.9f) + Ring(870, 0.35f, 0.2f)},
        {"HitWood", true, -17, 1.5f, 0.04f,
         Burst(0.05f, 400, {3000, 1100}, 1.3f) + Thump(0.07f, 520, 290, 0.5f) + Crumbs(0.02f, 0.12f, {300, 40}, 0.5f)},
        {"HitDirt", true, -18, 1.4f, 0, Burst(0.09f, 150, {1500, 350}) + Crumbs(0.03f, 0.2f, {900, 80}, 0.5f)},
        {"HitSand", true, -19, 1.1f, 0, Burst(0.14f, 600, {3200, 900}) + Crumbs(0.02f, 0.25f, {2500, 200}, 0.3f)},
        {"HitGlass", true, -18, 1.1f, 0.06f,
         Burst(0.03f, 1500, {5500}) + Ring(2100, 0.16f, 0.12f) + After(0.03f, Ring(2900, 0.2f, 0.07f)) +
             Crumbs(0.04f, 0.35f, {260, 40}, 1)},
        {"HitTextile", true, -20, 1.3f, 0, Burst(0.09f, 250, {1500, 600}, 1.4f) + Thump(0.06f, 240, 140, 0.2f)},
        {"HitEnergy", true, -17, 1.4f, 0.08f,
         Burst(0.06f, 900, {4500, 1500}) + Hum(900, 160, 0.16f, 2600, 0.7f) + Crumbs(0.02f, 0.3f, {900, 50}, 0.5f)},
        {"HitRocket", true, -14, 0.572f, 0.299f,
         Burst(0.04f, 1200, {9000}, 2.26f) + Burst(2.28f, 95, {1440, 418, 0.15f}, 2.69f) +
             Thump(1.25f, 214, 46.7f, 1.5f) + Crumbs(0.1f, 1, {900, 60, 0.3f}, 1.3f)},

        // Hits on players
        {"HitBody", true, -14, 1.6f, 0, Hit(1650, 0.3f) + Burst(0.05f, 350, {2400, 900}, 0.5f)},
        {"HitArmour", true, -14, 1.5f, 0.02f, Hit(1180, 0.4f) + Clack(0, 950, 0.5f)},
        {"HitHead", true, -13, 1.4f, 0.02f, Hit(2350, 0.4f)},
        {"ArmourBreak", true, -16, 1.8f, 0.1f, // starts after the sound of the hit
         After(0.03f, Clack(0, 700, 1.3f) + Burst(0.12f, 400, {3200, 900})) + After(0.06f, Ring(620, 0.4f, 0.15f)) +
             Crumbs(0.07f, 0.45f, {500, 50}, 0.9f)},
        {"OwnHit", true, -15, 1.8f, 0, Thump(0.14f, 260, 95, 0.6f) + Burst(0.1f, 260, {1900, 600}, 1.5f)},
        {"OwnArmourHit", true, -14, 1.3f, 0,
         Burst(0.01f, 2200, {8000}, 1) + Clack(0, 640, 1.2f) + Ring(520, 0.28f, 0.35f) + Thump(0.12f, 260, 110, 0.3f)},

        // Bullets and rockets that fly past
        {"FlyBy", true, -19, 1.2f, 0, Swing(2300, 0.11f) + Burst(0.02f, 1300, {4500}, 0.6f)},
        {"FlyByRocket", true, -14, 1.6f, 0.06f, Swing(650, 0.55f) + Swing(1500, 0.45f)},
    };
}

} // namespace content
