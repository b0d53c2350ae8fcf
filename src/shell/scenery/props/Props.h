#pragma once

#include "platform/drawing/MeshBuilder.h"

#include <string>
#include <string_view>

namespace shell {

using platform::Color;

/// How one thing of a kind is wished for. Things stand on the middle of their foot and look along z; what hangs on a
/// wall has it at its back.
struct PropSpec {
    core::Vector3 size; // metres along x, y and z
    Color paint;
    Color accent;
    std::string text; // the name of a stencil
};

/// A kind of thing that maps are furnished with: a function, and a row at the end of its file.
struct PropKind {
    std::string_view name;
    void (*build)(platform::MeshBuilder& builder, const PropSpec& spec);
    core::Vector3 size; // unless one asks for another
    float shine = 0;    // how much it lights its surroundings, in the colour of its paint
    float lampHeight = 0;
    bool isThin = false; // wires, whose shadows would look like cracks
};

/// An error for a name that the kit doesn't know.
const PropKind& KindOf(std::string_view name);
/// The few colours that places are painted with. Players wear the strong ones.
const Color& PaintOf(std::string_view name);

/// A picture or letter of squares on the x and y of the frame, as one reads it when one looks against z. It is lower
/// than asked for where it would be too wide.
void AddStencil(platform::MeshBuilder& builder, std::string_view name, const core::Vector3& center, float height,
                float mostWidth = std::numeric_limits<float>::infinity());
/// Lets what looks along z look up, with its upper end towards z.
btTransform Lying();

} // namespace shell
