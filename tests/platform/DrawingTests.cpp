#include "core/math/QuaternionUtility.h"
#include "core/random/Random.h"
#include "platform/DriverLeaks.h"
#include "platform/drawing/Clouds.h"
#include "platform/drawing/Occlusion.h"
#include "platform/drawing/Views.h"
#include "platform/effects/ParticleSystem.h"
#include "platform/host/Desktop.h"
#include "platform/ui/Build.h"

#include <SDL.h>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>

using namespace platform;

namespace {

constexpr int Width = 320;
constexpr int Height = 180;

/// A grey floor under the sun, seen from above.
class DrawingTest : public testing::Test, DriverLeaks {
protected:
    DrawingTest() {
        Add({0, -0.5f, 0}, {60, 1, 60}, {0.5f, 0.5f, 0.5f});
        SceneObject& camera = host.Tree().Add("Camera");
        camera.SetPositionAndRotation({0, 8, 0}, core::QuaternionUtility::RotationYawPitchRollDeg({90, 0, 0}));
        camera.Add<Camera>();
        sun.Add<Sun>();
    }

    MeshView& Add(const core::Vector3& center, const core::Vector3& size, const Color& color, int layer = 0,
                  Pattern pattern = Pattern::Plain) {
        SceneObject& box = host.Tree().Add("Box");
        box.SetLayer(layer);
        box.SetPosition(center);
        box.SetLocalScale(size);
        return box.Add<MeshView>(Meshes::Box(), Material{color, pattern});
    }
    void SetSunHeight(float degrees) {
        sun.SetRotation(core::QuaternionUtility::RotationYawPitchRollDeg({degrees, 90, 0}));
    }
    static int Red(const Bitmap& picture, int x, int y) { return picture.pixels[(y * Width + x) * 3]; }
    static int Blue(const Bitmap& picture, int x, int y) { return picture.pixels[(y * Width + x) * 3 + 2]; }

    /// Returns the share of all colour components that differ visibly.
    static double ShareOfChanges(const Bitmap& one, const Bitmap& other) {
        size_t count = 0;
        for (size_t i = 0; i < one.pixels.size(); ++i) {
            count += std::abs(one.pixels[i] - other.pixels[i]) > 6;
        }
        return static_cast<double>(count) / static_cast<double>(one.pixels.size());
    }

    Host host;
    Desktop desktop{host, {.width = Width, .height = Height, .isOffscreen = true}};
    SceneObject& sun = host.Tree().Add("Sun");
};

} // namespace

TEST_F(DrawingTest, ScalesTheWorldUpButKeepsTheInterfaceSharp) {
    SetSunHeight(90);
    Add({0, 1, 0}, {4, 2, 60}, {1, 0, 0}); // a red wall from the upper to the lower edge of the picture
    AddImage(AddCanvas(host.Tree(), host.Interface()), Placement::At({0, 0}, {1000, 60}), Sprite::Plain(),
             Color{1, 1, 1, 1});
    // Returns how many pixels wide two blurred edges are: the red wall's, measured along a row, and the white bar's,
    // measured along a column.
    const auto softness = [&](float scale) {
        host.Graphics().worldScale = scale;
        const Bitmap picture = desktop.RunFor(0.1f);
        const auto countBetween = [](int from, int to, auto valueAt, int count) {
            int between = 0;
            for (int i = 0; i < count; ++i) {
                between += valueAt(i) > std::min(from, to) + 8 && valueAt(i) < std::max(from, to) - 8;
            }
            return between;
        };
        const auto inRow = [&](int x) { return Blue(picture, Width / 2 + x, Height / 4); };
        const auto inColumn = [&](int y) { return Blue(picture, Width / 2, Height - 1 - y); };
        EXPECT_EQ(inColumn(0), 255);
        return std::pair(countBetween(inRow(0), inRow(Width / 2 - 1), inRow, Width / 2),
                         countBetween(255, inRow(0), inColumn, Height / 2));
    };
    const auto [sharpWorld, sharpBar] = softness(1);
    const auto [softWorld, softBar] = softness(0.25f);
    EXPECT_GT(softWorld, sharpWorld + 1);
    EXPECT_LE(softBar, sharpBar);
}

