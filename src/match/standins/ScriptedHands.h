#pragma once

#include "core/mediation/Updatables.h"
#include "match/standins/HandsStandIn.h"
#include "players/registry/Players.h"

namespace match {

/// Does what bots don't think of yet: early in the match one of them throws its weapon away and takes up the fists.
class ScriptedHands final : public core::Implements<core::IUpdatable> {
public:
    ScriptedHands(const players::IPlayersDatabase& players, HandsStandIn& hands) : _players(players), _hands(hands) {}

    void Update(float deltaTime) override;

private:
    const players::IPlayersDatabase& _players;
    HandsStandIn& _hands;
    float _seconds = 0;
    size_t _done = 0; // deeds
};

} // namespace match
