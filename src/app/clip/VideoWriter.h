#pragma once

#include "platform/audio/Clip.h"
#include "platform/drawing/Bitmap.h"

#include <filesystem>
#include <memory>

namespace app {

/// Writes a film that platform::Video reads.
class VideoWriter final {
public:
    /// Sides are multiples of 16.
    VideoWriter(const std::filesystem::path& file, int width, int height, int picturesPerSecond, platform::Clip sound);
    /// Writes what is left.
    ~VideoWriter();

    void Add(const platform::Bitmap& picture, bool isLast);

private:
    class Streams;
    std::unique_ptr<Streams> _streams;
};

} // namespace app
