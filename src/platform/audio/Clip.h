#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

/// A recorded sound.
struct Clip {
    std::string name;
    int rate = 44100; // samples a second
    int channels = 1; // two sound the same from everywhere
    std::vector<int16_t> samples;
    size_t storedSamples = 0; // instead, when only the file has them

    float Seconds() const {
        return static_cast<float>(samples.size() + storedSamples) / static_cast<float>(rate * channels);
    }

    /// The game's sound of that name, read when first asked for; null and a line in the log when there is none. Its
    /// samples stay in the file: the device has its own.
    static std::shared_ptr<const Clip> Find(std::string_view name);
    /// All sounds of the game.
    static std::vector<std::shared_ptr<const Clip>> All();
    static std::filesystem::path PathOf(std::string_view name);
    /// A wave file of 16 bits, or all of it but the samples. Throws core::Error for any other.
    static Clip Read(const std::filesystem::path& path, bool hasSamples = true);
};

} // namespace platform
