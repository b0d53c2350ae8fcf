#include "battle/tutorial/Gates.h"

#include "core/runtime/Tween.h"
#include "physics/PhysCollisionObject.h"
#include "physics/PhysTransform.h"
#include "platform/drawing/Views.h"
#include "shell/scenery/props/Props.h"

#include <algorithm>

namespace battle {

using shell::AddStencil;
using shell::PaintOf;

namespace {

constexpr const char* Template = "Barrier";

/// Builds a gate with sides of one metre. It is stretched to its real size later.
void BuildGate(platform::SceneObject& gate) {
    constexpr int Slats = 10;
    constexpr float Stretch = 1.6f; // typical ratio of a gate's width to its height
    platform::MeshBuilder it;
    for (int i = 0; i < Slats; ++i) {
        it.Paint(PaintOf(i % 2 ? "Ochre" : "Lemon"));
        it.AddBox({0, (static_cast<float>(i) + 0.5f) / Slats - 0.5f, 0}, {1, 0.94f / Slats, 0.7f});
    }
    it.Paint(PaintOf("Dark"));
    it.AddBox({}, {0.99f, 0.99f, 0.5f});
    for (const float side : {-0.485f, 0.485f}) {
        it.AddBox({side, 0, 0}, {0.03f, 1, 1});
        it.AddBox({0, side, 0}, {0.94f, 0.03f, 1});
    }
    for (const float turn : {0.0f, SIMD_PI}) {
        const btMatrix3x3 narrower(1 / Stretch, 0, 0, 0, 1, 0, 0, 0, 1);
        it.SetFrame(btTransform(btMatrix3x3(btQuaternion(btVector3(0, 1, 0), turn)) * narrower));
        AddStencil(it, "Lock", {0, -0.14f, 0.42f}, 0.5f);
    }
    gate.Add<platform::MeshView>(it.TakePlain(), platform::Material());
    gate.Add<GateView>();
}

constexpr bool StartsBehindGate(std::optional<ETutorialStep> step) {
    using enum ETutorialStep;
    return step == KillEnemyWithKatana || step == ShootingTargetStep || step == KeepGoingStep || step == FinishStep;
}

} // namespace

void GateView::OnUpdate(float deltaSeconds) {
    if (!_isOpening) {
        return;
    }
    const float before = core::Eased(core::Ease::InQuad, _seconds / SinkSeconds);
    _seconds = std::min(_seconds + deltaSeconds, SinkSeconds);
    const float sunk = core::Eased(core::Ease::InQuad, _seconds / SinkSeconds) - before;
    Object().SetPosition(Object().Position() - btVector3(0, sunk * Object().LocalScale().y(), 0));
    if (_seconds == SinkSeconds) {
        Object().SetActive(false);
    }
}

std::shared_ptr<physics::PhysTransform> CreateAt(const game::SpawnPointInfo& point, const std::string& name,
                                                 physics::IPhysCreator& creator, core::IIdGenerator& ids) {
    const auto made = creator.CreatePhysObject(name, ids.GetEntityId());
    if (made.empty()) { // the match has ended
        return nullptr;
    }
    const std::shared_ptr<physics::PhysTransform>& body = made.front();
    body->CollisionObject()->CollisionShape().NativeCollisionShape().setLocalScaling(point.LocalScale());
    body->SetPositionAndRotation(point.Position(), point.Rotation());
    return body;
}

TutorialBarrierSpawner::TutorialBarrierSpawner(physics::IPhysCreator& creator, core::IIdGenerator& ids,
                                               const game::IGameSceneConfigDataContext& map, platform::Host& host,
                                               core::IPool& pool, core::SceneObjectParentStorage& parents,
                                               IGamePlaySoundController& sounds, core::Scheduler& scheduler)
    : _creator(creator), _ids(ids), _map(map), _pool(pool), _parents(parents), _sounds(sounds), _scheduler(scheduler) {
    host.Templates().Register(Template, BuildGate);
}

void TutorialBarrierSpawner::OnStepChanged(const TutorialStepChangeSignal& signal) {
    if (signal.TutorialStarted()) {
        for (const game::SpawnPointInfo& point : _map.GetContextConfigData()->TutorialPointData.BlockingBarrierPoints) {
            Create(point);
        }
    } else if (StartsBehindGate(signal.NewStep) && !_gates.empty()) {
        OpenNext();
    }
}

void TutorialBarrierSpawner::Create(const game::SpawnPointInfo& point) {
    if (auto body = CreateAt(point, Template, _creator, _ids)) {
        platform::SceneObject& view = _pool.Spawn(Template);
        _parents.AttachObject("Gates", view);
        view.SetPositionAndRotation(point.Position(), point.Rotation());
        view.SetLocalScale(point.LocalScale());
        _gates.push_back({std::move(body), view.Get<GateView>()});
    }
}

void TutorialBarrierSpawner::OpenNext() {
    const Gate& gate = _gates.front();
    // The gate stays solid until it has sunk, so that nobody can aim or walk through a gate that is still visible.
    _scheduler.After(_lifetime, GateView::SinkSeconds, [body = gate.body] { body->SetActive(false); });
    _sounds.Play({.Sound = game::SoundId("GateOpens"), .Position = gate.body->Position()});
    if (gate.view) {
        gate.view->Open();
    }
    _gates.pop_front();
}

} // namespace battle
