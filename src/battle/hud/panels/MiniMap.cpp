#include "battle/hud/panels/MiniMap.h"

#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"
#include "shell/resources/IconsDatabaseExtensions.h"

#include <cmath>

namespace battle {

using namespace shell::IconsDatabaseExtensions;
using platform::Vector2;

namespace {

Color InkOf(EMiniMapPart part) {
    switch (part) {
    case EMiniMapPart::Ground:
        return {0.40f, 0.49f, 0.60f, 1};
    case EMiniMapPart::Pit:
        return {0.24f, 0.30f, 0.40f, 1};
    case EMiniMapPart::Water:
        return {0.12f, 0.48f, 0.68f, 1};
    case EMiniMapPart::Wall:
        return {0.03f, 0.04f, 0.07f, 1};
    case EMiniMapPart::Slope:
        return {0.58f, 0.68f, 0.80f, 1};
    case EMiniMapPart::UpperFloor:
        return {0.72f, 0.80f, 0.90f, 0.45f}; // what lies below stays readable
    case EMiniMapPart::UpperWall:
        return {0.90f, 0.94f, 1.00f, 0.85f};
    }
    return {};
}

core::Quaternion Turned(float degrees) {
    return core::QuaternionUtility::RotationYawPitchRollDeg({0, 0, degrees});
}

Sprite PathSprite(const std::string& path) {
    return {.icon = &platform::Icon::Keep(path), .isSymbol = true};
}

constexpr const char* Pointer = "M256 30 L440 450 L256 360 L72 450 Z"; // up

} // namespace

ConnectionStateView::ConnectionStateView(platform::Parent parent, const Placement& place)
    : _row(AddRectangle(parent, "Connection", place)),
      _sign(AddImage(_row, Placement::At({0, 0.5f}, {10, 10}), Sprite::Round(5), Style::Good)),
      _ping(AddReadOut(_row, Placement::Inside(16, 0, 0, 0), Style::Small, Align::Start)) {
    _sign.Area().hasShadow = true;
    _row.Object().SetActive(false);
}

void ConnectionStateView::SetSignState(shell::EConnectionState state) {
    _sign.shades = state == shell::EConnectionState::Green    ? Style::Good
                   : state == shell::EConnectionState::Yellow ? Style::Accent
                                                              : Style::Bad;
    _isLost = state == shell::EConnectionState::Red;
    SetPing({});
}

void ConnectionStateView::SetPing(std::optional<int32_t> milliseconds) {
    _row.Object().SetActive(milliseconds || _isLost);
    _ping.text.Object().SetActive(milliseconds.has_value());
    if (milliseconds) {
        _ping.Show(*milliseconds, " ms");
    }
}

MiniMapPanelView::MiniMapPanelView(Rectangle& panel) : APanelView(panel) {
    _map.Object().Add<platform::Plate>(Style::Faded(Style::Panel, 0.75f));
    _glass.clips = true;
    _map.Object().SetActive(false); // until there is one
    AddImage(_map, Placement::Fill(), Sprite::Line(Style::Corner, 2), Style::Faded(Style::Ink, 0.35f));
}

void MiniMapPanelView::SetMap(const MiniMapSprite& sprite, const MiniMapData& data) {
    const float side = sprite.Side() * data.MiniMapScale;
    const Vector2 corner = data.WorldToMiniMap({sprite.Size.x, 0, sprite.Size.y}) - data.WorldToMiniMap({});
    _size = {std::abs(corner.x), std::abs(corner.y)};
    for (const MiniMapSprite::Layer& layer : sprite.Layers) {
        AddImage(_miniMap, Placement::Middle({side, side}), PathSprite(layer.Path), InkOf(layer.Part));
    }
    _miniMap.Object().SetLocalRotation(Turned(data.MiniMapZRotation));
    _map.Object().SetActive(true);
}

void MiniMapPanelView::Begin(Vector2 offset) {
    const auto slide = [](float place, float map, float frame) {
        const float most = std::max((map - frame) / 2, 0.0f);
        return std::clamp(place, -most, most) - place;
    };
    _origin.place.position = {slide(offset.x, _size.x, Looks::MapSeen.x), slide(offset.y, _size.y, Looks::MapSeen.y)};
    _miniMap.place.position = offset;
    _shown.clear();
}

void MiniMapPanelView::Add(const MiniMapPoint& point) {
    const size_t index = _shown.size();
    _shown.push_back(point);
    if (index == _signs.size()) {
        Image& image = AddImage(_points, {}, {});
        _signs.push_back({image, AddReadOut(image, Placement::Fill(-4), Style::Small)});
    }
    const Sign& sign = _signs[index];
    sign.image.Object().SetActive(true);
    sign.image.sprite = point.sprite;
    sign.image.shades = point.color;
    sign.image.Area().place = Placement::Middle({point.side, point.side}, point.place);
    sign.image.Object().SetLocalRotation(Turned(point.angle));
    sign.letter.Object().SetActive(point.letter != 0);
    if (point.letter != 0) {
        sign.letter.Set(Plain(point.letter));
    }
}

void MiniMapPanelView::End() {
    for (size_t i = _shown.size(); i < _signs.size(); ++i) {
        _signs[i].image.Object().SetActive(false);
    }
}

MiniMapPanelPresenter::MiniMapPanelPresenter(shell::CanvasProvider& canvas, core::EntitiesContext& entities,
                                             const ILocalPlayerProvider& localPlayer,
                                             const ILocalPlayerCameraVisibilityProvider& visibility,
                                             const ITeamColorStyleProvider& styles, const GoalBoard& goals,
                                             const inventory::IItemLootHelper& loot,
                                             const shell::IRarityDatabase& rarities, const shell::IIconsDatabase& icons,
                                             const match::MatchStanding& standing, const MiniMapDatabaseAssets& maps,
                                             const game::ICurrentSceneProvider& scene)
    : Extends(canvas),
      _entities(entities),
      _localPlayer(localPlayer),
      _visibility(visibility),
      _styles(styles),
      _goals(goals),
      _loot(loot),
      _rarities(rarities),
      _standing(standing),
      _map(maps.GetMiniMapData(scene.CurrentScene())),
      _pointer(PathSprite(Pointer)),
      _lootSigns{{"Currency.BronzeKey", GetMinimapIcon(icons, "BronzeKey")},
                 {"Currency.SilverKey", GetMinimapIcon(icons, "SilverKey")},
                 {"Currency.GoldKey", GetMinimapIcon(icons, "GoldKey")},
                 {"Consumable.HealthDrop", GetMinimapIcon(icons, "HealthDrop")},
                 {"Ammunition", GetMinimapIcon(icons, "Ammo")},
                 {"Weapon", GetMinimapIcon(icons, "Weapon")}} {
    const auto sprite =
        _map ? std::ranges::find(maps.Sprites, _map->MiniMapSprite, &MiniMapSprite::Name) : maps.Sprites.end();
    if (sprite != maps.Sprites.end()) {
        view->SetMap(*sprite, *_map);
    }
}

void MiniMapPanelPresenter::Update(float) {
    const auto* self = _entities.TryGet<physics::PhysTransform>(_localPlayer.EntityId());
    if (!view || !view->IsRunning() || !_map || !self) {
        return;
    }
    _offset = _map->WorldToMiniMap(self->Position());
    view->Begin(_offset);
    AddLoot();
    AddGoals();
    AddPlayers();
    AddSelf(*self);
    view->End();
}

void MiniMapPanelPresenter::SetState(shell::EConnectionState state) {
    if (view) {
        view->connection.SetSignState(state);
    }
}

void MiniMapPanelPresenter::SetPing(std::optional<int32_t> milliseconds) {
    if (view) {
        view->connection.SetPing(milliseconds);
    }
}

/// Things of a kind that lie together have one sign.
void MiniMapPanelPresenter::AddLoot() {
    constexpr float Apart = 10; // units
    _seenLoot.clear();
    for (auto [id, loot] : _entities.All<inventory::ItemLoot>()) {
        const std::string& kind = loot.ItemId.ToText();
        const auto sign = std::ranges::find_if(
            _lootSigns, [&](const LootSign& each) { return kind.find(each.kind) != std::string::npos; });
        const auto* transform = _entities.TryGet<physics::PhysTransform>(id);
        if (sign == _lootSigns.end() || !transform) {
            continue;
        }
        const Vector2 place = PlaceOf(transform->Position());
        const bool isNew = std::ranges::none_of(_seenLoot, [&](const SeenLoot& other) {
            const Vector2 way = other.place - place;
            return other.sign == &*sign && way.x * way.x + way.y * way.y < Apart * Apart;
        });
        if (isNew) {
            _seenLoot.push_back({&*sign, place});
            view->Add({.place = place, .sprite = sign->sprite, .color = ColorOf(id)});
        }
    }
}

Color MiniMapPanelPresenter::ColorOf(core::EntityId loot) {
    const inventory::WeaponItem* weapon = _loot.TryGetWeaponItem(loot);
    const shell::RarityEntry* rarity = weapon ? _rarities.TryGet(weapon->Rarity) : nullptr;
    if (weapon && !rarity && !std::exchange(_hasReportedRarity, true)) {
        core::Logger::LogWarning("Weapons of the rarity {0} have no colour on the map", weapon->Rarity);
    }
    return rarity ? rarity->Color : Looks::White;
}

void MiniMapPanelPresenter::AddGoals() {
    constexpr Color nobodys{0.5f, 0.5f, 0.5f};
    for (const Goal& goal : _goals.Goals()) {
        if (goal.kind == Goal::Kind::Point) {
            view->Add({.place = PlaceOf(goal.place),
                       .sprite = Sprite::Round(4),
                       .color = _styles.GetOwnerColor(goal.owner, nobodys),
                       .side = 20,
                       .letter = goal.letter});
        }
    }
}

void MiniMapPanelPresenter::AddPlayers() {
    const auto* self = _entities.TryGet<players::Character>(_localPlayer.EntityId());
    for (auto [id, character] : _entities.All<players::Character>()) {
        const auto* transform = _entities.TryGet<physics::PhysTransform>(id);
        if (!self || !transform || IsDead(character) || _localPlayer.IsLocal(id)) {
            continue;
        }
        if (IsLeader(id)) {
            view->Add({.place = PlaceOf(transform->Position()), .sprite = _crown, .color = Looks::Yellow, .side = 18});
        } else if (IsFriend(*self, character) || _visibility.IsUnobstructed(id)) {
            view->Add({.place = PlaceOf(transform->Position()),
                       .sprite = _pointer,
                       .color = _styles.GetPlayerColor(id),
                       .angle = AngleOf(*transform)});
        }
    }
}

void MiniMapPanelPresenter::AddSelf(const physics::PhysTransform& self) {
    const bool isLeader = IsLeader(_localPlayer.EntityId());
    view->Add({.sprite = isLeader ? _crown : _pointer,
               .color = isLeader ? Looks::Yellow : Looks::White,
               .side = 25,
               .angle = isLeader ? 0 : AngleOf(self)});
}

float MiniMapPanelPresenter::AngleOf(const physics::PhysTransform& transform) const {
    const core::Vector3 forward = core::QuaternionUtility::Rotate(transform.Rotation(), {0, 0, 1});
    const Vector2 way = PlaceOf(forward) - PlaceOf({});
    return std::atan2(-way.x, way.y) * core::DegreesPerRadian;
}

} // namespace battle
