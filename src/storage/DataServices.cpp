#include "storage/DataServices.h"

#include "core/Errors.h"
#include "core/config/Json.h"
#include "core/logging/Logger.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <fstream>
#include <system_error>

namespace storage {

namespace {

[[noreturn]] void FailWith(const char* what) {
    throw std::system_error(errno, std::generic_category(), what);
}

/// Whoever reads the file, even after a power cut, finds the old text or the new one.
void ReplaceFile(const std::filesystem::path& file, std::string_view text) {
    std::filesystem::create_directories(file.parent_path());
    const std::string temporary = core::Format("{0}.{1}.new", file.string(), getpid());
    const int handle = open(temporary.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (handle < 0) {
        FailWith("can't make a file");
    }
    bool isWritten = true;
    while (isWritten && !text.empty()) {
        const ssize_t count = write(handle, text.data(), text.size());
        isWritten = count > 0 || (count < 0 && errno == EINTR);
        text.remove_prefix(count > 0 ? static_cast<size_t>(count) : 0);
    }
    isWritten = isWritten && fsync(handle) == 0;
    const int error = errno;
    close(handle);
    if (!isWritten || rename(temporary.c_str(), file.c_str()) != 0) {
        const int reason = isWritten ? errno : error;
        unlink(temporary.c_str());
        errno = reason;
        FailWith("can't write");
    }
    const int folder = open(file.parent_path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (folder >= 0) { // the new name, too, is to survive a power cut
        fsync(folder);
        close(folder);
    }
}

} // namespace

template <class T>
T MemoryDataService::Read(const std::string& key, T defaultValue) const {
    const std::string* text = _values.Find(key);
    if (!text) {
        return defaultValue;
    }
    try {
        return core::StringConverter::ConvertFromString<T>(*text);
    } catch (const core::FormatError& error) {
        core::Logger::LogError("The stored {0} can't be used: {1}", key, error.what());
        return defaultValue;
    }
}

std::string MemoryDataService::GetString(const std::string& key, const std::string& defaultValue) const {
    const std::string* text = _values.Find(key);
    return text ? *text : defaultValue;
}

int32_t MemoryDataService::GetInt(const std::string& key, int32_t defaultValue) const {
    return Read(key, defaultValue);
}

void MemoryDataService::SetInt(const std::string& key, int32_t value) {
    SetString(key, core::ToText(value));
}

int64_t MemoryDataService::GetLong(const std::string& key, int64_t defaultValue) const {
    return Read(key, defaultValue);
}

void MemoryDataService::SetLong(const std::string& key, int64_t value) {
    SetString(key, core::ToText(value));
}

float MemoryDataService::GetFloat(const std::string& key, float defaultValue) const {
    return Read(key, defaultValue);
}

void MemoryDataService::SetFloat(const std::string& key, float value) {
    SetString(key, core::ToText(value));
}

bool MemoryDataService::GetBool(const std::string& key, bool defaultValue) const {
    return Read(key, defaultValue);
}

void MemoryDataService::SetBool(const std::string& key, bool value) {
    SetString(key, core::ToText(value));
}

FileDataService::FileDataService(std::filesystem::path file) : _file(std::move(file)) {
    std::error_code error;
    if (!_file.empty() && std::filesystem::exists(_file, error)) {
        Load();
    }
}

void FileDataService::Load() {
    try {
        std::ifstream stream(_file, std::ios::binary);
        if (!stream) {
            throw core::Error("it can't be opened");
        }
        std::string text{std::istreambuf_iterator<char>(stream), std::istreambuf_iterator<char>()};
        _values = core::FromJson<Values>(text, _file.filename().string());
        _saved = std::move(text);
    } catch (const std::exception& error) {
        SetAside(error.what());
    }
}

void FileDataService::SetAside(const std::string& reason) {
    std::error_code error;
    std::filesystem::path aside;
    for (int number = 1; aside.empty() || std::filesystem::exists(aside, error); ++number) {
        aside = core::Format("{0}.damaged{1}", _file.string(), number);
    }
    std::filesystem::rename(_file, aside, error);
    if (error) {
        core::Logger::LogError("What is stored in {0} is damaged ({1}) and can't be set aside ({2}), so nothing will "
                               "be saved.",
                               _file.string(), reason, error.message());
        _file.clear();
        return;
    }
    core::Logger::LogError("What was stored is damaged ({0}). It is kept as {1}, and the game begins anew.", reason,
                           aside.string());
}

void FileDataService::Save() {
    if (_file.empty()) {
        return;
    }
    std::string text = core::ToJson(_values) + "\n";
    if (text == _saved) {
        return;
    }
    try {
        ReplaceFile(_file, text);
        _saved = std::move(text);
    } catch (const std::system_error& error) {
        core::Logger::LogError("{0} is not saved: {1}", _file.string(), error.what());
    }
}

std::filesystem::path UserFile(const std::string& name) {
    const auto folder = [](const char* variable) {
        const char* value = std::getenv(variable);
        const std::filesystem::path path = value ? value : "";
        return path.is_absolute() ? path : std::filesystem::path();
    };
    std::filesystem::path data = folder("XDG_DATA_HOME");
    if (data.empty() && !folder("HOME").empty()) {
        data = folder("HOME") / ".local/share";
    }
    return data.empty() ? data : data / "fracas" / name;
}

} // namespace storage
