/*
 * Answers questions about walkable ground with Detour: paths, reachability, short walks and random
 * places. The constructor checks the stored bytes, lets the Detour mesh point into them and sizes
 * the search for its polygons. Position queries first snap to a polygon with Nearest; FindPath and
 * CanReach then go through FindCorridor. Even const methods change the search state in _query, and
 * some the buffer _corridor, so calls on one mesh must not overlap.
 */
#include "bots/navigation/NavMesh.h"

#include "core/Errors.h"
#include "core/random/RandomProvider.h"

#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshQuery.h>

#include <boost/crc.hpp>

#include <algorithm>

namespace bots {

namespace {

// Detour's default filter gives all areas the same cost, so the search minimises distance. A
// polygon passes only if at least one of its flags is set.
const dtQueryFilter Everywhere;

core::Vector3 ToVector(const float* point) {
    return {point[0], point[1], point[2]};
}

/// Returns the mesh's only tile.
const dtMeshTile& TileOf(const dtNavMesh& mesh) {
    return *mesh.getTile(0);
}

constexpr size_t ChecksumBytes = 4;

// Computes the checksum again and compares the result with the whole input. The std::min keeps
// short input from underflowing: 3 bytes leave an empty tile, which then fails the size check.
std::vector<uint8_t> Open(std::span<const uint8_t> stored) {
    const auto tile = stored.first(stored.size() - std::min(stored.size(), ChecksumBytes));
    std::vector<uint8_t> opened(tile.begin(), tile.end());
    if (opened.size() < sizeof(dtMeshHeader) || !std::ranges::equal(NavMesh::AppendChecksum(opened), stored)) {
        throw core::FormatError("The navigation mesh is damaged");
    }
    return opened;
}

} // namespace

std::vector<uint8_t> NavMesh::AppendChecksum(std::vector<uint8_t> tile) {
    boost::crc_32_type checksum;
    checksum.process_bytes(tile.data(), tile.size());
    for (size_t i = 0; i < ChecksumBytes; ++i) {
        // Lowest byte first, whatever the platform's byte order: 0x12345678 is appended as 78 56
        // 34 12.
        tile.push_back(static_cast<uint8_t>(checksum.checksum() >> (8 * i)));
    }
    return tile;
}

// The members' declaration order matters: _tile is filled before the mesh is set up on it, and
// destroyed after the mesh and the query.
NavMesh::NavMesh(std::span<const uint8_t> stored)
    : _tile(Open(stored)), _mesh(dtAllocNavMesh(), dtFreeNavMesh), _query(dtAllocNavMeshQuery(), dtFreeNavMeshQuery) {
    constexpr int Borrowed = 0; // the mesh doesn't own the tile
    if (dtStatusFailed(_mesh->init(_tile.data(), static_cast<int>(_tile.size()), Borrowed))) {
        throw core::FormatError("The navigation mesh has an unsupported version");
    }
    constexpr int MinNodes = 4; // with fewer nodes, the query writes beyond its table
    const int polygons = TileOf(*_mesh).header->polyCount;
    // With a node for each polygon, a search can't end early for lack of nodes.
    _query->init(_mesh.get(), std::max(polygons + 1, MinNodes));
    _corridor.resize(static_cast<size_t>(polygons)); // no path crosses a polygon twice
}

NavMesh::~NavMesh() = default;

NavMesh::GroundPoint NavMesh::Nearest(const core::Vector3& point) const {
    // Searching a small box is faster, and nearly always enough.
    for (const float reach : {2.0f, 1e4f}) {
        // The box extends by this reach in both directions on each axis. A polygon still 0
        // afterwards means that nothing was found, and the larger box is tried.
        const float box[] = {reach, reach, reach};
        PolygonId polygon = 0;
        float nearest[3];
        _query->findNearestPoly(point.m_floats, box, &Everywhere, &polygon, nearest);
        if (polygon != 0) {
            return {polygon, ToVector(nearest)};
        }
    }
    throw core::ArgumentError("Invalid position.", "point");
}

std::span<const NavMesh::PolygonId> NavMesh::FindCorridor(const GroundPoint& from, const GroundPoint& to) const {
    int count = 0;
    _query->findPath(from.Polygon, to.Polygon, from.Point.m_floats, to.Point.m_floats, &Everywhere, _corridor.data(),
                     &count, static_cast<int>(_corridor.size()));
    const std::span<const PolygonId> found(_corridor.data(), static_cast<size_t>(count));
    // For a goal on a separate island, Detour returns a partial path towards it. Its last polygon
    // differs from the goal's, so it is dropped.
    const bool isComplete = count > 0 && found.back() == to.Polygon; // otherwise the path ends as close as possible
    return isComplete ? found : std::span<const PolygonId>();
}

std::vector<Waypoint> NavMesh::FindPath(const core::Vector3& from, const core::Vector3& to) const {
    const GroundPoint start = Nearest(from);
    const GroundPoint end = Nearest(to);
    const std::span<const PolygonId> corridor = FindCorridor(start, end);
    if (corridor.empty()) {
        return {};
    }
    const size_t maxPoints = 2 * corridor.size() + 2; // each polygon may be entered and left at a corner
    // Three floats per point: a corridor of 3 polygons gets room for 8 points, or 24 floats.
    std::vector<float> corners(3 * maxPoints);
    std::vector<unsigned char> flags(maxPoints);
    int count = 0;
    _query->findStraightPath(start.Point.m_floats, end.Point.m_floats, corridor.data(),
                             static_cast<int>(corridor.size()), corners.data(), flags.data(), nullptr, &count,
                             static_cast<int>(maxPoints));
    std::vector<Waypoint> path;
    for (size_t i = 0; i < static_cast<size_t>(count); ++i) {
        path.push_back({ToVector(&corners[3 * i]), (flags[i] & DT_STRAIGHTPATH_OFFMESH_CONNECTION) != 0});
    }
    // Replaces the snapped start with the caller's position. The cast assigns only the
    // coordinates, so IsLeap survives if the path begins with a leap.
    static_cast<core::Vector3&>(path.front()) = from;
    return path;
}

bool NavMesh::CanReach(const core::Vector3& from, const core::Vector3& to, float distance) const {
    const GroundPoint end = Nearest(to);
    // The cheap distance check comes first and can spare the path search: with a distance of 2, a
    // target 3 metres above the nearest ground fails at once.
    return end.Point.distance(to) < distance && !FindCorridor(Nearest(from), end).empty();
}

core::Vector3 NavMesh::Walk(const core::Vector3& from, const core::Vector3& to) const {
    constexpr int MaxPolygons = 32; // enough for a few metres
    const GroundPoint start = Nearest(from);
    PolygonId visited[MaxPolygons];
    int count = 0;
    float end[3];
    _query->moveAlongSurface(start.Polygon, start.Point.m_floats, to.m_floats, &Everywhere, end, visited, &count,
                             MaxPolygons);
    // Sliding along the surface doesn't adjust the height, so it is looked up on the last polygon
    // visited.
    _query->getPolyHeight(visited[count - 1], end, &end[1]);
    return ToVector(end);
}

core::Vector3 NavMesh::RandomPointNear(const core::Vector3& from, float radius, core::IRandomProvider& random) const {
    static thread_local core::IRandomProvider* source; // the query takes a plain function, which can't capture anything
    source = &random;
    // Several, because random points can be outside the radius if their polygon extends beyond it.
    constexpr int Attempts = 20;
    const GroundPoint start = Nearest(from);
    for (int i = 0; i < Attempts; ++i) {
        PolygonId polygon = 0;
        float point[3];
        const dtStatus status = _query->findRandomPointAroundCircle(
            start.Polygon, start.Point.m_floats, radius, &Everywhere, [] { return source->Value(); }, &polygon, point);
        // The distance counts from the caller's position, not from the snapped start. If the
        // nearest ground is 3 metres away and the radius is 2, all attempts fail and the start is
        // returned.
        if (dtStatusSucceed(status) && ToVector(point).distance(from) <= radius) {
            return ToVector(point);
        }
    }
    return start.Point;
}

std::vector<NavMesh::Edge> NavMesh::Edges() const {
    std::vector<Edge> edges;
    const dtMeshTile& tile = TileOf(*_mesh);
    for (int i = 0; i < tile.header->polyCount; ++i) {
        const dtPoly& polygon = tile.polys[i];
        const auto corner = [&](int index) { return ToVector(&tile.verts[3 * polygon.verts[index]]); };
        if (polygon.getType() == DT_POLYTYPE_OFFMESH_CONNECTION) {
            edges.push_back({corner(0), corner(1), EEdge::Link});
            continue;
        }
        for (int side = 0; side < polygon.vertCount; ++side) {
            // If polygons 0 and 1 share an edge, polygon 0 sees neighbour 2, which is above 0 + 1,
            // and adds it. Polygon 1 sees neighbour 1 and skips it.
            const int neighbour = polygon.neis[side]; // 1-based; 0 at a border
            if (neighbour <= i + 1 && neighbour != 0) {
                continue; // the neighbour has already added this edge
            }
            // The remainder closes the outline: side 2 of a triangle runs from corner 2 to corner
            // 0.
            edges.push_back(
                {corner(side), corner((side + 1) % polygon.vertCount), neighbour == 0 ? EEdge::Border : EEdge::Inner});
        }
    }
    return edges;
}

} // namespace bots
