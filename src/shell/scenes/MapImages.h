#pragma once

#include "game/scenes/SceneInfo.h"
#include "platform/drawing/flat/Texture.h"
#include "shell/resources/Resources.h"

#include <memory>

namespace shell {

/// An image of a map or mode; null if there is none.
using MapImage = std::shared_ptr<const platform::Texture>;

/// Loads an image from data/Places, by name. Decodes it immediately.
MapImage ImageOf(const std::string& name);
/// Loads the load screen's picture of a scene. Decodes it immediately.
MapImage ImageOfMap(const game::ISceneLoadingInfoDatabase& scenes, game::EScene scene);

/// Images of modes and maps for the menu's windows. They are decoded while the load screen is visible, because decoding
/// takes several frames.
class MapImages final {
public:
    MapImages(AssetCatalog& catalog, ResourcesProvider& resources, const game::ISceneLoadingInfoDatabase& scenes);

    core::Routine PreloadMode(game::EGameMode mode);
    core::Routine PreloadBackground(game::EScene scene);

    /// Returns a picture of a typical moment in this mode.
    MapImage OfMode(game::EGameMode mode) const;
    /// Returns a blurred picture of a map, as a calm background for text.
    MapImage BackgroundOf(game::EScene scene) const;

private:
    std::string BackgroundName(game::EScene scene) const;

    ResourcesProvider& _resources;
    const game::ISceneLoadingInfoDatabase& _scenes;
};

} // namespace shell
