#pragma once

#include <boost/describe.hpp>

#include <string>

namespace platform {

/// A colour as displayed on the screen (not linear light). Components range from 0 to 1.
struct Color {
    float r = 1;
    float g = 1;
    float b = 1;
    float a = 1;

    bool operator==(const Color&) const = default;

    std::string Fault() const {
        const auto isPart = [](float part) { return part >= 0 && part <= 1; };
        return isPart(r) && isPart(g) && isPart(b) && isPart(a) ? "" : "each component of a colour must be from 0 to 1";
    }
};
BOOST_DESCRIBE_STRUCT(Color, (), (r, g, b, a))

inline Color Mix(const Color& a, const Color& b, float share) {
    const auto mix = [=](float from, float to) { return from + (to - from) * share; };
    return {mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b), mix(a.a, b.a)};
}

} // namespace platform
