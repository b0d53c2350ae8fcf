#include "battle/hud/panels/SniperScope.h"

#include "inventory/Attachments.h"
#include "weapons/Weapons.h"

namespace battle {

using namespace platform;

namespace {

constexpr Color Black{0, 0, 0, 1};

/// Covers the screen, including the parts outside the safe area, except for a round hole that is as tall as its
/// rectangle.
class ScopeTube final : public Graphic {
public:
    void Paint(Painter& painter, const Box& box) override {
        constexpr float Beyond = 300;
        constexpr float Seam = 3; // UI units; hides the soft outer edge of the image that contains the hole
        const Vector2 middle = box.Middle();
        const float half = box.Size().y / 2;
        painter.Draw({.icon = &_hole, .isSymbol = true}, {middle - Vector2{half, half}, middle + Vector2{half, half}},
                     Black);
        const Box all = box.Expanded(Beyond);
        const float left = middle.x - half + Seam;
        const float right = middle.x + half - Seam;
        for (const Box& side :
             {Box{all.min, {left, all.max.y}}, Box{{right, all.min.y}, all.max},
              Box{{left, all.min.y}, {right, box.min.y + Seam}}, Box{{left, box.max.y - Seam}, {right, all.max.y}}}) {
            painter.Draw(Sprite::Plain(), side, Black);
        }
    }

private:
    const Icon& _hole = Icon::FromPath("M0 0 L512 0 L512 512 L0 512 Z M256 6 C118 6 6 118 6 256 C6 394 118 506 256 506 "
                                       "C394 506 506 394 506 256 C506 118 394 6 256 6 Z");
};

} // namespace

SniperScopeView::SniperScopeView(Parent parent, const SniperScopeData& data)
    : data(data), _glass(AddRectangle(parent, "Scope", Placement::Fill())) {
    constexpr float Radius = Canvas::ReferenceSize.y / 2;
    constexpr float Gap = 10; // UI units between the centre and the lines
    constexpr Vector2 Directions[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};
    const auto addLine = [&](Vector2 direction, float from, float to, float width) {
        const Vector2 size = direction.x != 0 ? Vector2{to - from, width} : Vector2{width, to - from};
        AddImage(_glass, Placement::Middle(size, direction * ((from + to) / 2)), Sprite::Plain(), Black);
    };
    for (const Vector2 direction : Directions) {
        const float thick = Radius * data.ThickFrom;
        addLine(direction, Gap, thick, 2);
        // Twice the radius, to reach the edge of the scope even on taller screens.
        addLine(direction, thick, 2 * Radius, 6);
        for (int i = 1; i <= data.Marks; ++i) {
            const float distance = thick * static_cast<float>(i) / static_cast<float>(data.Marks + 1);
            const Vector2 size = direction.x != 0 ? Vector2{2, 10} : Vector2{10, 2};
            AddImage(_glass, Placement::Middle(size, direction * distance), Sprite::Plain(), Black);
        }
    }
    AddImage(_glass, Placement::Middle({4, 4}), Sprite::Round(2), data.Dot);
    AddRectangle(_glass, "Tube", Placement::Fill()).Object().Add<ScopeTube>();
}

void SniperScopePanelView::Add(const SniperScopeDatabaseAsset& scopes) {
    for (const SniperScopeData& data : scopes.Data) {
        _scopes.emplace_back(panel, data);
    }
}

void SniperScopePanelView::Show(const inventory::AttachmentId& scope) {
    auto shown = std::ranges::find(_scopes, scope, [](const SniperScopeView& view) { return view.data.AttachmentId; });
    if (shown == _scopes.end()) {
        shown = _scopes.begin();
    }
    for (const SniperScopeView& view : _scopes) {
        view.SetVisible(&view == &*shown);
    }
}

void SniperScopePanelPresenter::Subscribe() {
    view->Object().SetSiblingIndex(0); // behind all other panels
    const auto* hands = _entities.TryGet<weapons::Weapon>(_localPlayer.EntityId());
    const auto* weapon = hands ? hands->WeaponInstance.get() : nullptr;
    const inventory::AttachmentItem* scope = weapon ? inventory::GetScope(_attachments, *weapon) : nullptr;
    if (scope) {
        view->Show(scope->AttachmentId);
    } else if (weapon) {
        core::Logger::LogError("Scope module not found! {0}", weapon->ItemId);
    }
}

} // namespace battle
