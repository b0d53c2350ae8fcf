#pragma once

#include "platform/drawing/flat/Icons.h"
#include "platform/drawing/flat/Texture.h"

#include <memory>

namespace platform {

/// The content of an image: a shape in a single colour, or a texture. Lengths are in UI units.
struct Sprite {
    /// A rectangle that fills the whole box.
    static Sprite Plain() { return {}; }
    /// A filled box with rounded corners. A radius of half its size or more gives a disc or a pill.
    static Sprite Round(float radius) { return {.radius = radius}; }
    /// The outline of a box with rounded corners.
    static Sprite Line(float radius, float width) { return {.radius = radius, .lineWidth = width}; }
    /// A shadow or glow that fades out around the box. It is circular if the radius is half the size of the box and
    /// `reach` isn't larger than the radius.
    static Sprite Soft(float radius, float reach) { return {.radius = radius, .softness = reach}; }
    /// A glow like Soft, but with a hollow middle, for boxes that something else covers.
    static Sprite Halo(float radius, float reach) { return {.radius = radius, .lineWidth = 1, .softness = reach}; }
    /// An icon, as large as fits into the box.
    static Sprite Symbol(std::string_view icon) { return {.icon = Icon::Find(icon), .isSymbol = true}; }
    /// A texture, stretched to fill the box. Its outermost `border` texels keep their size.
    static Sprite Of(std::shared_ptr<const Texture> texture, float border = 0) {
        return {.texture = std::move(texture), .border = border};
    }

    /// A texture whose edges fade out over this distance.
    static Sprite Faded(std::shared_ptr<const Texture> texture, float edge) {
        return {.texture = std::move(texture), .border = edge, .isFaded = true};
    }

    /// A texture with its own aspect ratio, as large as fits into the box.
    static Sprite Photo(std::shared_ptr<const Texture> texture) {
        return {.texture = std::move(texture), .keepsAspectRatio = true};
    }

    float radius = 0;
    float lineWidth = 0;
    float softness = 0;
    const Icon* icon = nullptr;
    bool isSymbol = false; // whether this is a symbol, which is invisible if `icon` is null
    std::shared_ptr<const Texture> texture;
    float border = 0;
    bool keepsAspectRatio = false;
    bool isFaded = false;

    bool operator==(const Sprite&) const = default;
};

} // namespace platform
