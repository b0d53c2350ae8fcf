#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Lifecycle.h"
#include "platform/host/Host.h"
#include "platform/ui/widgets/VideoView.h"
#include "shell/external/ExternalData.h"
#include "shell/settings/Settings.h"

namespace shell {

/// The record "PromotionalVideo".
struct PromotionalVideoConfig {
    static constexpr const char* ConfigName = "PromotionalVideo";

    std::string Address; // where the film leads, unless the web's document "Offerwall" says so; empty: nowhere
};
BOOST_DESCRIBE_STRUCT(PromotionalVideoConfig, (), (Address))

class IBuiltinVideoAd {
public:
    virtual ~IBuiltinVideoAd() = default;
    /// Reads the film the first time.
    virtual bool IsReady() = 0;
    /// Shows the film over everything. Calls back when the player closes it, and says whether the player wanted to see
    /// more.
    virtual void Show(std::function<void(bool)> onComplete) = 0;
};

/// The game's own film in the place of an advert. It is ready until it has been seen to its end once.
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

    /// Null while it isn't shown.
    platform::ShowVideoView* View() { return _view.Get(); }

private:
    void OnClose(bool download);
    std::string Address() const;

    platform::Host& _host;
    IGameSettingsProvider& _settings;
    const PromotionalVideoConfig& _config;
    ExternalConfigProvider& _documents;
    std::optional<bool> _isThere; // a film that can be shown; it takes memory only while it is
    platform::Handle<platform::ShowVideoView> _view;
    core::Lifetime _showing;
    std::function<void(bool)> _onComplete;
};

} // namespace shell
