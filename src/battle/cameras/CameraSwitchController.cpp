/*
 * Keeps track of the active camera and announces its changes. A switch finds the camera by id,
 * chooses the blend, deactivates the old camera, activates the new one and fires a signal. The
 * handler at the end of the file passes that signal on to the listeners.
 */
#include "battle/cameras/CameraSwitchController.h"

#include "battle/Listeners.h"
#include "core/text/Format.h"

namespace battle {

CamerasDatabase::CamerasDatabase(const core::List<ICameraController>& cameras) {
    for (ICameraController& camera : cameras) {
        Add(camera.Id(), camera);
    }
}

ICameraController* CamerasDatabase::Get(const CameraId& id) const {
    ICameraController* const* camera = _dictionary.Find(id);
    return camera ? *camera : nullptr;
}

void CamerasDatabase::Add(const CameraId& id, ICameraController& camera) {
    // Checked before storing, so the first camera with an id stays registered. A duplicate in the
    // constructor's list makes the construction fail.
    if (Has(id)) {
        throw core::ArgumentError(core::Format("Item with ID{0} is already exists!", id), "id");
    }
    _dictionary.Add(id, &camera);
}

void CameraSwitchController::SetCamera(const CameraId& id, bool ignoreBlending) {
    // Switching to the active camera changes no blend and fires no signal, so callers may repeat a
    // request each frame.
    if (_current && _current->Id() == id) {
        return;
    }
    ICameraController* next = _cameras.Get(id);
    if (!next) {
        core::Logger::LogError("There is no camera {0}", id);
        return;
    }
    // At the first switch, listeners get FPS as the previous camera, although none was active.
    const CameraId previous = _current ? _current->Id() : CameraIds::Fps;
    if (_current && !ignoreBlending) {
        _blends.SetBlendForCameras(previous, id);
    } else {
        _blends.SetDefaultBlend();
    }
    if (_current) {
        _current->SetActive(false);
    }
    // Updated before the signal is fired, so listeners that call `Current()` already get the new
    // camera.
    _current = next;
    _current->SetActive(true);
    _bus.Fire(CameraSwitchedSignal{_current->Id(), previous});
}

void CameraSwitchController::ToggleDefaultCamera() {
    const CameraId byDefault(_settings.DefaultCamera());
    if (_current && _current->Id() == byDefault) {
        // Any default other than FPS becomes FPS. The active camera is then no longer the default,
        // so a second call does nothing until `SetDefaultCamera` is called.
        _settings.SetDefaultCamera((byDefault == CameraIds::Fps ? CameraIds::Tps : CameraIds::Fps).ToText());
    }
}

CameraChangedSignalHandler::CameraChangedSignalHandler(ICameraBusSubscriber& bus,
                                                       const core::List<ICameraSwitchedListener>& listeners) {
    // The callback keeps a reference to the list, which must therefore outlive the subscription
    // that `Dispose` ends.
    bus.Subscribe<CameraSwitchedSignal>(_subscription, [&listeners](const CameraSwitchedSignal& signal) {
        NotifyEach(listeners, [&](ICameraSwitchedListener& listener) {
            listener.OnCameraSwitched(signal.CurrentId, signal.PreviousId);
        });
    });
}

} // namespace battle
