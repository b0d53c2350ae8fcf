#pragma once

#include "platform/audio/AudioMixer.h"
#include "platform/ui/Build.h"
#include "platform/video/Video.h"

namespace platform {

/// A film over the whole screen, which keeps all pointers from what lies below. One can leave once it has been seen to
/// its end.
class ShowVideoView final : public Component {
public:
    /// Goes from 0 to 1, from the upper left corner.
    static constexpr Vector2 ButtonClosePosition{0.01f, 0.01f};
    static constexpr Vector2 ButtonDownloadPosition{0.5f, 0.8f}; // the button's middle
    static constexpr float ButtonCloseSize = 0.1f;
    static constexpr float ButtonDownloadSize = 0.25f;

    ShowVideoView(Rectangle& screen, AudioMixer& mixer);

    void Play(std::shared_ptr<Video> video);
    void Stop();
    void OnUpdate(float deltaSeconds) override;
    void OnDisabled() override { Stop(); }

    core::Event<> OnShowed;    // to its end, the first time
    core::Event<bool> OnClose; // whether to go where the film points to

private:
    AudioMixer& _mixer;
    Image& _ground;
    Image& _picture;
    Button& _download; // all below the other button
    Button& _close;
    std::shared_ptr<Video> _video; // while it plays
    Voice _voice;
    float _seconds = 0;
    bool _isPlayed = false;
    core::Lifetime _pressing;
};

} // namespace platform
