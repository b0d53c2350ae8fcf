/*
 * Translates Bullet's drawing calls into calls of BUtility. A coloured call gets a short-lived pen
 * from WithColor, which also remembers the colour for drawTransform, since that receives none.
 * Overloads with a btTransform turn it into a pose first; the others pass world coordinates on.
 * Parameters that wireframe lines can't show, such as normals and transparency, are dropped.
 */
#include "physics/binding/DebugDrawEngine.h"

#include "core/logging/Logger.h"

namespace physics {

namespace {

// A btTransform has no scale of its own, so the pose keeps its default of 1.
BUtility::Pose PoseOf(const btTransform& trans) {
    return {trans.getOrigin(), trans.getRotation()};
}

} // namespace

// The pen copies the colour, so a later call with another colour doesn't affect a pen already in
// use.
BUtility DebugDrawEngine::WithColor(const btVector3& color) {
    _color = {color.x(), color.y(), color.z()};
    return {_lines, _color};
}

void DebugDrawEngine::drawLine(const btVector3& from, const btVector3& to, const btVector3& color) {
    WithColor(color).DrawLine(from, to);
}

// A debug line has one colour here, so the colour of the far end is ignored.
void DebugDrawEngine::drawLine(const btVector3& from, const btVector3& to, const btVector3& fromColor,
                               const btVector3&) {
    WithColor(fromColor).DrawLine(from, to);
}

void DebugDrawEngine::drawBox(const btVector3& bbMin, const btVector3& bbMax, const btVector3& color) {
    // The pose needs the centre and the box its half size: corners (2, 2, 2) and (4, 6, 8) give
    // the centre (3, 4, 5) and half size (1, 2, 3).
    WithColor(color).DebugDrawBox({(bbMin + bbMax) / 2}, (bbMax - bbMin) / 2);
}

void DebugDrawEngine::drawBox(const btVector3& bbMin, const btVector3& bbMax, const btTransform& trans,
                              const btVector3& color) {
    WithColor(color).DebugDrawBox(PoseOf(trans), (bbMax - bbMin) / 2);
}

void DebugDrawEngine::drawSphere(const btVector3& p, btScalar radius, const btVector3& color) {
    WithColor(color).DebugDrawSphere({p}, radius);
}

void DebugDrawEngine::drawSphere(btScalar radius, const btTransform& trans, const btVector3& color) {
    WithColor(color).DebugDrawSphere(PoseOf(trans), radius);
}

void DebugDrawEngine::drawTriangle(const btVector3& a, const btVector3& b, const btVector3& c, const btVector3&,
                                   const btVector3&, const btVector3&, const btVector3& color, btScalar alpha) {
    // Without the normals, this is the same as the flat triangle below.
    drawTriangle(a, b, c, color, alpha);
}

void DebugDrawEngine::drawTriangle(const btVector3& a, const btVector3& b, const btVector3& c, const btVector3& color,
                                   btScalar) {
    BUtility pen = WithColor(color);
    pen.DrawLine(a, b);
    pen.DrawLine(b, c);
    pen.DrawLine(c, a);
}

// Marks only the place of the contact. Its normal, distance and lifetime aren't shown.
void DebugDrawEngine::drawContactPoint(const btVector3& pointOnB, const btVector3&, btScalar, int,
                                       const btVector3& color) {
    constexpr float Radius = 0.2f;
    drawSphere(pointOnB, Radius, color);
}

void DebugDrawEngine::reportErrorWarning(const char* text) {
    // The text is an argument and not the format itself, so braces in a message from Bullet aren't
    // taken for placeholders.
    core::Logger::LogError("{0}", text);
}

void DebugDrawEngine::draw3dText(const btVector3&, const char*) {
    core::Logger::LogError("Not implemented");
}

void DebugDrawEngine::drawAabb(const btVector3& from, const btVector3& to, const btVector3& color) {
    drawBox(from, to, color);
}

void DebugDrawEngine::drawTransform(const btTransform& trans, btScalar orthoLen) {
    for (const int axis : {1, 0, 2}) {
        // The columns of the basis are the transform's axes in the world. Each line extends by
        // `orthoLen` to both sides of the origin, so it is twice as long in total.
        const btVector3 reach = trans.getBasis().getColumn(axis) * orthoLen;
        _lines.AddLine(trans.getOrigin() + reach, trans.getOrigin() - reach, _color);
    }
}

void DebugDrawEngine::drawArc(const btVector3& center, const btVector3& normal, const btVector3& axis, btScalar radiusA,
                              btScalar radiusB, btScalar minAngle, btScalar maxAngle, const btVector3& color,
                              bool drawSect, btScalar stepDegrees) {
    // The arc has no transform: its centre and directions must already be in world coordinates.
    WithColor(color).DebugDrawArc(center, normal, axis, radiusA, radiusB, minAngle, maxAngle, drawSect, stepDegrees);
}

void DebugDrawEngine::drawSpherePatch(const btVector3&, const btVector3&, const btVector3&, btScalar, btScalar,
                                      btScalar, btScalar, btScalar, const btVector3&, btScalar, bool) {
    core::Logger::LogError("Not implemented");
}

void DebugDrawEngine::drawCapsule(btScalar radius, btScalar halfHeight, int upAxis, const btTransform& trans,
                                  const btVector3& color) {
    WithColor(color).DebugDrawCapsule(PoseOf(trans), radius, halfHeight, upAxis);
}

void DebugDrawEngine::drawCylinder(btScalar radius, btScalar halfHeight, int upAxis, const btTransform& trans,
                                   const btVector3& color) {
    WithColor(color).DebugDrawCylinder(PoseOf(trans), radius, halfHeight, upAxis);
}

// Takes the full height, unlike drawCapsule and drawCylinder, which take half of it.
void DebugDrawEngine::drawCone(btScalar radius, btScalar height, int upAxis, const btTransform& trans,
                               const btVector3& color) {
    WithColor(color).DebugDrawCone(PoseOf(trans), radius, height, upAxis);
}

void DebugDrawEngine::drawPlane(const btVector3& planeNormal, btScalar planeConst, const btTransform& trans,
                                const btVector3& color) {
    // The normal and the constant describe the plane relative to `trans`, so the pose has to be
    // applied to them as well.
    WithColor(color).DebugDrawPlane(PoseOf(trans), planeNormal, planeConst);
}

} // namespace physics
