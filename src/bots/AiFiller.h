#pragma once

#include "bots/AiController.h"
#include "bots/Autopilot.h"
#include "bots/difficulty/Pace.h"
#include "core/container/List.h"
#include "players/auras/CharacterObservers.h"
#include "players/registry/PlayerServices.h"

namespace bots {

/// Gives a mind to every new player of that type, and to whom it is asked for. A bot's kind is named by its profile;
/// the tree by the game mode.
class AiFiller final : public core::Implements<players::IPlayerFiller, IAutopilot> {
public:
    AiFiller(core::EntitiesContext& entities, const IAiModelDatabase& models,
             const IAiPreferredWeaponsDatabase& preferredWeapons, const match::ICommonSettingsHelper& modes,
             AiBehaviourController& behaviours, IAiController& minds, const core::List<IMindListener>& others)
        : _entities(entities),
          _models(models),
          _preferredWeapons(preferredWeapons),
          _modes(modes),
          _behaviours(behaviours),
          _minds(minds),
          _others(others) {}

    void OnAdded(const players::PlayerAddedSignal& signal) override;
    void OnRemoved(const players::PlayerRemovedSignal& signal) override { TakeMind(signal.Player.EntityId); }

    void SwitchOn(core::EntityId player) override;
    void SwitchOff(core::EntityId player) override;

private:
    const AiGameModeSettings& Mode() const { return _models.GetGameModeSettings(_modes.CurrentGameMode()); }
    void GiveMind(core::EntityId player, const AiModel& model);
    void TakeMind(core::EntityId player);
    /// What its kind changes in a player's damage holds at once.
    void RefreshCharacter(core::EntityId player) const;

    core::EntitiesContext& _entities;
    const IAiModelDatabase& _models;
    const IAiPreferredWeaponsDatabase& _preferredWeapons;
    const match::ICommonSettingsHelper& _modes;
    AiBehaviourController& _behaviours;
    IAiController& _minds;
    const core::List<IMindListener>& _others;
};

/// Lets a bot's mind lead the player of this device from the start.
class Pilot final : public core::Implements<players::IPlayerAddedListener> {
public:
    explicit Pilot(IAutopilot& autopilot) : _autopilot(autopilot) {}

    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override {
        if (signal.Player.Type == players::EPlayerType::Local) {
            _autopilot.SwitchOn(signal.Player.EntityId);
        }
    }

private:
    IAutopilot& _autopilot;
};

/// Lets bots deal and take as much damage as their kind does, besides what buffs make of it.
class BotCharacterFiller final : public core::Implements<players::ICharacterModelListener> {
public:
    BotCharacterFiller(core::EntitiesContext& entities, const IPace* pace) : _entities(entities), _pace(pace) {}

    void OnCharacterModelRebuilt(core::EntityId playerId, players::Character& character) override;

private:
    core::EntitiesContext& _entities;
    const IPace* _pace; // null where fights begin at once
};

} // namespace bots
