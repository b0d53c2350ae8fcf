#include "inventory/SharedDataInstaller.h"

#include "core/installers/Records.h"
#include "inventory/abilities/AbilityTables.h"
#include "players/character/CharacterModelDatabase.h"

namespace inventory {

void RawSharedDataInstaller::InstallBindings() {
    core::BindRecord<SharedData>(Container());
    Container().Bind<AbilityItemsDatabase>();
    Container().Bind<AbilityIdConverter>();
    Container().Bind<PassiveAbilityItemsDatabase>();
    core::BindField<&SharedData::AuraParametersProvider>(Container());
    Container().Bind<players::AurasParametersDatabase>();

    core::BindRecord<players::CharacterModelDatabaseAssets>(Container());
    Container().Bind<players::CharacterModelDatabase>();
}

} // namespace inventory
