#pragma once

#include "core/math/Vectors.h"
#include "platform/drawing/flat/Texture.h"

#include <array>
#include <memory>
#include <vector>

namespace platform {

/// A rectangle within a texture: its upper left and lower right corners, as fractions of the texture's size.
struct TexturePart {
    core::Vector2 from{0, 0};
    core::Vector2 to{1, 1};
};

/// Flat sprites in the world: smoke, sparks, trails, and marks on walls. They share one texture, so a camera draws all
/// of them in one call.
struct ParticleBatch {
    /// A sprite that faces the camera, or lies flat on a surface.
    struct Billboard {
        core::Vector3 position;
        core::Vector3 right; // from the centre to the edge; in camera space unless isFlat is set
        core::Vector3 up;
        TexturePart part;
        uint32_t color; // packed by FlatList::Pack, premultiplied by alpha
        int layer;
        bool isFlat;
    };
    /// A strip whose broad side faces the camera. Where two strips meet, their ends have the same direction.
    struct Strip {
        struct End {
            core::Vector3 position;
            core::Vector3 direction;
            float width;
            float along; // position along the width of the texture part, from 0 to 1
            uint32_t color;
        };
        std::array<End, 2> ends;
        TexturePart part;
        int layer;
    };

    static constexpr size_t InitialCapacity = 4096; // large enough to avoid allocations during a match

    ParticleBatch() {
        billboards.reserve(InitialCapacity);
        strips.reserve(InitialCapacity / 4);
    }
    void Clear() {
        billboards.clear();
        strips.clear();
    }

    std::shared_ptr<const Texture> texture;
    std::vector<Billboard> billboards; // flat ones are drawn in this order, all others by distance
    std::vector<Strip> strips;
};

} // namespace platform
