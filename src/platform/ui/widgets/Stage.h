#pragma once

#include "core/runtime/Tween.h"
#include "platform/ui/Build.h"
#include "platform/ui/widgets/PreviewScene.h"

#include <functional>
#include <map>

namespace platform {

/// A picture of an object. Players can rotate it by dragging or with arrow keys, and zoom with the wheel or two
/// fingers. It is lit by the sun of the scene, and only drawn again while it is visible and something changes.
class Stage final : public DragHandlerComponent {
public:
    /// A view of an object.
    struct Look {
        float yaw = 150;       // rotation of the object in degrees; at 180 it faces the viewer
        float width = 0;       // width of the picture in metres; 0 shows the whole object
        core::Vector3 shift{}; // metres from the middle, along the object's axes
    };

    /// Shows an object in the middle, as large as fits into the picture. It is built when its name is first shown.
    /// Later it is hidden while another object is shown, and then reused.
    SceneObject& Show(const std::string& name, const std::function<void(SceneObject&)>& build);
    void HideCurrentObject();
    /// Fades out the edges of the picture over this width, in UI units. Otherwise, objects that don't fit into it would
    /// look cut off.
    void FadeEdges(float width) { _picture.sprite = Sprite::Faded(_texture, width); }
    /// Moves to a view over `seconds`, centred on a part of the object, or on the whole object if `part` is null.
    void LookAt(const SceneObject* part, const Look& look, float seconds = 0, core::Ease ease = core::Ease::InOutSine);

    void OnDestroyed() override { _preview.reset(); }
    void OnEnabled() override { _preview->SetActive(true); }
    void OnDisabled() override;
    void OnUpdate(float deltaSeconds) override;
    void OnPointerDrag(const PointerEvent& event) override;
    bool WantsDrag(Vector2) const override { return canBeTurned; }
    bool OnWheel(float notches) override;
    bool CanBeSelected() const override { return canBeTurned; }
    bool OnStep(Vector2 direction) override;

    float startYaw = Look().yaw; // initial rotation of each object
    float maxZoom = 3;
    float zoom = 1;
    bool canBeTurned = true; // also enables zooming

private:
    struct Model {
        Handle<SceneObject> object;
        PreviewScene::Space extent; // the middle is relative to the object's position
    };
    /// The rotation, centre and width of a view, for animating between two of them.
    struct CameraPose {
        float yaw = 0;
        core::Vector3 middle{};
        float width = 0;
    };
    void SetZoom(float wanted) { zoom = std::clamp(wanted, 1.0f, maxZoom); }
    void FitTexture();
    void Move(float deltaSeconds);
    float Yaw() const;

    std::shared_ptr<Texture> _texture = std::make_shared<Texture>(Texture{1, 1, Texture::Kind::Camera});
    Image& _picture = AddImage(*this, Placement::Fill(), Sprite::Of(_texture), Color{});
    std::unique_ptr<PreviewScene> _preview = [this] {
        auto preview = std::make_unique<PreviewScene>(Object().OwningScene());
        preview->SetTarget(_texture);
        Init(preview->Turner());
        return preview;
    }();
    std::map<std::string, Model> _models;
    const Model* _current = nullptr;

    CameraPose _from;
    CameraPose _to;
    float _seconds = 0; // duration of the animation
    float _passed = 0;
    core::Ease _ease = core::Ease::Linear;
};

Stage& AddStage(Parent parent, const Placement& placement);

} // namespace platform
