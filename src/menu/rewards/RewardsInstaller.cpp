#include "menu/rewards/RewardsInstaller.h"

#include "menu/rewards/RewardCards.h"
#include "menu/rewards/RewardWindow.h"

namespace menu {

void RewardsInstaller::InstallBindings() {
    Container().Bind<RewardInfoHelper>();
    Container().Bind<RewardItemViewBuilder>();
    Container().Bind<RewardWindowPresenter>().AndSelf();
}

} // namespace menu
