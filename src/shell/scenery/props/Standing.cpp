/*
 * Builds solid props that stand on the floor by adding painted primitives to a MeshBuilder, and
 * lists them in a table with default sizes. StandingKinds hands out that table, and a row's build
 * function is then called with the builder and a PropSpec. Builders measure up from y = 0, centre
 * their shapes around the origin in x and z, and derive dimensions from the given size. Paint
 * stays in force for the shapes added after it, so the order of calls decides the colours. Stacks
 * and groups go through Fill, which calls a lambda with the foot, size and number of a cell; the
 * number usually feeds Chance, so that a prop varies without stored state.
 */
#include "shell/scenery/props/Parts.h"

namespace shell {

namespace {

void Container(MeshBuilder& mesh, const PropSpec& spec) {
    constexpr float Post = 0.12f;
    const Vector3& size = spec.size;
    mesh.Paint(spec.paint, Pattern::Sheets);
    // The body is smaller than the prop, so the posts and beams, which get the full size, stand
    // out from it. A container 6 m long and 2.4 m wide has a body of 5.92 by 2.32 m, 4 cm further
    // in on each side.
    mesh.AddBox({0, size.y() / 2, 0}, size - Vector3(0.08f, 0.06f, 0.08f));
    mesh.Paint(Shaded(spec.paint, 0.78f), Pattern::Steel);
    AddPosts(mesh, size, Post);
    // The beams are centred half their thickness from the floor and from the top, so that they end
    // level with the prop. At a height of 2.6 m the centres are at 0.06 and 2.54.
    AddFrame(mesh, size, Post / 2, Post);
    AddFrame(mesh, size, size.y() - Post / 2, Post);
    mesh.Paint(spec.accent);
    AddLongSideStencils(mesh, spec, 0.4f);
}

void Crates(MeshBuilder& mesh, const PropSpec& spec) {
    constexpr float Slat = 0.09f;
    // AddPosts and AddFrame take no position, so the frame itself has to move to each crate. Every
    // crate starts from this saved frame; starting from the current one would add up the offsets.
    const btTransform frame = mesh.Frame();
    Fill(spec.size, {1.2f, 1.2f, 1.2f}, [&](const Vector3& foot, const Vector3& cell, int number) {
        mesh.SetFrame(frame * btTransform(btQuaternion::getIdentity(), foot));
        // A Chance of 0.5 gives a factor of 1 and leaves the paint as it is; lower values darken
        // the crate and higher ones lighten it.
        const Color paint = Shaded(spec.paint, 0.92f + 0.16f * Chance(number));
        mesh.Paint(paint, Pattern::Boards);
        mesh.AddBox({0, cell.y() / 2, 0}, cell - Vector3(0.06f, 0.06f, 0.06f));
        mesh.Paint(Shaded(paint, 1.22f), Pattern::Timber);
        AddPosts(mesh, cell, Slat);
        AddFrame(mesh, cell, Slat / 2, Slat);
        AddFrame(mesh, cell, cell.y() - Slat / 2, Slat);
    });
    // The stencils belong to the whole stack, so the frame must be back at the prop's origin
    // first. This also leaves the builder as the caller passed it in.
    mesh.SetFrame(frame);
    mesh.Paint(spec.accent);
    AddLongSideStencils(mesh, spec, 0.45f);
}

void Boxes(MeshBuilder& mesh, const PropSpec& spec) {
    Fill(spec.size, {0.8f, 0.6f, 0.6f}, [&](const Vector3& foot, const Vector3& cell, int number) {
        mesh.Paint(Shaded(spec.paint, 0.88f + 0.24f * Chance(number)), Pattern::Card);
        // AddBlock takes a centre, so adding the foot is enough here and the frame can stay where
        // it is. The 2 cm taken off the width and depth leave a visible seam between neighbours.
        mesh.AddBlock(foot + Vector3(0, cell.y() / 2, 0), cell - Vector3(0.02f, 0.01f, 0.02f), 0.03f);
        mesh.Paint(spec.accent);
        // A strip around the box. It is 2.5 cm deeper and 1 cm higher than the cardboard, so it
        // stands out by 12.5 mm at the front and back and by 5 mm on top instead of sharing a
        // surface with it.
        mesh.AddBox(foot + Vector3(0, cell.y() / 2, 0), {0.09f, cell.y(), cell.z() + 0.005f});
    });
}

void Sacks(MeshBuilder& mesh, const PropSpec& spec) {
    mesh.Paint(Wood, Pattern::Timber);
    mesh.AddBox({0, 0.06f, 0}, {spec.size.x(), 0.12f, spec.size.z()});
    const btTransform frame = mesh.Frame();
    // Fill stacks upwards from y = 0, so the frame is raised to the top of the 12 cm pallet.
    mesh.SetFrame(frame * btTransform(btQuaternion::getIdentity(), {0, 0.12f, 0}));
    // The pallet's height is taken off again to keep the total at the given size. The default of
    // 1.2 m leaves 1.08 m, which is three layers of 0.36 m.
    Fill(spec.size - Vector3(0, 0.12f, 0), {0.95f, 0.36f, 0.65f},
         [&](const Vector3& foot, const Vector3& cell, int number) {
             mesh.Paint(Shaded(spec.paint, 0.85f + 0.25f * Chance(number)), Pattern::Cloth);
             // Sacks are 2 cm higher than their cells, so layers sink into each other and no gaps
             // show. The lowest layer reaches 1 cm into the pallet for the same reason.
             mesh.AddBlock(foot + Vector3(0, cell.y() / 2, 0), cell + Vector3(-0.01f, 0.02f, -0.01f), 0.12f);
         });
    mesh.SetFrame(frame);
}

void Barrels(MeshBuilder& mesh, const PropSpec& spec) {
    // The requested cell is as high as the whole prop, because barrels stand side by side and
    // aren't stacked.
    Fill(spec.size, {0.75f, spec.size.y(), 0.75f}, [&](const Vector3& foot, const Vector3& cell, int number) {
        // The shorter side sets the radius, so a barrel also fits into a cell that isn't square.
        const float radius = std::min(cell.x(), cell.z()) / 2;
        const float height = cell.y();
        // Barrels 1, 4, 7 and so on get the accent colour.
        mesh.Paint(number % 3 == 1 ? spec.accent : spec.paint);
        // Pairs of height and radius, followed from the floor to the lid. The two rings at full
        // radius form ribs, and the last ring returns to the axis 3 cm below the rim, which closes
        // the barrel with a sunken lid.
        const Ring rings[] = {{0, radius * 0.94f},
                              {height * 0.32f, radius * 0.94f},
                              {height * 0.34f, radius},
                              {height * 0.38f, radius * 0.94f},
                              {height * 0.66f, radius * 0.94f},
                              {height * 0.68f, radius},
                              {height * 0.72f, radius * 0.94f},
                              {height - 0.03f, radius * 0.94f},
                              {height, radius * 0.86f},
                              {height - 0.03f, 0}};
        mesh.AddRevolved(foot, rings, 12);
    });
    mesh.Paint(Shaded(spec.paint, 0.45f)); // fills the gaps, because bullets can't pass through them
    // The filler reaches from the floor to 92% of the height. For barrels of 1.1 m it ends at
    // 1.012 m, below the middle of the lids at 1.07 m.
    mesh.AddBox({0, spec.size.y() * 0.46f, 0}, {spec.size.x() * 0.8f, spec.size.y() * 0.92f, spec.size.z() * 0.8f});
}

void Trays(MeshBuilder& mesh, const PropSpec& spec) {
    Fill(spec.size, {0.9f, 0.24f, 0.65f}, [&](const Vector3& foot, const Vector3& cell, int number) {
        mesh.Paint(Chance(number) < 0.5f ? spec.paint : spec.accent, Pattern::Steel);
        // In a cell 0.24 m high the body ends at about 0.215 m, while the rim below starts at
        // about 0.203 m. They overlap, so there is no slit between them.
        mesh.AddBox(foot + Vector3(0, cell.y() * 0.46f, 0), cell - Vector3(0.04f, 0.03f, 0.04f));
        mesh.Paint(Shaded(spec.paint, 0.7f), Pattern::Steel);
        mesh.AddBox(foot + Vector3(0, cell.y() - 0.02f, 0), {cell.x(), 0.035f, cell.z()});
    });
}

void Shelf(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    mesh.Paint(spec.accent, Pattern::Timber);
    AddPosts(mesh, size, 0.08f);
    mesh.Paint(Shaded(spec.accent, 0.5f)); // back panel between the goods on the two sides
    // A shelf may run along x or z. Everything that isn't symmetrical is worked out along the
    // longer side and then put on the right axis.
    const bool isAlongX = size.x() >= size.z();
    mesh.AddBox({0, size.y() / 2, 0}, isAlongX ? Vector3(size.x() - 0.1f, size.y() - 0.06f, size.z() * 0.5f)
                                               : Vector3(size.x() * 0.5f, size.y() - 0.06f, size.z() - 0.1f));
    const int levels = CountIn(size.y(), 0.7f);
    const float rise = size.y() / levels;
    // There is one board more than there are levels, since goods need a board below and another
    // one above.
    for (int i = 0; i <= levels; ++i) {
        mesh.Paint(Shaded(spec.accent, 0.9f), Pattern::Timber);
        // Without the limits, the outer boards would be centred on the floor and on the top edge,
        // with half their thickness outside the prop.
        mesh.AddBox({0, std::clamp(i * rise, 0.05f, size.y() - 0.03f), 0}, {size.x(), 0.05f, size.z()});
    }
    const Color colors[] = {spec.paint, Shaded(spec.paint, 0.75f), White, Shaded(spec.paint, 1.25f)};
    const float length = isAlongX ? size.x() : size.z();
    const int goods = CountIn(length, 0.5f);
    // One counter covers all places: i / goods is the level and i % goods the place on it. With 6
    // goods per level, i = 8 is place 2 on level 1; on a shelf 3 m long it is centred at 2.5 * 3 /
    // 6 - 1.5 = -0.25.
    for (int i = 0; i < levels * goods; ++i) {
        const float width = length / goods * (0.6f + 0.3f * Chance(i));
        // The offsets 50 and 90 draw other values than the width does, so that width, height and
        // colour don't change together.
        const float height = rise * (0.45f + 0.4f * Chance(i + 50));
        const float along = (i % goods + 0.5f) * length / goods - length / 2;
        // A box reaches through the back panel to both sides, so goods are added once and seen
        // from the front and the back.
        const float deep = (isAlongX ? size.z() : size.x()) - 0.08f;
        // The remainder keeps the index inside the four colours even if Chance returns exactly 1.
        mesh.Paint(colors[static_cast<int>(Chance(i + 90) * 4) % 4], Pattern::Card);
        // The integer division has to come first, because it rounds down to the level before the
        // rise is applied.
        const float middle = i / goods * rise + 0.03f + height / 2;
        mesh.AddBox(isAlongX ? Vector3(along, middle, 0) : Vector3(0, middle, along),
                    isAlongX ? Vector3(width, height, deep) : Vector3(deep, height, width));
    }
}

void Locker(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    mesh.Paint(spec.paint, Pattern::Steel);
    mesh.AddBlock({0, size.y() / 2, 0}, size, 0.04f);
    // Both faces along z get the same door, so the locker can be seen from either side.
    for (const float side : {-1.0f, 1.0f}) {
        mesh.Paint(Shaded(spec.paint, 1.25f), Pattern::Steel);
        mesh.AddBox({0, size.y() * 0.55f, side * size.z() / 2}, {size.x() * 0.8f, size.y() * 0.72f, 0.03f});
        mesh.Paint(spec.accent, 0.5f);
        // The door stands out 1.5 cm from the body and this panel 2.5 cm, so the panel stays
        // visible in front of the door.
        mesh.AddBox({size.x() * 0.1f, size.y() * 0.62f, side * (size.z() / 2 + 0.01f)},
                    {size.x() * 0.44f, size.y() * 0.46f, 0.03f});
        mesh.Paint(Dark);
        mesh.AddBox({0, size.y() * 0.1f, side * size.z() / 2}, {size.x() * 0.8f, size.y() * 0.09f, 0.03f});
    }
}

void Bench(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    mesh.Paint(spec.paint, Pattern::Timber);
    // The body ends 8 cm below the top and the worktop is 10 cm thick, so they overlap by 2 cm.
    // The body is also 8 cm further in on each side, which lets the worktop overhang.
    mesh.AddBlock({0, size.y() / 2 - 0.04f, 0}, size - Vector3(0.16f, 0.08f, 0.16f), 0.02f);
    mesh.Paint(Wood, Pattern::Timber);
    mesh.AddBlock({0, size.y() - 0.05f, 0}, {size.x(), 0.1f, size.z()}, 0.02f);
    const int drawers = CountIn(size.x(), 0.6f);
    for (int i = 0; i < drawers * 2; ++i) {
        // Odd numbers go to the side towards z and even ones to the opposite side, while i / 2 is
        // the column. On a bench 1.8 m long with 3 columns, i = 3 is the middle column: 1.5 *
        // 0.533 - 0.8 = 0.
        const float side = i % 2 ? 1.0f : -1.0f;
        const float width = (size.x() - 0.2f) / drawers;
        const float x = (i / 2 + 0.5f) * width - (size.x() - 0.2f) / 2;
        mesh.Paint(Shaded(spec.paint, 1.2f), Pattern::Timber);
        for (const float height : {0.25f, 0.5f, 0.75f}) {
            // The drawer fronts stand out 2 cm from the body but stay 6 cm behind the edge of the
            // worktop.
            mesh.AddBox({x, size.y() * height, side * (size.z() / 2 - 0.075f)},
                        {width - 0.06f, size.y() * 0.2f, 0.03f});
        }
    }
    mesh.Paint(spec.accent);
    // This small block stands on the worktop, so the bench is 12 cm higher there than its size
    // says.
    mesh.AddBlock({size.x() * 0.3f, size.y() + 0.06f, 0}, {0.25f, 0.12f, 0.18f}, 0.02f);
}

void Planter(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    mesh.Paint(spec.paint, Pattern::Timber);
    mesh.AddBlock({0, size.y() / 2, 0}, size, 0.05f);
    mesh.Paint(Shaded(spec.paint, 1.2f), Pattern::Timber);
    // The rim is 3 cm wider than the box, so that their sides don't coincide.
    AddFrame(mesh, size + Vector3(0.03f, 0, 0.03f), size.y() - 0.05f, 0.1f);
    // A low, continuous hedge: separate bushes would look like heads behind cover.
    Fill({size.x() - 0.1f, 0.3f, size.z() - 0.1f}, {0.45f, 1, 0.4f},
         [&](const Vector3& foot, const Vector3& cell, int number) {
             mesh.Paint(Shaded(Leaf, 0.8f + 0.45f * Chance(number)));
             // The added 7 keeps the height of a bush independent of its shade.
             const float height = 0.16f + 0.08f * Chance(number + 7);
             // Bushes start 4 cm below the planter's top edge. The extra 6 cm in width and depth
             // makes neighbours overlap, which closes the hedge. On a planter 1 m high, a bush of
             // 0.2 m reaches from 0.96 to 1.16.
             mesh.AddBlock(foot + Vector3(0, size.y() + height / 2 - 0.04f, 0),
                           {cell.x() + 0.06f, height, cell.z() + 0.06f}, 0.06f);
         });
}

/// A low wall to shoot over: boards between posts, with a bright rail on top.
void Parapet(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    const bool isAlongX = size.x() >= size.z();
    const float length = isAlongX ? size.x() : size.z();
    const float thickness = isAlongX ? size.z() : size.x();
    // `part` is the size along the wall, upwards and across the wall.
    const auto along = [&](float place, float height, const Vector3& part) {
        // For a wall along z, the place moves to the z axis and the part's length and thickness
        // change places.
        mesh.AddBox(isAlongX ? Vector3(place, height, 0) : Vector3(0, height, place),
                    isAlongX ? part : Vector3(part.z(), part.y(), part.x()));
    };
    mesh.Paint(spec.paint, Pattern::Boards);
    along(0, size.y() / 2, {length - 0.04f, size.y() - 0.08f, thickness * 0.8f});
    mesh.Paint(Shaded(spec.paint, 0.7f), Pattern::Timber);
    const int fields = CountIn(length, 1.4f);
    for (int i = 0; i <= fields; ++i) {
        // The cast matters: integer division would put all posts but the last at the same end.
        // Shortening the range by one post width keeps the end posts inside, so a wall of 3 m has
        // them centred at -1.45 and 1.45.
        along((length - 0.1f) * (static_cast<float>(i) / fields - 0.5f), size.y() / 2, {0.1f, size.y(), thickness});
    }
    along(0, 0.06f, {length, 0.12f, thickness});
    mesh.Paint(spec.accent, Pattern::Timber);
    // The rail is a little longer, thicker and higher than the wall, so it covers the ends of the
    // posts.
    along(0, size.y() - 0.04f, {length + 0.02f, 0.09f, thickness + 0.04f});
}

void Pillar(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    mesh.Paint(spec.paint, Pattern::Plaster);
    mesh.AddBlock({0, size.y() / 2, 0}, size, 0.07f);
    mesh.Paint(spec.accent, Pattern::Plaster);
    // These heights are in metres and don't scale, so the coloured part looks the same on pillars
    // of different heights. It runs from 0.1 to 1, and the dark bands hide both of its edges.
    mesh.AddBox({0, 0.55f, 0}, {size.x() + 0.02f, 0.9f, size.z() + 0.02f});
    mesh.Paint(Dark);
    for (const float height : {0.1f, 0.55f, 1.0f}) {
        mesh.AddBox({0, height, 0}, {size.x() + 0.03f, 0.12f, size.z() + 0.03f});
    }
    mesh.Paint(Steel, Pattern::Steel);
    mesh.AddBox({0, size.y() - 0.12f, 0}, {size.x() + 0.16f, 0.24f, size.z() + 0.16f});
}

void Forklift(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    // The forks point towards z, so z is the length here. The van below has its length along x.
    const float w = size.x(), h = size.y(), l = size.z();
    mesh.Paint(spec.paint, Pattern::Steel);
    mesh.AddBlock({0, h * 0.3f, -l * 0.12f}, {w * 0.94f, h * 0.4f, l * 0.72f}, 0.08f);
    mesh.Paint(Dark);
    for (const float x : {-1.0f, 1.0f}) {
        for (const float z : {-0.32f, 0.14f}) {
            // The height of the axle equals the radius of the wheel, so the wheels touch the
            // floor. Their outer ends are level with the sides of the prop.
            mesh.AddBar({x * w * 0.34f, 0.26f, z * l}, {x * w * 0.5f, 0.26f, z * l}, 0.26f, 10);
        }
        mesh.AddBox({x * w * 0.42f, h * 0.74f, -l * 0.42f}, {0.07f, h * 0.52f, 0.07f});
        mesh.AddBox({x * w * 0.42f, h * 0.74f, l * 0.2f}, {0.07f, h * 0.52f, 0.07f});
        mesh.AddBox({x * w * 0.25f, h / 2, l * 0.28f}, {0.1f, h, 0.12f}); // mast
        mesh.AddBox({x * w * 0.25f, 0.12f, l * 0.4f}, {0.1f, 0.05f, l * 0.2f});
    }
    mesh.AddBox({0, h - 0.05f, -l * 0.1f}, {w * 0.92f, 0.08f, l * 0.7f});
    mesh.Paint(Pane);
    mesh.AddBox({0, h * 0.72f, -l * 0.1f}, {w * 0.74f, h * 0.44f, l * 0.56f});
    mesh.Paint(spec.accent);
    // The block stands in front of the mast and ends at 0.495 of the length, just inside the prop.
    mesh.AddBlock({0, h * 0.38f, l * 0.41f}, {w * 0.95f, h * 0.62f, l * 0.17f}, 0.04f);
}

void Van(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    const float l = size.x(), h = size.y(), w = size.z();
    constexpr float Cab = 1.35f;
    mesh.Paint(spec.paint, Pattern::Steel);
    // The cab has a fixed length, so a longer van gets a longer body behind it. With 5 m the body
    // reaches from -2.5 to 1.15 and the cab from there to 2.5.
    mesh.AddBlock({-Cab / 2, h / 2 + 0.17f, 0}, {l - Cab, h - 0.35f, w}, 0.06f);
    mesh.Paint(spec.accent);
    mesh.AddBlock({l / 2 - Cab / 2, h * 0.42f, 0}, {Cab, h * 0.56f, w * 0.98f}, 0.12f);
    mesh.AddBox({-Cab / 2, h * 0.3f, 0}, {l - Cab - 0.1f, 0.22f, w + 0.015f});
    mesh.Paint(Pane);
    mesh.AddBlock({l / 2 - Cab * 0.56f, h * 0.76f, 0}, {Cab * 0.86f, h * 0.4f, w * 0.92f}, 0.12f);
    mesh.Paint(Dark);
    mesh.AddBox({0, 0.26f, 0}, {l - 0.1f, 0.25f, w * 0.86f});
    for (const float x : {-0.32f, 0.33f}) {
        // One bar across the whole width makes two wheels. It sticks out 1 cm on each side, and
        // the van hides the rest.
        mesh.AddBar({x * l, 0.34f, -w / 2 - 0.01f}, {x * l, 0.34f, w / 2 + 0.01f}, 0.34f, 12);
    }
    for (const float side : {-1.0f, 1.0f}) { // rear doors, and lights at both ends
        mesh.Paint(Shaded(spec.paint, 0.86f), Pattern::Steel);
        mesh.AddBox({-l / 2, h * 0.56f, side * w * 0.23f}, {0.03f, h * 0.72f, w * 0.42f});
        mesh.Paint(Pane);
        mesh.AddBox({-l / 2, h * 0.74f, side * w * 0.23f}, {0.05f, h * 0.2f, w * 0.28f});
        mesh.Paint(Dark);
        mesh.AddBox({-l / 2, h * 0.5f, side * w * 0.06f}, {0.06f, 0.2f, 0.05f});
        mesh.Paint({0.75f, 0.30f, 0.22f}, 0.4f);
        mesh.AddBox({-l / 2, h * 0.26f, side * w * 0.4f}, {0.06f, 0.12f, 0.2f});
        mesh.Paint(Glow, 0.6f);
        mesh.AddBox({l / 2, h * 0.3f, side * w * 0.36f}, {0.03f, 0.14f, 0.24f});
    }
    mesh.Paint(spec.accent);
    // A spec made for the stencils alone. Its height is a quarter more than the van's, so they are
    // laid out as on a taller prop; the colours stay empty because the paint has just been set.
    AddLongSideStencils(mesh, {{l, h * 1.25f, w}, {}, {}, spec.text}, 0.34f);
}

void Machine(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    mesh.Paint(spec.paint, Pattern::Steel);
    mesh.AddBlock({0, size.y() * 0.48f, 0}, {size.x(), size.y() * 0.92f, size.z()}, 0.07f);
    mesh.Paint(Dark);
    mesh.AddBox({0, 0.06f, 0}, {size.x() + 0.02f, 0.12f, size.z() + 0.02f});
    for (const float side : {-1.0f, 1.0f}) {
        for (int i = 0; i < 5; ++i) {
            mesh.AddBox({-size.x() * 0.2f, size.y() * (0.3f + 0.09f * i), side * size.z() / 2},
                        {size.x() * 0.42f, 0.05f, 0.02f});
        }
        mesh.Paint(spec.accent);
        mesh.AddBox({size.x() * 0.27f, size.y() * 0.6f, side * size.z() / 2},
                    {size.x() * 0.26f, size.y() * 0.3f, 0.03f});
        // Sets the colour back for the slats on the second side, which would otherwise get the
        // accent colour.
        mesh.Paint(Dark);
    }
    mesh.Paint(Steel);
    // The pipes start inside the body, which ends at 94% of the height, and stop exactly at the
    // full height.
    mesh.AddBar({-size.x() * 0.25f, size.y() * 0.9f, 0}, {-size.x() * 0.25f, size.y(), 0}, 0.12f);
    mesh.AddBar({size.x() * 0.2f, size.y() * 0.9f, 0}, {size.x() * 0.2f, size.y(), 0}, 0.18f);
}

/// A boiler with pipes on top and a fire visible through its windows.
void Boiler(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    mesh.Paint(spec.paint, Pattern::Steel);
    mesh.AddBlock({0, size.y() / 2, 0}, size, 0.14f);
    mesh.Paint(spec.accent);
    for (const float height : {0.2f, 0.8f}) {
        AddFrame(mesh, size + Vector3(0.03f, 0, 0.03f), size.y() * height, 0.08f);
    }
    const bool isAlongX = size.x() >= size.z();
    const float length = isAlongX ? size.x() : size.z();
    const int fires = CountIn(length, 1.2f);
    for (int i = 0; i < fires; ++i) {
        const float along = (i + 0.5f) * length / fires - length / 2;
        // The box goes through the whole boiler and sticks out 1 cm on both sides, so one box
        // makes two opposite windows.
        const Vector3 window = isAlongX ? Vector3(0.5f, 0.4f, size.z() + 0.02f) : Vector3(size.x() + 0.02f, 0.4f, 0.5f);
        mesh.Paint({1, 0.72f, 0.35f}, 0.9f);
        mesh.AddBox(isAlongX ? Vector3(along, size.y() * 0.45f, 0) : Vector3(0, size.y() * 0.45f, along), window);
        mesh.Paint(spec.accent);
        const Vector3 foot = isAlongX ? Vector3(along, size.y() - 0.1f, 0) : Vector3(0, size.y() - 0.1f, along);
        // The pipe starts 10 cm inside the boiler and ends 50 cm above the given size. Rooms need
        // that extra height.
        mesh.AddBar(foot, foot + Vector3(0, 0.6f, 0), 0.16f, 10);
    }
}

void Tanks(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    // The shorter side gives the size of a tank, so tanks form a single row along the longer side.
    const float width = std::min(size.x(), size.z());
    Fill(size, {width, size.y(), width}, [&](const Vector3& foot, const Vector3& cell, int) {
        const float radius = std::min(cell.x(), cell.z()) / 2, height = cell.y();
        mesh.Paint(spec.paint);
        const Ring rings[] = {{0, radius}, {height * 0.86f, radius}, {height, radius * 0.45f}, {height, 0}};
        mesh.AddRevolved(foot, rings, 14);
        mesh.Paint(spec.accent);
        // The band has no ring on the axis and is therefore an open tube. It is 1% wider than the
        // tank, which keeps it in front of the paint.
        const Ring band[] = {{height * 0.4f, radius * 1.01f}, {height * 0.55f, radius * 1.01f}};
        mesh.AddRevolved(foot, band, 14);
        mesh.AddBar(foot + Vector3(0, height - 0.05f, 0), foot + Vector3(0, height + 0.5f, 0), 0.1f);
    });
    mesh.Paint(Shaded(spec.accent, 0.8f));
    // Closes the gaps between the tanks. At the default size it is 0.98 m by 2.2 m and 1.848 m
    // high, which stays below the point where the tanks start to narrow at 86%.
    const Vector3 between(std::max(size.x() - width, width * 0.7f), size.y() * 0.84f,
                          std::max(size.z() - width, width * 0.7f));
    mesh.AddBox({0, between.y() / 2, 0}, between);
}

// Name, build function and default size. The other fields keep their defaults, so these props
// don't shine and aren't marked as thin. A new prop needs its function and a row here.
const PropKind Standing[] = {
    {"Container", Container, {6, 2.6f, 2.4f}},
    {"Crates", Crates, {1.2f, 1.2f, 1.2f}},
    {"Boxes", Boxes, {1.6f, 1.2f, 1.2f}},
    {"Sacks", Sacks, {1.9f, 1.2f, 1.3f}},
    {"Barrels", Barrels, {1.5f, 1.1f, 1.5f}},
    {"Trays", Trays, {1.8f, 1.2f, 1.3f}},
    {"Shelf", Shelf, {3, 2.2f, 1}},
    {"Locker", Locker, {1.2f, 2.2f, 1.2f}},
    {"Bench", Bench, {1.8f, 1.1f, 1}},
    {"Planter", Planter, {2, 1, 0.6f}},
    {"Parapet", Parapet, {3, 1, 0.3f}},
    {"Pillar", Pillar, {0.6f, 3, 0.6f}},
    {"Forklift", Forklift, {1.2f, 2.2f, 2.4f}},
    {"Van", Van, {5, 2.4f, 1.8f}},
    {"Machine", Machine, {2, 1.5f, 1.2f}},
    {"Boiler", Boiler, {1.4f, 2.2f, 3.6f}},
    {"Tanks", Tanks, {1.4f, 2.2f, 3.6f}},
};

} // namespace

// The span points to a constant array that lives as long as the program, so callers may keep it.
std::span<const PropKind> StandingKinds() {
    return Standing;
}

} // namespace shell
