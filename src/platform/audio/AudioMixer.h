#pragma once

#include "platform/audio/Clip.h"
#include "platform/audio/SoundDevice.h"
#include "platform/audio/SoundParameters.h"

#include <array>
#include <limits>

namespace platform {

/// A sound that was started. Once it has ended this names nothing, whatever plays in its place.
struct Voice {
    uint32_t slot = 0;
    uint32_t generation = 0; // 0 is no sound
};

/// Plays sounds. Without a device nobody hears them, but they take their time all the same.
class AudioMixer {
public:
    static constexpr size_t VoiceCount = 96;

    /// Begins with the next frame. When all voices are taken, the one-shot that is nearest to its end makes room.
    /// No sound when there is no clip or everything loops.
    Voice Play(std::shared_ptr<const Clip> clip, const SoundParameters& parameters = {});
    /// Reads all sounds of the game, so that none keeps a frame waiting when it first plays.
    void PrepareAll();
    void Stop(Voice voice);
    void StopAll();
    bool IsPlaying(Voice voice) const;
    /// Finds a sound that is to be changed while it plays; null when it has ended.
    SoundParameters* Find(Voice voice);

    /// Says where the sounds are heard from.
    void SetListener(const core::Vector3& place, const core::Quaternion& rotation);
    const core::Vector3& ListenerPosition() const { return _listener; }

    /// Lets everything be heard from now on. Without a working device this logs a line, and the game stays silent.
    void Connect(SoundDevice::Kind kind = SoundDevice::Kind::Speakers);
    SoundDevice* Device() { return _device.get(); }
    void SetHeadphones(Headphones headphones);

    /// What the device was last told, voice by voice.
    std::span<const VoiceState> ActiveVoices() const { return _heard; }

    /// What nobody hears takes its time all the same.
    void Advance(float seconds, bool isGameResting = false, bool isMuted = false);
    void SetPaused(bool isPaused);

private:
    static constexpr float Endless = std::numeric_limits<float>::infinity();
    static constexpr float Free = -Endless;

    struct Slot {
        std::shared_ptr<const Clip> clip; // null when free
        SoundParameters parameters;
        uint32_t generation = 0;
        float secondsLeft = Free; // below zero the device plays out what it still has
        bool isStopped = false;
    };

    const Slot* Playing(Voice voice) const;
    VoiceState Hear(const Slot& slot, bool isGameResting) const;

    std::array<Slot, VoiceCount> _slots;
    std::array<VoiceState, VoiceCount> _heard;
    core::Vector3 _listener;
    core::Quaternion _earsRotation;
    std::unique_ptr<SoundDevice> _device;
    Headphones _headphones = Headphones::AsPlugged;
};

} // namespace platform
