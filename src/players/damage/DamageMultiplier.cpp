/*
 * Keeps two parallel arrays, the base values and the operations that buffs have built up on them.
 * Get reads the operations and GetBase the base values. Each setter writes both arrays, which
 * discards the buffs of the types it sets. JSON stores only base values.
 */
#include "players/damage/DamageMultiplier.h"

#include "core/Errors.h"
#include "core/config/Json.h"
#include "core/text/Format.h"

namespace players {

namespace {

size_t IndexOf(inventory::EDamageType type) {
    // The enum value is the array index, so the types must be numbered from 0 without gaps, in the
    // order of AllDamageTypes. A negative value turns into a huge index and is rejected too.
    const auto index = static_cast<size_t>(type);
    if (index >= AllDamageTypes.size()) {
        throw core::KeyNotFoundError(core::Format("No multiplier for the damage type {0}.", type));
    }
    return index;
}

} // namespace

float DamageMultiplier::Get(inventory::EDamageType type) const {
    return _operations[IndexOf(type)].Value();
}

float DamageMultiplier::GetBase(inventory::EDamageType type) const {
    return _values[IndexOf(type)];
}

void DamageMultiplier::SetValues(float value) {
    _values.fill(value);
    _operations.fill(Operation(value));
}

void DamageMultiplier::SetValue(inventory::EDamageType type, float value) {
    _values[IndexOf(type)] = value;
    _operations[IndexOf(type)] = Operation(value);
}

void DamageMultiplier::ApplyOperation(inventory::EDamageType type, const Operation& operation) {
    ApplyOperation(std::span(&type, 1), operation);
}

void DamageMultiplier::ApplyOperation(std::span<const inventory::EDamageType> types, const Operation& operation) {
    // A type listed twice receives the operation twice.
    for (const inventory::EDamageType type : types) {
        Operation& own = _operations[IndexOf(type)];
        own = own + operation;
    }
}

void DamageMultiplier::MultiplyBy(float factor) {
    for (Operation& own : _operations) {
        // The base value stays as it was, so the factor is lost at the next SetValue, SetValues or
        // CopyValuesFrom.
        own.Final *= factor;
    }
}

void DamageMultiplier::CopyValuesFrom(const DamageMultiplier& source) {
    _values = source._values;
    for (size_t i = 0; i < _values.size(); ++i) {
        // This object's own buffs are dropped as well, not just left out of the copy.
        _operations[i] = Operation(_values[i]);
    }
}

std::string DamageMultiplier::ToText() const {
    std::string text;
    for (const Operation& operation : _operations) {
        text += (text.empty() ? "" : ",") + core::ToText(operation.Value());
    }
    return text;
}

} // namespace players

namespace core {

void JsonTraits<players::DamageMultiplier>::Write(JsonWriter& writer, const players::DamageMultiplier& value) {
    writer.BeginObject();
    for (const inventory::EDamageType type : players::AllDamageTypes) {
        writer.Key(ToText(type));
        writer.Number(value.GetBase(type));
    }
    writer.EndObject();
}

void JsonTraits<players::DamageMultiplier>::Read(const JsonNode& node, players::DamageMultiplier& value, EJsonRead) {
    for (const inventory::EDamageType type : players::AllDamageTypes) {
        if (const std::optional<JsonNode> factor = node.Find(ToText(type))) {
            float number = 0;
            JsonTraits<float>::Read(*factor, number, EJsonRead::Replace);
            // Types found in the node lose their buffs here, while missing types keep both value
            // and buffs.
            value.SetValue(type, number);
        }
    }
}

} // namespace core
