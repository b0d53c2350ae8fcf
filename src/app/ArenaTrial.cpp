/*
 * Runs a small physics scenario and sums it up in one line of text. Initialize must come first: it
 * spawns the arena, drops the crates and creates the walker, which FixedUpdate then steers on
 * every step. The trigger callbacks count contacts as the simulation runs, and Report combines
 * those counts with the crates' speeds and a raycast made at the moment it is called.
 */
#include "app/ArenaTrial.h"

#include "core/math/LayerMaskApi.h"
#include "core/text/Format.h"
#include "physics/PhysRigidbodyObject.h"
#include "physics/PhysTransform.h"
#include "physics/contacts/PhysEventsProvider.h"

#include <algorithm>

namespace app {

using core::LayerMaskApi::GetMask;
using core::LayerMaskApi::NameToLayer;

void ArenaTrial::Initialize() {
    _scenes.SpawnScene("Arena");
    DropCrates();
    // at(0) throws if the configuration has no capture point.
    SendWalker(_points.GetContextConfigData()->CapturePoints.at(0).SpawnPointInfo.Position());
    _creator.CreatePhysObject("HighlightEffect", _ids.GetEntityId())[0]->SetPosition({-14, 0, -30});
}

void ArenaTrial::DropCrates() {
    constexpr int Count = 100;
    physics::PhysSceneInfo scene;
    scene.PhysMatInfos = {{.Name = "Wood", .DynamicFriction = 0.5f, .Bounciness = 0.1f}};
    // Ids start at 1 and tie each crate's transform, collider and rigidbody together.
    for (int i = 1; i <= Count; ++i) {
        const physics::PhysTransformID id{i};
        const float x = _random.Next(-23.0f, 23.0f);
        const float y = _random.Next(9.0f, 15.0f);
        const float z = _random.Next(-35.0f, 35.0f);
        scene.Transforms.push_back(
            {.Name = "Crate", .InsideId = id, .Position = {x, y, z}, .Layer = NameToLayer("Obstacle")});
        scene.Colliders.push_back(
            {.TransformId = id, .PhysMatName = "Wood", .Shape = physics::PhysColliderBoxInfo{{}, {0.8f, 0.8f, 0.8f}}});
        scene.Rigidbodies.push_back({.TransformId = id, .Mass = 10});
    }
    _crates = _creator.CreateScene(scene, _ids.GetEntityId());
}

void ArenaTrial::SendWalker(const core::Vector3& capturePoint) {
    _walker = _creator.CreatePhysObject("Player", _ids.GetEntityId())[0];
    // Starts 6 units to the side: if nothing stops the walker, 2 seconds at speed 2.5 bring it to
    // 1 unit from the centre before it turns round.
    _walker->SetPosition(capturePoint + core::Vector3(-6, 0.1f, 0));
    _walker->Rigidbody()->SetGravity({0, -10, 0});

    const auto point = _creator.CreatePhysObject("CapturePoint", _ids.GetEntityId())[0];
    point->SetPosition(capturePoint);
    auto& events = point->EventsProvider();
    events.SubscribeTrigger(
        _contacts, [this] { ++_entered; }, physics::CallbackType::Enter);
    events.SubscribeTrigger(
        _contacts, [this] { ++_stayed; }, physics::CallbackType::Stay);
    events.SubscribeTrigger(
        _contacts, [this] { ++_left; }, physics::CallbackType::Exit);
}

void ArenaTrial::FixedUpdate(float deltaTime) {
    constexpr float TurnSeconds = 2;
    constexpr float Speed = 2.5f;
    _walkedSeconds += deltaTime;
    const auto body = _walker->Rigidbody();
    // Keeps the vertical speed, so that gravity still acts on the walker. After the turn it walks
    // back for good.
    body->SetLinearVelocity({_walkedSeconds < TurnSeconds ? Speed : -Speed, body->LinearVelocity().y(), 0});
}

std::string ArenaTrial::BehindTheTrigger() {
    physics::RaycastHitResult hit;
    // The ray runs from z = -34 to z = -14 and so passes the HighlightEffect that Initialize puts
    // at z = -30.
    const bool isHit =
        _queries.Raycast({-14, 1, -34}, {0, 0, 1}, hit, 20, GetMask({"ServerColliders", "Interactable"}));
    return isHit ? hit.collider->Name : "nothing";
}

std::string ArenaTrial::Report() {
    constexpr float RestSpeed = 0.05f;
    const auto resting = std::ranges::count_if(
        _crates, [](const auto& crate) { return crate->Rigidbody()->LinearVelocity().length() < RestSpeed; });
    return core::Format("{0} of {1} crates at rest, capture point: {2} entered, {3} stayed, {4} left, "
                        "behind the trigger: {5}",
                        resting, _crates.size(), _entered, _stayed, _left, BehindTheTrigger());
}

} // namespace app
