/*
 * Builds the pillars and arrows of every configured group once, hidden, under a common parent, and
 * afterwards only switches them on and off. A step change looks up the step that has just ended in
 * a table, which names the group to show and the group to hide. Pillars follow that switch
 * directly, whereas arrows join a list that Update filters by distance to the player. Both paths
 * test the parent handle first, so the stored pointers are not used once it is empty.
 */
#include "battle/tutorial/Signs.h"

#include "core/runtime/Tween.h"
#include "physics/PhysTransform.h"
#include "platform/drawing/MeshBuilder.h"
#include "platform/drawing/Views.h"
#include "platform/effects/Ribbons.h"

#include <algorithm>
#include <cmath>

namespace battle {

using platform::SceneObject;

namespace {

constexpr const char* Arrow = "Sign.Arrow";
constexpr const char* Pillar = "Sign.Pillar";
constexpr float PillarHeight = 12; // metres

/// Builds an arrow that lies on the ground and points along z.
void BuildArrow(SceneObject& arrow) {
    platform::MeshBuilder it;
    it.Paint({1, 0.6f, 0.1f}, 0.6f); // similar to the arrows at the edges of the screen
    for (const float side : {-1.0f, 1.0f}) {
        // The two blocks turn by one radian in opposite directions and form a V. Half a block is
        // 0.475 long and reaches 0.26 sideways and 0.40 along z, so with centres at x = ±0.25 the
        // inner ends meet near x = 0, z = 0.4, which is the tip.
        it.SetFrame(btTransform(btQuaternion(btVector3(0, 1, 0), side * 1.0f), {side * 0.25f, 0.08f, 0}));
        it.AddBlock({}, {0.95f, 0.06f, 0.28f}, 0.02f);
    }
    // The mesh and its mover sit on a child, because the mover overwrites the local position on
    // each update. The root keeps the place that Build gave it, from which Update measures the
    // distance.
    SceneObject& shape = arrow.AddChild("Shape");
    shape.Add<platform::MeshView>(it.TakePlain(), platform::Material());
    shape.Add<TutorialArrowMover>();
}

/// An upright pillar of light.
class PillarView final : public platform::Component {
public:
    void OnCreated() override {
        _light = &Object().Add<platform::Line>(platform::Ribbon{
            .Width = {0.9f, 0.5f}, .Tail = {1, 0.86f, 0.5f, 0.55f}, .Head = {1, 0.93f, 0.7f, 0}, .Glow = 0.6f});
    }
    void OnUpdate(float) override {
        const core::Vector3& foot = Object().Position();
        _light->points = {foot, foot + btVector3(0, PillarHeight, 0)};
    }

private:
    platform::Line* _light = nullptr;
};

// One row of the table below. An empty oldStep stands for the start of the tutorial, and an empty
// on or off leaves the pillars as they are.
struct Change {
    std::optional<ETutorialStep> oldStep;
    std::optional<EArrowGroup> on;
    std::optional<EArrowGroup> off;
};

// Steps without a row change nothing, so a group can stay lit for several steps: TakeFirstWeapon
// is shown from the start, through looking around and moving, until the weapon is taken.
constexpr Change Changes[] = {
    {std::nullopt, EArrowGroup::TakeFirstWeapon, std::nullopt},
    {ETutorialStep::TakeFirstWeaponStep, EArrowGroup::KillWithMeleeWeapon, EArrowGroup::TakeFirstWeapon},
    {ETutorialStep::KillEnemyWithKatana, EArrowGroup::TakeSecondWeapon, EArrowGroup::KillWithMeleeWeapon},
    {ETutorialStep::TakeSecondWeapon, std::nullopt, EArrowGroup::TakeSecondWeapon},
    {ETutorialStep::ChangeWeaponStep, EArrowGroup::ChangeWeapon, std::nullopt},
    {ETutorialStep::ShootingTargetStep, EArrowGroup::KillBoss, EArrowGroup::ChangeWeapon},
    {ETutorialStep::KillAllEnemiesStep, EArrowGroup::GoAway, EArrowGroup::KillBoss},
};

} // namespace

void TutorialArrowMover::OnUpdate(float deltaSeconds) {
    constexpr float Delay = 0.18f; // seconds between neighbouring arrows
    _seconds += deltaSeconds;
    const auto index = static_cast<float>(Object().Parent()->SiblingIndex());
    // Adding 100 durations keeps the value positive for late arrows without shifting the phase,
    // since 100 is a whole number of up-and-down cycles. At 0.55 s, arrow 0 has phase 1 and is at
    // the top, while arrow 1 has phase 0.67 and is still rising.
    const float phase = std::fmod(std::max(_seconds + Duration * 100 - index * Delay, 0.0f) / Duration, 2.0f);
    const float part = core::Eased(core::Ease::InOutSine, phase < 1 ? phase : 2 - phase);
    Object().SetLocalPosition({0, Hight * part, 0});
}

TutorialArrowsSystem::TutorialArrowsSystem(const TutorialSigns& signs, platform::Host& host, core::IPool& pool,
                                           const core::EntitiesContext& entities,
                                           const ILocalPlayerProvider& localPlayer)
    : _pool(pool), _entities(entities), _localPlayer(localPlayer), _parent(host.Tree().Add("Signs")) {
    // Both templates must be registered before the loop, because Build spawns from them by name.
    host.Templates().Register(Arrow, BuildArrow);
    host.Templates().Register(Pillar, [](SceneObject& pillar) { pillar.Add<PillarView>(); });
    for (const ArrowGroup& group : signs.ArrowGroups) {
        _groups.Add(group.GroupType, {Build(Pillar, group.LightPillars), Build(Arrow, group.Arrows)});
    }
}

TutorialArrowsSystem::Objects TutorialArrowsSystem::Build(const char* name,
                                                          const std::vector<game::SpawnPointInfo>& points) {
    Objects objects;
    for (const game::SpawnPointInfo& point : points) {
        SceneObject& object = _pool.Spawn(name);
        object.SetParent(_parent.Get());
        object.SetPositionAndRotation(point.Position(), point.Rotation());
        object.SetActive(false);
        objects.push_back(&object);
    }
    return objects;
}

void TutorialArrowsSystem::OnStepChanged(const TutorialStepChangeSignal& signal) {
    // Empty optionals compare equal, so the signal for the start finds the first row.
    const auto change = std::ranges::find(Changes, signal.OldStep, &Change::oldStep);
    if (change == std::end(Changes) || !_parent) {
        return;
    }
    if (change->on) {
        SetActiveGroup(*change->on, true);
    }
    if (change->off) {
        SetActiveGroup(*change->off, false);
    }
}

void TutorialArrowsSystem::SetActiveGroup(EArrowGroup type, bool isActive) {
    const Group& group = _groups.At(type);
    for (SceneObject* pillar : group.pillars) {
        pillar->SetActive(isActive);
    }
    if (isActive) {
        _unlockedArrows.insert(_unlockedArrows.end(), group.arrows.begin(), group.arrows.end());
    }
}

void TutorialArrowsSystem::Update(float) {
    constexpr float Near = 8; // metres
    const auto* player = _entities.TryGet<physics::PhysTransform>(_localPlayer.EntityId());
    if (!player || !_parent) {
        return;
    }
    for (SceneObject* arrow : _unlockedArrows) {
        // Compares squares to avoid a root: an arrow 6 m away along both x and z gives 72, which
        // is not below 64, and stays hidden.
        arrow->SetActive(arrow->Position().distance2(player->Position()) < Near * Near);
    }
}

void TutorialArrowsSystem::Dispose() {
    if (_parent) {
        _parent->Destroy();
    }
}

} // namespace battle
