#pragma once

#include "platform/drawing/Views.h"
#include "platform/ui/Build.h"
#include "platform/ui/Dragging.h"

#include <functional>
#include <map>

namespace platform {

/// A picture of one thing of the world, which is turned by dragging or by arrow keys, and comes nearer by the wheel or
/// two fingers. It is lit by the scene's own sun, and drawn anew only while it is in sight and something moves.
class Stage final : public DragHandlerComponent {
public:
    Stage();

    /// Built when that name is first shown; from then on it is kept, and hidden while another one is shown. Comes to
    /// stand in the middle, as large as the picture has room for.
    SceneObject& Show(const std::string& name, const std::function<void(SceneObject&)>& build);
    void HideCurrentObject();

    void OnDestroyed() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate(float deltaSeconds) override;
    void OnPointerDrag(const PointerEvent& event) override;
    bool WantsDrag(Vector2) const override { return true; }
    bool OnWheel(float notches) override;
    bool CanBeSelected() const override { return true; }
    bool OnStep(Vector2 way) override;

    float startYaw = 150; // degrees, at which each thing is first seen; at 180 it looks at the viewer
    float greatestZoom = 3;
    float zoom = 1;

private:
    struct Model {
        Handle<SceneObject> object;
        float reach = 1; // metres around its upright axis
        float height = 1;
    };
    void SetZoom(float wanted) { zoom = std::clamp(wanted, 1.0f, greatestZoom); }
    void FitTexture();
    void Place(Model& model) const;
    /// Whether it looks other than when it was last asked.
    bool HasChanged();

    std::shared_ptr<Texture> _texture = std::make_shared<Texture>(Texture{1, 1, Texture::Kind::Camera});
    Image& _picture = AddImage(*this, Placement::Fill(), Sprite::Of(_texture), Color{});
    Handle<SceneObject> _room; // far from everything else
    Handle<Camera> _camera;
    Handle<DragTargetBehaviour> _turner;
    std::map<std::string, Model> _models;
    const Model* _current = nullptr;
    uint64_t _lastLooks = 0;
};

Stage& AddStage(Parent parent, const Placement& place);

} // namespace platform
