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

// What abilities and auras let one see on a player.

namespace battle {

using CharacterVfxId = core::TextId<struct CharacterVfxIdTag>;

enum class CharacterVfxAttachMode { AllPlayers, OnlyLocalPlayer, WithoutLocalPlayer };

/// An object from the pool, at some place of the body.
struct VfxTemplate {
    std::string Name;
    EAttachPointKeys AttachPoint = EAttachPointKeys::BodyCenter;
};
/// A material in the place of what body and weapon are made of.
struct VfxSwapMaterial {
    platform::Material Material;
};
/// A material over what body and weapon are made of.
struct VfxAddMaterial {
    platform::Material Material;
};

struct CharacterVfxSettings {
    CharacterVfxId Id;
    CharacterVfxAttachMode Mode = CharacterVfxAttachMode::AllPlayers;
    std::variant<VfxTemplate, VfxSwapMaterial, VfxAddMaterial> Looks;
};

/// The behaviour of an object from the pool that comes and goes softly.
class ICharacterVfxBehaviour {
public:
    virtual ~ICharacterVfxBehaviour() = default;
    virtual void Activate() = 0;
    /// Ends the effect, and calls back once it is out of sight.
    virtual void Deactivate(std::function<void()> callback) = 0;
};

/// An effect stays until it was detached as often as it was attached.
class ICharacterVfxService {
public:
    virtual ~ICharacterVfxService() = default;
    virtual void AttachVfxEffect(core::EntityId playerId, const CharacterVfxSettings& settings) = 0;
    virtual void DetachVfxEffect(core::EntityId playerId, const CharacterVfxSettings& settings) = 0;
};

/// A renderer with another material, and what it was made of before.
struct ChangedRenderer {
    platform::Handle<platform::MeshView> Renderer;
    platform::Material Former;
};

struct CharacterVfxAttachData {
    CharacterVfxSettings VfxSettings;
    int32_t EffectCounter = 1; // of those who want it
    platform::Handle<platform::SceneObject> VfxSceneObject;
    std::vector<ChangedRenderer> Body;
    std::vector<ChangedRenderer> Weapon;
};

/// Component: the effects that are on a player.
struct CharacterVfxData {
    core::Dictionary<CharacterVfxId, CharacterVfxAttachData> Dict;
};

/// Materials go with the player from weapon to weapon.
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
    bool IsAdmitted(core::EntityId playerId, CharacterVfxAttachMode mode) const;
    void Show(core::EntityId playerId, CharacterVfxAttachData& effect);
    void Hide(CharacterVfxAttachData& effect);
    void ShowOnWeapon(core::EntityId playerId, CharacterVfxAttachData& effect) const;

    core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    core::IPool& _pool;
};

/// Lets an effect follow some state of the players, however often that is told.
class CharacterVfxSwitch {
public:
    CharacterVfxSwitch(ICharacterVfxService& service, CharacterVfxSettings settings)
        : _service(service), _settings(std::move(settings)) {}

    /// Whether this changed anything.
    bool Set(core::EntityId playerId, bool isOn);

private:
    ICharacterVfxService& _service;
    const CharacterVfxSettings _settings;
    std::vector<core::EntityId> _players; // who have it
};

} // namespace battle
