#pragma once

#include "battle/cameras/CameraSettings.h"
#include "core/mediation/Lifecycle.h"
#include "platform/host/Host.h"

namespace battle {

/// The camera and audio listener of a match. Rig cameras determine its position and view.
class MainCamera final : public core::Implements<IMainCameraProvider, core::IDisposable> {
public:
    explicit MainCamera(platform::Host& host);

    platform::Camera& Get() const override { return *_camera; }
    platform::RigCamera& AddRigCamera(const CameraId& id);
    /// The picture's width divided by its height.
    float Aspect() const { return _screen.Screen().x / _screen.Screen().y; }

    /// Sets how the view blends to the next camera.
    void SetBlend(const platform::CameraBlendDefinition& blend);

    void Dispose() override;

private:
    const platform::Interface& _screen;
    platform::Handle<platform::SceneObject> _root;
    platform::Handle<platform::Camera> _camera;
    platform::Handle<platform::RigBrain> _brain;
};

/// Looks up the blend for a camera switch in the designers' table. If there is no entry, the view cuts to the new
/// camera.
class RigCameraBlendController {
public:
    RigCameraBlendController(MainCamera& camera, const CameraBlendConfig& blends) : _camera(camera), _blends(blends) {}

    void SetBlendForCameras(const CameraId& from, const CameraId& to) {
        const platform::CameraBlendDefinition* blend = _blends.GetBlendDefinition(from, to);
        _camera.SetBlend(blend ? *blend : platform::CameraBlendDefinition());
    }
    void SetDefaultBlend() { _camera.SetBlend({}); }

private:
    MainCamera& _camera;
    const CameraBlendConfig& _blends;
};

} // namespace battle
