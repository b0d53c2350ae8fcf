/*
 * Finds the closest triangle that a ray hits from the front. The raycast passes each collider the
 * distance of the best hit so far, so a later one can only replace it by being at least as near.
 * Each collider tests its bounding sphere before it goes through its triangles.
 */
#include "platform/collision/Collider.h"

#include <algorithm>

namespace platform {

namespace {

btVector3 PositionOf(const Vertex& vertex) {
    return {vertex.position[0], vertex.position[1], vertex.position[2]};
}

} // namespace

std::optional<RayHit> Colliders::Raycast(const core::Vector3& origin, const core::Vector3& direction, float metres,
                                         uint32_t layers) const {
    std::optional<RayHit> nearest;
    const float length = direction.length();
    // Written this way round, the test also rejects NaN.
    if (!(length > 0)) {
        return nearest;
    }
    for (const Collider* collider : _all) {
        if (layers >> collider->Object().Layer() & 1) {
            collider->Hit(origin, direction / length, nearest ? nearest->distance : metres, nearest);
        }
    }
    return nearest;
}

Collider::Collider(Colliders& colliders, std::shared_ptr<const Mesh> shape)
    : _colliders(colliders), _shape(std::move(shape)), _bounds(BoundingSphereOf(*_shape)) {}

void Collider::Hit(const core::Vector3& origin, const core::Vector3& direction, float metres,
                   std::optional<RayHit>& nearest) const {
    const btMatrix3x3& basis = Object().Basis();
    const btVector3 toMiddle = Object().ToWorld(_bounds.center) - origin;
    // The point of the ray that is closest to the sphere's centre, kept between its start and its
    // end.
    const float ahead = std::clamp(toMiddle.dot(direction), 0.0f, metres);
    const btMatrix3x3 columns = basis.transpose();
    // The squared lengths of the basis columns are the squared scales of the axes. The largest one
    // makes the sphere big enough for uneven scaling.
    const float scale2 = std::max({columns[0].length2(), columns[1].length2(), columns[2].length2()});
    if (toMiddle.distance2(direction * ahead) > _bounds.radius * _bounds.radius * scale2 || basis.determinant() == 0) {
        return;
    }
    // The ray is transformed into the mesh's space. Distances along it remain in world units.
    const btMatrix3x3 toLocal = basis.inverse();
    const btVector3 start = toLocal * (origin - Object().Position());
    const btVector3 localDirection = toLocal * direction;
    for (size_t i = 0; i + 2 < _shape->indices.size(); i += 3) {
        const btVector3 a = PositionOf(_shape->vertices[_shape->indices[i]]);
        const btVector3 ab = PositionOf(_shape->vertices[_shape->indices[i + 1]]) - a;
        const btVector3 ac = PositionOf(_shape->vertices[_shape->indices[i + 2]]) - a;
        const btVector3 normal = ab.cross(ac);
        const float against = -normal.dot(localDirection);
        // Skips triangles seen from behind or edge-on, and those without area, so the division
        // below is never by zero.
        if (against <= 0) {
            continue;
        }
        const btVector3 fromA = start - a;
        const btVector3 aside = fromA.cross(localDirection);
        // These are the weights of the second and third corners, multiplied by `against`.
        // Comparing them with `against` saves a division.
        const float b = ac.dot(aside), c = -ab.dot(aside);
        const float distance = normal.dot(fromA) / against;
        if (b >= 0 && c >= 0 && b + c <= against && distance >= 0 && distance <= metres) {
            metres = distance;
            // The inverse transpose keeps the normal perpendicular to the surface under uneven
            // scaling. RayHit holds a reference, so it can't be assigned, only constructed anew.
            nearest.emplace(
                RayHit{Object(), origin + direction * distance, (toLocal.transpose() * normal).normalized(), distance});
        }
    }
}

} // namespace platform
