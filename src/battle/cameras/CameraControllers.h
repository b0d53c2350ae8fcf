#pragma once

#include "battle/cameras/BodyFader.h"
#include "battle/cameras/MainCamera.h"
#include "battle/cameras/Shakes.h"
#include "physics/queries/IPhysAPI.h"

#include <optional>

// The cameras of a match. Most of them are attached to a player's body and follow it.

namespace battle {

/// The dependencies of a camera controller.
struct CameraParts {
    MainCamera& Main;
    const CameraLenses& Lenses;
    RigShakeCameraController& Shakes;
    const physics::IPhysAPI& Physics;
};

/// Holds a camera at a distance from the eyes, but never behind a wall.
class CameraArm {
public:
    CameraArm(const core::Vector3& offset, const physics::IPhysAPI& physics);

    void Apply(platform::RigView& view, float deltaSeconds);
    /// Forgets earlier obstacles, so that the arm extends at once as far as the walls allow.
    void Reset() { _isReset = true; }
    /// Sets the camera's offset from the eyes, to the right and up, in metres.
    void SetSideOffset(const core::Vector2& offset) {
        _up.offset = {0, offset.y, 0};
        _side.offset = {offset.x, 0, 0};
        Reset();
    }
    /// Returns how far from the eyes the camera can be, in metres. `view` has the position and rotation of the eyes.
    float FreeDistance(platform::RigView view) const;
    bool IsNeeded() const { return !_up.offset.fuzzyZero() || !_side.offset.fuzzyZero() || !_back.offset.fuzzyZero(); }

private:
    /// A straight segment of the arm.
    struct Segment {
        core::Vector3 offset;
        float length = 0; // in the previous frame
    };
    /// Moves the view along a segment, whose length changes by up to `step` metres towards `wanted`. Walls shorten it
    /// at once.
    void Follow(Segment& segment, platform::RigView& view, float step, float wanted = INFINITY) const;
    /// Returns how many metres the view can move towards an offset along its own axes.
    float FreeLength(const platform::RigView& view, const core::Vector3& offset) const;
    /// Returns how many metres above the eyes the camera can be without hitting a lintel behind the player, or infinity
    /// if there is none.
    float FreeHeightBehind(platform::RigView view) const;
    /// Returns how many metres behind the shoulder the camera should be because of walls to its left and right. It then
    /// moves closer before such a wall gets in its way, and needn't jump.
    float FreeLengthNearby(const platform::RigView& view, const core::Vector3& eyes) const;

    // The arm first leads up, then to the side, and then back. That way, the player's head doesn't block the view, even
    // if a wall is right behind the player.
    Segment _up;
    Segment _side;
    Segment _back;
    bool _avoidsNearbyWalls = true; // to the left and right, before they get in the way
    bool _isReset = true;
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

    /// Attaches the camera to a body. Logs an error and changes nothing if the body has no attach point for cameras.
    void Attach(platform::SceneObject& target);
    /// Returns how many metres the camera could be from this body's eyes, or from the aim pivot if it has one.
    /// `rotation` is its angle around the body and its pitch, in degrees.
    float FreeDistanceAround(const platform::SceneObject& body, const core::Vector2& rotation) const;
    /// Sets the point that the camera looks from or, in third person, circles around. `pivot` is its offset from the
    /// eyes in metres, in view space.
    void SetAimPivot(const core::Vector3& pivot) { _camera->offset = pivot; }
    /// Sets the camera's offset from the eyes, to the right and up, in metres; nullopt restores the lens's own values.
    void SetSideOffset(const std::optional<core::Vector2>& offset) { _arm.SetSideOffset(offset.value_or(_sideOffset)); }
    /// Returns how far the camera is to the right of the eyes and above them, in metres. Walls can push it closer.
    core::Vector2 SideOffset() const { return _currentSideOffset; }

protected:
    ACameraController(const CameraId& id, const CameraParts& parts);

private:
    void Correct(platform::RigView& view, float deltaSeconds);
    /// Hides the followed body if the main camera, which has just moved, is too close to it.
    void FadeBody();

    const CameraId _id;
    const MainCamera& _main;
    const RigShakeCameraController& _shakes;
    platform::Handle<platform::RigCamera> _camera;
    platform::Handle<platform::SceneObject> _cameraParent; // the body's eyes; rotates with the view
    CameraArm _arm;
    const core::Vector2 _sideOffset; // default offset from the eyes, to the right and up, in metres
    core::Vector2 _currentSideOffset;
    core::Vector3 _eyes; // of the followed body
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

/// Shows the view from an object, and moves the object sideways while the camera is active.
class WalkingCameraController final : public core::Implements<ICameraController> {
public:
    explicit WalkingCameraController(MainCamera& main);

    /// Attaches the camera to an object, which will move to the right from its current position.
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
    core::Ray _path;
    float _seconds = 0;
    bool _isActive = false;
    core::Lifetime _walk;
};

/// A camera at any place in the scene, e.g. for tools and videos.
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
