#pragma once

#include "shell/windows/Animations.h"

namespace battle {

/// A planted bomb: sticks of explosive around a clock that can be read from all sides, fuses, and a lamp that blinks
/// faster towards the end.
class BombView final : public platform::Component {
public:
    void OnCreated() override;

    /// Shows the seconds until the bomb explodes. A negative value means that the time is unknown.
    void Show(float secondsLeft);

private:
    std::array<std::array<platform::MeshView*, 10>, 2> _digits{}; // tens and ones; at most one digit of each is visible
    shell::ColorSwitcherAnimation* _lamp = nullptr;
};

} // namespace battle
