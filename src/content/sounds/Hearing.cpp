#include "content/sounds/Hearing.h"

#include <algorithm>

namespace content {

void Hearing::Add(uint64_t sound, const SoundPicture& picture, float seconds, float gain) {
    const auto place = static_cast<size_t>(seconds / SoundPicture::FrameSeconds);
    if (place >= picture.frames.size()) {
        return;
    }
    SoundPicture::Frame& own = _sounds[sound];
    for (size_t band = 0; band < own.size(); ++band) {
        const float power = picture.frames[place][band] * gain * gain;
        own[band] += power;
        _all[band] += power;
    }
}

std::vector<uint64_t> Hearing::EndMoment() {
    constexpr float Silence = 1e-7f; // the quietest that a room lets one hear
    constexpr int Bands = 2;
    std::vector<uint64_t> heard;
    for (const auto& [sound, own] : _sounds) {
        int bands = 0;
        for (size_t band = 0; band < own.size(); ++band) {
            bands += own[band] > Silence && own[band] > _all[band] - own[band];
        }
        if (bands >= Bands) {
            heard.push_back(sound);
        }
    }
    _sounds.clear();
    _all = {};
    return heard;
}

} // namespace content
