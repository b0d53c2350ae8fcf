#pragma once

#include "core/time/DateTime.h"
#include "platform/drawing/Bitmap.h"
#include "shell/web/WebClient.h"
#include "storage/SignedSettings.h"

#include <map>

// Texts and images from the web, cached on the device.

namespace shell {

using platform::Bitmap;

/// The record "ExternalData": the source of texts and images from the web.
struct ExternalDataConfig {
    static constexpr const char* ConfigName = "ExternalData";

    std::string Address; // URL in which {0} stands for the id of a text or image; empty: nothing is loaded

    // The ids of the texts that configure the offerwall and the A/B tests
    std::string Offerwall;
    std::string ABTests;
};
BOOST_DESCRIBE_STRUCT(ExternalDataConfig, (), (Address, Offerwall, ABTests))

template <class T>
using OnLoaded = std::function<void(const std::optional<T>&)>;

/// Loads data by id. Callbacks run on the main thread and receive nullopt if loading has failed.
class IExternalDataLoader {
public:
    virtual ~IExternalDataLoader() = default;
    virtual void LoadString(const std::string& dataId, OnLoaded<std::string> onLoaded) = 0;
    virtual void LoadTexture(const std::string& dataId, OnLoaded<Bitmap> onLoaded) = 0;
};

class WebDataLoader final : public core::Implements<IExternalDataLoader> {
public:
    WebDataLoader(IWebClient& web, const ExternalDataConfig& config) : _web(web), _config(config) {}

    void LoadString(const std::string& dataId, OnLoaded<std::string> onLoaded) override;
    void LoadTexture(const std::string& dataId, OnLoaded<Bitmap> onLoaded) override;

private:
    IWebClient& _web;
    const ExternalDataConfig& _config;
    core::Lifetime _loading;
};

struct StringDataItem {
    std::string Time; // UTC time of the download
    std::string Data;
};
BOOST_DESCRIBE_STRUCT(StringDataItem, (), (Time, Data))

class ExternalStringStorage final {
public:
    ExternalStringStorage(storage::IPlayerSettingsSecure& settings, const core::IDateTimeProvider& clock);

    /// Returns null if there is no such text.
    const StringDataItem* Get(const std::string& dataId) const { return _items.Find(dataId); }
    void Set(const std::string& dataId, const std::string& text);
    float SecondsSince(const StringDataItem& item) const;

private:
    static constexpr const char* Key = "ExternalStringStorage.KeyPrefs";

    storage::IPlayerSettingsSecure& _settings;
    const core::IDateTimeProvider& _clock;
    core::Dictionary<std::string, StringDataItem> _items;
};

/// Caches the latest images as files.
class ExternalTextureStorage final {
public:
    static constexpr size_t LimitItems = 15;

    struct Settings {
        std::filesystem::path folder; // empty: images aren't cached
    };

    ExternalTextureStorage(storage::IPlayerSettingsSecure& settings, const Settings& cache);

    /// Returns nullopt if the image isn't in the cache.
    std::optional<Bitmap> Get(const std::string& key);
    void Set(const std::string& key, const Bitmap& picture);

private:
    static constexpr const char* IndexKey = "ExternalTextureStorage.KeyPrefs";
    static constexpr const char* PeakKey = "ExternalTextureStoragePeek.KeyPrefs";

    /// Returns the file for a key. The name is a hash, because keys may contain characters like "/".
    std::filesystem::path FileOf(const std::string& key) const;
    void MakeRoom(size_t count);
    void ClearFolder();
    void Save();

    storage::IPlayerSettingsSecure& _settings;
    const Settings& _cache;
    core::Dictionary<std::string, int32_t> _counters; // the oldest image has the lowest number
    int32_t _peak = 0;
};

/// Returns texts and images from the cache if possible, otherwise from the web. Cached texts expire, images don't.
class ExternalDataProvider final {
public:
    static constexpr float LifeTimeString = 1000; // seconds until a cached text is loaded again

    ExternalDataProvider(IExternalDataLoader& loader, ExternalStringStorage& strings, ExternalTextureStorage& textures)
        : _loader(loader), _strings(strings), _textures(textures) {}

    // Callbacks may be empty: then the data is only loaded into the cache.

    void GetString(const std::string& dataId, OnLoaded<std::string> onLoaded);
    void GetTexture(const std::string& dataId, OnLoaded<Bitmap> onLoaded);
    /// Returns the cached text, however old it is.
    std::optional<std::string> GetStringFromCache(const std::string& dataId) const;
    std::optional<Bitmap> GetTextureFromCache(const std::string& dataId) { return _textures.Get(dataId); }

private:
    IExternalDataLoader& _loader;
    ExternalStringStorage& _strings;
    ExternalTextureStorage& _textures;
};

enum class EConfigType { Offerwall, ABTests };
BOOST_DESCRIBE_ENUM(EConfigType, Offerwall, ABTests)

/// Finds documents by purpose instead of id.
class ExternalConfigProvider final {
public:
    ExternalConfigProvider(ExternalDataProvider& data, const ExternalDataConfig& config)
        : _data(data), _config(config) {}

    void GetString(EConfigType type, OnLoaded<std::string> onLoaded) {
        _data.GetString(IdOf(type), std::move(onLoaded));
    }
    std::optional<std::string> GetStringFromCache(EConfigType type) const {
        return _data.GetStringFromCache(IdOf(type));
    }

private:
    const std::string& IdOf(EConfigType type) const {
        return type == EConfigType::Offerwall ? _config.Offerwall : _config.ABTests;
    }

    ExternalDataProvider& _data;
    const ExternalDataConfig& _config;
};

} // namespace shell
