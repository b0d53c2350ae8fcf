#pragma once

#include "core/runtime/Event.h"
#include "platform/drawing/Views.h"

#include <boost/describe.hpp>

// Many cameras that only exist in thought, and one that shows what the most important of them would see.

namespace platform {

/// The place from where something is seen, and how much of it.
struct RigView {
    core::Vector3 position;
    core::Quaternion rotation;
    float fieldOfView = 60; // degrees from bottom to top

    /// Shifts the view in its own axes; the angles are degrees of pitch, yaw and roll.
    void Shift(const core::Vector3& way, const core::Vector3& euler);
};

/// The way from one camera to the next.
struct CameraBlendDefinition {
    enum class Style { Cut, EaseInOut, EaseIn, EaseOut, HardIn, HardOut, Linear };
    BOOST_DESCRIBE_NESTED_ENUM(Style, Cut, EaseInOut, EaseIn, EaseOut, HardIn, HardOut, Linear)

    /// The next camera's share, after so many seconds.
    float ShareAfter(float seconds) const;

    Style _style = Style::Cut;
    float _time = 0; // seconds
};
BOOST_DESCRIBE_STRUCT(CameraBlendDefinition, (), (_style, _time))

/// Sees from where another object is. Its own object stands where it sees from.
class RigCamera final : public Component {
public:
    /// What it would see now. Without somebody to follow, or while who is followed is not there, it stays where it is.
    RigView See(float deltaSeconds);

    /// Whoever corrects the view subscribes here: each finds what those before him have made of it.
    core::Event<RigView&, float> OnFollowed;

    int priority = 0; // of two that are equal, the one stays on that is seen through already
    Handle<SceneObject> follow;
    core::Vector3 offset; // from there, in its axes
    float fieldOfView = 60;
};

/// Leads the camera of its object: the rig camera of the highest priority is shown, after a blend from the one before.
class RigBrain final : public Component {
public:
    void Add(RigCamera& camera) { _cameras.emplace_back(camera); }

    void OnLateUpdate(float deltaSeconds) override;

    CameraBlendDefinition blend; // for the next change

private:
    /// A camera that is shown, or was shown before and has not faded yet.
    struct Layer {
        Handle<RigCamera> camera;
        CameraBlendDefinition blend;
        float seconds = 0;
        RigView view; // the last one
    };

    RigCamera* MostImportant() const;

    std::vector<Handle<RigCamera>> _cameras;
    std::vector<Layer> _layers; // the lowest fills the picture, the later ones lie over it
};

} // namespace platform
