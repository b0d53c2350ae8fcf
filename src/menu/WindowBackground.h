#pragma once

#include "menu/Widgets.h"
#include "shell/scenes/MapImages.h"

namespace menu {

/// The background of a window that hides the world: a blurred picture of a map, darker towards the bottom.
class WindowBackground final {
public:
    explicit WindowBackground(Rectangle& window);

    /// Shows a picture. `isDark` darkens it for windows that have text directly on the background.
    void ShowImage(shell::MapImage picture, bool isDark = false);

private:
    Photo& _mapImage;
    platform::Image& _dimmer;
};

/// Shows the harbour, the usual background of the menu's windows.
inline void ShowHarbour(WindowBackground& background, const shell::MapImages& pictures) {
    background.ShowImage(pictures.BackgroundOf(game::EScene::Menu2D), true);
}

} // namespace menu
