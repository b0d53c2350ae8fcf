/*
 * Draws three layers of text in order: labels at projected world positions, the joined lines of
 * the HUD on a dark panel, and the signs. Screen coordinates start at the bottom, so places given
 * from the top are subtracted from the height.
 */
#include "platform/drawing/Overlay.h"

#include "platform/drawing/Projection.h"

namespace platform {

namespace {

constexpr float MaxLabelDistance = 60; // metres
constexpr float Margin = 10;
const TextStyle Style{.size = 15};

} // namespace

void PaintOverlay(Painter& painter, const DrawList& list, const DebugLines& lines, Vector2 screen) {
    const Projection projection(list.camera, screen);
    for (const DebugLines::Label& label : lines.Labels()) {
        const auto position = projection.WorldToScreen(label.position);
        if (position && position->z() < MaxLabelDistance) {
            painter.Draw(TextLayout::Of(label.text, Style), {position->x(), position->y()}, label.color);
        }
    }

    if (!list.hudText.empty()) {
        std::string all;
        for (const std::string& text : list.hudText) {
            // All lines form a single layout, so that its size also fits the panel.
            all += (all.empty() ? "" : "\n") + text;
        }
        const TextLayout text = TextLayout::Of(all, Style);
        const Vector2 corner{2 * Margin, screen.y - 1.5f * Margin};
        painter.Draw(Sprite::Round(4),
                     Box{corner - Vector2{0, text.size.y}, corner + Vector2{text.size.x, 0}}.Expanded(8),
                     Color{0.04f, 0.06f, 0.09f, 0.6f});
        painter.Draw(text, corner, {0.93f, 0.95f, 0.97f, 1});
    }

    for (const Sign& sign : list.signs) {
        // Anchor 0 0 is the upper left corner, and offsets go right and down. On 1280 by 720,
        // anchor (0.5, 0.25) with offset (0, 10) gives (640, 530).
        const Vector2 corner{sign.anchor.x * screen.x + sign.offset.x, (1 - sign.anchor.y) * screen.y - sign.offset.y};
        if (sign.text.empty()) {
            painter.Draw(Sprite::Plain(), {corner - Vector2{0, sign.size.y}, corner + Vector2{sign.size.x, 0}},
                         sign.color);
        } else {
            const TextLayout text = TextLayout::Of(sign.text, Style);
            // Anchors of 0, 0.5 and 1 align the text left, centred and right.
            painter.Draw(text, corner - Vector2{sign.anchor.x * text.size.x, -2}, sign.color);
        }
    }
}

} // namespace platform
