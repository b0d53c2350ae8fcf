#pragma once

#include "bots/AiController.h"
#include "bots/Autopilot.h"
#include "bots/difficulty/KillPacing.h"
#include "core/container/List.h"
#include "players/auras/CharacterObservers.h"
#include "players/registry/PlayerServices.h"

namespace bots {

/// Adds AI to each new bot, using the model named in its profile, and to other players on request. The game mode
/// determines the behaviour tree.
class AiFiller final : public core::Implements<players::IPlayerFiller, IAutopilot> {
public:
    AiFiller(core::EntitiesContext& entities, const IAiModelDatabase& models,
             const IAiPreferredWeaponsDatabase& preferredWeapons, const match::ICommonSettingsHelper& modes,
             AiBehaviourController& behaviours, IAiController& ai, const core::List<IBotControlListener>& listeners)
        : _entities(entities),
          _models(models),
          _preferredWeapons(preferredWeapons),
          _modes(modes),
          _behaviours(behaviours),
          _ai(ai),
          _listeners(listeners) {}

    void OnAdded(const players::PlayerAddedSignal& signal) override;
    void OnRemoved(const players::PlayerRemovedSignal& signal) override { RemoveAi(signal.Player.EntityId); }

    void SwitchOn(core::EntityId player) override;
    void SwitchOff(core::EntityId player) override;

private:
    const AiGameModeSettings& Mode() const { return _models.GetGameModeSettings(_modes.CurrentGameMode()); }
    void AddAi(core::EntityId player, const AiModel& model);
    void RemoveAi(core::EntityId player);
    /// Requests a new character model, which includes the AI model's damage multipliers only while the player has AI.
    void RefreshCharacter(core::EntityId player) const;

    core::EntitiesContext& _entities;
    const IAiModelDatabase& _models;
    const IAiPreferredWeaponsDatabase& _preferredWeapons;
    const match::ICommonSettingsHelper& _modes;
    AiBehaviourController& _behaviours;
    IAiController& _ai;
    const core::List<IBotControlListener>& _listeners;
};

/// Lets AI control the local player from the start.
class LocalAutopilot final : public core::Implements<players::IPlayerAddedListener> {
public:
    explicit LocalAutopilot(IAutopilot& autopilot) : _autopilot(autopilot) {}

    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override {
        if (signal.Player.Type == players::EPlayerType::Local) {
            _autopilot.SwitchOn(signal.Player.EntityId);
        }
    }

private:
    IAutopilot& _autopilot;
};

/// Applies the damage multipliers and resistances from the bots' AI models, in addition to buffs.
class BotCharacterFiller final : public core::Implements<players::ICharacterModelListener> {
public:
    BotCharacterFiller(core::EntitiesContext& entities, const IKillPacing* pace) : _entities(entities), _pace(pace) {}

    void OnCharacterModelRebuilt(core::EntityId playerId, players::Character& character) override;

private:
    core::EntitiesContext& _entities;
    const IKillPacing* _pace; // null in modes with respawns
};

} // namespace bots
