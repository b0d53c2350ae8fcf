#pragma once

#include "core/collections/Dictionary.h"
#include "core/config/JsonRange.h"
#include "core/math/Vectors.h"

#include <boost/describe.hpp>

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// How a figure moves, as a person writes it down: data/Figures/*.json. All times within a clip are parts of it, 0 to 1.

namespace platform {

using Triple = std::array<float, 3>;

/// A pose that a clip passes through. What isn't named is on its way between the poses that name it.
struct KeyPose {
    float At = 0;
    core::Dictionary<std::string, Triple> Move;  // metres from where the part rests
    core::Dictionary<std::string, Triple> Turn;  // degrees from there: pitch, yaw, roll
    core::Dictionary<std::string, float> Values; // curves that others read by name
};
BOOST_DESCRIBE_STRUCT(KeyPose, (), (At, Move, Turn, Values))

/// The way of the feet in a gait, so that a foot on the ground stays where it is. Degrees and metres.
struct Gait {
    static constexpr core::JsonRange Ranges[] = {{"Ground", 0.01, 0.99}};

    float Ground = 0.5f; // the part of the time that a foot is down; the other foot goes half a clip later
    float Lift = 0.2f;
    float Heel = 20; // how far the toes are up when the heel comes down
    float Toes = 45; // how far the heel is up when the toes leave
    float Ahead = 0; // how far the middle of the step lies ahead
    float Inwards = 0;
};
BOOST_DESCRIBE_STRUCT(Gait, (), (Ground, Lift, Heel, Toes, Ahead, Inwards))

/// A motion. It moves only the parts that it names.
struct MotionClip {
    static constexpr core::JsonRange Ranges[] = {{"Seconds", 0.01}};

    float Seconds = 1;
    float Metres = 0; // if above 0, it goes by the way covered instead of by time
    bool IsLooped = false;
    bool IsMirrored = false; // the poses are the first half, and the second is the same on the other side
    std::optional<Gait> Feet;
    std::vector<KeyPose> Keys;
};
BOOST_DESCRIBE_STRUCT(MotionClip, (), (Seconds, Metres, IsLooped, IsMirrored, Feet, Keys))

/// One of the clips that a state mixes: alone when the parameter is At.
struct MixedClip {
    std::string Clip;
    float At = 0;
};
BOOST_DESCRIBE_STRUCT(MixedClip, (), (Clip, At))

/// A state without a clip leaves all parts to the layers below.
struct MotionState {
    std::string Name;
    std::string Clip;
    std::vector<MixedClip> Mix; // instead of one clip, by rising At
    std::string MixBy;          // the parameter
    std::string SpeedBy;        // a parameter that the speed is multiplied by
    std::vector<std::string> Tags;
    std::string OnEnter; // for whoever listens, such as the name of a sound

    bool HasTag(std::string_view tag) const;
};
BOOST_DESCRIBE_STRUCT(MotionState, (), (Name, Clip, Mix, MixBy, SpeedBy, Tags, OnEnter))

/// A transition is taken when all that it names holds; the first in the list goes first.
struct Transition {
    std::vector<std::string> From; // any state when empty
    std::string To;
    core::Dictionary<std::string, float> If;     // parameters that have these values; flags are 0 and 1
    core::Dictionary<std::string, float> Unless; // parameters that must not have these values
    std::string On;                              // a trigger, which this uses up
    float After = 0;                             // once so much of the clip has been shown
    float Seconds = 0.15f;
};
BOOST_DESCRIBE_STRUCT(Transition, (), (From, To, If, Unless, On, After, Seconds))

struct MotionLayer {
    std::string Name;
    float Weight = 1;
    bool IsAdded = false;                        // on top of the layers below, instead of in their place
    core::Dictionary<std::string, float> OnlyIf; // otherwise the layer waits in its first state and shows nothing
    std::string Like;                            // an earlier layer whose states and transitions it has, too
    std::vector<MotionState> States;             // none: each clip is one, by its name
    std::vector<Transition> Transitions;
};
BOOST_DESCRIBE_STRUCT(MotionLayer, (), (Name, Weight, IsAdded, OnlyIf, Like, States, Transitions))

/// Clips and the layers that play them; each layer begins with its first state.
struct AnimationData {
    core::Dictionary<std::string, MotionClip> Clips;
    std::vector<MotionLayer> Layers;
    core::Dictionary<std::string, float> Parameters; // those that don't begin with 0
};
BOOST_DESCRIBE_STRUCT(AnimationData, (), (Clips, Layers, Parameters))

} // namespace platform
