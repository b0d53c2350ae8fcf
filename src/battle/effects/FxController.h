#pragma once

#include "battle/cameras/Cameras.h"
#include "core/random/Random.h"
#include "platform/effects/Effects.h"

namespace battle {

struct SpawnFxArgs {
    std::string_view PoolItemId; // name in data/Effects.json; empty for none
    core::Vector3 Position;
    core::Quaternion Rotation = {}; // effects point along the forward axis
    float Scale = 1;
};

class IFxController {
public:
    virtual ~IFxController() = default;
    /// Plays an effect if it would be visible. Some effects are only played with a certain probability. Returns whether
    /// the effect was played. Logs an error if it is unknown.
    virtual bool Spawn(const SpawnFxArgs& args) = 0;
};

/// Plays effects, except those that can't be seen from the camera, e.g. because they are too far away.
class FxController final : public core::Implements<IFxController> {
public:
    FxController(platform::Effects& effects, const IMainCameraProvider& camera) : _effects(effects), _camera(camera) {}

    bool Spawn(const SpawnFxArgs& args) override;

private:
    bool IsVisible(const platform::Effect& effect, const core::Vector3& position) const;

    platform::Effects& _effects;
    const IMainCameraProvider& _camera;
    core::Random _random{1}; // only for visual effects
};

} // namespace battle
