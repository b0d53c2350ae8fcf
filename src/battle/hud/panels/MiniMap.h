#pragma once

#include "battle/cameras/Cameras.h"
#include "battle/hud/Looks.h"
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

/// A sign on the map.
struct MiniMapPoint {
    platform::Vector2 place; // units from the middle
    Sprite sprite;
    Color color;
    float side = 17; // units
    float angle = 0; // degrees to the left from upwards
    char letter = 0;
    Sprite rim{.isSymbol = true}; // dark, below the sign
    float rimWidth = 0;           // of a rim that leaves none by itself
    bool staysInSight = false;    // at the map's edge, when its place lies beyond
};

/// How the connection is, as far as anybody measures it.
class ConnectionStateView {
public:
    ConnectionStateView(platform::Parent parent, const Placement& place);

    /// Shows the connection's state. Until the next ping only a lost one is seen.
    void SetSignState(shell::EConnectionState state);
    void SetPing(std::optional<int32_t> milliseconds);

private:
    Rectangle& _row;
    Image& _sign;
    NumberText _ping;
    bool _isLost = false;
};

/// The picture of the map moves under the player, and so does all that is shown on it. At the map's edges the player
/// leaves the middle instead, or half of what one sees would be nothing.
class MiniMapPanelView final : public shell::APanelView {
public:
    explicit MiniMapPanelView(Rectangle& panel);

    void SetMap(const MiniMapSprite& sprite, const MiniMapData& data);
    /// Shows the storey where the player is: it stands out.
    void ShowStorey(bool isUpper);

    // What is seen in a frame: the later ones cover the earlier.
    void Begin(platform::Vector2 offset);
    void Add(const MiniMapPoint& point);
    void End();

    /// The points of the last frame.
    const std::vector<MiniMapPoint>& Points() const { return _shown; }

    ConnectionStateView connection{panel, Looks::Ping};

private:
    struct Part {
        Image& image;
        EMiniMapPart kind;
    };
    struct Sign {
        Image& rim;
        Image& image;
        Text& letter;
    };

    platform::Vector2 InSight(platform::Vector2 place, float side) const;

    Rectangle& _map = AddRectangle(panel, "Map", Looks::SmallMap);
    Rectangle& _glass = AddRectangle(_map, "Glass", Placement::Fill(Looks::MapRim));
    Rectangle& _origin = AddRectangle(_glass, "Origin", Placement::Middle({})); // where the player is
    Rectangle& _miniMap = AddRectangle(_origin, "Picture", Placement::Middle({}));
    Rectangle& _points = AddRectangle(_origin, "Points", Placement::Middle({}));
    platform::Vector2 _size; // units of the whole map
    std::vector<Part> _parts;
    std::vector<Sign> _signs; // as many as were ever needed at once
    std::vector<MiniMapPoint> _shown;
};

/// Where friends, loot and points are, and the enemies whom one could see.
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
        std::string kind; // of items whose id has this in it
        Sprite sprite;
        Color color;
    };
    struct SeenLoot {
        const LootSign* sign;
        platform::Vector2 place;
        core::EntityId id;
    };

    void AddLoot();
    void AddGoals();
    void AddPlayers();
    void AddSelf(const physics::PhysTransform& self);
    platform::Vector2 PlaceOf(const core::Vector3& place) const { return _offset - _map->WorldToMiniMap(place); }
    /// The angle at which somebody looks.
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
    const MiniMapData* _map; // null when there is none of this scene
    const Sprite _pointer;
    const Sprite _pointerRim;
    const Sprite _sightSide; // at both ends of the picture that one sees
    const Sprite _crown = Sprite::Symbol("crown");
    const Sprite _flag = Sprite::Symbol("flag");
    const Sprite _bomb = Sprite::Symbol("bomb");
    const std::vector<LootSign> _lootSigns;
    std::vector<SeenLoot> _seenLoot; // in this frame
    platform::Vector2 _offset;
    bool _isUpstairs = false;
};

} // namespace battle
