#include "content/sounds/Timbres.h"

namespace content {

namespace {

/// Makes a footstep of the local player: the heel, then the ball of the foot.
Layers Step(const Layer& ground, float thump) {
    Layer toes = ground;
    toes.start = 0.055f;
    toes.gain *= 0.55f;
    return {ground, toes, {.wave = Wave::Sine, .decay = 0.07f, .gain = thump, .pitch = {150, 70, 0.02f}}};
}

/// Makes another player's footstep: a heel strike with a click and a thump, then the ball of the foot. It is audible
/// even on small speakers.
Layers Boot(const Layer& heel, float thump = 0.35f) {
    Layer ball = heel;
    ball.start = 0.075f;
    ball.attack = 0.012f;
    ball.decay = 0.09f;
    ball.gain *= 0.5f;
    return Layers{
               heel, {.attack = 0.0005f, .decay = 0.03f, .gain = 1.1f, .highPass = {1800}, .lowPass = {7000}}, ball} +
           Thump(0.09f, 210, 85, thump);
}

/// Makes a short cry: a rough throat, the three formants of an open mouth, breath, and the air knocked out of the
/// chest.
Layers Cry(float hertz, float seconds, float mouth = 1) {
    Layers layers{{.attack = 0.01f,
                   .hold = seconds * 0.2f,
                   .decay = seconds,
                   .gain = 0.3f,
                   .highPass = {2500},
                   .lowPass = {7500}},
                  {.attack = 0.002f, .decay = 0.07f, .gain = 0.8f, .highPass = {130}, .lowPass = {480}}};
    for (const auto& [tone, gain] : {std::pair{680.0f, 0.5f}, {1150.0f, 0.35f}, {2600.0f, 0.3f}}) {
        for (const float detune : {0.985f, 1.02f}) {
            layers.push_back({.wave = Wave::Saw,
                              .attack = 0.015f,
                              .hold = seconds * 0.4f,
                              .decay = seconds,
                              .gain = gain * 0.6f,
                              .pitch = {hertz * 1.25f * detune, hertz * 0.7f, seconds},
                              .highPass = {tone * mouth, tone * mouth * 0.75f, seconds},
                              .lowPass = {tone * mouth, tone * mouth * 0.75f, seconds},
                              .resonance = 3});
        }
    }
    return layers;
}

/// Makes the cry of a robot: a buzz that winds down.
Layers Machine(float seconds) {
    Layers layers = Thump(0.07f, 420, 160, 0.7f) + Ring(640, seconds, 0.25f);
    for (const auto& [hertz, gain] : {std::pair{210.0f, 0.5f}, {317.0f, 0.35f}}) {
        layers.push_back({.wave = Wave::Saw,
                          .attack = 0.004f,
                          .hold = seconds * 0.5f,
                          .decay = seconds * 0.7f,
                          .gain = gain,
                          .pitch = {hertz, hertz * 0.35f, seconds},
                          .highPass = {500},
                          .lowPass = {3800, 1400, seconds}});
    }
    return layers;
}

/// Makes the sound of a breath through an open mouth, in and out.
Layers Breath(float start, float seconds, float gain) {
    const auto air = [&](float from, float tone, float loud) {
        return Layer{.start = from,
                     .attack = seconds * 0.2f,
                     .hold = seconds * 0.05f,
                     .decay = seconds * 0.5f,
                     .gain = loud,
                     .highPass = {tone, tone * 0.8f, seconds / 3},
                     .lowPass = {tone * 1.5f, tone, seconds / 3},
                     .resonance = 1.4f};
    };
    return {air(start, 1150, gain * 0.7f), air(start + seconds * 0.5f, 620, gain)};
}

Layers HeartBeat(float start, float gain) {
    return After(start, Thump(0.16f, 130, 62, gain)) + After(start + 0.2f, Thump(0.14f, 110, 55, gain * 0.7f));
}

/// Makes the sound of a player near death: breaths and heartbeats that gradually calm down.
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

/// Makes the sound of sparks that gather, and a tone that rises until it breaks off.
Layers Charge(float seconds) {
    Layers layers{{.wave = Wave::Grains,
                   .attack = seconds,
                   .decay = 0.05f,
                   .gain = 1.2f,
                   .pitch = {120, 2400, seconds},
                   .highPass = {1800},
                   .lowPass = {8000}}};
    for (const float detune : {0.99f, 1.01f, 1.5f}) {
        layers.push_back({.wave = Wave::Saw,
                          .attack = seconds,
                          .decay = 0.05f,
                          .gain = 0.35f / detune,
                          .pitch = {220 * detune, 2100 * detune, seconds},
                          .highPass = {250},
                          .lowPass = {1200, 6000, seconds}});
    }
    return layers;
}

constexpr float Gasp = 0.06f; // seconds from a hit to the cry

constexpr float Endless = 9; // seconds; longer than any loop in this file

/// Makes the sound of a jet that blows continuously.
Layers Jet() {
    return {{.hold = Endless, .gain = 1.2f, .highPass = {110}, .lowPass = {900}, .resonance = 0.9f},
            {.hold = Endless, .gain = 0.25f, .highPass = {1500}, .lowPass = {3800}}};
}

/// Makes the continuous hum of a machine.
Layers Coil(float hertz, float bright) {
    Layers layers{{.hold = Endless, .gain = 0.12f, .highPass = {bright}, .lowPass = {bright * 1.6f}}};
    for (const float detune : {0.995f, 1.0f, 1.5f, 2.006f}) {
        layers.push_back({.wave = Wave::Saw,
                          .hold = Endless,
                          .gain = 0.3f / detune,
                          .pitch = {hertz * detune},
                          .lowPass = {bright},
                          .resonance = 1.2f});
    }
    return layers;
}

/// Makes the sound of two propeller engines that are slightly out of tune.
Layers Propellers() {
    return Coil(58, 420) + Coil(59.5f, 300) +
           Layers{{.hold = Endless, .gain = 0.7f, .highPass = {70}, .lowPass = {520}, .resonance = 0.8f}};
}

} // namespace

std::vector<Recipe> PlayerRecipes() {
    const Layer stone{.decay = 0.045f, .highPass = {350}, .lowPass = {2600, 1200, 0.02f}};
    const Layer metal{.decay = 0.05f, .highPass = {500}, .lowPass = {2500}, .resonance = 2};
    const Layer wood{.decay = 0.05f, .gain = 0.8f, .highPass = {200}, .lowPass = {1400, 600, 0.02f}, .resonance = 1.4f};

    const Layer heel{.decay = 0.12f, .gain = 1.3f, .highPass = {260}, .lowPass = {1500, 1100, 0.05f}};
    const Layer hollow{
        .decay = 0.12f, .gain = 1.3f, .highPass = {300}, .lowPass = {1000, 700, 0.05f}, .resonance = 1.4f};

    return {
        // Fields: name, varies, loudness, drive, reverb, layers, loopSeconds
        {"StepStone", true, -23, 1.4f, 0.04f, Step(stone, 0.3f)},
        {"StepMetal", true, -22, 1.4f, 0.08f, Step(metal, 0.4f) + Ring(412, 0.22f, 0.16f)},
        {"StepWood", true, -22, 1.4f, 0.06f, Step(wood, 0.5f) + Thump(0.09f, 330, 170, 0.5f)},
        {"BootStone", true, -14, 1.6f, 0.08f, Boot(heel)},
        {"BootMetal", true, -14, 1.6f, 0.12f, Boot(heel, 0.2f) + Ring(620, 0.25f, 0.25f)},
        {"BootWood", true, -14, 1.6f, 0.1f, Boot(hollow) + Thump(0.09f, 420, 310, 0.4f)},
        {"Jump", true, -21, 1.2f, 0, Swing(500, 0.14f) + Thump(0.06f, 90, 160, 0.4f)},
        {"Land", true, -18, 1.8f, 0.04f, Burst(0.1f, 300, {2200, 800}, 1.5f) + Thump(0.12f, 230, 90, 0.5f)},
        {"Dash", true, -14, 1.3f, 0.03f,
         Breath(0, 0.34f, 1.2f) + Thump(0.1f, 200, 90, 0.6f) + Clack(0.05f, 1100, 0.25f) + Clack(0.13f, 1350, 0.2f)},
        {"Return", false, -17, 1.1f, 0.15f,
         Slide(0, 0.5f, 500, 3200, 0.8f) + Note(D5, 0.3f, 0.5f) + Note(A5, 0.4f, 0.8f)},
        {"Jetpack", false, -20, 1.3f, 0, Jet(), 1.6f},

        {"Airplane", false, -19, 1.3f, 0, Propellers(), 2},

        {"HurtYoung", true, -15, 1.6f, 0, After(Gasp, Cry(165, 0.2f))},
        {"HurtOld", true, -15, 1.8f, 0, After(Gasp, Cry(118, 0.26f, 0.9f))},
        {"HurtDeep", true, -15, 1.6f, 0, After(Gasp, Cry(98, 0.22f, 0.82f))},
        {"HurtClear", true, -15, 1.4f, 0, After(Gasp, Cry(215, 0.18f, 1.16f))},
        {"HurtRough", true, -15, 2.6f, 0, After(Gasp, Cry(132, 0.24f, 0.95f))},
        {"HurtQuick", true, -15, 1.6f, 0, After(Gasp, Cry(188, 0.13f, 1.08f))},
        {"HurtMachine", true, -15, 1.6f, 0, After(Gasp, Machine(0.16f))},
        {"DeathYoung", true, -15, 1.6f, 0.05f, Cry(150, 0.5f)},
        {"DeathOld", true, -15, 1.8f, 0.05f, Cry(108, 0.7f, 0.9f)},
        {"DeathDeep", true, -15, 1.6f, 0.05f, Cry(88, 0.55f, 0.82f)},
        {"DeathClear", true, -15, 1.4f, 0.05f, Cry(205, 0.45f, 1.16f)},
        {"DeathRough", true, -15, 2.6f, 0.05f, Cry(122, 0.6f, 0.95f)},
        {"DeathQuick", true, -15, 1.6f, 0.05f, Cry(176, 0.3f, 1.08f)},
        {"DeathMachine", true, -15, 1.6f, 0.05f, Machine(0.5f)},
        {"NearDeath", false, -19, 1.1f, 0, NearDeath()},
        {"OutOfBreath", false, -21, 1, 0, Breath(0, 1, 1) + Breath(1.1f, 1.1f, 0.8f)},

        {"BatteryStart", false, -18, 1.2f, 0.05f, Clack(0, 1300) + After(0.05f, Hum(90, 260, 0.4f, 1800))},
        {"BatteryLoop", false, -23, 1.1f, 0, Coil(130, 1300), 1.5f},
        {"BatteryEnd", false, -17, 1.2f, 0.08f, Note(E5, 0, 0.2f) + Note(A5, 0.08f, 0.4f) + Clack(0.02f, 1500, 0.6f)},
        {"Berserk", false, -14, 1.9f, 0.12f, Cry(95, 0.7f) + Hum(70, 210, 0.6f, 1400)},
        {"BerserkOff", false, -18, 1.3f, 0.12f, Hum(190, 55, 0.6f, 1200)},
        {"DischargeCharge", false, -14, 1.5f, 0.04f, Charge(0.5f)},
        {"Discharge", true, -14, 0.435f, 0.149f,
         Burst(0.05f, 1500, {9500}, 3) + Hum(850, 70, 0.5f, 5200, 1.24f) + Thump(0.421f, 237, 41.5f, 1.33f) +
             Crumbs(0.02f, 0.9f, {900, 60, 0.3f}, 1.37f)},
        {"Hunt", false, -36, 1.2f, 0, Coil(82, 950), 3},
        {"HuntOff", false, -24, 1.2f, 0.15f, Hum(240, 50, 0.7f, 1600)},
        {"ShieldOn", false, -16, 1.3f, 0.12f, Hum(110, 440, 0.45f, 2600) + After(0.2f, Note(A5, 0, 0.5f))},
        {"ShieldOff", false, -18, 1.3f, 0.12f, Hum(420, 80, 0.5f, 2000)},
        {"ShieldImpact", true, -16, 1.4f, 0.12f,
         Hum(620, 210, 0.14f, 2800) + Burst(0.05f, 700, {3200, 1200}, 0.8f) + Ring(740, 0.3f, 0.12f)},
    };
}

} // namespace content
