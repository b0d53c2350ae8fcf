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

/// A point of a path.
struct Waypoint : core::Vector3 {
    bool IsLeap = false; // the way on from here is a jump over a gap
};

/// Where bodies can walk on a map: polygons of ground, and links over gaps. Answers at once, always alike.
class NavMesh {
public:
    /// The category of the stored meshes, each under its map's name.
    static constexpr const char* ConfigKindFolder = "NavMeshes";

    /// Reads what MakeNavMesh has made. Damaged bytes are an error.
    explicit NavMesh(std::span<const uint8_t> stored);
    ~NavMesh();

    /// The mesh's data as it is stored: with a checksum, since every index in it is believed.
    static std::vector<uint8_t> Seal(std::vector<uint8_t> tile);

    /// The shortest way, from exactly `from` to the ground nearest to `to`. Empty when there is none.
    std::vector<Waypoint> FindPath(const core::Vector3& from, const core::Vector3& to) const;

    /// Whether a way leads from the ground nearest to `from` to within `distance` of `to`.
    bool CanReach(const core::Vector3& from, const core::Vector3& to, float distance) const;

    /// A random place that can be walked to and is no further away than the radius.
    core::Vector3 RandomPlaceNear(const core::Vector3& from, float radius, core::IRandomProvider& random) const;

    enum class EEdge { Inner, Border, Link };
    struct Edge {
        core::Vector3 From;
        core::Vector3 To;
        EEdge Kind;
    };
    /// The edges to draw.
    std::vector<Edge> Edges() const;

private:
    using PolygonId = uint32_t;
    struct Place {
        PolygonId Polygon;
        core::Vector3 Point; // on the polygon
    };

    /// The nearest ground, however far.
    Place Nearest(const core::Vector3& point) const;
    /// The polygons from one place to the other, until the next call. Empty when there is no way.
    std::span<const PolygonId> FindCorridor(const Place& from, const Place& to) const;

    std::vector<uint8_t> _tile; // what the mesh refers to
    std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> _mesh;
    std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> _query;
    mutable std::vector<PolygonId> _corridor;
};

} // namespace bots
