#pragma once

#include "platform/effects/Decal.h"
#include "platform/effects/EffectLibrary.h"

#include <random>

namespace platform {

/// Marks of one kind. Each appears once it is baked, and only one is in a frame.
class Marks final : public Component {
public:
    explicit Marks(const Mark& looks, uint32_t layers = AllLayers) : _looks(looks), _layers(layers) {}

    /// The mark looks along the rotation's forward axis, away from what it lies on.
    void Add(const core::Vector3& place, const core::Quaternion& turn, float scale = 1);

    void OnCreated() override;
    void OnAnimate(float deltaSeconds) override;

private:
    struct Lying {
        Decal* decal;
        float secondsLeft = 0;
    };

    float Any(const Range& range);

    const Mark _looks;
    const uint32_t _layers; // on whose surfaces they lie
    std::vector<Lying> _all;
    size_t _next = 0;
    std::minstd_rand _random;
};

} // namespace platform
