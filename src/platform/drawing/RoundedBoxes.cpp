#include "platform/drawing/RoundedBoxes.h"

#include "core/math/QuaternionUtility.h"

#include <array>
#include <cmath>

namespace platform::Meshes {

namespace {

/// Builds a rounded box. It consists of the eight corners of a sphere, moved apart, with twelve edges and six faces
/// between them.
class Carver {
public:
    Carver(Mesh& mesh, const RoundedBox& box)
        : _mesh(mesh),
          _box(box),
          _turn(core::QuaternionUtility::RotationYawPitchRollDeg(box.turn)),
          _steps(box.fineness),
          _first(static_cast<uint32_t>(mesh.vertices.size())) {}

    void Carve() {
        for (int corner = 0; corner < 8; ++corner) {
            AddCorner(corner);
        }
        if (_box.roundness >= 1) {
            return; // the corners touch, without edges or faces between them
        }
        for (int axis = 0; axis < 3; ++axis) {
            const int next = 1 << (axis + 1) % 3;
            const int last = 1 << (axis + 2) % 3;
            for (const int side : {0, next, last, next | last}) {
                AddEdge(axis, side);
            }
            for (const int side : {0, 1 << axis}) {
                const std::array<int, 3> pole = Toward(axis, _steps, 0);
                AddQuad(At(side, pole), At(side | next, pole), At(side | next | last, pole), At(side | last, pole));
            }
        }
    }

private:
    /// Returns a point on a rounded corner, as the number of steps towards each axis. The three numbers must add up to
    /// _steps.
    static std::array<int, 3> Toward(int axis, int steps, int nextSteps, int lastSteps = 0) {
        std::array<int, 3> lean{};
        lean[axis] = steps;
        lean[(axis + 1) % 3] = nextSteps;
        lean[(axis + 2) % 3] = lastSteps;
        return lean;
    }

    /// Returns the index of a vertex. `corner` has a bit for each axis, which is set if the corner is on the axis's
    /// positive side.
    uint32_t At(int corner, const std::array<int, 3>& lean) const {
        const int row = lean[0];
        return _first + corner * (_steps + 1) * (_steps + 2) / 2 + row * (_steps + 1) - row * (row - 1) / 2 + lean[1];
    }

    void AddCorner(int corner) {
        const btVector3 side(corner & 1 ? 1 : -1, corner & 2 ? 1 : -1, corner & 4 ? 1 : -1);
        for (int x = 0; x <= _steps; ++x) {
            for (int y = 0; x + y <= _steps; ++y) {
                AddVertex(side, btVector3(x, y, _steps - x - y).normalized() * side);
            }
        }
        for (int x = 0; x < _steps; ++x) {
            for (int y = 0; x + y < _steps; ++y) {
                const int z = _steps - x - y;
                AddTriangle(At(corner, {x, y, z}), At(corner, {x + 1, y, z - 1}), At(corner, {x, y + 1, z - 1}));
                if (z > 1) {
                    AddTriangle(At(corner, {x + 1, y, z - 1}), At(corner, {x + 1, y + 1, z - 2}),
                                At(corner, {x, y + 1, z - 1}));
                }
            }
        }
    }

    void AddEdge(int axis, int side) {
        for (int step = 0; step < _steps; ++step) {
            const std::array<int, 3> from = Toward(axis, 0, step, _steps - step);
            const std::array<int, 3> to = Toward(axis, 0, step + 1, _steps - step - 1);
            AddQuad(At(side, from), At(side, to), At(side | 1 << axis, to), At(side | 1 << axis, from));
        }
    }

    void AddVertex(const btVector3& side, const btVector3& direction) {
        const btVector3 half = _box.size / 2;
        const btVector3 rounded = half * std::max(_box.roundness, 1e-3f);
        btVector3 point = (half - rounded) * side + rounded * direction;
        const float width = std::lerp(1.0f, _box.top, point.y() / _box.size.y() + 0.5f);
        point *= btVector3(width, 1, width);
        // If the box gets narrower towards the top, its sides face slightly upwards.
        btVector3 normal = (direction / rounded).normalized();
        const float toX = normal.x() * normal.x(), toZ = normal.z() * normal.z();
        const float depth = (half.x() * toX + half.z() * toZ) / std::max(toX + toZ, 1e-6f);
        const float slope = (1 - _box.top) * depth / _box.size.y();
        normal += btVector3(0, slope * (1 - std::abs(normal.y())), 0);
        normal = quatRotate(_turn, normal.normalized());
        point = quatRotate(_turn, point) + _box.center;
        const uint8_t light = LightOf(direction);
        _mesh.vertices.push_back(
            {{point.x(), point.y(), point.z()}, {normal.x(), normal.y(), normal.z()}, {}, {light, light, light, 0}});
    }

    /// Returns the brightness of a vertex. Faces are darker than edges, where the paint has worn off.
    uint8_t LightOf(const btVector3& direction) const {
        constexpr float FlatnessOfEdge = 0.71f;
        const float flatness = direction.absolute()[direction.absolute().maxAxis()];
        const float edge = std::clamp((1 - flatness) / (1 - FlatnessOfEdge), 0.0f, 1.0f);
        return static_cast<uint8_t>(255 * std::clamp(_box.shade * (1 - _box.wear * (1 - edge)), 0.0f, 1.0f));
    }

    /// Adds a triangle that faces outwards, whatever the order of its corners.
    void AddTriangle(uint32_t a, uint32_t b, uint32_t c) {
        const auto point = [&](uint32_t i) { return ToVector(_mesh.vertices[i].position); };
        const btVector3 outwards = ToVector(_mesh.vertices[a].normal) + ToVector(_mesh.vertices[b].normal) +
                                   ToVector(_mesh.vertices[c].normal);
        if ((point(b) - point(a)).cross(point(c) - point(a)).dot(outwards) < 0) {
            std::swap(b, c);
        }
        _mesh.indices.insert(_mesh.indices.end(), {a, b, c});
    }

    void AddQuad(uint32_t a, uint32_t b, uint32_t c, uint32_t d) {
        AddTriangle(a, b, c);
        AddTriangle(a, c, d);
    }

    static btVector3 ToVector(const float (&v)[3]) { return {v[0], v[1], v[2]}; }

    Mesh& _mesh;
    const RoundedBox& _box;
    core::Quaternion _turn;
    int _steps;
    uint32_t _first;
};

} // namespace

std::shared_ptr<const Mesh> Of(std::span<const RoundedBox> boxes) {
    constexpr float Tiny = 0.05f;
    constexpr float WidthFactor = 0.8f; // reduces the roundness, because round ends with fewer segments look too thin
    Mesh mesh, simpler;
    for (const RoundedBox& box : boxes) {
        Carver(mesh, box).Carve();
        if (box.size[box.size.maxAxis()] > Tiny) {
            RoundedBox coarse = box;
            coarse.fineness = (box.fineness + 1) / 2;
            coarse.roundness *= coarse.fineness < box.fineness ? WidthFactor : 1;
            Carver(simpler, coarse).Carve();
        }
    }
    mesh.simpler = std::make_shared<const Mesh>(std::move(simpler));
    return std::make_shared<const Mesh>(std::move(mesh));
}

} // namespace platform::Meshes
