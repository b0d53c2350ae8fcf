#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Lifecycle.h"
#include "platform/host/Host.h"
#include "platform/ui/widgets/VideoView.h"
#include "shell/external/ExternalData.h"
#include "shell/settings/Settings.h"

namespace shell {

/// The record "PromotionalVideo": settings of the game's own video.
struct PromotionalVideoConfig {
    static constexpr const char* ConfigName = "PromotionalVideo";

    std::string Address; // page opened after the video, unless the web document "Offerwall" names another; may be empty
};
BOOST_DESCRIBE_STRUCT(PromotionalVideoConfig, (), (Address))

class IBuiltinVideoAd {
public:
    virtual ~IBuiltinVideoAd() = default;
    /// Whether the video can be shown. Reads the file on the first call.
    virtual bool IsReady() = 0;
    /// Plays the video on top of everything. When the player closes it, `onComplete` receives whether they chose to
    /// open the advertised page.
    virtual void Show(std::function<void(bool)> onComplete) = 0;
};

/// The game's own promotional video, shown instead of an advert. It is available until the player has watched it to the
/// end once.
class BuiltinVideoAdController final : public core::Implements<IBuiltinVideoAd, core::IDisposable> {
public:
    static constexpr const char* ClipName = "Arena";
    static constexpr int LimitShowCustomVideo = 1;

    BuiltinVideoAdController(platform::Host& host, IGameSettingsProvider& settings,
                             const PromotionalVideoConfig& config, ExternalConfigProvider& documents)
        : _host(host), _settings(settings), _config(config), _documents(documents) {}

    bool IsReady() override;
    void Show(std::function<void(bool)> onComplete) override;
    void Dispose() override;

    /// Returns null while the video isn't playing.
    platform::ShowVideoView* View() { return _view.Get(); }

private:
    void OnClose(bool download);
    std::string Address() const;

    platform::Host& _host;
    IGameSettingsProvider& _settings;
    const PromotionalVideoConfig& _config;
    ExternalConfigProvider& _documents;
    // Whether the video file is readable; nullopt until this has been checked. The video itself is only in memory while
    // it plays.
    std::optional<bool> _isAvailable;
    platform::Handle<platform::ShowVideoView> _view;
    core::Lifetime _showing;
    std::function<void(bool)> _onComplete;
};

} // namespace shell
