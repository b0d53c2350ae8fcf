#pragma once

#include "platform/ui/Build.h"

#include <vector>

namespace platform {

/// Paper that is thrown from both sides of its rectangle, and tumbles down through it.
class Confetti final : public Graphic {
public:
    void Throw();

    void OnUpdate(float deltaSeconds) override;
    void Paint(Painter& painter, const Box& box) override;

private:
    struct Piece {
        Vector2 place; // from the middle of the lower edge, in heights of the rectangle
        Vector2 speed;
        float turn; // radians
        float spin;
        Color color;
    };

    std::vector<Piece> _pieces; // none are left once all have fallen
};

} // namespace platform
