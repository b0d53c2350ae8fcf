/*
 * Builds large props such as vessels, cranes, houses and trees from simple painted shapes.
 * AddProps reaches these builders through the table returned by FarKinds, after it has set the
 * frame and filled in the PropSpec. Main dimensions are fractions of `size`, while many details
 * have fixed sizes in metres. Paint applies to the shapes added after it, so the order of calls
 * matters. Panes, bands and stripes are slightly larger than what they cover, which keeps them
 * visible on its surface.
 */
#include "shell/scenery/props/Parts.h"

namespace shell {

namespace {

// Hulls are stretched between consecutive ribs, listed from stern to bow along x.
struct Rib { // cross-section of a hull
    float x;
    float top; // half the width at the top; `bottom` is half the width at the keel
    float bottom;
    // Height of the upper edge of the sides, measured from the origin like `keel`.
    float height;
    // Height of the bottom; a value above 0 lifts the hull there, as at a raised bow.
    float keel;
};

// Joins neighbouring ribs with two flanks, a bottom and a deck that lies `depth` below the upper
// edge. There must be at least one rib, since the stern is read from the first. The bow gets no
// closing face, so the last rib should be almost a point.
void AddHull(MeshBuilder& mesh, std::span<const Rib> ribs, const Color& paint, const Color& deck, float depth) {
    for (size_t i = 0; i + 1 < ribs.size(); ++i) {
        const Rib& a = ribs[i];
        const Rib& b = ribs[i + 1];
        for (const float side : {-1.0f, 1.0f}) {
            mesh.Paint(paint);
            const Vector3 flank[] = {{a.x, a.keel, side * a.bottom},
                                     {a.x, a.height, side * a.top},
                                     {b.x, b.height, side * b.top},
                                     {b.x, b.keel, side * b.bottom}};
            // Both flanks list their corners in the same order although they mirror each other, so
            // the direction given here tells which way is outward.
            mesh.AddSide(flank, {0, -0.2f, side});
        }
        mesh.Paint(Shaded(paint, 0.7f));
        const Vector3 keel[] = {
            {a.x, a.keel, -a.bottom}, {a.x, a.keel, a.bottom}, {b.x, b.keel, b.bottom}, {b.x, b.keel, -b.bottom}};
        mesh.AddSide(keel, {0, -1, 0});
        mesh.Paint(deck);
        const Vector3 floor[] = {{a.x, a.height - depth, -a.top},
                                 {a.x, a.height - depth, a.top},
                                 {b.x, b.height - depth, b.top},
                                 {b.x, b.height - depth, -b.top}};
        mesh.AddSide(floor, {0, 1, 0});
    }
    mesh.Paint(Shaded(paint, 0.85f));
    const Rib& stern = ribs.front();
    const Vector3 end[] = {{stern.x, stern.keel, -stern.bottom},
                           {stern.x, stern.height, -stern.top},
                           {stern.x, stern.height, stern.top},
                           {stern.x, stern.keel, stern.bottom}};
    mesh.AddSide(end, {-1, 0, 0});
}

// `size.y` is the height of the sides amidships and not of the whole boat: with 1.3, the bow rises
// to 1.69 and the mast to 3.9.
void Boat(MeshBuilder& mesh, const PropSpec& spec) {
    const float l = spec.size.x(), h = spec.size.y(), w = spec.size.z() / 2;
    const Rib ribs[] = {{-l / 2, w * 0.75f, w * 0.4f, h, h * 0.12f},
                        {-l * 0.2f, w, w * 0.6f, h * 0.9f, 0},
                        {l * 0.15f, w * 0.95f, w * 0.5f, h * 0.95f, 0},
                        {l * 0.36f, w * 0.6f, w * 0.2f, h * 1.1f, h * 0.08f},
                        {l / 2, 0.05f, 0.02f, h * 1.3f, h * 0.35f}};
    AddHull(mesh, ribs, spec.paint, Wood, 0.02f);
    mesh.Paint(White);
    mesh.AddBlock({-l * 0.08f, h * 1.35f, 0}, {l * 0.3f, h * 0.9f, w * 1.2f}, 0.12f);
    mesh.Paint(Pane);
    // Slightly wider than the cabin and shifted forward, so the glass shows at the front and the
    // sides but not at the back.
    mesh.AddBox({-l * 0.06f, h * 1.45f, 0}, {l * 0.31f, h * 0.35f, w * 1.22f});
    mesh.Paint(spec.accent);
    mesh.AddBox({-l * 0.08f, h * 1.85f, 0}, {l * 0.34f, 0.1f, w * 1.35f});
    // A rail along the upper edge, in the accent colour set above. It reuses the ribs, so it
    // follows the hull if they change.
    for (size_t i = 0; i + 1 < std::size(ribs); ++i) {
        for (const float side : {-1.0f, 1.0f}) {
            mesh.AddBar({ribs[i].x, ribs[i].height, side * ribs[i].top},
                        {ribs[i + 1].x, ribs[i + 1].height, side * ribs[i + 1].top}, 0.07f, 6);
        }
    }
    mesh.AddBar({-l * 0.2f, h * 1.8f, 0}, {-l * 0.2f, h * 3, 0}, 0.05f, 6);
}

// Here `size.y` is about the height of the funnel's top; the sides take up less than half of it.
void Ship(MeshBuilder& mesh, const PropSpec& spec) {
    const float l = spec.size.x(), h = spec.size.y(), w = spec.size.z() / 2;
    const Rib ribs[] = {{-l / 2, w * 0.8f, w * 0.7f, h * 0.5f, 0},
                        {-l * 0.35f, w, w * 0.9f, h * 0.46f, 0},
                        {l * 0.2f, w, w * 0.9f, h * 0.46f, 0},
                        {l * 0.38f, w * 0.75f, w * 0.4f, h * 0.54f, 0},
                        {l / 2, 0.1f, 0.1f, h * 0.66f, 0}};
    AddHull(mesh, ribs, spec.paint, Shaded(Wood, 0.9f), 0.3f);
    // At the default height of 26 this is 11.44, a little below the hull's deck at 11.66, so that
    // cabins and cargo leave no gap above it.
    const float deck = h * 0.44f;
    for (int storey = 0; storey < 3; ++storey) {
        const float length = l * (0.22f - 0.035f * storey), rise = h * 0.1f;
        mesh.Paint(White);
        // Higher storeys are shorter and narrower: 0.22, 0.185 and 0.15 of the length.
        mesh.AddBox({-l * 0.3f, deck + rise * (storey + 0.5f), 0}, {length, rise, w * (1.7f - 0.2f * storey)});
        mesh.Paint(Pane);
        mesh.AddBox({-l * 0.3f, deck + rise * (storey + 0.58f), 0},
                    {length + 0.1f, rise * 0.32f, w * (1.72f - 0.2f * storey)});
    }
    mesh.Paint(spec.accent);
    // Starts just below the roof of the third storey, at `deck` + 0.3 h, and leans towards the
    // stern. The dark top and the white band follow the same slope with a larger radius.
    mesh.AddBar({-l * 0.35f, deck + h * 0.28f, 0}, {-l * 0.37f, h, 0}, w * 0.36f, 12);
    mesh.Paint(Dark);
    mesh.AddBar({-l * 0.367f, h * 0.93f, 0}, {-l * 0.371f, h * 1.01f, 0}, w * 0.38f, 12);
    mesh.Paint(White);
    mesh.AddBar({-l * 0.357f, h * 0.82f, 0}, {-l * 0.361f, h * 0.87f, 0}, w * 0.38f, 12);
    const Color loads[] = {spec.accent, Shaded(spec.accent, 0.7f), White, Shaded(spec.paint, 1.5f)};
    // Cargo in three layers of six: `i % 6` is the place along the ship and `i / 6` the layer. For
    // example, 13 is the second stack from the stern, in the top layer.
    for (int i = 0; i < 18; ++i) {
        // The remainder keeps the index within the four colours even if Chance returns 1.
        mesh.Paint(loads[static_cast<int>(Chance(i) * 4) % 4]);
        const float place = -l * 0.14f + l * 0.088f * (i % 6);
        // Stacks are 0.088 l apart but 0.082 l long, which leaves gaps of about half a metre on a
        // ship of 80.
        mesh.AddBox({place, deck + h * 0.075f * (i / 6 + 0.5f), 0},
                    {l * 0.082f, Chance(i + 40) < 0.25f && i / 6 == 2 ? 0.01f : h * 0.074f, w * 1.6f});
    }
    mesh.Paint(Steel);
    mesh.AddBar({l * 0.4f, h * 0.5f, 0}, {l * 0.4f, h * 0.95f, 0}, 0.2f, 6);
}

/// A passenger steamer: white storeys with lit windows, two funnels, and strings of lights between the masts.
void Steamer(MeshBuilder& mesh, const PropSpec& spec) {
    const float l = spec.size.x(), h = spec.size.y(), w = spec.size.z() / 2;
    const float deck = h * 0.36f, storey = h * 0.1f;
    const Rib ribs[] = {{-l * 0.5f, w * 0.55f, w * 0.3f, deck * 1.06f, deck * 0.3f},
                        {-l * 0.43f, w * 0.88f, w * 0.6f, deck * 1.02f, 0},
                        {-l * 0.34f, w, w * 0.9f, deck, 0},
                        {l * 0.26f, w, w * 0.9f, deck, 0},
                        {l * 0.4f, w * 0.62f, w * 0.35f, deck * 1.08f, 0},
                        {l * 0.5f, 0.08f, 0.05f, deck * 1.25f, deck * 0.1f}};
    AddHull(mesh, ribs, spec.paint, Wood, 0.02f);
    // Spreads `count` pairs evenly over `length`, centred on x = 0, and passes the position, the
    // side and the number of the pair. With 5 pairs over 42 metres, the first is at -16.8 and the
    // next at -8.4.
    const auto onBothSides = [&](int count, float length, const auto& add) {
        for (int i = 0; i < 2 * count; ++i) {
            add((static_cast<float>(i / 2) + 0.5f) * length / static_cast<float>(count) - length / 2,
                i % 2 ? -1.0f : 1.0f, i / 2);
        }
    };
    mesh.Paint(Glow, 0.9f);
    // The shift by -0.04 l puts the portholes between -0.32 l and 0.24 l, within the part where
    // the hull has its full width. At this height the flank is at 0.978 w, so they stick out a
    // little.
    onBothSides(CountIn(l * 0.56f, 3), l * 0.56f, [&](float x, float side, int) {
        mesh.AddBar({x - l * 0.04f, deck * 0.78f, side * w * 0.9f}, {x - l * 0.04f, deck * 0.78f, side * w}, 0.3f, 8);
    });
    float top = deck;
    for (int i = 0; i < 3; ++i) {
        const float length = l * (0.62f - 0.11f * static_cast<float>(i)), half = w * 0.513f;
        mesh.Paint(White);
        mesh.AddBox({0, top + storey / 2, 0}, {length, storey, 2 * half});
        mesh.Paint(Shaded(Wood, 1.2f));
        mesh.AddBox({0, top + storey, 0}, {length + 1, 0.14f, 2 * half + 0.7f});
        onBothSides(CountIn(length, 2.3f), length, [&](float x, float side, int number) {
            // Both windows of a pair have the same number and are lit alike. The offset of 40 per
            // storey gives the storeys different patterns, as long as a side has no more than 40
            // windows.
            const bool isLit = Chance(number + 40 * i) < 0.7f;
            mesh.Paint(Shaded(White, 0.8f));
            mesh.AddBox({x, top + storey * 0.55f, side * half}, {0.94f, storey * 0.4f, 0.2f});
            mesh.Paint(isLit ? Sunset : Pane, isLit ? 0.55f : 0.1f);
            // The frame is 0.2 deep and the pane 0.24, both centred on the wall, so the pane
            // stands out by 0.02.
            mesh.AddBox({x, top + storey * 0.55f, side * half}, {0.78f, storey * 0.34f, 0.24f});
        });
        top += storey;
        // `top` has already been raised, so the lifeboats hang above the roof of the first storey,
        // beside the second.
        if (i == 0) {
            onBothSides(5, l * 0.5f, [&](float x, float side, int) {
                mesh.Paint(White);
                mesh.AddBlock({x, top + 1.1f, side * (half + 0.5f)}, {5, 1, 1.4f}, 0.35f);
                mesh.Paint(spec.accent);
                mesh.AddBlock({x, top + 1.55f, side * (half + 0.5f)}, {4.4f, 0.4f, 1.2f}, 0.15f);
            });
        }
    }
    mesh.Paint(White);
    mesh.AddBlock({l * 0.13f, top + storey * 0.5f, 0}, {l * 0.1f, storey, w * 1.5f}, 0.2f);
    mesh.Paint(Glow, 0.7f);
    mesh.AddBox({l * 0.13f, top + storey * 0.62f, 0}, {l * 0.1f + 0.1f, storey * 0.34f, w * 1.4f});
    for (const float x : {-l * 0.12f, l * 0.02f}) {
        // The funnels end at `h` whatever the storeys take up, and lean 0.016 l towards the stern.
        const Vector3 foot(x, top, 0), rake(-l * 0.016f, h - top, 0);
        // `from` and `to` are shares of the funnel's length. The white band lies over the accent
        // colour and needs the larger radius to show.
        const auto band = [&](const Color& color, float from, float to, float radius) {
            mesh.Paint(color);
            mesh.AddBar(foot + rake * from, foot + rake * to, w * radius, 16);
        };
        band(spec.accent, 0, 0.86f, 0.27f);
        band(White, 0.5f, 0.68f, 0.28f);
        band(Dark, 0.86f, 1, 0.28f);
    }
    // Ends of the three strings of lights, from stern to bow. Only the middle two stand on masts.
    const Vector3 tops[] = {{-l * 0.45f, deck * 1.5f, 0},
                            {-l * 0.36f, h * 1.12f, 0},
                            {l * 0.33f, h * 1.12f, 0},
                            {l * 0.48f, deck * 1.4f, 0}};
    mesh.Paint(Wood);
    mesh.AddBar({tops[1].x(), deck, 0}, tops[1], 0.2f, 6);
    mesh.AddBar({tops[2].x(), deck, 0}, tops[2], 0.2f, 6);
    for (int line = 0; line < 3; ++line) {
        const int lights = CountIn(tops[line].distance(tops[line + 1]), 2);
        // Includes both ends, so there is one light more than there are gaps. CountIn must return
        // at least 1 here, as `share` divides by it.
        for (int i = 0; i <= lights; ++i) {
            const float share = static_cast<float>(i) / static_cast<float>(lights);
            mesh.Paint(i % 2 ? Glow : spec.accent, 1);
            // The string sags as a parabola: 0 at the ends and 6 * 0.5 * 0.5 = 1.5 metres in the
            // middle.
            mesh.AddBlock(tops[line].lerp(tops[line + 1], share) - Vector3(0, 6 * share * (1 - share), 0),
                          {0.34f, 0.34f, 0.34f}, 0.1f);
        }
    }
}

void Lighthouse(MeshBuilder& mesh, const PropSpec& spec) {
    const float h = spec.size.y(), r = spec.size.x() / 2;
    constexpr int Bands = 6;
    for (int i = 0; i < Bands; ++i) {
        // A band ends with the radius at which the next one starts, so the tower tapers without
        // steps, from r to 0.58 r.
        const auto radius = [&](int ring) { return r * (1 - 0.42f * ring / Bands); };
        mesh.Paint(i % 2 ? spec.paint : White);
        const Ring band[] = {{h * 0.8f * i / Bands, radius(i)}, {h * 0.8f * (i + 1) / Bands, radius(i + 1)}};
        mesh.AddRevolved({}, band, 16);
    }
    mesh.Paint(Dark);
    // Rings are pairs of height and radius. The last one has radius 0, which closes the balcony's
    // floor.
    const Ring balcony[] = {{h * 0.79f, r * 0.5f}, {h * 0.8f, r * 0.86f}, {h * 0.83f, r * 0.86f}, {h * 0.83f, 0}};
    mesh.AddRevolved({}, balcony, 16);
    mesh.Paint(Glow, 1);
    const Ring lantern[] = {{h * 0.83f, r * 0.42f}, {h * 0.92f, r * 0.42f}};
    mesh.AddRevolved({}, lantern, 12);
    mesh.Paint(spec.paint);
    // Two rings at the same height form the underside of the eaves before the roof narrows to its
    // tip.
    const Ring roof[] = {{h * 0.92f, r * 0.42f}, {h * 0.92f, r * 0.6f}, {h, 0}};
    mesh.AddRevolved({}, roof, 12);
}

/// A tower crane whose arm points along z, with a rope hanging from its end. `size` holds the length of the rope (x),
/// the height of the mast (y) and the length of the arm (z).
void Crane(MeshBuilder& mesh, const PropSpec& spec) {
    const float h = spec.size.y(), reach = spec.size.z(), rope = spec.size.x();
    constexpr float Half = 0.9f;
    mesh.Paint(spec.paint);
    // Draws a square truss from `from` to `to`; `u` and `v` are half its width in the two
    // directions across it.
    const auto lattice = [&](const Vector3& from, const Vector3& to, const Vector3& u, const Vector3& v) {
        const int fields = CountIn((to - from).length(), 3.2f);
        // Listed in order around the square, so that `(side + 1) % 4` below is a neighbour and the
        // braces run diagonally across the four faces.
        const Vector3 corners[] = {u + v, u - v, -u - v, -u + v};
        for (const Vector3& corner : corners) {
            mesh.AddBar(from + corner, to + corner, 0.13f, 4);
        }
        for (int i = 0; i < fields; ++i) {
            const Vector3 a = from.lerp(to, static_cast<float>(i) / fields), b = from.lerp(to, (i + 1.0f) / fields);
            for (int side = 0; side < 4; ++side) {
                mesh.AddBar(a + corners[side], b + corners[(side + 1) % 4], 0.07f, 4);
            }
        }
    };
    lattice({0, 0, 0}, {0, h + 4, 0}, {Half, 0, 0}, {0, 0, Half});
    // The arm also reaches back by a quarter of its length, to carry the counterweight.
    lattice({0, h, -reach * 0.25f}, {0, h, reach}, {Half * 0.7f, 0, 0}, {0, Half * 0.7f, 0});
    mesh.Paint(Dark);
    // Stays from the mast's tip to the top of the arm, in front and behind.
    mesh.AddBar({0, h + 4, 0}, {0, h + 0.6f, reach * 0.7f}, 0.06f, 4);
    mesh.AddBar({0, h + 4, 0}, {0, h + 0.6f, -reach * 0.22f}, 0.06f, 4);
    // The rope hangs 1 metre before the arm's end. With the default size it runs from 26 down to
    // 14; a rope longer than the mast would go below the ground.
    mesh.AddBar({0, h, reach - 1}, {0, h - rope, reach - 1}, 0.05f, 4);
    mesh.AddBlock({0, h - rope - 0.3f, reach - 1}, {0.5f, 0.7f, 0.5f}, 0.12f);
    mesh.Paint(Steel);
    mesh.AddBlock({0, h - 1, -reach * 0.22f}, {2.4f, 2.4f, 3.5f}, 0.2f);
    mesh.Paint(spec.accent);
    mesh.AddBlock({1.7f, h - 0.6f, 1}, {1.8f, 2.4f, 2.4f}, 0.2f);
    mesh.Paint(Pane);
    mesh.AddBox({1.7f, h - 0.3f, 1.4f}, {1.84f, 1.1f, 1.7f});
}

void Silos(MeshBuilder& mesh, const PropSpec& spec) {
    const float h = spec.size.y(), r = spec.size.z() / 2;
    const int count = CountIn(spec.size.x(), 2 * r);
    for (int i = 0; i < count; ++i) {
        // Silos share the length evenly: three on 30 metres would stand at -10, 0 and 10.
        const float x = (i + 0.5f) * spec.size.x() / count - spec.size.x() / 2;
        mesh.Paint(Shaded(spec.paint, i % 2 ? 0.92f : 1.04f));
        const Ring rings[] = {{0, r * 0.97f}, {h * 0.86f, r * 0.97f}, {h, r * 0.2f}, {h, 0}};
        mesh.AddRevolved({x, 0, 0}, rings, 18);
        mesh.Paint(spec.accent);
        const Ring band[] = {{h * 0.6f, r * 0.99f}, {h * 0.72f, r * 0.99f}};
        mesh.AddRevolved({x, 0, 0}, band, 18);
    }
    mesh.Paint(Steel);
    mesh.AddBox({0, h * 1.03f, 0}, {spec.size.x() * 0.95f, r * 0.35f, r * 0.4f});
    // The tower at the end stands on the ground and rises to 1.16 h, above the conveyor, so the
    // prop is taller than `size.y`.
    mesh.AddBlock({spec.size.x() * 0.5f, h * 0.58f, 0}, {r * 0.9f, h * 1.16f, r * 0.9f}, 0.2f);
}

/// A house with windows, a chimney and a pitched roof whose ridge runs along x.
void House(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    const float wall = size.y() * 0.7f;
    mesh.Paint(spec.paint);
    mesh.AddBox({0, wall / 2, 0}, {size.x(), wall, size.z()});
    // Extrusion runs along z, so the frame is turned by a quarter for the roof to get a ridge
    // along x. The original frame must be restored before the windows are added.
    const btTransform frame = mesh.Frame();
    mesh.SetFrame(frame * btTransform(btQuaternion(btVector3(0, 1, 0), SIMD_HALF_PI)));
    mesh.Paint(spec.accent);
    // The eaves start 0.2 below the top of the walls and reach 0.4 beyond them, so no gap opens
    // under the roof.
    const Vector2 roof[] = {{-size.z() / 2 - 0.4f, wall - 0.2f}, {0, size.y()}, {size.z() / 2 + 0.4f, wall - 0.2f}};
    mesh.AddExtruded(roof, -size.x() / 2 - 0.2f, size.x() / 2 + 0.2f);
    mesh.SetFrame(frame);
    const int columns = CountIn(size.x(), 2.4f), rows = CountIn(wall, 3);
    for (int i = 0; i < columns * rows; ++i) {
        const bool isLit = Chance(i) < 0.25f;
        mesh.Paint(isLit ? Glow : Pane, isLit ? 0.5f : 0.1f);
        const float x = (i % columns + 0.5f) * size.x() / columns - size.x() / 2;
        // One box goes through the whole house and sticks out by 0.04 at both ends. It makes a
        // front and a back window, which are therefore lit alike. The integer division in `i /
        // columns` gives the row.
        mesh.AddBox({x, (i / columns + 0.55f) * wall / rows, 0}, {1, 1.4f, size.z() + 0.08f});
    }
    mesh.Paint(Shaded(spec.accent, 0.7f));
    // The chimney's foot is hidden in the roof, and its top is about a tenth higher than `size.y`.
    mesh.AddBox({size.x() * 0.28f, size.y() * 0.98f, size.z() * 0.15f}, {0.9f, size.y() * 0.25f, 0.9f});
}

void Tree(MeshBuilder& mesh, const PropSpec& spec) {
    const float h = spec.size.y(), r = spec.size.x() / 2;
    mesh.Paint(Wood);
    const Ring trunk[] = {{0, r * 0.14f}, {h * 0.5f, r * 0.08f}};
    mesh.AddRevolved({}, trunk, 6);
    // Four overlapping crowns, each higher, narrower and brighter than the last. The top one ends
    // at 1.05 h.
    for (int i = 0; i < 4; ++i) {
        mesh.Paint(Shaded(spec.paint, 0.8f + 0.13f * i));
        const float low = h * (0.32f + 0.13f * i), radius = r * (1 - 0.16f * i);
        const Ring crown[] = {{low, 0},
                              {low + h * 0.06f, radius * 0.8f},
                              {low + h * 0.14f, radius},
                              {low + h * 0.28f, radius * 0.6f},
                              {low + h * 0.34f, 0}};
        // Moves the crown sideways by up to an eighth of `r`, so that the tree isn't perfectly
        // symmetrical.
        mesh.AddRevolved({r * 0.25f * (Chance(i) - 0.5f), 0, r * 0.25f * (Chance(i + 5) - 0.5f)}, crown, 9);
    }
}

/// Paved ground by the water, with a bright edge. Its top is at the origin's height.
void Quay(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    mesh.Paint(spec.paint, platform::Pattern::Slabs);
    mesh.AddBox({0, -size.y() / 2, 0}, size);
    mesh.Paint(spec.accent);
    for (const float side : {-1.0f, 1.0f}) {
        // Flush with the quay's sides, and centred on its surface, so the edge rises 0.08 above
        // the ground.
        mesh.AddBox({side * (size.x() / 2 - 0.3f), 0, 0}, {0.6f, 0.16f, size.z()});
        mesh.AddBox({0, 0, side * (size.z() / 2 - 0.3f)}, {size.x(), 0.16f, 0.6f});
    }
}

/// An overhead crane below a roof: two girders along x, with a trolley between them.
void BridgeCrane(MeshBuilder& mesh, const PropSpec& spec) {
    const Vector3& size = spec.size;
    mesh.Paint(spec.paint);
    for (const float side : {-1.0f, 1.0f}) {
        mesh.AddBlock({0, 0, side * size.z() / 2}, {size.x(), size.y(), 0.25f}, 0.03f);
    }
    mesh.Paint(Dark);
    // Steps over every second field of 0.8 metres, so a stripe follows every 1.6 metres.
    for (int i = 0; i < CountIn(size.x(), 0.8f); i += 2) {
        for (const float side : {-1.0f, 1.0f}) {
            mesh.AddBox({(i + 0.5f) * 0.8f - size.x() / 2, -size.y() * 0.28f, side * size.z() / 2},
                        {0.5f, size.y() * 0.3f, 0.27f});
        }
    }
    mesh.Paint(spec.accent);
    mesh.AddBlock({size.x() * 0.18f, size.y() * 0.2f, 0}, {1.3f, size.y() * 0.9f, size.z() * 0.9f}, 0.06f);
    // The text lies at 0.14 beyond the girder's middle, just in front of its face at 0.125.
    AddStencil(mesh, spec.text, {-size.x() * 0.25f, size.y() * 0.12f, size.z() / 2 + 0.14f}, size.y() * 0.55f);
}

// Name, builder and default size. What the axes mean depends on the builder: the crane's 12 is its
// rope, and the boat's 1.3 only the height of its sides.
const PropKind Far[] = {
    {"Boat", Boat, {7, 1.3f, 2.6f}},    {"Ship", Ship, {80, 26, 14}},
    {"Steamer", Steamer, {84, 30, 15}}, {"Lighthouse", Lighthouse, {7, 30, 7}},
    {"Crane", Crane, {12, 26, 40}},     {"Silos", Silos, {30, 20, 8}},
    {"House", House, {10, 12, 8}},      {"Quay", Quay, {40, 4, 20}},
    {"Tree", Tree, {5, 8, 5}},          {"BridgeCrane", BridgeCrane, {15, 0.6f, 1.8f}},
};

} // namespace

// The span refers to a static array, so callers may keep it.
std::span<const PropKind> FarKinds() {
    return Far;
}

} // namespace shell
