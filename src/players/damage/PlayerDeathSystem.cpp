#include "players/damage/PlayerDeathSystem.h"

namespace players {

void PlayerDeathSystem::Update(float) {
    constexpr float Epsilon = 0.01f;
    std::vector<core::EntityId> dead;
    for (auto [id, character] : _characters.All()) {
        if (character.Health < Epsilon && IsAlive(character)) {
            character.Status = ECharacterStatus::Dead;
            dead.push_back(id);
        }
    }
    for (const core::EntityId id : dead) {
        Announce(id);
    }
}

void PlayerDeathSystem::Announce(core::EntityId id) {
    const auto player = _entities.GetShared<Player>(id); // shared, because a listener may remove the player
    const auto character = _characters.Get(id);
    if (!player || !character) {
        return;
    }
    // Health can also drop to 0 without any damage.
    const DamageEntry last = character->DamageApplied.empty() ? DamageEntry() : character->DamageApplied.back();
    const auto killer = _entities.GetShared<Player>(last.Dealer);
    Player departed = GetDepartedKiller(last.Dealer);
    _bus.Fire(PlayerDeadSignal{.Player = *player, .Killer = killer ? *killer : departed, .Damage = last});
}

Player PlayerDeathSystem::GetDepartedKiller(core::EntityId id) const {
    if (const auto* profile = _entities.TryGet<Profile>(id)) {
        return {.Id = profile->Id,
                .EntityId = id,
                .Type = profile->AiModel.empty() ? EPlayerType::Remote : EPlayerType::Bot};
    }
    return {.Id = core::PlayerId::Empty, .EntityId = core::EntityId::Null, .Type = EPlayerType::Environment};
}

} // namespace players
