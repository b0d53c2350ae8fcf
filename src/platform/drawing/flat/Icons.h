#pragma once

#include "platform/drawing/flat/AlphaMask.h"

#include <string>
#include <string_view>
#include <vector>

namespace platform {

/// A drawing of one colour that is sharp at every size.
class Icon {
public:
    /// The game's icon of that name, from `data/Interface/icons.txt`; null and a line in the log when there is none.
    static const Icon* Find(std::string_view name);
    /// All names, in alphabetical order.
    static std::vector<std::string_view> Names();

    /// The icon of a path that nobody has named; the same one at every call.
    static const Icon& Keep(const std::string& path);

    /// Reads a path of lines and curves in a square of 512 units, y down: M, L, Q, C with absolute whole numbers, and
    /// Z.
    explicit Icon(std::string_view path);

    /// Draws the icon in a square of that many pixels, whose lower left corner is the point it is drawn at.
    AlphaMask Draw(int pixels) const;

private:
    struct Point {
        float x;
        float y;
        char kind; // as FreeType tells points on the line from those that bend it
    };
    std::vector<Point> _points;
    std::vector<short> _ends; // the last point of each closed line
};

} // namespace platform
