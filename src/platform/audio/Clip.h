#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

/// The samples of a sound, and their format.
struct Clip {
    std::string name;
    int rate = 44100; // samples per second
    int channels = 1; // 1 or 2; stereo clips don't seem to come from a direction
    std::vector<int16_t> samples;
    size_t storedSamples = 0; // number of samples in the file, if they haven't been loaded

    float Seconds() const {
        return static_cast<float>(samples.size() + storedSamples) / static_cast<float>(rate * channels);
    }

    /// Returns the game's sound with this name. If there is none, logs a warning and returns null. Only the header of
    /// the file is read: the sound device loads the samples itself.
    static std::shared_ptr<const Clip> Find(std::string_view name);
    /// Returns all of the game's sounds.
    static std::vector<std::shared_ptr<const Clip>> All();
    static std::filesystem::path PathOf(std::string_view name);
    /// Reads a 16-bit WAV file, with or without its samples. Throws core::Error for other files.
    static Clip Read(const std::filesystem::path& path, bool hasSamples = true);
};

} // namespace platform
