#include "shell/adverts/BuiltinVideoAd.h"

#include "core/logging/Logger.h"
#include "platform/host/WebPage.h"
#include "shell/scenes/LoadScreenView.h"

namespace shell {

bool BuiltinVideoAdController::IsReady() {
    if (_settings.Data().CountShowCustomVideo >= LimitShowCustomVideo) {
        return false;
    }
    if (!std::exchange(_isRead, true)) {
        try {
            _video = std::make_shared<platform::Video>(platform::Video::PathOf(ClipName));
        } catch (const core::Error& error) {
            core::Logger::LogException(error);
        }
    }
    return _video != nullptr;
}

void BuiltinVideoAdController::Show(std::function<void(bool)> onComplete) {
    constexpr int Order = LoadScreenOrder + 2;
    if (!IsReady() || _view) {
        return;
    }
    platform::Rectangle& canvas = platform::AddCanvas(_host.Tree(), _host.Interface(), Order);
    _host.Tree().KeepAcrossScenes(canvas.Object());
    _view = canvas.Object().Add<platform::ShowVideoView>(canvas, _host.Speakers());
    _onComplete = std::move(onComplete);
    _view->OnShowed.Subscribe(_showing, [this] {
        ++_settings.Data().CountShowCustomVideo;
        _settings.Save();
        _video = nullptr;
    });
    _view->OnClose.Subscribe(_showing, [this](bool download) { OnClose(download); });
    _view->Play(_video);
}

void BuiltinVideoAdController::OnClose(bool download) {
    const std::function<void(bool)> onComplete = std::exchange(_onComplete, nullptr);
    Dispose();
    if (download && !_config.Address.empty()) {
        platform::OpenWebPage(_config.Address);
    }
    if (onComplete) {
        onComplete(download);
    }
}

void BuiltinVideoAdController::Dispose() {
    _showing.End();
    _onComplete = nullptr;
    if (platform::ShowVideoView* view = _view.Get()) {
        _view = {};
        view->Object().Destroy();
    }
}

} // namespace shell
