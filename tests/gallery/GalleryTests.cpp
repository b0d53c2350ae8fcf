/*
 * Renders the gallery's pages offscreen, and saves pictures of single items to a temporary folder.
 * Pages must show a varied picture and then draw a frame without allocating memory, while item
 * pictures must have empty corners and a visible item.
 */
#include "Allocations.h"
#include "gallery/Pages.h"
#include "gallery/ScreenShoot.h"
#include "platform/DriverLeaks.h"
#include "platform/host/Desktop.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

using namespace platform;

class GalleryPage : public testing::TestWithParam<gallery::Page> {};

TEST_P(GalleryPage, RendersFramesWithoutAllocatingMemory) {
    DriverLeaks driver;
    Host host;
    Desktop desktop(host, {.width = 640, .height = 360, .isOffscreen = true});
    GetParam().build(host);
    const Bitmap picture = desktop.RunFor(0.1f);
    const std::set<uint8_t> tint(picture.pixels.begin(), picture.pixels.end());
    EXPECT_GT(tint.size(), 100u) << "text and edges have many shades";

    // Early frames may still allocate, so twenty of them pass before the count is taken.
    for (int i = 0; i < 20; ++i) {
        desktop.Frame(1.0 / 60);
    }
    const size_t before = allocationCount;
    // A count of zero would mean that allocations aren't counted, and the comparison below would
    // prove nothing.
    ASSERT_GT(before, 0u);
    desktop.Frame(1.0 / 60);
    EXPECT_EQ(allocationCount, before);
}

TEST(ScreenShoot, SavesAnImageOfEachItemWithATransparentBackground) {
    const DriverLeaks driver;
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "fracas-things";
    gallery::ScreenShoot(folder, {96, 54});
    for (const char* thing : {"Weapon.Spearhead", "Weapon.MeleeKatana", "Armor.Epic"}) {
        const Bitmap picture = Bitmap::LoadPng(folder / (std::string(thing) + ".png")); // transparent pixels are black
        EXPECT_EQ(picture.pixels.front() + picture.pixels.back(), 0) << thing;
        // This counts colour components above 40, not pixels, so one bright pixel can count
        // several times.
        EXPECT_GT(std::ranges::count_if(picture.pixels, [](uint8_t part) { return part > 40; }), 300) << thing;
    }
    std::filesystem::remove_all(folder);
}

INSTANTIATE_TEST_SUITE_P(Gallery, GalleryPage, testing::ValuesIn(gallery::Pages()),
                         [](const auto& page) { return std::string(page.param.name); });
