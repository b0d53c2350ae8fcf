#pragma once

#include "bots/AiBehaviourController.h"
#include "players/auras/CharacterObservers.h"
#include "players/registry/PlayerServices.h"

namespace bots {

/// Makes a bot of every new player of that type: its kind is named by its profile, its tree by the game mode.
class AiFiller final : public core::Implements<players::IPlayerFiller> {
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

private:
    core::EntitiesContext& _entities;
    const IAiModelDatabase& _models;
    const IAiPreferredWeaponsDatabase& _preferredWeapons;
    const match::ICommonSettingsHelper& _modes;
    AiBehaviourController& _behaviours;
};

/// Lets bots deal and take as much damage as their kind does, besides what buffs make of it.
class BotCharacterFiller final : public core::Implements<players::ICharacterModelListener> {
public:
    explicit BotCharacterFiller(core::EntitiesContext& entities) : _entities(entities) {}

    void OnCharacterModelRebuilt(core::EntityId playerId, players::Character& character) override;

private:
    core::EntitiesContext& _entities;
};

} // namespace bots
