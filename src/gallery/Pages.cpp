/*
 * Holds the table of demo pages and looks them up by name. Each entry pairs the name typed on the
 * command line with a line for the page list and the function that fills a host with the page's
 * content. Nothing is built here: callers pick an entry and call its build function themselves.
 */
#include "gallery/Pages.h"

#include "gallery/CardPages.h"
#include "gallery/EffectPages.h"
#include "gallery/FightPage.h"
#include "gallery/FigurePages.h"
#include "gallery/InterfacePages.h"
#include "gallery/LoadingPage.h"
#include "gallery/SoundPage.h"
#include "gallery/VideoPage.h"
#include "gallery/WorldPages.h"

#include <algorithm>

namespace gallery {

std::span<const Page> Pages() {
    // Constant data that lives as long as the program, so the returned span and pointers to its
    // entries stay valid. The order here is the order in which the pages are listed. Names must be
    // unique: a search stops at the first match, so a second entry with the same name could never
    // be found.
    static constexpr Page All[] = {
        {"controls", "a window full of controls", BuildControls},
        {"cards", "cards behind tabs, with contents and prices", BuildCards},
        {"changes", "animated numbers, bars and pictures", BuildChanges},
        {"chests", "chests, closed and open", BuildChests},
        {"stages", "3D objects to turn and inspect", BuildStages},
        {"list", "a scrolling list of 300 entries", BuildList},
        {"text", "text sizes, wrapping, alignment and markup", BuildTexts},
        {"icons", "all icons by name", BuildIcons},
        {"fight", "tracers, hits, damage and other feedback in a fight, repeated", BuildFight},
        {"screen", "the complete HUD of a match, with everything visible at once", BuildScreen},
        {"thumbs", "the same HUD with touch controls", BuildTouchScreen},
        {"pictures", "camera images shown inside the picture", BuildPictures},
        {"squad", "soldiers in team colours", BuildSquad},
        {"motions", "a soldier's animations", BuildMotions},
        {"gaits", "soldiers walking and running", BuildGaits},
        {"arms", "first-person arms and the items they hold", BuildArmsPage},
        {"hands", "every weapon in first person, held and aimed", BuildHands},
        {"loading", "reloading, for each kind of gun", BuildLoading},
        {"ragdolls", "soldiers falling when hit", BuildRagdolls},
        {"particles", "particles, trails and lines", BuildParticles},
        {"marks", "decals on walls and floors", BuildMarks},
        {"highlights", "objects visible through walls, and outlines", BuildHighlights},
        {"surfaces", "textures, dissolving, overlays, and a screen in the world", BuildSurfaces},
        {"wires", "wireframe shapes for debugging", BuildWires},
        {"lights", "a yard in the light of each map, one second each", BuildLights},
        {"post", "post-processing effects, one second each", BuildPostEffects},
        {"sounds", "five sounds around the listener", BuildSounds},
        {"film", "a full-screen video with sound", BuildVideo},
        {"shapes", "panels, lines, fills, and rotated and faded groups", BuildShapes},
    };
    return All;
}

const Page* FindPage(std::string_view name) {
    const auto pages = Pages();
    // The comparison is exact and case-sensitive: "film" is found, "Film" and "fil" are not.
    const auto page = std::ranges::find(pages, name, &Page::name);
    // Points into the static table and not into the local span, so the result outlives this call.
    return page == pages.end() ? nullptr : &*page;
}

} // namespace gallery
