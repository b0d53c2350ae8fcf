/*
 * Blends the views of virtual cameras into the one that a brain shows. Each late update, the brain
 * picks a running camera and adds a layer when that choice changes. The layers get their views
 * from their cameras and are mixed from oldest to newest, weighted by elapsed blend time. The
 * result moves the brain's object and sets the field of view of a Camera on it, if there is one.
 */
#include "platform/rig/Rig.h"

#include "core/math/QuaternionUtility.h"

#include <algorithm>
#include <cmath>

namespace platform {

using core::QuaternionUtility::RotationYawPitchRollDeg;

void RigView::Shift(const core::Vector3& offset, const core::Vector3& euler) {
    // The offset is along the axes from before the turn, so the position must change first.
    position += quatRotate(rotation, offset);
    rotation = rotation * RotationYawPitchRollDeg(euler);
}

float CameraBlendDefinition::WeightAfter(float seconds) const {
    // A duration of 0 ends here for any elapsed time from 0 up, before the division below.
    if (_style == Style::Cut || seconds >= _time) {
        return 1;
    }
    const float t = std::max(seconds / _time, 0.0f);
    const float rest = 1 - t;
    // At t = 0.25, EaseIn gives 1 - 0.75 * 0.75 = 0.4375 and EaseOut gives 0.0625, so EaseIn is
    // the one that starts fast.
    switch (_style) {
    case Style::EaseInOut:
        return t * t * (3 - 2 * t);
    case Style::EaseIn:
        return 1 - rest * rest;
    case Style::EaseOut:
        return t * t;
    case Style::HardIn:
        return t * t * t;
    case Style::HardOut:
        return 1 - rest * rest * rest;
    default:
        return t;
    }
}

RigView RigCamera::UpdateView(float deltaSeconds) {
    if (!follow || !follow->IsActive()) {
        return {Object().Position(), Object().Rotation(), fieldOfView};
    }
    RigView view{follow->ToWorld(offset), follow->Rotation(), fieldOfView};
    OnFollowed(view, deltaSeconds);
    Object().SetPositionAndRotation(view.position, view.rotation);
    return view;
}

RigCamera* RigBrain::ActiveCamera() const {
    RigCamera* best = _layers.empty() ? nullptr : _layers.back().camera.Get();
    if (best && !best->IsRunning()) {
        best = nullptr;
    }
    for (const Handle<RigCamera>& camera : _cameras) {
        if (camera && camera->IsRunning() && (!best || camera->priority > best->priority)) {
            best = camera.Get();
        }
    }
    return best;
}

void RigBrain::OnLateUpdate(float deltaSeconds) {
    for (Layer& layer : _layers) {
        layer.seconds += deltaSeconds;
    }
    RigCamera* camera = ActiveCamera();
    if (camera && (_layers.empty() || _layers.back().camera.Get() != camera)) {
        // The first layer cuts, since there is nothing below it to blend with. Later ones start at
        // 0 seconds, as the times were advanced above.
        _layers.push_back({.camera = *camera, .blend = _layers.empty() ? CameraBlendDefinition() : blend});
    }
    if (_layers.empty()) {
        return;
    }
    const auto covers = [](const Layer& layer) { return layer.blend.WeightAfter(layer.seconds) >= 1; };
    const auto lowest = std::ranges::find_if(_layers.rbegin(), _layers.rend(), covers);
    if (lowest != _layers.rend()) {
        // base() - 1 is the covering layer itself, which becomes the new front. If B covers A
        // while C is still blending in, only A is erased.
        _layers.erase(_layers.begin(), lowest.base() - 1);
    }

    RigView shown;
    for (Layer& layer : _layers) {
        // A camera that is on several layers is only evaluated once per frame.
        const auto same = std::ranges::find(_layers, layer.camera, &Layer::camera);
        if (&*same != &layer) {
            layer.view = same->view;
        } else if (layer.camera) {
            layer.view = layer.camera->UpdateView(deltaSeconds);
        }
        // The front layer fully replaces the default view. A field of view of 60, blended with 40
        // at a share of 0.25, then becomes 55.
        const float share = &layer == &_layers.front() ? 1 : layer.blend.WeightAfter(layer.seconds);
        shown.position = shown.position.lerp(layer.view.position, share);
        shown.rotation = shown.rotation.slerp(layer.view.rotation, share);
        shown.fieldOfView = std::lerp(shown.fieldOfView, layer.view.fieldOfView, share);
    }
    Object().SetPositionAndRotation(shown.position, shown.rotation);
    if (auto* projection = Object().Find<Camera>()) {
        projection->fieldOfView = shown.fieldOfView;
    }
    OnMoved();
}

} // namespace platform
