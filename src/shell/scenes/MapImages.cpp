/*
 * Loads map and mode images from PNG files and makes blurred versions for backgrounds. The
 * constructor registers a loader for each of the prefixes "Mode" and "Ground"; preloading and
 * lookup then build the same prefixed names, so an image is found under the name it was preloaded
 * with. A null image stands for a missing one throughout, and callers must accept it.
 */
#include "shell/scenes/MapImages.h"

#include "core/config/DataFolder.h"
#include "core/logging/Logger.h"
#include "core/text/EnumName.h"
#include "platform/drawing/Bitmap.h"

#include <algorithm>
#include <array>
#include <filesystem>

namespace shell {

MapImage ImageOf(const std::string& name) {
    const std::string file = core::DataPath("Places/" + name + ".png");
    // A missing file is an ordinary case and is not logged, unlike a file that fails to load.
    if (!std::filesystem::exists(file)) {
        return nullptr;
    }
    try {
        const platform::Bitmap picture = platform::Bitmap::LoadPng(file);
        const size_t count = picture.pixels.size() / 3;
        platform::Texture texture{picture.width, picture.height};
        // The source has three bytes per pixel and the texture four. Filling with 255 first makes
        // each pixel opaque, since the copy leaves the fourth byte alone: pixel 1 goes from bytes
        // 3 to 5 into bytes 4 to 6, and byte 7 stays 255.
        texture.pixels.resize(4 * count, 255);
        for (size_t i = 0; i < count; ++i) {
            std::copy_n(&picture.pixels[3 * i], 3, &texture.pixels[4 * i]);
        }
        return std::make_shared<const platform::Texture>(std::move(texture));
    } catch (const std::exception& error) {
        core::Logger::LogException(error); // the game works without the image
        return nullptr;
    }
}

MapImage ImageOfMap(const game::ISceneLoadingInfoDatabase& scenes, game::EScene scene) {
    const game::SceneLoadingInfo* info = scenes.TryGet(scene);
    return info ? ImageOf(info->SceneWithMap) : nullptr;
}

static MapImage Blurred(const MapImage& picture) {
    constexpr int Block = 4; // each block of 4 x 4 pixels becomes one pixel
    if (!picture) {
        return nullptr;
    }
    // Division rounds down, so a picture 3 pixels wide would get width 0; the lower limit keeps
    // one pixel.
    platform::Texture soft{std::max(picture->width / Block, 1), std::max(picture->height / Block, 1)};
    soft.pixels.resize(size_t{4} * soft.width * soft.height, 255);
    // Averages a square around the point (x * step, y * step), reaching the given distance to each
    // side. With step 4 and reach 2, x = 5 covers columns 18 to 22. At the edges the square is cut
    // off, so the sum is divided by the pixels really counted: 9 instead of 25 in the top left
    // corner.
    const auto fill = [&soft](const platform::Texture& from, int step, int reach) {
        for (int y = 0; y < soft.height; ++y) {
            for (int x = 0; x < soft.width; ++x) {
                std::array<int, 3> sum{};
                int count = 0;
                for (int v = std::max(y * step - reach, 0); v <= std::min(y * step + reach, from.height - 1); ++v) {
                    for (int u = std::max(x * step - reach, 0); u <= std::min(x * step + reach, from.width - 1); ++u) {
                        const uint8_t* pixel = &from.pixels[4 * (size_t(v) * from.width + u)];
                        for (size_t i = 0; i < sum.size(); ++i) {
                            sum[i] += pixel[i];
                        }
                        ++count;
                    }
                }
                for (size_t i = 0; i < sum.size(); ++i) {
                    soft.pixels[4 * (size_t(y) * soft.width + x) + i] = static_cast<uint8_t>(sum[i] / count);
                }
            }
        }
    };
    fill(*picture, Block, Block / 2);
    // The second pass smooths over 3 x 3 pixels at the reduced size. It reads from a copy because
    // it writes to the same texture, and would otherwise average pixels it had already changed.
    fill(platform::Texture(soft), 1, 1);
    return std::make_shared<const platform::Texture>(std::move(soft));
}

static std::string NameOf(game::EGameMode mode) {
    return "Mode/" + core::EnumName(mode);
}

MapImages::MapImages(AssetCatalog& catalog, ResourcesProvider& resources, const game::ISceneLoadingInfoDatabase& scenes)
    : _resources(resources), _scenes(scenes) {
    // The loader turns the name into a path in the subfolder Modes, so "Mode/Gunfight" leads to
    // Modes/Gunfight.
    catalog.Register<MapImage>("Mode", [](const std::string& mode) { return ImageOf("Modes/" + mode); });
    catalog.Register<MapImage>("Ground", [](const std::string& name) { return Blurred(ImageOf(name)); });
}

core::Routine MapImages::PreloadMode(game::EGameMode mode) {
    return _resources.PreloadAsset(NameOf(mode), NameOf(mode));
}

core::Routine MapImages::PreloadBackground(game::EScene scene) {
    return _resources.PreloadAsset(BackgroundName(scene), BackgroundName(scene));
}

MapImage MapImages::OfMode(game::EGameMode mode) const {
    const auto* picture = _resources.GetAsset<MapImage>(NameOf(mode));
    // Two things can be null here: the pointer, if there is no such asset, and the image inside
    // it, if loading failed. Both reach the caller as null.
    return picture ? *picture : nullptr;
}

MapImage MapImages::BackgroundOf(game::EScene scene) const {
    const auto* picture = _resources.GetAsset<MapImage>(BackgroundName(scene));
    return picture ? *picture : nullptr;
}

std::string MapImages::BackgroundName(game::EScene scene) const {
    const game::SceneLoadingInfo* info = _scenes.TryGet(scene);
    // An unknown scene yields the bare prefix, so the callers need no check of their own.
    return "Ground/" + (info ? info->SceneWithMap : "");
}

} // namespace shell
