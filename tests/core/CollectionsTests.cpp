/*
 * Checks a seeded shuffle, the splitting of lists and the error for an empty list.
 */
#include "core/collections/Collections.h"

#include <gmock/gmock.h>

#include <string>

namespace {

using testing::ElementsAre;

TEST(Collections, ShuffleDrawsOneRandomNumberPerElement) {
    core::RandomProvider random;
    random.SetSeed(8); // draws 2, 0, 1
    // Swapping positions 0, 1 and 2 in turn with the drawn ones gives CBA, BCA and finally BAC.
    EXPECT_EQ(core::Shuffled(std::string("ABC"), random), "BAC");
    EXPECT_EQ(random.CallsCountDebug(), 3);
}

TEST(Collections, ChunkByAndTakeLastReturnFewerElementsIfNecessary) {
    const std::vector<int> list = {0, 1, 2, 3, 4, 5, 6};
    EXPECT_THAT(core::ChunkBy(list, 3), ElementsAre(ElementsAre(0, 1, 2), ElementsAre(3, 4, 5), ElementsAre(6)));
    EXPECT_THAT(core::TakeLast(list, 2), ElementsAre(5, 6));
    // Asking for more elements than exist returns the whole list.
    EXPECT_EQ(core::TakeLast(list, 9), list);
}

TEST(Collections, RandomElemThrowsIfTheListIsEmpty) {
    const std::vector<int> empty;
    EXPECT_THROW(core::RandomElem(empty), core::ArgumentOutOfRangeError);
}

} // namespace
