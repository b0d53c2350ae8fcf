#pragma once

#include "battle/players/BodyView.h"
#include "battle/weapons/WeaponViews.h"
#include "core/engine/IPool.h"
#include "core/mediation/Updatables.h"
#include "platform/effects/Effects.h"
#include "platform/host/Host.h"
#include "players/character/Character.h"
#include "sandbox/Viewpoint.h"
#include "weapons/WeaponSignals.h"

// What bodies need of parts of the game that don't exist yet.

namespace sandbox {

/// Makes everything anew, and ends it with the match.
class Pool final : public core::Implements<core::IPool, core::IDisposable> {
public:
    explicit Pool(platform::Host& host) : _host(host), _root(host.Tree().Add("Pool")) {}

    platform::SceneObject& Spawn(std::string_view name) override { return _host.Templates().Create(name, *_root); }
    void Despawn(platform::SceneObject& object) override {
        object.SetActive(false);
        object.Destroy();
    }
    void Dispose() override {
        if (_root) { // it may have gone with its scene
            _root->Destroy();
        }
    }

private:
    platform::Host& _host;
    platform::Handle<platform::SceneObject> _root;
};

/// Flashes at muzzles, and a bubble around who can't be hurt.
class Glows final : public core::Implements<core::IUpdatable, weapons::IWeaponAttackListener> {
public:
    Glows(core::EntitiesContext& entities, const battle::IWeaponViewProvider& weapons, platform::Effects& effects,
          const Viewpoint& viewpoint)
        : _entities(entities), _weapons(weapons), _effects(effects), _viewpoint(viewpoint) {}

    void Update(float deltaTime) override;
    void OnWeaponAttack(const weapons::WeaponAttackSignal& signal) override;

private:
    core::EntitiesContext& _entities;
    const battle::IWeaponViewProvider& _weapons;
    platform::Effects& _effects;
    const Viewpoint& _viewpoint;
};

} // namespace sandbox
