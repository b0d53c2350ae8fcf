#pragma once

#include "inventory/ItemKinds.h"
#include "players/character/Operation.h"

#include <array>
#include <span>

namespace players {

inline constexpr std::array AllDamageTypes = {inventory::EDamageType::Ballistic, inventory::EDamageType::Energy,
                                              inventory::EDamageType::Contact, inventory::EDamageType::Explosive,
                                              inventory::EDamageType::NonBlocking};

/// A factor per damage type: a base value and the changes made by buffs. Main thread only.
class DamageMultiplier {
public:
    explicit DamageMultiplier(float value = 1) { SetValues(value); }

    float Get(inventory::EDamageType type) const;

    /// Sets the base values and removes the effects of buffs.
    void SetValues(float value);
    void SetValue(inventory::EDamageType type, float value);

    void ApplyOperation(inventory::EDamageType type, const Operation& operation);
    void ApplyOperation(std::span<const inventory::EDamageType> types, const Operation& operation);
    /// Multiplies the values, including the effects of buffs. ApplyOperation would add the factor as a percentage
    /// instead.
    void MultiplyBy(float factor);

    /// Copies the source's base values, without its buffs.
    void CopyValuesFrom(const DamageMultiplier& source);

    /// Returns the value without buffs.
    float GetBase(inventory::EDamageType type) const;

    /// Returns the factors in the order of the damage types, e.g. "1,1,1,1,1".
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

/// Stores each base value under the name of its damage type. Reading leaves missing types unchanged.
template <>
struct JsonTraits<players::DamageMultiplier> {
    static void Write(JsonWriter& writer, const players::DamageMultiplier& value);
    static void Read(const JsonNode& node, players::DamageMultiplier& value, EJsonRead mode);
};

} // namespace core
