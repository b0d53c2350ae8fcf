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
    static constexpr Page All[] = {
        {"controls", "a window full of controls", BuildControls},
        {"cards", "a row of cards behind tabs, with what they offer and cost", BuildCards},
        {"changes", "numbers, bars and pictures that change before one's eyes", BuildChanges},
        {"chests", "closed, and open with something shining in them", BuildChests},
        {"stages", "things on show, to be turned and looked at closely", BuildStages},
        {"list", "a list of 300 entries", BuildList},
        {"text", "sizes, wrapping, alignment and marks", BuildTexts},
        {"icons", "all icons by name", BuildIcons},
        {"fight", "what one sees of one's shots, of others, and of what hits, again and again", BuildFight},
        {"screen", "a match's whole screen, with everything on that can be on at once", BuildScreen},
        {"thumbs", "the same for fingers", BuildScreenForFingers},
        {"pictures", "pictures of cameras within the picture", BuildPictures},
        {"squad", "soldiers in the colours of their teams", BuildSquad},
        {"motions", "what a soldier does", BuildMotions},
        {"gaits", "how soldiers walk and run", BuildGaits},
        {"arms", "one's own arms and what they hold", BuildArmsPage},
        {"hands", "every weapon before one's own eyes, held and aimed", BuildHands},
        {"loading", "how each kind of gun is loaded", BuildLoading},
        {"ragdolls", "soldiers who fall when they are hit", BuildRagdolls},
        {"particles", "particles, trails and lines", BuildParticles},
        {"marks", "marks on walls and floors", BuildMarks},
        {"highlights", "what is seen through walls, and outlines", BuildHighlights},
        {"surfaces", "textures, crumbling, coats, a screen in the world", BuildSurfaces},
        {"wires", "figures of lines, as developers draw them over a match", BuildWires},
        {"lights", "a yard in each light that maps can have, a second each", BuildLights},
        {"post", "what is done to the whole picture, a second each", BuildPostEffects},
        {"sounds", "five sounds around the listener", BuildSounds},
        {"film", "a film over everything, with its sound", BuildVideo},
        {"shapes", "plates, lines, fills, turned and faded groups", BuildShapes},
    };
    return All;
}

const Page* FindPage(std::string_view name) {
    const auto pages = Pages();
    const auto page = std::ranges::find(pages, name, &Page::name);
    return page == pages.end() ? nullptr : &*page;
}

} // namespace gallery
