/*
 * Fills the frames between received world states with mixed player states, and decides when each
 * received state reaches the applicator. WorldStatesPlayer takes states through Add; OldReceived
 * applies them there, while the other modes wait for the Update of each frame. In buffer mode they
 * pass through the controller's two queues, and in lerp mode one state per frame is computed from
 * `_last` and `_current`. The controller's own Update must also run every frame, because it
 * measures the frame rate that turns time stamps into frame counts.
 */
#include "net/session/Interpolation.h"

#include "core/math/Angles.h"
#include "net/sync/Conversions.h"

#include <algorithm>
#include <cmath>

namespace net {

using ProtocolExtensions::ToClient;
using ProtocolExtensions::ToDto;

static Vector3Dto Mix(const Vector3Dto& start, const Vector3Dto& end, float amount) {
    const core::Vector3 from = ToClient(start);
    return ToDto(core::Vector3(from + (ToClient(end) - from) * amount));
}

/// Interpolates between two view directions in degrees. The first angle is the yaw, which wraps around.
static Vector2Dto MixAngles(const Vector2Dto& start, const Vector2Dto& end, float amount) {
    // Only the yaw goes through DeltaAngle. From 350 to 10, with a difference of 20, the middle is
    // 360: the sum isn't brought back into a single turn.
    return {start.X + core::DeltaAngle(start.X, end.X) * amount, start.Y + (end.Y - start.Y) * amount};
}

static Vector2Dto Mix(const Vector2Dto& start, const Vector2Dto& end, float amount) {
    return {start.X + (end.X - start.X) * amount, start.Y + (end.Y - start.Y) * amount};
}

/// Interpolates between two values. Returns nullopt if the value isn't wanted, or if one of the two is missing.
template <class T>
static std::optional<T> Mix(bool isWanted, const std::optional<T>& start, const std::optional<T>& end, float amount) {
    return isWanted && start && end ? std::optional(Mix(*start, *end, amount)) : std::nullopt;
}

WorldState InterpolationStatesController::GetCurrentWorldState() {
    WorldState state = std::move(_interpolatedStates.front());
    _interpolatedStates.pop_front();
    return state;
}

void InterpolationStatesController::AddState(const WorldState& state) {
    constexpr size_t Most = 2;
    // Update leaves the end of its pair in this queue, so there is room for one more state until
    // the next Update. When it is full, the newcomer is lost, not a waiting state.
    if (_worldStates.size() < Most) {
        _worldStates.push_back(state);
    }
}

void InterpolationStatesController::Clear() {
    _worldStates.clear();
    _interpolatedStates.clear();
}

void InterpolationStatesController::Update(float deltaTime) {
    constexpr float MaxGapSeconds = 2; // without a limit, a wrong time stamp could produce millions of states
    Measure(deltaTime);
    if (_worldStates.size() < 2) {
        return;
    }
    const WorldState start = std::move(_worldStates.front());
    _worldStates.pop_front();
    // The end stays in the queue as the start of the next pair, so that pairs join without a gap.
    // This reference is only valid while it stays there.
    const WorldState& end = _worldStates.front();
    // Replaces frames of the previous pair that haven't been applied yet, so that the delay can't
    // build up.
    _interpolatedStates = {start};
    const float frames = FramesBetween(start, end);
    if (frames > MaxGapSeconds * _currentFps) {
        _interpolatedStates = {end};
        return;
    }
    // At 60 frames per second, 100 ms give 6 frames: the start plus five states at 1/6 to 5/6. The
    // end is left out because it opens the next pair. If the time stamps are equal or reversed,
    // only the start remains.
    for (float frame = 1; frame < frames; ++frame) {
        _interpolatedStates.push_back(Interpolate(start, end, frame / frames));
    }
}

void InterpolationStatesController::Measure(float deltaTime) {
    ++_frames;
    _accumulator += deltaTime;
    _timeLeft -= deltaTime;
    // `_timeLeft` begins at 0, so the first call with a positive time already measures, before any
    // pair is split. Checking `_accumulator` prevents a division by zero if no time has passed.
    if (_timeLeft <= 0 && _accumulator > 0) {
        _currentFps = static_cast<float>(_frames) / _accumulator;
        _frames = 0;
        _accumulator = 0;
        _timeLeft += 1;
    }
}

float InterpolationStatesController::FramesBetween(const WorldState& start, const WorldState& end) const {
    const auto milliseconds = static_cast<float>(int64_t{end.Timestamp} - start.Timestamp);
    return std::nearbyint(milliseconds / 1000 * _currentFps);
}

WorldState InterpolationStatesController::Lerp(const WorldState& start, const WorldState& end,
                                               int32_t frameCount) const {
    // Counts at least one frame, so that equal time stamps or an unmeasured rate can't divide by
    // zero. With 6 frames between the states, a count of 3 gives 0.5, and 9 gives 1.5.
    return Interpolate(start, end, static_cast<float>(frameCount) / std::max(FramesBetween(start, end), 1.0f));
}

WorldState InterpolationStatesController::Interpolate(const WorldState& start, const WorldState& end,
                                                      float amount) const {
    using Player = std::shared_ptr<PlayerStateDto>;
    // Uses double because float holds every whole number only up to 2^24, which is less than five
    // hours in milliseconds.
    const double passed = (static_cast<double>(end.Timestamp) - start.Timestamp) * amount;
    WorldState state{.Timestamp = start.Timestamp + static_cast<int32_t>(std::lround(passed)),
                     .EntitiesState = start.EntitiesState};
    // Entities that aren't players, or have no player with the same id in the end state, keep
    // their start value. Those that exist only in the end state aren't added.
    for (const auto& [id, entity] : *start.EntitiesState) {
        const auto* from = std::get_if<Player>(&entity);
        const WorldState::EntityState* other = end.EntitiesState->Find(id);
        const auto* to = other ? std::get_if<Player>(other) : nullptr;
        if (from && to) {
            state.EntitiesState->Set(id, std::make_shared<PlayerStateDto>(Interpolate(**from, **to, amount)));
        }
    }
    return state;
}

PlayerStateDto InterpolationStatesController::Interpolate(const PlayerStateDto& start, const PlayerStateDto& end,
                                                          float amount) const {
    // Movement that is missing at the end no longer applies: the local player has respawned and moves on this device.
    PlayerStateDto state{.SharedDebugInfo = start.SharedDebugInfo, .ClientTimeStamp = start.ClientTimeStamp};
    if (start.Transform && end.Transform) {
        state.Transform = Interpolate(*start.Transform, *end.Transform, amount);
    }
    if (start.Body && end.Body) {
        state.Body = Interpolate(*start.Body, *end.Body, amount);
    }
    if (start.PlayerRigidbody && end.PlayerRigidbody) {
        const PlayerRigidbodyDto& from = *start.PlayerRigidbody;
        const PlayerRigidbodyDto& to = *end.PlayerRigidbody;
        state.PlayerRigidbody = {Mix(from.Velocity, to.Velocity, amount),
                                 from.GroundDistance + (to.GroundDistance - from.GroundDistance) * amount, from.State};
    }
    return state;
}

PlayerTransformDto InterpolationStatesController::Interpolate(const PlayerTransformDto& start,
                                                              const PlayerTransformDto& end, float amount) const {
    constexpr float MaxStep = 5; // metres; only players who respawn get farther between two states
    const bool hasRespawned =
        start.Position && end.Position && ToClient(*start.Position).distance(ToClient(*end.Position)) > MaxStep;
    // After a respawn, the end position serves as both ends, so a jump of 12 metres shows at once
    // instead of as a slide.
    PlayerTransformDto transform{
        .Position = Mix(EnablePosition, hasRespawned ? end.Position : start.Position, end.Position, amount)};
    if (EnableRotation && start.Rotation && end.Rotation) {
        // Unlike positions, the rotation stops at its end value when the amount exceeds 1.
        transform.Rotation =
            *start.Rotation + core::DeltaAngle(*start.Rotation, *end.Rotation) * std::clamp(amount, 0.0f, 1.0f);
    }
    return transform;
}

BodyDto InterpolationStatesController::Interpolate(const BodyDto& start, const BodyDto& end, float amount) const {
    BodyDto body{.Gliding = Mix(EnableGliding, start.Gliding, end.Gliding, amount),
                 .LookAt = Mix(EnableLookAt, start.LookAt, end.LookAt, amount),
                 .ViewOffset = end.ViewOffset};
    if (EnableLook && start.Look && end.Look) {
        body.Look = MixAngles(*start.Look, *end.Look, amount);
    }
    // The flags are checked here, hence `true` below. Origin and direction are optional
    // themselves, so one that is missing in either state drops only that part of the ray.
    if (EnableOrigin && EnableDirection && start.Aim && end.Aim) {
        body.Aim = RayDto{Mix(true, start.Aim->Origin, end.Aim->Origin, amount),
                          Mix(true, start.Aim->Direction, end.Aim->Direction, amount)};
    }
    return body;
}

void WorldStatesPlayer::Begin(const WorldState& state) {
    Clear();
    // `_frameCount` can keep its old value, because Lerp also needs `_last`, which stays empty
    // until Add sets the count to 0.
    _current = state;
}

void WorldStatesPlayer::Clear() {
    _interpolation.Clear();
    _last.reset();
    _current.reset();
}

void WorldStatesPlayer::Add(const WorldState& state) {
    // Done whatever the settings say, because the display always interpolates between all received positions.
    _states.AddPoseSamples(state);
    _frameCount = 0;
    _last = std::exchange(_current, state);
    if (_settings.EnableInterpolation == game::EWorldStatesApplyType::OldReceived) {
        ApplyNewest();
    } else if (_settings.EnableInterpolation == game::EWorldStatesApplyType::InterpolationBuffer) {
        _interpolation.AddState(state);
    }
}

void WorldStatesPlayer::Update() {
    switch (_settings.EnableInterpolation) {
    case game::EWorldStatesApplyType::InterpolationBuffer:
        if (_interpolation.NeedApplyState()) {
            _states.ApplyState(_interpolation.GetCurrentWorldState());
        }
        return;
    case game::EWorldStatesApplyType::InterpolationLerp:
        if (_last && _current) {
            _states.ApplyState(_interpolation.Lerp(*_last, *_current, _frameCount++));
        }
        return;
    case game::EWorldStatesApplyType::OldReceived:
        return;
    default:
        ApplyNewest();
    }
}

void WorldStatesPlayer::ApplyNewest() {
    // Emptying `_current` applies each state only once. After a switch to lerp mode, two more
    // states must arrive before there is a pair.
    if (const auto state = std::exchange(_current, std::nullopt)) {
        _states.ApplyState(*state);
    }
}

} // namespace net
