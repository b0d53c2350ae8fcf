/*
 * Turns the name of a sound into a Clip by locating and parsing a 16-bit wave file. Find keeps a
 * result for each name, and asks PathOf for the file and Read for its content on the first
 * request. It has Read count the samples without loading them, so these clips hold only the format
 * and length. All collects the names in both folders and passes them through Find, so both hand
 * out the same shared clips.
 */
#include "platform/audio/Clip.h"

#include "core/Errors.h"
#include "core/config/DataFolder.h"
#include "core/logging/Logger.h"

#include <array>
#include <bit>
#include <fstream>
#include <map>
#include <set>

namespace platform {

// Read copies bytes from the file straight into integers, without swapping them.
static_assert(std::endian::native == std::endian::little, "Wave files are little-endian");

/// Where the build puts the sounds that it makes.
static std::filesystem::path MadeFolder() {
    return core::ProgramFolder() / "clips";
}

/// Where recordings lie that take the place of such sounds.
static std::filesystem::path RecordingsFolder() {
    return core::DataPath("Sounds");
}

std::shared_ptr<const Clip> Clip::Find(std::string_view name) {
    // No lock guards this map, so Find and All must not run on two threads at once.
    static std::map<std::string, std::shared_ptr<const Clip>, std::less<>> clips;
    const auto known = clips.find(name);
    if (known != clips.end()) {
        return known->second;
    }
    std::shared_ptr<const Clip> clip;
    try {
        clip = std::make_shared<const Clip>(Read(PathOf(name), false));
    } catch (const core::Error& error) {
        core::Logger::LogWarning("There is no sound '{0}': {1}", std::string(name), std::string(error.what()));
    }
    // A failure is stored as null, too: it is logged once, and the file isn't tried again.
    return clips.emplace(name, std::move(clip)).first->second;
}

std::vector<std::shared_ptr<const Clip>> Clip::All() {
    // A name that lies in both folders counts once.
    std::set<std::string> names;
    for (const std::filesystem::path& folder : {RecordingsFolder(), MadeFolder()}) {
        // With an error code, a missing folder gives an empty loop instead of an exception.
        std::error_code isMissing;
        for (const auto& file : std::filesystem::directory_iterator(folder, isMissing)) {
            if (file.path().extension() == ".wav") { // films lie there, too
                names.insert(file.path().stem().string());
            }
        }
    }
    std::vector<std::shared_ptr<const Clip>> clips;
    for (const std::string& name : names) {
        if (auto clip = Find(name)) {
            clips.push_back(std::move(clip));
        }
    }
    return clips;
}

std::filesystem::path Clip::PathOf(std::string_view name) {
    const std::string file = std::string(name) + ".wav";
    const std::filesystem::path recording = RecordingsFolder() / file;
    return std::filesystem::exists(recording) ? recording : MadeFolder() / file;
}

Clip Clip::Read(const std::filesystem::path& path, bool hasSamples) {
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    // A file that can't be opened has size 0, so the first check below rejects it.
    const size_t end = file ? static_cast<size_t>(file.tellg()) : 0;
    const auto check = [&](bool isGood) {
        if (!isGood) {
            throw core::Error(path.string() + " is no wave file of 16 bits");
        }
    };
    const auto fill = [&](size_t place, void* target, size_t size) {
        check(place + size <= end);
        file.seekg(static_cast<std::streamoff>(place));
        file.read(static_cast<char*>(target), static_cast<std::streamsize>(size));
        check(file.good());
    };
    // The argument `value` only selects the type to read.
    const auto read = [&]<class T>(size_t place, T value) {
        fill(place, &value, sizeof(T));
        return value;
    };
    const auto isNamed = [&](size_t place, std::string_view name) {
        const auto letters = read(place, std::array<char, 4>());
        return std::string_view(letters.data(), letters.size()) == name;
    };

    check(isNamed(0, "RIFF") && isNamed(8, "WAVE"));
    Clip clip{.name = path.stem().string(), .rate = 0};
    constexpr size_t HeaderSize = 8;
    for (size_t place = 12; place + HeaderSize <= end;) {
        const size_t header = place;
        const size_t size = read(header + 4, uint32_t());
        place += HeaderSize;
        // The loop condition keeps `place` within `end`, so this subtraction can't wrap around.
        check(size <= end - place);
        if (isNamed(header, "fmt ")) {
            constexpr uint16_t Plain = 1;
            clip.channels = read(place + 2, uint16_t());
            clip.rate = read(place + 4, int32_t());
            check(read(place, uint16_t()) == Plain && read(place + 14, uint16_t()) == 16);
        } else if (isNamed(header, "data")) {
            const size_t count = size / sizeof(int16_t);
            // For 1000 bytes without samples, `samples` stays empty and `storedSamples` is 500;
            // with samples it is 500 and 0.
            clip.samples.resize(hasSamples ? count : 0);
            clip.storedSamples = count - clip.samples.size();
            fill(place, clip.samples.data(), clip.samples.size() * sizeof(int16_t));
        }
        // Chunks start at even offsets: one of 5 bytes takes up 6.
        place += size + size % 2;
    }
    // The rate is still 0 if no format chunk was found; testing it first keeps Seconds from
    // running with it.
    check(clip.rate > 0 && (clip.channels == 1 || clip.channels == 2) && clip.Seconds() > 0);
    return clip;
}

} // namespace platform
