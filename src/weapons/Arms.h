#pragma once

#include "core/entities/EntityIdDatabase.h"

namespace weapons {

enum class EArmsState {
    None,
    EmptyHands,
    Sheathing,
    Unsheathing,
    Fists,
    Armed,
    Attack,
    OutOfAmmo,
    Reloading,
    Throwing,
    Ability,
    UseConsumable
};
BOOST_DESCRIBE_ENUM(EArmsState, None, EmptyHands, Sheathing, Unsheathing, Fists, Armed, Attack, OutOfAmmo, Reloading,
                    Throwing, Ability, UseConsumable)

enum class EArmsCommand { None, Reload, QuickAttack, Attack, Sheath };
BOOST_DESCRIBE_ENUM(EArmsCommand, None, Reload, QuickAttack, Attack, Sheath)

enum class EArmsActivity {
    Empty,
    Ability,
    UseConsumable,
    Armed,
    Fists,
    StopReloading,
    ChangeWeapon,
    Throw,
    QuickAttack
};
BOOST_DESCRIBE_ENUM(EArmsActivity, Empty, Ability, UseConsumable, Armed, Fists, StopReloading, ChangeWeapon, Throw,
                    QuickAttack)

/// Component: what a player's hands do.
struct ArmsContext {
    EArmsState PreviousState = EArmsState::None;
    EArmsState CurrentState = EArmsState::None;
    bool IsActive = false;
    bool NeedToReset = false;
    EArmsCommand Command = EArmsCommand::None;
    EArmsActivity TargetActivity = EArmsActivity::Empty; // where the hands are to go
    core::EntityId PlayerId;
};

using IArmsContextDatabase = core::IEntityIdDatabase<ArmsContext>;

} // namespace weapons
