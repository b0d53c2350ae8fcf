/*
 * Converts physics scenes to JSON text and back, and lists mistakes in scenes made of walls.
 * Tables named Fields pair the members of each record with their keys, and one generic pair of
 * functions uses them in both directions. Colliders and the mesh dictionary have traits of their
 * own, because their text is laid out differently from their structs. FindWallMistakes needs the
 * text as well as the scene that was read from it, since the two are compared by index.
 */
#include "physics/scene/SceneText.h"

#include "core/config/Json.h"

#include <boost/uuid/uuid_io.hpp>

namespace {

using core::EJsonRead;
using core::JsonNode;
using core::JsonTraits;
using core::JsonWriter;
using core::detail::JsonField;

// Extracts the record type from a pointer to member, so that Field needs only the member: for
// &PhysMatInfo::Name, Type is PhysMatInfo.
template <class>
struct RecordOf;
template <class TRecord, class TValue>
struct RecordOf<TValue TRecord::*> {
    using Type = TRecord;
};

/// Describes a member of a record and its key in the text.
template <auto Member>
constexpr JsonField Field(const char* key) {
    return core::detail::JsonMemberField<typename RecordOf<decltype(Member)>::Type, Member>(key);
}

/// The keys of a record, in the order in which they are written.
template <class T>
constexpr std::array<JsonField, 0> Fields{};

// Reads and writes any record through its Fields table. A type without a specialized table would
// use the empty one, so its members would be neither written nor read.
template <class T>
struct KeyedJsonTraits {
    static void Write(JsonWriter& writer, const T& record) {
        core::detail::WriteJsonFields(writer, &record, Fields<T>);
    }
    static void Read(const JsonNode& node, T& record, EJsonRead mode) {
        core::detail::ReadJsonFields(node, &record, Fields<T>, mode);
    }
};

} // namespace

using namespace physics;

template <>
struct core::JsonTraits<Guid> {
    static void Write(JsonWriter& writer, const Guid& guid) { writer.Text(to_string(guid)); }
    // ParseGuid accepts only the 36-character form that to_string produces, and throws for other
    // text.
    static void Read(const JsonNode& node, Guid& guid, EJsonRead) { guid = ParseGuid(node.Text()); }
};

template <>
struct core::JsonTraits<PhysTransformInfo> : KeyedJsonTraits<PhysTransformInfo> {};
template <>
struct core::JsonTraits<PhysRigidbodyInfo> : KeyedJsonTraits<PhysRigidbodyInfo> {};
template <>
struct core::JsonTraits<PhysMatInfo> : KeyedJsonTraits<PhysMatInfo> {};
template <>
struct core::JsonTraits<PhysMeshInfo> : KeyedJsonTraits<PhysMeshInfo> {};

/// Writes a collider as a single object: the kind of its shape, then its own members, then those of the shape.
template <>
struct core::JsonTraits<PhysColliderInfo> {
    // Only declared here, because the bodies use the Fields tables of the collider and its shapes.
    // Those are specialized further down, and a specialization must be declared before its first
    // use.
    static void Write(JsonWriter& writer, const PhysColliderInfo& collider);
    static void Read(const JsonNode& node, PhysColliderInfo& collider, EJsonRead mode);
};

/// Meshes are written as a list, because each one contains its own id.
template <>
struct core::JsonTraits<decltype(PhysSceneInfo::PhysMeshInfos)> {
    static void Write(JsonWriter& writer, const decltype(PhysSceneInfo::PhysMeshInfos)& meshes) {
        writer.BeginArray();
        for (const auto& [id, mesh] : meshes) {
            JsonTraits<PhysMeshInfo>::Write(writer, mesh);
        }
        writer.EndArray();
    }
    // Adds to what `meshes` already holds, which is nothing when SceneText::Read starts with a new
    // scene. The key of each entry is taken from the mesh itself.
    static void Read(const JsonNode& node, decltype(PhysSceneInfo::PhysMeshInfos)& meshes, EJsonRead mode) {
        for (size_t i = 0; i < node.ItemCount(); ++i) {
            PhysMeshInfo mesh;
            JsonTraits<PhysMeshInfo>::Read(node.Item(i), mesh, mode);
            // The same check as in the binary reader, so neither format lets through a triangle
            // that refers to a missing vertex.
            mesh.CheckTriangles();
            const Guid id = mesh.MeshId;
            meshes.Add(id, std::move(mesh));
        }
    }
};

