#pragma once

#include "platform/audio/Clip.h"
#include "platform/drawing/flat/Texture.h"

#include <filesystem>
#include <memory>

namespace platform {

/// A recorded film: Theora and Vorbis in Ogg.
class Video final {
public:
    /// Reads the whole film, and its first picture. Throws core::Error when the file is no such film.
    explicit Video(const std::filesystem::path& file);
    ~Video();

    /// A film of the game, beside its sounds.
    static std::filesystem::path PathOf(const std::string& name);

    float Seconds() const;
    /// Null when it is silent.
    const std::shared_ptr<const Clip>& Sound() const { return _sound; }
    /// What is seen at the time that was last shown.
    const std::shared_ptr<const Texture>& Picture() const { return _shown; }
    /// Quick when it goes on; each way back begins anew.
    void Show(float seconds);

private:
    class Decoder;

    std::unique_ptr<Decoder> _decoder;
    std::shared_ptr<Texture> _picture = std::make_shared<Texture>();
    std::shared_ptr<const Texture> _shown = _picture;
    std::shared_ptr<const Clip> _sound;
};

} // namespace platform
