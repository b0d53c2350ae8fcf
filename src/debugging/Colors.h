#pragma once

#include "platform/drawing/Color.h"

namespace debugging {

// What the tools draw their lines in.
constexpr platform::Color White{1, 1, 1};
constexpr platform::Color Grey{0.6f, 0.6f, 0.6f};
constexpr platform::Color Red{1, 0.1f, 0.1f};
constexpr platform::Color Yellow{1, 0.9f, 0.1f};
constexpr platform::Color Green{0.2f, 1, 0.2f};
constexpr platform::Color Blue{0.2f, 0.4f, 1};
constexpr platform::Color Cyan{0.1f, 1, 1};
constexpr platform::Color Magenta{1, 0.1f, 1};

} // namespace debugging
