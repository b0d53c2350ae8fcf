#pragma once

#include "platform/drawing/DrawList.h"

// What places are built of, on the maps as in the menu.

namespace shell::Materials {

inline const platform::Material Ground{{0.52f, 0.53f, 0.54f}, platform::Pattern::Slabs};
inline const platform::Material Wall{{0.80f, 0.73f, 0.62f}, platform::Pattern::Panels};
inline const platform::Material Container{{0.20f, 0.42f, 0.40f}, platform::Pattern::Ribs};
inline const platform::Material Crate{{0.42f, 0.50f, 0.46f}, platform::Pattern::Frame};

} // namespace shell::Materials
