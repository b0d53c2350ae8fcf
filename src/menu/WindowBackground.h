#pragma once

#include "menu/Widgets.h"
#include "shell/scenes/MapImages.h"

namespace menu {

/// The ground of a window that covers the world: a place at dusk, out of focus.
class WindowBackground final {
public:
    explicit WindowBackground(Rectangle& window);

    /// Shows a place, darker where words lie right on it.
    void ShowPlace(shell::MapImage picture, bool isDark = false);

private:
    Photo& _place;
    platform::Image& _dusk;
};

/// Shows the harbour, which lies behind the menu's windows.
inline void ShowHarbour(WindowBackground& ground, const shell::MapImages& pictures) {
    ground.ShowPlace(pictures.BackgroundOf(game::EScene::Menu2D), true);
}

} // namespace menu
