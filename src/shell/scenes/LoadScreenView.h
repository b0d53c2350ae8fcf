#pragma once

#include "platform/host/Host.h"
#include "platform/ui/Build.h"
#include "shell/scenes/AsyncProgressBarView.h"

#include <functional>
#include <limits>

namespace shell {

/// Sorting order of the load screen, above everything in a scene.
inline constexpr int LoadScreenOrder = 900;

/// Shows the destination, a hint and the progress of a scene switch.
class LoadScreenView final : public platform::Component {
public:
    void OnUpdate(float deltaSeconds) override;

    void Show();
    /// Starts fading out.
    void Hide() { _isFading = true; }
    bool IsShown() const { return Object().IsSelfActive() && !_isFading; }
    /// Destroys the screen a moment later.
    void DestroySoon() { _secondsLeft = 1; }
    /// Sets the texts. The icon is hidden if `icon` is empty, for destinations that aren't game modes.
    void ShowTexts(const platform::Sprite& icon, const platform::LocalisedText& mode,
                   const platform::LocalisedText& map, const platform::LocalisedText& hint);
    /// Shows a picture behind the texts, instead of the icon. Null removes the picture.
    void ShowMapPicture(std::shared_ptr<const platform::Texture> picture);
    void ShowFailure(const std::string& reason, std::function<void()> onGoBack);
    void GoBack();
    AsyncProgressBarView& Progress() const { return *_progress; }

private:
    friend LoadScreenView& AddLoadScreen(platform::Host& host, const std::string& version);

    void ShowProgress(bool isShown) const;

    platform::Input* _input = nullptr;
    platform::Rectangle* _mapPicture = nullptr; // holds the map's picture, and gradients that keep the text readable
    platform::Photo* _picture = nullptr;
    platform::Image* _icon = nullptr;
    platform::Text* _mode = nullptr;
    platform::Text* _map = nullptr;
    platform::Text* _hint = nullptr;
    platform::Text* _loading = nullptr;
    platform::Button* _back = nullptr;
    AsyncProgressBarView* _progress = nullptr;
    std::function<void()> _onGoBack;
    bool _isFading = false;
    float _secondsLeft = std::numeric_limits<float>::infinity();
};

/// Creates the load screen, hidden at first. It survives scene switches.
LoadScreenView& AddLoadScreen(platform::Host& host, const std::string& version);

} // namespace shell
