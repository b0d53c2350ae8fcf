#pragma once

#include "platform/drawing/Views.h"
#include "platform/ui/Dragging.h"

namespace platform {

/// A place far from everything else, where a camera shows an object on a turntable. It is lit by the sun of the scene.
class PreviewScene final {
public:
    /// The space that an object takes up, whichever way it is turned.
    struct Space {
        core::Vector3 middle; // relative to the turntable
        float reach = 1;      // radius around the vertical axis through the middle, in metres
        float height = 1;
    };

    explicit PreviewScene(Scene& scene);
    ~PreviewScene();

    void SetActive(bool isOn) const;
    SceneObject& Turntable() const { return _turner->Object(); }
    DragTargetBehaviour& Turner() const { return *_turner; }
    void SetYaw(float degrees) const;

    void SetTarget(std::shared_ptr<Texture> picture) const { _camera->target = std::move(picture); }
    /// Measures the visible parts of an object. Returns nullopt if there are none.
    std::optional<Space> Measure(const SceneObject& object) const;
    /// Moves the camera so that an object in the middle fits into the picture, whichever way it is turned. Returns the
    /// width that the picture then covers at the object, in metres.
    float FitObject(const Space& space) const;
    /// Zooms without moving the camera until the picture covers this width at the object, in metres.
    void SetVisibleWidth(float width) const;

    /// Makes the camera draw only if something in the picture has changed since the last call.
    void RedrawIfChanged() const;

private:
    Handle<SceneObject> _scene;
    Handle<Camera> _camera;
    Handle<DragTargetBehaviour> _turner;
};

} // namespace platform
