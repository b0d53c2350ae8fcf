#pragma once

#include "core/config/GameSceneConfigData.h"
#include "core/container/Implements.h"
#include "core/ids/IdGenerator.h"
#include "core/mediation/Updatables.h"
#include "physics/IPhysCreator.h"
#include "physics/binding/PhysViewSync.h"
#include "platform/scene/Templates.h"

#include <random>

namespace sandbox {

/// Bodies of both teams that wander between the points of the map.
class Figures final : public core::Implements<core::IFixedUpdatable> {
public:
    Figures(physics::IPhysCreator& creator, core::IIdGenerator& ids, physics::PhysViewSync& views,
            core::IGameSceneConfigDataContext& points, platform::SceneTree& tree)
        : _creator(creator), _ids(ids), _views(views), _points(points), _tree(tree) {}

    /// Once the map stands.
    void Spawn(int count);
    void FixedUpdate(float deltaTime) override;

private:
    struct Figure {
        std::shared_ptr<physics::PhysTransform> transform;
        core::Vector3 goal;
        core::Vector3 lastPosition;
        float stuckSeconds = 0;
    };

    void Add(core::EPlayerTeam team, const core::Vector3& position);
    core::Vector3 AnyGoal();

    physics::IPhysCreator& _creator;
    core::IIdGenerator& _ids;
    physics::PhysViewSync& _views;
    core::IGameSceneConfigDataContext& _points;
    platform::SceneTree& _tree;
    std::vector<core::Vector3> _goals;
    std::vector<Figure> _figures;
    std::minstd_rand _random{7};
};

} // namespace sandbox
