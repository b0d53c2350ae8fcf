#pragma once

#include "platform/drawing/Color.h"
#include "platform/drawing/flat/Flat.h"
#include "platform/drawing/flat/Texture.h"

#include <memory>
#include <span>

namespace platform {

struct FlatVertex {
    Vector2 position; // pixels from the picture's lower left corner
    Vector2 texture;  // texels from the texture's upper left corner
    uint32_t color;
};

/// Everything that is drawn flat on the screen, in drawing order.
class FlatList {
public:
    struct Batch {
        std::shared_ptr<const Texture> texture;
        size_t end; // index after its last vertex
    };

    /// Adds a quad. The corners must be in order around its edge.
    void AddQuad(const std::shared_ptr<const Texture>& texture, const FlatVertex (&corners)[4]) {
        if (_batches.empty() || _batches.back().texture != texture) {
            _batches.push_back({texture, 0});
        }
        _vertices.insert(_vertices.end(), corners, corners + 4);
        _batches.back().end = _vertices.size();
    }
    /// Removes everything, but keeps the memory for the next frame.
    void Clear() {
        _vertices.clear();
        _batches.clear();
    }

    const std::vector<FlatVertex>& Vertices() const { return _vertices; }
    const std::vector<Batch>& Batches() const { return _batches; }

    static uint32_t Pack(const Color& color) {
        const auto part = [](float share, int shift) {
            return static_cast<uint32_t>(std::clamp(share, 0.0f, 1.0f) * 255 + 0.5f) << shift;
        };
        return part(color.r, 0) | part(color.g, 8) | part(color.b, 16) | part(color.a, 24);
    }

private:
    std::vector<FlatVertex> _vertices;
    std::vector<Batch> _batches;
};

} // namespace platform
