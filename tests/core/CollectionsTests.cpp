#include "core/collections/Collections.h"

#include <gmock/gmock.h>

#include <string>

namespace {

using testing::ElementsAre;

TEST(Collections, ShuffleDrawsOnceAnElementOverTheWholeList) {
    core::RandomProvider random;
    random.SetSeed(8); // draws 2, 0, 1
    EXPECT_EQ(core::Shuffled(std::string("ABC"), random), "BAC");
    EXPECT_EQ(random.CallsCountDebug(), 3);
}

TEST(Collections, NothingIsDrawnFromAnEmptyList) {
    const std::vector<int> empty;
    EXPECT_THROW(core::RandomElem(empty), core::ArgumentOutOfRangeError);
}

} // namespace
