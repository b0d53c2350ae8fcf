#pragma once

#include "game/scenes/SceneInfo.h"
#include "platform/drawing/flat/Texture.h"
#include "shell/resources/Resources.h"

#include <memory>

namespace shell {

/// Null where there is none.
using MapImage = std::shared_ptr<const platform::Texture>;

/// A picture by its name in data/Places, unpacked now.
MapImage ImageOf(const std::string& place);
/// What one sees of a scene's place while it isn't there yet, unpacked now.
MapImage ImageOfMap(const game::ISceneLoadingInfoDatabase& scenes, game::EScene scene);

/// What windows show of modes and places. It is unpacked behind the load screen, for it would take some frames' time.
class MapImages final {
public:
    MapImages(AssetCatalog& catalog, ResourcesProvider& resources, const game::ISceneLoadingInfoDatabase& scenes);

    core::Routine PreloadMode(game::EGameMode mode);
    core::Routine PreloadBackground(game::EScene scene);

    /// A mode at its best moment.
    MapImage OfMode(game::EGameMode mode) const;
    /// A scene's place as a ground for words and figures: out of focus, so that nothing there draws the eye.
    MapImage BackgroundOf(game::EScene scene) const;

private:
    std::string BackgroundName(game::EScene scene) const;

    ResourcesProvider& _resources;
    const game::ISceneLoadingInfoDatabase& _scenes;
};

} // namespace shell
