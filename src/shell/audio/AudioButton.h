#pragma once

#include "platform/ui/Control.h"
#include "shell/audio/Sounds.h"

namespace shell {

/// On a button: lets each click be heard before anything else follows from it.
class AudioButton final : public platform::Component {
public:
    explicit AudioButton(IUiSoundController& sounds, EUiAudioClipKind clipKind = EUiAudioClipKind::BigButtonClick)
        : clipKind(clipKind), _sounds(sounds) {}

    void OnCreated() override {
        Object().Get<platform::Button>().OnClick.Subscribe(_clicks, [this] {
            if (IsEnabled()) {
                _sounds.Play(clipKind);
            }
        });
    }

    EUiAudioClipKind clipKind;

private:
    IUiSoundController& _sounds;
    core::Lifetime _clicks;
};

} // namespace shell
