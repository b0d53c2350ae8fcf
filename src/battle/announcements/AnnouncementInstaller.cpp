/*
 * Binds the announcement definitions, the tracker of weapon hits, the announcements of the mode,
 * and the service and dispatcher that process them.
 */
#include "battle/announcements/AnnouncementInstaller.h"

#include "battle/announcements/AnnouncementDispatcher.h"
#include "battle/announcements/AnnouncementService.h"
#include "battle/modes/ModeInstaller.h"
#include "core/installers/Records.h"
#include "match/HitTracker.h"
#include "meta/MetaInstaller.h"

namespace battle {

void AnnouncementInstaller::InstallBindings() {
    core::Container& container = Container();
    core::BindRecord<AnnouncementDefinitionDatabase>(container);
    container.Bind<match::WeaponHitsStatisticPlayerTracker>();
    core::RawInstaller::Install<ModeAnnouncementInstaller>(container);
    container.Bind<AnnouncementService>();
    container.Bind<AnnouncementDispatcher>();
    if (meta::IsEarning(container)) {
        // This service acts only through the subscription made in its constructor, so it has to be
        // created without anyone asking for it.
        container.Bind<AnnouncementExperienceService>().Eager();
    }
}

} // namespace battle
