/*
 * Plays a shared AnimationSet on the parts of one object by blending its layers into a pose.
 * Advance measures the movement, zeroes the pose and the curves, then lets each active layer
 * change state, move its clips on, sum their samples and blend the sum over the layers below. Only
 * then does it move the objects and report the entered states. Parameters, triggers and curves
 * share one list of hashed names, so conditions and blends can read any of them. SetAnimations
 * must come before Advance, which uses the set without a check.
 */
#include "platform/animation/Animator.h"

#include "core/logging/Logger.h"
#include "core/math/QuaternionUtility.h"

#include <algorithm>
#include <cmath>

namespace platform {

namespace {

constexpr float MaxStep = 2; // metres per frame; any longer movement is a teleport
constexpr float SmoothingSeconds = 0.08f;
constexpr float MaxSpeed = 1000; // limits speed multipliers, which can be infinite after a division by zero

/// Adds a weighted rotation to a sum. As q and -q are the same rotation, adds whichever is closer to the sum.
void Add(core::Quaternion& sum, const core::Quaternion& rotation, float weight) {
    sum += rotation * (sum.dot(rotation) < 0 ? -weight : weight);
}

/// A position between two poses of a clip: the index of the first, and the fraction of the way to the next.
struct Moment {
    // The phase must be from 0 to 1. With 65 poses, 0.5 gives index 32 and part 0, while 1 gives
    // index 63 and part 1, so that index + 1 stays in range.
    Moment(float phase, size_t poses) {
        const float position = phase * static_cast<float>(poses - 1);
        index = std::min(static_cast<size_t>(position), poses - 2);
        part = position - static_cast<float>(index);
    }
    size_t index;
    float part;
};

} // namespace

float Animator::Get(MotionName name) const {
    const auto found = std::ranges::find(_parameters, name, &Parameter::name);
    return found == _parameters.end() ? 0 : found->value;
}

float& Animator::Value(MotionName name) {
    const auto found = std::ranges::find(_parameters, name, &Parameter::name);
    return found == _parameters.end() ? _parameters.emplace_back(Parameter{name, 0}).value : found->value;
}

void Animator::SetAnimations(std::shared_ptr<const AnimationSet> animations) {
    // Puts the parts back at rest first, because the next FindParts takes whatever pose it finds
    // as the rest pose.
    for (const Part& part : _parts) {
        if (part.object) {
            part.object->SetLocalPosition(part.restPosition);
            part.object->SetLocalRotation(part.restRotation);
        }
    }
    _animations = std::move(animations);
    _hasParts = false;
    Restart();
}

void Animator::Restart() {
    for (Parameter& parameter : _parameters) {
        parameter.value = 0;
    }
    for (const auto& [name, value] : _animations->Data().Parameters) {
        Set(name, value);
    }
    _layers.clear();
    _entered.clear();
    for (const AnimationSet::Layer& layer : _animations->Layers()) {
        Enter(_layers.emplace_back(Layer{.weight = layer.source->Weight}), layer.states.front(), 0);
    }
    _lastPosition.reset();
    _velocity = {};
}

void Animator::OnDisabled() {
    if (!Object().IsActive()) {
        Restart();
    }
}

void Animator::Play(std::string_view state, size_t layer, float blendSeconds) {
    if (layer < _layers.size()) {
        const auto& states = _animations->Layers()[layer].states;
        const auto found =
            std::ranges::find(states, state, [](const AnimationSet::State& s) { return s.source->Name; });
        if (found != states.end()) {
            return Enter(_layers[layer], *found, blendSeconds);
        }
    }
    core::Logger::LogWarning("There is no state '{0}' on layer {1}", std::string(state), layer);
}

float Animator::TagWeight(size_t layer, std::string_view tag) const {
    const Layer& it = _layers.at(layer);
    const float now = it.current.state->source->HasTag(tag);
    // Fades with the blend: if only the next state has the tag, 0.05 of 0.2 seconds gives 0.25.
    // Enter sets next only for a blend time above 0, so this doesn't divide by zero.
    return it.next.state ? std::lerp(now, it.next.state->source->HasTag(tag), it.blendElapsed / it.blendSeconds) : now;
}

void Animator::FindParts() {
    _hasParts = true;
    _parts.clear();
    for (const std::string& name : _animations->Parts()) {
        // A part that the object lacks still gets an entry, because tracks refer to parts by
        // index.
        Part& part = _parts.emplace_back();
        part.object = Object().FindInChildren(name);
        if (part.object) {
            part.restPosition = part.object->LocalPosition();
            part.restRotation = part.object->LocalRotation();
        }
    }
}

void Animator::MeasureMovement(float seconds) {
    const core::Vector3 position = Object().Position();
    core::Vector3 movement = position - _lastPosition.value_or(position);
    _lastPosition = position;
    if (seconds <= 0 || movement.length2() > MaxStep * MaxStep) {
        movement = {};
    }
    movement.setY(0);
    _metres = movement.length();
    const core::Vector3 velocity =
        seconds > 0 ? core::QuaternionUtility::Rotate(Object().Rotation().inverse(), movement / seconds)
                    : core::Vector3();
    // The smoothing doesn't depend on the frame rate: 0.08 seconds close about 63% of the gap,
    // however many frames they take.
    _velocity += (velocity - _velocity) * (1 - std::exp(-seconds / SmoothingSeconds));
    Set("Pace", _velocity.length());
}

void Animator::Advance(float seconds) {
    if (!_hasParts) {
        FindParts();
    }
    MeasureMovement(seconds);
    for (Part& part : _parts) {
        part.pose = {};
    }
    for (const MotionName curve : _animations->Curves()) {
        // Zeroed because Mix adds to them. A transition that tests a curve therefore sees only
        // what earlier layers have added in this frame.
        Set(curve, 0);
    }
    AdvanceStride();
    for (size_t i = 0; i < _layers.size(); ++i) {
        Play(_layers[i], _animations->Layers()[i], seconds);
    }
    for (const Part& part : _parts) {
        if (part.object) {
            part.object->SetLocalPosition(part.restPosition + part.pose.move);
            part.object->SetLocalRotation(part.restRotation * part.pose.turn);
        }
    }
    const auto animations = _animations; // keeps the entered states alive if a listener replaces the animations
    // Goes by index, because a listener that calls Play adds to the list; the new states are
    // reported in the same loop.
    for (size_t i = 0; i < _entered.size(); ++i) {
        OnEntered(*_entered[i]);
    }
    _entered.clear();
    OnPosed(seconds);
    OnSolved(seconds);
}

void Animator::Play(Layer& layer, const AnimationSet::Layer& source, float seconds) {
    if (!AreMet(source.conditions)) {
        // A layer whose conditions fail waits at the start of its first state and adds nothing.
        // This reset isn't reported as entering a state.
        layer.current = {&source.states.front()};
        layer.next = {};
        return;
    }
    ChangeState(layer, source);
    AdvanceClip(layer.current, seconds);
    float change = 0;
    if (layer.next.state) {
        AdvanceClip(layer.next, seconds);
        layer.blendElapsed += seconds;
        if (layer.blendElapsed >= layer.blendSeconds) {
            layer.current = layer.next;
            layer.next = {};
        } else {
            change = layer.blendElapsed / layer.blendSeconds;
            Mix(layer.next, change, layer.weight);
        }
    }
    Mix(layer.current, 1 - change, layer.weight);
    BlendLayer(layer.weight, source.source->IsAdded);
}

void Animator::ChangeState(Layer& layer, const AnimationSet::Layer& source) {
    // Transitions wait until a blend is over; only Play with a state's name can interrupt it. A
    // trigger stays set meanwhile, unless another layer uses it first.
    if (layer.next.state) {
        return;
    }
    const size_t from = layer.current.state - source.states.data();
    for (const AnimationSet::StateTransition& transition : source.transitions) {
        if (CanTake(transition, from, layer.current)) {
            if (transition.trigger) {
                Set(*transition.trigger, 0);
            }
            return Enter(layer, source.states[transition.to], transition.seconds);
        }
    }
}

bool Animator::CanTake(const AnimationSet::StateTransition& transition, size_t from, const Playing& playing) const {
    // Re-entering the same state takes a trigger; otherwise a transition from any state would keep
    // restarting its target.
    if (!transition.from[from] || (transition.to == from && !transition.trigger) ||
        (transition.trigger && Get(*transition.trigger) == 0)) {
        return false;
    }
    // Only the first clip's length counts, even in a mix: an After of 0.8 with a 2-second clip
    // means 1.6 seconds. Without a clip, After is in seconds.
    const float length = playing.state->clips.empty() ? 1 : playing.state->clips.front().clip->seconds;
    return playing.seconds >= transition.after * length && AreMet(transition.conditions);
}

bool Animator::AreMet(const std::vector<AnimationSet::Condition>& conditions) const {
    return std::ranges::all_of(conditions,
                               [&](const auto& it) { return (Get(it.parameter) == it.value) == it.mustEqual; });
}

void Animator::Enter(Layer& layer, const AnimationSet::State& state, float seconds) {
    if (layer.next.state && layer.blendElapsed > layer.blendSeconds / 2) {
        layer.current = layer.next; // blend from the state that the pose is closer to
    }
    layer.next = {};
    layer.blendElapsed = 0;
    layer.blendSeconds = seconds;
    (seconds > 0 ? layer.next : layer.current) = {&state};
    _entered.push_back(state.source);
}

/// Invokes `call` for each clip that the state is playing, with its weight.
template <class F>
void Animator::ForEachClip(const AnimationSet::State& state, const F& call) const {
    const auto& clips = state.clips;
    if (clips.size() < 2) {
        return clips.empty() ? void() : call(*clips.front().clip, 1.0f);
    }
    const float at = std::clamp(Get(state.mixBy), clips.front().at, clips.back().at);
    size_t upper = 1;
    // With clips at 0, 2 and 6, a parameter of 3 stops at upper = 2, so the clips at 2 and 6 get
    // 0.75 and 0.25. AnimationSet accepts only strictly ascending values, so the gap in the
    // division isn't 0.
    while (upper + 1 < clips.size() && at > clips[upper].at) {
        ++upper;
    }
    const auto& [from, fromAt] = clips[upper - 1];
    const auto& [to, toAt] = clips[upper];
    const float share = (at - fromAt) / (toAt - fromAt);
    call(*from, 1 - share);
    call(*to, share);
}

void Animator::AdvanceClip(Playing& playing, float seconds) const {
    const float speed = playing.state->speedBy ? Get(*playing.state->speedBy) : 1;
    playing.seconds += seconds * std::clamp(speed, -MaxSpeed, MaxSpeed);
}

/// Advances the phase that is shared by all clips that advance with distance. The first layer with such clips sets the
/// length of a cycle.
void Animator::AdvanceStride() {
    float metres = 0;
    for (const Layer& layer : _layers) {
        const auto add = [&](const AnimationSet::Clip& clip, float share) { metres += share * clip.metres; };
        ForEachClip(*(layer.next.state ? layer.next : layer.current).state, add);
        if (metres > 0) {
            // The cycle length is the weighted average of the mix: equal shares of 1 and 2 metres
            // give 1.5, so moving 0.03 metres adds 0.02. The shared phase keeps such clips in step
            // while they blend. A frame adds at most half a cycle.
            _stride = std::fmod(_stride + std::min(_metres / metres, 0.5f), 1.0f);
            return;
        }
    }
}

void Animator::Mix(const Playing& playing, float weight, float layerWeight) {
    ForEachClip(*playing.state, [&](const AnimationSet::Clip& clip, float share) {
        const float amount = share * weight;
        if (amount <= 0) {
            return;
        }
        const double cycles = playing.seconds / clip.seconds;
        // A clip that advances with time and isn't looped holds its last pose. In a loop, floor
        // makes backward playback wrap too: -0.25 cycles give 0.75.
        const float phase = clip.metres > 0 ? _stride
                            : clip.isLooped ? static_cast<float>(cycles - std::floor(cycles))
                                            : static_cast<float>(std::clamp(cycles, 0.0, 1.0));
        const Moment moment(phase, AnimationSet::PosesPerClip);
        for (const AnimationSet::Track& track : clip.tracks) {
            Part& part = _parts[track.part];
            const AnimationSet::PartPose& from = track.poses[moment.index];
            const AnimationSet::PartPose& to = track.poses[moment.index + 1];
            part.layerPose.move += from.move * (amount * (1 - moment.part)) + to.move * (amount * moment.part);
            Add(part.layerPose.turn, from.turn, amount * (1 - moment.part));
            Add(part.layerPose.turn, to.turn, amount * moment.part);
            part.layerWeight += amount;
        }
        for (const AnimationSet::Curve& curve : clip.curves) {
            // Curves bypass BlendLayer, so those of several layers add up even where a layer
            // replaces the pose below.
            Value(curve.name) += amount * layerWeight *
                                 std::lerp(curve.values[moment.index], curve.values[moment.index + 1], moment.part);
        }
    });
}

/// Blends the weighted sum of the layer's clips into the pose.
void Animator::BlendLayer(float layerWeight, bool isAdded) {
    for (Part& part : _parts) {
        const float named = part.layerWeight;
        if (named > 0 && layerWeight > 0) {
            // If only the next state moves the part, `named` grows from 0 to 1 during the blend,
            // so the part leaves the layers below gradually. It can exceed 1 when a clip has two
            // tracks for a part, as with foot keys and Feet together, hence the limit.
            const float weight = std::min(named, 1.0f) * layerWeight;
            const core::Quaternion turn = part.layerPose.turn.normalized();
            if (isAdded) {
                // The summed move already contains the clips' weights and lacks only the layer's.
                // The turn lost them when it was normalised, so it needs both.
                part.pose.move += part.layerPose.move * layerWeight;
                part.pose.turn = part.pose.turn * core::QuaternionUtility::Lerp({}, turn, weight);
            } else {
                part.pose.move += (part.layerPose.move / named - part.pose.move) * weight;
                part.pose.turn = core::QuaternionUtility::Lerp(part.pose.turn, turn, weight);
            }
        }
        // The turn restarts from all zeros, not from the identity, because Add builds a sum and an
        // identity would pull it towards rest.
        part.layerPose = {{}, {0, 0, 0, 0}};
        part.layerWeight = 0;
    }
}

} // namespace platform
