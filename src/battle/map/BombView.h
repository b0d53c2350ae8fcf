#pragma once

#include "platform/drawing/Views.h"

namespace battle {

/// A bomb that was laid: sticks around a clock that is read from all sides, a fuse, and a lamp that blinks faster
/// towards the end.
class BombView final : public platform::Component {
public:
    void OnCreated() override;

    /// Until it goes off; below 0 nobody knows.
    void Show(float secondsLeft);

    void OnAnimate(float deltaSeconds) override;

private:
    std::array<std::array<platform::MeshView*, 10>, 2> _digits{}; // tens and ones, each of which shows at most one
    platform::MeshView* _lamp = nullptr;
    float _secondsLeft = -1;
    float _beat = 0; // of the lamp, from 0 to 1
};

} // namespace battle
