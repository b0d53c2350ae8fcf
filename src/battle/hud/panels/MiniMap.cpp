/*
 * Draws a map that follows the local player, with symbols for loot, goals and players, plus a row
 * for the connection's quality. The presenter's constructor hands the scene's picture to the view,
 * which otherwise keeps the map hidden. In each Update the presenter turns the player's world
 * position into an offset and passes it to Begin, then adds symbols, then calls End. Symbol
 * positions are relative to the player, so the offset has to be stored before the first symbol is
 * computed. The view reuses its UI objects between frames and merely hides those it doesn't need.
 */
#include "battle/hud/panels/MiniMap.h"

#include "battle/cameras/CameraExtensions.h"
#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"
#include "shell/resources/IconsDatabaseExtensions.h"
#include "shell/resources/LootBoxColors.h"

#include <cmath>

namespace battle {

using namespace shell::IconsDatabaseExtensions;
using platform::Vector2;

namespace {

/// The colours of a part of the map, depending on the player's storey. Most are dark, so that walls and symbols stand
/// out; hidden parts are transparent.
struct MapColors {
    Color downstairs; // for players who are downstairs
    Color upstairs;
};
// SetMap leaves out layers with zero alpha, so this colour removes a part from a storey's picture.
constexpr Color Nothing{0, 0, 0, 0};
constexpr Color Bright{0.86f, 0.92f, 1.00f, 1};
// Indexed by the numeric value of a layer's Part, so the rows must stay in the order of that enum.
// A missing row would shift the colours of the parts after it.
constexpr MapColors Colors[] = {
    {{0.15f, 0.19f, 0.26f, 1}, {0.09f, 0.12f, 0.16f, 1}}, // Ground
    {{0.08f, 0.10f, 0.14f, 1}, {0.05f, 0.07f, 0.10f, 1}}, // Pit
    {{0.05f, 0.24f, 0.38f, 1}, {0.03f, 0.15f, 0.24f, 1}}, // Water
    {{0.30f, 0.40f, 0.54f, 0.35f}, Nothing},              // Roofed
    {{0.38f, 0.46f, 0.57f, 1}, {0.20f, 0.25f, 0.32f, 1}}, // Cover
    {Bright, {0.34f, 0.40f, 0.48f, 1}},                   // Wall
    {{0.25f, 0.32f, 0.42f, 1}, {0.25f, 0.32f, 0.42f, 1}}, // Slope
    {Nothing, {0.20f, 0.26f, 0.35f, 1}},                  // UpperFloor
    {Nothing, {0.40f, 0.48f, 0.60f, 1}},                  // UpperCover
    {Nothing, Bright},                                    // UpperWall
    {Nothing, {0.28f, 0.35f, 0.46f, 1}},                  // UpperSlope
};

core::Quaternion Turned(float degrees) {
    return core::QuaternionUtility::RotationYawPitchRollDeg({0, 0, degrees});
}

// The sprite keeps just the address of the icon, so it relies on FromPath returning a reference to
// an icon that outlives the sprite.
Sprite PathSprite(const std::string& path) {
    return {.icon = &platform::Icon::FromPath(path), .isSymbol = true};
}

// Shapes that point up, in a square of 512 units
constexpr const char* Pointer = "M256 84 L400 420 L256 350 L112 420 Z";
// Larger than Pointer in the same square: its tip is at 38 instead of 84. The outline therefore
// shows although both are drawn at the same size, with a rimWidth of 0.
constexpr const char* PointerRim = "M226 38 L286 38 L455 431 L409 475 L256 401 L103 475 L57 431 Z";
// Starts 56 units above the centre (256 - 200) and ends 230 above it, so turning the square swings
// the line around the player. At a side of 150, it reaches from about 16 to 67 UI units, which
// begins just beyond the tip of the player's own pointer.
constexpr const char* ViewConeEdge = "M247 200 L265 200 L256 26 Z";

constexpr float PointerSide = 30; // UI units
constexpr float OwnPointerSide = 38;
constexpr float GoalSide = 26;

} // namespace

ConnectionStateView::ConnectionStateView(platform::Parent parent, const Placement& placement)
    : _row(AddRectangle(parent, "Connection", placement)),
      _sign(AddImage(_row, Placement::At({0, 0.5f}, {10, 10}), Sprite::Round(5), Style::Good)),
      _ping(AddHudText(_row, Placement::Inside(16, 0, 0, 0), Style::Small, Align::Start)) {
    _sign.Area().hasShadow = true;
    _row.Object().SetActive(false);
}

// States other than Green and Yellow get the bad colour, but Red alone counts as lost. _isLost
// must be set before SetPing is called, because SetPing reads it to decide whether the row stays
// visible without a number.
void ConnectionStateView::SetSignState(shell::EConnectionState state) {
    _sign.tint = state == shell::EConnectionState::Green    ? Style::Good
                 : state == shell::EConnectionState::Yellow ? Style::Accent
                                                            : Style::Bad;
    _isLost = state == shell::EConnectionState::Red;
    SetPing({});
}

void ConnectionStateView::SetPing(std::optional<int32_t> milliseconds) {
    // A lost connection shows the sign alone. A ping of 0 still counts as measured, since the test
    // is whether the optional has a value.
    _row.Object().SetActive(milliseconds || _isLost);
    _ping.text.Object().SetActive(milliseconds.has_value());
    if (milliseconds) {
        _ping.Show(*milliseconds, " ms");
    }
}

MiniMapPanelView::MiniMapPanelView(Rectangle& panel) : APanelView(panel) {
    _map.Object().Add<platform::Plate>(Style::Faded(Style::Backdrop, 0.9f));
    // The picture and the symbols are children of this rectangle, so whatever slides beyond its
    // edges is cut off.
    _glass.clips = true;
    // The connection row is a child of the panel, not of _map, so it can appear in scenes without
    // a map.
    _map.Object().SetActive(false); // hidden until SetMap is called
    AddImage(_map, Placement::Fill(), Sprite::Line(Style::Corner, 2), Style::Faded(Style::TextColor, 0.35f));
}

void MiniMapPanelView::SetMap(const MiniMapSprite& sprite, const MiniMapData& data) {
    const float side = sprite.Side() * data.MiniMapScale;
    // The difference of two converted points cancels any constant shift in the conversion. What
    // remains can be negative if an axis is flipped, hence the absolute values below.
    const Vector2 corner = data.WorldToMiniMap({sprite.Size.x, 0, sprite.Size.y}) - data.WorldToMiniMap({});
    _size = {std::abs(corner.x), std::abs(corner.y)};
    // Builds one icon stack per storey from the same layers; the pointer to member picks the
    // column of Colors.
    for (const auto& [storey, color] :
         {std::pair(&_downstairs, &MapColors::downstairs), {&_upstairs, &MapColors::upstairs}}) {
        std::vector<platform::IconStack::Layer> layers;
        for (const MiniMapSprite::Layer& layer : sprite.Layers) {
            const Color& ink = Colors[static_cast<size_t>(layer.Part)].*color;
            // For example, UpperWall is transparent for players downstairs, so it goes into the
            // upstairs stack only. The other layers keep their order.
            if (ink.a > 0) {
                layers.push_back({&platform::Icon::FromPath(layer.Path), ink});
            }
        }
        storey->placement = Placement::Middle({side, side});
        storey->Object().Add<platform::IconStack>(std::move(layers));
    }
    // Matches the initial value of _isUpstairs in the presenter, which calls ShowStorey only when
    // that value changes.
    ShowStorey(false);
    // Turns the picture alone. The symbols are in a sibling rectangle and keep their own angles.
    _miniMap.Object().SetLocalRotation(Turned(data.MiniMapZRotation));
    _map.Object().SetActive(true);
}

void MiniMapPanelView::ShowStorey(bool isUpper) {
    _downstairs.Object().SetActive(!isUpper);
    _upstairs.Object().SetActive(isUpper);
}

void MiniMapPanelView::Begin(Vector2 offset) {
    // Returns how far the player's point must leave the centre along one axis. With a map of 300
    // and a frame of 200, max is 50 + 14 = 64. An offset of 30 gives 0, so the player stays
    // central; an offset of 100 gives -36, and the picture's centre stops at 64.
    const auto slide = [](float position, float map, float frame) {
        constexpr float Margin = 14; // UI units; keeps players at the outer walls fully visible
        // A map much smaller than the frame would make this negative, and std::clamp requires that
        // its lower bound isn't above the upper one. With 0, such a map simply stays centred.
        const float max = std::max((map - frame) / 2 + Margin, 0.0f);
        return std::clamp(position, -max, max) - position;
    };
    _origin.placement.position = {slide(offset.x, _size.x, HudStyle::MapVisibleSize.x),
                                  slide(offset.y, _size.y, HudStyle::MapVisibleSize.y)};
    // Relative to _origin, so this puts the player's place in the picture exactly on _origin.
    _miniMap.placement.position = offset;
    _shown.clear();
}

void MiniMapPanelView::Add(const MiniMapPoint& point) {
    const size_t index = _shown.size();
    _shown.push_back(point);
    // Signs are created on demand. The index grows by one per call, so at most one is missing
    // here. The image is a child of the rim and the letter a child of the image, so hiding, moving
    // or turning the rim affects all three.
    if (index == _signs.size()) {
        Image& rim = AddImage(_points, {}, {}, Style::Backdrop);
        Image& image = AddImage(rim, {}, {});
        _signs.push_back({rim, image, AddHudText(image, Placement::Fill(-4), Style::Small)});
    }
    // Taken after the possible push_back, which may move the elements. A reused sign may have
    // shown a different kind of symbol, so everything that depends on the point is written again.
    const Sign& sign = _signs[index];
    sign.rim.Object().SetActive(true);
    sign.rim.sprite = point.rim;
    sign.rim.Area().placement = Placement::Middle(
        {point.side, point.side}, point.isClampedToMap ? ClampToMap(point.position, point.side) : point.position);
    sign.rim.Object().SetLocalRotation(Turned(point.angle));
    // The side includes the rim: a side of 26 with a rimWidth of 4 leaves 18 for the symbol.
    sign.image.Area().placement = Placement::Fill(point.rimWidth);
    sign.image.sprite = point.sprite;
    sign.image.tint = point.color;
    sign.letter.Object().SetActive(point.letter != 0);
    if (point.letter != 0) {
        sign.letter.Set(Plain(point.letter));
    }
}

// Needs the _origin that Begin set for this frame. It converts the position to the frame's
// coordinates, clamps each axis so that the whole symbol fits, and converts back. If the visible
// width were 200, a side of 26 would allow 87; with an origin of -36, a position of 150 is seen at
// 114, gets clamped to 87 and returns as 123.
Vector2 MiniMapPanelView::ClampToMap(Vector2 position, float side) const {
    const Vector2 origin = _origin.placement.position;
    const Vector2 max = (HudStyle::MapVisibleSize - Vector2{side, side}) * 0.5f;
    const Vector2 seen = position + origin;
    return Vector2{std::clamp(seen.x, -max.x, max.x), std::clamp(seen.y, -max.y, max.y)} - origin;
}

void MiniMapPanelView::End() {
    // If the last frame had 12 symbols and this one has 9, the signs with indices 9 to 11 are
    // hidden here.
    for (size_t i = _shown.size(); i < _signs.size(); ++i) {
        _signs[i].rim.Object().SetActive(false);
    }
}

// The order of _lootSigns is a priority: earlier entries win both when an id matches several kinds
// and when different items share a symbol. SeenLoot points into this vector, which is const and so
// doesn't reallocate.
MiniMapPanelPresenter::MiniMapPanelPresenter(
    shell::CanvasProvider& canvas, core::EntitiesContext& entities, const ILocalPlayerProvider& localPlayer,
    const ILocalPlayerCameraVisibilityProvider& visibility, const ITeamColorStyleProvider& styles,
    const GoalBoard& goals, const inventory::IItemLootHelper& loot, const LootClientSettings& lootSettings,
    const shell::IIconsDatabase& icons, const match::MatchStatus& matchStatus, const MiniMapDatabaseAssets& maps,
    const game::ICurrentSceneProvider& scene, const ICameraSwitchController& cameras)
    : Extends(canvas),
      _entities(entities),
      _localPlayer(localPlayer),
      _visibility(visibility),
      _styles(styles),
      _goals(goals),
      _loot(loot),
      _lootSettings(lootSettings),
      _matchStatus(matchStatus),
      _cameras(cameras),
      _map(maps.GetMiniMapData(scene.CurrentScene())),
      _pointer(PathSprite(Pointer)),
      _pointerRim(PathSprite(PointerRim)),
      _viewConeEdge(PathSprite(ViewConeEdge)),
      _lootSigns{
          {"Currency.BronzeKey", GetMinimapIcon(icons, "BronzeKey"), shell::LootBoxColorOf(meta::ELootBoxType::Bronze)},
          {"Currency.SilverKey", GetMinimapIcon(icons, "SilverKey"), shell::LootBoxColorOf(meta::ELootBoxType::Silver)},
          {"Currency.GoldKey", GetMinimapIcon(icons, "GoldKey"), shell::LootBoxColorOf(meta::ELootBoxType::Gold)},
          {"Consumable.HealthDrop", GetMinimapIcon(icons, "HealthDrop"), Style::Good},
          {"Ammunition", GetMinimapIcon(icons, "Ammo"), Style::Accent},
          {"Weapon", GetMinimapIcon(icons, "Weapon"), HudStyle::White}} {
    // Without map data, the end iterator stands for "no sprite". The view's map also stays hidden
    // if no sprite has the name given in the data.
    const auto sprite =
        _map ? std::ranges::find(maps.Sprites, _map->MiniMapSprite, &MiniMapSprite::Name) : maps.Sprites.end();
    if (sprite != maps.Sprites.end()) {
        view->SetMap(*sprite, *_map);
    }
}

void MiniMapPanelPresenter::Update(float) {
    const auto* self = _entities.TryGet<physics::PhysTransform>(_localPlayer.EntityId());
    // ToMap dereferences _map, so nothing below may run without it. Returning early leaves the
    // symbols of the previous frame in place.
    if (!view || !view->IsRunning() || !_map || !self) {
        return;
    }
    _offset = _map->WorldToMiniMap(self->Position());
    const bool isUpstairs = self->Position().y() > MiniMapSprite::UpperStorey;
    // Stores the new storey and compares the old one with it, so the view is switched only on a
    // change. A height of exactly UpperStorey counts as downstairs.
    if (std::exchange(_isUpstairs, isUpstairs) != isUpstairs) {
        view->ShowStorey(isUpstairs);
    }
    // Must come before the symbols, since it empties the list and sets the origin used for
    // clamping. Players cover goals and loot, and the local player covers them all.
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

/// Adds symbols for loot. Items that are close together share one symbol. If their symbols differ, the one that comes
/// first in _lootSigns is shown.
void MiniMapPanelPresenter::AddLoot() {
    constexpr float MinDistance = 14; // between symbols, in UI units
    _seenLoot.clear();
    for (auto [id, loot] : _entities.All<inventory::ItemLoot>()) {
        const std::string& kind = loot.ItemId.ToText();
        // Takes the first kind that occurs anywhere in the id. An id with both "Ammunition" and
        // "Weapon" would get the ammunition symbol.
        const auto sign = std::ranges::find_if(
            _lootSigns, [&](const LootSign& each) { return kind.find(each.kind) != std::string::npos; });
        const auto* transform = _entities.TryGet<physics::PhysTransform>(id);
        if (sign == _lootSigns.end() || !transform) {
            continue;
        }
        const Vector2 position = ToMap(transform->Position());
        // Compares squares to avoid a root; items exactly 14 units apart stay separate. Distances
        // are measured to the first item of a group. With items at 0, 10 and 20 along a line, the
        // second joins the first, but the third gets its own symbol.
        const auto near = std::ranges::find_if(_seenLoot, [&](const SeenLoot& other) {
            const Vector2 offset = other.position - position;
            return offset.x * offset.x + offset.y * offset.y < MinDistance * MinDistance;
        });
        if (near == _seenLoot.end()) {
            _seenLoot.push_back({&*sign, position, id});
        } else if (&*sign < near->sign) {
            *near = {&*sign, near->position, id};
        }
    }
    for (const SeenLoot& seen : _seenLoot) {
        const inventory::WeaponItem* weapon = _loot.TryGetWeaponItem(seen.id);
        view->Add({.position = seen.position,
                   .sprite = seen.sign->sprite,
                   .color = weapon ? ColorOf(_lootSettings.PopUpColorByRarity, weapon->Rarity) : seen.sign->color});
    }
}

void MiniMapPanelPresenter::AddGoals() {
    constexpr Color Neutral{0.5f, 0.5f, 0.5f};
    for (const Goal& goal : _goals.Goals()) {
        const bool isPoint = goal.kind == Goal::Kind::Point;
        // Kinds other than Point and Flag are drawn as a bomb. A point's square has a corner of 5
        // inside a rim of 7 that is 2 wide, so both curves run parallel. Goals are clamped to the
        // map's edge, so players can see their direction from afar.
        view->Add({.position = ToMap(goal.position),
                   .sprite = isPoint                         ? Sprite::Round(5)
                             : goal.kind == Goal::Kind::Flag ? _flag
                                                             : _bomb,
                   .color = isPoint                         ? _styles.GetOwnerColor(goal.owner, Neutral)
                            : goal.kind == Goal::Kind::Flag ? Style::Accent
                                                            : Style::Bad,
                   .side = GoalSide,
                   .letter = goal.letter,
                   .rim = Sprite::Round(7),
                   .rimWidth = isPoint ? 2.0f : 4.0f,
                   .isClampedToMap = true});
    }
}

void MiniMapPanelPresenter::AddPlayers() {
    const auto* self = _entities.TryGet<players::Character>(_localPlayer.EntityId());
    for (auto [id, character] : _entities.All<players::Character>()) {
        const auto* transform = _entities.TryGet<physics::PhysTransform>(id);
        // Friendship can't be judged without the local character, so nobody is added then. The
        // local player is drawn by AddSelf.
        if (!self || !transform || IsDead(character) || _localPlayer.IsLocal(id)) {
            continue;
        }
        // Checked before team and visibility, so a leading enemy is shown even behind a wall. The
        // crown has no direction.
        if (IsLeader(id)) {
            view->Add(
                {.position = ToMap(transform->Position()), .sprite = _crown, .color = HudStyle::Yellow, .side = 22});
        } else if (IsFriend(*self, character) || _visibility.IsUnobstructed(id)) {
            view->Add({.position = ToMap(transform->Position()),
                       .sprite = _pointer,
                       .color = Style::Lighter(_styles.GetPlayerColor(id), 0.15f),
                       .side = PointerSide,
                       .angle = AngleOf(*transform),
                       .rim = _pointerRim});
        }
    }
}

void MiniMapPanelPresenter::AddSelf(const physics::PhysTransform& self) {
    constexpr float ViewConeSide = 150;
    const float angle = AngleOf(self);
    // Without a current camera, the edges of the field of view are left out. Facing 0 degrees with
    // a field of 90, they are at -45 and 45. They have no position, which places them on the
    // player, and they are added first so that the pointer or crown covers them.
    if (const ICameraController* camera = _cameras.Current()) {
        const float half = CameraExtensions::HorizontalFov(*camera) / 2;
        for (const float side : {angle - half, angle + half}) {
            view->Add({.sprite = _viewConeEdge,
                       .color = Style::Faded(HudStyle::White, 0.5f),
                       .side = ViewConeSide,
                       .angle = side});
        }
    }
    if (IsLeader(_localPlayer.EntityId())) {
        view->Add({.sprite = _crown, .color = HudStyle::Yellow, .side = 26});
    } else {
        view->Add({.sprite = _pointer, .side = OwnPointerSide, .angle = angle, .rim = _pointerRim});
    }
}

float MiniMapPanelPresenter::AngleOf(const physics::PhysTransform& transform) const {
    const core::Vector3 forward = core::QuaternionUtility::Rotate(transform.Rotation(), {0, 0, 1});
    // Subtracting the converted origin cancels _offset and leaves a pure direction, including any
    // flipping of axes by the map's conversion.
    const Vector2 direction = ToMap(forward) - ToMap({});
    // Up (0, 1) gives 0, left (-1, 0) gives 90 and right (1, 0) gives -90, which is the
    // anticlockwise angle that MiniMapPoint expects. The map's scale doesn't matter, as atan2
    // depends on the ratio and signs alone.
    return std::atan2(-direction.x, direction.y) * core::DegreesPerRadian;
}

} // namespace battle
