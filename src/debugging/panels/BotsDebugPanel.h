/*
 * Declares a panel that keeps the user's choices between layouts and reacts to the match in
 * between. The lists of ids, skins and teams are paired with indices, which the spawning controls
 * update and Spawn reads. A test consumable passes through three methods: UseCustomConsumable
 * saves the original, OnConsumableStateChange marks the use as over, and LateUpdate restores it.
 * The ray callbacks maintain the id that the selector's aim button looks up.
 */
#pragma once

#include "battle/cameras/CameraControllers.h"
#include "bots/AiController.h"
#include "bots/senses/PlayerPriority.h"
#include "bots/senses/SensoryMemory.h"
#include "core/mediation/Updatables.h"
#include "core/random/RandomProvider.h"
#include "debugging/panels/PlayerRows.h"
#include "inventory/AbilityControllers.h"
#include "match/DebugCommands.h"
#include "platform/drawing/DebugLines.h"
#include "players/input/PlayerInput.h"
#include "players/registry/PlayerServices.h"
#include "players/registry/Roster.h"
#include "weapons/Aiming.h"
#include "weapons/Consumables.h"

namespace debugging {

/// Adds bots to the match, shows the state of the selected player, and gives it commands.
class BotsDebugPanel final
    : public core::Extends<ADebugPanel, core::ILateUpdatable, weapons::IDamageableRaycastListener,
                           weapons::IConsumableStateChangeListener> {
public:
    BotsDebugPanel(core::EntitiesContext& entities, const bots::IAiModelDatabase& models,
                   const match::ICommonSettingsHelper& modes, core::INonSyncRandomProvider& random,
                   players::ILocalPlayerInfoFactory& factory, const players::IPlayersInfoDatabase& infos,
                   bots::IAiController& ai, const bots::ISensoryMemoryController& senses,
                   bots::IPlayerPriority& priorities, DebugPlayersController& selection,
                   const battle::ILocalPlayerProvider& localPlayer, battle::ICameraSwitchController& cameras,
                   battle::TpsCameraController& shoulder, players::IPlayerInputHandler& input,
                   match::IDebugCommandHandler& commands, const players::MatchInfo& info, platform::DebugLines& lines);

    std::string Name() const override { return "Bots"; }
    EDebugPanelType Type() const override { return EDebugPanelType::Hot; }
    void OnGui(Gui& gui) override;
    void Update(float deltaTime) override;
    /// Restores a player's own consumable after a test consumable has been used.
    void LateUpdate(float deltaTime) override;

    void OnDamageableUnderRay(core::EntityId playerId, core::EntityId damageableId, float distance) override;
    void OnDamageableExitRay(core::EntityId playerId, core::EntityId damageableId) override;
    void OnConsumableStateChange(const weapons::ConsumableStateChangedSignal& signal) override;

private:
    struct TestConsumable {
        core::EntityId Owner;
        // A full copy taken before the test, so restoring brings back the quantity, state and
        // timer of that moment as well as the id.
        weapons::Consumable Original;
        // Raised by the signal handler and acted on in LateUpdate.
        bool IsOver = false;
    };

    void LayOutSpawning(Gui& gui);
    /// Spawns a bot at `position`, or at a spawn point if none is given.
    void Spawn(const std::optional<core::Vector3>& position);
    void LayOutSelector(Gui& gui);
    void LayOutPlayer(Gui& gui, core::EntityId player);
    // Takes the component as mutable, because the movement switch writes to it directly.
    void LayOutBotSwitches(Gui& gui, bots::AiComponent& bot);
    void LayOutCommands(Gui& gui, core::EntityId player);
    void LayOutAi(Gui& gui, const bots::AiComponent& bot);
    // Does nothing while the player is using a consumable or an earlier test is pending. The
    // player must have a Consumable component.
    void UseCustomConsumable(core::EntityId player, const inventory::ItemId& id);

    // The services are held by reference and not owned, so they have to outlive the panel.
    core::EntitiesContext& _entities;
    core::INonSyncRandomProvider& _random;
    players::ILocalPlayerInfoFactory& _factory;
    const players::IPlayersInfoDatabase& _infos;
    bots::IAiController& _ai;
    const bots::ISensoryMemoryController& _senses;
    bots::IPlayerPriority& _priorities;
    const DebugPlayersController& _selection;
    const battle::ILocalPlayerProvider& _localPlayer;
    battle::ICameraSwitchController& _cameras;
    battle::TpsCameraController& _shoulder;
    players::IPlayerInputHandler& _input;
    match::IDebugCommandHandler& _commands;
    const players::MatchInfo& _info;
    platform::DebugLines& _lines;

    PlayerSelector _selector;
    // These three lists are filled in the constructor and not changed afterwards, which keeps the
    // indices below valid.
    std::vector<std::string> _aiIds;
    std::vector<std::string> _aiSkins;
    std::vector<std::string> _teams;
    size_t _aiIndex = 0;
    size_t _aiSkinIndex = 0;
    // Starts at the second team name, so the list needs at least two entries.
    size_t _teamIndex = 1;
    int32_t _priority = 10;
    // Flipped by the selector. It hides the details of the player but not the selection.
    bool _drawPlayerInfo = true;
    // Set and cleared for the local player's ray alone.
    core::EntityId _playerUnderAim;
    std::optional<TestConsumable> _customConsumable; // test consumable in use
};

} // namespace debugging
