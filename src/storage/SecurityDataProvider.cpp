/*
 * Encrypts and decrypts text with a key derived from a password, and reads documents that hold
 * encrypted data beside a hash. Both directions share Cipher, which throws if any step fails;
 * EncryptController adds the Base64 layer around it. SecurityDataProvider decrypts the data first,
 * because the hash covers the plain text, and returns that text only if the hashes match.
 */
#include "storage/SecurityDataProvider.h"

#include "core/Errors.h"
#include "core/config/JsonText.h"
#include "core/logging/Logger.h"
#include "core/text/Encoding.h"
#include "storage/SignedSettings.h"

#include <openssl/evp.h>

#include <array>
#include <memory>
#include <span>

namespace storage {

namespace {

// Don't change the salt: existing documents would become unreadable.
constexpr std::array<uint8_t, 8> Salt{0x36, 0xe0, 0x69, 0xb5, 0x28, 0x1a, 0xc5, 0xa6};
// GetSaltMD5 appends this to the text before hashing. With another value, the hashes in existing
// documents would no longer match.
constexpr const char* SaltHash = "614225349";

// Part of the key derivation, like the salt: another count gives another key, and existing
// documents couldn't be decrypted.
constexpr int Iterations = 1000;
constexpr size_t KeySize = 256 / 8;
constexpr size_t BlockSize = 128 / 8;

/// Encrypts or decrypts with AES-256 in CBC mode.
std::vector<uint8_t> Cipher(std::span<const uint8_t> input, const std::string& password, bool isEncrypting) {
    // Derived in one piece from the password: the first 32 bytes are the key, the last 16 the
    // initialisation vector.
    std::array<uint8_t, KeySize + BlockSize> key;
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(),
                                                                                 &EVP_CIPHER_CTX_free);
    // Padding adds 1 to 16 bytes, so one extra block is enough: 16 bytes of text become 32.
    std::vector<uint8_t> output(input.size() + BlockSize);
    int size = 0;
    int last = 0;
    // The steps run in this order and stop at the first failure. A wrong password usually shows
    // only in the last one, which checks the padding.
    const bool isDone =
        cipher &&
        PKCS5_PBKDF2_HMAC_SHA1(password.data(), static_cast<int>(password.size()), Salt.data(), Salt.size(), Iterations,
                               key.size(), key.data()) == 1 &&
        EVP_CipherInit_ex(cipher.get(), EVP_aes_256_cbc(), nullptr, key.data(), key.data() + KeySize, isEncrypting) ==
            1 &&
        EVP_CipherUpdate(cipher.get(), output.data(), &size, input.data(), static_cast<int>(input.size())) == 1 &&
        EVP_CipherFinal_ex(cipher.get(), output.data() + size, &last) == 1;
    if (!isDone) {
        throw core::FormatError(isEncrypting ? "The text can't be encrypted." : "The text can't be decrypted.");
    }
    // Cuts off the unused space. For 5 bytes of text, the buffer has 21 bytes, of which 0 + 16 are
    // used.
    output.resize(static_cast<size_t>(size + last));
    return output;
}

} // namespace

std::string EncryptController::EncryptString(const std::string& text, const std::string& password) const {
    if (text.empty()) {
        throw core::ArgumentError("There is nothing to encrypt.", "plainText");
    }
    return core::ToBase64(Cipher({reinterpret_cast<const uint8_t*>(text.data()), text.size()}, password, true));
}

std::string EncryptController::DecryptString(const std::string& encrypted, const std::string& password) const {
    const auto bytes = core::FromBase64(encrypted);
    if (!bytes) {
        throw core::FormatError("The encrypted text is not Base64.");
    }
    if (bytes->empty()) {
        throw core::ArgumentError("There is nothing to decrypt.", "cipherText");
    }
    const std::vector<uint8_t> text = Cipher(*bytes, password, false);
    return {text.begin(), text.end()};
}

std::string EncryptController::GetMD5(const std::string& input) const {
    return Md5(input);
}

std::string EncryptController::GetSaltMD5(const std::string& input) const {
    return Md5(input + SaltHash);
}

std::optional<std::string> SecurityDataProvider::GetDataFromJson(const std::string& jsonData) const {
    if (jsonData.empty()) {
        return {};
    }
    try {
        const core::JsonValue root = core::ParseJson(jsonData, "document");
        // Valid JSON of another kind, such as a list, is rejected without logging an error, and so
        // is a document that lacks a field.
        if (!std::holds_alternative<core::JsonValue::Object>(root.Data)) {
            return {};
        }
        const core::JsonNode document(root, "document");
        const auto hash = document.Find("hash");
        const auto data = document.Find("data");
        if (!hash || !data) {
            return {};
        }
        std::string plain = _encryptor.DecryptString(data->Text());
        // The type is checked first, so that a hash that isn't text counts as a mismatch.
        const bool isSigned = hash->IsText() && hash->Text() == _encryptor.GetSaltMD5(plain);
        return isSigned ? std::optional(std::move(plain)) : std::nullopt;
    } catch (const std::exception& error) {
        // Broken JSON, bad Base64 and failed decryption all end here, so callers needn't handle
        // these exceptions.
        core::Logger::LogError("Ignored an invalid stored document: {0}", error.what());
        return {};
    }
}

} // namespace storage
