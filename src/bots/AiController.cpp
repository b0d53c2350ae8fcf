/*
 * Decides when each bot's tree runs. Signals about single players and the two switches for all
 * bots end up in StartAi and StopAi, which use IsEnabled to ignore repeated calls. Other code can
 * therefore call them without knowing the bot's state.
 */
#include "bots/AiController.h"

#include "bots/aiming/AiAiming.h"
#include "bots/senses/SensoryMemory.h"
#include "bots/steering/Steering.h"
#include "trees/Blackboard.h"

namespace bots {

void AiController::StartAi(core::EntityId id) {
    constexpr float SecondsToGetReady = 0.5f;
    auto* bot = _entities.TryGet<AiComponent>(id);
    // The flag is set at once, not when the tree starts, so a second call during the delay doesn't
    // schedule another start.
    if (!bot || std::exchange(bot->IsEnabled, true)) {
        return;
    }
    _scheduler.After(bot->PendingStart, SecondsToGetReady, [this, bot] { _behaviours.StartBehaviourTree(*bot); });
}

void AiController::StopAi(core::EntityId id) {
    auto* bot = _entities.TryGet<AiComponent>(id);
    if (!bot || !std::exchange(bot->IsEnabled, false)) {
        return;
    }
    // Cancels a start that is still waiting, e.g. if the bot dies 0.3 seconds after it spawned.
    bot->PendingStart.End();
    _behaviours.StopBehaviourTree(*bot);
    _paths.Stop(id);
    *bot->SensoryMemory = {};
    bot->Steering->Destination = {};
    bot->BodyRotation->Target = {};
    bot->Aiming->Target = {};
}

void AiController::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    if (AiEnabled()) {
        StartAi(signal.Player.EntityId);
    }
}

void AiController::OnGameOver(const match::GameOverSignal&) {
    // The trees keep running during the delay and can react to this variable.
    for (AiComponent& bot : _entities.Values<AiComponent>()) {
        bot.Blackboard->Set("GameFinished", true);
    }
    _scheduler.After(_lifetime, _modes.CommonSettings().DelayBeforeShowBattleResult, [this] { StopAll(); });
}

void AiController::Switch(bool& value, bool isOn) {
    if (std::exchange(value, isOn) == isOn) {
        return;
    }
    // The changed switch may not decide alone: turning the local one on while the global one is
    // off ends up here, where StopAll finds nothing to stop.
    if (!AiEnabled()) {
        StopAll();
        return;
    }
    for (auto [id, bot] : _entities.All<AiComponent>()) {
        if (IsAlive(_entities, bot)) { // dead bots start when they respawn
            StartAi(id);
        }
    }
}

void AiController::StopAll() {
    for (auto [id, bot] : _entities.All<AiComponent>()) {
        StopAi(id);
    }
}

} // namespace bots
