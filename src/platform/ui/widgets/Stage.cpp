/*
 * Presents one of several named objects on the turntable of a preview and animates the view of it.
 * Show builds and measures an object the first time, and LookAt records the pose to start from and
 * the one to reach. In each frame, OnUpdate first fits the texture to the area, then Move sets
 * distance, pose and width, and finally the preview checks whether to redraw. Pinching and the
 * wheel only change `zoom`, which Move applies in the next frame.
 */
#include "platform/ui/widgets/Stage.h"

#include "core/math/QuaternionUtility.h"
#include "platform/ui/Interface.h"

namespace platform {

Stage& AddStage(Parent parent, const Placement& placement) {
    Rectangle& area = AddRectangle(parent, "Stage", placement);
    area.isTouchable = true;
    return area.Object().Add<Stage>();
}

void Stage::OnDisabled() {
    DragHandlerComponent::OnDisabled();
    // OnDestroyed releases the preview, so there may be none here.
    if (_preview) {
        _preview->SetActive(false);
    }
}

SceneObject& Stage::Show(const std::string& name, const std::function<void(SceneObject&)>& build) {
    HideCurrentObject();
    Model& model = _models[name];
    // Also true if the object has been destroyed since, in which case it is built and measured
    // again.
    if (!model.object) {
        SceneObject& object = _preview->Turntable().AddChild(name);
        model.object = object;
        build(object);
        // Measured before LookAt shifts the object, so that the middle can serve as relative to
        // it. If nothing is visible, the default extent of 1 metre stands in.
        model.extent = _preview->Measure(object).value_or(PreviewScene::Space());
    }
    model.object->SetActive(true);
    // A std::map keeps its elements in place when others are added, so this pointer stays valid.
    _current = &model;
    LookAt(nullptr, {.yaw = startYaw});
    return *model.object;
}

void Stage::HideCurrentObject() {
    if (_current && _current->object) {
        _current->object->SetActive(false);
    }
    _current = nullptr;
}

float Stage::Yaw() const {
    return core::QuaternionUtility::GetYawPitchRollDeg(_preview->Turntable().LocalRotation()).y();
}

void Stage::LookAt(const SceneObject* part, const Look& look, float seconds, core::Ease ease) {
    if (!_current || !_current->object) {
        return;
    }
    SceneObject& object = *_current->object;
    const auto extent = part ? _preview->Measure(*part) : std::nullopt;
    // Measure works relative to the turntable, so the object's present shift is taken off. Without
    // a visible part, the middle of the whole object is used.
    const core::Vector3 middle =
        extent ? core::Vector3(extent->middle - object.LocalPosition()) : _current->extent.middle;
    const float yaw = Yaw();
    _from = {yaw, -object.LocalPosition(), _to.width};
    // The remainder lies between -180 and 180, which picks the shorter way round: from 170 to -170
    // the object turns 20 degrees to 190. The object moves opposite to the point in view, hence
    // the minus signs around `middle`.
    _to = {yaw + std::remainder(look.yaw - yaw, 360.0f), middle + look.shift, look.width};
    _seconds = seconds;
    _passed = 0;
    _ease = ease;
    zoom = 1;
    // Move does nothing about the pose when the duration is 0, so it is applied here.
    if (seconds == 0) {
        object.SetLocalPosition(-_to.middle);
        _preview->SetYaw(_to.yaw);
    }
}

void Stage::FitTexture() {
    const Vector2 size = Object().Get<Rectangle>().Size() * Object().FindInParents<Canvas>()->Scale();
    // At least one pixel, because the preview divides by the size of the picture.
    const int width = std::max(1, static_cast<int>(std::lround(size.x)));
    const int height = std::max(1, static_cast<int>(std::lround(size.y)));
    if (width != _texture->width || height != _texture->height) {
        _texture->width = width;
        _texture->height = height;
        ++_texture->revision;
    }
}

void Stage::OnUpdate(float deltaSeconds) {
    FitTexture();
    if (_current && _current->object) {
        Move(deltaSeconds);
    }
    _preview->RedrawIfChanged();
}

void Stage::Move(float deltaSeconds) {
    const float whole = _preview->FitObject(_current->extent);
    const auto widthOf = [&](const CameraPose& gaze) { return gaze.width > 0 ? gaze.width : whole; };
    float width = widthOf(_to);
    // Once the time is up, position and yaw are left alone, so the player's turning isn't undone.
    if (_passed < _seconds) {
        _passed = std::min(_passed + deltaSeconds, _seconds);
        const float part = core::Eased(_ease, _passed / _seconds);
        // Interpolates by ratio, so that the zoom looks even: halfway from 4 metres to 1 the width
        // is 2, not 2.5.
        width = widthOf(_from) * std::pow(width / widthOf(_from), part);
        _current->object->SetLocalPosition(-(_from.middle + (_to.middle - _from.middle) * part));
        _preview->SetYaw(_from.yaw + (_to.yaw - _from.yaw) * part);
    }
    _preview->SetVisibleWidth(width / zoom);
}

void Stage::OnPointerDrag(const PointerEvent& event) {
    if (!canBeTurned) {
        return;
    }
    DragHandlerComponent::OnPointerDrag(event);
    const auto& pointers = Object().FindInParents<Canvas>()->Owner().Pointers();
    if (pointers.size() == 2) {
        const Vector2 other = pointers[pointers[0].id == event.id ? 1 : 0].position;
        // The distance between the fingers before this movement. If it grows from 100 to 150, the
        // zoom is multiplied by 1.5. The minimum of 1 below avoids a division by zero.
        const float before = (event.position - event.move - other).Length();
        SetZoom(zoom * (event.position - other).Length() / std::max(before, 1.0f));
    }
}

bool Stage::OnWheel(float notches) {
    constexpr float Notch = 1.15f;
    if (canBeTurned) {
        SetZoom(zoom * std::pow(Notch, notches));
    }
    return canBeTurned;
}

bool Stage::OnStep(Vector2 direction) {
    constexpr float Degrees = 15;
    if (canBeTurned) {
        _preview->Turner().Turn(-Degrees * direction.x);
    }
    // Vertical steps are reported as unused, since they don't turn the object.
    return canBeTurned && direction.x != 0;
}

} // namespace platform
