#include "weapons/ConsumablesInstaller.h"

#include "weapons/consumables/ConsumableApplicator.h"
#include "weapons/consumables/ConsumableStrategies.h"
#include "weapons/consumables/ConsumableSystem.h"
#include "weapons/grenades/GrenadeController.h"
#include "weapons/grenades/GrenadeDetonationController.h"

namespace weapons {

void RawConsumablesInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<GrenadeSpawner>();
    container.Bind<GrenadeController>();
    container.Bind<GrenadeDetonationController>();

    container.Bind<ConsumableApplicator>();
    container.Bind<ConsumableSystem>();
    container.Bind<GrenadeConsumableStrategy>();
    container.Bind<BatteryConsumableStrategy>();
}

} // namespace weapons
