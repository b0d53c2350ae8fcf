#include "platform/drawing/Visible.h"

#include <algorithm>

namespace platform {

namespace {

bool IsWater(const DrawList::Instance& instance) {
    return instance.pattern == static_cast<float>(Pattern::Water);
}

/// Returns the bounds of an instance in world space.
BoundingBox BoundsOf(const BoundingBox& extent, const DrawList::Instance& instance) {
    BoundingBox placed;
    for (int i = 0; i < 3; ++i) {
        const btVector3 row(instance.rows[i][0], instance.rows[i][1], instance.rows[i][2]);
        placed.center[i] = row.dot(extent.center) + instance.rows[i][3];
        placed.halfSize[i] = row.absolute().dot(extent.halfSize);
    }
    return placed;
}

/// Returns the distance from the eye to a sphere around a box; negative inside the sphere.
float DistanceTo(const BoundingBox& bounds, const core::Vector3& eye) {
    return bounds.center.distance(eye) - bounds.halfSize.length();
}

/// Returns the average distance from the eye to the nearest and the farthest point of a box. In this order, the ground
/// and other large surfaces come after the objects in front of them.
float AverageDistance(const BoundingBox& bounds, const core::Vector3& eye) {
    const core::Vector3 away = (bounds.center - eye).absolute();
    core::Vector3 nearest = away - bounds.halfSize;
    nearest.setMax({0, 0, 0});
    return (nearest.length() + (away + bounds.halfSize).length()) / 2;
}

/// Returns the bounds of the space that a box passes through while it moves by `movement`.
BoundingBox Along(const BoundingBox& bounds, const core::Vector3& movement) {
    return {bounds.center + movement / 2, bounds.halfSize + movement.absolute() / 2};
}

/// Returns the height of the ground, which is assumed to be at the lowest point of the walls. No shadow falls below it.
float GroundBelow(std::span<const BoundingBox> walls) {
    float ground = INFINITY;
    for (const BoundingBox& wall : walls) {
        ground = std::min(ground, wall.center.y() - wall.halfSize.y());
    }
    return ground;
}

/// Returns the vector from an object to the farthest possible point of its shadow.
core::Vector3 ShadowMovement(const BoundingBox& bounds, const core::Vector3& sunlight, float ground) {
    constexpr float FlattestLight = 0.2f;
    const float height = std::max(bounds.center.y() + bounds.halfSize.y() - ground, 0.0f);
    return sunlight * (height / std::max(-sunlight.y(), FlattestLight));
}

float FarAway(const RenderOptimizations& optimizations, const Projection& projection) {
    // Distance from which simpler meshes are used, with a vertical field of view of 90 degrees.
    constexpr float Metres = 10;
    return optimizations.simplerMeshes ? Metres * optimizations.simplerFrom / std::abs(projection.y) : INFINITY;
}

} // namespace

void Visible::Choose(const DrawList& list, const Projection& projection, MeshStore& meshes, ShadowMap& shadows) {
    const bool seesWalls = projection.camera.layers >> list.occluders.layer & 1;
    _occlusion.SelectWalls(seesWalls ? list.occluders.boxes : std::span<const BoundingBox>(), projection);
    _isCulling = list.optimizations.culling;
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
    const auto isCasting = [&](const BoundingBox& bounds) {
        if (!shadows.Reaches(bounds)) {
            return false;
        }
        if (!hasGround) {
            return true; // the surfaces that the shadow might fall on are unknown
        }
        constexpr float SoftEdge = 0.15f;
        const core::Vector3 movement = ShadowMovement(bounds, sunlight, ground);
        const BoundingBox wider{bounds.center, bounds.halfSize + core::Vector3(1, 1, 1) * SoftEdge};
        return picture.Sees(wider, movement) && !_occlusion.Hides(Along(wider, movement));
    };
    seen.clear();
    casters.clear();
    staticCasters.clear();
    staticHash = 0;
    for (const auto& [key, batch] : list.solid) {
        const Shape& shape = batch.shape;
        const BoundingBox& extent = meshes.BoundingBoxOf(shape.mesh);
        _placed.clear();
        for (const Instance& instance : batch.instances) {
            if (!(camera.layers >> instance.layer & 1)) {
                continue;
            }
            const BoundingBox bounds = BoundsOf(extent, instance);
            Placed placed{&instance, DistanceTo(bounds, camera.position), 0};
            if (IsSeen(bounds, picture)) {
                placed.uses |= Seen;
                placed.averageDistance = AverageDistance(bounds, camera.position);
                shadows.AddReceiver(bounds);
            }
            if (camera.isOverlay || shape.finish == Finish::FarAway) {
                // casts no shadow
            } else if (shadows.HasStaticMap() && instance.isStatic) {
                placed.uses |= StaticCasting;
                staticHash += std::hash<const void*>()(shape.mesh.get());
            } else if (isCasting(bounds)) {
                placed.uses |= Casting;
                shadows.AddCaster(bounds);
            }
            _placed.push_back(placed);
        }
        AddRuns(shape, Seen, _farAway, seen);
        AddRuns(shape, Casting, 0, casters);                    // simpler meshes are good enough for shadows
        AddRuns(shape, StaticCasting, INFINITY, staticCasters); // cached shadows must not depend on the distance
    }
    std::ranges::sort(seen, {}, &Run::distance); // nearest first, so that hidden surfaces aren't shaded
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
                    {&instance, DistanceTo(BoundsOf(extent, instance), projection.camera.position), Marking});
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
        const BoundingBox bounds = BoundsOf(meshes.BoundingBoxOf(source.shape.mesh), source.instance);
        if (IsSeen(bounds, picture)) {
            const auto& rows = source.instance.rows;
            const core::Vector3 at(rows[0][3], rows[1][3], rows[2][3]);
            _translucents.push_back({&source, at.distance(projection.camera.position)});
            shadows.AddReceiver(bounds);
        }
    }
    // Of all faded objects, only the nearest surface is visible. Their order doesn't matter, so they are grouped by
    // mesh.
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

/// Adds the instances of a shape that are marked for `use`, e.g. for casting shadows. Those beyond the distance
/// `farAway` get the simpler mesh, if there is one.
void Visible::AddRuns(const Shape& shape, Use use, float farAway, std::vector<Run>& runs) {
    const auto add = [&](const std::shared_ptr<const Mesh>& mesh, float from, float to) {
        Run run{&shape, &mesh, instances.size(), 0, INFINITY};
        for (const Placed& placed : _placed) {
            if (placed.uses & use && placed.distance >= from && placed.distance < to) {
                instances.push_back(*placed.instance);
                run.distance = std::min(run.distance, placed.averageDistance);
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
