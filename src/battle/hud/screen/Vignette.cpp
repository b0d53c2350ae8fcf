/*
 * Draws a fading border as the same pair of strips for each side, with the painter's axes turned a
 * quarter turn after every side and restored at the end.
 */
#include "battle/hud/screen/Vignette.h"

namespace battle {

using namespace platform;

void Vignette::Paint(Painter& painter, const Box& box) {
    const Affine place = painter.transform;
    const Vector2 half = box.Size() * 0.5f;
    const Color layer{color.r, color.g, color.b, color.a / 2}; // two layers fall off more softly than one
    const Color clear{color.r, color.g, color.b, 0};
    Vector2 right{1, 0};
    for (int side = 0; side < 4; ++side) {
        const bool isAcross = side % 2 == 1;
        // In a box of 200 by 100, the first side has edge 50 and end 100; the quarter turn swaps
        // them.
        const float edge = isAcross ? half.x : half.y;
        const float end = isAcross ? half.y : half.x;
        painter.transform = place * Affine{right, {-right.y, right.x}, box.Middle()};
        for (const float depth : {reach, reach / 2}) {
            painter.Draw(Sprite::Plain(), {{-end, edge - depth}, {end, edge}}, {layer, clear});
        }
        right = {-right.y, right.x};
    }
    painter.transform = place;
}

} // namespace battle
