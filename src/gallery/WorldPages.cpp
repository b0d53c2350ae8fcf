#include "gallery/WorldPages.h"

#include "gallery/Yard.h"
#include "platform/ui/Build.h"

namespace gallery {

using namespace platform;

namespace {

constexpr int ShownLayer = 20; // what only the pictures' cameras see

/// Marks the corners of a small window on the screen with a caption over it.
void AddNamePlate(Parent parent, Vector2 place, std::string_view name, const Color& team, float health) {
    Rectangle& plate = AddRectangle(parent, name, Placement::At({0, 0}, {130, 34}, place));
    AddText(plate, Placement::Top(24), Plain(name), TextOf(Style::Small, Align::Middle), team).Area().hasShadow = true;
    AddBar(plate, Placement::Bottom(5, 20), team, health);
}

void AddStatus(Parent parent) {
    Stack& column = AddStack(parent, Placement::At({0, 0}, {290, 0}, {28, 24}), Direction::Down, 8);
    struct Value {
        const char* icon;
        Color color;
        float amount;
    };
    for (const Value& value : {Value{"shield", Style::Armour, 0.6f}, {"health", Style::Good, 0.82f}}) {
        Rectangle& row = AddRectangle(column, value.icon, Placement::Middle({0, 34}));
        AddImage(row, Placement::At({0, 0.5f}, {30, 30}), Sprite::Symbol(value.icon)).Area().hasShadow = true;
        AddBar(row, Placement::Inside(42, 10, 56, 10), value.color, value.amount);
        AddText(row, Placement::Right(46), Plain(std::to_string(std::lround(value.amount * 100))),
                TextOf(Style::Heading))
            .Area()
            .hasShadow = true;
    }
}

/// A round touch button that fills up while its ability recovers.
Button& AddRoundButton(Parent parent, const Placement& place, std::string_view icon, float charge) {
    Button& button = AddTouchArea(parent, place);
    const float radius = place.size.x / 2;
    button.Object().Add<Image>(Sprite::Round(radius), Style::Faded(Style::Backdrop, 0.5f));
    AddImage(button, Placement::Fill(), Sprite::Line(radius, 4), Style::Faded(Style::Ink, 0.25f));
    AddImage(button, Placement::Fill(), Sprite::Line(radius, 4), charge < 1 ? Style::Energy : Style::Ink).fill = {
        Fill::From::Turning, charge};
    AddImage(button, Placement::Fill(radius * 0.45f), Sprite::Symbol(icon),
             Style::Faded(Style::Ink, charge < 1 ? 0.45f : 1));
    return button;
}

void AddScore(Parent parent) {
    Stack& row = AddStack(parent, Placement::At({0.5f, 1}, {0, 46}, {0, -16}), Direction::Right, 4);
    const auto add = [&](const char* text, float width, const Color& face, const Color& ink) {
        Rectangle& cell = AddRectangle(row, text, Placement::Middle({width, 46}));
        cell.Object().Add<Plate>(face);
        AddText(cell, Placement::Fill(), Plain(text), TextOf(Style::Heading, Align::Middle), ink);
    };
    add("23", 84, Style::Lighter(Style::Armour, -0.15f), Style::Ink);
    add("3:41", 104, Style::Faded(Style::Backdrop, 0.7f), Style::Ink);
    add("19", 84, Style::Bad, Style::Ink);
}

/// Turns what is shown.
class Turntable final : public Component {
public:
    void OnUpdate(float deltaSeconds) override {
        _angle += deltaSeconds;
        Object().SetLocalRotation(btQuaternion(btVector3(0, 1, 0), _angle));
    }

private:
    float _angle = 0.6f;
};

} // namespace

void BuildHud(Host& host) {
    AddYard(host.Tree());
    AddCamera(host.Tree(), {0, 1.7f, -4}, {0, 0, 0});

    Rectangle& canvas = AddCanvas(host.Tree(), host.Interface());
    for (const Vector2 side : {Vector2{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
        const Vector2 size = side.x != 0 ? Vector2{12, 2} : Vector2{2, 12};
        AddImage(canvas, Placement::Middle(size, side * 15), Sprite::Plain()).Area().hasShadow = true;
    }
    AddNamePlate(canvas, {330, 380}, "Chiara", Style::Armour, 0.9f);
    AddNamePlate(canvas, {760, 400}, "Dmitri", Style::Bad, 0.4f);
    AddStatus(canvas);
    AddScore(canvas);

    Stack& log = AddStack(canvas, Placement::At({1, 1}, {300, 0}, {-24, -16}), Direction::Down, 4);
    for (const char* line : {"<color=#52A8FF>Ada</color>  <color=#F5524D>Boris</color>",
                             "<color=#F5524D>Dmitri</color>  <color=#52A8FF>Elif</color>"}) {
        AddText(log, Placement::Middle({0, 26}), Plain(line), Marked(TextOf(Style::Body, Align::End)))
            .Area()
            .hasShadow = true;
    }

    Text& ammo = AddText(canvas, Placement::At({1, 0}, {220, 60}, {-330, 24}),
                         Plain("<b>24</b><size=55%><color=silver> / 90</color></size>"),
                         Marked(TextOf(Style::Title, Align::End)));
    ammo.Area().hasShadow = true;
    AddRoundButton(canvas, Placement::At({1, 0}, {124, 124}, {-40, 60}), "bullets", 1);
    AddRoundButton(canvas, Placement::At({1, 0}, {82, 82}, {-190, 116}), "grenade", 0.65f);
    AddRoundButton(canvas, Placement::At({1, 0}, {82, 82}, {-130, 204}), "jetpack", 1);
    AddRoundButton(canvas, Placement::At({1, 0}, {82, 82}, {-28, 226}), "reload", 1);
}

void BuildPictures(Host& host) {
    AddYard(host.Tree());
    AddCamera(host.Tree(), {0, 5, -10}, {18, 0, 0}).layers &= ~(1u << ShownLayer);
    Rectangle& canvas = AddCanvas(host.Tree(), host.Interface());
    Stack& row = AddStack(canvas, Placement::Middle({0, 430}), Direction::Right, 26);

    const auto addPicture = [&](const char* caption, Vector2 size, Camera& camera) {
        camera.target = std::make_shared<Texture>(
            Texture{static_cast<int>(size.x), static_cast<int>(size.y), Texture::Kind::Camera});
        Rectangle& card = AddPanel(row, Placement::Middle({size.x + 32, 430}));
        AddImage(card, Placement::At({0.5f, 1}, size, {0, -16}), Sprite::Of(camera.target), Color{});
        AddText(card, Placement::Bottom(54), Plain(caption)), TextOf(Style::Body, Align::Middle);
    };

    SceneObject& table = host.Tree().Add("Turntable");
    table.SetPosition({0, 100, 0});
    table.SetLayer(ShownLayer);
    table.Add<Turntable>();
    AddShape(table, Meshes::Box(), {0, 0, 0}, {1.1f, 1.1f, 1.1f}, {{0.95f, 0.62f, 0.15f}});
    AddShape(table, Meshes::Sphere(), {0, 0.95f, 0}, {0.42f, 0.42f, 0.42f}, {{0.25f, 0.55f, 0.95f}});
    Camera& closeUp = AddCamera(host.Tree(), {0, 101.6f, -3.6f}, {20, 0, 0});
    closeUp.layers = 1u << ShownLayer;
    closeUp.hasSky = false;
    closeUp.fieldOfView = 45;
    addPicture("A thing on its own", {330, 340}, closeUp);
    addPicture("The yard from above", {460, 340}, AddCamera(host.Tree(), {0, 34, 14}, {90, 0, 0}));
}

} // namespace gallery
