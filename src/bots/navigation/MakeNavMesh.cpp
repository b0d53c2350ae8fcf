#include "bots/navigation/MakeNavMesh.h"

#include "bots/navigation/NavMesh.h"
#include "core/Errors.h"
#include "core/text/Format.h"
#include "physics/PhysCollisionObject.h"
#include "physics/PhysTransform.h"
#include "physics/PhysWorld.h"
#include "players/bodies/Body.h"

#include <BulletCollision/CollisionShapes/btShapeHull.h>
#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/Recast.h>

#include <algorithm>
#include <cmath>
#include <memory>

namespace bots {

namespace {

// Sizes in metres.
constexpr float CellSize = 0.1f;
constexpr float CellHeight = 0.05f;
constexpr float MaxStep = 0.2f;
constexpr float Clearance = players::BodyConst::PlayerRadius + 0.1f; // extra room, because players cut corners slightly

constexpr float MaxSlopeDegrees = 50;

template <auto Free>
struct RecastDeleter {
    template <class T>
    void operator()(T* object) const {
        Free(object);
    }
};
using Columns = std::unique_ptr<rcHeightfield, RecastDeleter<rcFreeHeightField>>;
using OpenColumns = std::unique_ptr<rcCompactHeightfield, RecastDeleter<rcFreeCompactHeightfield>>;
using Contours = std::unique_ptr<rcContourSet, RecastDeleter<rcFreeContourSet>>;
using Polygons = std::unique_ptr<rcPolyMesh, RecastDeleter<rcFreePolyMesh>>;
using Heights = std::unique_ptr<rcPolyMeshDetail, RecastDeleter<rcFreePolyMeshDetail>>;

void Check(bool isDone) {
    if (!isDone) {
        throw core::Error("Cannot build the navigation mesh");
    }
}

/// The surfaces of solid objects as triangles. Each triangle takes up nine numbers in `Corners`.
class Triangles final : public btTriangleCallback {
public:
    void Add(const btCollisionShape& shape, const btTransform& pose) {
        _pose = pose;
        if (const auto* compound = dynamic_cast<const btCompoundShape*>(&shape)) {
            for (int i = 0; i < compound->getNumChildShapes(); ++i) {
                Add(*compound->getChildShape(i), pose * compound->getChildTransform(i));
            }
        } else if (const auto* convex = dynamic_cast<const btConvexShape*>(&shape)) {
            AddConvex(*convex);
        } else if (const auto* concave = dynamic_cast<const btConcaveShape*>(&shape)) {
            constexpr float Far = 1e6f;
            concave->processAllTriangles(this, {-Far, -Far, -Far}, {Far, Far, Far});
        }
    }

    std::vector<float> Corners;

private:
    void AddConvex(const btConvexShape& shape) {
        btShapeHull hull(&shape);
        hull.buildHull(shape.getMargin());
        for (int i = 0; i < hull.numIndices(); i += 3) {
            btVector3 triangle[3];
            for (int corner = 0; corner < 3; ++corner) {
                triangle[corner] = hull.getVertexPointer()[hull.getIndexPointer()[i + corner]];
            }
            processTriangle(triangle, 0, 0);
        }
    }

    void processTriangle(btVector3* triangle, int, int) override {
        for (int corner = 0; corner < 3; ++corner) {
            const btVector3 point = _pose * triangle[corner];
            Corners.insert(Corners.end(), {point.x(), point.y(), point.z()});
        }
    }