namespace {

// The keys are spelled out separately from the members, so renaming a member in C++ leaves the
// text format as it is.
template <>
constexpr std::array Fields<PhysTransformInfo>{Field<&PhysTransformInfo::Name>("_name"),
                                               Field<&PhysTransformInfo::InsideId>("_insideId"),
                                               Field<&PhysTransformInfo::Position>("_position"),
                                               Field<&PhysTransformInfo::Rotation>("_rotation"),
                                               Field<&PhysTransformInfo::ParentInsideId>("_parentInsideId"),
                                               Field<&PhysTransformInfo::Layer>("_layer"),
                                               Field<&PhysTransformInfo::Tag>("_tag"),
                                               Field<&PhysTransformInfo::Scale>("_scale"),
                                               Field<&PhysTransformInfo::IsStatic>("_isStatic")};

// The order here is independent of the binary format, which stores the mass after both flags.
template <>
constexpr std::array Fields<PhysRigidbodyInfo>{
    Field<&PhysRigidbodyInfo::TransformId>("_transformID"), Field<&PhysRigidbodyInfo::Mass>("_mass"),
    Field<&PhysRigidbodyInfo::UseGravity>("_useGravity"), Field<&PhysRigidbodyInfo::IsKinematic>("_isKinematic"),
    Field<&PhysRigidbodyInfo::FreezeMask>("_freezeMask")};

template <>
constexpr std::array Fields<PhysMatInfo>{Field<&PhysMatInfo::Name>("_name"),
                                         Field<&PhysMatInfo::StaticFriction>("_staticFriction"),
                                         Field<&PhysMatInfo::DynamicFriction>("_dynamicFriction"),
                                         Field<&PhysMatInfo::Bounciness>("_bounciness"),
                                         Field<&PhysMatInfo::FrictionCombine>("_frictionCombine"),
                                         Field<&PhysMatInfo::BouncinessCombine>("_bouncinessCombine")};

template <>
constexpr std::array Fields<PhysMeshInfo>{Field<&PhysMeshInfo::Name>("_name"), Field<&PhysMeshInfo::MeshId>("_meshId"),
                                          Field<&PhysMeshInfo::Vertices>("_vertices"),
                                          Field<&PhysMeshInfo::Indices>("_indices"),
                                          Field<&PhysMeshInfo::Normals>("_normals")};

// "_syncToView" is always written as false, and never read.
template <>
constexpr std::array Fields<PhysColliderInfo>{
    Field<&PhysColliderInfo::TransformId>("_transformID"), Field<&PhysColliderInfo::IsTrigger>("_isTrigger"),
    Field<&PhysColliderInfo::EBodyLimb>("_eBodyLimb"), Field<&PhysColliderInfo::PhysMatName>("_physMatName"),
    JsonField{"_syncToView", [](JsonWriter& writer, const void*) { writer.Bool(false); }, nullptr}};

template <>
constexpr std::array Fields<PhysColliderBoxInfo>{Field<&PhysColliderBoxInfo::Center>("_center"),
                                                 Field<&PhysColliderBoxInfo::Size>("_size")};

template <>
constexpr std::array Fields<PhysColliderCapsuleInfo>{
    Field<&PhysColliderCapsuleInfo::Center>("_center"), Field<&PhysColliderCapsuleInfo::Radius>("_radius"),
    Field<&PhysColliderCapsuleInfo::Height>("_height"), Field<&PhysColliderCapsuleInfo::Direction>("_direction")};

template <>
constexpr std::array Fields<PhysColliderMeshInfo>{Field<&PhysColliderMeshInfo::MeshGuid>("_meshGuid")};

template <>
constexpr std::array Fields<PhysColliderSphereInfo>{Field<&PhysColliderSphereInfo::Center>("_center"),
                                                    Field<&PhysColliderSphereInfo::Radius>("_radius")};

template <>
constexpr std::array Fields<PhysSceneInfo>{
    Field<&PhysSceneInfo::Transforms>("_transforms"), Field<&PhysSceneInfo::Colliders>("_colliders"),
    Field<&PhysSceneInfo::Rigidbodies>("_rigidbodies"), Field<&PhysSceneInfo::PhysMatInfos>("_physMatInfos"),
    Field<&PhysSceneInfo::PhysMeshInfos>("_physMeshInfos")};

constexpr const char* KindKey = "_kind";
// Must have one name per type in PhysColliderInfo::Kinds, in the same order, because the variant's
// index selects the name: index 2 gives "Mesh".
constexpr std::array KindNames{"Box", "Capsule", "Mesh", "Sphere"};

/// Creates an empty shape of the given kind. Returns false if the kind is unknown.
template <size_t Kind = 0>
bool MakeShape(const std::string& name, PhysColliderInfo::Kinds& shape) {
    // emplace needs the index at compile time, so the function tries one kind per instantiation.
    // "Mesh" fails for 0 and 1 and matches at 2; an unknown name gets to 4, where this branch ends
    // the recursion before KindNames is read out of range.
    if constexpr (Kind == KindNames.size()) {
        return false;
    } else if (name != KindNames[Kind]) {
        return MakeShape<Kind + 1>(name, shape);
    } else {
        shape.emplace<Kind>();
        return true;
    }
}

} // namespace

