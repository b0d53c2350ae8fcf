#pragma once

#include "core/ids/Ids.h"

namespace players {
struct CharacterModel;
}

namespace inventory {

/// Gives characters the armour from their players' loadouts.
class IArmorApplicator {
public:
    virtual ~IArmorApplicator() = default;
    virtual void ApplyArmor(core::PlayerId playerId, players::CharacterModel& model) = 0;
};

} // namespace inventory
