/*
 * Builds shallow details for surfaces and lists them in a table that WearKinds hands out. Details
 * on walls are drawn in the x-y plane and rise a few centimetres along z; those on floors turn the
 * builder's frame with LyingFlat to use the same flat faces, and restore it afterwards. Layers lie
 * some millimetres apart, because surfaces at the same depth would flicker. SeedOf turns the
 * position of the frame into a seed for Chance, so a detail looks the same whenever it is built at
 * the same place.
 */
#include "shell/scenery/props/Parts.h"

// Small details on walls and floors: repairs, pipes, drains and signs of age. They keep large surfaces from looking
// empty.

namespace shell {

namespace {

/// Returns a seed that depends on the position, so that details vary from place to place.
int SeedOf(const MeshBuilder& mesh) {
    // The place (2, 0, 3) gives 14 + 39 = 53. The exact opposite place gives the same seed,
    // because the sign is dropped.
    const btVector3& place = mesh.Frame().getOrigin();
    return static_cast<int>(std::lround(std::abs(place.x() * 7 + place.y() * 3 + place.z() * 13)));
}

/// Adds a single face. Boxes would be too expensive for details that are so numerous.
void AddFace(MeshBuilder& mesh, const Vector3& center, float width, float height) {
    const float x = width / 2, y = height / 2;
    // The corners run anticlockwise as seen from the front, which matches the normal along z.
    const Vector3 corners[] = {center + Vector3(-x, -y, 0), center + Vector3(x, -y, 0), center + Vector3(x, y, 0),
                               center + Vector3(-x, y, 0)};
    mesh.AddSide(corners, {0, 0, 1});
}

/// Bare bricks where the plaster has come off.
void Bricks(MeshBuilder& mesh, const PropSpec& spec) {
    constexpr float Length = 0.3f, Height = 0.11f, Joint = 0.018f;
    const int seed = SeedOf(mesh);
    const int rows = CountIn(spec.size.y(), Height), most = CountIn(spec.size.x(), Length);
    for (int row = 0; row < rows; ++row) {
        const bool isEdge = row == 0 || row == rows - 1;
        // The first and last rows lose two bricks and some rows lose one more, which makes the
        // outline ragged. With most = 4, an edge row has 2 or 1 bricks and an inner row 4 or 3. At
        // least one is left on very small patches.
        const int count = std::max(1, most - (isEdge ? 2 : 0) - (Chance(seed + row) < 0.5f));
        // Shifts every other row by half a brick. Four bricks are centred at -1.5 to 1.5 in even
        // rows and at -2 to 1 in odd ones, in brick lengths.
        const float shift = (row % 2 ? 0.0f : 0.5f) - count / 2;
        for (int i = 0; i < count; ++i) {
            mesh.Paint(Shaded(spec.paint, 0.8f + 0.4f * Chance(seed + row * 9 + i)), Pattern::Plaster);
            AddFace(mesh, {(i + shift) * Length, (row + 0.5f) * Height, 0.014f}, Length - Joint, Height - Joint);
        }
    }
}

/// A steel plate bolted over a hole.
void Plate(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    mesh.Paint(spec.paint, Pattern::Steel);
    mesh.AddBox({0, size.y() / 2, 0.012f}, {size.x(), size.y(), 0.03f});
    mesh.Paint(Shaded(spec.paint, 0.6f));
    for (const float x : {-1.0f, 1.0f}) {
        for (const float y : {0.06f, size.y() - 0.06f}) {
            // The plate's front is at 0.027, so the bolts lie 8 mm in front of it.
            AddFace(mesh, {x * (size.x() / 2 - 0.06f), y, 0.035f}, 0.035f, 0.035f);
        }
    }
}

/// Two nailed-on boards.
void Batten(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    const int seed = SeedOf(mesh);
    for (int i = 0; i < 2; ++i) {
        const float height = size.y() * (0.25f + 0.5f * i), aside = 0.12f * (Chance(seed + i) - 0.5f);
        mesh.Paint(Shaded(spec.paint, i ? 1.12f : 0.9f), Pattern::Timber);
        mesh.AddBox({aside, height, 0.015f}, {size.x(), size.y() * 0.4f, 0.04f});
        mesh.Paint(Dark);
        for (const float x : {-0.42f, 0.42f}) {
            // The nails use the same sideways shift as their board, so they stay on it.
            AddFace(mesh, {aside + x * size.x(), height, 0.043f}, 0.025f, 0.025f);
        }
    }
}

void Vent(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    mesh.Paint(Shaded(spec.paint, 1.08f), Pattern::Steel);
    mesh.AddBox({0, size.y() / 2, 0.015f}, {size.x(), size.y(), 0.05f});
    mesh.Paint(Dark);
    const int slits = CountIn(size.y() - 0.1f, 0.09f);
    for (int i = 0; i < slits; ++i) {
        // The slits share the height that is left after a margin of 5 cm at the top and bottom.
        // With 4 slits in a vent of 0.45 m, they are 0.0875 m apart.
        AddFace(mesh, {0, 0.05f + (i + 0.5f) * (size.y() - 0.1f) / slits, 0.05f}, size.x() - 0.12f, 0.05f);
    }
}

/// A switch box with a vertical conduit above it.
void Conduit(MeshBuilder& mesh, const PropSpec& spec) {
    constexpr float Box = 0.34f;
    const float height = spec.size.y();
    mesh.Paint(Steel);
    // The pipe fills the space from the box to the top, so the height must be greater than that of
    // the box. At 1.6 m it is 1.26 m long.
    mesh.AddBox({0, (height + Box) / 2, 0.03f}, {0.045f, height - Box, 0.045f});
    mesh.Paint(Dark);
    // Clips sit half a metre above the box and then at every metre. A height of 1.6 m has one, at
    // 0.84.
    for (float y = Box + 0.5f; y < height; y += 1) {
        AddFace(mesh, {0, y, 0.065f}, 0.11f, 0.04f);
    }
    mesh.Paint(spec.paint, Pattern::Steel);
    mesh.AddBox({0, Box / 2, 0.05f}, {0.26f, Box, 0.12f});
    mesh.Paint(spec.accent);
    AddFace(mesh, {0, Box * 0.66f, 0.122f}, 0.13f, 0.08f);
    mesh.Paint(Dark);
    AddFace(mesh, {0, Box * 0.3f, 0.122f}, 0.05f, 0.07f);
}

/// A round manhole cover.
void Manhole(MeshBuilder& mesh, const PropSpec& spec) {
    constexpr int Sides = 14;
    const float radius = spec.size.x() / 2;
    mesh.Paint(Shaded(Steel, 0.62f));
    // The profile rises by only 0.1 mm towards the axis, so this is practically a flat disc. The
    // lid lies 8 mm above it and leaves a visible rim.
    const Ring rim[] = {{0.012f, radius}, {0.0121f, 0}};
    mesh.AddRevolved({}, rim, Sides);
    mesh.Paint(Shaded(Steel, 0.86f));
    const Ring lid[] = {{0.02f, radius * 0.86f}, {0.0201f, 0}};
    mesh.AddRevolved({}, lid, Sides);
    const btTransform frame = mesh.Frame();
    // The discs are already built around the vertical axis, but the faces point along z and need
    // the turned frame.
    mesh.SetFrame(frame * LyingFlat());
    mesh.Paint(Shaded(Steel, 0.62f));
    for (int i = -2; i <= 2; ++i) {
        // The remainder of a negative odd number is -1, which also counts as true, so the pattern
        // is the same on both sides of the middle.
        AddFace(mesh, {0, i * radius * 0.27f, 0.028f}, radius * (i % 2 ? 1.25f : 1.0f), radius * 0.09f);
    }
    mesh.SetFrame(frame);
}

/// A drain for rainwater.
void Drain(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    const btTransform frame = mesh.Frame();
    mesh.SetFrame(frame * LyingFlat());
    mesh.Paint(Shaded(Steel, 0.75f));
    AddFace(mesh, {0, 0, 0.012f}, size.x() + 0.08f, size.z() + 0.08f);
    mesh.Paint(Dark);
    const int slits = CountIn(size.x(), 0.11f);
    for (int i = 0; i < slits; ++i) {
        // In the turned frame y runs along the floor, so the drain's depth is passed as the height
        // of the face.
        AddFace(mesh, {((i + 0.5f) / slits - 0.5f) * size.x(), 0, 0.02f}, 0.06f, size.z());
    }
    mesh.SetFrame(frame);
}

// Details on walls have no depth and those on floors no height; their builders use fixed offsets
// there instead.
const PropKind Wear[] = {
    {"Bricks", Bricks, {1.2f, 0.55f, 0}}, {"Plate", Plate, {0.9f, 0.6f, 0}},      {"Batten", Batten, {1.1f, 0.5f, 0}},
    {"Vent", Vent, {0.7f, 0.45f, 0}},     {"Conduit", Conduit, {0.26f, 1.6f, 0}}, {"Manhole", Manhole, {0.8f, 0, 0.8f}},
    {"Drain", Drain, {1.1f, 0, 0.36f}},
};

} // namespace

std::span<const PropKind> WearKinds() {
    return Wear;
}

} // namespace shell