TEST_F(DrawingTest, ShowsObjectsAndTheirShadows) {
    SetSunHeight(45);
    Add({0, 1, 0}, {1, 2, 1}, {0.9f, 0.1f, 0.1f});
    const Bitmap picture = desktop.RunFor(0.1f);
    ASSERT_EQ(picture.width, Width);
    ASSERT_EQ(picture.height, Height);
    const int middle = Height / 2;
    EXPECT_GT(Red(picture, Width / 2, middle), 2 * Blue(picture, Width / 2, middle));
    const int metre = 20; // the length of a metre on the floor, in pixels
    const int lit = Red(picture, Width / 2 - 3 * metre / 2, middle);
    const int shaded = Red(picture, Width / 2 + 3 * metre / 2, middle);
    EXPECT_GT(lit, shaded * 5 / 4) << "the sun shines from left to right";
}

TEST_F(DrawingTest, HidesFadedObjectsBehindOtherFadedObjects) {
    Add({0, 2, 0}, {4, 1, 2}, {0.2f, 0.2f, 0.9f}).opacity = 0.5f;
    Add({1, 2, 0}, {1, 0.5f, 1}, {0.9f, 0.1f, 0.1f}).opacity = 0.5f;
    const Bitmap picture = desktop.RunFor(0.1f);
    const int aside = 26; // the length of a metre in pixels, at this distance from the camera
    const int middle = Height / 2;
    EXPECT_NEAR(Red(picture, Width / 2 + aside, middle), Red(picture, Width / 2 - aside, middle), 4);
    EXPECT_GT(Red(picture, Width / 2, middle), 20) << "the floor is visible through the faded boxes";
}

TEST_F(DrawingTest, LightsAnOpenFloorEvenlyHoweverHighTheSunIs) {
    for (const float height : {8.0f, 20.0f, 42.0f, 85.0f}) {
        SetSunHeight(height);
        const Bitmap picture = desktop.RunFor(0.1f);
        for (int y = 1; y < Height; ++y) {
            for (int x = 1; x < Width; ++x) {
                ASSERT_NEAR(Red(picture, x, y), Red(picture, x - 1, y), 2) << x << " " << y << " sun at " << height;
                ASSERT_NEAR(Red(picture, x, y), Red(picture, x, y - 1), 2) << x << " " << y << " sun at " << height;
            }
        }
    }
}

TEST_F(DrawingTest, ShowsPatternsNearbyAndFadesThemWithDistance) {
    SetSunHeight(85);
    const auto contrastAt = [&](float height) {
        Add({0, height - 0.5f, 0}, {1000, 1, 1000}, {0.8f, 0.8f, 0.8f}, 0, Pattern::Stripes);
        const Bitmap picture = desktop.RunFor(0.05f);
        int lowest = 255, highest = 0;
        for (int x = Width / 4; x < Width * 3 / 4; ++x) {
            lowest = std::min(lowest, Red(picture, x, Height / 2));
            highest = std::max(highest, Red(picture, x, Height / 2));
        }
        return highest - lowest;
    };
    host.Tree().Find("Box")->SetActive(false); // hides the floor
    EXPECT_LT(contrastAt(-300), 12);
    EXPECT_GT(contrastAt(2), 40);
}

TEST(Clouds, TileWithoutSeams) {
    const std::vector<uint8_t> clouds = MakeClouds();
    const auto at = [&](int x, int y) { return int{clouds[2 * (y * CloudsSize + x)]}; };
    int greatest = 0;
    int atSeam = 0;
    for (int y = 0; y < CloudsSize; ++y) {
        for (int x = 1; x < CloudsSize; ++x) {
            greatest = std::max({greatest, std::abs(at(x, y) - at(x - 1, y)), std::abs(at(y, x) - at(y, x - 1))});
        }
        atSeam =
            std::max({atSeam, std::abs(at(0, y) - at(CloudsSize - 1, y)), std::abs(at(y, 0) - at(y, CloudsSize - 1))});
    }
    EXPECT_GT(greatest, 0);
    EXPECT_LE(atSeam, greatest);
}

TEST_F(DrawingTest, SortsTranslucentObjectsByDistance) {
    SetSunHeight(45);
    const auto leftHalf = [](const Bitmap& picture) { return Red(picture, Width / 4, Height / 2); };
    const auto rightHalf = [](const Bitmap& picture) { return Red(picture, Width * 3 / 4, Height / 2); };
    const Color red{0.9f, 0, 0, 0.5f};
    const Color blue{0, 0, 0.9f, 0.9f};
    Add({-3, 4, 0}, {4, 0.1f, 4}, red);
    Add({-3, 2, 0}, {6, 0.1f, 6}, blue);
    Add({3, 2, 0}, {6, 0.1f, 6}, blue);
    Add({3, 4, 0}, {4, 0.1f, 4}, red);
    const Bitmap picture = desktop.RunFor(0.1f);
    EXPECT_GT(leftHalf(picture), 90) << "the red glass is on top";
    EXPECT_NEAR(leftHalf(picture), rightHalf(picture), 12);
}

