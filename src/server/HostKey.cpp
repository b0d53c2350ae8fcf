#include "server/HostKey.h"

#include "core/Errors.h"
#include "core/files/ReplaceFile.h"
#include "core/text/Encoding.h"
#include "core/text/Format.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>

#include <array>
#include <fstream>

namespace server {

std::string ReadHostKey(const std::filesystem::path& file) {
    std::ifstream stream(file);
    std::string key;
    std::getline(stream, key);
    key.erase(key.find_last_not_of(" \t\r\n") + 1);
    return key;
}

std::string ReadOrCreateHostKey(const std::filesystem::path& file) {
    constexpr size_t MinLength = 32; // anyone who records a signature can try out keys at leisure
    try {
        if (!std::filesystem::exists(file)) {
            core::ReplaceFile(file, CreateSecret() + "\n");
        }
    } catch (const std::exception& error) {
        throw core::Error(core::Format("Cannot create the hosts' key '{0}': {1}", file.string(), error.what()));
    }
    std::string key = ReadHostKey(file);
    if (key.size() < MinLength) {
        throw core::Error(core::Format("Cannot use the hosts' key '{0}': it is unreadable or shorter than {1} "
                                       "characters. Delete the file to get a new key",
                                       file.string(), MinLength));
    }
    return key;
}

std::string CreateSecret() {
    std::array<uint8_t, 32> bytes{};
    if (RAND_bytes(bytes.data(), bytes.size()) != 1) {
        throw core::Error("The system provides no random numbers");
    }
    return core::ToHexString(bytes);
}

std::string SignChallenge(const std::string& key, const std::string& challenge) {
    const std::string text = "host " + challenge; // so that the signature can't serve any other purpose
    std::array<uint8_t, 32> signature{};
    if (!HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()), reinterpret_cast<const uint8_t*>(text.data()),
              text.size(), signature.data(), nullptr)) {
        throw core::NotSupportedError("HMAC-SHA256 is not available on this system.");
    }
    return core::ToHexString(signature);
}

bool IsSignature(const std::string& signature, const std::string& key, const std::string& challenge) {
    const std::string expected = SignChallenge(key, challenge);
    return !key.empty() && signature.size() == expected.size() &&
           CRYPTO_memcmp(signature.data(), expected.data(), expected.size()) == 0; // in constant time
}

} // namespace server
