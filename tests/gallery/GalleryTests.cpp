#include "Allocations.h"
#include "gallery/Pages.h"
#include "platform/DriverLeaks.h"
#include "platform/host/Desktop.h"

#include <gtest/gtest.h>

#include <set>

using namespace platform;

TEST(Gallery, EveryPageShowsSomethingAndIsStillWithoutAllocations) {
    DriverLeaks driver;
    for (const gallery::Page& page : gallery::Pages()) {
        SCOPED_TRACE(std::string(page.name));
        Host host;
        Desktop desktop(host, {.width = 640, .height = 360, .isOffscreen = true});
        page.build(host);
        const Picture picture = desktop.RunFor(0.1f);
        const std::set<uint8_t> shades(picture.pixels.begin(), picture.pixels.end());
        EXPECT_GT(shades.size(), 100u) << "letters and edges have many shades";

        for (int i = 0; i < 20; ++i) {
            desktop.Frame(1.0 / 60);
        }
        const size_t before = allocationCount;
        ASSERT_GT(before, 0u);
        desktop.Frame(1.0 / 60);
        EXPECT_EQ(allocationCount, before);
    }
}
