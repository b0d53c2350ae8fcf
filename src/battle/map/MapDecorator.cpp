/*
 * Turns the solid boxes of a map and the things listed in its scenery into merged meshes,
 * occluders and a light map. The constructor does nearly all the work in two passes. The first
 * collects blocks, walls and the places of decoration; the second adds geometry and lamps, and
 * needs those complete lists to leave out hidden surfaces and to find room for small details.
 * Geometry goes into mesh builders shared by all parts of a grid cell. Show then hands the meshes
 * to the scene, and Light computes the light map from the blocks and lamps.
 */
#include "battle/map/MapDecorator.h"

#include "battle/map/Surfaces.h"
#include "core/math/QuaternionUtility.h"
#include "core/text/StringConverter.h"
#include "platform/drawing/Views.h"
#include "shell/scenery/PropPlacements.h"
#include "shell/scenery/props/Parts.h"

#include <algorithm>
#include <cmath>

namespace battle {

using platform::Color;
using shell::KindOf;
using shell::PaintOf;
using shell::PropKind;
using shell::PropSpec;

namespace {

using core::Vector3;
using platform::Pattern;

constexpr float UpperStorey = 2.85f;
// DadoHeight and FootHeight are measured up from the lower border of an area, LedgeHeight down
// from the top of a piece. CutsOf divides sides at these heights and AddSection chooses paint by
// them, so both must use the same values.
constexpr float DadoHeight = 1.1f;
constexpr float FootHeight = 0.14f;
constexpr float LedgeHeight = 0.12f;
constexpr Color Foot{0.24f, 0.25f, 0.28f};
constexpr Color Pale{0.80f, 0.79f, 0.75f};

Pattern PatternOf(const std::string& name) {
    // Unknown names give the plain pattern instead of an error.
    return core::EnumFromName<Pattern>(name).value_or(Pattern::Plain);
}

Color Mixed(const Color& a, const Color& b, float share) {
    // A share of 0 gives `a` and 1 gives `b`. Alpha isn't mixed but keeps its default.
    return {std::lerp(a.r, b.r, share), std::lerp(a.g, b.g, share), std::lerp(a.b, b.b, share)};
}

/// Returns a detail that suits a wall, e.g. the bricks beneath its plaster, or a repair.
std::string_view WearOf(std::string_view pattern) {
    return pattern == "Sheets" ? "Plate" : pattern == "Boards" ? "Batten" : pattern == "Tiles" ? "Vent" : "Bricks";
}

float TopOf(const SolidPiece& piece) {
    return piece.center.y() + piece.size.y() / 2;
}

bool HasLedge(const SolidPiece& piece) {
    return piece.kind == "Floor" || piece.kind == "Stairs";
}

/// Returns where the sides of a piece are divided along an axis: at the borders of areas, and where a wall changes
/// colour.
std::vector<float> CutsOf(const Scenery& scenery, const SolidPiece& piece, int axis) {
    const float low = piece.center[axis] - piece.size[axis] / 2, high = piece.center[axis] + piece.size[axis] / 2;
    std::vector<float> cuts = {low, high};
    const auto cut = [&](float position) {
        // Leaves out cuts outside the piece or within a centimetre of its ends, which would only
        // make slivers.
        if (position > low + 0.01f && position < high - 0.01f) {
            cuts.push_back(position);
        }
    };
    // Areas aren't compared on the other axes, so a distant one can also add a cut. That costs an
    // extra section but doesn't change the shape. For a wall from 0 to 3 in an area with the same
    // heights, the cuts along y are 0, 0.14, 1.1 and 3.
    for (const SceneryArea& area : scenery.Areas) {
        cut(area.From[axis]);
        cut(area.To[axis]);
        if (axis == 1) {
            cut(area.From[1] + FootHeight);
            cut(area.From[1] + DadoHeight);
        }
    }
    if (axis == 1 && HasLedge(piece)) {
        cut(high - LedgeHeight);
    }
    std::ranges::sort(cuts);
    // Merges cuts that nearly coincide, such as the shared border of two areas. This needs the
    // sorted order, as std::unique compares neighbours only.
    const auto isSame = [](float a, float b) { return b - a < 0.005f; };
    cuts.erase(std::unique(cuts.begin(), cuts.end(), isSame), cuts.end());
    return cuts;
}

bool IsSurface(const SolidPiece& piece) {
    constexpr std::string_view Kinds[] = {"Floor", "Wall", "Beam", "Stairs", "Bridge", "Ramp"};
    return std::ranges::count(Kinds, piece.kind) > 0;
}

} // namespace

MapDecorator::MapDecorator(const Scenery& scenery, std::span<const SolidPiece> pieces) : _scenery(scenery) {
    for (const SolidPiece& piece : pieces) {
        // Lamps neither block light nor hide surfaces, so they make no block.
        if (piece.kind == "Lamp") {
            continue;
        }
        if (piece.isRotated) {
            // A slope blocks light as a row of steps but never enters _walls, because IsHidden
            // works with upright boxes.
            AddSlope(piece);
            continue;
        }
        // A surface whose name stands for a prop is drawn as that prop, which may not fill its
        // box. It still goes to the light map as a block, but must not hide the sides of its
        // neighbours.
        const bool isWall = IsSurface(piece) && PropKindOf(piece.name).empty();
        const Block block{piece.center - piece.size / 2, piece.center + piece.size / 2, !isWall,
                          piece.kind == "Stairs"};
        _blocks.push_back(block);
        if (isWall) {
            _walls.push_back(block);
        }
    }
    for (const PropPlacement& placement : scenery.Things) {
        // Metres; wider objects can't overlap decoration, because they are outside the map or high above it.
        constexpr float MaxWidth = 6;
        const Vector3 size = shell::SizeOf(placement, KindOf(placement.Kind));
        for (const btTransform& transform : shell::TransformsOf(placement)) {
            // The narrower side counts: a fence of 20 by 1 metres is kept, but an object of 10 by
            // 8 is not.
            if (std::min(size.x(), size.z()) < MaxWidth) {
                _decorations.emplace_back(transform, size);
            }
        }
    }
    // Must come after both loops above. AddSide asks IsHidden about all walls, and AddWear asks
    // HasRoom about all things, including those that are only built in the next line.
    std::ranges::for_each(pieces, [this](const SolidPiece& piece) { AddPiece(piece); });
    std::ranges::for_each(scenery.Things, [this](const PropPlacement& placement) { AddProps(placement); });
}

// Meant to be called once, because the occluders are moved out. Light still works afterwards, as
// it reads only the blocks and lamps.
void MapDecorator::Show(platform::SceneObject& parent, int32_t layer) {
    for (auto& [cell, builder] : _builders) {
        const bool isThin = std::get<bool>(cell);
        const Color color{1, 1, 1, isThin ? 0.995f : 1}; // an alpha below 1 means no shadow
        const auto show = [&](const std::shared_ptr<const platform::Mesh>& mesh, Pattern pattern) {
            if (mesh) {
                platform::SceneObject& part = parent.AddChild("Part");
                part.SetLayer(layer);
                part.Add<platform::MeshView>(mesh,
                                             platform::Material{.color = color, .pattern = pattern, .isStatic = true});
            }
        };
        // A cell can yield two meshes, because patterned and plain geometry need different
        // materials. A null mesh adds no part.
        show(builder.TakePatterned(), Pattern::Painted);
        show(builder.TakePlain(), Pattern::Plain);
    }
    platform::SceneObject& walls = parent.AddChild("Walls");
    walls.SetLayer(layer);
    walls.Add<platform::OccluderView>(std::move(_occluders));
}

platform::LightMap MapDecorator::Light() const {
    return LightOf(_blocks, _lamps, UpperStorey);
}

void MapDecorator::AddPiece(const SolidPiece& piece) {
    const PropPlacement* placement = _scenery.Solids.Find(piece.name);
    // A kind set in the scenery wins over the one derived from the piece's name. If both are
    // empty, the piece is drawn as a surface.
    const std::string_view kind =
        placement && !placement->Kind.empty() ? std::string_view(placement->Kind) : PropKindOf(piece.name);
    const Vector3 foot = piece.center - Vector3(0, piece.size.y() / 2, 0);
    if (piece.kind == "Lamp") {
        // Looks half a metre below the lamp, so that a lamp in the ceiling belongs to the room it
        // lights.
        const SceneryArea& area = AreaAt(_scenery, piece.center - Vector3(0, 0.5f, 0));
        const Vector3 light = shell::ToVector(area.Lamps);
        // Scales the paint so that its strongest channel is 1, while _lamps below gets the full
        // strength. Lamps of (2, 1, 0.5) give a paint of (1, 0.5, 0.25). The lower limit avoids a
        // division by zero in areas without light.
        const float brightest = std::max({light.x(), light.y(), light.z(), 0.01f});
        platform::MeshBuilder& builder = BuilderAt(piece.center);
        builder.SetFrame(btTransform(btQuaternion::getIdentity(), foot + Vector3(0, piece.size.y(), 0)));
        KindOf("StripLamp")
            .build(builder, {piece.size, {light.x() / brightest, light.y() / brightest, light.z() / brightest}});
        // The builder is shared by everything in its cell, and surfaces are added in world
        // coordinates, so the frame must be reset.
        builder.SetFrame(btTransform::getIdentity());
        _lamps.push_back({piece.center - Vector3(0, 0.3f, 0), light * KindOf("StripLamp").shine});
    } else if (!kind.empty()) {
        // Without a placement, the empty default makes AddProp use the area's colours.
        AddProp(KindOf(kind), {.size = piece.size}, btTransform(btQuaternion::getIdentity(), foot),
                placement ? *placement : PropPlacement());
    } else if (piece.isRotated) {
        AddRotatedSurface(piece);
    } else {
        AddSurface(piece);
    }
}

/// Adds a slope as steps that block light. With a single block, the light would change abruptly where the next storey
/// begins.
void MapDecorator::AddSlope(const SolidPiece& piece) {
    constexpr float Step = 0.25f; // greatest length of a step, in metres
    // Adding one keeps each step shorter than the limit and gives at least one step. A slope 3
    // metres long gets 13 steps of about 0.23.
    const int steps = static_cast<int>(piece.size.z() / Step) + 1;
    const btTransform transform(piece.rotation, piece.center);
    // Returns a point on the centre line of the upper face, from one end at 0 to the other at
    // `steps`.
    const auto edge = [&](int i) {
        const float along = piece.size.z() * (static_cast<float>(i) / static_cast<float>(steps) - 0.5f);
        return Vector3(transform * btVector3(0, piece.size.y() / 2, along));
    };
    // All steps reach down to the same level, a little below the lower end, so that even the
    // lowest one has some height.
    const float foot = std::min(edge(0).y(), edge(steps).y()) - Step;
    for (int i = 0; i < steps; ++i) {
        const Vector3 a = edge(i), b = edge(i + 1);
        // Blocks are aligned with the world's axes: the width is taken along x and the run along
        // z, so the piece must be tilted about x. The minimum and maximum keep the bounds in order
        // when the slope runs towards smaller z.
        _blocks.push_back({{a.x() - piece.size.x() / 2, foot, std::min(a.z(), b.z())},
                           {a.x() + piece.size.x() / 2, (a.y() + b.y()) / 2, std::max(a.z(), b.z())},
                           false,
                           true});
    }
}

void MapDecorator::AddSurface(const SolidPiece& piece) {
    // Only unrotated surfaces become occluders, as the entry has a centre and half the size but no
    // rotation.
    _occluders.push_back({piece.center, piece.size / 2});
    for (int axis = 0; axis < 3; ++axis) {
        AddSide(piece, axis, -1);
        AddSide(piece, axis, 1);
    }
}

/// Adds a slope with a pattern of boards, and with edges in the area's accent colour.
void MapDecorator::AddRotatedSurface(const SolidPiece& piece) {
    const SceneryArea& area = AreaAt(_scenery, piece.center + Vector3(0, piece.size.y(), 0));
    platform::MeshBuilder& builder = BuilderAt(piece.center);
    builder.SetFrame(btTransform(piece.rotation, piece.center));
    builder.Paint(Mixed(PaintOf("Oak"), PaintOf(area.Floor), 0.3f), Pattern::Boards);
    builder.AddBox({}, piece.size);
    builder.Paint(PaintOf(area.Accent), Pattern::Timber);
    // The edges stand out by 2 centimetres. On a slope 2 metres wide, one is centred at 0.96 and
    // spans from 0.90 to 1.02.
    for (const float side : {-1.0f, 1.0f}) {
        builder.AddBox({side * (piece.size.x() / 2 - 0.04f), piece.size.y() / 2 - 0.03f, 0},
                       {0.12f, 0.1f, piece.size.z()});
    }
    builder.SetFrame(btTransform::getIdentity());
}

void MapDecorator::AddSide(const SolidPiece& piece, int axis, float side) {
    // The two axes of the side's plane; on vertical sides, the first is y.
    const int u = axis == 1 ? 0 : 1, v = axis == 2 ? 0 : 2;
    const std::vector<float> us = CutsOf(_scenery, piece, u), vs = CutsOf(_scenery, piece, v);
    Vector3 outwards;
    outwards[axis] = side;
    // Neighbouring cuts bound one section each, so every section lies in one area and one colour
    // band, and its middle can stand for the whole.
    for (size_t i = 0; i + 1 < us.size(); ++i) {
        for (size_t j = 0; j + 1 < vs.size(); ++j) {
            std::array<Vector3, 4> corners;
            // Goes around the section, so corners 0 and 2 are opposite and their mean is the
            // middle. On vertical sides, corner 0 is at the bottom and corner 2 at the top, which
            // AddWear relies on.
            for (int corner = 0; corner < 4; ++corner) {
                corners[corner][axis] = piece.center[axis] + side * piece.size[axis] / 2;
                corners[corner][u] = us[i + (corner == 1 || corner == 2)];
                corners[corner][v] = vs[j + (corner >= 2)];
            }
            if (!IsHidden(corners, outwards)) {
                AddSection(piece, corners, outwards);
            }
        }
    }
}

void MapDecorator::AddSection(const SolidPiece& piece, const std::array<Vector3, 4>& corners, const Vector3& outwards) {
    const Vector3 middle = (corners[0] + corners[2]) / 2;
    // Looks slightly outside the piece, so that each side of a wall takes the colours of the room
    // it faces.
    const SceneryArea& area = AreaAt(_scenery, middle + outwards * 0.05f);
    // Height above the area's lower border. For a wall cut at 0, 0.14, 1.1 and 3, the middles are
    // 0.07, 0.62 and 2.05, which select the foot, the dado and the wall paint.
    const float height = middle.y() - area.From[1];
    const bool isTop = outwards.y() > 0;
    const bool isLedge = !isTop && HasLedge(piece) && middle.y() > TopOf(piece) - LedgeHeight;
    platform::MeshBuilder& builder = BuilderAt(middle);
    // The first match wins. Undersides are ceilings for all kinds, so they must be tested before
    // the cases for stairs and bridges.
    if (outwards.y() < 0) {
        builder.Paint(PaintOf(area.Ceiling), Pattern::Sheets);
    } else if (piece.kind == "Stairs" && (isTop || isLedge)) {
        const Color step = Mixed(Pale, PaintOf(area.Floor), 0.4f);
        builder.Paint(isTop ? step : Mixed(step, PaintOf(area.Accent), 0.75f), Pattern::Blocks);
    } else if (piece.kind == "Bridge") {
        builder.Paint(PaintOf("Wood"), Pattern::Boards);
    } else if (isTop && piece.kind == "Floor") {
        if (!area.Name.empty() && area.FloorPattern != "Boards") {
            // Comes before Paint, because the details may go to the same builder and change its
            // paint.
            AddFloorWear(corners);
        }
        builder.Paint(PaintOf(area.Floor), PatternOf(area.FloorPattern));
    } else if (isTop) {
        builder.Paint(Pale, Pattern::Blocks);
        // Returns early, because AddStrip adds the visible faces itself in place of the flat side.
        return AddStrip(corners, outwards, 0.05f);
    } else if (isLedge) {
        builder.Paint(PaintOf(area.Accent), Pattern::Stripes);
    } else if (height > 0 && height < FootHeight) {
        builder.Paint(Foot, Pattern::Plaster);
        return AddStrip(corners, outwards, 0.03f);
    } else if (height > 0 && height < DadoHeight && !area.Dado.empty()) {
        builder.Paint(PaintOf(area.Dado), PatternOf(area.WallPattern));
    } else {
        // Needed before Paint, as with the floor. A section that ends below the minimum height for
        // details gets none.
        AddWear(corners, outwards, area);
        builder.Paint(PaintOf(area.Wall), PatternOf(area.WallPattern));
    }
    builder.AddSide(corners, outwards);
}

void MapDecorator::AddStrip(const std::array<Vector3, 4>& corners, const Vector3& outwards, float out) {
    constexpr float Cap = 0.12f; // thickness of a strip on top of a wall, in metres
    const Vector3 middle = (corners[0] + corners[2]) / 2;
    const bool isTop = outwards.y() != 0;
    // Leads from an edge of the front back to the wall, or down over the wall's sides for a cap.
    const Vector3 back = isTop ? Vector3(0, -Cap, 0) : Vector3(outwards * -out);
    platform::MeshBuilder& builder = BuilderAt(middle);
    std::array<Vector3, 4> front;
    for (size_t i = 0; i < 4; ++i) {
        const Vector3 away = corners[i] - middle;
        const Vector3 aside(std::copysign(out, away.x()), 0, std::copysign(out, away.z()));
        // Moves the corner outwards and also away from the middle, but only within the plane. The
        // last factor removes the part along the normal: for a side facing x, just z is widened. A
        // wall top at height 3 from x = 0 to 4 becomes a cap at 3.05 from -0.05 to 4.05.
        front[i] = corners[i] + outwards * out + aside * (Vector3(1, 1, 1) - Vector3(outwards.absolute()));
    }
    builder.AddSide(front, outwards);
    // A cap on top of a wall shows all its edges, but a strip on a side shows only the upper one.
    for (size_t i = 0; i < 4; ++i) {
        const Vector3 a = front[i], b = front[(i + 1) % 4];
        // Points from the middle of the front to the middle of this edge, so it serves as the
        // direction the cap's edge faces.
        const Vector3 edge((a + b) / 2 - (middle + outwards * out));
        if (isTop || edge.y() > 0.01f) {
            const Vector3 side[] = {a, b, Vector3(b + back), Vector3(a + back)};
            builder.AddSide(side, isTop ? edge : Vector3(0, 1, 0));
        }
    }
}

void MapDecorator::AddWear(const std::array<Vector3, 4>& corners, const Vector3& outwards,
                           const shell::SceneryArea& area) {
    constexpr float Spacing = 4.2f; // metres of wall for each detail
    constexpr float MinHeight = 1.3f;
    // Horizontal direction along the wall. For a wall facing z, it is x.
    const Vector3 along = Vector3(0, 1, 0).cross(outwards);
    const float left = std::min(corners[0].dot(along), corners[2].dot(along));
    const float length = std::abs((corners[2] - corners[0]).dot(along));
    // Details start at MinHeight above the area, or at the section's own bottom if that is higher.
    const float bottom = std::max(corners[0].y(), area.From[1] + MinHeight);
    const float height = corners[2].y() - bottom;
    // Whether players can come close to the wall.
    const bool isNear = !area.Name.empty() && corners[0].y() < area.From[1] + MinHeight;
    // Rounds so that short walls stay bare: 2 metres give no detail, 6 give one and 7 give two.
    const int count = isNear ? static_cast<int>(length / Spacing + 0.4f) : 0;
    // The columns are the directions along the wall, up and outwards, so the z axis of a detail
    // points into the room.
    const btMatrix3x3 turn(along.x(), 0, outwards.x(), along.y(), 1, outwards.y(), along.z(), 0, outwards.z());
    const Vector3 wall = outwards * corners[0].dot(outwards);
    for (int i = 0; i < count; ++i) {
        // Derived from the position alone, so that a map looks the same each time it is built. The
        // multiple of `i` varies the details of one wall.
        const int seed = static_cast<int>(std::abs(left * 5 + corners[0].dot(outwards) * 11 + bottom * 3)) + 7 * i;
        // The detail that suits the wall is listed twice to make it more frequent. Chance must
        // stay below 1 for the index to remain within the four names.
        const std::string_view names[] = {"Vent", "Conduit", WearOf(area.WallPattern), WearOf(area.WallPattern)};
        const PropKind& kind = KindOf(names[static_cast<int>(4 * shell::Chance(seed + 3))]);
        const bool isAsHigh = kind.name == "Conduit";
        const Vector3 size(kind.size.x(), isAsHigh ? height : kind.size.y(), kind.size.z());
        // Gives each detail its own slot and keeps it in the middle half. With two details, the
        // first lies between 0.125 and 0.375 of the length and the second between 0.625 and 0.875.
        // This keeps them apart, since BuildAt doesn't enter them in _decorations.
        const float share = (static_cast<float>(i) + 0.25f + 0.5f * shell::Chance(seed)) / static_cast<float>(count);
        // A conduit fills the whole height, so it starts at the bottom. Others use the lower 60
        // percent of the free height. If the detail is too high, the result is meaningless, and
        // the next condition rejects it.
        const float foot = bottom + (height - size.y()) * 0.6f * shell::Chance(seed + 5);
        const btTransform transform(turn, wall + along * (left + share * length) + Vector3(0, foot, 0));
        if (height > 0.8f && size.y() <= height && HasRoom(transform, size)) {
            const Color paint = kind.name == "Bricks"   ? PaintOf("Brick")
                                : kind.name == "Batten" ? PaintOf(area.Wall)
                                                        : Mixed(PaintOf(area.Wall), PaintOf("Steel"), 0.35f);
            BuildAt(transform, kind, {size, paint, PaintOf(area.Accent), ""});
        }
    }
}

/// Adds manholes and drains on a wide grid.
void MapDecorator::AddFloorWear(const std::array<Vector3, 4>& corners) {
    constexpr float Spacing = 8; // metres between two points of the grid
    const float x0 = std::min(corners[0].x(), corners[2].x()), x1 = std::max(corners[0].x(), corners[2].x());
    const float z0 = std::min(corners[0].z(), corners[2].z()), z1 = std::max(corners[0].z(), corners[2].z());
    // Starts half a grid step from the border and stops a metre before the far one, so that the
    // random shift below can't move the origin off the floor. A floor of 20 metres gets two rows;
    // one of 5 metres or less gets none.
    for (float x = x0 + Spacing / 2; x < x1 - 1; x += Spacing) {
        for (float z = z0 + Spacing / 2; z < z1 - 1; z += Spacing) {
            const int seed = static_cast<int>(std::lround(std::abs(x * 5 + z * 17)));
            const PropKind& kind = KindOf(shell::Chance(seed) < 0.5f ? "Manhole" : "Drain");
            const btTransform at(btMatrix3x3::getIdentity(), {x + 2 * shell::Chance(seed + 1) - 1, corners[0].y(),
                                                              z + 2 * shell::Chance(seed + 2) - 1});
            if (HasRoom(at, kind.size)) {
                BuildAt(at, kind, {kind.size, {}, {}, ""});
            }
        }
    }
}

/// Whether an object fits here without overlapping other decoration.
bool MapDecorator::HasRoom(const btTransform& transform, const Vector3& size) const {
    constexpr float Gap = 0.2f; // metres that must be free between two objects
    return std::ranges::none_of(_decorations, [&](const auto& placement) {
        const auto& [other, otherSize] = placement;
        const bool isFlat = otherSize.y() == 0;
        // Treats every object with a height as wall-mounted: it extends forwards from its origin, by two metres at
        // most.
        const float before = isFlat ? 0 : std::min(otherSize.z(), 2.0f);
        const btVector3 all(isFlat ? otherSize.x() : std::max(otherSize.x(), otherSize.y()), otherSize.y(),
                            // A ring on the floor is as long as it is wide. Its size.z is only the width of its line.
                            isFlat ? std::max(otherSize.x(), otherSize.z()) : otherSize.z());
        // The other object's centre in world space: half its height up and, if it is wall-mounted,
        // half its depth forwards.
        const btVector3 middle = other * (btVector3(0, all.y(), before) / 2);
        // Half the size of the other object's bounding box, measured along this object's axes. It
        // can exceed the object itself when that is turned, so the test errs towards finding no
        // room.
        const btVector3 reach = transform.getBasis().transposeTimes(other.getBasis()).absolute() * (all / 2);
        // Distance between the centres in this object's frame. This object also extends up and
        // forwards from its origin.
        const btVector3 away = transform.invXform(middle) - btVector3(0, size.y(), size.z()) / 2;
        // Negative on all three axes means too close. Two objects 1 metre wide side by side need
        // 1.2 metres between their centres.
        const btVector3 apart = away.absolute() - reach - size / 2 - btVector3(Gap, Gap, Gap);
        return apart.x() < 0 && apart.y() < 0 && apart.z() < 0;
    });
}

void MapDecorator::AddProps(const PropPlacement& placement) {
    const PropKind& kind = KindOf(placement.Kind);
    for (const btTransform& transform : shell::TransformsOf(placement)) {
        AddProp(kind, {.size = shell::SizeOf(placement, kind)}, transform, placement);
    }
}

void MapDecorator::AddProp(const PropKind& kind, PropSpec spec, const btTransform& transform,
                           const PropPlacement& placement) {
    // Looks slightly above and in front of the origin, because a prop on a floor or wall sits
    // right on the border of its area.
    const SceneryArea& area = AreaAt(_scenery, transform * btVector3(0, 0.3f, 0.2f));
    // Colours left empty in the placement come from the area, so that props match their
    // surroundings by default.
    spec.paint = PaintOf(placement.Paint.empty() ? area.Goods : placement.Paint);
    spec.accent = PaintOf(placement.Accent.empty() ? area.Accent : placement.Accent);
    spec.text = placement.Text;
    BuildAt(transform, kind, spec);
    if (kind.shine > 0) {
        const Color& paint = spec.paint;
        // A shining prop also lights the map in its paint's colour. The lamp lies in front of the
        // prop in the prop's own frame, so it turns with it.
        _lamps.push_back(
            {transform * btVector3(0, kind.lampHeight, 0.3f), Vector3(paint.r, paint.g, paint.b) * kind.shine});
    }
}

void MapDecorator::BuildAt(const btTransform& transform, const PropKind& kind, const shell::PropSpec& spec) {
    // The origin alone chooses the cell, so a prop that crosses a border stays in one mesh. Thin
    // props have a separate builder, because Show gives them no shadow.
    platform::MeshBuilder& builder = BuilderAt(transform.getOrigin(), kind.isThin);
    builder.SetFrame(transform);
    kind.build(builder, spec);
    builder.SetFrame(btTransform::getIdentity());
}

bool MapDecorator::IsHidden(const std::array<Vector3, 4>& corners, const Vector3& outwards) const {
    // Tests just outside the surface, so that a piece can't hide its own sides.
    const Vector3 middle = (corners[0] + corners[2]) / 2 + outwards * 0.01f;
    return std::ranges::any_of(_walls, [&](const Block& wall) {
        // A single wall must cover the whole section; one covered by two walls together is still
        // drawn. Corners are first drawn 2 percent towards the middle, so that a section ending
        // flush with the wall also counts as covered.
        return wall.Contains(middle) && std::ranges::all_of(corners, [&](const Vector3& corner) {
                   return wall.Contains(corner.lerp(middle, 0.02f) + outwards * 0.01f);
               });
    });
}

platform::MeshBuilder& MapDecorator::BuilderAt(const Vector3& position, bool isThin) {
    constexpr float Cell = 8; // metres; parts in the same cell are culled together
    // Rounds down instead of towards zero, or the cells on both sides of zero would merge: x = -3
    // belongs to cell -1 and x = 3 to cell 0. A new cell gets its builder on first use. AddSection
    // holds a reference while AddWear may add cells, so the container must keep references valid
    // when it grows.
    return _builders[{static_cast<int>(std::floor(position.x() / Cell)),
                      static_cast<int>(std::floor(position.z() / Cell)), isThin}];
}

} // namespace battle
