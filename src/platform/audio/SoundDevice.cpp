#include "platform/audio/SoundDevice.h"

#include "core/Errors.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <AL/efx.h>
#include <dlfcn.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <unordered_map>

namespace platform {

namespace {

template <class F>
F Function(ALCdevice* device, const char* name) {
    return reinterpret_cast<F>(alcGetProcAddress(device, name));
}

/// The overall gain. It leaves enough headroom for a fight between ten players.
constexpr float Headroom = 0.7f;

void IgnoreMessage(const char*, int, const char*, int, const char*, ...) {}

/// Silences ALSA, which OpenAL uses. A machine without sound is fine, but ALSA would fill the terminal with messages.
void SilenceAlsa() {
    using Handler = void (*)(const char* file, int line, const char* function, int error, const char* format, ...);
    static void* const alsa = dlopen("libasound.so.2", RTLD_NOW);
    if (void* const set = alsa ? dlsym(alsa, "snd_lib_error_set_handler") : nullptr) {
        reinterpret_cast<int (*)(Handler)>(set)(IgnoreMessage);
    }
}

ALCdevice* OpenSpeakers() {
    SilenceAlsa();
    return alcOpenDevice(nullptr);
}

ALCdevice* OpenMemory() {
    const auto open = Function<LPALCLOOPBACKOPENDEVICESOFT>(nullptr, "alcLoopbackOpenDeviceSOFT");
    return open ? open(nullptr) : nullptr;
}

/// Moves the source of a sound upwards if it is at the side, so that the far ear hears a little of it. HRTF does this
/// by itself.
core::Vector3 Raised(const core::Vector3& from) {
    constexpr float Side = 0.7f; // fraction of the sideways distance that is kept
    const float up = std::sqrt(1 - Side * Side) * std::abs(from.x());
    return {from.x() * Side, from.y() + up, from.z()};
}

} // namespace

struct SoundDevice::State {
    struct Source {
        ALuint name = 0;
        uint32_t generation = 0;
        float treble = 1;
        bool isBusy = false;
    };

    ~State() {
        if (context) {
            alcMakeContextCurrent(context);
            for (const Source& source : sources) {
                alDeleteSources(1, &source.name);
            }
            for (const auto& [clip, buffer] : buffers) {
                alDeleteBuffers(1, &buffer);
            }
            alDeleteFilters(1, &filter);
            alcMakeContextCurrent(nullptr);
            alcDestroyContext(context);
        }
        if (device) {
            alcCloseDevice(device);
        }
    }

    std::vector<ALCint> AttributesFor(Headphones headphones) const;
    void DetectHeadModel();
    ALuint BufferOf(const std::shared_ptr<const Clip>& clip);
    void Begin(Source& source, const VoiceState& heard);
    void Show(Source& source, const VoiceState& heard) const;

