#pragma once

#include "bots/AiModels.h"
#include "core/random/RandomProvider.h"
#include "inventory/loadouts/LoadoutProviders.h"

namespace bots {

/// Draws what a bot brings into a match from the arsenal of its model.
class BotLoadoutProvider final : public inventory::ALoadoutProvider {
public:
    BotLoadoutProvider(const inventory::IWeaponItemsDatabase& weapons,
                       const inventory::IPlayerLoadoutInfoBuilder& builder, const match::ICommonSettingsHelper& mode,
                       const IBotArsenalDatabase& arsenals, const inventory::IAttachmentItemDatabase& attachments,
                       const inventory::IAbilityItemsDatabase& abilities, core::INonSyncRandomProvider& random)
        : ALoadoutProvider(weapons, random),
          _builder(builder),
          _mode(mode),
          _arsenals(arsenals),
          _attachments(attachments),
          _abilities(abilities) {}

    inventory::PlayerLoadoutInfo GetBotLoadoutInfo(const AiModel& model) const;
    /// Draws an ability for testers, who are no part of the match. Each row of the table has its chance in turn; null
    /// when none takes it.
    inventory::AbilityId GetRandomAbility() const;

private:
    /// Chooses at most one attachment of each type, and the rarest of it that the arsenal may have.
    std::vector<inventory::AttachmentId> SelectAttachments(const inventory::ItemId& weapon,
                                                           const BotArsenalModel& arsenal) const;

    const inventory::IPlayerLoadoutInfoBuilder& _builder;
    const match::ICommonSettingsHelper& _mode;
    const IBotArsenalDatabase& _arsenals;
    const inventory::IAttachmentItemDatabase& _attachments;
    const inventory::IAbilityItemsDatabase& _abilities;
};

} // namespace bots
