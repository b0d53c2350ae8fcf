/*
 * Fills the host's scene tree with demonstration scenes for particles, decals, highlights, surface
 * materials, view filters and post effects. Each builder lays the yard, adds cameras and objects,
 * and returns. What changes afterwards is driven by two small components: one repeats an action at
 * an interval, the other passes the elapsed time every frame. Their lambdas hold references to
 * components in the scene tree, so these must live as long as the component that calls the lambda.
 * Data that is local to a builder has to be copied into the lambda instead.
 */
#include "gallery/EffectPages.h"

#include "battle/map/ViewFilters.h"
#include "core/collections/Collections.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "core/math/QuaternionUtility.h"
#include "gallery/Yard.h"
#include "platform/animation/Soldier.h"
#include "platform/effects/Decal.h"
#include "platform/effects/Effects.h"
#include "platform/effects/Ribbons.h"

namespace gallery {

using namespace platform;
using core::QuaternionUtility::LookRotation;
using core::QuaternionUtility::RotationYawPitchRollDeg;

namespace {

constexpr Color Plaster{0.74f, 0.70f, 0.63f};

/// Runs an action at once, and then every `interval` seconds.
class RepeatedAction final : public Component {
public:
    RepeatedAction(float interval, std::function<void()> action) : _interval(interval), _action(std::move(action)) {}

    void OnStarted() override { _action(); }
    // Runs the action at most once per frame. After one very long frame, the following frames work
    // off the backlog one call at a time.
    void OnUpdate(float deltaSeconds) override {
        _seconds += deltaSeconds;
        if (_seconds >= _interval) {
            // Subtracts the interval instead of setting zero, so that the remainder counts towards
            // the next call and the average rate holds. With an interval of 0.12 and frames of
            // 0.05, the sum reaches 0.15 on the third frame, the action runs and 0.03 is kept.
            _seconds -= _interval;
            _action();
        }
    }

private:
    float _interval;
    std::function<void()> _action;
    float _seconds = 0;
};

/// Calls `move` every frame with the number of seconds since the start.
class Moving final : public Component {
public:
    explicit Moving(std::function<void(float seconds)> move) : _move(std::move(move)) {}