    btTransform _pose;
};

/// The ground as a grid of columns, from which the polygons are built.
class Ground {
public:
    explicit Ground(const std::vector<float>& corners) {
        const int triangles = static_cast<int>(corners.size() / 9);
        rcCalcBounds(corners.data(), triangles * 3, _low, _high);
        _low[1] -= CellHeight / 2; // otherwise rounding could put floors of the same height on different levels
        int width = 0;
        int depth = 0;
        rcCalcGridSize(_low, _high, CellSize, &width, &depth);
        const Columns solid(rcAllocHeightfield());
        Check(rcCreateHeightfield(&_log, *solid, width, depth, _low, _high, CellSize, CellHeight));

        std::vector<int> indices(corners.size() / 3);
        std::ranges::generate(indices, [i = 0]() mutable { return i++; });
        std::vector<unsigned char> areas(static_cast<size_t>(triangles));
        rcMarkWalkableTriangles(&_log, MaxSlopeDegrees, corners.data(), triangles * 3, indices.data(), triangles,
                                areas.data());
        Check(rcRasterizeTriangles(&_log, corners.data(), areas.data(), triangles, *solid, StepCells));
        rcFilterLedgeSpans(&_log, BodyCells, StepCells, *solid);
        rcFilterWalkableLowHeightSpans(&_log, BodyCells, *solid);
        Check(rcBuildCompactHeightfield(&_log, BodyCells, StepCells, *solid, *_open));
        Check(rcErodeWalkableArea(&_log, RadiusCells, *_open));
    }

    /// Removes all ground that isn't connected to any of the places.
    void RemoveUnreachable(const std::vector<core::Vector3>& places) {
        std::vector<Column> toVisit;
        std::vector<unsigned char> reached(static_cast<size_t>(_open->spanCount), RC_NULL_AREA);
        for (const core::Vector3& place : places) {
            toVisit.push_back(ColumnAt(place));
        }
        while (!toVisit.empty()) {
            const Column column = toVisit.back();
            toVisit.pop_back();
            if (_open->areas[column.span] == RC_NULL_AREA ||
                reached[static_cast<size_t>(column.span)] != RC_NULL_AREA) {
                continue;
            }
            reached[static_cast<size_t>(column.span)] = _open->areas[column.span];
            for (int side = 0; side < 4; ++side) {
                const int connection = rcGetCon(_open->spans[column.span], side);
                if (connection != RC_NOT_CONNECTED) {
                    const int x = column.x + rcGetDirOffsetX(side);
                    const int z = column.z + rcGetDirOffsetY(side);
                    toVisit.push_back({x, z, static_cast<int>(CellAt(x, z).index) + connection});
                }
            }
        }
        std::ranges::copy(reached, _open->areas);
    }

    Polygons ToPolygons() {
        // Sizes in cells.
        constexpr int MinRegion = 8;
        constexpr int RegionToMerge = 400;
        constexpr float MaxError = 1.3f;
        constexpr int MaxEdge = 120;
        Check(rcBuildDistanceField(&_log, *_open));
        Check(rcBuildRegions(&_log, *_open, 0, MinRegion, RegionToMerge));
        const Contours contours(rcAllocContourSet());
        Check(rcBuildContours(&_log, *_open, MaxError, MaxEdge, *contours));
        Polygons polygons(rcAllocPolyMesh());
        Check(rcBuildPolyMesh(&_log, *contours, DT_VERTS_PER_POLYGON, *polygons));
        return polygons;
    }

    /// Returns the heights within the polygons, for stairs and ramps.
    Heights HeightsOf(const rcPolyMesh& polygons) {
        constexpr float SampleDistance = 0.6f;
        Heights heights(rcAllocPolyMeshDetail());
        Check(rcBuildPolyMeshDetail(&_log, polygons, *_open, SampleDistance, CellHeight, *heights));
        return heights;
    }

private:
    static constexpr int StepCells = static_cast<int>(MaxStep / CellHeight + 0.5f);
    static constexpr int BodyCells = static_cast<int>(players::BodyConst::PlayerHeight / CellHeight + 0.5f);
    static constexpr int RadiusCells = static_cast<int>(Clearance / CellSize + 0.5f);

    struct Column {
        int x;
        int z;
        int span;
    };

    const rcCompactCell& CellAt(int x, int z) const { return _open->cells[x + z * _open->width]; }

