#pragma once

#include "core/math/Vectors.h"
#include "platform/drawing/flat/Texture.h"

#include <array>
#include <memory>
#include <vector>

namespace platform {

/// A part of a texture: its upper left and its lower right corner, as parts of the whole.
struct TexturePart {
    core::Vector2 from{0, 0};
    core::Vector2 to{1, 1};
};

/// What floats in the world without a body: smoke, sparks, trails, marks on walls. One texture holds all its pictures,
/// so a camera shows it in one go.
struct ParticleBatch {
    /// A picture that looks at whoever sees it, or that lies somewhere.
    struct Speck {
        core::Vector3 place;
        core::Vector3 right; // from its middle to its edge; as the camera sees it, if it looks at the camera
        core::Vector3 up;
        TexturePart part;
        uint32_t color; // packed like the colours of Ink
        int layer;
        bool isLying;
    };
    /// A strip that turns its broad side to whoever sees it. Pieces that meet look the same way where they do.
    struct Band {
        struct End {
            core::Vector3 place;
            core::Vector3 way;
            float width;
            float along; // which part of the picture's width is here, from 0 to 1
            uint32_t color;
        };
        std::array<End, 2> ends;
        TexturePart part;
        int layer;
    };

    static constexpr size_t Usual = 4096; // so many need no more memory in play

    ParticleBatch() {
        specks.reserve(Usual);
        bands.reserve(Usual / 4);
    }
    void Clear() {
        specks.clear();
        bands.clear();
    }

    std::shared_ptr<const Texture> texture;
    std::vector<Speck> specks; // in any order
    std::vector<Band> bands;
};

} // namespace platform
