#include "platform/ui/Image.h"

namespace platform {

void Plate::Paint(Painter& painter, const Box& box) {
    if (depth > 0) {
        painter.Draw(Sprite::Halo(corner, depth), {box.min - Vector2{0, depth * 0.4f}, box.max}, Style::Shadow);
    }
    painter.Draw(Sprite::Round(corner), box, face);
    if (edge.a > 0) {
        painter.Draw(Sprite::Line(corner, 1), box, {edge, Style::Faded(edge, 0.5f)});
    }
}

} // namespace platform
