/*
 * Turns a physics scene into a flat run of bytes and back. Each Write overload has a reader that
 * takes the same values in the same order; the data holds no field names, so a change on one side
 * has to be made on the other too. ToBytes and the span version of ReadSceneInfo handle whole
 * scenes, walking down through sections, elements and single values over one shared writer or
 * reader whose position moves on with every value. Lists are a count followed by their elements.
 * Reading reports damage by exceptions, so a caller gets a complete scene or none.
 */
#include "physics/scene/BinaryWriterEngineExt.h"

#include "core/Errors.h"
#include "core/text/Format.h"

#include <boost/uuid/uuid_io.hpp>
#include <utility>

namespace physics::BinaryWriterEngineExt {

namespace {

// The smallest number of bytes that an element of each type takes up, with all its strings empty.
constexpr size_t VectorBytes = 12;
// One length byte each for Name and Tag, 4 bytes each for InsideId, ParentInsideId and Layer,
// three vectors and one flag: 2 + 12 + 36 + 1 = 51. Too high a value would make the reader reject
// valid scenes; too low a value only loosens the limit on counts.
constexpr size_t TransformBytes = 51;
constexpr size_t RigidbodyBytes = 14;
constexpr size_t MatBytes = 21;
// An id is stored as text: one length byte and 36 characters.
constexpr size_t GuidBytes = 37;
// An empty name, the id, and three 4-byte counts of empty lists: 1 + 37 + 12 = 50.
constexpr size_t MeshBytes = 1 + GuidBytes + 12;
// Kind, TransformId, flag, limb and empty material name take 4 + 4 + 1 + 4 + 1 = 14. The smallest
// shape is a sphere with 12 + 4 = 16; a box or capsule takes 24 and a mesh id 37.
constexpr size_t ColliderBytes = 14 + 16;

void WriteCount(BinaryWriter& writer, size_t count) {
    writer.Write(static_cast<int32_t>(count));
}

template <class T>
void WriteList(BinaryWriter& writer, const std::vector<T>& elements) {
    WriteCount(writer, elements.size());
    for (const T& element : elements) {
        // Integers go straight to the writer, because the Write overloads of this namespace are
        // for scene types.
        if constexpr (std::is_same_v<T, int32_t>) {
            writer.Write(element);
        } else {
            Write(writer, element);
        }
    }
}

// Calls `read` once per element and takes the element type from its result. The count must come
// from ReadCount or ReadSectionCount, which limit it by the bytes left, because memory for all
// elements is reserved before the first one is read.
template <class TRead>
auto ReadElements(BinaryReader& reader, size_t count, TRead read) {
    std::vector<decltype(read(reader))> elements;
    elements.reserve(count);
    for (size_t i = 0; i < count; ++i) {
        elements.push_back(read(reader));
    }
    return elements;
}

void WriteGuid(BinaryWriter& writer, const Guid& guid) {
    writer.Write(to_string(guid));
}

Guid ReadGuid(BinaryReader& reader) {
    return ParseGuid(reader.ReadString());
}

void WriteShape(BinaryWriter& writer, const PhysColliderBoxInfo& box) {
    Write(writer, box.Center);
    Write(writer, box.Size);
}

void WriteShape(BinaryWriter& writer, const PhysColliderCapsuleInfo& capsule) {
    Write(writer, capsule.Center);
    writer.Write(capsule.Radius);
    writer.Write(capsule.Height);
    writer.Write(capsule.Direction);
}

void WriteShape(BinaryWriter& writer, const PhysColliderMeshInfo& mesh) {
    WriteGuid(writer, mesh.MeshGuid);
}

void WriteShape(BinaryWriter& writer, const PhysColliderSphereInfo& sphere) {
    Write(writer, sphere.Center);
    writer.Write(sphere.Radius);
}

// Braces guarantee that the values are read from left to right.
PhysColliderCapsuleInfo ReadCapsule(BinaryReader& reader) {
    const PhysColliderCapsuleInfo capsule{ReadVector3(reader), reader.ReadSingle(), reader.ReadSingle(),
                                          reader.ReadInt32()};
    if (capsule.Direction < 0 || capsule.Direction > 2) {
        throw core::FormatError(core::Format("Unexpected axis of a capsule: {0}", capsule.Direction));
    }
    return capsule;
}

// `kind` is the index in PhysColliderInfo::Kinds and was checked by ReadPhysCollider, so the
// default case only stands for 3, the sphere. A new shape needs a case of its own, or it would be
// read as a sphere.
PhysColliderInfo::Kinds ReadShape(BinaryReader& reader, int32_t kind) {
    switch (kind) {
    case 0:
        return PhysColliderBoxInfo{ReadVector3(reader), ReadVector3(reader)};
    case 1:
        return ReadCapsule(reader);
    case 2:
        return PhysColliderMeshInfo{ReadGuid(reader)};
    default:
        return PhysColliderSphereInfo{ReadVector3(reader), reader.ReadSingle()};
    }
}

} // namespace

void Write(BinaryWriter& writer, const core::Vector3& vector) {
    writer.Write(vector.x());
    writer.Write(vector.y());
    writer.Write(vector.z());
}

void Write(BinaryWriter& writer, PhysTransformID id) {
    writer.Write(id._id);
}

void Write(BinaryWriter& writer, const PhysTransformInfo& transform) {
    writer.Write(transform.Name);
    Write(writer, transform.InsideId);
    Write(writer, transform.Position);
    Write(writer, transform.Rotation);
    Write(writer, transform.ParentInsideId);
    writer.Write(transform.Layer);
    writer.Write(transform.Tag);
    Write(writer, transform.Scale);
    writer.Write(transform.IsStatic);
}

void Write(BinaryWriter& writer, const PhysRigidbodyInfo& body) {
    Write(writer, body.TransformId);
    writer.Write(body.IsKinematic);
    writer.Write(body.UseGravity);
    writer.Write(body.Mass);
    writer.Write(body.FreezeMask);
}

void Write(BinaryWriter& writer, const PhysMatInfo& material) {
    writer.Write(material.Name);
    writer.Write(material.StaticFriction);
    writer.Write(material.DynamicFriction);
    writer.Write(material.Bounciness);
    writer.Write(material.FrictionCombine);
    writer.Write(material.BouncinessCombine);
}

void Write(BinaryWriter& writer, const PhysMeshInfo& mesh) {
    writer.Write(mesh.Name);
    WriteGuid(writer, mesh.MeshId);
    WriteList(writer, mesh.Vertices);
    WriteList(writer, mesh.Indices);
    WriteList(writer, mesh.Normals);
}

void Write(BinaryWriter& writer, const PhysColliderInfo& collider) {
    // The index comes first because the reader must know the shape type before it can interpret
    // the bytes at the end. A capsule is stored as 1, a sphere as 3.
    writer.Write(static_cast<int32_t>(collider.Shape.index()));
    Write(writer, collider.TransformId);
    writer.Write(collider.IsTrigger);
    writer.Write(collider.EBodyLimb);
    writer.Write(collider.PhysMatName);
    std::visit([&](const auto& shape) { WriteShape(writer, shape); }, collider.Shape);
}

void Write(BinaryWriter& writer, const PhysSceneInfo& scene) {
    WriteList(writer, scene.Transforms);
    WriteList(writer, scene.Rigidbodies);
    WriteList(writer, scene.PhysMatInfos);
    WriteCount(writer, scene.PhysMeshInfos.Count());
    // Only the values are written; ReadSceneInfo rebuilds the keys from each mesh's MeshId.
    for (const auto& [id, mesh] : scene.PhysMeshInfos) {
        Write(writer, mesh);
    }
    WriteList(writer, scene.Colliders);
}

core::Vector3 ReadVector3(BinaryReader& reader) {
    const float x = reader.ReadSingle();
    const float y = reader.ReadSingle();
    const float z = reader.ReadSingle();
    return {x, y, z};
}

PhysTransformID ReadPhysTransformId(BinaryReader& reader) {
    return {reader.ReadInt32()};
}

PhysTransformInfo ReadTransformInfo(BinaryReader& reader) {
    return {.Name = reader.ReadString(),
            .InsideId = ReadPhysTransformId(reader),
            .Position = ReadVector3(reader),
            .Rotation = ReadVector3(reader),
            .ParentInsideId = ReadPhysTransformId(reader),
            .Layer = reader.ReadInt32(),
            .Tag = reader.ReadString(),
            .Scale = ReadVector3(reader),
            .IsStatic = reader.ReadBool()};
}

PhysRigidbodyInfo ReadRigidbodyInfo(BinaryReader& reader) {
    // Filled by assignments because designated initializers must follow the order of the struct,
    // where Mass precedes the flags. In the data it follows them, and IsKinematic comes before
    // UseGravity.
    PhysRigidbodyInfo body;
    body.TransformId = ReadPhysTransformId(reader);
    body.IsKinematic = reader.ReadBool();
    body.UseGravity = reader.ReadBool();
    body.Mass = reader.ReadSingle();
    body.FreezeMask = reader.ReadInt32();
    return body;
}

PhysMatInfo ReadMatInfo(BinaryReader& reader) {
    return {.Name = reader.ReadString(),
            .StaticFriction = reader.ReadSingle(),
            .DynamicFriction = reader.ReadSingle(),
            .Bounciness = reader.ReadSingle(),
            .FrictionCombine = reader.ReadInt32(),
            .BouncinessCombine = reader.ReadInt32()};
}

PhysMeshInfo ReadMeshInfo(BinaryReader& reader) {
    PhysMeshInfo mesh{.Name = reader.ReadString(),
                      .MeshId = ReadGuid(reader),
                      .Vertices = ReadElements(reader, reader.ReadCount(VectorBytes), ReadVector3),
                      .Indices = ReadElements(reader, reader.ReadCount(sizeof(int32_t)),
                                              [](BinaryReader& from) { return from.ReadInt32(); }),
                      .Normals = ReadElements(reader, reader.ReadCount(VectorBytes), ReadVector3)};
    // Indices can only be judged once Vertices is complete. With 4 vertices, an index of 4 throws,
    // and so does a list of 5 indices.
    mesh.CheckTriangles();
    return mesh;
}

PhysColliderInfo ReadPhysCollider(BinaryReader& reader) {
    const int32_t kind = reader.ReadInt32();
    // Kinds 0 to 3 pass. std::cmp_greater_equal compares by mathematical value and sees -1 as less
    // than 4, so negative numbers need their own check.
    if (kind < 0 || std::cmp_greater_equal(kind, std::variant_size_v<PhysColliderInfo::Kinds>)) {
        throw core::ArgumentError(core::Format("Unexpected collider type {0}", kind));
    }
    return {.TransformId = ReadPhysTransformId(reader),
            .IsTrigger = reader.ReadBool(),
            .EBodyLimb = reader.ReadInt32(),
            .PhysMatName = reader.ReadString(),
            .Shape = ReadShape(reader, kind)};
}

PhysSceneInfo ReadSceneInfo(BinaryReader& reader) {
    PhysSceneInfo scene;
    // A negative count makes a section empty, whereas the lists inside a mesh use ReadCount and
    // throw.
    scene.Transforms = ReadElements(reader, reader.ReadSectionCount(TransformBytes), ReadTransformInfo);
    scene.Rigidbodies = ReadElements(reader, reader.ReadSectionCount(RigidbodyBytes), ReadRigidbodyInfo);
    scene.PhysMatInfos = ReadElements(reader, reader.ReadSectionCount(MatBytes), ReadMatInfo);
    for (size_t left = reader.ReadSectionCount(MeshBytes); left > 0; --left) {
        PhysMeshInfo mesh = ReadMeshInfo(reader);
        // Copied beforehand, so that the key doesn't depend on an object that the same call moves
        // from.
        const Guid id = mesh.MeshId;
        scene.PhysMeshInfos.Add(id, std::move(mesh));
    }
    scene.Colliders = ReadElements(reader, reader.ReadSectionCount(ColliderBytes), ReadPhysCollider);
    return scene;
}

// The reader only views the bytes, while the returned scene owns its strings and lists, so the
// bytes need to live only until this returns.
PhysSceneInfo ReadSceneInfo(std::span<const uint8_t> bytes) {
    BinaryReader reader(bytes);
    return ReadSceneInfo(reader);
}

std::vector<uint8_t> ToBytes(const PhysSceneInfo& scene) {
    BinaryWriter writer;
    Write(writer, scene);
    // A member of a local object isn't moved implicitly on return; without std::move the whole
    // buffer would be copied.
    return std::move(writer.Data);
}

} // namespace physics::BinaryWriterEngineExt
