#pragma once

#include "battle/announcements/AnnouncementDispatcher.h"
#include "battle/hud/Looks.h"
#include "core/runtime/Tween.h"

#include <deque>

namespace battle {

Color ColorOf(EDisplayColor color);

struct AnnouncementPanelAnimationSettings {
    float ShowAnimationDuration = 0.25f; // seconds
    float HideAnimationDuration = 0.15f;
    core::Ease ShowAnimationEase = core::Ease::OutBounce;
    core::Ease HideAnimationEase = core::Ease::Linear;
};

/// Words on a dark ground, which grow into sight and shrink out of it.
class AnnouncementLine {
public:
    struct Content {
        LocalisedText text;
        std::string icon; // none when empty
        Color color;
        bool hasMoved = false; // it stood in another line
    };

    AnnouncementLine(platform::Parent parent, float above, float textSize);

    /// New words end what fades. What has moved stands there at once.
    void Show(const Content& content);
    void Hide();
    void Clear();
    bool IsGrowing() const { return _state == State::Grows; }
    void Update(float deltaSeconds, const AnnouncementPanelAnimationSettings& settings);

private:
    enum class State { Empty, Grows, Stands, Fades };

    void Enter(State state, float scale);
    void Scale(float scale) const;

    Stack& _ground;
    Image& _edge;
    Image& _icon;
    Text& _text;
    State _state = State::Empty;
    float _seconds = 0;   // in this state
    float _full = 1;      // the scale in full sight: long lines are smaller, beside the small map
    float _fadesFrom = 1; // the scale: some go before they are grown
};

/// The match's line, and two for one's own deeds. One grows at a time, in the order in which they came.
class AnnouncementPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    void UpdateText(size_t line, AnnouncementLine::Content content);
    void Clear();
    void OnUpdate(float deltaSeconds) override;

    AnnouncementPanelAnimationSettings animationSettings;
    std::array<AnnouncementLine, IAnnouncementDispatcher::MaxAnnouncements> lines{
        AnnouncementLine(panel, Looks::HeadlineAbove, Style::Heading),
        AnnouncementLine(panel, Looks::DeedsAbove[0], Style::Body),
        AnnouncementLine(panel, Looks::DeedsAbove[1], Style::Body)};

private:
    bool IsGrowing() const;

    std::deque<std::pair<size_t, AnnouncementLine::Content>> _waiting;
};

/// Shows and sounds what is announced.
class AnnouncementPanelPresenter final
    : public core::Extends<AHudPanelPresenter<AnnouncementPanelView, EPanelType::AnnouncementPanel>> {
public:
    AnnouncementPanelPresenter(shell::CanvasProvider& canvas, IAnnouncementDispatcher& announcements,
                               shell::ISoundController& sounds)
        : Extends(canvas), _announcements(announcements), _sounds(sounds) {}

    void Subscribe() override;

private:
    void UpdateAnnouncementInfo(const AnnouncementInfo& info);

    IAnnouncementDispatcher& _announcements;
    shell::ISoundController& _sounds;
};

} // namespace battle
