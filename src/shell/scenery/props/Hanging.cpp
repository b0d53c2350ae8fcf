/*
 * Builds the meshes of signs, floor markings, lamps, wall fittings and similar props, and lists
 * them by name in one table. KindOf finds an entry through HangingKinds, and the entry's builder
 * turns a PropSpec into geometry. Wall props have their back near z = 0 and face positive z,
 * ceiling props extend down from y = 0, and floor markings lie slightly above it. The builders
 * share the MeshBuilder's current paint and frame: a Paint call covers the shapes added after it,
 * so the order matters, and a builder that turns the frame puts the old one back before it
 * returns.
 */
#include "shell/scenery/props/Parts.h"

namespace shell {

namespace {

void Sign(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    mesh.Paint(Shaded(spec.paint, 0.6f), Pattern::Timber);
    mesh.AddBlock({0, size.y() / 2, size.z() / 2}, size, 0.03f);
    mesh.Paint(spec.paint, Pattern::Timber);
    mesh.AddBox({0, size.y() / 2, size.z() / 2 + 0.01f}, size - Vector3(0.1f, 0.1f, 0));
    mesh.Paint(spec.accent, 0.25f);
    AddStencil(mesh, spec.text, {0, size.y() / 2, size.z() + 0.025f}, size.y() * 0.68f, size.x() * 0.84f);
}

/// A picture painted directly on a wall.
void Mural(MeshBuilder& mesh, const PropSpec& spec) {
    mesh.Paint(spec.paint);
    AddStencil(mesh, spec.text, {0, spec.size.y() / 2, 0.012f}, spec.size.y());
}

// Draws a stencil on the floor by tipping the frame with LyingFlat, so the stencil's z offset
// becomes height. At 0.014 it lies just above FloorStripe and FloorRing, which use 0.012, and
// stays visible where they overlap.
void FloorMark(MeshBuilder& mesh, const PropSpec& spec) {
    const btTransform frame = mesh.Frame();
    mesh.SetFrame(frame * LyingFlat());
    mesh.Paint(spec.paint);
    AddStencil(mesh, spec.text, {0, 0, 0.014f}, spec.size.z());
    mesh.SetFrame(frame);
}

void FloorStripe(MeshBuilder& mesh, const PropSpec& spec) {
    mesh.Paint(spec.paint);
    const float x = spec.size.x() / 2, z = spec.size.z() / 2;
    const Vector3 corners[] = {{-x, 0.012f, -z}, {x, 0.012f, -z}, {x, 0.012f, z}, {-x, 0.012f, z}};
    mesh.AddSide(corners, {0, 1, 0});
}

// Approximates a flat ring with 32 quads. The x size is the outer diameter and the z size the
// width of the band, so 6 and 0.25 give radii of 3 and 2.75. The band must be narrower than the
// outer radius, or the inner radius turns negative.
void FloorRing(MeshBuilder& mesh, const PropSpec& spec) {
    constexpr int Sides = 32;
    mesh.Paint(spec.paint);
    const float outer = spec.size.x() / 2, inner = outer - spec.size.z();
    const auto at = [](float radius, int i) {
        const float turn = SIMD_2_PI * i / Sides;
        return Vector3(radius * std::sin(turn), 0.012f, radius * std::cos(turn));
    };
    for (int i = 0; i < Sides; ++i) {
        const Vector3 corners[] = {at(inner, i), at(outer, i), at(outer, i + 1), at(inner, i + 1)};
        mesh.AddSide(corners, {0, 1, 0});
    }
}

// Builds the awning from equally wide stripes, each with a sloping cloth and a hanging front edge.
// A length of 4 gives 7 stripes of about 0.57. The front edge hangs from 0.22 down to 0, so the
// height must exceed 0.22 for the cloth to slope outwards and down.
void Awning(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    const int stripes = CountIn(size.x(), 0.55f);
    const float width = size.x() / stripes;
    const btTransform frame = mesh.Frame();
    // AddExtruded extends an outline along z. The awning's outlines must extend along x, so the frame is turned by 90
    // degrees.
    mesh.SetFrame(frame * btTransform(btQuaternion(btVector3(0, 1, 0), -SIMD_HALF_PI)));
    for (int i = 0; i < stripes; ++i) {
        mesh.Paint(i % 2 ? White : spec.paint, Pattern::Cloth);
        // The turned frame maps local x to the prop's z and local z to its negative x, hence the
        // negated positions below. The first stripe of a 4 wide awning runs from local z 2 to
        // 1.43, which is x from -2 to -1.43.
        const float from = i * width - size.x() / 2;
        const Vector2 cloth[] = {{0, size.y()}, {size.z(), 0.22f}, {size.z(), 0.16f}, {0, size.y() - 0.06f}};
        mesh.AddExtruded(cloth, -from, -from - width);
        const Vector2 edge[] = {{size.z(), 0.22f}, {size.z() + 0.03f, 0.2f}, {size.z() + 0.03f, 0}, {size.z(), 0}};
        mesh.AddExtruded(edge, -from, -from - width);
    }
    mesh.SetFrame(frame);
}

// Sets two rows of panes into a solid frame, with a sill below y = 0. The wall opening therefore
// starts at the origin, and the sill reaches 0.08 further down.
void Window(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    mesh.Paint(spec.paint);
    mesh.AddBox({0, size.y() / 2, 0.03f}, {size.x(), size.y(), 0.06f});
    mesh.Paint(Pane, 0.15f);
    const int panes = CountIn(size.x(), 0.8f);
    for (int i = 0; i < panes * 2; ++i) {
        const float width = (size.x() - 0.1f) / panes, height = (size.y() - 0.1f) / 2;
        // The shade depends on the pane's index and the number of columns, so windows with equally
        // many columns get the same pattern on every build.
        mesh.Paint(Shaded(Pane, 0.9f + 0.6f * Chance(i + panes)), 0.15f);
        // The integer division i / 2 selects the column and i % 2 the row. In a window of 1.6 by
        // 1.4, pane 3 is in column 1, row 1, centred at x = 0.375 and y = 1.025. The 0.08 taken
        // off its size leaves bars of the frame visible between panes.
        mesh.AddBox({(i / 2 + 0.5f) * width - size.x() / 2 + 0.05f, 0.05f + (i % 2 + 0.5f) * height, 0.06f},
                    {width - 0.08f, height - 0.08f, 0.02f});
    }
    mesh.Paint(Shaded(spec.paint, 1.15f));
    mesh.AddBox({0, -0.04f, 0.09f}, {size.x() + 0.16f, 0.08f, 0.18f});
}

// Stacks the frame, leaf, raised panels and handle outwards from the wall, with fronts at 0.08,
// 0.10, 0.11 and 0.16. The fixed margins require a width above 0.5, because the panels are that
// much narrower than the door.
void DoorLeaf(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    mesh.Paint(Shaded(spec.accent, 0.8f), Pattern::Timber);
    mesh.AddBox({0, size.y() / 2, 0.04f}, {size.x(), size.y(), 0.08f});
    mesh.Paint(spec.paint, Pattern::Timber);
    mesh.AddBox({0, size.y() / 2 - 0.04f, 0.06f}, {size.x() - 0.2f, size.y() - 0.12f, 0.08f});
    mesh.Paint(Shaded(spec.paint, 0.75f), Pattern::Timber);
    for (const float height : {0.27f, 0.7f}) {
        mesh.AddBox({0, size.y() * height, 0.1f}, {size.x() - 0.5f, size.y() * 0.3f, 0.02f});
    }
    mesh.Paint(Glow);
    mesh.AddBox({size.x() / 2 - 0.2f, size.y() * 0.47f, 0.13f}, {0.05f, 0.16f, 0.06f});
}

void RollerDoor(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    const btTransform frame = mesh.Frame();
    mesh.Paint(spec.accent);
    for (const float side : {-1.0f, 1.0f}) {
        mesh.AddBox({side * size.x() / 2, size.y() / 2, 0.07f}, {0.22f, size.y(), 0.14f});
    }
    mesh.AddBlock({0, size.y() + 0.14f, 0.12f}, {size.x() + 0.24f, 0.42f, 0.26f}, 0.05f);
    // The slats divide the height evenly, so the top one ends near the housing whatever the height
    // is: 3.4 gives 11 slats of about 0.31. Each is drawn 0.03 shorter than its share to leave a
    // visible groove.
    const int slats = CountIn(size.y(), 0.3f);
    const float height = size.y() / slats;
    for (int i = 0; i < slats; ++i) {
        mesh.Paint(Shaded(spec.paint, i % 2 ? 0.94f : 1.04f), Pattern::Steel);
        mesh.AddBox({0, (i + 0.5f) * height, 0.03f}, {size.x() - 0.2f, height - 0.03f, 0.06f});
    }
    mesh.Paint(Dark);
    mesh.AddBox({0, 0.05f, 0.05f}, {size.x() - 0.2f, 0.1f, 0.07f});
    mesh.Paint(spec.accent);
    // The slats end at z = 0.06, so 0.075 keeps the stencil in front of them.
    AddStencil(mesh, spec.text, {0, size.y() * 0.55f, 0.075f}, size.y() * 0.45f, size.x() * 0.8f);
    mesh.SetFrame(frame);
}

/// A ceiling lamp. Its origin is at the ceiling.
void StripLamp(MeshBuilder& mesh, const PropSpec& spec) {
    mesh.Paint(Steel);
    mesh.AddBox({0, -0.02f, 0}, {spec.size.x() + 0.1f, 0.04f, spec.size.z() + 0.1f});
    mesh.Paint(spec.paint, 1);
    mesh.AddBox({0, -0.06f, 0}, {spec.size.x(), 0.05f, spec.size.z()});
}

// Hangs from the origin at the ceiling, with the y size as the length of the cable. Each Ring is a
// height and a radius, and AddRevolved turns the profile around the y axis.
void HangingLamp(MeshBuilder& mesh, const PropSpec& spec) {
    const float drop = spec.size.y();
    mesh.Paint(Dark);
    mesh.AddBox({0, -drop / 2, 0}, {0.03f, drop, 0.03f});
    mesh.Paint(spec.accent);
    const float radius = spec.size.x() / 2;
    const Ring shade[] = {{-drop, radius}, {-drop + radius * 0.45f, radius * 0.35f}, {-drop + radius * 0.7f, 0}};
    mesh.AddRevolved({}, shade, 12);
    mesh.Paint(spec.paint, 1);
    // The light closes the shade's opening from below. Its rim is slightly narrower than the
    // shade's, so the shade's edge stays visible around it.
    const Ring light[] = {{-drop - 0.03f, 0}, {-drop, radius * 0.92f}};
    mesh.AddRevolved({}, light, 12);
}

// The origin is at the middle of the lamp, not at its bottom. The measurements are fixed, so the
// size in the spec does not change the shape.
void WallLamp(MeshBuilder& mesh, const PropSpec& spec) {
    mesh.Paint(Dark);
    mesh.AddBox({0, 0, 0.06f}, {0.24f, 0.3f, 0.12f});
    mesh.Paint(spec.paint, 1);
    mesh.AddBlock({0, 0, 0.16f}, {0.18f, 0.24f, 0.1f}, 0.03f);
}

/// A lamp post on the ground or on a wall. The lamp is at the end of an arm along z.
void LampPost(MeshBuilder& mesh, const PropSpec& spec) {
    const float h = spec.size.y(), reach = spec.size.z();
    mesh.Paint(spec.accent);
    const Ring post[] = {{0, 0.14f}, {0.5f, 0.14f}, {0.55f, 0.07f}, {h, 0.05f}};
    mesh.AddRevolved({}, post, 8);
    // The arm rises from just below the top of the post and ends inside the tip of the shade,
    // which hides its end. For a height of 3.6 it ends at 3.7, and the shade spans 3.48 to 3.74.
    mesh.AddBar({0, h - 0.05f, 0}, {0, h + 0.1f, reach}, 0.04f, 6);
    const Ring shade[] = {{h - 0.12f, 0.32f}, {h + 0.06f, 0.1f}, {h + 0.14f, 0}};
    mesh.AddRevolved({0, 0, reach}, shade, 10);
    mesh.Paint(spec.paint, 1);
    const Ring light[] = {{h - 0.22f, 0}, {h - 0.12f, 0.28f}};
    mesh.AddRevolved({0, 0, reach}, light, 10);
}

/// A buoy in the harbour.
void Buoy(MeshBuilder& mesh, const PropSpec& spec) {
    const float h = spec.size.y(), r = spec.size.x() / 2;
    mesh.Paint(spec.paint);
    const Ring body[] = {{0, r * 0.7f}, {h * 0.15f, r}, {h * 0.3f, r}, {h * 0.8f, r * 0.25f}, {h * 0.86f, 0}};
    mesh.AddRevolved({}, body, 10);
    mesh.Paint(spec.accent, 0.9f);
    // The block starts at 0.82 of the height, below the body's tip at 0.86, so there is no gap
    // between them.
    mesh.AddBlock({0, h * 0.9f, 0}, {r * 0.5f, h * 0.16f, r * 0.5f}, 0.06f);
}

/// A cable with light bulbs, hanging between two points.
void Festoon(MeshBuilder& mesh, const PropSpec& spec) {
    const int parts = CountIn(spec.size.x(), 1.2f);
    // Returns a point on a parabola that is 0 at both ends and lowest in the middle, where it
    // reaches the full y size. With a sag of 0.8, a quarter of the way along gives -4 * 0.8 * 0.25
    // * 0.75 = -0.6.
    const auto at = [&](int i) {
        const float share = static_cast<float>(i) / parts;
        return Vector3((share - 0.5f) * spec.size.x(), -4 * spec.size.y() * share * (1 - share), 0);
    };
    for (int i = 0; i < parts; ++i) {
        mesh.Paint(Dark);
        mesh.AddBar(at(i), at(i + 1), 0.018f, 4);
        // Bulbs hang at the joints between parts. Skipping index 0, and ending the loop before the
        // last point, leaves both fixing points bare: 8 parts carry 7 bulbs.
        if (i > 0) {
            mesh.Paint(i % 2 ? spec.paint : spec.accent, 0.9f);
            const Ring bulb[] = {{-0.2f, 0}, {-0.1f, 0.06f}, {0, 0.02f}};
            mesh.AddRevolved(at(i), bulb, 6);
        }
    }
}

/// Horizontal pipes along x, one above the other.
void Pipes(MeshBuilder& mesh, const PropSpec& spec) {
    const float length = spec.size.x();
    const int count = CountIn(spec.size.y(), 0.28f);
    const float radius = spec.size.z() / 2;
    for (int i = 0; i < count; ++i) {
        const float height = (i + 0.5f) * spec.size.y() / count;
        mesh.Paint(i % 2 ? spec.accent : spec.paint);
        mesh.AddBar({-length / 2, height, radius + 0.04f}, {length / 2, height, radius + 0.04f}, radius, 8);
        mesh.Paint(Shaded(i % 2 ? spec.accent : spec.paint, 0.7f));
        for (int joint = 0; joint <= CountIn(length, 3); ++joint) {
            // The factor 0.96 draws the end sleeves in from the pipe's ends. A length of 6 puts
            // sleeves at -2.88, 0 and 2.88. CountIn returns at least 1, so the division is valid
            // for short pipes too.
            const float x = length * (static_cast<float>(joint) / CountIn(length, 3) - 0.5f) * 0.96f;
            mesh.AddBar({x - 0.05f, height, radius + 0.04f}, {x + 0.05f, height, radius + 0.04f}, radius * 1.35f, 8);
        }
    }
}

void Duct(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    mesh.Paint(spec.paint, Pattern::Steel);
    mesh.AddBlock({0, size.y() / 2, 0}, size, 0.04f);
    const int parts = CountIn(size.x(), 1.8f);
    // Runs once more than there are parts, because a flange is needed at both ends. The 0.06 taken
    // off the length below keeps the outer flanges flush with the duct.
    for (int i = 0; i <= parts; ++i) {
        mesh.Paint(Shaded(spec.paint, 0.75f), Pattern::Steel);
        const float x = (size.x() - 0.06f) * (static_cast<float>(i) / parts - 0.5f);
        mesh.AddBox({x, size.y() / 2, 0}, {0.06f, size.y() + 0.07f, size.z() + 0.07f});
        // Every second section gets a dark opening on its underside. The last flange has no
        // section after it and is left out.
        if (i < parts && i % 2 == 0) {
            mesh.Paint(Dark);
            mesh.AddBox({x + size.x() / parts / 2, 0, 0}, {size.x() / parts * 0.5f, 0.03f, size.z() * 0.6f});
        }
    }
}

/// A round fan in a frame.
void Fan(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    mesh.Paint(spec.paint, Pattern::Steel);
    mesh.AddBlock({0, size.y() / 2, size.z() / 2}, size, 0.05f);
    const btTransform frame = mesh.Frame();
    // Tips the y axis towards positive z and moves the origin to the middle of the front, so that
    // revolved shapes face away from the wall.
    mesh.SetFrame(frame * btTransform(btQuaternion(btVector3(1, 0, 0), SIMD_HALF_PI), {0, size.y() / 2, size.z()}));
    const float radius = std::min(size.x(), size.y()) * 0.43f;
    mesh.Paint(Dark);
    const Ring disc[] = {{0.01f, radius}, {0.011f, 0}};
    mesh.AddRevolved({}, disc, 16);
    mesh.Paint(spec.accent);
    const Ring rim[] = {{0.0f, radius * 1.06f}, {0.05f, radius * 1.06f}, {0.05f, radius * 0.94f}, {0, radius * 0.94f}};
    mesh.AddRevolved({}, rim, 16);
    for (int i = 0; i < 5; ++i) {
        const btQuaternion turn(btVector3(0, 1, 0), SIMD_2_PI * i / 5);
        // Starts from the saved frame for each blade, so turns do not add up. The blade's turn
        // comes last in the product and therefore acts around the fan's own axis, not the prop's
        // vertical one.
        mesh.SetFrame(frame * btTransform(btQuaternion(btVector3(1, 0, 0), SIMD_HALF_PI), {0, size.y() / 2, size.z()}) *
                      btTransform(turn));
        mesh.AddBox({radius * 0.48f, 0.02f, 0}, {radius * 0.8f, 0.02f, radius * 0.34f});
    }
    mesh.SetFrame(frame);
}

void Banner(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    mesh.Paint(Wood);
    mesh.AddBar({-size.x() / 2 - 0.1f, size.y(), 0.06f}, {size.x() / 2 + 0.1f, size.y(), 0.06f}, 0.03f, 6);
    mesh.Paint(spec.paint, Pattern::Cloth);
    mesh.AddBox({0, size.y() / 2, 0.06f}, {size.x(), size.y(), 0.03f});
    mesh.Paint(spec.accent);
    // Slightly wider and thicker than the cloth, so the coloured band covers it on the front, back
    // and sides instead of sharing its faces.
    mesh.AddBox({0, 0.08f, 0.06f}, {size.x() + 0.005f, 0.12f, 0.036f});
    AddStencil(mesh, spec.text, {0, size.y() * 0.55f, 0.08f}, size.x() * 0.7f, size.x() * 0.84f);
}

// Scatters leaves by Chance, so the same size always gives the same plant. The count follows the
// area: 3 by 2.5 gives 54 leaves. The offsets 400 to 1600 keep position, shade, width and depth
// from reusing the same numbers as long as there are at most 400 leaves.
void Ivy(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    const int leaves = CountIn(size.x() * size.y(), 0.14f);
    for (int i = 0; i < leaves; ++i) {
        const float across = Chance(i) - 0.5f;
        // Leaves hang in strands of different lengths.
        const float reach = 0.45f + 0.55f * Chance(static_cast<int>((across + 0.5f) * 7) + 31);
        const float height = size.y() * (1 - reach * Chance(i + 400));
        mesh.Paint(Shaded(spec.paint, 0.75f + 0.55f * Chance(i + 800)));
        const float width = 0.18f + 0.2f * Chance(i + 1200);
        const Vector3 middle(across * size.x(), height, 0.04f + 0.1f * Chance(i + 1600));
        // Each leaf is a diamond whose top leans towards the wall and whose bottom leans out. The
        // middle is at least 0.04 from the wall, so the top corner does not go behind it.
        const Vector3 corners[] = {middle + Vector3(0, width / 2, -0.04f), middle + Vector3(width / 2, 0, 0),
                                   middle + Vector3(0, -width / 2, 0.05f), middle + Vector3(-width / 2, 0, 0)};
        mesh.AddSide(corners, {0, 0, 1});
    }
}

void Lifebuoy(MeshBuilder& mesh, const PropSpec& spec) {
    const btTransform frame = mesh.Frame();
    // Tips the ring upright against the wall, with its centre at the origin and a gap of 0.02
    // behind it.
    mesh.SetFrame(frame * btTransform(btQuaternion(btVector3(1, 0, 0), SIMD_HALF_PI), {0, 0, 0.02f}));
    const float radius = spec.size.x() / 2;
    mesh.Paint(spec.paint);
    const Ring ring[] = {{0, radius}, {0.1f, radius * 0.94f}, {0.1f, radius * 0.66f}, {0, radius * 0.6f}};
    mesh.AddRevolved({}, ring, 16);
    mesh.SetFrame(frame);
}

void Clock(MeshBuilder& mesh, const PropSpec& spec) {
    const btTransform frame = mesh.Frame();
    mesh.SetFrame(frame * btTransform(btQuaternion(btVector3(1, 0, 0), SIMD_HALF_PI)));
    const float radius = spec.size.x() / 2;
    mesh.Paint(spec.paint);
    const Ring rim[] = {{0, radius}, {0.14f, radius}, {0.14f, radius * 0.9f}, {0.1f, radius * 0.9f}};
    mesh.AddRevolved({}, rim, 24);
    mesh.Paint(White, 0.35f);
    const Ring face[] = {{0.1f, radius * 0.9f}, {0.101f, 0}};
    mesh.AddRevolved({}, face, 24);
    // The marks and hands are placed in the upright x and y axes, so the tilt used for the round
    // parts must be undone first.
    mesh.SetFrame(frame);
    mesh.Paint(Dark);
    for (int i = 0; i < 12; ++i) {
        const float turn = SIMD_2_PI * i / 12;
        mesh.AddBox({radius * 0.76f * std::sin(turn), radius * 0.76f * std::cos(turn), 0.11f},
                    {radius * 0.09f, radius * 0.09f, 0.02f});
    }
    // The long hand points up and the short one towards negative x, which AddStencil treats as the
    // viewer's right. Both reach slightly past the centre so that they join there.
    mesh.AddBox({0, radius * 0.3f, 0.12f}, {radius * 0.07f, radius * 0.62f, 0.02f});
    mesh.AddBox({-radius * 0.2f, 0, 0.12f}, {radius * 0.42f, radius * 0.09f, 0.02f});
}

/// A shade sail stretched between corners of different heights.
void ShadeSail(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    const float x = size.x() / 2, z = size.z() / 2;
    const Vector3 a(-x, size.y(), -z), b(x, 0, -z), c(x, size.y() * 0.7f, z), d(-x, size.y() * 0.2f, z);
    mesh.Paint(spec.paint);
    // Four corners at these heights do not lie in one plane, so the sail is two triangles that
    // meet along a to c. Both are added twice, 0.01 above and below, with opposite normals, to
    // give the sail an upper and a lower face.
    for (const float side : {-1.0f, 1.0f}) {
        const Vector3 lift(0, side * 0.01f, 0);
        const Vector3 first[] = {a + lift, b + lift, c + lift}, second[] = {a + lift, c + lift, d + lift};
        mesh.AddSide(first, {0, side, 0});
        mesh.AddSide(second, {0, side, 0});
    }
}

// Names must also be unique across the other tables, because KindOf returns the first match. The
// sizes follow each builder's own use of the axes, such as sag in y for Festoon.
const PropKind Hanging[] = {
    {"Sign", Sign, {1.4f, 1.4f, 0.08f}},
    {"Mural", Mural, {2, 2, 0}},
    {"FloorMark", FloorMark, {2, 0, 2}},
    {"FloorStripe", FloorStripe, {0.2f, 0, 4}},
    {"FloorRing", FloorRing, {6, 0, 0.25f}},
    {"Awning", Awning, {4, 0.9f, 1.4f}},
    {"Window", Window, {1.6f, 1.4f, 0.1f}},
    {"Door", DoorLeaf, {1.3f, 2.3f, 0.1f}},
    {"RollerDoor", RollerDoor, {4, 3.4f, 0.1f}},
    {"StripLamp", StripLamp, {0.24f, 0, 1.5f}, 1.3f, -0.3f},
    {"HangingLamp", HangingLamp, {0.8f, 0.6f, 0.8f}, 1.4f, -0.8f},
    {"Buoy", Buoy, {1.4f, 2.4f, 1.4f}},
    {"WallLamp", WallLamp, {0.24f, 0.3f, 0.2f}, 1},
    {"LampPost", LampPost, {0.3f, 3.6f, 0.9f}, 1.5f, 3},
    {"Festoon", Festoon, {10, 0.8f, 0}, 0, 0, true},
    {"Pipes", Pipes, {6, 0.6f, 0.2f}},
    {"Duct", Duct, {6, 0.5f, 0.6f}},
    {"Fan", Fan, {1.3f, 1.3f, 0.3f}},
    {"Banner", Banner, {1, 2, 0}},
    {"Ivy", Ivy, {3, 2.5f, 0}},
    {"Lifebuoy", Lifebuoy, {0.8f, 0.8f, 0}},
    {"Clock", Clock, {2, 2, 0}},
    {"ShadeSail", ShadeSail, {5, 1, 4}},
};

} // namespace

std::span<const PropKind> HangingKinds() {
    return Hanging;
}

} // namespace shell
