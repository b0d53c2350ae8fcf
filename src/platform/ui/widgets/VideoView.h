#pragma once

#include "platform/audio/AudioMixer.h"
#include "platform/ui/Build.h"
#include "platform/video/Video.h"

namespace platform {

/// A full-screen video that blocks clicks and touches on everything behind it. Players can only close it once it has
/// ended.
class ShowVideoView final : public Component {
public:
    /// Positions are measured from the screen's upper left corner to the button's, unless noted otherwise. All values
    /// are fractions of the screen.
    static constexpr Vector2 ButtonClosePosition{0.01f, 0.01f};
    static constexpr Vector2 ButtonDownloadPosition{0.5f, 0.8f}; // centre of the button
    static constexpr float ButtonCloseSize = 0.1f;
    static constexpr float ButtonDownloadSize = 0.25f;

    ShowVideoView(Rectangle& screen, AudioMixer& mixer);

    void Play(std::shared_ptr<Video> video);
    /// Sets the caption of the button that follows the video's link.
    void SetCaption(const LocalisedText& text) { _caption.Set(text); }
    void Stop();
    void OnUpdate(float deltaSeconds) override;
    void OnDisabled() override { Stop(); }

    core::Event<> OnShowed;    // raised when the video has ended
    core::Event<bool> OnClose; // true if the player wants to follow the video's link

private:
    AudioMixer& _mixer;
    Image& _background;
    Image& _picture;
    Button& _download; // covers the screen from the lower edge of the close button down
    Text& _caption;
    Button& _close;
    std::shared_ptr<Video> _video; // null after Stop
    Voice _voice;
    float _seconds = 0;
    bool _isPlayed = false;
    core::Lifetime _subscriptions;
};

} // namespace platform
