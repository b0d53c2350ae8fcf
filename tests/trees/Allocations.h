#pragma once

#include <cstddef>

namespace trees {

/// How often the test program has asked for memory.
size_t AllocationCount();

} // namespace trees
