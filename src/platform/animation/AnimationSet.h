#pragma once

#include "platform/animation/AnimationData.h"

#include <memory>

namespace platform {

/// The hashed name of a parameter, trigger or curve. Literals can be hashed at compile time.
class MotionName {
public:
    constexpr MotionName(std::string_view text) {
        for (const char character : text) {
            _hash = (_hash ^ static_cast<uint8_t>(character)) * 16777619u;
        }
    }
    constexpr MotionName(const char* text) : MotionName(std::string_view(text)) {}
    MotionName(const std::string& text) : MotionName(std::string_view(text)) {}
    constexpr bool operator==(const MotionName&) const = default;

private:
    uint32_t _hash = 2166136261u;
};

/// Animation data prepared for playback, shared by all figures that use it.
class AnimationSet {
public:
    /// Throws an error that describes the fault if the data is invalid.
    explicit AnimationSet(AnimationData data);
    AnimationSet(const AnimationSet&) = delete;
    AnimationSet& operator=(const AnimationSet&) = delete;
    /// Loads an animation set from data/Figures. Returns the same object for as long as it is in use.
    static std::shared_ptr<const AnimationSet> Load(std::string_view name);

    static constexpr size_t PosesPerClip = 65;

    struct PartPose {
        core::Vector3 move;
        core::Quaternion turn;
    };
    /// The movement of one part during a clip: evenly spaced poses, the first at its start and the last at its end.
    struct Track {
        size_t part;
        std::vector<PartPose> poses;
    };
    struct Curve {
        MotionName name;
        std::vector<float> values;
    };
    struct Clip {
        float seconds = 1;
        float metres = 0;
        bool isLooped = false;
        std::vector<Track> tracks;
        std::vector<Curve> curves;
    };
    struct Mixed {
        const Clip* clip;
        float at;
    };
    struct Condition {
        MotionName parameter;
        float value;
        bool mustEqual;
    };
    struct StateTransition {
        std::vector<bool> from; // for each state, whether the transition can start there
        size_t to;
        std::vector<Condition> conditions;
        std::optional<MotionName> trigger;
        float after;
        float seconds;
    };
    struct State {
        const MotionState* source;
        std::vector<Mixed> clips;
        MotionName mixBy;
        std::optional<MotionName> speedBy;
    };
    struct Layer {
        const MotionLayer* source;
        std::vector<Condition> conditions;
        std::vector<State> states;
        std::vector<StateTransition> transitions;
    };

    const std::vector<std::string>& Parts() const { return _parts; }
    const std::vector<Layer>& Layers() const { return _layers; }
    const std::vector<MotionName>& Curves() const { return _curves; }
    const AnimationData& Data() const { return _data; }

private:
    Clip Prepare(const MotionClip& source);
    void AddFeet(Clip& clip, const MotionClip& source);
    Layer Prepare(const MotionLayer& source);
    size_t PartIndex(const std::string& name);

    AnimationData _data;
    std::vector<std::string> _parts;
    core::Dictionary<std::string, Clip> _clips;
    std::vector<Layer> _layers;
    std::vector<MotionName> _curves;
};

} // namespace platform
