#pragma once

#include "bots/roles/DominationHelper.h"
#include "bots/roles/RoleHelper.h"
#include "core/mediation/Updatables.h"
#include "weapons/Weapons.h"

namespace bots {

/// Reassigns the roles of a match's bots every few seconds.
class ARoleDirector : public core::Implements<core::IUpdatable> {
public:
    void Update(float deltaTime) final;
    virtual void UpdateRoles() = 0;

private:
    static constexpr float TimeToUpdate = 3; // seconds between two updates
    float _secondsLeft = TimeToUpdate;
};

/// Assigns the sniper role to up to two bots per team, as long as they carry a loaded sniper rifle. Resets the role of
/// all bots without one to Default.
class SniperRoleDirector final : public core::Extends<ARoleDirector> {
public:
    SniperRoleDirector(core::EntitiesContext& entities, IRoleHelper& roles, const weapons::IPlayerWeaponHelper& weapons)
        : _entities(entities), _roles(roles), _weapons(weapons) {}

    void UpdateRoles() override;

private:
    bool HoldsLoadedSniperRifle(core::EntityId bot) const;

    core::EntitiesContext& _entities;
    IRoleHelper& _roles;
    const weapons::IPlayerWeaponHelper& _weapons;
};

/// Divides each team's bots between defending the points it holds, usually with up to two bots for each point, and
/// capturing the others.
class CaptureRoleDirector final : public core::Extends<ARoleDirector> {
public:
    CaptureRoleDirector(core::EntitiesContext& entities, IRoleHelper& roles, const AiDominationHelper& points)
        : _entities(entities), _roles(roles), _points(points) {}

    void UpdateRoles() override;

private:
    EBotRole Choose(const AiComponent& bot, bool likesToDefend, game::EPlayerTeam team, int32_t held,
                    int32_t total) const;

    core::EntitiesContext& _entities;
    IRoleHelper& _roles;
    const AiDominationHelper& _points;
};

} // namespace bots
