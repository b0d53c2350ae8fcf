#include "shell/startup/SplashScreenView.h"

#include "shell/scenes/LoadScreenView.h"

namespace shell {

using namespace platform;

void SplashScreenView::OnCreated() {
    _startTime = _host.Clock().RealSeconds();
    _host.Tree().KeepAcrossScenes(Object());
    Object().Add<Rectangle>();
    Object().Add<Canvas>(_host.Interface(), LoadScreenOrder - 1); // the load screen takes its place
    AddImage(*this, Placement::Fill(), Sprite::Plain(), {Style::Raised, Style::Backdrop});
    AddText(*this, Placement::Middle({900, 130}, {0, 30}), Plain("FRACAS"), TextOf(120, Align::Middle));
    _progress = &AddProgressBar(*this, Placement::Middle({420, 6}, {0, -60}));
    _host.Scheduler().Start(ActiveLifetime(), Start());
}

core::Routine SplashScreenView::Start() {
    co_await core::NextFrame();
    _progress->SetProgress(0.1f);
    _host.Tree().Load(_nextScene);
}

} // namespace shell
