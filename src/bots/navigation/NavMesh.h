#pragma once

#include "core/math/Vectors.h"
#include "core/random/RandomProvider.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <vector>

class dtNavMesh;
class dtNavMeshQuery;

namespace bots {

/// A point on a path.
struct Waypoint : core::Vector3 {
    bool IsLeap = false; // the player must jump or drop from here to the next waypoint
};

/// A map's navigation mesh: polygons of walkable ground, and links over gaps. The same query always gives the same
/// result.
class NavMesh {
public:
    /// The category of the stored meshes. Each is stored under its map's name.
    static constexpr const char* ConfigKindFolder = "NavMeshes";

    /// Reads the output of MakeNavMesh. Throws if the data is damaged or has an unsupported version.
    explicit NavMesh(std::span<const uint8_t> stored);
    ~NavMesh();

    /// Appends a checksum to the mesh's data, because the indices in the data are used without further checks.
    static std::vector<uint8_t> AppendChecksum(std::vector<uint8_t> tile);

    /// Returns the shortest path, from exactly `from` to the ground nearest to `to`. Empty if there is none.
    std::vector<Waypoint> FindPath(const core::Vector3& from, const core::Vector3& to) const;

    /// Whether a path leads from the ground nearest to `from` to within `distance` of `to`.
    bool CanReach(const core::Vector3& from, const core::Vector3& to, float distance) const;

    /// Returns the end of a straight walk from the ground nearest to `from` towards `to`. It slides along the borders
    /// that are in its way.
    core::Vector3 Walk(const core::Vector3& from, const core::Vector3& to) const;

    /// Returns a random reachable place within the radius, or the ground nearest to `from` if it finds none.
    core::Vector3 RandomPointNear(const core::Vector3& from, float radius, core::IRandomProvider& random) const;

    enum class EEdge { Inner, Border, Link };
    struct Edge {
        core::Vector3 From;
        core::Vector3 To;
        EEdge Kind;
    };
    /// Returns all edges, for drawing the mesh.
    std::vector<Edge> Edges() const;

private:
    using PolygonId = uint32_t;
    struct GroundPoint {
        PolygonId Polygon;
        core::Vector3 Point; // on the polygon
    };

    /// Returns the nearest ground, at any distance.
    GroundPoint Nearest(const core::Vector3& point) const;
    /// Returns the polygons between two places. Empty if there is no path. Valid until the next call.
    std::span<const PolygonId> FindCorridor(const GroundPoint& from, const GroundPoint& to) const;

    std::vector<uint8_t> _tile; // the data that the mesh refers to
    std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> _mesh;
    std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> _query;
    mutable std::vector<PolygonId> _corridor;
};

} // namespace bots
