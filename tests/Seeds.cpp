#include "core/random/RandomProvider.h"

#include <gtest/gtest.h>

namespace {

/// Lets each test draw the same random numbers in every run. With --gtest_shuffle it draws others, and with
/// --gtest_repeat=100 others each time.
class Seeds final : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        core::SeedProcess(GTEST_FLAG_GET(shuffle) ? testing::UnitTest::GetInstance()->random_seed() : 1);
    }
};

[[maybe_unused]] const bool areSown = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new Seeds); // which gtest deletes
    return true;
}();

} // namespace
