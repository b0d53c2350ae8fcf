#include "battle/hud/screen/RadialLines.h"

#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"

#include <cmath>

namespace battle {

using platform::Vector2;

RadialLines::RadialLines(platform::Parent parent, const Placement& placement, int count)
    : area(AddRectangle(parent, "Strokes", placement)) {
    for (int i = 0; i < count; ++i) {
        Image& edge = AddImage(area, {}, Sprite::Plain(), Style::TextShadow);
        _strokes.push_back({edge, AddImage(edge, Placement::Fill(1), Sprite::Plain()), {}});
    }
}

void RadialLines::SetForm(const Form& form) {
    _form = form;
    for (size_t i = 0; i < _strokes.size(); ++i) {
        Stroke& stroke = _strokes[i];
        const bool isUsed = i < static_cast<size_t>(form.count);
        stroke.edge.Object().SetActive(isUsed);
        if (!isUsed) {
            continue;
        }
        const float angle = form.from + 360 * static_cast<float>(i) / static_cast<float>(form.count);
        stroke.direction = {std::cos(angle * core::RadiansPerDegree), std::sin(angle * core::RadiansPerDegree)};
        const float turn = std::fmod(angle + (form.isPerpendicular ? 90 : 0), 180.0f);
        const Vector2 size{form.length + 2, form.width + 2};
        stroke.isUpright = turn == 90; // laid out without rotation, so that it stays sharp
        stroke.edge.Area().placement = Placement::Middle(stroke.isUpright ? Vector2{size.y, size.x} : size);
        stroke.edge.Object().SetLocalRotation(
            core::QuaternionUtility::RotationYawPitchRollDeg({0, 0, stroke.isUpright ? 0 : turn}));
    }
}

void RadialLines::Spread(float radius) {
    const float middle = radius + (_form.isPerpendicular ? _form.width : _form.length) / 2;
    for (const Stroke& stroke : _strokes) {
        stroke.edge.Area().placement.position = stroke.direction * middle;
    }
}

void RadialLines::Stretch(Vector2 lines) {
    for (const Stroke& stroke : _strokes) {
        stroke.edge.Object().SetLocalScale(stroke.isUpright ? core::Vector3(lines.y, lines.x, 1)
                                                            : core::Vector3(lines.x, lines.y, 1));
    }
}

void RadialLines::SetColor(const Color& color) {
    for (const Stroke& stroke : _strokes) {
        stroke.line.tint = color;
    }
}

} // namespace battle
