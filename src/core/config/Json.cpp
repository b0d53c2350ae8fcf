#include "core/config/Json.h"

namespace core {

namespace detail {

/// Whether the type is an id (a TextId), which readable JSON writes as plain text.
static bool IsId(std::span<const JsonField> fields) {
    return fields.size() == 1 && std::string_view(fields[0].name) == "_value";
}

void WriteJsonFields(JsonWriter& writer, const void* record, std::span<const JsonField> fields) {
    if (writer.IsReadable() && IsId(fields)) {
        return fields[0].write(writer, record);
    }
    writer.BeginObject();
    WriteJsonMembers(writer, record, fields);
    writer.EndObject();
}

void WriteJsonMembers(JsonWriter& writer, const void* record, std::span<const JsonField> fields) {
    for (const JsonField& field : fields) {
        writer.Member(field.name, [&] { field.write(writer, record); });
    }
}

void ReadJsonFields(const JsonNode& node, void* record, std::span<const JsonField> fields, EJsonRead mode) {
    if (node.IsText() && IsId(fields)) {
        return fields[0].read(node, record, mode);
    }
    for (const JsonField& field : fields) {
        const auto member = node.Find(field.name);
        if (!member || !field.read) {
            continue;
        }
        try {
            field.read(*member, record, mode);
        } catch (const FormatError& error) {
            if (!node.IsOutdated(error)) {
                throw;
            }
            LogJsonWarning(error.what());
        }
    }
    for (const JsonMember* member : node.UnusedMembers()) {
        std::vector<std::string_view> names;
        std::ranges::transform(fields, std::back_inserter(names), &JsonField::name);
        member->Suggestion = SuggestSimilarName(member->Key, names);
    }
}

void CheckJsonRequired(const JsonNode& record, std::span<const std::string_view> fields) {
    for (const std::string_view field : fields) {
        if (!record.Find(field)) {
            record.Fail(Format("the field '{0}' is missing", field));
        }
    }
}

void CheckJsonNumbers(const JsonNode& record, const JsonRange& range) {
    const auto check = [&](const JsonNode& value) {
        const bool isWithin = !value.IsNumber() || (value.Number() >= range.min && value.Number() <= range.max);
        if (!isWithin) {
            value.Fail(std::isinf(range.max) ? Format("expected at least {0}", range.min)
                                             : Format("expected {0} to {1}", range.min, range.max));
        }
    };
    const auto field = record.Find(range.field);
    if (field && field->IsList()) {
        for (size_t index = 0; index < field->ItemCount(); ++index) {
            check(field->Item(index));
        }
    } else if (field) {
        check(*field);
    }
}

} // namespace detail

void JsonTraits<std::vector<uint8_t>>::Read(const JsonNode& node, std::vector<uint8_t>& value, EJsonRead) {
    auto bytes = node.IsNull() ? std::vector<uint8_t>() : FromBase64(node.Text());
    if (!bytes) {
        node.Fail("expected bytes as Base64");
    }
    value = *std::move(bytes);
}

static void ReadComponent(const JsonNode& node, const char* key, float& component) {
    if (const auto member = node.Find(key)) {
        JsonTraits<float>::Read(*member, component, EJsonRead::Replace);
    }
}

static void WriteComponent(JsonWriter& writer, const char* key, float component) {
    writer.Member(key, [&] { writer.Number(component); });
}

void JsonTraits<Vector2>::Write(JsonWriter& writer, const Vector2& value) {
    writer.BeginObject();
    WriteComponent(writer, "x", value.x);
    WriteComponent(writer, "y", value.y);
    writer.EndObject();
}

void JsonTraits<Vector2>::Read(const JsonNode& node, Vector2& value, EJsonRead) {
    ReadComponent(node, "x", value.x);
    ReadComponent(node, "y", value.y);
}

void JsonTraits<Vector3>::Write(JsonWriter& writer, const Vector3& value) {
    writer.BeginObject();
    WriteComponent(writer, "x", value.x());
    WriteComponent(writer, "y", value.y());
    WriteComponent(writer, "z", value.z());
    writer.EndObject();
}

void JsonTraits<Vector3>::Read(const JsonNode& node, Vector3& value, EJsonRead) {
    ReadComponent(node, "x", value[0]);
    ReadComponent(node, "y", value[1]);
    ReadComponent(node, "z", value[2]);
}

void JsonTraits<Quaternion>::Write(JsonWriter& writer, const Quaternion& value) {
    writer.BeginObject();
    WriteComponent(writer, "x", value.x());
    WriteComponent(writer, "y", value.y());
    WriteComponent(writer, "z", value.z());
    WriteComponent(writer, "w", value.w());
    writer.EndObject();
}

void JsonTraits<Quaternion>::Read(const JsonNode& node, Quaternion& value, EJsonRead) {
    ReadComponent(node, "x", value[0]);
    ReadComponent(node, "y", value[1]);
    ReadComponent(node, "z", value[2]);
    ReadComponent(node, "w", value[3]);
}

namespace {

struct StoredCurve {
    float _startTime = 0;
    float _endTime = 0;
    CustomCurve::WrapMode _preWrapMode = CustomCurve::WrapMode::Clamp;
    CustomCurve::WrapMode _postWrapMode = CustomCurve::WrapMode::Clamp;
    std::vector<CustomCurve::KeyFrame> _buffer;
};
BOOST_DESCRIBE_STRUCT(StoredCurve, (), (_startTime, _endTime, _preWrapMode, _postWrapMode, _buffer))

} // namespace

void JsonTraits<CustomCurve>::Write(JsonWriter& writer, const CustomCurve& value) {
    JsonTraits<StoredCurve>::Write(
        writer, {value.StartTime(), value.EndTime(), value.PreWrapMode(), value.PostWrapMode(), value.KeyFrames()});
}

void JsonTraits<CustomCurve>::Read(const JsonNode& node, CustomCurve& value, EJsonRead) {
    StoredCurve stored;
    JsonTraits<StoredCurve>::Read(node, stored, EJsonRead::Replace);
    if (stored._buffer.empty()) {
        node.Fail("a curve needs at least one key");
    }
    value = CustomCurve(std::move(stored._buffer), stored._preWrapMode, stored._postWrapMode);
}

} // namespace core
