/*
 * Resolves the names of props, paints and stencils, and draws stencils as flat geometry. All three
 * lookups search a table from the start and throw an ArgumentError for an unknown name, so a
 * misspelt one stops the build instead of leaving something out. An empty stencil name is the
 * exception and draws nothing.
 */
#include "shell/scenery/props/Props.h"

#include "core/Errors.h"
#include "shell/scenery/props/Parts.h"
#include "shell/scenery/props/Stencils.h"

namespace shell {

namespace {

const std::pair<std::string_view, Color> Paints[] = {
    {"White", White},
    {"Cream", {0.88f, 0.83f, 0.71f}},
    {"Sand", {0.77f, 0.70f, 0.57f}},
    {"Stone", {0.60f, 0.60f, 0.59f}},
    {"Slate", {0.38f, 0.43f, 0.49f}},
    {"Steel", Steel},
    {"Dark", Dark},
    {"Ochre", {0.85f, 0.73f, 0.48f}},
    {"Lemon", {0.93f, 0.85f, 0.60f}},
    {"Rust", {0.66f, 0.49f, 0.41f}},
    {"Brick", {0.64f, 0.49f, 0.44f}},
    {"Plum", {0.50f, 0.41f, 0.51f}},
    {"Lilac", {0.70f, 0.64f, 0.73f}},
    {"Teal", {0.36f, 0.49f, 0.49f}},
    {"Mint", {0.66f, 0.78f, 0.70f}},
    {"Moss", {0.52f, 0.57f, 0.46f}},
    {"Leaf", Leaf},
    {"Ice", {0.74f, 0.85f, 0.90f}},
    {"Frost", {0.58f, 0.70f, 0.78f}},
    {"Wood", Wood},
    {"Oak", {0.74f, 0.62f, 0.47f}},
    {"Warm", {1, 0.84f, 0.60f}},
    {"Amber", {1.00f, 0.78f, 0.50f}},
    {"Cold", {0.66f, 0.86f, 1}},
};

} // namespace

// Searches the four tables in this order, so an earlier table wins if a name occurs twice. The
// result refers to the table entry itself, not to a copy.
const PropKind& KindOf(std::string_view name) {
    for (const std::span<const PropKind> kinds : {StandingKinds(), HangingKinds(), FarKinds(), WearKinds()}) {
        const auto found = std::ranges::find(kinds, name, &PropKind::name);
        if (found != kinds.end()) {
            return *found;
        }
    }
    throw core::ArgumentError("there is no prop '" + std::string(name) + "'");
}

const Color& PaintOf(std::string_view name) {
    const auto found = std::ranges::find(Paints, name, &std::pair<std::string_view, Color>::first);
    if (found == std::end(Paints)) {
        throw core::ArgumentError("there is no paint '" + std::string(name) + "'");
    }
    return found->second;
}

void AddStencil(MeshBuilder& mesh, std::string_view name, const core::Vector3& center, float height, float maxWidth) {
    if (name.empty()) {
        return;
    }
    const auto stencil = std::ranges::find(AllStencils, name, &Stencil::name);
    if (stencil == std::end(AllStencils)) {
        throw core::ArgumentError("there is no stencil '" + std::string(name) + "'");
    }
    // The first empty row marks the end of the stencil, so its index is the number of rows.
    const auto rows = std::ranges::find(stencil->rows, std::string_view()) - stencil->rows;
    const auto columns = static_cast<float>(stencil->rows[0].size());
    // Taking the smaller scale keeps the cells square. A stencil of 10 by 5 cells with height 1
    // and maximum width 1.2 gets cells of 0.12, not 0.2.
    const float square = std::min(height / static_cast<float>(rows), maxWidth / columns);
    for (int row = 0; row < rows; ++row) {
        const std::string_view squares = stencil->rows[row];
        // Joins neighbouring cells into one quad per run. In "## #" the runs are 0 to 2 and 3 to
        // 4. A run at the end of a row finds no space, so its end is limited to the row's length.
        for (size_t first = squares.find('#'), end = 0; first != squares.npos; first = squares.find('#', end)) {
            end = std::min(squares.find(' ', first), squares.size());
            // Mirrored, because the viewer looks along the negative z axis.
            const float left = (columns / 2 - static_cast<float>(first)) * square;
            const float right = (columns / 2 - static_cast<float>(end)) * square;
            const float top = (static_cast<float>(rows) / 2 - static_cast<float>(row)) * square;
            const core::Vector3 corners[] = {
                center + core::Vector3(left, top, 0), center + core::Vector3(right, top, 0),
                center + core::Vector3(right, top - square, 0), center + core::Vector3(left, top - square, 0)};
            mesh.AddSide(corners, {0, 0, 1});
        }
    }
}

// Maps (x, y, z) to (-x, z, y): a stencil's front faces up and its top points along positive z.
// Negating x keeps this a pure rotation, since swapping y and z alone would mirror the image.
btTransform LyingFlat() {
    return btTransform(btMatrix3x3(-1, 0, 0, 0, 0, 1, 0, 1, 0));
}

} // namespace shell
