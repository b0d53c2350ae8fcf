#pragma once

#include "platform/drawing/Color.h"
#include "platform/drawing/Mesh.h"
#include "platform/drawing/flat/FlatList.h"
#include "platform/scene/SceneObject.h"

#include <string>
#include <unordered_map>

namespace platform {

/// What a surface shows besides its colour. Grids are fixed in the world, so they tell sizes: one cell is a metre.
enum class Pattern { Plain, Grid, Water };

struct Material {
    Color color;
    Pattern pattern = Pattern::Plain;
    float glow = 0; // light of its own, 1 shows the plain colour at any light
};

constexpr uint32_t AllLayers = ~0u;

struct CameraView {
    core::Vector3 position;
    core::Quaternion rotation;
    float fieldOfView = 60; // degrees from bottom to top
    float nearest = 0.1f;
    float farthest = 400;
    uint32_t layers = AllLayers; // a bit for each layer whose objects it sees
    bool hasSky = true;          // else what is empty is left clear
    std::shared_ptr<const Texture> target;
};

struct SunLight {
    core::Vector3 direction{-0.45f, -0.8f, 0.4f}; // where its light goes
    float shadowReach = 40;                       // metres around the point looked at in which things throw shadows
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
        int32_t layer;
    };
    struct Batch {
        std::shared_ptr<const Mesh> mesh;
        std::vector<Instance> instances;
    };

    struct Translucent {
        std::shared_ptr<const Mesh> mesh;
        Instance instance;
    };

    void Add(const std::shared_ptr<const Mesh>& mesh, const SceneObject& pose, const Material& material);
    /// A line of text in the corner.
    void AddReadOut(std::string text) { readOuts.push_back(std::move(text)); }
    /// Keeps the memory for the next frame.
    void Clear();

    std::unordered_map<const Mesh*, Batch> solid;
    std::vector<Translucent> translucent; // in any order
    std::vector<std::string> readOuts;
    std::vector<Sign> signs;          // the later ones cover the earlier
    FlatList flat;                    // over all else
    CameraView camera;                // of the screen
    std::vector<CameraView> pictures; // each for a texture of its own
    SunLight sun;
    double time = 0; // moves the water
};

} // namespace platform
