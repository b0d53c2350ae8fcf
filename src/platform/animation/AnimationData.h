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

// Hand-written animation data: data/Figures/*.json. Times within a clip are fractions of its length, from 0 to 1.

namespace platform {

using Triple = std::array<float, 3>;

/// A pose that a clip passes through. A part that isn't named here is interpolated between the poses that name it.
struct KeyPose {
    float At = 0;
    core::Dictionary<std::string, Triple> Move;  // metres from the part's rest position
    core::Dictionary<std::string, Triple> Turn;  // degrees from the rest rotation: pitch, yaw, roll
    core::Dictionary<std::string, float> Values; // other animated values, which the code reads by name
};
BOOST_DESCRIBE_STRUCT(KeyPose, (), (At, Move, Turn, Values))

/// The path of the feet in a gait, chosen so that a foot on the ground doesn't slide. Lengths are in metres.
struct Gait {
    static constexpr core::JsonRange Ranges[] = {{"Ground", 0.01, 0.99}};

    // Fraction of the cycle for which a foot is on the ground; the other foot is half a cycle behind.
    float Ground = 0.5f;
    float Lift = 0.2f;
    float Heel = 20; // how far the toes point up when the heel touches down, in degrees
    float Toes = 45; // how far the heel is raised when the toes leave the ground, in degrees
    float Ahead = 0; // forward shift of the middle of the stride
    float Inwards = 0;
};
BOOST_DESCRIBE_STRUCT(Gait, (), (Ground, Lift, Heel, Toes, Ahead, Inwards))

/// An animation clip. It only moves the parts that it names, and both feet if `Feet` is set.
struct MotionClip {
    static constexpr core::JsonRange Ranges[] = {{"Seconds", 0.01}};

    float Seconds = 1;
    float Metres = 0; // length of a cycle; if above 0, the clip advances with the distance covered, not with time
    bool IsLooped = false;
    // Keys, with `At` from 0 to 1, fill only the first half of the clip; the second half mirrors them.
    bool IsMirrored = false;
    std::optional<Gait> Feet;
    std::vector<KeyPose> Keys;
};
BOOST_DESCRIBE_STRUCT(MotionClip, (), (Seconds, Metres, IsLooped, IsMirrored, Feet, Keys))

/// One of the clips that a state blends. It plays alone when the state's parameter equals At.
struct MixedClip {
    std::string Clip;
    float At = 0;
};
BOOST_DESCRIBE_STRUCT(MixedClip, (), (Clip, At))

/// A state of a layer. Without a clip, it leaves all parts to the layers below.
struct MotionState {
    std::string Name;
    std::string Clip;
    std::vector<MixedClip> Mix; // set this instead of Clip to blend several; sorted by At
    std::string MixBy;          // the parameter that blends the clips in Mix
    std::string SpeedBy;        // a parameter that multiplies the speed
    std::vector<std::string> Tags;
    std::string OnEnter; // passed to listeners when the state begins, e.g. the name of a sound

    bool HasTag(std::string_view tag) const;
};
BOOST_DESCRIBE_STRUCT(MotionState, (), (Name, Clip, Mix, MixBy, SpeedBy, Tags, OnEnter))

/// A transition is taken when all of its conditions hold; the first match in the list wins.
struct Transition {
    std::vector<std::string> From; // any state if empty
    std::string To;
    core::Dictionary<std::string, float> If;     // required values of parameters; flags are 0 or 1
    core::Dictionary<std::string, float> Unless; // excluded values of parameters
    std::string On;                              // a trigger, cleared by this transition
    float After = 0;                             // fraction of the clip that must have played
    float Seconds = 0.15f;
};
BOOST_DESCRIBE_STRUCT(Transition, (), (From, To, If, Unless, On, After, Seconds))

struct MotionLayer {
    std::string Name;
    float Weight = 1;
    bool IsAdded = false; // added to the layers below instead of replacing them
    // Parameter values that the layer needs; otherwise it stays in its first state and has no effect.
    core::Dictionary<std::string, float> OnlyIf;
    std::string Like;                // an earlier layer whose states and transitions this one inherits
    std::vector<MotionState> States; // if empty, every clip becomes a state of the same name
    std::vector<Transition> Transitions;
};
BOOST_DESCRIBE_STRUCT(MotionLayer, (), (Name, Weight, IsAdded, OnlyIf, Like, States, Transitions))

/// Clips and the layers that play them. Each layer starts in its first state.
struct AnimationData {
    core::Dictionary<std::string, MotionClip> Clips;
    std::vector<MotionLayer> Layers;
    core::Dictionary<std::string, float> Parameters; // initial values, if not 0
};
BOOST_DESCRIBE_STRUCT(AnimationData, (), (Clips, Layers, Parameters))

} // namespace platform
