/*
 * Plays one local clip for a reward and can then open a web page. Show puts a view on a canvas of
 * its own and subscribes to it; closing the view leads to OnClose, which tears it down, opens the
 * page, reports the player's choice and saves the settings. The view, its subscriptions and the
 * pending callback end together in Dispose.
 */
#include "shell/adverts/BuiltinVideoAd.h"

#include "core/logging/Logger.h"
#include "platform/host/WebPage.h"
#include "shell/scenes/LoadScreenView.h"

#include <boost/algorithm/string/trim.hpp>

namespace shell {

/// Returns null if the file is missing or unreadable.
static std::shared_ptr<platform::Video> ReadVideo() {
    try {
        return std::make_shared<platform::Video>(platform::Video::PathOf(BuiltinVideoAdController::ClipName));
    } catch (const core::Error& error) {
        core::Logger::LogWarning("Cannot offer a video for a reward: {0}", std::string(error.what()));
        return nullptr;
    }
}

bool BuiltinVideoAdController::IsReady() {
    if (_settings.Data().CountShowCustomVideo >= LimitShowCustomVideo) {
        return false;
    }
    // This tests for nullopt, not for false, so an unreadable file is tried only once too.
    if (!_isAvailable) {
        _isAvailable = ReadVideo() != nullptr;
    }
    return *_isAvailable;
}

void BuiltinVideoAdController::Show(std::function<void(bool)> onComplete) {
    constexpr int Order = LoadScreenOrder + 2;
    const std::shared_ptr<platform::Video> video = IsReady() && !_view ? ReadVideo() : nullptr;
    if (!video) {
        return;
    }
    platform::Rectangle& canvas = platform::AddCanvas(_host.Tree(), _host.Interface(), Order);
    _host.Tree().KeepAcrossScenes(canvas.Object());
    _view = canvas.Object().Add<platform::ShowVideoView>(canvas, _host.AudioMixer());
    _onComplete = std::move(onComplete);
    _documents.GetString(EConfigType::Offerwall, {}); // starts loading the web address needed after the video
    _view->OnShowed.Subscribe(_showing, [this] {
        // Counted here but not written until OnClose calls Save.
        ++_settings.Data().CountShowCustomVideo;
        _view->SetCaption(Address().empty() ? "Windows/Video.Claim" : "Windows/Video.Visit");
    });
    _view->OnClose.Subscribe(_showing, [this](bool download) { OnClose(download); });
    _view->Play(video);
}

void BuiltinVideoAdController::OnClose(bool download) {
    // Taken out before Dispose, which clears `_onComplete`.
    const std::function<void(bool)> onComplete = std::exchange(_onComplete, nullptr);
    Dispose();
    if (const std::string address = Address(); download && !address.empty()) {
        platform::OpenWebPage(address);
    }
    if (onComplete) {
        onComplete(download);
    }
    _settings.Save(); // saved after the reward, so that a crash can't use up the video without granting the reward
}

std::string BuiltinVideoAdController::Address() const {
    const std::string cached = _documents.GetStringFromCache(EConfigType::Offerwall).value_or("");
    // The configured address serves until the web document is in the cache.
    return cached.empty() ? _config.Address : boost::algorithm::trim_copy(cached);
}

void BuiltinVideoAdController::Dispose() {
    _showing.End();
    _onComplete = nullptr;
    // Without a view there is nothing to destroy, so Dispose may be called repeatedly.
    if (platform::ShowVideoView* view = _view.Get()) {
        _view = {};
        view->Object().Destroy();
    }
}

} // namespace shell