    // The sum is raised before the call, so the first value passed is the length of the first
    // frame, not 0.
    void OnUpdate(float deltaSeconds) override { _move(_seconds += deltaSeconds); }

private:
    std::function<void(float seconds)> _move;
    float _seconds = 0;
};

SceneObject& AddUnarmed(SceneTree& tree, const core::Vector3& position, float yaw, const Color& team, int layer = 0) {
    SceneObject& soldier = tree.Add("Soldier");
    soldier.SetLayer(layer);
    soldier.SetPositionAndRotation(position, RotationYawPitchRollDeg({0, yaw, 0}));
    BuildSoldier(soldier, team);
    return soldier;
}

/// Shows a caption over a position in the world.
void AddCaption(Parent canvas, const Camera& camera, const core::Vector3& position, std::string_view caption) {
    constexpr Vector2 Screen{1280, 720};
    const auto point = camera.WorldToScreen(position, Screen);
    // The projected point is dereferenced directly, so callers must pass a position that the
    // camera can project. The 90 is half of the width of 180, which centres the caption on the
    // point.
    AddText(canvas, Placement::At({0, 0}, {180, 26}, {point->x() - 90, point->y()}), Plain(caption),
            TextOf(Style::Small, Align::Middle))
        .Area()
        .hasShadow = true;
}

// Creates a tile of brick wall: four rows 16 pixels high, with bricks 32 pixels wide. Both sizes
// divide 64 and the number of rows is even, so copies of the tile join without a seam.
std::shared_ptr<const Texture> Bricks() {
    constexpr int Side = 64;
    Texture texture{Side, Side, Texture::Kind::Color};
    texture.isRepeated = true;
    for (int y = 0; y < Side; ++y) {
        for (int x = 0; x < Side; ++x) {
            const int row = y / 16;
            // Odd rows are shifted by half a brick. For x = 50 and y = 20 the row is 1 and the
            // shifted x is (50 + 16) % 64 = 2, just past the two pixels of the joint.
            const int shifted = (x + row % 2 * 16) % Side;
            const bool isJoint = y % 16 < 2 || shifted % 32 < 2;
            // Varies the brightness by brick and stays between 200 and 254, so it fits a byte. Row
            // 1 with its first brick gives 200 + 37 = 237.
            const int shade = 200 + (row * 37 + shifted / 32 * 23) % 55;
            // Joints get 205 in all three colour channels, so they are grey. Bricks take a
            // percentage of the shade per channel: a shade of 237 becomes 237, 146 and 113, with
            // fractions cut off.
            const auto part = [&](int share) { return static_cast<uint8_t>(isJoint ? 205 : shade * share / 100); };
            texture.pixels.insert(texture.pixels.end(), {part(100), part(62), part(48), 255});
        }
    }
    return std::make_shared<const Texture>(std::move(texture));
}

/// Creates a sprite sheet: 16 images of a disc that fills up.
std::shared_ptr<const Texture> Sheet() {
    constexpr int Side = 256;
    constexpr int Cell = Side / 4;
    Texture texture{Side, Side, Texture::Kind::Color};
    for (int y = 0; y < Side; ++y) {
        for (int x = 0; x < Side; ++x) {
            // Images are numbered row by row, four to a row. The pixel x = 70, y = 130 lies in
            // column 1 of row 2, which is image 9.
            const int picture = y / Cell * 4 + x / Cell;
            // The centre of a cell lies between pixels 31 and 32, so the added half makes the
            // distances symmetrical: -0.5 for pixel 31 and 0.5 for pixel 32.
            const float away = std::hypot(x % Cell - Cell / 2 + 0.5f, y % Cell - Cell / 2 + 0.5f);
            // The disc has a radius of 28 and fills from the rim inwards, because the hole shrinks
            // with the image number. Its radius is 26.25 in image 0, 14 in image 7 and 0 in image
            // 15.
            const bool isSeen = away < 28 && away > 28 * (1 - static_cast<float>(picture + 1) / 16);
            texture.pixels.insert(texture.pixels.end(), {255, static_cast<uint8_t>(80 + 10 * picture), 40,
                                                         static_cast<uint8_t>(isSeen * 255)});
        }
    }
    return std::make_shared<const Texture>(std::move(texture));
}

} // namespace

// Shows effects in three ways: bursts repeated at intervals, particle sources and ribbons that run
// continuously, and a random effect on each click.
void BuildParticles(Host& host) {
    SceneTree& tree = host.Tree();
    AddYard(tree);
    const Camera& camera = AddCamera(tree, {0, 2.6f, -7.5f}, {8, 0, 0});
    Rectangle& canvas = AddCanvas(tree, host.Interface());
    Effects& effects = tree.Add("Effects").Add<Effects>();

    struct Shown {
        const char* name;
        core::Vector3 position;
        core::Vector3 turn;
        float interval;
    };
    for (const Shown& shown : {Shown{"Muzzle flash", {-5.2f, 1.2f, 0}, {0, 90, 0}, 0.12f},
                               {"Wall hit", {-3.0f, 1.2f, 0}, {0, 180, 0}, 0.8f},
                               {"Player hit", {-1.0f, 1.2f, 0}, {0, 180, 0}, 0.5f},
                               {"Shield hit", {1.0f, 1.2f, 0}, {0, 180, 0}, 0.6f},
                               {"Explosion", {4.2f, 0.6f, 3}, {-90, 0, 0}, 2}}) {
        // The entry is captured by copy, because the list in the loop header is gone once the loop
        // ends. Its name still points to a string literal, which lasts for the whole program.
        tree.Add(shown.name).Add<RepeatedAction>(shown.interval, [&effects, shown] {
            effects.Play(shown.name, shown.position, RotationYawPitchRollDeg(shown.turn));
        });
        AddCaption(canvas, camera, shown.position - btVector3(0, 1, 0), shown.name);
    }
    const EffectLibrary& book = EffectLibrary::Shared();
    float x = -6;
    for (const char* name : {"Jet", "Smoke", "Glimmer"}) {
        SceneObject& source = tree.Add(name);
        // Compares the text. Comparing the two char pointers directly would compare addresses,
        // which need not be equal for equal literals.
        const bool isDown = name == std::string_view("Jet");
        // The jet sits higher and is pitched by 90 degrees to point down; the other two sources
        // are pitched by -90 degrees to point up.
        source.SetPositionAndRotation({x, isDown ? 3.4f : 2.2f, 4},
                                      RotationYawPitchRollDeg({isDown ? 90.0f : -90.0f, 0, 0}));
        source.Add<ParticleSystem>(book.Effects.At(name)).Play();
        x += 3;
    }
    for (const char* name : {"Blade", "Rocket trail"}) {
        SceneObject& object = tree.Add(name);
        const bool isBlade = name == std::string_view("Blade");
        const core::Vector3 middle(isBlade ? 2.2f : 5.2f, 3.2f, isBlade ? 1.0f : 4.0f);
        object.Add<Trail>(book.Ribbons.At(name));
        // The loop's reference is captured by reference, which leads to the scene object itself
        // and therefore stays valid after the loop. The two plain values are copied.
        object.Add<Moving>([&object, middle, isBlade](float seconds) {
            const float angle = seconds * (isBlade ? 9 : 3);
            // Moves the object round a circle, which draws the ribbon behind it. The depth follows
            // half the angle, so the path closes only after two turns. At 9 radians per second the
            // blade needs about 0.7 seconds for a turn, and the rocket at 3 needs about 2.1.
            object.SetPosition(middle + btVector3(std::cos(angle), std::sin(angle), std::sin(angle / 2)) *
                                            (isBlade ? 0.7f : 1.3f));
        });
    }
    Line& arc = tree.Add("Throw").Add<Line>(book.Ribbons.At("Throw"));
    // Samples a throw at 21 moments from t = 0 to t = 2. It starts at height 0.3, is at 2.3 for t
    // = 1, close to its peak, and ends at -0.1, just below zero.
    for (int i = 0; i <= 20; ++i) {
        const float t = 0.1f * static_cast<float>(i);
        arc.points.push_back({-6 + 3.5f * t, 0.3f + 4.2f * t - 2.2f * t * t, 1.5f});
    }

    // The names are copied into a list, since a random element is picked from it later. The lambda
    // below keeps its own copy.
    std::vector<std::string> names;
    for (const auto& [name, effect] : book.Effects) {
        names.push_back(name);
    }
    Text& caption = AddText(canvas, Placement::Bottom(70), "", TextOf(Style::Heading, Align::Middle));
    caption.Area().hasShadow = true;
    caption.Set(Plain("Press for any effect"));
    // Used only as a hook that runs every frame: the elapsed time is ignored and the mouse button
    // is polled.
    tree.Add("Any").Add<Moving>([&host, &effects, &caption, names](float) {
        if (host.Input().WasPressed(Key::MouseLeft)) {
            const core::Vector3 places[] = {{-3, 1.5f, -3}, {0, 1.5f, -3}, {3, 1.5f, -3}};
            const std::string& name = core::RandomElem(names);
            effects.Play(name, core::RandomElem(places), RotationYawPitchRollDeg({0, 180, 0}));
            caption.Set(Plain(name));
        }
    });
}

void BuildMarks(Host& host) {
    SceneTree& tree = host.Tree();
    AddYard(tree);
    AddCamera(tree, {-1.5f, 2.4f, -5.5f}, {14, 8, 0});
    SceneObject& wall = tree.Add("Wall");
    AddShape(wall, Meshes::Box(), {0, 1.5f, 0}, {8, 3, 0.4f}, {Plaster});
    AddShape(wall, Meshes::Box(), {2.4f, 0.5f, -1.2f}, {1, 1, 1}, {{0.35f, 0.48f, 0.60f}});
    // The decal extends beyond the edges of the box, onto the wall and the floor.
    SceneObject& paint = tree.Add("Paint");
    paint.SetPositionAndRotation({2.2f, 0.8f, -1}, LookRotation({-0.5f, 0.7f, -0.9f}));
    paint.SetLocalScale({2.6f, 2.6f, 3});
    auto& decal = paint.Add<Decal>(Decal::Picture("Splash", {0.95f, 0.75f, 0.1f, 0.95f}));
    paint.Add<RepeatedAction>(20.0f, [&decal] { decal.Bake(); });

    Effects& effects = tree.Add("Effects").Add<Effects>();
    tree.Add("Marks").Add<RepeatedAction>(20.0f, [&effects] {
        // The wall is 0.4 deep and centred on z = 0, so its front face lies at z = -0.2, where the
        // marks are placed. This rotation faces out of the wall, towards the camera's side.
        const core::Quaternion fromWall = LookRotation({0, 0, -1});
        for (int i = 0; i < 24; ++i) {
            // Lays the holes out in a spiral. A step of 2.4 radians is close to the golden angle,
            // and the square root makes the area grow evenly, so the holes are spread with about
            // the same density. The first lies at the centre, the last about 0.77 away from it.
            const float angle = 2.4f * static_cast<float>(i);
            const float away = 0.16f * std::sqrt(static_cast<float>(i));
            effects.Play("Bullet hole", {-2.6f + away * std::cos(angle), 1.6f + away * std::sin(angle), -0.2f},
                         fromWall);
        }
        effects.Play("Blood splash", {-0.8f, 1.6f, -0.2f}, fromWall);
        effects.Play("Blood splash", {-0.4f, 1.2f, -0.2f}, fromWall);
        effects.Play("Scorch mark", {-2.2f, 0, -2}, RotationYawPitchRollDeg({-90, 0, 0}));
    });
}

void BuildHighlights(Host& host) {
    // Objects carry the layer as a number, while Silhouettes takes masks with one bit per layer,
    // hence the shifts below. The numbers must differ for the groups to be told apart.
    constexpr int Enemy = 21, Friend = 22, Loot = 23;
    SceneTree& tree = host.Tree();
    AddYard(tree);
    AddCamera(tree, {0, 2.2f, -7}, {6, 0, 0});
    AddShape(tree.Add("Wall"), Meshes::Box(), {0, 1.1f, 1}, {5, 2.2f, 0.4f}, {Plaster});
    // All five stand behind the wall. Seen from the camera at z = -7, the wall's front edge at x =
    // 2.5, z = 0.8 covers up to about x = 3.2 at z = 3. The inner three are therefore hidden, and
    // the outer two stick out partly.
    for (const float x : {-3.2f, -1.8f, 0.2f, 1.6f, 3.1f}) {
        AddUnarmed(tree, {x, 0, 3}, 180 + 25 * x, {0.91f, 0.25f, 0.20f}, Enemy);
    }
    AddUnarmed(tree, {0.5f, 0, -1.5f}, 160, {0.16f, 0.46f, 0.93f}, Friend);
    SceneObject& box = tree.Add("Loot");
    box.SetLayer(Loot);
    box.SetPosition({-2.3f, 0.3f, -1.5f});
    AddShape(box, Meshes::Box(), {}, {0.9f, 0.6f, 0.6f}, {{0.45f, 0.55f, 0.30f}});
    AddShape(box, Meshes::Sphere(), {0.2f, 0.45f, 0}, {0.25f, 0.25f, 0.25f}, {{0.85f, 0.6f, 0.2f}});
    SceneObject& looks = tree.Add("Looks");
    looks.Add<Highlight>(
        Silhouettes{.layers = 1u << Enemy, .blockers = 1u << Friend, .hidden = {1, 0.25f, 0.15f, 0.6f}});
    looks.Add<Highlight>(Silhouettes{.layers = 1u << Loot, .outline = {1, 0.85f, 0.3f, 1}, .outlineWidth = 3});
}

void BuildSurfaces(Host& host) {
    SceneTree& tree = host.Tree();
    AddYard(tree);
    AddCamera(tree, {0, 2.2f, -7}, {6, 0, 0});
    SceneObject& things = tree.Add("Things");

    Material bricks{{1, 1, 1}};
    bricks.texture = Bricks();
    // The box is 3 wide and 2 high, so repeating the texture 3 by 2 times gives square tiles on
    // its front. This relies on the texture being marked as repeated.
    bricks.window.scale = {3, 2};
    AddShape(things, Meshes::Box(), {-4.6f, 1, 1}, {3, 2, 0.5f}, bricks);

    Material disc{{1, 1, 1}};
    disc.texture = Sheet();
    auto& sheet = AddShape(things, Meshes::Card(), {-2, 1, 0}, {1.6f, 1.6f, 1}, disc).Get<MeshView>();
    Material steel{{0.5f, 0.58f, 0.66f}};
    auto& crumbling = AddShape(things, Meshes::Sphere(), {0, 0.9f, 0}, {0.8f, 0.8f, 0.8f}, steel).Get<MeshView>();
    auto& coated = AddShape(things, Meshes::Sphere(), {2, 0.9f, 0}, {0.8f, 0.8f, 0.8f}, steel).Get<MeshView>();
    // The lambda below changes element 0 of this list every frame, so the entry has to exist
    // before the first update.
    coated.overlayMaterials.push_back({{0.3f, 0.8f, 1, 0.5f}, Pattern::Plain, 1});
    things.Add<Moving>([&sheet, &crumbling, &coated](float seconds) {
        // Plays 8 images per second and starts again after 16, the number of images in the sheet.
        // At 2.5 seconds the value is 20, which wraps to 4.
        sheet.material.window = TextureWindow::OfSheet(4, 4, std::fmod(seconds * 8, 16.0f));
        // Goes from 0 to 1 and back in about 6.3 seconds. The overlay on the next line moves
        // between 0.9 and 0.1 and so never reaches either end.
        crumbling.material.dissolved = 0.5f - 0.5f * std::cos(seconds);
        coated.overlayMaterials[0].dissolved = 0.5f + 0.4f * std::cos(seconds);
    });

    // A second camera looks straight down and draws into a texture, which the card below shows as
    // a screen. The target must be created before the material takes it. Its 320 by 200 pixels
    // have the same ratio as the card of 2.4 by 1.5, so the picture is not stretched.
    Camera& above = AddCamera(tree, {0, 9, 1}, {90, 0, 0});
    above.target = std::make_shared<Texture>(Texture{320, 200, Texture::Kind::Camera});
    Material screen{{1, 1, 1}, Pattern::Plain, 0.8f};
    screen.texture = above.target;
    AddShape(things, Meshes::Card(), {4.6f, 1.2f, 0}, {2.4f, 1.5f, 1}, screen);

    // The layer for the weapon in hand, which is drawn in front of walls, however close they are.
    constexpr int Held = 24;
    Camera& own = AddCamera(tree, {0, 50, 0}, {});
    own.isOverlay = true;
    own.order = 1;
    own.layers = 1u << Held;
    own.fieldOfView = 45;
    // The rifle is a child of the camera, so its position is relative to the view. It must be on
    // the layer Held, the only one that this camera draws.
    SceneObject& rifle = own.Object().AddChild("Rifle");
    rifle.SetLayer(Held);
    rifle.SetLocalPosition({0.25f, -0.3f, 0.7f});
    BuildWeapon(rifle, "Weapon.Spearhead", Detail::Close);
}

void BuildLights(Host& host) {
    const core::ConsoleConfigReader records(core::DataPath("Configs"));
    auto lights = records.GetData<battle::ViewFilterDatabase>(battle::ViewFilterDatabase::ConfigName, "Scenery");
    // Sorting by index makes the order of the show independent of the order of the records.
    std::ranges::sort(lights.ViewFiltersData, {}, &battle::ViewFilterData::PresetIndex);
    SceneTree& tree = host.Tree();
    AddYard(tree);
    AddUnarmed(tree, {-0.9f, 0, -1}, 160, {0.16f, 0.46f, 0.93f});
    SceneObject& eye = AddCamera(tree, {0, 1.7f, -5}, {-4, 0, 0}).Object();
    auto& atmosphere = eye.Add<AtmosphereView>(Atmosphere());
    Rectangle& canvas = AddCanvas(tree, host.Interface());
    Image& icon = AddImage(canvas, Placement::At({0.5f, 0}, {48, 48}, {0, 72}), Sprite());
    Text& caption = AddText(canvas, Placement::Bottom(70), "", TextOf(Style::Heading, Align::Middle));
    caption.Area().hasShadow = icon.Area().hasShadow = true;
    // The records are local to the builder, so the lambda keeps a copy. The references point to
    // components in the scene, whose initial empty values are replaced on the first frame.
    eye.Add<Moving>([lights, &atmosphere, &icon, &caption](float seconds) {
        // Shows each preset for one second and then starts again. With three presets, 4.7 seconds
        // gives 4 % 3 = 1, the second one. At least one record is needed, since the remainder of a
        // division by zero is undefined.
        const battle::ViewFilterData& now =
            lights.ViewFiltersData[static_cast<size_t>(seconds) % lights.ViewFiltersData.size()];
        atmosphere.atmosphere = now.Atmosphere();
        icon.sprite = Sprite::Symbol(now.IconPath);
        caption.Set(Plain(now.PresetName));
    });
}

void BuildPostEffects(Host& host) {
    struct Shown {
        const char* name;
        PostEffects effects;
    };
    // Static, so that the lambda can use the table after the builder has returned, without
    // capturing it. For the entry that is wholly out of focus, both distances are negative, so
    // whatever lies in front of the camera is beyond the blurred limit.
    static constexpr Shown All[] = {
        {"No effect", {}},
        {"Distance out of focus", {.blur = 1, .sharpUntil = 6, .blurredFrom = 18}},
        {"Everything out of focus", {.blur = 1, .sharpUntil = -2, .blurredFrom = -1}},
        {"Motion blur", {.motionBlur = 1}},
        {"Lens distortion", {.distortion = 0.3f, .fringes = 1}},
        {"Colour grading", {.vignette = 0.6f, .greyness = 0.7f, .tint = {0.75f, 0.9f, 1}}},
    };
    SceneTree& tree = host.Tree();
    AddYard(tree);
    AddUnarmed(tree, {-0.9f, 0, -1}, 160, {0.16f, 0.46f, 0.93f});
    AddUnarmed(tree, {1.6f, 0, 4}, 200, {0.91f, 0.25f, 0.20f});
    SceneObject& eye = AddCamera(tree, {0, 1.7f, -5}, {3, 0, 0}).Object();
    auto& volume = eye.Add<PostVolume>(PostEffects{});
    Text& caption =
        AddText(AddCanvas(tree, host.Interface()), Placement::Bottom(70), "", TextOf(Style::Heading, Align::Middle));
    caption.Area().hasShadow = true;
    eye.Add<Moving>([&eye, &volume, &caption](float seconds) {
        const Shown& now = All[static_cast<size_t>(seconds) % std::size(All)]; // one second each
        // Replaces the whole set of effects, so nothing remains from the previous entry. At 4.5
        // seconds the index is 4, the lens distortion.
        volume.effects = now.effects;
        caption.Set(Plain(now.name));
        // The view swings 12 degrees to each side about every 1.6 seconds, which gives motion blur
        // some movement to work on. SetRotation replaces the full rotation, so the camera's
        // initial pitch of 3 is repeated here.
        eye.SetRotation(RotationYawPitchRollDeg({3, 12 * std::sin(seconds * 4), 0}));
    });
}

} // namespace gallery
