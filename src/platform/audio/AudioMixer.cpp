#include "platform/audio/AudioMixer.h"

#include "core/Errors.h"
#include "core/logging/Logger.h"
#include "core/math/QuaternionUtility.h"

#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <thread>

namespace platform {

namespace {

/// How long a device may take to play the rest of its buffer, or to fade out without a click.
constexpr float TailSeconds = 0.25f;
constexpr float MinPitch = 0.01f;   // above 0, so that every one-shot ends
constexpr float AttemptSeconds = 1; // between two attempts to open a device
/// How long the game waits for the sound server when it starts, closes or switches to headphones.
constexpr std::chrono::seconds Patience(2);

/// Called when the program ends, if the sound server didn't answer before. If a thread is still closing the device,
/// ends the program immediately, because OpenAL's global destructors would wait for that thread or crash.
void ExitWithoutSound(int code, void* future) {
    const std::unique_ptr<std::future<void>> closed(static_cast<std::future<void>*>(future));
    if (closed->wait_for(std::chrono::seconds(0)) != std::future_status::ready) {
        std::fflush(nullptr);
        _exit(code);
    }
}

} // namespace

AudioMixer::~AudioMixer() {
    if (!_device && !_nextDevice.valid()) {
        return;
    }
    _stop.request_stop();
    std::packaged_task<void()> close([device = std::move(_device), next = std::move(_nextDevice)]() mutable {
        device.reset();
        if (next.valid()) {
            next.get(); // also closes it
        }
    });
    auto closed = std::make_unique<std::future<void>>(close.get_future());
    std::thread(std::move(close)).detach();
    if (closed->wait_for(Patience) != std::future_status::ready) {
        on_exit(&ExitWithoutSound, closed.release());
    }
}

Voice AudioMixer::Play(std::shared_ptr<const Clip> clip, const SoundParameters& parameters) {
    const auto slot = std::ranges::min_element(_slots, {}, &Slot::secondsLeft);
    if (!clip || slot->secondsLeft == Endless) {
        return {};
    }
    slot->secondsLeft = parameters.loops ? Endless : clip->Seconds();
    slot->secondsPlayed = 0;
    slot->clip = std::move(clip);
    slot->parameters = parameters;
    slot->isStopped = false;
    ++slot->generation;
    return {static_cast<uint32_t>(slot - _slots.begin()), slot->generation};
}

void AudioMixer::PrepareAll() {
    _clips = Clip::All();
    for (const std::shared_ptr<const Clip>& clip : _clips) {
        if (_device) {
            _device->Prepare(clip);
        }
    }
}

void AudioMixer::Stop(Voice voice) {
    if (FindSlot(voice)) {
        _slots[voice.slot].secondsLeft = 0;
        _slots[voice.slot].isStopped = true;
    }
}

void AudioMixer::StopAll() {
    for (uint32_t i = 0; i < VoiceCount; ++i) {
        Stop({i, _slots[i].generation});
    }
}

const AudioMixer::Slot* AudioMixer::FindSlot(Voice voice) const {
    const Slot& slot = _slots[voice.slot];
    return voice.generation != 0 && slot.generation == voice.generation && slot.secondsLeft > 0 ? &slot : nullptr;
}

bool AudioMixer::IsPlaying(Voice voice) const {
    return FindSlot(voice);
}

SoundParameters* AudioMixer::Find(Voice voice) {
    return FindSlot(voice) ? &_slots[voice.slot].parameters : nullptr;
}

void AudioMixer::SetListener(const core::Vector3& position, const core::Quaternion& rotation) {
    _listener = position;
    _listenerRotation = rotation;
}

void AudioMixer::Connect(SoundDevice::Kind kind) {
    _secondsToAttempt = kind == SoundDevice::Kind::Speakers ? AttemptSeconds : Endless;
    try {
        if (kind == SoundDevice::Kind::Memory) {
            _device = std::make_unique<SoundDevice>(kind, VoiceCount, _headphones);
            return;
        }
        OpenNextDevice();
        TakeNextDevice();
    } catch (const core::Error& error) {
        core::Logger::Log("Sound is off: {0}", std::string(error.what()));
    }
}

/// Calls `provide` on another thread, because it can take seconds. It returns the next device.
template <class F>
void AudioMixer::StartNextDevice(F provide) {
    std::packaged_task<std::unique_ptr<SoundDevice>()> task(std::move(provide));
    _nextDevice = task.get_future();
    std::thread(std::move(task)).detach();
}

/// Closes the device, and opens the next one.
void AudioMixer::OpenNextDevice() {
    StartNextDevice(
        [lost = std::move(_device), clips = _clips, headphones = _headphones, stop = _stop.get_token()]() mutable {
            lost.reset();
            auto device = std::make_unique<SoundDevice>(SoundDevice::Kind::Speakers, VoiceCount, headphones);
            for (size_t i = 0; i < clips.size() && !stop.stop_requested(); ++i) {
                device->Prepare(clips[i]);
            }
            return device;
        });
}

/// Waits for the next device, but not for a frozen sound server.
void AudioMixer::TakeNextDevice() {
    if (_nextDevice.wait_for(Patience) == std::future_status::ready) {
        _device = _nextDevice.get();
    } else {
        core::Logger::Log("Sound is off: the sound server doesn't answer");
    }
}

/// Replaces the device if its output has disappeared, or if there was none.
void AudioMixer::Reconnect(float seconds) {
    if (_isPaused) { // a paused device looks like a lost one
        return;
    }
    _secondsToAttempt -= seconds;
    if (_nextDevice.valid()) {
        if (_nextDevice.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
            _secondsToAttempt = AttemptSeconds;
            try {
                _device = _nextDevice.get();
                core::Logger::Log("Sound is on");
                _device->SetHeadphones(_headphones); // the setting may have changed in the meantime
            } catch (const std::exception&) {
                // There is still no output, which has already been logged.
            }
        }
        return;
    }
    if (_secondsToAttempt > 0 || (_device && _device->IsConnected())) {
        return;
    }
    if (_device) {
        core::Logger::Log("Sound is off: the output has disappeared");
    }
    OpenNextDevice();
}

void AudioMixer::SetHeadphones(Headphones headphones) {
    if (std::exchange(_headphones, headphones) == headphones || !_device) {
        return;
    }
    StartNextDevice([device = std::move(_device), headphones]() mutable {
        device->SetHeadphones(headphones);
        return std::move(device);
    });
    TakeNextDevice();
}

void AudioMixer::Advance(float seconds, bool isGamePaused, bool isMuted) {
    Reconnect(seconds);
    if (_device) {
        std::ranges::transform(_slots, _states.begin(),
                               [=, this](const Slot& slot) { return StateOf(slot, isGamePaused); });
        if (isMuted) {
            std::ranges::for_each(_states, [](VoiceState& state) { state.gain = 0; });
        }
        _device->Play(_states);
    }
    for (Slot& slot : _slots) {
        if (slot.clip) {
            const float played = seconds * std::max(slot.parameters.pitch, MinPitch);
            slot.secondsPlayed += played;
            slot.secondsLeft -= slot.secondsLeft > 0 ? played : seconds;
            if (slot.secondsLeft < -TailSeconds) {
                slot.clip = nullptr;
                slot.parameters.group = nullptr;
                slot.secondsLeft = Free;
            }
        }
    }
}

VoiceState AudioMixer::StateOf(const Slot& slot, bool isGamePaused) const {
    const SoundParameters& parameters = slot.parameters;
    VoiceState state{.clip = &slot.clip,
                     .generation = slot.generation,
                     .secondsPlayed = slot.secondsPlayed,
                     .pitch = std::max(parameters.pitch, MinPitch),
                     .loops = parameters.loops};
    if (!slot.clip || slot.isStopped || (parameters.pausesWithGame && isGamePaused)) {
        return state;
    }
    state.gain = parameters.volume * (parameters.group ? parameters.group->Gain() : 1);
    if (parameters.position) {
        const core::Vector3 offset = *parameters.position - _listener;
        state.from = core::QuaternionUtility::Rotate(_listenerRotation.inverse(), offset);
        state.gain *= parameters.Attenuation(offset.length());
        state.treble = parameters.TrebleAt(state.from);
    }
    return state;
}

void AudioMixer::SetPaused(bool isPaused) {
    _isPaused = isPaused;
    if (_device) {
        _device->SetPaused(isPaused);
    }
}

} // namespace platform
