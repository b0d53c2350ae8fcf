#pragma once

#include "battle/cameras/Cameras.h"
#include "core/random/Random.h"
#include "platform/effects/Effects.h"

namespace battle {

struct SpawnFxArgs {
    std::string_view PoolItemId; // the effect's name in the book; empty for none
    core::Vector3 Position;
    core::Quaternion Rotation = {}; // it goes along the forward axis
    float Scale = 1;
};

class IFxController {
public:
    virtual ~IFxController() = default;
    /// Plays an effect if it can be seen, and says whether it does. An unknown one is logged.
    virtual bool Spawn(const SpawnFxArgs& args) = 0;
};

/// Spares what lies behind the camera or too far away.
class FxController final : public core::Implements<IFxController> {
public:
    FxController(platform::Effects& effects, const IMainCameraProvider& camera) : _effects(effects), _camera(camera) {}

    bool Spawn(const SpawnFxArgs& args) override;

private:
    bool IsVisible(const platform::Effect& effect, const core::Vector3& position) const;

    platform::Effects& _effects;
    const IMainCameraProvider& _camera;
    core::Random _random{1}; // only for the eye
};

} // namespace battle
