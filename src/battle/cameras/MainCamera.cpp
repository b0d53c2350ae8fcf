#include "battle/cameras/MainCamera.h"

#include "platform/audio/SoundSource.h"

namespace battle {

namespace {

/// Draws the player's arms and held items separately, from the main camera's position.
class HeldItemsCamera final : public platform::Component {
public:
    void OnDraw(platform::DrawList& list) override {
        platform::CameraView view = Object().Get<platform::Camera>().View();
        view.layers = 1u << HeldLayer;
        view.isOverlay = true;
        list.Add(view);
    }
};

} // namespace

MainCamera::MainCamera(platform::Host& host) : _screen(host.Interface()), _root(host.Tree().Add("Cameras")) {
    platform::SceneObject& object = _root->AddChild("MainCamera");
    _brain = object.Add<platform::RigBrain>(); // first, so that sounds are heard from the camera's new position
    _camera = object.Add<platform::Camera>();
    _camera->layers &= ~(1u << HeldLayer);
    object.Add<HeldItemsCamera>();
    object.Add<platform::AudioListener>(host.AudioMixer());
}

platform::RigCamera& MainCamera::AddRigCamera(const CameraId& id) {
    auto& camera = _root->AddChild(id.ToText()).Add<platform::RigCamera>();
    _brain->Add(camera);
    return camera;
}

void MainCamera::SetBlend(const platform::CameraBlendDefinition& blend) {
    if (_brain) {
        _brain->blend = blend;
    }
}

void MainCamera::Dispose() {
    if (_root) {
        _root->Destroy();
    }
}

} // namespace battle
