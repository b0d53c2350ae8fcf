/*
 * Fills a host's scene with low-cost stages for looking at soldiers, first-person arms and
 * ragdolls. Each page lays down ground and sun, adds a camera and has its figures put together by
 * shared helpers; small components or a coroutine then keep the figures moving without input. The
 * motion and gait pages use layers: the main camera sees only the ground, while each film camera
 * also sees its own group of soldiers and draws them into a texture on a card.
 */
#include "gallery/FigurePages.h"

#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"
#include "gallery/Yard.h"
#include "platform/animation/Animator.h"
#include "platform/animation/Soldier.h"
#include "platform/drawing/Views.h"
#include "platform/ui/Build.h"

#include <BulletCollision/CollisionShapes/btBoxShape.h>

namespace gallery {

using namespace platform;

namespace {

constexpr Color Teams[] = {{0.16f, 0.46f, 0.93f}, {0.91f, 0.25f, 0.20f}, {0.25f, 0.66f, 0.30f}, {0.97f, 0.70f, 0.13f}};

// The box is one metre thick and centred half a metre down, so its top lies at y = 0, the height
// at which the soldiers are placed.
void AddHudBackground(SceneTree& tree) {
    SceneObject& ground = tree.Add("Ground");
    ground.SetLocalPosition({0, -0.5f, 0});
    ground.SetLocalScale({80, 1, 80});
    ground.Add<MeshView>(Meshes::Box(), Material{{0.80f, 0.77f, 0.70f}, Pattern::Grid});
    SceneObject& sun = tree.Add("Sun");
    sun.SetRotation(core::QuaternionUtility::RotationYawPitchRollDeg({42, 32, 0}));
    sun.Add<Sun>().shadowReach = 12;
}

// The body must be built first, since the search for "Grip" is used without a null check and the
// animator is fetched from the same object. The rifle gets the layer too, so that a film camera
// sees it together with its soldier. Returning the animator lets callers change the pose or reach
// the soldier through Object().
Animator& AddSoldier(SceneTree& tree, const core::Vector3& position, float yaw, const Color& team,
                     Detail detail = Detail::Far, int layer = 0) {
    SceneObject& soldier = tree.Add("Soldier");
    soldier.SetLayer(layer);
    soldier.SetPositionAndRotation(position, core::QuaternionUtility::RotationYawPitchRollDeg({0, yaw, 0}));
    BuildSoldier(soldier, team, detail);
    SceneObject& rifle = soldier.FindInChildren("Grip")->AddChild("Rifle");
    rifle.SetLayer(layer);
    BuildWeapon(rifle, "Weapon.Spearhead", detail);
    Animator& animator = soldier.Get<Animator>();
    animator.Set("Weapon Type", 1);
    animator.Set("Idle", 1);
    return animator;
}

/// Moves in a straight line for 30 metres, then starts over.
class LoopingMovement final : public Component {
public:
    explicit LoopingMovement(const core::Vector3& velocity) : _velocity(velocity) {}

    // The start is wherever the object stands at this moment, so place it before adding the
    // component.
    void OnCreated() override { _start = Object().Position(); }
    void OnUpdate(float deltaSeconds) override {
        constexpr float Longest = 30;
        const core::Vector3 next = Object().Position() + _velocity * deltaSeconds;
        // The distance is tested before moving, so the object is never put 30 metres or more from
        // its start. At 5 m/s it jumps back after about 6 seconds.
        Object().SetPosition(next.distance(_start) < Longest ? next : _start);
    }

private:
    core::Vector3 _velocity;
    core::Vector3 _start;
};

/// Triggers an animation every `interval` seconds.
class PeriodicTrigger final : public Component {
public:
    PeriodicTrigger(float interval, std::function<void(Animator&)> act) : _interval(interval), _act(std::move(act)) {}

