#pragma once

#include "net/session/PredictedPlayer.h"

namespace net {

/// Decides when the predicted player attacks, and numbers the attacks. The server repeats each of them, so it needs the
/// latest one until it has reported it.
class PredictedAttacks final {
public:
    struct Attack {
        int32_t number = 0;
        int32_t timeStamp = 0;
        PlayerClientDataDto aim;
    };

    PredictedAttacks(const core::EntitiesContext& entities, const players::ILocalPlayerProvider& localPlayer,
                     const core::ITimeStampProvider& clock, const PredictedPlayer& self)
        : _entities(entities), _localPlayer(localPlayer), _clock(clock), _self(self) {}

    /// Whether the command only affects when the player attacks. The server needs the attacks instead.
    bool DecidesOn(players::EInputCommand command) const;

    /// Notices attacks that have begun in this frame. They follow `aim`. Must be called once per frame.
    void Update(const PlayerClientDataDto& aim);
    /// Returns the latest attack, or null if the server has reported all attacks.
    const Attack* Unreported() const { return _self.IsPredicted() && !_unreported.empty() ? &_latest : nullptr; }

    /// Must be called for each record that the server sends between two states.
    void OnRecord(const EntityRecord& record);
    /// Must be called when the player's magazine has been received: it no longer contains the rounds of reported
    /// attacks.
    void OnMagazineApplied() { _uncounted = 0; }

private:
    const core::EntitiesContext& _entities;
    const players::ILocalPlayerProvider& _localPlayer;
    const core::ITimeStampProvider& _clock;
    const PredictedPlayer& _self;
    Attack _latest;
    std::deque<int32_t> _unreported; // time stamps of the attacks that the server hasn't reported yet
    int32_t _uncounted = 0;          // reported attacks whose rounds are still in the magazine
    int32_t _lastReport = 0;         // when the latest attack was reported
};

} // namespace net
