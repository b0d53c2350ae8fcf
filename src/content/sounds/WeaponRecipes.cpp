#include "content/sounds/Timbres.h"

namespace content {

namespace {

struct Gun {
    float bright; // hertz up to which its bark reaches at first
    float dark;   // and in the end
    float stay;   // seconds that the bark is there in full
    float fade;   // seconds
    float barrel; // hertz at which it resounds, by which ears know it
    float bass;   // hertz in which its thump ends
    float echo;   // seconds until the walls answer
    float echoFade;
    struct {
        float crack, barrel, thump, echo;
    } gain;
};

/// A crack, a bark that stays, a thump in the chest, and what comes back from the walls.
Layers Shot(const Gun& gun) {
    return {
        {.rise = 0.0003f, .fade = 0.03f, .gain = gun.gain.crack, .above = {2000}, .below = {8000}},
        {.stay = gun.stay, .fade = gun.fade, .gain = 1.6f, .above = {180}, .below = {gun.bright, gun.dark, 0.05f}},
        {.stay = gun.stay,
         .fade = gun.fade * 0.65f,
         .gain = gun.gain.barrel,
         .above = {gun.barrel * 0.9f},
         .below = {gun.barrel * 1.12f},
         .focus = 1.8f},
        {.wave = Wave::Sine,
         .stay = gun.stay,
         .fade = gun.fade * 0.6f,
         .gain = gun.gain.thump * 0.3f,
         .pitch = {gun.bass * 4, gun.bass, 0.03f}},
        {.start = gun.echo,
         .rise = 0.03f,
         .fade = gun.echoFade,
         .gain = gun.gain.echo,
         .above = {200},
         .below = {gun.bright * 0.6f, gun.dark * 0.7f, 0.2f}},
    };
}

/// The magazine comes out, another goes in and is struck home, the bolt is pulled: as long as the hands need.
Layers Reload(float seconds, float hertz) {
    return Clack(0.12f * seconds, hertz) + Slide(0.14f * seconds, 0.12f, hertz * 1.2f, hertz * 0.7f, 0.35f) +
           Clack(0.55f * seconds, hertz * 0.75f, 1.2f) + Clack(0.62f * seconds, hertz * 0.6f, 0.8f) +
           Slide(0.80f * seconds, 0.08f, hertz, hertz * 1.6f, 0.5f) +
           Clack(0.80f * seconds + 0.1f, hertz * 1.25f, 1.1f);
}

} // namespace

std::vector<Recipe> WeaponRecipes() {
    return {
        // Name, whether it varies, loudness, drive, room, layers. Of a gun: bright, dark, stay, fade, barrel, bass,
        // echo
        // and its fade, and the gain of crack, barrel, thump and echo
        {"Pistol", true, -12, 1.8f, 0.10f,
         Shot({2120, 593, 0.1f, 0.47f, 850, 95.7f, 0.137f, 0.569f, {2.08f, 2.44f, 1.84f, 0.342f}}) +
             Clack(0.05f, 3000, 0.25f)},
        {"HeavyPistol", true, -11, 2.2f, 0.14f,
         Shot({1720, 386, 0.0722f, 0.54f, 467, 67.3f, 0.0912f, 0.588f, {1.5f, 5.81f, 0.635f, 0.511f}}) +
             Clack(0.07f, 2100, 0.3f)},
        {"Rifle", true, -11, 2.2f, 0.14f,
         Shot({4490, 497, 0.0498f, 0.73f, 710, 66, 0.144f, 1.36f, {1.61f, 1.53f, 0.708f, 0.809f}}) +
             Clack(0.06f, 2300, 0.25f)},
        {"SubmachineGun", true, -12, 2, 0.08f,
         Shot({3000, 1010, 0.047f, 0.37f, 1200, 110, 0.042f, 0.484f, {0.86f, 2.2f, 0.84f, 0.0645f}}) +
             Clack(0.04f, 2800, 0.25f)},
        {"MachineGun", true, -11, 2.6f, 0.10f,
         Shot({2050, 386, 0.0771f, 0.443f, 246, 58.6f, 0.0542f, 0.532f, {1.95f, 1.96f, 0.589f, 0.196f}}) +
             Clack(0.05f, 1700, 0.35f)},
        {"Shotgun", true, -10, 2.8f, 0.16f,
         Shot({2540, 341, 0.133f, 0.856f, 536, 72, 0.142f, 1.19f, {1.84f, 0.408f, 0.719f, 0.17f}})},
        {"SniperRifle", true, -10, 2.6f, 0.2f,
         Shot({3760, 676, 0.065f, 0.701f, 540, 48.7f, 0.267f, 2.58f, {2.54f, 1.36f, 1.08f, 0.786f}})},
        {"RocketLauncher", true, -11, 1.8f, 0.12f,
         Shot({1280, 290, 0.104f, 1.03f, 386, 36.4f, 0.142f, 1.14f, {0.357f, 1.2f, 0.791f, 0.287f}}) +
             Slide(0.02f, 0.45f, 900, 2200, 0.8f)},
        // On top of one's own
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
         Clack(0.3f, 700) + Slide(1, 0.6f, 400, 900, 1) + Clack(1.9f, 620, 1.4f) + Clack(2.6f, 1100)},
        {"ShellOpen", false, -19, 1.2f, 0.04f, Slide(0, 0.07f, 1300, 800, 0.5f) + Clack(0.08f, 1100)},
        {"ShellInsert", true, -19, 1.2f, 0.04f, Slide(0, 0.06f, 900, 1500, 0.5f) + Clack(0.08f, 1450)},
        {"ShellClose", false, -17, 1.3f, 0.06f,
         Slide(0, 0.08f, 1500, 900, 0.6f) + Clack(0.09f, 850, 1.2f) + Slide(0.15f, 0.07f, 900, 1500, 0.6f) +
             Clack(0.24f, 1150, 1.2f)},

        {"GrenadePin", false, -18, 1.1f, 0.04f,
         Clack(0, 2200, 0.7f) + After(0.12f, Ring(2350, 0.3f, 0.12f)) + Slide(0.1f, 0.05f, 1900, 2600, 0.4f)},
        {"Explosion", true, -10, 3, 0.35f,
         Burst(0.06f, 900, {6000}, 0.9f) + Burst(1.8f, 60, {3600, 420, 0.2f}, 2) + Thump(1.2f, 130, 42, 0.4f) +
             Crumbs(0.15f, 1.1f, {400, 40, 0.4f}, 0.7f)},
    };
}

} // namespace content
