#include "platform/audio/AudioMixer.h"

#include "core/Errors.h"
#include "core/logging/Logger.h"
#include "core/math/QuaternionUtility.h"

#include <algorithm>

namespace platform {

namespace {

/// How long a device may take to play the rest of its buffer, or to fade out without a click.
constexpr float TailSeconds = 0.25f;
constexpr float MinPitch = 0.01f; // above 0, so that every one-shot ends

} // namespace

Voice AudioMixer::Play(std::shared_ptr<const Clip> clip, const SoundParameters& parameters) {
    const auto slot = std::ranges::min_element(_slots, {}, &Slot::secondsLeft);
    if (!clip || slot->secondsLeft == Endless) {
        return {};
    }
    slot->secondsLeft = parameters.loops ? Endless : clip->Seconds();
    slot->clip = std::move(clip);
    slot->parameters = parameters;
    slot->isStopped = false;
    ++slot->generation;
    return {static_cast<uint32_t>(slot - _slots.begin()), slot->generation};
}

void AudioMixer::PrepareAll() {
    for (const std::shared_ptr<const Clip>& clip : Clip::All()) {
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
    try {
        _device = std::make_unique<SoundDevice>(kind, VoiceCount, _headphones);
    } catch (const core::Error& error) {
        core::Logger::Log("Sound is off: {0}", std::string(error.what()));
    }
}

void AudioMixer::SetHeadphones(Headphones headphones) {
    if (std::exchange(_headphones, headphones) != headphones && _device) {
        _device->SetHeadphones(headphones);
    }
}

void AudioMixer::Advance(float seconds, bool isGamePaused, bool isMuted) {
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
            slot.secondsLeft -= slot.secondsLeft > 0 ? seconds * std::max(slot.parameters.pitch, MinPitch) : seconds;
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
    if (_device) {
        _device->SetPaused(isPaused);
    }
}

} // namespace platform