    /// Returns the ground at this place. Throws if nobody can stand there.
    Column ColumnAt(const core::Vector3& place) const {
        const int x = static_cast<int>((place.x() - _low[0]) / CellSize);
        const int z = static_cast<int>((place.z() - _low[2]) / CellSize);
        if (x >= 0 && x < _open->width && z >= 0 && z < _open->height) {
            const rcCompactCell& cell = CellAt(x, z);
            for (int span = static_cast<int>(cell.index); span < static_cast<int>(cell.index + cell.count); ++span) {
                const float height = _low[1] + static_cast<float>(_open->spans[span].y) * CellHeight;
                if (_open->areas[span] != RC_NULL_AREA && std::abs(height - place.y()) < MaxStep) {
                    return {x, z, span};
                }
            }
        }
        throw core::ArgumentError(
            core::Format("There is no walkable ground at {0}, {1}, {2}.", place.x(), place.y(), place.z()), "places");
    }

    rcContext _log{false};
    float _low[3];
    float _high[3];
    OpenColumns _open{rcAllocCompactHeightfield()};
};

/// Returns the finished mesh, including its links, as the data that NavMesh stores, but still without the checksum.
std::vector<uint8_t> ToTile(const rcPolyMesh& polygons, const rcPolyMeshDetail& heights,
                            std::span<const NavLink> links) {
    constexpr unsigned char OneWay = 0;
    constexpr unsigned short Open = 1; // polygons and links without a flag are closed
    std::vector<float> ends;
    for (const NavLink& link : links) {
        ends.insert(ends.end(), {link.From.x(), link.From.y(), link.From.z(), link.To.x(), link.To.y(), link.To.z()});
    }
    const std::vector<float> linkRadii(links.size(), players::BodyConst::PlayerRadius);
    const std::vector<unsigned char> linkAreas(links.size(), RC_WALKABLE_AREA);
    const std::vector<unsigned char> linkDirections(links.size(), OneWay);
    const std::vector<unsigned short> flags(std::max(links.size(), static_cast<size_t>(polygons.npolys)), Open);

    dtNavMeshCreateParams params{};
    params.verts = polygons.verts;
    params.vertCount = polygons.nverts;
    params.polys = polygons.polys;
    params.polyAreas = polygons.areas;
    params.polyFlags = flags.data();
    params.polyCount = polygons.npolys;
    params.nvp = polygons.nvp;
    params.detailMeshes = heights.meshes;
    params.detailVerts = heights.verts;
    params.detailVertsCount = heights.nverts;
    params.detailTris = heights.tris;
    params.detailTriCount = heights.ntris;
    params.offMeshConVerts = ends.data();
    params.offMeshConRad = linkRadii.data();
    params.offMeshConFlags = flags.data();
    params.offMeshConAreas = linkAreas.data();
    params.offMeshConDir = linkDirections.data();
    params.offMeshConCount = static_cast<int>(links.size());
    params.walkableHeight = players::BodyConst::PlayerHeight;
    params.walkableRadius = Clearance;
    params.walkableClimb = MaxStep;
    params.cs = CellSize;
    params.ch = CellHeight;
    params.buildBvTree = true;
    std::copy_n(polygons.bmin, 3, params.bmin);
    std::copy_n(polygons.bmax, 3, params.bmax);

    unsigned char* data = nullptr;
    int size = 0;
    Check(dtCreateNavMeshData(&params, &data, &size));
    std::vector<uint8_t> tile(data, data + size);
    dtFree(data);
    return tile;
}

} // namespace

std::vector<uint8_t> MakeNavMesh(const physics::PhysWorldBullet& world, std::span<const core::Vector3> starts,
                                 std::span<const NavLink> links) {
    Triangles triangles;
    for (const auto& transform : world.Transforms()) {
        const auto& object = transform->CollisionObject();
        if (object && !object->IsTrigger()) {
            const btCollisionObject& native = object->NativeCollisionObject();
            triangles.Add(*native.getCollisionShape(), native.getWorldTransform());
        }
    }
    std::vector<core::Vector3> places(starts.begin(), starts.end());
    for (const NavLink& link : links) {
        places.insert(places.end(), {link.From, link.To});
    }
    Ground ground(triangles.Corners);
    ground.RemoveUnreachable(places);
    const Polygons polygons = ground.ToPolygons();
    return NavMesh::AppendChecksum(ToTile(*polygons, *ground.HeightsOf(*polygons), links));
}

} // namespace bots