TEST_F(DrawingTest, DrawsNewMarksOnTopOfOldOnes) {
    const ParticleKind lower{.Picture = "Disc",
                             .Amount = 1,
                             .Seconds = {9, 9},
                             .Size = {0.8f, 0.8f},
                             .Color = {1, 0, 0, 1},
                             .IsLying = true};
    ParticleKind upper = lower;
    upper.Color = {0, 0, 1, 1};
    auto& marks = host.Tree().Add("Marks").Add<ParticleSystem>(Effect{.Particles = {lower, upper}});
    const core::Quaternion fromFloor = core::QuaternionUtility::RotationYawPitchRollDeg({-90, 0, 0});
    for (int i = 0; i < 35; ++i) {
        marks.Burst(btVector3(static_cast<float>(i % 7 - 3), 0, static_cast<float>(i / 7 - 2)), fromFloor);
    }
    const Bitmap picture = desktop.RunFor(0.1f);
    int seen = 0;
    for (int y = 0; y < Height; ++y) {
        for (int x = 0; x < Width; ++x) {
            EXPECT_LT(Red(picture, x, y), Blue(picture, x, y) + 60) << x << ", " << y;
            seen += Blue(picture, x, y) > Red(picture, x, y) + 60;
        }
    }
    EXPECT_GT(seen, 35 * 50);
}

TEST_F(DrawingTest, FadesSmallParticlesCloseToTheCamera) {
    const ParticleKind drop{
        .Picture = "Disc", .Amount = 1, .Seconds = {9, 9}, .Size = {0.1f, 0.1f}, .Color = {1, 0, 0, 1}};
    auto& drops = host.Tree().Add("Drops").Add<ParticleSystem>(Effect{.Particles = {drop}});
    const auto redder = [&](float away) {
        drops.Clear();
        drops.Burst({0, 8 - away, 0});
        const Bitmap picture = desktop.RunFor(0.1f);
        return Red(picture, Width / 2, Height / 2) - Blue(picture, Width / 2, Height / 2);
    };
    EXPECT_LT(redder(0.25f), 30);
    EXPECT_GT(redder(1.5f), 100);
}

TEST_F(DrawingTest, ShowsTheViewOfAnotherCameraInAnImage) {
    constexpr int OwnLayer = 20;
    SetSunHeight(20);
    Add({0, 101, 5}, {20, 2, 1}, {0.9f, 0.1f, 0.1f}, OwnLayer);
    Add({0, 99, 5}, {20, 2, 1}, {0.1f, 0.1f, 0.9f}, OwnLayer);
    Add({0, 100, 2}, {20, 20, 1}, {0.1f, 0.9f, 0.1f});
    Camera& camera = host.Tree().Add("Second camera").Add<Camera>();
    camera.Object().SetPosition({0, 100, 0});
    camera.layers = 1u << OwnLayer;
    camera.target = std::make_shared<Texture>(Texture{64, 64, Texture::Kind::Camera});
    AddImage(AddCanvas(host.Tree(), host.Interface()), Placement::Fill(), Sprite::Of(camera.target), Color{});
    const Bitmap picture = desktop.RunFor(0.1f);
    const int x = Width / 2;
    EXPECT_GT(Red(picture, x, Height * 2 / 5), 2 * Blue(picture, x, Height * 2 / 5));
    EXPECT_GT(Blue(picture, x, Height * 3 / 5), 2 * Red(picture, x, Height * 3 / 5));

    const auto place = camera.WorldToScreen({0, 101, 5}, {64, 64});
    ASSERT_TRUE(place);
    EXPECT_NEAR(place->x(), 32, 0.01f);
    EXPECT_GT(place->y(), 32);
    EXPECT_NEAR(place->z(), 5, 0.01f);
    EXPECT_FALSE(camera.WorldToScreen({0, 100, -1}, {64, 64}));
}

