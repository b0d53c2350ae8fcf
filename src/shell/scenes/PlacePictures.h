#pragma once

#include "game/scenes/SceneInfo.h"
#include "platform/drawing/flat/Texture.h"

#include <memory>

namespace shell {

/// A picture by its name in data/Places; null when there is none.
std::shared_ptr<const platform::Texture> PictureOf(const std::string& place);
/// What one sees of a scene's place while it isn't there yet, or no more. Null for a place without a picture.
std::shared_ptr<const platform::Texture> PictureOfPlace(const game::ISceneLoadingInfoDatabase& scenes,
                                                        game::EScene scene);

/// The same as a ground for words and figures: soft, so that nothing there draws the eye. Null stays null.
std::shared_ptr<const platform::Texture> OutOfFocus(const std::shared_ptr<const platform::Texture>& picture);

/// A mode at its best moment. Kept, since many windows show it.
std::shared_ptr<const platform::Texture> PictureOfMode(game::EGameMode mode);

} // namespace shell
