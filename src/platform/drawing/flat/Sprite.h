#pragma once

#include "platform/drawing/flat/Icons.h"
#include "platform/drawing/flat/Texture.h"

#include <memory>

namespace platform {

/// What an image shows in its box, in one colour or in a texture's own. Lengths are units of the interface.
struct Sprite {
    /// The whole box.
    static Sprite Plain() { return {}; }
    /// The box with round corners; a radius beyond its half gives a disc or a pill.
    static Sprite Round(float radius) { return {.radius = radius}; }
    /// The edge of such a round box alone.
    static Sprite Line(float radius, float width) { return {.radius = radius, .lineWidth = width}; }
    /// Fades out around the box: a shadow or a glow. With half the box's side as the radius, and no more reach, it is
    /// round.
    static Sprite Soft(float radius, float reach) { return {.radius = radius, .softness = reach}; }
    /// A glow like Soft without its middle, for what covers that.
    static Sprite Halo(float radius, float reach) { return {.radius = radius, .lineWidth = 1, .softness = reach}; }
    /// The icon, as large as fits into the box.
    static Sprite Symbol(std::string_view icon) { return {.icon = Icon::Find(icon), .isSymbol = true}; }
    /// The texture over the whole box. A border of so many texels keeps its size, only what lies in it is stretched.
    static Sprite Of(std::shared_ptr<const Texture> texture, float border = 0) {
        return {.texture = std::move(texture), .border = border};
    }

    /// The texture without a border, whose edges fade out over so many units.
    static Sprite Faded(std::shared_ptr<const Texture> texture, float edge) {
        return {.texture = std::move(texture), .border = edge, .isFaded = true};
    }

    /// The texture in its own shape, as large as fits into the box.
    static Sprite Photo(std::shared_ptr<const Texture> texture) {
        return {.texture = std::move(texture), .keepsShape = true};
    }

    float radius = 0;
    float lineWidth = 0;
    float softness = 0;
    const Icon* icon = nullptr;
    bool isSymbol = false; // one without an icon shows nothing
    std::shared_ptr<const Texture> texture;
    float border = 0;
    bool keepsShape = false;
    bool isFaded = false;

    bool operator==(const Sprite&) const = default;
};

} // namespace platform
