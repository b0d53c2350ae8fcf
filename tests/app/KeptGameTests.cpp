#include "app/Device.h"
#include "core/Errors.h"
#include "shell/settings/Settings.h"
#include "storage/Statistics.h"

// The whole game, on the device of somebody who plays it.

namespace app {

TEST(KeptGame, RemembersAndRunsOnceAtATime) {
    const Device device;
    {
        const auto game = device.Start();
        core::Container& project = game->Containers()->GlobalContainer();
        project.Get<shell::ILocalPlayerProfileStorage>().SetPlayerNickname("Ada");
        storage::AddPlayerWins(project.Get<storage::IStatistics>());
        EXPECT_THROW(device.Start(), core::InvalidOperationError);
    }
    {
        const auto game = device.Start();
        core::Container& project = game->Containers()->GlobalContainer();
        EXPECT_EQ(project.Get<shell::ILocalPlayerProfileStorage>().PlayerNickname(), "Ada");
        EXPECT_EQ(storage::GetPlayerWins(project.Get<storage::IStatistics>()), 1);
    }
    EXPECT_FALSE(std::filesystem::exists(device.data / "fracas" / "reports.jsonl")) << "nobody is watched unasked";
}

} // namespace app
