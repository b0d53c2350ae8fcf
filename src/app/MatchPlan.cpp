/*
 * Turns command-line options into a match description by starting from the mode's first match and
 * overwriting the seed, variant and scene as needed. The scene database is read only if a map is
 * named or a nonzero seed has to pick one. Unknown names end in an exception that is given the
 * valid names.
 */
#include "app/MatchPlan.h"

#include "core/Errors.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "core/random/Random.h"
#include "core/text/CommandLine.h"
#include "game/scenes/SceneInfo.h"
#include "match/GameModeHelper.h"

#include <boost/algorithm/string/case_conv.hpp>

namespace app {

static game::EGameSubMode FindVariant(game::EGameMode mode, const std::string& name) {
    std::vector<std::string> names;
    for (const game::EGameSubMode subMode : match::GameModeHelper::GetSubModes(mode)) {
        std::string own = core::ToText(subMode).substr(core::ToText(mode).size());
        // Only this side is converted, so the option itself has to be in lower case to match.
        boost::algorithm::to_lower(own, std::locale::classic());
        if (own == name) {
            return subMode;
        }
        names.push_back(std::move(own));
    }
    throw core::InvalidChoice("--variant", name, names);
}

players::MatchInfo PlanMatch(const MatchArguments& arguments) {
    const auto& [mode, variant, map, seed] = arguments;
    players::MatchInfo match = match::GameModeHelper::GetFirstMatch(mode, game::AnyMap);
    match.RandomSeed = seed;
    if (!variant.empty()) {
        match.GameSubMode = FindVariant(mode, variant);
    }
    if (map.empty() && seed == 0) {
        return match;
    }
    using game::SceneInfoDatabaseAssets;
    const core::ConsoleConfigReader records(core::DataPath("Configs"));
    const auto scenes = records.GetData<SceneInfoDatabaseAssets>();
    std::vector<std::string> maps;
    std::vector<game::EScene> choice;
    for (const game::SceneLoadingInfo& loading : scenes.SceneLoadingInfos) {
        // Keeps a scene only if looking up its map name for this mode leads back to the same
        // scene.
        if (game::FindScene(scenes, mode, loading.SceneWithMap) != loading.Scene) {
            continue;
        }
        maps.push_back(loading.SceneWithMap);
        if (map.empty() || map == loading.SceneWithMap) {
            choice.push_back(loading.Scene);
        }
    }
    if (choice.empty()) {
        throw core::InvalidChoice("--map", map, maps);
    }
    // The seed selects the index, so a rerun gets the same scene. With a single candidate the
    // index is 0 for any seed.
    match.Scene = choice[static_cast<size_t>(core::Random(seed).Next(static_cast<int32_t>(choice.size())))];
    return match;
}

} // namespace app