void core::JsonTraits<PhysColliderInfo>::Write(JsonWriter& writer, const PhysColliderInfo& collider) {
    writer.BeginObject();
    writer.Key(KindKey);
    writer.Text(KindNames[collider.Shape.index()]);
    // Adds the members to the object opened above. The shape's members follow in that same object,
    // so a sphere's "_center" and "_radius" stand beside "_transformID" rather than in a nested
    // object.
    core::detail::WriteJsonMembers(writer, &collider, Fields<PhysColliderInfo>);
    std::visit([&]<class T>(const T& shape) { core::detail::WriteJsonMembers(writer, &shape, Fields<T>); },
               collider.Shape);
    writer.EndObject();
}

void core::JsonTraits<PhysColliderInfo>::Read(const JsonNode& node, PhysColliderInfo& collider, EJsonRead mode) {
    // The kind has to be known first, because it decides which type the variant holds and so which
    // keys are read below.
    const auto kind = node.Find(KindKey);
    if (!kind) {
        node.Fail("the collider has no type");
    }
    if (!MakeShape(kind->Text(), collider.Shape)) {
        kind->Fail("Unexpected collider type " + kind->Text());
    }
    core::detail::ReadJsonFields(node, &collider, Fields<PhysColliderInfo>, mode);
    // Second pass over the same node, now with the table of the shape that MakeShape created. The
    // lambda takes the shape by reference, so the values end up in the collider.
    std::visit([&]<class T>(T& shape) { core::detail::ReadJsonFields(node, &shape, Fields<T>, mode); }, collider.Shape);
}

