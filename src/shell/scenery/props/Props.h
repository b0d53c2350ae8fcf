#pragma once

#include "platform/drawing/MeshBuilder.h"

#include <string>
#include <string_view>

namespace shell {

using platform::Color;

/// Size, colours and text of a single prop. Its origin is normally at the centre of its base, and its front faces along
/// z. Wall-mounted props have the wall behind them.
struct PropSpec {
    core::Vector3 size; // metres along x, y and z
    Color paint;
    Color accent;
    std::string text; // name of the stencil painted on the prop
};

/// A kind of prop: a function that builds it, and default values. Each kind is a row in the table at the end of its
/// source file.
struct PropKind {
    std::string_view name;
    void (*build)(platform::MeshBuilder& builder, const PropSpec& spec);
    core::Vector3 size; // default size
    float shine = 0;    // how brightly it lights its surroundings, in the colour of its paint
    float lampHeight = 0;
    bool isThin = false; // too thin to cast a shadow, e.g. wires, whose shadows would look like cracks
};

/// Throws if the name is unknown.
const PropKind& KindOf(std::string_view name);
/// Returns one of the muted colours for maps; strong colours are reserved for players. Throws if the name is unknown.
const Color& PaintOf(std::string_view name);

/// Adds a picture or letter made of squares, in the x-y plane and facing along z. Its height is reduced if it would be
/// wider than `maxWidth`.
void AddStencil(platform::MeshBuilder& builder, std::string_view name, const core::Vector3& center, float height,
                float maxWidth = std::numeric_limits<float>::infinity());
/// Returns a rotation that makes a shape facing along z lie on the floor, facing up, with its top towards z.
btTransform LyingFlat();

} // namespace shell
