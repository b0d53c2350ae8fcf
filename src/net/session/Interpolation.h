#pragma once

#include "core/mediation/Updatables.h"
#include "game/online/NetworkClientSettings.h"
#include "net/sync/WorldStateApplicator.h"

#include <deque>

// Servers tell of a match at their own rate, and devices draw it at theirs.

namespace net {

/// Puts states between those that were told, so that there is one for each frame. Only players are moved by them.
class IInterpolationStatesController {
public:
    virtual ~IInterpolationStatesController() = default;

    // What is put between; what isn't is absent there, and stays as it was.
    bool EnablePosition = true;
    bool EnableRotation = true;
    bool EnableOrigin = true; // of the aim, as the next one
    bool EnableDirection = true;
    bool EnableLookAt = true;
    bool EnableLook = true;
    bool EnableGliding = true;

    virtual bool NeedApplyState() const = 0;
    /// Takes the next state. There must be one.
    virtual WorldState GetCurrentWorldState() = 0;
    /// The state so many frames after the first of two. Beyond the second one positions go on, but nobody turns.
    virtual WorldState Lerp(const WorldState& start, const WorldState& end, int32_t frameCount) const = 0;
    /// Adds a state; a third one that has to wait is dropped.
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
    /// Measures the frames, and fills up what is ready from the next two states.
    void Update(float deltaTime) override;

private:
    void Measure(float deltaTime);
    /// Frames from one state to the next.
    float FramesBetween(const WorldState& start, const WorldState& end) const;
    WorldState Between(const WorldState& start, const WorldState& end, float amount) const;
    PlayerStateDto Between(const PlayerStateDto& start, const PlayerStateDto& end, float amount) const;
    PlayerTransformDto Between(const PlayerTransformDto& start, const PlayerTransformDto& end, float amount) const;
    BodyDto Between(const BodyDto& start, const BodyDto& end, float amount) const;

    std::deque<WorldState> _worldStates;        // told, and not passed yet
    std::deque<WorldState> _interpolatedStates; // ready, one for each frame
    float _currentFps = 0;
    int32_t _frames = 0; // since the last measurement
    float _accumulator = 0;
    float _timeLeft = 0; // seconds to the next one
};

/// Applies the states of a match in the way that is set at that moment.
class WorldStatesPlayer final {
public:
    WorldStatesPlayer(IWorldStateApplicator& states, IInterpolationStatesController& between,
                      const game::NetworkClientSettings& settings)
        : _states(states), _between(between), _settings(settings) {}

    /// Begins with a full state, which is applied already. What was told before counts no more.
    void Begin(const WorldState& state);
    /// Adds a newer state that has come.
    void Add(const WorldState& state);
    /// Shows the players where they are now. To be called once a frame.
    void Update();
    void Clear();

private:
    void ApplyNewest();

    IWorldStateApplicator& _states;
    IInterpolationStatesController& _between;
    const game::NetworkClientSettings& _settings;
    std::optional<WorldState> _last;
    std::optional<WorldState> _current; // absent once it is applied as it is
    int32_t _frameCount = 0;            // since that one has come
};

} // namespace net
