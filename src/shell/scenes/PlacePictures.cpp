/*
 * Loads pictures of places and modes from PNG files, converting them to four bytes per pixel.
 * Pictures of places are decoded anew on every call, while those of modes are kept in a map for
 * the rest of the run. A picture that is missing or unreadable comes back as null.
 */
#include "shell/scenes/PlacePictures.h"

#include "core/config/DataFolder.h"
#include "core/logging/Logger.h"
#include "core/text/EnumName.h"
#include "platform/drawing/Picture.h"

#include <algorithm>
#include <filesystem>
#include <map>

namespace shell {

std::shared_ptr<const platform::Texture> PictureOf(const std::string& place) {
    const std::string file = core::DataPath("Places/" + place + ".png");
    if (!std::filesystem::exists(file)) {
        return nullptr;
    }
    try {
        const platform::Picture picture = platform::Picture::LoadPng(file);
        const size_t count = picture.pixels.size() / 3;
        platform::Texture texture{picture.width, picture.height};
        // Presets the alpha of each pixel to 255; the loop overwrites only the three colour bytes.
        texture.pixels.resize(4 * count, 255);
        for (size_t i = 0; i < count; ++i) {
            std::copy_n(&picture.pixels[3 * i], 3, &texture.pixels[4 * i]);
        }
        return std::make_shared<const platform::Texture>(std::move(texture));
    } catch (const std::exception& error) {
        core::Logger::LogException(error); // one can play without it
        return nullptr;
    }
}

std::shared_ptr<const platform::Texture> PictureOfPlace(const game::ISceneLoadingInfoDatabase& scenes,
                                                        game::EScene scene) {
    const game::SceneLoadingInfo* info = scenes.TryGet(scene);
    return info ? PictureOf(info->SceneWithMap) : nullptr;
}

std::shared_ptr<const platform::Texture> PictureOfMode(game::EGameMode mode) {
    static std::map<game::EGameMode, std::shared_ptr<const platform::Texture>> pictures;
    // Inserts a null entry if the mode is new. A failed load leaves that null in place, so the
    // file is tried once per mode and not again on later calls.
    const auto [picture, isNew] = pictures.try_emplace(mode);
    if (isNew) {
        picture->second = PictureOf("Modes/" + core::EnumName(mode));
    }
    return picture->second;
}

} // namespace shell
