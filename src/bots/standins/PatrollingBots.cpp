/*
 * Ties the life of a bot's AI to the player signals: adding a bot creates its component and
 * behaviour tree, enabling starts the tree, and disabling or death stops it. The tree is created
 * once and can be started again after a stop.
 */
#include "bots/standins/PatrollingBots.h"

namespace bots {

void PatrollingBots::OnAdded(const players::PlayerAddedSignal& signal) {
    if (signal.Player.Type != players::EPlayerType::Bot) {
        return;
    }
    const core::EntityId id = signal.Player.EntityId;
    const auto bot = std::make_shared<AiComponent>();
    bot->EntityId = id;
    bot->Transform = _entities.GetShared<physics::PhysTransform>(id);
    bot->Aiming = _entities.GetShared<AiAiming>(id);
    bot->BodyRotation = _entities.GetShared<BodyRotation>(id);
    bot->SensoryMemory = _entities.GetShared<SensoryMemory>(id);
    bot->Steering = _entities.GetShared<AiSteering>(id);
    // BotLandings takes the presence of this component as the sign that a character is a bot, so
    // humans must not get one.
    _entities.Add(id, bot);
    _behaviours.CreateBTOwnerAndBlackboard(*bot, "Patrol");
}

void PatrollingBots::OnRemoved(const players::PlayerRemovedSignal& signal) {
    _entities.Remove<AiComponent>(signal.Player.EntityId);
}

void PatrollingBots::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    if (auto* bot = _entities.TryGet<AiComponent>(signal.Player.EntityId)) {
        bot->IsEnabled = true;
        _behaviours.StartBehaviourTree(*bot);
    }
}

void PatrollingBots::Stop(core::EntityId id) {
    if (auto* bot = _entities.TryGet<AiComponent>(id)) {
        // Runs on each signal without checking whether the bot is already stopped.
        bot->IsEnabled = false;
        _behaviours.StopBehaviourTree(*bot);
    }
}

} // namespace bots