namespace physics::SceneText {

std::string Write(const PhysSceneInfo& scene) {
    JsonWriter writer(true, core::EJsonStyle::Full, LineDepth);
    KeyedJsonTraits<PhysSceneInfo>::Write(writer, scene);
    return writer.Take() + "\n";
}

PhysSceneInfo Read(std::string_view text, std::string_view sourceName) {
    const core::JsonValue root = core::ParseJson(text, sourceName);
    // A named variable because the node gets its address; declared before the node, it also
    // outlives it.
    const core::JsonListener listener = core::LogJsonWarning;
    const JsonNode node(root, sourceName, &listener);
    PhysSceneInfo scene;
    KeyedJsonTraits<PhysSceneInfo>::Read(node, scene, EJsonRead::Replace);
    // Has to come last: only after all records have been read is it known which members nobody
    // asked for.
    node.WarnUnusedMembers();
    return scene;
}

// `scene` must have been read from this same `text`, or indexes and line numbers won't match.
// Returns all mistakes instead of stopping at the first, those of transforms before those of
// colliders, and an empty list if there are none.
std::vector<std::string> FindWallMistakes(std::string_view text, const PhysSceneInfo& scene) {
    // Metres. The minimap shows all walls, so a distant one would shrink the rest.
    constexpr float MaxDistance = 100;
    // Compared with the diagonal of the scaled box, not its longest edge. A box of 300 by 400 by 1
    // has a diagonal just above 500 and is reported.
    constexpr float MaxSize = 500;
    const core::JsonValue root = core::ParseJson(text, "");
    const JsonNode file(root, "");
    std::vector<std::string> mistakes;
    const auto expect = [&](bool isValid, const std::string& mistake) {
        if (!isValid) {
            // The line is looked up from the message itself, so each message has to begin with its
            // place in the file, such as "_transforms[3]".
            mistakes.push_back(core::Format("{0} (line {1})", mistake, core::LineAt(root, mistake)));
        }
    };
    const auto isPositive = [](const core::Vector3& size) { return size.x() > 0 && size.y() > 0 && size.z() > 0; };
    for (size_t index = 0; index < scene.Transforms.size(); ++index) {
        const PhysTransformInfo& wall = scene.Transforms[index];
        const std::string at = core::Format("_transforms[{0}]: '{1}' ", index, wall.Name);
        // Finds at least the wall itself, so the result can be dereferenced. Of several walls with
        // the same id, the first passes and each later one is reported with the first one's name.
        const auto first = std::ranges::find(scene.Transforms, wall.InsideId, &PhysTransformInfo::InsideId);
        expect(&*first == &wall, at + "has the same _insideId as '" + first->Name + "'");
        expect(std::ranges::count(scene.Colliders, wall.InsideId, &PhysColliderInfo::TransformId) > 0,
               at + "has no line in _colliders");
        // Looks in the text because the scene can't tell a missing coordinate from one that is 0.
        // The list must exist there, since this transform came from it.
        const auto position = file.Find("_transforms")->Item(index).Find("_position");
        for (const char* axis : {"x", "y", "z"}) {
            // Without a "_position", each of the three axes is reported separately.
            const auto number = position ? position->Find(axis) : std::nullopt;
            expect(number && std::abs(number->Number()) <= MaxDistance,
                   core::Format("{0}needs a _position with {1} from -{2} to {2}", at, axis, MaxDistance));
        }
        expect(isPositive(wall.Scale), at + "needs a _scale above 0");
        // An empty tag is reported too, although a scene may otherwise use one to inherit the
        // parent's tag.
        expect(core::EnumFromName<Surface>(wall.Tag).has_value(),
               at + "has the unknown _tag '" + wall.Tag + "'" + core::detail::SuggestMember<Surface>(wall.Tag));
    }
    for (size_t index = 0; index < scene.Colliders.size(); ++index) {
        const PhysColliderInfo& collider = scene.Colliders[index];
        const auto wall = std::ranges::find(scene.Transforms, collider.TransformId, &PhysTransformInfo::InsideId);
        const std::string at = core::Format("_colliders[{0}]: ", index);
        if (wall == scene.Transforms.end()) {
            // The checks below need the wall's name and scale, so a collider without a wall gets
            // only this message.
            expect(false, core::Format("{0}there is no wall with the _insideId {1}", at, collider.TransformId._id));
        } else if (const auto* box = std::get_if<PhysColliderBoxInfo>(&collider.Shape)) {
            // The length ignores signs, so a negative edge would pass the limit; isPositive rules
            // that out first. Other shapes than boxes aren't measured.
            expect(isPositive(box->Size) && (box->Size * wall->Scale).length() <= MaxSize,
                   core::Format("{0}'{1}' needs a _size above 0, up to {2} m when scaled", at, wall->Name, MaxSize));
            // The offset counts after scaling: a center at x = 10 on a wall scaled by 20 along x
            // lies 200 m away and is reported. The wall's rotation can be left out because it
            // doesn't change the distance.
            expect((box->Center * wall->Scale).length() <= MaxDistance,
                   core::Format("{0}'{1}' needs a _center within {2} m of its _position", at, wall->Name, MaxDistance));
        }
    }
    return mistakes;
}

} // namespace physics::SceneText