    std::vector<ALCint> attributes; // pairs of attributes and values
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    Headphones headphones = Headphones::Automatic;
    bool hasHeadModel = false;
    ALCint64SOFT clock = 0;                         // how long the device has played, in nanoseconds
    std::chrono::steady_clock::time_point lastTick; // when the clock last changed
    std::vector<Source> sources;
    std::vector<ALuint> beginning; // sources that start in this frame
    ALuint filter = 0;             // shared, because sources copy its values
    // Kept until the device is closed: the game has few clips.
    std::unordered_map<std::shared_ptr<const Clip>, ALuint> buffers;
};

SoundDevice::SoundDevice(Kind kind, size_t voiceCount, Headphones headphones) : _state(std::make_unique<State>()) {
    setenv("ALSOFT_LOGLEVEL", "0", 0); // silences OpenAL's own log: the errors thrown below are enough
    _state->device = kind == Kind::Memory ? OpenMemory() : OpenSpeakers();
    if (!_state->device) {
        throw core::Error("no sound device found");
    }
    // The limiter briefly turns down peaks that would otherwise clip.
    _state->attributes = {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE};
    if (kind == Kind::Memory) {
        _state->attributes.insert(_state->attributes.end(),
                                  {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT,
                                   ALC_FREQUENCY, RecordRate});
    }
    _state->headphones = headphones;
    _state->context = alcCreateContext(_state->device, _state->AttributesFor(headphones).data());
    if (!_state->context || !alcMakeContextCurrent(_state->context)) {
        throw core::Error("cannot open the sound device");
    }
    _state->DetectHeadModel();
    alDistanceModel(AL_NONE);
    alListenerf(AL_GAIN, Headroom);
    alGenFilters(1, &_state->filter);
    alFilteri(_state->filter, AL_FILTER_TYPE, AL_FILTER_LOWPASS);
    _state->sources.resize(voiceCount);
    for (State::Source& source : _state->sources) {
        alGenSources(1, &source.name);
        alSourcei(source.name, AL_SOURCE_RELATIVE, AL_TRUE);
        alSourcef(source.name, AL_MAX_GAIN, 2); // the default limit is 1, but volumes that vary randomly can be higher
        // Keeps a sound that passes the head from jumping from ear to ear.
        alSourcef(source.name, AL_SOURCE_RADIUS, 0.5f);
    }
    if (alGetError() != AL_NO_ERROR) {
        throw core::Error("the sound device has too few voices");
    }
}

SoundDevice::~SoundDevice() = default;

std::vector<ALCint> SoundDevice::State::AttributesFor(Headphones headphones) const {
    std::vector<ALCint> all = attributes;
    all.insert(all.end(), {ALC_HRTF_SOFT, headphones == Headphones::On    ? ALC_TRUE
                                          : headphones == Headphones::Off ? ALC_FALSE
                                                                          : ALC_DONT_CARE_SOFT});
    all.push_back(0);
    return all;
}

void SoundDevice::State::DetectHeadModel() {
    ALCint isUsed = ALC_FALSE;
    alcGetIntegerv(device, ALC_HRTF_SOFT, 1, &isUsed);
    hasHeadModel = isUsed == ALC_TRUE;
}

bool SoundDevice::IsConnected() {
    constexpr ALCint64SOFT MinClock = 1'000'000'000; // nanoseconds
    constexpr std::chrono::seconds MaxStill(1);
    ALCint isConnected = ALC_TRUE;
    alcGetIntegerv(_state->device, ALC_CONNECTED, 1, &isConnected);
    // OpenAL doesn't notice that PipeWire was restarted, but then the device's clock stands still. If it has hardly run
    // yet, the output was suspended before, and another device would be just as silent.
    ALCint64SOFT clock = 0;
    Function<LPALCGETINTEGER64VSOFT>(_state->device, "alcGetInteger64vSOFT")(_state->device, ALC_DEVICE_CLOCK_SOFT, 1,
                                                                             &clock);
    const auto now = std::chrono::steady_clock::now();
    if (std::exchange(_state->clock, clock) != clock || clock <= MinClock) {
        _state->lastTick = now;
    }
    return isConnected == ALC_TRUE && now - _state->lastTick < MaxStill;
}

void SoundDevice::Prepare(const std::shared_ptr<const Clip>& clip) {
    alcMakeContextCurrent(_state->context);
    _state->BufferOf(clip);
}

void SoundDevice::Play(std::span<const VoiceState> voices) {
    alcMakeContextCurrent(_state->context);
    alcSuspendContext(_state->context);
    _state->beginning.clear();
    for (size_t i = 0; i < voices.size(); ++i) {
        State::Source& source = _state->sources[i];
        const VoiceState& heard = voices[i];
        if (!*heard.clip) {
            if (std::exchange(source.isBusy, false)) {
                alSourceStop(source.name);
                alSourcei(source.name, AL_BUFFER, 0);
            }
        } else if (source.generation != heard.generation) {
            _state->Begin(source, heard);
        } else {
            _state->Show(source, heard);
        }
    }
    if (!_state->beginning.empty()) {
        // Starts all new sources at once, to keep the parts of a piece of music in sync.
        alSourcePlayv(static_cast<ALsizei>(_state->beginning.size()), _state->beginning.data());
    }
    alcProcessContext(_state->context);
}

void SoundDevice::State::Begin(Source& source, const VoiceState& heard) {
    const Clip& clip = **heard.clip;
    const auto length = std::max<int64_t>(1, (clip.samples.size() + clip.storedSamples) / clip.channels);
    int64_t played = std::llround(heard.secondsPlayed * clip.rate);
    if (heard.loops) {
        played %= length;
    }
    alSourceStop(source.name);
    alSourcei(source.name, AL_BUFFER, static_cast<ALint>(BufferOf(*heard.clip)));
    alSourcei(source.name, AL_LOOPING, heard.loops);
    alSourcei(source.name, AL_SAMPLE_OFFSET, static_cast<ALint>(std::min(played, length - 1)));
    // Stereo clips are music, which HRTF would distort.
    alSourcei(source.name, AL_DIRECT_CHANNELS_SOFT, clip.channels == 2);
    Show(source, heard);
    if (played < length) { // otherwise the sound ended on the previous device
        beginning.push_back(source.name);
    }
    source.generation = heard.generation;
    source.isBusy = true;
}

void SoundDevice::State::Show(Source& source, const VoiceState& heard) const {
    constexpr float AudibleChange = 0.02f;
    if (std::abs(source.treble - heard.treble) > AudibleChange) {
        source.treble = heard.treble;
        alFilterf(filter, AL_LOWPASS_GAINHF, heard.treble);
        alSourcei(source.name, AL_DIRECT_FILTER, static_cast<ALint>(filter));
    }
    alSourcef(source.name, AL_GAIN, std::max(0.0f, heard.gain));
    alSourcef(source.name, AL_PITCH, heard.pitch);
    const core::Vector3 from = hasHeadModel ? heard.from : Raised(heard.from);
    alSource3f(source.name, AL_POSITION, from.x(), from.y(), -from.z());
}

ALuint SoundDevice::State::BufferOf(const std::shared_ptr<const Clip>& clip) {
    ALuint& buffer = buffers[clip];
    if (buffer == 0) {
        const Clip stored = clip->storedSamples > 0 ? Clip::Read(Clip::PathOf(clip->name)) : Clip();
        const std::vector<int16_t>& samples = clip->storedSamples > 0 ? stored.samples : clip->samples;
        alGenBuffers(1, &buffer);
        alBufferData(buffer, clip->channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                     static_cast<ALsizei>(samples.size() * sizeof(int16_t)), clip->rate);
    }
    return buffer;
}

void SoundDevice::SetPaused(bool isPaused) {
    const auto set =
        Function<LPALCDEVICEPAUSESOFT>(_state->device, isPaused ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT");
    if (set) {
        set(_state->device);
    }
    _state->lastTick = std::chrono::steady_clock::now(); // the clock stood still during the pause
}

void SoundDevice::SetHeadphones(Headphones headphones) {
    if (std::exchange(_state->headphones, headphones) != headphones) {
        alcResetDeviceSOFT(_state->device, _state->AttributesFor(headphones).data());
        _state->DetectHeadModel();
    }
}

std::vector<float> SoundDevice::Record(int frames) {
    std::vector<float> samples(static_cast<size_t>(frames) * 2);
    Function<LPALCRENDERSAMPLESSOFT>(_state->device, "alcRenderSamplesSOFT")(_state->device, samples.data(), frames);
    return samples;
}

} // namespace platform
