#pragma once

#include "battle/cameras/Cameras.h"
#include "battle/hud/Pieces.h"
#include "battle/map/GoalBoard.h"
#include "battle/players/TeamStyles.h"
#include "match/states/GameplayStates.h"

namespace battle {

/// A badge over a place that is fought for: its ground is the owner's, and fills up for who takes it.
class GoalMark {
public:
    explicit GoalMark(platform::Parent parent);

    void Show(const Goal& goal, const Color& owner, const Color& advancer, float strength) const;
    void MoveTo(platform::Vector2 place) const { _area.place.position = place; }
    void SetActive(bool isActive) const { _area.Object().SetActive(isActive); }

private:
    Rectangle& _area;
    Image& _edge;
    Image& _ground;
    Image& _fill;
    Text& _letter;
    Image& _icon;
};

class GoalMarksView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    std::array<GoalMark, 5> marks{GoalMark(panel), GoalMark(panel), GoalMark(panel), GoalMark(panel), GoalMark(panel)};
};

/// Leads to the points and the flag, and away from bombs, also through walls.
class GoalMarksPresenter final
    : public core::Extends<AHudPanelPresenter<GoalMarksView, EPanelType::IndicatorPanel>, core::ILateUpdatable> {
public:
    GoalMarksPresenter(shell::CanvasProvider& canvas, const GoalBoard& goals, const IMainCameraProvider& camera,
                       const ITeamColorStyleProvider& styles, const match::IGameplayFsm& fsm, platform::Host& host)
        : Extends(canvas), _goals(goals), _camera(camera), _styles(styles), _fsm(fsm), _screen(host.Interface()) {}

    void LateUpdate(float deltaTime) override;

private:
    /// In units from the panel's middle. What is out of sight is nowhere, but the flag is at the edge.
    std::optional<platform::Vector2> PlaceOf(const Goal& goal) const;

    platform::Vector2 KeepInSight(std::optional<platform::Vector2> place, const core::Vector3& point) const;
    Color OwnerColorOf(const Goal& goal) const;
    Color ColorOf(core::EPlayerTeam team) const;

    const GoalBoard& _goals;
    const IMainCameraProvider& _camera;
    const ITeamColorStyleProvider& _styles;
    const match::IGameplayFsm& _fsm;
    const platform::Interface& _screen;
    float _time = 0; // seconds, of the pulse
};

} // namespace battle
