#include "content/sounds/Timbres.h"

namespace content {

namespace {

/// A heel, and then the ball of the foot.
Layers Step(const Layer& ground, float thump) {
    Layer toes = ground;
    toes.start = 0.055f;
    toes.gain *= 0.55f;
    return {ground, toes, {.wave = Wave::Sine, .fade = 0.07f, .gain = thump, .pitch = {150, 70, 0.02f}}};
}

/// Of somebody else: heavier than the own, to be told apart.
Layers Boot(const Layer& ground) {
    return Step(ground, 0.5f) + Thump(0.11f, 210, 75, 1.1f);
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

/// Air through an open mouth, in and out.
Layers Breath(float start, float seconds, float gain) {
    const auto air = [&](float from, float tone, float loud) {
        return Layer{.start = from,
                     .rise = seconds * 0.2f,
                     .stay = seconds * 0.05f,
                     .fade = seconds * 0.5f,
                     .gain = loud,
                     .above = {tone, tone * 0.8f, seconds / 3},
                     .below = {tone * 1.5f, tone, seconds / 3},
                     .focus = 1.4f};
    };
    return {air(start, 1150, gain * 0.7f), air(start + seconds * 0.5f, 620, gain)};
}

Layers HeartBeat(float start, float gain) {
    return After(start, Thump(0.16f, 130, 62, gain)) + After(start + 0.2f, Thump(0.14f, 110, 55, gain * 0.7f));
}

/// Three breaths and the heart, ever calmer.
Layers NearDeath() {
    Layers layers;
    constexpr float BreathSeconds = 1.5f;
    for (int i = 0; i < 4; ++i) {
        const float start = BreathSeconds * static_cast<float>(i);
        const float gain = 1 - 0.18f * static_cast<float>(i);
        layers = layers + Breath(start, BreathSeconds, gain) + HeartBeat(start + 0.1f, 0.7f * gain) +
                 HeartBeat(start + 0.85f, 0.65f * gain);
    }
    return layers;
}

constexpr float Endless = 9; // seconds; longer than any loop

/// A jet that blows on.
Layers Jet() {
    return {{.stay = Endless, .gain = 1.2f, .above = {110}, .below = {900}, .focus = 0.9f},
            {.stay = Endless, .gain = 0.25f, .above = {1500}, .below = {3800}}};
}

/// A machine that hums on.
Layers Coil(float hertz, float bright) {
    Layers layers{{.stay = Endless, .gain = 0.12f, .above = {bright}, .below = {bright * 1.6f}}};
    for (const float detune : {0.995f, 1.0f, 1.5f, 2.006f}) {
        layers.push_back({.wave = Wave::Saw,
                          .stay = Endless,
                          .gain = 0.3f / detune,
                          .pitch = {hertz * detune},
                          .below = {bright},
                          .focus = 1.2f});
    }
    return layers;
}

/// Two engines that don't quite agree.
Layers Propellers() {
    return Coil(58, 420) + Coil(59.5f, 300) +
           Layers{{.stay = Endless, .gain = 0.7f, .above = {70}, .below = {520}, .focus = 0.8f}};
}

} // namespace

std::vector<Recipe> PlayerRecipes() {
    const Layer grass{.wave = Wave::Grains,
                      .rise = 0.02f,
                      .fade = 0.11f,
                      .gain = 1.5f,
                      .pitch = {5000, 1500},
                      .above = {900},
                      .below = {4200}};
    const Layer stone{.fade = 0.045f, .above = {350}, .below = {2600, 1200, 0.02f}};
    const Layer metal{.fade = 0.05f, .above = {500}, .below = {2500}, .focus = 2};
    const Layer wood{.fade = 0.05f, .gain = 0.8f, .above = {200}, .below = {1400, 600, 0.02f}, .focus = 1.4f};

    return {
        // Name, whether it varies, loudness, drive, room, layers, seconds of a loop
        {"StepStone", true, -23, 1.4f, 0.04f, Step(stone, 0.3f)},
        {"StepMetal", true, -22, 1.4f, 0.08f, Step(metal, 0.4f) + Ring(412, 0.22f, 0.16f)},
        {"StepWood", true, -22, 1.4f, 0.06f, Step(wood, 0.5f) + Thump(0.09f, 330, 170, 0.5f)},
        {"StepGrass", true, -25, 1, 0, Step(grass, 0.15f)},
        {"BootStone", true, -20, 1.6f, 0.08f, Boot(stone)},
        {"BootMetal", true, -20, 1.6f, 0.12f, Boot(metal) + Ring(330, 0.22f, 0.16f)},
        {"BootWood", true, -20, 1.6f, 0.1f, Boot(wood) + Thump(0.09f, 260, 130, 0.5f)},
        {"Jump", true, -21, 1.2f, 0, Swing(500, 0.14f) + Thump(0.06f, 90, 160, 0.4f)},
        {"Land", true, -18, 1.8f, 0.04f, Burst(0.1f, 300, {2200, 800}, 1.5f) + Thump(0.12f, 230, 90, 0.5f)},
        {"Jetpack", false, -20, 1.3f, 0, Jet(), 1.6f},

        {"Airplane", false, -19, 1.3f, 0, Propellers(), 2},

        {"Hurt", true, -16, 1.6f, 0, Cry(150, 0.2f)},
        {"Death", true, -15, 1.6f, 0.05f, Cry(135, 0.5f)},
        {"NearDeath", false, -19, 1.1f, 0, NearDeath()},
        {"OutOfBreath", false, -21, 1, 0, Breath(0, 1, 1) + Breath(1.1f, 1.1f, 0.8f)},

        {"BatteryStart", false, -18, 1.2f, 0.05f, Clack(0, 1300) + After(0.05f, Hum(90, 260, 0.4f, 1800))},
        {"BatteryLoop", false, -23, 1.1f, 0, Coil(130, 1300), 1.5f},
        {"BatteryEnd", false, -17, 1.2f, 0.08f, Note(E5, 0, 0.2f) + Note(A5, 0.08f, 0.4f) + Clack(0.02f, 1500, 0.6f)},
        {"Berserk", false, -14, 1.9f, 0.12f, Cry(95, 0.7f) + Hum(70, 210, 0.6f, 1400)},
        {"BerserkOff", false, -18, 1.3f, 0.12f, Hum(190, 55, 0.6f, 1200)},
        {"Hunt", false, -20, 1.2f, 0, Coil(82, 950), 3},
        {"HuntOff", false, -18, 1.2f, 0.15f, Hum(240, 50, 0.7f, 1600)},
        {"ShieldOn", false, -16, 1.3f, 0.12f, Hum(110, 440, 0.45f, 2600) + After(0.2f, Note(A5, 0, 0.5f))},
        {"ShieldOff", false, -18, 1.3f, 0.12f, Hum(420, 80, 0.5f, 2000)},
        {"ShieldImpact", true, -16, 1.4f, 0.12f,
         Hum(620, 210, 0.14f, 2800) + Burst(0.05f, 700, {3200, 1200}, 0.8f) + Ring(740, 0.3f, 0.12f)},
    };
}

} // namespace content
