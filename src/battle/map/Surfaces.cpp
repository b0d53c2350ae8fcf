/*
 * Names the material of a piece of the map by going from the most specific clue to the most
 * general: a tag that isn't a map piece, then the prop that the piece stands for, then its tag,
 * and last the patterns of the area in front of it. The version for bullets only works out that
 * point in front and passes it on. The scenery behind these answers is loaded once and then kept,
 * so one object serves one map.
 */
#include "battle/map/Surfaces.h"

#include "core/Errors.h"
#include "physics/PhysTransform.h"
#include "shell/scenery/Scenery.h"

#include <algorithm>
#include <span>

namespace battle {

namespace {

using Row = std::pair<std::string_view, std::string_view>;

/// Words in the names of map pieces, and the props that they stand for. Pieces without such a word are walls or floors.
constexpr Row PropKinds[] = {
    {"Container", "Container"}, {"Crate", "Crates"},    {"Boxes", "Boxes"},    {"Rack", "Shelf"},
    {"Locker", "Locker"},       {"Bench", "Bench"},     {"Desk", "Bench"},     {"Pillar", "Pillar"},
    {"Rail", "Parapet"},        {"Parapet", "Parapet"}, {"Sill", "Parapet"},   {"Fence", "Parapet"},
    {"Rim", "Parapet"},         {"Shield", "Parapet"},  {"Support", "Crates"},
};

/// The materials of props. All others are metal.
constexpr Row PropMaterials[] = {{"Crates", "Wood"},     {"Boxes", "Wood"},      {"Shelf", "Wood"},
                                 {"Bench", "Wood"},      {"Sacks", "Textile"},   {"Planter", "Dirt"},
                                 {"Pillar", "Concrete"}, {"Parapet", "Concrete"}};
/// The materials of wall and floor patterns. All others are concrete.
constexpr Row PatternMaterials[] = {{"Boards", "Wood"}, {"Grid", "Metal"}, {"Sheets", "Metal"}};

std::string_view Find(std::span<const Row> rows, std::string_view name, std::string_view otherwise) {
    const auto found = std::ranges::find(rows, name, &Row::first);
    return found == rows.end() ? otherwise : found->second;
}

bool IsWithin(const SceneryArea& area, const core::Vector3& position) {
    for (int axis = 0; axis < 3; ++axis) {
        // The borders don't belong to the area, so a point exactly on a wall or floor plane
        // between two areas is in neither.
        if (position[axis] <= area.From[axis] || position[axis] >= area.To[axis]) {
            return false;
        }
    }
    return true;
}

} // namespace

const SceneryArea& AreaAt(const Scenery& scenery, const core::Vector3& position) {
    static const SceneryArea Anywhere;
    // The first match wins, so the order of the areas decides where they overlap. The result
    // refers into `scenery`, which must outlive it.
    const auto found =
        std::ranges::find_if(scenery.Areas, [&](const SceneryArea& area) { return IsWithin(area, position); });
    return found == scenery.Areas.end() ? Anywhere : *found;
}

std::string_view PropKindOf(std::string_view piece) {
    // The order of the rows decides, not the order of the words: "RackCrate" gives "Crates",
    // because that row comes before "Rack". Case matters.
    const auto found =
        std::ranges::find_if(PropKinds, [&](const Row& row) { return piece.find(row.first) != piece.npos; });
    return found == std::end(PropKinds) ? "" : found->second;
}

std::string_view MapSurfaces::Of(const std::string& piece, std::string_view tag,
                                 const core::Vector3& pointInFront) const {
    constexpr std::string_view Pieces[] = {"Floor", "Wall", "Beam", "Cover", "Stairs", "Bridge", "Ramp"};
    if (std::ranges::count(Pieces, tag) == 0) {
        return tag;
    }
    const shell::PropPlacement* placement = GetScenery().Solids.Find(piece);
    // A kind set in the scenery takes precedence over the name. A piece called "Crate2" without
    // one gives "Crates" and so "Wood", even if its tag is "Cover".
    const std::string_view kind =
        placement && !placement->Kind.empty() ? std::string_view(placement->Kind) : PropKindOf(piece);
    if (!kind.empty()) {
        return Find(PropMaterials, kind, "Metal");
    }
    if (tag == "Cover") {
        return "Metal";
    }
    if (tag == "Bridge" || tag == "Ramp") {
        return "Wood";
    }
    const SceneryArea& area = AreaAt(GetScenery(), pointInFront);
    if (tag == "Floor") {
        // The returned view may point into the stored scenery or, above, to the caller's tag, so
        // it must not outlive them.
        return area.Ground.empty() ? Find(PatternMaterials, area.FloorPattern, "Concrete") : area.Ground;
    }
    return tag == "Stairs" ? "Concrete" : Find(PatternMaterials, area.WallPattern, "Concrete");
}

std::string_view MapSurfaces::Of(const weapons::BulletContactData& contact) const {
    constexpr float FrontOffset = 0.05f; // metres in front of the surface, to find the area that the surface faces
    const core::Vector3 back = contact.Normal();
    // Moves the point off the surface, since a hit at height 0 is outside an area that starts at
    // 0, but 0.05 is inside. A zero normal can't be normalized and is used as it is.
    const core::Vector3 offset = back.fuzzyZero() ? back : core::Vector3(back.normalized() * FrontOffset);
    return Of(contact.Transform->Name, contact.Tag(), contact.Point + offset);
}

const Scenery& MapSurfaces::GetScenery() const {
    if (!_scenery) {
        const auto map = _map.GetContextConfigData();
        try {
            // Other errors pass through and leave `_scenery` empty, so the next call tries again.
            _scenery = map ? _reader.GetData<Scenery>(map->Id) : Scenery();
        } catch (const core::KeyNotFoundError&) {
            _scenery.emplace(); // the map has no scenery of its own
        }
    }
    return *_scenery;
}

} // namespace battle
