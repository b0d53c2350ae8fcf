#pragma once

#include "core/runtime/Event.h"
#include "platform/drawing/Views.h"

#include <boost/describe.hpp>

// Virtual cameras, and a brain that shows the view of the most important one.

namespace platform {

/// The position, direction and field of view of a camera.
struct RigView {
    core::Vector3 position;
    core::Quaternion rotation;
    float fieldOfView = 60; // vertical, in degrees

    /// Moves the view along its own axes, and rotates it by pitch, yaw and roll in degrees.
    void Shift(const core::Vector3& offset, const core::Vector3& euler);
};

/// The transition from one camera to the next.
struct CameraBlendDefinition {
    enum class Style { Cut, EaseInOut, EaseIn, EaseOut, HardIn, HardOut, Linear };
    BOOST_DESCRIBE_NESTED_ENUM(Style, Cut, EaseInOut, EaseIn, EaseOut, HardIn, HardOut, Linear)

    /// Returns the weight of the next camera, `seconds` after the blend began.
    float WeightAfter(float seconds) const;

    Style _style = Style::Cut;
    float _time = 0; // duration in seconds
};
BOOST_DESCRIBE_STRUCT(CameraBlendDefinition, (), (_style, _time))

/// A virtual camera. Its own object moves along with the object that it follows.
class RigCamera final : public Component {
public:
    /// Makes the camera follow its object, and returns its new view. If the followed object is missing or inactive, the
    /// camera stays where it is.
    RigView UpdateView(float deltaSeconds);

    /// Raised with the camera's new view before the camera moves there, so that listeners can adjust it. Each listener
    /// receives the result of the previous one.
    core::Event<RigView&, float> OnFollowed;

    int priority = 0; // if priorities are equal, the camera that is already shown stays active
    Handle<SceneObject> follow;
    core::Vector3 offset; // from the followed object, along its axes
    float fieldOfView = 60;
};

/// Controls the camera on its object. Shows the view of the rig camera with the highest priority, and blends from the
/// previous one.
class RigBrain final : public Component {
public:
    void Add(RigCamera& camera) { _cameras.emplace_back(camera); }

    void OnLateUpdate(float deltaSeconds) override;

    /// Raised in each frame, once the brain's object has moved to the view.
    core::Event<> OnMoved;

    CameraBlendDefinition blend; // for the next change of camera

private:
    /// A camera that is shown, or that is still being blended out.
    struct Layer {
        Handle<RigCamera> camera;
        CameraBlendDefinition blend;
        float seconds = 0;
        RigView view; // from the last frame in which the camera existed
    };

    RigCamera* ActiveCamera() const;

    std::vector<Handle<RigCamera>> _cameras;
    std::vector<Layer> _layers; // oldest first; each one is blended over those before it
};

} // namespace platform
