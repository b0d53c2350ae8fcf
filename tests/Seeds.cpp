#include "core/random/RandomProvider.h"

#include <gtest/gtest.h>

namespace {

/// Seeds the random numbers for each test, so that every run is the same. With --gtest_shuffle the seed changes, so
/// that --gtest_repeat=100 uses a different one each time.
class Seeds final : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        core::SeedProcess(GTEST_FLAG_GET(shuffle) ? testing::UnitTest::GetInstance()->random_seed() : 1);
    }
};

[[maybe_unused]] const bool areSown = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new Seeds); // gtest deletes it
    return true;
}();

} // namespace
