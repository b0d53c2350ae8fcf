#pragma once

#include "platform/audio/Clip.h"
#include "platform/drawing/flat/Texture.h"

#include <filesystem>
#include <memory>

namespace platform {

/// A video file: Theora and Vorbis in Ogg.
class Video final {
public:
    /// Reads the whole file, and decodes the first frame. Throws core::Error if the file isn't a Theora video.
    explicit Video(const std::filesystem::path& file);
    ~Video();

    /// Returns the path of one of the game's videos. They are in the same folders as its sounds.
    static std::filesystem::path PathOf(const std::string& name);

    float Seconds() const;
    /// Returns null if the video is silent.
    const std::shared_ptr<const Clip>& Sound() const { return _sound; }
    /// Returns the frame that was shown last.
    const std::shared_ptr<const Texture>& Picture() const { return _shown; }
    /// Decodes the frame at this time. This is fast when the time moves forwards; going back decodes from the start.
    void Show(float seconds);

private:
    class Decoder;

    std::unique_ptr<Decoder> _decoder;
    std::shared_ptr<Texture> _picture = std::make_shared<Texture>();
    std::shared_ptr<const Texture> _shown = _picture;
    std::shared_ptr<const Clip> _sound;
};

} // namespace platform
