#include "core/LogCapture.h"
#include "core/math/QuaternionUtility.h"
#include "core/text/Format.h"
#include "physics/binding/PhysEngineSceneParser.h"
#include "physics/scene/SceneText.h"
#include "platform/scene/SceneTree.h"

#include <BulletCollision/CollisionShapes/btCylinderShape.h>
#include <gmock/gmock.h>

namespace physics {

namespace {

using platform::SceneObject;

/// Adds a spherical collider. Tests identify colliders by their radius.
SceneCollider& AddBall(SceneObject& object, float radius, const std::string& material = "") {
    return object.Add<SceneCollider>(PhysColliderSphereInfo{{}, radius}, false, PhysMatInfo{.Name = material});
}

SceneObject& AddMarked(SceneObject& parent, std::string_view name) {
    SceneObject& object = parent.AddChild(name);
    object.Add<ServerCollider>();
    return object;
}

PhysSceneInfo Export(const SceneObject& root) {
    ViewTransforms exported;
    const std::string text = PhysEngineSceneParser::Parse(root.FindAllInChildren<SceneCollider>(),
                                                          root.FindAllInChildren<SceneRigidbody>(), exported);
    PhysSceneInfo scene = SceneText::Read(text);
    EXPECT_TRUE(std::ranges::equal(
        exported, scene.Transforms, {}, [](const auto& object) { return object->Name(); }, &PhysTransformInfo::Name));
    return scene;
}

/// Describes each transform in a line like "Body<Root #Player 0.5 1 kg": name, parent, tag, radii of its colliders,
/// mass.
std::vector<std::string> Describe(const PhysSceneInfo& scene) {
    std::vector<std::string> lines;
    for (const PhysTransformInfo& transform : scene.Transforms) {
        std::string& line = lines.emplace_back(transform.Name);
        for (const PhysTransformInfo& parent : scene.Transforms) {
            line += parent.InsideId == transform.ParentInsideId ? "<" + parent.Name : "";
        }
        line += transform.Tag.empty() ? "" : " #" + transform.Tag;
        for (const PhysColliderInfo& collider : scene.Colliders) {
            if (collider.TransformId == transform.InsideId) {
                line += core::Format(" {0}", std::get<PhysColliderSphereInfo>(collider.Shape).Radius);
            }
        }
        for (const PhysRigidbodyInfo& body : scene.Rigidbodies) {
            line += body.TransformId == transform.InsideId ? core::Format(" {0} kg", body.Mass) : "";
        }
    }
    return lines;
}

} // namespace

TEST(SceneParser, ExportsOnlyMarkedObjects) {
    const struct {
        const char* what;
        void (*build)(SceneObject& root);
        std::vector<std::string> exported;
    } cases[] = {
        {"children of marked objects need their own mark",
         [](SceneObject& root) {
             SceneObject& marked = AddMarked(root, "Marked");
             AddBall(marked, 1);
             AddBall(marked.AddChild("Bare"), 2);
         },
         {"Marked 1"}},
        {"disabled colliders are only exported together with an enabled one",
         [](SceneObject& root) {
             AddBall(AddMarked(root, "Off"), 1).SetEnabled(false);
             SceneObject& both = AddMarked(root, "Both");
             AddBall(both, 2).SetEnabled(false);
             AddBall(both, 3);
         },
         {"Both 2 3"}},
        {"rigid bodies come first, even without a collider, and lose a parent that comes later",
         [](SceneObject& root) {
             SceneObject& wall = AddMarked(root, "Wall");
             AddBall(wall, 1);
             AddMarked(wall, "Door").Add<SceneRigidbody>().Body.Mass = 5;
             AddBall(AddMarked(wall.AddChild("Frame"), "Window"), 2);
         },
         {"Door 5 kg", "Wall 1", "Window<Wall 2"}},
        {"the tag ServerPhysics is replaced by the parent's tag",
         [](SceneObject& root) {
             root.SetTag("ServerPhysics");
             AddBall(root, 1);
             SceneObject& player = root.AddChild("Player");
             player.SetTag("Player");
             SceneObject& hand = player.AddChild("Hand");
             hand.SetTag("ServerPhysics");
             AddBall(hand, 2);
         },
         {"Root #ServerPhysics 1", "Hand<Root #Player 2"}},
    };
    for (const auto& test : cases) {
        platform::SceneTree tree;
        SceneObject& root = tree.Add("Root");
        test.build(root);
        EXPECT_EQ(Describe(Export(root)), test.exported) << test.what;
    }
}

TEST(SceneParser, ExportsAllPhysicsDataOfAnObject) {
    platform::SceneTree tree;
    SceneObject& root = AddMarked(tree.Add("Map"), "Root");
    root.SetLayer(9);
    const core::Vector3 turn(-21.8014107f, 0, 0); // this angle loses its last bit when converted to a rotation and back
    root.SetPositionAndRotation({10, 0, 0}, core::QuaternionUtility::RotationYawPitchRollDeg(turn));
    root.SetLocalScale({2, 2, 2});
    root.Add<StaticFlag>();
    root.Add<BodyLimbBehaviour>();
    AddBall(root, 1, "Stone");
    AddBall(root, 2, "Stone");
    root.Add<SceneCollider>(std::make_shared<btCylinderShape>(btVector3(1, 2, 1)), true, PhysMatInfo{});
    const std::shared_ptr<const platform::Mesh> meshes[] = {platform::Meshes::Box(), platform::Meshes::Card(),
                                                            platform::Meshes::Box(), nullptr};
    for (const auto& mesh : meshes) {
        root.Add<SceneCollider>(mesh, false, PhysMatInfo{.Name = mesh ? "" : "Nothing"});
    }
    LogCapture log;
    const PhysSceneInfo scene = Export(root);

    EXPECT_THAT(log.Take(), testing::ElementsAre("[Error] Collider type isn't fully supported CylinderY"));
    const PhysTransformInfo& transform = scene.Transforms.at(0);
    EXPECT_EQ(transform.InsideId._id, -2147483647);
    EXPECT_EQ(transform.Position, core::Vector3(10, 0, 0));
    EXPECT_EQ(transform.Rotation, turn);
    EXPECT_EQ(transform.Scale, core::Vector3(2, 2, 2));
    EXPECT_EQ(transform.Layer, 9);
    EXPECT_TRUE(transform.IsStatic);

    ASSERT_EQ(scene.Colliders.size(), 6u) << "the missing mesh has no collider";
    EXPECT_EQ(scene.PhysMatInfos.size(), 1u);
    EXPECT_EQ(scene.Colliders[1].PhysMatName, "Stone");
    EXPECT_EQ(scene.Colliders[1].EBodyLimb, 1);
    EXPECT_TRUE(scene.Colliders[2].IsTrigger);
    EXPECT_EQ(std::get<PhysColliderBoxInfo>(scene.Colliders[2].Shape).Center, core::Vector3())
        << "coordinates are local";
    EXPECT_EQ(std::get<PhysColliderBoxInfo>(scene.Colliders[2].Shape).Size, core::Vector3(2, 4, 2));
    EXPECT_EQ(scene.PhysMeshInfos.Count(), 2u);
    EXPECT_EQ(scene.Colliders[3].Shape, scene.Colliders[5].Shape) << "equal meshes have the same id";
    const auto& box = scene.PhysMeshInfos.At(std::get<PhysColliderMeshInfo>(scene.Colliders[3].Shape).MeshGuid);
    EXPECT_EQ(box.Vertices.size(), meshes[0]->vertices.size());
    EXPECT_EQ(box.Indices.size(), meshes[0]->indices.size());

    root.SetRotation(core::QuaternionUtility::RotationYawPitchRollDeg({90, 30, 180}));
    const core::Vector3 upright = PhysEngineSceneParser::GetTransformInfo(root, {}, {}).Rotation;
    EXPECT_EQ(
        core::QuaternionUtility::Angle(core::QuaternionUtility::RotationYawPitchRollDeg(upright), root.Rotation()), 0);
}

} // namespace physics
