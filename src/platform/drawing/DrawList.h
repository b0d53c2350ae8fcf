#pragma once

#include "platform/drawing/Atmosphere.h"
#include "platform/drawing/Color.h"
#include "platform/drawing/Mesh.h"
#include "platform/drawing/ParticleBatch.h"
#include "platform/drawing/Patterns.h"
#include "platform/drawing/PostEffects.h"
#include "platform/drawing/RenderOptimizations.h"
#include "platform/drawing/flat/FlatList.h"
#include "platform/scene/SceneObject.h"

#include <optional>
#include <span>
#include <string>
#include <tuple>
#include <unordered_map>

namespace platform {

/// The part of a texture that a surface shows: the texture's place * scale + offset. A sheet of moving pictures shows
/// one of them, and some of the next.
struct TextureWindow {
    Vector2 scale{1, 1};
    Vector2 offset;
    Vector2 nextOffset;
    float nextShare = 0;

    /// The window on one picture of a sheet; time counts in pictures, row by row from the top.
    static TextureWindow OfSheet(int rows, int columns, float time);
};

/// How one object looks; each has a material of its own, so all can be changed at any time.
struct Material {
    Color color;
    Pattern pattern = Pattern::Plain;
    float glow = 0;                         // light of its own, 1 shows the plain colour at any light
    std::shared_ptr<const Texture> texture; // multiplies the colour; has holes where it is clear
    TextureWindow window;
    float dissolved = 0;  // the part that has crumbled away, with glowing edges
    bool isStill = false; // neither the material nor its object ever changes, so that its shadow is drawn once
    bool isFaded = false; // otherwise solid: one sees the world through it, but none of what it hides of its own kind
};

constexpr uint32_t AllLayers = ~0u;

struct CameraView {
    core::Vector3 position;
    core::Quaternion rotation;
    float fieldOfView = 60; // degrees from bottom to top
    float nearest = 0.1f;
    float farthest = 400;
    uint32_t layers = AllLayers; // a bit for each layer whose objects it sees
    bool hasSky = true;          // otherwise what is empty is left clear
    std::shared_ptr<const Texture> target;
    uint64_t looks = 0;     // sums up all that it sees: a target that shows that already is kept; 0 is always new
    int order = 0;          // the lower ones see first
    bool isOverlay = false; // shows what it sees before all that earlier cameras saw
};

/// What lights a place besides its sun, seen from above: red, green and blue of its lamps, at half their strength, then
/// how much it sees of the sky. Without one, there is nothing but sky.
struct LightMap {
    std::shared_ptr<const Texture> texture; // four parts: the lower storey, its ceiling, the upper one, its ceiling
    core::Vector2 from;                     // metres along x and z
    core::Vector2 size;
    float upperStorey = 0; // begins at this height
};

struct SunLight {
    core::Vector3 direction{-0.45f, -0.8f, 0.4f}; // where its light goes
    float shadowReach = 40;                       // metres around the point looked at in which things throw shadows
    LightMap others;
    std::optional<core::Vector3> center; // of all that throws shadows; without one it goes with the camera
};

/// Boxes that are filled to their sides and never move: what stands behind one of them isn't drawn.
struct Occluders {
    std::span<const BoundingBox> boxes;
    int32_t layer = 0; // who doesn't see it looks through them
};

/// Shows what lies on some layers through walls, or with a line around it.
struct Silhouettes {
    uint32_t layers = 0;
    uint32_t blockers = 0; // layers through which it is not seen
    Color hidden{1, 1, 1, 0};
    Color outline{1, 1, 1, 0};
    float outlineWidth = 2; // pixels
    bool isOutlinedBehindWalls = false;
};

/// Lies flat on the picture: a line of text, or a rectangle when it has none.
struct Sign {
    core::Vector2 anchor; // the point of the picture it keeps to, from 0 0 upper left to 1 1 lower right
    core::Vector2 offset; // pixels from there; text also ends, or has its middle, where its anchor does
    core::Vector2 size;   // pixels; of a rectangle only
    Color color;
    std::string text;
};

/// All that is to be seen in one frame. Components add to it; the renderer draws it.
class DrawList {
public:
    struct Instance {
        float rows[3][4]; // world = rows * (point, 1)
        Color color;
        float pattern;
        float glow;
        TextureWindow window;
        float dissolved;
        int32_t layer;
        bool isStill;
        bool isFaded;
    };
    /// What is drawn in one go. Without a texture or a pattern it is the quicker way; a texture hides the pattern.
    struct Shape {
        std::shared_ptr<const Mesh> mesh;
        std::shared_ptr<const Texture> texture;
        Finish finish = Finish::Plain;
        bool operator==(const Shape&) const = default;
    };
    using ShapeKey = std::tuple<const Mesh*, const Texture*, Finish>;
    struct Batch {
        Shape shape;
        std::vector<Instance> instances;
    };

    struct Translucent {
        Shape shape;
        Instance instance;
    };

    struct KeyHash {
        size_t operator()(const ShapeKey& key) const {
            const auto& [mesh, texture, finish] = key;
            return std::hash<const void*>()(mesh) ^ std::hash<const void*>()(texture) << 1 ^
                   static_cast<size_t>(finish);
        }
    };

    void Add(const std::shared_ptr<const Mesh>& mesh, const SceneObject& pose, const Material& material);
    /// A camera of the screen or of a texture. Of several that fill the screen, only the last is seen.
    void Add(const CameraView& view);
    /// A line of text in the corner.
    void AddHudText(std::string text) { readOuts.push_back(std::move(text)); }
    /// Keeps the memory for the next frame.
    void Clear();

    std::unordered_map<ShapeKey, Batch, KeyHash> solid;
    std::vector<Translucent> translucent; // in any order
    std::vector<std::string> readOuts;
    std::vector<Sign> signs; // the later ones cover the earlier
    ParticleBatch particles;
    FlatList flat;                        // over all else
    CameraView camera;                    // of the screen
    std::optional<CameraView> lastCamera; // of the frame before
    std::vector<CameraView> overlays;     // of the screen, over that, in their order
    std::vector<CameraView> pictures;     // for textures, in their order
    std::vector<Silhouettes> silhouettes;
    PostEffects post;
    SunLight sun;
    Atmosphere atmosphere;
    Occluders occluders;
    RenderOptimizations optimizations;
    double time = 0;            // moves the water
    bool isWorldHidden = false; // by what lies flat; then only pictures show it

private:
    bool _hasCamera = false;
};

} // namespace platform
