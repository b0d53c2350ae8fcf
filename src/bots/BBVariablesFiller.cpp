#include "bots/BBVariablesFiller.h"

#include "bots/senses/SensoryMemory.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "trees/Blackboard.h"

namespace bots {

void BBVariablesFiller::OnBTOwnerCreated(AiComponent& bot) const {
    AddProperties(bot);
    BindSenses(bot);
    bot.Blackboard->Set("GameFinished", false); // and true for good, whoever returns after the end
    OnBTGraphCreated(bot);
}

void BBVariablesFiller::OnBTGraphCreated(AiComponent& bot) const {
    bot.Blackboard->Set("gameMode", _modes.CurrentGameMode());
    bot.Blackboard->Set("abilityType", _bots.GetAbilityType(bot.EntityId));
}

void BBVariablesFiller::AddProperties(const AiComponent& bot) const {
    const AiProperties& properties = bot.CurrentProperties;
    trees::Blackboard& variables = *bot.Blackboard;
    using namespace boost::describe;
    boost::mp11::mp_for_each<describe_members<AiProperties, mod_public>>(
        [&](auto member) { variables.Set(member.name, properties.*member.pointer); });
    const auto spread = [&](const char* name, float value, float most) {
        variables.Set(name, value + _random.Value() * most);
    };
    spread("MovementSpeedMultiplier", properties.MovementSpeedMultiplier, properties.MovementSpeedMultiplierRnd);
    spread("StrafeSpeedMultiplier", properties.StrafeSpeedMultiplier, properties.StrafeSpeedMultiplierRnd);
}

void BBVariablesFiller::BindSenses(const AiComponent& bot) const {
    trees::Blackboard& variables = *bot.Blackboard;
    const auto bind = [&]<class F>(const char* name, F read) {
        variables.Bind<std::remove_cvref_t<std::invoke_result_t<F>>>(name, read);
    };
    const auto positionOf = [&entities = _entities](core::EntityId id) {
        const auto* transform = entities.TryGet<physics::PhysTransform>(id);
        return transform ? transform->Position() : core::Vector3();
    };
    const auto enemy = [&bot] { return bot.SensoryMemory->CurrentEnemyTarget; };
    const auto enemyPosition = [=] { return positionOf(enemy()); };
    const auto selfPosition = [&bot] { return bot.Transform->Position(); };

    bind("Id", [&bot] { return bot.EntityId; });
    bind("SelfId", [&bot] { return bot.EntityId; });
    bind("LocalPlayerId", [&entities = _entities] { return FindLocalPlayer(entities); });
    bind("Role", [&bot] { return bot.Role; });
    bind("IsQuickAttack", [&bot] { return bot.IsQuickAttack; });
    bind("TakesItsTime", [&bot, pace = _pace] { return pace && pace->TakesItsTime(bot.EntityId); });
    bind("SelfPosition", selfPosition);
    bind("SelfPositionCenter", [=] { return core::Vector3(selfPosition() + players::BodyConst::CenterOffset); });
    bind("IsEnemyPresent", [=] { return !enemy().IsNull(); });
    bind("EnemyId", enemy);
    bind("EnemyPosition", enemyPosition);
    bind("EnemyPositionCenter", [=] { return core::Vector3(enemyPosition() + players::BodyConst::CenterOffset); });
    bind("AngleToEnemy", [&bot, &rotations = _rotations, enemyPosition] {
        return rotations.GetHAngleToTarget(bot.EntityId, enemyPosition());
    });
    bind("DistanceToEnemy", [&bot, enemy] {
        const MemoryRecord* record = bot.SensoryMemory->SensedPlayers.Find(enemy());
        return record ? std::sqrt(record->SqrDistance) : std::numeric_limits<float>::infinity();
    });
}

} // namespace bots
