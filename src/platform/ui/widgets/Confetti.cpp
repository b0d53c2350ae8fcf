/*
 * Throw fills the list of pieces, OnUpdate moves them and drops those that have fallen out, and
 * Paint draws what is left. Positions and speeds are in multiples of the rectangle's height, and
 * Paint alone converts them to UI units, so the motion looks alike at any size.
 */
#include "platform/ui/widgets/Confetti.h"

#include "core/random/RandomProvider.h"

#include <cmath>

namespace platform {

void Confetti::Throw() {
    constexpr int Count = 160;
    constexpr Color Colors[] = {
        {1, 0.78f, 0.25f}, {0.30f, 0.62f, 1}, {0.94f, 0.36f, 0.32f}, {0.45f, 0.86f, 0.52f}, {1, 1, 1}};
    const auto between = [](float from, float to) { return core::GlobalRandom().Next(from, to); };
    // Half the width in heights: 800 by 400 gives 1, so pieces start at 1.02 on either side, just
    // outside the rectangle.
    const float side = Area().Size().x / std::max(Area().Size().y, 1.0f) / 2;
    _pieces.clear();
    for (int i = 0; i < Count; ++i) {
        // Even pieces start at the right and fly left, odd ones the other way.
        const float direction = i % 2 ? 1.0f : -1.0f;
        _pieces.push_back({{-direction * (side + 0.02f), between(0.1f, 0.45f)},
                           {direction * between(0.2f, 2.2f), between(0.8f, 2.6f)},
                           between(0, 6),
                           between(3, 11),
                           Colors[i % std::size(Colors)]});
    }
}

void Confetti::OnUpdate(float deltaSeconds) {
    constexpr float Fall = 0.7f;            // in rectangle heights per second squared
    constexpr float Air = 1.6f;             // air resistance, per second
    constexpr float RemovalHeight = -0.05f; // just below the lower edge, in rectangle heights
    for (Piece& piece : _pieces) {
        piece.speed.y -= Fall * deltaSeconds;
        // Exponential damping never reverses the speed, however long the frame is.
        piece.speed = piece.speed * std::exp(-Air * deltaSeconds);
        piece.position = piece.position + piece.speed * deltaSeconds;
        piece.turn += piece.spin * deltaSeconds;
    }
    std::erase_if(_pieces, [](const Piece& piece) { return piece.position.y < RemovalHeight; });
}

void Confetti::Paint(Painter& painter, const Box& box) {
    constexpr Vector2 Half{7, 5}; // half the size of a piece, in UI units
    const Affine transform = painter.transform;
    for (const Piece& piece : _pieces) {
        const Vector2 middle{(box.min.x + box.max.x) / 2 + piece.position.x * box.Size().y,
                             box.min.y + piece.position.y * box.Size().y};
        const float flat = std::cos(piece.turn); // apparent height of the piece as it tumbles
        const float lean = 0.5f * std::sin(0.4f * piece.turn);
        // Starts again from the saved transform, or each piece would inherit the lean of the one
        // before.
        painter.transform = transform;
        painter.transform.origin = transform(middle);
        const Vector2 right = painter.transform.right, up = painter.transform.up;
        painter.transform.right = right * std::cos(lean) + up * std::sin(lean);
        painter.transform.up = up * std::cos(lean) - right * std::sin(lean);
        // The minimum of 0.15 keeps a piece visible as a thin strip when it is seen edge-on. A
        // negative cosine means its back is showing, which is drawn darker.
        const Vector2 half{Half.x, Half.y * std::max(std::abs(flat), 0.15f)};
        const float shade = flat > 0 ? 1.0f : 0.7f;
        painter.Draw(Sprite::Plain(), {half * -1.0f, half},
                     Color{piece.color.r * shade, piece.color.g * shade, piece.color.b * shade});
    }
    // Whatever is painted next with this painter expects the transform it had on entry.
    painter.transform = transform;
}

} // namespace platform
