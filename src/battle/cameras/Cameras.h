#pragma once

#include "core/ids/TextId.h"
#include "core/math/Geometry.h"
#include "core/signals/SignalBus.h"
#include "platform/drawing/Views.h"

// The cameras that show a match.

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

/// Whether the camera looks through the player's own eyes.
inline bool IsFps(const CameraId& id) {
    return id == Fps || id == Aim || id == Sniper || id == TacticalAim;
}
} // namespace CameraIds

/// The layer of the player's own arms and the items in them. It is drawn in front of everything else, even nearby
/// walls.
constexpr int HeldLayer = 22;

class ICameraController {
public:
    virtual ~ICameraController() = default;
    virtual const CameraId& Id() const = 0;
    virtual void SetActive(bool isActive) = 0;
    /// Returns the ray along which the player aims.
    virtual core::Ray GetAim() const = 0;
    /// Sets the camera's rotation relative to the object that it is attached to, in degrees: x is the yaw, y the pitch.
    virtual void Rotate(const core::Vector2& cameraRotation) = 0;
    virtual float FieldOfView() const = 0;
    virtual float Aspect() const = 0;
};

class ICameraSwitchController {
public:
    virtual ~ICameraSwitchController() = default;
    /// The active camera; null before the first switch.
    virtual ICameraController* Current() const = 0;
    /// Switches to a camera. Logs an error and keeps the active one if the id is unknown.
    virtual void SetCamera(const CameraId& id, bool ignoreBlending) = 0;
    virtual void SetDefaultCamera(bool ignoreBlending) = 0;
    /// Toggles the default camera between first and third person, but only if it is active. Doesn't switch to the new
    /// default.
    virtual void ToggleDefaultCamera() = 0;
};

/// The camera that renders the match.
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
