#pragma once

namespace platform {

/// The connection to the display, which every window needs. While the constructor runs, the whole process reads and
/// writes numbers in the format of the user's language, often with decimal commas. So create it before starting any
/// threads.
class Display final {
public:
    /// Throws core::Error if there is no display. With `isOffscreen`, none is needed: it only throws if drawing without
    /// one fails.
    explicit Display(bool isOffscreen = false);
    Display(const Display&) = delete;
    ~Display();
};

} // namespace platform
