#pragma once

#include "bots/AiController.h"
#include "bots/Autopilot.h"
#include "bots/difficulty/KillPacing.h"
#include "core/container/List.h"
#include "players/auras/CharacterObservers.h"
#include "players/registry/PlayerServices.h"

namespace bots {

/// Gives a mind to each new bot, whose kind is named by its profile, and to any player for whom one is asked. The tree
/// is the game mode's.
class AiFiller final : public core::Implements<players::IPlayerFiller, IAutopilot> {
public:
    AiFiller(core::EntitiesContext& entities, const IAiModelDatabase& models,
             const IAiPreferredWeaponsDatabase& preferredWeapons, const match::ICommonSettingsHelper& modes,
             AiBehaviourController& behaviours, IAiController& ai, const core::List<IBotControlListener>& others)
        : _entities(entities),
          _models(models),
          _preferredWeapons(preferredWeapons),
          _modes(modes),
          _behaviours(behaviours),
          _ai(ai),
          _others(others) {}

    void OnAdded(const players::PlayerAddedSignal& signal) override;
    void OnRemoved(const players::PlayerRemovedSignal& signal) override { RemoveAi(signal.Player.EntityId); }

    void SwitchOn(core::EntityId player) override;
    void SwitchOff(core::EntityId player) override;

private:
    const AiGameModeSettings& Mode() const { return _models.GetGameModeSettings(_modes.CurrentGameMode()); }
    void AddAi(core::EntityId player, const AiModel& model);
    void RemoveAi(core::EntityId player);
    /// The damage that its kind deals and takes holds at once.
    void RefreshCharacter(core::EntityId player) const;

    core::EntitiesContext& _entities;
    const IAiModelDatabase& _models;
    const IAiPreferredWeaponsDatabase& _preferredWeapons;
    const match::ICommonSettingsHelper& _modes;
    AiBehaviourController& _behaviours;
    IAiController& _ai;
    const core::List<IBotControlListener>& _others;
};

/// Lets a bot's mind lead the player of this device from the start.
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

/// Lets bots deal and take as much damage as their kind does, besides what buffs make of it.
class BotCharacterFiller final : public core::Implements<players::ICharacterModelListener> {
public:
    BotCharacterFiller(core::EntitiesContext& entities, const IKillPacing* pace) : _entities(entities), _pace(pace) {}

    void OnCharacterModelRebuilt(core::EntityId playerId, players::Character& character) override;

private:
    core::EntitiesContext& _entities;
    const IKillPacing* _pace; // null where fights begin at once
};

} // namespace bots
