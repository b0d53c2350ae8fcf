#include "content/sounds/Timbres.h"

namespace content {

namespace {

struct Gun {
    float bright; // hertz; highest frequency at the start of the shot's bark
    float dark;   // hertz; highest frequency at the end of the gun's bark
    float hold;   // seconds that the bark stays at full volume
    float decay;  // seconds that the bark takes to fade
    float barrel; // hertz, a resonance that makes the gun recognisable
    float bass;   // hertz, final pitch of the thump
    float echo;   // seconds until the echo
    float echoFade;
    struct {
        float crack, barrel, thump, echo;
    } gain;
};

/// Makes a shot: a crack, a bark that lasts for a moment, a thump in the chest, and the echo from the walls.
Layers Shot(const Gun& gun) {
    return {
        {.attack = 0.0003f, .decay = 0.03f, .gain = gun.gain.crack, .highPass = {1800}, .lowPass = {9000}},
        {.hold = gun.hold,
         .decay = gun.decay,
         .gain = 1.6f,
         .highPass = {180},
         .lowPass = {gun.bright, gun.dark, 0.05f}},
        {.hold = gun.hold,
         .decay = gun.decay * 0.65f,
         .gain = gun.gain.barrel,
         .highPass = {gun.barrel * 0.9f},
         .lowPass = {gun.barrel * 1.12f},
         .resonance = 1.8f},
        {.wave = Wave::Sine,
         .hold = gun.hold,
         .decay = gun.decay * 0.6f,
         .gain = gun.gain.thump * 0.3f,
         .pitch = {gun.bass * 4, gun.bass, 0.03f}},
        {.start = gun.echo,
         .attack = 0.03f,
         .decay = gun.echoFade,
         .gain = gun.gain.echo,
         .highPass = {200},
         .lowPass = {gun.bright * 0.6f, gun.dark * 0.7f, 0.2f}},
    };
}

/// Makes the sounds of a reload, spread over `seconds`: the magazine comes out, another goes in and locks, and the bolt
/// is pulled.
Layers Reload(float seconds, float hertz) {
    return Clack(0.12f * seconds, hertz) + Slide(0.14f * seconds, 0.12f, hertz * 1.2f, hertz * 0.7f, 0.35f) +
           Clack(0.55f * seconds, hertz * 0.75f, 1.2f) + Clack(0.62f * seconds, hertz * 0.6f, 0.8f) +
           Slide(0.80f * seconds, 0.08f, hertz, hertz * 1.6f, 0.5f) +
           Clack(0.80f * seconds + 0.1f, hertz * 1.25f, 1.1f);
}

} // namespace

std::vector<Recipe> WeaponRecipes() {
    return {
        // Fields: name, varies, loudness, drive, reverb, layers. The arguments of Shot are bright, dark, hold, decay,
        // barrel, bass, echo, echoFade, and the gains of crack, barrel, thump and echo.
        {"Pistol", true, -13, 0.112f, 0.0982f,
         Shot({2810, 234, 0.105f, 1.06f, 1690, 76.9f, 0.133f, 0.427f, {6.31f, 3.27f, 8.29f, 0.125f}}) +
             Clack(0.05f, 3000, 0.3f)},
        {"HeavyPistol", true, -13, 0.109f, 0.0439f,
         Shot({1360, 502, 0.0572f, 0.859f, 406, 33.4f, 0.195f, 0.518f, {4.29f, 8.21f, 5.11f, 0.154f}}) +
             Clack(0.07f, 2100, 0.3f)},
        {"Rifle", true, -13, 0.182f, 0.0845f,
         Shot({2170, 1080, 0.0382f, 0.9f, 1240, 109, 0.0807f, 1.6f, {1.86f, 1.41f, 6.18f, 0.799f}}) +
             Clack(0.06f, 2300, 0.25f)},
        {"SubmachineGun", true, -13, 0.152f, 0.112f,
         Shot({4020, 3110, 0.0039f, 1.17f, 908, 37.5f, 0.0924f, 0.265f, {2.25f, 1.94f, 4.34f, 0.133f}}) +
             Clack(0.04f, 2800, 0.25f)},
        {"MachineGun", true, -13, 0.427f, 0.0738f,
         Shot({817, 259, 0.0245f, 1.33f, 266, 62.7f, 0.0375f, 0.306f, {4.34f, 6.29f, 3.47f, 0.239f}}) +
             Clack(0.05f, 1700, 0.35f)},
        {"Shotgun", true, -12, 0.615f, 0.135f,
         Shot({1190, 407, 0.048f, 1.55f, 558, 66.2f, 0.165f, 2.19f, {1.53f, 0.506f, 0.79f, 0.361f}})},
        {"SniperRifle", true, -12, 0.25f, 0.124f,
         Shot({4180, 344, 0.024f, 1.6f, 495, 36, 0.277f, 2.3f, {1.2f, 1.82f, 2.68f, 1.8f}})},
        {"RocketLauncher", true, -13, 0.226f, 0.145f,
         Shot({737, 225, 0.0727f, 1.4f, 571, 54.3f, 0.267f, 0.954f, {1.4f, 4.12f, 3.26f, 0.316f}}) +
             Slide(0.02f, 0.45f, 900, 2200, 0.8f)},
        // Played in addition to the gunshot when the local player fires
        {"Crack", true, -17, 1.6f, 0, Burst(0.035f, 2800, {9500}, 1.5f)},

        {"Blade", true, -17, 1, 0, Swing(2600, 0.16f) + Ring(3100, 0.25f, 0.02f)},
        {"Hammer", true, -17, 1.2f, 0, Swing(700, 0.3f) + Swing(1500, 0.24f)},
        {"Fists", true, -19, 1, 0, Swing(900, 0.14f)},

        {"ReloadPistol", false, -18, 1.2f, 0.05f, Reload(1.4f, 1900)},
        {"ReloadHeavyPistol", false, -18, 1.2f, 0.05f, Reload(1.8f, 1600)},
        {"ReloadRifle", false, -18, 1.2f, 0.05f, Reload(2.2f, 1500)},
        {"ReloadSubmachineGun", false, -18, 1.2f, 0.05f, Reload(1.8f, 1750)},
        {"ReloadSniperRifle", false, -18, 1.2f, 0.05f, Reload(2.8f, 1350)},
        {"ReloadMachineGun", false, -17, 1.3f, 0.05f, Reload(4.8f, 1050) + Clack(1.5f, 900) + Clack(1.75f, 1000)},
        {"ReloadRocketLauncher", false, -17, 1.3f, 0.08f,
         Clack(0.22f, 700) + Slide(0.75f, 0.45f, 400, 900, 1) + Clack(1.42f, 620, 1.4f) + Clack(1.95f, 1100)},
        {"ShellOpen", false, -19, 1.2f, 0.04f, Slide(0, 0.07f, 1300, 800, 0.5f) + Clack(0.08f, 1100)},
        {"ShellInsert", true, -19, 1.2f, 0.04f, Slide(0, 0.06f, 900, 1500, 0.5f) + Clack(0.08f, 1450)},
        {"ShellClose", false, -17, 1.3f, 0.06f,
         Slide(0, 0.08f, 1500, 900, 0.6f) + Clack(0.09f, 850, 1.2f) + Slide(0.15f, 0.07f, 900, 1500, 0.6f) +
             Clack(0.24f, 1150, 1.2f)},

        {"DrawWeapon", true, -19, 1.2f, 0.03f,
         Slide(0, 0.16f, 500, 1100, 0.9f) + Clack(0.17f, 780, 1) + Clack(0.27f, 1150, 0.7f)},
        {"DrawBlade", true, -19, 1.1f, 0.04f, Slide(0, 0.3f, 2300, 5200, 0.9f) + After(0.24f, Ring(2750, 0.6f, 0.2f))},
        {"HolsterWeapon", false, -21, 1.2f, 0.03f, Clack(0, 900, 0.6f) + Slide(0.04f, 0.2f, 1000, 350, 1)},
        {"RaiseWeapon", false, -24, 1.1f, 0.02f, Slide(0, 0.12f, 700, 1600, 0.9f) + Clack(0.13f, 2100, 0.35f)},
        // In time with the hands, which turn the weapon to one side and then to the other.
        {"InspectWeapon", false, -23, 1.1f, 0.03f,
         Slide(0.15f, 0.4f, 450, 900, 0.8f) + Clack(0.6f, 1500, 0.7f) + Slide(1.35f, 0.4f, 900, 400, 0.8f) +
             Clack(1.8f, 1000, 0.8f)},
        {"EmptyMagazine", true, -17, 1.2f, 0.03f, // delayed, to follow the sound of the last shot
         Clack(0.07f, 2700, 0.9f) + After(0.07f, Ring(3350, 0.35f, 0.2f)) + Clack(0.16f, 1900, 0.9f)},

        {"GrenadePin", false, -18, 1.1f, 0.04f,
         Clack(0, 2200, 0.7f) + After(0.12f, Ring(2350, 0.3f, 0.12f)) + Slide(0.1f, 0.05f, 1900, 2600, 0.4f)},
        {"Explosion", true, -14, 0.312f, 0.271f,
         Burst(0.05f, 1200, {9000}, 4) + Burst(5.44f, 50, {2670, 190, 0.25f}, 3.96f) + Thump(2.67f, 70, 45, 1.3f) +
             Crumbs(0.25f, 1.8f, {500, 40, 0.5f}, 1.2f)},
    };
}

} // namespace content
