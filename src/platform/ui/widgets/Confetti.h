#pragma once

#include "platform/ui/Build.h"

#include <vector>

namespace platform {

/// Confetti that is thrown from both sides of its rectangle and tumbles down.
class Confetti final : public Graphic {
public:
    void Throw();

    void OnUpdate(float deltaSeconds) override;
    void Paint(Painter& painter, const Box& box) override;

private:
    struct Piece {
        Vector2 position; // from the middle of the lower edge, as a multiple of the rectangle's height
        Vector2 speed;
        float turn; // radians
        float spin;
        Color color;
    };

    std::vector<Piece> _pieces; // empty once all have fallen
};

} // namespace platform
