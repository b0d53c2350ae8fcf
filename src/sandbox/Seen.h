#pragma once

#include "battle/cameras/Cameras.h"
#include "battle/players/BodyView.h"
#include "battle/weapons/WeaponViews.h"
#include "core/engine/IPool.h"
#include "core/mediation/Updatables.h"
#include "platform/effects/Effects.h"
#include "platform/host/Host.h"
#include "players/character/Character.h"
#include "sandbox/Viewpoint.h"
#include "shell/settings/Settings.h"
#include "weapons/WeaponSignals.h"

// What bodies need of parts of the game that don't exist yet.

namespace sandbox {

class SettingsStandIn final : public core::Implements<shell::IGameSettingsProvider, shell::ILocalPlayerProfileStorage> {
public:
    shell::GameSettingsData& Data() override { return _data; }
    void Save() override {}
    const std::string& PlayerNickname() const override { return _profile.PlayerNickname; }
    void SetPlayerNickname(const std::string& nickname) override { _profile.PlayerNickname = nickname; }
    const std::string& SkinName() const override { return _profile.SkinName; }
    void SetSkinName(const std::string& name) override { _profile.SkinName = name; }
    inventory::ERarity SkinRarity() const override { return _profile.SkinRarity; }
    void SetSkinRarity(inventory::ERarity rarity) override { _profile.SkinRarity = rarity; }
    bool PlayerIsTester() const override { return false; }

private:
    shell::GameSettingsData _data{.QualitySettings = 2};
    shell::PlayerProfileData _profile{"Ada", "Player"};
};

/// Makes everything anew, and ends it with the match.
class Pool final : public core::Implements<core::IPool, core::IDisposable> {
public:
    explicit Pool(platform::Host& host) : _host(host), _root(host.Tree().Add("Pool")) {}

    platform::SceneObject& Spawn(std::string_view name) override { return _host.Templates().Create(name, *_root); }
    void Despawn(platform::SceneObject& object) override {
        object.SetActive(false);
        object.Destroy();
    }
    void Dispose() override { _root->Destroy(); }

private:
    platform::Host& _host;
    platform::Handle<platform::SceneObject> _root;
};

/// Tells of the cameras that the sandbox has: the eyes, and all else.
class Cameras final : public core::Implements<battle::IMainCameraProvider, core::ILateUpdatable> {
public:
    Cameras(const Viewpoint& viewpoint, core::EntitiesContext& entities,
            battle::IPlayerViewsVisibilityHelper& visibility,
            const core::List<battle::ICameraSwitchedListener>& listeners)
        : _viewpoint(viewpoint), _entities(entities), _visibility(visibility), _listeners(listeners) {}

    platform::Camera& Get() const override { return _viewpoint.camera.Get<platform::Camera>(); }
    void LateUpdate(float deltaTime) override;

private:
    const Viewpoint& _viewpoint;
    core::EntitiesContext& _entities;
    battle::IPlayerViewsVisibilityHelper& _visibility;
    const core::List<battle::ICameraSwitchedListener>& _listeners;
    battle::CameraId _current;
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
