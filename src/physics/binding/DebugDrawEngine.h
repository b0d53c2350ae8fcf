/*
 * Lets Bullet draw through its btIDebugDraw interface without knowing the engine. Bullet reads the
 * debug mode to decide what to draw, and then calls the methods below with shapes and colours. The
 * mode starts as DBG_NoDebug, so Bullet's own world drawing stays off until setDebugMode is
 * called. The drawing methods themselves don't check the mode, so code that calls them directly
 * draws regardless of it.
 */
#pragma once

#include "core/container/Implements.h"
#include "physics/binding/BUtility.h"

#include <LinearMath/btIDebugDraw.h>

namespace physics {

/// Draws the debug information of Bullet and the physics world with the engine's debug lines.
class DebugDrawEngine final : public core::Implements<btIDebugDraw> {
public:
    // Keeps a reference, so the lines must outlive this object.
    explicit DebugDrawEngine(platform::DebugLines& lines) : _lines(lines) {}

    void drawLine(const btVector3& from, const btVector3& to, const btVector3& color) override;
    void drawLine(const btVector3& from, const btVector3& to, const btVector3& fromColor,
                  const btVector3& toColor) override;
    // The corners are in world coordinates, and the box is parallel to the world's axes.
    void drawBox(const btVector3& bbMin, const btVector3& bbMax, const btVector3& color) override;
    /// Draws a box centred on the transform's origin. The corners only determine its size.
    void drawBox(const btVector3& bbMin, const btVector3& bbMax, const btTransform& trans,
                 const btVector3& color) override;
    void drawSphere(const btVector3& p, btScalar radius, const btVector3& color) override;
    void drawSphere(btScalar radius, const btTransform& trans, const btVector3& color) override;
    void drawTriangle(const btVector3& a, const btVector3& b, const btVector3& c, const btVector3&, const btVector3&,
                      const btVector3&, const btVector3& color, btScalar alpha) override;
    void drawTriangle(const btVector3& a, const btVector3& b, const btVector3& c, const btVector3& color,
                      btScalar alpha) override;
    void drawContactPoint(const btVector3& pointOnB, const btVector3& normalOnB, btScalar distance, int lifeTime,
                          const btVector3& color) override;
    // Sends Bullet's warnings to the log as errors.
    void reportErrorWarning(const char* text) override;
    void draw3dText(const btVector3& location, const char* text) override;
    // The mode is a combination of Bullet's DebugDrawModes flags, stored as it is.
    void setDebugMode(int debugMode) override { _debugMode = debugMode; }
    int getDebugMode() const override { return _debugMode; }
    void drawAabb(const btVector3& from, const btVector3& to, const btVector3& color) override;
    /// Draws the transform's axes in the colour used last.
    void drawTransform(const btTransform& trans, btScalar orthoLen) override;
    // `minAngle` and `maxAngle` are in radians, but `stepDegrees` is in degrees.
    void drawArc(const btVector3& center, const btVector3& normal, const btVector3& axis, btScalar radiusA,
                 btScalar radiusB, btScalar minAngle, btScalar maxAngle, const btVector3& color, bool drawSect,
                 btScalar stepDegrees) override;
    void drawSpherePatch(const btVector3& center, const btVector3& up, const btVector3& axis, btScalar radius,
                         btScalar minTh, btScalar maxTh, btScalar minPs, btScalar maxPs, const btVector3& color,
                         btScalar stepDegrees, bool drawCenter) override;
    // `halfHeight` doesn't include the round ends. `upAxis` is 0 for x, 1 for y and 2 for z, here
    // and in the next two methods.
    void drawCapsule(btScalar radius, btScalar halfHeight, int upAxis, const btTransform& trans,
                     const btVector3& color) override;
    void drawCylinder(btScalar radius, btScalar halfHeight, int upAxis, const btTransform& trans,
                      const btVector3& color) override;
    // The transform's origin is halfway between the tip and the base.
    void drawCone(btScalar radius, btScalar height, int upAxis, const btTransform& trans,
                  const btVector3& color) override;
    void drawPlane(const btVector3& planeNormal, btScalar planeConst, const btTransform& trans,
                   const btVector3& color) override;

private:
    // Every method that receives a colour must get its pen here, directly or through another
    // overload. Otherwise drawTransform would use an outdated colour.
    BUtility WithColor(const btVector3& color);

    platform::DebugLines& _lines;
    // The colour of the latest coloured call.
    platform::Color _color;
    int _debugMode = DBG_NoDebug;
};

} // namespace physics
