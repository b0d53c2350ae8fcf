#pragma once

#include "core/config/GameSceneConfigData.h"
#include "core/container/Implements.h"
#include "core/ids/IdGenerator.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "core/random/RandomProvider.h"
#include "core/runtime/Lifetime.h"
#include "physics/IPhysCreator.h"
#include "physics/queries/IPhysAPI.h"
#include "physics/scene/PhysSceneHelper.h"

#include <memory>
#include <string>
#include <vector>

namespace app {

/// What can be seen of the physics before there are players: in the arena crates fall and come to rest, a body walks
/// into a capture point and out again, and a ray looks for the wall behind a trigger.
class ArenaTrial final : public core::Implements<core::IInitializable, core::IFixedUpdatable> {
public:
    ArenaTrial(physics::PhysSceneHelper& scenes, physics::IPhysCreator& creator, physics::IPhysAPI& queries,
               const core::IGameSceneConfigDataContext& points, core::IIdGenerator& ids, core::IRandomProvider& random)
        : _scenes(scenes), _creator(creator), _queries(queries), _points(points), _ids(ids), _random(random) {}

    void Initialize() override;
    void FixedUpdate(float deltaTime) override;

    std::string Report();

private:
    void DropCrates();
    void SendWalker(const core::Vector3& capturePoint);
    std::string BehindTheTrigger();

    physics::PhysSceneHelper& _scenes;
    physics::IPhysCreator& _creator;
    physics::IPhysAPI& _queries;
    const core::IGameSceneConfigDataContext& _points;
    core::IIdGenerator& _ids;
    core::IRandomProvider& _random;

    std::vector<std::shared_ptr<physics::PhysTransform>> _crates;
    std::shared_ptr<physics::PhysTransform> _walker;
    float _walkedSeconds = 0;
    int _entered = 0;
    int _stayed = 0;
    int _left = 0;
    core::Lifetime _contacts;
};

} // namespace app
