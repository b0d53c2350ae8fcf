/*
 * Holds the game's values in a dictionary in memory, with scrambled keys and values, and stores
 * the whole dictionary as one Base64 text of JSON in the settings. The constructor loads that
 * entry, or imports plain values if it doesn't exist. Setters change only the dictionary. Save
 * marks a write as pending and schedules it for the next frame; WriteAll carries out a pending
 * write at once when the program pauses or the store is cleared, finished or destroyed.
 */
#include "storage/DataServices.h"

#include "core/logging/Logger.h"

#include <array>
#include <cstring>
#include <span>

namespace storage {

namespace {

// Read and Write copy the raw bytes of a number: the int 1 is 01 00 00 00 before scrambling. With
// the other byte order, the same store would give 16777216.
static_assert(std::endian::native == std::endian::little, "Values are stored in little-endian byte order.");

// Also the start of the names of damaged copies. Under a different name, Load wouldn't find the
// existing data and would start an import.
constexpr const char* Entry = "bcS8TeuRqMMilh2H";
// Stored keys depend on this too, so with another value, lookups would miss the existing data.
constexpr std::string_view Password = "QAzrDQmoCcj4lo7DFlRR1AacvFXMFnTCdO9nyPdJ6KSJG6yd5A9xB3izdHaxmYU6";

/// Scrambles bytes. Applying it twice restores the original.
std::vector<uint8_t> Scramble(std::span<const uint8_t> bytes) {
    std::vector<uint8_t> scrambled(bytes.begin(), bytes.end());
    for (size_t i = 0; i < scrambled.size(); ++i) {
        // Each byte depends only on its position and the password, which repeats if the text is
        // longer. The same key therefore gives the same stored key, and the start of a value can
        // be restored without the rest.
        scrambled[i] ^= static_cast<uint8_t>(Password[i % Password.size()]);
    }
    return scrambled;
}

// The result points into the text and doesn't own it, so the text must outlive it.
std::span<const uint8_t> BytesOf(std::string_view text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}

// Scrambled bytes needn't be valid text, so Base64 makes them usable as JSON keys.
std::string StoredKey(const std::string& key) {
    return core::ToBase64(Scramble(BytesOf(key)));
}

} // namespace

SecuredDataService::SecuredDataService(StoredSettings& settings, core::Scheduler& scheduler)
    : _settings(settings), _scheduler(scheduler) {
    Load();
}

SecuredDataService::~SecuredDataService() {
    // Writes only if a save is pending. Changes made without a call to Save are dropped.
    WriteAll();
}

void SecuredDataService::Load() {
    const std::string* stored = _settings.Find(Entry);
    if (!stored) {
        ImportPlainValues();
        return;
    }
    try {
        LoadPairs(*stored);
    } catch (const std::exception& error) {
        core::Logger::LogError("Wrong format: {0}", error.what());
        // The pairs that could be read stay in the database and remain usable. The copy is needed
        // because the next write replaces the entry.
        BackUpDamagedData(*stored);
    }
}

void SecuredDataService::LoadPairs(const std::string& stored) {
    const auto bytes = core::FromBase64(stored);
    if (!bytes) {
        throw core::FormatError("the store is not Base64");
    }
    const core::JsonValue root =
        core::ParseJson({reinterpret_cast<const char*>(bytes->data()), bytes->size()}, "store");
    const core::JsonNode dictionary(root, "store");
    const auto [keys, values] = KeysAndValues(dictionary);
    std::string reason;
    for (size_t index = 0; index < keys.ItemCount(); ++index) {
        try {
            Bytes value;
            core::JsonTraits<Bytes>::Read(values.Item(index), value, core::EJsonRead::Replace);
            _database.Set(keys.Item(index).Text(), std::move(value));
        } catch (const core::FormatError& error) { // only this pair is lost
            reason = error.what();
        }
    }
    // Thrown only after the loop, so that one bad pair doesn't cost the others, yet Load still
    // makes a backup.
    if (!reason.empty()) {
        throw core::FormatError(reason);
    }
}

/// Imports the data of earlier versions. They stored each value unscrambled, as text under its own key.
void SecuredDataService::ImportPlainValues() {
    using core::StringConverter::ConvertFromString;
    // The setters called here change only the database, so the settings aren't modified while the
    // loop walks through them.
    for (const auto& [key, text] : _settings.All()) {
        try {
            // Numbers and flags must be stored in the binary form that GetBool and GetFloat
            // expect. Everything else stays text, for GetString.
            if (key == "AcceptTerms") {
                SetBool(key, ConvertFromString<bool>(text));
            } else if (key == "Settings.SoundVolume" || key == "Settings.MusicVolume") {
                SetFloat(key, ConvertFromString<float>(text));
            } else {
                SetString(key, text);
            }
        } catch (const core::FormatError& error) {
            core::Logger::LogError("Ignored the invalid stored value {0}: {1}", key, error.what());
        }
    }
    // Must come after the loop, which still reads these values, and before SetEntry, whose new
    // entry it would otherwise remove.
    _settings.Clear();
    // Add the entry at once: it marks the migration as done, and from now on, any save of the settings must include the
    // migrated data.
    SetEntry();
    Save();
}

void SecuredDataService::BackUpDamagedData(const std::string& stored) {
    for (int number = 1;; ++number) {
        const std::string name = core::Format("{0}.damaged{1}", Entry, number);
        const std::string* other = _settings.Find(name);
        // Takes the first name that is free or already holds the same text. If ".damaged1" holds
        // other data, the copy goes to ".damaged2"; loading the same damaged data again reuses its
        // copy instead of adding one.
        if (!other || *other == stored) {
            _settings.Set(name, stored);
            core::Logger::LogError("The stored data is damaged. A copy is kept as {0}.", name);
            return;
        }
    }
}

template <class T>
T SecuredDataService::Read(const std::string& key, T defaultValue) const {
    const Bytes* stored = _database.Find(StoredKey(key));
    if (!stored) {
        return defaultValue;
    }
    // Longer values are accepted, and only their first bytes count: 4294967301 written with
    // SetLong reads as 5 with GetInt. The reverse, four bytes read as a long, gives the default.
    if (stored->size() < sizeof(T)) {
        core::Logger::LogError("The stored value {0} is not a number.", key);
        return defaultValue;
    }
    const Bytes bytes = Scramble({stored->data(), sizeof(T)});
    T value;
    std::memcpy(&value, bytes.data(), sizeof(T));
    return value;
}

template <class T>
void SecuredDataService::Write(const std::string& key, T value) {
    const auto bytes = std::bit_cast<std::array<uint8_t, sizeof(T)>>(value);
    _database.Set(StoredKey(key), Scramble(bytes));
}

std::optional<std::string> SecuredDataService::GetString(const std::string& key) const {
    const Bytes* stored = _database.Find(StoredKey(key));
    if (!stored) {
        return {};
    }
    const Bytes bytes = Scramble(*stored);
    return std::string(bytes.begin(), bytes.end());
}

std::string SecuredDataService::GetString(const std::string& key, const std::string& defaultValue) const {
    return GetString(key).value_or(defaultValue);
}

void SecuredDataService::SetString(const std::string& key, const std::string& value) {
    _database.Set(StoredKey(key), Scramble(BytesOf(value)));
}

int32_t SecuredDataService::GetInt(const std::string& key, int32_t defaultValue) const {
    return Read(key, defaultValue);
}

void SecuredDataService::SetInt(const std::string& key, int32_t value) {
    Write(key, value);
}

int64_t SecuredDataService::GetLong(const std::string& key, int64_t defaultValue) const {
    return Read(key, defaultValue);
}

void SecuredDataService::SetLong(const std::string& key, int64_t value) {
    Write(key, value);
}

float SecuredDataService::GetFloat(const std::string& key, float defaultValue) const {
    return Read(key, defaultValue);
}

void SecuredDataService::SetFloat(const std::string& key, float value) {
    Write(key, value);
}

bool SecuredDataService::GetBool(const std::string& key, bool defaultValue) const {
    // Goes through a byte because copying anything but 0 or 1 into a bool would be undefined
    // behaviour.
    return Read<uint8_t>(key, defaultValue) != 0;
}

void SecuredDataService::SetBool(const std::string& key, bool value) {
    Write<uint8_t>(key, value);
}

bool SecuredDataService::Has(const std::string& key) const {
    return _database.Has(StoredKey(key));
}

void SecuredDataService::Delete(const std::string& key) {
    _database.Remove(StoredKey(key));
}

void SecuredDataService::Save() {
    // Only the first call schedules a write; later ones find the flag set until WriteAll resets
    // it. The finished check comes first, so that the flag stays unset after Finish.
    if (!_isFinished && !std::exchange(_isWritePending, true)) {
        _scheduler.NextFrame(_writing, [this] { WriteAll(); });
    }
}

void SecuredDataService::SaveNow() {
    if (!_isFinished) {
        // Sets the flag directly, as WriteAll does nothing without it, and so skips the wait for
        // the next frame.
        _isWritePending = true;
        WriteAll();
        _settings.WaitUntilSaved();
    }
}

void SecuredDataService::Clear() {
    // A pending write must run before the data is removed, or it would store the empty database in
    // place of the data that was to be saved.
    WriteAll();
    _database.Clear();
}

void SecuredDataService::Finish() {
    // Marks a write as pending even if nobody asked for one, so that WriteAll stores the latest
    // data. Setting the finished flag any earlier would make this call do nothing.
    Save();
    WriteAll();
    _isFinished = true;
}

void SecuredDataService::OnApplicationPause(bool isPaused, float) {
    if (isPaused) {
        WriteAll();
    }
}

void SecuredDataService::WriteAll() {
    // Resets the flag as it tests it. If a pause has already written the data, the scheduled call
    // finds nothing left to do.
    if (std::exchange(_isWritePending, false)) {
        SetEntry();
        _settings.Save();
    }
}

void SecuredDataService::SetEntry() {
    core::JsonWriter writer(false);
    core::JsonTraits<decltype(_database)>::Write(writer, _database);
    // The text from the writer is a temporary, which lives until the end of this statement, long
    // enough for the view that BytesOf returns.
    _settings.Set(Entry, core::ToBase64(BytesOf(writer.Take())));
}

} // namespace storage
