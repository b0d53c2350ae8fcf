/*
 * Checks the data of the maps and the geometry, materials and light that are made from it. No
 * match is needed: the tests read the configs from the data folder or describe a tiny scene
 * themselves, run a single building step where they need one, and then measure vertices or pixels.
 * Expected sizes come from the colliders, because what players see has to agree with what stops
 * them and their bullets.
 */
#include "battle/map/Map.h"
#include "battle/map/MapDecorator.h"
#include "battle/map/Surfaces.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "physics/scene/BinaryWriterEngineExt.h"
#include "platform/drawing/Views.h"
#include "platform/host/Host.h"

#include <gtest/gtest.h>

namespace battle {

using shell::KindOf;
using shell::PaintOf;

/// An unknown kind of prop would keep the map from loading, and an unknown piece would have no effect.
TEST(Scenery, RefersOnlyToPiecesPropsPaintsAndPatternsThatExist) {
    const core::ConsoleConfigReader reader(core::DataPath("Configs"));
    for (const char* map : {"Arena", "Depot", "Training"}) {
        const auto scenery = reader.GetData<Scenery>(map);
        const auto info = physics::BinaryWriterEngineExt::ReadSceneInfo(reader.GetRawData(map, "PhysScenes"));
        for (const auto& [piece, looks] : scenery.Solids) {
            // Zero would mean a misspelt name, and two or more would leave open which piece is
            // meant.
            EXPECT_EQ(std::ranges::count(info.Transforms, piece, &physics::PhysTransformInfo::Name), 1) << piece;
            EXPECT_NO_THROW(KindOf(looks.Kind)) << piece;
        }
        // Creating the decorator is enough for this check, since an unknown kind of prop shows up
        // as an exception.
        EXPECT_NO_THROW(MapDecorator(scenery, {})) << map;
        for (const SceneryArea& area : scenery.Areas) {
            for (const std::string& paint : {area.Wall, area.Floor, area.Ceiling, area.Accent, area.Goods}) {
                EXPECT_NO_THROW(PaintOf(paint)) << area.Name;
            }
            for (const std::string& pattern : {area.WallPattern, area.FloorPattern}) {
                // Unlike the lookup of paints, this one reports an unknown name through its
                // result, so the result itself is checked.
                EXPECT_TRUE(core::EnumFromName<platform::Pattern>(pattern)) << area.Name << ": " << pattern;
            }
        }
    }
}

TEST(MapSurfaces, MatchTheVisibleMaterials) {
    const core::ConsoleConfigReader reader(core::DataPath("Configs"));
    game::GameSceneConfigDataContext context;
    auto arena = std::make_shared<game::GameSceneConfigData>();
    arena->Id = "Arena";
    // The surfaces find their map through this context, so the scene is set before they are
    // created.
    context.SetContextConfigData(arena);
    const MapSurfaces surfaces(reader, context);
    struct Row {
        const char* piece;
        const char* tag;
        core::Vector3 before;
        const char* material;
    };
    // Pieces of cover are looked up by name, with an empty position. The floors and the wall also
    // pass a point, and for glass and players the material is the tag itself.
    for (const Row& row : {Row{"Alpha Point Container", "Cover", {}, "Metal"},
                           {"Alpha East Crate", "Cover", {}, "Wood"},
                           {"Alpha Yard Crates", "Cover", {}, "Textile"},
                           {"Alpha Gallery Crates", "Cover", {}, "Dirt"},
                           {"Upper Floor", "Floor", {-20, 3.1f, 0}, "Wood"},
                           {"Quay", "Floor", {0, 0.1f, -3}, "Concrete"},
                           {"Some Wall", "Wall", {5, 1, 30}, "Metal"},
                           {"Pool", "Glass", {}, "Glass"},
                           {"Somebody", "Player", {}, "Player"}}) {
        EXPECT_EQ(surfaces.Of(row.piece, row.tag, row.before), row.material) << row.piece;
    }
}

/// Otherwise an invisible wall would surround the visible one.
TEST(MapView, ShowsWallsInTheirScaledSize) {
    // The box is 2 wide and its transform scales it by 3, so the visible wall must be 6 wide.
    // Without the scale it would be 2.
    const std::vector<uint8_t> wall = physics::BinaryWriterEngineExt::ToBytes(
        {.Transforms = {{.Name = "Hut", .Tag = "Wall", .Scale = {3, 1, 1}}},
         .Colliders = {{.Shape = physics::PhysColliderBoxInfo{.Size = {2, 2, 2}}}}});
    core::ConsoleConfigReader records(core::DataPath("Configs"));
    // The record exists in memory under this name, so no file is needed. The length is passed
    // along because the bytes may contain zeros, which would otherwise end the text early.
    records.Replace("Hut", "PhysScenes", {reinterpret_cast<const char*>(wall.data()), wall.size()});
    platform::Host host;
    MapSteps(host.Colliders(), records, "Hut")[0](host.Tree().ActiveScene());
    float width = 0;
    for (const auto* part : host.Tree().Find("Dressing")->FindAllInChildren<platform::MeshView>()) {
        // The wall may consist of several parts, so the widest one counts. Half sizes are doubled
        // to get the width.
        width = std::max(width, 2 * platform::BoundingBoxOf(part->Shape()).halfSize.x());
    }
    EXPECT_NEAR(width, 6, 0.1f);
}

/// Otherwise the shore would flicker through the streets when players see them from the air.
TEST(MapView, ShowsTheStreetsOfTheSkylineWellAboveTheShore) {
    const core::ConsoleConfigReader records(core::DataPath("Configs"));
    platform::Host host;
    MapSteps(host.Colliders(), records, "Arena")[0](host.Tree().ActiveScene());
    // The streets are the outermost part of a quarter.
    const auto heightAtTheEdge = [](const platform::SceneObject& object) {
        // Pairs are compared by distance first, so the maximum keeps the height of the farthest
        // vertex, and of the higher one if two are equally far. From (5, 1), (8, 0.2) and (8, 0.3)
        // it keeps 0.3. The distance is measured along the object's own x axis, the height in the
        // world.
        std::pair<float, float> outermost; // distance, height
        for (const platform::Vertex& vertex : object.Get<platform::MeshView>().Shape().vertices) {
            const auto& [x, y, z] = vertex.position;
            outermost = std::max(outermost, {std::abs(x), object.ToWorld({x, y, z}).y()});
        }
        return outermost.second;
    };
    const float shore = heightAtTheEdge(*host.Tree().Find("Sea"));
    size_t quarters = 0;
    for (const auto& house : host.Tree().Find("Skyline")->Children()) {
        // Children without a quarter are skipped. The count at the end makes sure that at least
        // one was compared.
        if (const platform::SceneObject* quarter = house->FindInChildren("Quarter")) {
            EXPECT_GT(heightAtTheEdge(*quarter), shore + 0.2f);
            ++quarters;
        }
    }
    EXPECT_GT(quarters, 0);
}

/// Props must be as large as their colliders, so that nobody can be shot through the corner of a crate.
TEST(Props, AreAsLargeAsTheirColliders) {
    const core::Vector3 size(2.5f, 1.8f, 1.2f);
    for (const char* kind : {"Container", "Crates", "Boxes", "Sacks", "Barrels", "Trays", "Shelf", "Locker", "Bench",
                             "Parapet", "Pillar", "Forklift", "Van", "Machine"}) {
        platform::MeshBuilder builder;
        KindOf(kind).build(builder, {.size = size, .paint = {}, .accent = {}});
        // Both corners start beyond the opposite side of any prop of this size, so the first
        // vertex replaces them; after that, each axis is narrowed down separately.
        btVector3 low(9, 9, 9), high(-9, -9, -9);
        for (const auto& mesh : {builder.TakePlain(), builder.TakePatterned()}) {
            // A prop may lack one of the two meshes, in which case the pointer is null and the
            // loop doesn't run.
            for (size_t i = 0; mesh && i < mesh->vertices.size(); ++i) {
                const auto& [x, y, z] = mesh->vertices[i].position;
                low.setMin({x, y, z});
                high.setMax({x, y, z});
            }
        }
        for (int axis = 0; axis < 3; ++axis) {
            // Props are centred on x and z but stand on the ground. Here x must reach from -1.25
            // to 1.25 and y from 0 to 1.8, each within 0.13.
            const float middle = axis == 1 ? size.y() / 2 : 0;
            EXPECT_NEAR(low[axis], middle - size[axis] / 2, 0.13f) << kind << axis;
            EXPECT_NEAR(high[axis], middle + size[axis] / 2, 0.13f) << kind << axis;
        }
    }
}

TEST(MapLight, IsBrightBelowALampAndStaysInTheRoom) {
    const std::vector<Block> room{{{-10, -1, -10}, {10, 0, 10}}, // floor, ceiling, and a wall in the middle
                                  {{-10, 2.7f, -10}, {10, 3, 10}},
                                  {{-0.3f, 0, -10}, {0.3f, 2.7f, 10}}};
    // The lamp hangs in the left half. The wall reaches from the floor to the ceiling, so no
    // direct light gets to the right half.
    const std::vector<MapLamp> lamps{{{-4, 2.4f, 0}, {1, 1, 1}}};
    const platform::LightMap light = LightOf(room, lamps, 2.85f);
    // Turns a place in the room into a pixel and returns its first channel. If the map began at x
    // = -10 and were 20 wide with 40 columns, x = -4 would be in column 6 / 20 * 40 = 12. Rows are
    // scaled to a quarter of the texture's height, so the first quarter is what is read here.
    const auto at = [&](float x, float z) {
        const int column =
            static_cast<int>((x - light.from.x) / light.size.x * static_cast<float>(light.texture->width));
        const int row =
            static_cast<int>((z - light.from.y) / light.size.y * static_cast<float>(light.texture->height) / 4);
        return int{light.texture->pixels[4 * (static_cast<size_t>(row) * light.texture->width + column)]};
    };
    EXPECT_GT(at(-4, 0), 50);
    // Being in the same room isn't enough: the light must also fade with distance from the lamp.
    EXPECT_GT(at(-4, 0), at(-4, 7) + 10);
    EXPECT_EQ(at(4, 0), 0);
}

} // namespace battle
