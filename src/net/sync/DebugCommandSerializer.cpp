#include "net/sync/DebugCommandSerializer.h"

#include "core/config/Json.h"

namespace net {

using match::DebugCommand;

namespace {

constexpr const char* TypeMember = "$type";

/// Returns the type's name and module, as written in messages and recordings.
template <class T>
std::string NameOf() {
    if constexpr (std::same_as<T, core::EntityId>) {
        return "GameCommon.Identificators.EntityId, GameCommon";
    } else if constexpr (std::same_as<T, inventory::ItemId>) {
        return "Core.Inventory.ItemId, Logics";
    } else if constexpr (std::same_as<T, inventory::AbilityId>) {
        return "Core.Inventory.AbilityId, Logics";
    } else if constexpr (std::same_as<T, inventory::AttachmentId>) {
        return "Core.Inventory.AttachmentId, Logics";
    } else if constexpr (std::same_as<T, core::Vector3>) {
        return "btVector3, LinearMath";
    } else if constexpr (std::same_as<T, core::Quaternion>) {
        return "btQuaternion, LinearMath";
    } else {
        return core::Format("Core.Network.Debug.{0}, Logics", core::ShortTypeName<T>());
    }
}

/// Removes the module's name after the comma, which may have changed since a recording was made. The types themselves
/// must keep their names.
std::string_view WithoutModule(std::string_view name) {
    return name.substr(0, name.find(','));
}

template <class T>
bool IsCalled(const core::JsonNode& type) {
    return WithoutModule(type.Text()) == WithoutModule(NameOf<T>());
}

template <class T, class F>
void ForEachField(T& value, F use) {
    if constexpr (boost::describe::has_describe_members<std::remove_const_t<T>>::value) {
        using Fields = boost::describe::describe_members<std::remove_const_t<T>, boost::describe::mod_any_access>;
        boost::mp11::mp_for_each<Fields>([&](auto field) { use(field.name, value.*field.pointer); });
    } else { // a vector or a quaternion
        constexpr const char* Names[] = {"X", "Y", "Z", "W"};
        constexpr int Count = std::is_base_of_v<btVector3, T> ? 3 : 4;
        for (int i = 0; i < Count; ++i) {
            use(Names[i], value[i]);
        }
    }
}

/// Whether a type is written as an object that names its type. PlayerInfo is written without type names, as in
/// recordings.
template <class T>
constexpr bool IsObject = std::is_class_v<T> && !std::same_as<T, std::string> && !std::same_as<T, players::PlayerInfo>;

template <class T>
void Write(core::JsonWriter& writer, const T& value) {
    if constexpr (IsObject<T>) {
        writer.BeginObject();
        writer.Key(TypeMember);
        writer.Text(NameOf<T>());
        ForEachField(value, [&](const char* name, const auto& field) {
            writer.Key(name);
            Write(writer, field);
        });
        writer.EndObject();
    } else {
        core::JsonTraits<T>::Write(writer, value);
    }
}

template <class T>
void Read(const core::JsonNode& node, T& value, float maxNumber) {
    if constexpr (IsObject<T>) {
        if (const auto type = node.Find(TypeMember); type && !IsCalled<T>(*type)) {
            type->Fail("unexpected type");
        }
        ForEachField(value, [&](const char* name, auto& field) {
            if (const auto member = node.Find(name)) {
                Read(*member, field, maxNumber);
            }
        });
    } else {
        core::JsonTraits<T>::Read(node, value, core::EJsonRead::Replace);
        if constexpr (std::is_floating_point_v<T>) {
            if (!(std::abs(value) <= maxNumber)) { // the negated comparison also rejects NaN
                node.Fail("the number is too large");
            }
        }
    }
}

} // namespace

DebugCommandDtoC2S DebugCommandSerializer::Serialize(const DebugCommand& command) {
    core::JsonWriter writer(false, core::EJsonStyle::Sparse); // keeps the decimal point of whole numbers
    std::visit([&](const auto& one) { Write(writer, one); }, command);
    return {writer.Take()};
}

DebugCommand DebugCommandSerializer::Deserialize(const DebugCommandDtoC2S& message, float maxNumber) {
    constexpr const char* Source = "a debug command";
    const core::JsonValue root = core::ParseJson(message.CommandJson.value_or(""), Source);
    const core::JsonNode node(root, Source);
    const auto type = node.Find(TypeMember);
    std::optional<DebugCommand> command;
    boost::mp11::mp_for_each<boost::mp11::mp_transform<std::type_identity, DebugCommand>>(
        [&]<class T>(std::type_identity<T>) {
            if (type && !command && IsCalled<T>(*type)) {
                T read;
                Read(node, read, maxNumber);
                command = read;
            }
        });
    if (!command) {
        node.Fail("unknown command");
    }
    return *command;
}

} // namespace net
