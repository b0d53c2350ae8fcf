#pragma once

#include "core/time/HostClock.h"
#include "match/SampleMatch.h"
#include "players/movement/CharacterContext.h"
#include "players/signals/PlayerSignals.h"

#include <string>

namespace app {

/// Writes down what happens in a match, one line each, as a player would tell it.
class MatchStory {
public:
    MatchStory(const core::HostClock& clock, match::SampleMatch& match);

    /// How the match stands now.
    void Summarize();

    const std::string& Text() const { return _text; }

private:
    void OnDamage(const players::PlayerDamageSignal& signal);
    void OnDead(const players::PlayerDeadSignal& signal);
    void OnRespawn(const players::PlayerRespawnSignal& signal);
    void OnMove(const players::CharacterContext& context);

    const std::string& NameOf(core::EntityId player) const;
    void Tell(const std::string& line);

    const core::HostClock& _clock;
    match::SampleMatch& _match;
    core::EntitiesContext& _entities;
    core::Dictionary<players::EPlayerTeam, int> _kills;
    std::string _text;
    core::Lifetime _subscriptions;
};

} // namespace app
