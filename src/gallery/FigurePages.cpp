#include "gallery/FigurePages.h"

#include "core/math/QuaternionUtility.h"
#include "platform/animation/Animator.h"
#include "platform/animation/Soldier.h"
#include "platform/drawing/Views.h"
#include "platform/ui/Build.h"

#include <BulletCollision/CollisionShapes/btBoxShape.h>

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

/// Goes its way for some metres, and again from the start.
class Wanderer final : public Component {
public:
    explicit Wanderer(const core::Vector3& velocity) : _velocity(velocity) {}

    void OnCreated() override { _start = Object().Position(); }
    void OnUpdate(float deltaSeconds) override {
        constexpr float Longest = 30;
        const core::Vector3 next = Object().Position() + _velocity * deltaSeconds;
        Object().SetPosition(next.distance(_start) < Longest ? next : _start);
    }

private:
    core::Vector3 _velocity;
    core::Vector3 _start;
};

/// Is shot again and again, from the front of the picture.
class Fate final : public Component {
public:
    explicit Fate(Ragdoll& ragdoll) : _ragdoll(ragdoll) {}

    void OnUpdate(float deltaSeconds) override {
        _seconds += deltaSeconds;
        if (_seconds > 4) {
            _seconds = 0;
            _ragdoll.SetEnabled(false);
        } else if (_seconds > 0.5f && !_ragdoll.IsEnabled()) {
            _ragdoll.SetEnabled(true);
            _ragdoll.Push(Object().Position() + btVector3(0.1f, 1.4f, 0.3f), {0, 40, -130});
        }
    }

private:
    Ragdoll& _ragdoll;
    float _seconds = 0;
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

void BuildGaits(Host& host) {
    AddGround(host.Tree());
    AddCamera(host.Tree(), {0, 8, -10}, {30, 0, 0}, 50);
    Stack& row = AddStack(AddCanvas(host.Tree(), host.Interface()), Placement::Middle({0, 500}), Direction::Right, 16);
    struct Gait {
        const char* name;
        core::Vector3 velocity;
    };
    int lane = 0;
    for (const Gait& gait : {Gait{"Walk", {0, 0, 1.5f}},
                             {"Run", {0, 0, 5}},
                             {"Sprint", {0, 0, 8}},
                             {"Sideways", {3.5f, 0, 0}},
                             {"Backwards", {-1.5f, 0, -3}}}) {
        SceneObject& soldier = AddSoldier(host.Tree(), {6.0f * lane, 0, 0}, 0, Teams[lane % 4]).Object();
        soldier.Add<Wanderer>(gait.velocity);
        ++lane;
        Camera& camera = AddCamera(host.Tree(), soldier.Position() + btVector3(4.2f, 1.2f, 1.2f), {3, -106, 0}, 32);
        camera.Object().SetParent(&soldier);
        camera.target = std::make_shared<Texture>(Texture{236, 420, Texture::Kind::Camera});
        Rectangle& card = AddPanel(row, Placement::Middle({236, 500}));
        AddImage(card, Placement::At({0.5f, 1}, {236, 420}), Sprite::Of(camera.target), Color{});
        AddText(card, Placement::Bottom(70), gait.name, TextOf(Style::Heading, Align::Middle));
    }
}

void BuildArmsPage(Host& host) {
    AddGround(host.Tree());
    AddSoldier(host.Tree(), {-1.5f, 0, 9}, 200, Teams[1]);
    AddSoldier(host.Tree(), {2.5f, 0, 12}, 170, Teams[1]);
    Camera& camera = AddCamera(host.Tree(), {0, 1.6f, 0}, {0, 0, 0}, 60);
    SceneObject& arms = camera.Object().AddChild("Arms");
    BuildArms(arms, Teams[0]);
    BuildRifle(arms.FindBelow("Grip")->AddChild("Rifle"), true);
    arms.Get<Animator>().Set("Weapon Type", 1);
}

void BuildRagdolls(Host& host) {
    AddGround(host.Tree());
    AddCamera(host.Tree(), {0, 2.2f, 8}, {12, 180, 0}, 34);
    auto& world = host.Tree().Add("Ragdolls").Add<RagdollWorld>();
    world.AddFixed(std::make_shared<btBoxShape>(btVector3(40, 0.5f, 40)), {0, -0.5f, 0}, {});
    for (int i = 0; i < 4; ++i) {
        SceneObject& soldier = AddSoldier(host.Tree(), {3.0f - 2 * i, 0, 0}, 90.0f * i, Teams[i]).Object();
        soldier.Add<Fate>(AddRagdoll(soldier, world));
    }
}

} // namespace gallery
