#pragma once

#include "menu/Widgets.h"
#include "shell/scenes/PlacePictures.h"

namespace menu {

/// The ground of a window that covers the world: a place at dusk, out of focus.
class PlaceGround final {
public:
    explicit PlaceGround(Rectangle& window);

    /// Shows a place, darker where words lie right on it.
    void ShowPlace(shell::PlacePicture picture, bool isDark = false);

private:
    Photo& _place;
    platform::Image& _dusk;
};

/// Shows the harbour, which lies behind the menu's windows.
inline void ShowHarbour(PlaceGround& ground, const shell::PlacePictures& pictures) {
    ground.ShowPlace(pictures.GroundOf(game::EScene::Menu2D), true);
}

} // namespace menu
