#include "platform/drawing/Visible.h"

#include <algorithm>

namespace platform {

namespace {

bool IsWater(const DrawList::Instance& instance) {
    return instance.pattern == static_cast<float>(Pattern::Water);
}

/// Gives the extent of an instance in the world.
BoundingBox Place(const BoundingBox& extent, const DrawList::Instance& instance) {
    BoundingBox placed;
    for (int i = 0; i < 3; ++i) {
        const btVector3 row(instance.rows[i][0], instance.rows[i][1], instance.rows[i][2]);
        placed.center[i] = row.dot(extent.center) + instance.rows[i][3];
        placed.halfSize[i] = row.absolute().dot(extent.halfSize);
    }
    return placed;
}

/// The distance to the nearest point of a ball around the thing; below 0 within that.
float DistanceTo(const BoundingBox& thing, const core::Vector3& eye) {
    return thing.center.distance(eye) - thing.halfSize.length();
}

/// The extent of a thing and all places on a way.
BoundingBox Along(const BoundingBox& thing, const core::Vector3& way) {
    return {thing.center + way / 2, thing.halfSize + way.absolute() / 2};
}

/// The ground is the lowest foot of a wall: no shadow falls lower.
float GroundBelow(std::span<const BoundingBox> walls) {
    float ground = INFINITY;
    for (const BoundingBox& wall : walls) {
        ground = std::min(ground, wall.center.y() - wall.halfSize.y());
    }
    return ground;
}

/// The way from a thing to where its shadow ends at the latest.
core::Vector3 ShadowWay(const BoundingBox& thing, const core::Vector3& sunlight, float ground) {
    constexpr float FlattestLight = 0.2f;
    const float height = std::max(thing.center.y() + thing.halfSize.y() - ground, 0.0f);
    return sunlight * (height / std::max(-sunlight.y(), FlattestLight));
}

float FarAway(const RenderOptimizations& optimizations, const Projection& projection) {
    constexpr float Metres = 10; // in a picture that is twice as high as it is far away
    return optimizations.simplerMeshes ? Metres * optimizations.simplerFrom / std::abs(projection.y) : INFINITY;
}

} // namespace

void Visible::Choose(const DrawList& list, const Projection& projection, MeshStore& meshes, ShadowMap& shadows) {
    const bool seesWalls = projection.camera.layers >> list.occluders.layer & 1;
    _occlusion.Look(seesWalls ? list.occluders.boxes : std::span<const BoundingBox>(), projection);
    _leavesOutCells = list.optimizations.cells;
    _farAway = FarAway(list.optimizations, projection);
    instances.clear();
    ChooseSolids(list, projection, meshes, shadows);
    ChooseTranslucents(list, projection, meshes, shadows);
    marked.resize(std::max(marked.size(), list.silhouettes.size()));
    for (size_t i = 0; i < list.silhouettes.size(); ++i) {
        ChooseMarked(list, projection, meshes, list.silhouettes[i].layers, marked[i].targets);
        ChooseMarked(list, projection, meshes, list.silhouettes[i].blockers, marked[i].blockers);
    }
}

void Visible::ChooseSolids(const DrawList& list, const Projection& projection, MeshStore& meshes, ShadowMap& shadows) {
    const CameraView& camera = projection.camera;
    const Frustum picture(projection.viewProjection);
    const core::Vector3 sunlight = list.sun.direction.normalized();
    const bool hasGround = !list.occluders.boxes.empty();
    const float ground = GroundBelow(list.occluders.boxes);
    const auto isShading = [&](const BoundingBox& thing) {
        if (!shadows.Reaches(thing)) {
            return false;
        }
        if (!hasGround) {
            return true; // whatever it falls on
        }
        constexpr float SoftEdge = 0.15f;
        const core::Vector3 way = ShadowWay(thing, sunlight, ground);
        const BoundingBox wider{thing.center, thing.halfSize + core::Vector3(1, 1, 1) * SoftEdge};
        return picture.Sees(wider, way) && !_occlusion.Hides(Along(wider, way));
    };
    seen.clear();
    shading.clear();
    still.clear();
    stillSet = 0;
    for (const auto& [key, batch] : list.solid) {
        const Shape& shape = batch.shape;
        const BoundingBox& extent = meshes.BoundingBoxOf(shape.mesh);
        _placed.clear();
        for (const Instance& instance : batch.instances) {
            if (!(camera.layers >> instance.layer & 1)) {
                continue;
            }
            const BoundingBox place = Place(extent, instance);
            Placed placed{&instance, DistanceTo(place, camera.position), 0};
            if (IsSeen(place, picture)) {
                placed.uses |= Seen;
                shadows.Light(place);
            }
            if (camera.isOverlay || shape.finish == Finish::FarAway) {
                // throws no shadow
            } else if (shadows.KeepsStill() && instance.isStill) {
                placed.uses |= Still;
                stillSet += std::hash<const void*>()(shape.mesh.get());
            } else if (isShading(place)) {
                placed.uses |= Shading;
                shadows.Touch(place);
            }
            _placed.push_back(placed);
        }
        AddRuns(shape, Seen, _farAway, seen);
        AddRuns(shape, Shading, 0, shading);    // no shadow is so fine
        AddRuns(shape, Still, INFINITY, still); // the same from everywhere
    }
    std::ranges::sort(seen, {}, &Run::distance); // what hides others comes first, and these cost nothing
}

void Visible::ChooseMarked(const DrawList& list, const Projection& projection, MeshStore& meshes, uint32_t layers,
                           std::vector<Run>& runs) {
    runs.clear();
    for (const auto& [key, batch] : list.solid) {
        const BoundingBox& extent = meshes.BoundingBoxOf(batch.shape.mesh);
        _placed.clear();
        for (const Instance& instance : batch.instances) {
            if (layers & projection.camera.layers & 1u << instance.layer) {
                _placed.push_back(
                    {&instance, DistanceTo(Place(extent, instance), projection.camera.position), Marking});
            }
        }
        AddRuns(batch.shape, Marking, _farAway, runs);
    }
}

void Visible::ChooseTranslucents(const DrawList& list, const Projection& projection, MeshStore& meshes,
                                 ShadowMap& shadows) {
    const Frustum picture(projection.viewProjection);
    _translucents.clear();
    for (const DrawList::Translucent& source : list.translucent) {
        if (!(projection.camera.layers >> source.instance.layer & 1)) {
            continue;
        }
        const BoundingBox place = Place(meshes.BoundingBoxOf(source.shape.mesh), source.instance);
        if (IsSeen(place, picture)) {
            const auto& rows = source.instance.rows;
            const core::Vector3 at(rows[0][3], rows[1][3], rows[2][3]);
            _translucents.push_back({&source, at.distance(projection.camera.position)});
            shadows.Light(place);
        }
    }
    // Of what is faded, only the nearest surface is seen, so that its order doesn't matter.
    std::ranges::sort(_translucents, {}, [](const Translucent& it) {
        const bool isFaded = it.source->instance.isFaded;
        return std::tuple(isFaded ? it.source->shape.mesh.get() : nullptr, -it.distance, it.source);
    });
    water.clear();
    translucent.clear();
    faded.clear();
    const Shape* last = nullptr;
    for (const Translucent& it : _translucents) {
        const DrawList::Translucent& source = *it.source;
        std::vector<Run>& runs = source.instance.isFaded ? faded : IsWater(source.instance) ? water : translucent;
        const bool goesOn = !runs.empty() && runs.back().end == instances.size() && *last == source.shape;
        if (!goesOn) {
            runs.push_back({&source.shape, &source.shape.mesh, instances.size(), instances.size(), it.distance});
        }
        ++runs.back().end;
        instances.push_back(source.instance);
        last = &source.shape;
    }
}

/// Instances that are farther away go by the mesh's simpler twin, if it has one.
void Visible::AddRuns(const Shape& shape, Use use, float farAway, std::vector<Run>& runs) {
    const auto add = [&](const std::shared_ptr<const Mesh>& mesh, float from, float to) {
        Run run{&shape, &mesh, instances.size(), 0, INFINITY};
        for (const Placed& placed : _placed) {
            if (placed.uses & use && placed.distance >= from && placed.distance < to) {
                instances.push_back(*placed.instance);
                run.distance = std::min(run.distance, placed.distance);
            }
        }
        run.end = instances.size();
        if (run.end > run.first) {
            runs.push_back(run);
        }
    };
    const auto& simpler = shape.mesh->simpler;
    add(shape.mesh, -INFINITY, simpler ? farAway : INFINITY);
    if (simpler && !simpler->indices.empty()) {
        add(simpler, farAway, INFINITY);
    }
}

} // namespace platform
