#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/time/TimestampProvider.h"
#include "game/online/NetworkHelper.h"
#include "net/sync/RemoteEventsSender.h"
#include "net/sync/WorldState.h"
#include "players/character/Character.h"
#include "players/input/PlayerInput.h"
#include "players/registry/LocalPlayer.h"

#include <deque>

namespace net {

/// Predicts the local player, so that input takes effect before the server has answered. Remembers the player's
/// position at each input, and compares it with the server's result for the same input. Small differences are corrected
/// gradually, and large ones immediately, e.g. if something that exists only on the server has blocked the player. The
/// view direction is controlled here even if nothing else is predicted. If the server's view direction differs, the
/// next input corrects it.
class PredictedPlayer final {
public:
    PredictedPlayer(const core::EntitiesContext& entities, const players::ILocalPlayerProvider& localPlayer,
                    const game::INetworkHelper& network, players::ICharacterController& characters,
                    const core::ITimeStampProvider& clock, const game::NetworkSettings& settings,
                    const players::IPlayerInputHandler& inputs)
        : _entities(entities),
          _localPlayer(localPlayer),
          _network(network),
          _characters(characters),
          _clock(clock),
          _settings(settings),
          _inputs(inputs) {}

    /// Whether the player's movement is predicted. False while the player is dead.
    bool IsPredicted() const;
    /// Whether this device controls at least the player's view direction.
    bool ControlsLook() const;

    /// Whether a command that the player gives now has no effect on this device, because their hands are busy. The
    /// server might be able to execute it by the time it arrives.
    bool Ignores(players::EInputCommand command) const;
    /// Whether a command of this frame has had no effect on this device, once the frame's commands have been executed.
    /// While players hold the key for the jetpack, they request it in every frame, even if they are exhausted.
    bool HasFailed(players::EInputCommand command) const;

    /// Remembers the player's position and view direction for this frame's input, and stores in `input` how far the
    /// view has turned since the previous one.
    void OnInput(int32_t timeStamp, PlayerInputDto& input);
    void OnCommand(players::EInputCommand command);
    /// Compares the prediction with a new state and corrects it: at once if it is far off, otherwise gradually.
    void Compare(const WorldState& state);

    /// Returns the state without the values that this device knows better: the view direction, and if the player's
    /// movement is predicted and `isPositionKnown`, also the movement and the state of the arms. Leaves out the ability
    /// if the player has just used it, and the weapon if it's outdated.
    WorldState WithoutOwnMotion(const WorldState& state, bool isPositionKnown = true) const;
    /// Returns the state's record of the player's own weapon if it may be outdated, like MayBeOutdated.
    std::optional<WeaponDtoS2C> OutdatedWeapon(const WorldState& state) const;
    /// Whether the record reports something that the player has already done here.
    bool IsAlreadyApplied(const EntityRecord& record) const;
    /// Whether the record may be older than the player's latest commands, and should wait for the server's answer.
    bool MayBeOutdated(const EntityRecord& record) const;
    /// Whether the player has given one of these commands so recently that the server may not have answered yet.
    bool HasRecentCommand(std::initializer_list<players::EInputCommand> commands) const;
    /// Whether the server may not have answered yet what the player did at this time.
    bool MayBeUnanswered(int32_t timeStamp) const;

    /// Returns the distance between the prediction and the server's position in metres, at the latest comparison.
    float Error() const { return _error; }

private:
    struct Moment {
        int32_t TimeStamp = 0;
        core::Vector3 Position;
        core::Vector2 Look; // the server's view direction after this input
        core::Vector3 Velocity;
        bool IsInAir = false;
        float Stamina = 0;
    };

    /// Returns the local player's record in the state; null if there is none.
    const PlayerStateDto* OwnRecord(const WorldState& state) const;
    /// Whether the player was moved elsewhere, e.g. out of the water, slightly earlier or later than on the server.
    bool HasTeleported(const Moment& then, const core::Vector3& position) const;
    /// Includes the latest difference to the server's position in the average.
    void UpdateDrift(const core::Vector3& difference);
    /// Moves the player towards the server's position, too slowly to be noticed.
    void SlideFor(float seconds);
    void Shift(const core::Vector3& step);
    /// Moves the player to this position, as if they had been there since the server's latest answer.
    void PutBack(const core::Vector3& position);
    void ChangeVelocity(const core::Vector3& change);
    void CorrectLook(core::Vector2 difference);
    /// Corrects the stamina. Otherwise, flights would end at different times here and on the server.
    void CorrectStamina(float difference);

    const core::EntitiesContext& _entities;
    const players::ILocalPlayerProvider& _localPlayer;
    const game::INetworkHelper& _network;
    players::ICharacterController& _characters;
    const core::ITimeStampProvider& _clock;
    const game::NetworkSettings& _settings;
    const players::IPlayerInputHandler& _inputs;
    std::deque<Moment> _moments; // one for each unanswered input, and for the latest answered ones
    core::Dictionary<players::EInputCommand, int32_t> _commandTimes; // time of the latest command of each type
    int32_t _answered = -1; // time stamp of the last input whose prediction was compared with the server's answer
    int32_t _roundTrip = 0; // milliseconds between an input and its answer
    core::Vector3 _drift;   // average offset to the server's position
    float _error = 0;
    int32_t _closeTime = 0; // time of the last comparison without a considerable difference
};

} // namespace net