TEST_F(DrawingTest, ShowsSilhouettesThroughWallsButNotThroughBlockers) {
    constexpr int Hidden = 21, Blocker = 22;
    SetSunHeight(45);
    Add({0, 1, 0}, {12, 1, 1}, {0, 0, 0.9f}, Hidden);
    Add({-3, 4, 0}, {2, 0.2f, 2}, {0.2f, 0.2f, 0.2f});
    Add({3, 4, 0}, {2, 0.2f, 2}, {0.2f, 0.2f, 0.2f}, Blocker);
    host.Tree().Add("Looks").Add<Highlight>(
        Silhouettes{.layers = 1u << Hidden, .blockers = 1u << Blocker, .hidden = {1, 0, 0, 1}});
    const Bitmap picture = desktop.RunFor(0.1f);
    // The length of three metres in pixels, at four metres from the camera.
    const int aside = 3 * Height * 866 / 1000 / 4;
    EXPECT_GT(Red(picture, Width / 2 - aside, Height / 2), 200) << "behind the wall";
    EXPECT_LT(Red(picture, Width / 2 + aside, Height / 2), 150) << "behind the blocker";
    EXPECT_LT(Red(picture, Width / 2, Height / 2), 100) << "in the open";
}

TEST_F(DrawingTest, DrawsTexturesUprightAndWithTransparency) {
    SetSunHeight(89);
    Material material{{1, 1, 1}};
    // Red above blue; the right half is transparent.
    material.texture = std::make_shared<Texture>(
        Texture{2, 2, Texture::Kind::Color, {255, 0, 0, 255, 0, 0, 0, 0, 0, 0, 255, 255, 0, 0, 0, 0}});
    SceneObject& card = host.Tree().Add("Card");
    card.SetPositionAndRotation({0, 2, 0}, core::QuaternionUtility::RotationYawPitchRollDeg({90, 0, 0}));
    card.SetLocalScale({4, 4, 1});
    card.Add<MeshView>(Meshes::Card(), material);
    const Bitmap picture = desktop.RunFor(0.1f);
    const int metre = Height * 866 / 1000 / 6;
    const int left = Width / 2 - 3 * metre / 2, right = Width / 2 + 3 * metre / 2;
    const int upper = Height / 2 - 3 * metre / 2, lower = Height / 2 + 3 * metre / 2;
    EXPECT_GT(Red(picture, left, upper), 2 * Blue(picture, left, upper));
    EXPECT_GT(Blue(picture, left, lower), 2 * Red(picture, left, lower));
    EXPECT_NEAR(Red(picture, right, upper), Blue(picture, right, upper), 40)
        << "the grey floor is visible through the hole";
}

TEST_F(DrawingTest, DrawsOverlaysInFrontOfEverythingElse) {
    constexpr int Held = 24;
    SetSunHeight(45);
    Add({0, 7, 0}, {1, 0.1f, 1}, {0, 0, 0.9f});
    Add({0, 3, 0}, {3, 0.1f, 3}, {0.9f, 0, 0}, Held);
    host.Tree().Find("Camera")->Get<Camera>().layers = ~(1u << Held);
    Camera& held = host.Tree().Add("Held").Add<Camera>();
    held.Object().SetPositionAndRotation({0, 8, 0}, core::QuaternionUtility::RotationYawPitchRollDeg({90, 0, 0}));
    held.layers = 1u << Held;
    held.isOverlay = true;
    const Bitmap picture = desktop.RunFor(0.1f);
    EXPECT_GT(Red(picture, Width / 2, Height / 2), 2 * Blue(picture, Width / 2, Height / 2));
    EXPECT_NEAR(Red(picture, 5, 5), Blue(picture, 5, 5), 40) << "the floor is visible around the overlay";
}

TEST_F(DrawingTest, SkipsPostEffectsAtTheLowestQuality) {
    SetSunHeight(45);
    host.Tree().Add("Mood").Add<PostVolume>(PostEffects{.tint = {1, 0, 0}});
    const Bitmap red = desktop.RunFor(0.1f);
    EXPECT_LT(Blue(red, 9, 9), 10);
    host.Graphics().quality = 0;
    const Bitmap plain = desktop.RunFor(0.1f);
    EXPECT_GT(Blue(plain, 9, 9), 60);
}

TEST_F(DrawingTest, ShowsTheSameWorldAtLowQuality) {
    SetSunHeight(60);
    host.Tree().Find("Camera")->SetPositionAndRotation({0, 3, -12},
                                                       core::QuaternionUtility::RotationYawPitchRollDeg({8, 0, 0}));
    core::Random random(3);
    const auto between = [&](float from, float to) {
        return std::lerp(from, to, static_cast<float>(random.NextDouble()));
    };
    constexpr Pattern Kinds[] = {Pattern::Plain, Pattern::Blocks, Pattern::Boards, Pattern::Windows};
    for (int i = 0; i < 60; ++i) {
        const float height = between(0.5f, 4);
        Add({between(-12, 12), height / 2, between(-8, 30)}, {between(0.5f, 3), height, between(0.5f, 3)},
            {between(0.2f, 1), between(0.2f, 1), between(0.2f, 1)}, 0, Kinds[i % std::size(Kinds)]);
    }
    const auto picture = [&](int quality) {
        host.Graphics().quality = quality;
        return desktop.RunFor(0.05f);
    };
    EXPECT_LT(ShareOfChanges(picture(0), picture(1)), 0.02) << "only the edges of shadows are sharper";
}

