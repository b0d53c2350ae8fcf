#pragma once

#include "battle/cameras/CameraControllers.h"
#include "bots/AiController.h"
#include "bots/senses/SensoryMemory.h"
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

/// Brings bots into the match, tells all about one player, and presses its buttons for it.
class BotsDebugPanel final
    : public core::Extends<ADebugPanel, weapons::IDamageableRaycastListener, weapons::IConsumableStateChangeListener> {
public:
    /// Without a factory, as in a replay, nobody can be brought in.
    BotsDebugPanel(core::EntitiesContext& entities, const bots::IAiModelDatabase& models,
                   const match::ICommonSettingsHelper& modes, players::IPlayersSpawner& spawner,
                   players::ILocalPlayerInfoFactory* factory, players::IPlayersInfoDatabase& infos,
                   bots::IAiController& ai, const bots::ISensoryMemoryController& senses,
                   DebugPlayersController& selection, const battle::ILocalPlayerProvider& localPlayer,
                   battle::ICameraSwitchController& cameras, battle::TpsCameraController& shoulder,
                   players::IPlayerInputHandler& input, inventory::IActiveAbilitiesController& abilities,
                   players::ICharacterController& characters, match::IDebugCommandHandler& match,
                   platform::DebugLines& lines);

    std::string Name() const override { return "Bots"; }
    EDebugPanelType Type() const override { return EDebugPanelType::Hot; }
    void OnGui(Gui& gui) override;
    void Update(float deltaTime) override;

    void OnDamageableUnderRay(core::EntityId playerId, core::EntityId damageableId, float distance) override;
    void OnDamageableExitRay(core::EntityId playerId, core::EntityId damageableId) override;
    /// Gives a player back what a test consumable had replaced.
    void OnConsumableStateChange(const weapons::ConsumableStateChangedSignal& signal) override;

private:
    struct Borrowed {
        core::EntityId Owner;
        weapons::Consumable Own;
    };

    void LayOutSpawning(Gui& gui);
    void Spawn(const core::Vector3& position, const core::Quaternion& rotation, const players::PlayerInfo& info);
    players::PlayerInfo CreateBotPlayerInfo();
    void LayOutSelector(Gui& gui);
    void LayOutPlayer(Gui& gui, core::EntityId player);
    void LayOutBotSwitches(Gui& gui, bots::AiComponent& bot);
    void LayOutCommands(Gui& gui, core::EntityId player);
    void LayOutMind(Gui& gui, const bots::AiComponent& bot);
    void UseCustomConsumable(core::EntityId player, const inventory::ItemId& id);

    core::EntitiesContext& _entities;
    players::IPlayersSpawner& _spawner;
    players::ILocalPlayerInfoFactory* _factory;
    players::IPlayersInfoDatabase& _infos;
    bots::IAiController& _ai;
    const bots::ISensoryMemoryController& _senses;
    const DebugPlayersController& _selection;
    const battle::ILocalPlayerProvider& _localPlayer;
    battle::ICameraSwitchController& _cameras;
    battle::TpsCameraController& _shoulder;
    players::IPlayerInputHandler& _input;
    inventory::IActiveAbilitiesController& _abilities;
    players::ICharacterController& _characters;
    match::IDebugCommandHandler& _match;
    platform::DebugLines& _lines;

    PlayerSelector _selector;
    std::vector<std::string> _aiIds;
    std::vector<std::string> _aiSkins;
    std::vector<std::string> _teams;
    size_t _aiIndex = 0;
    size_t _aiSkinIndex = 0;
    size_t _teamIndex = 1;
    bool _drawPlayerInfo = true;
    core::EntityId _playerUnderAim;
    std::optional<Borrowed> _customConsumable; // in use
};

} // namespace debugging
