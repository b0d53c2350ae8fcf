#pragma once

#include "battle/cameras/Cameras.h"
#include "battle/hud/HudStyle.h"
#include "battle/hud/panels/MiniMapData.h"
#include "battle/loot/LootClientSettings.h"
#include "battle/map/GoalBoard.h"
#include "battle/players/LocalPlayer.h"
#include "battle/players/TeamStyles.h"
#include "battle/players/Visibility.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "game/modes/GameModeEvents.h"
#include "inventory/Loot.h"
#include "match/MatchStatus.h"
#include "physics/PhysTransform.h"
#include "shell/connection/ConnectionScreens.h"
#include "shell/resources/Icons.h"

namespace battle {

/// A symbol on the map.
struct MiniMapPoint {
    platform::Vector2 position; // UI units from the player's position
    Sprite sprite;
    Color color;
    float side = 17; // UI units
    float angle = 0; // degrees, anticlockwise from up
    char letter = 0;
    Sprite rim{.isSymbol = true}; // dark outline, drawn behind the symbol
    float rimWidth = 0;           // distance between the edges of the rim and the symbol
    bool isClampedToMap = false;  // stays at the map's edge if its position is beyond it
};

/// The quality and ping of the connection, if they are measured.
class ConnectionStateView {
public:
    ConnectionStateView(platform::Parent parent, const Placement& placement);

    /// Colours the sign by the connection's state. Hides the whole row until the next ping, unless the connection is
    /// lost.
    void SetSignState(shell::EConnectionState state);
    void SetPing(std::optional<int32_t> milliseconds);

private:
    Rectangle& _row;
    Image& _sign;
    NumberText _ping;
    bool _isLost = false;
};

/// The map. Its image and symbols move, while the player stays in the centre. Near the edges of the map, the player
/// leaves the centre instead, so that little of the panel is empty.
class MiniMapPanelView final : public shell::APanelView {
public:
    explicit MiniMapPanelView(Rectangle& panel);

    void SetMap(const MiniMapSprite& sprite, const MiniMapData& data);
    /// Highlights the storey that the player is on.
    void ShowStorey(bool isUpper);

    // In every frame, call Begin, then Add for each symbol, then End. Later symbols cover earlier ones.
    void Begin(platform::Vector2 offset);
    void Add(const MiniMapPoint& point);
    void End();

    /// The symbols shown in the last frame.
    const std::vector<MiniMapPoint>& Points() const { return _shown; }

    ConnectionStateView connection{panel, HudStyle::Ping};

private:
    struct Sign {
        Image& rim;
        Image& image;
        Text& letter;
    };

    platform::Vector2 ClampToMap(platform::Vector2 position, float side) const;

    Rectangle& _map = AddRectangle(panel, "Map", HudStyle::SmallMap);
    Rectangle& _glass = AddRectangle(_map, "Glass", Placement::Fill(HudStyle::MapRim));
    Rectangle& _origin = AddRectangle(_glass, "Origin", Placement::Middle({})); // the player's position
    Rectangle& _miniMap = AddRectangle(_origin, "Picture", Placement::Middle({}));
    Rectangle& _downstairs = AddRectangle(_miniMap, "Downstairs", {});
    Rectangle& _upstairs = AddRectangle(_miniMap, "Upstairs", {});
    Rectangle& _points = AddRectangle(_origin, "Points", Placement::Middle({}));
    platform::Vector2 _size;  // the whole map, in UI units
    std::vector<Sign> _signs; // reused in every frame, and never removed
    std::vector<MiniMapPoint> _shown;
};

/// Shows friends, loot, objectives and the leading player on the map. Also shows enemies who aren't hidden by a wall,
/// even if they are outside the field of view.
class MiniMapPanelPresenter final : public core::Extends<AHudPanelPresenter<MiniMapPanelView, EPanelType::MiniMap>,
                                                         core::IUpdatable, shell::IConnectionStatePanelPresenter> {
public:
    MiniMapPanelPresenter(shell::CanvasProvider& canvas, core::EntitiesContext& entities,
                          const ILocalPlayerProvider& localPlayer,
                          const ILocalPlayerCameraVisibilityProvider& visibility, const ITeamColorStyleProvider& styles,
                          const GoalBoard& goals, const inventory::IItemLootHelper& loot,
                          const LootClientSettings& lootSettings, const shell::IIconsDatabase& icons,
                          const match::MatchStatus& matchStatus, const MiniMapDatabaseAssets& maps,
                          const game::ICurrentSceneProvider& scene, const ICameraSwitchController& cameras);

    void Update(float deltaTime) override;
    void SetState(shell::EConnectionState state) override;
    void SetPing(std::optional<int32_t> milliseconds) override;

private:
    struct LootSign {
        std::string kind; // text that the ids of these items contain
        Sprite sprite;
        Color color;
    };
    struct SeenLoot {
        const LootSign* sign;
        platform::Vector2 position;
        core::EntityId id;
    };

    void AddLoot();
    void AddGoals();
    void AddPlayers();
    void AddSelf(const physics::PhysTransform& self);
    platform::Vector2 ToMap(const core::Vector3& position) const { return _offset - _map->WorldToMiniMap(position); }
    /// Returns the direction in which a player looks, as an angle on the map.
    float AngleOf(const physics::PhysTransform& transform) const;
    bool IsLeader(core::EntityId player) const { return _matchStatus.Leader().Id == player; }

    core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    const ILocalPlayerCameraVisibilityProvider& _visibility;
    const ITeamColorStyleProvider& _styles;
    const GoalBoard& _goals;
    const inventory::IItemLootHelper& _loot;
    const LootClientSettings& _lootSettings;
    const match::MatchStatus& _matchStatus;
    const ICameraSwitchController& _cameras;
    const MiniMapData* _map; // null if the scene has no map
    const Sprite _pointer;
    const Sprite _pointerRim;
    const Sprite _viewConeEdge; // marks the left and right edges of the field of view
    const Sprite _crown = Sprite::Symbol("crown");
    const Sprite _flag = Sprite::Symbol("flag");
    const Sprite _bomb = Sprite::Symbol("bomb");
    const std::vector<LootSign> _lootSigns;
    std::vector<SeenLoot> _seenLoot; // in this frame
    platform::Vector2 _offset;
    bool _isUpstairs = false;
};

} // namespace battle
