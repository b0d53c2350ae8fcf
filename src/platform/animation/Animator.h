#pragma once

#include "core/runtime/Event.h"
#include "platform/animation/AnimationSet.h"
#include "platform/scene/SceneObject.h"

#include <string_view>

namespace platform {

/// Moves the parts below its object, found by their names, as its motions say. Starts anew when its object was
/// inactive.
///
/// The order, after all updates and before any late update: the pose, then what changes it (OnPosed: aim, recoil,
/// steps), then what follows from it (OnSolved: limbs, then whatever must be where the parts are).
class Animator final : public Component {
public:
    explicit Animator(std::shared_ptr<const AnimationSet> animations) : _animations(std::move(animations)) {
        Restart();
    }

    /// Flags are 0 and 1. A trigger is a flag that the first transition on it clears. Any name will do, known or not.
    void Set(MotionName name, float value) { Value(name) = value; }
    void Trigger(MotionName name) { Set(name, 1); }
    /// Gives a parameter, or a curve as it is now, or "Pace": how many metres a second the object goes over the ground.
    float Get(MotionName name) const;

    /// Begins a state at once; a warning when there is none.
    void Play(std::string_view state, size_t layer = 0);
    void SetAnimations(std::shared_ptr<const AnimationSet> animations);
    /// All states, parameters and weights as at the start.
    void Restart();

    size_t LayerCount() const { return _layers.size(); }
    void SetLayerWeight(size_t layer, float weight) { _layers.at(layer).weight = weight; }
    /// The layer's state; during a transition, the one that it comes from.
    const MotionState& StateOf(size_t layer) const { return *_layers.at(layer).current.state->source; }
    /// 1 when the layer's state has the tag, 0 when not, and on the way between while states change.
    float TagWeight(size_t layer, std::string_view tag) const;

    /// Metres a second, as the object itself sees them.
    const core::Vector3& Velocity() const { return _velocity; }

    /// Every frame by itself; else for a picture of a later moment.
    void Advance(float seconds);
    void OnAnimate(float deltaSeconds) override { Advance(deltaSeconds); }
    void OnDisabled() override;

    /// Called with each new pose, for the states that have begun since the last one.
    core::Event<const MotionState&> OnEntered;
    core::Event<float> OnPosed;
    core::Event<float> OnSolved;

private:
    struct Playing {
        const AnimationSet::State* state = nullptr;
        double seconds = 0; // who stands in the menu for days still breathes
    };
    struct Layer {
        Playing current;
        Playing next; // while states change
        float changed = 0;
        float changeSeconds = 0;
        float weight = 1;
    };
    struct Part {
        Handle<SceneObject> object; // empty when the figure has no such part
        core::Vector3 restPosition;
        core::Quaternion restRotation;
        AnimationSet::PartPose pose;
        AnimationSet::PartPose layerPose{{}, {0, 0, 0, 0}}; // summed up by weight
        float layerWeight = 0;
    };
    struct Parameter {
        MotionName name;
        float value;
    };

    float& Value(MotionName name);
    void FindParts();
    void MeasureWay(float seconds);
    void Enter(Layer& layer, const AnimationSet::State& state, float seconds);
    void ChangeState(Layer& layer, const AnimationSet::Layer& source);
    void Play(Layer& layer, const AnimationSet::Layer& source, float seconds);
    bool IsOpen(const AnimationSet::Way& way, size_t from, const Playing& playing) const;
    bool Hold(const std::vector<AnimationSet::Condition>& conditions) const;
    void Go(Playing& playing, float seconds) const;
    void Step();
    void Mix(const Playing& playing, float weight, float layerWeight);
    void Settle(float layerWeight, bool isAdded);
    template <class F>
    void ForEachClip(const AnimationSet::State& state, const F& call) const;

    std::shared_ptr<const AnimationSet> _animations;
    std::vector<Layer> _layers;
    std::vector<Part> _parts;
    std::vector<Parameter> _parameters;
    std::vector<const MotionState*> _entered;
    bool _hasParts = false;
    core::Vector3 _velocity;
    std::optional<core::Vector3> _lastPosition;
    float _metres = 0; // covered in this frame
    float _stride = 0; // where all clips are that go by the way covered, so that no layer falls out of step
};

} // namespace platform
