#pragma once

#include "core/mediation/Updatables.h"
#include "match/modes/royale/AirplanePlanner.h"
#include "physics/PhysEngine.h"
#include "players/movement/CharacterContext.h"
#include "players/movement/PlayerRigidbody.h"
#include "players/registry/PlayerServices.h"

namespace match {

/// Opens the map's invisible walls and ceiling, so that players can glide in. Meanwhile, a wind keeps everyone in the
/// air above the map, even with a jetpack. Once the last player has landed, the map is closed as in other modes.
class Sky final : public core::Implements<core::IEarlyUpdatable> {
public:
    Sky(const AirplaneSettings& settings, const players::ICharacterContextDatabase& contexts,
        const players::IPlayersInfoDatabase& infos, players::IPlayerRigidbodyController& bodies,
        physics::PhysEngine& physics)
        : _mapSize(settings.Room),
          _contexts(contexts),
          _playerCount(infos.Values().size()),
          _bodies(bodies),
          _physics(physics) {}

    void EarlyUpdate(float deltaTime) override;

private:
    void ApplyWind(const players::CharacterContext& context, float deltaTime);
    void SetClosed(bool isClosed);

    const core::Vector3 _mapSize;
    const players::ICharacterContextDatabase& _contexts;
    const size_t _playerCount;
    players::IPlayerRigidbodyController& _bodies;
    physics::PhysEngine& _physics;
    bool _isClosed = true;
    bool _isOver = false;
};

} // namespace match
