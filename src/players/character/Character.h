#pragma once

#include "core/entities/EntityIdDatabase.h"
#include "players/auras/Auras.h"
#include "players/character/CharacterModel.h"

namespace players {

enum class ECharacterStatus { Dead, Alive, Expire };
BOOST_DESCRIBE_ENUM(ECharacterStatus, Dead, Alive, Expire)

/// Component: a player's health, stats and effects. Change health, armour, stamina, charge and buffs through
/// ICharacterController.
struct Character {
    ECharacterStatus Status = ECharacterStatus::Dead;
    bool HasLived = false; // whether the character has spawned at least once
    bool IsRespawnActive = false;
    float RespawnDelay = 0; // seconds left until the respawn
    float Health = 0;
    float Armor = 0;
    float Stamina = 0;
    float AbilityCharge = 0;
    CharacterModel BaseModel;                 // without buffs
    players::BuffedCharacter BuffedCharacter; // working copy that buffs modify
    CharacterModel CurrentModel;              // with buffs; game rules read this one
    bool IsModelReset = false; // CurrentModel must be rebuilt; after a spawn, it doesn't include buffs yet
    std::vector<DamageEntry> DamageReceived; // queued for the damage system
    std::vector<DamageEntry> DamageApplied;  // damage taken since the last spawn, oldest first
    AurasList Auras;
    BuffsList Buffs;
    EPlayerTeam Team = EPlayerTeam::None;
};

using ICharacterDatabase = core::IEntityIdDatabase<Character>;

inline bool IsDead(const Character& character) {
    return character.Status == ECharacterStatus::Dead;
}
inline bool IsAlive(const Character& character) {
    return !IsDead(character);
}
/// Whether a character has spawned and is now dead. New characters are dead too, but haven't died.
inline bool HasDied(const Character& character) {
    return IsDead(character) && character.HasLived;
}
/// Whether damage doesn't affect a character at the moment, e.g. just after a spawn.
inline bool IsInvulnerable(const Character& character) {
    return character.CurrentModel.Invulnerability > 0;
}
inline bool IsFriend(const Character& current, const Character& other) {
    return other.Team != EPlayerTeam::None && other.Team == current.Team;
}

/// Returns health as a fraction of the maximum.
float GetHealthPercent(const Character& character);
float GetArmorPercent(const Character& character);
bool GetAbilityIsCharged(const Character& character);
int GetAbilityUsesCount(const Character& character);

/// Returns the player's character; throws if there is none.
Character& GetCharacter(const core::EntitiesContext& entities, core::EntityId playerId);

bool IsFriend(const ICharacterDatabase& characters, core::EntityId current, core::EntityId other);
bool IsAlive(const ICharacterDatabase& characters, core::EntityId current);

class ICharacterController {
public:
    virtual ~ICharacterController() = default;

    /// Brings a character to life with full health, armour and stamina, and clears its damage history. Keeps the
    /// ability charge.
    virtual void Init(core::EntityId playerId) = 0;

    /// Adding or removing a buff takes effect when the character's CurrentModel is next rebuilt.
    virtual void AddBuff(core::EntityId playerId, std::shared_ptr<IBuff> buff) = 0;
    virtual void RemoveBuff(core::EntityId playerId, std::shared_ptr<IBuff> buff) = 0;

    /// HasAura and HasBuff return whether the player has an active aura or buff of type T, or of a type derived from
    /// it.
    template <class T>
    bool HasAura(core::EntityId playerId) const {
        return std::ranges::any_of(Get(playerId).Auras.List, IsA<T, IAura>);
    }
    template <class T>
    bool HasBuff(core::EntityId playerId) const {
        return std::ranges::any_of(Get(playerId).Buffs.List, IsA<T, IBuff>);
    }

    /// Adds health, scaled by the character's HealthRestoreMultiplier. Every Add function keeps the result between 0
    /// and the maximum; the Set functions only prevent negative values.
    virtual void AddHealth(core::EntityId playerId, float value) = 0;
    virtual void AddHealthDirect(core::EntityId playerId, float value) = 0;
    virtual void SetHealth(core::EntityId playerId, float value) = 0;
    virtual void AddStamina(core::EntityId playerId, float value) = 0;
    virtual void SetStamina(core::EntityId playerId, float value) = 0;
    virtual void AddArmor(core::EntityId playerId, float value) = 0;
    virtual void SetArmor(core::EntityId playerId, float value) = 0;
    virtual void AddAbilityCharge(core::EntityId playerId, float charge, bool updateNetComponent) = 0;

protected:
    virtual Character& Get(core::EntityId playerId) const = 0;

private:
    template <class T, class TBase>
    static bool IsA(const std::shared_ptr<TBase>& item) {
        return dynamic_cast<const T*>(item.get()) != nullptr;
    }
};

} // namespace players
