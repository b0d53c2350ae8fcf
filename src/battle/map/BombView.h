#pragma once

#include "shell/windows/Animations.h"

namespace battle {

/// A bomb that was laid: sticks around a clock that is read from all sides, a fuse, and a lamp that blinks faster
/// towards the end.
class BombView final : public platform::Component {
public:
    void OnCreated() override;

    /// Shows the seconds until the bomb goes off; below 0 nobody knows.
    void Show(float secondsLeft);

private:
    std::array<std::array<platform::MeshView*, 10>, 2> _digits{}; // tens and ones, each of which shows at most one
    shell::ColorSwitcherAnimation* _lamp = nullptr;
};

} // namespace battle
