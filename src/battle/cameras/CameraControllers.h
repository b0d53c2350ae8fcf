#pragma once

#include "battle/cameras/BodyFader.h"
#include "battle/cameras/MainCamera.h"
#include "battle/cameras/Shakes.h"
#include "physics/queries/IPhysAPI.h"

#include <optional>

// The cameras of a match. Each can be attached to any body and then sees with it.

namespace battle {

/// What a camera is made of.
struct CameraParts {
    MainCamera& Main;
    const CameraLenses& Lenses;
    RigShakeCameraController& Shakes;
    const physics::IPhysAPI& Physics;
};

/// Holds a camera away from the eyes, but never behind a wall.
class CameraArm {
public:
    CameraArm(const core::Vector3& way, const physics::IPhysAPI& physics);

    void Hold(platform::RigView& view, float deltaSeconds);
    /// Forgets what has held up the arm: it is free at once wherever there is room.
    void Forget() {
        _aside.length = _aside.way.length();
        _back.length = _back.way.length();
    }
    /// Sets how far the camera is beside the eyes and above them.
    void SetAside(const core::Vector2& aside) {
        _aside.way = {aside.x, aside.y, 0};
        Forget();
    }
    /// How far from there it would be held.
    float Room(platform::RigView view) const;
    bool IsNeeded() const { return !_aside.way.fuzzyZero() || !_back.way.fuzzyZero(); }

private:
    /// One part of the way, from where the view is. It is pulled in at once, and let out again slowly.
    struct Segment {
        core::Vector3 way;
        float length = way.length(); // in the last frame
    };
    void Follow(Segment& segment, platform::RigView& view, float deltaSeconds) const;
    float FreeLength(const core::Vector3& from, const core::Vector3& direction, float length) const;

    // First up and to the side, so that the head is out of the way even where there is no room behind it.
    Segment _aside;
    Segment _back;
    const physics::IPhysAPI& _physics;
    int _walls;
};

class ACameraController : public core::Implements<ICameraController> {
public:
    const CameraId& Id() const final { return _id; }
    void SetActive(bool isActive) override;
    core::Ray GetAim() const override;
    void Rotate(const core::Vector2& cameraRotation) override;
    float FieldOfView() const final { return _camera->fieldOfView; }
    float Aspect() const final { return _main.Aspect(); }

    /// Attaches the camera to a body; what has no places for cameras is logged, and the camera stays where it was.
    void Attach(platform::SceneObject& target);
    /// How many metres the camera could stand back from that body, seen from these degrees beside its look and above
    /// it.
    float FreeDistanceAround(const platform::SceneObject& body, const core::Vector2& rotation) const;
    /// Sets where the camera is held, from the eyes, in the axes of the look.
    void SetAimPivot(const core::Vector3& pivot) { _camera->offset = pivot; }
    /// Sets the metres beside the eyes and above them, in place of those of its lens.
    void SetAside(const std::optional<core::Vector2>& aside) { _arm.SetAside(aside.value_or(_aside)); }

protected:
    ACameraController(const CameraId& id, const CameraParts& parts);

private:
    void Correct(platform::RigView& view, float deltaSeconds);

    const CameraId _id;
    const MainCamera& _main;
    const RigShakeCameraController& _shakes;
    platform::Handle<platform::RigCamera> _camera;
    platform::Handle<platform::SceneObject> _cameraParent; // turns with the look
    CameraArm _arm;
    const core::Vector2 _aside; // of its lens
    platform::Handle<platform::SceneObject> _body;
    BodyFader _fader;
    bool _isActive = false;
    float _noiseTime = 0;
    core::Lifetime _corrections;
};

template <const CameraId& Name>
class CameraController : public core::Extends<ACameraController> {
public:
    CameraController(MainCamera& main, const CameraLenses& lenses, RigShakeCameraController& shakes,
                     const physics::IPhysAPI& physics)
        : Extends(Name, CameraParts{main, lenses, shakes, physics}) {}
};

using FpsCameraController = CameraController<CameraIds::Fps>;
using TpsCameraController = CameraController<CameraIds::Tps>;
using SniperCameraController = CameraController<CameraIds::Sniper>;
using AimCameraController = CameraController<CameraIds::Aim>;
using TacticalAimCameraController = CameraController<CameraIds::TacticalAim>;
using AirdropCameraController = CameraController<CameraIds::Airdrop>;
using AirplaneCameraController = CameraController<CameraIds::Airplane>;

/// Sees from an object, which it moves sideways as long as it is the present camera.
class WalkingCameraController final : public core::Implements<ICameraController> {
public:
    explicit WalkingCameraController(MainCamera& main);

    /// Follows a target from where the camera stands now.
    void Attach(platform::SceneObject& target);

    const CameraId& Id() const override { return CameraIds::Walking; }
    void SetActive(bool isActive) override;
    core::Ray GetAim() const override { return {_camera->Object().Position(), _camera->Object().Forward()}; }
    void Rotate(const core::Vector2&) override {}
    float FieldOfView() const override { return _camera->fieldOfView; }
    float Aspect() const override { return _main.Aspect(); }

private:
    const MainCamera& _main;
    platform::Handle<platform::RigCamera> _camera;
    core::Ray _way;
    float _seconds = 0;
    bool _isActive = false;
    core::Lifetime _walk;
};

/// A place in the scene to see from, as a tool or a film may need it.
class SceneCameraController final : public core::Implements<ICameraController> {
public:
    SceneCameraController(const CameraId& id, MainCamera& main) : _id(id), _main(main), _camera(main.AddRigCamera(id)) {
        SetActive(false);
    }

    platform::SceneObject& Object() const { return _camera->Object(); }

    const CameraId& Id() const override { return _id; }
    void SetActive(bool isActive) override;
    core::Ray GetAim() const override { return {Object().Position(), Object().Forward()}; }
    void Rotate(const core::Vector2&) override {}
    float FieldOfView() const override { return _main.Get().fieldOfView; }
    float Aspect() const override { return _main.Aspect(); }

private:
    const CameraId _id;
    const MainCamera& _main;
    platform::Handle<platform::RigCamera> _camera;
};

} // namespace battle
