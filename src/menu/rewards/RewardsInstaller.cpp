#include "menu/rewards/RewardsInstaller.h"

#include "menu/rewards/DailyRewardWindow.h"
#include "menu/rewards/RewardCards.h"
#include "menu/rewards/RewardWindow.h"

namespace menu {

void RewardsInstaller::InstallBindings() {
    Container().Bind<RewardInfoHelper>();
    Container().Bind<RewardItemViewBuilder>();
    Container().Bind<RewardWindowPresenter>().AndSelf();
    // Not bound as a window, because the window system doesn't manage it.
    Container().Bind<DailyRewardPopupPresenter>().OnlySelf();
    Container().Bind<DailyRewardViewAdapter>().AndSelf();
}

} // namespace menu