TEST_F(DrawingTest, LightsPatternedSurfacesLikePlainOnes) {
    SetSunHeight(50);
    // Lamps of different colours light the lower storey, its ceiling, the upper storey and its ceiling.
    auto lamps = std::make_shared<Texture>(Texture{1, 4});
    lamps->pixels = {90, 0, 0, 200, 0, 90, 0, 100, 0, 0, 90, 255, 90, 90, 0, 50};
    sun.Get<Sun>().others = {lamps, {-20, -20}, {40, 40}, 3};
    host.Tree().Find("Box")->SetActive(false); // hides the floor
    SceneObject& camera = *host.Tree().Find("Camera");
    for (const float height : {-4.0f, 1.5f, 8.0f}) {
        camera.SetPosition({0, height, -9});
        camera.SetRotation(LookAlong(core::Vector3(0, 2 - height, 9).normalized()));
        const auto meanOf = [&](Pattern pattern) {
            std::vector<SceneObject*> boxes;
            for (const float x : {-3.0f, 0.0f, 3.0f}) {
                boxes.push_back(&Add({x, 2 + x, 0}, {2, 1.5f, 2}, {0.7f, 0.7f, 0.7f}, 0, pattern).Object());
                boxes.back()->SetRotation(core::QuaternionUtility::RotationYawPitchRollDeg({10 * x, 30, 0}));
            }
            const Bitmap picture = desktop.RunFor(0.05f);
            std::ranges::for_each(boxes, [](SceneObject* box) { box->SetActive(false); });
            std::array<double, 3> mean{};
            for (size_t i = 0; i < picture.pixels.size(); ++i) {
                mean[i % 3] += 3.0 * picture.pixels[i] / static_cast<double>(picture.pixels.size());
            }
            return mean;
        };
        const auto plain = meanOf(Pattern::Plain), patterned = meanOf(Pattern::Plaster);
        for (size_t part = 0; part < 3; ++part) {
            EXPECT_NEAR(patterned[part], plain[part], 0.1) << height << " " << part;
        }
    }
}

TEST_F(DrawingTest, ShowsPlainSurfacesOnTopOfPatternedOnesInTheSamePlace) {
    SetSunHeight(85);
    // Their tops coincide. The nearer box is drawn first.
    Add({-2, 0.5f, 0}, {3, 1, 3}, {0.9f, 0, 0});
    Add({-2, 0.5f, 0}, {6, 1, 6}, {0, 0, 0.9f}, 0, Pattern::Tiles);
    Add({6, 0.5f, 0}, {9, 1, 9}, {0.9f, 0, 0});
    Add({6, 0.5f, 0}, {3, 1, 3}, {0, 0, 0.9f}, 0, Pattern::Tiles);
    for (const int quality : {0, 1, 2}) {
        host.Graphics().quality = quality;
        const Bitmap picture = desktop.RunFor(0.05f);
        for (const float x : {-2.0f, 6.0f}) {
            const int column = Width / 2 + static_cast<int>(x * 22); // pixels per metre at this height
            EXPECT_GT(Red(picture, column, Height / 2), 2 * Blue(picture, column, Height / 2)) << x << " " << quality;
        }
    }
}

TEST_F(DrawingTest, CombinesIconsWithoutAVisibleDifference) {
    const IconStack::Layer layers[] = {
        {&Icon::FromPath("M20 20 L490 20 L490 490 L20 490 Z"), {0.15f, 0.19f, 0.26f, 1}},
        {&Icon::FromPath("M40 100 L300 100 L300 420 L40 420 Z"), {0.9f, 0.4f, 0.1f, 0.35f}},
        {&Icon::FromPath("M200 60 L480 250 L210 470 Z"), {0.86f, 0.92f, 1, 1}}};
    Rectangle& canvas = AddCanvas(host.Tree(), host.Interface());
    for (const float angle : {0.0f, 90.0f}) {
        Rectangle& place = AddRectangle(canvas, "Icons", Placement::Middle({700, 700}));
        place.Object().SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg({0, 0, angle}));
        Rectangle& separate = AddRectangle(place, "Separate", Placement::Fill());
        for (const IconStack::Layer& layer : layers) {
            AddImage(separate, Placement::Fill(), {.icon = layer.icon, .isSymbol = true}, layer.color);
        }
        const Bitmap expected = desktop.RunFor(0.05f);
        separate.Object().SetActive(false);
        AddRectangle(place, "Combined", Placement::Fill())
            .Object()
            .Add<IconStack>(std::vector(std::begin(layers), std::end(layers)));
        const Bitmap picture = desktop.RunFor(0.05f);
        EXPECT_NEAR(Red(picture, Width / 2, Height / 2), 219, 3);
        EXPECT_LT(ShareOfChanges(picture, expected), 0.01) << "only the edges of rotated icons are smoother";
        place.Object().SetActive(false);
    }
}

