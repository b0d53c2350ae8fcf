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
         Shot({2000, 620, 0.085f, 0.47f, 850, 99, 0.11f, 0.51f, {2.2f, 2.3f, 1.7f, 0.3f}}) + Clack(0.05f, 3000, 0.25f)},
        {"HeavyPistol", true, -11, 2.2f, 0.14f,
         Shot({1500, 410, 0.074f, 0.54f, 490, 70, 0.11f, 0.64f, {1.5f, 4.7f, 0.85f, 0.45f}}) +
             Clack(0.07f, 2100, 0.3f)},
        {"Rifle", true, -11, 2.2f, 0.14f,
         Shot({3400, 460, 0.051f, 0.73f, 710, 66, 0.13f, 1.3f, {1.9f, 1.3f, 0.88f, 0.77f}}) +
             Clack(0.06f, 2300, 0.25f)},
        {"SubmachineGun", true, -12, 2, 0.08f,
         Shot({3000, 980, 0.047f, 0.37f, 1200, 100, 0.042f, 0.38f, {0.73f, 2, 0.84f, 0.074f}}) +
             Clack(0.04f, 2800, 0.25f)},
        {"MachineGun", true, -11, 2.6f, 0.10f,
         Shot({2700, 450, 0.077f, 0.46f, 290, 59, 0.056f, 0.76f, {2.1f, 1.9f, 0.52f, 0.25f}}) +
             Clack(0.05f, 1700, 0.35f)},
        {"Shotgun", true, -10, 2.8f, 0.16f,
         Shot({3000, 340, 0.13f, 1, 570, 72, 0.14f, 1.5f, {1.9f, 0.48f, 0.72f, 0.17f}})},
        {"SniperRifle", true, -10, 2.6f, 0.2f,
         Shot({3900, 600, 0.065f, 0.7f, 540, 44, 0.23f, 2.2f, {2.3f, 1.1f, 1, 0.75f}})},
        {"RocketLauncher", true, -11, 1.8f, 0.12f,
         Shot({1200, 290, 0.1f, 1.1f, 350, 39, 0.15f, 1.1f, {0.41f, 1.2f, 0.85f, 0.37f}}) +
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
