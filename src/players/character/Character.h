#pragma once

#include "core/entities/EntityIdDatabase.h"
#include "players/auras/Auras.h"
#include "players/character/CharacterModel.h"

namespace players {

enum class ECharacterStatus { Dead, Alive, Expire };
BOOST_DESCRIBE_ENUM(ECharacterStatus, Dead, Alive, Expire)

/// Component: the life of a player in numbers. Only ICharacterController changes health, armour, stamina, charge and
/// buffs.
struct Character {
    ECharacterStatus Status = ECharacterStatus::Dead;
    bool HasLived = false; // comes to life in the frame after it was added
    bool IsRespawnActive = false;
    float RespawnDelay = 0; // seconds left
    float Health = 0;
    float Armor = 0;
    float Stamina = 0;
    float AbilityCharge = 0;
    CharacterModel BaseModel;                 // without buffs
    players::BuffedCharacter BuffedCharacter; // the working copy that buffs change
    CharacterModel CurrentModel;              // with buffs: what every rule reads
    bool IsModelReset = false;                // came to life since buffs last reached the current model
    std::vector<DamageEntry> DamageReceived;  // waits for the damage system
    std::vector<DamageEntry> DamageApplied;   // since the character came to life, oldest first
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
/// Whether a character lives no more. Who has just been added doesn't live yet, and hasn't fallen either.
inline bool HasDied(const Character& character) {
    return IsDead(character) && character.HasLived;
}
inline bool IsFriend(const Character& current, const Character& other) {
    return other.Team != EPlayerTeam::None && other.Team == current.Team;
}

/// A fraction, 0 to 1.
float GetHealthPercent(const Character& character);
float GetArmorPercent(const Character& character);
bool GetAbilityIsCharged(const Character& character);
int GetAbilityUsesCount(const Character& character);

/// The player's character; an entity without one is an error.
Character& GetCharacter(const core::EntitiesContext& entities, core::EntityId playerId);

bool IsFriend(const ICharacterDatabase& characters, core::EntityId current, core::EntityId other);
bool IsAlive(const ICharacterDatabase& characters, core::EntityId current);

class ICharacterController {
public:
    virtual ~ICharacterController() = default;

    /// Makes a character alive, with everything at its maximum and no damage remembered. The ability charge stays.
    virtual void Init(core::EntityId playerId) = 0;

    /// Buffs take effect when the current model is next rebuilt.
    virtual void AddBuff(core::EntityId playerId, std::shared_ptr<IBuff> buff) = 0;
    virtual void RemoveBuff(core::EntityId playerId, std::shared_ptr<IBuff> buff) = 0;

    /// Whether an active aura or buff is of the type, or derived from it.
    template <class T>
    bool HasAura(core::EntityId playerId) const {
        return std::ranges::any_of(Get(playerId).Auras.List, IsA<T, IAura>);
    }
    template <class T>
    bool HasBuff(core::EntityId playerId) const {
        return std::ranges::any_of(Get(playerId).Buffs.List, IsA<T, IBuff>);
    }

    /// Scaled by the character's HealthRestoreMultiplier. Every Add keeps between 0 and the maximum, every Set only
    /// from falling below 0.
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
