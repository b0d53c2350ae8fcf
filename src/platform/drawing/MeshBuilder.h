#pragma once

#include "platform/drawing/Color.h"
#include "platform/drawing/Mesh.h"
#include "platform/drawing/Patterns.h"

#include <LinearMath/btTransform.h>

namespace platform {

/// Puts painted parts together, so that a whole street takes two draw calls: one for what is plain, one for what has a
/// pattern. Metres; each part stands in the frame that was set last.
class MeshBuilder {
public:
    /// Chooses the paint for all parts until the next one.
    void Paint(const Color& color, float glow = 0);
    /// Chooses a pattern, which only flat sides can have.
    void Paint(const Color& color, Pattern pattern);

    void SetFrame(const btTransform& frame) { _frame = frame; }
    const btTransform& Frame() const { return _frame; }

    /// Adds a flat side by its corners in order, either way round: it is seen from where it looks.
    void AddSide(std::span<const core::Vector3> corners, const core::Vector3& outwards);
    void AddBox(const core::Vector3& center, const core::Vector3& size);
    /// Adds a box whose edges are cut off this far.
    void AddBlock(const core::Vector3& center, const core::Vector3& size, float edge);
    /// A round bar with flat ends.
    void AddBar(const core::Vector3& from, const core::Vector3& to, float radius, int sides = 8);
    struct Ring {
        float height;
        float radius;
    };
    /// Adds a part turned on a lathe around an upright axis, from the foot to the top.
    void AddRevolved(const core::Vector3& foot, std::span<const Ring> rings, int sides = 12);
    /// A flat outline, which must be convex, drawn out along z.
    void AddExtruded(std::span<const core::Vector2> outline, float fromZ, float toZ);

    /// Null when there is nothing of it.
    std::shared_ptr<const Mesh> TakePlain() { return Take(_plain); }
    std::shared_ptr<const Mesh> TakePatterned() { return Take(_patterned); }

private:
    static std::shared_ptr<const Mesh> Take(Mesh& mesh);
    void AddVertex(const core::Vector3& place, const core::Vector3& normal);
    /// Adds a triangle, turned so that it looks outwards.
    void AddTriangle(uint32_t a, uint32_t b, uint32_t c, const btVector3& outwards);
    Mesh& Target() { return _isPatterned ? _patterned : _plain; }

    btTransform _frame = btTransform::getIdentity();
    std::array<uint8_t, 4> _paint{255, 255, 255, 0};
    bool _isPatterned = false;
    Mesh _plain, _patterned;
};

} // namespace platform
