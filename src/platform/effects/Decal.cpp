/*
 * Projects a picture onto nearby surfaces by building a mesh that follows them. Bake collects the
 * solid triangles of the scene, moves them into the space of the object, where its box is a unit
 * cube, clips them to that cube and joins the remains into one mesh. OnDraw then submits this mesh
 * with the object's transform, so the decal moves with its object but doesn't follow the surfaces.
 */
#include "platform/effects/Decal.h"

#include "platform/effects/EffectTextures.h"
#include "platform/scene/SceneTree.h"

namespace platform {

namespace {

using Polygon = std::vector<core::Vector3>;

/// Cuts off everything outside the unit cube around the origin.
void Clip(Polygon& polygon, Polygon& scratch) {
    // Cuts with one face of the cube at a time, and each cut works on the result of the last. An
    // edge from x = 0.3 to x = 0.7 has distances 0.2 and -0.2, so it is split halfway, at 0.5.
    for (int side = 0; side < 6 && !polygon.empty(); ++side) {
        const int axis = side / 2;
        const float sign = side % 2 ? -1.0f : 1.0f;
        const auto inside = [&](const core::Vector3& point) { return 0.5f - sign * point[axis]; };
        scratch.clear();
        for (size_t i = 0; i < polygon.size(); ++i) {
            const core::Vector3& a = polygon[i];
            const core::Vector3& b = polygon[(i + 1) % polygon.size()];
            const float insideA = inside(a), insideB = inside(b);
            if (insideA >= 0) {
                scratch.push_back(a);
            }
            if ((insideA >= 0) != (insideB >= 0)) {
                scratch.push_back(a.lerp(b, insideA / (insideA - insideB)));
            }
        }
        polygon.swap(scratch);
    }
}

core::Vector3 ToWorld(const DrawList::Instance& instance, const float (&point)[3]) {
    core::Vector3 position;
    for (int i = 0; i < 3; ++i) {
        const auto& row = instance.rows[i];
        position[i] = row[0] * point[0] + row[1] * point[1] + row[2] * point[2] + row[3];
    }
    return position;
}

// Splits the polygon into a fan around its first point: five points give 0 1 2, 0 2 3 and 0 3 4.
// This needs a convex polygon, which a clipped triangle always is.
void AddPolygon(Mesh& mesh, const Polygon& polygon, const core::Vector3& normal) {
    const auto first = static_cast<uint32_t>(mesh.vertices.size());
    for (const core::Vector3& point : polygon) {
        mesh.vertices.push_back({{point.x(), point.y(), point.z()},
                                 {normal.x(), normal.y(), normal.z()},
                                 {0.5f - point.x(), 0.5f - point.y()}});
    }
    for (uint32_t i = 2; i < polygon.size(); ++i) {
        mesh.indices.insert(mesh.indices.end(), {first, first + i - 1, first + i});
    }
}

} // namespace

Material Decal::Picture(std::string_view name, const Color& color) {
    const TexturePart part = EffectTextures::Find(name);
    Material material{color};
    material.texture = EffectTextures::Sheet();
    material.window.scale = part.to - part.from;
    material.window.offset = part.from;
    return material;
}

void Decal::Bake() {
    constexpr float MinFacing = 0.15f; // surfaces at a sharper angle would show streaks
    constexpr float Lift = 0.004f;     // metres off the surface
    DrawList seen;
    Object().Tree().Draw(seen);
    Mesh mesh;
    Polygon polygon, scratch;
    const core::Vector3 forward = Object().Forward();
    for (const auto& [key, batch] : seen.solid) {
        const Mesh& shape = *batch.shape.mesh;
        for (const DrawList::Instance& instance : batch.instances) {
            if (!(_layers >> instance.layer & 1)) {
                continue;
            }
            for (size_t i = 0; i + 2 < shape.indices.size(); i += 3) {
                const auto corner = [&](size_t at) {
                    return ToWorld(instance, shape.vertices[shape.indices[i + at]].position);
                };
                const core::Vector3 a = corner(0), b = corner(1), c = corner(2);
                core::Vector3 normal = (b - a).cross(c - a);
                // The length is checked first, because a triangle without area has no direction to
                // normalize. The second test also drops surfaces that face the other way, as their
                // product is negative.
                if (normal.length2() < 1e-12f || normal.normalize().dot(forward) < MinFacing) {
                    continue;
                }
                polygon.clear();
                for (const core::Vector3& point : {a, b, c}) {
                    // The lift is added in world space, so it doesn't depend on the scale of the
                    // box.
                    polygon.push_back(Object().ToLocal(point + normal * Lift));
                }
                Clip(polygon, scratch);
                if (polygon.size() > 2) {
                    // Unlike points, normals take the transposed basis, which keeps them
                    // perpendicular to the surface when the box is scaled unevenly.
                    AddPolygon(mesh, polygon, Object().Basis().transpose() * normal);
                }
            }
        }
    }
    // Stored even if nothing was hit: the decal then counts as baked, and OnDraw skips the empty
    // mesh.
    _mesh = std::make_shared<const Mesh>(std::move(mesh));
}

void Decal::OnDraw(DrawList& list) {
    if (_mesh && !_mesh->indices.empty()) {
        list.Add(_mesh, Object(), material);
    }
}

} // namespace platform
