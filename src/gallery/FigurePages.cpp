#include "gallery/FigurePages.h"

#include "core/math/QuaternionUtility.h"
#include "platform/animation/Animator.h"
#include "platform/animation/Soldier.h"
#include "platform/drawing/Views.h"

namespace gallery {

using namespace platform;

namespace {

constexpr Color Teams[] = {{0.16f, 0.46f, 0.93f}, {0.91f, 0.25f, 0.20f}, {0.25f, 0.66f, 0.30f}, {0.97f, 0.70f, 0.13f}};

void AddGround(SceneTree& tree) {
    SceneObject& ground = tree.Add("Ground");
    ground.SetLocalPosition({0, -0.5f, 0});
    ground.SetLocalScale({80, 1, 80});
    ground.Add<MeshView>(Meshes::Box(), Material{{0.80f, 0.77f, 0.70f}, Pattern::Grid});
    SceneObject& sun = tree.Add("Sun");
    sun.SetRotation(core::QuaternionUtility::RotationYawPitchRollDeg({42, 32, 0}));
    sun.Add<Sun>().shadowReach = 12;
}

Camera& AddCamera(SceneTree& tree, const core::Vector3& place, const core::Vector3& degrees, float fieldOfView) {
    SceneObject& object = tree.Add("Camera");
    object.SetPositionAndRotation(place, core::QuaternionUtility::RotationYawPitchRollDeg(degrees));
    Camera& camera = object.Add<Camera>();
    camera.fieldOfView = fieldOfView;
    return camera;
}

Animator& AddSoldier(SceneTree& tree, const core::Vector3& place, float yaw, const Color& team) {
    SceneObject& soldier = tree.Add("Soldier");
    soldier.SetPositionAndRotation(place, core::QuaternionUtility::RotationYawPitchRollDeg({0, yaw, 0}));
    BuildSoldier(soldier, team);
    BuildRifle(soldier.FindBelow("Grip")->AddChild("Rifle"));
    Animator& animator = soldier.Get<Animator>();
    animator.Set("Weapon Type", 1);
    return animator;
}

/// Runs around its place, as fast as it is told.
class Lap final : public Component {
public:
    Lap(float radius, float speed) : _radius(radius), _speed(speed) {}

    void OnCreated() override { _middle = Object().Position(); }
    void OnUpdate(float deltaSeconds) override {
        _angle += deltaSeconds * _speed / _radius;
        const btVector3 out(std::sin(_angle), 0, std::cos(_angle));
        Object().SetPositionAndRotation(_middle + out * _radius,
                                        core::QuaternionUtility::LookRotation({out.z(), 0, -out.x()}));
    }

private:
    float _radius;
    float _speed;
    float _angle = 0;
    core::Vector3 _middle;
};

} // namespace

void BuildSquad(Host& host) {
    AddGround(host.Tree());
    AddCamera(host.Tree(), {0, 1.35f, 5.2f}, {3, 180, 0}, 34);
    AddSoldier(host.Tree(), {0.95f, 0, 0.3f}, 12, Teams[0]);
    AddSoldier(host.Tree(), {-0.95f, 0, 0.3f}, -18, Teams[1]).Set("RifleAim", 1);
    AddSoldier(host.Tree(), {2.3f, 0, -1}, 25, Teams[2]);
    AddSoldier(host.Tree(), {-2.3f, 0, -1}, -25, Teams[3]);
}

void BuildMotions(Host& host) {
    AddGround(host.Tree());
    AddCamera(host.Tree(), {0, 2.2f, 9}, {7, 180, 0}, 40);
    AddSoldier(host.Tree(), {3, 0, 0}, 0, Teams[0]).Object().Add<Lap>(1.6f, 1.5f);
    AddSoldier(host.Tree(), {0, 0, -1}, 0, Teams[1]).Object().Add<Lap>(3, 5.0f);
    AddSoldier(host.Tree(), {0, 0, -3}, 0, Teams[2]).Object().Add<Lap>(6, 8.0f);
}

} // namespace gallery
