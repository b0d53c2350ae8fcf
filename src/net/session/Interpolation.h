#pragma once

#include "core/mediation/Updatables.h"
#include "game/online/NetworkClientSettings.h"
#include "net/sync/WorldStateApplicator.h"

#include <deque>

// Servers send match updates at their own rate, and devices draw frames at theirs. These classes provide a state for
// every frame.

namespace net {

/// Interpolates between received states, so that there is one for each frame. Only affects players.
class IInterpolationStatesController {
public:
    virtual ~IInterpolationStatesController() = default;

    // Values to interpolate. Disabled values are missing from interpolated states, and only change when a received
    // state is applied as it is.
    bool EnablePosition = true;
    bool EnableRotation = true;
    // Whether to interpolate the start of the line of aim. The whole line is missing if either this or EnableDirection
    // is false.
    bool EnableOrigin = true;
    bool EnableDirection = true;
    bool EnableLookAt = true;
    bool EnableLook = true;
    bool EnableGliding = true;

    virtual bool NeedApplyState() const = 0;
    /// Removes and returns the next state. There must be one.
    virtual WorldState GetCurrentWorldState() = 0;
    /// Returns the state `frameCount` frames after `start`. Beyond `end`, values are extrapolated, except for the
    /// players' rotation.
    virtual WorldState Lerp(const WorldState& start, const WorldState& end, int32_t frameCount) const = 0;
    /// Adds a state. Drops it if two are already waiting.
    virtual void AddState(const WorldState& state) = 0;
    virtual void Clear() = 0;
};

class InterpolationStatesController final : public core::Implements<IInterpolationStatesController, core::IUpdatable> {
public:
    bool NeedApplyState() const override { return !_interpolatedStates.empty(); }
    WorldState GetCurrentWorldState() override;
    WorldState Lerp(const WorldState& start, const WorldState& end, int32_t frameCount) const override;
    void AddState(const WorldState& state) override;
    void Clear() override;
    /// Measures the frame rate, and interpolates between the next two states.
    void Update(float deltaTime) override;

private:
    void Measure(float deltaTime);
    /// Returns the number of frames between two states.
    float FramesBetween(const WorldState& start, const WorldState& end) const;
    WorldState Interpolate(const WorldState& start, const WorldState& end, float amount) const;
    PlayerStateDto Interpolate(const PlayerStateDto& start, const PlayerStateDto& end, float amount) const;
    PlayerTransformDto Interpolate(const PlayerTransformDto& start, const PlayerTransformDto& end, float amount) const;
    BodyDto Interpolate(const BodyDto& start, const BodyDto& end, float amount) const;

    std::deque<WorldState> _worldStates;        // received, but not interpolated yet
    std::deque<WorldState> _interpolatedStates; // ready to apply, one per frame
    float _currentFps = 0;
    int32_t _frames = 0; // frames since the frame rate was last measured
    float _accumulator = 0;
    float _timeLeft = 0; // seconds until the frame rate is measured again
};

/// Applies the states of a match with the method that the settings currently specify.
class WorldStatesPlayer final {
public:
    WorldStatesPlayer(IWorldStateApplicator& states, IInterpolationStatesController& interpolation,
                      const game::NetworkClientSettings& settings)
        : _states(states), _interpolation(interpolation), _settings(settings) {}

    /// Starts with a full state that has already been applied. Discards all earlier states.
    void Begin(const WorldState& state);
    /// Adds a newer state.
    void Add(const WorldState& state);
    /// Moves the players to their current positions. Call this once per frame.
    void Update();
    void Clear();

private:
    void ApplyNewest();

    IWorldStateApplicator& _states;
    IInterpolationStatesController& _interpolation;
    const game::NetworkClientSettings& _settings;
    std::optional<WorldState> _last;
    std::optional<WorldState> _current; // nullopt once it has been applied without interpolation
    int32_t _frameCount = 0;            // since `_current` was received
};

} // namespace net
