#include "bots/AiFiller.h"

#include "bots/aiming/AiAiming.h"
#include "bots/senses/LootMemory.h"
#include "bots/senses/SensoryMemory.h"
#include "bots/steering/Steering.h"
#include "physics/PhysTransform.h"
#include "players/auras/Buffs.h"

namespace bots {

void AiFiller::OnAdded(const players::PlayerAddedSignal& signal) {
    if (signal.Player.Type != players::EPlayerType::Bot) {
        return;
    }
    const AiModel& model = _models.GetModel(AiId(signal.Profile.AiModel));
    const core::EntityId id = signal.Player.EntityId;
    const auto give = [&]<class T>(std::shared_ptr<T>& component) {
        component = std::make_shared<T>();
        _entities.Add(id, component);
    };
    const auto bot = std::make_shared<AiComponent>();
    bot->ModelId = model.Id;
    bot->EntityId = id;
    bot->BaseProperties = bot->CurrentProperties = model.Properties;
    bot->Transform = _entities.GetShared<physics::PhysTransform>(id);
    give(bot->Steering);
    give(bot->BodyRotation);
    give(bot->Aiming);
    give(bot->SensoryMemory);
    give(bot->LootMemory);
    if (const std::string& list = model.Properties.PreferredWeaponsList; !list.empty()) {
        if (const AiPreferredWeaponsData* row = _preferredWeapons.Get(list)) {
            bot->PreferredWeapons.insert(row->PreferredWeapons.begin(), row->PreferredWeapons.end());
        }
    }
    _entities.Add(id, bot);
    _behaviours.CreateBTOwnerAndBlackboard(*bot, _models.GetGameModeSettings(_modes.CurrentGameMode()).BehaviorId);
}

void AiFiller::OnRemoved(const players::PlayerRemovedSignal& signal) {
    const core::EntityId id = signal.Player.EntityId;
    if (_entities.Has<AiComponent>(id)) {
        _entities.Remove<AiComponent>(id);
        _entities.Remove<LootMemory>(id);
        _entities.Remove<SensoryMemory>(id);
        _entities.Remove<AiAiming>(id);
        _entities.Remove<BodyRotation>(id);
        _entities.Remove<AiSteering>(id);
    }
}

void BotCharacterFiller::OnCharacterModelRebuilt(core::EntityId playerId, players::Character& character) {
    if (const auto* bot = _entities.TryGet<AiComponent>(playerId)) {
        const auto multiply = [](players::DamageMultiplier& multiplier, float factor) {
            multiplier.ApplyOperation(players::AllDamageTypes, players::buffs::Factor(factor));
        };
        multiply(*character.CurrentModel.ResistanceMultiplier, bot->CurrentProperties.ResistanceMultiplier);
        multiply(*character.CurrentModel.DamageMultiplier, bot->CurrentProperties.DamageMultiplier);
    }
}

} // namespace bots
