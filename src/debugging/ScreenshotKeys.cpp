/*
 * Requests pictures by giving the graphics a file name, at most once per Update, even if F12 falls
 * together with a picture of the series.
 */
#include "debugging/ScreenshotKeys.h"

#include "core/text/Format.h"
#include "storage/StoredSettings.h"

namespace debugging {

/// Returns the first unused file name, so that no screenshot overwrites another.
static std::string NextFile() {
    for (int number = 0;; ++number) {
        const std::filesystem::path file = storage::UserFile(core::Format("screenshot_{0}.png", number));
        if (!std::filesystem::exists(file)) {
            std::filesystem::create_directories(file.parent_path());
            return file.string();
        }
    }
}

void ScreenshotKeys::Update(float) {
    using platform::Key;
    constexpr double SecondsBetween = 1;
    const double now = _host.Clock().RealSeconds();
    if (_host.Input().WasPressed(Key::F10)) {
        // Starting at now makes the first picture due in this same update.
        _next = _next ? std::nullopt : std::optional(now);
    }
    const bool isTime = _next && now >= *_next;
    // The due time advances from itself and not from now, so late frames don't shift the series:
    // due at 11, taken at 11.02, next at 12.
    if (isTime) {
        *_next += SecondsBetween;
    }
    if (isTime || _host.Input().WasPressed(Key::F12)) {
        _host.Graphics().picture = NextFile();
    }
}

} // namespace debugging
