/*
 * Pins down the sequences of the random number generator and how many draws each kind of request
 * uses up. Two generators with the same seed are compared after different requests: if their next
 * numbers agree, both have used equally many draws.
 */
#include "core/Errors.h"
#include "core/random/RandomProvider.h"

#include <gmock/gmock.h>

#include <vector>

namespace {

using testing::ElementsAre;

template <class Draw>
std::vector<int32_t> Five(int32_t seed, Draw draw) {
    core::Random random(seed);
    std::vector<int32_t> numbers;
    for (int i = 0; i < 5; ++i) {
        numbers.push_back(draw(random));
    }
    return numbers;
}

TEST(Random, DrawsAFixedSequencePerSeed) {
    const auto next = [](core::Random& random) { return random.Next(); };
    EXPECT_THAT(Five(0, next), ElementsAre(1559595546, 1755192844, 1649316166, 1198642031, 442452829));
    // The same draws scaled to the range: 1559595546 is about 0.726 of INT32_MAX, which gives 72.
    EXPECT_THAT(Five(0, [](core::Random& random) { return random.Next(100); }), ElementsAre(72, 81, 76, 55, 20));
    EXPECT_THAT(Five(INT32_MAX, next), ElementsAre(1559595546, 1755192844, 1649316172, 1198642031, 442452829));
    // INT32_MIN has no positive counterpart in 32 bits, so it must share the sequence of
    // INT32_MAX.
    EXPECT_EQ(Five(INT32_MIN, next), Five(INT32_MAX, next));
    EXPECT_THROW(core::Random(0).Next(-1), core::ArgumentOutOfRangeError);
    EXPECT_THROW(core::Random(0).Next(2, 1), core::ArgumentOutOfRangeError);
}

TEST(Random, EmptyRangesUseOneDrawAndHugeRangesTwo) {
    core::Random plain(7);
    core::Random ranged(7);
    plain.Next();
    EXPECT_EQ(ranged.Next(5, 5), 5);
    EXPECT_EQ(plain.Next(), ranged.Next());
    // Two draws stand against the one request below, whose range is wider than an int32_t can
    // hold.
    plain.Next();
    plain.Next();
    ranged.Next(INT32_MIN, INT32_MAX);
    EXPECT_EQ(plain.Next(), ranged.Next());
}

TEST(Random, SettingASeedDoesNotResetTheDrawCount) {
    core::RandomProvider a;
    core::RandomProvider b;
    a.Next(10);
    a.SetSeed(42);
    b.SetSeed(42);
    EXPECT_EQ(a.Next(1.0f, 3.0f), b.Next(1.0f, 3.0f));
    EXPECT_EQ(a.CallsCountDebug(), 2);
    EXPECT_LE(GetRandomInSphere(a).length2(), 1);
    // Two draws came before, one of them ahead of SetSeed. The point takes three per attempt,
    // however many attempts it needs.
    EXPECT_EQ((a.CallsCountDebug() - 2) % 3, 0);
}

TEST(Random, SeedProcessMakesRunsReproducible) {
    const auto run = [] {
        core::SeedProcess(5);
        return std::pair(core::GlobalRandom().Next(1'000'000), core::RandomProvider().Seed());
    };
    EXPECT_EQ(run(), run());
}

} // namespace
