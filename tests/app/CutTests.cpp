#include "Program.h"
#include "app/Device.h"
#include "app/Reached.h"
#include "storage/DataServices.h"

#include <gmock/gmock.h>
#include <random>

namespace app {

static std::string ReachedInStore() {
    storage::StoredSettings settings(storage::UserFile("store.json"));
    core::Scheduler scheduler;
    return Reached(storage::SecuredDataService(settings, scheduler));
}

/// To kill the program at more points in time: --gtest_filter='KilledProgram.*' --gtest_repeat=25
TEST(KilledProgram, KeepsItsDataConsistentWheneverItIsKilled) {
    constexpr int Cuts = 4;
    static std::mt19937 random(1);
    const Device device;
    std::vector<std::string> printed{Reached(storage::MemoryDataService())}; // the stored state after each change
    size_t known = 0; // index in `printed` of the state that was stored at the last kill
    for (int cut = 0; cut < Cuts; ++cut) {
        Program evening("test-evening", {std::to_string(random())});
        const auto onLine = [&](const std::string& line) {
            EXPECT_FALSE(line.starts_with("Error")) << line;
            printed.push_back(line);
        };
        for (size_t changes = 1 + random() % 12; changes > 0; --changes) {
            // The program prints each change just before it saves it.
            onLine(evening.NextLine());
            ASSERT_FALSE(printed.back().empty()) << "the program has ended or hangs";
        }
        std::this_thread::sleep_for(std::chrono::microseconds(random() % 20'000));
        evening.CutOff();
        for (const std::string& line : evening.Rest()) {
            onLine(line);
        }

        const std::string stored = ReachedInStore();
        const auto found = std::find(printed.begin() + static_cast<ptrdiff_t>(known), printed.end(), stored);
        ASSERT_NE(found, printed.end()) << "incomplete, or older than the previous state: " << stored;
        known = static_cast<size_t>(found - printed.begin());
    }
}

TEST(KilledProgram, KeepsTheRewardsOfAFinishedMatch) {
    constexpr int Cuts = 3;
    const Device device;
    for (int cut = 0; cut < Cuts; ++cut) {
        Program evening("test-evening", {std::to_string(cut), "ends"});
        std::vector<std::string> printed;
        for (std::string line = evening.NextLine(); line != "Over"; line = evening.NextLine()) {
            ASSERT_FALSE(line.empty()) << "no match ends";
            printed = {line};
        }
        evening.CutOff();
        std::ranges::move(evening.Rest(), std::back_inserter(printed)); // later states may also have been stored
        EXPECT_THAT(printed, testing::Contains(ReachedInStore()));
    }
}

} // namespace app
