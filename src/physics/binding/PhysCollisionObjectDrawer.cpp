/*
 * Draws the outlines of a collision object's shapes through Bullet's debug drawing interface.
 * DrawGizmos chooses the colour from the object's state and splits a compound into its children,
 * then DrawShape picks the drawing call for each shape's type.
 */
#include "physics/binding/PhysCollisionObjectDrawer.h"

#include <btBulletCollisionCommon.h>

namespace physics::PhysCollisionObjectDrawer {

namespace {

const btVector3 GizmoColor(1, 0.92f, 0.016f);
const btVector3 GizmoColorTrigger(0, 0.92f, 0.016f);
constexpr float OutOfWorldShade = 0.25f;

// Bullet hands out the triangles one by one in the mesh's own coordinates, so the callback moves
// each corner into the world.
void DrawMesh(const btBvhTriangleMeshShape& mesh, const btTransform& pose, const btVector3& color, btIDebugDraw& draw) {
    struct Edges final : btTriangleCallback {
        void processTriangle(btVector3* corners, int, int) override {
            draw.drawTriangle(pose * corners[0], pose * corners[1], pose * corners[2], color, 1);
        }
        const btTransform& pose;
        const btVector3& color;
        btIDebugDraw& draw;

        Edges(const btTransform& pose, const btVector3& color, btIDebugDraw& draw)
            : pose(pose), color(color), draw(draw) {}
    } edges(pose, color, draw);
    // The query returns triangles within a box, so this one is large enough to include the whole
    // mesh.
    const btVector3 everywhere(BT_LARGE_FLOAT, BT_LARGE_FLOAT, BT_LARGE_FLOAT);
    mesh.processAllTriangles(&edges, -everywhere, everywhere);
}

} // namespace

void DrawGizmos(const APhysCollisionObject& object, btIDebugDraw& draw) {
    const btCollisionObject& native = object.NativeCollisionObject();
    btVector3 color = object.IsTrigger() ? GizmoColorTrigger : GizmoColor;
    // Rigid bodies outside the world appear at a quarter of the brightness: (1, 0.92, 0.016)
    // becomes (0.25, 0.23, 0.004). Other kinds keep their full colour.
    if (object.Kind == PhysObjectKind::Rigidbody && !object.IsInWorld()) {
        color *= OutOfWorldShade;
    }
    const btCollisionShape& shape = *native.getCollisionShape();
    if (!shape.isCompound()) {
        DrawShape(shape, native.getWorldTransform(), color, draw);
        return;
    }
    const auto& compound = static_cast<const btCompoundShape&>(shape);
    for (int i = 0; i < compound.getNumChildShapes(); ++i) {
        // A child's transform is relative to the compound, so the object's transform must come
        // first in the product. Only one level is split: a compound inside a compound draws
        // nothing.
        DrawShape(*compound.getChildShape(i), native.getWorldTransform() * compound.getChildTransform(i), color, draw);
    }
}

void DrawShape(const btCollisionShape& shape, const btTransform& pose, const btVector3& color, btIDebugDraw& draw) {
    switch (shape.getShapeType()) {
    case BOX_SHAPE_PROXYTYPE: {
        // Bullet stores a box's size without its collision margin, so the margin is added back to
        // show the full box.
        const btVector3 half = static_cast<const btBoxShape&>(shape).getHalfExtentsWithMargin();
        draw.drawBox(-half, half, pose, color);
        break;
    }
    case SPHERE_SHAPE_PROXYTYPE:
        draw.drawSphere(static_cast<const btSphereShape&>(shape).getRadius(), pose, color);
        break;
    case CAPSULE_SHAPE_PROXYTYPE: {
        const auto& capsule = static_cast<const btCapsuleShape&>(shape);
        draw.drawCapsule(capsule.getRadius(), capsule.getHalfHeight(), capsule.getUpAxis(), pose, color);
        break;
    }
    case TRIANGLE_MESH_SHAPE_PROXYTYPE:
        DrawMesh(static_cast<const btBvhTriangleMeshShape&>(shape), pose, color, draw);
        break;
    // Shapes of other types are left out silently.
    default:
        break;
    }
}

} // namespace physics::PhysCollisionObjectDrawer
