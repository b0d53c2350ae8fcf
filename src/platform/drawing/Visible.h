#pragma once

#include "platform/drawing/MeshStore.h"
#include "platform/drawing/Occlusion.h"
#include "platform/drawing/ShadowMap.h"

namespace platform {

/// Selects what to draw for a camera: everything that is neither outside the view nor hidden by a wall, and all objects
/// whose shadows may be visible.
class Visible {
public:
    using Instance = DrawList::Instance;
    using Shape = DrawList::Shape;
    /// Consecutive instances of one shape.
    struct Run {
        const Shape* shape;
        const std::shared_ptr<const Mesh>* mesh; // the shape's own or its simpler version
        size_t first;
        size_t end;
        float distance; // for solid objects: from the eye to the nearest instance
    };
    struct Marked {
        std::vector<Run> targets, blockers;
    };

    void Choose(const DrawList& list, const Projection& projection, MeshStore& meshes, ShadowMap& shadows);

    std::vector<Instance> instances;
    std::vector<Run> seen;          // solid objects, nearest first
    std::vector<Run> casters;       // solid objects whose shadows may be visible and aren't cached
    std::vector<Run> staticCasters; // solid objects whose shadows are cached
    size_t staticHash = 0;          // hash of the objects in `staticCasters`
    std::vector<Marked> marked;     // one entry for each silhouette in the draw list
    // Translucent objects
    std::vector<Run> water;
    std::vector<Run> translucent; // from far to near
    std::vector<Run> faded;       // grouped by mesh

private:
    enum Use : uint8_t { Seen = 1, Casting = 2, StaticCasting = 4, Marking = 8 };
    struct Placed {
        const Instance* instance;
        float distance;
        uint8_t uses;
        float averageDistance = 0; // of its nearest and farthest points, if it is seen
    };
    struct Translucent {
        const DrawList::Translucent* source;
        float distance;
    };

    bool IsSeen(const BoundingBox& bounds, const Frustum& picture) const {
        return !_isCulling || (picture.Sees(bounds) && !_occlusion.Hides(bounds));
    }
    void ChooseSolids(const DrawList& list, const Projection& projection, MeshStore& meshes, ShadowMap& shadows);
    void ChooseMarked(const DrawList& list, const Projection& projection, MeshStore& meshes, uint32_t layers,
                      std::vector<Run>& runs);
    void ChooseTranslucents(const DrawList& list, const Projection& projection, MeshStore& meshes, ShadowMap& shadows);
    void AddRuns(const Shape& shape, Use use, float farAway, std::vector<Run>& runs);

    Occlusion _occlusion;
    bool _isCulling = true;
    float _farAway = 0;          // distance from which the simpler meshes are used
    std::vector<Placed> _placed; // instances of the current shape
    std::vector<Translucent> _translucents;
};

} // namespace platform
