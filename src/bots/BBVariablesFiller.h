#pragma once

#include "bots/AiComponentHelper.h"
#include "bots/difficulty/KillPacing.h"
#include "bots/steering/BodyRotation.h"
#include "core/random/RandomProvider.h"
#include "match/CommonSettings.h"

namespace bots {

/// Fills a bot's blackboard with the variables that its tree can read.
class BBVariablesFiller {
public:
    BBVariablesFiller(core::EntitiesContext& entities, const match::ICommonSettingsHelper& modes,
                      const IBodyRotationSystem& rotations, const IAiComponentHelper& bots,
                      core::IBotRandomProvider& random, const IKillPacing* pace)
        : _entities(entities), _modes(modes), _rotations(rotations), _bots(bots), _random(random), _pace(pace) {}

    /// Declares all variables that trees can read, but without the data of a bot. Used to check trees.
    static void Declare(trees::Blackboard& variables);

    /// Fills a new blackboard with the bot's properties, and with variables that look up its current knowledge when
    /// read.
    void OnBTOwnerCreated(AiComponent& bot) const;
    /// Updates the variables for the game mode and the type of the bot's ability. Called whenever the tree starts.
    void OnBTGraphCreated(AiComponent& bot) const;

private:
    void AddProperties(const AiComponent& bot) const;

    core::EntitiesContext& _entities;
    const match::ICommonSettingsHelper& _modes;
    const IBodyRotationSystem& _rotations;
    const IAiComponentHelper& _bots;
    core::IRandomProvider& _random;
    const IKillPacing* _pace; // null in modes with respawns and in replicated matches
};

} // namespace bots
