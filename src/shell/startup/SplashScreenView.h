#pragma once

#include "platform/host/Host.h"
#include "shell/scenes/AsyncProgressBarView.h"

namespace shell {

/// The game's name while the program starts: loads the scene that composes it, and stays until somebody destroys it.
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
    double _startTime = 0; // seconds
};

} // namespace shell
