#include "bots/BBVariablesFiller.h"

#include "bots/senses/SensoryMemory.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "trees/Blackboard.h"

namespace bots {

namespace {

/// The objects that a bot's behaviour-tree variables read their values from.
struct Sources {
    const AiComponent* bot = nullptr;
    core::EntitiesContext* entities = nullptr;
    const IBodyRotationSystem* rotations = nullptr;
    const IKillPacing* pace = nullptr; // null in modes with respawns and in replicated matches

    core::EntityId Enemy() const { return bot->SensoryMemory->CurrentEnemyTarget; }
    core::Vector3 EnemyPosition() const {
        const auto* transform = entities->TryGet<physics::PhysTransform>(Enemy());
        return transform ? transform->Position() : core::Vector3();
    }
    core::Vector3 SelfPosition() const { return bot->Transform->Position(); }
};

void BindSenses(trees::Blackboard& variables, const Sources& from) {
    using players::BodyConst::CenterOffset;
    const auto bind = [&]<class F>(const char* name, F read) {
        variables.Bind<std::remove_cvref_t<std::invoke_result_t<F>>>(name, read);
    };
    bind("Id", [=] { return from.bot->EntityId; });
    bind("SelfId", [=] { return from.bot->EntityId; });
    bind("LocalPlayerId", [=] { return FindLocalPlayer(*from.entities); });
    bind("Role", [=] { return from.bot->Role; });
    bind("IsQuickAttack", [=] { return from.bot->IsQuickAttack; });
    bind("TakesItsTime", [=] { return from.pace && from.pace->IsHoldingBack(from.bot->EntityId); });
    bind("SelfPosition", [=] { return from.SelfPosition(); });
    bind("SelfPositionCenter", [=] { return core::Vector3(from.SelfPosition() + CenterOffset); });
    bind("IsEnemyPresent", [=] { return !from.Enemy().IsNull(); });
    bind("EnemyId", [=] { return from.Enemy(); });
    bind("EnemyPosition", [=] { return from.EnemyPosition(); });
    bind("EnemyPositionCenter", [=] { return core::Vector3(from.EnemyPosition() + CenterOffset); });
    bind("AngleToEnemy", [=] { return from.rotations->GetHAngleToTarget(from.bot->EntityId, from.EnemyPosition()); });
    bind("DistanceToEnemy", [=] {
        const MemoryRecord* record = from.bot->SensoryMemory->SensedPlayers.Find(from.Enemy());
        return record ? std::sqrt(record->SqrDistance) : std::numeric_limits<float>::infinity();
    });
}

void SetProperties(trees::Blackboard& variables, const AiProperties& properties) {
    using namespace boost::describe;
    boost::mp11::mp_for_each<describe_members<AiProperties, mod_public>>(
        [&](auto member) { variables.Set(member.name, properties.*member.pointer); });
}

} // namespace

void BBVariablesFiller::Declare(trees::Blackboard& variables) {
    SetProperties(variables, {});
    BindSenses(variables, {});
    variables.Set("GameFinished", false);
    variables.Set("gameMode", game::EGameMode::Unknown);
    variables.Set("abilityType", EAbilityTypeEnum::None);
}

void BBVariablesFiller::OnBTOwnerCreated(AiComponent& bot) const {
    AddProperties(bot);
    BindSenses(*bot.Blackboard, {&bot, &_entities, &_rotations, _pace});
    bot.Blackboard->Set("GameFinished", false); // becomes true at the end of the match; respawning doesn't reset it
    OnBTGraphCreated(bot);
}

void BBVariablesFiller::OnBTGraphCreated(AiComponent& bot) const {
    bot.Blackboard->Set("gameMode", _modes.CurrentGameMode());
    bot.Blackboard->Set("abilityType", _bots.GetAbilityType(bot.EntityId));
}

void BBVariablesFiller::AddProperties(const AiComponent& bot) const {
    const AiProperties& properties = bot.CurrentProperties;
    SetProperties(*bot.Blackboard, properties);
    const auto setRandomized = [&](const char* name, float value, float maxExtra) {
        bot.Blackboard->Set(name, value + _random.Value() * maxExtra);
    };
    setRandomized("MovementSpeedMultiplier", properties.MovementSpeedMultiplier, properties.MovementSpeedMultiplierRnd);
    setRandomized("StrafeSpeedMultiplier", properties.StrafeSpeedMultiplier, properties.StrafeSpeedMultiplierRnd);
}

} // namespace bots
