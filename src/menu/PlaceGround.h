#pragma once

#include "menu/Pieces.h"

namespace menu {

/// Behind a window that covers the world: a place at dusk, out of focus. First that is the harbour.
class PlaceGround final {
public:
    explicit PlaceGround(Rectangle& window);

    void ShowPlace(std::shared_ptr<const platform::Texture> picture);
    /// Where the world behind the window is to be seen.
    void Hide();

private:
    platform::Image& _ground;
    platform::Image& _place;
    platform::Image& _dusk;
};

} // namespace menu