TEST_F(DrawingTest, SkipsOnlyObjectsHiddenByWalls) {
    SetSunHeight(40);
    core::Random random(7);
    const auto between = [&](float from, float to) {
        return std::lerp(from, to, static_cast<float>(random.NextDouble()));
    };
    const auto place = [&](float height) {
        return core::Vector3(between(-14.0f, 14.0f), height, between(-14.0f, 14.0f));
    };
    std::vector<BoundingBox> walls;
    for (int i = 0; i < 14; ++i) {
        const core::Vector3 size(between(0.3f, 7.0f), 3, between(0.3f, 7.0f));
        const core::Vector3 center = place(1.5f);
        Add(center, size, {0.8f, 0.7f, 0.5f});
        walls.push_back({center, size / 2});
    }
    for (int i = 0; i < 80; ++i) {
        Add(place(between(0.0f, 4.0f)), core::Vector3(1, 1, 1) * between(0.2f, 1.0f), {0.2f, 0.3f, 0.9f});
    }
    SceneObject& hiding = host.Tree().Add("Walls");
    hiding.Add<OccluderView>(walls);
    for (int i = 0; i < 12; ++i) {
        const core::Vector3 turn(between(-10.0f, 10.0f), between(0.0f, 360.0f), 0);
        const CameraView eye{.position = place(1.7f),
                             .rotation = core::QuaternionUtility::RotationYawPitchRollDeg(turn)};
        hiding.SetActive(true);
        const Bitmap some = desktop.See(eye);
        hiding.SetActive(false);
        const Bitmap all = desktop.See(eye);
        const auto isSame = [](int a, int b) { return std::abs(a - b) < 12; }; // anti-aliased edges may differ slightly
        EXPECT_TRUE(std::ranges::equal(some.pixels, all.pixels, isSame)) << "camera " << i;
    }
}

TEST(Occlusion, HidesOnlyObjectsCompletelyBehindAWall) {
    Occlusion occlusion;
    const BoundingBox wall{{0, 1.5f, 10}, {4, 1.5f, 0.2f}};
    occlusion.SelectWalls({&wall, 1}, Projection({.position = {0, 1.5f, 0}}, {100, 100}));
    struct Row {
        const char* what;
        BoundingBox thing;
        bool isHidden;
    };
    for (const Row& row : {Row{"behind the wall", {{0, 1.5f, 14}, {1, 1, 1}}, true},
                           {"in front of the wall", {{0, 1.5f, 6}, {1, 1, 1}}, false},
                           {"partly visible next to the wall", {{5, 1.5f, 14}, {1, 1, 1}}, false},
                           {"partly visible above the wall", {{0, 3.5f, 14}, {1, 1, 1}}, false},
                           {"the face of the wall itself", {{0, 1.5f, 9.8f}, {4, 1.5f, 0}}, false}}) {
        EXPECT_EQ(occlusion.Hides(row.thing), row.isHidden) << row.what;
    }
    occlusion.SelectWalls({&wall, 1}, Projection({.position = {0, 1.5f, 9.55f}}, {500, 100}));
    EXPECT_FALSE(occlusion.Hides({{0, 1.5f, 14}, {1, 1, 1}})) << "the near plane of a wide picture cuts into the wall";
}

TEST(Frustum, SeesOnlyObjectsInsideTheView) {
    Host host;
    Camera& camera = host.Tree().Add("Camera").Add<Camera>(); // faces along z
    const Frustum sight = camera.VisibleVolume({100, 100});
    struct Row {
        core::Vector3 center;
        float radius;
        bool isSeen;
    };
    for (const Row& row : {Row{{0, 0, 5}, 1, true},
                           {{0, 0, -5}, 1, false},
                           {{0, 0, -5}, 6, true},
                           {{5, 0, 5}, 1, false},
                           {{3.5f, 0, 5}, 1, true},
                           {{0, 0, 500}, 1, false}}) {
        EXPECT_EQ(sight.Sees(row.center, row.radius), row.isSeen) << row.center.x() << " " << row.center.z();
        EXPECT_EQ(sight.Sees(BoundingBox{row.center, core::Vector3(1, 1, 1) * row.radius}), row.isSeen);
    }
}

