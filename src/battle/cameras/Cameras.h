#pragma once

#include "core/ids/TextId.h"
#include "core/math/Geometry.h"
#include "core/signals/SignalBus.h"
#include "platform/drawing/Views.h"

// Where a match is seen from.

namespace battle {

using CameraId = core::TextId<struct CameraIdTag>;

namespace CameraIds {
inline const CameraId Fps("FPS");
inline const CameraId Tps("TPS");
inline const CameraId Airplane("Airplane");
inline const CameraId Airdrop("Airdrop");
inline const CameraId Kill("Kill");
inline const CameraId Sniper("Sniper");
inline const CameraId Walking("Walking");
inline const CameraId Aim("Aim");
inline const CameraId TacticalAim("TacticalAim");
inline const CameraId* const All[] = {&Fps, &Tps, &Airplane, &Airdrop, &Kill, &Sniper, &Walking, &Aim, &TacticalAim};

/// Whether one sees through the player's own eyes.
inline bool IsFps(const CameraId& id) {
    return id == Fps || id == Aim || id == Sniper || id == TacticalAim;
}
} // namespace CameraIds

/// What lies on this layer, the own arms and what they hold, is seen before all else, however near a wall is.
constexpr int HeldLayer = 22;

class ICameraController {
public:
    virtual ~ICameraController() = default;
    virtual const CameraId& Id() const = 0;
    virtual void SetActive(bool isActive) = 0;
    /// The line along which one aims through the camera.
    virtual core::Ray GetAim() const = 0;
    /// Turns the camera to these degrees: x is the yaw, y the pitch.
    virtual void Rotate(const core::Vector2& cameraRotation) = 0;
    virtual float FieldOfView() const = 0;
    virtual float Aspect() const = 0;
};

class ICameraSwitchController {
public:
    virtual ~ICameraSwitchController() = default;
    /// The present camera; null before the first switch.
    virtual ICameraController* Current() const = 0;
    /// An unknown camera is logged and leaves the present one on.
    virtual void SetCamera(const CameraId& id, bool ignoreBlending) = 0;
    virtual void SetDefaultCamera(bool ignoreBlending) = 0;
    /// Changes which one is the default, not the present one.
    virtual void ToggleDefaultCamera() = 0;
};

/// The camera that draws the match, wherever it is led.
class IMainCameraProvider {
public:
    virtual ~IMainCameraProvider() = default;
    virtual platform::Camera& Get() const = 0;
};

class ICameraBus : public core::Implements<core::ISignalBus> {};
class ICameraBusSubscriber : public core::Implements<core::ISignalBusSubscriber> {};

struct CameraSwitchedSignal {
    using Subscriber = ICameraBusSubscriber;

    CameraId CurrentId;
    CameraId PreviousId;
};

class ICameraSwitchedListener {
public:
    virtual ~ICameraSwitchedListener() = default;
    virtual void OnCameraSwitched(const CameraId& currentId, const CameraId& previousId) = 0;
};

} // namespace battle
