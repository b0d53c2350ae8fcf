#pragma once

#include "content/sounds/Measures.h"

#include <cstdint>
#include <map>
#include <vector>

namespace content {

/// Tells which of many sounds at once comes through to the ear.
class Hearing {
public:
    static constexpr float MomentSeconds = 0.05f;

    /// A sound of that number plays now, so many seconds after its start.
    void Add(uint64_t sound, const SoundPicture& picture, float seconds, float gain);
    /// Ends a moment. Those are heard that were louder than all else together, in two bands at least.
    std::vector<uint64_t> EndMoment();

private:
    std::map<uint64_t, SoundPicture::Frame> _sounds;
    SoundPicture::Frame _all{};
};

} // namespace content