TEST(Window, IgnoresLettersTypedByShortcuts) {
    SDL_version version;
    SDL_GetVersion(&version);
    if (constexpr int FirstOnSdl3 = 50; version.patch >= FirstOnSdl3) {
        GTEST_SKIP() << "This SDL 2 is built on SDL 3, and crashes if a program pushes text events.";
    }
    const DriverLeaks driver;
    Host host;
    Window window({.width = 64, .height = 64, .isOffscreen = true});
    host.Input().ExpectText(true);
    const auto typesWith = [&](int modifiers) {
        SDL_Event key{SDL_KEYDOWN};
        key.key.keysym.scancode = SDL_SCANCODE_A;
        key.key.keysym.mod = static_cast<Uint16>(modifiers);
        SDL_Event text{SDL_TEXTINPUT};
        std::strcpy(text.text.text, "ф");
        SDL_PushEvent(&key);
        SDL_PushEvent(&text);
        window.ReadEvents(host.Input());
        return std::ranges::count(host.Input().Strokes(), U'ф', &Stroke::codePoint) > 0;
    };
    EXPECT_TRUE(typesWith(KMOD_NONE));
    EXPECT_FALSE(typesWith(KMOD_LCTRL));
    EXPECT_TRUE(typesWith(KMOD_LCTRL | KMOD_LALT)) << "some keyboards have no other key for additional characters";
}

TEST(Window, PassesOnGamePadInput) {
    const DriverLeaks driver;
    Host host;
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1"); // an offscreen window never has the focus
    Window window({.width = 64, .height = 64, .isOffscreen = true});
    Input& input = host.Input();
    const auto read = [&] {
        SDL_JoystickUpdate();
        window.ReadEvents(input);
    };
    int device = 0;
    SDL_Joystick* pad = nullptr;
    const auto plugIn = [&] {
        device = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                           SDL_CONTROLLER_BUTTON_MAX, 0);
        read();
        pad = SDL_JoystickFromInstanceID(SDL_JoystickGetDeviceInstanceID(device));
    };
    plugIn();
    ASSERT_TRUE(pad) << "the window must open the pad: " << SDL_GetError();
    SDL_JoystickSetVirtualButton(pad, SDL_CONTROLLER_BUTTON_A, 1);
    SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_LEFTY, 32000);
    read();
    const auto struck = [&] { return std::ranges::count(input.Strokes(), Key::PadDown, &Stroke::key); };
    EXPECT_TRUE(input.WasPressed(Key::PadAccept));
    EXPECT_EQ(struck(), 1) << "the stick navigates menus";
    EXPECT_FALSE(input.IsDown(Key::PadDown)) << "the stick doesn't count as a key in the game";
    EXPECT_LT(input.Stick(PadStick::Left).y, -0.9f);
    SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_LEFTY, 3000);
    SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_TRIGGERRIGHT, 30000);
    read();
    EXPECT_EQ(input.Stick(PadStick::Left), core::Vector2())
        << "small values are ignored, because sticks never return exactly to their centre";
    EXPECT_TRUE(input.IsDown(Key::PadAccept) && input.IsDown(Key::PadRightTrigger));
    EXPECT_EQ(input.Device(), InputDevice::Pad);
    input.Consume(Key::PadAccept);
    for (const Uint8 isDown : {0, 1}) {
        SDL_JoystickSetVirtualButton(pad, SDL_CONTROLLER_BUTTON_A, isDown);
        read();
    }
    EXPECT_TRUE(input.WasPressed(Key::PadAccept)) << "a press that a menu has consumed must not affect the next one";
    SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_LEFTY, 32000);
    read();
    input.CaptureMouse(true);
    SDL_JoystickDetachVirtual(device);
    read();
    EXPECT_FALSE(input.IsDown(Key::PadAccept)) << "the pad has been disconnected";
    EXPECT_EQ(input.Stick(PadStick::Left), core::Vector2());
    EXPECT_FALSE(input.IsMouseCaptured()) << "the match must pause, because the player has no pad";
    plugIn();
    SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_LEFTY, 32000);
    read();
    EXPECT_EQ(struck(), 1) << "the new pad works, although the last one was disconnected with its stick pushed";
    SDL_JoystickDetachVirtual(device);
}

