#pragma once

#include "platform/drawing/flat/AlphaMask.h"

#include <string>
#include <string_view>
#include <vector>

namespace platform {

/// A single-colour vector image, sharp at every size.
class Icon {
public:
    /// Returns the icon with this name from `data/Interface/icons.txt`. If there is none, logs a warning and returns
    /// null.
    static const Icon* Find(std::string_view name);
    /// Returns all names in alphabetical order.
    static std::vector<std::string_view> Names();

    /// Returns an icon that is drawn from a path instead of being found by name. The same path always gives the same
    /// object.
    static const Icon& FromPath(const std::string& path);

    /// Parses a path of lines and curves in a square of 512 units, with y downwards. Supports the commands M, L, Q and
    /// C with absolute coordinates, and Z.
    explicit Icon(std::string_view path);

    /// Draws the icon in a square with this number of pixels per side. Its lower left corner is at the drawing
    /// position.
    AlphaMask Draw(int pixels) const;

private:
    struct Point {
        float x;
        float y;
        char kind; // FreeType's tag, which distinguishes points on the curve from control points
    };
    std::vector<Point> _points;
    std::vector<short> _ends; // index of each contour's last point
};

} // namespace platform
