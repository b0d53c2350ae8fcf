#pragma once

#include "platform/animation/FigureParts.h"

namespace platform {

/// Adds details for close-up views to the parts of a model: worn edges, plates, grooves, vents, rings and screws. All
/// are derived from the shapes of the parts, so models don't define their own details.
std::vector<FigureParts::Row> WithDetails(std::span<const FigureParts::Row> rows);

} // namespace platform
