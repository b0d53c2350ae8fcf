#include "battle/tutorial/Guidance.h"

#include "battle/tutorial/Gates.h"
#include "battle/tutorial/Signs.h"
#include "battle/tutorial/Waypoints.h"
#include "core/installers/Records.h"

namespace battle {

void GuidanceInstaller::InstallBindings() {
    core::Container& container = Container();
    core::BindRecord<TutorialSigns>(container);
    container.Bind<TutorialBarrierSpawner>();
    container.Bind<TutorialArrowPanelPresenter>().AndSelf();
    container.Bind<TutorialWaypointSystem>().AndSelf();
    container.Bind<TutorialArrowsSystem>();
}

} // namespace battle
