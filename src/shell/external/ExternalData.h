#pragma once

#include "core/time/DateTime.h"
#include "platform/drawing/Bitmap.h"
#include "shell/web/WebClient.h"
#include "storage/SignedSettings.h"

#include <map>

// Texts and pictures from the web, kept on the device so that they are there at once the next time.

namespace shell {

using platform::Bitmap;

/// The record "ExternalData".
struct ExternalDataConfig {
    static constexpr const char* ConfigName = "ExternalData";

    std::string Address; // what it has in braces, {0}, is the id of what is wanted; empty: nothing is loaded

    // The ids of whole documents
    std::string Offerwall;
    std::string ABTests;
};
BOOST_DESCRIBE_STRUCT(ExternalDataConfig, (), (Address, Offerwall, ABTests))

template <class T>
using OnLoaded = std::function<void(const std::optional<T>&)>;

/// Answers on the main thread; with nothing when that has failed.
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
    std::string Time; // UTC, when it was loaded
    std::string Data;
};
BOOST_DESCRIBE_STRUCT(StringDataItem, (), (Time, Data))

class ExternalStringStorage final {
public:
    ExternalStringStorage(storage::IPlayerSettingsSecure& settings, const core::IDateTimeProvider& clock);

    /// Null when there is none.
    const StringDataItem* Get(const std::string& dataId) const { return _items.Find(dataId); }
    void Set(const std::string& dataId, const std::string& text);
    float SecondsSince(const StringDataItem& item) const;

private:
    static constexpr const char* Key = "ExternalStringStorage.KeyPrefs";

    storage::IPlayerSettingsSecure& _settings;
    const core::IDateTimeProvider& _clock;
    core::Dictionary<std::string, StringDataItem> _items;
};

/// Keeps the latest pictures as files.
class ExternalTextureStorage final {
public:
    static constexpr size_t LimitItems = 15;

    struct Settings {
        std::filesystem::path folder; // empty: nothing is kept
    };

    ExternalTextureStorage(storage::IPlayerSettingsSecure& settings, const Settings& place);

    /// Finds a picture; nothing when it isn't there any more.
    std::optional<Bitmap> Get(const std::string& key);
    void Set(const std::string& key, const Bitmap& picture);

private:
    static constexpr const char* IndexKey = "ExternalTextureStorage.KeyPrefs";
    static constexpr const char* PeakKey = "ExternalTextureStoragePeek.KeyPrefs";

    /// The file of a key, which itself may be no path.
    std::filesystem::path FileOf(const std::string& key) const;
    void MakeRoom(size_t places);
    void ClearFolder();
    void Save();

    storage::IPlayerSettingsSecure& _settings;
    const Settings& _place;
    core::Dictionary<std::string, int32_t> _counters; // who came first has the lowest
    int32_t _peak = 0;
};

/// Looks on the device first.
class ExternalDataProvider final {
public:
    static constexpr float LifeTimeString = 1000; // seconds for which a text stays current

    ExternalDataProvider(IExternalDataLoader& loader, ExternalStringStorage& strings, ExternalTextureStorage& textures)
        : _loader(loader), _strings(strings), _textures(textures) {}

    // The device alone gets to know what is asked for without a callback.

    void GetString(const std::string& dataId, OnLoaded<std::string> onLoaded);
    void GetTexture(const std::string& dataId, OnLoaded<Bitmap> onLoaded);
    /// Finds a text however old it is.
    std::optional<std::string> GetStringFromCache(const std::string& dataId) const;
    std::optional<Bitmap> GetTextureFromCache(const std::string& dataId) { return _textures.Get(dataId); }

private:
    IExternalDataLoader& _loader;
    ExternalStringStorage& _strings;
    ExternalTextureStorage& _textures;
};

enum class EConfigType { Offerwall, ABTests };
BOOST_DESCRIBE_ENUM(EConfigType, Offerwall, ABTests)

/// Knows the documents by what they are for.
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
