#pragma once

#include "platform/drawing/Views.h"
#include "platform/ui/Dragging.h"

namespace platform {

/// A place far from everything else, where a camera sees what stands on a turntable. The scene's own sun lights it.
class PreviewScene final {
public:
    /// How much room something takes there.
    struct Space {
        core::Vector3 middle; // in the turntable's axes
        float reach = 1;      // metres around an upright axis through the middle
        float height = 1;
    };

    explicit PreviewScene(Scene& scene);
    ~PreviewScene();

    void SetActive(bool isOn) const;
    SceneObject& Turntable() const { return _turner->Object(); }
    DragTargetBehaviour& Turner() const { return *_turner; }
    void SetYaw(float degrees) const;

    void SetTarget(std::shared_ptr<Texture> picture) const { _camera->target = std::move(picture); }
    /// Measures an object; nothing when there is nothing to be seen of it.
    std::optional<Space> Measure(const SceneObject& object) const;
    /// Lets all of something that stands in the middle fit into the picture, whichever way it is turned. Returns how
    /// many metres the picture is wide there.
    float SeeAll(const Space& space) const;
    /// Shows so many metres from the same place.
    void See(float width) const;

    /// Draws the picture anew, from now on, only if something there has changed since the last call.
    void RestUnlessChanged() const;

private:
    Handle<SceneObject> _room;
    Handle<Camera> _camera;
    Handle<DragTargetBehaviour> _turner;
};

} // namespace platform
