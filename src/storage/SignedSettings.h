#pragma once

#include "core/container/Implements.h"
#include "storage/StoredSettings.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Signed strings, stored outside the data store. If anything but the game has changed one, it is treated as missing.

namespace storage {

/// Returns the MD5 hash as 32 lowercase hexadecimal digits. Protects against accidents and curiosity, but not against
/// attacks.
std::string Md5(std::string_view text);

class IHashAlgorithm {
public:
    virtual ~IHashAlgorithm() = default;
    /// The length of a hash in characters.
    virtual size_t HashLength() const = 0;
    virtual std::string GetHash(std::string_view data) const = 0;
};

class MD5HashAlgorithm final : public core::Implements<IHashAlgorithm> {
public:
    size_t HashLength() const override { return 32; }
    std::string GetHash(std::string_view data) const override { return Md5(data); }
};

/// Signs nothing and accepts everything.
class EmptyHashAlgorithm final : public core::Implements<IHashAlgorithm> {
public:
    size_t HashLength() const override { return 0; }
    std::string GetHash(std::string_view) const override { return {}; }
};

class IHashSigner {
public:
    virtual ~IHashSigner() = default;
    /// Returns the text with a signature that is only valid for this purpose.
    virtual std::string Encode(const std::string& data, const std::string& purpose = {}) const = 0;
    /// Returns the text without its signature, or nullopt if the signature is wrong.
    virtual std::optional<std::string> Decode(const std::string& data, const std::string& purpose = {}) const = 0;
};

class StringHashSigner final : public core::Implements<IHashSigner> {
public:
    /// Don't change the salt: existing values would become invalid.
    struct Settings {
        std::string Salt = "1151123002";
    };

    StringHashSigner(const IHashAlgorithm& hashAlgorithm, const Settings& settings)
        : _hashAlgorithm(hashAlgorithm), _settings(settings) {}

    std::string Encode(const std::string& data, const std::string& purpose) const override;
    std::optional<std::string> Decode(const std::string& data, const std::string& purpose) const override;

private:
    const IHashAlgorithm& _hashAlgorithm;
    const Settings& _settings;
};

/// Settings with signed strings. Each signature is only valid for its key. Numbers aren't signed.
class IPlayerSettingsSecure {
public:
    virtual ~IPlayerSettingsSecure() = default;
    virtual std::string GetString(const std::string& key, const std::string& defaultValue) const = 0;
    virtual void SetString(const std::string& key, const std::string& value) = 0;
    virtual float GetFloat(const std::string& key, float defaultValue) const = 0;
    virtual void SetFloat(const std::string& key, float value) = 0;
    virtual int32_t GetInt(const std::string& key, int32_t defaultValue) const = 0;
    virtual void SetInt(const std::string& key, int32_t value) = 0;
    virtual bool HasKey(const std::string& key) const = 0;
    virtual void DeleteKey(const std::string& key) = 0;
    /// Deletes all settings, even those of other classes. This includes the data store, until it is saved again.
    virtual void DeleteAll() = 0;
    virtual void Save() = 0;
};

class PlayerSettingsSecure final : public core::Implements<IPlayerSettingsSecure> {
public:
    PlayerSettingsSecure(const IHashSigner& encoder, StoredSettings& settings)
        : _encoder(encoder), _settings(settings) {}

    std::string GetString(const std::string& key, const std::string& defaultValue) const override;
    void SetString(const std::string& key, const std::string& value) override;
    float GetFloat(const std::string& key, float defaultValue) const override;
    void SetFloat(const std::string& key, float value) override;
    int32_t GetInt(const std::string& key, int32_t defaultValue) const override;
    void SetInt(const std::string& key, int32_t value) override;
    bool HasKey(const std::string& key) const override { return _settings.Find(key) != nullptr; }
    void DeleteKey(const std::string& key) override { _settings.Delete(key); }
    void DeleteAll() override { _settings.Clear(); }
    void Save() override { _settings.Save(); }

private:
    const IHashSigner& _encoder;
    StoredSettings& _settings;
};

} // namespace storage
