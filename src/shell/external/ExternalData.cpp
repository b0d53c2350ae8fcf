/*
 * Fetches strings and pictures by id from a web address and keeps them on the device.
 * ExternalDataProvider asks its caches first, then the loader, and stores what arrives before it
 * passes it on. Strings are kept with their time in the secure player settings and expire.
 * Pictures are PNG files in a folder, while the settings hold their index; they don't expire, but
 * the oldest make room for new ones. A failed load reaches the caller as nullopt.
 */
#include "shell/external/ExternalData.h"

#include "core/config/Json.h"
#include "core/files/ReplaceFile.h"
#include "core/logging/Logger.h"

#include <fstream>

namespace shell {

namespace {

namespace fs = std::filesystem;

constexpr const char* Ending = ".png";

// A damaged index is logged and treated as empty, so the cache starts afresh instead of stopping
// the program.
template <class T>
core::Dictionary<std::string, T> ReadIndex(const storage::IPlayerSettingsSecure& settings, const char* key) {
    const std::string text = settings.GetString(key, "");
    try {
        return text.empty() ? core::Dictionary<std::string, T>()
                            : core::FromJson<core::Dictionary<std::string, T>>(text, key);
    } catch (const std::exception& error) {
        core::Logger::LogException(error);
        return {};
    }
}

// Only sets the value; callers must still call Save on the settings.
template <class T>
void WriteIndex(storage::IPlayerSettingsSecure& settings, const char* key, const T& index) {
    core::JsonWriter writer(false);
    core::JsonTraits<T>::Write(writer, index);
    settings.SetString(key, writer.Take());
}

// The callback may be empty, e.g. if a caller only wants to fill the cache.
template <class T>
void Respond(const OnLoaded<T>& onLoaded, const std::optional<T>& answer) {
    if (onLoaded) {
        onLoaded(answer);
    }
}

} // namespace

void WebDataLoader::LoadString(const std::string& dataId, OnLoaded<std::string> onLoaded) {
    constexpr size_t MaxTextSize = 4 * 1024 * 1024;
    if (_config.Address.empty()) {
        return onLoaded({});
    }
    // The address is a format string that receives the encoded id, so ids may contain characters
    // with a meaning in URLs.
    _web.Get(_loading, {.address = core::Format(_config.Address, UrlEncoded(dataId)), .maxBodySize = MaxTextSize},
             [onLoaded = std::move(onLoaded)](const WebResponse& answer) {
                 onLoaded(answer.IsSuccess() ? std::optional(answer.body) : std::nullopt);
             });
}

void WebDataLoader::LoadTexture(const std::string& dataId, OnLoaded<Bitmap> onLoaded) {
    // The picture's bytes travel as a string, so the size limit of LoadString applies to them too.
    LoadString(dataId, [onLoaded = std::move(onLoaded)](const std::optional<std::string>& bytes) {
        std::optional<Bitmap> picture;
        try {
            picture = bytes ? std::optional(Bitmap::FromPng(*bytes)) : std::nullopt;
        } catch (const std::exception& error) {
            core::Logger::LogException(error);
        }
        // Outside the try block, so that a picture that can't be decoded still gets an answer, and
        // exceptions from the callback aren't taken for decoding errors.
        onLoaded(picture);
    });
}

ExternalStringStorage::ExternalStringStorage(storage::IPlayerSettingsSecure& settings,
                                             const core::IDateTimeProvider& clock)
    : _settings(settings), _clock(clock), _items(ReadIndex<StringDataItem>(settings, Key)) {}

// Puts UTC into the type that the date functions take. Set and SecondsSince both use it, so a
// change of time zone or daylight saving time doesn't alter an item's age.
static core::LocalTime UtcClock(const core::IDateTimeProvider& clock) {
    return core::LocalTime(clock.UtcNow().time_since_epoch());
}

void ExternalStringStorage::Set(const std::string& dataId, const std::string& text) {
    _items.Set(dataId, {core::DateText(UtcClock(_clock)), text});
    WriteIndex(_settings, Key, _items);
    _settings.Save();
}

float ExternalStringStorage::SecondsSince(const StringDataItem& item) const {
    const auto passed = UtcClock(_clock) - core::ParseDate(item.Time, core::EarliestDate);
    return std::chrono::duration<float>(passed).count();
}

ExternalTextureStorage::ExternalTextureStorage(storage::IPlayerSettingsSecure& settings, const Settings& cache)
    : _settings(settings),
      _cache(cache),
      _counters(ReadIndex<int32_t>(settings, IndexKey)),
      _peak(settings.GetInt(PeakKey, 0)) {
    // Without an index, files from earlier runs can't be found again, so they are deleted and the
    // numbering restarts.
    if (_counters.Count() == 0) {
        _peak = 0;
        ClearFolder();
    }
    MakeRoom(0);
}

// The hash turns any key, even one with slashes, into a valid file name of fixed length.
// ClearFolder recognizes files by this form, so the two must change together.
fs::path ExternalTextureStorage::FileOf(const std::string& key) const {
    return _cache.folder / (storage::Md5(key) + Ending);
}

void ExternalTextureStorage::ClearFolder() {
    const auto isOurs = [](const fs::path& file) {
        const std::string name = file.stem().string();
        return file.extension() == Ending && name.size() == storage::Md5("").size() &&
               name.find_first_not_of("0123456789abcdef") == std::string::npos;
    };
    std::error_code error;
    for (const auto& entry : fs::directory_iterator(_cache.folder, error)) {
        if (isOurs(entry.path())) {
            fs::remove(entry.path(), error);
        }
    }
}

// Removes the entries with the lowest counters until `count` more fit, which must not exceed
// LimitItems. Counters are given out in ascending order and reading doesn't renew them, so the
// picture added first goes first: of the counters 3, 5 and 4, 3 goes, then 4.
void ExternalTextureStorage::MakeRoom(size_t count) {
    while (_counters.Count() > LimitItems - count) {
        std::string oldest;
        int32_t lowest = std::numeric_limits<int32_t>::max();
        for (const auto& [key, counter] : _counters) {
            if (counter < lowest) {
                oldest = key;
                lowest = counter;
            }
        }
        std::error_code error;
        fs::remove(FileOf(oldest), error);
        _counters.Remove(oldest);
    }
}

std::optional<Bitmap> ExternalTextureStorage::Get(const std::string& key) {
    if (!_counters.Has(key)) {
        return {};
    }
    try {
        if (fs::is_directory(_cache.folder)) {
            return Bitmap::LoadPng(FileOf(key));
        }
        // The folder has disappeared, and all pictures with it, so the index is emptied to match.
        fs::create_directories(_cache.folder);
        _counters.Clear();
        _peak = 0;
        Save();
    } catch (const std::exception& error) {
        core::Logger::LogWarning("{0}", error.what());
        // The file is missing or unreadable. Without its entry, the next request loads the picture
        // again.
        _counters.Remove(key);
    }
    return {};
}

void ExternalTextureStorage::Set(const std::string& key, const Bitmap& picture) {
    if (_cache.folder.empty()) {
        return;
    }
    // A known key keeps its counter, so replacing a picture doesn't make it younger.
    if (!_counters.Has(key)) {
        MakeRoom(1);
        _counters.Set(key, ++_peak);
    }
    try {
        core::ReplaceFile(FileOf(key), picture.ToPng());
    } catch (const std::exception& error) {
        core::Logger::LogException(error);
        _counters.Remove(key);
    }
    // Also needed after a failed write, because MakeRoom may have removed other entries.
    Save();
}

// The peak is stored with the counters, so that pictures added after a restart still rank as newer
// than those kept.
void ExternalTextureStorage::Save() {
    WriteIndex(_settings, IndexKey, _counters);
    _settings.SetInt(PeakKey, _peak);
    _settings.Save();
}

void ExternalDataProvider::GetString(const std::string& dataId, OnLoaded<std::string> onLoaded) {
    const StringDataItem* item = _strings.Get(dataId);
    // A missing item gets the full lifetime as its age, which fails the test below, so `item` is
    // never null where it is read.
    const float age = item ? _strings.SecondsSince(*item) : LifeTimeString;
    if (age >= 0 && age < LifeTimeString) { // a negative age means that the clock has been set back
        return Respond<std::string>(onLoaded, item->Data);
    }
    _loader.LoadString(dataId, [this, dataId, onLoaded = std::move(onLoaded)](const std::optional<std::string>& text) {
        if (text) {
            _strings.Set(dataId, *text);
        }
        Respond(onLoaded, text);
    });
}

void ExternalDataProvider::GetTexture(const std::string& dataId, OnLoaded<Bitmap> onLoaded) {
    if (const std::optional<Bitmap> kept = GetTextureFromCache(dataId)) {
        return Respond(onLoaded, kept);
    }
    _loader.LoadTexture(dataId, [this, dataId, onLoaded = std::move(onLoaded)](const std::optional<Bitmap>& picture) {
        if (picture) {
            _textures.Set(dataId, *picture);
        }
        Respond(onLoaded, picture);
    });
}

// Ignores the age, so an expired string is still available here, e.g. when loading a new one has
// failed.
std::optional<std::string> ExternalDataProvider::GetStringFromCache(const std::string& dataId) const {
    const StringDataItem* item = _strings.Get(dataId);
    return item ? std::optional(item->Data) : std::nullopt;
}

} // namespace shell
