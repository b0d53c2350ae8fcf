#pragma once

#include "battle/players/BodyView.h"
#include "battle/players/LocalPlayer.h"
#include "battle/weapons/WeaponViews.h"
#include "core/engine/IPool.h"
#include "core/entities/EntitiesContext.h"
#include "core/ids/TextId.h"
#include "players/signals/PlayerListeners.h"
#include "weapons/WeaponSignals.h"

#include <functional>
#include <variant>

// Visual effects of abilities and auras on players.

namespace battle {

using CharacterVfxId = core::TextId<struct CharacterVfxIdTag>;

enum class CharacterVfxAttachMode { AllPlayers, OnlyLocalPlayer, WithoutLocalPlayer };

/// A pooled object, attached to a point on the body.
struct VfxTemplate {
    std::string Name;
    EAttachPointKeys AttachPoint = EAttachPointKeys::BodyCenter;
};
/// A material that replaces the materials of the body and the weapon.
struct VfxSwapMaterial {
    platform::Material Material;
};
/// A material layered over the body and the weapon.
struct VfxAddMaterial {
    platform::Material Material;
};

struct CharacterVfxSettings {
    CharacterVfxId Id;
    CharacterVfxAttachMode Mode = CharacterVfxAttachMode::AllPlayers;
    std::variant<VfxTemplate, VfxSwapMaterial, VfxAddMaterial> Visual;
};

/// The behaviour of a pooled object that fades in and out.
class ICharacterVfxBehaviour {
public:
    virtual ~ICharacterVfxBehaviour() = default;
    virtual void Activate() = 0;
    /// Ends the effect and calls back once it has faded out.
    virtual void Deactivate(std::function<void()> callback) = 0;
};

/// Attaches effects to players. An effect stays until it has been detached as often as it was attached.
class ICharacterVfxService {
public:
    virtual ~ICharacterVfxService() = default;
    virtual void AttachVfxEffect(core::EntityId playerId, const CharacterVfxSettings& settings) = 0;
    virtual void DetachVfxEffect(core::EntityId playerId, const CharacterVfxSettings& settings) = 0;
};

/// A renderer with a changed material, and its original material.
struct ChangedRenderer {
    platform::Handle<platform::MeshView> Renderer;
    platform::Material Original;
};

struct CharacterVfxAttachData {
    CharacterVfxSettings VfxSettings;
    int32_t EffectCounter = 1; // number of times the effect is currently attached
    platform::Handle<platform::SceneObject> VfxSceneObject;
    std::vector<ChangedRenderer> Body;
    std::vector<ChangedRenderer> Weapon;
};

/// Component: the effects on a player.
struct CharacterVfxData {
    core::Dictionary<CharacterVfxId, CharacterVfxAttachData> Dict;
};

/// Attaches objects to bodies and changes materials. Material effects stay with the player across weapon changes.
class CharacterVfxService final
    : public core::Implements<ICharacterVfxService, weapons::IWeaponChangedListener, weapons::IWeaponSheathedListener,
                              players::IPlayerRemovedListener> {
public:
    CharacterVfxService(core::EntitiesContext& entities, const ILocalPlayerProvider& localPlayer, core::IPool& pool)
        : _entities(entities), _localPlayer(localPlayer), _pool(pool) {}

    void AttachVfxEffect(core::EntityId playerId, const CharacterVfxSettings& settings) override;
    void DetachVfxEffect(core::EntityId playerId, const CharacterVfxSettings& settings) override;

    void OnWeaponChanged(const weapons::WeaponChangedSignal& signal) override;
    void OnWeaponSheathed(const weapons::WeaponSheathedSignal& signal) override;
    void OnPlayerRemoved(const players::PlayerRemovedSignal& signal) override;

private:
    bool IsVisibleOn(core::EntityId playerId, CharacterVfxAttachMode mode) const;
    void Show(core::EntityId playerId, CharacterVfxAttachData& effect);
    void Hide(CharacterVfxAttachData& effect);
    void ShowOnWeapon(core::EntityId playerId, CharacterVfxAttachData& effect) const;

    core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    core::IPool& _pool;
};

/// Switches an effect on and off for individual players. Ignores repeated notifications of the same state.
class CharacterVfxSwitch {
public:
    CharacterVfxSwitch(ICharacterVfxService& service, CharacterVfxSettings settings)
        : _service(service), _settings(std::move(settings)) {}

    /// Returns false if the effect was already in the requested state.
    bool Set(core::EntityId playerId, bool isOn);

private:
    ICharacterVfxService& _service;
    const CharacterVfxSettings _settings;
    std::vector<core::EntityId> _players; // players with the effect
};

} // namespace battle
