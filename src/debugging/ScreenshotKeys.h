#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Updatables.h"
#include "platform/host/Host.h"

#include <optional>

namespace debugging {

/// Saves screenshots in the user's folder: F12 takes one, F10 takes one per second until it is pressed again.
class ScreenshotKeys final : public core::Implements<core::IAlwaysUpdatable> {
public:
    explicit ScreenshotKeys(platform::Host& host) : _host(host) {}

    void Update(float deltaTime) override;

private:
    platform::Host& _host;
    std::optional<double> _next; // real time of the next screenshot in a series, in seconds
};

} // namespace debugging
