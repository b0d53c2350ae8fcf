#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Updatables.h"
#include "platform/host/Host.h"

#include <optional>

namespace debugging {

/// F12 keeps a picture of the screen in the user's own folder, and F10 one each second, until it is pressed again.
class ScreenshotKeys final : public core::Implements<core::IAlwaysUpdatable> {
public:
    explicit ScreenshotKeys(platform::Host& host) : _host(host) {}

    void Update(float deltaTime) override;

private:
    platform::Host& _host;
    std::optional<double> _next; // real seconds
};

} // namespace debugging