    void OnUpdate(float deltaSeconds) override {
        _seconds += deltaSeconds;
        if (_seconds >= _interval) {
            // Subtracting instead of resetting to zero keeps the remainder, so the average rate
            // does not depend on the frame rate: with an interval of 0.15 and a total of 0.2, 0.05
            // carries over. There is at most one call per update, so after a long frame the
            // backlog is worked off one update at a time.
            _seconds -= _interval;
            // The animator is looked up on the component's own object, which therefore has to be
            // the soldier itself.
            _act(Object().Get<Animator>());
        }
    }

private:
    float _interval;
    std::function<void(Animator&)> _act;
    float _seconds = 0;
};

/// Knocks a soldier over again and again, as if shot by the viewer.
class KnockdownLoop final : public Component {
public:
    // Only a reference is kept, so the ragdoll has to outlive this component.
    explicit KnockdownLoop(Ragdoll& ragdoll) : _ragdoll(ragdoll) {}

    // After each reset the soldier stands for half a second, then lies as a ragdoll until 4
    // seconds have passed. The IsEnabled test limits the push to one per round.
    void OnUpdate(float deltaSeconds) override {
        _seconds += deltaSeconds;
        if (_seconds > 4) {
            _seconds = 0;
            _ragdoll.SetEnabled(false);
        } else if (_seconds > 0.5f && !_ragdoll.IsEnabled()) {
            _ragdoll.SetEnabled(true);
            // The push acts about chest height and points up and towards negative z. The camera of
            // BuildRagdolls looks that way too, so the body flies away from the viewer.
            _ragdoll.Push(Object().Position() + btVector3(0.1f, 1.4f, 0.3f), {0, 40, -130});
        }
    }

private:
    Ragdoll& _ragdoll;
    float _seconds = 0;
};

/// Plays the most common animations of the first-person arms in a loop.
core::Routine UseArms(Animator& arms) {
    // The loop has no exit; BuildArmsPage ties it to the active lifetime of the arms, whose
    // animator is held by reference across every wait. One round takes about 10.5 seconds.
    for (;;) {
        co_await core::Seconds(1.2f);
        arms.Set("Aim", 1);
        co_await core::Seconds(0.5f);
        for (int shot = 0; shot < 4; ++shot) {
            arms.Trigger("Shoot");
            co_await core::Seconds(0.12f);
        }
        arms.Set("Aim", 0);
        co_await core::Seconds(0.4f);
        arms.Set("IsReloading", 1);
        arms.Play("Reload Ammo Left", 1);
        co_await core::Seconds(2.2f);
        arms.Trigger("FastAttack");
        co_await core::Seconds(0.8f);
        arms.Set("Run", 1);
        co_await core::Seconds(1);
        arms.Set("Run", 0);
        co_await core::Seconds(0.5f);
        arms.Trigger("StartInspecting");
        co_await core::Seconds(3);
        arms.Set("Holster", 1);
        co_await core::Seconds(0.4f);
        arms.Set("Holster", 0);
    }
}

constexpr float CaptionHeight = 50;

/// Adds a card with the camera's image and room for captions. The camera sees only the ground and the given layer.
Rectangle& AddFilm(Parent parent, Camera& camera, int layer, Vector2 size) {
    // Bit 0 is the ground's layer, the other bit the soldiers': layer 2 gives 1 | 4 = 5. The shift
    // needs a layer below 32.
    camera.layers = 1 | 1u << layer;
    camera.target =
        std::make_shared<Texture>(Texture{static_cast<int>(size.x), static_cast<int>(size.y), Texture::Kind::Camera});
    // The card is taller than the picture by the caption strip, so a film of 1200 by 250 gets a
    // card of 1200 by 300 with the picture at its top.
    Rectangle& card = AddPanel(parent, Placement::Middle({size.x, size.y + CaptionHeight}));
    AddImage(card, Placement::At({0.5f, 1}, size), Sprite::Of(camera.target), Color{});
    return card;
}

/// Adds a background without soldiers, and in front of it a stack for the pictures of other cameras.
Stack& AddScreen(Host& host, Direction direction, Vector2 size) {
    AddHudBackground(host.Tree());
    // Restricting this camera to layer 0 keeps the filmed soldiers out of the background, so pages
    // built on this must give them layer 1 or higher.
    AddCamera(host.Tree(), {0, 8, -10}, {30, 0, 0}, 50).layers = 1;
    return AddStack(AddCanvas(host.Tree(), host.Interface()), Placement::Middle(size), direction, 16);
}

} // namespace

void BuildSquad(Host& host) {
    AddHudBackground(host.Tree());
    AddCamera(host.Tree(), {0, 1.0f, 4.6f}, {-2, 180, 0}, 34);
    AddSoldier(host.Tree(), {0.62f, 0, 0.5f}, 14, Teams[0], Detail::Close);
    // Clearing "Idle" gives this one soldier the pose that the "Aim" entry in BuildMotions
    // switches to and fro.
    AddSoldier(host.Tree(), {-0.62f, 0, 0.3f}, -16, Teams[1], Detail::Close).Set("Idle", 0);
    AddSoldier(host.Tree(), {1.9f, 0, -0.7f}, 24, Teams[2], Detail::Close);
    AddSoldier(host.Tree(), {-1.9f, 0, -0.7f}, -24, Teams[3], Detail::Close);
}

void BuildMotions(Host& host) {
    struct Motion {
        const char* name;
        float interval;
        void (*act)(Animator&);
    };
    // Lambdas without captures turn into plain function pointers, which lets the table be
    // constexpr. Entries with "1 - Get" flip a state between 0 and 1 at each call, so they show
    // both directions of a transition.
    static constexpr Motion All[] = {
        {"Stand", 10, [](Animator&) {}},
        {"Aim", 1.5f, [](Animator& it) { it.Set("Idle", 1 - it.Get("Idle")); }},
        {"Shoot", 0.15f,
         [](Animator& it) {
             it.Set("Idle", 0);
             it.Trigger("Shoot");
         }},
        {"Reload", 2.4f,
         [](Animator& it) {
             it.Set("IsReloading", 1);
             it.Trigger("Reload");
         }},
        {"Jump", 1.2f, [](Animator& it) { it.Trigger("Jump"); }},
        {"Fall", 1, [](Animator& it) { it.Set("IsFalling", 1 - it.Get("IsFalling")); }},
        {"Strike", 0.9f, [](Animator& it) { it.Trigger("MeleeAttack1"); }},
        {"Throw", 1.2f, [](Animator& it) { it.Trigger("Consumable.SimpleGrenade"); }},
        {"Get hit", 0.8f, [](Animator& it) { it.Trigger("Hit"); }},
        {"Die", 1.5f, [](Animator& it) { it.Set("Die", 1 - it.Get("Die")); }},
    };
    // Each camera films five soldiers from far away. From close up, the outer ones would be seen partly from the side.
    constexpr int InRow = 5;
    constexpr Vector2 FilmSize{1200, 250};
    constexpr float Distance = 22;
    constexpr float Height = 2.8f; // height of the filmed area, in metres
    Stack& rows = AddScreen(host, Direction::Down, {FilmSize.x, 0});
    // The inner loop reads a full row without checking the end of the table, so the number of
    // motions must stay a multiple of InRow: ten motions make two rows.
    for (int first = 0; first < static_cast<int>(std::size(All)); first += InRow) {
        // Both rows of soldiers stand on the same spots; only their layers, 1 and 2, keep them out
        // of each other's film.
        const int layer = 1 + first / InRow;
        // Half the height over the distance is the tangent of half the angle: 1.4 / 22 gives about
        // 7.3 degrees in all.
        Camera& camera = AddCamera(host.Tree(), {0, 1.1f, Distance}, {0, 180, 0},
                                   2 * std::atan(Height / 2 / Distance) * core::DegreesPerRadian);
        Rectangle& card = AddFilm(rows, camera, layer, FilmSize);
        Stack& captions = AddStack(card, Placement::Bottom(CaptionHeight), Direction::Right, 0);
        for (int i = 0; i < InRow; ++i) {
            const Motion& motion = All[first + i];
            // The film is 2.8 * 1200 / 250 = 13.44 metres wide, so each soldier has 2.688 metres.
            // The integer division 5 / 2 = 2 centres the third one, and the first stands at x =
            // 5.376, the last at -5.376.
            const float aside = Height * FilmSize.x / FilmSize.y / InRow * (InRow / 2 - i);
            AddSoldier(host.Tree(), {aside, 0, 0}, 14, Teams[i % std::size(Teams)], Detail::Far, layer)
                .Object()
                .Add<PeriodicTrigger>(motion.interval, motion.act);
            // A fifth of the film's width is also the share of one soldier, which keeps each name
            // below its figure.
            AddText(captions, Placement::Middle({FilmSize.x / InRow, CaptionHeight}), Plain(motion.name),
                    TextOf(Style::Heading, Align::Middle));
        }
    }
}

void BuildGaits(Host& host) {
    struct Gait {
        const char* name;
        core::Vector3 velocity;
    };
    Stack& row = AddScreen(host, Direction::Right, {0, 470});
    int layer = 0;
    for (const Gait& gait : {Gait{"Walk", {0, 0, 1.5f}},
                             {"Run", {0, 0, 5}},
                             {"Sprint", {0, 0, 8}},
                             {"Sideways", {3.5f, 0, 0}},
                             {"Backwards", {-1.5f, 0, -3}}}) {
        // The colour uses the old value and everything below the increased one, so layers run from
        // 1 to 5. The fifth gait wraps round to the first colour.
        const Color& team = Teams[layer++ % std::size(Teams)];
        SceneObject& soldier = AddSoldier(host.Tree(), {}, 0, team, Detail::Far, layer).Object();
        soldier.Add<LoopingMovement>(gait.velocity);
        Camera& camera = AddCamera(host.Tree(), {4.2f, 1.2f, 1.2f}, {3, -106, 0}, 32);
        // The soldier still stands unturned at the origin, so the camera's place in the world is
        // also its place relative to him. As his child it then travels along.
        camera.Object().SetParent(&soldier);
        // The film's 420 plus the caption's 50 make up the 470 given to the row above.
        AddText(AddFilm(row, camera, layer, {228, 420}), Placement::Bottom(CaptionHeight), Plain(gait.name),
                TextOf(Style::Heading, Align::Middle));
    }
}

void BuildArmsPage(Host& host) {
    AddHudBackground(host.Tree());
    AddSoldier(host.Tree(), {-1.5f, 0, 9}, 200, Teams[1]);
    AddSoldier(host.Tree(), {2.5f, 0, 12}, 170, Teams[1]);
    Camera& camera = AddCamera(host.Tree(), {0, 1.6f, 0}, {0, 0, 0}, 60);
    // The arms hang from the camera, so they keep their place in the picture wherever it is moved.
    SceneObject& arms = camera.Object().AddChild("Arms");
    BuildArms(arms, Teams[0]);
    BuildWeapon(arms.FindInChildren("Grip")->AddChild("Rifle"), "Weapon.Spearhead", Detail::Close);
    Animator& animator = arms.Get<Animator>();
    animator.Set("Weapon Type", 1);
    host.Scheduler().Start(arms.ActiveLifetime(), UseArms(animator));
}

void BuildRagdolls(Host& host) {
    AddHudBackground(host.Tree());
    AddCamera(host.Tree(), {0, 2.2f, 8}, {12, 180, 0}, 34);
    auto& world = host.Tree().Add("Ragdolls").Add<RagdollWorld>();
    // Bullet takes half extents, so this matches the visible ground of 80 by 1 by 80. The drawn
    // ground is only a mesh view; this box is what the bodies land on.
    world.AddFixed(std::make_shared<btBoxShape>(btVector3(40, 0.5f, 40)), {0, -0.5f, 0}, {});
    for (int i = 0; i < 4; ++i) {
        // The soldiers stand at x = 3, 1, -1 and -3, each turned 90 degrees further, so the same
        // push hits them from four sides. Teams is indexed without wrapping and has just four
        // colours.
        SceneObject& soldier = AddSoldier(host.Tree(), {3.0f - 2 * i, 0, 0}, 90.0f * i, Teams[i]).Object();
        soldier.Add<KnockdownLoop>(AddRagdoll(soldier, world));
    }
}

} // namespace gallery
