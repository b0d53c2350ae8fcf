/*
 * Stacks a colour gradient, a map picture and a tinted layer behind a window's content. Without a
 * picture only the gradient is visible.
 */
#include "menu/WindowBackground.h"

namespace menu {

using namespace platform;

static Photo& AddMapImage(Rectangle& window) {
    AddBackdrop(window, {Color{0.10f, 0.14f, 0.21f, 1}, Color{0.02f, 0.03f, 0.05f, 1}});
    return AddPhoto(window, Placement::Fill());
}

// The fields are initialised in the order of their declaration, which puts the tinted layer in
// front of the picture.
WindowBackground::WindowBackground(Rectangle& window)
    : _mapImage(AddMapImage(window)), _dimmer(AddImage(window, Placement::Fill(), Sprite::Plain())) {
    ShowImage(nullptr);
}

void WindowBackground::ShowImage(shell::MapImage picture, bool isDark) {
    _mapImage.Object().SetActive(picture != nullptr);
    _dimmer.Object().SetActive(picture != nullptr);
    // The move comes after the null checks above, which still need the picture.
    _mapImage.picture = std::move(picture);
    _dimmer.tint = isDark ? Tint{Color{0.05f, 0.08f, 0.15f, 0.56f}, {0.02f, 0.03f, 0.06f, 0.84f}}
                          : Tint{Color{0.04f, 0.08f, 0.16f, 0.16f}, {0.02f, 0.03f, 0.07f, 0.74f}};
}

} // namespace menu
