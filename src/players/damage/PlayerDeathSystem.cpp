#include "players/damage/PlayerDeathSystem.h"

namespace players {

void PlayerDeathSystem::Update(float) {
    constexpr float epsilon = 0.01f;
    std::vector<core::EntityId> dead;
    for (auto [id, character] : _characters.All()) {
        if (character.Health < epsilon && IsAlive(character)) {
            character.Status = ECharacterStatus::Dead;
            dead.push_back(id);
        }
    }
    for (const core::EntityId id : dead) {
        Announce(id);
    }
}

void PlayerDeathSystem::Announce(core::EntityId id) {
    Player* player = _entities.Get<Player>(id);
    const Character* character = _characters.Get(id);
    if (!player || !character) {
        return;
    }
    // Health can also be taken without any damage.
    const DamageEntry last = character->DamageApplied.empty() ? DamageEntry() : character->DamageApplied.back();
    Player environment{.Id = core::PlayerId::Empty, .EntityId = core::EntityId::Null, .Type = EPlayerType::Environment};
    Player* killer = _entities.TryGet<Player>(last.Dealer);
    _bus.Fire(PlayerDeadSignal{.Player = *player, .Killer = killer ? *killer : environment, .Damage = last});
}

} // namespace players
