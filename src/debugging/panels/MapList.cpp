/*
 * Draws a button for each map under a bold heading for its mode, and reports the one pressed
 * during the current draw. Nothing is remembered between calls, so the caller has to keep the
 * choice.
 */
#include "debugging/panels/MapList.h"

#include "debugging/DebugTools.h"

#include <boost/algorithm/string/erase.hpp>

namespace debugging {

using game::EGameMode;
using game::EScene;

static std::string CaptionOf(EScene scene) {
    // Erasing the mode's name, as done below, would leave these two with just "02" and "03" as
    // captions.
    if (scene == EScene::Deathmatch02 || scene == EScene::Deathmatch03) {
        return scene == EScene::Deathmatch02 ? "TDM02" : "TDM03";
    }
    std::string name(core::EnumName(scene));
    boost::algorithm::erase_all(name, "Deathmatch");
    boost::algorithm::erase_all(name, "Gunfight");
    return name;
}

std::optional<ChosenMap> LayOutMaps(Gui& gui, const game::IGameModeInfoDatabase& maps) {
    std::optional<ChosenMap> chosen;
    for (const auto& [mode, info] : maps.All()) {
        if (mode == EGameMode::BattleRoyale || mode == EGameMode::Gunfight || mode == EGameMode::Menu2D) {
            continue;
        }
        // A copy, because the debug scenes are appended to it and the database must stay
        // unchanged.
        std::vector<EScene> scenes = info.Scenes;
        scenes.insert(scenes.end(), info.ScenesDebug.begin(), info.ScenesDebug.end());
        if (!scenes.empty()) {
            gui.Label(core::Format("<b>{0}</b>", mode));
        }
        for (const EScene scene : scenes) {
            if (gui.Button(CaptionOf(scene), PanelWidth)) {
                chosen = ChosenMap{mode, scene};
            }
        }
    }
    return chosen;
}

} // namespace debugging
