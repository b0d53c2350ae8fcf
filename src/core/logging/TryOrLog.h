#pragma once

#include "core/logging/Logger.h"

namespace core {

/// Does what must hold up nothing else: an error is logged, and that is all.
template <class F>
void TryOrLog(F action) {
    try {
        action();
    } catch (const std::exception& error) {
        Logger::LogException(error);
    }
}

} // namespace core
