#include "menu/rewards/RewardsInstaller.h"

#include "menu/rewards/DailyRewardWindow.h"
#include "menu/rewards/RewardCards.h"
#include "menu/rewards/RewardWindow.h"

namespace menu {

void RewardsInstaller::InstallBindings() {
    Container().Bind<RewardInfoHelper>();
    Container().Bind<RewardItemViewBuilder>();
    Container().Bind<RewardWindowPresenter>().AndSelf();
    Container().Bind<DailyRewardPopupPresenter>().OnlySelf(); // comes and goes beside the other windows
    Container().Bind<DailyRewardViewAdapter>().AndSelf();
}

} // namespace menu
