/*
 * Turns hand-written animation data into evenly spaced samples and index-based tables for
 * playback. The constructor samples the clips first, because layers hold pointers to them, then
 * completes and prepares the layers in order. A clip's keys pass from Collect, which adds any
 * mirrored half, through CurveThrough to Spread, which samples the curve; gait tracks are computed
 * directly. Unknown names, unordered keys and empty layers throw here, so playback doesn't check
 * for them again. Prepared layers point into _data and _clips, so neither may change after
 * construction.
 */
#include "platform/animation/AnimationSet.h"
#include "core/config/DataFolder.h"

#include "core/Errors.h"
#include "core/config/Json.h"
#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"

#include <algorithm>
#include <fstream>
#include <map>
#include <numbers>

namespace platform {

namespace {

constexpr size_t Poses = AnimationSet::PosesPerClip;

// Divides by 64, not 65, so that the samples include both ends: pose 32 is at 0.5 and pose 64 at
// 1.
float PhaseOf(size_t pose) {
    return static_cast<float>(pose) / (Poses - 1);
}

// Size of the boots, in metres from the ankle.
constexpr float AnkleHeight = 0.1f;
constexpr float ToesOffset = 0.15f;
constexpr float HeelOffset = 0.07f;

struct Key {
    float at;
    Triple value;
};
using Keys = std::vector<Key>;

/// All keys of a clip, by the name of their part or curve.
struct NamedKeys {
    std::map<std::string, Keys> moves;
    std::map<std::string, Keys> turns;
    std::map<std::string, Keys> values;
};

std::string MirroredName(const std::string& part) {
    constexpr std::string_view Left = "Left", Right = "Right";
    return part.starts_with(Left)    ? std::string(Right) + part.substr(Left.size())
           : part.starts_with(Right) ? std::string(Left) + part.substr(Right.size())
                                     : part;
}

NamedKeys Collect(const MotionClip& clip) {
    NamedKeys all;
    // Adds one pass over the keys. In a mirrored clip, a pose at 0.4 lands at 0.2 and its mirror
    // image at 0.7. The unmirrored pass must come first to keep each part's keys in ascending
    // order, which CurveThrough relies on.
    const auto add = [&](float shift, bool isMirrored) {
        const float scale = clip.IsMirrored ? 0.5f : 1;
        for (const KeyPose& pose : clip.Keys) {
            const float at = pose.At * scale + shift;
            for (const auto& [part, move] : pose.Move) {
                // Mirroring left and right reverses x but keeps the other two axes; for turns, it
                // keeps pitch and reverses yaw and roll.
                isMirrored ? all.moves[MirroredName(part)].push_back({at, {-move[0], move[1], move[2]}})
                           : all.moves[part].push_back({at, move});
            }
            for (const auto& [part, turn] : pose.Turn) {
                isMirrored ? all.turns[MirroredName(part)].push_back({at, {turn[0], -turn[1], -turn[2]}})
                           : all.turns[part].push_back({at, turn});
            }
            for (const auto& [name, value] : pose.Values) {
                all.values[name].push_back({at, {value}});
            }
        }
    };
    add(0, false);
    if (clip.IsMirrored) {
        add(0.5f, true);
    }
    return all;
}

/// Interpolates smoothly without overshooting the keys. Between two equal keys, the value stays constant.
core::CustomCurve CurveThrough(const Keys& keys, int component, bool isLooped) {
    std::vector<core::CustomCurve::KeyFrame> frames;
    // A looped clip gets its keys three times, one cycle apart, so that the curve covers 0 to 1
    // and is smooth across the seam. Keys at 0.25 and 0.75 also appear at -0.75, -0.25, 1.25 and
    // 1.75.
    for (const float turn : isLooped ? std::vector{-1.0f, 0.0f, 1.0f} : std::vector{0.0f}) {
        for (const Key& key : keys) {
            // Skips a key that falls on the one before, as slope would divide by zero. The earlier
            // one wins: in a loop with keys at both 0 and 1, the key at 1 also sets the value at
            // 0.
            if (frames.empty() || key.at + turn > frames.back().Time + 1e-4f) {
                frames.push_back({key.at + turn, key.value[component]});
            }
        }
    }
    const auto slope = [&](size_t i) {
        return (frames[i + 1].Value - frames[i].Value) / (frames[i + 1].Time - frames[i].Time);
    };
    for (size_t i = 1; i + 1 < frames.size(); ++i) {
        const float before = slope(i - 1);
        const float after = slope(i);
        // The harmonic mean stays close to the flatter slope, which prevents overshoot: slopes of
        // 1 and 3 give 1.5. At a peak, a trough or the edge of a flat stretch, the tangent is 0.
        const float tangent = before * after > 0 ? 2 * before * after / (before + after) : 0;
        frames[i].InTangent = frames[i].OutTangent = tangent;
    }
    return core::CustomCurve(std::move(frames));
}

std::vector<Triple> Spread(const Keys& keys, bool isLooped) {
    std::vector<Triple> values(Poses);
    for (int component = 0; component < 3; ++component) {
        const core::CustomCurve curve = CurveThrough(keys, component, isLooped);
        for (size_t i = 0; i < values.size(); ++i) {
            values[i][component] = curve.Evaluate(PhaseOf(i));
        }
    }
    return values;
}

float Smooth(float t) {
    return t * t * (3 - 2 * t);
}

struct FootPose {
    float up;
    float ahead;
    float pitch; // degrees; positive values point the toes down
};

/// Keeps the foot's point of contact still while the sole rolls over the ground from heel to toes.
FootPose OnGround(const Gait& gait, float metres, float phase) {
    // The sole is flat between these fractions of the time on the ground.
    constexpr float FlatFrom = 0.2f, FlatTo = 0.5f;
    const float part = phase / gait.Ground;
    const float toes = std::max(0.0f, (part - FlatTo) / (1 - FlatTo));
    // With the default angles, the pitch is -20 at touchdown, 0 while part goes from 0.2 to 0.5,
    // 11.25 at 0.75 and 45 at the end.
    const float pitch = part < FlatFrom ? -gait.Heel * (1 - part / FlatFrom) : gait.Toes * toes * toes;
    const float angle = pitch * core::RadiansPerDegree;
    // The foot turns about its heel while the toes point up, otherwise about its toes. The switch
    // causes no jump, because both pivot terms below vanish at a pitch of 0.
    const float pivot = pitch < 0 ? -HeelOffset : ToesOffset;
    // Offsets from the position of a flat foot. Going back by metres * phase cancels the body's
    // advance: with 1.2 metres and a Ground of 0.5, a flat foot would go from 0.3 ahead to 0.3
    // behind.
    return {-AnkleHeight + AnkleHeight * std::cos(angle) + pivot * std::sin(angle),
            gait.Ahead + metres * (gait.Ground / 2 - phase) + pivot - pivot * std::cos(angle) +
                AnkleHeight * std::sin(angle),
            pitch};
}

FootPose FootAt(const Gait& gait, float metres, float phase) {
    if (phase <= gait.Ground) {
        return OnGround(gait, metres, phase);
    }
    // In the air, the foot goes from the last pose on the ground to the first, so that both ends
    // join up. Prepare keeps Ground below 1, which this division needs.
    const float part = (phase - gait.Ground) / (1 - gait.Ground);
    const FootPose from = OnGround(gait, metres, gait.Ground);
    const FootPose to = OnGround(gait, metres, 0);
    // The foot leaves the ground and touches down at roughly the speed of the ground, so that it doesn't seem to slide.
    const float drift = -0.6f * metres * (1 - gait.Ground) * part * (1 - part) * (1 - 2 * part);
    // Smooth has no slope at either end, so there the horizontal speed comes from drift alone, at
    // 0.6 of the ground's speed. The exponent makes the lift peak early, at a part of about 0.42.
    const float smooth = Smooth(part);
    return {std::lerp(from.up, to.up, smooth) + gait.Lift * std::sin(std::numbers::pi_v<float> * std::pow(part, 0.8f)),
            std::lerp(from.ahead, to.ahead, smooth) + drift, std::lerp(from.pitch, to.pitch, smooth)};
}

/// Finds an element by name; throws if it is missing.
template <class T>
const T& Named(const std::vector<T>& all, const std::string& name) {
    const auto found = std::ranges::find(all, name, &T::Name);
    if (found == all.end()) {
        throw core::KeyNotFoundError("The animation data refers to '" + name + "', which is missing");
    }
    return *found;
}

void AddConditions(std::vector<AnimationSet::Condition>& conditions, const core::Dictionary<std::string, float>& values,
                   bool mustEqual) {
    for (const auto& [name, value] : values) {
        conditions.push_back({name, value, mustEqual});
    }
}

} // namespace

bool MotionState::HasTag(std::string_view tag) const {
    return std::ranges::find(Tags, tag) != Tags.end();
}

AnimationSet::AnimationSet(AnimationData data) : _data(std::move(data)) {
    for (const auto& [name, clip] : _data.Clips) {
        _clips.Set(name, Prepare(clip));
    }
    for (MotionLayer& layer : _data.Layers) {
        if (!layer.Like.empty()) {
            const MotionLayer model = Named(_data.Layers, layer.Like); // a copy, because the layer may refer to itself
            // Inherited states go first, so the layer starts in the model's first state, and a
            // name in both lists means the inherited one. The layer's own transitions stay in
            // front and take precedence. This loop has already completed any earlier model, so
            // inheritance can be chained.
            layer.States.insert(layer.States.begin(), model.States.begin(), model.States.end());
            layer.Transitions.insert(layer.Transitions.end(), model.Transitions.begin(), model.Transitions.end());
        }
        if (layer.States.empty()) {
            for (const auto& [name, clip] : _data.Clips) {
                layer.States.push_back({.Name = name, .Clip = name});
            }
        }
        // Must follow the changes to States, because the prepared layer keeps pointers to its
        // elements.
        _layers.push_back(Prepare(layer));
    }
}

std::shared_ptr<const AnimationSet> AnimationSet::Load(std::string_view name) {
    static std::map<std::string, std::weak_ptr<const AnimationSet>, std::less<>> loaded;
    // The weak reference lets the set go with its last user. If loading throws, the entry stays
    // empty and a later call tries again.
    std::weak_ptr<const AnimationSet>& known = loaded[std::string(name)];
    if (auto animations = known.lock()) {
        return animations;
    }
    const std::string file = "Figures/" + std::string(name) + ".json";
    auto data = core::FromJson<AnimationData>(core::ReadDataFile(file), file, core::LogJsonWarning);
    std::shared_ptr<const AnimationSet> animations;
    try {
        animations = std::make_shared<const AnimationSet>(std::move(data));
    } catch (const core::Error& error) {
        throw core::Error(file + ": " + error.what());
    }
    known = animations;
    return animations;
}

// Numbers the parts in order of first use across all clips. Animator lists its parts in the same
// order, so a track's index fits both.
size_t AnimationSet::PartIndex(const std::string& name) {
    const auto found = std::ranges::find(_parts, name);
    if (found != _parts.end()) {
        return found - _parts.begin();
    }
    _parts.push_back(name);
    return _parts.size() - 1;
}

AnimationSet::Clip AnimationSet::Prepare(const MotionClip& source) {
    Clip clip{source.Seconds, source.Metres, source.IsLooped};
    if (!(clip.seconds > 0)) {
        throw core::ArgumentError("A clip must be longer than 0 seconds", "Seconds");
    }
    if (std::ranges::adjacent_find(source.Keys, std::greater_equal(), &KeyPose::At) != source.Keys.end()) {
        throw core::ArgumentError("The poses of a clip must be in order of time", "At");
    }
    if (source.Feet && !(source.Feet->Ground > 0 && source.Feet->Ground < 1)) {
        throw core::ArgumentError("The time on the ground must be between 0 and 1", "Ground");
    }
    const NamedKeys keys = Collect(source);
    std::map<size_t, std::vector<PartPose>> tracks;
    const auto posesOf = [&](const std::string& part) -> std::vector<PartPose>& {
        auto& poses = tracks[PartIndex(part)];
        poses.resize(Poses);
        return poses;
    };
    // Moves must be written before turns: this replaces whole poses, turn included, while the next
    // loop sets only the turn and so keeps the moves.
    for (const auto& [part, moves] : keys.moves) {
        const auto values = Spread(moves, source.IsLooped);
        std::ranges::transform(values, posesOf(part).begin(), [](const Triple& at) {
            return PartPose{{at[0], at[1], at[2]}, {}};
        });
    }
    for (const auto& [part, turns] : keys.turns) {
        const auto values = Spread(turns, source.IsLooped);
        auto& poses = posesOf(part);
        for (size_t i = 0; i < values.size(); ++i) {
            const auto& [pitch, yaw, roll] = values[i];
            poses[i].turn = core::QuaternionUtility::RotationYawPitchRollDeg({pitch, yaw, roll});
        }
    }
    for (auto& [part, poses] : tracks) {
        clip.tracks.push_back({part, std::move(poses)});
    }
    for (const auto& [name, values] : keys.values) {
        Curve& curve = clip.curves.emplace_back(Curve{name, {}});
        for (const Triple& value : Spread(values, source.IsLooped)) {
            curve.values.push_back(value[0]);
        }
        if (std::ranges::find(_curves, curve.name) == _curves.end()) {
            _curves.push_back(curve.name);
        }
    }
    if (source.Feet) {
        AddFeet(clip, source);
    }
    return clip;
}

void AnimationSet::AddFeet(Clip& clip, const MotionClip& source) {
    for (const float side : {-1.0f, 1.0f}) {
        Track& track = clip.tracks.emplace_back(Track{PartIndex(side < 0 ? "LeftFoot" : "RightFoot"), {}});
        for (size_t i = 0; i < Poses; ++i) {
            // The last pose, at phase 1, wraps to 0 and equals the first, so the cycle closes. The
            // right foot touches down at pose 32.
            const float phase = std::fmod(PhaseOf(i) + (side < 0 ? 0 : 0.5f), 1.0f);
            const FootPose foot = FootAt(*source.Feet, source.Metres, phase);
            track.poses.push_back({{-side * source.Feet->Inwards, foot.up, foot.ahead},
                                   core::QuaternionUtility::RotationYawPitchRollDeg({foot.pitch, 0, 0})});
        }
    }
}

AnimationSet::Layer AnimationSet::Prepare(const MotionLayer& source) {
    Layer layer{&source, {}, {}, {}};
    const auto clipOf = [&](const std::string& name) {
        if (const Clip* clip = _clips.Find(name)) {
            return clip;
        }
        throw core::KeyNotFoundError("The layer '" + source.Name + "' refers to the clip '" + name +
                                     "', which is missing");
    };
    const auto indexOf = [&](const std::string& name) -> size_t {
        return &Named(source.States, name) - source.States.data();
    };
    AddConditions(layer.conditions, source.OnlyIf, true);
    for (const MotionState& state : source.States) {
        State& prepared = layer.states.emplace_back(State{&state, {}, state.MixBy, {}});
        if (!state.Clip.empty()) {
            prepared.clips.push_back({clipOf(state.Clip), 0});
        }
        for (const MixedClip& mixed : state.Mix) {
            prepared.clips.push_back({clipOf(mixed.Clip), mixed.At});
        }
        // Equal values are refused too, because Animator divides by the gap between neighbours. If
        // a state has both Clip and Mix, Clip comes first, at 0, so Mix must start above 0.
        if (std::ranges::adjacent_find(prepared.clips, std::greater_equal(), &Mixed::at) != prepared.clips.end()) {
            throw core::ArgumentError("The clips of '" + state.Name + "' must be in ascending order", "At");
        }
        if (!state.SpeedBy.empty()) {
            prepared.speedBy = state.SpeedBy;
        }
    }
    // Happens only if there are no clips either, as the constructor fills an empty list from them.
    // Animator needs a first state.
    if (layer.states.empty()) {
        throw core::ArgumentError("The layer '" + source.Name + "' has no states", "States");
    }
    for (const Transition& transition : source.Transitions) {
        StateTransition& prepared = layer.transitions.emplace_back(
            StateTransition{std::vector<bool>(source.States.size(), transition.From.empty()),
                            indexOf(transition.To),
                            {},
                            {},
                            transition.After,
                            transition.Seconds});
        for (const std::string& from : transition.From) {
            prepared.from[indexOf(from)] = true;
        }
        AddConditions(prepared.conditions, transition.If, true);
        AddConditions(prepared.conditions, transition.Unless, false);
        // An empty name must leave the trigger unset, or the transition would wait for a parameter
        // of that name to leave 0.
        if (!transition.On.empty()) {
            prepared.trigger = transition.On;
        }
    }
    return layer;
}

} // namespace platform
