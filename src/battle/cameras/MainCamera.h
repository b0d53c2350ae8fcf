#pragma once

#include "battle/cameras/CameraSettings.h"
#include "core/mediation/Lifecycle.h"
#include "platform/host/Host.h"

namespace battle {

/// The camera and the ears of one match. Whatever sees for it is one of its rig cameras.
class MainCamera final : public core::Implements<IMainCameraProvider, core::IDisposable> {
public:
    explicit MainCamera(platform::Host& host);

    platform::Camera& Get() const override { return *_camera; }
    platform::RigCamera& AddRigCamera(const CameraId& id);
    /// The picture's width by its height.
    float Aspect() const { return _screen.Screen().x / _screen.Screen().y; }

    /// How the next camera comes into the picture.
    void SetBlend(const platform::CameraBlendDefinition& blend);

    void Dispose() override;

private:
    const platform::Interface& _screen;
    platform::Handle<platform::SceneObject> _root;
    platform::Handle<platform::Camera> _camera;
    platform::Handle<platform::RigBrain> _brain;
};

/// Finds the blend for a change in the designers' table; without an entry the picture is cut.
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
