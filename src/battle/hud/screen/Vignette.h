#pragma once

#include "platform/drawing/flat/Painter.h"
#include "platform/ui/Rectangle.h"

namespace battle {

/// A coloured border along the inner edges of its rectangle, fading towards the middle.
class Vignette final : public platform::Graphic {
public:
    Vignette(const platform::Color& color, float reach) : color(color), reach(reach) {}

    void Paint(platform::Painter& painter, const platform::Box& box) override;

    platform::Color color;
    float reach; // width of the border, in UI units
};

} // namespace battle
