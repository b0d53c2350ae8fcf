#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Lifecycle.h"
#include "core/modes/GameModeEvents.h"
#include "platform/host/Host.h"
#include "shell/audio/Sounds.h"
#include "shell/scenes/LoadScreen.h"

namespace menu {

/// Once the menu stands: lets the player see it, and plays its music.
class MenuStart final : public core::Implements<core::IGameModeLoadedListener, core::IDisposable> {
public:
    MenuStart(shell::ILoadScreenPresenter& loadScreen, shell::IMusicController& music)
        : _loadScreen(loadScreen), _music(music) {}

    void OnSceneLoaded(core::EGameMode) override {
        _loadScreen.Hide();
        _music.PlayMusic(core::SoundId("LobbyMusic"), true);
    }
    void Dispose() override { _music.StopMusic(); }

private:
    shell::ILoadScreenPresenter& _loadScreen;
    shell::IMusicController& _music;
};

/// Lets every button be heard.
class ButtonSounds final : public core::Implements<core::IDisposable> {
public:
    ButtonSounds(platform::Host& host, shell::IUiSoundController& sounds) {
        host.Interface().OnPress.Subscribe(_lifetime, [&sounds](const platform::PointerTarget& pressed) {
            using enum shell::EUiAudioClipKind;
            sounds.Play(pressed.LeadsBack() ? Close : ShortClick);
        });
    }

    void Dispose() override { _lifetime.End(); }

private:
    core::Lifetime _lifetime;
};

} // namespace menu
