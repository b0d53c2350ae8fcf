#pragma once

#include "core/logging/Logger.h"

namespace core {

/// Runs an action whose failure must not affect anything else. Errors are only logged.
template <class F>
void TryOrLog(F action) {
    try {
        action();
    } catch (const std::exception& error) {
        Logger::LogException(error);
    }
}

} // namespace core
