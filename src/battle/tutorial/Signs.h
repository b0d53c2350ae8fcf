#pragma once

#include "battle/players/LocalPlayer.h"
#include "battle/tutorial/SignRecords.h"
#include "battle/tutorial/Steps.h"
#include "core/collections/Dictionary.h"
#include "core/engine/IPool.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "platform/host/Host.h"

namespace battle {

/// Makes its object float up and down while it is visible. Objects further along a row start later, so that the
/// movement looks like a wave.
class TutorialArrowMover final : public platform::Component {
public:
    float Hight = 0.22f;    // metres that the arrow rises and falls
    float Duration = 0.55f; // seconds in one direction

    void OnUpdate(float deltaSeconds) override;

private:
    float _seconds = 0;
};

/// Shows the way to each task: a pillar of light above its place, and arrows on the ground near the player.
class TutorialArrowsSystem final
    : public core::Implements<ITutorialStepChangeListener, core::IUpdatable, core::IDisposable> {
public:
    TutorialArrowsSystem(const TutorialSigns& signs, platform::Host& host, core::IPool& pool,
                         const core::EntitiesContext& entities, const ILocalPlayerProvider& localPlayer);

    void OnStepChanged(const TutorialStepChangeSignal& signal) override;
    void Update(float deltaTime) override;
    void Dispose() override;

private:
    using Objects = std::vector<platform::SceneObject*>;
    struct Group {
        Objects pillars;
        Objects arrows;
    };

    Objects Build(const char* name, const std::vector<game::SpawnPointInfo>& points);
    /// Shows or hides a group's pillars. Showing them also unlocks the group's arrows. From then on, these appear
    /// whenever the player is near, to guide those who turn back.
    void SetActiveGroup(EArrowGroup group, bool isActive);

    core::IPool& _pool;
    const core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    platform::Handle<platform::SceneObject> _parent;
    core::Dictionary<EArrowGroup, Group> _groups;
    Objects _unlockedArrows; // visible when the player is near
};

} // namespace battle
