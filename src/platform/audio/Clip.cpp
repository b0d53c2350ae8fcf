#include "platform/audio/Clip.h"

#include "core/Errors.h"
#include "core/logging/Logger.h"

#include <bit>
#include <cstring>
#include <fstream>
#include <map>

namespace platform {

static_assert(std::endian::native == std::endian::little, "Wave files are little-endian");

std::shared_ptr<const Clip> Clip::Find(std::string_view name) {
    static std::map<std::string, std::shared_ptr<const Clip>, std::less<>> clips;
    const auto known = clips.find(name);
    if (known != clips.end()) {
        return known->second;
    }
    std::shared_ptr<const Clip> clip;
    try {
        Clip read = Read(PathOf(name));
        read.storedSamples = std::exchange(read.samples, {}).size();
        clip = std::make_shared<const Clip>(std::move(read));
    } catch (const core::Error& error) {
        core::Logger::LogWarning("There is no sound '{0}': {1}", std::string(name), std::string(error.what()));
    }
    return clips.emplace(name, std::move(clip)).first->second;
}

std::vector<std::shared_ptr<const Clip>> Clip::All() {
    std::vector<std::shared_ptr<const Clip>> clips;
    std::error_code isMissing;
    for (const auto& file : std::filesystem::directory_iterator(FRACAS_CLIPS, isMissing)) {
        const bool isSound = file.path().extension() == ".wav"; // films lie there, too
        if (auto clip = isSound ? Find(file.path().stem().string()) : nullptr) {
            clips.push_back(std::move(clip));
        }
    }
    return clips;
}

std::filesystem::path Clip::PathOf(std::string_view name) {
    return std::filesystem::path(FRACAS_CLIPS) / (std::string(name) + ".wav");
}

Clip Clip::Read(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    std::string bytes(file ? static_cast<size_t>(file.tellg()) : 0, '\0');
    file.seekg(0);
    file.read(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    const auto check = [&](bool isGood) {
        if (!isGood) {
            throw core::Error(path.string() + " is no wave file of 16 bits");
        }
    };
    const auto read = [&]<class T>(size_t place, T) {
        T value;
        check(place + sizeof(T) <= bytes.size());
        std::memcpy(&value, bytes.data() + place, sizeof(T));
        return value;
    };

    check(bytes.starts_with("RIFF") && bytes.size() > 12 && bytes.compare(8, 4, "WAVE") == 0);
    Clip clip{.name = path.stem().string(), .rate = 0};
    constexpr size_t HeaderSize = 8;
    for (size_t place = 12; place + HeaderSize <= bytes.size();) {
        const std::string_view kind = std::string_view(bytes).substr(place, 4);
        const size_t size = read(place + 4, uint32_t());
        place += HeaderSize;
        check(size <= bytes.size() - place);
        if (kind == "fmt ") {
            constexpr uint16_t Plain = 1;
            clip.channels = read(place + 2, uint16_t());
            clip.rate = read(place + 4, int32_t());
            check(read(place, uint16_t()) == Plain && read(place + 14, uint16_t()) == 16);
        } else if (kind == "data") {
            clip.samples.resize(size / sizeof(int16_t));
            std::memcpy(clip.samples.data(), bytes.data() + place, clip.samples.size() * sizeof(int16_t));
        }
        place += size + size % 2;
    }
    check(clip.rate > 0 && (clip.channels == 1 || clip.channels == 2) && !clip.samples.empty());
    return clip;
}

} // namespace platform
