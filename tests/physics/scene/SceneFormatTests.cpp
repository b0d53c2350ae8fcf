#include "core/Errors.h"
#include "physics/scene/BinaryWriterEngineExt.h"
#include "physics/scene/SceneText.h"

#include <boost/uuid/string_generator.hpp>
#include <gtest/gtest.h>

namespace physics {

using namespace BinaryWriterEngineExt;

namespace {

const Guid WedgeId = boost::uuids::string_generator()("0f8fad5b-d9cb-469f-a165-70867728950e");
const Guid OtherId = boost::uuids::string_generator()("7c9e6679-7425-40de-944b-e07fc1f90ae7");

PhysMeshInfo Wedge(const Guid& id) {
    return {.Name = "Wedge",
            .MeshId = id,
            .Vertices = {{0, 0, 0}, {1, 0, 0}, {0, 0, 1}},
            .Indices = {0, 1, 2},
            .Normals = {{0, 1, 0}, {0, 1, 0}, {0, 1, 0}}};
}

PhysSceneInfo EverythingScene() {
    PhysSceneInfo scene;
    scene.Transforms = {
        {.Name = "Плац", .InsideId = {-5}, .Position = {1, 2, 3}, .Layer = 8, .Tag = "Player"},
        {.Name = "Hand", .InsideId = {-4}, .ParentInsideId = {-5}, .Scale = {2, 2, 2}, .IsStatic = true}};
    scene.Rigidbodies = {{.TransformId = {-5}, .Mass = 80, .IsKinematic = true, .FreezeMask = 126}};
    scene.PhysMatInfos = {{.Name = "Ice", .StaticFriction = 0.1f, .DynamicFriction = 0.05f, .BouncinessCombine = 3}};
    scene.PhysMeshInfos.Add(OtherId, Wedge(OtherId));
    scene.PhysMeshInfos.Add(WedgeId, Wedge(WedgeId));
    scene.Colliders = {
        {.TransformId = {-5}, .PhysMatName = "Ice", .Shape = PhysColliderBoxInfo{{0, 1, 0}, {1, 2, 3}}},
        {.TransformId = {-5}, .EBodyLimb = 1, .Shape = PhysColliderCapsuleInfo{{0, 1, 0}, 0.5f, 2, 2}},
        {.TransformId = {-4}, .Shape = PhysColliderMeshInfo{WedgeId}},
        {.TransformId = {-4}, .IsTrigger = true, .Shape = PhysColliderSphereInfo{{1, 0, 0}, 4}},
    };
    return scene;
}

} // namespace

TEST(SceneFormat, ScenesSurviveWritingAndReading) {
    const PhysSceneInfo scene = EverythingScene();
    auto bytes = ToBytes(scene);
    bytes.push_back(99); // bytes after the last collider are ignored
    const PhysSceneInfo read = ReadSceneInfo(bytes);

    EXPECT_EQ(read.Transforms, scene.Transforms);
    EXPECT_EQ(read.Rigidbodies, scene.Rigidbodies);
    EXPECT_EQ(read.PhysMatInfos, scene.PhysMatInfos);
    EXPECT_EQ(read.Colliders, scene.Colliders);
    EXPECT_EQ((*read.PhysMeshInfos.begin()).first, OtherId);
    EXPECT_EQ(read.PhysMeshInfos.At(WedgeId), Wedge(WedgeId));
}

TEST(SceneFormat, StaysCompatibleWithStoredFiles) {
    EXPECT_EQ(ToBytes({}), std::vector<uint8_t>(20, 0));

    BinaryWriter writer;
    Write(writer, PhysRigidbodyInfo{.TransformId = {-2}, .Mass = 1, .IsKinematic = true, .FreezeMask = 6});
    EXPECT_EQ(writer.Data, (std::vector<uint8_t>{0xFE, 0xFF, 0xFF, 0xFF, 1, 0, 0, 0, 0x80, 0x3F, 6, 0, 0, 0}));

    writer = {};
    writer.Write(std::string(200, 'x'));
    EXPECT_EQ(writer.Data[0], 0xC8);
    EXPECT_EQ(writer.Data[1], 0x01);
    EXPECT_EQ(BinaryReader(writer.Data).ReadString(), std::string(200, 'x'));

    const uint8_t two = 2;
    EXPECT_TRUE(BinaryReader({&two, 1}).ReadBool());
}

TEST(SceneFormat, RejectsTruncatedData) {
    const auto bytes = ToBytes(EverythingScene());
    for (size_t length = 0; length < bytes.size(); ++length) {
        EXPECT_THROW(ReadSceneInfo(std::span(bytes).first(length)), core::EndOfStreamError) << length;
    }
}

TEST(SceneFormat, RejectsInvalidData) {
    BinaryWriter collider;
    collider.Write(4);
    collider.Data.resize(100);
    try {
        BinaryReader reader(collider.Data);
        ReadPhysCollider(reader);
        FAIL();
    } catch (const core::ArgumentError& error) {
        EXPECT_STREQ(error.what(), "Unexpected collider type 4");
    }

    // A huge count must fail before any memory is allocated for it. A negative count means an empty section.
    std::vector<uint8_t> counts(20, 0);
    counts[3] = 0x7F;
    EXPECT_THROW(ReadSceneInfo(counts), core::EndOfStreamError);
    counts[3] = 0xFF;
    EXPECT_TRUE(ReadSceneInfo(counts).Transforms.empty());

    const auto readMesh = [](const PhysMeshInfo& mesh, uint8_t firstOfGuid = '0') {
        BinaryWriter writer;
        Write(writer, mesh);
        writer.Data[7] = firstOfGuid;
        BinaryReader reader(writer.Data);
        ReadMeshInfo(reader);
    };
    PhysMeshInfo mesh = Wedge(WedgeId);
    EXPECT_NO_THROW(readMesh(mesh));
    EXPECT_THROW(readMesh(mesh, 'x'), core::FormatError);
    mesh.Indices = {0, 1, 3};
    EXPECT_THROW(readMesh(mesh), core::ArgumentOutOfRangeError);
    mesh.Indices = {0, 1};
    EXPECT_THROW(readMesh(mesh), core::ArgumentOutOfRangeError);

    PhysSceneInfo twins;
    twins.PhysMeshInfos.Add(WedgeId, Wedge(OtherId));
    twins.PhysMeshInfos.Add(OtherId, Wedge(OtherId));
    EXPECT_THROW(ReadSceneInfo(ToBytes(twins)), core::DuplicateKeyError);
}

TEST(SceneFormat, TextContainsTheWholeSceneWithOneRecordPerLine) {
    const PhysSceneInfo scene = EverythingScene();
    const std::string text = SceneText::Write(scene);
    EXPECT_EQ(ToBytes(SceneText::Read(text)), ToBytes(scene));
    EXPECT_NE(text.find("\n    {\"_name\": \"Hand\", \"_insideId\": {\"_id\": -4}, "), std::string::npos) << text;

    for (const char* wrong : {R"({"_colliders": [{"_kind": "Cone"}]})", R"({"_colliders": [{"_radius": 1}]})",
                              R"({"_physMeshInfos": [{"_meshId": "1"}]})", "{"}) {
        EXPECT_THROW(SceneText::Read(wrong), core::FormatError) << wrong;
    }
}

} // namespace physics
