#pragma once

#include "platform/host/Host.h"
#include "platform/ui/Build.h"
#include "shell/scenes/AsyncProgressBarView.h"

#include <functional>
#include <limits>

namespace shell {

/// Lies over all that a scene may show.
inline constexpr int LoadScreenOrder = 900;

/// Shows where one is going, a hint, and how far the way has come.
class LoadScreenView final : public platform::Component {
public:
    void OnUpdate(float deltaSeconds) override;

    void Show();
    /// Fades away.
    void Hide() { _isFading = true; }
    bool IsShown() const { return Object().IsSelfActive() && !_isFading; }
    /// Leaves for good, a moment later.
    void Leave() { _secondsLeft = 1; }
    /// Shows the texts, without an icon for what is no mode.
    void ShowTexts(const platform::Sprite& icon, const platform::LocalisedText& mode,
                   const platform::LocalisedText& map, const platform::LocalisedText& hint);
    /// Fills the screen behind the words, in place of the icon; null for none.
    void ShowPlace(std::shared_ptr<const platform::Texture> picture);
    void ShowFailure(const std::string& reason, std::function<void()> onWayBack);
    void GoBack();
    AsyncProgressBarView& Progress() const { return *_progress; }

private:
    friend LoadScreenView& AddLoadScreen(platform::Host& host, const std::string& version);

    void ShowProgress(bool isShown) const;

    platform::Input* _input = nullptr;
    platform::Rectangle* _place = nullptr; // the place's picture, and what keeps the words readable over it
    platform::Photo* _picture = nullptr;
    platform::Image* _icon = nullptr;
    platform::Text* _mode = nullptr;
    platform::Text* _map = nullptr;
    platform::Text* _hint = nullptr;
    platform::Text* _loading = nullptr;
    platform::Button* _back = nullptr;
    AsyncProgressBarView* _progress = nullptr;
    std::function<void()> _onWayBack;
    bool _isFading = false;
    float _secondsLeft = std::numeric_limits<float>::infinity();
};

/// Hidden at first. Survives every scene.
LoadScreenView& AddLoadScreen(platform::Host& host, const std::string& version);

} // namespace shell
