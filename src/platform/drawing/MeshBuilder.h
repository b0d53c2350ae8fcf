#pragma once

#include "platform/drawing/Color.h"
#include "platform/drawing/Mesh.h"
#include "platform/drawing/Patterns.h"

#include <LinearMath/btTransform.h>

namespace platform {

/// Combines coloured parts into two meshes, one for plain parts and one for patterned ones, so that a whole street
/// takes two draw calls. Positions are in metres, relative to the frame that was set last.
class MeshBuilder {
public:
    /// Sets the colour of all following parts.
    void Paint(const Color& color, float glow = 0);
    /// Sets the colour and pattern of all following parts. Only flat sides can have a pattern.
    void Paint(const Color& color, Pattern pattern);

    void SetFrame(const btTransform& frame) { _frame = frame; }
    const btTransform& Frame() const { return _frame; }

    /// Adds a flat side. The corners may be clockwise or anticlockwise; the side is visible from where `outwards`
    /// points.
    void AddSide(std::span<const core::Vector3> corners, const core::Vector3& outwards);
    void AddBox(const core::Vector3& center, const core::Vector3& size);
    /// Adds a box with bevelled edges.
    void AddBlock(const core::Vector3& center, const core::Vector3& size, float edge);
    /// Adds a cylinder.
    void AddBar(const core::Vector3& from, const core::Vector3& to, float radius, int sides = 8);
    struct Ring {
        float height;
        float radius;
    };
    /// Adds a solid of revolution around an upright axis. The rings are its outline, starting at the bottom.
    void AddRevolved(const core::Vector3& foot, std::span<const Ring> rings, int sides = 12);
    /// Adds a convex outline, extruded along z.
    void AddExtruded(std::span<const core::Vector2> outline, float fromZ, float toZ);

    /// Return the mesh of all plain or all patterned parts, and remove it from the builder; null if there are none.
    std::shared_ptr<const Mesh> TakePlain() { return Take(_plain); }
    std::shared_ptr<const Mesh> TakePatterned() { return Take(_patterned); }

private:
    static std::shared_ptr<const Mesh> Take(Mesh& mesh);
    void AddVertex(const core::Vector3& position, const core::Vector3& normal);
    /// Adds a triangle with its corners in the order that makes it face outwards.
    void AddTriangle(uint32_t a, uint32_t b, uint32_t c, const btVector3& outwards);
    Mesh& Target() { return _isPatterned ? _patterned : _plain; }

    btTransform _frame = btTransform::getIdentity();
    std::array<uint8_t, 4> _paint{255, 255, 255, 0};
    bool _isPatterned = false;
    Mesh _plain, _patterned;
};

} // namespace platform
