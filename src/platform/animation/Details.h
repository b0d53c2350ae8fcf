#pragma once

#include "platform/animation/FigureParts.h"

namespace platform {

/// What a maker adds to the bare parts of a thing that is seen closely: worn edges, plates, grooves, vents, rings and
/// screws. All follow from the parts' shapes, so no thing has details of its own.
std::vector<FigureParts::Row> WithDetails(std::span<const FigureParts::Row> rows);

} // namespace platform
