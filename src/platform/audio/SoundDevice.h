#pragma once

#include "platform/audio/Clip.h"

#include "core/math/Vectors.h"

#include <span>

namespace platform {

/// What the ears hear of one voice now.
struct VoiceState {
    const std::shared_ptr<const Clip>* clip = nullptr; // a null clip is silence
    uint32_t generation = 0;                           // another one begins from the start
    float gain = 0;
    float treble = 1; // the part that is left of what is high
    float pitch = 1;
    bool loops = false;
    core::Vector3 from; // metres from the ears, z ahead; zero is everywhere
};

/// Whether sounds come to the ears as a head lets them: from behind, too, but strange from loudspeakers.
enum class Headphones {
    AsPlugged, // where the machine tells
    Off,
    On,
};

/// The machine's sound output through OpenAL.
class SoundDevice {
public:
    enum class Kind {
        Speakers,
        Memory, // is heard by Record alone
    };
    static constexpr int RecordRate = 44100;

    /// Throws core::Error that says what the machine lacks.
    SoundDevice(Kind kind, size_t voiceCount, Headphones headphones = Headphones::AsPlugged);
    ~SoundDevice();

    /// Takes the clip's samples now, or it would when it first plays.
    void Prepare(const std::shared_ptr<const Clip>& clip);
    /// Brings all voices up to date at once.
    void Play(std::span<const VoiceState> voices);
    void SetPaused(bool isPaused);
    /// Chooses how headphones are served, also while something plays.
    void SetHeadphones(Headphones headphones);

    /// The next frames of a device of the kind Memory, left and right in turn.
    std::vector<float> Record(int frames);

private:
    struct State;
    std::unique_ptr<State> _state;
};

} // namespace platform
