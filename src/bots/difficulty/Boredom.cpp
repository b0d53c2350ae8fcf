/*
 * Tracks which people no enabled bot is targeting, and sends each of them a bot once they have
 * been bored for long enough. The detection controller keeps one record per living person and
 * updates it at intervals; the director reads these records every frame and remembers in `_sent`
 * whom it sent. A bot is sent by setting its InterestingTarget and called off by setting that to
 * null.
 */
#include "bots/difficulty/Boredom.h"

#include "bots/senses/SensoryMemory.h"
#include "players/auras/CharacterAuras.h"

namespace bots {

using core::EntityId;

void BoredomDetectionController::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    if (_settings.BoredomDetectionEnabled && signal.Player.Type != players::EPlayerType::Bot) {
        _infos.Set(signal.Player.EntityId, {.Player = signal.Player.EntityId});
    }
}

void BoredomDetectionController::Update(float deltaTime) {
    _seconds += deltaTime;
    if (!_settings.BoredomDetectionEnabled || _seconds < _settings.BoredomDetectionSystemRefreshRate) {
        return;
    }
    _seconds = 0;
    for (auto& [id, info] : _infos) {
        const bool isBored = IsBored(id);
        // The time is written only when the state changes, so it marks the start of the boredom
        // and not the latest check.
        if (std::exchange(info.Bored, isBored) != isBored) {
            info.TimeBecameBoring = isBored ? static_cast<float>(_clock.Realtime()) : 0;
        }
    }
}

bool BoredomDetectionController::IsBored(EntityId player) const {
    for (const AiComponent& bot : _entities.Values<AiComponent>()) {
        if (bot.IsEnabled && bot.SensoryMemory->CurrentEnemyTarget == player) {
            return false;
        }
    }
    return true;
}

void BoredomDirector::Update(float) {
    const auto now = static_cast<float>(_clock.Realtime());
    for (const auto& [player, info] : _detection.GetBoredomInfos()) {
        if (!_entities.TryGet<players::Character>(player)) {
            continue; // the player has left
        }
        const bool isVisible = !_auras.HasUniqueAura<players::InvisibleForBotsAura>(player);
        // A list that has become empty counts as unassigned, so a player whose bot has died can
        // get another.
        const bool isAssigned = !_sent.GetOrAdd(player).empty();
        // Boredom also ends when the sent bot itself targets the player, so it is called off once
        // it has found them.
        if (isAssigned && (!isVisible || !info.Bored)) {
            Dismiss(player);
        } else if (!isAssigned && isVisible && info.Bored &&
                   now - info.TimeBecameBoring >= _settings.BoredomDetectionEntertainingBotAssignmentDelay) {
            // With a delay of 10 seconds, a player bored since second 100 gets a bot from second
            // 110 on. If no bot is found, nothing is stored and the search is repeated next frame.
            Assign(player, FindBotFor(player));
        }
    }
}

EntityId BoredomDirector::FindBotFor(EntityId player) const {
    const players::Character& bored = players::GetCharacter(_entities, player);
    return _bots.FindNearestEntity(player, [&](const AiComponent& bot) {
        return bot.EntityId != player && IsAlive(_entities, bot) &&
               !IsFriend(bored, players::GetCharacter(_entities, bot.EntityId));
    });
}

void BoredomDirector::Assign(EntityId player, EntityId bot) {
    if (!bot.IsNull()) {
        SetInterestingTarget(bot, player);
        _sent.GetOrAdd(player).push_back(bot);
    }
}

void BoredomDirector::Dismiss(EntityId player) {
    // Take removes the entry along with returning it, so a second call for the same player finds
    // nothing to do.
    for (const EntityId bot : _sent.Take(player).value_or(std::vector<EntityId>())) {
        SetInterestingTarget(bot, EntityId::Null);
    }
}

void BoredomDirector::SetInterestingTarget(EntityId bot, EntityId target) const {
    if (auto* component = _entities.TryGet<AiComponent>(bot)) { // the bot may have left
        component->InterestingTarget = target;
    }
}

void BoredomDirector::OnBotControlEnded(EntityId bot) {
    // The bot's id is removed from every list, so that a later Dismiss can't clear a target it has
    // been given since.
    for (auto& [bored, bots] : _sent) {
        std::erase(bots, bot);
    }
    SetInterestingTarget(bot, EntityId::Null);
}

} // namespace bots
