/*
 * Turns players into AI-controlled ones and back by adding and removing a set of components, and
 * adjusts the character models of those that have AI. Bots get their AI when they are added, and
 * their tree is started elsewhere when they spawn. A player who is switched to AI in the middle of
 * a life has already spawned, so SwitchOn starts the tree itself. Each change of control also
 * requests a new character model, through which the AI's multipliers are applied or dropped.
 */
#include "bots/AiFiller.h"

#include "bots/aiming/AiAiming.h"
#include "bots/senses/LootMemory.h"
#include "bots/senses/SensoryMemory.h"
#include "bots/steering/Steering.h"
#include "physics/PhysTransform.h"
#include "players/auras/Buffs.h"

namespace bots {

void AiFiller::OnAdded(const players::PlayerAddedSignal& signal) {
    if (signal.Player.Type == players::EPlayerType::Bot) {
        AddAi(signal.Player.EntityId, _models.GetModel(AiId(signal.Profile.AiModel)));
    }
}

void AiFiller::SwitchOn(core::EntityId id) {
    const auto player = _entities.Get<players::Player>(id);
    const std::vector<AiId>& kinds = Mode().Bots;
    // The same player gets the same model each time: with three kinds, the id 7 selects index 1.
    AddAi(id, _models.GetModel(kinds.at(static_cast<size_t>(player->Id.Value) % kinds.size())));
    if (!player->Enabled) {
        return; // the rest follows when the player spawns
    }
    for (IBotControlListener& listener : _listeners) {
        listener.OnBotControlStarted(id);
    }
    if (IsAlive(players::GetCharacter(_entities, id)) && _ai.AiEnabled()) {
        _ai.StartAi(id);
    }
}

void AiFiller::SwitchOff(core::EntityId player) {
    // Must come before the removal, because StopAi finds the bot through its AiComponent and
    // clears the components that are removed next.
    _ai.StopAi(player);
    RemoveAi(player);
}

void AiFiller::AddAi(core::EntityId id, const AiModel& model) {
    // Stores the same object in the entity and in AiComponent, so that both see every change.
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
    // Without a list, or if the list is unknown, the set stays empty.
    if (const std::string& list = model.Properties.PreferredWeaponsList; !list.empty()) {
        if (const AiPreferredWeaponsData* row = _preferredWeapons.Get(list)) {
            bot->PreferredWeapons.insert(row->PreferredWeapons.begin(), row->PreferredWeapons.end());
        }
    }
    _entities.Add(id, bot);
    // Comes after all components have been added, because the tree's nodes may request them while
    // it is being made.
    _behaviours.CreateBTOwnerAndBlackboard(*bot, Mode().BehaviorId);
    RefreshCharacter(id);
}

void AiFiller::RemoveAi(core::EntityId id) {
    // Players without AI are removed from the match too; for them nothing is refreshed and no
    // listener is called.
    if (!_entities.Has<AiComponent>(id)) {
        return;
    }
    _entities.Remove<AiComponent>(id);
    _entities.Remove<LootMemory>(id);
    _entities.Remove<SensoryMemory>(id);
    _entities.Remove<AiAiming>(id);
    _entities.Remove<BodyRotation>(id);
    _entities.Remove<AiSteering>(id);
    RefreshCharacter(id);
    for (IBotControlListener& listener : _listeners) {
        listener.OnBotControlEnded(id);
    }
}

void AiFiller::RefreshCharacter(core::EntityId player) const {
    // The character may not exist yet, in which case there is no model to renew.
    if (auto* character = _entities.TryGet<players::Character>(player)) {
        character->IsModelReset = true;
    }
}

void BotCharacterFiller::OnCharacterModelRebuilt(core::EntityId playerId, players::Character& character) {
    const auto* bot = _entities.TryGet<AiComponent>(playerId);
    if (!bot) {
        return;
    }
    const AiProperties& properties = bot->CurrentProperties;
    const float pace = _pace ? _pace->GetDamageMultiplier(playerId) : 1;
    const players::CharacterModel& model = character.CurrentModel;
    // With a multiplier of 1.5 and a pace of 0.6, normal damage is multiplied by 0.9, but critical
    // damage only by 0.6. The same pace adds 0.2 to the resistance below, while a pace of 1 adds
    // nothing.
    model.DamageMultiplier->MultiplyBy(properties.DamageMultiplier * pace);
    model.CriticalDamageMultiplier->MultiplyBy(pace);
    // Resistances add up, like those of buffs. Bots that deal less damage also take less, so that their fights last
    // longer.
    const float resistance = properties.ResistanceMultiplier + (1 - pace) / 2;
    model.ResistanceMultiplier->ApplyOperation(players::AllDamageTypes, players::buffs::Factor(resistance));
}

} // namespace bots
