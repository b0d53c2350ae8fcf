#pragma once

#include "core/ids/Ids.h"

namespace players {
struct CharacterModel;
}

namespace inventory {

/// Gives a character the armour of its player's loadout.
class IArmorApplicator {
public:
    virtual ~IArmorApplicator() = default;
    virtual void ApplyArmor(core::PlayerId playerId, players::CharacterModel& model) = 0;
};

} // namespace inventory
