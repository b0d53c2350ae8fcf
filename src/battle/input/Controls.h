#pragma once

#include "core/ids/Ids.h"
#include "core/runtime/Event.h"

namespace battle {

/// What the person at this device asks for, by whatever means.
struct PlayerControls {
    core::Event<> Aim;
    core::Event<core::EntityId> LootPickUp;
};

/// What a match asks of its screen.
struct UiControls {
    core::Event<core::EntityId> OpenLootPopUp;
    core::Event<core::EntityId> CloseLootPopUp;
    core::Event<> OpenSettings; // the match's menu; it opens by itself
};

} // namespace battle
