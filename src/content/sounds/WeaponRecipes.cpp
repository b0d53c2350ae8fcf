#include "content/sounds/Timbres.h"

namespace content {

namespace {

struct Gun {
    float bass;     // hertz in which its thump ends
    float barrel;   // hertz at which it resounds, by which ears know it
    float bright;   // hertz up to which it barks
    float seconds;  // of the bark
    float rumble;   // how much rolls on after it
    float rumbling; // seconds
};

/// A crack, a bark, a thump in the chest, and what rolls away.
Layers Shot(const Gun& gun) {
    return {
        {.rise = 0.0003f, .fade = 0.045f, .gain = 2.6f, .above = {2600}, .below = {9000}},
        {.fade = 0.09f, .gain = 1.2f, .above = {1600}, .below = {8000, 3500, 0.05f}},
        {.stay = 0.008f, .fade = gun.seconds, .gain = 1.6f, .above = {180}, .below = {gun.bright, 1000, 0.05f}},
        {.fade = gun.seconds * 0.8f, .gain = 1.3f, .above = {gun.barrel}, .below = {gun.barrel * 1.25f}, .focus = 2.2f},
        {.wave = Wave::Sine, .fade = gun.seconds * 1.1f, .gain = 0.5f, .pitch = {gun.bass * 4, gun.bass, 0.03f}},
        {.rise = 0.02f, .fade = gun.rumbling, .gain = gun.rumble, .above = {90}, .below = {1300, 350, 0.2f}},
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
        // Name, whether it varies, loudness, drive, room, layers
        {"Rifle", true, -11, 2.2f, 0.16f, Shot({52, 620, 5200, 0.30f, 0.4f, 0.9f}) + Clack(0.06f, 2300, 0.25f)},
        {"SubmachineGun", true, -12, 2, 0.10f, Shot({75, 1500, 6000, 0.18f, 0.25f, 0.5f}) + Clack(0.04f, 2800, 0.25f)},
        {"MachineGun", true, -11, 2.6f, 0.14f, Shot({46, 330, 4200, 0.26f, 0.4f, 0.7f}) + Clack(0.05f, 1700, 0.35f)},
        {"Pistol", true, -12, 1.8f, 0.13f, Shot({85, 1050, 5600, 0.20f, 0.25f, 0.6f}) + Clack(0.05f, 3000, 0.25f)},
        {"HeavyPistol", true, -11, 2.2f, 0.18f, Shot({58, 480, 4600, 0.30f, 0.4f, 0.9f}) + Clack(0.07f, 2100, 0.3f)},
        {"Shotgun", true, -10, 2.8f, 0.20f, Shot({42, 230, 3600, 0.45f, 0.6f, 1.1f})},
        {"SniperRifle", true, -10, 2.6f, 0.30f, Shot({40, 400, 6500, 0.40f, 0.7f, 1.8f})},
        {"RocketLauncher", true, -11, 1.8f, 0.15f,
         Shot({48, 300, 2400, 0.35f, 0.5f, 0.9f}) + Slide(0.02f, 0.45f, 900, 2200, 0.6f)},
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
         Burst(0.06f, 900, {6000}, 0.9f) + Burst(0.9f, 60, {3600, 420, 0.2f}, 2) + Thump(0.7f, 130, 38, 0.7f) +
             Crumbs(0.15f, 1.1f, {400, 40, 0.4f}, 0.7f)},
    };
}

} // namespace content
