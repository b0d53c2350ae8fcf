#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "platform/animation/Animator.h"
#include "platform/animation/Soldier.h"
#include "platform/effects/Effects.h"
#include "platform/scene/SceneTree.h"
#include "players/movement/CharacterContext.h"
#include "players/signals/PlayerListeners.h"
#include "sandbox/Places.h"
#include "sandbox/Viewpoint.h"
#include "weapons/Arms.h"
#include "weapons/WeaponSignals.h"

namespace sandbox {

class Bow;

/// Shows the players: as soldiers in the colour of their team who look where they look and do what their hands do, in a
/// bubble while nothing can hurt them, and one's own arms.
class Figures final : public core::Implements<players::IPlayerAddedListener, players::IPlayerRemovedListener,
                                              core::IUpdatable, core::IDisposable, weapons::IWeaponAttackListener,
                                              weapons::IWeaponReloadingListener, weapons::IWeaponReloadedListener> {
public:
    Figures(core::EntitiesContext& entities, const Places& places, platform::SceneTree& tree,
            platform::Effects& effects, const Viewpoint& viewpoint)
        : _entities(entities), _places(places), _tree(tree), _effects(effects), _viewpoint(viewpoint) {}

    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override;
    void OnPlayerRemoved(const players::PlayerRemovedSignal& signal) override;
    void Update(float deltaTime) override;
    void Dispose() override;
    void OnWeaponAttack(const weapons::WeaponAttackSignal& signal) override;
    void OnWeaponReloading(const weapons::WeaponReloadingSignal& signal) override;
    void OnWeaponReloaded(const weapons::WeaponReloadedSignal& signal) override;

private:
    /// The parts that show what a player holds.
    struct Held {
        platform::SceneObject* rifle = nullptr;
        platform::SceneObject* knife = nullptr;
    };
    struct Figure {
        platform::Handle<platform::SceneObject> root;
        platform::Animator* animator;
        Held held;
        Bow* bow;
        platform::SceneObject* bubble;
        players::ECharacterState state = players::ECharacterState::None;
        bool isInSight = true;
    };

    bool IsInSight(core::EntityId player, const Figure& figure, bool isAlive) const;
    static void Show(Figure& figure, bool isInSight);
    static Held AddWeapons(platform::SceneObject& body, platform::Detail detail);
    static void ShowWeapon(platform::Animator& animator, const Held& held, const weapons::ArmsContext& arms);
    void ShowFlash(const platform::SceneObject& rifle, float scale);
    void ShowOwnArms(bool isShown, bool isSprinting);
    /// Null when they aren't the player's.
    platform::Animator* OwnArmsOf(core::EntityId player) const;

    core::EntitiesContext& _entities;
    const Places& _places;
    platform::SceneTree& _tree;
    platform::Effects& _effects;
    const Viewpoint& _viewpoint;
    core::Dictionary<core::EntityId, Figure> _figures;
    platform::Handle<platform::Animator> _ownArms;
    Held _ownHeld; // lives as long as the arms
};

} // namespace sandbox
