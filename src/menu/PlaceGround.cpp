/*
 * Layers a window's ground from a gradient, a picture and a shade over the picture. ShowPlace
 * swaps the picture, and without one only the gradient stays visible.
 */
#include "menu/PlaceGround.h"

#include "shell/scenes/PlacePictures.h"

namespace menu {

using namespace platform;

/// Kept, since many windows have it.
static const std::shared_ptr<const Texture>& Harbour() {
    static const std::shared_ptr<const Texture> picture = shell::OutOfFocus(shell::PictureOf("Showroom"));
    return picture;
}

PlaceGround::PlaceGround(Rectangle& window)
    : _ground(AddBackdrop(window, {Color{0.10f, 0.14f, 0.21f, 1}, Color{0.02f, 0.03f, 0.05f, 1}})),
      _place(AddImage(window, Placement::Middle({1760, 990}), Sprite::Plain())), // for screens of any usual shape
      _dusk(AddImage(window, Placement::Fill(), Sprite::Plain())) {
    ShowPlace(Harbour());
    // Must follow ShowPlace, which has just set the lighter shades: the top goes from 0.16 to 0.56
    // opacity here.
    _dusk.shades = {Color{0.05f, 0.08f, 0.15f, 0.56f}, {0.02f, 0.03f, 0.06f, 0.84f}}; // for words right on it
}

void PlaceGround::ShowPlace(std::shared_ptr<const Texture> picture) {
    // Both null checks must come before the move below, which leaves `picture` empty.
    _place.Object().SetActive(picture != nullptr);
    _dusk.Object().SetActive(picture != nullptr);
    _place.sprite = Sprite::Of(std::move(picture));
    _dusk.shades = {Color{0.04f, 0.08f, 0.16f, 0.16f}, {0.02f, 0.03f, 0.07f, 0.74f}};
}

void PlaceGround::Hide() {
    for (const Image* part : {&_ground, &_place, &_dusk}) {
        part->Object().SetActive(false);
    }
}

} // namespace menu
