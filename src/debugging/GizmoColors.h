#pragma once

#include "platform/drawing/Color.h"

// Colours for gizmos that stand out against walls of any colour.

namespace debugging::GizmoColors {

inline constexpr platform::Color White{1, 1, 1};
inline constexpr platform::Color Grey{0.6f, 0.6f, 0.6f};
inline constexpr platform::Color Red{1, 0.15f, 0.1f};
inline constexpr platform::Color Yellow{1, 0.85f, 0.1f};
inline constexpr platform::Color Green{0.3f, 1, 0.3f};
inline constexpr platform::Color Blue{0.2f, 0.4f, 1};
inline constexpr platform::Color Cyan{0.1f, 0.9f, 1};
inline constexpr platform::Color Magenta{1, 0.1f, 1};

} // namespace debugging::GizmoColors
