#pragma once

#include "inventory/ItemKinds.h"
#include "players/character/Operation.h"

#include <array>
#include <span>

namespace players {

inline constexpr std::array AllDamageTypes = {inventory::EDamageType::Ballistic, inventory::EDamageType::Energy,
                                              inventory::EDamageType::Contact, inventory::EDamageType::Explosive,
                                              inventory::EDamageType::NonBlocking};

/// A factor for each damage type: a base value, and what buffs make of it. Main thread only.
class DamageMultiplier {
public:
    explicit DamageMultiplier(float value = 1) { SetValues(value); }

    float Get(inventory::EDamageType type) const;

    /// New base values, without buffs.
    void SetValues(float value);
    void SetValue(inventory::EDamageType type, float value);

    void ApplyOperation(inventory::EDamageType type, const Operation& operation);
    void ApplyOperation(std::span<const inventory::EDamageType> types, const Operation& operation);
    /// Multiplies all that buffs have made of it so far. As an operation, a factor would be added as a percentage.
    void MultiplyBy(float factor);

    /// Takes the source's base values; its buffs stay behind.
    void CopyValuesFrom(const DamageMultiplier& source);

    /// The value without buffs.
    float GetBase(inventory::EDamageType type) const;

    /// The factors in the order of the damage types: "1,1,1,1,1".
    std::string ToText() const;

private:
    std::array<float, AllDamageTypes.size()> _values;
    std::array<Operation, AllDamageTypes.size()> _operations;
};

} // namespace players

namespace core {

class JsonNode;
class JsonWriter;
enum class EJsonRead;
template <class T>
struct JsonTraits;

/// The base values by the names of their types. A type that is not listed keeps its value.
template <>
struct JsonTraits<players::DamageMultiplier> {
    static void Write(JsonWriter& writer, const players::DamageMultiplier& value);
    static void Read(const JsonNode& node, players::DamageMultiplier& value, EJsonRead mode);
};

} // namespace core
