/*
 * Builds the map's props as meshes out of boxes, bars, turned outlines and flat quads. KindOf
 * finds a kind by name, and its maker adds shapes to a mesh builder as a KitOrder says: by size,
 * two colours and a text. The builder carries state from call to call: a paint holds until the
 * next one, and a frame places what follows, so makers that change the frame put the caller's
 * back. Things that stand have their origin on the ground, and things on walls have z pointing out
 * of the wall.
 */
#include "battle/map/Kit.h"

#include "battle/map/Stencils.h"
#include "core/Errors.h"

#include <algorithm>
#include <cmath>

namespace battle {

namespace {

using core::Vector2;
using core::Vector3;
using platform::MeshBuilder;
using platform::Pattern;
using Ring = MeshBuilder::Ring;

constexpr Color Dark{0.20f, 0.22f, 0.25f};
constexpr Color Steel{0.50f, 0.54f, 0.57f};
constexpr Color White{0.92f, 0.91f, 0.87f};
constexpr Color Wood{0.60f, 0.47f, 0.35f};
constexpr Color Leaf{0.42f, 0.54f, 0.34f};
constexpr Color Glow{1, 0.92f, 0.74f};
constexpr Color Sunset{1, 0.78f, 0.45f};
constexpr Color Pane{0.26f, 0.36f, 0.44f};

// A share above 1 brightens, so each channel is capped: 0.92 times 1.22 would be 1.12 and becomes
// 1. Only r, g and b are passed on.
Color Shaded(const Color& color, float share) {
    return {std::min(1.0f, color.r * share), std::min(1.0f, color.g * share), std::min(1.0f, color.b * share)};
}

/// From 0 to 1, the same for the same number.
float Chance(int number) {
    // The sine is scaled up so far that neighbouring numbers give unrelated fractions, and
    // subtracting the floor keeps negative waves in range as well. Nothing is stored, so a prop
    // comes out the same each time it is built. Makers that need several values for one thing
    // shift the number, as with i + 50 and i + 90.
    const float wave = std::sin(static_cast<float>(number) * 12.9898f) * 43758.5f;
    return wave - std::floor(wave);
}

/// How many things of about this width fill a length.
int CountIn(float length, float width) {
    // Rounds to the nearest count, so parts can end up a little larger or smaller than asked: 2.2
    // by 0.7 gives 3. The result is at least 1, so callers can divide by it. The width must not be
    // zero.
    return std::max(1, static_cast<int>(std::lround(length / width)));
}

/// Calls for the middle of each cell that fills the size from the ground up.
template <class F>
void Fill(const Vector3& size, const Vector3& about, const F& put) {
    // The cells are stretched to fill the size exactly: 3.6 m with cells of about 1.4 m gives 3
    // cells of 1.2 m. What `put` gets is the middle in x and z but the bottom in y, so makers add
    // half a cell to centre a box. The number counts up from 0, layer by layer, and mostly serves
    // as a seed for Chance.
    const int n[] = {CountIn(size.x(), about.x()), CountIn(size.y(), about.y()), CountIn(size.z(), about.z())};
    const Vector3 cell(size.x() / n[0], size.y() / n[1], size.z() / n[2]);
    int number = 0;
    for (int y = 0; y < n[1]; ++y) {
        for (int x = 0; x < n[0]; ++x) {
            for (int z = 0; z < n[2]; ++z) {
                put(Vector3((x + 0.5f) * cell.x() - size.x() / 2, y * cell.y(), (z + 0.5f) * cell.z() - size.z() / 2),
                    cell, number++);
            }
        }
    }
}

/// The four upright edges of a box on the ground.
void AddPosts(MeshBuilder& it, const Vector3& size, float width) {
    // The posts are moved in by half their width, so their outer faces are flush with the size.
    for (const float x : {-1.0f, 1.0f}) {
        for (const float z : {-1.0f, 1.0f}) {
            it.AddBox({x * (size.x() - width) / 2, size.y() / 2, z * (size.z() - width) / 2}, {width, size.y(), width});
        }
    }
}

/// The four level edges at this height.
void AddFrame(MeshBuilder& it, const Vector3& size, float height, float width) {
    // `height` is the middle of the bars, so a frame flush with the ground needs half its width.
    // The bars along z are two widths shorter, as they fit between those along x instead of
    // overlapping them at the corners.
    for (const float side : {-1.0f, 1.0f}) {
        it.AddBox({0, height, side * (size.z() - width) / 2}, {size.x(), width, width});
        it.AddBox({side * (size.x() - width) / 2, height, 0}, {width, width, size.z() - 2 * width});
    }
}

/// Stands on both long sides, as large as fits.
void AddLongSideStencils(MeshBuilder& it, const KitOrder& order, float share) {
    if (order.text.empty()) {
        return;
    }
    const btTransform frame = it.Frame();
    // When x is the longer axis, the long faces lie at half of z on either side. Otherwise
    // everything is turned by a quarter. On a square footprint x wins.
    const bool isAlongX = order.size.x() >= order.size.z();
    const float out = (isAlongX ? order.size.z() : order.size.x()) / 2;
    for (const float turn : {0.0f, SIMD_PI}) {
        const btQuaternion yaw(btVector3(0, 1, 0), turn + (isAlongX ? 0 : SIMD_HALF_PI));
        it.SetFrame(frame * btTransform(yaw));
        // `share` is the stencil's part of the height: 0.4 of a 2.6 m container is 1.04 m. The
        // 0.012 keeps the paint in front of the face, as two surfaces in one plane would flicker.
        AddStencil(it, order.text, {0, order.size.y() / 2, out + 0.012f}, order.size.y() * share);
    }
    it.SetFrame(frame);
}

// What stands about and fills its size

void Container(MeshBuilder& it, const KitOrder& order) {
    constexpr float Post = 0.12f;
    const Vector3& size = order.size;
    it.Paint(order.paint, Pattern::Sheets);
    // The sheets stay 0.04 m inside the size on each side and 0.03 m at top and bottom, so the
    // posts and frames, which are flush with it, stand out.
    it.AddBox({0, size.y() / 2, 0}, size - Vector3(0.08f, 0.06f, 0.08f));
    it.Paint(Shaded(order.paint, 0.78f));
    AddPosts(it, size, Post);
    AddFrame(it, size, Post / 2, Post);
    AddFrame(it, size, size.y() - Post / 2, Post);
    it.Paint(order.accent);
    AddLongSideStencils(it, order, 0.4f);
}

void Crates(MeshBuilder& it, const KitOrder& order) {
    constexpr float Slat = 0.09f;
    const btTransform frame = it.Frame();
    // Each crate gets a frame of its own, because AddPosts and AddFrame build around the origin
    // and take no offset.
    Fill(order.size, {1.2f, 1.2f, 1.2f}, [&](const Vector3& foot, const Vector3& cell, int number) {
        it.SetFrame(frame * btTransform(btQuaternion::getIdentity(), foot));
        const Color paint = Shaded(order.paint, 0.92f + 0.16f * Chance(number));
        it.Paint(paint, Pattern::Boards);
        it.AddBox({0, cell.y() / 2, 0}, cell - Vector3(0.06f, 0.06f, 0.06f));
        it.Paint(Shaded(paint, 1.22f));
        AddPosts(it, cell, Slat);
        AddFrame(it, cell, Slat / 2, Slat);
        AddFrame(it, cell, cell.y() - Slat / 2, Slat);
    });
    // Back to the whole stack before the stencil, which spans all crates instead of one.
    it.SetFrame(frame);
    it.Paint(order.accent);
    AddLongSideStencils(it, order, 0.45f);
}

void Boxes(MeshBuilder& it, const KitOrder& order) {
    Fill(order.size, {0.8f, 0.6f, 0.6f}, [&](const Vector3& foot, const Vector3& cell, int number) {
        it.Paint(Shaded(order.paint, 0.88f + 0.24f * Chance(number)));
        it.AddBlock(foot + Vector3(0, cell.y() / 2, 0), cell - Vector3(0.02f, 0.01f, 0.02f), 0.03f);
        it.Paint(order.accent);
        // A strip slightly higher and deeper than the box, so it shows on the top and on both
        // faces along z.
        it.AddBox(foot + Vector3(0, cell.y() / 2, 0), {0.09f, cell.y(), cell.z() + 0.005f});
    });
}

void Sacks(MeshBuilder& it, const KitOrder& order) {
    it.Paint(Wood);
    it.AddBox({0, 0.06f, 0}, {order.size.x(), 0.12f, order.size.z()});
    const btTransform frame = it.Frame();
    // Lifts the sacks onto the pallet, whose 0.12 m are taken off the height below. At 1.9 by 1.2
    // by 1.3 m that leaves 1.08 m: three layers of four sacks.
    it.SetFrame(frame * btTransform(btQuaternion::getIdentity(), {0, 0.12f, 0}));
    Fill(order.size - Vector3(0, 0.12f, 0), {0.95f, 0.36f, 0.65f},
         [&](const Vector3& foot, const Vector3& cell, int number) {
             it.Paint(Shaded(order.paint, 0.85f + 0.25f * Chance(number)));
             // A sack is 0.02 m higher than its cell, so the layers sink into each other and leave
             // no gap.
             it.AddBlock(foot + Vector3(0, cell.y() / 2, 0), cell + Vector3(-0.01f, 0.02f, -0.01f), 0.12f);
         });
    it.SetFrame(frame);
}

void Barrels(MeshBuilder& it, const KitOrder& order) {
    // Passing the whole height as the cell's height gives a single layer of barrels, however high
    // they are.
    Fill(order.size, {0.75f, order.size.y(), 0.75f}, [&](const Vector3& foot, const Vector3& cell, int number) {
        const float radius = std::min(cell.x(), cell.z()) / 2;
        const float height = cell.y();
        it.Paint(number % 3 == 1 ? order.accent : order.paint);
        // The outline runs up from the ground as pairs of height and radius. The two bulges to the
        // full radius are hoops, and the last ring drops back to radius 0, which closes the barrel
        // with a slightly sunken lid.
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
        it.AddTurned(foot, rings, 12);
    });
    it.Paint(Shaded(order.paint, 0.45f)); // no gap that bullets would not go through
    it.AddBox({0, order.size.y() * 0.46f, 0}, {order.size.x() * 0.8f, order.size.y() * 0.92f, order.size.z() * 0.8f});
}

void Trays(MeshBuilder& it, const KitOrder& order) {
    Fill(order.size, {0.9f, 0.24f, 0.65f}, [&](const Vector3& foot, const Vector3& cell, int number) {
        it.Paint(Chance(number) < 0.5f ? order.paint : order.accent);
        it.AddBox(foot + Vector3(0, cell.y() * 0.46f, 0), cell - Vector3(0.04f, 0.03f, 0.04f));
        it.Paint(Shaded(order.paint, 0.7f));
        // The rim takes the full cell while the body is 0.04 m narrower, so stacked trays stay
        // apart to the eye.
        it.AddBox(foot + Vector3(0, cell.y() - 0.02f, 0), {cell.x(), 0.035f, cell.z()});
    });
}

void Shelf(MeshBuilder& it, const KitOrder& order) {
    const Vector3& size = order.size;
    it.Paint(order.accent);
    AddPosts(it, size, 0.08f);
    it.Paint(Shaded(order.accent, 0.5f)); // a back between the goods of both sides
    const bool isAlongX = size.x() >= size.z();
    it.AddBox({0, size.y() / 2, 0}, isAlongX ? Vector3(size.x() - 0.1f, size.y() - 0.06f, size.z() * 0.5f)
                                             : Vector3(size.x() * 0.5f, size.y() - 0.06f, size.z() - 0.1f));
    const int levels = CountIn(size.y(), 0.7f);
    const float rise = size.y() / levels;
    // One board more than there are levels, for the bottom and the top. The clamp keeps these two
    // inside the size: at 2.2 m the top board lies at 2.17.
    for (int i = 0; i <= levels; ++i) {
        it.Paint(Shaded(order.accent, 0.9f));
        it.AddBox({0, std::clamp(i * rise, 0.05f, size.y() - 0.03f), 0}, {size.x(), 0.05f, size.z()});
    }
    const Color colors[] = {order.paint, Shaded(order.paint, 0.75f), White, Shaded(order.paint, 1.25f)};
    const float length = isAlongX ? size.x() : size.z();
    const int goods = CountIn(length, 0.5f);
    // One loop over all goods: i / goods is the level and i % goods the place along it. With 3
    // levels of 6 on a 3 m shelf, i = 8 is the third thing on the second level, at 2.5 * 3 / 6 -
    // 1.5 = -0.25 m.
    for (int i = 0; i < levels * goods; ++i) {
        // Takes at most 0.9 of its place, and the height at most 0.85 of the level, so goods don't
        // touch their neighbours or the board above.
        const float width = length / goods * (0.6f + 0.3f * Chance(i));
        const float height = rise * (0.45f + 0.4f * Chance(i + 50));
        const float along = (i % goods + 0.5f) * length / goods - length / 2;
        const float deep = (isAlongX ? size.z() : size.x()) - 0.08f;
        // The remainder guards the index: rounding can bring Chance up to 1, and 4 would be past
        // the end.
        it.Paint(colors[static_cast<int>(Chance(i + 90) * 4) % 4]);
        const float middle = i / goods * rise + 0.03f + height / 2;
        it.AddBox(isAlongX ? Vector3(along, middle, 0) : Vector3(0, middle, along),
                  isAlongX ? Vector3(width, height, deep) : Vector3(deep, height, width));
    }
}

void Locker(MeshBuilder& it, const KitOrder& order) {
    const Vector3& size = order.size;
    it.Paint(order.paint);
    it.AddBlock({0, size.y() / 2, 0}, size, 0.04f);
    // Both z faces get the same front. The panels are centred on the face and stand out by half
    // their 0.03 m, and the accent is moved out by another 0.01 to lie on top of them.
    for (const float side : {-1.0f, 1.0f}) {
        it.Paint(Shaded(order.paint, 1.25f));
        it.AddBox({0, size.y() * 0.55f, side * size.z() / 2}, {size.x() * 0.8f, size.y() * 0.72f, 0.03f});
        it.Paint(order.accent, 0.5f);
        it.AddBox({size.x() * 0.1f, size.y() * 0.62f, side * (size.z() / 2 + 0.01f)},
                  {size.x() * 0.44f, size.y() * 0.46f, 0.03f});
        it.Paint(Dark);
        it.AddBox({0, size.y() * 0.1f, side * size.z() / 2}, {size.x() * 0.8f, size.y() * 0.09f, 0.03f});
    }
}

void Bench(MeshBuilder& it, const KitOrder& order) {
    const Vector3& size = order.size;
    it.Paint(order.paint);
    it.AddBlock({0, size.y() / 2 - 0.04f, 0}, size - Vector3(0.16f, 0.08f, 0.16f), 0.02f);
    it.Paint(Wood);
    it.AddBlock({0, size.y() - 0.05f, 0}, {size.x(), 0.1f, size.z()}, 0.02f);
    const int drawers = CountIn(size.x(), 0.6f);
    // i % 2 picks the side and i / 2 the column, so both z faces get the same drawers. At 1.8 m
    // there are 3 columns of 0.53 m.
    for (int i = 0; i < drawers * 2; ++i) {
        const float side = i % 2 ? 1.0f : -1.0f;
        const float width = (size.x() - 0.2f) / drawers;
        const float x = (i / 2 + 0.5f) * width - (size.x() - 0.2f) / 2;
        it.Paint(Shaded(order.paint, 1.2f));
        for (const float height : {0.25f, 0.5f, 0.75f}) {
            it.AddBox({x, size.y() * height, side * (size.z() / 2 - 0.075f)}, {width - 0.06f, size.y() * 0.2f, 0.03f});
        }
    }
    it.Paint(order.accent);
    it.AddBlock({size.x() * 0.3f, size.y() + 0.06f, 0}, {0.25f, 0.12f, 0.18f}, 0.02f);
}

void Planter(MeshBuilder& it, const KitOrder& order) {
    const Vector3& size = order.size;
    it.Paint(order.paint);
    it.AddBlock({0, size.y() / 2, 0}, size, 0.05f);
    it.Paint(Shaded(order.paint, 1.2f));
    AddFrame(it, size + Vector3(0.03f, 0, 0.03f), size.y() - 0.05f, 0.1f);
    // A low hedge: single bushes would look like heads behind cover.
    Fill({size.x() - 0.1f, 0.3f, size.z() - 0.1f}, {0.45f, 1, 0.4f},
         [&](const Vector3& foot, const Vector3& cell, int number) {
             it.Paint(Shaded(Leaf, 0.8f + 0.45f * Chance(number)));
             const float height = 0.16f + 0.08f * Chance(number + 7);
             // Starts 0.04 m below the planter's rim and ends 0.12 to 0.2 m above it. Each piece
             // is 0.06 m wider than its cell, so it runs into the next and the hedge has no gaps.
             it.AddBlock(foot + Vector3(0, size.y() + height / 2 - 0.04f, 0),
                         {cell.x() + 0.06f, height, cell.z() + 0.06f}, 0.06f);
         });
}

/// What one shoots over: a sheet of steel between posts, under a bright rail.
void Parapet(MeshBuilder& it, const KitOrder& order) {
    const Vector3& size = order.size;
    const bool isAlongX = size.x() >= size.z();
    const float length = isAlongX ? size.x() : size.z();
    const float thickness = isAlongX ? size.z() : size.x();
    // Lets the rest be written once for a parapet along x or z: parts are given relative to the
    // longer axis, and the axes are swapped only here.
    const auto along = [&](float place, float height, const Vector3& part) { // part: along, up, across
        it.AddBox(isAlongX ? Vector3(place, height, 0) : Vector3(0, height, place),
                  isAlongX ? part : Vector3(part.z(), part.y(), part.x()));
    };
    it.Paint(order.paint, Pattern::Boards);
    along(0, size.y() / 2, {length - 0.04f, size.y() - 0.08f, thickness * 0.8f});
    it.Paint(Shaded(order.paint, 0.7f));
    const int fields = CountIn(length, 1.4f);
    // One post more than there are fields, for both ends. Leaving 0.1 off the length keeps the
    // outer posts inside it: at 3 m with 2 fields they stand at -1.45, 0 and 1.45.
    for (int i = 0; i <= fields; ++i) {
        along((length - 0.1f) * (static_cast<float>(i) / fields - 0.5f), size.y() / 2, {0.1f, size.y(), thickness});
    }
    along(0, 0.06f, {length, 0.12f, thickness});
    it.Paint(order.accent);
    along(0, size.y() - 0.04f, {length + 0.02f, 0.09f, thickness + 0.04f});
}

void Pillar(MeshBuilder& it, const KitOrder& order) {
    const Vector3& size = order.size;
    it.Paint(order.paint);
    it.AddBlock({0, size.y() / 2, 0}, size, 0.07f);
    it.Paint(order.accent);
    // These heights are in metres and not shares of the size, so the painted foot looks the same
    // on pillars of different heights. The paint is 0.02 m wider than the pillar and the dark
    // stripes 0.03 m, so each layer covers the one before.
    it.AddBox({0, 0.55f, 0}, {size.x() + 0.02f, 0.9f, size.z() + 0.02f});
    it.Paint(Dark);
    for (const float height : {0.1f, 0.55f, 1.0f}) {
        it.AddBox({0, height, 0}, {size.x() + 0.03f, 0.12f, size.z() + 0.03f});
    }
    it.Paint(Steel);
    it.AddBox({0, size.y() - 0.12f, 0}, {size.x() + 0.16f, 0.24f, size.z() + 0.16f});
}

void Forklift(MeshBuilder& it, const KitOrder& order) {
    const Vector3& size = order.size;
    const float w = size.x(), h = size.y(), l = size.z();
    it.Paint(order.paint);
    it.AddBlock({0, h * 0.3f, -l * 0.12f}, {w * 0.94f, h * 0.4f, l * 0.72f}, 0.08f);
    it.Paint(Dark);
    for (const float x : {-1.0f, 1.0f}) {
        for (const float z : {-0.32f, 0.14f}) {
            // A wheel is a short bar along x. Its radius equals the height of its axle, so it just
            // touches the ground.
            it.AddBar({x * w * 0.34f, 0.26f, z * l}, {x * w * 0.5f, 0.26f, z * l}, 0.26f, 10);
        }
        it.AddBox({x * w * 0.42f, h * 0.74f, -l * 0.42f}, {0.07f, h * 0.52f, 0.07f});
        it.AddBox({x * w * 0.42f, h * 0.74f, l * 0.2f}, {0.07f, h * 0.52f, 0.07f});
        it.AddBox({x * w * 0.25f, h / 2, l * 0.28f}, {0.1f, h, 0.12f}); // the mast
        it.AddBox({x * w * 0.25f, 0.12f, l * 0.4f}, {0.1f, 0.05f, l * 0.2f});
    }
    it.AddBox({0, h - 0.05f, -l * 0.1f}, {w * 0.92f, 0.08f, l * 0.7f});
    it.Paint(Pane);
    it.AddBox({0, h * 0.72f, -l * 0.1f}, {w * 0.74f, h * 0.44f, l * 0.56f});
    it.Paint(order.accent);
    // The load lies ahead of the mast, above the forks: the front of the forklift is towards z.
    it.AddBlock({0, h * 0.38f, l * 0.41f}, {w * 0.95f, h * 0.62f, l * 0.17f}, 0.04f);
}

void Van(MeshBuilder& it, const KitOrder& order) {
    const Vector3& size = order.size;
    const float l = size.x(), h = size.y(), w = size.z();
    // The cab keeps its length and the cargo body takes the rest. At 5 m the body is 3.65 m long
    // around x = -0.675 and meets the cab at 1.15, with the front towards x. An order has to be
    // longer than the cab.
    constexpr float Cab = 1.35f;
    it.Paint(order.paint);
    it.AddBlock({-Cab / 2, h / 2 + 0.17f, 0}, {l - Cab, h - 0.35f, w}, 0.06f);
    it.Paint(order.accent);
    it.AddBlock({l / 2 - Cab / 2, h * 0.42f, 0}, {Cab, h * 0.56f, w * 0.98f}, 0.12f);
    it.AddBox({-Cab / 2, h * 0.3f, 0}, {l - Cab - 0.1f, 0.22f, w + 0.015f});
    it.Paint(Pane);
    it.AddBlock({l / 2 - Cab * 0.56f, h * 0.76f, 0}, {Cab * 0.86f, h * 0.4f, w * 0.92f}, 0.12f);
    it.Paint(Dark);
    it.AddBox({0, 0.26f, 0}, {l - 0.1f, 0.25f, w * 0.86f});
    for (const float x : {-0.32f, 0.33f}) {
        // One bar through the whole width makes a pair of wheels; the van hides its middle.
        it.AddBar({x * l, 0.34f, -w / 2 - 0.01f}, {x * l, 0.34f, w / 2 + 0.01f}, 0.34f, 12);
    }
    for (const float side : {-1.0f, 1.0f}) { // doors at the back
        it.Paint(Shaded(order.paint, 0.86f));
        it.AddBox({-l / 2, h * 0.56f, side * w * 0.23f}, {0.03f, h * 0.72f, w * 0.42f});
        it.Paint(Pane);
        it.AddBox({-l / 2, h * 0.74f, side * w * 0.23f}, {0.05f, h * 0.2f, w * 0.28f});
        it.Paint(Dark);
        it.AddBox({-l / 2, h * 0.5f, side * w * 0.06f}, {0.06f, 0.2f, 0.05f});
        it.Paint({0.75f, 0.30f, 0.22f}, 0.4f);
        it.AddBox({-l / 2, h * 0.26f, side * w * 0.4f}, {0.06f, 0.12f, 0.2f});
        it.Paint(Glow, 0.6f);
        it.AddBox({l / 2, h * 0.3f, side * w * 0.36f}, {0.03f, 0.14f, 0.24f});
    }
    it.Paint(order.accent);
    // Passes on a changed order, as the stencil belongs higher up than the middle. 1.25 of the
    // height moves its middle from 0.5 to 0.625 of the height and makes it 0.34 * 1.25 = 0.425 of
    // the height tall.
    AddLongSideStencils(it, {{l, h * 1.25f, w}, {}, {}, order.text}, 0.34f);
}

void Machine(MeshBuilder& it, const KitOrder& order) {
    const Vector3& size = order.size;
    it.Paint(order.paint);
    it.AddBlock({0, size.y() * 0.48f, 0}, {size.x(), size.y() * 0.92f, size.z()}, 0.07f);
    it.Paint(Dark);
    it.AddBox({0, 0.06f, 0}, {size.x() + 0.02f, 0.12f, size.z() + 0.02f});
    for (const float side : {-1.0f, 1.0f}) {
        for (int i = 0; i < 5; ++i) {
            it.AddBox({-size.x() * 0.2f, size.y() * (0.3f + 0.09f * i), side * size.z() / 2},
                      {size.x() * 0.42f, 0.05f, 0.02f});
        }
        it.Paint(order.accent);
        it.AddBox({size.x() * 0.27f, size.y() * 0.6f, side * size.z() / 2}, {size.x() * 0.26f, size.y() * 0.3f, 0.03f});
        // Back to dark for the slots of the second side, which the next round draws before it sets
        // a paint.
        it.Paint(Dark);
    }
    it.Paint(Steel);
    it.AddBar({-size.x() * 0.25f, size.y() * 0.9f, 0}, {-size.x() * 0.25f, size.y(), 0}, 0.12f);
    it.AddBar({size.x() * 0.2f, size.y() * 0.9f, 0}, {size.x() * 0.2f, size.y(), 0}, 0.18f);
}

/// With a fire behind its windows and pipes that go up.
void Boiler(MeshBuilder& it, const KitOrder& order) {
    const Vector3& size = order.size;
    it.Paint(order.paint);
    it.AddBlock({0, size.y() / 2, 0}, size, 0.14f);
    it.Paint(order.accent);
    for (const float height : {0.2f, 0.8f}) {
        AddFrame(it, size + Vector3(0.03f, 0, 0.03f), size.y() * height, 0.08f);
    }
    const bool isAlongX = size.x() >= size.z();
    const float length = isAlongX ? size.x() : size.z();
    const int fires = CountIn(length, 1.2f);
    for (int i = 0; i < fires; ++i) {
        const float along = (i + 0.5f) * length / fires - length / 2;
        // A window goes through the whole boiler and sticks out 0.01 m on either side, so one box
        // lights both faces.
        const Vector3 window = isAlongX ? Vector3(0.5f, 0.4f, size.z() + 0.02f) : Vector3(size.x() + 0.02f, 0.4f, 0.5f);
        it.Paint({1, 0.72f, 0.35f}, 0.9f);
        it.AddBox(isAlongX ? Vector3(along, size.y() * 0.45f, 0) : Vector3(0, size.y() * 0.45f, along), window);
        it.Paint(order.accent);
        // The pipes start 0.1 m inside the top and end 0.5 m above it, so a boiler is higher than
        // its order says.
        const Vector3 foot = isAlongX ? Vector3(along, size.y() - 0.1f, 0) : Vector3(0, size.y() - 0.1f, along);
        it.AddBar(foot, foot + Vector3(0, 0.6f, 0), 0.16f, 10);
    }
}

void Tanks(MeshBuilder& it, const KitOrder& order) {
    const Vector3& size = order.size;
    // The shorter side sets the diameter, so the tanks stand in one row: 1.4 by 3.6 m gives 3
    // cells of 1.2 m, and the radius is half the cell's smaller side, 0.6.
    const float width = std::min(size.x(), size.z());
    Fill(size, {width, size.y(), width}, [&](const Vector3& foot, const Vector3& cell, int) {
        const float radius = std::min(cell.x(), cell.z()) / 2, height = cell.y();
        it.Paint(order.paint);
        const Ring rings[] = {{0, radius}, {height * 0.86f, radius}, {height, radius * 0.45f}, {height, 0}};
        it.AddTurned(foot, rings, 14);
        it.Paint(order.accent);
        const Ring band[] = {{height * 0.4f, radius * 1.01f}, {height * 0.55f, radius * 1.01f}};
        it.AddTurned(foot, band, 14);
        it.AddBar(foot + Vector3(0, height - 0.05f, 0), foot + Vector3(0, height + 0.5f, 0), 0.1f);
    });
    it.Paint(Shaded(order.accent, 0.8f));
    // A core that closes the gaps between the round tanks. Along the row it is shorter by a
    // diameter, so it ends inside the outer tanks. Across the row that difference is 0, and the
    // lower bound gives it 0.7 of the diameter instead.
    const Vector3 between(std::max(size.x() - width, width * 0.7f), size.y() * 0.84f,
                          std::max(size.z() - width, width * 0.7f));
    it.AddBox({0, between.y() / 2, 0}, between);
}

// What hangs on walls and under ceilings

void Sign(MeshBuilder& it, const KitOrder& order) {
    const Vector3& size = order.size;
    it.Paint(Shaded(order.paint, 0.6f));
    it.AddBlock({0, size.y() / 2, size.z() / 2}, size, 0.03f);
    it.Paint(order.paint);
    // Moved out by 0.01 m and 0.05 m smaller at each edge, so the darker block behind it shows as
    // a border.
    it.AddBox({0, size.y() / 2, size.z() / 2 + 0.01f}, size - Vector3(0.1f, 0.1f, 0));
    it.Paint(order.accent, 0.25f);
    AddStencil(it, order.text, {0, size.y() / 2, size.z() + 0.025f}, size.y() * 0.68f);
}

/// A picture on the wall itself.
void Mural(MeshBuilder& it, const KitOrder& order) {
    it.Paint(order.paint);
    // The height is the only size that counts here, because the width follows from the stencil's
    // squares.
    AddStencil(it, order.text, {0, order.size.y() / 2, 0.012f}, order.size.y());
}

void FloorMark(MeshBuilder& it, const KitOrder& order) {
    const btTransform frame = it.Frame();
    // Lays the stencil down: its height then runs along z, which is why size z is passed as the
    // height, and 0.014 in front becomes 0.014 above the floor. That is just over the stripes and
    // rings at 0.012, so a mark stays visible on them.
    it.SetFrame(frame * Lying());
    it.Paint(order.paint);
    AddStencil(it, order.text, {0, 0, 0.014f}, order.size.z());
    it.SetFrame(frame);
}

void FloorStripe(MeshBuilder& it, const KitOrder& order) {
    it.Paint(order.paint);
    const float x = order.size.x() / 2, z = order.size.z() / 2;
    const Vector3 corners[] = {{-x, 0.012f, -z}, {x, 0.012f, -z}, {x, 0.012f, z}, {-x, 0.012f, z}};
    it.AddSide(corners, {0, 1, 0});
}

void FloorRing(MeshBuilder& it, const KitOrder& order) {
    constexpr int Sides = 32;
    it.Paint(order.paint);
    // Size x is the outer diameter and size z the width of the line: 6 and 0.25 give radii of 3
    // and 2.75.
    const float outer = order.size.x() / 2, inner = outer - order.size.z();
    const auto at = [](float radius, int i) {
        const float turn = SIMD_2_PI * i / Sides;
        return Vector3(radius * std::sin(turn), 0.012f, radius * std::cos(turn));
    };
    for (int i = 0; i < Sides; ++i) {
        // The last side ends at i + 1 = 32, a full turn, and so closes the ring.
        const Vector3 corners[] = {at(inner, i), at(outer, i), at(outer, i + 1), at(inner, i + 1)};
        it.AddSide(corners, {0, 1, 0});
    }
}

void Awning(MeshBuilder& it, const KitOrder& order) {
    const Vector3& size = order.size;
    const int stripes = CountIn(size.x(), 0.55f);
    const float width = size.x() / stripes;
    const btTransform frame = it.Frame();
    // The outline lies on z and y: it is drawn out along x.
    it.SetFrame(frame * btTransform(btQuaternion(btVector3(0, 1, 0), -SIMD_HALF_PI)));
    for (int i = 0; i < stripes; ++i) {
        it.Paint(i % 2 ? White : order.paint);
        const float from = i * width - size.x() / 2;
        // The cloth falls from the full height at the wall to 0.22 at its front. The second
        // outline hangs from there down to 0, which makes the origin the awning's lowest edge.
        const Vector2 cloth[] = {{0, size.y()}, {size.z(), 0.22f}, {size.z(), 0.16f}, {0, size.y() - 0.06f}};
        // After the quarter turn, drawing out goes against x. Both ends are negated, so that
        // `from` and `width` can count along x as usual.
        it.AddDrawn(cloth, -from, -from - width);
        const Vector2 edge[] = {{size.z(), 0.22f}, {size.z() + 0.03f, 0.2f}, {size.z() + 0.03f, 0}, {size.z(), 0}};
        it.AddDrawn(edge, -from, -from - width);
    }
    it.SetFrame(frame);
}

void Window(MeshBuilder& it, const KitOrder& order) {
    const Vector3& size = order.size;
    it.Paint(order.paint);
    it.AddBox({0, size.y() / 2, 0.03f}, {size.x(), size.y(), 0.06f});
    it.Paint(Pane, 0.15f);
    const int panes = CountIn(size.x(), 0.8f);
    // Two rows of panes: i / 2 is the column and i % 2 the row. The 0.1 taken off both sizes
    // leaves a border of 0.05 all round.
    for (int i = 0; i < panes * 2; ++i) {
        const float width = (size.x() - 0.1f) / panes, height = (size.y() - 0.1f) / 2;
        it.Paint(Shaded(Pane, 0.9f + 0.6f * Chance(i + panes)), 0.15f);
        it.AddBox({(i / 2 + 0.5f) * width - size.x() / 2 + 0.05f, 0.05f + (i % 2 + 0.5f) * height, 0.06f},
                  {width - 0.08f, height - 0.08f, 0.02f});
    }
    it.Paint(Shaded(order.paint, 1.15f));
    // The sill hangs below the origin, from 0 to -0.08, so the window's foot is the lower edge of
    // the glass and its frame.
    it.AddBox({0, -0.04f, 0.09f}, {size.x() + 0.16f, 0.08f, 0.18f});
}

void DoorLeaf(MeshBuilder& it, const KitOrder& order) {
    const Vector3& size = order.size;
    it.Paint(Shaded(order.accent, 0.8f));
    // From back to front the layers end at 0.08, 0.1, 0.11 and 0.16 m from the wall, so none of
    // them hides the next.
    it.AddBox({0, size.y() / 2, 0.04f}, {size.x(), size.y(), 0.08f});
    it.Paint(order.paint);
    it.AddBox({0, size.y() / 2 - 0.04f, 0.06f}, {size.x() - 0.2f, size.y() - 0.12f, 0.08f});
    it.Paint(Shaded(order.paint, 0.75f));
    for (const float height : {0.27f, 0.7f}) {
        it.AddBox({0, size.y() * height, 0.1f}, {size.x() - 0.5f, size.y() * 0.3f, 0.02f});
    }
    it.Paint(Glow);
    it.AddBox({size.x() / 2 - 0.2f, size.y() * 0.47f, 0.13f}, {0.05f, 0.16f, 0.06f});
}

void RollerDoor(MeshBuilder& it, const KitOrder& order) {
    const Vector3& size = order.size;
    const btTransform frame = it.Frame();
    it.Paint(order.accent);
    for (const float side : {-1.0f, 1.0f}) {
        it.AddBox({side * size.x() / 2, size.y() / 2, 0.07f}, {0.22f, size.y(), 0.14f});
    }
    it.AddBlock({0, size.y() + 0.14f, 0.12f}, {size.x() + 0.24f, 0.42f, 0.26f}, 0.05f);
    const int slats = CountIn(size.y(), 0.3f);
    const float height = size.y() / slats;
    for (int i = 0; i < slats; ++i) {
        // Two shades in turn and a gap of 0.03 m between the slats keep the door from looking like
        // one flat sheet.
        it.Paint(Shaded(order.paint, i % 2 ? 0.94f : 1.04f));
        it.AddBox({0, (i + 0.5f) * height, 0.03f}, {size.x() - 0.2f, height - 0.03f, 0.06f});
    }
    it.Paint(Dark);
    it.AddBox({0, 0.05f, 0.05f}, {size.x() - 0.2f, 0.1f, 0.07f});
    it.Paint(order.accent);
    AddStencil(it, order.text, {0, size.y() * 0.55f, 0.075f}, size.y() * 0.45f);
    it.SetFrame(frame);
}

/// Under a ceiling: its foot is where it hangs from.
void StripLamp(MeshBuilder& it, const KitOrder& order) {
    it.Paint(Steel);
    // Goes from the ceiling at 0 down to -0.04. The light begins at -0.035, inside this plate, so
    // no gap shows.
    it.AddBox({0, -0.02f, 0}, {order.size.x() + 0.1f, 0.04f, order.size.z() + 0.1f});
    it.Paint(order.paint, 1);
    it.AddBox({0, -0.06f, 0}, {order.size.x(), 0.05f, order.size.z()});
}

void HangingLamp(MeshBuilder& it, const KitOrder& order) {
    // The height of the order is the length of the cord. The origin is its upper end, so the shade
    // and the light lie at negative heights.
    const float drop = order.size.y();
    it.Paint(Dark);
    it.AddBox({0, -drop / 2, 0}, {0.03f, drop, 0.03f});
    it.Paint(order.accent);
    const float radius = order.size.x() / 2;
    const Ring shade[] = {{-drop, radius}, {-drop + radius * 0.45f, radius * 0.35f}, {-drop + radius * 0.7f, 0}};
    it.AddTurned({}, shade, 12);
    it.Paint(order.paint, 1);
    const Ring light[] = {{-drop - 0.03f, 0}, {-drop, radius * 0.92f}};
    it.AddTurned({}, light, 12);
}

void WallLamp(MeshBuilder& it, const KitOrder& order) {
    it.Paint(Dark);
    // This lamp has one fixed size, and the order gives only the colour of its light. The origin
    // is the lamp's middle, not its foot.
    it.AddBox({0, 0, 0.06f}, {0.24f, 0.3f, 0.12f});
    it.Paint(order.paint, 1);
    it.AddBlock({0, 0, 0.16f}, {0.18f, 0.24f, 0.1f}, 0.03f);
}

/// On the ground or a wall's top, with its lamp high over the way: z points there.
void LampPost(MeshBuilder& it, const KitOrder& order) {
    const float h = order.size.y(), reach = order.size.z();
    it.Paint(order.accent);
    // The thick base has fixed heights up to 0.55 m, so a post has to be higher than that for the
    // outline to keep rising.
    const Ring post[] = {{0, 0.14f}, {0.5f, 0.14f}, {0.55f, 0.07f}, {h, 0.05f}};
    it.AddTurned({}, post, 8);
    it.AddBar({0, h - 0.05f, 0}, {0, h + 0.1f, reach}, 0.04f, 6);
    const Ring shade[] = {{h - 0.12f, 0.32f}, {h + 0.06f, 0.1f}, {h + 0.14f, 0}};
    it.AddTurned({0, 0, reach}, shade, 10);
    it.Paint(order.paint, 1);
    const Ring light[] = {{h - 0.22f, 0}, {h - 0.12f, 0.28f}};
    it.AddTurned({0, 0, reach}, light, 10);
}

/// Swims in a harbour.
void Buoy(MeshBuilder& it, const KitOrder& order) {
    const float h = order.size.y(), r = order.size.x() / 2;
    it.Paint(order.paint);
    const Ring body[] = {{0, r * 0.7f}, {h * 0.15f, r}, {h * 0.3f, r}, {h * 0.8f, r * 0.25f}, {h * 0.86f, 0}};
    it.AddTurned({}, body, 10);
    it.Paint(order.accent, 0.9f);
    // Reaches from 0.82 to 0.98 of the height, and so covers the tip of the body, which ends at
    // 0.86.
    it.AddBlock({0, h * 0.9f, 0}, {r * 0.5f, h * 0.16f, r * 0.5f}, 0.06f);
}

/// A cable with bulbs between two high points.
void Festoon(MeshBuilder& it, const KitOrder& order) {
    const int parts = CountIn(order.size.x(), 1.2f);
    const auto at = [&](int i) {
        const float share = static_cast<float>(i) / parts;
        // A parabola: 4 * share * (1 - share) is 0 at both ends and 1 in the middle, so size y is
        // how far the cable sags. With 0.8 m it hangs 0.6 m down at a quarter of the way.
        return Vector3((share - 0.5f) * order.size.x(), -4 * order.size.y() * share * (1 - share), 0);
    };
    for (int i = 0; i < parts; ++i) {
        it.Paint(Dark);
        it.AddBar(at(i), at(i + 1), 0.018f, 4);
        // Bulbs hang at the joints between parts, so both ends of the cable stay free: 8 parts
        // have 7 bulbs.
        if (i > 0) {
            it.Paint(i % 2 ? order.paint : order.accent, 0.9f);
            const Ring bulb[] = {{-0.2f, 0}, {-0.1f, 0.06f}, {0, 0.02f}};
            it.AddTurned(at(i), bulb, 6);
        }
    }
}

/// Several side by side along x.
void Pipes(MeshBuilder& it, const KitOrder& order) {
    // Size x is the length, size y the height that the pipes share, and size z their diameter. At
    // 0.6 m there are 2 pipes, at heights of 0.15 and 0.45.
    const float length = order.size.x();
    const int count = CountIn(order.size.y(), 0.28f);
    const float radius = order.size.z() / 2;
    for (int i = 0; i < count; ++i) {
        const float height = (i + 0.5f) * order.size.y() / count;
        it.Paint(i % 2 ? order.accent : order.paint);
        it.AddBar({-length / 2, height, radius + 0.04f}, {length / 2, height, radius + 0.04f}, radius, 8);
        it.Paint(Shaded(i % 2 ? order.accent : order.paint, 0.7f));
        for (int joint = 0; joint <= CountIn(length, 3); ++joint) {
            // Spreads the joints from end to end, and 0.96 pulls the outer ones in: at 6 m they
            // lie at 2.88 instead of 3, so their rings don't stick out past the pipe.
            const float x = length * (static_cast<float>(joint) / CountIn(length, 3) - 0.5f) * 0.96f;
            it.AddBar({x - 0.05f, height, radius + 0.04f}, {x + 0.05f, height, radius + 0.04f}, radius * 1.35f, 8);
        }
    }
}

void Duct(MeshBuilder& it, const KitOrder& order) {
    const Vector3& size = order.size;
    it.Paint(order.paint);
    it.AddBlock({0, size.y() / 2, 0}, size, 0.04f);
    const int parts = CountIn(size.x(), 1.8f);
    for (int i = 0; i <= parts; ++i) {
        it.Paint(Shaded(order.paint, 0.75f));
        const float x = (size.x() - 0.06f) * (static_cast<float>(i) / parts - 0.5f);
        it.AddBox({x, size.y() / 2, 0}, {0.06f, size.y() + 0.07f, size.z() + 0.07f});
        // Every second field gets a vent underneath. The last round draws only a flange, because
        // no field follows it.
        if (i < parts && i % 2 == 0) {
            it.Paint(Dark);
            it.AddBox({x + size.x() / parts / 2, 0, 0}, {size.x() / parts * 0.5f, 0.03f, size.z() * 0.6f});
        }
    }
}

/// A round blower in a frame.
void Fan(MeshBuilder& it, const KitOrder& order) {
    const Vector3& size = order.size;
    it.Paint(order.paint);
    it.AddBlock({0, size.y() / 2, size.z() / 2}, size, 0.05f);
    const btTransform frame = it.Frame();
    // Turns the y axis to point out of the wall, because turned shapes go round y. From here on,
    // heights are distances from the front of the block.
    it.SetFrame(frame * btTransform(btQuaternion(btVector3(1, 0, 0), SIMD_HALF_PI), {0, size.y() / 2, size.z()}));
    const float radius = std::min(size.x(), size.y()) * 0.43f;
    it.Paint(Dark);
    const Ring disc[] = {{0.01f, radius}, {0.011f, 0}};
    it.AddTurned({}, disc, 16);
    it.Paint(order.accent);
    const Ring rim[] = {{0.0f, radius * 1.06f}, {0.05f, radius * 1.06f}, {0.05f, radius * 0.94f}, {0, radius * 0.94f}};
    it.AddTurned({}, rim, 16);
    for (int i = 0; i < 5; ++i) {
        const btQuaternion turn(btVector3(0, 1, 0), SIMD_2_PI * i / 5);
        // Starts from the caller's frame again for each blade, so that the turns, 72 degrees
        // apart, don't add up.
        it.SetFrame(frame * btTransform(btQuaternion(btVector3(1, 0, 0), SIMD_HALF_PI), {0, size.y() / 2, size.z()}) *
                    btTransform(turn));
        it.AddBox({radius * 0.48f, 0.02f, 0}, {radius * 0.8f, 0.02f, radius * 0.34f});
    }
    it.SetFrame(frame);
}

void Banner(MeshBuilder& it, const KitOrder& order) {
    const Vector3& size = order.size;
    it.Paint(Wood);
    it.AddBar({-size.x() / 2 - 0.1f, size.y(), 0.06f}, {size.x() / 2 + 0.1f, size.y(), 0.06f}, 0.03f, 6);
    it.Paint(order.paint);
    it.AddBox({0, size.y() / 2, 0.06f}, {size.x(), size.y(), 0.03f});
    it.Paint(order.accent);
    it.AddBox({0, 0.08f, 0.06f}, {size.x() + 0.005f, 0.12f, 0.036f});
    // The width sets the stencil's height here, because on a tall banner the width is what runs
    // out first.
    AddStencil(it, order.text, {0, size.y() * 0.55f, 0.08f}, size.x() * 0.7f);
}

void Ivy(MeshBuilder& it, const KitOrder& order) {
    const Vector3& size = order.size;
    const int leaves = CountIn(size.x() * size.y(), 0.14f);
    for (int i = 0; i < leaves; ++i) {
        const float across = Chance(i) - 0.5f;
        // The place across falls into one of seven strands, and the leaves of a strand share one
        // reach, from 0.45 to 1 of the height. So the lower edge is ragged instead of straight.
        const float reach = 0.45f + 0.55f * Chance(static_cast<int>((across + 0.5f) * 7) + 31); // hangs in strands
        const float height = size.y() * (1 - reach * Chance(i + 400));
        it.Paint(Shaded(order.paint, 0.75f + 0.55f * Chance(i + 800)));
        const float width = 0.18f + 0.2f * Chance(i + 1200);
        const Vector3 middle(across * size.x(), height, 0.04f + 0.1f * Chance(i + 1600));
        // A diamond whose top corner is nearer to the wall than its bottom corner, so the leaf
        // hangs at a slant.
        const Vector3 corners[] = {middle + Vector3(0, width / 2, -0.04f), middle + Vector3(width / 2, 0, 0),
                                   middle + Vector3(0, -width / 2, 0.05f), middle + Vector3(-width / 2, 0, 0)};
        it.AddSide(corners, {0, 0, 1});
    }
}

void Lifebuoy(MeshBuilder& it, const KitOrder& order) {
    const btTransform frame = it.Frame();
    it.SetFrame(frame * btTransform(btQuaternion(btVector3(1, 0, 0), SIMD_HALF_PI), {0, 0, 0.02f}));
    const float radius = order.size.x() / 2;
    it.Paint(order.paint);
    // With the axis out of the wall, the outline goes from the outer edge forward and back to the
    // inner one. It is open at the back, which faces the wall.
    const Ring ring[] = {{0, radius}, {0.1f, radius * 0.94f}, {0.1f, radius * 0.66f}, {0, radius * 0.6f}};
    it.AddTurned({}, ring, 16);
    it.SetFrame(frame);
}

void Clock(MeshBuilder& it, const KitOrder& order) {
    const btTransform frame = it.Frame();
    it.SetFrame(frame * btTransform(btQuaternion(btVector3(1, 0, 0), SIMD_HALF_PI)));
    const float radius = order.size.x() / 2;
    it.Paint(order.paint);
    const Ring rim[] = {{0, radius}, {0.14f, radius}, {0.14f, radius * 0.9f}, {0.1f, radius * 0.9f}};
    it.AddTurned({}, rim, 24);
    it.Paint(White, 0.35f);
    const Ring face[] = {{0.1f, radius * 0.9f}, {0.101f, 0}};
    it.AddTurned({}, face, 24);
    // The marks and hands are boxes in the wall's plane, so they need the caller's frame again,
    // with y up and z out of the wall.
    it.SetFrame(frame);
    it.Paint(Dark);
    for (int i = 0; i < 12; ++i) {
        const float turn = SIMD_2_PI * i / 12;
        it.AddBox({radius * 0.76f * std::sin(turn), radius * 0.76f * std::cos(turn), 0.11f},
                  {radius * 0.09f, radius * 0.09f, 0.02f});
    }
    it.AddBox({0, radius * 0.3f, 0.12f}, {radius * 0.07f, radius * 0.62f, 0.02f});
    // Lies on the negative x side, which is the reader's right, so together with the upright hand
    // the clock shows three.
    it.AddBox({-radius * 0.2f, 0, 0.12f}, {radius * 0.42f, radius * 0.09f, 0.02f});
}

/// A sail that gives shade, held at three corners.
void ShadeSail(MeshBuilder& it, const KitOrder& order) {
    const Vector3& size = order.size;
    const float x = size.x() / 2, z = size.z() / 2;
    // The corners lie at 1, 0, 0.7 and 0.2 of the height, so the sail is twisted. Four such points
    // share no plane, which is why it is made of two triangles that meet along the edge from a to
    // c.
    const Vector3 a(-x, size.y(), -z), b(x, 0, -z), c(x, size.y() * 0.7f, z), d(-x, size.y() * 0.2f, z);
    it.Paint(order.paint);
    for (const float side : {-1.0f, 1.0f}) {
        // The cloth has no thickness: one layer faces up and another, 0.02 m below it, faces down,
        // so it shows from both sides.
        const Vector3 lift(0, side * 0.01f, 0);
        const Vector3 first[] = {a + lift, b + lift, c + lift}, second[] = {a + lift, c + lift, d + lift};
        it.AddSide(first, {0, side, 0});
        it.AddSide(second, {0, side, 0});
    }
}

// What stands beyond the walls, or high above

struct Rib { // across a hull
    float x;
    float top; // half widths
    float bottom;
    float height;
    float keel;
};

void AddHull(MeshBuilder& it, std::span<const Rib> ribs, const Color& paint, const Color& deck, float depth) {
    // Spans one section between neighbouring ribs, so the ribs must be ordered by x, from the
    // stern to the bow. The deck lies `depth` below the rim: 0.3 leaves a bulwark around it, and
    // 0.02 makes it almost flush.
    for (size_t i = 0; i + 1 < ribs.size(); ++i) {
        const Rib& a = ribs[i];
        const Rib& b = ribs[i + 1];
        for (const float side : {-1.0f, 1.0f}) {
            it.Paint(paint);
            const Vector3 flank[] = {{a.x, a.keel, side * a.bottom},
                                     {a.x, a.height, side * a.top},
                                     {b.x, b.height, side * b.top},
                                     {b.x, b.keel, side * b.bottom}};
            it.AddSide(flank, {0, -0.2f, side});
        }
        it.Paint(Shaded(paint, 0.7f));
        const Vector3 keel[] = {
            {a.x, a.keel, -a.bottom}, {a.x, a.keel, a.bottom}, {b.x, b.keel, b.bottom}, {b.x, b.keel, -b.bottom}};
        it.AddSide(keel, {0, -1, 0});
        it.Paint(deck);
        const Vector3 floor[] = {{a.x, a.height - depth, -a.top},
                                 {a.x, a.height - depth, a.top},
                                 {b.x, b.height - depth, b.top},
                                 {b.x, b.height - depth, -b.top}};
        it.AddSide(floor, {0, 1, 0});
    }
    it.Paint(Shaded(paint, 0.85f));
    // Only the stern gets a closing wall. The bow has none, so its rib has to be almost a point,
    // as the callers make it. There must be at least one rib.
    const Rib& stern = ribs.front();
    const Vector3 end[] = {{stern.x, stern.keel, -stern.bottom},
                           {stern.x, stern.height, -stern.top},
                           {stern.x, stern.height, stern.top},
                           {stern.x, stern.keel, stern.bottom}};
    it.AddSide(end, {-1, 0, 0});
}

void Boat(MeshBuilder& it, const KitOrder& order) {
    // `w` is half the width, to match the ribs. `h` is the height of the hull and not of the whole
    // boat: at 1.3 m the mast ends at 3.9 m.
    const float l = order.size.x(), h = order.size.y(), w = order.size.z() / 2;
    const Rib ribs[] = {{-l / 2, w * 0.75f, w * 0.4f, h, h * 0.12f},
                        {-l * 0.2f, w, w * 0.6f, h * 0.9f, 0},
                        {l * 0.15f, w * 0.95f, w * 0.5f, h * 0.95f, 0},
                        {l * 0.36f, w * 0.6f, w * 0.2f, h * 1.1f, h * 0.08f},
                        {l / 2, 0.05f, 0.02f, h * 1.3f, h * 0.35f}};
    AddHull(it, ribs, order.paint, Wood, 0.02f);
    it.Paint(White);
    it.AddBlock({-l * 0.08f, h * 1.35f, 0}, {l * 0.3f, h * 0.9f, w * 1.2f}, 0.12f);
    it.Paint(Pane);
    it.AddBox({-l * 0.06f, h * 1.45f, 0}, {l * 0.31f, h * 0.35f, w * 1.22f});
    it.Paint(order.accent);
    it.AddBox({-l * 0.08f, h * 1.85f, 0}, {l * 0.34f, 0.1f, w * 1.35f});
    for (size_t i = 0; i + 1 < std::size(ribs); ++i) {
        for (const float side : {-1.0f, 1.0f}) {
            it.AddBar({ribs[i].x, ribs[i].height, side * ribs[i].top},
                      {ribs[i + 1].x, ribs[i + 1].height, side * ribs[i + 1].top}, 0.07f, 6);
        }
    }
    it.AddBar({-l * 0.2f, h * 1.8f, 0}, {-l * 0.2f, h * 3, 0}, 0.05f, 6);
}

void Ship(MeshBuilder& it, const KitOrder& order) {
    const float l = order.size.x(), h = order.size.y(), w = order.size.z() / 2;
    const Rib ribs[] = {{-l / 2, w * 0.8f, w * 0.7f, h * 0.5f, 0},
                        {-l * 0.35f, w, w * 0.9f, h * 0.46f, 0},
                        {l * 0.2f, w, w * 0.9f, h * 0.46f, 0},
                        {l * 0.38f, w * 0.75f, w * 0.4f, h * 0.54f, 0},
                        {l / 2, 0.1f, 0.1f, h * 0.66f, 0}};
    AddHull(it, ribs, order.paint, Shaded(Wood, 0.9f), 0.3f);
    const float deck = h * 0.44f;
    for (int storey = 0; storey < 3; ++storey) {
        // The storeys get shorter towards the top: 0.22, 0.185 and 0.15 of the ship's length.
        const float length = l * (0.22f - 0.035f * storey), rise = h * 0.1f;
        it.Paint(White);
        it.AddBox({-l * 0.3f, deck + rise * (storey + 0.5f), 0}, {length, rise, w * (1.7f - 0.2f * storey)});
        it.Paint(Pane);
        it.AddBox({-l * 0.3f, deck + rise * (storey + 0.58f), 0},
                  {length + 0.1f, rise * 0.32f, w * (1.72f - 0.2f * storey)});
    }
    it.Paint(order.accent);
    it.AddBar({-l * 0.35f, deck + h * 0.28f, 0}, {-l * 0.37f, h, 0}, w * 0.36f, 12);
    it.Paint(Dark);
    // The dark and the white ring follow the funnel's lean and are a little thicker than it, so
    // they show around it.
    it.AddBar({-l * 0.367f, h * 0.93f, 0}, {-l * 0.371f, h * 1.01f, 0}, w * 0.38f, 12);
    it.Paint(White);
    it.AddBar({-l * 0.357f, h * 0.82f, 0}, {-l * 0.361f, h * 0.87f, 0}, w * 0.38f, 12);
    const Color loads[] = {order.accent, Shaded(order.accent, 0.7f), White, Shaded(order.paint, 1.5f)};
    // Six stacks of three: i % 6 is the place along the ship and i / 6 the tier.
    for (int i = 0; i < 18; ++i) {
        it.Paint(loads[static_cast<int>(Chance(i) * 4) % 4]);
        const float place = -l * 0.14f + l * 0.088f * (i % 6);
        it.AddBox({place, deck + h * 0.075f * (i / 6 + 0.5f), 0},
                  {l * 0.082f, Chance(i + 40) < 0.25f && i / 6 == 2 ? 0.01f : h * 0.074f, w * 1.6f});
    }
    it.Paint(Steel);
    it.AddBar({l * 0.4f, h * 0.5f, 0}, {l * 0.4f, h * 0.95f, 0}, 0.2f, 6);
}

/// For people: white storeys with lit windows above a broad deck, two funnels, and lights from mast to mast.
void Steamer(MeshBuilder& it, const KitOrder& order) {
    const float l = order.size.x(), h = order.size.y(), w = order.size.z() / 2;
    const float deck = h * 0.36f, storey = h * 0.1f;
    const Rib ribs[] = {{-l * 0.5f, w * 0.55f, w * 0.3f, deck * 1.06f, deck * 0.3f},
                        {-l * 0.43f, w * 0.88f, w * 0.6f, deck * 1.02f, 0},
                        {-l * 0.34f, w, w * 0.9f, deck, 0},
                        {l * 0.26f, w, w * 0.9f, deck, 0},
                        {l * 0.4f, w * 0.62f, w * 0.35f, deck * 1.08f, 0},
                        {l * 0.5f, 0.08f, 0.05f, deck * 1.25f, deck * 0.1f}};
    AddHull(it, ribs, order.paint, Wood, 0.02f);
    // `put` gets the place along x, the side, and the number of the place. Both sides get the same
    // number, so what depends on it, like the lit windows, is the same on either side.
    const auto onBothSides = [&](int count, float length, const auto& put) {
        for (int i = 0; i < 2 * count; ++i) {
            put((static_cast<float>(i / 2) + 0.5f) * length / static_cast<float>(count) - length / 2,
                i % 2 ? -1.0f : 1.0f, i / 2);
        }
    };
    it.Paint(Glow, 0.9f);
    onBothSides(CountIn(l * 0.56f, 3), l * 0.56f, [&](float x, float side, int) {
        it.AddBar({x - l * 0.04f, deck * 0.78f, side * w * 0.9f}, {x - l * 0.04f, deck * 0.78f, side * w}, 0.3f, 8);
    });
    float top = deck;
    for (int i = 0; i < 3; ++i) {
        const float length = l * (0.62f - 0.11f * static_cast<float>(i)), half = w * 0.513f;
        it.Paint(White);
        it.AddBox({0, top + storey / 2, 0}, {length, storey, 2 * half});
        it.Paint(Shaded(Wood, 1.2f));
        it.AddBox({0, top + storey, 0}, {length + 1, 0.14f, 2 * half + 0.7f});
        onBothSides(CountIn(length, 2.3f), length, [&](float x, float side, int number) {
            // The step of 40 keeps the numbers of the storeys apart as long as none has more than
            // 40 windows on a side. At 84 m the lowest and longest has 23.
            const bool isLit = Chance(number + 40 * i) < 0.7f;
            it.Paint(Shaded(White, 0.8f));
            it.AddBox({x, top + storey * 0.55f, side * half}, {0.94f, storey * 0.4f, 0.2f});
            it.Paint(isLit ? Sunset : Pane, isLit ? 0.55f : 0.1f);
            it.AddBox({x, top + storey * 0.55f, side * half}, {0.78f, storey * 0.34f, 0.24f});
        });
        // From here on `top` is the roof of this storey, so the boats below stand beside the
        // second storey and not the first.
        top += storey;
        if (i == 0) {
            onBothSides(5, l * 0.5f, [&](float x, float side, int) {
                it.Paint(White);
                it.AddBlock({x, top + 1.1f, side * (half + 0.5f)}, {5, 1, 1.4f}, 0.35f);
                it.Paint(order.accent);
                it.AddBlock({x, top + 1.55f, side * (half + 0.5f)}, {4.4f, 0.4f, 1.2f}, 0.15f);
            });
        }
    }
    it.Paint(White);
    it.AddBlock({l * 0.13f, top + storey * 0.5f, 0}, {l * 0.1f, storey, w * 1.5f}, 0.2f);
    it.Paint(Glow, 0.7f);
    it.AddBox({l * 0.13f, top + storey * 0.62f, 0}, {l * 0.1f + 0.1f, storey * 0.34f, w * 1.4f});
    for (const float x : {-l * 0.12f, l * 0.02f}) {
        // `rake` leads from the funnel's foot to its top and leans towards the stern. Bands are
        // given as shares of it, so they lean along. The white one is thicker to lie around the
        // coloured part, and the dark one begins where that part ends, at 0.86.
        const Vector3 foot(x, top, 0), rake(-l * 0.016f, h - top, 0);
        const auto band = [&](const Color& color, float from, float to, float radius) {
            it.Paint(color);
            it.AddBar(foot + rake * from, foot + rake * to, w * radius, 16);
        };
        band(order.accent, 0, 0.86f, 0.27f);
        band(White, 0.5f, 0.68f, 0.28f);
        band(Dark, 0.86f, 1, 0.28f);
    }
    const Vector3 tops[] = {{-l * 0.45f, deck * 1.5f, 0},
                            {-l * 0.36f, h * 1.12f, 0},
                            {l * 0.33f, h * 1.12f, 0},
                            {l * 0.48f, deck * 1.4f, 0}};
    it.Paint(Wood);
    it.AddBar({tops[1].x(), deck, 0}, tops[1], 0.2f, 6);
    it.AddBar({tops[2].x(), deck, 0}, tops[2], 0.2f, 6);
    for (int line = 0; line < 3; ++line) {
        const int lights = CountIn(tops[line].distance(tops[line + 1]), 2);
        for (int i = 0; i <= lights; ++i) {
            const float share = static_cast<float>(i) / static_cast<float>(lights);
            it.Paint(i % 2 ? Glow : order.accent, 1);
            // The line sags by at most 6 * 0.25 = 1.5 m, in its middle. Unlike in Festoon, this
            // does not depend on the order.
            it.AddBlock(tops[line].lerp(tops[line + 1], share) - Vector3(0, 6 * share * (1 - share), 0),
                        {0.34f, 0.34f, 0.34f}, 0.1f);
        }
    }
}

void Lighthouse(MeshBuilder& it, const KitOrder& order) {
    const float h = order.size.y(), r = order.size.x() / 2;
    constexpr int Bands = 6;
    for (int i = 0; i < Bands; ++i) {
        // The radius at the edge of a band, falling evenly from r at the ground to 0.58 r at 0.8
        // of the height. Neighbouring bands ask for the same edge, so they meet without a step.
        const auto radius = [&](int ring) { return r * (1 - 0.42f * ring / Bands); };
        it.Paint(i % 2 ? order.paint : White);
        const Ring band[] = {{h * 0.8f * i / Bands, radius(i)}, {h * 0.8f * (i + 1) / Bands, radius(i + 1)}};
        it.AddTurned({}, band, 16);
    }
    it.Paint(Dark);
    const Ring balcony[] = {{h * 0.79f, r * 0.5f}, {h * 0.8f, r * 0.86f}, {h * 0.83f, r * 0.86f}, {h * 0.83f, 0}};
    it.AddTurned({}, balcony, 16);
    it.Paint(Glow, 1);
    const Ring lantern[] = {{h * 0.83f, r * 0.42f}, {h * 0.92f, r * 0.42f}};
    it.AddTurned({}, lantern, 12);
    it.Paint(order.paint);
    // The first two rings share a height, which makes a flat overhang above the lantern. Then the
    // roof closes as a cone.
    const Ring roof[] = {{h * 0.92f, r * 0.42f}, {h * 0.92f, r * 0.6f}, {h, 0}};
    it.AddTurned({}, roof, 12);
}

/// A mast with a long arm along z, from whose end a rope hangs down: size y is the mast's height, z the arm's length,
/// x how far the rope hangs.
void Crane(MeshBuilder& it, const KitOrder& order) {
    const float h = order.size.y(), reach = order.size.z(), rope = order.size.x();
    constexpr float Half = 0.9f;
    it.Paint(order.paint);
    // Builds a beam with four bars along its corners and, in fields of about 3.2 m, a slanting bar
    // on each of its four sides. `u` and `v` point across the beam and are added to and taken from
    // its middle line to get the corners.
    const auto lattice = [&](const Vector3& from, const Vector3& to, const Vector3& u, const Vector3& v) {
        const int fields = CountIn((to - from).length(), 3.2f);
        const Vector3 corners[] = {u + v, u - v, -u - v, -u + v};
        for (const Vector3& corner : corners) {
            it.AddBar(from + corner, to + corner, 0.13f, 4);
        }
        for (int i = 0; i < fields; ++i) {
            const Vector3 a = from.lerp(to, static_cast<float>(i) / fields), b = from.lerp(to, (i + 1.0f) / fields);
            for (int side = 0; side < 4; ++side) {
                // The corners are listed in order around the beam, so the next one is a neighbour,
                // and the remainder joins the last to the first.
                it.AddBar(a + corners[side], b + corners[(side + 1) % 4], 0.07f, 4);
            }
        }
    };
    lattice({0, 0, 0}, {0, h + 4, 0}, {Half, 0, 0}, {0, 0, Half});
    lattice({0, h, -reach * 0.25f}, {0, h, reach}, {Half * 0.7f, 0, 0}, {0, Half * 0.7f, 0});
    it.Paint(Dark);
    it.AddBar({0, h + 4, 0}, {0, h + 0.6f, reach * 0.7f}, 0.06f, 4);
    it.AddBar({0, h + 4, 0}, {0, h + 0.6f, -reach * 0.22f}, 0.06f, 4);
    // The rope hangs 1 m before the arm's end. With a mast of 26 m and a rope of 12, the block at
    // its end is at 13.7 m.
    it.AddBar({0, h, reach - 1}, {0, h - rope, reach - 1}, 0.05f, 4);
    it.AddBlock({0, h - rope - 0.3f, reach - 1}, {0.5f, 0.7f, 0.5f}, 0.12f);
    it.Paint(Steel);
    it.AddBlock({0, h - 1, -reach * 0.22f}, {2.4f, 2.4f, 3.5f}, 0.2f);
    it.Paint(order.accent);
    it.AddBlock({1.7f, h - 0.6f, 1}, {1.8f, 2.4f, 2.4f}, 0.2f);
    it.Paint(Pane);
    it.AddBox({1.7f, h - 0.3f, 1.4f}, {1.84f, 1.1f, 1.7f});
}

void Silos(MeshBuilder& it, const KitOrder& order) {
    const float h = order.size.y(), r = order.size.z() / 2;
    // Size z is the diameter. 30 by 8 m gives 3.75, rounded to 4 silos that stand 7.5 m apart.
    // With a radius of 3.88 m they run into each other slightly, so the row has no gaps.
    const int count = CountIn(order.size.x(), 2 * r);
    for (int i = 0; i < count; ++i) {
        const float x = (i + 0.5f) * order.size.x() / count - order.size.x() / 2;
        it.Paint(Shaded(order.paint, i % 2 ? 0.92f : 1.04f));
        const Ring rings[] = {{0, r * 0.97f}, {h * 0.86f, r * 0.97f}, {h, r * 0.2f}, {h, 0}};
        it.AddTurned({x, 0, 0}, rings, 18);
        it.Paint(order.accent);
        const Ring band[] = {{h * 0.6f, r * 0.99f}, {h * 0.72f, r * 0.99f}};
        it.AddTurned({x, 0, 0}, band, 18);
    }
    it.Paint(Steel);
    it.AddBox({0, h * 1.03f, 0}, {order.size.x() * 0.95f, r * 0.35f, r * 0.4f});
    it.AddBlock({order.size.x() * 0.5f, h * 0.58f, 0}, {r * 0.9f, h * 1.16f, r * 0.9f}, 0.2f);
}

/// With a pointed roof along x, windows and a chimney.
void House(MeshBuilder& it, const KitOrder& order) {
    const Vector3& size = order.size;
    const float wall = size.y() * 0.7f;
    it.Paint(order.paint);
    it.AddBox({0, wall / 2, 0}, {size.x(), wall, size.z()});
    const btTransform frame = it.Frame();
    it.SetFrame(frame * btTransform(btQuaternion(btVector3(0, 1, 0), SIMD_HALF_PI)));
    it.Paint(order.accent);
    // The eaves reach 0.4 m over the walls and lie 0.2 m below their top, so no gap opens under
    // the roof.
    const Vector2 roof[] = {{-size.z() / 2 - 0.4f, wall - 0.2f}, {0, size.y()}, {size.z() / 2 + 0.4f, wall - 0.2f}};
    it.AddDrawn(roof, -size.x() / 2 - 0.2f, size.x() / 2 + 0.2f);
    it.SetFrame(frame);
    const int columns = CountIn(size.x(), 2.4f), rows = CountIn(wall, 3);
    for (int i = 0; i < columns * rows; ++i) {
        const bool isLit = Chance(i) < 0.25f;
        it.Paint(isLit ? Glow : Pane, isLit ? 0.5f : 0.1f);
        const float x = (i % columns + 0.5f) * size.x() / columns - size.x() / 2;
        // One box through the whole depth makes the windows of both fronts, so they are lit in
        // pairs. i % columns is the column and i / columns the storey: a house of 10 by 12 m has 4
        // columns and 3 storeys.
        it.AddBox({x, (i / columns + 0.55f) * wall / rows, 0}, {1, 1.4f, size.z() + 0.08f});
    }
    it.Paint(Shaded(order.accent, 0.7f));
    it.AddBox({size.x() * 0.28f, size.y() * 0.98f, size.z() * 0.15f}, {0.9f, size.y() * 0.25f, 0.9f});
}

void Tree(MeshBuilder& it, const KitOrder& order) {
    const float h = order.size.y(), r = order.size.x() / 2;
    it.Paint(Wood);
    const Ring trunk[] = {{0, r * 0.14f}, {h * 0.5f, r * 0.08f}};
    it.AddTurned({}, trunk, 6);
    // Four crowns, each higher, narrower and lighter than the one before. The last ends at 0.32 +
    // 0.39 + 0.34 = 1.05 of the height.
    for (int i = 0; i < 4; ++i) {
        it.Paint(Shaded(order.paint, 0.8f + 0.13f * i));
        const float low = h * (0.32f + 0.13f * i), radius = r * (1 - 0.16f * i);
        const Ring crown[] = {{low, 0},
                              {low + h * 0.06f, radius * 0.8f},
                              {low + h * 0.14f, radius},
                              {low + h * 0.28f, radius * 0.6f},
                              {low + h * 0.34f, 0}};
        // Moves a crown aside by up to an eighth of r in x and z. The chances depend on i alone,
        // so trees of one size have the same shape.
        it.AddTurned({r * 0.25f * (Chance(i) - 0.5f), 0, r * 0.25f * (Chance(i + 5) - 0.5f)}, crown, 9);
    }
}

/// A beam on rails under a roof, with a trolley and a hook: along x.
void BridgeCrane(MeshBuilder& it, const KitOrder& order) {
    const Vector3& size = order.size;
    it.Paint(order.paint);
    for (const float side : {-1.0f, 1.0f}) {
        it.AddBlock({0, 0, side * size.z() / 2}, {size.x(), size.y(), 0.25f}, 0.03f);
    }
    it.Paint(Dark);
    // Takes every second place of 0.8 m, which leaves 1.1 m between dark plates that are 0.5 m
    // long.
    for (int i = 0; i < CountIn(size.x(), 0.8f); i += 2) {
        for (const float side : {-1.0f, 1.0f}) {
            it.AddBox({(i + 0.5f) * 0.8f - size.x() / 2, -size.y() * 0.28f, side * size.z() / 2},
                      {0.5f, size.y() * 0.3f, 0.27f});
        }
    }
    it.Paint(order.accent);
    it.AddBlock({size.x() * 0.18f, size.y() * 0.2f, 0}, {1.3f, size.y() * 0.9f, size.z() * 0.9f}, 0.06f);
    AddStencil(it, order.text, {-size.x() * 0.25f, size.y() * 0.12f, size.z() / 2 + 0.14f}, size.y() * 0.55f);
}

// A row has a name, a maker, and a size whose axes mean what that maker reads into them: for the
// crane, {12, 26, 40} are rope, mast and arm. KindOf takes the first row with a matching name, so
// a repeated name would hide the later row. The name can differ from the maker's, as `Door` does
// from DoorLeaf.
const KitKind Kinds[] = {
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
    {"WallLamp", WallLamp, {0.24f, 0.3f, 0.2f}, 1},
    {"LampPost", LampPost, {0.3f, 3.6f, 0.9f}, 1.5f, 3},
    {"Festoon", Festoon, {10, 0.8f, 0}},
    {"Pipes", Pipes, {6, 0.6f, 0.2f}},
    {"Duct", Duct, {6, 0.5f, 0.6f}},
    {"Fan", Fan, {1.3f, 1.3f, 0.3f}},
    {"Banner", Banner, {1, 2, 0}},
    {"Ivy", Ivy, {3, 2.5f, 0}},
    {"Lifebuoy", Lifebuoy, {0.8f, 0.8f, 0}},
    {"Clock", Clock, {2, 2, 0}},
    {"ShadeSail", ShadeSail, {5, 1, 4}},
    {"BridgeCrane", BridgeCrane, {15, 0.6f, 1.8f}},

    {"Boat", Boat, {7, 1.3f, 2.6f}},
    {"Buoy", Buoy, {1.4f, 2.4f, 1.4f}},
    {"Ship", Ship, {80, 26, 14}},
    {"Steamer", Steamer, {84, 30, 15}},
    {"Lighthouse", Lighthouse, {7, 30, 7}},
    {"Crane", Crane, {12, 26, 40}},
    {"Silos", Silos, {30, 20, 8}},
    {"House", House, {10, 12, 8}},
    {"Tree", Tree, {5, 8, 5}},
};

// Glow, Sunset and Pane are not among these names, so an order can't ask PaintOf for them.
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

// Compares the whole name, case included. An unknown name throws, so a misspelt one is noticed and
// not replaced by some default. The reference points into the static table and stays valid while
// the program runs.
const KitKind& KindOf(std::string_view name) {
    const auto found = std::ranges::find(Kinds, name, &KitKind::name);
    if (found == std::end(Kinds)) {
        throw core::ArgumentError("the kit has no '" + std::string(name) + "'");
    }
    return *found;
}

const Color& PaintOf(std::string_view name) {
    const auto found = std::ranges::find(Paints, name, &std::pair<std::string_view, Color>::first);
    if (found == std::end(Paints)) {
        throw core::ArgumentError("there is no paint '" + std::string(name) + "'");
    }
    return found->second;
}

void AddStencil(MeshBuilder& it, std::string_view name, const core::Vector3& center, float height) {
    // An order without text is normal and adds nothing, while a name that is not in the list is an
    // error.
    if (name.empty()) {
        return;
    }
    const auto stencil = std::ranges::find(AllStencils, name, &Stencil::name);
    if (stencil == std::end(AllStencils)) {
        throw core::ArgumentError("there is no stencil '" + std::string(name) + "'");
    }
    // The rows end at the first empty one, or at the end of the array. There has to be at least
    // one, as the height is divided by their number.
    const auto rows = std::ranges::find(stencil->rows, std::string_view()) - stencil->rows;
    const float square = height / static_cast<float>(rows);
    // The first row gives the width for all, so the rows below it should be equally long to stay
    // centred.
    const auto columns = static_cast<float>(stencil->rows[0].size());
    for (int row = 0; row < rows; ++row) {
        const std::string_view squares = stencil->rows[row];
        // Turns each run of '#' into one quad instead of one per square. In "## #" the first run
        // goes from 0 to 2. The search goes on at 2 and finds 3, whose run ends with the row,
        // because the size is smaller than the npos that `find` returns. With 4 columns the quads
        // reach from 2 to 0 and from -1 to -2 squares.
        for (size_t first = squares.find('#'), end = 0; first != squares.npos; first = squares.find('#', end)) {
            end = std::min(squares.find(' ', first), squares.size());
            const float left = (columns / 2 - static_cast<float>(first)) * square; // who reads it looks against z
            const float right = (columns / 2 - static_cast<float>(end)) * square;
            const float top = height / 2 - static_cast<float>(row) * square;
            const core::Vector3 corners[] = {
                center + core::Vector3(left, top, 0), center + core::Vector3(right, top, 0),
                center + core::Vector3(right, top - square, 0), center + core::Vector3(left, top - square, 0)};
            it.AddSide(corners, {0, 0, 1});
        }
    }
}

btTransform Lying() {
    // Maps (x, y, z) to (-x, z, y): what faced z now faces up, and the top of a stencil points to
    // z. Negating x makes this a turn and not a mirror image, which would reverse the letters.
    return btTransform(btMatrix3x3(-1, 0, 0, 0, 0, 1, 0, 1, 0));
}

} // namespace battle
