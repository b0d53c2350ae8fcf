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

void Photo::Paint(Painter& painter, const Box& box) {
    if (picture) {
        const Vector2 size = picture->Size();
        const Vector2 room = box.Size();
        const Vector2 half = size * (0.5f * std::max(room.x / size.x, room.y / size.y));
        const Vector2 middle = box.Middle();
        painter.Draw(Sprite::Of(picture), {middle - half, middle + half}, light);
    }
}

} // namespace platform
