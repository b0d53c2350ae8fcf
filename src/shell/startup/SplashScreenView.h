#pragma once

#include "platform/host/Host.h"
#include "shell/scenes/AsyncProgressBarView.h"

namespace shell {

/// The title screen while the program starts. It loads the scene that creates the project's container, and stays until
/// other code destroys it.
class SplashScreenView final : public platform::Component {
public:
    static constexpr const char* ObjectName = "SplashScreen";

    SplashScreenView(platform::Host& host, std::string nextScene) : _host(host), _nextScene(std::move(nextScene)) {}

    void OnCreated() override;

    double ShownSeconds() const { return _host.Clock().RealSeconds() - _startTime; }

private:
    core::Routine Start();

    platform::Host& _host;
    std::string _nextScene;
    AsyncProgressBarView* _progress = nullptr;
    double _startTime = 0; // when the screen appeared, in real seconds
};

} // namespace shell
