#pragma once

#include "core/runtime/Event.h"
#include "platform/animation/AnimationSet.h"
#include "platform/scene/SceneObject.h"

#include <string_view>

namespace platform {

/// Animates the parts below its object, found by name, with the clips of an AnimationSet. Restarts from the initial
/// state when its object is deactivated.
///
/// It runs after all updates and before any late update: it sets the pose, raises OnPosed for corrections (aim, recoil,
/// steps), and then OnSolved for everything that depends on the final pose (limbs, then objects attached to parts).
class Animator final : public Component {
public:
    explicit Animator(std::shared_ptr<const AnimationSet> animations) : _animations(std::move(animations)) {
        Restart();
    }

    /// Sets a parameter, and creates it if necessary. Flags are 0 or 1. A trigger is a flag that is cleared by the
    /// first transition it causes.
    void Set(MotionName name, float value) { Value(name) = value; }
    void Trigger(MotionName name) { Set(name, 1); }
    /// Returns a parameter, the current value of a curve, or "Pace", the object's speed over the ground in metres per
    /// second. Unknown names are 0.
    float Get(MotionName name) const;

    /// Enters a state, blending from the current one for `blendSeconds`; logs a warning if it doesn't exist.
    void Play(std::string_view state, size_t layer = 0, float blendSeconds = 0);
    void SetAnimations(std::shared_ptr<const AnimationSet> animations);
    /// Resets all states, parameters and layer weights.
    void Restart();

    size_t LayerCount() const { return _layers.size(); }
    void SetLayerWeight(size_t layer, float weight) { _layers.at(layer).weight = weight; }
    /// Returns the layer's state; during a transition, the state that it is leaving.
    const MotionState& StateOf(size_t layer) const { return *_layers.at(layer).current.state->source; }
    /// Returns 1 if the layer's state has the tag and 0 if not. Blends the two states' values during a transition.
    float TagWeight(size_t layer, std::string_view tag) const;

    /// Returns the horizontal velocity in metres per second, relative to the object's rotation.
    const core::Vector3& Velocity() const { return _velocity; }

    /// Advances the animation and applies the new pose. The engine does this every frame; call it only if the pose is
    /// needed sooner.
    void Advance(float seconds);
    void OnAnimate(float deltaSeconds) override { Advance(deltaSeconds); }
    void OnDisabled() override;

    /// Raised for each state that has been entered since the last pose, once the new pose is set and before OnPosed.
    core::Event<const MotionState&> OnEntered;
    core::Event<float> OnPosed;
    core::Event<float> OnSolved;

private:
    struct Playing {
        const AnimationSet::State* state = nullptr;
        double seconds = 0; // double: a float would lose precision in a menu that stays open for days
    };
    struct Layer {
        Playing current;
        Playing next; // has no state unless a transition is running
        float blendElapsed = 0;
        float blendSeconds = 0;
        float weight = 1;
    };
    struct Part {
        Handle<SceneObject> object; // empty if the figure has no such part
        core::Vector3 restPosition;
        core::Quaternion restRotation;
        AnimationSet::PartPose pose;
        AnimationSet::PartPose layerPose{{}, {0, 0, 0, 0}}; // weighted sum over the layer's clips
        float layerWeight = 0;
    };
    struct Parameter {
        MotionName name;
        float value;
    };

    float& Value(MotionName name);
    void FindParts();
    void MeasureMovement(float seconds);
    void Enter(Layer& layer, const AnimationSet::State& state, float seconds);
    void ChangeState(Layer& layer, const AnimationSet::Layer& source);
    void Play(Layer& layer, const AnimationSet::Layer& source, float seconds);
    bool CanTake(const AnimationSet::StateTransition& transition, size_t from, const Playing& playing) const;
    bool AreMet(const std::vector<AnimationSet::Condition>& conditions) const;
    void AdvanceClip(Playing& playing, float seconds) const;
    void AdvanceStride();
    void Mix(const Playing& playing, float weight, float layerWeight);
    void BlendLayer(float layerWeight, bool isAdded);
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
    float _metres = 0; // distance covered in this frame
    float _stride = 0; // phase of all clips that advance with distance; shared, so that layers stay in step
};

} // namespace platform
