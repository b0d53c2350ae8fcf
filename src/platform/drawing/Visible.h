#pragma once

#include "platform/drawing/MeshStore.h"
#include "platform/drawing/Occlusion.h"
#include "platform/drawing/ShadowMap.h"

namespace platform {

/// What one camera is shown of a frame: all that is neither outside of the picture nor behind a wall.
class Visible {
public:
    using Instance = DrawList::Instance;
    using Shape = DrawList::Shape;
    /// Instances of one shape that follow each other.
    struct Run {
        const Shape* shape;
        const std::shared_ptr<const Mesh>* mesh; // the shape's, or its simpler twin
        size_t first;
        size_t end;
        float distance; // from the eye to the nearest of it
    };
    struct Marked {
        std::vector<Run> targets, blockers;
    };

    void Choose(const DrawList& list, const Projection& projection, MeshStore& meshes, ShadowMap& shadows);

    std::vector<Instance> instances;
    std::vector<Run> seen;      // solids, the nearest first
    std::vector<Run> shading;   // moving solids whose shadows may be in the picture
    std::vector<Run> still;     // solids whose shadows are kept
    size_t stillSet = 0;        // tells one set of them from another
    std::vector<Marked> marked; // for each of the list's silhouettes
    // What one sees through
    std::vector<Run> water;
    std::vector<Run> translucent; // from far to near
    std::vector<Run> faded;       // those of one shape together

private:
    enum Use : uint8_t { Seen = 1, Shading = 2, Still = 4, Marking = 8 };
    struct Placed {
        const Instance* instance;
        float distance;
        uint8_t uses;
    };
    struct Translucent {
        const DrawList::Translucent* source;
        float distance;
    };

    bool IsSeen(const BoundingBox& thing, const Frustum& picture) const {
        return !_leavesOutCells || (picture.Sees(thing) && !_occlusion.Hides(thing));
    }
    void ChooseSolids(const DrawList& list, const Projection& projection, MeshStore& meshes, ShadowMap& shadows);
    void ChooseMarked(const DrawList& list, const Projection& projection, MeshStore& meshes, uint32_t layers,
                      std::vector<Run>& runs);
    void ChooseTranslucents(const DrawList& list, const Projection& projection, MeshStore& meshes, ShadowMap& shadows);
    void AddRuns(const Shape& shape, Use use, float farAway, std::vector<Run>& runs);

    Occlusion _occlusion;
    bool _leavesOutCells = true;
    float _farAway = 0;          // from where on one doesn't tell a thing from its simpler twin
    std::vector<Placed> _placed; // of one shape
    std::vector<Translucent> _translucents;
};

} // namespace platform
