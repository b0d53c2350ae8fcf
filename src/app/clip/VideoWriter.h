#pragma once

#include "platform/audio/Clip.h"
#include "platform/drawing/Bitmap.h"

#include <filesystem>
#include <memory>

namespace app {

/// Writes a video that platform::Video can read.
class VideoWriter final {
public:
    /// Width and height must be multiples of 16.
    VideoWriter(const std::filesystem::path& file, int width, int height, int picturesPerSecond, platform::Clip sound);
    /// Closes the file, which is only complete if the last frame was added with `isLast`.
    ~VideoWriter();

    void Add(const platform::Bitmap& picture, bool isLast);

private:
    class Streams;
    std::unique_ptr<Streams> _streams;
};

} // namespace app
