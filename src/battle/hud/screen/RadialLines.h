#pragma once

#include "battle/hud/Widgets.h"

namespace battle {

/// Short lines around a point, which move apart together. Each has a dark edge, so that it is seen before any wall.
class RadialLines {
public:
    struct Form {
        int count = 4;
        float from = 0; // degrees of the first one, to the left from the right
        float length = 9;
        float width = 2;
        bool isAcross = false; // else each points to the middle
    };

    RadialLines(platform::Parent parent, const Placement& place, int most);
    RadialLines(platform::Parent parent, const Placement& place, const Form& form)
        : RadialLines(parent, place, form.count) {
        Take(form);
    }

    void Take(const Form& form);
    /// Sets how far from the middle each stroke begins.
    void Spread(float radius);
    void SetColor(const Color& color);
    /// How many times as long and as wide as its form each is.
    void Stretch(platform::Vector2 lines);

    Rectangle& area;

private:
    struct Stroke {
        Image& edge;
        Image& line;
        platform::Vector2 way;
        bool isUpright = false;
    };

    std::vector<Stroke> _strokes;
    Form _form;
};

} // namespace battle
