/*
 * Stores strings with a hash appended and returns them only if the hash still fits, while numbers
 * are stored as plain text. The settings key is passed to the signer as the purpose, so the hash
 * depends on it as well as on the text and the salt. A missing entry, a wrong signature and an
 * unreadable number all give the caller's default.
 */
#include "storage/SignedSettings.h"

#include "core/logging/Logger.h"
#include "core/text/Encoding.h"
#include "core/text/StringConverter.h"

#include <openssl/evp.h>

#include <array>

namespace storage {

std::string Md5(std::string_view text) {
    std::array<uint8_t, 16> digest{};
    // MD5 always fills 16 bytes, so the length isn't requested. OpenSSL returns 1 on success.
    if (EVP_Digest(text.data(), text.size(), digest.data(), nullptr, EVP_md5(), nullptr) != 1) {
        throw core::NotSupportedError("MD5 is not available on this system.");
    }
    return core::ToHexString(digest);
}

std::string StringHashSigner::Encode(const std::string& data, const std::string& purpose) const {
    return data + _hashAlgorithm.GetHash(purpose + data + _settings.Salt);
}

std::optional<std::string> StringHashSigner::Decode(const std::string& data, const std::string& purpose) const {
    // Keeps the subtraction below from wrapping around. With a hash of 32 characters, 31
    // characters can't be a signed text, and exactly 32 are a signed empty string.
    if (data.size() < _hashAlgorithm.HashLength()) {
        return {};
    }
    const std::string body = data.substr(0, data.size() - _hashAlgorithm.HashLength());
    // Signs the body again and compares the whole text.
    return Encode(body, purpose) == data ? std::optional(body) : std::nullopt;
}

template <class T>
static T ReadNumber(const StoredSettings& settings, const std::string& key, T defaultValue) {
    const std::string* text = settings.Find(key);
    return text ? core::detail::ParseNumber<T>(*text).value_or(defaultValue) : defaultValue;
}

std::string PlayerSettingsSecure::GetString(const std::string& key, const std::string& defaultValue) const {
    const std::string* stored = _settings.Find(key);
    return stored ? _encoder.Decode(*stored, key).value_or(defaultValue) : defaultValue;
}

void PlayerSettingsSecure::SetString(const std::string& key, const std::string& value) {
    _settings.Set(key, _encoder.Encode(value, key));
}

float PlayerSettingsSecure::GetFloat(const std::string& key, float defaultValue) const {
    return ReadNumber(_settings, key, defaultValue);
}

void PlayerSettingsSecure::SetFloat(const std::string& key, float value) {
    _settings.Set(key, core::ToText(value));
}

int32_t PlayerSettingsSecure::GetInt(const std::string& key, int32_t defaultValue) const {
    return ReadNumber(_settings, key, defaultValue);
}

void PlayerSettingsSecure::SetInt(const std::string& key, int32_t value) {
    _settings.Set(key, core::ToText(value));
}

} // namespace storage
