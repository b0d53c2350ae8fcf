#pragma once

#include "battle/players/BodyView.h"
#include "core/mediation/Updatables.h"
#include "players/character/Character.h"
#include "sandbox/Viewpoint.h"

namespace sandbox {

/// A bubble around who can't be hurt.
class Glows final : public core::Implements<core::IUpdatable> {
public:
    Glows(core::EntitiesContext& entities, const Viewpoint& viewpoint) : _entities(entities), _viewpoint(viewpoint) {}

    void Update(float deltaTime) override;

private:
    core::EntitiesContext& _entities;
    const Viewpoint& _viewpoint;
};

} // namespace sandbox
