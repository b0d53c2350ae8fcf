#include "gallery/Pages.h"
#include "platform/DriverLeaks.h"
#include "platform/host/Desktop.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <new>
#include <set>

namespace {

size_t allocations = 0;

} // namespace

void* operator new(size_t size, const std::nothrow_t&) noexcept {
    ++allocations;
    return std::malloc(size ? size : 1);
}
void* operator new(size_t size) {
    if (void* memory = operator new(size, std::nothrow)) {
        return memory;
    }
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept {
    std::free(memory);
}
void operator delete(void* memory, size_t) noexcept {
    std::free(memory);
}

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
        const size_t before = allocations;
        ASSERT_GT(before, 0u);
        desktop.Frame(1.0 / 60);
        EXPECT_EQ(allocations, before);
    }
}
