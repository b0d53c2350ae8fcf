#include "menu/Showroom.h"

#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"
#include "platform/animation/Animator.h"
#include "platform/animation/Soldier.h"
#include "platform/drawing/Views.h"
#include "shell/scenery/Materials.h"
#include "shell/scenery/Skyline.h"

namespace menu {

using namespace platform;

namespace {

constexpr Color Own{0.16f, 0.46f, 0.93f};
constexpr Color Other{0.91f, 0.25f, 0.20f};

void AddBlock(SceneObject& room, const core::Vector3& place, const core::Vector3& size, float yaw,
              const Material& material) {
    SceneObject& block = room.AddChild("Block");
    block.SetLocalPosition(place);
    block.SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg({0, yaw, 0}));
    block.SetLocalScale(size);
    block.Add<MeshView>(Meshes::Box(), material);
}

/// Keeps the soldier in the middle of what the menu leaves free, on every screen.
class Framing final : public Component {
public:
    Framing(Host& host, Camera& camera) : _host(host), _camera(camera) {}

    void OnUpdate(float) override {
        constexpr float Share = 0.34f; // to the right of the picture's middle, of its half
        constexpr float Distance = 4.3f;
        constexpr float Height = 1.25f;
        const Vector2 screen = _host.Interface().Screen();
        const float halfWidth =
            Distance * std::tan(_camera.fieldOfView / 2 * core::RadiansPerDegree) * screen.x / screen.y;
        const float sway = 0.05f * std::sin(static_cast<float>(_host.Clock().GameSeconds()) * 0.4f);
        Object().SetLocalPosition({halfWidth * Share + sway, Height, Distance}); // looks against z, so right is -x
    }

private:
    Host& _host;
    Camera& _camera;
};

/// Does something now and then, so that the picture lives.
core::Routine Live(Animator& soldier, float firstSeconds) {
    co_await core::Seconds(firstSeconds);
    for (;;) {
        soldier.Trigger("Reload");
        co_await core::Seconds(7);
        soldier.Set("Idle", 0); // aims
        co_await core::Seconds(2.5f);
        soldier.Set("Idle", 1);
        co_await core::Seconds(6);
    }
}

SceneObject& AddSoldier(Host& host, SceneObject& room, const core::Vector3& place, float yaw, const Color& team,
                        Detail detail, float firstSeconds) {
    SceneObject& soldier = room.AddChild("Soldier");
    soldier.SetLocalPosition(place);
    soldier.SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg({0, yaw, 0}));
    BuildSoldier(soldier, team, detail);
    BuildWeapon(soldier.FindBelow("Grip")->AddChild("Rifle"), "Rifle", detail);
    Animator& animator = soldier.Get<Animator>();
    animator.Set("Weapon Type", 1);
    animator.Set("Idle", 1);
    host.Scheduler().Start(soldier.ActiveLifetime(), Live(animator, firstSeconds));
    return soldier;
}

} // namespace

Showroom::Showroom(Host& host) : _room(host.Tree().Add("Showroom")) {
    SceneObject& room = *_room;
    SceneObject& sun = room.AddChild("Sun");
    sun.SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg({28, 140, 0}));
    sun.Add<Sun>().shadowReach = 14;

    SceneObject& eye = room.AddChild("Camera");
    eye.SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg({2, 180, 0}));
    Camera& camera = eye.Add<Camera>();
    camera.fieldOfView = 34;
    eye.Add<Framing>(host, camera);

    AddBlock(room, {0, -0.5f, 0}, {80, 1, 80}, 0, shell::Materials::Ground);
    AddBlock(room, {6, 1.5f, -13}, {16, 3, 1}, 8, shell::Materials::Wall);
    AddBlock(room, {-7.5f, 1.3f, -11}, {6, 2.6f, 2.5f}, -14, shell::Materials::Container);
    AddBlock(room, {-2.3f, 0.6f, -3.2f}, {1.2f, 1.2f, 1.2f}, 20, shell::Materials::Crate);
    AddBlock(room, {-3.7f, 0.6f, -3.6f}, {1.2f, 1.2f, 1.2f}, -8, shell::Materials::Crate);
    AddBlock(room, {-2.9f, 1.7f, -3.4f}, {1, 1, 1}, 35, shell::Materials::Crate);

    shell::AddSkyline(room, 170);

    _turner = &AddSoldier(host, room, {}, 20, Own, Detail::Close, 4).Add<platform::DragTargetBehaviour>();
    AddSoldier(host, room, {-2.2f, 0, -6.5f}, -35, Own, Detail::Far, 7);
    AddSoldier(host, room, {2.6f, 0, -9}, 50, Other, Detail::Far, 1);
}

void Showroom::Dispose() {
    if (_room) {
        _room->SetActive(false);
        _room->Destroy();
    }
}

} // namespace menu
