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

/// The part of a texture that a surface shows: texture coordinates * scale + offset. On an animated sprite sheet, this
/// is one frame, blended with the next.
struct TextureWindow {
    Vector2 scale{1, 1};
    Vector2 offset;
    Vector2 nextOffset;
    float nextShare = 0;

    /// Returns the window for a sprite sheet. `time` counts frames, row by row from the top.
    static TextureWindow OfSheet(int rows, int columns, float time);
};

/// The appearance of an object. Each object has its own material, which can change at any time.
struct Material {
    Color color;
    Pattern pattern = Pattern::Plain;
    float glow = 0;                         // emitted light; at 1 the colour doesn't depend on the lighting
    std::shared_ptr<const Texture> texture; // multiplied with the colour; transparent pixels are holes
    TextureWindow window;
    float dissolved = 0;   // fraction that has dissolved, with glowing edges
    bool isStatic = false; // neither the material nor its object ever changes, so its shadow is drawn only once
    // A solid object that is drawn translucently. The world shows through it, but other faded surfaces behind it don't.
    bool isFaded = false;
};

constexpr uint32_t AllLayers = ~0u;

struct CameraView {
    core::Vector3 position;
    core::Quaternion rotation;
    float fieldOfView = 60; // vertical, in degrees
    float nearest = 0.1f;
    float farthest = 400;
    uint32_t layers = AllLayers; // a bit for each visible layer
    bool hasSky = true;          // if false, the background stays transparent
    std::shared_ptr<const Texture> target;
    // Hash of everything the camera sees. The target is only redrawn if the hash changes or is 0.
    uint64_t contentHash = 0;
    int order = 0;          // cameras with a lower order are drawn first
    bool isOverlay = false; // drawn over the pictures of earlier cameras
};

/// Light from sources other than the sun, as a map seen from above. Red, green and blue are the light of lamps, at half
/// strength; alpha is the visible fraction of the sky. Without a map, the sky lights everything.
struct LightMap {
    std::shared_ptr<const Texture> texture; // four sections: lower storey, its ceiling, upper storey, its ceiling
    core::Vector2 from;                     // corner of the mapped area, in metres along x and z
    core::Vector2 size;
    float upperStorey = 0; // height at which the upper storey begins
};

struct SunLight {
    core::Vector3 direction{-0.45f, -0.8f, 0.4f}; // direction in which the light travels
    // Half the width of the area with shadows, in metres; a light map's own area takes precedence.
    float shadowReach = 40;
    LightMap others;
    // Centre of the area with shadows; if not set or far away, the area follows the camera.
    std::optional<core::Vector3> center;
};

/// Solid boxes that never move. Objects that are completely hidden behind one of them aren't drawn.
struct Occluders {
    std::span<const BoundingBox> boxes;
    int32_t layer = 0; // cameras that don't see this layer see through the boxes
};

/// Shows the objects on some layers through walls, or with an outline.
struct Silhouettes {
    uint32_t layers = 0;
    uint32_t blockers = 0; // layers that still hide the objects
    Color hidden{1, 1, 1, 0};
    Color outline{1, 1, 1, 0};
    float outlineWidth = 2; // pixels
    bool isOutlinedBehindWalls = false;
};

/// A flat element on the screen: a line of text, or a rectangle if the text is empty.
struct Sign {
    core::Vector2 anchor; // position on the screen, from 0 0 (upper left) to 1 1 (lower right)
    core::Vector2 offset; // pixels from the anchor; text is aligned to the same side as its anchor
    core::Vector2 size;   // pixels; for rectangles only
    Color color;
    std::string text;
};

/// Everything that is drawn in one frame. Components add to it, and the renderer draws it.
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
        bool isStatic;
        bool isFaded;
    };
    /// The properties that objects must share to be drawn in one call. Shapes without a texture or pattern are faster.
    /// A texture hides the pattern.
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
    /// Adds a camera for the screen or a texture. If several fill the screen, only the one with the highest order is
    /// used.
    void Add(const CameraView& view);
    /// Adds a line of text in the upper left corner of the screen.
    void AddHudText(std::string text) { hudText.push_back(std::move(text)); }
    /// Removes all objects, text and effects, but keeps the memory for the next frame.
    void Clear();

    std::unordered_map<ShapeKey, Batch, KeyHash> solid;
    std::vector<Translucent> translucent; // in any order
    std::vector<std::string> hudText;
    std::vector<Sign> signs; // later ones cover earlier ones
    ParticleBatch particles;
    FlatList flat;                          // the user interface, on top of everything else
    CameraView camera;                      // fills the screen
    std::optional<CameraView> lastCamera;   // of the previous frame
    std::vector<CameraView> overlays;       // drawn over `camera`, in this order
    std::vector<CameraView> textureCameras; // cameras that draw to textures, in this order
    std::vector<Silhouettes> silhouettes;
    PostEffects post;
    SunLight sun;
    Atmosphere atmosphere;
    Occluders occluders;
    RenderOptimizations optimizations;
    double time = 0;            // seconds; animates the water and the clouds
    bool isWorldHidden = false; // covered by the user interface; only cameras that draw to textures show it

private:
    bool _hasCamera = false;
};

} // namespace platform