TEST(Window, IgnoresSticksStillHeldAfterAMatchAndDisconnectionsOfUnusedGamePads) {
    const DriverLeaks driver;
    Host host;
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
    Window window({.width = 64, .height = 64, .isOffscreen = true});
    Input& input = host.Input();
    const auto read = [&] {
        SDL_JoystickUpdate();
        window.ReadEvents(input);
    };
    std::array<SDL_JoystickID, 2> ids{};
    for (SDL_JoystickID& id : ids) {
        id = SDL_JoystickGetDeviceInstanceID(SDL_JoystickAttachVirtual(
            SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX, SDL_CONTROLLER_BUTTON_MAX, 0));
        read();
    }
    const auto pull = [&](SDL_JoystickID id) {
        for (int device = 0; device < SDL_NumJoysticks(); ++device) {
            if (SDL_JoystickGetDeviceInstanceID(device) == id) {
                SDL_JoystickDetachVirtual(device);
                break;
            }
        }
        read();
    };
    SDL_Joystick* used = SDL_JoystickFromInstanceID(ids[0]);
    ASSERT_TRUE(used);
    SDL_JoystickSetVirtualAxis(used, SDL_CONTROLLER_AXIS_LEFTY, -32000);
    SDL_JoystickSetVirtualButton(used, SDL_CONTROLLER_BUTTON_X, 1);
    input.CaptureMouse(true);
    read();
    pull(ids[1]);
    EXPECT_TRUE(input.IsMouseCaptured()) << "the match continues when an unused pad is disconnected";
    EXPECT_TRUE(input.IsDown(Key::PadWest));
    EXPECT_GT(input.Stick(PadStick::Left).y, 0.9f);

    // The match ends while the player is still running. Then the player pushes the stick the other way.
    input.CaptureMouse(false);
    size_t strokes = 0;
    const auto readFor = [&](Uint32 milliseconds) {
        for (const Uint32 end = SDL_GetTicks() + milliseconds; !SDL_TICKS_PASSED(SDL_GetTicks(), end); SDL_Delay(10)) {
            read();
            strokes += input.Strokes().size();
        }
    };
    readFor(600);
    SDL_Delay(200); // a long frame, e.g. while the results load
    SDL_JoystickSetVirtualAxis(used, SDL_CONTROLLER_AXIS_LEFTY, 32000);
    readFor(100);
    EXPECT_EQ(strokes, 0u) << "a stick that has been pushed since the match must not navigate the results";
    SDL_JoystickSetVirtualAxis(used, SDL_CONTROLLER_AXIS_LEFTY, 0);
    readFor(200);
    SDL_JoystickSetVirtualAxis(used, SDL_CONTROLLER_AXIS_LEFTY, 32000);
    readFor(50);
    EXPECT_EQ(strokes, 1u);
    pull(ids[0]);
}

TEST(Bitmap, LoadsASavedImageAndRejectsATruncatedFile) {
    const std::string file = testing::TempDir() + "picture.png";
    const Bitmap written{2, 1, {1, 2, 3, 250, 128, 0}};
    written.SavePng(file);
    const Bitmap read = Bitmap::LoadPng(file);
    EXPECT_EQ(read.width, 2);
    EXPECT_EQ(read.pixels, written.pixels);
    std::filesystem::resize_file(file, std::filesystem::file_size(file) / 2);
    EXPECT_THROW(Bitmap::LoadPng(file), core::Error);
}

TEST(Bitmap, KeepsTheOldFileIfSavingFailsAndCanWriteToDevices) {
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "written-pictures";
    std::filesystem::remove_all(folder);
    std::filesystem::create_directory(folder);
    const std::filesystem::path before = std::filesystem::current_path();
    std::filesystem::current_path(folder);
    const Bitmap first{1, 1, {1, 2, 3}};
    first.SavePng("a.png");
    std::filesystem::current_path(before);
    std::filesystem::create_directory(folder / "a.png.new"); // prevents SavePng from creating its temporary file
    EXPECT_THROW((Bitmap{1, 1, {4, 5, 6}}.SavePng(folder / "a.png")), core::Error);
    EXPECT_EQ(Bitmap::LoadPng(folder / "a.png").pixels, first.pixels);

    const std::filesystem::path device = folder / "device";
    ASSERT_EQ(mkfifo(device.c_str(), 0600), 0);
    const int reader = open(device.c_str(), O_RDWR);
    first.SavePng(device);
    EXPECT_TRUE(std::filesystem::is_fifo(device));
    close(reader);
}
