#pragma once

#include "battle/hud/markers/WorldPositionToScreen.h"
#include "battle/map/GoalBoard.h"
#include "battle/players/TeamStyles.h"
#include "match/states/GameplayStates.h"

namespace battle {

struct CaptureIndicatorSettings {
    float PulseSeconds = 2;     // length of one pulse, for urgent objectives
    float MinBrightness = 0.3f; // of the colours; the letter or symbol doesn't pulse
};

/// A badge above an objective. Its background has the owner's colour, or a fixed colour for flags and bombs, and fills
/// up with the colour of the capturing team.
class CaptureIndicatorView final : public WorldPositionToScreen {
public:
    explicit CaptureIndicatorView(Rectangle& area) : WorldPositionToScreen(area, {.Height = 2.6f}) {}

    void Show(const Goal& goal, const Color& owner, const Color& advancer);
    void Update(float deltaTime);

    CaptureIndicatorSettings settings;

private:
    void OnPlaced() override;

    static constexpr float Side = 40;
    Image& _edge = AddImage(area, Placement::Middle({Side + 8, Side + 8}), Sprite::Round(Side));
    Image& _background = AddImage(area, Placement::Middle({Side, Side}), Sprite::Round(Side));
    Image& _fill = AddImage(_background, Placement::Fill(), Sprite::Round(Side));
    Text& _letter = AddHudText(_background, Placement::Fill(), Style::Heading);
    Image& _icon = AddImage(_background, Placement::Fill(8), Sprite::Symbol("flag"));
    // Makes the marker stand out from any scenery.
    Image& _rim = AddImage(_background, Placement::Fill(-1), Sprite::Line(Side, 2));
    bool _isUrgent = false;
    float _time = 0;
};

/// Marks capture points, flags and bombs, even behind walls.
class CaptureIndicatorPanelPresenter final
    : public core::Extends<AHudPanelPresenter<MarkersPanelView, EPanelType::CaptureIndicatorPanel>, core::IUpdatable> {
public:
    CaptureIndicatorPanelPresenter(shell::CanvasProvider& canvas, WorldPositionToScreenDatabase& markers,
                                   const GoalBoard& goals, const ITeamColorStyleProvider& styles,
                                   const match::IGameplayFsm& fsm)
        : Extends(canvas), _marks(markers, view->panel), _goals(goals), _styles(styles), _fsm(fsm) {}

    void Update(float deltaTime) override;

private:
    Color ColorOf(game::EPlayerTeam team) const { return _styles.GetOwnerColor(team, {0.5f, 0.5f, 0.5f}); }
    Color OwnerColorOf(const Goal& goal) const;

    WorldPositionToScreenPool<CaptureIndicatorView> _marks;
    const GoalBoard& _goals;
    const ITeamColorStyleProvider& _styles;
    const match::IGameplayFsm& _fsm;
};

} // namespace battle
