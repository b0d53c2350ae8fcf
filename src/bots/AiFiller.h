#pragma once

#include "bots/AiBehaviourController.h"
#include "bots/difficulty/Pace.h"
#include "players/auras/CharacterObservers.h"
#include "players/registry/PlayerServices.h"

namespace bots {

/// Makes a bot of every new player of that type: its kind is named by its profile, its tree by the game mode.
class AiFiller : public core::Implements<players::IPlayerFiller> {
public:
    AiFiller(core::EntitiesContext& entities, const IAiModelDatabase& models,
             const IAiPreferredWeaponsDatabase& preferredWeapons, const match::ICommonSettingsHelper& modes,
             AiBehaviourController& behaviours)
        : _entities(entities),
          _models(models),
          _preferredWeapons(preferredWeapons),
          _modes(modes),
          _behaviours(behaviours) {}

    void OnAdded(const players::PlayerAddedSignal& signal) override;
    void OnRemoved(const players::PlayerRemovedSignal& signal) override;

protected:
    /// Null for whom others lead.
    virtual const AiModel* ModelOf(const players::Player& player, const players::Profile& profile) const;
    const AiGameModeSettings& Mode() const { return _models.GetGameModeSettings(_modes.CurrentGameMode()); }
    const IAiModelDatabase& Models() const { return _models; }

private:
    core::EntitiesContext& _entities;
    const IAiModelDatabase& _models;
    const IAiPreferredWeaponsDatabase& _preferredWeapons;
    const match::ICommonSettingsHelper& _modes;
    AiBehaviourController& _behaviours;
};

/// Lets a bot's mind lead the player of this device, with some kind of the mode's bots.
class PilotFiller final : public core::Extends<AiFiller> {
public:
    using Extends::Extends;

private:
    const AiModel* ModelOf(const players::Player& player, const players::Profile& profile) const override;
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
