#pragma once

#include "platform/audio/Clip.h"
#include "platform/audio/SoundDevice.h"
#include "platform/audio/SoundParameters.h"

#include <array>
#include <future>
#include <limits>
#include <stop_token>

namespace platform {

/// Identifies a playing sound. Once the sound has ended, its Voice refers to nothing, even if the slot is reused.
struct Voice {
    uint32_t slot = 0;
    uint32_t generation = 0; // 0 means no sound
};

/// Plays sounds. Without a device they are silent, but last just as long.
class AudioMixer {
public:
    static constexpr size_t VoiceCount = 96;

    ~AudioMixer();

    /// Starts a sound in the next frame. If all voices are in use, it replaces the non-looping sound that would end
    /// first. Returns an empty voice if the clip is null or if all voices are looping.
    Voice Play(std::shared_ptr<const Clip> clip, const SoundParameters& parameters = {});
    /// Loads all of the game's sounds into the device, so that none delays a frame when it first plays.
    void PrepareAll();
    void Stop(Voice voice);
    void StopAll();
    bool IsPlaying(Voice voice) const;
    /// Returns the parameters of a sound, to change them while it plays; null if it has ended.
    SoundParameters* Find(Voice voice);

    /// Sets the position and rotation of the listener.
    void SetListener(const core::Vector3& position, const core::Quaternion& rotation);
    const core::Vector3& ListenerPosition() const { return _listener; }

    /// Opens a sound device. If that fails, logs the reason. Whenever there is no device, e.g. because headphones were
    /// unplugged, the game is silent until another one can be opened.
    void Connect(SoundDevice::Kind kind = SoundDevice::Kind::Speakers);
    SoundDevice* Device() { return _device.get(); }
    void SetHeadphones(Headphones headphones);

    /// Returns the state of each voice, as last sent to the device.
    std::span<const VoiceState> ActiveVoices() const { return _states; }

    /// Sends the state of all voices to the device, and advances them. Silent sounds advance as well.
    void Advance(float seconds, bool isGamePaused = false, bool isMuted = false);
    void SetPaused(bool isPaused);

private:
    static constexpr float Endless = std::numeric_limits<float>::infinity();
    static constexpr float Free = -Endless;

    struct Slot {
        std::shared_ptr<const Clip> clip; // null if the slot is free
        SoundParameters parameters;
        uint32_t generation = 0;
        double secondsPlayed = 0; // of the clip
        float secondsLeft = Free; // below 0 while the device plays the rest of its buffer
        bool isStopped = false;
    };

    const Slot* FindSlot(Voice voice) const;
    VoiceState StateOf(const Slot& slot, bool isGamePaused) const;
    template <class F>
    void StartNextDevice(F provide);
    void OpenNextDevice();
    void TakeNextDevice();
    void Reconnect(float seconds);

    std::array<Slot, VoiceCount> _slots;
    std::array<VoiceState, VoiceCount> _states;
    core::Vector3 _listener;
    core::Quaternion _listenerRotation;
    std::vector<std::shared_ptr<const Clip>> _clips; // loaded into every device
    std::unique_ptr<SoundDevice> _device;
    std::future<std::unique_ptr<SoundDevice>> _nextDevice; // being opened or changed by another thread
    std::stop_source _stop;                                // ends that thread early
    float _secondsToAttempt = Endless;                     // until another device may be opened
    Headphones _headphones = Headphones::Automatic;
    bool _isPaused = false;
};

} // namespace platform
