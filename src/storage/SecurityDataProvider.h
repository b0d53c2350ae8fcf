#pragma once

#include "core/container/Implements.h"

#include <optional>
#include <string>

// Documents that are encrypted and signed. The secrets are part of the program, so don't protect anything new this way.

namespace storage {

class IEncryptController {
public:
    virtual ~IEncryptController() = default;
    /// Encrypts the text and returns it as Base64; throws if the text is empty.
    virtual std::string EncryptString(const std::string& text) const = 0;
    virtual std::string EncryptString(const std::string& text, const std::string& password) const = 0;
    /// Throws if the text can't be decrypted. With the wrong password, this is almost always the case.
    virtual std::string DecryptString(const std::string& encrypted) const = 0;
    virtual std::string DecryptString(const std::string& encrypted, const std::string& password) const = 0;
    virtual std::string GetMD5(const std::string& input) const = 0;
    virtual std::string GetSaltMD5(const std::string& input) const = 0;
};

class EncryptController final : public core::Implements<IEncryptController> {
public:
    struct Settings {
        std::string Password = "quDeunCyZmEz";
    };

    explicit EncryptController(const Settings& settings) : _settings(settings) {}

    std::string EncryptString(const std::string& text) const override {
        return EncryptString(text, _settings.Password);
    }
    std::string EncryptString(const std::string& text, const std::string& password) const override;
    std::string DecryptString(const std::string& encrypted) const override {
        return DecryptString(encrypted, _settings.Password);
    }
    std::string DecryptString(const std::string& encrypted, const std::string& password) const override;
    std::string GetMD5(const std::string& input) const override;
    std::string GetSaltMD5(const std::string& input) const override;

private:
    const Settings& _settings;
};

class ISecurityDataProvider {
public:
    virtual ~ISecurityDataProvider() = default;
    /// Decrypts the data in a document {"hash": ..., "data": ...}. Returns nullopt if the document is invalid or its
    /// hash is wrong.
    virtual std::optional<std::string> GetDataFromJson(const std::string& jsonData) const = 0;
};

class SecurityDataProvider final : public core::Implements<ISecurityDataProvider> {
public:
    explicit SecurityDataProvider(const IEncryptController& encryptor) : _encryptor(encryptor) {}

    std::optional<std::string> GetDataFromJson(const std::string& jsonData) const override;

private:
    const IEncryptController& _encryptor;
};

} // namespace storage
