#pragma once

#include "battle/hud/Widgets.h"

namespace battle {

/// Short lines around a centre, which can move away from it. Their dark edges keep them visible in front of any
/// scenery.
class RadialLines {
public:
    struct Form {
        int count = 4;
        float from = 0; // angle of the first line in degrees, anticlockwise from the right
        float length = 9;
        float width = 2;
        bool isPerpendicular = false; // whether lines are perpendicular to the radius
    };

    RadialLines(platform::Parent parent, const Placement& placement, int count);
    RadialLines(platform::Parent parent, const Placement& placement, const Form& form)
        : RadialLines(parent, placement, form.count) {
        SetForm(form);
    }

    void SetForm(const Form& form);
    /// Sets the distance from the centre to the lines.
    void Spread(float radius);
    void SetColor(const Color& color);
    /// Scales the length and width of the lines by these factors.
    void Stretch(platform::Vector2 lines);

    Rectangle& area;

private:
    struct Stroke {
        Image& edge;
        Image& line;
        platform::Vector2 direction;
        bool isUpright = false;
    };

    std::vector<Stroke> _strokes;
    Form _form;
};

} // namespace battle
