#pragma once

#include "battle/sounds/GamePlaySounds.h"
#include "battle/tutorial/Steps.h"
#include "core/engine/SceneObjectParentStorage.h"
#include "core/ids/IdGenerator.h"
#include "core/runtime/Scheduler.h"
#include "game/scenes/GameSceneConfigData.h"
#include "physics/IPhysCreator.h"

#include <deque>

namespace battle {

/// A gate that sinks into the ground.
class GateView final : public platform::Component {
public:
    static constexpr float SinkSeconds = 0.9f;

    void Open() { _isOpening = true; }
    void OnUpdate(float deltaSeconds) override;

private:
    bool _isOpening = false;
    float _seconds = 0;
};

/// Creates gates that block the path at places defined by the map. Each gate opens when the player reaches the tutorial
/// step that takes place behind it.
class TutorialBarrierSpawner final : public core::Implements<ITutorialStepChangeListener> {
public:
    TutorialBarrierSpawner(physics::IPhysCreator& creator, core::IIdGenerator& ids,
                           const game::IGameSceneConfigDataContext& map, platform::Host& host, core::IPool& pool,
                           core::SceneObjectParentStorage& parents, IGamePlaySoundController& sounds,
                           core::Scheduler& scheduler);

    void OnStepChanged(const TutorialStepChangeSignal& signal) override;

private:
    struct Gate {
        std::shared_ptr<physics::PhysTransform> body;
        platform::Handle<GateView> view;
    };

    void Create(const game::SpawnPointInfo& point);
    void OpenNext();

    physics::IPhysCreator& _creator;
    core::IIdGenerator& _ids;
    const game::IGameSceneConfigDataContext& _map;
    core::IPool& _pool;
    core::SceneObjectParentStorage& _parents;
    IGamePlaySoundController& _sounds;
    core::Scheduler& _scheduler;
    core::Lifetime _lifetime;
    std::deque<Gate> _gates; // closed gates; the next one to open comes first
};

/// Creates a physics object from a template, with the position, rotation and scale of `point`. Returns null if the
/// match has ended.
std::shared_ptr<physics::PhysTransform> CreateAt(const game::SpawnPointInfo& point, const std::string& name,
                                                 physics::IPhysCreator& creator, core::IIdGenerator& ids);

} // namespace battle
