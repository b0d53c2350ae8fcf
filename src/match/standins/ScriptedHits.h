#pragma once

#include "core/mediation/Updatables.h"
#include "match/standins/HitsStandIn.h"

namespace match {

/// Lets bots hurt each other until they have weapons: in turn, each hits the nearest enemy in its sight, by another
/// kind of damage every time.
class ScriptedHits final : public core::Implements<core::IUpdatable> {
public:
    ScriptedHits(core::EntitiesContext& entities, HitsStandIn& hits) : _entities(entities), _hits(hits) {}

    void Update(float deltaTime) override;

private:
    /// Whether somebody was in sight.
    bool Attack(core::EntityId dealer);

    core::EntitiesContext& _entities;
    HitsStandIn& _hits;
    float _pause = 0; // seconds until the next hit
    size_t _turns = 0;
    size_t _blows = 0;
};

} // namespace match
