#include "content/sounds/Timbres.h"

namespace content {

std::vector<Recipe> SignalRecipes() {
    return {
        // Fields: name, varies, loudness, drive, reverb, layers

        // Match sounds
        {"PickUp", false, -18, 1, 0, Note(C5, 0, 0.2f) + Note(G5, 0.07f, 0.35f) + Slide(0, 0.2f, 700, 1800, 0.5f)},
        {"PickUpWeapon", false, -17, 1.2f, 0.03f, Clack(0, 1250) + Clack(0.09f, 1700, 0.8f) + Note(G5, 0.06f, 0.2f)},
        {"GateOpens", false, -14, 1.4f, 0.12f,
         Clack(0, 620, 1.2f) + Burst(0.7f, 120, {900, 300}, 1) + Hum(95, 60, 0.8f, 900, 0.6f) +
             After(0.85f, Thump(0.2f, 130, 60, 1))},
        {"Tick", false, -20, 1, 0, Note(G5, 0, 0.12f)},
        {"TickTwice", false, -20, 1, 0, Note(G5, 0, 0.1f) + Note(G5, 0.15f, 0.12f)},
        {"TickOurs", false, -19, 1, 0, Note(C5, 0, 0.1f) + Note(G5, 0.08f, 0.16f)},
        {"TickTheirs", false, -19, 1, 0, Note(F4, 0, 0.12f) + Note(D4, 0.08f, 0.2f)},
        {"Kill", false, -12, 1.4f, 0.05f,
         Burst(0.02f, 2500, {9000}, 0.8f) + Thump(0.09f, 190, 80, 0.6f) + Note(E5, 0, 0.25f) + Note(C6, 0.07f, 0.5f)},
        {"MatchStart", false, -15, 1.2f, 0.12f,
         Call(C5, 0, 0.25f) + Call(C5, 0.16f, 0.25f) + Grand(0.32f, {C4, G4, C5, G5}, 1.1f)},
        {"Win", false, -15, 1.2f, 0.15f,
         Call(C5, 0, 0.35f) + Call(E5, 0.14f, 0.35f) + Call(G5, 0.28f, 0.35f) + Grand(0.42f, {C4, G4, E5, C6}, 1.6f)},
        {"Lose", false, -16, 1.2f, 0.15f, Call(A4, 0, 0.5f) + Call(F4, 0.22f, 0.5f) + Grand(0.44f, {D4, F4, A4}, 1.6f)},
        {"Draw", false, -16, 1.2f, 0.15f, Call(G5, 0, 0.4f) + Call(D5, 0.2f, 0.4f) + Grand(0.4f, {G4, D5, G5}, 1.3f)},

        {"TakingOurs", false, -16, 1.1f, 0.08f,
         Note(A4, 0, 0.2f) + Note(A4, 0.16f, 0.2f) + Note(A4, 0.32f, 0.2f) + Note(D5, 0.48f, 0.5f)},
        {"TakingTheirs", false, -15, 1.3f, 0.08f,
         Call(G4, 0, 0.12f) + Call(C4, 0.15f, 0.14f) + Call(G4, 0.3f, 0.12f) + Call(C4, 0.45f, 0.3f)},

        // Announcements. Pitches rise for the player's successes and fall for the enemy's. Most announcements of kills
        // begin slightly later, after the sound of the kill itself.
        {"PointOurs", false, -18, 1, 0.05f, Call(E5, 0, 0.2f) + Call(A5, 0.09f, 0.4f)},
        {"PointTheirs", false, -18, 1, 0.05f, Call(A4, 0, 0.25f) + Call(F4, 0.11f, 0.45f)},
        {"MatchPointOurs", false, -15, 1.2f, 0.12f,
         Call(G5, 0, 0.15f) + Call(G5, 0.1f, 0.15f) + Call(G5, 0.2f, 0.15f) + Grand(0.32f, {C4, G4, E5, C6}, 1)},
        {"MatchPointTheirs", false, -15, 1.3f, 0.12f,
         Call(D5, 0, 0.15f) + Call(D5, 0.1f, 0.15f) + Call(D5, 0.2f, 0.15f) + Grand(0.32f, {D4, F4, A4}, 1)},
        {"Leader", false, -17, 1.1f, 0.1f, Call(C5, 0, 0.25f) + Call(G5, 0.1f, 0.3f) + Call(E5, 0.2f, 0.6f)},
        {"TimeIsShort", false, -18, 1, 0.08f, Call(A4, 0, 0.3f) + Call(A4, 0.22f, 0.6f)},
        {"TimeRunsOut", false, -16, 1.2f, 0.08f,
         Call(E5, 0, 0.12f) + Call(E5, 0.13f, 0.12f) + Call(E5, 0.26f, 0.12f) + Call(E5, 0.39f, 0.6f)},
        {"FlagUp", false, -15, 1.3f, 0.15f,
         Hum(150, 300, 0.5f, 2400, 0.7f) + Call(C5, 0.1f, 0.4f) + Grand(0.3f, {C4, G4, G5}, 0.9f)},
        {"LastStanding", false, -16, 1.3f, 0.15f,
         Thump(0.25f, 110, 50, 1) + Burst(0.08f, 200, {1800, 500}, 0.5f) + Grand(0.32f, {D4, A4}, 1)},
        {"FirstBlood", false, -14, 1.5f, 0.12f, After(0.2f, Swing(1500, 0.14f)) + Grand(0.3f, {A4, C5, E5}, 1)},
        {"KillsDouble", false, -15, 1.2f, 0.08f, Call(E5, 0.2f, 0.2f) + Call(G5, 0.29f, 0.5f)},
        {"KillsTriple", false, -15, 1.2f, 0.1f, Call(E5, 0.2f, 0.2f) + Call(G5, 0.29f, 0.2f) + Call(C6, 0.38f, 0.6f)},
        {"KillsQuadruple", false, -14, 1.3f, 0.14f,
         Call(E5, 0.2f, 0.2f) + Call(G5, 0.29f, 0.2f) + Call(C6, 0.38f, 0.2f) + Grand(0.47f, {C4, G4, C5, E6}, 1)},
        {"Combo", false, -16, 1.4f, 0.1f, Hum(220, 660, 0.35f, 3000, 0.7f) + Call(A5, 0.35f, 0.5f)},
        {"OneShot", false, -17, 1.3f, 0.06f, Clack(0.2f, 2100, 1.2f) + Call(G5, 0.24f, 0.4f)},
        {"Precise", false, -17, 1.1f, 0.05f,
         Clack(0.2f, 1700) + Clack(0.26f, 1700) + Clack(0.32f, 1700) + Call(C6, 0.38f, 0.4f)},
        {"Assist", false, -20, 1, 0.04f, Call(C5, 0, 0.15f) + Call(E5, 0.07f, 0.3f)},
        {"QuestDone", false, -16, 1.1f, 0.14f,
         Call(G5, 0, 0.25f) + Call(C6, 0.1f, 0.25f) + Grand(0.2f, {C5, G5, E6}, 0.9f)},

        // Menu sounds
        {"Click", false, -21, 1.1f, 0, Clack(0, 1500, 0.7f) + Note(E5, 0, 0.07f)},
        {"ClickBig", false, -19, 1.2f, 0.03f, Clack(0, 900) + Note(C5, 0, 0.12f) + Note(G5, 0.03f, 0.16f)},
        {"ClickShort", false, -23, 1, 0, Clack(0, 1900, 0.7f)},
        {"Back", false, -21, 1.1f, 0, Clack(0, 1100, 0.7f) + Note(A4, 0, 0.09f)},
        {"Locked", false, -20, 1.3f, 0.03f, Clack(0, 650) + Clack(0.09f, 600, 0.8f)},
        {"Unlock", false, -17, 1.2f, 0.1f,
         Clack(0, 1050) + Clack(0.1f, 1500) + Note(C5, 0.14f, 0.3f) + Note(E5, 0.22f, 0.3f) + Note(G5, 0.30f, 0.7f)},
        {"Equip", false, -18, 1.2f, 0.04f, Slide(0, 0.08f, 900, 1700, 0.6f) + Clack(0.1f, 1200, 1.1f)},
        {"EquipAbility", false, -18, 1.2f, 0.08f, Hum(180, 420, 0.2f, 2200, 0.8f) + Note(A5, 0.12f, 0.3f)},
        {"Rank", false, -15, 1.2f, 0.15f,
         Call(G5, 0, 0.25f) + Call(G5, 0.12f, 0.25f) + Grand(0.24f, {C4, G4, C6, E6}, 1.2f)},
        {"Progress", false, -23, 1, 0, Note(A5, 0, 0.05f)},
        {"Reward", false, -17, 1.1f, 0.1f, Note(E5, 0, 0.2f) + Note(A5, 0.07f, 0.25f) + Note(E6, 0.14f, 0.5f)},
        {"Results", false, -16, 1.2f, 0.15f, Swing(700, 0.35f) + Note(C5, 0.15f, 0.9f) + Note(G5, 0.15f, 0.9f)},
        {"BoxLands", false, -15, 1.5f, 0.12f, // lands after 0.2 seconds, then rattles
         After(0.05f, Swing(420, 0.15f)) +
             After(0.2f, Thump(0.22f, 130, 48, 1.2f) + Burst(0.09f, 120, {1600, 500}, 0.8f)) + Clack(0.2f, 540, 1.1f) +
             Clack(0.55f, 700, 0.35f) + Clack(0.66f, 620, 0.4f) + Clack(0.76f, 720, 0.45f) + Clack(0.85f, 640, 0.5f)},
        {"BoxBursts", false, -13, 1.4f, 0.25f, // bursts after 0.7 seconds
         Hum(90, 620, 0.7f, 2400, 0.35f) + Clack(0.1f, 700, 0.5f) + Clack(0.2f, 620, 0.55f) + Clack(0.29f, 760, 0.6f) +
             Clack(0.37f, 640, 0.6f) + Clack(0.45f, 780, 0.65f) + Clack(0.52f, 660, 0.7f) + Clack(0.59f, 800, 0.7f) +
             After(0.7f, Thump(0.3f, 170, 50, 1.1f) + Burst(0.5f, 300, {7000, 900}, 0.7f) + Ring(2093, 0.9f, 0.06f)) +
             Note(C5, 0.7f, 1.1f) + Note(E5, 0.76f, 1.1f) + Note(G5, 0.82f, 1.2f) + Note(C6, 0.9f, 1.6f) +
             Note(E6, 1.02f, 1.2f)},
        {"Coins", false, -18, 1.1f, 0.05f,
         Ring(2400, 0.18f, 0.4f) + After(0.07f, Ring(2900, 0.2f, 0.4f)) + After(0.13f, Ring(2600, 0.3f, 0.35f)) +
             Clack(0, 1900, 0.4f)},
        {"Card", false, -19, 1.1f, 0.04f, Swing(1600, 0.09f) + Clack(0.1f, 1300, 0.5f) + Note(G5, 0.1f, 0.2f)},
        {"Appears", false, -19, 1, 0.1f, Swing(900, 0.25f) + Note(D5, 0.08f, 0.3f)},
    };
}

} // namespace content
