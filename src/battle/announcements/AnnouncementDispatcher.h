#pragma once

#include "battle/announcements/Announcements.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"

#include <array>
#include <deque>
#include <optional>

namespace battle {

/// A line of the announcement display.
struct AnnouncementInfo {
    int32_t IndexPosition = 0;
    std::optional<battle::Announcement> Announcement;
    bool IsNotifiedChanged = true; // whether listeners have been notified of the current content
    bool IsRepeated = false;       // moved here from another line, where listeners have already seen it

    std::string ToText() const;
};

class IAnnouncementDispatcher {
public:
    static constexpr size_t MaxAnnouncements = 3;

    virtual ~IAnnouncementDispatcher() = default;
    virtual const std::array<AnnouncementInfo, MaxAnnouncements>& CurrentAnnouncementInfos() const = 0;

    /// Raised once each time a line changes.
    core::Event<const AnnouncementInfo&> OnAnnouncementInfoUpdate;
};

/// Assigns announcements to lines and removes them when they expire. Critical announcements appear in the first line,
/// one after another. A score message is dropped if the same one is still visible or waiting. The player's own
/// achievements fill the free lines from the top. One with a higher priority than the topmost achievement goes above it
/// and pushes the others down. If no line is free, the last achievement disappears to make room, and the new one goes
/// above the topmost one, or directly below it if its priority is lower. The end of the match is announced in the first
/// line at once, and clears everything except completed quests.
class AnnouncementDispatcher final
    : public core::Implements<IAnnouncementDispatcher, core::IUpdatable, core::IDisposable> {
public:
    explicit AnnouncementDispatcher(IAnnouncementService& announcements);

    const std::array<AnnouncementInfo, MaxAnnouncements>& CurrentAnnouncementInfos() const override { return _lines; }
    void Update(float deltaTime) override;
    void Dispose() override { _subscription.End(); }

private:
    void Place(const Announcement& announcement);
    /// Moves the announcement in this line, and those directly below it, down by one line. If there is no free line
    /// below, the last announcement disappears.
    void PushDown(AnnouncementInfo& line);
    /// Removes everything that the end of the match makes irrelevant.
    void ClearForMatchEnd();
    /// Sets the content of a line; nullopt clears it.
    void Write(AnnouncementInfo& line, std::optional<Announcement> announcement);
    void Move(AnnouncementInfo& from, AnnouncementInfo& to);
    void NotifyChanges();

    std::array<AnnouncementInfo, MaxAnnouncements> _lines{{{0}, {1}, {2}}};
    std::deque<Announcement> _waiting;
    core::Lifetime _subscription;
};

} // namespace battle
