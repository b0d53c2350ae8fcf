/*
 * Builds the title screen from plain elements and keeps it alive while the next scene loads.
 * OnCreated adds the progress bar before it starts the routine that uses it.
 */
#include "shell/startup/SplashScreenView.h"

#include "shell/scenes/LoadScreenView.h"
#include "shell/scenes/MapImages.h"

namespace shell {

using namespace platform;

void SplashScreenView::OnCreated() {
    _startTime = _host.Clock().RealSeconds();
    _host.Tree().KeepAcrossScenes(Object());
    Object().Add<Rectangle>();
    Object().Add<Canvas>(_host.Interface(), LoadScreenOrder - 1); // just below the load screen, which replaces it
    AddImage(*this, Placement::Fill(), Sprite::Plain(), {Style::Raised, Style::Backdrop});
    // The photo is optional: without it, the plain backdrop remains.
    if (const auto harbour = ImageOf("Showroom")) {
        AddPhoto(*this, Placement::Fill(), harbour);
        AddImage(*this, Placement::Fill(), Sprite::Plain(),
                 {{0.03f, 0.06f, 0.13f, 0.45f}, {0.02f, 0.03f, 0.06f, 0.85f}});
    }
    // A faded copy of the title, 6 units off the accent one on both axes, acts as its shadow.
    AddText(*this, Placement::Middle({1100, 180}, {6, 34}), Plain("FRACAS"), TextOf(168, Align::Middle),
            Style::Faded(Style::Backdrop, 0.8f));
    AddText(*this, Placement::Middle({1100, 180}, {0, 40}), Plain("FRACAS"), TextOf(168, Align::Middle), Style::Accent);
    _progress = &AddProgressBar(*this, Placement::Middle({560, 8}, {0, -76}));
    _host.Scheduler().Start(ActiveLifetime(), Start());
}

core::Routine SplashScreenView::Start() {
    // Gives the screen a frame to appear before loading begins.
    co_await core::NextFrame();
    _progress->SetProgress(0.1f);
    _host.Tree().Load(_nextScene);
}

} // namespace shell
