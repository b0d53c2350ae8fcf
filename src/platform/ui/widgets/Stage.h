#pragma once

#include "core/runtime/Tween.h"
#include "platform/ui/Build.h"
#include "platform/ui/widgets/PreviewScene.h"

#include <functional>
#include <map>

namespace platform {

/// A picture of one thing of the world, which is turned by dragging or by arrow keys, and comes nearer by the wheel or
/// two fingers. It is lit by the scene's own sun, and drawn anew only while it is in sight and something changes.
class Stage final : public DragHandlerComponent {
public:
    /// The place from where a thing is seen.
    struct Look {
        float yaw = 150;       // degrees that it is turned; at 180 it looks at the viewer
        float width = 0;       // metres of the picture; 0 shows the whole thing
        core::Vector3 shift{}; // metres from the middle, in the thing's axes
    };

    /// Shows a thing, which is built when that name is first shown; from then on it is kept, and hidden while another
    /// one is shown. Comes to stand in the middle, as large as the picture has room for.
    SceneObject& Show(const std::string& name, const std::function<void(SceneObject&)>& build);
    void HideCurrentObject();
    /// Lets what is too near to be seen whole fade out over so many units, where it would look cut off.
    void FadeEdges(float width) { _picture.sprite = Sprite::Faded(_texture, width); }
    /// Moves to a look in so many seconds, with that part of the thing in the middle, or all of it.
    void LookAt(const SceneObject* part, const Look& look, float seconds = 0, core::Ease ease = core::Ease::InOutSine);

    void OnDestroyed() override { _exhibit.reset(); }
    void OnEnabled() override { _exhibit->SetActive(true); }
    void OnDisabled() override;
    void OnUpdate(float deltaSeconds) override;
    void OnPointerDrag(const PointerEvent& event) override;
    bool WantsDrag(Vector2) const override { return canBeTurned; }
    bool OnWheel(float notches) override;
    bool CanBeSelected() const override { return canBeTurned; }
    bool OnStep(Vector2 way) override;

    float startYaw = Look().yaw; // at which each thing is first seen
    float greatestZoom = 3;
    float zoom = 1;
    bool canBeTurned = true; // and be seen from nearer

private:
    struct Model {
        Handle<SceneObject> object;
        PreviewScene::Space extent; // the middle as seen from the object's own place
    };
    /// The gaze on its way to where it looks.
    struct Gaze {
        float yaw = 0;
        core::Vector3 middle{};
        float width = 0;
    };
    void SetZoom(float wanted) { zoom = std::clamp(wanted, 1.0f, greatestZoom); }
    void FitTexture();
    void Move(float deltaSeconds);
    float Yaw() const;

    std::shared_ptr<Texture> _texture = std::make_shared<Texture>(Texture{1, 1, Texture::Kind::Camera});
    Image& _picture = AddImage(*this, Placement::Fill(), Sprite::Of(_texture), Color{});
    std::unique_ptr<PreviewScene> _exhibit = [this] {
        auto exhibit = std::make_unique<PreviewScene>(Object().OwningScene());
        exhibit->SetTarget(_texture);
        Init(exhibit->Turner());
        return exhibit;
    }();
    std::map<std::string, Model> _models;
    const Model* _current = nullptr;

    Gaze _from;
    Gaze _to;
    float _seconds = 0; // of the way
    float _passed = 0;
    core::Ease _ease = core::Ease::Linear;
};

Stage& AddStage(Parent parent, const Placement& place);

} // namespace platform
