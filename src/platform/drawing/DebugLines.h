#pragma once

#include "core/math/Vectors.h"
#include "platform/drawing/Color.h"

#include <string>
#include <vector>

namespace platform {

/// Debug lines and labels in the world. Each is shown for one frame, or for the given number of seconds.
class DebugLines {
public:
    struct Line {
        core::Vector3 from;
        core::Vector3 to;
        Color color;
        float seconds;
    };
    struct Label {
        core::Vector3 position;
        std::string text;
        Color color;
        float seconds;
    };

    void AddLine(const core::Vector3& from, const core::Vector3& to, const Color& color, float seconds = 0) {
        _lines.push_back({from, to, color, seconds});
    }
    void AddLabel(const core::Vector3& position, std::string text, const Color& color, float seconds = 0) {
        _labels.push_back({position, std::move(text), color, seconds});
    }

    const std::vector<Line>& Lines() const { return _lines; }
    const std::vector<Label>& Labels() const { return _labels; }

    /// Starts a frame: removes expired lines and labels.
    void Advance(float deltaSeconds) {
        Age(_lines, deltaSeconds);
        Age(_labels, deltaSeconds);
    }

private:
    template <class T>
    static void Age(std::vector<T>& items, float deltaSeconds) {
        std::erase_if(items, [=](T& item) { return (item.seconds -= deltaSeconds) <= 0; });
    }

    std::vector<Line> _lines;
    std::vector<Label> _labels;
};

} // namespace platform
