#pragma once

#include "physics/scene/BinaryStream.h"
#include "physics/scene/PhysSceneInfo.h"

/// The binary format of physics scenes: little-endian, without a header or checksum. Contains transforms, rigid bodies,
/// materials, meshes and colliders, in this order. Reading throws if the data is truncated or contains impossible
/// values. Bytes after the last collider are ignored.
namespace physics::BinaryWriterEngineExt {

void Write(BinaryWriter& writer, const core::Vector3& vector);
void Write(BinaryWriter& writer, PhysTransformID id);
void Write(BinaryWriter& writer, const PhysTransformInfo& transform);
void Write(BinaryWriter& writer, const PhysRigidbodyInfo& body);
void Write(BinaryWriter& writer, const PhysMatInfo& material);
void Write(BinaryWriter& writer, const PhysMeshInfo& mesh);
void Write(BinaryWriter& writer, const PhysColliderInfo& collider);
void Write(BinaryWriter& writer, const PhysSceneInfo& scene);

core::Vector3 ReadVector3(BinaryReader& reader);
PhysTransformID ReadPhysTransformId(BinaryReader& reader);
PhysTransformInfo ReadTransformInfo(BinaryReader& reader);
PhysRigidbodyInfo ReadRigidbodyInfo(BinaryReader& reader);
PhysMatInfo ReadMatInfo(BinaryReader& reader);
PhysMeshInfo ReadMeshInfo(BinaryReader& reader);
PhysColliderInfo ReadPhysCollider(BinaryReader& reader);
PhysSceneInfo ReadSceneInfo(BinaryReader& reader);

/// Convert a whole scene from and to bytes.
PhysSceneInfo ReadSceneInfo(std::span<const uint8_t> bytes);
std::vector<uint8_t> ToBytes(const PhysSceneInfo& scene);

} // namespace physics::BinaryWriterEngineExt
