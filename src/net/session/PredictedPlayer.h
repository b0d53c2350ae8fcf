#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/time/TimestampProvider.h"
#include "game/online/NetworkHelper.h"
#include "net/sync/RemoteEventsSender.h"
#include "net/sync/WorldState.h"
#include "players/input/PlayerInput.h"
#include "players/registry/LocalPlayer.h"

#include <deque>

namespace net {

/// The own player where it lives here at once, and not when the server has answered. Remembers where it was at each
/// input, and compares that with what the server makes of the same input: small differences fade, large ones, as a wall
/// that only the server knows, hold at once. Where it looks is the player's own affair, also where nothing else is
/// predicted: of that the server is told what it has missed.
class PredictedPlayer final {
public:
    PredictedPlayer(const core::EntitiesContext& entities, const players::ILocalPlayerProvider& localPlayer,
                    const game::INetworkHelper& network, const core::ITimeStampProvider& clock,
                    const game::NetworkSettings& settings)
        : _entities(entities), _localPlayer(localPlayer), _network(network), _clock(clock), _settings(settings) {}

    /// Whether the player is led here, as nobody is while dead.
    bool IsPredicted() const;
    /// Whether at least the look is led here.
    bool ControlsLook() const;

    /// What is sent with the frame's input. Completes its look.
    void OnInput(int32_t timeStamp, PlayerInputDto& input);
    void OnCommand(players::EInputCommand command);
    /// A new state has come.
    void Compare(const WorldState& state);

    /// The state without what is known better here: where the player looks, and where it is unless the line was lost.
    WorldState WithoutOwnMotion(const WorldState& state, bool isPlaceKnown = true) const;
    /// Whether the player has done already what the record tells.
    bool Knows(const EntityRecord& record) const;
    /// Whether the record may be older than what the player has wished since, and had better wait for the server's
    /// answer.
    bool Awaits(const EntityRecord& record) const;

    /// Metres between here and there, at the latest comparison.
    float Error() const { return _error; }

private:
    struct Moment {
        int32_t TimeStamp = 0;
        core::Vector3 Place;
        core::Vector2 Look; // as the server has it then
    };

    /// Whether the player has been put somewhere else, as out of the water, a frame sooner or later than at the server.
    bool HasLeapt(const Moment& then, const core::Vector3& place) const;
    void CorrectPlace(const core::Vector3& difference);
    /// Slides towards the server's place, so slowly that nobody sees it.
    void SlideFor(float seconds);
    void Shift(const core::Vector3& step);
    void CorrectLook(core::Vector2 difference);
    /// Whether the player has wished one of them so lately that the server may not have answered yet.
    bool HasWished(std::initializer_list<players::EInputCommand> commands) const;

    const core::EntitiesContext& _entities;
    const players::ILocalPlayerProvider& _localPlayer;
    const game::INetworkHelper& _network;
    const core::ITimeStampProvider& _clock;
    const game::NetworkSettings& _settings;
    std::deque<Moment> _moments;                               // of the inputs to which there was no answer yet
    core::Dictionary<players::EInputCommand, int32_t> _wishes; // when
    int32_t _answered = -1;                                    // the input that was compared last
    int32_t _roundTrip = 0;                                    // milliseconds, from an input to its answer
    core::Vector3 _drift;                                      // from here to the server's place, on average
    float _error = 0;
};

} // namespace net
