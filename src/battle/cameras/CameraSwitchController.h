#pragma once

#include "battle/cameras/MainCamera.h"
#include "core/collections/Dictionary.h"
#include "core/container/List.h"
#include "shell/settings/Settings.h"

namespace battle {

/// All cameras that can be switched to.
class CamerasDatabase {
public:
    explicit CamerasDatabase(const core::List<ICameraController>& cameras);

    /// Returns the camera with that id, or null if there is none.
    ICameraController* Get(const CameraId& id) const;
    bool Has(const CameraId& id) const { return _dictionary.Has(id); }
    /// Adds a camera; throws if the id is taken.
    void Add(const CameraId& id, ICameraController& camera);
    void Remove(const CameraId& id) { _dictionary.Remove(id); }

private:
    core::Dictionary<CameraId, ICameraController*> _dictionary;
};

class CameraSwitchController final : public core::Implements<ICameraSwitchController> {
public:
    CameraSwitchController(const CamerasDatabase& cameras, ICameraBus& bus, shell::ICameraSettings& settings,
                           RigCameraBlendController& blends)
        : _cameras(cameras), _bus(bus), _settings(settings), _blends(blends) {}

    ICameraController* Current() const override { return _current; }
    void SetCamera(const CameraId& id, bool ignoreBlending) override;
    void SetDefaultCamera(bool ignoreBlending) override {
        SetCamera(CameraId(_settings.DefaultCamera()), ignoreBlending);
    }
    void ToggleDefaultCamera() override;

private:
    const CamerasDatabase& _cameras;
    ICameraBus& _bus;
    shell::ICameraSettings& _settings;
    RigCameraBlendController& _blends;
    ICameraController* _current = nullptr;
};

class CameraSignalBus final : public core::Extends<core::BaseSignalBus<ICameraBus, ICameraBusSubscriber>> {
public:
    CameraSignalBus() { DeclareSignal<CameraSwitchedSignal>(); }
};

/// When the active camera changes, notifies the listeners that display the match.
class CameraChangedSignalHandler final : public core::Implements<core::IDisposable> {
public:
    CameraChangedSignalHandler(ICameraBusSubscriber& bus, const core::List<ICameraSwitchedListener>& listeners);
    void Dispose() override { _subscription.End(); }

private:
    core::Lifetime _subscription;
};

} // namespace battle
