#include "net/sync/WorldStateApplicator.h"

#include "core/logging/TryOrLog.h"
#include "core/math/QuaternionUtility.h"

namespace net {

template <class F>
void WorldStateApplicator::ForEach(const WorldState::Entities& entities, bool isFirst, F apply) {
    for (const auto& pair : entities) {
        const core::EntityId id = pair.first;
        const WorldState::EntityState& entity = pair.second;
        core::TryOrLog([&] {
            if (const auto* player = std::get_if<std::shared_ptr<PlayerStateDto>>(&entity)) {
                apply(id, _players, **player);
            } else if (!isFirst) {
                return;
            } else if (const auto* loot = std::get_if<std::shared_ptr<LootStateDtoS2C>>(&entity)) {
                apply(id, _loot, **loot);
            } else {
                apply(id, _match, *std::get<std::shared_ptr<MatchStateDtoS2C>>(entity));
            }
        });
    }
}

void WorldStateApplicator::Apply(const WorldState& state, bool isFirst) {
    const WorldState::Entities entities = state.EntitiesState.value();
    _currentState = state;
    ForEach(entities, isFirst, [&](core::EntityId id, auto& applicator, const auto& record) {
        if (!_entities.HasAny(id)) {
            applicator.Create(id, record);
        }
    });
    ForEach(entities, isFirst, [&](core::EntityId id, auto& applicator, const auto& record) {
        if (_entities.HasAny(id) && !IsOutdated(state, id)) {
            applicator.Update(id, record, isFirst);
        }
    });
    if (isFirst) {
        RemoveMissingLoot(entities);
    }
    AddPoseSamples(state);
    ForEach(std::exchange(_replicated, entities), false, [&](core::EntityId id, auto& applicator, const auto&) {
        if (!entities.Has(id.Value)) {
            applicator.Destroy(id);
        }
    });
}

void WorldStateApplicator::RemoveMissingLoot(const WorldState::Entities& entities) {
    std::vector<core::EntityId> missing;
    for (auto&& [id, loot] : _entities.All<inventory::ItemLoot>()) {
        if (!entities.Has(id.Value)) {
            missing.push_back(id);
        }
    }
    for (const core::EntityId id : missing) {
        _loot.Destroy(id);
    }
}

bool WorldStateApplicator::IsOutdated(const WorldState& state, core::EntityId playerId) const {
    const int32_t* respawnTime = _respawnTimes.Find(playerId);
    return respawnTime && state.Timestamp < *respawnTime;
}

static physics::PoseSample ToSample(const PlayerTransformDto& transform, int32_t timeStamp) {
    physics::PoseSample sample{timeStamp * 0.001, ProtocolExtensions::ToClient(*transform.Position)};
    if (transform.Rotation) {
        sample.Rotation = core::QuaternionUtility::RotationYawPitchRollDeg({0, *transform.Rotation, 0});
    }
    return sample;
}

void WorldStateApplicator::PlaceRespawned(const TransformDtoS2C& record) {
    auto* body = _entities.TryGet<physics::PhysTransform>(record.PlayerId);
    if (!body || !record.Value.Position) {
        return;
    }
    _respawnTimes.Set(record.PlayerId, record.TimeStamp);
    physics::PoseSample place = ToSample(record.Value, record.TimeStamp);
    place.IsTeleport = true;
    body->Teleport(place.Position, place.Rotation.value_or(body->Rotation()));
    auto* view = _entities.TryGet<players::Body>(record.PlayerId);
    if (view && record.Value.Rotation) { // the local player's device doesn't take it from states
        view->Look = {*record.Value.Rotation, 0};
    }
    if (_poses) {
        _poses->AddSample(*body, place);
    }
}

void WorldStateApplicator::AddPoseSamples(const WorldState& state) {
    if (!_poses) {
        return;
    }
    for (const auto& [id, entity] : *state.EntitiesState) {
        const auto* body = _entities.TryGet<physics::PhysTransform>(id);
        const auto* player = std::get_if<std::shared_ptr<PlayerStateDto>>(&entity);
        if (body && player && (*player)->Transform && (*player)->Transform->Position && !IsOutdated(state, id)) {
            _poses->AddSample(*body, ToSample(*(*player)->Transform, state.Timestamp));
        }
    }
}

void RemoteEventsApplicator::Apply(const EntityRecord& record) {
    std::visit([this](const auto& one) { ApplyOne(one); }, record);
}

void RemoteEventsApplicator::ApplyOne(const CommandDtoS2C& record) {
    if (record.Command) {
        const match::CommandData command = ProtocolExtensions::ToClient(*record.Command, _items);
        UpdatePlayer(command.PlayerId, command);
    }
}

void RemoteEventsApplicator::ApplyOne(const LootStateDtoS2C& record) {
    const core::EntityId id = record.EntityId;
    if (!_entities.HasAny(id)) {
        _loot.Create(id, record);
    }
    if (_entities.HasAny(id) && record.IsDestroy) {
        _loot.Destroy(id);
    }
}

} // namespace net
