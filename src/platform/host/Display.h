#pragma once

namespace platform {

/// The way to the display, which each window needs. While it is opened, the whole process reads and writes numbers as
/// the user's language has them, with decimal commas in many. Whoever starts threads opens it before the first of them.
class Display final {
public:
    /// Throws core::Error when there is none.
    explicit Display(bool isOffscreen = false);
    Display(const Display&) = delete;
    ~Display();
};

} // namespace platform
