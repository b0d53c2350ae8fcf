#pragma once

#include "platform/effects/Decal.h"
#include "platform/effects/EffectLibrary.h"

#include <random>

namespace platform {

/// Shows marks of one kind on surfaces. Each appears as soon as it is baked, and only one is baked per frame.
class Marks final : public Component {
public:
    explicit Marks(const Mark& settings, uint32_t layers = AllLayers) : _settings(settings), _layers(layers) {}

    /// Adds a mark. The rotation's forward axis must point away from the surface.
    void Add(const core::Vector3& position, const core::Quaternion& rotation, float scale = 1);

    void OnCreated() override;
    void OnAnimate(float deltaSeconds) override;

private:
    struct ActiveMark {
        Decal* decal;
        float secondsLeft = 0;
    };

    float Random(const Range& range);

    const Mark _settings;
    const uint32_t _layers; // of the surfaces that can have marks
    std::vector<ActiveMark> _all;
    size_t _next = 0;
    std::minstd_rand _random;
};

} // namespace platform
