#pragma once

#include "bots/AiModels.h"
#include "core/random/RandomProvider.h"
#include "inventory/loadouts/LoadoutProviders.h"

namespace bots {

/// Chooses a bot's loadout at random from the arsenal of its model. Some modes choose the weapons themselves.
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
    /// Returns a random ability for debug commands, or null. Goes through the table and decides for each ability, with
    /// the chance in its row, whether to return it. Doesn't use the match's random numbers.
    inventory::AbilityId GetRandomAbility() const;

private:
    /// Chooses a random number of attachments: at most one of each type, each with the highest available rarity that
    /// the arsenal allows.
    std::vector<inventory::AttachmentId> SelectAttachments(const inventory::ItemId& weapon,
                                                           const BotArsenalModel& arsenal) const;

    const inventory::IPlayerLoadoutInfoBuilder& _builder;
    const match::ICommonSettingsHelper& _mode;
    const IBotArsenalDatabase& _arsenals;
    const inventory::IAttachmentItemDatabase& _attachments;
    const inventory::IAbilityItemsDatabase& _abilities;
};

} // namespace bots
