/*
 * Gives a bot its behaviour tree and blackboard, starts and stops the tree on request, and updates
 * it in each frame. Creation must come first, because it leaves the pointers to both in the bot's
 * AiComponent, where the other methods find them. Stopping keeps both in place, so the same tree
 * can be started again later.
 */
#include "bots/AiBehaviourController.h"

#include "bots/aiming/AiAiming.h"
#include "bots/navigation/PathFollowing.h"
#include "bots/senses/LootMemory.h"
#include "bots/senses/SensoryMemory.h"
#include "bots/steering/Steering.h"
#include "inventory/Inventory.h"
#include "players/movement/CharacterContext.h"
#include "trees/Blackboard.h"
#include "weapons/Weapons.h"

namespace bots {

namespace {

/// Binds a bot's components in its container, so that its tree's nodes can request them like services.
template <class... T>
void BindComponents(core::Container& container, core::EntitiesContext& entities, core::EntityId id) {
    // The argument is a null pointer that only carries the type, so that C can be deduced.
    const auto bind = [&]<class C>(C*) {
        container.BindFactory<C>([&entities, id](core::Container&) -> C& { return *entities.Get<C>(id); }).OnlySelf();
    };
    (..., bind(static_cast<T*>(nullptr)));
}

struct BehaviourState {
    explicit BehaviourState(core::Container& match) : collaborators(&match) {}

    core::Container collaborators;
    trees::Blackboard variables;
    // Declared last and so destroyed first, while the container and blackboard it was made with
    // still exist.
    std::unique_ptr<trees::Tree> tree;
};

} // namespace

void AiBehaviourController::CreateBTOwnerAndBlackboard(AiComponent& bot, const std::string& behaviorId) {
    const auto state = std::make_shared<BehaviourState>(_match);
    BindComponents<AiAiming, AiComponent, AiSteering, BodyRotation, LootMemory, PathFollowingComponent, SensoryMemory,
                   players::Character, players::CharacterContext, players::PlayerInput, inventory::PlayerInventory,
                   weapons::Weapon>(state->collaborators, _entities, bot.EntityId);
    // This pointer shares ownership of the whole state, not just of the blackboard. The container,
    // variables and tree therefore live until both this pointer and the one to the tree are gone.
    bot.Blackboard = {state, &state->variables};
    _variables.OnBTOwnerCreated(bot);
    state->tree = _trees.Make(behaviorId, state->collaborators, state->variables);
    bot.BehaviourTree = {state, state->tree.get()};
}

void AiBehaviourController::StartBehaviourTree(AiComponent& bot) {
    // Runs before every start, including those after a respawn, and not just once per tree.
    _variables.OnBTGraphCreated(bot);
    bot.BehaviourTree->Start();
}

void AiBehaviourController::StopBehaviourTree(AiComponent& bot) {
    bot.BehaviourTree->Stop();
}

void AiBehaviourController::EarlyUpdate(float deltaTime) {
    if (deltaTime == 0) {
        return; // bots don't act while time stands still
    }
    for (AiComponent& bot : _entities.Values<AiComponent>()) {
        if (bot.BehaviourTree) {
            bot.BehaviourTree->Update(deltaTime);
        }
    }
}

} // namespace bots
