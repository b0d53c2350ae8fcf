#include "battle/hud/panels/SniperScope.h"

#include "inventory/Attachments.h"
#include "weapons/Weapons.h"

namespace battle {

using namespace platform;

namespace {

constexpr Color Black{0, 0, 0, 1};

/// Covers the screen but for a round hole as high as that, also beyond what the device's edges leave free.
class ScopeTube final : public Graphic {
public:
    void Paint(Painter& painter, const Box& box) override {
        constexpr float Beyond = 300;
        constexpr float Seam = 3; // the hole's own edge is soft
        const Vector2 middle = box.Middle();
        const float half = box.Size().y / 2;
        painter.Draw({.icon = &_hole, .isSymbol = true}, {middle - Vector2{half, half}, middle + Vector2{half, half}},
                     Black);
        const Box all = box.Grown(Beyond);
        const float left = middle.x - half + Seam;
        const float right = middle.x + half - Seam;
        for (const Box& side :
             {Box{all.min, {left, all.max.y}}, Box{{right, all.min.y}, all.max},
              Box{{left, all.min.y}, {right, box.min.y + Seam}}, Box{{left, box.max.y - Seam}, {right, all.max.y}}}) {
            painter.Draw(Sprite::Plain(), side, Black);
        }
    }

private:
    const Icon& _hole = Icon::Keep("M0 0 L512 0 L512 512 L0 512 Z M256 6 C118 6 6 118 6 256 C6 394 118 506 256 506 "
                                   "C394 506 506 394 506 256 C506 118 394 6 256 6 Z");
};

const SniperScopeData Scopes[] = {
    {}, // for those without one of their own
    {"Liberator.Optic.Default", 4, Looks::Red},
};

} // namespace

SniperScopeView::SniperScopeView(Parent parent, const SniperScopeData& data)
    : data(data), _glass(AddRectangle(parent, data.AttachmentId, Placement::Fill())) {
    constexpr float Radius = Canvas::ReferenceSize.y / 2;
    constexpr float Gap = 10; // around the middle
    constexpr Vector2 ways[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};
    const auto addLine = [&](Vector2 way, float from, float to, float width) {
        const Vector2 size = way.x != 0 ? Vector2{to - from, width} : Vector2{width, to - from};
        AddImage(_glass, Placement::Middle(size, way * ((from + to) / 2)), Sprite::Plain(), Black);
    };
    for (const Vector2 way : ways) {
        const float thick = Radius * data.ThickFrom;
        addLine(way, Gap, thick, 2);
        addLine(way, thick, 2 * Radius, 6); // into the dark, also where the screen is higher
        for (int i = 1; i <= data.Marks; ++i) {
            const float place = thick * static_cast<float>(i) / static_cast<float>(data.Marks + 1);
            const Vector2 size = way.x != 0 ? Vector2{2, 10} : Vector2{10, 2};
            AddImage(_glass, Placement::Middle(size, way * place), Sprite::Plain(), Black);
        }
    }
    AddImage(_glass, Placement::Middle({4, 4}), Sprite::Round(2), data.Dot);
    AddRectangle(_glass, "Tube", Placement::Fill()).Object().Add<ScopeTube>();
}

SniperScopePanelView::SniperScopePanelView(Rectangle& panel) : APanelView(panel) {
    for (const SniperScopeData& data : Scopes) {
        _scopes.emplace_back(panel, data);
    }
}

void SniperScopePanelView::Show(const std::string& attachmentId) {
    auto shown = std::ranges::find(_scopes, attachmentId, [](const SniperScopeView& scope) -> const std::string& {
        return scope.data.AttachmentId;
    });
    if (shown == _scopes.end()) {
        if (!std::exchange(_hasReported, true)) {
            core::Logger::LogWarning("The scope {0} has no overlay of its own", attachmentId);
        }
        shown = _scopes.begin();
    }
    for (const SniperScopeView& scope : _scopes) {
        scope.SetVisible(&scope == &*shown);
    }
}

void SniperScopePanelPresenter::Subscribe() {
    view->Object().SetSiblingIndex(0); // all else is read over it
    const auto* hands = _entities.TryGet<weapons::Weapon>(_localPlayer.EntityId());
    const auto* weapon = hands ? hands->WeaponInstance.get() : nullptr;
    const inventory::AttachmentItem* scope = weapon ? inventory::GetScope(_attachments, *weapon) : nullptr;
    if (scope) {
        view->Show(scope->AttachmentId.ToText());
    } else if (weapon) {
        core::Logger::LogError("Scope module not found! {0}", weapon->ItemId);
    }
}

} // namespace battle
