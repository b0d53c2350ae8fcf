#pragma once

#include "core/logging/Logger.h"

namespace platform {

/// Runs a callback. Logs exceptions with their source and doesn't pass them on.
template <class Source, class F>
void RunGuarded(const Source& source, F&& call) {
    try {
        call();
    } catch (const std::exception& error) {
        core::Logger::LogError("{0} failed", std::string(source()));
        core::Logger::LogException(error);
    }
}

} // namespace platform
