/*
 * Registers the mixer, the volume groups and the controllers that play, fade and duck sounds.
 */
#include "shell/audio/AudioInstaller.h"

#include "core/installers/Records.h"
#include "platform/host/Host.h"
#include "shell/audio/SoundControllers.h"

namespace shell {

void AudioInstaller::InstallBindings() {
    core::Container& container = Container();
    container.BindFactory<platform::AudioMixer>(
        [](core::Container& c) -> platform::AudioMixer& { return c.Get<platform::Host>().AudioMixer(); });
    core::BindRecord<AudioSettings>(container);
    // One instance must serve everyone: the pools play into these groups while the settings
    // controller changes their decibels, so separate instances would cut the player's volume off.
    container.BindInstance(std::make_unique<AudioGroups>());
    container.Bind<SoundDatabase>();
    container.Bind<DefaultSoundController>();
    container.Bind<DefaultMusicController>();
    container.Bind<DefaultAudioSettingsController>();
    container.Bind<UiSoundController>();
    container.Bind<AudioDucking>();
    container.Bind<SoundPlayerWithFade>();
}

} // namespace shell
