#pragma once

#include "platform/audio/Clip.h"

#include "core/math/Vectors.h"

#include <span>

namespace platform {

/// The parameters of a voice, as heard by the listener.
struct VoiceState {
    const std::shared_ptr<const Clip>* clip = nullptr; // a null clip is silent
    uint32_t generation = 0;                           // a new value restarts the voice
    double secondsPlayed = 0;                          // where a restarted voice begins in the clip
    float gain = 0;
    float treble = 1; // fraction of the high frequencies that remains
    float pitch = 1;
    bool loops = false;
    core::Vector3 from; // position relative to the listener, in metres; z points forwards
};

/// Whether sounds are rendered for headphones, with a model of the head (HRTF). Players can then tell which sounds are
/// behind them, but through loudspeakers the result sounds odd.
enum class Headphones {
    Automatic, // on if the system reports headphones
    Off,
    On,
};

/// The system's sound output, through OpenAL.
class SoundDevice {
public:
    enum class Kind {
        Speakers,
        Memory, // no output; Record returns the samples
    };
    static constexpr int RecordRate = 44100;

    /// Throws core::Error with the reason if the device can't be used.
    SoundDevice(Kind kind, size_t voiceCount, Headphones headphones = Headphones::Automatic);
    ~SoundDevice();

    /// Returns false once the output has disappeared, e.g. because it was unplugged. Only repeated calls notice that
    /// the sound server was restarted.
    bool IsConnected();
    /// Loads the clip's samples now instead of when it first plays.
    void Prepare(const std::shared_ptr<const Clip>& clip);
    /// Updates all voices at once.
    void Play(std::span<const VoiceState> voices);
    void SetPaused(bool isPaused);
    /// Changes the headphone mode, even while sounds are playing.
    void SetHeadphones(Headphones headphones);

    /// Renders the next sample frames of a Memory device. Left and right samples alternate.
    std::vector<float> Record(int frames);

private:
    struct State;
    std::unique_ptr<State> _state;
};

} // namespace platform
