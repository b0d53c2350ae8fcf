#pragma once

#include "core/logging/Logger.h"

namespace platform {

/// Runs one callback of the frame; an error is logged with its source and goes no further.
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
