#pragma once

#include <filesystem>
#include <string>

// The key by which the queue recognises its hosts. It is never sent: a host uses it to sign a random text from the
// queue, the challenge.

namespace server {

/// Reads the key without trailing line breaks and spaces. Returns an empty text if the file is missing or unreadable.
std::string ReadHostKey(const std::filesystem::path& file);
/// Reads the key, or creates the file with a random one if it is missing. Throws if that fails, or if the key would be
/// easy to guess.
std::string ReadOrCreateHostKey(const std::filesystem::path& file);

/// Returns a random text that is impossible to guess.
std::string CreateSecret();

std::string SignChallenge(const std::string& key, const std::string& challenge);
/// Whether the challenge was signed with this key. Always false if the key is empty.
bool IsSignature(const std::string& signature, const std::string& key, const std::string& challenge);

} // namespace server
